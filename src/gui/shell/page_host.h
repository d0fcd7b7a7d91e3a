#pragma once

#include <QWidget>

class main_window;

// The pages of the selected product under their row of tabs.
class page_host final : public QWidget
{
    Q_OBJECT
public:
    explicit page_host(main_window &window);

    QWidget *page_parent() const { return m_page_parent; } // product kernels show their pages in it

private:
    QWidget *m_page_parent;
};
