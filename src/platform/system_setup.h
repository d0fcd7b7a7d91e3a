#pragma once

#include <QVariant>
#include <QVector>
#include <QVersionNumber>

// What installing and removing the suite has to do where a system has driver packages, scheduled tasks,
// registered libraries and a registry of the machine. Linux has none of these: every answer is "none here".
class system_setup
{
public:
    struct driver {
        QString node;
        QString manufacturer;
        QString package; // empty when unknown
        QVersionNumber version;
    };

    virtual ~system_setup() = default;

    virtual bool has_driver_packages() { return false; }
    virtual QVector<driver> find_drivers(const QString & /*hardware id*/) { return {}; }
    virtual bool install_driver(const QString & /*package*/, const QString & /*hardware id*/)
    {
        return false;
    }
    virtual bool remove_driver(const driver &) { return false; } // its package with the last that uses it

    virtual bool has_task(const QString & /*name*/) { return false; }
    virtual bool create_task(const QString & /*name*/, const QString & /*program*/) { return false; }
    virtual bool enable_task(const QString & /*name*/, bool) { return false; } // and runs or ends it
    virtual bool remove_task(const QString & /*name*/) { return false; }

    virtual bool register_library(const QString & /*path*/, bool /*is registered*/) { return false; }

    virtual QVariant machine_value(const QString & /*key*/) { return {}; }
    virtual bool set_machine_value(const QString & /*key*/, const QVariant &) { return false; }
    virtual QString device_metadata_folder() { return {}; }
};
