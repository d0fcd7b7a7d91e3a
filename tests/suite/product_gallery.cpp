#include "foundation/device_kind.h"
#include "persistence/suite_settings.h"
#include "tests/suite/pictures.h"
#include "tests/suite/product_user.h"

// Saves pictures of every page of every product:  product_gallery <language> <folder> [twins]

static void save_pages(const simulated_model &model, const char *state = "")
{
    const auto twin = model.make(model);
    twin->plug();
    product_user user(*twin);
    if (!user.is_ready())
        return qWarning("%s does not appear", model.name);
    const QSize smallest = user.window.size();
    for (const int page : user.pages()) {
        user.open(page);
        const QString name = QString("product_%1_%2%3").arg(model.name).arg(page).arg(state);
        const QSize hidden = user.page().size() - user.page().parentWidget()->size();
        if (hidden.width() > 0)
            qWarning().noquote() << "too wide:" << name;
        user.window.resize(smallest + QSize(0, qMax(hidden.height(), 0))); // the picture shows all of it
        gallery::save(name, user.window);
        user.window.resize(smallest);
        QTest::qWait(50);
    }
}

int main(int argc, char **argv)
{
    const gallery application(argc, argv);
    prepare_suite();
    write_language_setting(gallery::language());
    for (const simulated_model *model : served_models(true)) {
        if (argc > 3 && !gallery::arguments().contains(model->name))
            continue;
        save_pages(*model);
        if (global_func_c::get_device_type(global_func_c::get_pid(model->type)) != device_kind::headset)
            continue;
        const QTemporaryDir nothing; // as most owners have it: without the audio software
        qputenv("SIMULATED_FIRMWARE", nothing.path().toUtf8());
        save_pages(*model, "_plain");
        qunsetenv("SIMULATED_FIRMWARE");
    }
}
