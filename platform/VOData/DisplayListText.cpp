/*
 * Shows a text of fixed size in pixels at a point of the model. The size comes from laying the
 * text out, and GetPlace shifts that rectangle by the hotspot. Drawing, picking and the box in a
 * view all start from GetPlace, so that they agree. The layout is measured at each call and not
 * stored.
 */
#include "VOData/DisplayListText.h"

#include "Jo/TextLayout.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/GraphicsContext.h"

TQU_TRANSIENT_META_IMPL(VOxDisplayListText, VOxDisplayListItem)

void VOxDisplayListText::SetText(std::wstring text)
{
    m_text = std::move(text);
    Changed();
}

void VOxDisplayListText::SetPosition(const PkGePoint3d& position)
{
    m_position = position;
    Changed();
}

void VOxDisplayListText::SetStyle(const JOxTextStyle& style)
{
    m_style = style;
    Changed();
}

void VOxDisplayListText::SetHotspot(int hotspot)
{
    m_hotspot = hotspot;
    Changed();
}

BBox VOxDisplayListText::ComputeTextBoundingBox(const std::wstring& text, const JOxTextStyle& style)
{
    const SIZE size = JOxTextLayout(text, style).GetSize();
    return {{0, 0, 0}, {double(size.cx), double(size.cy), 0}};
}

PkGePoint3d VOxDisplayListText::GetSize() const
{
    return ComputeTextBoundingBox(m_text, m_style).Max();
}

BBox VOxDisplayListText::GetPlace() const
{
    const PkGePoint3d size = GetSize();
    // The hotspot runs from 0 to 8: the remainder by 3 picks left, middle or right, the quotient
    // bottom, middle or top. For 4 and a text of 40 by 10 the corner is {-20, -5}, which centres
    // it.
    const PkGePoint3d corner{-size.x * (m_hotspot % 3) / 2, -size.y * (m_hotspot / 3) / 2, 0};
    return {corner, corner + size.asVector()};
}

BBox VOxDisplayListText::GetBoxInView(const VOxGraphicsContext& graphics, const PkGeMatrix3d& toScene)
{
    const JOxDrawTarget& target = *graphics.GetDrawTarget();
    const PkGePoint3d position = target.WorldToDevice(toScene * m_position);
    const BBox place = GetPlace();
    BBox box;
    for (const double right : {place.Min().x, place.Max().x})
        for (const double up : {place.Min().y, place.Max().y})
            box.Extend(target.DeviceToWorld(position + PkGeVector3d{right, -up, 0}));
    return box;
}

bool VOxDisplayListText::OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    const VOxGraphicsContext* graphics = context->GetSceneContext()->GetGraphicsContext();
    const JOxDrawTarget* target = graphics ? graphics->GetDrawTarget() : nullptr;
    // Without a target there are no pixels to measure in, so the text can't be hit.
    if (!target)
        return false;
    hit = m_position;
    const PkGeMatrix3d toScene = context->NetXform();
    const PkGePoint3d position = target->WorldToDevice(toScene * m_position);
    const PkGePoint3d cursor = target->WorldToDevice(toScene * context->GetPickLine().GetEnd());
    const BBox place = GetPlace();
    // Compares x and y alone: depth plays no part in whether the cursor is on the text.
    const double right = cursor.x - position.x, up = position.y - cursor.y;
    return right >= place.Min().x && right <= place.Max().x && up >= place.Min().y && up <= place.Max().y;
}

void VOxDisplayListText::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*)
{
    const PkGePoint3d corner = GetPlace().Min();
    graphics->GetDrawTarget()->DrawText(m_position, corner.x, corner.y, m_text, m_style);
}
