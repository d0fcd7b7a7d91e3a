#pragma once

#include "foundation/form_base.h"

#include <QPixmap>

#include <memory>

class control_center;
class main_window;

namespace Ui
{
class CDevice_Download_Notify;
}

// Why there are no pages to show.
enum class page_obstacle {
    none,
    searching, // the program has just started
    no_monitor, // it does not answer
    no_device,
    firmware_updated, // the device starts anew when it is plugged in again
    firmware_failed,
    forbidden, // the user lacks the right to open the device
    old_firmware,
    no_module,
    other_module,
    no_pages,
};
page_obstacle find_obstacle(control_center &center, int type);

// Takes the place of the pages, and says what the user can do.
class page_notice final : public QWidget, public form_base_c
{
    Q_OBJECT
public:
    page_notice(main_window &window, QWidget *parent);
    ~page_notice();

    void show_obstacle(page_obstacle obstacle, int type);
    page_obstacle shown_obstacle() const { return m_obstacle; }
    void retranslate() override;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    std::unique_ptr<Ui::CDevice_Download_Notify> m_form;
    page_obstacle m_obstacle = page_obstacle::no_device;
    int m_type = 0;
    QVector<std::pair<QPoint, QPixmap>> m_pictures; // placed from the middle of the right edge
};
