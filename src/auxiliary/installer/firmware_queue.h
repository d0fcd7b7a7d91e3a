#pragma once

#include <QWidget>

#include <memory>

class fwflash_i;

// Has the firmware module update every connected device that the packages bring files for, one after the
// other. It is a widget, never shown, because the module reports to one.
class firmware_queue final : public QWidget
{
    Q_OBJECT
public:
    explicit firmware_queue(const QString &packages);
    ~firmware_queue() override;

    void start();
    bool is_done() const { return m_is_done; } // also without the module
    QVector<int> failures() const { return m_failures; } // product types

signals:
    void device_started(int type);
    void total_changed(int total);
    void progressed(int done);
    void cable_changed(const QString &news);

protected:
    void customEvent(QEvent *event) override;

private:
    struct device {
        quint16 vendor_id, product_id, type;
    };

    void queue_devices(const QByteArray &ids);
    void start_next();

    const QString m_packages;
    std::unique_ptr<fwflash_i> m_module;
    QVector<device> m_devices; // the first is under way
    QVector<int> m_failures;
    bool m_knows_devices = false;
    bool m_is_writing = false; // the module passes over a device that is up to date
    bool m_is_done = false;
};
