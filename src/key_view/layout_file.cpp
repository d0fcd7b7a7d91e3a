#include "key_view/layout_file.h"

#include <QFile>
#include <QSettings>
#include <QXmlStreamReader>

#include <bit>

namespace
{
constexpr int most_layers = 16;
constexpr int most_colors = 256;

class layout_reader
{
public:
    layout_reader(QIODevice *file, int region, const QSizeF &scale, layout_style &style)
        : m_xml(file)
        , m_region(region)
        , m_scale(scale)
        , m_style(style)
    {
    }

    QVector<kb_layout_key_c> read()
    {
        while (!m_xml.atEnd())
            if (m_xml.readNext() == QXmlStreamReader::StartElement) {
                if (m_xml.name() == u"REGION")
                    read_region();
                else if (m_xml.name() == u"STYLE")
                    read_style();
            }
        return m_keys;
    }

private:
    std::optional<int> valid_number(const QString &name) const
    {
        bool is_valid = false;
        const int value = m_xml.attributes().value(name).toInt(&is_valid);
        return is_valid ? std::optional(value) : std::nullopt;
    }

    int number(const QString &name, int if_absent = 0) const
    {
        return m_xml.attributes().hasAttribute(name) ? valid_number(name).value_or(0) : if_absent;
    }

    static int scaled(int value, double scale) { return int(std::clamp(value * scale, -1e6, 1e6)); }
    int x(int value) const { return scaled(value, m_scale.width()); }
    int y(int value) const { return scaled(value, m_scale.height()); }

    void read_region()
    {
        const std::optional<int> count = valid_number("key_count");
        if (valid_number("value") != m_region || !count)
            return;
        const QMargins shift(x(number("key_lit_left_shift")), y(number("key_lit_top_shift")),
            x(number("key_lit_right_shift")), y(number("key_lit_bottom_shift")));
        const bool has_key_caps = number("key_cap");
        for (int child = 0; child < *count && m_xml.readNextStartElement(); ++child) {
            if (m_xml.name() == u"KEY")
                read_key(shift, has_key_caps);
            else
                m_xml.skipCurrentElement();
        }
    }

    void read_key(const QMargins &shift, bool has_key_cap)
    {
        const auto pixels = [this](const char *name) { return scaled(number(name, -1), 1); };
        kb_layout_key_c key;
        key.index = free_id(number("index", -1));
        key.lit_index = number("lit_index", -1) == -1 ? key.index : number("lit_index");
        key.z_order = number("z_order");
        key.rect = {x(number("x", -1)), y(number("y", -1)), x(number("w", -1)), y(number("h", -1))};
        key.legend = {pixels("t_x"), pixels("t_y"), pixels("t_w"), pixels("t_h")};
        key.is_rectangular = number("regular_polygon", 1);
        key.has_key_cap = has_key_cap;
        key.led_colors.resize(std::clamp(number("layer", 1), 0, most_layers));
        key.hover_color = m_style.hover.value(number("hover"), key.hover_color);
        key.select_color = m_style.select.value(number("select"), key.select_color);
        if (key.is_rectangular)
            key.outline = QRectF(key.rect + shift);

        const int points = number("polygon", -1);
        for (bool is_first = true; m_xml.readNextStartElement(); is_first = false) {
            if (is_first && !key.is_rectangular && m_xml.name() == u"POLYGON")
                key.outline = read_polygon(points);
            m_xml.skipCurrentElement();
        }
        m_keys.append(key);
    }

    // A second key of the same id gets the smallest one that is free.
    int free_id(int wanted) const
    {
        const auto is_taken = [this](int id) {
            return std::ranges::find(m_keys, id, &kb_layout_key_c::index) != m_keys.end();
        };
        for (int id = 0; is_taken(wanted); ++id)
            wanted = id;
        return wanted;
    }

    QPolygonF read_polygon(int count) const
    {
        QPolygonF points;
        for (int point = 1; point <= count; ++point) {
            const auto across = valid_number(QString("x%1").arg(point));
            const auto down = valid_number(QString("y%1").arg(point));
            if (!across || !down)
                break;
            points << QPointF(x(*across), y(*down));
        }
        return points;
    }

    void read_style()
    {
        while (m_xml.readNextStartElement()) {
            if (m_xml.name() == u"HOVER")
                read_colors("hover", m_style.hover);
            else if (m_xml.name() == u"SELECT")
                read_colors("select", m_style.select);
            m_xml.skipCurrentElement();
        }
    }

    void read_colors(const QString &name, QVector<QColor> &colors) const
    {
        const QXmlStreamAttributes attributes = m_xml.attributes();
        if (attributes.value("count").isEmpty())
            return;
        colors.resize(std::clamp(number("count"), 0, most_colors));
        for (int entry = 0; entry < colors.size(); ++entry)
            if (const auto text = attributes.value(name + QString::number(entry)); !text.isEmpty())
                colors[entry] = QColor::fromRgba(std::rotr(quint32(text.toULongLong(nullptr, 16)), 8));
    }

    QXmlStreamReader m_xml;
    const int m_region;
    const QSizeF m_scale;
    layout_style &m_style;
    QVector<kb_layout_key_c> m_keys;
};

QImage read_picture(const QString &path)
{
    return path.isEmpty() ? QImage() : QImage(path).convertToFormat(QImage::Format_ARGB32_Premultiplied);
}
} // namespace

board_pictures read_pictures(const layout_files &files)
{
    board_pictures pictures{.base = read_picture(files.base),
        .lit = read_picture(files.lit),
        .legends = read_picture(files.legends)};
    for (const QString &path : files.key_images)
        pictures.key_images.append(read_picture(path));
    for (const QString &path : files.color_layers)
        pictures.color_layers.append(read_picture(path));
    return pictures;
}

std::optional<QVector<kb_layout_key_c>> read_layout_file(
    const QString &path, int region, const QSizeF &scale, layout_style &style)
{
    QFile file(path);
    if (path.isEmpty() || !file.open(QFile::ReadOnly))
        return {};
    return layout_reader(&file, region, scale, style).read();
}

void apply_key_settings(const QString &path, int mode, QVector<kb_layout_key_c> &keys)
{
    const QSettings settings(path, QSettings::IniFormat);
    for (const QString &group : settings.childGroups()) {
        const auto key = std::ranges::find(keys, group.toInt(), &kb_layout_key_c::index);
        if (key == keys.end())
            continue;
        const auto flag = [&](const char *name) {
            return settings.value(group + QString("/mode_%1_%2").arg(mode).arg(name)).toBool();
        };
        key->is_frame_visible = flag("frame_visible");
        key->is_selectable = flag("selectable");
        key->is_led_enabled = flag("led_enable");
        key->is_selected &= key->is_selectable;
    }
}
