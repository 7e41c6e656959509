/*
 * Lays out and draws a dimension's text in which some parts stand above each other. The
 * constructor cuts the text at the marks that Stack writes, measures each piece and fixes its
 * place once, in pixels from the upper left corner. OnDraw then only moves these places to the
 * middle of the text and adds the frame.
 */
#include "Ze/Annotation/DimTextItem.h"

#include "VOData/GraphicsContext.h"

#include <algorithm>

TQU_TRANSIENT_META_IMPL(ZExDimTextItem, VOxDisplayListText)

namespace {
constexpr wchar_t kStack = L'\uFFF9', kBelow = L'\uFFFA', kStackEnd = L'\uFFFB'; // as Unicode marks text above text
} // namespace

std::wstring ZExDimTextItem::Stack(const std::wstring& upper, const std::wstring& lower)
{
    return kStack + upper + kBelow + lower + kStackEnd;
}

ZExDimTextItem::Piece& ZExDimTextItem::Add(std::wstring_view text, double left, double scale)
{
    Piece piece{.text = std::wstring(text), .left = left};
    piece.style.height *= scale;
    const PkGePoint3d size = ComputeTextBoundingBox(piece.text, piece.style).Max();
    piece.width = size.x;
    piece.height = size.y;
    return m_pieces.emplace_back(std::move(piece));
}

ZExDimTextItem::ZExDimTextItem(const std::wstring& text, const PkGePoint3d& position, bool hasFrame)
    : VOxDisplayListText(text, position), m_hasFrame(hasFrame)
{
    constexpr double kSmaller = 0.75;
    std::vector<size_t> besideStacks;
    for (std::wstring_view rest = text;;) {
        // A find that starts at npos answers npos, so end is only found when all three marks
        // follow in order. Otherwise the whole rest becomes one plain piece and the loop ends.
        const size_t start = rest.find(kStack), below = rest.find(kBelow, start), end = rest.find(kStackEnd, below);
        besideStacks.push_back(m_pieces.size());
        const Piece& beside = Add(rest.substr(0, end == rest.npos ? end : start), m_size.x, 1);
        m_size.x += beside.width;
        m_size.y = std::max(m_size.y, beside.height); // an empty one is as high as a line, too
        if (end == rest.npos)
            break;
        // Copied, because the next Add may move the vector's contents; the reference to lower is
        // used up before another piece is added.
        const Piece upper = Add(rest.substr(start + 1, below - start - 1), m_size.x, kSmaller);
        Piece& lower = Add(rest.substr(below + 1, end - below - 1), m_size.x, kSmaller);
        lower.top = upper.height;
        m_size.x += std::max(upper.width, lower.width);
        m_size.y = std::max(m_size.y, lower.top + lower.height);
        rest.remove_prefix(end + 1);
    }
    // This has to wait for the final height: beside a stack 18 high, a piece 12 high gets top = 3.
    for (const size_t i : besideStacks) // at the height of their middle
        m_pieces[i].top = (m_size.y - m_pieces[i].height) / 2;
}

void ZExDimTextItem::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* /*attributes*/)
{
    JOxDrawTarget& target = *graphics->GetDrawTarget();
    // Turns distances down from the upper edge into distances up from the middle. With a height of
    // 18, a piece at top 3 and 12 high has its lower edge at 9 - 3 - 12 = -6.
    for (const Piece& piece : m_pieces)
        if (!piece.text.empty())
            target.DrawText(GetPosition(), piece.left - m_size.x / 2, m_size.y / 2 - piece.top - piece.height,
                            piece.text, piece.style);
    if (!m_hasFrame)
        return;

    constexpr double kMargin = 3; // pixels
    const PkGePoint3d middle = target.ModelToDevice(GetPosition());
    std::vector<PkGePoint3d> frame;
    for (const auto& [right, down] : {std::pair{1, -1}, {1, 1}, {-1, 1}, {-1, -1}, {1, -1}})
        frame.push_back(target.DeviceToModel(PkGePoint3d{middle.x + right * (m_size.x / 2 + kMargin),
                                                         middle.y + down * (m_size.y / 2 + kMargin), middle.z}));
    target.DrawPolyline(frame);
}
