#include "devices/headsets/audio_sdk.h"

#include "foundation/log.h"
#include "foundation/product_types.h"
#include "platform/library.h"

#include <QDir>

namespace
{
std::shared_ptr<vexlor_xear_i> loaded; // until the program ends

bool is_compatible(int type)
{
    const auto of = [type](int owner) {
        return global_func_c::get_compatibility(
            global_func_c::get_product_data_path(owner) + "version.ini", type);
    };
    return !of(type).isEmpty() && of(type) == of(product::suite);
}

std::shared_ptr<vexlor_xear_i> refuse(const QString &reason)
{
    write_log(reason);
    return nullptr;
}

std::shared_ptr<vexlor_xear_i> load(int type)
{
    const QString name = global_func_c::get_disp_name(type),
                  folder = global_func_c::get_product_data_path(type);
    const QString chip_library = folder + "libosConfLib.so";
    write_log(name + " prepare to load vexlor_xear.dll and initial.");
    if (!QFileInfo::exists(folder + audio_sdk_file))
        return refuse("Can't find vexlor_xear.dll");
    write_log(name + " load vexlor_xear.dll success");
    if (!QFileInfo::exists(chip_library))
        return refuse("tobu_orva_device_base_c:: can't find osConfLib.dll");
    const auto library = std::make_shared<loaded_library>(
        folder + audio_sdk_file, QStringList{"init_module", "create_vexlor_xear"});
    if (!library->is_complete())
        return refuse(library->error());
    write_log("Tobu Orva prepare initial vexlor_xear.dll module function");
    library->function<void()>("init_module")();
    write_log("Tobu Orva prepare create vexlor_xear object");
    vexlor_xear_i *sdk = library->function<vexlor_xear_i *()>("create_vexlor_xear")();
    if (!sdk)
        return refuse("tobu_orva_device_base_c:: create vexlor_xear failed");

    const QString logs = global_func_c::get_user_data_path() + QString("log/%1/CMedia").arg(name);
    QDir().mkpath(logs);
    sdk->initialize(wide(chip_library), 1, wide(logs + "/CmSDKLog.txt"));
    qAddPostRoutine([] { loaded.reset(); });
    return {sdk, [library](vexlor_xear_i *) {
                for (const char *step : {"release_vexlor_xear", "exit_module"})
                    if (auto *function = library->function<void()>(step))
                        function();
            }};
}
} // namespace

audio_sdk::audio_sdk(int product_type)
    : m_pid(global_func_c::get_pid(product_type))
{
    if (!is_compatible(product_type)) {
        write_log(global_func_c::get_alias_name(product_type) + " is not compitable.");
        return;
    }
    if (!loaded)
        loaded = load(product_type);
    m_sdk = loaded;
}
