#pragma once

#include "platform/input.h"
#include "tests/program/running_suite.h"

#include <QAbstractButton>
#include <QFileDialog>
#include <QLineEdit>
#include <QPointer>

// What a user does with the profile bar and the manager.

// The first that shows, in any window or below this widget.
template <class Widget = QAbstractButton>
Widget *find_shown(const QString &name, const QWidget *below = nullptr)
{
    for (QWidget *widget : below ? below->findChildren<QWidget *>(name) : QApplication::allWidgets())
        if (widget->objectName() == name && widget->isVisible())
            return qobject_cast<Widget *>(widget);
    return nullptr;
}

inline void click(const QString &name, const QWidget *below = nullptr)
{
    QTRY_VERIFY2(find_shown<QWidget>(name, below), qPrintable(name));
    QTest::mouseClick(find_shown<QWidget>(name, below), Qt::LeftButton);
}

// Runs the steps inside the dialog of this name that the click opens. Returns when it has closed.
inline void in_dialog(const QString &name, std::function<void()> open, std::function<void(QDialog &)> steps)
{
    bool is_done = false;
    QTimer look;
    QObject::connect(&look, &QTimer::timeout, [&] {
        const QPointer<QDialog> dialog = find_shown<QDialog>(name);
        if (!dialog)
            return;
        look.stop();
        steps(*dialog);
        if (dialog && dialog->isVisible())
            dialog->reject();
        is_done = true;
    });
    look.start(1);
    open();
    QTRY_VERIFY2(is_done, qPrintable(name));
}

inline void in_manager(std::function<void(QDialog &)> steps)
{
    in_dialog(
        "profile_manager_fm_c", [] { click("bt_profile_manager"); }, steps);
}

inline void confirm(std::function<void()> open)
{
    in_dialog("popup_frame", open, [](QDialog &question) { click("btn_ok", &question); });
}

inline void choose_file(const QString &path)
{
    QTRY_VERIFY(find_shown<QFileDialog>("QFileDialog"));
    QFileDialog *dialog = find_shown<QFileDialog>("QFileDialog");
    dialog->findChild<QLineEdit *>("fileNameEdit")->setText(path);
    static_cast<QDialog *>(dialog)->accept();
}

inline void type_name(QLineEdit *name, const QString &text)
{
    name->setFocus();
    name->selectAll();
    QTest::keyClick(name, Qt::Key_Delete);
    QTest::keyClicks(name, text);
    QTest::keyClick(name, Qt::Key_Return);
}

inline QWidget *find_list(bool on_device)
{
    return find_shown<QWidget>(on_device ? "wg_onboard_contain" : "wg_stored_contain");
}

inline QList<QWidget *> find_rows(bool on_device)
{
    QList<QWidget *> rows;
    for (QWidget *row : find_list(on_device)->findChildren<QWidget *>("profile_fm_c"))
        if (row->isVisible())
            rows += row;
    std::sort(rows.begin(), rows.end(), [](QWidget *one, QWidget *other) { return one->y() < other->y(); });
    return rows;
}

inline QString get_row_names(bool on_device)
{
    QStringList names;
    for (QWidget *row : find_rows(on_device))
        names += row->findChild<QLineEdit *>()->text();
    return names.join(' ');
}

// With the real pointer, to a gap of the list, or onto the row that begins there.
inline void drag_row(QWidget *row, bool onto_device, int place)
{
    struct pointer_watch : QObject {
        bool eventFilter(QObject *, QEvent *event) override
        {
            if (event->type() == QEvent::MouseMove)
                at = static_cast<QMouseEvent *>(event)->globalPos();
            return false;
        }
        QPoint at;
    } seen;
    row->installEventFilter(&seen);
    const auto is_down = [] { return QApplication::mouseButtons() != Qt::NoButton; };
    const QPoint grip = row->mapToGlobal({20, 20});
    QCursor::setPos(grip);
    QTRY_COMPARE(QCursor::pos(), grip);
    QVERIFY(send_button(mouse_button::left, true));
    QTRY_VERIFY(is_down());
    const QPoint target = find_list(onto_device)->mapToGlobal({20, place * 45});
    QCursor::setPos(target);
    QTRY_COMPARE(seen.at, target);
    QVERIFY(send_button(mouse_button::left, false));
    QTRY_VERIFY(!is_down());
}

inline QString slot_name(int number)
{
    const auto *name = find_shown<QLineEdit>(QString("ed_name_%1").arg(number));
    return name ? name->text() : "none";
}

inline void use_slot_menu(int number, const QString &entry)
{
    if (!find_shown(QString("bt_profile_dialog_%1").arg(number))->isChecked())
        click(QString("bt_profile_dialog_%1").arg(number));
    click(entry);
}

inline void use_row_menu(bool on_device, int index, const QString &entry)
{
    click("btn_dropdown", find_rows(on_device).at(index));
    click(entry);
}
