// Message boxes: a text, a picture and the buttons to answer it with.
#include "Windows/Question.h"

#include "Windows/Window.h"

namespace {

struct Choice
{
    int id;
    const wchar_t* name;
};

std::vector<Choice> GetChoices(UINT type)
{
    switch (type & MB_TYPEMASK) {
    case MB_OKCANCEL:
        return {{IDOK, L"OK"}, {IDCANCEL, L"Cancel"}};
    case MB_ABORTRETRYIGNORE:
        return {{IDABORT, L"Abort"}, {IDRETRY, L"Retry"}, {IDIGNORE, L"Ignore"}};
    case MB_YESNOCANCEL:
        return {{IDYES, L"Yes"}, {IDNO, L"No"}, {IDCANCEL, L"Cancel"}};
    case MB_YESNO:
        return {{IDYES, L"Yes"}, {IDNO, L"No"}};
    case MB_RETRYCANCEL:
        return {{IDRETRY, L"Retry"}, {IDCANCEL, L"Cancel"}};
    default:
        return {{IDOK, L"OK"}};
    }
}

} // namespace

int MessageBox(HWND owner, std::wstring_view text, std::wstring_view caption, UINT type)
{
    const std::vector<Choice> choices = GetChoices(type);
    Question question{QuestionKind::MessageBox, std::wstring(caption), std::wstring(text), {}, {}};
    for (const Choice& choice : choices)
        question.choices.emplace_back(choice.name);

    std::optional<std::wstring> answer = TakeAnswer(question);
    if (!answer)
        RunModalLoop(owner, [&] { return (answer = TakeAnswer(question)).has_value(); });
    return std::ranges::find_if(choices, [&](const Choice& choice) { return choice.name == *answer; })->id;
}
