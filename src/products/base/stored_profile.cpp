#include "products/base/stored_profile.h"

#include "foundation/product_types.h"
#include "persistence/stream.h"
#include "products/base/profile_layout.h"

namespace
{
// Values whose content means nothing here are kept in the form in which they travel.

QByteArray new_value(const profile_item &item)
{
    switch (item.kind) {
    case profile_item::record:
        return write_all(item.content);
    case profile_item::byte:
        return item.content;
    default:
        return QByteArray(4, 0); // no elements, no characters
    }
}

void read_value(record_reader &in, const profile_item &item, QByteArray &value);

QByteArray read_list(record_reader &in, const profile_item &element)
{
    quint32 count = 0;
    in >> count;
    const QByteArray fresh = new_value(element);
    if (!in.has_room(count, size_t(fresh.size()), element.kind == profile_item::byte ? 1 : 4))
        count = 0;
    QByteArray read = write_all(count);
    for (; count > 0; --count) {
        QByteArray value = fresh;
        read_value(in, element, value);
        read += value;
    }
    return read;
}

QByteArray read_map(record_reader &in, const profile_item &element)
{
    quint32 count = 0;
    in >> count;
    const QByteArray fresh = new_value(element);
    QMap<int, QByteArray> values;
    if (in.has_room(count, size_t(fresh.size()), 8))
        for (; count > 0 && in.good(); --count) {
            int key = 0;
            in >> key;
            QByteArray value = fresh;
            read_value(in, element, value);
            values[key] = value;
        }
    if (!in.good())
        values.clear();
    QByteArray read = write_all(quint32(values.size()));
    for (auto value = values.end(); value != values.begin();) {
        --value;
        read += write_all(value.key()) + value.value();
    }
    return read;
}

void read_value(record_reader &in, const profile_item &item, QByteArray &value)
{
    constexpr int length = 4; // of the number in front of a record
    switch (item.kind) {
    case profile_item::record:
        get_record(in, value.data() + length, quint32(value.size() - length));
        break;
    case profile_item::byte:
        in.readRawData(value.data(), 1);
        break;
    case profile_item::text: {
        QString text;
        in >> text;
        value = write_all(text);
        break;
    }
    case profile_item::list:
        value = read_list(in, item.element.front());
        break;
    case profile_item::map:
        value = read_map(in, item.element.front());
        break;
    default:
        break;
    }
}

class stored_profile_c final : public profile_i
{
public:
    explicit stored_profile_c(const profile_layout &layout)
        : m_layout(layout)
        , m_model_id(layout.ids.front())
    {
        for (const profile_item &item : m_layout.items)
            m_values.append(new_value(item));
    }

    void *query_interface(const guid &id) override { return find_interface<profile_i>(this, id); }
    void release() override { delete this; }
    void set_profile_index(int index) override { m_index = index; }
    int get_profile_index() override { return m_index; }
    profile_i *clone_profile() override;
    int get_model_id() override { return m_model_id; }
    quint8 has_custom_image() override { return m_data.custom_image; }
    QString get_profile_name() override { return get_text(m_data.name); }
    quint8 get_profile_option() override { return m_data.option; }
    quint8 get_auto_switch() override { return m_data.auto_switch; }
    QPixmap &get_image() override { return m_image; }
    void set_model_id(int id) override { m_model_id = id; }
    void set_profile_name(const QString &name) override { set_text(m_data.name, name); }
    void set_profile_option(quint8 option) override { m_data.option = option; }
    void set_auto_switch(quint8 on) override { m_data.auto_switch = on; }
    void set_image(const QPixmap &image) override;
    void reset_image() override;
    QString get_program_path(quint8 index) override;
    void set_program_path(quint8 index, const QString &path) override;
    void export_profile_file(QIODevice &device) override;
    bool import_profile_file(QIODevice &device) override;

private:
    bool has(const profile_item &item) const
    {
        const auto &models = item.only_for;
        return models.empty() || std::find(models.begin(), models.end(), m_model_id) != models.end();
    }

    const profile_layout &m_layout;
    int m_index = 0;
    int m_model_id;
    profile_data_t m_data;
    game_file_name_t m_programs;
    QPixmap m_image;
    QVector<QByteArray> m_values; // one for each item of the layout
};

profile_i *stored_profile_c::clone_profile()
{
    auto *clone = new stored_profile_c(m_layout);
    clone->m_index = m_index;
    clone->m_model_id = m_model_id;
    clone->m_data = m_data;
    clone->m_programs = m_programs;
    clone->m_image = m_image;
    for (int i = 0; i < m_values.size(); ++i)
        if (m_layout.items[size_t(i)].is_cloned && has(m_layout.items[size_t(i)]))
            clone->m_values[i] = m_values[i];
    return clone;
}

void stored_profile_c::set_image(const QPixmap &image)
{
    m_data.custom_image = 1;
    m_image = image.copy();
}

void stored_profile_c::reset_image()
{
    m_data.custom_image = 0;
    m_image.fill(Qt::transparent);
}

QString stored_profile_c::get_program_path(quint8 index)
{
    return index < std::size(m_programs.path) ? get_text(m_programs.path[index]) : QString();
}

// A path that does not fit would name another program when cut.
void stored_profile_c::set_program_path(quint8 index, const QString &path)
{
    if (index < std::size(m_programs.path) && path.size() < int(std::size(m_programs.path[index])))
        set_text(m_programs.path[index], path);
}

void stored_profile_c::export_profile_file(QIODevice &device)
{
    QDataStream out(&device);
    out.setVersion(record_stream_version);
    put_record(out, &m_model_id, sizeof m_model_id);
    for (int i = 0; i < m_values.size(); ++i) {
        const profile_item &item = m_layout.items[size_t(i)];
        if (item.kind == profile_item::data)
            put(out, m_data);
        else if (item.kind == profile_item::programs)
            put(out, m_programs);
        else if (item.kind == profile_item::picture)
            put(out, m_image);
        else if (has(item))
            out.writeRawData(m_values[i].constData(), m_values[i].size());
    }
}

// A stream that ends early leaves the rest of the records as it is and the rest of the lists empty.
bool stored_profile_c::import_profile_file(QIODevice &device)
{
    record_reader in(&device);
    int id = m_layout.id_otherwise ? m_layout.id_otherwise : m_layout.ids.front();
    get_record(in, &id, sizeof id);
    const auto &ids = m_layout.ids;
    if (!m_layout.takes_any_id && std::find(ids.begin(), ids.end(), id) == ids.end())
        return false;
    m_model_id = id;
    for (int i = 0; i < m_values.size(); ++i) {
        const profile_item &item = m_layout.items[size_t(i)];
        if (item.kind == profile_item::data)
            get(in, m_data);
        else if (item.kind == profile_item::programs)
            get(in, m_programs);
        else if (item.kind == profile_item::picture)
            get(in, m_image);
        else if (has(item))
            read_value(in, item, m_values[i]);
    }
    return true;
}
} // namespace

profile_i *create_stored_profile(int product_type)
{
    using namespace product;
    constexpr int without[] = {lidu_membrane, lidu_mechanical};
    if (std::count(std::begin(without), std::end(without), product_type))
        return nullptr;
    return create_profile(product_type == hb300_receiver ? int(hb300_headset) : product_type);
}

profile_i *create_profile(int model_id)
{
    const profile_layout *layout = find_profile_layout(model_id);
    if (!layout)
        return nullptr;
    auto *profile = new stored_profile_c(*layout);
    if (layout->is_made_for_product)
        profile->set_model_id(model_id);
    return profile;
}
