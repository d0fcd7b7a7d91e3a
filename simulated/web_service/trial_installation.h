#pragma once

#include <QMap>
#include <QString>

// A copy of the built suite that may be updated and taken apart, with a key of its own and packages for it.
// Everything lies in one folder; a key that is already there stays.
class trial_installation
{
public:
    using files = QMap<QString, QByteArray>; // by path; a content "-> target" makes a link, "#!..." a program

    explicit trial_installation(const QString &place);

    void copy_suite() const; // without it the installation has only what is put there
    void put(const files &content) const { write_files(folder(), content); }
    void trust(const QString &service_address) const; // and its own key

    QString folder() const { return m_place + "/suite/"; }
    QString key() const { return m_place + "/key.pem"; }

    // The path of a signed package of these files and the product's version.ini.
    QString make_package(const QString &alias, int version, files content = {}) const;

    static files built_module(const QString &alias); // the product's folder as it was built
    static void write_files(const QString &folder, const files &content);
    static QByteArray run_tool(const QStringList &arguments); // make_package; gives what it prints

private:
    const QString m_place;
};

QByteArray make_noise(int size); // does not shrink when it is packed
