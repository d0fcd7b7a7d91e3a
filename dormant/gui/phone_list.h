#pragma once

#include <QString>
#include <QVector>

#include <optional>

// The phones that run the companion application, as the file "APP_Clients" among the user's settings has
// them. A service of the monitor keeps that file; here it is only read. Names and models are the phones' own
// words.

struct phone {
    enum standing_e { known = 0, paired = 1, asks_to_pair = 2 };

    QString id;
    QString name;
    QString model;
    int standing = known;
    std::optional<bool> is_connected; // nothing when the file does not say
};

QVector<phone> read_phones();
QString read_computer_name(); // as the phones show it

inline const QString default_computer_name = "YOUR PLEXA";

// What the monitor is told; all but one are about a phone's id.
enum app_client_action : qint32 {
    APP_CLIENT_ACCEPT = 1,
    APP_CLIENT_REFUSE = 2,
    APP_CLIENT_REMOVE = 3,
    APP_CLIENT_SET_SERVER_NAME = 4,
    APP_CLIENT_WITHDRAWN = 5,
};
