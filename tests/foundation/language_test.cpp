#include "foundation/fonts.h"
#include "foundation/form_base.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "foundation/ui_text.h"

#include <QtTest>

namespace
{
struct text_table final : text_provider_i {
    void *query_interface(const guid &id) override { return find_interface<text_provider_i>(this, id); }
    void release() override { }
    QString get_text(int id, int) override { return QString("%1-%2").arg(language).arg(id) + pattern; }
    QString get_text_by_key(const QString &key) override { return key + QString::number(language); }

    int language = 0;
    QString pattern;
};

struct kernel final : listener_mgr_i, language_listener_mgr_i {
    ~kernel() { listeners.release(this); }
    void *query_interface(const guid &id) override
    {
        return find_interface<listener_mgr_i, language_listener_mgr_i>(this, id);
    }
    void release() override { }
    void attach_listener(listener_i *listener) override { listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { listeners.detach(listener); }
    int get_language() override { return texts.language; }

    void set_language(int language)
    {
        const int previous = std::exchange(texts.language, language);
        listeners.notify(&language_listener_i::on_language_changed,
            static_cast<language_listener_mgr_i *>(this), previous);
    }

    listener_list listeners;
    text_table texts;
};

class form : public QWidget, public form_base_c
{
public:
    form()
    {
        title->setProperty("text_id", 15);
        title->setProperty("text_suffix", " :");
        title->setProperty("font_role", "EurostileHea 13 +1 bold scaled");
        title->setProperty("capitals", true);
        edit->setProperty("placeholder_id", 16);
        button->setProperty("font_role", "EurostileMed 12");
    }
    void release() override { delete this; }
    void retranslate() override { ++translated; }

    QLabel *title = new QLabel(this);
    QPushButton *button = new QPushButton("OK", this);
    QLineEdit *edit = new QLineEdit(this);
    QSpinBox *number = new QSpinBox(this);
    int translated = 0;
};
} // namespace

class language_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        bind_fonts();
        global_func_c::init();
    }

    void a_language_change_reaches_every_form()
    {
        kernel host;
        set_text_source([&host] { return &host.texts; });
        form window;
        form nested;
        nested.setParent(&window);
        window.attach_host(static_cast<listener_mgr_i *>(&host));
        QCOMPARE(window.title->text(), QString("0-15 :"));
        QCOMPARE(nested.title->text(), QString()); // a form of its own, not attached yet

        set_ui_text(window.button, 20);
        host.set_language(5);
        QCOMPARE(window.title->text(), QString("5-15 :"));
        QCOMPARE(window.title->toolTip(), QString("5-15 :"));
        QCOMPARE(window.edit->placeholderText(), QString("5-16"));
        QCOMPARE(window.button->text(), QString("5-20"));
        QCOMPARE(window.translated, 2);

        host.texts.pattern = " %1 of %2";
        set_ui_text(window.button, 20, {"3", "7"});
        QCOMPARE(window.button->text(), QString("5-20 3 of 7"));
        set_text_source(nullptr);
        host.set_language(4);
        QCOMPARE(get_ui_text(20), QString());
        QCOMPARE(window.button->text(), QString("5-20 3 of 7")); // better than nothing
    }

    void a_tool_tip_follows_its_text()
    {
        kernel host;
        form window;
        window.attach_host(static_cast<listener_mgr_i *>(&host));
        const auto point_at = [](QWidget *widget) {
            QHelpEvent event(QEvent::ToolTip, {}, {});
            QCoreApplication::sendEvent(widget, &event);
            return widget->toolTip();
        };
        QCOMPARE(point_at(window.button), QString("OK"));
        window.button->setText("<b>5</b>"); // plain on a button
        QCOMPARE(point_at(window.button), QString("<p>&lt;b&gt;5&lt;/b&gt;</p>"));
        window.button->setToolTip("its own");
        window.button->setText("6");
        QCOMPARE(point_at(window.button), QString("its own"));
    }

    void fonts_suit_the_language()
    {
        kernel host;
        form window;
        window.attach_host(static_cast<listener_mgr_i *>(&host));
        const struct {
            int language;
            const char *title;
            int pixels;
            bool bold;
            const char *button;
        } languages[] = {
            {0, "EurostileHea", 13, true, "EurostileMed"},
            {1, "WenQuanYi Micro Hei", 13, false, "WenQuanYi Micro Hei"},
            {2, "VEK Driver ZongYiEurostile W7", 13, false, "VEK Driver ZongYiEurostile W7"},
            {5, "EurostileHea", 11, true, "EurostileMed"},
            {8, "EurostileHea", 13, true, "EurostileMed"},
        };
        for (const auto &wanted : languages) {
            host.set_language(wanted.language);
            QCOMPARE(window.title->font().family(), QString(wanted.title));
            QCOMPARE(window.title->font().pixelSize(), wanted.pixels);
            QCOMPARE(window.title->font().bold(), wanted.bold);
            QCOMPARE(window.title->font().capitalization(), QFont::AllUppercase);
            QCOMPARE(window.button->font().family(), QString(wanted.button));
            QCOMPARE(window.button->font().pixelSize(), 12);
        }
        for (const char *family : {"EurostileHea", "EurostileBla", "VEK Driver ZongYiEurostile W7"})
            QVERIFY(QFontInfo(QFont(family)).family() != QFontInfo(QFont("no such family")).family());
    }

    void a_number_is_written_in_the_font_of_its_field()
    {
        qApp->setStyleSheet("QSpinBox { padding: 2px; }");
        kernel host;
        form window;
        window.number->setProperty("font_role", "EurostileHea 12");
        window.attach_host(static_cast<listener_mgr_i *>(&host));
        window.show();
        for (const int language : {language::simplified_chinese, language::english}) {
            host.set_language(language);
            QCOMPARE(window.number->findChild<QLineEdit *>()->font(), window.number->font());
        }
        qApp->setStyleSheet({});
    }

    void forms_and_hosts_may_go_in_any_order()
    {
        form last;
        {
            kernel host, other;
            auto *first = new form;
            first->attach_host(static_cast<listener_mgr_i *>(&host));
            first->attach_host(static_cast<listener_mgr_i *>(&other));
            host.set_language(3);
            QCOMPARE(first->translated, 2);
            first->release();
            other.set_language(3);
            last.attach_host(static_cast<listener_mgr_i *>(&host));
        }
        last.attach_host(nullptr);
    }

    void a_modules_translator_follows_its_host()
    {
        const QTemporaryDir folder;
        const QString tool = get_app_dir() + "lrelease";
        QFile::link(QLibraryInfo::location(QLibraryInfo::BinariesPath) + "/lrelease", tool);
        QFile source(folder.filePath("de.ts"));
        QVERIFY(source.open(QFile::WriteOnly));
        source.write(R"(<!DOCTYPE TS><TS version="2.1" language="de"><context><name>page</name><message>
            <source>Close</source><translation>Zu</translation></message></context></TS>)");
        source.close();

        kernel host;
        auto *listener = new language_listener_c;
        listener->set_translation_file(4, folder.filePath("de.qm"));
        listener->attach_host(static_cast<listener_mgr_i *>(&host));
        QCOMPARE(QCoreApplication::translate("page", "Close"), QString("Close"));
        host.set_language(4);
        QCOMPARE(QCoreApplication::translate("page", "Close"), QString("Zu"));
        listener->detach_host(static_cast<listener_mgr_i *>(&host));
        listener->release();
        QCOMPARE(QCoreApplication::translate("page", "Close"), QString("Close"));
        QFile::remove(tool);
    }

    void the_monitor_has_a_translation_of_its_own()
    {
        QTranslator german, english;
        QVERIFY(german.load(global_func_c::get_translation_file(0, 4)));
        QCOMPARE(german.translate("monitor_kernel_c", "Language Confirm"), QString("Tastaturlayout"));
        QVERIFY(QFile::exists(global_func_c::get_translation_file(0, 0)));
    }

    void all_programs_read_the_same_setting()
    {
        QCOMPARE(read_language_setting(), 0);
        QCOMPARE(read_language_setting(7), 7);
        const QString path = global_func_c::get_product_setting_name(1);
        QSettings(path, QSettings::IniFormat).setValue("language", QByteArray::fromHex("0000000404000000"));
        QCOMPARE(read_language_setting(7), 4);
        QCOMPARE(detect_language(), 4);

        QSettings(path, QSettings::IniFormat).setValue("language", QByteArray("\0\0\0\4\4", 5));
        QCOMPARE(read_language_setting(7), 7);
    }
};

QTEST_MAIN(language_test)
#include "language_test.moc"
