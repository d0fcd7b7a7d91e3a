#pragma once

#include "foundation/interface.h"

#include <optional>

// The switch of the lighting system: another face of the product kernel of type 27, which also answers
// listener_mgr_i. It is stored with the next apply.
class orva_kernel_i : public interface_i
{
public:
    static constexpr guid iid{"{3905B9B3-BEAA-48CD-A49B-534A7F62D4A4}"};

    virtual bool is_enabled() = 0;
    virtual void set_enabled(bool is_on) = 0;
    virtual void on_light_changed() = 0; // a listener tells: the switch shows how the devices shine
};

// A listener that has a light of its own.
class orva_light_i : public interface_i
{
public:
    static constexpr guid iid{"{79A932A3-C1AA-4530-8D2E-371F9A946CA9}"};

    virtual std::optional<bool> is_in_orva() = 0; // nothing before the device has told its settings
};

class orva_kernel_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{11517618-4312-4E72-8FE1-5238887DF08E}"};

    virtual void on_enabled_changed(bool is_on) = 0;
    virtual void on_brightness_changed(int brightness) = 0; // a device has changed that of all
};
