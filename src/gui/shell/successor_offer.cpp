#include "gui/shell/successor_offer.h"

#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"
#include "platform/installed_programs.h"

std::optional<successor_offer> find_successor_offer(const QList<int> &products)
{
    successor_offer offer;
    for (const int type : products)
        if (!is_builtin_product(type))
            (global_func_c::is_plexa2_product(type) ? offer.supported : offer.unsupported) += type;
    if (offer.supported.isEmpty())
        return {};

    const settings_file settings(suite_settings_path());
    bool is_declined = false;
    QList<int> known_supported, known_unsupported;
    settings.read("MigrationEnable", is_declined); // the user wants to hear no more of it
    settings.read("MigrationSupport", known_supported);
    settings.read("MigrationUnsupport", known_unsupported);
    const QList<int> known = known_supported + known_unsupported;
    const QList<int> all = offer.supported + offer.unsupported;
    const bool has_new = std::any_of(all.begin(), all.end(), // cable and receiver are one
        [&](int type) { return !known.contains(type) && !known.contains(get_partner(type)); });
    if (is_declined || !has_new || find_installed_program("Brisvane Plexa II"))
        return {};
    return offer;
}
