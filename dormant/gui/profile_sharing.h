#pragma once

class profile_row;

// Gives a row of the profile manager a button to share its profile. There is nowhere to share one yet.
void offer_sharing(profile_row &row);
