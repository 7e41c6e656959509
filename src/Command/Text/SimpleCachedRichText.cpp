/*
 * Converts between the text a control shows and a plain string in which symbols are marked.
 * Reading asks for the face of each character to find the symbols; writing strips the marks, sets
 * the bare text and then gives the symbols their face. Strings that begin as rich text skip this
 * and go to the control as they are. GetText and SetText offer the same conversion through the
 * editing interface.
 */
#include "Command/Text/SimpleCachedRichText.h"

#include "Control/MTextEditor/RememberSelection.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "Windows/Drawing/Gdi.h"

namespace {
constexpr std::wstring_view kRtfHeader = L"{\\rtf1";
constexpr const wchar_t* kSymbolFace = L"ZYGDT";
constexpr int kHeight = 200; // twips
} // namespace

void QVxSimpleCachedRichText::GetTokenizedUTFString(CString& text) const
{
    text.Empty();
    CString shown;
    GetUTFString(shown);
    for (int i = 0; i < shown.GetLength(); ++i) {
        CHARFORMAT2W format;
        GetCharFormat({i, i + 1}, format);
        // The face alone tells a symbol from a letter. A symbol "n" gives "%tn", and "5%" in the
        // ordinary face gives "5%%".
        if (GetFaceName(format) == kSymbolFace)
            text += L"%t";
        else if (shown[i] == L'%')
            text += L'%';
        text += shown[i];
    }
}

void QVxSimpleCachedRichText::SetTokenizedUTFString(const CString& text)
{
    if (IsStringRtf(text)) {
        // IsStringRtf ignores case, so the header is written anew in lower case.
        SetPureRichText(CString(kRtfHeader) + text.Mid(int(kRtfHeader.size())), true);
        return;
    }
    CString shown;
    std::vector<int> symbols; // their places
    for (int i = 0; i < text.GetLength(); ++i) {
        if (text[i] == L'%') {
            // A percent sign at the very end is dropped, and so is a "%t" with nothing after it.
            // "a%tb%%" becomes "ab%" with a symbol at place 1.
            if (++i == text.GetLength())
                break;
            if (text[i] == L't') {
                if (++i == text.GetLength())
                    break;
                symbols.push_back(shown.GetLength());
            }
        }
        shown += text[i];
    }

    const CRememberSelection remembered(*this);
    SetUTFString(shown);
    const auto format = [&](const CString& face) {
        return QVxRichEditUtil::BuildCharFormat(face, kHeight, 0, m_color, 0, DEFAULT_CHARSET, false);
    };
    // The whole text gets the ordinary face first; the other way round, this would wipe out the
    // symbols.
    SetCharFormat({0, shown.GetLength()}, format(m_face));
    for (const int place : symbols)
        SetCharFormat({place, place + 1}, format(kSymbolFace));
}

bool QVxSimpleCachedRichText::GetText(CString& text) const
{
    GetTokenizedUTFString(text);
    return true;
}

bool QVxSimpleCachedRichText::SetText(const CString& text)
{
    // Needed for rich text, which would otherwise leave the unselected text standing.
    SetSel(0, -1);
    SetTokenizedUTFString(text);
    return true;
}

void QVxSimpleCachedRichText::SetUTFString(const CString& text)
{
    SetWindowText(text);
}

bool QVxSimpleCachedRichText::IsStringRtf(const CString& text)
{
    return text.Left(int(kRtfHeader.size())).CompareNoCase(kRtfHeader) == 0;
}
