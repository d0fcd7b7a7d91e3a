#include "foundation/listener.h"

void attach_listener_to(interface_i *host, interface_i *object)
{
    auto *manager = query<listener_mgr_i>(host);
    auto *listener = query<listener_i>(object);
    if (manager && listener)
        manager->attach_listener(listener);
}

void detach_listener_from(interface_i *host, interface_i *object)
{
    auto *manager = query<listener_mgr_i>(host);
    auto *listener = query<listener_i>(object);
    if (manager && listener)
        manager->detach_listener(listener);
}
