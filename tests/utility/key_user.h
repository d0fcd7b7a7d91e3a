#pragma once

#include "key_view/keyboard_view.h"
#include "platform/input.h"

#include <QDrag>
#include <QtTest>
#include <QtWidgets>

// Somebody at the page of keys, with a real pointer and real keys. Drags and dialogs run loops of their own,
// so what the user does is a list of steps, each of which is tried until it works.
class key_user
{
public:
    using step = std::function<bool()>;
    using place = std::function<std::optional<QPoint>()>; // on the screen, once it is there

    explicit key_user(QWidget &window)
        : m_window(window)
    {
    }

    bool play()
    {
        QTimer clock;
        QObject::connect(&clock, &QTimer::timeout, [this] {
            if (!m_steps.isEmpty() && m_steps.first()())
                m_steps.removeFirst();
        });
        clock.start(5);
        QTimer::singleShot(patience, &clock,
            [this] { qFatal("the user is stuck, %d steps before the end", m_steps.size()); });
        return QTest::qWaitFor([this] { return m_steps.isEmpty() && !dialog(); }, 2 * patience);
    }

    key_user &until(step done)
    {
        m_steps.append(std::move(done));
        return *this;
    }
    key_user &then(std::function<void()> action)
    {
        return until([action] { return action(), true; });
    }

    // With several places the pointer rests on one until the next is there.
    key_user &drag(const QString &function, const QVector<place> &way)
    {
        point_at(entry(function)).then([] { send_button(mouse_button::left, true); });
        until([] { return QApplication::mouseButtons() != Qt::NoButton; });
        until([this] { return move_to(QCursor::pos() + QPoint(3, 0)), is_dragging(); });
        for (const place &stop : way)
            point_at(stop);
        return then([] { send_button(mouse_button::left, false); }).until([this] { return !is_dragging(); });
    }

    // The pointer stays until the window has seen the button go up, or that would happen at the next place.
    key_user &click(const place &where)
    {
        const auto is_down = [] { return QApplication::mouseButtons() != Qt::NoButton; };
        point_at(where).then([] { send_button(mouse_button::left, true); }).until(is_down);
        return then([] { send_button(mouse_button::left, false); }).until(std::not_fn(is_down));
    }

    // Once the dialog is in front. If it closed earlier, the window manager would still give it the focus,
    // and take that from the button which the user presses next.
    template <class Widget> key_user &in_dialog(const QString &name, std::function<void(Widget &)> action)
    {
        return until([=] {
            const bool is_in_front = dialog() && dialog()->isActiveWindow();
            auto *widget = is_in_front ? dialog()->findChild<Widget *>(name) : nullptr;
            return widget && (action(*widget), true);
        });
    }
    key_user &press(const QString &button)
    {
        return in_dialog<QAbstractButton>(
            button, [](auto &found) { QTimer::singleShot(0, &found, &QAbstractButton::click); });
    }
    key_user &confirm()
    {
        return press("btn_ok").until([] { return !dialog(); });
    }
    key_user &fill(const QString &field, const QString &text)
    {
        return in_dialog<QLineEdit>(field, [text](auto &found) {
            found.selectAll();
            QTest::keyClicks(&found, text);
        });
    }

    // The dialog takes the keyboard a moment after it has come.
    key_user &type(quint8 usage, const QString &field, const QString &shown)
    {
        return until([=] {
            const QWidget *widget = dialog() ? dialog()->findChild<QWidget *>(field) : nullptr;
            return widget && (widget->property("text") == shown || (tap_key(usage), false));
        });
    }

    QTreeWidgetItem *item(const QString &text) const
    {
        auto *list = m_window.findChild<QTreeWidget *>("tree_wg");
        const auto found = list ? list->findItems(text, Qt::MatchRecursive) : QList<QTreeWidgetItem *>();
        return found.isEmpty() ? nullptr : found.last();
    }
    bool is_used(const QString &text) const { return item(text)->checkState(0) == Qt::Checked; }
    kb_layout_c *picture() const // by its name: a module has classes of its own
    {
        return static_cast<kb_layout_c *>(m_window.findChild<QWidget *>("kb_layout_c"));
    }
    QString selected(const char *layer) const
    {
        return m_window.findChild<QWidget *>("CSelect_Key")->findChild<QLabel *>(layer)->text();
    }

    place entry(const QString &text) const
    {
        return [=, this]() -> std::optional<QPoint> {
            QTreeWidgetItem *found = item(text);
            if (!found || !found->treeWidget()->isVisible())
                return {};
            QTreeWidget *list = found->treeWidget();
            list->scrollToItem(found);
            return list->viewport()->mapToGlobal({60, list->visualItemRect(found).center().y()});
        };
    }
    place key(int id) const
    {
        return [=, this] {
            return picture()->mapToGlobal(
                picture()->image_rect().topLeft() + picture()->key(id)->rect.center());
        };
    }
    place widget(const QString &parent, const QString &name) const
    {
        return [=, this]() -> std::optional<QPoint> {
            for (const QWidget *found : m_window.findChildren<QWidget *>(parent))
                if (const auto *one = found->findChild<QWidget *>(name); one && one->isVisible())
                    return one->mapToGlobal(one->rect().center());
            return {};
        };
    }

    static QWidget *dialog() { return QApplication::activeModalWidget(); }

private:
    static constexpr int patience = 40000; // ms

    bool is_dragging() const
    {
        const auto *list = m_window.findChild<QTreeWidget *>("tree_wg");
        return list && list->findChild<QDrag *>() && QApplication::overrideCursor();
    }
    bool is_uncovered(const QPoint &point) const // the window stays dimmed for a moment after a dialog
    {
        const auto *page = m_window.findChild<QWidget *>("CKey_Assignment");
        return !dialog() && page && page->isAncestorOf(m_window.childAt(m_window.mapFromGlobal(point)));
    }
    static void move_to(const QPoint &point)
    {
        QCursor::setPos(point);
        QCursor::pos(); // answered when the display has moved it
    }
    key_user &point_at(const place &where)
    {
        return until([=, this] {
            const std::optional<QPoint> point = where();
            return point && is_uncovered(*point) && (*point == QCursor::pos() || (move_to(*point), false));
        });
    }

    QWidget &m_window;
    QList<step> m_steps;
};
