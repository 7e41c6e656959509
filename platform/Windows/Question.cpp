// Questions to the user and the answers that were given beforehand.
#include "Windows/Question.h"

#include "Windows/MessageQueue.h"
#include "Windows/Text/Format.h"

#include <deque>

namespace {

struct Questions
{
    std::deque<std::wstring> answers;
    std::vector<Question> asked;
    std::shared_ptr<ModalTurn> turn = std::make_shared<ModalTurn>(); // it may be replaced while it runs
};

Questions& All()
{
    static Questions questions;
    return questions;
}

} // namespace

UnansweredQuestion::UnansweredQuestion(std::wstring_view what)
    : std::runtime_error("nobody answered \"" + ToUtf8(what) + "\"")
{
}

std::optional<std::wstring> TakeAnswer(Question question)
{
    Questions& all = All();
    if (all.answers.empty())
        return std::nullopt;
    const std::wstring answer = all.answers.front();
    all.answers.pop_front();
    const bool isOffered = question.choices.empty() ||
                           std::ranges::find(question.choices, answer) != question.choices.end() ||
                           (question.kind != QuestionKind::MessageBox && answer == L"Cancel");
    if (!isOffered)
        throw std::runtime_error("\"" + ToUtf8(question.text) + "\" has no answer \"" + ToUtf8(answer) + "\"");
    question.answer = answer;
    NoteQuestion(std::move(question));
    return answer;
}

void NoteQuestion(Question question)
{
    All().asked.push_back(std::move(question));
}

void GiveAnswer(std::wstring_view answer)
{
    All().answers.emplace_back(answer);
}

bool HasAnswers()
{
    return !All().answers.empty();
}

std::vector<Question> TakeQuestions()
{
    return std::exchange(All().asked, {});
}

void ResetQuestions()
{
    All() = {};
}

ModalTurn SetModalTurn(ModalTurn turn)
{
    return *std::exchange(All().turn, std::make_shared<ModalTurn>(std::move(turn)));
}

bool GiveModalTurn(HWND window)
{
    const std::shared_ptr<ModalTurn> turn = All().turn;
    return *turn && (*turn)(window);
}

BOOL MessageBeep(UINT)
{
    return TRUE;
}
