// The line below the view in which a person types steps of scenarios and text commands.
#pragma once

#include "MFC/Dialog.h"
#include "MFC/Edit.h"

class Application;
class Scenario;

class CommandLine : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    CommandLine(Scenario& scenario, Application& application) : m_scenario(scenario), m_application(application) {}

    bool IsOpen() const;
    void Open(); // it has the keyboard then
    void Close();

    // Puts a step into the line, which opens, and tells what it means. The part between two bars is selected, to be
    // changed; without a second one it ends with the line. `isByEye`: it draws where the user has clicked.
    void Propose(const std::wstring& step, const std::wstring& meaning, bool isByEye);

    const std::wstring& GetAnswers() const { return m_answers; } // with the lines that were typed
    std::wstring GetLine() const;

private:
    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;
    void OnOK() override; // Enter
    void OnSize(UINT type, int width, int height);
    int OnMouseActivate(CWnd* desktop, UINT hitTest, UINT message);

    std::wstring AnswerWithErrors(const std::wstring& line);
    std::wstring Answer(const std::wstring& line);
    bool IsByEye(const std::wstring& line) const;
    void Tell(const std::wstring& text);
    void Recall(int step);
    void SetLine(std::wstring_view text);
    void TakeKeyboard();
    void ReturnKeyboard(); // to where the user was, or to the view

    Scenario& m_scenario;
    Application& m_application;
    CEdit m_answerBox, m_line;
    std::wstring m_answers;
    std::vector<std::wstring> m_lines; // that were typed
    size_t m_recalled = 0;             // the one that is in the line; their number: none
    std::wstring m_draft;              // that was in it before
    std::wstring m_proposed;           // that nobody has typed
    bool m_isByEye = false;            // it draws where the user has clicked
    HWND m_focusBefore = nullptr;
    bool m_isEscDown = false;
};
