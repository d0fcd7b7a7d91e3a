#include "ratio.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/system_helpers.h"
#include "persistence/settings.h"
#include "products/base/panel_row.h"
#include "simulated/model.h"
#include "simulated/simulated_device.h"

#include <QGuiApplication>
#include <QLocalSocket>
#include <QProcess>
#include <QScreen>
#include <QWidget>

#include <unistd.h>

static const QString program = SUITE_FOLDER "/Vexlor_Plexa";

static bool is_screen_empty()
{
    const QRect screen = QGuiApplication::primaryScreen()->geometry();
    const QPoint centre = screen.center();
    const QPixmap pixel = QGuiApplication::primaryScreen()->grabWindow(0, centre.x(), centre.y(), 1, 1);
    return pixel.toImage().pixelColor(0, 0) == QColor(Qt::black);
}

static void wait_for_screen(bool empty)
{
    for (int i = 0; i < 20000 && is_screen_empty() != empty; ++i)
        usleep(500);
}

struct running_program {
    QProcess process;

    explicit running_program(const QString &path, const QStringList &arguments = {})
    {
        process.start(path, arguments);
        wait_for_screen(false);
    }
    ~running_program()
    {
        process.kill();
        process.waitForFinished();
        wait_for_screen(true);
    }

    // A busy program does not pick up its caller.
    void wait_until_it_answers() const
    {
        QLocalSocket call;
        do
            call.connectToServer(get_runtime_file("VexlorPlexa"));
        while (!call.waitForConnected(100));
        call.waitForDisconnected(10000);
    }

    int megabytes() const
    {
        QFile status(QString("/proc/%1/status").arg(process.processId()));
        (void)status.open(QFile::ReadOnly);
        return QString(status.readAll()).section("VmRSS:", 1).section("kB", 0, 0).trimmed().toInt() / 1024;
    }
};

// The configuration program as its user meets it.
class gui_speed_test : public QObject
{
    Q_OBJECT
private slots:
    void the_window_is_there_almost_like_an_empty_one()
    {
        const double empty =
            fastest(10, [] { running_program(QCoreApplication::applicationFilePath(), {"empty window"}); });
        const double full = fastest(10, [] { running_program(program).wait_until_it_answers(); });
        compare_with_limit("start to a usable window", full, empty, 2);
    }

    void memory_with_a_page_open()
    {
        const simulated_model &model = *find_simulated_model("kaldor2_max");
        const auto keyboard = model.make(model);
        keyboard->plug();
        write_setting(global_func_c::get_product_setting_name(product::suite),
            "control_page_" + global_func_c::get_alias_name(model.type), int(page_id::lighting));
        const running_program gui(program);
        int most = 0;
        for (int i = 0; i < 10; ++i) {
            QTest::qWait(1000);
            most = qMax(most, gui.megabytes());
        }
        qInfo("the program with a keyboard's lighting page: %d MB (aim 90)", most);
        QVERIFY(most > 0 && most < 180);
    }
};

int main(int argc, char **argv)
{
    qputenv("QT_XCB_GL_INTEGRATION", "none"); // as the suite does
    if (argc > 1 && !qstrcmp(argv[1], "empty window")) {
        QApplication application(argc, argv);
        QWidget window;
        window.resize(1024, 768);
        window.show();
        return QApplication::exec();
    }
    QGuiApplication application(argc, argv);
    gui_speed_test test;
    return QTest::qExec(&test, argc, argv);
}
#include "gui_speed_test.moc"
