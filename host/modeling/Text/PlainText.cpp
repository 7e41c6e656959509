#include "Text/PlainText.h"

#include "QvSrv/Style/FontUtil.h"

bool IsPlainText(const KYxString& text)
{
    return text.GetDefaultFont() < 0 && text.GetOriginalValue().find(L'\\') == std::wstring::npos;
}

int GetPlainFont(const KYxString& text, ZOxSceneDoc& document)
{
    return QVxFontUtil::AddStyle({.face = L"Tahoma", .height = text.GetHeight()}, document);
}

bool IsTextChanged(const KYxString& copy, const KYxString& text, ZOxSceneDoc& document)
{
    if (copy.GetLook() != text.GetLook() || copy.GetRotationAngle() != text.GetRotationAngle())
        return true;
    if (!IsPlainText(text))
        return copy.GetFormattedText() != text.GetFormattedText();
    std::wstring value = copy.GetOriginalValue();
    const std::wstring font = L"\\F" + std::to_wstring(GetPlainFont(text, document)) + L";";
    for (size_t at = 0; (at = value.find(font, at)) != std::wstring::npos;)
        value.erase(at, font.size());
    return value != text.GetOriginalValue();
}
