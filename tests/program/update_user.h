#pragma once

#include <QApplication>
#include <QLabel>
#include <QPushButton>
#include <QtTest>

// What a user sees of a firmware update.

#define AWAIT(condition) QVERIFY2(QTest::qWaitFor([&] { return bool(condition); }, 60000), #condition)

inline QPushButton *offer_in(const QWidget &window)
{
    for (QPushButton *button : window.findChildren<QPushButton *>("bt_update"))
        if (button->isVisible() && button->isEnabled())
            return button;
    return nullptr;
}

inline bool shows_result(const char *words)
{
    const QWidget *box = QApplication::activeModalWidget();
    const QLabel *result = box ? box->findChild<QLabel *>("lb_result") : nullptr;
    return result && result->text().contains(words);
}

// The answer to a question, while one is asked: headsets need one.
inline QPushButton *find_consent()
{
    const QWidget *box = QApplication::activeModalWidget();
    const auto *cancel = box ? box->findChild<QPushButton *>("bt_cancel") : nullptr;
    return cancel && cancel->isVisible() ? box->findChild<QPushButton *>("bt_ok") : nullptr;
}
