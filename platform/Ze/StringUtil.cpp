#include "Ze/StringUtil.h"

#include "QOBSrv/Parser.h"
#include "ky/Text/String.h"

std::vector<int> ZExStringUtil::ExtractFonts(const KYxString& text)
{
    std::vector<int> fonts{text.GetDefaultFont()};
    for (const QOBxToken& token : QOBxParser::Parse(text.GetOriginalValue()))
        if (token.kind == QOBxToken::Font && !std::ranges::count(fonts, token.number))
            fonts.push_back(token.number);
    return fonts;
}

void ZExStringUtil::ReplaceFonts(KYxString& text, const std::map<int, int>& newIds)
{
    const auto replace = [&](int font) {
        const auto found = newIds.find(font);
        return found == newIds.end() ? font : found->second;
    };
    KYxFormattedText changed = text.GetFormattedText();
    changed.defaultFont = replace(changed.defaultFont);
    changed.value = QOBxParser::ReplaceFonts(changed.value, replace);
    text.SetFormattedText(changed);
}
