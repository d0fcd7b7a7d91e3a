#include "foundation/component_registry.h"

#include <QLibrary>
#include <QtTest>

// The module as a program meets it: loaded by name, its components known by number alone.
class module_test : public QObject
{
    Q_OBJECT
private slots:
    void the_module_offers_its_components_until_it_leaves()
    {
        QLibrary module(SUITE_FOLDER "/libutility.so");
        const auto init = reinterpret_cast<void (*)(comp_creator_i *)>(module.resolve("init_module"));
        const auto exit = reinterpret_cast<void (*)()>(module.resolve("exit_module"));
        QVERIFY2(init && exit, qPrintable(module.errorString()));
        init(nullptr);
        exit();

        comp_creator_c registry;
        init(&registry);
        QVERIFY(registry.has_factory(0x1B01) && !registry.has_factory(0x2101));
        for (int id = 0x0101; id <= 0x4801; id += 0x100)
            if (registry.has_factory(id))
                QVERIFY2(create_component<interface_i>(&registry, id), qPrintable(QString::number(id, 16)));
        exit();
        for (int id = 0x0101; id <= 0x4801; id += 0x100)
            QVERIFY(!registry.has_factory(id));
    }
};

QTEST_MAIN(module_test)
#include "module_test.moc"
