#include "Command/DimensionFormat/FontCodes.h"

#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "QOBSrv/Parser.h"
#include "QvSrv/Style/FontUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/TextStyleUtil.h"

QVxFontCodes::QVxFontCodes(const ZExTextStyle& style, ZOxSceneDoc& document)
    : m_document(document), m_face(style.GetFontFace()),
      m_effects((style.IsBold() ? CFE_BOLD : 0u) | (style.IsItalic() ? CFE_ITALIC : 0u) |
                (style.IsUnderline() ? CFE_UNDERLINE : 0u)),
      m_symbolEffects(style.IsItalicizeSymbols() ? m_effects : m_effects & ~DWORD(CFE_ITALIC)),
      m_textFont(QVxFontUtil::GetFontId(style, document)),
      m_symbolFont(
          QVxFontUtil::AddStyle(ZExTextStyleUtil::GetSymbolFont(style.GetStyleName(), style.GetData()), document))
{
}

CHARFORMAT2W QVxFontCodes::GetFormat(COLORREF color, bool isSymbol) const
{
    return QVxRichEditUtil::BuildCharFormat(isSymbol ? CString(ZExTextStyleUtil::kSymbolFace) : CString(m_face),
                                            kHeight, isSymbol ? m_symbolEffects : m_effects, color, 0,
                                            isSymbol ? BYTE(SYMBOL_CHARSET) : BYTE(DEFAULT_CHARSET), false);
}

void QVxFontCodes::PrepareTyping(QVxRichEditCtrl& control, const MSG& message, const CHARFORMAT2W& letters)
{
    constexpr WPARAM kDelete = 0x7F;
    if (message.message != WM_CHAR || message.hwnd != control.m_hWnd || message.wParam < L' ' ||
        message.wParam == kDelete)
        return;
    CHARFORMAT2W format;
    if (control.GetSelectionCharFormat(format) & CFM_FACE && GetFaceName(format) == GetFaceName(letters))
        return;
    control.ReplaceSel(L"", TRUE);
    control.SetSelectionCharFormat(letters);
}

void QVxFontCodes::Load(QVxRichEditCtrl& control, const std::wstring& text, COLORREF color) const
{
    const RichEditBusy busy(control);
    control.SetSel(0, -1);
    control.ReplaceSel(L"");
    control.SetDefaultCharFormat(GetFormat(color));
    bool isSymbol = false;
    for (const QOBxToken& token : QOBxParser::Parse(text)) {
        if (token.kind == QOBxToken::Font) {
            const JOxTextStyleTemplate* font = QVxFontUtil::GetStyle(token.number, &m_document);
            isSymbol = font && font->face == ZExTextStyleUtil::kSymbolFace;
        } else if (token.kind == QOBxToken::Text)
            control.InsertFormattedText(token.text, GetFormat(color, isSymbol));
    }
    control.SetSelectionCharFormat(GetFormat(color));
    control.EmptyUndoBuffer();
}

std::wstring QVxFontCodes::Read(QVxRichEditCtrl& control) const
{
    const RichEditBusy busy(control);
    const std::wstring all = control.GetTextUC();
    const CRememberSelection remembered(control);
    std::wstring text;
    int font = m_textFont; // in which the text begins unless it says otherwise
    control.ForEachRun({0, int32_t(all.size())}, CFM_FACE, [&](CHARRANGE range, const CHARFORMAT2W& format) {
        const int next = GetFaceName(format) == ZExTextStyleUtil::kSymbolFace ? m_symbolFont : m_textFont;
        text += QOBxParser::BuildFontChangeToken(font, next);
        text += QOBxBaseUtil::EscapeSpecialChars(
            std::wstring_view(all).substr(size_t(range.cpMin), size_t(range.cpMax - range.cpMin)));
        font = next;
    });
    return text;
}

void QVxFontCodes::Insert(QVxRichEditCtrl& control, const std::wstring& text, COLORREF color, bool isSymbol) const
{
    control.InsertFormattedText(text, GetFormat(color, isSymbol));
    control.SetSelectionCharFormat(GetFormat(color));
}
