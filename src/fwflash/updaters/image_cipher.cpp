#include "fwflash/updaters/image_cipher.h"

#include "foundation/bytes.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"

#include <QSettings>

#include <openssl/evp.h>

std::optional<QByteArray> tdes_cbc(cipher_way way, const QByteArray &input, const image_key &key)
{
    constexpr int block_size = tdes_block_size;
    if (input.isEmpty() || input.size() % block_size || key.key.size() != 3 * block_size
        || key.initial_value.size() != block_size)
        return std::nullopt;
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX *)> cipher(
        EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    QByteArray output(input.size() + block_size, 0);
    int size = 0;
    if (!EVP_CipherInit_ex(cipher.get(), EVP_des_ede3_cbc(), nullptr, unsigned_data(key.key),
            unsigned_data(key.initial_value), int(way))
        || !EVP_CIPHER_CTX_set_padding(cipher.get(), 0)
        || !EVP_CipherUpdate(cipher.get(), reinterpret_cast<unsigned char *>(output.data()), &size,
            unsigned_data(input), input.size()))
        return std::nullopt;
    return output.left(size);
}

image_key build_image_key()
{
    const QSettings file(global_func_c::get_product_data_path(product::firmware_updater) + "image_key.ini",
        QSettings::IniFormat);
    return {QByteArray::fromHex(file.value("key").toByteArray()),
        QByteArray::fromHex(file.value("initial_value").toByteArray())};
}

// Not every producer of images pads them: only the last byte is looked at, and only one that can be padding.
std::optional<QByteArray> tdes_cbc_decrypt(const QByteArray &input, const image_key &key)
{
    std::optional<QByteArray> text = tdes_cbc(cipher_way::decipher, input, key);
    if (text && quint8(text->back()) <= tdes_block_size)
        text->chop(text->back());
    return text;
}

std::optional<QByteArray> decode_firmware_image(const QByteArray &image)
{
    return tdes_cbc_decrypt(image, build_image_key());
}
