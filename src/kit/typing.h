#pragma once

#include <QObject>

class QWidget;

// What stands in a field counts as soon as the user turns to something else. Most buttons leave the keyboard
// where it is, so that a field would not hear of their click: here every press beside it ends the typing, in
// all windows of the program.
class typing_watcher final : public QObject
{
public:
    typing_watcher();

    bool is_typing() const; // a moment ago he pressed a key in a field

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    static constexpr int pause = 1000; // ms
    qint64 m_last_key = -pause;
};

// For whoever is about to show something else in the fields of this place: what was typed belongs to what
// they show now. The place may be a field itself, or null.
void finish_typing(const QWidget *place);
