// A stacked fraction in a text: "1/2" with a line between the parts, "1#2" with a slanted one, "+0.1^-0.1" without.
#pragma once

#include "QOBSrv/RichEditSpecialChar.h"
#include "Windows/Text/TextObject.h"

struct LOGFONTW;

class QOBxStackObject : public TextObject, public IQojRichEditSpecialChar
{
public:
    // --- In the text
    SIZE GetSize() const override;
    int GetDescent() const override;
    void Draw(HDC dc, const RECT& place, bool isSelected) override;
    JAxGUID GetClassId() const override { return kStackObjectClass; }
    std::string Save() const override;
    bool Load(std::string_view data) override;

    // --- To the editor
    void SetText(const std::wstring& text) override { m_text = text; }
    std::wstring GetText() const override { return m_text; }
    void SetHeight(int twips) override { m_height = twips; }
    int GetHeight() const override { return m_height; }
    void SetColor(COLORREF color) override { m_color = color; }
    COLORREF GetColor() const override { return m_color; }
    void SetFont(const SpecialCharFont& font) override { m_font = font; }
    SpecialCharFont GetFont() const override { return m_font; }
    void SetAlignment(int alignment) override { m_alignment = alignment; }
    void Refresh() override;

private:
    void Draw(HDC dc, const RECT& place, COLORREF color) const;

    struct Layout;
    Layout MakeLayout() const;
    LOGFONTW MakeFont() const; // of the parts

    std::wstring m_text;
    SpecialCharFont m_font;
    int m_height = 240; // of the text around it, in twips
    COLORREF m_color = kColorOfText;
    int m_alignment = 1; // the editor's matter, so it isn't saved
};
