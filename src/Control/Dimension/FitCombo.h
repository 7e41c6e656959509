// The box in which the class of a fit is chosen or typed: "H7" of holes, or "h7" of shafts. Its last entry is none.
#pragma once

#include "MFC/ComboBox.h"

class QVxFitCombo : public CComboBox
{
public:
    explicit QVxFitCombo(bool isOfHoles) : m_isOfHoles(isOfHoles) {}

    void Fill(double size);                // with what the standard has for it; 0: no classes
    void Select(const std::wstring& name); // empty: none. A class that the box doesn't have is shown all the same
    bool SelectTyped();                    // once the text is a class. The user may go on from H1 to H10

    bool HasChoice() const { return Find(GetTyped()) != CB_ERR; } // also none; otherwise somebody has typed it
    std::wstring GetClass() const;                                // empty: none
    CString GetTyped() const;                                     // blanks around it don't count

private:
    int Find(const CString& name) const;

    const bool m_isOfHoles;
};
