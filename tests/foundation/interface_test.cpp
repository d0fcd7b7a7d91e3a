#include "foundation/listener.h"

#include <QtTest>

#include <cstring>

namespace
{
struct page_i : interface_i {
    static constexpr guid iid{"{7C1B2A10-0000-4000-8000-000000000001}"};
    virtual void turn(int pages) = 0;
};

struct book_c final : listener_i, page_i {
    void *query_interface(const guid &id) override { return find_interface<listener_i, page_i>(this, id); }
    void release() override { delete this; }
    void on_mgr_released(listener_mgr_i *) override { left_alone = true; }
    void turn(int pages) override { turned += pages; }

    int turned = 0;
    bool left_alone = false;
};
} // namespace

class interface_test : public QObject
{
    Q_OBJECT
private slots:
    void a_guid_has_the_wanted_bytes()
    {
        const unsigned char wanted[] = {
            0x5D, 0xF4, 0x29, 0xFA, 0x59, 0x36, 0xCF, 0x4E, 0xB6, 0x33, 0x8C, 0xEA, 0x7B, 0x9D, 0xC8, 0x99};
        QVERIFY(!memcmp(&interface_i::iid, wanted, 16));
    }

    void every_face_answers_for_the_whole_object()
    {
        book_c book;
        page_i *page = query<page_i>(static_cast<listener_i *>(&book));
        QCOMPARE(page, static_cast<page_i *>(&book));
        QCOMPARE(query<listener_i>(page), static_cast<listener_i *>(&book));
        QCOMPARE(query<interface_i>(page), static_cast<interface_i *>(static_cast<listener_i *>(&book)));
        QVERIFY(!query<listener_mgr_i>(page));
    }

    void listeners_hear_once_and_learn_when_the_manager_goes()
    {
        book_c book;
        listener_list listeners;
        listeners.attach(&book);
        listeners.attach(&book);
        listeners.notify(&page_i::turn, 3);
        QCOMPARE(book.turned, 3);
        listeners.release(nullptr);
        QVERIFY(book.left_alone);
        listeners.notify(&page_i::turn, 3);
        QCOMPARE(book.turned, 3);
    }
};

QTEST_MAIN(interface_test)
#include "interface_test.moc"
