#pragma once

#include "foundation/listener.h"

#include <QMap>
#include <QTranslator>

// The languages by their numbers in settings and records, and in data/products.xml.
namespace language
{
enum id : int {
    english,
    traditional_chinese,
    simplified_chinese,
    russian,
    german,
    french,
    spanish,
    portuguese,
    danish,
    finnish,
    italian,
    japanese,
    korean,
    polish,
    swedish,
    thai,
    vietnamese,
};
constexpr bool is_chinese(int id)
{
    return id == traditional_chinese || id == simplified_chinese;
}
} // namespace language

class language_listener_mgr_i : public interface_i
{
public:
    static constexpr guid iid{"{0AEA2014-DD59-461D-9A41-E3E7C5BF25D7}"};

    virtual int get_language() = 0;
};

class language_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{B6147E46-8555-4443-9EE5-0073A1BB6EC5}"};

    virtual void on_language_changed(language_listener_mgr_i *manager, int previous) = 0;
};

// Keeps the translator of one module in the language of its host.
class language_listener_c final : public listener_i, public language_listener_i
{
public:
    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; } // detach first
    void on_mgr_released(listener_mgr_i *manager) override;
    void on_language_changed(language_listener_mgr_i *, int) override { apply_language(); }

    void attach_host(interface_i *host);
    void detach_host(interface_i *host);
    void set_translation_file(int language, const QString &path) { m_files[language] = path; }
    void apply_language();

private:
    listener_mgr_i *m_manager = nullptr;
    language_listener_mgr_i *m_languages = nullptr;
    QMap<int, QString> m_files;
    QTranslator m_translator;
};

// The language that the user chose, for all programs of the suite; "otherwise" when none is stored yet.
int read_language_setting(int otherwise = 0);
int detect_language(); // the setting, else the language of the desktop

QString get_language_code(int language); // for outside services: "en", "tw", "cn", "ru", ...

// Compiles the translation source that lies beside a .qm file, if there is one.
void compile_translation(const QString &qm_path);
