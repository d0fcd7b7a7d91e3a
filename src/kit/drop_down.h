#pragma once

#include "contracts/drop_down.h"
#include "foundation/form_base.h"

class QListWidget;
class QListWidgetItem;

// Where an open list lies on the screen: over its button, as tall as its entries need and the room allows.
// At the edge of the screen it opens to the side that has room.
QRect place_drop_down(const QRect &button, int entries, bool upward, const QRect &screen);

// The list is a window over the button: a bar that repeats it, and the entries below, or above when upward.
class combobox_fm_c final : public QWidget, public form_base_c, public combobox_fm_i
{
public:
    explicit combobox_fm_c(bool upward = false);

    void *query_interface(const guid &id) override
    {
        return find_interface<combobox_fm_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }

    void init(QWidget *button, combobox_fm_client_i *client) override;
    void set_current_item(int id) override;
    void set_icon_size(int width, int height) override { m_icon_size = {width, height}; }
    void set_item_text(int id, const QString &text) override;
    void set_icon_spacing(int spacing) override { m_icon_spacing = spacing; }
    QString item_icon(int id) override { return find(id).icon; }
    QString item_hover_icon(int id) override { return find(id).hover_icon; }
    int item_count() override { return m_items.size(); }
    int current_item() override { return m_current; }
    QString item_text(int id) override { return find(id).text; }
    int item_data_at(int index) override { return m_items.value(index).data; }
    int item_data(int id) override { return find(id).data; }
    int add_item(
        const QString &text, const QString &icon, const QString &hover_icon, int id, int data) override;
    int insert_item(int before_id, const QString &text, const QString &icon, const QString &hover_icon,
        int id, int data) override;
    void remove_item(int id) override;
    void clear_items() override;
    bool is_item_visible(int id) override { return find(id).visible; }
    bool is_item_enabled(int id) override { return find(id).enabled; }
    void set_item_visible(int id, bool visible) override;
    void set_item_enabled(int id, bool enabled) override;
    void set_elide_items(bool elide) override { m_elide = elide; }

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    struct item {
        QString text;
        QString icon;
        QString hover_icon;
        int id = 0;
        int data = 0;
        bool visible = false;
        bool enabled = false;
    };
    class row_painter;

    int index_of(int id) const;
    item find(int id) const { return m_items.value(index_of(id)); }
    int next_free_id() const;
    void open();
    void build_rows();
    void pick_row(QListWidgetItem *row);
    void pick(int id);
    QRect bar() const; // the part that covers the button

    const bool m_upward;
    bool m_opens_above = false; // this time
    QPointer<QAbstractButton> m_button;
    combobox_fm_client_i *m_client = nullptr;
    QVector<item> m_items;
    int m_current = -1;
    QSize m_icon_size;
    int m_icon_spacing = 6;
    bool m_elide = true;
    QListWidget *m_list;
};
