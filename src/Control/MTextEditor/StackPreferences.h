// Asks how fractions are to be stacked while they are typed.
#pragma once

#include "Control/MTextEditor/DontShowDialog.h"

class CStackPreferences : public CDontShowDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit CStackPreferences(CWnd* parent = nullptr);

    // In the middle of a text: what the user types on is kept from the question, until he turns to that.
    std::wstring AskWhileTyping();

    // Once it has run, also when the user didn't want to see it. The application may prescribe the first two.
    bool UseAutoStack() const;
    bool UseConvertStackToArch() const; // diagonal instead of horizontal
    bool TrimLeadingStackBlank() const { return m_trimsBlank; }

    void DoDataExchange(CDataExchange* exchange) override;
    BOOL PreTranslateMessage(MSG* message) override;

private:
    void OnAutoStackClicked();

    int m_autoStacks = FALSE;
    int m_makesDiagonal = FALSE;
    int m_trimsBlank = FALSE;
    bool m_isTypingOn = false;
    std::wstring m_typedOn;
};
