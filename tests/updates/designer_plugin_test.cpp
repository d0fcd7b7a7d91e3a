#include <QtTest>
#include <QtUiPlugin/QDesignerCustomWidgetCollectionInterface>
#include <QtWidgets>

class designer_plugin_test : public QObject
{
    Q_OBJECT
private slots:
    void it_offers_the_four_eliding_widgets()
    {
        QPluginLoader plugin(SUITE_FOLDER "/../plugins/designer/libellipsis_designer.so");
        auto *collection = qobject_cast<QDesignerCustomWidgetCollectionInterface *>(plugin.instance());
        QVERIFY2(collection, qPrintable(plugin.errorString()));
        QStringList names;
        for (QDesignerCustomWidgetInterface *offer : collection->customWidgets()) {
            const std::unique_ptr<QWidget> widget(offer->createWidget(nullptr));
            names += widget->metaObject()->className();
            QCOMPARE(offer->name(), names.last());
            QCOMPARE(offer->group(), QString("ElideWidgets"));
            QVERIFY(widget->metaObject()->indexOfProperty("elide_mode") >= 0);
        }
        QCOMPARE(names,
            (QStringList{
                "elide_push_button_c", "elide_label_c", "elide_radio_button_c", "elide_check_box_c"}));
    }
};

QTEST_MAIN(designer_plugin_test)
#include "designer_plugin_test.moc"
