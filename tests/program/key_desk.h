#pragma once

#include "tests/program/running_suite.h"
#include "tests/utility/key_user.h"

// A user at the page of keys, in the whole suite.
template <class Device> struct key_desk : running_suite<Device> {
    using running_suite<Device>::running_suite;

    void show_tab(const QString &title)
    {
        for (QPushButton *tab : this->window.template findChildren<QPushButton *>())
            if (tab->text() == title && tab->isVisible() && !tab->isChecked())
                return tab->click();
    }

    bool open_keys()
    {
        const auto is_open = [this] { // until the device is there, another product may be on show
            show_tab("KEY ASSIGNMENT");
            return user.picture() && user.picture()->isVisible();
        };
        return QTest::qWaitFor(is_open, 60000) && this->is_page_open();
    }

    key_user &apply()
    {
        return user.then([this] {
            auto *button = this->window.template findChild<QAbstractButton *>("bt_apply");
            QTimer::singleShot(0, button, &QAbstractButton::click);
        });
    }

    key_user &until_selected(const char *layer, const QString &text)
    {
        return user.until([=, this] { return user.selected(layer) == text; });
    }

    key_user &switch_to(int profile) // on the device
    {
        user.then([=, this] { this->device->press(QString("Profile %1").arg(profile + 1), true); });
        return user.until([=, this] { return this->center.get_current_profile() == profile; });
    }

    void tap(int key)
    {
        this->device->press_key(key, true);
        this->device->press_key(key, false);
    }

    key_user user{this->window};
};

// In the dialog for files.
inline void choose(key_user &user, const QString &path)
{
    user.in_dialog<QLineEdit>("fileNameEdit", [path](QLineEdit &name) {
        name.setText(path);
        QMetaObject::invokeMethod(key_user::dialog(), "accept", Qt::QueuedConnection);
    });
}
