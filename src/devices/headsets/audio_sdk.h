#pragma once

#include "contracts/audio_sdk.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"

#include <memory>
#include <mutex>

// The audio SDK, as one headset addresses it. Copies go along into jobs; calls take turns.
class audio_sdk
{
public:
    audio_sdk() = default;
    explicit audio_sdk(int product_type); // the first headset that has the module loads it for all

    explicit operator bool() const { return bool(m_sdk); }

    template <class Use> auto with(Use use) const
    {
        const std::lock_guard turn(s_mutex);
        return use(*m_sdk);
    }

    template <class Call, class... Arguments> auto operator()(Call call, Arguments... arguments) const
    {
        return with([&](vexlor_xear_i &sdk) { return (sdk.*call)(maker_vendor_id, m_pid, arguments...); });
    }

private:
    static inline std::recursive_mutex s_mutex;
    std::shared_ptr<vexlor_xear_i> m_sdk;
    int m_pid = 0;
};

inline const char16_t *wide(const QString &text)
{
    return reinterpret_cast<const char16_t *>(text.utf16());
}
