#include "profile_view/launch_question.h"

#include "foundation/ui_text.h"
#include "kit/host.h"
#include "ui_launch_question.h"

#include <QTimer>

launch_question::launch_question(QWidget *parent, QStringList launches)
{
    constexpr int text_import = 734;
    setParent(parent, windowFlags());
    setWindowModality(Qt::ApplicationModal);
    connect(this, &QDialog::finished, this, &QObject::deleteLater);

    Ui::launch_question form;
    auto *content = new QWidget(this);
    form.setupUi(content);
    form.ed_launches->setWordWrapMode(QTextOption::WrapAnywhere);
    // A long one first could push the others out of sight.
    std::sort(launches.begin(), launches.end(),
        [](const QString &one, const QString &other) { return one.size() < other.size(); });
    for (const QString &launch : std::as_const(launches))
        form.ed_launches->appendPlainText("• " + make_visible(launch));
    form.ed_launches->moveCursor(QTextCursor::Start);
    connect(this, &QDialog::accepted, this, [this, all = form.rb_all] { emit answered(all->isChecked()); });
    attach_to_host(this);
    take_content(content, get_ui_text(text_import));
    QTimer::singleShot(0, this, &QWidget::show); // the dialog before it may not have closed yet
}

// Line ends, long gaps and marks of direction would hide what follows, or show it in another order.
QString make_visible(const QString &text)
{
    QString shown;
    for (const uint character : text.toUcs4()) {
        const bool is_seen = character == ' ' ? !shown.isEmpty() && !shown.endsWith(' ')
                                              : QChar::isPrint(character) && !QChar::isSpace(character);
        shown += is_seen ? QString::fromUcs4(&character, 1)
                         : QString("[U+%1]").arg(character, 4, 16, QChar('0')).toUpper();
    }
    return shown;
}
