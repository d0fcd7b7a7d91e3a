#include "auxiliary/installer/progress_window.h"

#include "auxiliary/installer/firmware_queue.h"
#include "foundation/product_registry.h"
#include "kit/host.h"
#include "kit/windows.h"
#include "platform/clock.h"
#include "platform/session.h"
#include "ui_progress_window.h"

static void show_progress(CProgress *bar, QLabel *percent, quint64 done)
{
    bar->set_progress(done);
    percent->setText(bar->percent_text());
}

CUpdate_Progress::CUpdate_Progress(const firmware_queue &firmware)
    : m_form(std::make_unique<Ui::CUpdate_Progress>())
    , m_firmware(firmware)
{
    m_form->setupUi(this);
    make_frameless(this, Qt::Dialog, 8);
    setWindowFlag(Qt::WindowStaysOnTopHint);
    new window_mover(this);
    m_form->wd_firmware_progress->hide();
    show_progress(m_form->wd_plexa_progress_bar, m_form->lb_plexa_progress_percent, 0);

    const auto show_firmware = [this](int done) {
        show_progress(m_form->wd_firmware_progress_bar, m_form->lb_firmware_progress_percent, qMax(0, done));
    };
    connect(&firmware, &firmware_queue::device_started, this, [=, this](int type) {
        constexpr int update_of = 3632;
        set_ui_text(m_form->lb_firmware_update, update_of, {global_func_c::get_disp_name(type)});
        show_firmware(0);
        m_form->lb_cable->clear();
        m_form->wd_firmware_progress->show();
    });
    connect(&firmware, &firmware_queue::cable_changed, this, [this](const QString &news) {
        QLabel *label = m_form->lb_cable;
        label->setText(news);
        label->setMinimumHeight(label->heightForWidth(label->width())); // the window grows with it
    });
    connect(&firmware, &firmware_queue::total_changed, this,
        [this](int total) { m_form->wd_firmware_progress_bar->set_total(qMax(0, total)); });
    connect(&firmware, &firmware_queue::progressed, this, show_firmware);
    connect(&m_tick, &QTimer::timeout, this, &CUpdate_Progress::tick);
    m_tick.start(real_ms(200));
    hold_logout_while(this, [this] { return isVisible(); });
    attach_to_host(this);
    setWindowTitle(m_form->lb_title->text());
    place_over_main_window(this);
}

CUpdate_Progress::~CUpdate_Progress() = default;

void CUpdate_Progress::tick()
{
    CProgress *bar = m_form->wd_plexa_progress_bar;
    const quint64 next = m_is_install_done ? bar->progress() + 10 : qMin<quint64>(bar->progress() + 1, 99);
    show_progress(bar, m_form->lb_plexa_progress_percent, next);
    if (next >= 100 && m_firmware.is_done())
        accept();
}
