// What a cell of a grid shows, how it looks and how it is edited.
#pragma once

#include "MFC/Object.h"
#include "Windows/Drawing/Gdi.h"

#include <optional>
#include <string>

class CGXFont : public CObject
{
    DECLARE_DYNCREATE(CGXFont)

public:
    CGXFont() = default; // that of the grid's window
    explicit CGXFont(const LOGFONTW& font) : m_font(font) {}

    const LOGFONTW& GetLogFont() const { return m_font; }
    void SetFaceName(std::wstring_view name) { ::SetFaceName(m_font, name); }
    void SetSize(int points);

private:
    LOGFONTW m_font;
};

enum GXModifyType : int
{
    GX_MERGE = 1,   // what the new style doesn't say stays
    GX_REPLACE = 2, // only the new style counts
};

class CGXStyle : public CObject
{
    DECLARE_DYNCREATE(CGXStyle)

public:
    enum EControl : UINT
    {
        Edit = 52512,
        DropDown = 52528, // one of the choices
    };

    std::optional<std::wstring> value;
    std::optional<UINT> control;         // an EControl; Edit unless said otherwise
    std::optional<std::wstring> choices; // separated by line feeds
    std::optional<bool> isEnabled;       // the user may edit it
    std::optional<COLORREF> interior;
    std::optional<COLORREF> textColor;
    std::optional<CGXFont> font;

    void SetValue(std::wstring_view text) { value = text; }
    void SetChoiceList(std::wstring_view texts) { choices = texts; }

    void Change(const CGXStyle& other, GXModifyType type);
};
