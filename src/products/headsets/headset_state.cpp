#include "products/headsets/headset_state.h"

#include "foundation/ui_text.h"

product_value headset_state::value_of(QVector<QByteArray> &records, record_number number)
{
    return {[=, &records](int profile) { return number.whole_in(records.at(profile)); },
        [=, &records](int profile, int value) { number.put(records[profile], value); }};
}

product_value headset_state::value_of(QByteArray &record, record_number number)
{
    return {[=, &record](int) { return number.whole_in(record); },
        [=, &record](int, int value) { number.put(record, value); }};
}

QVector<plain_row> headset_state::bands(const QByteArray &name, QVector<QByteArray> &records,
    record_number first, int highest, std::function<void(int profile)> on_edit)
{
    QVector<plain_row> rows;
    for (int band = 0; band < band_count; ++band) {
        product_value gain = value_of(records, first.band(band));
        gain.set = [on_edit, get = gain.get, set = gain.set](int profile, int value) {
            if (on_edit && value != get(profile))
                on_edit(profile);
            set(profile, value);
        };
        rows += slider(
            name + QByteArray::number(band + 1), gain, headset_text::band_1 + band, -highest, highest, "dB");
    }
    return rows;
}

void headset_state::add_box(int page, int title, const QVector<plain_row> &rows)
{
    m_panels.push_back({.page = page,
        .box = {.title = title,
            .icon = page == page_id::settings ? nullptr : "Sound-feedback-Icon.png",
            .rows = rows}});
}

void headset_state::add_sound_box(int page, int title, const QVector<plain_row> &rows)
{
    const plain_row note{.kind = plain_row::reading,
        .name = "missing_software",
        .text = headset_text::missing,
        .describe = [](int) { return get_ui_text(headset_text::needs_software); }};
    add_box(page, title, m_has_audio_software ? rows : QVector{note});
}
