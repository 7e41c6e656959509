// The field for an equation by which bends unfold. It knows the variables of such equations, and can show them in
// colours of their own.
#pragma once

#include "Control/ValueEntry/RealEditCtrlEx.h"
#include "ZuKy/CustomEquation.h"

#include <map>

class QVxCustomEquationRealEditCtrl : public QVxRealEditCtrlEx
{
    DECLARE_DYNAMIC(QVxCustomEquationRealEditCtrl)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCustomEquationRealEditCtrl(const KYxUnitComplex& expectedUnit) : QVxRealEditCtrlEx(expectedUnit) {}

    void SetCharColor(wchar_t character, COLORREF color);
    // What was typed, with units where they were left out. False: it is no equation for the expected unit.
    bool GetEquation(std::wstring& equation) const;

protected:
    void Initialize() override;
    bool OnChange() override;
    virtual void UpdateContextMenu(CMenu* menu); // greys what can't be done now

private:
    void OnPaint();
    void OnContextMenu(CWnd* window, CPoint screen);
    void OnCopy() { Copy(); }
    void OnCopyAll();
    void OnPaste() { Paste(); }
    LRESULT OnFocusLeft(WPARAM, LPARAM) { return 1; } // a wrong equation may wait: the dialog doesn't take it

    std::map<wchar_t, COLORREF> m_colors;
    std::optional<ZUxCustomEquationVariables> m_variables; // while there is a window
};
