#include "fwflash/updaters/image_cipher.h"

#include "foundation/bytes.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"

#include <QSettings>

#include <openssl/evp.h>

namespace
{
constexpr int block_size = 8;
enum direction { decipher, encipher };

std::optional<QByteArray> run_cipher(direction way, const QByteArray &input, const image_key &key)
{
    if (input.isEmpty() || input.size() % block_size || key.key.size() != 3 * block_size
        || key.initial_value.size() != block_size)
        return std::nullopt;
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX *)> cipher(
        EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    QByteArray output(input.size() + block_size, 0);
    int size = 0;
    if (!EVP_CipherInit_ex(cipher.get(), EVP_des_ede3_cbc(), nullptr, unsigned_data(key.key),
            unsigned_data(key.initial_value), way)
        || !EVP_CIPHER_CTX_set_padding(cipher.get(), 0)
        || !EVP_CipherUpdate(cipher.get(), reinterpret_cast<unsigned char *>(output.data()), &size,
            unsigned_data(input), input.size()))
        return std::nullopt;
    return output.left(size);
}
} // namespace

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
    std::optional<QByteArray> text = run_cipher(decipher, input, key);
    if (text && quint8(text->back()) <= block_size)
        text->chop(text->back());
    return text;
}

std::optional<QByteArray> tdes_cbc_encrypt(const QByteArray &input, const image_key &key)
{
    const int padding = block_size - input.size() % block_size;
    return input.isEmpty() ? std::nullopt
                           : run_cipher(encipher, input + QByteArray(padding, char(padding)), key);
}

std::optional<QByteArray> decode_firmware_image(const QByteArray &image)
{
    return tdes_cbc_decrypt(image, build_image_key());
}
