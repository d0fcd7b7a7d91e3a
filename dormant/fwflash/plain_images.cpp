#include "dormant/fwflash/plain_images.h"

#include "fwflash/updaters/firmware_failure.h"
#include "fwflash/updaters/firmware_files.h"

hex_records load_plain_hex(const QString &path, int longest)
{
    const std::optional<hex_records> records = parse_intel_hex(read_image(path), longest);
    require(records.has_value(), path + " is damaged");
    return *records;
}

std::optional<QByteArray> tdes_cbc_encrypt(const QByteArray &input, const image_key &key)
{
    const int padding = tdes_block_size - input.size() % tdes_block_size;
    return input.isEmpty() ? std::nullopt
                           : tdes_cbc(cipher_way::encipher, input + QByteArray(padding, char(padding)), key);
}
