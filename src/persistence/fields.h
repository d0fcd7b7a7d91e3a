#pragma once

#include "persistence/settings.h"

#include <functional>
#include <vector>

struct field_options {
    const char *key = nullptr; // in the settings file; without a key the value is not stored
    bool sent = true; // part of the state that programs exchange
    bool comes_back = true; // otherwise the others are only told
    bool only_comes_back = false; // at this place; the others are told of it at another
    bool any_length = false; // the list or the bytes may change their size

    // The name under which it belongs to a profile. Of a list each profile has one element; any other value
    // all profiles share.
    const char *part = nullptr;
};

// The state of an object, named once. Loading, saving, sending, taking over and resetting are walks
// over this list, in the order in which the fields were added:
//
//     m_fields.add(m_buttons);                                           // sent only
//     m_fields.add(m_colors, {.key = "CustomColors"});                   // stored and sent
//     m_fields.add(m_side_button, {.key = "DefSideButton", .sent = false});
//     m_fields.add(m_favorites, {.key = "Favorite", .any_length = true});
//     m_fields.add(m_profile, {}, [](profile_setting_t &read) { return read.current < 5; });
//
// Lists and byte arrays, nested ones too, keep the size that the object gave them: of a longer value the
// rest is dropped, of a shorter one the missing elements stay as they are. So five profiles remain five.
// An optional check may mend a value that was read, or refuse it with false.
class field_list
{
public:
    field_list() = default;
    Q_DISABLE_COPY(field_list) // it refers to the members of one object

    template <class T>
    void add(T &value, const field_options &options = {},
        std::function<bool(std::type_identity_t<T> &)> check = nullptr);

    // A missing, damaged or refused value leaves its field as it is.
    void load(const settings_file &file);
    void load(const QString &path) { load(settings_file(path)); }

    void save(settings_file &file) const;
    void save(const QString &path) const; // later, in a thread of its own

    QByteArray write() const { return write(&field::sent).join(); }
    bool read(record_reader &in); // takes over all that comes back, or nothing when the stream is not good

    // The same at the other end of the exchange, which is also told what does not come back.
    QByteArray write_answer() const { return write_answers().join(); }
    QByteArrayList write_answers() const; // value by value
    bool read_news(record_reader &in);

    // The parts of one profile by their names, each as it travels. Reading passes over what is missing,
    // unknown or damaged.
    QMap<QByteArray, QByteArray> write_parts(int profile) const;
    void read_parts(int profile, const QMap<QByteArray, QByteArray> &parts);
    void move_parts(int from, int to); // the profiles between close up

private:
    using commit = std::function<void()>; // empty when the value is not good

    struct field {
        QString key;
        bool sent;
        bool comes_back;
        std::function<commit(record_reader &)> read;
        std::function<void(QDataStream &)> write;
        std::function<bool()> is_unused;
    };

    struct part {
        QByteArray name;
        std::function<QByteArray(int profile)> write; // empty when the profile has no such part
        std::function<void(int profile, const QByteArray &)> read;
        std::function<void(int from, int to)> move;
    };

    template <class T> void add_part(T &shared, const field_options &options);
    template <class T> void add_part(QVector<T> &profiles, const field_options &options);
    QByteArrayList write(bool field::*is_in_stream) const;
    bool read(record_reader &in, bool field::*is_in_stream);

    std::vector<field> m_fields;
    std::vector<part> m_parts;
};

template <class T> void keep_size(T &, const T &) { }

inline void keep_size(QByteArray &read, const QByteArray &before)
{
    read = read.left(before.size()) + before.mid(read.size());
}

template <class T> void keep_size(QVector<T> &read, const QVector<T> &before)
{
    read.resize(qMin(read.size(), before.size()));
    for (int i = 0; i < read.size(); ++i)
        keep_size(read[i], before[i]);
    read += before.mid(read.size());
}

template <class T> void read_part(const QByteArray &bytes, T &value, bool any_length)
{
    T read = value;
    if (!read_all(bytes, read))
        return;
    if (!any_length)
        keep_size(read, value);
    value = read;
}

template <class T> void field_list::add_part(T &shared, const field_options &options)
{
    m_parts.push_back({
        .name = options.part,
        .write = [&shared](int) { return write_all(shared); },
        .read = [&shared, options](
                    int, const QByteArray &bytes) { read_part(bytes, shared, options.any_length); },
        .move = [](int, int) {},
    });
}

template <class T> void field_list::add_part(QVector<T> &profiles, const field_options &options)
{
    m_parts.push_back({
        .name = options.part,
        .write =
            [&profiles](int profile) {
                return profile < profiles.size() ? write_all(profiles.at(profile)) : QByteArray();
            },
        .read =
            [&profiles, options](int profile, const QByteArray &bytes) {
                if (profile < profiles.size())
                    read_part(bytes, profiles[profile], options.any_length);
            },
        .move =
            [&profiles](int from, int to) {
                if (std::max(from, to) < profiles.size())
                    profiles.move(from, to);
            },
    });
}

template <class T>
void field_list::add(
    T &value, const field_options &options, std::function<bool(std::type_identity_t<T> &)> check)
{
    if (options.part)
        add_part(value, options);
    const bool any_length = options.any_length;
    m_fields.push_back({
        .key = options.key,
        .sent = options.sent && !options.only_comes_back,
        .comes_back = options.sent && options.comes_back,
        .read = [&value, any_length, check](record_reader &in) -> commit {
            T read = value;
            get(in, read);
            if (!any_length)
                keep_size(read, value);
            if (!in.good() || (check && !check(read)))
                return {};
            return [&value, read] { value = read; };
        },
        .write = [&value](QDataStream &out) { put(out, value); },
        .is_unused =
            [&value, any_length] {
                if constexpr (requires { value.isEmpty(); })
                    return !any_length && value.isEmpty();
                return false;
            },
    });
}
