#include "Ze/Annotation/DimTextItem.h"

#include "VOData/GraphicsContext.h"
#include "ky/Text/String.h"

#include <algorithm>
#include <numeric>

TQU_TRANSIENT_META_IMPL(ZExDimTextItem, VOxDisplayListText)

namespace {
constexpr wchar_t kStack = L'\uFFF9', kBelow = L'\uFFFA', kStackEnd = L'\uFFFB'; // as Unicode marks text above text
constexpr double kSmaller = 0.75, kGapOfTexts = 12;                              // pixels
} // namespace

std::wstring ZExDimTextItem::Stack(const std::wstring& upper, const std::wstring& lower)
{
    return kStack + upper + kBelow + lower + kStackEnd;
}

PkGePoint3d ZExDimTextItem::Measure(const std::vector<Piece>& pieces)
{
    PkGePoint3d size;
    for (const Piece& piece : pieces) {
        size.x = std::max(size.x, piece.left + piece.width);
        size.y = std::max(size.y, piece.top + piece.height);
    }
    return size;
}

std::vector<ZExDimTextItem::Piece> ZExDimTextItem::SetLine(std::wstring_view line, double scale)
{
    std::vector<Piece> pieces;
    double left = 0;
    const auto add = [&](std::wstring_view text, double size) {
        Piece piece{.text = std::wstring(text), .left = left};
        piece.style.height *= size * scale;
        const PkGePoint3d measured = ComputeTextBoundingBox(piece.text, piece.style).Max();
        piece.width = measured.x;
        piece.height = measured.y;
        pieces.push_back(std::move(piece));
    };
    while (true) {
        const size_t start = line.find(kStack), below = line.find(kBelow, start), end = line.find(kStackEnd, below);
        add(line.substr(0, end == line.npos ? end : start), 1); // an empty one is as high as a line, too
        left += pieces.back().width;
        if (end == line.npos)
            break;
        add(line.substr(start + 1, below - start - 1), kSmaller);
        add(line.substr(below + 1, end - below - 1), kSmaller);
        Piece &upper = *(pieces.end() - 2), &lower = pieces.back();
        lower.top = upper.height;
        left += std::max(upper.width, lower.width);
        line.remove_prefix(end + 1);
    }
    // What stands beside a stack is at the height of its middle.
    const double height = Measure(pieces).y;
    for (Piece& piece : pieces)
        if (piece.style.height == JOxTextStyle().height * scale)
            piece.top = (height - piece.height) / 2;
    return pieces;
}

std::vector<ZExDimTextItem::Piece> ZExDimTextItem::SetText(std::wstring_view text, int alignment, double scale)
{
    std::vector<std::vector<Piece>> lines;
    double width = 0;
    for (size_t start = 0, end = 0; end != text.npos; start = end + 1) {
        end = text.find(L'\n', start);
        lines.push_back(SetLine(text.substr(start, end == text.npos ? end : end - start), scale));
        width = std::max(width, Measure(lines.back()).x);
    }
    std::vector<Piece> pieces;
    double top = 0;
    for (std::vector<Piece>& line : lines) {
        const PkGePoint3d size = Measure(line);
        const double indent = alignment == KYxTextLook::Center  ? (width - size.x) / 2
                              : alignment == KYxTextLook::Right ? width - size.x
                                                                : 0;
        for (Piece& piece : line) {
            piece.left += indent;
            piece.top += top;
            pieces.push_back(std::move(piece));
        }
        top += size.y;
    }
    return pieces;
}

ZExDimTextItem::ZExDimTextItem(const std::vector<std::wstring>& texts, const PkGePoint3d& position, int alignment,
                               double scale)
    : VOxDisplayListText(std::accumulate(texts.begin(), texts.end(), std::wstring()), position)
{
    std::vector<std::vector<Piece>> all;
    for (const std::wstring& text : texts) {
        if (!all.empty()) {
            m_gaps.push_back(m_size.x + kGapOfTexts / 2);
            m_size.x += kGapOfTexts;
        }
        all.push_back(SetText(text, alignment, scale));
        const PkGePoint3d size = Measure(all.back());
        for (Piece& piece : all.back())
            piece.left += m_size.x;
        m_size = {m_size.x + size.x, std::max(m_size.y, size.y), 0};
    }
    for (double& gap : m_gaps)
        gap -= m_size.x / 2;
    for (std::vector<Piece>& text : all) {
        const double top = (m_size.y - Measure(text).y) / 2;
        for (Piece& piece : text) {
            piece.top += top;
            m_pieces.push_back(std::move(piece));
        }
    }
}

void ZExDimTextItem::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* /*attributes*/)
{
    for (const Piece& piece : m_pieces)
        if (!piece.text.empty())
            graphics->GetDrawTarget()->DrawText(GetPosition(), piece.left - m_size.x / 2,
                                                m_size.y / 2 - piece.top - piece.height, piece.text, piece.style);
}
