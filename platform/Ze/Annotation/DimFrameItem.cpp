/*
 * Draws a closed outline around a dimension's text and a line at each gap, working in device
 * pixels about the middle of the text and turning every point back into model coordinates for the
 * target.
 */
#include "Ze/Annotation/DimFrameItem.h"

#include "Jo/DrawTarget.h"
#include "VOData/GraphicsContext.h"
#include "Ze/Annotation/DimTextItem.h"

#include <cmath>
#include <numbers>

TQU_TRANSIENT_META_IMPL(ZExDimFrameItem, VOxDisplayListItem)

ZExDimFrameItem::ZExDimFrameItem(const ZExDimTextItem& text, EEnds ends)
    : m_position(text.GetPosition()), m_size(text.GetSize()), m_gaps(text.GetGaps()), m_ends(ends)
{
}

void ZExDimFrameItem::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*)
{
    constexpr double kMargin = 3; // pixels
    JOxDrawTarget& target = *graphics->GetDrawTarget();
    const PkGePoint3d middle = target.ModelToDevice(m_position);
    const double right = m_size.x / 2 + kMargin, up = m_size.y / 2 + kMargin;
    const auto at = [&](double x, double y) {
        return target.DeviceToModel(PkGePoint3d{middle.x + x, middle.y + y, middle.z});
    };

    std::vector<PkGePoint3d> outline;
    // Device y grows downwards, so -up is the top. A text of 40 by 10 pixels gives right = 23 and
    // up = 8, which puts the tip of a pointed end at 31.
    for (const int side : {1, -1}) { // from the top of one end to the bottom, and up at the other
        constexpr int kPieces = 12;
        outline.push_back(at(side * right, -side * up));
        if (m_ends == Pointed)
            outline.push_back(at(side * (right + up), 0));
        // The corners are added outside this loop, so it only fills in the 11 points between them,
        // 15 degrees apart.
        for (int i = 1; m_ends == Round && i < kPieces; ++i) {
            const double angle = std::numbers::pi * i / kPieces;
            outline.push_back(at(side * (right + up * std::sin(angle)), -side * up * std::cos(angle)));
        }
        outline.push_back(at(side * right, side * up));
    }
    outline.push_back(outline.front());
    target.DrawPolyline(outline);

    for (const double gap : m_gaps)
        target.DrawLine(at(gap, -up), at(gap, up));
}
