#pragma once

#include <QByteArray>
#include <QString>
#include <QVector>

// Q, W, E, A, S and D of the Tavo Plus Force. Record 25 has an entry for each: its mode, its number, and
// three hotkeys. A preset is a name, such entries, and three depths for each key.
namespace pressure_keys
{
enum mode { plain, stick, two_stages };

constexpr int count = 6;
constexpr char names[] = "QWEASD";
constexpr int custom_preset = 1; // which holds what the user has set key by key

constexpr int mode_at(int key) // in the record
{
    return 5 + 11 * key;
}

const QVector<QByteArray> &first_presets();
QString name_of(const QByteArray &preset);

// Stored presets count only when there are enough of them.
bool mend_presets(QVector<QVector<QByteArray>> &by_profile);
void restore_names(QVector<QByteArray> &presets); // of the delivered ones

void use_preset(QByteArray &record, const QByteArray &preset);
bool is_in_use(const QByteArray &record, const QByteArray &preset);
void set_mode(QByteArray &record, QByteArray &custom, int key, int mode);
} // namespace pressure_keys
