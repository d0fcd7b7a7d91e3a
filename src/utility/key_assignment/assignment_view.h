#pragma once

#include "key_view/keyboard_view.h"

#include <QMap>

class assignment_model;

// How a product's module wants its device shown.
struct device_picture {
    struct variant {
        QSize smallest; // the view has to be larger than this
        QString base;
        QString lit;
        QStringList key_images;
        QStringList color_layers;
    };

    key_layout drawn; // when it has no keys, the files count
    layout_files files;
    QMap<int, variant> variants;
    QSize design_size{1, 1};
    int view_mode = kb_layout_c::single;
};

// The device on the page of keys. Keys that do something else than they came with have a dot, and the buttons
// of a mouse tell their functions.
class assignment_view final : public kb_layout_c
{
public:
    assignment_view(assignment_model &model, const device_picture &picture);

    void reload(); // the picture has changed
    void refresh(); // the functions have

protected:
    void resizeEvent(QResizeEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    struct key_note {
        bool is_changed = false;
        QString text;
    };

    std::optional<int> fitting_variant() const;
    void load_files();
    key_note note_of(quint16 key) const;
    void paint_caption(QPainter &painter, const kb_layout_key_c &key, const QString &text) const;

    assignment_model &m_model;
    const device_picture &m_picture;
    std::optional<int> m_variant;
    QMap<int, key_note> m_notes;
};
