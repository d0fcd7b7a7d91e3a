#include "../suite/pictures.h"
#include "../utility/control_center.h"
#include "kit/component_table.h"
#include "kit/drop_down.h"
#include "kit/eliding.h"
#include "kit/hover_bubbles.h"
#include "kit/info_bubble.h"
#include "kit/info_panel.h"
#include "kit/menus.h"
#include "kit/message_box.h"
#include "kit/popups.h"
#include "kit/progress.h"
#include "kit/requests.h"
#include "kit/reset_to_default.h"
#include "kit/sliders.h"
#include "kit/style.h"
#include "kit/vexlor_button.h"
#include "kit/vexlor_check_box.h"
#include "kit/vexlor_scaled_button.h"

// Saves pictures of everything in the widget kit.

// A page to stand on.
class stage : public QMainWindow
{
public:
    stage()
    {
        auto *page = new QWidget;
        page->setProperty("look", "page");
        page->setAttribute(Qt::WA_StyledBackground);
        setCentralWidget(page);
        setGeometry(100, 60, 900, 640);
        show();
        if (!QTest::qWaitForWindowActive(this))
            qWarning("the stage is not active");
    }
    QWidget *page() const { return centralWidget(); }
    void save(const QString &name) const // with the windows that lie on it
    {
        for (QWidget *window : QApplication::topLevelWidgets())
            if (window->isVisible())
                (void)QTest::qWaitForWindowExposed(window);
        QTest::qWait(150);
        QGuiApplication::primaryScreen()
            ->grabWindow(0, geometry().x(), geometry().y(), width(), height())
            .save(QString("%1/%2.png").arg(QApplication::arguments().at(2), name));
    }
};

enum state { normal, hovered, pressed, disabled, checked };
static constexpr const char *state_names[] = {"normal", "hovered", "pressed", "disabled", "checked"};

template <class Widget> static Widget *put(Widget *widget, state shown)
{
    widget->ensurePolished();
    widget->setEnabled(shown != disabled);
    widget->setAttribute(Qt::WA_UnderMouse, shown == hovered || shown == pressed);
    if (auto *button = qobject_cast<QAbstractButton *>(widget)) {
        button->setCheckable(button->isCheckable() || shown == checked);
        button->setChecked(shown == checked);
        button->setDown(shown == pressed);
        QMouseEvent move(QEvent::MouseMove, {5, 5}, Qt::NoButton, Qt::NoButton, {});
        if (shown == hovered)
            QApplication::sendEvent(button, &move);
    }
    return widget;
}

static void show_widgets()
{
    stage window;
    auto *grid = new QGridLayout(window.page());
    grid->setContentsMargins(30, 20, 30, 20);
    int row = 0;
    for (const char *name : state_names)
        grid->addWidget(new QLabel(name), row, grid->columnCount());
    const auto add = [&](const char *name, const std::function<QWidget *()> &make) {
        auto *label = new QLabel(name);
        label->setProperty("look", "hint");
        grid->addWidget(label, ++row, 0);
        for (int shown = normal; shown <= checked; ++shown)
            grid->addWidget(put(make(), state(shown)), row, shown + 1);
    };
    for (const char *look : {"", "action", "flat", "drop_down", "tab"})
        add(*look ? look : "standard", [look] {
            auto *button = new QPushButton("Apply");
            button->setProperty("look", look);
            button->setMinimumHeight(26);
            return button;
        });
    add("close", [] {
        auto *button = new QPushButton;
        button->setProperty("look", "close");
        button->setFixedSize(21, 21);
        return button;
    });
    add("with menu", [] {
        auto *button = new QPushButton("Profile");
        button->setMenu(new QMenu(button));
        return button;
    });
    add("pill", [] {
        auto *button = new vexlor_button_c("Next", nullptr);
        button->setMinimumHeight(32);
        return button;
    });
    add("bare", [] {
        auto *button = new vexlor_scaled_button_c;
        button->setIcon(QIcon(":/kit/icons/search.svg"));
        button->setText("Search");
        return button;
    });
    add("fading", [] { return new vexlor_check_box_c("Again", nullptr); });
    add("check box", [] { return new QCheckBox("Trails"); });
    add("radio", [] { return new QRadioButton("500 Hz"); });
    add("line edit", [] { return new QLineEdit("Default 1"); });
    add("spin box", [] { return new QSpinBox; });
    add("progress", [] {
        auto *bar = new QProgressBar;
        bar->setValue(60);
        return bar;
    });
    auto *labels = new QHBoxLayout;
    for (const char *look : {"", "title", "caption", "hint", "error"}) {
        auto *label = new QLabel(QString("label %1").arg(look));
        label->setProperty("look", look);
        labels->addWidget(label);
    }
    grid->addLayout(labels, ++row, 0, 1, -1);
    QTest::qWait(250);
    window.save("widgets");
}

static void show_sliders()
{
    stage window;
    auto *grid = new QGridLayout(window.page());
    grid->setContentsMargins(40, 30, 40, 30);
    const auto add_marks = [](slider_ex_c *slider, int value) {
        slider->set_range(16000, 50, 50);
        for (const auto &[mark, percent] :
            {std::pair{50, 0}, {800, 25}, {3200, 50}, {8000, 75}, {16000, 100}})
            slider->add_scale_mark(mark, QString::number(mark), percent);
        slider->set_critical_value(8000);
        slider->set_value(value);
        slider->setMinimumHeight(50);
        return slider;
    };
    int row = 0;
    for (const int value : {400, 3200, 12000})
        grid->addWidget(add_marks(new slider_ex_c(Qt::Horizontal), value), row++, 0, 1, 3);
    auto *off = add_marks(new slider_ex_c(Qt::Horizontal), 3200);
    off->set_enabled(false);
    grid->addWidget(off, row++, 0, 1, 3);

    int column = 0;
    for (const int value : {400, 3200, 12000})
        grid->addWidget(add_marks(new slider_ex_c(Qt::Vertical), value), row, column++);
    grid->setRowStretch(row, 1);

    auto *progress = new CProgress;
    progress->setFixedHeight(8);
    progress->set_progress(60);
    grid->addWidget(progress, ++row, 0, 1, 3);
    window.save("sliders");
}

static void show_drop_downs()
{
    stage window;
    const auto open = [&](combobox_fm_c &list, QPoint place, int count, const char *name) {
        auto *button = new QPushButton("Breathing", window.page());
        button->setProperty("look", "drop_down");
        button->setGeometry({place, QSize(190, 28)});
        button->show();
        list.init(button, nullptr);
        const char *effects[] = {
            "Static", "Breathing", "Spectrum cycling", "Reactive, with a very long name", "Rain"};
        for (int i = 0; i < count; ++i)
            list.add_item(effects[i % 5], {}, {}, -1, 0);
        list.set_current_item(2);
        list.set_item_enabled(5, false);
        QTest::mouseClick(button, Qt::LeftButton);
        QTest::qWait(50);
        window.save(name);
        list.close();
    };
    combobox_fm_c down, tall, up(true);
    open(down, {60, 60}, 5, "drop_down");
    open(tall, {330, 300}, 60, "drop_down_long");
    open(up, {600, 500}, 5, "drop_down_upward");
}

static void fill_menu(menu_i *menu)
{
    for (const char *name : {"Left button", "Right button", "Middle button"})
        create_btn_menu_item(menu, name, 1);
    menu->item_at(1)->set_checked(true);
    menu->add_separator();
    menu_i *media = create_standard_menu(menu, "Media");
    for (const char *name : {"Play", "Stop", "Next track", "Previous track"})
        create_btn_menu_item(media, name, 2);
    menu_i *players = create_standard_menu(media, "Players");
    create_btn_menu_item(players, "Open the player", 3);
    menu_item_i *off = create_btn_menu_item(menu, "Record a macro", 4);
    off->set_enabled(false);
}

static void show_menus()
{
    stage window;
    standard_menu_c menu;
    fill_menu(&menu);
    menu.popup(window.page()->mapToGlobal({60, 60}));
    QTest::qWait(50);
    QWidget *row = nullptr;
    for (QWidget *top : QApplication::topLevelWidgets())
        if (top->isVisible() && top->findChild<QWidget *>("Media"))
            row = top->findChild<QWidget *>("Media");
    QCursor::setPos(row->mapToGlobal(row->rect().center()));
    QTest::qWait(500);
    window.save("menu");
    menu.close_menu();

    standard_menu_c over;
    fill_menu(&over);
    over.set_framed_header();
    auto *button = new QPushButton("Right button", window.page());
    button->setProperty("look", "drop_down");
    button->setGeometry(400, 60, 200, 28);
    button->show();
    over.popup_below(button);
    QTest::qWait(50);
    window.save("menu_over_button");
    over.close_menu();

    standard_menu_c search(true);
    fill_menu(&search);
    search.popup(window.page()->mapToGlobal({60, 60}));
    QTest::qWait(50);
    QTest::keyClicks(QApplication::focusWidget(), "pla");
    window.save("menu_search");
}

static void show_bubbles()
{
    stage window;
    const QPoint corner = window.page()->mapToGlobal({0, 0});
    ctrl_info_fm_c below, beside(callout::left);
    const QString text =
        "How often the device reports its position.\nMore is smoother, and takes more power.";
    below.show_info("POLLING RATE", text, corner.x() + 380, corner.y() + 30);
    beside.show_info("POLLING RATE", text, corner.x() + 420, corner.y() + 90);

    info_fm_c info;
    info.setParent(window.page());
    info.move(368, 10);
    info.show();

    reset_to_default_fm_c question;
    auto *reset = new QPushButton("Reset", window.page());
    reset->setGeometry(300, 200, 80, 26);
    reset->show();
    question.show_reset_panel(reset, nullptr);

    QPushButton anchor("Anchor", window.page());
    anchor.setGeometry(480, 360, 160, 30);
    anchor.show();
    quick_info_fm_c quick;
    quick.set_text("Assigned to a macro");
    quick.set_anchor(&anchor);
    tool_tip_fm_c tip;
    tip.set_text("Rapid fire");
    tip.set_anchor(&anchor, tool_tip_fm_i::right, 4);
    QEvent enter(QEvent::Enter);
    QApplication::sendEvent(&anchor, &enter);
    QTest::qWait(900);
    window.save("bubbles");
}

static void show_dialogs()
{
    gallery::visit("request", [] {
        request_fm_c().request(
            "DELETE PROFILE", {}, {}, "Default 2", "Do you really want to delete this profile?", false);
    });
    gallery::visit("website", [] { website_fm_c().run(); });
    gallery::visit("media_player", [] { MediaSelectDialog().select_player(2); });
    gallery::visit("message", [] { show_message("NOTICE", "The profile could not be read."); });
    gallery::visit("popup", [] {
        QLabel content("What a program puts here");
        content.setAlignment(Qt::AlignCenter);
        content.resize(645, 391);
        generic_popup_fm_c popup;
        popup.show_popup(&content, nullptr, "TITLE", "Title", "What it is good for", false, false);
        content.setParent(nullptr);
    });
    gallery::visit("warning", [] {
        QLabel content("The left button cannot be assigned.\nChoose another one.");
        content.setAlignment(Qt::AlignCenter);
        content.setMinimumSize(380, 140);
        generic_warning_fm_c popup;
        popup.show_warning(&content, "WARNING");
        content.setParent(nullptr);
    });
}

int main(int argc, char **argv)
{
    const gallery application(argc, argv);
    load_style();
    control_center center;
    center.set_language(gallery::language());

    show_widgets();
    show_sliders();
    show_drop_downs();
    show_menus();
    show_bubbles();
    show_dialogs();
}
