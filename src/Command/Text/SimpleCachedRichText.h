// A short line of text in one face and colour, with symbols of geometric tolerances among its letters. Presets and
// callers exchange it as plain text, in which "%t" stands before each symbol and "%%" for a percent sign.
#pragma once

#include "Command/Text/RichEditCtrl.h"
#include "Pravik/PresetEdit.h"

class QVxSimpleCachedRichText : public QVxRichEditCtrl, public JEVxEditableInterface
{
public:
    void GetTokenizedUTFString(CString& text) const;
    void SetTokenizedUTFString(const CString& text); // rich text replaces the selection only
    bool GetText(CString& text) const override;
    bool SetText(const CString& text) override;

    void GetUTFString(CString& text) const { text = GetTextUC(); } // as it is seen
    void SetUTFString(const CString& text);

    void SetTextColor(COLORREF color) { m_color = color; }
    void SetTextFont(const CString& face) { m_face = face; }

    static bool IsStringRtf(const CString& text);

    // --- For other modules
    COLORREF GetTextColor() const { return m_color; } // of what is set from now on, like the face
    const CString& GetTextFont() const { return m_face; }

private:
    COLORREF m_color = 0;
    CString m_face = L"Tahoma";
};
