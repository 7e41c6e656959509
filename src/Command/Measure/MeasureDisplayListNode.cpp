/*
 * Builds the marks of a measurement as items of one display list and draws them over the scene of
 * a view. The methods for a pick turn its geometry into a curve or a surface and choose a shape
 * from that; the others work on plain points. Lines and arcs follow the geometry, while
 * arrowheads, leaders and labels are sized in pixels, by attributes that don't scale or by placing
 * them at drawing time. An observer of the view renders the node, and ends the measuring when the
 * view goes away.
 */
#include "Command/Measure/MeasureDisplayListNode.h"

#include "Command/Measure/MeasureDlgState.h"
#include "QvSrv/Measure/Geometry.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListLabelledLine.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/DisplayListText.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "VOData/RenderContext.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/Command.h"

TQU_TRANSIENT_META_IMPL(QVxMeasureDisplayListNode, VOxDisplayListNode)

QVxMeasureDisplayListNode::QVxMeasureDisplayListNode()
{
    constexpr int kPriority = 100; // in front of the model
    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    const TQuRef<VOxDisplayList> list = GetDisplayList();
    list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(scheme.GetMeasureColor()));
    // Squeezes the depth into the nearest tenth, 0.0 to 0.1, so that marks inside or behind a
    // solid still show.
    list->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, kPriority));
    list->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{JOxLineStyle::kSolid, 2}));
}

// --- Pieces ----------------------------------------------------------------------------------------------------------

namespace {
constexpr double kShortest = 1e-6;

// The list holds the counted reference, so the reference that comes back is good only until the
// list is cleared.
template <class Item, class... Arguments> Item& AddMeasureItem(VOxDisplayList& list, Arguments&&... arguments)
{
    auto* item = new Item(std::forward<Arguments>(arguments)...);
    list.Add(TQuRef<VOxDisplayListItem>(item));
    return *item;
}

constexpr double kArrowLength = 10, kArrowRadius = 4; // pixels

// A line between arrowheads, with its text in the middle. Where that has no room, it stands outside.
class MeasuredLine : public VOxDisplayListLabelledLine
{
    TQU_META(MeasuredLine)

public:
    MeasuredLine(std::vector<PkGePoint3d> line, const VOxDisplayListText& label)
        : VOxDisplayListLabelledLine(std::move(line), label), m_text(label.GetText()), m_middle(label.GetPosition()),
          m_style(label.GetStyle()),
          m_halfSize(VOxDisplayListText::ComputeTextBoundingBox(m_text, m_style).Max().asVector() / 2)
    {
    }

protected:
    // Decided anew at each drawing, as zooming changes the room. The labelled base draws the line
    // when the text fits in it, the plain polyline when it doesn't.
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override
    {
        JOxDrawTarget& target = *graphics->GetDrawTarget();
        const PkGeVector3d shift = GetTextShift(target);
        if (shift.isZeroLength())
            VOxDisplayListLabelledLine::OnDraw(graphics, attributes);
        else
            VOxDisplayListPolyLine::OnDraw(graphics, attributes);
        // Half the size is taken off to centre the text. Device y grows downwards and this offset
        // upwards, hence the sign: a shift of (0, -13) with a half size of (20, 6) gives (-20, 7).
        target.DrawText(m_middle, shift.x - m_halfSize.x, -shift.y - m_halfSize.y, m_text, m_style);
    }

private:
    // A zero vector means that the text fits between the arrowheads.
    PkGeVector3d GetTextShift(const JOxDrawTarget& target) const // in pixels
    {
        constexpr double kGap = 3;
        const auto toDevice = [&](const PkGePoint3d& point) {
            const PkGePoint3d device = target.ModelToDevice(point);
            return PkGePoint3d(device.x, device.y, 0);
        };
        const PkGePoint3d middle = toDevice(m_middle), start = toDevice(GetPoints().front()),
                          end = toDevice(GetPoints().back());
        // Clear in one direction is enough. With kRoom 13 and a half size of (20, 6), a tip has to
        // be more than 33 pixels away sideways or 19 up or down, so a level line of 60 pixels, 30
        // to each tip, sends its text outside.
        const auto isClear = [&](const PkGePoint3d& tip) {
            constexpr double kRoom = kArrowLength + kGap;
            return std::abs(tip.x - middle.x) > m_halfSize.x + kRoom ||
                   std::abs(tip.y - middle.y) > m_halfSize.y + kRoom;
        };
        if (isClear(start) && isClear(end))
            return {};

        // Out of the bend of an arc, above a straight line.
        PkGeVector3d outward = middle - (start + (end - start) / 2);
        // Less than a pixel between the middle and the chord counts as straight. The sign follows
        // the run of the line: from (0, 0) to (60, 0) and back again both give (0, -60), which is
        // up on the screen.
        if (outward.length() < 1)
            outward = PkGeVector3d(end.y - start.y, start.x - end.x, 0) * (end.x < start.x ? -1.0 : 1.0);
        // A line seen end-on shrinks to a point and has no perpendicular, so up is taken.
        outward = outward.length() < 1 ? -PkGeVector3d::kYAxis : outward.normal();
        // Half the extent of the text box along outward, plus arrowhead and gap: straight up with
        // a half size of (20, 6) that is 6 + 4 + 3 = 13 pixels, which leaves 7 free above the
        // line.
        return outward *
               (std::abs(outward.x) * m_halfSize.x + std::abs(outward.y) * m_halfSize.y + kArrowRadius + kGap);
    }

    // The text and the style have to be declared before m_halfSize, which is computed from them in
    // the constructor.
    std::wstring m_text;
    PkGePoint3d m_middle;
    JOxTextStyle m_style;
    PkGeVector3d m_halfSize; // of the text, in pixels
};

void AddMeasureArrow(VOxDisplayList& list, const PkGePoint3d& tip, const PkGeVector3d& direction)
{
    // The cone runs back from the tip. The attribute is anchored there, so the arrow keeps
    // touching its point at whatever zoom.
    AddMeasureItem<VOxDisplayListCone>(list, tip, -direction, 0.0, kArrowLength, kArrowRadius)
        .PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(1.0, tip, 1.0));
}

void AddMeasuredLine(VOxDisplayList& list, std::vector<PkGePoint3d> line, const PkGePoint3d& middle,
                     const std::wstring& label)
{
    AddMeasureItem<MeasuredLine>(list, std::move(line), VOxDisplayListText(label, middle));
}

void AddLabelledArc(VOxDisplayList& list, const PkGeCircArc3d& arc, const std::wstring& label)
{
    double start, end;
    arc.getInterval(start, end);
    AddMeasuredLine(list, arc.getSamplePoints(arc.radius() / 1000), arc.evalPoint((start + end) / 2), label);
    // The derivative at the start leads into the arc, so it is turned round to make the head point
    // outwards.
    AddMeasureArrow(list, arc.evalPoint(start), -arc.evalDerivative(start).normal());
    AddMeasureArrow(list, arc.evalPoint(end), arc.evalDerivative(end).normal());
}
TQU_TRANSIENT_META_IMPL(MeasuredLine, VOxDisplayListLabelledLine)
} // namespace

void QVxMeasureDisplayListNode::AddArrow(const PkGePoint3d& tip, const PkGeVector3d& direction)
{
    AddMeasureArrow(*GetDisplayList(), tip, direction);
}

void QVxMeasureDisplayListNode::AddText(const PkGePoint3d& anchor, const std::wstring& text)
{
    AddMeasureItem<VOxDisplayListText>(*GetDisplayList(), text, anchor);
}

// --- Between picks ---------------------------------------------------------------------------------------------------

void QVxMeasureDisplayListNode::AddDimension(const PkGePoint3d& first, const PkGePoint3d& second,
                                             const std::wstring& label, const std::optional<JOxColor>& color)
{
    // A list of its own keeps the colour from the items that are added later.
    auto& list = AddMeasureItem<VOxDisplayList>(*GetDisplayList());
    if (color)
        list.PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(*color));
    const PkGeVector3d direction = (second - first).normal();
    AddMeasuredLine(list, {first, second}, first + (second - first) / 2, label);
    AddMeasureArrow(list, first, -direction);
    AddMeasureArrow(list, second, direction);
}

void QVxMeasureDisplayListNode::AddAngleFromPoints(const PkGePoint3d& vertex, const PkGePoint3d& first,
                                                   const PkGePoint3d& second, const std::wstring& label)
{
    const PkGeVector3d one = first - vertex, other = second - vertex;
    if (one.length() < kShortest || other.length() < kShortest || ((one + other) / 2).length() < kShortest ||
        one.isParallelTo(other))
        return;
    // The arc crosses both legs, at half the shorter one: legs of 40 and 100 give a radius of 20.
    const double radius = std::min(one.length(), other.length()) / 2;
    VOxDisplayList& list = *GetDisplayList();
    AddMeasureItem<VOxDisplayListLine>(list, vertex, first);
    AddMeasureItem<VOxDisplayListLine>(list, vertex, second);
    // Angles count from the first leg about the cross product, so the arc takes the smaller way
    // round: legs along x and y give a quarter turn about z.
    AddLabelledArc(list,
                   PkGeCircArc3d(vertex, one.crossProduct(other).normal(), one.normal(), radius, 0, one.angleTo(other)),
                   label);
}

// --- Of one pick -----------------------------------------------------------------------------------------------------

void QVxMeasureDisplayListNode::AddAngle(const QVxGeometry& pick, const std::wstring& label)
{
    if (pick.IsFullCircle())
        AddCircle(pick, label);
    else if (pick.IsCurve())
        AddArc(pick, label);
}

void QVxMeasureDisplayListNode::AddCurveLength(const QVxGeometry& pick, const std::wstring& label)
{
    if (pick.GetSubKind() == QVxMeasureableSelection::ArcCurve)
        return AddArc(pick, label);
    if (const auto line = pick.MakeLineSeg(); line && line->hasEnds())
        return AddDimension(line->startPoint(), line->endPoint(), label);
    AddCircle(pick, label);
}

void QVxMeasureDisplayListNode::AddArc(const QVxGeometry& pick, const std::wstring& label)
{
    const std::unique_ptr<PkGeCurve3d> curve = pick.MakeCurve();
    const auto* arc = dynamic_cast<const PkGeCircArc3d*>(curve.get());
    if (!arc)
        return;
    // For a radius of 20 the mark runs at 26, joined to the ends of the arc by lines of 6.
    constexpr double kDistance = 1.3; // of the mark from the centre, in radii
    const PkGeCircArc3d mark(arc->center(), arc->normal(), arc->refVec(), arc->radius() * kDistance, arc->startAng(),
                             arc->endAng());
    VOxDisplayList& list = *GetDisplayList();
    AddMeasureItem<VOxDisplayListLine>(list, arc->startPoint(), mark.startPoint());
    AddMeasureItem<VOxDisplayListLine>(list, arc->endPoint(), mark.endPoint());
    AddLabelledArc(list, mark, label);
}

// Takes the unit tangents a thousandth of the range before and after the point, held within the
// ends. Their difference gives the plane of the bend, and a second cross product the direction
// across the curve in it. On a circle run anticlockwise, at (r, 0): along is +y, the turn -x, the
// binormal +z and the result -x, to the centre.
PkGeVector3d QVxMeasureCurveNormal(const PkGeCurve3d& curve, const PkGePoint3d& point)
{
    double start, end;
    curve.getInterval(start, end);
    const double place = curve.paramOf(point), step = (end - start) / 1000;
    const PkGeVector3d along = curve.evalDerivative(place);
    // How the direction turns there.
    const PkGeVector3d turn = curve.evalDerivative(std::min(place + step, end)).normal() -
                              curve.evalDerivative(std::max(place - step, start)).normal();
    const PkGeVector3d binormal = along.crossProduct(turn);
    if (!curve.hasEnds() || binormal.length() <= vyx::get_resabs())
        return along.perpVector();
    return binormal.crossProduct(along).normal();
}

void QVxMeasureDisplayListNode::AddCircle(const QVxGeometry& pick, const std::wstring& label)
{
    PkGePoint3d place = pick.GetSelectionPoint();
    PkGeVector3d direction;
    if (const std::unique_ptr<PkGeCurve3d> curve = pick.MakeCurve()) {
        if (pick.IsRadius())
            return AddDimension(curve->startPoint(), curve->endPoint(), label);
        place = curve->closestPointTo(place);
        direction = QVxMeasureCurveNormal(*curve, place);
    } else if (const std::unique_ptr<PkGeSurface> surface = pick.MakeSurface()) {
        place = surface->closestPointTo(place);
        direction = surface->normalAt(place);
    } else
        return;

    constexpr double kLength = 60; // pixels
    auto& leader = AddMeasureItem<VOxDisplayList>(*GetDisplayList());
    // Under this attribute one unit is 60 pixels, anchored at the place, so a direction of length
    // 1 sets the label 60 pixels off.
    leader.PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(kLength, place, 1.0));
    auto& text = AddMeasureItem<VOxDisplayListText>(leader, label, place + direction);
    AddMeasureItem<VOxDisplayListLabelledLine>(leader, std::vector{place, place + direction}, text);
    // Added outside the leader, since the arrow brings a pixel scale of its own.
    AddMeasureArrow(*GetDisplayList(), place, -direction);
}

// --- Drawing them ----------------------------------------------------------------------------------------------------

void QVxMeasureRenderObserver::OnRenderScene(VOxGraphicsContext& context)
{
    if (m_root)
        VOxRenderContext(&context).RenderNode(*m_root);
}

void QVxMeasureRenderObserver::OnViewDestroy()
{
    m_owner.OnViewDestroyed();
    // Nobody can see what is measured any more. When the document closes too, the command is gone by then.
    JAxAsyncProvider::StartAsyncWorker(
        [owner = &m_owner] {
            // Asked when the worker runs, since the state can have ended after the view went.
            if (owner->IsActive())
                owner->GetCommand()->GetEventContext()->Finish(yux::kCancel);
        },
        {&m_owner});
}
