// web_service <folder>
// Makes a fresh copy of the built suite in the folder, plays the maker's web service with a next version for
// it, and starts its configuration program. Ends when the user has closed that.

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "platform/processes.h"
#include "simulated/web_service/played_service.h"
#include "simulated/web_service/trial_installation.h"

#include <QCoreApplication>
#include <QJsonArray>
#include <QSettings>
#include <QTimer>

static int get_built_version()
{
    return QSettings(SUITE_FOLDER "/data/plexa/version.ini", QSettings::IniFormat).value("version").toInt();
}

static played_service::offer offer_module(const QString &product_id, const trial_installation &trial)
{
    const QString alias =
        global_func_c::get_alias_name(global_func_c::get_product_type(product_id.toUShort(nullptr, 16)));
    const int version = get_built_version();
    return {QString::number(version).insert(1, '.'),
        trial.make_package(alias, version, trial.built_module(alias))};
}

static void offer_next_version(played_service &service, const trial_installation &trial)
{
    const int next = get_built_version() + 1;
    const QString version = QString::number(next).insert(1, '.');
    service.offers["plexa"] = {
        .version = version,
        .package = trial.make_package("plexa", next, {{"data/plexa/ballast", make_noise(2 << 20)}}),
        .changelog = {{version,
            QJsonArray{"A version to try the update with.", "It differs in its number only."}}},
    };
    service.pause_ms = 150; // so that there is something to watch, and to cancel
}

static void offer_questions(played_service &service)
{
    for (const int type : global_func_c::get_alias_map().keys()) {
        const QString name = global_func_c::get_disp_name(type);
        service.questions[QString::number(global_func_c::get_pid(type), 16).toUpper()] = QJsonArray{
            QJsonObject{{"Title", "Where are the settings of " + name + " kept?"},
                {"Answer", "In <b>~/.local/share/Vexlor/plexa</b>. An update leaves them as they are."}},
            QJsonObject{{"Title", "Who answers here?"},
                {"Answer", "A stand-in for the maker's service. It was asked in the language \"%1\"."}},
        };
    }
}

int main(int count, char **arguments)
{
    QCoreApplication application(count, arguments);
    if (count != 2)
        qFatal("usage: web_service <folder>");
    played_service service;
    const trial_installation trial(arguments[1]);
    trial.copy_suite();
    trial.trust(service.address());
    global_func_c::load_settings_xml(trial.folder() + "settings.xml");
    offer_next_version(service, trial);
    offer_questions(service);
    service.find_module = [&trial](const QString &product_id) { return offer_module(product_id, trial); };
    start_detached(trial.folder() + "Vexlor_Plexa");

    // Installer and agent end the program, and start it again.
    QTimer watch;
    QObject::connect(&watch, &QTimer::timeout, [] {
        if (!is_process_running("patchrunner") && !is_process_running("privagent")
            && !is_process_running("Vexlor_Plexa"))
            QCoreApplication::quit();
    });
    watch.start(1000);
    return application.exec();
}
