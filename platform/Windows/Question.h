// Questions to the user: message boxes, file prompts, menus and dialogs. Somebody outside answers them, beforehand or
// while they wait.
#pragma once

#include "Windows/Styles.h"

#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

enum class QuestionKind
{
    MessageBox, // answered by the name of a button: "Yes"
    File,       // by a path; "Cancel"
    Folder,     // the same
    Color,      // by "#" and six hexadecimal digits for red, green and blue; "Automatic"; "Cancel"
    Menu,       // by the text of an entry, without mnemonic; "Cancel"
};

struct Question
{
    QuestionKind kind = QuestionKind::MessageBox;
    std::wstring caption;
    std::wstring text;
    std::vector<std::wstring> choices; // the buttons or entries; empty when any text will do
    std::wstring answer;
};

// Nobody answered a modal window. What the window stood in is left through this error.
class UnansweredQuestion : public std::runtime_error
{
public:
    explicit UnansweredQuestion(std::wstring_view what);
};

// --- For whoever asks ----------------------------------------------------------------------------------------------

// Takes the next answer that was given beforehand. Throws when the question doesn't offer it.
std::optional<std::wstring> TakeAnswer(Question question);
void NoteQuestion(Question question); // it was answered in its window

// --- For whoever answers -------------------------------------------------------------------------------------------

void GiveAnswer(std::wstring_view answer); // to the next question
bool HasAnswers();
std::vector<Question> TakeQuestions(); // those asked since the last call, with their answers
void ResetQuestions();                 // neither questions nor answers

// Gets a turn whenever a modal window waits and everything is quiet: it may use mouse and keyboard, or give an answer.
// False: it has nothing to do.
using ModalTurn = std::function<bool(HWND window)>;
ModalTurn SetModalTurn(ModalTurn turn); // the one before

// --- Message boxes -------------------------------------------------------------------------------------------------

enum : UINT
{
    MB_OK = 0x0,
    MB_OKCANCEL = 0x1,
    MB_ABORTRETRYIGNORE = 0x2,
    MB_YESNOCANCEL = 0x3,
    MB_YESNO = 0x4,
    MB_RETRYCANCEL = 0x5,
    MB_TYPEMASK = 0xF,
    MB_ICONHAND = 0x10,
    MB_ICONERROR = 0x10,
    MB_ICONSTOP = 0x10,
    MB_ICONQUESTION = 0x20,
    MB_ICONEXCLAMATION = 0x30,
    MB_ICONWARNING = 0x30,
    MB_ICONASTERISK = 0x40,
    MB_ICONINFORMATION = 0x40,
    MB_ICONMASK = 0xF0,
    MB_DEFBUTTON2 = 0x100,
    MB_DEFBUTTON3 = 0x200,
    MB_DEFMASK = 0xF00,
    MB_TASKMODAL = 0x2000,
    MB_HELP = 0x4000, // a button Help, which ends the box like the others
    MB_SETFOREGROUND = 0x10000,
    MB_TOPMOST = 0x40000,
};
int MessageBox(HWND owner, std::wstring_view text, std::wstring_view caption, UINT type); // IDOK, IDYES, ...

BOOL MessageBeep(UINT type); // silent
