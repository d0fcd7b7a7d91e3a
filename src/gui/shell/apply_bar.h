#pragma once

#include "foundation/form_base.h"
#include "kit/typing.h"

#include <QTimer>
#include <QWidget>

class QPushButton;

// The foot of the main window: OK, APPLY and CANCEL, and the switch that applies all by itself.
class apply_bar final : public QWidget, public form_base_c
{
    Q_OBJECT
public:
    apply_bar();

    bool is_automatic() const { return m_auto_apply.isActive(); }

signals:
    void apply_wanted();
    void auto_apply_due();
    void accepted(); // apply, then close
    void cancelled();

private:
    QPushButton *add_auto_apply();
    QPushButton *add_button(const char *name, const char *look, int text, void (apply_bar::*signal)());
    void set_auto_apply(bool on);

    QPushButton *m_apply;
    QTimer m_auto_apply;
    const typing_watcher m_typing; // what stands in a field counts for all these buttons
};
