#include "foundation/message_center.h"

#include <QtTest>

namespace
{
struct observer_c final : msg_observer_i {
    void *query_interface(const guid &id) override { return find_interface<msg_observer_i>(this, id); }
    void release() override { }
    void on_msg_notify(uint id, QByteArray payload) override
    {
        heard += QByteArray::number(id) + payload;
        payload.clear();
        if (on_news)
            on_news();
    }

    QByteArrayList heard;
    std::function<void()> on_news;
};
} // namespace

class message_center_test : public QObject
{
    Q_OBJECT
private slots:
    void observers_hear_their_ids_only()
    {
        message_center_c centre;
        observer_c a, b;
        centre.add_observer(1, &a);
        centre.add_observer(1, &a);
        centre.add_observer(7, &a);
        centre.add_observer(1, &b);
        centre.add_observer(1, nullptr);
        centre.remove_observer(7, &b);
        centre.notify_observers(1, "x");
        centre.notify_observers(7, "y");
        centre.notify_observers(9, "z");
        QCOMPARE(a.heard, QByteArrayList({"1x", "7y"}));
        QCOMPARE(b.heard, QByteArrayList({"1x"}));

        centre.remove_observer_all(&a);
        centre.notify_observers(1, "x");
        centre.notify_observers(7, "y");
        QCOMPARE(a.heard.size(), 2);
        QCOMPARE(b.heard.size(), 2);
    }

    void observers_may_come_and_go_during_a_message()
    {
        message_center_c centre;
        observer_c a, b, c, late;
        for (observer_c *observer : {&a, &b, &c})
            centre.add_observer(1, observer);
        a.on_news = [&] { centre.remove_observer(1, &a); };
        c.on_news = [&] { centre.add_observer(1, &late); };
        centre.notify_observers(1, "");
        QCOMPARE(a.heard.size(), 1);
        QCOMPARE(b.heard.size(), 0); // moved into the place of a, which was just served
        QCOMPARE(c.heard.size(), 1);
        QCOMPARE(late.heard.size(), 1);
        centre.notify_observers(1, "");
        QCOMPARE(a.heard.size(), 1);
        QCOMPARE(b.heard.size(), 1);
    }
};

QTEST_GUILESS_MAIN(message_center_test)
#include "message_center_test.moc"
