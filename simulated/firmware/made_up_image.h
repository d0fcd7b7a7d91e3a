#pragma once

#include "simulated/model.h"

#include <QDataStream>

#include <optional>
#include <random>

// Firmware for simulated devices: a head that says whose it is, and noise. A twin starts only a whole one.
struct image_head {
    static constexpr int size = 24;
    static constexpr quint32 magic = 0x56584657;

    usb_ids application;
    usb_ids boot_loader;
    quint32 version = 0;
};

// Bytes behind the head. Real images are some twenty times as long, and so are their updates.
inline int made_up_size = 2977;

inline QByteArray made_up_bytes(const QByteArray &seed, int size)
{
    std::minstd_rand noise(qChecksum(seed.constData(), seed.size()));
    QByteArray bytes(size, 0);
    for (char &byte : bytes)
        byte = char(noise() >> 8);
    return bytes;
}

// The seed makes the images of one product differ.
inline QByteArray made_up_image(const image_head &head, const QByteArray &seed, int body_size)
{
    const QByteArray body = made_up_bytes(QByteArray::number(head.application.product) + seed, body_size);
    QByteArray image;
    QDataStream(&image, QIODevice::WriteOnly)
        << image_head::magic << head.application.vendor << head.application.product << head.boot_loader.vendor
        << head.boot_loader.product << head.version << quint32(body.size())
        << quint32(qChecksum(body.constData(), body.size()));
    return image + body;
}

// Nothing unless the bytes begin with a whole image.
inline std::optional<image_head> read_image_head(const QByteArray &bytes)
{
    image_head head;
    quint32 magic = 0, size = 0, sum = 0;
    QDataStream(bytes) >> magic >> head.application.vendor >> head.application.product
        >> head.boot_loader.vendor >> head.boot_loader.product >> head.version >> size >> sum;
    const QByteArray body = bytes.mid(image_head::size, int(size));
    const bool is_whole = magic == image_head::magic && quint32(body.size()) == size
        && qChecksum(body.constData(), body.size()) == sum;
    return is_whole ? std::optional(head) : std::nullopt;
}
