#include "keydeck/services/aes_cipher.h"

#include "foundation/bytes.h"

#include <openssl/evp.h>

#include <memory>

static constexpr int block = 16;

QByteArray aes_cipher_c::encode(const QByteArray &text, const QByteArray &key, const QByteArray &iv) const
{
    return run(text + get_padding(text.size()), key, iv, true);
}

QByteArray aes_cipher_c::decode(const QByteArray &data, const QByteArray &key, const QByteArray &iv) const
{
    return run(data, key, iv, false);
}

QByteArray aes_cipher_c::run(
    const QByteArray &blocks, const QByteArray &key, const QByteArray &iv, bool encodes) const
{
    constexpr const char *modes[] = {"ecb", "cbc", "cfb", "ofb"};
    const int key_size = 16 + 8 * m_level;
    if (key.size() != key_size || blocks.size() % block || (m_mode != ECB && iv.size() != block))
        return {};
    const EVP_CIPHER *cipher =
        EVP_get_cipherbyname("aes-" + QByteArray::number(8 * key_size) + '-' + modes[m_mode]);
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX *)> context(
        EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    QByteArray result(blocks.size(), 0);
    int size = 0;
    const bool is_done =
        EVP_CipherInit_ex(context.get(), cipher, nullptr, unsigned_data(key), unsigned_data(iv), encodes)
        && EVP_CIPHER_CTX_set_padding(context.get(), 0)
        && EVP_CipherUpdate(context.get(), reinterpret_cast<uchar *>(result.data()), &size,
            unsigned_data(blocks), blocks.size());
    return is_done ? result : QByteArray();
}

QByteArray aes_cipher_c::get_padding(int length) const
{
    const int missing = block - length % block;
    if (m_padding == PKCS7)
        return QByteArray(missing, char(missing));
    return missing == block ? QByteArray()
                            : QByteArray(1, m_padding == ISO ? '\x80' : '\0') + QByteArray(missing - 1, 0);
}

QByteArray aes_cipher_c::remove_padding(const QByteArray &bytes) const
{
    if (m_padding == PKCS7)
        return bytes.isEmpty() || quint8(bytes.back()) > bytes.size() ? bytes
                                                                      : bytes.chopped(quint8(bytes.back()));
    QByteArray text = bytes;
    while (text.endsWith('\0'))
        text.chop(1);
    return m_padding == ZERO ? text : text.endsWith('\x80') ? text.chopped(1) : bytes;
}
