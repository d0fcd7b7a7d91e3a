#include "profile_view/profile_files.h"

#include "contracts/product_kernel.h"
#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "kit/export_dialog.h"
#include "kit/message_box.h"
#include "persistence/settings.h"
#include "products/base/profile_stream.h"
#include "profile_view/launch_question.h"

#include <QApplication>
#include <QBuffer>
#include <QRegularExpression>
#include <QTimer>

namespace
{
constexpr int text_notice = 370, text_import = 734, text_export = 3110, text_refused = 3115;
constexpr int text_not_saved = 3118;

struct file_kind {
    QString suffix;
    QString filter;
};

file_kind get_file_kind(int product_type)
{
    static const QVector<std::pair<QString, QString>> kinds = {
        {"vmp", "Mouse"}, {"vkp", "Keyboard"}, {"vhp", "Headset"}, {"vpp", "Mousepad"}};
    const auto [suffix, device] =
        kinds.value(global_func_c::get_device_type(global_func_c::get_pid(product_type)));
    return {suffix, suffix.isEmpty() ? QString() : QString("Vexlor %1 Profile(*.%2)").arg(device, suffix)};
}

// It runs beside its caller.
template <class Dialog> Dialog *detached(Dialog *dialog)
{
    dialog->setWindowModality(Qt::ApplicationModal);
    QObject::connect(dialog, &QDialog::finished, dialog, &QObject::deleteLater);
    return dialog;
}

std::optional<profile_content> read_foreign_profile(const QString &path, int product_type)
{
    constexpr int most_text = 1 << 16; // of what its keys start; nobody could look through more
    QFile file(path);
    if (!QFileInfo(path).isFile() || !file.open(QIODevice::ReadOnly))
        return {};
    const std::optional<profile_content> profile = read_profile_file(product_type, file);
    return profile && get_launches(*profile).join(' ').size() <= most_text ? profile : std::nullopt;
}
} // namespace

void refuse_file(const QString &path, const QString &why)
{
    const QString text =
        "<qt>" + QString(why).replace("%1", QFileInfo(path).fileName()).toHtmlEscaped() + "</qt>";
    QTimer::singleShot(0, qApp, [text] { show_message(get_ui_text(text_notice), text); });
}

QFileDialog *make_file_dialog(
    QWidget *parent, const QString &caption, const QString &folder, const QString &filter)
{
    auto *dialog = new QFileDialog(parent, caption, folder, filter);
    dialog->setFileMode(QFileDialog::ExistingFile);
    return detached(dialog);
}

void close_file_dialogs(QWidget *parent)
{
    for (QDialog *dialog : parent->findChildren<QDialog *>())
        dialog->reject();
}

void export_profile_file(QWidget *parent, const shown_profile &profile)
{
    const QByteArray stream = profile.stream();
    if (stream.isEmpty())
        return;
    const int type = profile.kernel->get_product_type();
    const file_kind kind = get_file_kind(type);
    const QString name = profile.name().remove(QRegularExpression(R"([\\/]|^\.+)")); // may be from a file
    QFileDialog *dialog = detached(new export_dialog(parent, get_ui_text(text_export),
        global_func_c::get_profile_path(type), kind.filter, name, kind.suffix));
    QObject::connect(dialog, &QFileDialog::fileSelected, parent, [=](const QString &path) {
        if (!save_file(path, stream))
            refuse_file(path, get_ui_text(text_not_saved));
    });
    dialog->show();
}

void choose_profile_file(QWidget *parent, int product_type, std::function<void(QIODevice &)> take)
{
    QFileDialog *dialog = make_file_dialog(parent, get_ui_text(text_import),
        global_func_c::get_profile_path(product_type), get_file_kind(product_type).filter);
    QObject::connect(dialog, &QFileDialog::fileSelected, parent, [=](const QString &path) {
        const std::optional<profile_content> profile = read_foreign_profile(path, product_type);
        if (!profile)
            return refuse_file(
                path, get_ui_text(text_refused).replace("%2", global_func_c::get_disp_name(product_type)));

        const auto take_profile = [=](bool with_launches) {
            profile_content taken = *profile;
            if (!with_launches)
                remove_launches(taken);
            QBuffer stream;
            stream.setData(write_profile(*find_profile_layout(product_type), taken));
            stream.open(QIODevice::ReadOnly);
            take(stream);
        };
        const QStringList launches = get_launches(*profile);
        if (launches.isEmpty())
            return take_profile(true);
        QObject::connect(
            new launch_question(parent, launches), &launch_question::answered, parent, take_profile);
    });
    dialog->show();
}
