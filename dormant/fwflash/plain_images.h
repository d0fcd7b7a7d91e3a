#pragma once

#include "fwflash/updaters/hex_records.h"
#include "fwflash/updaters/image_cipher.h"

// For images that are not delivered enciphered. One that is missing or damaged fails the update.
hex_records load_plain_hex(const QString &path, int longest);

std::optional<QByteArray> tdes_cbc_encrypt(const QByteArray &text, const image_key &key);
