#include "profile_view/profile_files.h"

#include "contracts/product_kernel.h"
#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "kit/message_box.h"
#include "persistence/settings.h"
#include "products/base/profile_stream.h"
#include "profile_view/launch_question.h"

#include <QApplication>
#include <QBuffer>
#include <QFileDialog>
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

QFileDialog *make_profile_dialog(QWidget *parent, int caption, int product_type)
{
    return make_file_dialog(parent, get_ui_text(caption), global_func_c::get_profile_path(product_type),
        get_file_kind(product_type).filter);
}

// Without it the import would not list the file. The user was asked about replacing only the one he named.
QString with_suffix(const QString &path, const QString &suffix)
{
    const QString whole = path + '.' + suffix;
    return suffix.isEmpty() || !QFileInfo(path).suffix().isEmpty() || QFile::exists(whole) ? path : whole;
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
    dialog->setWindowModality(Qt::ApplicationModal);
    QObject::connect(dialog, &QDialog::finished, dialog, &QObject::deleteLater);
    return dialog;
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
    const QString suffix = get_file_kind(type).suffix;
    QFileDialog *dialog = make_profile_dialog(parent, text_export, type);
    dialog->setFileMode(QFileDialog::AnyFile);
    dialog->setAcceptMode(QFileDialog::AcceptSave);
    const QString name = profile.name().remove(QRegularExpression(R"([\\/]|^\.+)")); // may be from a file
    dialog->selectFile(suffix.isEmpty() ? name : name + '.' + suffix);
    QObject::connect(dialog, &QFileDialog::fileSelected, parent, [=](const QString &chosen) {
        if (const QString path = with_suffix(chosen, suffix); !save_file(path, stream))
            refuse_file(path, get_ui_text(text_not_saved));
    });
    dialog->show();
}

void choose_profile_file(QWidget *parent, int product_type, std::function<void(QIODevice &)> take)
{
    QFileDialog *dialog = make_profile_dialog(parent, text_import, product_type);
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
