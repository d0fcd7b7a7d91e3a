#include "contracts/firmware_upgrade.h"
#include "foundation/custom_event.h"
#include "persistence/stream.h"

#include <QCoreApplication>
#include <QPushButton>

// Plays the firmware-upgrade module: a button that starts an update, and ends it when it is pressed again.
class played_dialog final : public QPushButton, public fwflash_i
{
public:
    explicit played_dialog(QWidget *caller)
    {
        setObjectName("played_fwflash");
        setCheckable(true);
        connect(this, &QPushButton::toggled, this, [this, caller](bool on) {
            const QByteArray news = on ? write_all(m_type) : write_all(m_type, true);
            QCoreApplication::postEvent(
                caller, new custom_event_c(on ? CE_FWFLASH_START : CE_FWFLASH_FINISH, news));
        });
    }

    void set_language(int) override { }
    void set_pid(quint16 vendor, quint16 product, quint16 type, bool direct) override
    {
        m_type = qint16(type);
        setText(QString("%1:%2 %3").arg(vendor, 0, 16).arg(product, 0, 16).arg(direct));
    }
    void set_mode(quint8) override { }
    QWidget *get_widget() override { return this; }

private:
    qint16 m_type = 0;
};

extern "C" Q_DECL_EXPORT fwflash_i *create(QWidget *caller)
{
    return new played_dialog(caller);
}
