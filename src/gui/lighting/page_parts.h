#pragma once

#include "foundation/form_base.h"

class QCheckBox;
class QLabel;
class QVBoxLayout;
class feature_switches;

// What the pages of the lighting products are made of.

// A page that is one card with a title.
class card_form : public QWidget, public form_base_c
{
protected:
    card_form(const char *name, int title);

    QVBoxLayout *const m_rows; // below the title
};

// Black, with pictures below :/graphics/ in its corners.
class picture_ground final : public QWidget
{
public:
    struct picture {
        QString file;
        Qt::Alignment place;
        int indent = 0;
    };

    picture_ground(const char *name, const QList<picture> &pictures);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    const QList<picture> m_pictures;
};

struct product_column {
    const char *name;
    int heading;
    QList<QWidget *> products;
};

// A header that unfolds columns of products.
QWidget *make_product_list(int title, const QList<product_column> &columns);

QLabel *make_text(const char *name, int text, int font_size, const char *look = "");
QCheckBox *make_feature_switch(const char *name, int text, feature_switches &switches, int feature);
QString more_information(const QString &address); // a link, as rich text

// Addresses on the maker's sites, by their paths.
QString shop_address(const QString &path);
QString support_address(const QString &path);
QString sync_article(); // in the user's language
