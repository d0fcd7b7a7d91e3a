#include "dormant/keydeck/aes_cipher.h"

#include "keydeck/services/aes.h"

static constexpr const char *modes[] = {"ecb", "cbc", "cfb", "ofb"};

aes_cipher_c::aes_cipher_c(level_e level, mode_e mode, padding_e padding)
    : m_cipher("aes-" + QByteArray::number(128 + 64 * level) + '-' + modes[mode])
    , m_padding(padding)
{
}

QByteArray aes_cipher_c::encode(const QByteArray &text, const QByteArray &key, const QByteArray &iv) const
{
    return encode_aes(m_cipher, pad(text), key, iv);
}

QByteArray aes_cipher_c::decode(const QByteArray &data, const QByteArray &key, const QByteArray &iv) const
{
    return decode_aes(m_cipher, data, key, iv);
}

QByteArray aes_cipher_c::pad(const QByteArray &text) const
{
    if (m_padding == PKCS7)
        return pad_block(text);
    QByteArray padded = text;
    if (m_padding == ISO && text.size() % aes_block)
        padded += '\x80';
    while (padded.size() % aes_block)
        padded += '\0';
    return padded;
}

QByteArray aes_cipher_c::remove_padding(const QByteArray &bytes) const
{
    if (m_padding == PKCS7)
        return remove_block_padding(bytes);
    QByteArray text = bytes;
    while (text.endsWith('\0'))
        text.chop(1);
    return m_padding == ZERO ? text : text.endsWith('\x80') ? text.chopped(1) : bytes;
}
