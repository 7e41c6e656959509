// An edit of a page of styles whose text is checked when the user leaves it, as those of values are. Esc brings back
// what was there.
#pragma once

#include "Control/ValueEntry/CommittingCtrl.h"
#include "MFC/Edit.h"

class QVxCheckedEdit : public CEdit, public QVxCommittingCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    QVxCheckedEdit() : QVxCommittingCtrl(static_cast<CWnd&>(*this)) {}

    CString GetText() const;
    void ShowText(const CString& text); // that is right

    virtual CString FindFault() const = 0; // in the text; empty: it can be taken
    bool IsValid(bool showErrors) override;
    bool OnEndEditHandler(bool commit) override;

    BOOL PreTranslateMessage(MSG* message) override;

private:
    bool IsEdited() const override { return GetText() != m_accepted; }
    BOOL OnKillFocus();

    CString m_accepted;
};
