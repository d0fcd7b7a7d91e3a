#include "profile_view/delete_question.h"

#include "foundation/ui_text.h"

bool delete_question::ask(const QString &profile_name)
{
    constexpr int text_delete = 731, text_really = 733;
    request_fm_c question;
    m_open = &question;
    return question.request(get_ui_text(text_delete), {}, {}, profile_name, get_ui_text(text_really), false)
        == 1;
}

void delete_question::cancel()
{
    if (m_open)
        m_open->close_request();
}
