#pragma once

#include <QMap>
#include <QVariant>

// The firmware folder of a product, as its fwflash.ini describes it.
class firmware_files
{
public:
    explicit firmware_files(int type);

    bool is_described() const { return m_is_described; }
    bool is_complete() const; // every image of the product is there; the log says what is not

    QVariant value(const QString &key) const { return m_values.value(key); }
    void set_value(const QString &key, const QVariant &value) { m_values[key] = value; } // not in the file
    int version() const { return value("version").toInt(); } // 105
    QString version_text() const; // "1.05"

    QString folder() const;
    QString main_image() const; // NAME_V1.05.bin
    QString image(const QString &key) const; // one of several, named by the description

private:
    int m_type;
    bool m_is_described;
    QMap<QString, QVariant> m_values;
};

// The content of a file that is to be written into a device. Fails the update when it is missing, empty, too
// long, or not what a file SHA256SUMS beside it says. `if_missing` is the log line for the first case.
constexpr int longest_image = 0xFFFFFF - 64;
QByteArray read_image(const QString &path, const QString &if_missing = {}, int longest = longest_image);
