#include "persistence/fields.h"

void field_list::load(const settings_file &file)
{
    for (const field &field : m_fields) {
        const QByteArray bytes =
            field.key.isEmpty() ? QByteArray() : file.plain_value(field.key).toByteArray();
        if (bytes.isEmpty())
            continue;
        record_reader in(bytes);
        if (const commit take_over = field.read(in))
            take_over();
        else if (!in.good())
            file.keep_aside(bytes);
    }
}

void field_list::save(settings_file &file) const
{
    for (const field &field : m_fields) {
        if (field.key.isEmpty() || field.is_unused())
            continue;
        QByteArray bytes;
        QDataStream out(&bytes, QIODevice::WriteOnly);
        out.setVersion(record_stream_version);
        field.write(out);
        file.set_plain_value(field.key, bytes);
    }
}

void field_list::save(const QString &path) const
{
    settings_file file(path);
    save(file);
    file.save_later();
}

QByteArrayList field_list::write(bool field::*is_in_stream) const
{
    QByteArrayList values;
    for (const field &field : m_fields) {
        if (!(field.*is_in_stream))
            continue;
        values.append(QByteArray());
        QDataStream out(&values.last(), QIODevice::WriteOnly);
        out.setVersion(record_stream_version);
        field.write(out);
    }
    return values;
}

QByteArrayList field_list::write_answers() const
{
    return write(&field::comes_back);
}

bool field_list::read(record_reader &in)
{
    return read(in, &field::comes_back);
}

bool field_list::read_news(record_reader &in)
{
    return read(in, &field::sent);
}

bool field_list::read(record_reader &in, bool field::*is_in_stream)
{
    std::vector<commit> values;
    for (const field &field : m_fields) {
        if (!(field.*is_in_stream))
            continue;
        values.push_back(field.read(in));
        if (!values.back())
            return false;
    }
    for (const commit &take_over : values)
        take_over();
    return true;
}

QMap<QByteArray, QByteArray> field_list::write_parts(int profile) const
{
    QMap<QByteArray, QByteArray> parts;
    for (const part &part : m_parts)
        if (const QByteArray bytes = part.write(profile); !bytes.isEmpty())
            parts[part.name] = bytes;
    return parts;
}

void field_list::read_parts(int profile, const QMap<QByteArray, QByteArray> &parts)
{
    for (const part &part : m_parts)
        if (parts.contains(part.name))
            part.read(profile, parts[part.name]);
}

void field_list::move_parts(int from, int to)
{
    for (const part &part : m_parts)
        part.move(from, to);
}
