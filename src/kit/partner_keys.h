#pragma once

#include "contracts/profile_records.h"

// A key that acts on a partner device remembers its name and its DPI levels, for when it is away.
struct remembered_partner {
    char16_t name[20];
    qint32 dpi_levels[5];
};

parl_key_info_t make_partner_key(quint8 function, quint16 partner); // by its product id; 0: no single one
remembered_partner partner_of(const parl_key_info_t &key);
bool follow_partner(
    parl_key_info_t &key); // true when the partner has other levels by now: they are taken over
