#include "QvSrv/Dimension/StringUtil.h"

#include "Jo/TextLayout.h"
#include "QvSrv/Style/FontUtil.h"
#include "ky/String.h"
#include "ky/TextField.h"

#include <sstream>

QVxStringUtil::Layout QVxStringUtil::LayOut(const KYxString& text)
{
    constexpr double kPixels = 100; // at which letters are measured
    Layout layout;
    layout.style.height = text.GetHeight();
    JOxTextStyle large = layout.style;
    large.height = kPixels;
    const double scale = text.GetHeight() / kPixels;
    const auto widthOf = [&](const std::wstring& line) { return JOxTextLayout(line, large).GetSize().cx * scale; };
    layout.lineHeight = JOxTextLayout(L"X", large).GetSize().cy * scale;

    const double room = text.GetConstraint() ? text.GetUpperRight().x - text.GetLowerLeft().x : 0;
    std::wistringstream paragraphs(text.GetValue());
    for (std::wstring paragraph; std::getline(paragraphs, paragraph);) {
        std::wstring line;
        std::wistringstream words(paragraph);
        for (std::wstring word; std::getline(words, word, L' ');) {
            const std::wstring longer = line.empty() ? word : line + L" " + word;
            if (room > 0 && !line.empty() && widthOf(longer) > room) {
                layout.lines.push_back({line, widthOf(line)});
                line = word;
            } else
                line = longer;
        }
        layout.lines.push_back({line, line.empty() ? 0 : widthOf(line)});
    }
    return layout;
}

BBox QVxStringUtil::GetBBox(const KYxString& text)
{
    const PkGePoint2d low = text.GetLowerLeft(), high = text.GetUpperRight();
    if (high.x > low.x)
        return {{low.x, low.y, 0}, {high.x, high.y, 0}};
    const PkGePoint3d size = GetLocalBBox(text).Max();
    return {{low.x, high.y - size.y, 0}, {low.x + size.x, high.y, 0}};
}

BBox QVxStringUtil::GetLocalBBox(const KYxString& text)
{
    const Layout layout = LayOut(text);
    double width = 0;
    for (const Line& line : layout.lines)
        width = std::max(width, line.width);
    return {{0, 0, 0}, {width, layout.lineHeight * double(layout.lines.size()), 0}};
}

namespace {

void SetFont(RichStringFrag& fragment, int font, const ZOxSceneDoc* document)
{
    fragment.font = font;
    const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(font, document);
    if (!style)
        return;
    fragment.face = style->face;
    fragment.height = style->height;
    fragment.isBold = style->IsBold();
    fragment.isItalic = (style->flags & JOxTextStyleTemplate::Italic) != 0;
    fragment.isUnderlined = (style->flags & JOxTextStyleTemplate::Underline) != 0;
    fragment.isStruckOut = (style->flags & JOxTextStyleTemplate::Strikeout) != 0;
}

// What a code shows; false when it shows nothing, as its place is in no list.
bool Show(const QOBxToken& token, const KYxString& text, RichStringFrag& fragment)
{
    const size_t place = size_t(token.number);
    fragment.index = token.number;
    switch (token.kind) {
    case QOBxToken::Parameter:
        fragment.type = RichStringFrag::Parameter;
        if (place >= text.GetParaList().size())
            return false;
        fragment.text = text.GetParaList()[place].GetValueText();
        return true;
    case QOBxToken::TextParameter:
        fragment.type = RichStringFrag::TextParameter;
        if (place >= text.GetTextParaList().size())
            return false;
        fragment.text = text.GetTextParaList()[place].GetLocalizedPlaceholderStr();
        return true;
    case QOBxToken::Hyperlink:
        fragment.type = RichStringFrag::Hyperlink;
        if (place >= text.GetHyperlinkParameters().size())
            return false;
        fragment.text = text.GetHyperlinkParameters()[place].first;
        return true;
    case QOBxToken::DimensionValue:
        fragment.type = RichStringFrag::InternalParameter;
        fragment.text = KYxTextField::DimValueTokenStr;
        return true;
    case QOBxToken::Stack:
        fragment.type = RichStringFrag::Stack;
        fragment.stack = token.stack;
        fragment.text = token.stack.text;
        return true;
    case QOBxToken::Numbering:
        fragment.type = RichStringFrag::Numbering;
        fragment.numbering = token.numbering;
        return true;
    default:
        return false;
    }
}

} // namespace

std::vector<QVxStringUtil::RichLine> QVxStringUtil::GetDialogLineFrags(const KYxString& text,
                                                                       const ZOxSceneDoc* document)
{
    std::vector<RichLine> lines(1);
    int font = text.GetDefaultFont();
    const auto add = [&](RichStringFrag fragment) {
        SetFont(fragment, font, document);
        lines.back().push_back(std::move(fragment));
    };
    const auto endLine = [&] {
        if (lines.back().empty() || lines.back().back().type == RichStringFrag::Numbering)
            add({});
    };
    for (const QOBxToken& token : QOBxParser::Parse(text.GetOriginalValue())) {
        if (token.kind == QOBxToken::Font)
            font = token.number;
        else if (token.kind == QOBxToken::Text)
            for (size_t start = 0, end = 0; start <= token.text.size(); start = end + 1) {
                end = std::min(token.text.find_first_of(L"\r\n", start), token.text.size());
                if (end > start) {
                    RichStringFrag fragment;
                    fragment.text = token.text.substr(start, end - start);
                    add(std::move(fragment));
                }
                if (end < token.text.size()) {
                    endLine();
                    lines.emplace_back();
                }
            }
        else if (RichStringFrag fragment; Show(token, text, fragment))
            add(std::move(fragment));
    }
    endLine();
    return lines;
}
