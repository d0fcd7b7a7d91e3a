// Writes the delivered firmware into a device, whatever it holds.
//
//     Vexlor_Recover_Tool [<vendor id> <product id> <product type>]
//
// Without a device named, in decimal, it lists those that are connected.

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/run_guard.h"
#include "foundation/system_helpers.h"
#include "fwflash/recover_tool/recover_window.h"
#include "kit/first_instance.h"
#include "kit/style.h"
#include "persistence/product_notes.h"
#include "platform/desktop.h"
#include "platform/session.h"

#include <QApplication>
#include <QLibrary>

int main(int count, char **arguments)
{
    outlive_peers();
    const QString name = "VexlorRecoverTool";
    RunGuard guard(name);
    if (!guard.acquire_instance()) {
        const QCoreApplication application(count, arguments);
        call_first_instance(name);
        return 0;
    }
    apply_scale_factor();
    use_plain_x11();

    QApplication application(count, arguments);
    process_log().init_log(global_func_c::get_user_data_path(), "recover_tool");
    global_func_c::init();
    forget_crashed_updates();
    QLibrary(global_func_c::get_dll_path("resource", product::suite)).load();
    load_style();
    QApplication::setWindowIcon(QIcon(":/graphics/header/program.png"));

    QLibrary module(global_func_c::get_dll_path("fwflash", product::suite));
    auto *create = reinterpret_cast<fwflash_i *(*)(QWidget *)>(module.resolve("create"));
    if (!create) {
        write_log(module.errorString());
        return 1;
    }
    recover_window window(create);
    const QStringList device = application.arguments().mid(1);
    if (device.value(1).toUShort())
        window.module().set_pid(device[0].toUShort(), device[1].toUShort(), device.value(2).toUShort(), true);
    const first_instance instance(name, &window);
    quit_on_termination([&window] { window.end(); });
    window.show();
    return application.exec();
}
