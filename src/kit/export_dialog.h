#pragma once

#include <QFileDialog>

// Asks where to save a file that the import will list. Whatever name the user types gets the suffix, and the
// question whether to replace a file is about the full name. The desktop's own dialog would ask about the
// name as it was typed, so Qt shows its own.
class export_dialog final : public QFileDialog
{
public:
    export_dialog(QWidget *parent, const QString &caption, const QString &folder, const QString &filter,
        const QString &name, const QString &suffix); // the suffix may be empty

protected:
    void accept() override;

private:
    const QString m_ending;
};
