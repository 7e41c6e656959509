/*
 * Turns the attributes that an object dumps into one RTF text, with a paragraph for each, and
 * shows it in the control.
 */
#include "DebugCommands/Dump/DumpDocRichEditCtrl.h"

#include "DebugCommands/Dump/DumpText.h"
#include "MFC/DC.h"

bool QVxDumpDocRichEditCtrl::ShowObject(const IDumpObj* object)
{
    if (!object)
        return false;
    TQuDumpAttrs attributes;
    object->Dump_Attributes(attributes);

    CClientDC dc(this);
    // The converter asks for text widths, so the control's own font must stay selected until the
    // last attribute is converted.
    CFont* const before = GetFont() ? dc.SelectObject(GetFont()) : nullptr;
    const auto getWidth = [&](const std::wstring& text) { return int(dc.GetTextExtent(text).cx); };
    std::wstring text = L"{\\rtf1\\ansi\\deff0{\\colortbl\\red0\\green0\\blue0;\\red255\\green0\\blue0;"
                        L"\\red0\\green127\\blue0;\\red0\\green0\\blue255;\\red128\\green128\\blue128;}";
    // An attribute without a name becomes an empty paragraph, and its value isn't shown.
    for (const auto& [name, value] : attributes)
        text += L"{\\pard " +
                (name.empty() ? std::wstring() : ConvertDumpToRtf(L"%FN0" + name + L" = " + value, getWidth)) +
                L"\\par}";
    if (before)
        dc.SelectObject(before);
    SetRichText(text + L"}", false);
    return true;
}
