#include "foundation/language.h"

#include "foundation/ini_file.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/system_helpers.h"
#include "platform/processes.h"

#include <QCoreApplication>
#include <QDataStream>
#include <QFileInfo>
#include <QLocale>
#include <QtEndian>

void language_listener_c::on_mgr_released(listener_mgr_i *manager)
{
    if (manager == m_manager) {
        m_manager = nullptr;
        m_languages = nullptr;
    }
}

void language_listener_c::attach_host(interface_i *host)
{
    if (auto *languages = query<language_listener_mgr_i>(host))
        m_languages = languages;
    if (auto *manager = query<listener_mgr_i>(host)) {
        m_manager = manager;
        manager->attach_listener(this);
    }
}

void language_listener_c::detach_host(interface_i *host)
{
    if (auto *languages = query<language_listener_mgr_i>(host); languages == m_languages)
        m_languages = nullptr;
    if (auto *manager = query<listener_mgr_i>(host)) {
        manager->detach_listener(this);
        on_mgr_released(manager);
    }
}

void language_listener_c::apply_language()
{
    const QString path = m_languages ? m_files.value(m_languages->get_language()) : QString();
    if (path.isEmpty())
        return;
    compile_translation(path);
    m_translator.load(path);
    QCoreApplication::installTranslator(&m_translator);
}

// The setting is a raw record of four bytes, little-endian, behind its length.
int read_language_setting(int otherwise)
{
    const auto settings = open_ini(global_func_c::get_product_setting_name(product::suite));
    QDataStream stream(settings->value("language").toByteArray());
    QByteArray record;
    stream >> record;
    return record.size() == sizeof(qint32) ? qFromLittleEndian<qint32>(record.constData()) : otherwise;
}

int detect_language()
{
    static constexpr QLocale::Language languages[] = {QLocale::English, QLocale::AnyLanguage,
        QLocale::Chinese, QLocale::Russian, QLocale::German, QLocale::French, QLocale::Spanish,
        QLocale::Portuguese, QLocale::Danish, QLocale::Finnish, QLocale::Italian, QLocale::Japanese,
        QLocale::Korean, QLocale::Polish, QLocale::Swedish, QLocale::Thai, QLocale::Vietnamese};

    const QLocale desktop(QLocale::system().uiLanguages().value(0));
    const auto *found = std::find(std::begin(languages), std::end(languages), desktop.language());
    int language = found == std::end(languages) ? 0 : int(found - std::begin(languages));
    if (desktop.script() == QLocale::TraditionalHanScript)
        language = language::traditional_chinese;
    return read_language_setting(language);
}

QString get_language_code(int language)
{
    static const QStringList codes = {"en", "tw", "cn", "ru", "de", "fr", "es", "pt"};
    return codes.value(language, "en");
}

static void log_if_missing(const QString &path)
{
    if (!QFile::exists(path))
        write_log(path + " not exist");
}

void compile_translation(const QString &qm_path)
{
    const QFileInfo source(QString(qm_path).replace(".qm", ".ts"));
    if (source.exists() && source.lastModified() > QFileInfo(qm_path).lastModified()) {
        const QString tool = get_app_dir() + native_file_name("lrelease.exe");
        log_if_missing(tool);
        if (QFile::exists(tool)) {
            const QByteArray errors = run_program(tool, {source.filePath()}, 30000).errors;
            if (!errors.isEmpty())
                write_log(QString::fromUtf8(errors));
        }
    }
    log_if_missing(qm_path);
}
