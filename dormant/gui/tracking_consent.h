#pragma once

// Asks whether the suite may send anonymous data about its use. True for yes. The settings remember only that
// the user was asked ("Plexa1Tracking"), not the answer: that is the caller's.
bool ask_for_tracking_consent();
