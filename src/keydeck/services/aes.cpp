#include "keydeck/services/aes.h"

#include "foundation/bytes.h"

#include <openssl/evp.h>

#include <memory>

static QByteArray run(const char *cipher_name, const QByteArray &blocks, const QByteArray &key,
    const QByteArray &start, bool encodes)
{
    const EVP_CIPHER *cipher = EVP_get_cipherbyname(cipher_name);
    const int start_size = EVP_CIPHER_iv_length(cipher); // none when each block stands alone
    if (key.size() != EVP_CIPHER_key_length(cipher) || blocks.size() % aes_block
        || (start_size && start.size() != start_size))
        return {};
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX *)> context(
        EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    QByteArray result(blocks.size(), 0);
    int size = 0;
    const bool is_done =
        EVP_CipherInit_ex(context.get(), cipher, nullptr, unsigned_data(key), unsigned_data(start), encodes)
        && EVP_CIPHER_CTX_set_padding(context.get(), 0)
        && EVP_CipherUpdate(context.get(), reinterpret_cast<uchar *>(result.data()), &size,
            unsigned_data(blocks), blocks.size());
    return is_done ? result : QByteArray();
}

QByteArray encode_aes(
    const char *cipher, const QByteArray &blocks, const QByteArray &key, const QByteArray &start)
{
    return run(cipher, blocks, key, start, true);
}

QByteArray decode_aes(
    const char *cipher, const QByteArray &blocks, const QByteArray &key, const QByteArray &start)
{
    return run(cipher, blocks, key, start, false);
}

QByteArray pad_block(const QByteArray &text)
{
    const int missing = aes_block - text.size() % aes_block;
    return text + QByteArray(missing, char(missing));
}

QByteArray remove_block_padding(const QByteArray &bytes)
{
    const int count = bytes.isEmpty() ? 0 : quint8(bytes.back());
    return count > bytes.size() ? bytes : bytes.chopped(count);
}
