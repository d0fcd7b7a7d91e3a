#pragma once

#include "persistence/settings.h"

// Writes the files of first settings that the suite's devices start from. Each function fills the files of
// one family of products below the given folder, which ends with "/".
void write_mice(const QString &folder);
void write_keyboards(const QString &folder);

void write_macro_list(const QString &text, const QString &folder);

quint8 usage_of(const QString &key); // as keyboards number them; the texts name keys in one way

// A record from its first bytes in hexadecimal; the rest is zero.
inline QByteArray record(int size, const char *first_bytes)
{
    return QByteArray::fromHex(first_bytes).leftJustified(size, '\0');
}
