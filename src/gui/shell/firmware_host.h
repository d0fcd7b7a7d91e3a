#pragma once

#include <QMap>
#include <QSet>
#include <QWidget>

class control_center;
class fwflash_i;
class QStackedLayout;

// Takes the place of the pages of a product that needs newer firmware, and holds the dialog that updates it.
// The dialogs come from the firmware-upgrade module.
class firmware_host final : public QWidget
{
    Q_OBJECT
public:
    firmware_host(control_center &center, QWidget *parent);

    bool show_product(int type); // false when nothing can be updated: no need, no files, or no module
    void set_language(int language);
    bool is_updating() const { return !m_updating.isEmpty(); }

signals:
    void update_started(int type); // the device leaves and returns while it is updated
    void update_finished(int type);

protected:
    void customEvent(QEvent *event) override;

private:
    fwflash_i *get_dialog(int type);
    void start_update(int type);
    void finish_update(int type, bool success);

    control_center &m_center;
    QStackedLayout *const m_stack;
    QMap<int, fwflash_i *> m_dialogs; // they belong to their widgets, and these to us
    QSet<int> m_updating;
};
