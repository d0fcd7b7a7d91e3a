#include "kit/export_dialog.h"

#include <QLineEdit>

export_dialog::export_dialog(QWidget *parent, const QString &caption, const QString &folder,
    const QString &filter, const QString &name, const QString &suffix)
    : QFileDialog(parent, caption, folder, filter)
    , m_ending(suffix.isEmpty() ? QString() : '.' + suffix)
{
    setOption(DontUseNativeDialog);
    setFileMode(AnyFile);
    setAcceptMode(AcceptSave);
    selectFile(name + m_ending);
}

void export_dialog::accept()
{
    auto *name = findChild<QLineEdit *>("fileNameEdit");
    const QString typed = name->text();
    if (!typed.isEmpty() && !typed.endsWith(m_ending, Qt::CaseInsensitive)
        && !QFileInfo(directory(), typed).isDir()) // a folder is opened
        name->setText(typed + m_ending);
    QFileDialog::accept();
}
