#pragma once

#include <QByteArray>

// AES with all its modes and paddings. A wrong size of key, initial value or data gives an empty result.
class aes_cipher_c
{
public:
    enum level_e { AES_128, AES_192, AES_256 };
    enum mode_e { ECB, CBC, CFB, OFB };
    enum padding_e { ZERO, PKCS7, ISO };

    aes_cipher_c(level_e level, mode_e mode, padding_e padding);

    QByteArray encode(const QByteArray &text, const QByteArray &key, const QByteArray &iv = {}) const;
    // The result still has its padding.
    QByteArray decode(const QByteArray &data, const QByteArray &key, const QByteArray &iv = {}) const;
    QByteArray remove_padding(const QByteArray &bytes) const;

private:
    QByteArray pad(const QByteArray &text) const;

    const QByteArray m_cipher;
    const padding_e m_padding;
};
