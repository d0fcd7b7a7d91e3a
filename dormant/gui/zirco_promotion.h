#pragma once

// Tells the user that a device is only served by the maker's other lighting program, and offers that for
// download. Whether he wants to hear of it again is noted in zirco.ini.
void promote_zirco();
