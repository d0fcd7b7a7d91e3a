#include "lighting/controller/frame_outlet.h"

#include "persistence/post_event.h"
#include "persistence/stream.h"

frame_outlet::frame_outlet(orva_device_i &device)
    : m_owner(device.frame_event_type() > 0 ? device.owner() : nullptr)
    , m_event_type(device.frame_event_type())
{
}

frame_outlet::~frame_outlet()
{
    if (m_owner)
        QCoreApplication::removePostedEvents(m_owner, m_event_type);
}

void frame_outlet::send(const QMap<int, zone_grid> &frame) const
{
    if (m_owner)
        post_custom_event(m_owner, m_event_type, write_all(frame));
}

bool is_configuration_program()
{
    return QCoreApplication::applicationName().toLower() == "vexlor_plexa";
}
