#pragma once

#include "foundation/interface.h"

// The switch of the lighting system: another face of the product kernel of type 27, which also answers
// listener_mgr_i. It is stored with the next apply.
class orva_kernel_i : public interface_i
{
public:
    static constexpr guid iid{"{3905B9B3-BEAA-48CD-A49B-534A7F62D4A4}"};

    virtual bool is_enabled() = 0;
    virtual void set_enabled(bool is_on) = 0;
};

class orva_kernel_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{11517618-4312-4E72-8FE1-5238887DF08E}"};

    virtual void on_enabled_changed(bool is_on) = 0;
    virtual void on_brightness_changed(int brightness) = 0; // a device has changed that of all
};
