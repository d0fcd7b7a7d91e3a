#include "keydeck/services/aes_cipher.h"

#include "foundation/bytes.h"

#include <openssl/evp.h>

#include <algorithm>
#include <bit>
#include <memory>

static constexpr int block = 16;

static quint8 times_two(quint8 value) // in the cipher's field
{
    return quint8(value << 1 ^ (value & 0x80 ? 0x1B : 0));
}

// The S-box: the value's inverse, mixed with its own rotations. The powers of 3 are all values but 0.
static char substitute(char value)
{
    quint8 powers[256] = {1};
    for (int i = 1; i < 256; ++i)
        powers[i] = powers[i - 1] ^ times_two(powers[i - 1]);
    const quint8 inverse = value ? powers[255 - (std::ranges::find(powers, quint8(value)) - powers)] : 0;
    quint8 mixed = 0x63;
    for (int turn = 0; turn < 5; ++turn)
        mixed ^= std::rotl(inverse, turn);
    return char(mixed);
}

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

QByteArray aes_cipher_c::expand_key(const QByteArray &key) const
{
    const int key_size = 16 + 8 * m_level, rounds = 10 + 2 * m_level;
    if (key.size() != key_size)
        return {};
    QByteArray keys = key;
    for (quint8 constant = 1; keys.size() < (rounds + 1) * block;) {
        const int place = keys.size() % key_size;
        QByteArray word = keys.right(4);
        if (place == 0 || (m_level == AES_256 && place == block))
            std::ranges::transform(word, word.begin(), substitute);
        if (place == 0)
            word = char(word.at(1) ^ std::exchange(constant, times_two(constant))) + word.mid(2) + word.at(0);
        for (const char byte : std::as_const(word))
            keys += char(byte ^ keys.at(keys.size() - key_size));
    }
    return keys;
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
