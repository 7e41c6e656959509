// Short texts of annotations that combine letters of one font with symbols of another. The model has them with a code
// for each change of the font, a text control in formats.
#pragma once

#include "Command/Text/RichEditCtrl.h"

class ZExTextStyle;
class ZOxSceneDoc;

class QVxFontCodes
{
public:
    // The fonts are those of the style; the document gets them if it lacks them.
    QVxFontCodes(const ZExTextStyle& style, ZOxSceneDoc& document);

    int GetTextFont() const { return m_textFont; } // their ids
    int GetSymbolFont() const { return m_symbolFont; }

    // What the user types, as long as it is no symbol.
    CHARFORMAT2W GetFormat(COLORREF color, bool isSymbol = false) const;

    // Before the control gets the message: letters that replace symbols, or follow them, are no symbols themselves.
    static void PrepareTyping(QVxRichEditCtrl& control, const MSG& message, const CHARFORMAT2W& letters);

    void Load(QVxRichEditCtrl& control, const std::wstring& text, COLORREF color) const; // in place of all
    std::wstring Read(QVxRichEditCtrl& control) const;
    void Insert(QVxRichEditCtrl& control, const std::wstring& text, COLORREF color, bool isSymbol) const;

private:
    static constexpr int kHeight = 200; // twips, whatever the fonts have

    const ZOxSceneDoc& m_document;
    const std::wstring m_face;
    DWORD m_effects;
    DWORD m_symbolEffects;
    int m_textFont, m_symbolFont;
};
