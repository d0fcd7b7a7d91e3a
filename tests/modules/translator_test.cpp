#include "foundation/component_registry.h"
#include "foundation/language.h"
#include "foundation/ui_text.h"

#include <QLibrary>
#include <QtTest>

class host_in_a_language final : public language_listener_mgr_i
{
public:
    void *query_interface(const guid &id) override
    {
        return find_interface<language_listener_mgr_i>(this, id);
    }
    void release() override { }
    int get_language() override { return language; }

    int language = 0;
};

class translator_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        QVERIFY2(m_module.load(), qPrintable(m_module.errorString()));
        m_registry.set_host(&m_host);
        reinterpret_cast<void (*)(comp_creator_i *)>(m_module.resolve("init_module"))(&m_registry);
        m_texts = create_component<text_provider_i>(&m_registry, 0x0118);
        QVERIFY(m_texts);
    }

    void texts_follow_the_language_of_the_host()
    {
        m_host.language = 0;
        QCOMPARE(m_texts->get_text(1, 0), QString("CANCEL"));
        m_host.language = 4;
        QCOMPARE(m_texts->get_text(1, 0), QString("ABBRECHEN"));
    }

    void what_a_language_lacks_is_english()
    {
        m_host.language = 99;
        QCOMPARE(m_texts->get_text(1, 0), QString("CANCEL"));
        QCOMPARE(m_texts->get_text(-1, 0), QString());
        QCOMPARE(m_texts->get_text_by_key("no such key"), QString("no such key"));
    }

    void cleanupTestCase()
    {
        m_texts.reset();
        reinterpret_cast<void (*)()>(m_module.resolve("exit_module"))();
        QVERIFY(!m_registry.has_factory(0x0118));
    }

private:
    QLibrary m_module{SUITE_FOLDER "/libtranslator.so"};
    comp_creator_c m_registry;
    host_in_a_language m_host;
    component_ptr<text_provider_i> m_texts;
};

QTEST_GUILESS_MAIN(translator_test)
#include "translator_test.moc"
