#include <QDirIterator>
#include <QLibrary>
#include <QRegularExpression>
#include <QXmlStreamReader>
#include <QtTest>

// Everything that the sources ask for by name must be in the resources and in the text tables.
class resources_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        for (const QString name : {"Resource", "Plexa_resource", "Plexa_resource2", "Fwflash_resource"}) {
            QLibrary module(QString(SUITE_FOLDER "/lib%1.so").arg(name.toLower()));
            QVERIFY2(module.load(), qPrintable(module.errorString()));
            const QString constructor = QString("_ZN%1%2C1Ev").arg(name.size()).arg(name);
            QVERIFY2(module.resolve(constructor.toLatin1()), qPrintable(constructor));
        }
    }

    void pictures_that_the_sources_name_exist()
    {
        static const QRegularExpression picture(":/+((?:graphics|image)/[^\"'`)%\n]+\\.(?:png|bmp|gif|ico))");
        QStringList missing;
        find_in_sources(picture, [&](const QString &name, const QString &file) {
            if (!QFile::exists(":/" + name))
                missing << name + " in " + file;
        });
        QVERIFY2(missing.isEmpty(), qPrintable('\n' + missing.join('\n')));
    }

    void every_product_has_its_pictures()
    {
        QFile products(SOURCE_FOLDER "/data/products.xml");
        QVERIFY(products.open(QIODevice::ReadOnly));
        QXmlStreamReader xml(&products);
        while (!xml.atEnd()) {
            if (xml.readNext() != QXmlStreamReader::StartElement
                || !xml.attributes().hasAttribute("alias_name"))
                continue;
            const QString alias = xml.attributes().value("alias_name").toString();
            for (const char *state : {"normal", "active", "inactive"})
                QVERIFY2(QFile::exists(QString(":/graphics/header/product_select/products_icon/%1/%2.png")
                                           .arg(alias, state)),
                    qPrintable(alias));
            QVERIFY2(QFile::exists(":/graphics/control/device_back/" + alias + ".png"), qPrintable(alias));
        }
    }

    // Linked into the program, not loaded: its tray icons must be there without any module.
    void the_monitor_carries_its_pictures()
    {
        for (const char *name :
            {"vexlor.ico", "battery/battery_50.ico", "Qir/QIR MAX AIR_Tray-Battery-Notification.png"})
            QVERIFY2(!QImage(QString("://image/%1").arg(name)).isNull(), name);
    }

    // The double-click control shows its icon again when the animation has finished.
    void the_double_click_animation_ends()
    {
        QMovie movie("://graphics/controls/db_gif.gif");
        QVERIFY(movie.isValid());
        QVERIFY(movie.frameCount() > 10);
        QCOMPARE(movie.loopCount(), 0);
        QSignalSpy finished(&movie, &QMovie::finished);
        movie.start();
        QVERIFY(finished.wait(3000));
    }

    void texts_that_the_sources_show_exist()
    {
        static const QRegularExpression text(
            "(?:get_ui_text|get_language_text)\\((\\d+)|set_ui_text\\([^,()]+, (\\d+)"
            "|name=\"(?:text_id|tip_id|placeholder_id)\"[^>]*>\\s*<number>(\\d+)<");
        const QMap<QString, QString> english = read_table("en");
        QStringList missing;
        find_in_sources(text, [&](const QString &id, const QString &file) {
            if (!english.contains(id))
                missing << id + " in " + file;
        });
        QVERIFY2(missing.isEmpty(), qPrintable(missing.join('\n')));
    }

    void translations_fit_the_english_texts_data()
    {
        QTest::addColumn<QString>("language");
        for (const QString &file : QDir(SOURCE_FOLDER "/data/texts").entryList({"*.txt"}))
            if (file != "en.txt")
                QTest::newRow(qPrintable(file)) << file.section('.', 0, 0);
    }

    // Where a translation is missing, the user reads English.
    void translations_fit_the_english_texts()
    {
        QFETCH(QString, language);
        const QMap<QString, QString> english = read_table("en"), table = read_table(language);
        for (const QString &id : table.keys()) // a text without a number is its own English
            QVERIFY2(english.contains(id) || !id.front().isDigit(), qPrintable(id));
        QStringList missing;
        for (const QString &id : english.keys()) {
            if (!table.contains(id))
                missing += id;
            else
                for (const char *place : {"%1", "%2"})
                    QVERIFY2(english[id].contains(place) == table[id].contains(place), qPrintable(id));
        }
        if (!missing.isEmpty())
            qInfo("Not translated in %s.txt: %s", qPrintable(language), qPrintable(missing.join(' ')));
    }

private:
    static QMap<QString, QString> read_table(const QString &language)
    {
        QMap<QString, QString> table;
        QFile file(QString(SOURCE_FOLDER "/data/texts/%1.txt").arg(language));
        if (file.open(QIODevice::ReadOnly))
            for (const QByteArray &line : file.readAll().split('\n'))
                if (!line.isEmpty() && !line.startsWith('#'))
                    table[QString::fromUtf8(line).section(' ', 0, 0)] =
                        QString::fromUtf8(line).section(' ', 1);
        return table;
    }

    static void find_in_sources(
        const QRegularExpression &pattern, const std::function<void(const QString &, const QString &)> &found)
    {
        QDirIterator files(SOURCE_FOLDER "/src", {"*.cpp", "*.h", "*.ui", "*.qss"}, QDir::Files,
            QDirIterator::Subdirectories);
        while (files.hasNext()) {
            QFile file(files.next());
            QVERIFY(file.open(QIODevice::ReadOnly));
            const QString source = QString::fromUtf8(file.readAll());
            for (auto match = pattern.globalMatch(source); match.hasNext();) {
                const auto one = match.next();
                found(one.captured(one.lastCapturedIndex()), files.fileName());
            }
        }
    }
};

QTEST_MAIN(resources_test)
#include "resources_test.moc"
