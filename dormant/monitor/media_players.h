#pragma once

// The players in the order in which the configuration program offers them.
enum media_player_e { MP_DEFAULT_PLAYER, MP_ITUNES, MP_VLC, MP_WINAMP };

void start_media_player(int player); // nothing happens for one that is unknown or not installed
