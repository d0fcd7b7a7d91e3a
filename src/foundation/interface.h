#pragma once

#include <array>
#include <cstdint>

// A 16-byte interface identifier, written as "{FA29F45D-3659-4ECF-B633-8CEA7B9DC899}".
// In memory the first three fields are little-endian.
class guid
{
public:
    consteval guid(const char (&text)[39])
    {
        constexpr int digits[] = {7, 5, 3, 1, 12, 10, 17, 15, 20, 22, 25, 27, 29, 31, 33, 35};
        for (int i = 0; i < 16; ++i)
            m_bytes[i] = hex(text[digits[i]]) * 16 + hex(text[digits[i] + 1]);
    }

    bool operator==(const guid &) const = default;

private:
    static consteval uint8_t hex(char digit)
    {
        return digit >= 'a' ? digit - 'a' + 10 : digit >= 'A' ? digit - 'A' + 10 : digit - '0';
    }

    std::array<uint8_t, 16> m_bytes{};
};

// The root of every interface that crosses a class or module boundary. An object is never cast from
// one of its interfaces to another: it is asked for it. The order of virtual operations is fixed.
class interface_i
{
public:
    static constexpr guid iid{"{FA29F45D-3659-4ECF-B633-8CEA7B9DC899}"};

    virtual void *query_interface(const guid &id) = 0;
    virtual void release() = 0; // destroys the object; only its owner calls it
};

// The body of every query_interface: the object's face for the first identifier in the list that
// matches, or null. interface_i itself is answered by the first face.
//
//     void *query_interface(const guid &id) override { return find_interface<listener_i, page_i>(this, id); }
template <class First, class... Others, class Object> void *find_interface(Object *object, const guid &id)
{
    if (id == interface_i::iid)
        return static_cast<interface_i *>(static_cast<First *>(object));
    void *found = id == First::iid ? static_cast<First *>(object) : nullptr;
    ((found = !found && id == Others::iid ? static_cast<Others *>(object) : found), ...);
    return found;
}

// Asks an object, which may be null, for another of its interfaces.
template <class Interface> Interface *query(interface_i *object)
{
    return object ? static_cast<Interface *>(object->query_interface(Interface::iid)) : nullptr;
}
