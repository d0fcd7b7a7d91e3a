#include "monitor/services/lookups.h"

#include <QStringList>

#include <algorithm>
#include <cmath>

bool is_mouse_product_type(int product_type)
{
    static constexpr std::pair<int, int> mice[] = {
        {8, 12}, {18, 19}, {25, 26}, {28, 29}, {37, 43}, {46, 48}, {51, 51}, {53, 53}, {56, 58}};
    return std::any_of(std::begin(mice), std::end(mice),
        [=](const auto &types) { return product_type >= types.first && product_type <= types.second; });
}

QString language_code(int language)
{
    static const QStringList codes = {
        "en", "tw", "zh", "ru", "de", "fr", "en", "es", "da", "fi", "it", "jp", "ko", "pl", "sv", "th", "vi"};
    return codes.value(language, "en");
}

int index_of_value(const QVector<double> &values, double value, precision compared)
{
    const auto cut = [compared](double number) { return std::trunc(number * int(compared)); };
    const auto found =
        std::find_if(values.begin(), values.end(), [&](double other) { return cut(other) == cut(value); });
    return found == values.end() ? -1 : int(found - values.begin());
}
