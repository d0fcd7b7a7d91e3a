#pragma once

#include "utility/key_assignment/assignment_model.h"

#include <QLabel>

class key_editor;

// Shows what a layer of a key does, and takes the function that is dropped onto it.
class function_slot final : public QLabel
{
public:
    explicit function_slot(key_editor &editor);

    void show_function(std::optional<function_place> place, const QString &text, bool is_empty);
    function_place place() const { return m_place; }

protected:
    void paintEvent(QPaintEvent *event) override;
    void dragEnterEvent(QDragEnterEvent *event) override;
    void dragLeaveEvent(QDragLeaveEvent *) override { set_target(false); }
    void dropEvent(QDropEvent *event) override;

private:
    void set_target(bool is_target);

    key_editor &m_editor;
    function_place m_place{};
    bool m_is_empty = true;
    bool m_is_target = false;
};
