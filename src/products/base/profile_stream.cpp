#include "products/base/profile_stream.h"

#include "persistence/stream.h"

#include <QBuffer>

namespace
{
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

QByteArray read_value(record_reader &in, const profile_item &item);

QByteArray read_list(record_reader &in, const profile_item &element)
{
    quint32 count = 0;
    in >> count;
    if (!in.has_room(count, size_t(new_value(element).size()), element.kind == profile_item::byte ? 1 : 4))
        return {};
    QByteArray read = write_all(count);
    for (; count > 0 && in.good(); --count)
        read += read_value(in, element);
    return read;
}

QByteArray read_map(record_reader &in, const profile_item &element)
{
    quint32 count = 0;
    in >> count;
    if (!in.has_room(count, size_t(new_value(element).size()), 8))
        return {};
    std::map<int, QByteArray, std::greater<>> values;
    for (; count > 0 && in.good(); --count) {
        int key = 0;
        in >> key;
        values[key] = read_value(in, element);
    }
    QByteArray read = write_all(quint32(values.size()));
    for (const auto &[key, value] : values)
        read += write_all(key) + value;
    return read;
}

// In the form in which it travels, with every record at its full size.
QByteArray read_value(record_reader &in, const profile_item &item)
{
    switch (item.kind) {
    case profile_item::record: {
        QByteArray record = item.content;
        get_record(in, record.data(), quint32(record.size()));
        return write_all(record);
    }
    case profile_item::byte: {
        quint8 byte = 0;
        in >> byte;
        return write_all(byte);
    }
    case profile_item::text: {
        QString text;
        in >> text;
        return write_all(text);
    }
    case profile_item::list:
        return read_list(in, item.element.front());
    case profile_item::map:
        return read_map(in, item.element.front());
    default:
        return {};
    }
}

QByteArray wrap(const profile_item &item, const QByteArray &value)
{
    return item.is_wrapped && value != new_value(item) ? write_all(quint32(1)) + value : value;
}

// Some files have the lists of all profiles. The key map, which stands before them, tells the profile's own.
QByteArray read_wrapped(record_reader &in, const profile_item &item, profile_content &profile)
{
    constexpr int number_at = 4 + 2; // behind the length
    const quint8 number = quint8(profile.parts["key_map"].at(number_at));
    quint32 count = 0;
    in >> count;
    QByteArray own = new_value(item);
    int size = int(sizeof count);
    for (quint32 list = 0; list < count && in.good(); ++list) {
        const QByteArray read = read_value(in, item);
        size += read.size();
        if (list == 0 || list == number)
            own = read;
    }
    profile.passed_over += size - wrap(item, own).size();
    return own;
}
} // namespace

QByteArray write_profile(const profile_layout &layout, const profile_content &profile)
{
    QByteArray bytes = write_all(QByteArray(reinterpret_cast<const char *>(&profile.model_id), 4));
    for (const profile_item &item : layout.items)
        if (item.kind == profile_item::data)
            bytes += write_all(profile.data);
        else if (item.kind == profile_item::programs)
            bytes += write_all(profile.programs);
        else if (item.kind == profile_item::picture)
            bytes += write_all(profile.picture);
        else if (item.is_for(profile.model_id))
            bytes += wrap(item, profile.parts.value(item.name, new_value(item)));
    return bytes;
}

std::optional<profile_content> read_profile(const profile_layout &layout, QIODevice &stream)
{
    record_reader in(&stream);
    profile_content profile{.model_id = layout.id_otherwise ? layout.id_otherwise : layout.ids.front()};
    get_record(in, &profile.model_id, sizeof profile.model_id);
    if (!layout.takes_any_id && !layout.has_model(profile.model_id))
        return {};
    for (const profile_item &item : layout.items) {
        if (item.kind == profile_item::data)
            get(in, profile.data);
        else if (item.kind == profile_item::programs)
            get(in, profile.programs);
        else if (item.kind == profile_item::picture)
            get(in, profile.picture);
        else if (item.is_for(profile.model_id))
            profile.parts[item.name] =
                item.is_wrapped ? read_wrapped(in, item, profile) : read_value(in, item);
        if (!in.good())
            return {};
    }
    return profile;
}

QStringList get_launches(const profile_content &profile)
{
    quick_launches launches;
    QMap<int, quick_launches> layers;
    read_all(profile.parts["quick_launches"], launches);
    read_all(profile.parts["layer_programs"], layers);
    QStringList texts = launches.values();
    for (const quick_launches &layer : std::as_const(layers))
        texts += layer.values();
    texts.removeAll({});
    texts.removeDuplicates();
    return texts;
}

void remove_launches(profile_content &profile)
{
    profile.parts.remove("quick_launches");
    profile.parts.remove("layer_programs");
}

std::optional<profile_content> read_profile_file(int product_type, QIODevice &file)
{
    constexpr qint64 largest_file = 8 << 20; // bytes; hundreds of macros take less than one tenth
    const profile_layout *layout = find_profile_layout(product_type);
    if (!layout)
        return {};
    QByteArray bytes = file.read(qMin(file.bytesAvailable(), largest_file));
    QBuffer stream(&bytes);
    stream.open(QIODevice::ReadOnly);
    std::optional<profile_content> profile = read_profile(*layout, stream);
    if (!profile || !layout->are_alike(profile->model_id, get_profile_model(product_type)))
        return {};
    // Records of another length, and anything behind the profile, would not be written again.
    const int size = write_profile(*layout, *profile).size() + profile->passed_over;
    return size == bytes.size() ? profile : std::nullopt;
}
