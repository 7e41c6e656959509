/*
 * Decides whether a sketch text is plain, blank or changed, mostly by parsing its formatted value
 * into tokens and looking for font codes and visible content. The formatting dialog gives a plain
 * text a font that the model does not name, so the comparison first undoes that. Deleting a text
 * goes through a request like other changes of the model.
 */
#include "Text/PlainText.h"

#include "MFC/App.h"
#include "QOBSrv/Parser.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "QvSrv/Style/FontUtil.h"
#include "ZOSrv/SceneDoc.h"

KYxTextLook GetShownLook(const KYxString& text)
{
    KYxTextLook look = text.GetLook();
    look.hasBox = text.HasBox();
    return look;
}

bool IsPlainText(const KYxString& text)
{
    // A negative default font means that none is set. A single font code inside the value is
    // enough to make the text not plain.
    return text.GetDefaultFont() < 0 &&
           !std::ranges::count(QOBxParser::Parse(text.GetOriginalValue()), QOBxToken::Font, &QOBxToken::kind);
}

bool IsBlank(const std::wstring& formattedText)
{
    // Any token other than a font or white space counts as visible, even a field. An empty value
    // has no tokens and is blank.
    return std::ranges::all_of(QOBxParser::Parse(formattedText), [](const QOBxToken& token) {
        return token.kind == QOBxToken::Font ||
               (token.kind == QOBxToken::Text && std::ranges::all_of(token.text, std::iswspace));
    });
}

bool IsBlank(const KYxString& text)
{
    return IsBlank(text.GetOriginalValue());
}

int GetPlainFont(const KYxString& text, ZOxSceneDoc& document)
{
    return QVxFontUtil::AddStyle({.face = L"Tahoma", .height = text.GetHeight()}, document);
}

void DeleteText(ZOxSceneDoc& document, const TQuRef<KYxString>& text)
{
    QVxDeleteSketchObjectsRequest request(text->GetPlanarSketch(), {text});
    if (const JAxResult result = document.ProcessChangeRequest(request); result.IsError())
        AfxMessageBox(result.GetString());
}

bool IsTextChanged(const KYxString& copy, const KYxString& text, int plainFont)
{
    if (copy.GetLook() != GetShownLook(text) || copy.GetRotationAngle() != text.GetRotationAngle())
        return true;
    KYxFormattedText formatted = copy.GetFormattedText();
    if (IsPlainText(text)) {
        // If the plain font has number 7, the code F7 is dropped and F3 stays. A text that only
        // went through the dialog thus compares equal, while one with a newly chosen font does
        // not.
        formatted.value = QOBxParser::ReplaceCodes(formatted.value, [plainFont](wchar_t letter, int number) {
            return letter == L'F' && number == plainFont ? std::optional<std::wstring>(L"") : std::nullopt;
        });
        formatted.defaultFont = text.GetDefaultFont();
    }
    return formatted != text.GetFormattedText();
}
