#include "modules/product_pages/control_page.h"

#include "contracts/function_controls.h"
#include "foundation/form_base.h"
#include "kit/place.h"
#include "kit/style.h"

namespace
{
constexpr int text_no_favorites = 2002;

// Two columns side by side, one when the window is too narrow for them. What comes next goes where there is
// more room.
class columns final : public QWidget
{
public:
    columns()
        : m_row(new QHBoxLayout(this))
    {
        m_row->setContentsMargins(24, 20, 24, 24);
        m_row->setSpacing(16);
        for (QVBoxLayout *&column : m_columns) {
            column = new QVBoxLayout;
            column->setSpacing(12);
            column->addStretch(); // what is left over stays below the panels
            m_row->addLayout(column, 1);
        }
    }

    void add(QWidget *panel)
    {
        const auto [first, second] = m_columns;
        QVBoxLayout *column = first->sizeHint().height() <= second->sizeHint().height() ? first : second;
        column->insertWidget(column->count() - 1, panel);
    }

private:
    QHBoxLayout *m_row;
    std::array<QVBoxLayout *, 2> m_columns;
};
} // namespace

control_page::control_page(int id, int title, std::function<QList<ctrl_funcs_i *>()> controls,
    std::function<void(ctrl_funcs_i *)> reset)
    : m_id(id)
    , m_title(title)
    , m_controls(std::move(controls))
    , m_reset(std::move(reset))
{
}

control_page::~control_page()
{
    hide();
}

QPushButton *control_page::get_tab_button()
{
    auto *button = new QPushButton;
    button->setCheckable(true);
    set_ui_text(button, m_title);
    return button;
}

void control_page::show()
{
    hide();
    if (!m_parent)
        return;
    auto *form = new columns;
    m_shown = m_controls();
    for (ctrl_funcs_i *control : m_shown) {
        auto *place = new QWidget;
        place->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
        control->create_panel(place);
        form->add(place);
    }
    if (m_shown.isEmpty()) {
        auto *hint = new QLabel;
        hint->setWordWrap(true);
        set_look(hint, "hint");
        set_ui_text(hint, text_no_favorites);
        form->add(hint);
    }
    fill_place(m_parent, form);
    m_form = form;
}

void control_page::hide()
{
    for (ctrl_funcs_i *control : std::exchange(m_shown, {}))
        control->destroy_panel();
    delete m_form;
}
