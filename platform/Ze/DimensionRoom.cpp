#include "Ze/DimensionRoom.h"

#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayList.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"

#include <algorithm>
#include <cmath>

namespace {
// From the middle of the text to beside its edge, along a way on the screen. What stands in the model has a gap that
// grows with it, or zooming would change the sides of the arrowheads.
double GetReach(const VOxLineLabel& label, const VOxLineLabel::Place& text, const PkGeVector3d& way)
{
    constexpr double kLeast = 1e-6; // pixels
    const double gap = label.isInModel ? text.halfHeight / 4 : 3;
    return gap + std::min(text.halfWidth / std::max(std::abs(way.x), kLeast),
                          text.halfHeight / std::max(std::abs(way.y), kLeast));
}
} // namespace

auto ZExDimensionRoom::Find(const JOxViewTransform& view, const PkGeMatrix3d& toScene) const -> Layout
{
    if (m_arrows.size() < 2)
        return {};
    const VOxPixelLength pixel = VOxPixelLength(view).Inside(toScene);
    const auto onScreen = [&](const PkGePoint3d& point) {
        const PkGePoint3d device = view.ToDevice(toScene * point);
        return PkGePoint3d{device.x, device.y, 0};
    };
    const Arrow &first = m_arrows[0], &last = m_arrows[1];
    const PkGePoint3d start = onScreen(first.tip), end = onScreen(last.tip);
    const double head = m_head.GetLength(pixel.At(last.tip)) / pixel.At(last.tip), room = start.distanceTo(end);
    if (room < 1) // it is seen from its end
        return {};
    const PkGeVector3d way = (end - start) / room;
    const VOxLineLabel::Place text = m_label.GetPlace(view, toScene);
    const double place = (text.middle - start).dotProduct(way), reach = GetReach(m_label, text, way);
    constexpr double kSame = .01; // pixels: a text that stands on a tip does so whichever way that is rounded
    const bool isBeside = place <= kSame || place >= room - kSame;
    const bool isStraight = (first.direction + last.direction).isZeroLength();
    const bool coversTip = std::max(-place, place - room) < reach && isStraight;
    if (m_label.box.IsEmpty() || (isBeside && !coversTip))
        return {.areArrowsOutside = room < 2 * head};
    if (!isBeside && 2 * reach <= room) {
        const double fitting = isStraight ? std::clamp(place, reach, room - reach) : place; // it covers no tip
        Layout layout{.areArrowsOutside = fitting - reach < head || fitting + reach > room - head};
        if (fitting != place)
            layout.text = m_label.position + (last.tip - first.tip) * ((fitting - place) / room);
        return layout;
    }

    const Arrow& nearest = isBeside && place < room / 2 ? first : last;
    const double length = pixel.At(nearest.tip);
    const PkGeVector3d outside =
        onScreen(nearest.tip + nearest.direction * length) - onScreen(nearest.tip); // shorter where it is seen aslant
    const bool areArrowsOutside = !isBeside || room < 2 * head;
    if (outside.isZeroLength())
        return {.areArrowsOutside = areArrowsOutside};
    const double distance = (areArrowsOutside ? 2 * head : 0) + GetReach(m_label, text, outside.normal());
    return {.areArrowsOutside = areArrowsOutside,
            .text = nearest.tip + nearest.direction * (length * distance / outside.length())};
}

// --- The text --------------------------------------------------------------------------------------------------------

class ZExDimensionRoom::TextAttr : public VOxBillboardPrimAttr
{
public:
    explicit TextAttr(std::shared_ptr<const ZExDimensionRoom> room)
        : VOxBillboardPrimAttr(room->m_label.position), m_room(std::move(room))
    {
    }

    PkGeMatrix3d GetMatrix(const JOxViewTransform& view, const PkGeMatrix3d& toScene) const override
    {
        const std::optional<PkGePoint3d> place = m_room->Find(view, toScene).text;
        return place ? PkGeMatrix3d().setToTranslation(*place - m_anchor) : PkGeMatrix3d();
    }
    bool StaysInPlane() const override { return true; }

private:
    const std::shared_ptr<const ZExDimensionRoom> m_room;
};

void ZExDimensionRoom::HoldText(VOxDisplayList& text) const
{
    if (m_arrows.size() == 2)
        text.PushAttribute(MakeCounted<TextAttr>(shared_from_this()));
}

// --- The arrowheads --------------------------------------------------------------------------------------------------

class ZExDimensionRoom::HeadAttr : public VOxBillboardPrimAttr
{
public:
    HeadAttr(std::shared_ptr<const ZExDimensionRoom> room, const PkGePoint3d& tip)
        : VOxBillboardPrimAttr(tip), m_room(std::move(room))
    {
    }

    PkGeMatrix3d GetMatrix(const JOxViewTransform& view, const PkGeMatrix3d& toScene) const override
    {
        const bool isOutside = m_room->Find(view, toScene).areArrowsOutside;
        return isOutside ? PkGeMatrix3d().setToRotation(M_PI, PkGeVector3d::kZAxis, m_anchor) : PkGeMatrix3d();
    }
    bool StaysInPlane() const override { return true; }

private:
    const std::shared_ptr<const ZExDimensionRoom> m_room;
};

void ZExDimensionRoom::AddArrow(VOxDisplayList& list, const TQuRef<VOxDisplayListItem>& head, const Arrow& arrow) const
{
    if (m_arrows.size() < 2)
        return list.Add(head);
    const TQuRef<VOxDisplayList> turned(new VOxDisplayList); // the head may have a place of its own in each view, too
    turned->Add(head);
    turned->PushAttribute(MakeCounted<HeadAttr>(shared_from_this(), arrow.tip));
    list.Add(turned);
}

// --- Lines -----------------------------------------------------------------------------------------------------------

// Between the tips, or on to a text that the user has put elsewhere.
class ZExDimensionRoom::Line : public VOxDisplayListLabelledLine
{
public:
    Line(std::vector<PkGePoint3d> points, std::shared_ptr<const ZExDimensionRoom> room)
        : VOxDisplayListLabelledLine(std::move(points), room->m_label), m_room(std::move(room))
    {
    }

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*) override
    {
        JOxDrawTarget& target = *graphics->GetDrawTarget();
        const Layout layout = m_room->Find(target.GetViewTransform(), target.GetModelingMatrix());
        std::vector<PkGePoint3d> points = GetPoints();
        if (layout.text && points.size() == 2) // it doesn't go on to where the text would be
            points = {m_room->m_arrows[0].tip, m_room->m_arrows[1].tip};
        if (!layout.areArrowsOutside)
            for (const auto& [tip, direction] : m_room->m_arrows)
                for (PkGePoint3d* const end : {&points.front(), &points.back()})
                    if (*end == tip)
                        *end = *end - direction * m_room->m_head.hollow;
        VOxLineLabel label = GetLabel();
        label.position = layout.text.value_or(label.position);
        Draw(target, points, label);
    }

private:
    const std::shared_ptr<const ZExDimensionRoom> m_room;
};

// Those on which arrowheads stand outside.
class ZExDimensionRoom::OutsideLines : public VOxDisplayListItem
{
public:
    explicit OutsideLines(std::shared_ptr<const ZExDimensionRoom> room) : m_room(std::move(room)) {}

    BBox BoundingBox(VOxDLContext*) override { return {}; }
    bool IsViewDependent() override { return true; }
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override
    {
        const VOxGraphicsContext* const graphics = context->GetSceneContext()->GetGraphicsContext();
        return graphics &&
               std::ranges::any_of(
                   GetLines(graphics->GetDrawTarget()->GetViewTransform(), context->NetXform()),
                   [&](const auto& line) { return VOxPickablePolyline::Qualify(line, context->GetPickLine(), hit); });
    }
    bool OnQualifyWindow(const VOxFrustumContext&, PkGePoint3d&) override
    {
        return false;
    } // the line between them does

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*) override
    {
        JOxDrawTarget& target = *graphics->GetDrawTarget();
        for (const std::vector<PkGePoint3d>& line : GetLines(target.GetViewTransform(), target.GetModelingMatrix()))
            target.DrawPolyline(line);
    }

private:
    std::vector<std::vector<PkGePoint3d>> GetLines(const JOxViewTransform& view, const PkGeMatrix3d& toScene) const
    {
        std::vector<std::vector<PkGePoint3d>> lines;
        if (m_room->Find(view, toScene).areArrowsOutside)
            for (const auto& [tip, direction] : m_room->m_arrows) {
                const double head = m_room->m_head.GetLength(VOxPixelLength(view).Inside(toScene).At(tip));
                lines.push_back({tip + direction * m_room->m_head.hollow, tip + direction * (2 * head)});
            }
        return lines;
    }

    const std::shared_ptr<const ZExDimensionRoom> m_room;
};

void ZExDimensionRoom::AddLine(VOxDisplayList& list, const std::vector<PkGePoint3d>& points, uint32_t tag) const
{
    if (m_arrows.size() == 2)
        list.Add(TQuRef<VOxDisplayListItem>(new OutsideLines(shared_from_this())), tag);
    list.Add(TQuRef<VOxDisplayListItem>(new Line(points, shared_from_this())), tag);
}
