#include "DebugCommands/Dump/DumpDocRichEditCtrl.h"

#include "tqu/DumpObj.h"

namespace {
std::wstring EscapeForRtf(const std::wstring& text)
{
    std::wstring escaped;
    for (const wchar_t c : text) {
        if (c == L'\n') {
            escaped += L"\\par}{\\pard ";
            continue;
        }
        if (c == L'\\' || c == L'{' || c == L'}')
            escaped += L'\\';
        escaped += c;
    }
    return escaped;
}
} // namespace

bool QVxDumpDocRichEditCtrl::ShowObject(const IDumpObj* object)
{
    if (!object)
        return false;
    TQuDumpAttrs attributes;
    object->Dump_Attributes(attributes);
    std::wstring text = L"{\\rtf1\\ansi\\deff0";
    for (const auto& [name, value] : attributes)
        text += L"{\\pard " + (name.empty() ? std::wstring() : EscapeForRtf(name + L" = " + value)) + L"\\par}";
    SetRichText(text + L"}", false);
    return true;
}
