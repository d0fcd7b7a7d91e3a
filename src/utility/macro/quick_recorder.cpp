#include "utility/macro/quick_recorder.h"

#include "kit/host.h"
#include "persistence/macro_sync.h"
#include "utility/macro/macro_names.h"

static QStringList get_own_macro_names(QVector<macro_group_t> groups)
{
    QStringList names;
    if (const QVector<macro_record_t> *macros = find_macro_group(groups, own_macro_group))
        for (const macro_record_t &macro : *macros)
            names.append(macro.name());
    return names;
}

int macro_quick_recording_fm_c::exec(const QVector<macro_group_t> *macros, int product_type)
{
    const QVector<macro_group_t> none;
    const QVector<macro_group_t> &known = macros ? *macros : none;
    m_macro = {};
    m_recorder->set_macro(m_macro, product_type);
    m_recorder->set_macro_name(settle_name({}, get_own_macro_names(known), macro_naming));
    if (!edit(m_recorder, 691, product_type))
        return 0;
    QVector<macro_group_t> groups = known; // with those that have come meanwhile
    add_macro_to(groups);
    if (auto *client = query<macro_mgr_fm_client_i>(get_common_data_mgr()))
        client->apply_macro_list(&groups);
    return 1;
}

void macro_quick_recording_fm_c::add_macro_to(QVector<macro_group_t> &groups)
{
    m_macro.set_name(settle_name(m_recorder->macro_name(), get_own_macro_names(groups), macro_naming));
    if (!find_macro_group(groups, own_macro_group))
        groups.prepend({own_macro_group});
    const auto group = std::ranges::find(groups, QString(own_macro_group), &macro_group_t::name);
    m_group_index = int(group - groups.begin());
    m_macro_index = group->macros.size();
    group->macros.append(m_macro);
    log_saved_macro(own_macro_group, m_macro.name());
}
