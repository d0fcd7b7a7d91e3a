#include "products/base/panel_row.h"
#include "products/base/product_light.h"
#include "tests/monitor/told.h"
#include "tests/program/color_user.h"
#include "tests/suite/product_user.h"
#include "tests/utility/key_user.h"

#include <QListWidget>

namespace
{
QString name_of(const QWidget *control) // with those of its parents, up to its box
{
    const bool is_top = !control->parentWidget() || control->objectName() == "wg_content";
    return is_top ? QString() : name_of(control->parentWidget()) + '/' + control->objectName();
}

// Key repeat and the pointer are the desktop's business.
QList<QPointer<QWidget>> find_controls(QWidget &page)
{
    static const QRegularExpression others(
        "cb_favorite|character_repeat|pointer_speed|v_scroll|h_tilt|db_click");
    QList<QPointer<QWidget>> controls;
    for (const char *kind : {"groove_slider", "QCheckBox", "QRadioButton"})
        for (QWidget *widget : product_user::shown<QWidget>(page, kind))
            if (!name_of(widget).contains(others))
                controls += widget;
    return controls;
}

bool concerns_the_device(const QWidget *control)
{
    return !name_of(control).contains(QRegularExpression("sound_feedback|volume_light"));
}

void move_slider(groove_slider &slider, bool upwards)
{
    const int before = slider.shown_value();
    for (const bool up : {upwards, !upwards})
        if (slider.shown_value() == before)
            QTest::keyClick(&slider, up ? Qt::Key_Right : Qt::Key_Left);
}

void pick_a_color()
{
    QAbstractButton *opener = find_shown("btn_led_color");
    if (opener && opener->isEnabled())
        pick_color(*opener, {81, 255, 0});
}

// Some switches are only on while the sliders that they part differ; others lock their sliders.
void change_every_control(QWidget &page)
{
    const QStringList parting = {"cb_x_y_sens", "cb_sen_enable"};
    for (const QString &name : parting)
        if (QAbstractButton *button = find_shown(name, &page); button && !button->isChecked())
            button->click();
    bool upwards = false;
    for (const QPointer<QWidget> &control : find_controls(page))
        if (control && control->inherits("groove_slider"))
            move_slider(static_cast<groove_slider &>(*control), upwards = !upwards);
    for (const QPointer<QWidget> &control : find_controls(page))
        if (auto *button = qobject_cast<QAbstractButton *>(control))
            if (button->isVisible() && !parting.contains(button->objectName()))
                button->click();
    pick_a_color();
}

QStringList read_controls(QWidget &page)
{
    QStringList values;
    for (QWidget *control : find_controls(page)) {
        const auto *button = qobject_cast<QAbstractButton *>(control);
        values +=
            QString("%1 %2")
                .arg(name_of(control))
                .arg(button ? button->isChecked() : static_cast<groove_slider *>(control)->shown_value());
    }
    return values;
}

void select_key(kb_layout_c &picture, int id)
{
    QTest::mouseClick(
        &picture, Qt::LeftButton, {}, picture.image_rect().topLeft() + picture.key(id)->rect.center());
    QCoreApplication::processEvents();
}

QStringList read_selected_key()
{
    QStringList functions;
    for (const QLabel *slot : product_user::shown<QLabel>(*find_shown<QWidget>("CSelect_Key")))
        functions += slot->objectName() + ' ' + slot->text();
    return functions;
}

// A moving light would look like news at every moment.
void calm_the_light()
{
    QWidget *effects = find_shown<QWidget>("btn_effect_presets");
    if (!effects)
        return;
    QTest::mouseClick(effects, Qt::LeftButton);
    QWidget *popup = QApplication::activePopupWidget();
    auto *list = popup->findChild<QListWidget *>();
    for (int row = 0; row < list->count(); ++row)
        if (list->item(row)->data(Qt::UserRole) == page_effect::fully_lit)
            emit list->itemClicked(list->item(row));
    popup->close();
}

bool has_calmed_down(const simulated_device &device)
{
    int count = 0, alike = 0;
    return QTest::qWaitFor(
        [&] {
            const int now = told(device).size();
            alike = std::exchange(count, now) == now ? alike + 1 : 0;
            return alike == 10;
        },
        patience);
}

QString differences(const QStringList &found, const QStringList &wanted)
{
    QStringList lines;
    for (const QString &value : wanted)
        if (!found.contains(value))
            lines += "lost " + value;
    for (const QString &value : found)
        if (!wanted.contains(value))
            lines += "new " + value;
    return lines.join(", ");
}
} // namespace

// From plugging in to unplugging, with the real monitor and window.
class every_product_test : public QObject
{
    Q_OBJECT

    std::unique_ptr<simulated_device> m_device;
    std::optional<product_user> m_user;
    QMap<int, QStringList> m_changed; // what each page showed in the end
    int m_changed_key = 0;

    void start_suite()
    {
        m_user.reset();
        m_user.emplace(*m_device);
        QVERIFY(m_user->is_ready());
    }

    QStringList read_page(int page)
    {
        m_user->open(page);
        if (page != page_id::keys)
            return read_controls(m_user->page());
        select_key(*key_user(m_user->window).picture(), m_changed_key);
        return read_selected_key();
    }

    // Of the last key that lets it go: the first ones of a mouse are its clicks.
    void take_a_function_away()
    {
        key_user user(m_user->window);
        const auto keys = user.picture()->drawn_layout().keys;
        for (auto key = keys.rbegin(); key != keys.rend(); ++key) {
            if (key->is_fixed)
                continue;
            select_key(*user.picture(), m_changed_key = key->id);
            const QStringList before = read_selected_key();
            for (const char *name : {"bt_primary_del", "bt_second_del"})
                if (QAbstractButton *trash = find_shown(name))
                    trash->click();
            QCoreApplication::processEvents();
            if (read_selected_key() != before)
                return;
        }
        m_changed_key = 46; // Q, on a keyboard whose keys have nothing to lose
        QVERIFY(user.drag("MUTE", {user.key(m_changed_key)})
                    .until([this] { return m_user->product()->has_changes(); })
                    .play());
    }

    void change_page(int page)
    {
        const QByteArray where = "page " + QByteArray::number(page);
        m_user->open(page);
        QVERIFY2(!m_user->product()->has_changes(), where); // looking changes nothing
        if (page == page_id::lighting) {
            calm_the_light();
            QVERIFY2(m_user->apply() && has_calmed_down(*m_device), where);
        }
        const QSet<QByteArray> before = told(*m_device);
        if (page == page_id::keys)
            take_a_function_away();
        else
            change_every_control(m_user->page());
        QVERIFY2(m_user->apply(), where);
        if (page != page_id::keys && page != page_id::lighting
            && std::ranges::none_of(find_controls(m_user->page()), concerns_the_device))
            return;
        QVERIFY2(QTest::qWaitFor([&] { return !before.contains(told(*m_device)); }, patience), where);
    }

    void change_every_page()
    {
        QVector<int> pages = m_user->pages();
        pages.removeOne(page_id::favorites);
        if (pages.removeOne(page_id::lighting))
            pages.prepend(page_id::lighting);
        for (const int page : pages) {
            change_page(page);
            if (QTest::currentTestFailed())
                return;
        }
        m_changed.clear();
        for (const int page : pages)
            m_changed[page] = read_page(page);
    }

    void find_again(int page)
    {
        if (m_changed.contains(page))
            QTRY_VERIFY2_WITH_TIMEOUT(read_page(page) == m_changed[page],
                qPrintable(differences(read_page(page), m_changed[page])), patience);
    }

    void reset()
    {
        m_user->open(page_id::settings);
        confirm([this] {
            for (QPushButton *button : product_user::shown<QPushButton>(m_user->page()))
                if (button->objectName() == "btn_reset" && button->property("look") == "action")
                    button->click();
        });
        QTRY_VERIFY_WITH_TIMEOUT(!find_shown<QDialog>("popup_frame"), patience);
        QVERIFY(m_user->is_ready());
    }

private slots:
    void initTestCase()
    {
        prepare_suite();
        QCoreApplication::setAttribute(Qt::AA_DontUseNativeDialogs);
    }

    void cleanup()
    {
        if (const QString folder = qEnvironmentVariable("FAILURE_PICTURES");
            QTest::currentTestFailed() && !folder.isEmpty())
            QGuiApplication::primaryScreen()->grabWindow(0).save(
                folder + '/' + QTest::currentDataTag() + ".png");
        m_user.reset();
        m_device.reset();
        QDir(global_func_c::get_setting_path()).removeRecursively(); // the halves of a pair share their file
    }

    void from_plugging_to_unplugging_data()
    {
        QTest::addColumn<int>("type");
        for (const simulated_model *model : served_models(true))
            QTest::newRow(model->name) << model->type;
    }

    void from_plugging_to_unplugging()
    {
#define STEP(step)                                                                                           \
    step;                                                                                                    \
    if (QTest::currentTestFailed())                                                                          \
    return

        m_device = make_simulated<simulated_device>(QTest::currentDataTag());
        m_device->plug();
        STEP(start_suite());

        STEP(change_every_page());

        STEP(start_suite());
        for (const int page : m_changed.keys()) {
            STEP(find_again(page));
        }

        // None for a product without profiles. What the Ixu Air takes on its cable is in no profile, either.
        const QByteArray own =
            m_device->model().type == product::ixu_air_headset ? QByteArray() : m_user->profile();
        const QString name = QTest::currentDataTag();
        if (!own.isEmpty()) {
            use_slot_menu(1, "bt_export_profile");
            STEP(choose_file(QDir::home().filePath(name)));
        }
        STEP(reset());
        if (!own.isEmpty()) {
            QTRY_VERIFY_WITH_TIMEOUT(m_user->profile() != own, patience);
            const QStringList exported = QDir::home().entryList({name + ".v?p"});
            QCOMPARE(exported.size(), 1);
            use_slot_menu(1, "bt_import_profile");
            STEP(choose_file(QDir::home().filePath(exported[0])));
            QVERIFY(m_user->apply());
            STEP(find_again(page_id::keys));
            STEP(find_again(page_id::lighting));
        }

        m_device->unplug();
        QTRY_VERIFY_WITH_TIMEOUT(!m_user->product(), patience);
        QTRY_COMPARE_WITH_TIMEOUT(m_user->monitor->device_threads(), 0, patience);
        const auto monitor = std::move(m_user->monitor); // its end would end a window that is still there
        m_user.reset();
        QVERIFY(monitor->end());
    }
};

QTEST_MAIN(every_product_test)
#include "every_product_test.moc"
