#pragma once

#include "products/base/common_state.h"
#include "products/base/panel_row.h"
#include "products/base/product_value.h"

#include <map>
#include <memory>

struct macro_group_t;

// Typed access to a part of a state that is more than a number: DPI stages, keys, a light. A page is there
// for the products that have its ability.
class product_ability
{
public:
    virtual ~product_ability() = default;
};

// A product as the configuration program knows it: what the monitor has told of it, and what goes back when
// the user applies changes. The constructor of each kind of product names its fields, values, abilities and
// panels; pages and profiles follow from these.
class product_state : public common_device_state
{
public:
    virtual ~product_state() = default;

    int type() const { return m_type; }
    int max_profiles() const { return m_max_profiles; }
    int profile() const { return std::min<int>(m_profile.current, m_max_profiles - 1); } // on the pages

    bool read(const QByteArray &news); // all of it or nothing
    QByteArray write() const { return m_fields.write() + m_stored_profiles; } // the same bytes again
    bool read_answer(const QByteArray &answer);
    QByteArray write_answer() const { return write_answers().join(); }
    QByteArrayList write_answers() const { return m_fields.write_answers() << m_stored_profiles; }
    field_list &fields() { return m_fields; }

    const std::vector<panel_row> &panels() const { return m_panels; }
    const product_value *find_value(const QByteArray &name) const; // null when the product has none such
    template <class Ability> Ability *ability() const // likewise
    {
        for (const auto &one : m_abilities)
            if (auto *found = dynamic_cast<Ability *>(one.get()))
                return found;
        return nullptr;
    }

    // The product has changed something by itself. Known is a state of the same kind, without what the user
    // has not applied yet; it takes the news as well.
    virtual void take_news(quint32 /* command */, const QByteArray & /* data */, product_state & /* known */)
    {
    }
    virtual bool is_away() const { return false; } // its receiver is there, but does not reach it
    virtual int why_away() const { return 0; } // the number of a text, when there is another reason

    virtual bool has_macros() const { return false; }
    virtual void join_macros(int /* profile */, QVector<macro_group_t> & /* list */) { } // may rename them

    // The records of this profile came from another place or from a file: they get its number, and what
    // would point beyond them is mended.
    virtual void settle_profile(int /* profile */) { }

    // A profile file has no place for some records: they follow from those that it has.
    virtual void complete_profile(int /* profile */) { }

    // How a product describes its pages, in its constructor; wireless_rows.h has whole boxes.
    void add_value(const QByteArray &name, product_value value) { m_values[name] = std::move(value); }
    void add_sound_values(QVector<kb_sound_fb_data_t> &sounds); // of a keyboard, by profile
    void add_panels(std::initializer_list<component::id> controls); // to the page of settings
    void add_panel(panel_row panel) { m_panels.push_back(std::move(panel)); }

    // The rows of a plain box. Each also names its value; without a factory setting of its own that is what
    // the record holds at this moment.
    static constexpr int text_on = 4202;
    plain_row toggle(const QByteArray &name, product_value value, int text = text_on);
    plain_row slider(const QByteArray &name, product_value value, int text, int lowest, int highest,
        const QString &unit = {});
    plain_row choice(const QByteArray &name, product_value value, int text, const plain_options &offered);
    plain_row reading(
        const QByteArray &name, int text, std::function<int()> get, std::function<QString(int)> describe);

    QByteArray m_stored_profiles; // their number, then their streams

protected:
    explicit product_state(int type, int max_profiles = profile_count);

    template <class Ability, class... Arguments> void add_ability(Arguments &&...arguments)
    {
        m_abilities.push_back(std::make_unique<Ability>(std::forward<Arguments>(arguments)...));
    }

    void adopt_ability(std::unique_ptr<product_ability> ability)
    {
        m_abilities.push_back(std::move(ability));
    } // or none

    field_list m_fields;
    std::vector<panel_row> m_panels; // in the order of their pages

private:
    plain_row named(plain_row row, product_value value);

    const int m_type;
    const int m_max_profiles;
    std::map<QByteArray, product_value> m_values;
    std::vector<std::unique_ptr<product_ability>> m_abilities;
};

// A product has changed a record by itself: what the user has changed in it meanwhile stays.
void take_over_changes(const QByteArray &now, QByteArray &known, QByteArray &shown);

template <class Record> void take_over_changes(const Record &now, Record &known, Record &shown)
{
    QByteArray before = write_all(known), bytes = write_all(shown);
    take_over_changes(write_all(now), before, bytes);
    read_all(bytes, shown);
    known = now;
}
