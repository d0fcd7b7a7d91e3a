#pragma once

#include <QRegularExpression>
#include <QStringList>

#include <functional>

// A chip vendor's flash program. It must be there, or the update fails.
class vendor_program
{
public:
    vendor_program(const QString &path, const QString &if_missing); // with the vendor's file name

    struct listener {
        std::function<void(const QString &message)> on_message = [](const QString &) {};
        std::function<bool()> goes_on = [] { return true; }; // asked twice a second; false ends the program
        QRegularExpression message{"[^\r\n]+"}; // in its output, whose bytes are read as Latin-1
    };

    // Blocks, and hands over whole messages however they arrive. Gives the exit code; -1 for a program that
    // crashed, fell silent or was ended.
    int run(const QStringList &arguments, const listener &hears, const QString &if_not_started) const;

    QString path() const { return m_path; }

private:
    QString m_path;
};
