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
        rows.last().kind = plain_row::band;
    }
    return rows;
}

static const char *icon_of(int page, int title)
{
    switch (title) {
    case headset_text::equalizer:
    case headset_text::game_equalizer:
    case headset_text::chat_equalizer:
    case headset_text::mic_equalizer:
        return "Equalizer_Icon.png";
    case headset_text::surround:
    case headset_text::keen_ear:
    case headset_text::sidetone:
        return "Headset_Icon.png";
    case headset_text::mix:
    case headset_text::clarity:
    case headset_text::magic_voice:
        return "Chat_Icon.png";
    case headset_text::lighting:
        return "LED-feedback-Icon.png";
    case headset_text::dial:
        return "Dial_Icon.png";
    }
    return page == page_id::microphone ? "Microphone_Icon.png" : "Sound-feedback-Icon.png";
}

void headset_state::add_box(int page, int title, const QVector<plain_row> &rows)
{
    add_panel({.page = page, .box = {.title = title, .icon = icon_of(page, title), .rows = rows}});
}

void headset_state::add_recorder()
{
    add_panel({component::microphone_recorder, page_id::microphone,
        {.title = headset_text::record_test, .icon = "Record_Icon.png"}});
}

QVector<plain_row> headset_state::at_once(QVector<plain_row> rows) const
{
    for (plain_row &row : rows)
        row.live_command = m_live_command;
    return rows;
}

void headset_state::add_sound_box(int page, int title, const QVector<plain_row> &rows)
{
    const plain_row note{.kind = plain_row::note,
        .name = "missing_software",
        .text = headset_text::missing,
        .describe = [](int) { return get_ui_text(headset_text::needs_software); }};
    add_box(page, title, m_has_audio_software ? at_once(rows) : QVector{note});
}
