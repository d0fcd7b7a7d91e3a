#include "products/base/stored_profile.h"

#include "products/base/profile_stream.h"

#include <QIODevice>

namespace
{
class stored_profile_c final : public profile_i
{
public:
    stored_profile_c(const profile_layout &layout, int model_id)
        : m_layout(layout)
        , m_content{.model_id = model_id}
    {
    }

    void *query_interface(const guid &id) override { return find_interface<profile_i>(this, id); }
    void release() override { delete this; }
    void set_profile_index(int index) override { m_index = index; }
    int get_profile_index() override { return m_index; }
    profile_i *clone_profile() override { return new stored_profile_c(*this); }
    int get_model_id() override { return m_content.model_id; }
    quint8 has_custom_image() override { return m_content.data.custom_image; }
    QString get_profile_name() override { return get_text(m_content.data.name); }
    quint8 get_profile_option() override { return m_content.data.option; }
    quint8 get_auto_switch() override { return m_content.data.auto_switch; }
    QPixmap &get_image() override { return m_content.picture; }
    void set_model_id(int id) override { m_content.model_id = id; }
    void set_profile_name(const QString &name) override { set_text(m_content.data.name, name); }
    void set_profile_option(quint8 option) override { m_content.data.option = option; }
    void set_auto_switch(quint8 on) override { m_content.data.auto_switch = on; }

    void set_image(const QPixmap &image) override
    {
        m_content.data.custom_image = 1;
        m_content.picture = image.copy();
    }

    void reset_image() override
    {
        m_content.data.custom_image = 0;
        m_content.picture.fill(Qt::transparent);
    }

    QString get_program_path(quint8 index) override
    {
        return index < programs_per_profile ? get_text(m_content.programs.path[index]) : QString();
    }

    // A path that does not fit would name another program when cut.
    void set_program_path(quint8 index, const QString &path) override
    {
        if (index < programs_per_profile && path.size() <= longest_program_path)
            set_text(m_content.programs.path[index], path);
    }

    void export_profile_file(QIODevice &device) override { device.write(write_profile(m_layout, m_content)); }

    bool import_profile_file(QIODevice &device) override
    {
        const std::optional<profile_content> read = read_profile(m_layout, device);
        if (read)
            m_content = *read;
        return read.has_value();
    }

private:
    const profile_layout &m_layout;
    int m_index = 0;
    profile_content m_content;
};
} // namespace

profile_i *create_stored_profile(int product_type)
{
    return keeps_stored_profiles(product_type) ? create_profile(get_profile_model(product_type)) : nullptr;
}

profile_i *create_profile(int model_id)
{
    const profile_layout *layout = find_profile_layout(model_id);
    return layout
        ? new stored_profile_c(*layout, layout->is_made_for_product ? model_id : layout->ids.front())
        : nullptr;
}
