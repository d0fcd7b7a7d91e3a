#include "monitor/services/keyboard_layout_check.h"

#include "devices/base/product_table.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "kit/popup_frame.h"
#include "monitor/services/monitor_text.h"
#include "persistence/record.h"
#include "ui_language_confirm.h"

#include <QPointer>

namespace
{
constexpr char holds_layout = 'm'; // in byte 2 of the region report; byte 6 is the region
constexpr report_rules quick_answer = {.status_delay = 10};

QByteArray make_layout_report(int region, const QByteArray &region_report)
{
    QByteArray report("\x12\x0E\0\1\1\1\0\1\x64\0\0\0\0\0", 14);
    report[2] = char(region);
    report[9] = region_report[2];
    report[10] = region_report[3];
    store_block_sum(report.data(), 12);
    return report;
}
} // namespace

keyboard_layout_check::keyboard_layout_check(int product_type, std::function<void(bool is_restarting)> then)
    : m_product_type(product_type)
    , m_then(std::move(then))
{
    m_worker.run(
        [id = global_func_c::get_pid(product_type)](device_link &device) {
            QByteArray report = QByteArray("\x0F\x08").leftJustified(8, 0);
            return device.open(maker_vendor_id, id) && device.get_feature(report) ? report : QByteArray();
        },
        [this](const QByteArray &report) { on_report(report); });
}

keyboard_layout_check::~keyboard_layout_check() = default;

// A keyboard that does not answer is served like one that knows its layout.
void keyboard_layout_check::on_report(const QByteArray &report)
{
    if (report.size() < 8 || report[2] != holds_layout
        || !global_func_c::get_region_code(quint8(report[6])).isEmpty()) {
        finish(false);
        return;
    }
    log_step("'s language is not correct, show confirm window!");
    const QPointer<keyboard_layout_check> self(this); // the keyboard may go while the window is open
    const int region = ask_user();
    if (!self)
        return;
    if (region < 0)
        finish(false);
    else
        write(region, report);
}

int keyboard_layout_check::ask_user()
{
    m_popup = std::make_unique<popup_frame>();
    m_popup->setWindowFlag(Qt::WindowStaysOnTopHint);
    m_popup->set_buttons(true, false);

    auto *content = new QWidget(m_popup.get());
    Ui::language_confirm_fm_c form;
    form.setupUi(content);
    form.lb_text->setText(get_monitor_text("Please choose you language layout"));
    QTimer::singleShot(0, form.rb_us, [&form] { form.rb_us->setFocus(); }); // arrow keys go on from there
    const auto chosen_region = [&form] {
        return form.rb_us->isChecked() ? 0 : form.rb_eu->isChecked() ? 1 : form.rb_jp->isChecked() ? 6 : -1;
    };
    m_popup->set_buttons_enabled(false); // until there is a choice
    for (const QRadioButton *choice : {form.rb_us, form.rb_eu, form.rb_jp})
        connect(
            choice, &QRadioButton::toggled, m_popup.get(), [this] { m_popup->set_buttons_enabled(true); });
    const QPointer<popup_frame> popup(m_popup.get());
    m_popup->run(content, get_monitor_text("Language Confirm"));
    return popup ? chosen_region() : -1;
}

void keyboard_layout_check::write(int region, const QByteArray &region_report)
{
    m_worker.run(
        [report = make_layout_report(region, region_report), reset = make_reset_report(m_product_type)](
            device_link &device) {
            QByteArray answer = QByteArray("\x12").leftJustified(report.size(), 0);
            device.set_feature(report, quick_answer);
            device.get_feature(answer);
            device.pause(100);
            device.set_feature(reset, quick_answer);
        },
        [this] {
            log_step("'s re-write language finish.");
            finish(true);
        });
}

void keyboard_layout_check::finish(bool is_restarting)
{
    m_worker.leave();
    m_then(is_restarting);
}

void keyboard_layout_check::log_step(const char *what) const
{
    write_log(QString("Pr-Checking device %1%2").arg(global_func_c::get_alias_name(m_product_type), what));
}
