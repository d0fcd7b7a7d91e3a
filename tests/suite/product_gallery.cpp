#include "foundation/language.h"
#include "tests/suite/product_user.h"

#include <QLabel>
#include <QScrollArea>

// Saves pictures of every page of every product:  product_gallery <language> <folder> [twins]
// It also names the texts that do not fit into the smallest window.

static bool is_cut(const QWidget &widget)
{
    const auto *label = qobject_cast<const QLabel *>(&widget);
    const QString text = widget.property("text").toString();
    if (text.isEmpty() || !(label || widget.inherits("QAbstractButton")))
        return false;
    if (label && label->wordWrap())
        return label->heightForWidth(label->width()) > label->height();
    return !Qt::mightBeRichText(text)
        && widget.fontMetrics().size(Qt::TextShowMnemonic, text).width() > widget.contentsRect().width()
            - (widget.inherits("QCheckBox") || widget.inherits("QRadioButton") ? 20 : 0);
}

static void save_pages(const simulated_model &model, const QString &folder)
{
    const auto twin = model.make(model);
    twin->plug();
    product_user user(*twin);
    if (!user.is_ready())
        return qWarning("%s does not appear", model.name);
    for (const int page : user.pages()) {
        user.open(page);
        for (const QWidget *widget : product_user::shown<QWidget>(user.window))
            if (is_cut(*widget))
                qWarning("cut: %s page %d %s \"%s\"", model.name, page, qPrintable(widget->objectName()),
                    qPrintable(widget->property("text").toString()));
        if (user.page().width() > user.page().parentWidget()->width())
            qWarning("too wide: %s page %d", model.name, page);

        const QSize size = user.window.size(); // the picture shows all of the page
        user.window.resize(
            size + QSize(0, qMax(user.page().height() - user.page().parentWidget()->height(), 0)));
        QTest::qWait(50);
        user.window.grab().save(QString("%1/product_%2_%3.png").arg(folder, model.name).arg(page));
        user.window.resize(size);
        QTest::qWait(50);
    }
}

int main(int argc, char **argv)
{
    QApplication application(argc, argv);
    if (argc < 3 || !QDir().mkpath(argv[2]))
        qFatal("usage: product_gallery <language> <folder> [twins]");
    prepare_suite();
    write_language_setting(atoi(argv[1]));
    for (const simulated_model *model : served_models())
        if (argc == 3 || application.arguments().contains(model->name))
            save_pages(*model, argv[2]);
}
