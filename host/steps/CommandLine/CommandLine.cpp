/*
 * Docks a dialog with a line to type in and a box of answers above it, and runs what is typed as a
 * step of the scenario or as a text command. Enter leads through AnswerWithErrors and Answer to
 * the scenario, and Tell appends the reply to the text that the box shows. Typed lines are kept
 * for the arrow keys; a step put in by Propose is remembered too, so that Esc can take it back and
 * Answer can compare its places. Open has to create the windows before the line can be filled.
 */
#include "steps/CommandLine/CommandLine.h"

#include "Application.h"
#include "JAx/Message.h"
#include "JAx/PostedErrors.h"
#include "JAx/Util.h"
#include "JAxShared/TextCommand.h"
#include "KU/SelectionSet.h"
#include "MFC/FrameWnd.h"
#include "Scenario.h"
#include "VO/SceneView.h"
#include "WJ/Util.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/DockableWindowManager.h"
#include "ZOUI/Frame/MainFrame.h"
#include "steps/CommandLine/Resources.h"
#include "steps/CommandLine/Workplace.h"

#include <fstream>

namespace {
// Open adds the pane under this name and FindPane looks it up by the same one, so both have to use
// the constant.
constexpr wchar_t kPane[] = L"command line";

QojDockablePane* FindPane()
{
    return ZOxDockableWindowManager::GetDockableWindowByInternalName(kPane);
}

const ZOxCommand* FindRunningCommand(const Application& application) // other than the default one
{
    const ZOxSceneDoc* document = application.GetActiveDocument();
    return document && document->UI()->IsCommandContext() ? document->UI()->GetActiveCommand() : nullptr;
}

// For developers text commands too.
std::wstring ListSteps(const Scenario& scenario)
{
    std::string names;
    for (const std::string& name : scenario.GetTypedSteps())
        names += (names.empty() ? "" : ", ") + name;
    return (WJxUtil::AllowTestToolbar() ? L"Text commands:\n" + JAxTextCommand::Run(L"help") : L"") + L"Steps: " +
           FromUtf8(names) + L"\nhelp and a name tells what one does.";
}

// What the page about scenarios says of the steps that begin with that name.
std::wstring DescribeStep(const std::string& name)
{
    // Rows that have the name in their first column win; rows that mention it elsewhere are told
    // only when there are none of those.
    std::string ofTheirOwn, amongOthers;
    std::ifstream page(ToPath(JAxUtil::GetCompatibilitySupportPathName()) / "Steps.md");
    for (std::string row; std::getline(page, row);) {
        // The backquote in front and the blank or backquote behind keep longer names out: "weld"
        // finds `weld` and `weld fillet A`, but not `edit weld`.
        const auto names = [&](const std::string& text) {
            return text.find("`" + name + " ") != text.npos || text.find("`" + name + "`") != text.npos;
        };
        const size_t middle = row.find(" | ");
        if (!row.starts_with("| `") || !names(row))
            continue;
        // Cuts the two cells out of a table row: "| `a` | b |" has its middle at 5 and 11
        // characters, so it gives "`a`" and one character from 8 on, and ends as "a: b".
        std::string line = row.substr(2, middle - 2) + ": " + row.substr(middle + 3, row.size() - middle - 5);
        std::erase_if(line, [](char each) { return each == '`' || each == '\\'; });
        (names(row.substr(0, middle)) ? ofTheirOwn : amongOthers) += line + "\n";
    }
    return FromUtf8(ofTheirOwn.empty() ? amongOthers : ofTheirOwn);
}
} // namespace

BEGIN_MESSAGE_MAP(CommandLine, CDialog)
ON_WM_SIZE()
ON_WM_MOUSEACTIVATE()
END_MESSAGE_MAP()

// --- The pane --------------------------------------------------------------------------------------------------------

bool CommandLine::IsOpen() const
{
    const QojDockablePane* pane = m_hWnd ? FindPane() : nullptr;
    return pane && pane->IsActiveTab();
}

void CommandLine::Open()
{
    // Pane and dialog are looked for separately, so a second call makes neither again but shows
    // the pane and takes the keyboard.
    QojDockablePane* pane = FindPane();
    if (!pane) {
        pane = ZOxDockableWindowManager::AddDockableWindow(kPane, JAxUtil::LoadJAxMessage(MSG_COMMAND_LINE));
        pane->SetDockingState(QojDockablePane::Bottom);
    }
    if (!m_hWnd) {
        Create(IDD_COMMAND_LINE, pane);
        // The dialog has the size of its template here, before it becomes a child of the pane, so
        // the pane gets the height that the template asks for.
        CRect inside;
        GetWindowRect(inside);
        pane->SetHeight(QojDockablePane::kCaptionHeight + inside.Height());
        pane->AddChildWindow(this);
    }
    pane->Show(true);
    TakeKeyboard();
}

void CommandLine::Close()
{
    // The pane is hidden, not destroyed: the answers and the typed lines are still there when it
    // opens again.
    if (QojDockablePane* pane = FindPane())
        pane->Show(false);
    ReturnKeyboard();
}

BOOL CommandLine::OnInitDialog()
{
    // Until this has run, m_line and m_answerBox have no window, which is why OnSize, GetLine and
    // Tell ask for the handle first.
    m_answerBox.SubclassDlgItem(IDC_ANSWERS, this);
    m_line.SubclassDlgItem(IDC_TYPED_LINE, this);
    m_line.SendMessage(EM_SETCUEBANNER, TRUE, LPARAM(JAxUtil::LoadJAxMessage(MSG_TYPE_A_STEP).c_str()));
    return CDialog::OnInitDialog();
}

// The line keeps its height, and the answers get the rest.
void CommandLine::OnSize(UINT type, int width, int height)
{
    CDialog::OnSize(type, width, height);
    if (!m_line.m_hWnd)
        return;
    CRect line;
    m_line.GetWindowRect(line);
    // A pane lower than the line leaves the answers no height instead of a negative one; 100 high
    // with a line of 22, they get 78.
    const int top = std::max(0, height - line.Height());
    m_answerBox.MoveWindow(0, 0, width, top);
    m_answerBox.ScrollCaret(); // the newest one stays in sight
    m_line.MoveWindow(0, top, width, line.Height());
}

// --- Keys ------------------------------------------------------------------------------------------------------------

int CommandLine::OnMouseActivate(CWnd* desktop, UINT hitTest, UINT message)
{
    // The line has the keyboard before the click is handled further, so a click into the answers
    // can still select text there.
    TakeKeyboard();
    return CDialog::OnMouseActivate(desktop, hitTest, message);
}

void CommandLine::TakeKeyboard()
{
    // A window of the dialog itself isn't remembered, or a click into the open pane would
    // overwrite the place to which the keyboard returns.
    if (const HWND focus = ::GetFocus(); !::IsChild(m_hWnd, focus))
        m_focusBefore = focus;
    m_line.SetFocus();
}

void CommandLine::ReturnKeyboard()
{
    // The remembered window may have been closed, hidden or disabled since, or there was none;
    // both questions say no to a handle without a window, and the view is next.
    if (::IsWindowVisible(m_focusBefore) && ::IsWindowEnabled(m_focusBefore))
        ::SetFocus(m_focusBefore);
    else if (VOxSceneView* view = m_application.GetView())
        view->SetFocus();
}

BOOL CommandLine::PreTranslateMessage(MSG* message)
{
    // The release of Esc would cancel the command that gets the keyboard with its press.
    if (message->message == WM_KEYDOWN && message->wParam == VK_ESCAPE)
        return m_isEscDown = true;
    if (message->message == WM_KEYUP && message->wParam == VK_ESCAPE && std::exchange(m_isEscDown, false)) {
        // Asked before a proposal is removed: the Esc that takes back a proposal leaves the
        // selection alone, and one in an empty line clears it. Text that the user has typed or
        // changed stays.
        const bool isForView = GetLine().empty();
        if (GetLine() == m_proposed)
            SetLine({});
        ReturnKeyboard();
        if (ZOxSceneDoc* document = m_application.GetActiveDocument();
            document && isForView && !FindRunningCommand(m_application))
            document->GetPreSelectionSet()->RemoveAll(); // as Esc does there
        return TRUE;
    }
    // Who has copied something of the answers types on.
    if (message->message == WM_CHAR && message->hwnd == m_answerBox.m_hWnd && message->wParam >= L' ') {
        // Control characters are below the blank, as Ctrl+C is 3, so copying still reaches the
        // answers.
        m_line.SetFocus();
        m_line.SendMessage(WM_CHAR, message->wParam, message->lParam);
        return TRUE;
    }
    const bool isMove = message->wParam == VK_UP || message->wParam == VK_DOWN;
    if (message->message == WM_KEYDOWN && isMove && message->hwnd == m_line.m_hWnd) {
        Recall(message->wParam == VK_UP ? -1 : 1);
        return TRUE;
    }
    return CDialog::PreTranslateMessage(message);
}

void CommandLine::Recall(int step)
{
    // One step up from 0 wraps round to the greatest size_t, so a single comparison stops at both
    // ends. With three lines, Up goes from 3 to 2, the newest, and Down from there back to 3, the
    // draft.
    const size_t wanted = m_recalled + step;
    if (wanted > m_lines.size()) // before the first one, too
        return;
    // Saved only on leaving the end of the list, or a recalled line would replace the unfinished
    // one.
    if (m_recalled == m_lines.size())
        m_draft = GetLine();
    m_recalled = wanted;
    SetLine(wanted == m_lines.size() ? m_draft : m_lines[wanted]);
}

std::wstring CommandLine::GetLine() const
{
    CString text;
    if (m_line.m_hWnd)
        m_line.GetWindowText(text);
    return text;
}

// As if it was typed: Ctrl+Z brings back what was there.
void CommandLine::SetLine(std::wstring_view text)
{
    m_line.SetSel(0, -1);
    // The view needn't end with a zero character, which ReplaceSel needs, hence the copy.
    m_line.ReplaceSel(std::wstring(text).c_str(), TRUE);
}

void CommandLine::Propose(const std::wstring& step, const std::wstring& meaning, bool isByEye)
{
    // Comes first because the edit control that is filled and selected below may not exist yet.
    Open();
    m_isByEye = isByEye;
    // In "constrain |fixed| Line1" the bars are at 10 and 16. Without them the second one is at
    // 15, so 10 to 15 selects "fixed". With no bar at all, both ends are the size and the caret
    // stands at the end.
    const size_t start = std::min(step.find(L'|'), step.size());
    const size_t end = std::min(step.find(L'|', start + 1), step.size());
    std::wstring text = step;
    std::erase(text, L'|');
    m_proposed = text;
    // Now Up brings the newest typed line and keeps the proposal as the draft.
    m_recalled = m_lines.size();
    SetLine(text);
    m_line.SetSel(int(start), int(std::min(end - (start < step.size()), text.size())));
    Tell(meaning);
}

// --- Answers ---------------------------------------------------------------------------------------------------------

void CommandLine::OnOK()
{
    // The base class isn't called, since its OnOK would end the dialog at each Enter.
    const std::wstring line = GetLine();
    if (line.find_first_not_of(L" \t") == std::wstring::npos)
        return;
    if (m_lines.empty() || m_lines.back() != line)
        m_lines.push_back(line);
    m_recalled = m_lines.size();
    SetLine({});
    m_line.EmptyUndoBuffer(); // Ctrl+Z takes back the step, not the text; Up brings that back
    Tell(L"> " + line);
    // A command that has been running already isn't taken for one that the step has started.
    const ZOxCommand* before = FindRunningCommand(m_application);
    Tell(AnswerWithErrors(line));
    // Whoever made a document or a solid types on. What the step has started or opened gets the keyboard.
    const ZOxCommand* running = FindRunningCommand(m_application);
    const bool isInView = dynamic_cast<CView*>(CWnd::FromHandlePermanent(::GetFocus()));
    if (IsOpen() && isInView && (!running || running == before))
        m_line.SetFocus();
}

// What the step doesn't say itself would stand in message boxes. Those over a dialog that it has opened still do.
std::wstring CommandLine::AnswerWithErrors(const std::wstring& line)
{
    std::vector<std::wstring> errors;
    // Declared after the list that it fills, so it goes first at the end of the method, and errors
    // that come during PumpMessages are still collected.
    const JAxPostedErrors taking([&](const std::wstring& text) {
        // A modal dialog disables the frame; refusing the text then leaves it to the usual message
        // box.
        const bool takes = m_application.GetFrame()->IsWindowEnabled();
        if (takes)
            errors.push_back(text);
        return takes;
    });
    std::wstring answer = Answer(line);
    PumpMessages();
    for (const std::wstring& error : errors)
        if (answer.find(error) == answer.npos)
            answer += (answer.empty() || answer.ends_with(L'\n') ? L"" : L"\n") + error;
    return answer;
}

// A hand has drawn it when the places are those that were proposed, also with another radius.
bool CommandLine::IsByEye(const std::wstring& line) const
{
    // The radius follows the last two blanks in a row: "circle 1 2  0.5" and "circle 1 2  3" both
    // give "circle 1 2". Other steps have to be unchanged as a whole.
    const auto getPlaces = [](const std::wstring& step) {
        return step.starts_with(L"circle ") ? step.substr(0, step.rfind(L"  ")) : step;
    };
    return m_isByEye && getPlaces(line) == getPlaces(m_proposed);
}

std::wstring CommandLine::Answer(const std::wstring& line)
{
    const JAxTextCommandParameters words(line);
    const KYxUnitSystem units = Workplace(m_application).GetUnits();
    // Steps come before text commands, so a step hides a text command of the same name.
    if (m_scenario.HasStep(ToUtf8(line))) {
        const std::string drawn = IsByEye(line) ? "by eye " : "";
        const std::wstring answer = FromUtf8(m_scenario.Answer(drawn + ToUtf8(line), units));
        return answer.starts_with(L"missing: ") ? answer + DescribeStep(ToUtf8(words.Parameter(0))) : answer;
    }
    const bool isHelp = words.Parameter(0) == L"help";
    if (isHelp && words.Parameters() == 1)
        return ListSteps(m_scenario);
    // After help the second word is the name. Help on a known text command passes the checks below
    // and is run as a text command itself, with the whole line.
    const std::wstring name = words.Parameter(isHelp ? 1 : 0);
    if (isHelp && m_scenario.HasStep(ToUtf8(name)))
        return DescribeStep(ToUtf8(name));
    if (!WJxUtil::AllowTestToolbar() || !JAxTextCommand::IsKnown(name))
        return L"There is no step or text command '" + name + L"'. help lists them.";
    return FromUtf8(m_scenario.Answer("text " + ToUtf8(line), units));
}

void CommandLine::Tell(const std::wstring& text)
{
    constexpr size_t kMost = 20000; // characters; what is older than that goes
    for (size_t start = 0; start < text.size();) {
        const size_t end = std::min(text.find(L'\n', start), text.size());
        // Takes a carriage return off the end, as the row gets "\r\n" in front when it is
        // appended. A line break at the end of the text adds no empty row.
        const size_t length = end - start - (end > start && text[end - 1] == L'\r');
        m_answers += (m_answers.empty() ? L"" : L"\r\n") + text.substr(start, length);
        start = end + 1;
    }
    // Cuts after the next line break, so the oldest row left is whole: of 20500 characters at
    // least 501 go. Without a line break there, find gives npos, which plus one is 0, and nothing
    // goes.
    if (m_answers.size() > kMost)
        m_answers.erase(0, m_answers.find(L'\n', m_answers.size() - kMost) + 1);
    if (!m_answerBox.m_hWnd)
        return; // the step has closed the line
    m_answerBox.SetWindowText(m_answers);
    m_answerBox.SetSel(int(m_answers.size()), int(m_answers.size()));
    m_answerBox.ScrollCaret();
}
