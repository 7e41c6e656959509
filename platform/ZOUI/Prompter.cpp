#include "ZOUI/Prompter.h"

#include "JAx/Util.h"
#include "MFC/Wnd.h"

int ZOxPrompter::PromptEx(std::wstring_view key, CWnd* parent, std::wstring_view first, std::wstring_view second,
                          std::wstring_view third)
{
    struct Buttons
    {
        std::wstring_view tag;
        UINT type;
        int unasked; // the answer when nobody can be asked: what changes nothing
    };
    static constexpr Buttons kQuestions[] = {
        {L"[YESNO]", MB_YESNO | MB_ICONQUESTION, IDNO},
        {L"[YESNOCANCEL]", MB_YESNOCANCEL | MB_ICONQUESTION, IDCANCEL},
        {L"[OKCANCEL]", MB_OKCANCEL | MB_ICONQUESTION, IDCANCEL},
    };

    const std::wstring inserts[] = {std::wstring(first), std::wstring(second), std::wstring(third)};
    const std::wstring text = JAx::LoadNamedMessage(key, inserts);
    Buttons buttons{{}, MB_OK | MB_ICONINFORMATION, IDOK};
    for (const Buttons& question : kQuestions)
        if (text.starts_with(question.tag))
            buttons = question;
    if (!JAxUtil::IsPromptingEnabled())
        return buttons.unasked;
    const size_t start = text.find_first_not_of(L' ', buttons.tag.size());
    return JAx::SafeMessageBox(std::wstring_view(text).substr(std::min(start, text.size())), {}, buttons.type,
                               parent ? parent->m_hWnd : nullptr);
}
