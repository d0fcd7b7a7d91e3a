#pragma once

#include <QtTest>
#include <QtWidgets>

// What the galleries share: they save what the user sees, and name the texts that do not fit.

inline bool is_cut(const QWidget &widget)
{
    const auto *label = qobject_cast<const QLabel *>(&widget);
    const QString text = widget.property("text").toString();
    if (text.isEmpty() || !(label || widget.inherits("QAbstractButton")))
        return false;
    if (label && label->wordWrap())
        return label->heightForWidth(label->width()) > label->height();
    int room = widget.contentsRect().width();
    if (widget.inherits("QCheckBox") || widget.inherits("QRadioButton"))
        room -= 20; // for the box
    if (widget.inherits("QPushButton")) {
        QStyleOptionButton option;
        option.initFrom(&widget);
        room = widget.style()->subElementRect(QStyle::SE_PushButtonContents, &option, &widget).width();
        room += 2; // a text may take a little of the padding
    }
    return !Qt::mightBeRichText(text) && widget.fontMetrics().size(Qt::TextShowMnemonic, text).width() > room;
}

inline void name_cut_texts(const QString &picture, const QWidget &window)
{
    for (const QWidget *widget : window.findChildren<QWidget *>())
        if (widget->isVisible() && widget->window() == &window && is_cut(*widget))
            qWarning().noquote() << "cut:" << picture << widget->objectName()
                                 << widget->property("text").toString();
}

// The application of a gallery:  <name>_gallery <language> <folder>
class gallery : public QApplication
{
public:
    gallery(int &count, char **words)
        : QApplication(count, words)
    {
        if (count < 3 || !QDir().mkpath(words[2]))
            qFatal("usage: %s <language> <folder>", words[0]);
        setQuitOnLastWindowClosed(false);
    }

    static int language() { return arguments().at(1).toInt(); }

    static void save(const QString &name, QWidget &window)
    {
        QTest::qWait(300); // what glides or fades has arrived
        name_cut_texts(name, window);
        window.grab().save(QString("%1/%2.png").arg(arguments().at(2), name));
    }

    // Saves the window that `open` brings up, takes the steps inside it, and closes it.
    static void visit(const QString &name, const std::function<void()> &open,
        const std::function<void(QWidget &)> &inside = {})
    {
        const QWidgetList before = shown_windows();
        bool is_done = false;
        QTimer look;
        look.callOnTimeout([&] {
            for (const QPointer<QWidget> window : shown_windows()) {
                if (before.contains(window))
                    continue;
                look.stop();
                save(name, *window);
                if (inside)
                    inside(*window);
                if (auto *dialog = qobject_cast<QDialog *>(window))
                    dialog->reject();
                else if (window)
                    window->close();
                is_done = true;
                return;
            }
        });
        look.start(20);
        open();
        if (!QTest::qWaitFor([&] { return is_done; }, 5000) && !is_done)
            qWarning().noquote() << "nothing opens:" << name;
    }

private:
    static QWidgetList shown_windows()
    {
        QWidgetList windows = topLevelWidgets();
        windows.erase(
            std::remove_if(windows.begin(), windows.end(), [](QWidget *one) { return !one->isVisible(); }),
            windows.end());
        return windows;
    }
};
