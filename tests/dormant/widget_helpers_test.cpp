#include "dormant/gui/shared_modules.h"
#include "dormant/gui/widget_helpers.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "gui/profiles_settings/profile_bar.h"
#include "persistence/settings.h"

#include <QtTest>

class widget_helpers_test : public QObject
{
    Q_OBJECT
private slots:
    void a_button_grows_from_the_edge_that_it_keeps()
    {
        const struct {
            int alignment, x;
        } cases[] = {{Qt::AlignLeft, 100}, {Qt::AlignRight, 60}, {Qt::AlignCenter, 80}};
        for (const auto &wanted : cases) {
            QPushButton button("i");
            button.setGeometry(100, 7, 80, 20);
            fit_button_width(&button, 120, 3, wanted.alignment);
            QCOMPARE(button.geometry(), QRect(wanted.x, 7, 120, 20));
        }
        QPushButton button("a text that needs more room");
        fit_button_width(&button, 20, 3);
        QCOMPARE(button.width(), button.fontMetrics().horizontalAdvance(button.text()) + 6);
        fit_button_width(nullptr, 1, 1);
    }

    void a_tinted_icon_keeps_its_shape()
    {
        QImage icon(3, 1, QImage::Format_ARGB32);
        for (int x = 0; x < 3; ++x)
            icon.setPixel(x, 0, qRgba(9, 9, 9, x * 100));
        const QTemporaryDir folder;
        const QString path = folder.filePath("icon.png");
        QVERIFY(icon.save(path));

        QLabel label;
        set_tinted_pixmap(path, &label, QColor(255, 0, 0, 150));
        const QImage shown = label.pixmap(Qt::ReturnByValue).toImage();
        for (int x = 0; x < 3; ++x)
            QCOMPARE(qAlpha(shown.pixel(x, 0)), qMin(x * 100, 150));
        QCOMPARE(shown.pixelColor(2, 0).red(), 255);
        set_tinted_pixmap("missing.png", &label, Qt::red);
        QVERIFY(!label.pixmap(Qt::ReturnByValue).isNull());
    }

    void a_dialog_is_dark_and_has_round_corners()
    {
        struct : QDialog {
            void paintEvent(QPaintEvent *) override { paint_dark_dialog_background(this); }
        } dialog;
        dialog.setAttribute(Qt::WA_TranslucentBackground);
        dialog.resize(100, 50);
        QImage shown(dialog.size(), QImage::Format_ARGB32);
        shown.fill(Qt::transparent);
        dialog.render(&shown);
        QCOMPARE(shown.pixelColor(0, 0).alpha(), 0);
        QCOMPARE(shown.pixelColor(50, 25).alpha(), 255);
        QVERIFY(shown.pixelColor(50, 25).lightness() < 60);
    }

    void a_text_without_tags_is_html_as_well()
    {
        QTemporaryFile file;
        QVERIFY(file.open() && file.write("Fish &amp; chips") > 0 && file.flush());
        QTextBrowser browser;
        load_html_file(file.fileName(), &browser);
        QCOMPARE(browser.toPlainText(), QString("Fish & chips"));
        load_html_file("/nowhere", &browser);
        QCOMPARE(browser.toPlainText(), QString("Fish & chips"));
    }

    void the_profile_bar_has_another_title()
    {
        profile_bar bar;
        set_title_font(&bar, QFont("Monospace", 31));
        QCOMPARE(bar.findChild<QLabel *>("lb_game_profile")->font().pointSize(), 31);
    }

    void siblings_get_the_module_of_the_one_that_brings_it()
    {
        QTemporaryFile list;
        QVERIFY(list.open());
        list.write(qCompress(R"(<x><PRODUCTS><PRODUCT type="8" alias_name="SHARES" dll_name="made_up"/>)"
                             R"(<PRODUCT type="9" alias_name="SHARED" dll_name="made_up"/></PRODUCTS></x>)"));
        list.close();
        global_func_c::load_settings_xml(list.fileName());
        const QString from = global_func_c::get_dll_path("made_up", product::brel_black);
        const QString to = global_func_c::get_dll_path("made_up", product::brel_white);
        for (const QString &path : {from, to})
            QVERIFY(QDir().mkpath(QFileInfo(path).path()));
        QVERIFY(save_file(from, "new") && save_file(to, "old"));
        copy_shared_product_modules();
        QByteArray copied;
        QVERIFY(load_file(to, copied));
        for (const QString &path : {from, to})
            QVERIFY(QFileInfo(path).dir().removeRecursively());
        QCOMPARE(copied, QByteArray("new"));
    }

    void everything_below_a_widget_is_changed()
    {
        QWidget form, *const group = new QWidget(&form);
        QPushButton button("Save", group);
        QLabel label("Name", group);
        set_children_enabled(&form, false);
        QVERIFY(form.isEnabled() && !button.isEnabled());
        set_children_enabled(&form, true);
        QVERIFY(button.isEnabled());
        clear_button_focus(&form);
        QCOMPARE(button.focusPolicy(), Qt::NoFocus);
        make_labels_transparent(&form);
        QVERIFY(label.testAttribute(Qt::WA_TransparentForMouseEvents));
        QVERIFY(!button.testAttribute(Qt::WA_TransparentForMouseEvents));
        set_text_tooltips(&form);
        QCOMPARE(button.toolTip() + label.toolTip(), QString("SaveName"));
        set_button_text_width(&button, 3, 4);
        QCOMPARE(button.width(), button.fontMetrics().horizontalAdvance("Save") + 7);
        set_children_enabled(nullptr, true);
    }

    void a_cleared_layout_leaves_the_widgets()
    {
        QWidget parent;
        clear_layout(&parent);
        auto *layout = new QVBoxLayout(&parent);
        auto *label = new QLabel;
        layout->addWidget(label);
        layout->addStretch();
        clear_layout(&parent);
        QVERIFY(!parent.layout());
        QCOMPARE(label->parentWidget(), &parent);
    }
};

QTEST_MAIN(widget_helpers_test)
#include "widget_helpers_test.moc"
