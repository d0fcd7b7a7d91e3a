#include "look.h"

#include "glyph.h"

qreal canvas::number(int i, qreal otherwise) const
{
    bool is_number = false;
    const qreal value = word(i).toDouble(&is_number);
    return is_number ? value : otherwise;
}

button_state canvas::state(int from) const
{
    static const QMap<QString, button_state> names = {{"normal", button_state::normal},
        {"Normal", button_state::normal}, {"Noraml", button_state::normal}, {"open", button_state::normal},
        {"close", button_state::normal}, {"over", button_state::over}, {"Over", button_state::over},
        {"hover", button_state::over}, {"over_active", button_state::over}, {"_over", button_state::over},
        {"down", button_state::down}, {"Down", button_state::down}, {"active", button_state::down},
        {"press", button_state::down}, {"pressed", button_state::down}, {"checked", button_state::down},
        {"down_active", button_state::down}, {"down-active", button_state::down},
        {"disable", button_state::off}, {"inactive", button_state::off}, {"off", button_state::off},
        {"empty", button_state::off}};
    for (const QString &word : words.mid(from))
        if (const auto found = names.find(word); found != names.end())
            return *found;
    return button_state::normal;
}

void canvas::paint(const QString &look, const QRectF &place) const
{
    p.save();
    p.translate(place.topLeft());
    canvas part{p, QRectF(QPointF(), place.size()), look.split(' ').mid(1), book};
    looks()[look.section(' ', 0, 0)](part);
    p.restore();
}

void canvas::glyph(
    const QString &name, const QRectF &place, const QColor &line, const QColor &highlight, qreal width) const
{
    if (!book.glyphs.contains(name))
        qFatal("no glyph is called \"%s\"", qPrintable(name));
    paint_glyph(p, book.glyphs[name], place, {line, highlight, width});
}

const QMap<QString, look> &looks()
{
    static const look_list all = [] {
        look_list looks;
        add_control_looks(looks);
        add_icon_looks(looks);
        add_surface_looks(looks);
        add_profile_looks(looks);
        add_flag_looks(looks);
        add_scene_looks(looks);
        add_lighting_looks(looks);
        add_lit_desk_looks(looks);
        add_device_looks(looks);
        return looks;
    }();
    return all;
}
