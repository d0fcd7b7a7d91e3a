#pragma once

#include <QString>
#include <QVector>

// "update.ini" in the user's update folder: what the service offers for each product, and what of it lies
// downloaded beside the file. The monitor keeps it; the settings dialog and the installer go by it.

struct update_entry {
    QString alias;
    int type = 0; // 0: no product has that alias
    int latest_version = 0;
    int file_version = 0;
    QString file; // a plain name; empty when nothing was downloaded
    bool is_offered = false; // by a search of the monitor that runs now

    QString package() const; // its path; empty without a file
    bool is_downloaded() const; // the latest version, and the file is still there
    bool is_pending() const; // offered, and newer than what is installed
};

QString get_update_list_path();
bool has_update_list(); // its absence is logged
QVector<update_entry> read_update_list();
update_entry read_update_entry(int type);
QString describe_update_list(); // for the log

void record_latest_version(int type, int version); // a package of an older version goes
void record_package(int type, int version, const QString &file);
void remove_package(const update_entry &entry); // the file, and what the list says of it
void withdraw_offers();

// Neither a folder, nor hidden, nor one of the updater's own files.
bool is_package_name(const QString &name);

// What the monitor fetches for the settings dialog to show.
QString get_change_log_file(int type, int language);
QString get_faq_file(int type, int language);

QString get_install_path(); // where packages are unpacked, and the installer runs
