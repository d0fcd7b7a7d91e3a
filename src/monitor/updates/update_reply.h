#pragma once

#include <QJsonDocument>
#include <QJsonObject>

// What the suite asks the update service, and what it makes of the answer.
//
//     POST <address>/plexa1/autoupdate/<language>
//     data={"system":22,"version":1.93,"protocol":2,"hardware":{"2C48":{"driver":1.93,"firmware":105}},
//           "software":{"2713":1.93}}
//
//     ["successfully", {"plexa": <offer>, "hardware": {"2C48": <offer>}, "software": {"2713": <offer>}}]
//
// An offer is empty, or has "version", "release", "size", "changelog" and "file": the address of a page whose
// text is the address of the package.

struct update_item_t {
    int type = 0;
    QString file_url;
    int current_version = 0;
    int latest_version = 0;
    qint64 size = 0;
};

// What is at this computer.
struct update_interest {
    QVector<int> connected; // product types, in the order of the devices
    bool needs_audio_driver = false;

    bool covers(int type) const; // optional features count only while they are used
};

QString make_update_query(const update_interest &interest);

// Reads the offers, and stores their versions and change logs for the settings dialog.
QVector<update_item_t> take_update_offers(
    const QJsonObject &offers, const update_interest &interest, int language);

QString describe_reply(const QJsonDocument &reply, bool with_addresses); // for the log

void write_update_log(const QString &text);
void open_update_log();
