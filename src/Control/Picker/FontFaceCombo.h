// A box of the installed font faces. Small pictures mark scalable ones and those of printers.
#pragma once

#include "MFC/GdiObject.h"
#include "ZOUI/Controls/ComboBox.h"

#include <list>

class QVxFontFaceCombo : public ZOxComboBox
{
public:
    explicit QVxFontFaceCombo(int fontTypes = 0); // TRUETYPE_FONTTYPE, …; 0: all

    void FillFontFaceList(const CString& selected);
    // False when the face isn't there; `fallsBack` then selects that of the application.
    bool SelectFontFace(const CString& face, bool fallsBack);
    const LOGFONTW& GetItemLogFont(int index) const; // −1: of what is chosen

    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT*) override {}
    void DeleteItem(DELETEITEMSTRUCT* deleted) override;

private:
    struct Entry
    {
        DWORD type;
        LOGFONTW font;
    };

    void AddFont(const LOGFONTW& font, DWORD type);

    CBitmap m_scalable, m_printer;
    std::list<Entry> m_entries; // those of the box refer to them
    DWORD m_types;
};
