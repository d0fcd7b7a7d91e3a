#pragma once

#include <QSpinBox>

#include <optional>

// A field for a number, without buttons. While the user types, show_number does nothing; when he has
// finished, edited is heard once more. Half a number counts only when he leaves the field himself.
class number_box final : public QSpinBox
{
    Q_OBJECT

public:
    explicit number_box(const QString &name);

    // No signal, unless a visible box had to clamp the number: then others must learn what it shows.
    void show_number(int number);
    void keep_typed(); // it has been applied: half a number that follows goes back to it
    void set_step(int step); // setSingleStep() would take away what is being typed

    QValidator::State validate(QString &text, int &cursor) const override;
    void fixup(QString &text) const override;

signals:
    void edited(int number); // by the user

protected:
    void focusOutEvent(QFocusEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;

private:
    std::optional<int> m_before; // what half a number goes back to, while the user types
};
