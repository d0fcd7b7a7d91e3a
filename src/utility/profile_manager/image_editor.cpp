#include "utility/profile_manager/image_editor.h"

#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/sliders.h"
#include "profile_view/profile_files.h"
#include "profile_view/small_widgets.h"
#include "utility/profile_manager/picture_window.h"

#include <QFileDialog>
#include <QGridLayout>
#include <QImageReader>

namespace
{
constexpr int text_info_title = 677, text_info = 678, text_editor = 679, text_how = 680;
constexpr int text_choose = 681, text_browse = 682, text_select = 683, text_pictures = 684;
constexpr int text_clear = 3113, text_no_picture = 3114;

// A file may claim any size, and a photo has far more than the window can show.
QImage read_picture(const QString &path)
{
    constexpr int largest = 16000, enough = 1440;
    QImageReader reader(path);
    reader.setAutoTransform(true);
    const QSize size = reader.size();
    if (!size.isValid() || std::max(size.width(), size.height()) > largest)
        return {};
    if (std::min(size.width(), size.height()) > enough)
        reader.setScaledSize(size.scaled(enough, enough, Qt::KeepAspectRatioByExpanding));
    return reader.read();
}
} // namespace

image_editor_fm_c::image_editor_fm_c()
    : m_content(new QWidget(this))
    , m_window(new picture_window)
{
    setObjectName("image_editor_fm_c");
    set_info(get_ui_text(text_info_title), get_ui_text(text_info));
    QLabel *how = make_label("lb_text", "hint", text_how);
    how->setWordWrap(true);
    auto *grid = new QGridLayout(m_content);
    grid->setContentsMargins(24, 20, 24, 20);
    grid->setHorizontalSpacing(48);
    grid->setVerticalSpacing(16);
    grid->addWidget(make_label("lb_choose", "caption", text_choose), 0, 0, 1, 2);
    grid->addWidget(how, 1, 0, 1, 2);
    grid->addLayout(make_picture_side(), 2, 0);
    grid->addLayout(make_preview_side(), 2, 1);
    attach_to_host(this);
}

QLayout *image_editor_fm_c::make_picture_side()
{
    auto *slider = new slider_c;
    slider->setObjectName("wg_slider");
    slider->set_handle_image("://graphics/controls/slider/Slider.png");
    slider->set_groove_geometry(10, 10, 20, 11);
    slider->set_range(picture_window::most_zoom, 0, 1);
    slider->set_ticks_visible(false);
    slider->setFixedSize(201, 30);
    connect(slider, &groove_slider::edited, m_window, &picture_window::set_zoom);
    connect(
        m_window, &picture_window::changed, slider, [this, slider] { slider->show_value(m_window->zoom()); });

    const auto make_step = [this](const char *name, const char *look, int step) {
        QPushButton *button = make_button(name, look);
        button->setFixedSize(26, 26);
        button->setAutoRepeat(true);
        connect(button, &QPushButton::clicked, m_window,
            [this, step] { m_window->set_zoom(m_window->zoom() + step); });
        return button;
    };
    auto *side = new QGridLayout;
    side->setHorizontalSpacing(4);
    side->addWidget(m_window, 0, 1, Qt::AlignHCenter);
    side->addWidget(make_step("btn_zoom_out", "minus", -picture_window::zoom_step), 1, 0);
    side->addWidget(slider, 1, 1);
    side->addWidget(make_step("btn_zoom_in", "plus", picture_window::zoom_step), 1, 2);
    return side;
}

QLayout *image_editor_fm_c::make_preview_side()
{
    QPushButton *select = make_button("btn_select", "action", text_browse);
    QPushButton *clear = make_button("btn_clear", nullptr, text_clear);
    connect(select, &QPushButton::clicked, this, &image_editor_fm_c::browse);
    connect(clear, &QPushButton::clicked, this, [this] { m_window->show_picture({}); });

    auto *slot = new QLabel;
    slot->setObjectName("wg_slot");
    slot->setPixmap(QPixmap(":/graphics/image_editor/Thumbnail_Profile_preview.png"));
    slot->setFixedSize(193, 66);
    auto *icon = new QLabel(slot);
    icon->setObjectName("wg_icon");
    icon->setScaledContents(true);
    icon->setGeometry(11, 10, 45, 45);
    connect(m_window, &picture_window::changed, icon, [this, icon, clear] {
        clear->setEnabled(!m_window->is_empty());
        icon->setPixmap(m_window->is_empty()
                ? QPixmap(":/graphics/profile/slot/icon/Standard_Profile_Icon.png")
                : m_window->cut_out());
    });

    auto *side = new QVBoxLayout;
    side->setSpacing(10);
    side->addWidget(select);
    side->addWidget(clear);
    side->addSpacing(30);
    side->addWidget(slot);
    side->addStretch();
    return side;
}

void image_editor_fm_c::browse()
{
    QFileDialog *dialog =
        make_file_dialog(this, get_ui_text(text_select), QDir::homePath(), get_ui_text(text_pictures));
    connect(dialog, &QFileDialog::fileSelected, this, [this](const QString &path) {
        if (const QImage picture = read_picture(path); !picture.isNull())
            return m_window->show_picture(picture);
        refuse_file(path, get_ui_text(text_no_picture));
    });
    dialog->show();
}

int image_editor_fm_c::exec_editor(const QPixmap *picture)
{
    m_window->show_picture(picture ? picture->toImage() : QImage());
    const int answer = run(m_content, get_ui_text(text_editor));
    if (answer == 1)
        m_result = m_window->cut_out();
    return answer;
}

void image_editor_fm_c::cancel_editor()
{
    close_file_dialogs(this);
    reject();
}

bool image_editor_fm_c::is_cleared()
{
    return m_window->is_empty();
}
