#include "foundation/form_base.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/siblings.h"
#include "kit/sharp_pictures.h"
#include "kit/style.h"
#include "modules/product_pages/page_table.h"
#include "modules/product_pages/setting_panels.h"

#include <QBoxLayout>
#include <QLabel>
#include <QPainter>

namespace
{
constexpr int text_settings = 27, text_favorites = 2001, text_no_favorites = 2002;
constexpr int text_sound = 3100, text_microphone = 3101, text_away = 3102;

int unit_of(int product_type) // behind a receiver
{
    if (is_like(product_type, {product::qir_max_air_dock})) // this pair names its receiver first
        return get_partner(product_type);
    const product_pair *pair = find_product_pair(product_type);
    return pair && pair->partner == product_type ? pair->device : product_type;
}

// Fills the page of a product that has little to set.
QWidget *make_portrait(int product_type)
{
    const QPixmap picture(
        QString(":/graphics/control/device_back/%1.png").arg(global_func_c::get_alias_name(product_type)));
    auto *portrait = new QLabel;
    portrait->setAlignment(Qt::AlignCenter);
    portrait->setMargin(9);
    set_look(portrait, "panel");
    if (picture.isNull())
        return portrait;
    // The device stands at the right, beside the text of other pages; here it comes to the middle.
    QPixmap centred = picture;
    centred.fill({7, 7, 7}); // as the picture's edges
    QPainter(&centred).drawPixmap(-get_shown_size(picture).width() * 7 / 40, 0, picture);
    portrait->setPixmap(scale_to_width(centred, 460));
    return portrait;
}

// Two columns side by side. What comes next goes where there is more room.
class columns final : public QWidget
{
public:
    columns()
        : m_page(new QVBoxLayout(this))
    {
        m_page->setContentsMargins(24, 20, 24, 24);
        auto *row = new QHBoxLayout;
        row->setSpacing(16);
        m_page->addLayout(row, 1);
        for (QVBoxLayout *&column : m_columns) {
            column = new QVBoxLayout;
            column->setSpacing(12);
            column->addStretch(); // what is left over stays below the panels
            row->addLayout(column, 1);
        }
    }

    void add(QWidget *panel)
    {
        const auto [first, second] = m_columns;
        QVBoxLayout *column = first->sizeHint().height() <= second->sizeHint().height() ? first : second;
        column->insertWidget(column->count() - 1, panel);
    }

    QLabel *add_note() // above them
    {
        auto *note = new QLabel;
        note->setObjectName("lb_page_note");
        note->setWordWrap(true);
        note->setAlignment(Qt::AlignCenter);
        note->setContentsMargins(0, 48, 0, 48);
        set_look(note, "hint");
        m_page->insertWidget(0, note);
        return note;
    }

private:
    QVBoxLayout *m_page;
    std::array<QVBoxLayout *, 2> m_columns;
};

// A page of boxes, each with one control of the product.
class panel_page final : public product_page
{
public:
    panel_page(const page_context &product, int id, int title)
        : product_page(product, id, title)
    {
    }

    void refresh() override
    {
        for (setting_panel *panel : m_shown)
            panel->refresh();
        tell_why_away();
    }

    void reset_control(ctrl_funcs_i *control) override { panels().find(control)->reset(); }

private:
    void tell_why_away()
    {
        if (m_away_note)
            set_ui_text(m_away_note, state().why_away() ?: text_away,
                {global_func_c::get_disp_name(unit_of(state().type()))});
    }

    bool belongs_here(const setting_panel &panel)
    {
        if (get_id() == page_id::favorites)
            return panel.control().is_favorite();
        return get_id() == page_id::away ? panel.row().works_when_away : panel.row().page == get_id();
    }

    QWidget *make_form() override
    {
        auto *form = new columns;
        for (const auto &panel : panels().all()) {
            if (!belongs_here(*panel))
                continue;
            auto *place = new QWidget;
            place->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
            panel->refresh(); // a control lays its panel out for its values
            panel->control().init(&kernel(), this);
            panel->control().create_panel(place);
            form->add(place);
            m_shown.append(panel.get());
        }
        if (get_id() == page_id::away)
            m_away_note = form->add_note();
        else if (m_shown.isEmpty())
            set_ui_text(form->add_note(), text_no_favorites);
        else if (get_id() == page_id::settings && m_shown.size() == 1)
            form->add(make_portrait(state().type()));
        tell_why_away();
        return form;
    }

    void leave_form() override
    {
        for (setting_panel *panel : std::exchange(m_shown, {}))
            panel->control().destroy_panel();
    }

    QVector<setting_panel *> m_shown;
    QPointer<QLabel> m_away_note;
};

std::unique_ptr<product_page> make_page(const page_context &product, int id, int title)
{
    const auto &rows = product.state.panels();
    const bool has_panels = std::any_of(rows.begin(), rows.end(),
        [id](const panel_row &row) { return id == page_id::favorites || row.page == id; });
    return has_panels ? std::make_unique<panel_page>(product, id, title) : nullptr;
}
} // namespace

std::unique_ptr<product_page> make_settings_page(const page_context &product)
{
    return make_page(product, page_id::settings, text_settings);
}

std::unique_ptr<product_page> make_sound_page(const page_context &product)
{
    return make_page(product, page_id::sound, text_sound);
}

std::unique_ptr<product_page> make_microphone_page(const page_context &product)
{
    return make_page(product, page_id::microphone, text_microphone);
}

std::unique_ptr<product_page> make_favorites_page(const page_context &product)
{
    return make_page(product, page_id::favorites, text_favorites);
}

std::unique_ptr<product_page> make_away_page(const page_context &product)
{
    return std::make_unique<panel_page>(product, page_id::away, 0);
}
