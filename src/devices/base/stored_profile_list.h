#pragma once

#include "foundation/component_registry.h"
#include "persistence/settings.h"
#include "products/base/stored_profile.h"

// The profiles that the user keeps for a device beside the five in use. They travel behind its state: their
// number, then one after the other. One that cannot be read is passed over.
class stored_profile_list
{
public:
    explicit stored_profile_list(int product_type)
        : m_product_type(product_type)
    {
    }

    QByteArray write() const;
    bool read(record_reader &in); // all of them; nothing changes when the stream has ended
    void load(const settings_file &file);
    void save(settings_file &file) const { file.write("StoredProfiles", write()); }

private:
    const int m_product_type;
    std::vector<component_ptr<profile_i>> m_profiles;
};
