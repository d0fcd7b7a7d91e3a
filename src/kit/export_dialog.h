#pragma once

#include <QFileDialog>

// Asks where to save a file that the import will list: its name gets the suffix, whatever the user types, and
// Qt asks about replacing that very file. (The desktop's own dialog would ask about the name as it was typed;
// a class with Q_OBJECT gets Qt's.)
class export_dialog final : public QFileDialog
{
    Q_OBJECT
public:
    export_dialog(QWidget *parent, const QString &caption, const QString &folder, const QString &filter,
        const QString &name, const QString &suffix); // the suffix may be empty

protected:
    void accept() override;

private:
    const QString m_ending;
};
