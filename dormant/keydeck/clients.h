#pragma once

#include "keydeck/services/app_client.h"

// Further clients for the manager of the smart keys.
third_party_app_base_c *create_spotify_c(const shared_secrets &secrets);
third_party_app_base_c *create_twitch_c(const shared_secrets &secrets);
third_party_app_base_c *create_steam_c(
    const shared_secrets &secrets, const QString &libraries = {}); // their folder, when not the usual one
