#pragma once

#include <QSpinBox>

// A field for a number, without buttons. What stands in it counts: news leave it alone while the user types,
// and at the end he is heard again.
class number_box final : public QSpinBox
{
    Q_OBJECT

public:
    explicit number_box(const QString &name);

    // No signal, unless a visible box had to clamp the number: its keeper shall know what is shown.
    void show_number(int number);
    void set_step(int step); // setSingleStep() would take away what is being typed

    QValidator::State validate(QString &text, int &cursor) const override;
    void fixup(QString &text) const override;

signals:
    void edited(int number); // by the user; for whoever rounds it, once more when he has finished

protected:
    void wheelEvent(QWheelEvent *event) override;

private:
    bool m_is_typing = false;
};
