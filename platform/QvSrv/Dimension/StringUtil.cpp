#include "QvSrv/Dimension/StringUtil.h"

#include "Jo/TextLayout.h"
#include "ky/String.h"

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

    const double room = text.GetUpperRight().x - text.GetLowerLeft().x;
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
    const Layout layout = LayOut(text);
    double width = 0;
    for (const Line& line : layout.lines)
        width = std::max(width, line.width);
    return {{low.x, high.y - layout.lineHeight * double(layout.lines.size()), 0}, {low.x + width, high.y, 0}};
}
