#pragma once

#include <QWidget>

class control_center;
class header_bar;
class page_host;
class product_list;

// The one window of the configuration program, without the desktop's frame: title bar, product pages and,
// later, the profile bar. Free space of the title bar moves it, its edges resize it.
class main_window final : public QWidget
{
    Q_OBJECT
public:
    explicit main_window(control_center &center);
    ~main_window() override;

    control_center &center() const { return m_center; }
    header_bar &header() const { return *m_header; }
    product_list &products() const; // stands in the title bar
    page_host &pages() const { return *m_pages; }

    void toggle_maximized();

    // There is no settings dialog yet: nothing offers it.
    void open_settings(int page);

    int count_updates() const; // newer versions that the user can install

private:
    control_center &m_center;
    header_bar *m_header;
    page_host *m_pages;
};
