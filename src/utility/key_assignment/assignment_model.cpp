#include "utility/key_assignment/assignment_model.h"

#include "contracts/common_data.h"
#include "foundation/key_codes.h"
#include "foundation/ui_text.h"
#include "keys/own_lock_aim.h"
#include "kit/host.h"
#include "persistence/macro_layouts.h"
#include "persistence/record.h"
#include "utility/key_assignment/macro_import.h"

#include <QFileInfo>

namespace
{
QString path_text(quint16 code, const QString &path)
{
    using namespace function_code;
    const int prefix = code == program ? 297 : code == document ? 298 : code == folder ? 299 : 300;
    return get_ui_text(prefix) + (code == website ? path : QFileInfo(path).fileName());
}

QString timer_text(int id)
{
    common_data_mgr_i *common = get_common_data_mgr();
    const timer_data_t *timer = common ? common->find_timer(id) : nullptr;
    return timer ? read_text(timer->name, sizeof timer->name) : "Disabled";
}

QString plain_text(quint16 code)
{
    constexpr int text_unknown = 3356;
    if (const QString text = function_text(code); !text.isEmpty())
        return text;
    if (function_code::type_of(code) == function_code::key)
        return get_usage_key_name(quint8(code));
    return get_ui_text(text_unknown)
        .arg(function_code::type_of(code) == function_code::unknown ? code & 0xFF : code);
}
} // namespace

QString key_function::text() const
{
    switch (kind_of(word.code)) {
    case function_kind::hotkey:
        return get_hotkey_text(word.modifiers, word.usage);
    case function_kind::macro:
        return macro_name;
    case function_kind::timer:
        return timer_id ? timer_text(*timer_id) : QString();
    case function_kind::path:
        return path_text(word.code, path);
    case function_kind::partner:
        if (partner) {
            const remembered_partner copy = partner_of(*partner);
            return partner_text(word.code, get_text(copy.name), copy.dpi_levels);
        }
        break;
    case function_kind::plain:
        if (word.code == own_lock_aim::code)
            return plain_text(word.code) + ' ' + QString::number(own_lock_aim::dpi_of(word));
    }
    return plain_text(word.code);
}

// A device keeps only the beginning of a long name.
bool key_function::is(const function_entry &entry) const
{
    if (word.code != entry.code)
        return false;
    if (word.code == function_code::timer)
        return timer_id && timer_id == entry.timer_id;
    if (word.code != function_code::macro)
        return !entry.partner || (partner && partner->product_id == entry.partner);
    const auto same = [](const QString &a, const QString &b, int size) {
        return cut_text(a, size) == cut_text(b, size);
    };
    return same(macro_name, entry.text, macro_layout::longest_name)
        && (macro_group.isEmpty() || same(macro_group, entry.macro_set(), macro_layout::longest_group));
}
