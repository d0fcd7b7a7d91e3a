#pragma once

#include "foundation/form_base.h"

#include <QTimer>

class QListWidget;
class program_strip;

// The programs that show a window, to pick one for a profile. The list renews itself while it is shown.
class running_programs final : public QWidget, public form_base_c
{
    Q_OBJECT
public:
    static constexpr QSize usual_size = {434, 239};

    running_programs(program_strip &strip, QWidget *parent); // what is picked goes to the strip

    void take_keys(); // the arrows choose, Return picks

signals:
    void picked();

protected:
    bool focusNextPrevChild(bool next) override;
    void showEvent(QShowEvent *event) override;
    void hideEvent(QHideEvent *) override { m_renewal.stop(); }

private:
    void renew();

    QListWidget *m_list;
    QStringList m_paths;
    QTimer m_renewal;
};
