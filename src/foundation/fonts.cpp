#include "foundation/fonts.h"

#include "foundation/language.h"

#include <QRegularExpression>

struct font_binding {
    const char *wanted;
    const char *installed;
};

static constexpr font_binding bindings[] = {
    {"Eurostile", "Inter"},
    {"EurostileMed", "Inter"},
    {"EurostileTMed", "Inter"},
    {"EurostileHea", "Inter Medium"},
    {"EurostileBla", "Inter Semi Bold"},
    {"EurostileConHea", "Inter Display Semi Bold"},
    {"EurostileExtBla", "Inter Black"},
    {"Eurostile LT CE", "Inter"},
    {"BRISVANE SW", "Inter Display"},
    {"Arial", "Inter"},
    {"VEK Driver ZongYiEurostile W7", "Noto Sans CJK SC"},
};

// The Latin fonts lack Japanese, and the system may well choose a Chinese font, which draws many characters
// in another form.
static constexpr const char *japanese = "Noto Sans CJK JP";

void bind_fonts()
{
    for (const font_binding &binding : bindings)
        QFont::insertSubstitutions(binding.wanted, {binding.installed, japanese});
}

font_role font_role::parse(const QString &text)
{
    static const QRegularExpression form("^(.+?) (\\d+)(?: \\+(\\d+))?((?: \\w+)*)$");
    const QRegularExpressionMatch match = form.match(text);
    const QStringList words = match.captured(4).split(' ');
    return {
        .family = match.captured(1),
        .pixel_size = match.captured(2).toInt(),
        .letter_spacing = match.captured(3).toInt(),
        .bold = words.contains("bold"),
        .style = words.contains("italic") ? QFont::StyleItalic : QFont::StyleNormal,
        .scaled = words.contains("scaled"),
    };
}

static font_role adapt(font_role role, int language)
{
    if (language::is_chinese(language)) {
        role.family = language == language::traditional_chinese ? "WenQuanYi Micro Hei"
                                                                : "VEK Driver ZongYiEurostile W7";
        if (role.scaled)
            return {.family = role.family, .pixel_size = role.pixel_size};
        return role;
    }
    if (language == language::vietnamese && role.family == "BRISVANE SW")
        role.family = "Eurostile"; // the other runs the marks of Vietnamese letters together
    static const QList<int> short_languages = {
        language::english, language::danish, language::finnish, language::korean, language::thai};
    if (role.scaled && !short_languages.contains(language))
        role.pixel_size -= 2;
    return role;
}

QFont get_font(const font_role &wanted, int language)
{
    const font_role role = adapt(wanted, language);
    QFont font;
    font.setFamily(role.family);
    font.setPixelSize(role.pixel_size);
    font.setWeight(role.bold ? QFont::Bold : QFont::Normal);
    font.setStyle(role.style);
    font.setKerning(false);
    font.setStyleStrategy(QFont::PreferAntialias);
    font.setLetterSpacing(QFont::AbsoluteSpacing, role.letter_spacing);
    return font;
}
