#pragma once

#include <QString>
#include <QVector>

// The keys that a keyboard has where it is sold. A layout file lists them for every region:
//
//     <REGION value="1" key_count="2"> <KEY index="5"/> <KEY index="6"/> </REGION>
class region_keys
{
public:
    explicit region_keys(int region)
        : m_region(region)
    {
    }

    void load_region_keys(const QString &layout_file); // one that cannot be opened changes nothing
    bool is_known() const { return !m_keys.isEmpty(); }
    bool has_region_key(int index) const { return m_keys.contains(index); }

private:
    int m_region;
    QVector<int> m_keys;
};
