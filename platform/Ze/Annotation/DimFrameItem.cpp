#include "Ze/Annotation/DimFrameItem.h"

#include "Jo/DrawTarget.h"
#include "VO/GraphicsContext.h"
#include "VOData/DisplayListText.h"

#include <cmath>
#include <numbers>

TQU_TRANSIENT_META_IMPL(ZExDimFrameItem, VOxDisplayListItem)

namespace {
constexpr const wchar_t* kGapOfParts = L"   ";

PkGePoint3d GetTextSize(const std::wstring& text)
{
    return VOxDisplayListText::ComputeTextBoundingBox(text, {}).Max();
}
} // namespace

ZExDimFrameItem::ZExDimFrameItem(const PkGePoint3d& position, std::vector<std::wstring> parts, EEnds ends)
    : m_position(position), m_parts(std::move(parts)), m_ends(ends)
{
}

std::wstring ZExDimFrameItem::Join(const std::vector<std::wstring>& parts)
{
    std::wstring text;
    for (const std::wstring& part : parts)
        text += (text.empty() ? L"" : kGapOfParts) + part;
    return text;
}

void ZExDimFrameItem::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*)
{
    constexpr double kMargin = 3; // pixels
    JOxDrawTarget& target = *graphics->GetDrawTarget();
    const PkGePoint3d middle = target.ModelToDevice(m_position), size = GetTextSize(Join(m_parts));
    const double right = size.x / 2 + kMargin, up = size.y / 2 + kMargin;
    const auto at = [&](double x, double y) {
        return target.DeviceToModel(PkGePoint3d{middle.x + x, middle.y + y, middle.z});
    };

    std::vector<PkGePoint3d> outline;
    for (const int side : {1, -1}) { // from the top of one end to the bottom, and up at the other
        constexpr int kPieces = 12;
        outline.push_back(at(side * right, -side * up));
        if (m_ends == Pointed)
            outline.push_back(at(side * (right + up), 0));
        for (int i = 1; m_ends == Round && i < kPieces; ++i) {
            const double angle = std::numbers::pi * i / kPieces;
            outline.push_back(at(side * (right + up * std::sin(angle)), -side * up * std::cos(angle)));
        }
        outline.push_back(at(side * right, side * up));
    }
    outline.push_back(outline.front());
    target.DrawPolyline(outline);

    const double gap = GetTextSize(kGapOfParts).x;
    double x = -size.x / 2;
    for (size_t i = 0; i + 1 < m_parts.size(); ++i) {
        x += GetTextSize(m_parts[i]).x + gap;
        target.DrawLine(at(x - gap / 2, -up), at(x - gap / 2, up));
    }
}
