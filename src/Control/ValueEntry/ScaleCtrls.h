// The scale of a drawing view, "1:2", in an edit or in a box. What is no scale is red.
#pragma once

#include "Control/ValueEntry/CommittingCtrl.h"
#include "MFC/Edit.h"
#include "ZOUI/Controls/ComboBox.h"

// The list of a box in which only a whole text is found: "1:1" isn't "1:10".
class QVxExactList : public CWnd
{
public:
    ~QVxExactList() override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
};

class QVxScaleEditCtrl : public CEdit, public QVxCommittingCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    QVxScaleEditCtrl() : QVxCommittingCtrl(static_cast<CWnd&>(*this)) {}

    bool Attach(UINT id, CWnd* parent); // takes the place of the dialog's item

    // False, with nothing changed, when the text is no scale.
    bool SetScaleValue(const CString& text);
    bool GetScaleValue(CString& text) const;

    bool IsValid(bool showError) override;
    bool OnEndEditHandler(bool commit) override;

    BOOL PreTranslateMessage(MSG* message) override;

private:
    bool IsEdited() const override;
    void ShowValidity(bool isValid);
    BOOL OnChange();
    BOOL OnKillFocus();
    HBRUSH CtlColor(CDC* dc, UINT type);

    CString m_committedText;
    bool m_isValid = false;
};

// Has the scales that were used last above those of the dialog, which also hears of a scale while it is typed.
class QVxScaleComboCtrl : public ZOxComboBox, public QVxCommittingCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    QVxScaleComboCtrl();

    bool Attach(UINT id, CWnd* parent);
    void FillScaleList(const std::vector<std::wstring>& standardScales);

    // Whether the list had it. A text that is no scale changes nothing.
    bool SetScaleValue(const CString& text, bool addToRecent);

    bool IsValid(bool showError) override;
    bool OnEndEditHandler(bool commit) override;

    BOOL PreTranslateMessage(MSG* message) override;

    // --- For other modules
    void SetNewScaleValue(const CString& text); // only shows it

private:
    bool IsEdited() const override;
    bool IsValidationSkipped() override;
    void ShowValidity(bool isValid);
    void SelectText() { SetEditSel(0, -1); }
    void TellScale();

    BOOL OnEditChange();
    BOOL OnKillFocus();
    BOOL OnCloseUp();
    void LeaveSeparator();
    BOOL OnSelChange();
    BOOL OnSelEndOk();
    void OnTimer(uintptr_t id);
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);

    QVxExactList m_list;
    CString m_committedText;
    bool m_isValid = false;
    const int m_delay; // in milliseconds, from the last key until the dialog hears
};
