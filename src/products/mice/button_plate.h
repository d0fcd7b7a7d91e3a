#pragma once

#include "keys/key_layout.h"
#include "products/base/product_state.h"

// The Brel has a plate of side buttons that can be changed. Its record tells which positions are taken.
namespace button_plate
{
constexpr int profile_at = 2;
constexpr int name_at = 3;
constexpr int name_size = 22;
constexpr int id_at = 25; // under which the library knows it
constexpr int positions_at = 27; // a bit for each; the byte behind them tells which are pairs

enum kind { no_button = -1, single_button = 1, double_button = 2 };
kind kind_of_entry(const QByteArray &plate, int entry); // in the block of the buttons

void fit_layout(key_layout &mouse, const QByteArray &plate); // the halves of a double button touch

// Those that the user can choose from, and the one that each profile has.
class library final : public product_ability
{
public:
    library(const QVector<QByteArray> &plates, QVector<QByteArray> &of_profiles)
        : m_plates(plates)
        , m_of_profiles(of_profiles)
    {
    }

    int count() const { return m_plates.size(); }
    QString name(int plate) const; // may be empty
    int count_buttons(int plate) const;

    int chosen(int profile) const; // -1: none of them
    void choose(int profile, int plate);

private:
    const QVector<QByteArray> &m_plates;
    QVector<QByteArray> &m_of_profiles;
};
} // namespace button_plate
