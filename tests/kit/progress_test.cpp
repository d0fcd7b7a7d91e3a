#include "kit/progress.h"

#include <QtTest>

namespace
{
class film_client : public animation_tool_client_i
{
public:
    void *query_interface(const guid &id) override
    {
        return find_interface<animation_tool_client_i>(this, id);
    }
    void release() override { }
    void on_animation_cycle(int before) override { heard << QString::number(before); }
    void on_animation_finished() override
    {
        heard << "finished";
        if (film)
            std::exchange(film, nullptr)->release();
    }

    QStringList heard;
    animation_tool_i *film = nullptr;
};
} // namespace

class progress_test : public QObject
{
    Q_OBJECT
private slots:
    void the_bar_shows_the_share()
    {
        CProgress progress;
        progress.resize(400, 10);
        const auto *bar = progress.findChildren<QWidget *>().first();
        const auto *animation = progress.findChild<QLabel *>();
        progress.show();
        QVERIFY(!bar->isVisible());

        progress.set_total(200);
        progress.set_progress(50);
        QCOMPARE(bar->width(), 100);
        QCOMPARE(animation->x(), 100);
        QVERIFY(animation->isVisible());
        QCOMPARE(progress.percent_text(), QString("25%"));

        progress.set_progress(500);
        QCOMPARE(progress.progress(), quint64(200));
        QVERIFY(!animation->isVisible());
        progress.set_progress(0);
        QVERIFY(!bar->isVisible());
    }

    void the_amount_done_outlives_a_smaller_total()
    {
        CProgress progress;
        progress.resize(400, 10);
        progress.set_progress(50);
        const auto *bar = progress.findChildren<QWidget *>().first();
        for (const auto &[total, width, percent] :
            {std::tuple{20, 400, "100%"}, {0, 0, "0%"}, {200, 100, "25%"}}) {
            progress.set_total(total);
            QCOMPARE(bar->width(), width);
            QCOMPARE(progress.percent_text(), percent);
        }
    }

    void a_film_plays_as_often_as_asked()
    {
        for (int i = 0; i < 3; ++i)
            QVERIFY(QPixmap(i + 1, 1).save(QString("%1/film%2.png").arg(QDir::tempPath()).arg(i)));
        film_client client;
        auto *film = new animation_tool_c;
        film->set_frames(QDir::tempPath() + "/film", "png", 3, 2, &client);
        film->start(1);
        QTRY_COMPARE(client.heard, (QStringList{"0", "1", "finished"}));
        QCOMPARE(film->pixmap(Qt::ReturnByValue).width(), 1);

        client.heard.clear();
        client.film = film; // released from within the last call
        film->start(1);
        QTRY_VERIFY(!client.film);
    }
};

QTEST_MAIN(progress_test)
#include "progress_test.moc"
