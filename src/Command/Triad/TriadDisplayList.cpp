/*
 * Draws a triad into a display list from its flags, its hot zones and what is being dragged. A
 * builder reads that state once in its constructor and hangs a list for the parts into the
 * caller's list. Build then goes through the axes and adds what the mask m_drawn holds, with the
 * zone as the id of a part. Anything that narrows the mask has to run before the parts are added,
 * because several of them also look at it to see which neighbours are there. Colour, dimming and
 * scaling are applied on the way through AddPart, AddDecoration and AddPlain, each of which calls
 * the next.
 */
#include "Command/Triad/TriadDisplayList.h"

#include "Command/Triad/Resources.h"
#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadDisplayListBuilder.h"
#include "JAx/Message.h"
#include "KU/MaterialStyle.h"
#include "KU/TavrineUtil.h"
#include "VO/SceneUtil.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/DisplayListText.h"
#include "VOData/GraphicsContext.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

#include <bit>
#include <numbers>

using T = WAxTriadTypes;
namespace Flag = QVxTriadDisplayFlag;

namespace {
constexpr int kPriority = 20; // over what the items say themselves
constexpr double kShaftRadius = 0.04, kHeadRadius = 0.1;
constexpr double kSmallBall = 0.08;
constexpr double kPlaneSize = 0.35;
constexpr float kGripFill = 0.2f; // how much of a plane's colour shows

constexpr T::EHotZone kDrags[] = {T::DragX, T::DragY, T::DragZ};
constexpr T::EHotZone kRotations[] = {T::RotateX, T::RotateY, T::RotateZ};
// Planes and their scale grips stand at the index of the axis they are perpendicular to, so YZ
// comes first, for X. The loops use one axis index for all these tables, and a change of order in
// one would mix up the parts.
constexpr T::EHotZone kPlanes[] = {T::PlaneYZ, T::PlaneXZ, T::PlaneXY};
constexpr T::EHotZone kLabels[] = {T::LabelX, T::LabelY, T::LabelZ};
constexpr T::EHotZone kAxisScales[] = {T::ScaleX, T::ScaleY, T::ScaleZ};
constexpr T::EHotZone kPlaneScales[] = {T::ScaleYZ, T::ScaleXZ, T::ScaleXY};
constexpr T::EHotZone kScaleGuides[] = {T::ScaleGuideX, T::ScaleGuideY, T::ScaleGuideZ};
const PkGeVector3d kAxes[] = {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis};

const PkGePoint3d kOrigin = PkGePoint3d::kOrigin;

// A piece of a disc: its centre, and points on the arc.
VOxDisplayListMesh::Geometry MakeSector(const PkGeCircArc3d& arc, double start, double end, int pieces)
{
    // The centre is point 0 and the arc begins at point 1. With 8 pieces there are 9 points on the
    // arc, 10 in all, and the last triangle is 0, 8, 9. There has to be at least one piece, since
    // the angle is divided by their number.
    VOxDisplayListMesh::Geometry sector{{arc.center()}, {}, {}};
    for (int i = 0; i <= pieces; ++i)
        sector.points.push_back(arc.evalPoint(start + (end - start) * i / pieces));
    for (uint32_t i = 1; i <= uint32_t(pieces); ++i)
        sector.corners.insert(sector.corners.end(), {0, i, i + 1});
    return sector;
}
} // namespace

double GetTriadScreenExtent()
{
    // A size preference of 1 gives 75, and 0.4 gives 30. AddPlain passes this to the attribute
    // that keeps parts the same size on the screen.
    return KAxUtil::GetPreferences()->GetDisplayPreferences()->GetTriadSizeScale() * 75;
}

void BuildTriadDisplayList(VOxDisplayList& list, QVxTriadModifierImpl& triad, float opacity,
                           const std::optional<QVxTriadSegments>& segments)
{
    triad.ComputeRuler();
    QVxTriadDisplayListBuilder builder(list, triad, opacity);
    // Given segments replace the masks taken from the triad. This has to come before Build, which
    // reads them, and it leaves the active zone as it was.
    if (segments)
        builder.ShowOnly(*segments);
    builder.Build();
}

void BuildTriadHoverDisplayList(VOxDisplayList& list, QVxTriadModifierImpl& triad)
{
    QVxTriadDisplayListBuilder(list, triad, 1).BuildUnderMouse();
}

// Members are initialised in the order of their declaration. The drawn mask is made from the
// selectable one, and dimming needs the active zone, so the declarations have to stay in that
// order. An inert triad, or one without an active dimension, has no active zone, and then nothing
// is dimmed either.
QVxTriadDisplayListBuilder::QVxTriadDisplayListBuilder(VOxDisplayList& list, QVxTriadModifierImpl& triad, float opacity)
    : m_triad(triad), m_colors(*KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()),
      m_flags(triad.GetTriadDisplayFlags()), m_selectable(triad.SelectableTriadSegments()),
      m_drawn(m_selectable | triad.AssociatedTriadSegments()),
      m_active(!triad.Inert() && triad.HasActiveDimension() ? triad.GetHotZone() : T::None), m_opacity(opacity),
      m_dimsOthers(m_active && HasFlag(Flag::DimOthers) && triad.IsDragging()), m_parts(new VOxDisplayList)
{
    // Lengths are in the triad's own units, along an axis from the origin. A long arrow has its
    // shaft up to 0.75 and its head up to 1, a short one its shaft up to 0.3 and its head up to
    // 0.5.
    const bool isShort = HasFlag(Flag::ShortArrows | Flag::Grips);
    m_tip = isShort ? 0.5 : 1;
    m_head = isShort ? 0.2 : 0.25;
    m_shaftEnd = m_tip - m_head;
    const double size = KAxUtil::GetPreferences()->GetDisplayPreferences()->GetTriadSizeScale();
    // Pieces around the cones and cylinders, more for a larger triad so that they still look
    // round: 8 at size 0.3, 16 at 0.5, 24 at 1 and 48 at 1.6.
    m_segments = size < 0.4 ? 8 : size < 0.8 ? 16 : 24 * std::max(1, int(size + 0.5));

    if (HasFlag(Flag::Grips) && KAxUtil::GetPreferences()->GetDisplayPreferences()->GetManipulatorStyle() != 1)
        m_grips = {0.3, 0.2, 0.2, 0.75, true};

    // The difference is in the axes that both transforms are given in, and the inverse brings it
    // into those of the triad at its start. If the triad is turned by 90° about Z and moved by (5,
    // 0, 0), the result is (0, −5, 0), which is a move against its own Y.
    m_displacement = triad.GetPendingXformOfTriad().translation() - triad.GetOriginalXfromOfTriad().translation();
    m_displacement.transformBy(triad.GetOriginalXfromOfTriad().inverse());

    // Nothing of the model hides it. What lies behind the model is fainter, though: the first pass lets the model shine
    // through, the second draws only what is in front of it.
    const auto overModel = MakeCounted<VOxPrimAttrStack>();
    overModel->Push(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, kPriority));
    // The vector holds a pointer to the stack, so the transparency that is pushed below still
    // reaches the first pass. With grips there is just this one pass, and what lies behind the
    // model is drawn as strongly as the rest.
    std::vector passes{overModel};
    if (!HasFlag(Flag::Grips)) {
        constexpr float kBehindModel = 0.625f;
        overModel->Push(MakeCounted<VOxTransparencyOverridePrimAttr>(kBehindModel, true, kPriority));
        passes.push_back(MakeCounted<VOxPrimAttrStack>());
    }
    m_parts->PushAttribute(MakeCounted<VOxMultiPassPrimAttr>(std::move(passes), 1));
    // The list is hung in while it is still empty. Parts that are added to it later show up in the
    // caller's list without another step.
    list.Add(m_parts, 0);
}

void QVxTriadDisplayListBuilder::ShowOnly(const QVxTriadSegments& segments)
{
    m_selectable = segments.selectable;
    m_drawn = segments.selectable | segments.associated;
}

void QVxTriadDisplayListBuilder::Build()
{
    // Comes first because it takes bits out of m_drawn. A part that was added before would stay,
    // and its neighbours would be laid out as if the hidden ones were there.
    if (HasFlag(Flag::HideEdgeOn))
        LeaveOutEdgeOn();
    AddBall();
    for (int axis = 0; axis < 3; ++axis) {
        // The Y arrow also has to be in the second mask of selectable segments. X and Z depend on
        // m_drawn alone.
        const bool isAllowed = axis != 1 || m_triad.SecondSelectableSegments() & T::DragY;
        if (IsDrawn(kDrags[axis]) && isAllowed)
            AddArrow(axis);
    }
    for (int axis = 0; axis < 3; ++axis) {
        if (IsDrawn(kRotations[axis]))
            HasFlag(Flag::Grips) ? AddRotationGrip(axis) : AddRing(axis);
        if (IsDrawn(kLabels[axis]))
            AddLabel(axis);
        if (IsDrawn(kPlanes[axis]))
            AddPlane(axis);
        // Handles for scaling along an axis or in a plane exist with grips alone. Without that
        // flag their bits may be set, and nothing is drawn for them.
        if (HasFlag(Flag::Grips) && IsDrawn(kAxisScales[axis]))
            AddAxisScale(axis);
        if (HasFlag(Flag::Grips) && IsDrawn(kPlaneScales[axis]))
            AddPlaneScale(axis);
        if (HasFlag(Flag::Grips) && IsDrawn(kScaleGuides[axis]) && IsActive(kAxisScales[axis]))
            AddGuide(kAxes[axis], 1.5, kAxisScales[axis]);
    }
    if (IsDrawn(T::EdgeArc) && m_triad.SecondSelectableSegments() & T::EdgeArc)
        AddEdgeArc();
    if (IsDrawn(T::eDragRadius))
        AddRadiusRing();
    AddSphereRotation();
}

// Parts that would look like lines.
void QVxTriadDisplayListBuilder::LeaveOutEdgeOn()
{
    // Seen along X, the X arrow is a point, and the circles about Y and Z and the planes that
    // contain X are lines. What stays is the arrows of Y and Z, the rotation about X and the plane
    // YZ.
    static constexpr uint32_t kHidden[] = {
        T::DragX | T::RotateY | T::RotateZ | T::PlaneXZ | T::PlaneXY | T::ScaleX | T::ScaleXZ | T::ScaleXY,
        T::DragY | T::RotateX | T::RotateZ | T::PlaneYZ | T::PlaneXY | T::ScaleY | T::ScaleYZ | T::ScaleXY,
        T::DragZ | T::RotateX | T::RotateY | T::PlaneYZ | T::PlaneXZ | T::ScaleZ | T::ScaleYZ | T::ScaleXZ};
    const VOxGraphicsContext* context = VOxSceneUtil::GetActiveGraphicsContext();
    if (!context)
        return;
    const PkGeVector3d view = context->GetCamera().GetViewDirection();
    // The pending transform is applied first and the one to the scene second, because the view
    // direction is compared in the scene. Without an active context there is no view, and nothing
    // is left out.
    const PkGeMatrix3d toScene = m_triad.EditedToScene() * m_triad.GetPendingXformOfTriad();
    for (int axis = 0; axis < 3; ++axis) {
        // A copy, since transformBy changes the vector in place and the table of axes must stay as
        // it is.
        PkGeVector3d direction = kAxes[axis];
        if (direction.transformBy(toScene).isParallelTo(view)) {
            m_drawn &= ~kHidden[axis];
            return;
        }
    }
}

// --- Colours ---------------------------------------------------------------------------------------------------------

bool QVxTriadDisplayListBuilder::IsSinglePart() const
{
    // An arrow alone, or an arrow with one rotation, needs no colours to tell the axes apart and
    // gets the inactive colour. Three arrows count 3 and keep their axis colours, and so does a
    // count of 0.
    const int count = std::popcount(m_drawn & (T::kAxialDrags | T::kAxialRotations | T::RotateSphere | T::eDragRadius));
    return count == 1 || count == 2;
}

namespace {
// Documents can have appearances for triads, which go by their names.
JOxColor ChooseColor(const wchar_t* appearance, const JOxColor& usual)
{
    // Without an active document, or when it has no style of that name, the usual colour is used.
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveEditingDocument();
    const auto own = TQuRefCast<ZOxRenderingStyle>(
        document ? KUxStylesManager::FindStyle(document->GetTQuDb(),
                                               {KUxStylesManager::c_RenderingCollection, appearance}, StylesOfDocument)
                 : nullptr);
    return own ? KUxTavrineUtil::GetAppearanceColor(own->GetAsset()) : usual;
}
} // namespace

JOxColor QVxTriadDisplayListBuilder::GetColor(EHotZone zone, const JOxColor& usual) const
{
    // The order is the rank: a highlight of the whole triad beats the active part, and that beats
    // whether the part can be selected. A part that is drawn because it is merely associated gets
    // the unselectable colour unless one of the first two applies.
    if (m_triad.GetHighlight())
        return ChooseColor(L"QVxTriadHighlightColor", {1, 0.788f, 0.055f, 1});
    if (IsActive(zone))
        return ChooseColor(L"QVxTriadHotzoneColor", m_colors.GetGripHighlightingColor());
    return m_selectable & zone ? ChooseColor(L"QVxTriadColor", usual)
                               : ChooseColor(L"QVxTriadUnselectableColor", m_colors.GetTriadUnselectableColor());
}

JOxColor QVxTriadDisplayListBuilder::GetAxisColor(int axis) const
{
    if (HasFlag(Flag::Grips))
        return m_colors.GetLinearMoveGripColor();
    if (IsSinglePart())
        return m_colors.GetTriadInactiveColor();
    return axis == 0 ? m_colors.GetTriadXColor() : axis == 1 ? m_colors.GetTriadYColor() : m_colors.GetTriadZColor();
}

QVxTriadDisplayListBuilder::List QVxTriadDisplayListBuilder::AddPart(EHotZone zone, const Look& look)
{
    Look own = look;
    own.color = GetColor(zone, look.color);
    // The colour may come from an appearance with an alpha of its own. The caller's alpha is put
    // back, as the planes rely on it to let the model show through their fill.
    own.color.alpha = look.color.alpha;
    return AddDecoration(zone, own);
}

QVxTriadDisplayListBuilder::List QVxTriadDisplayListBuilder::AddDecoration(EHotZone zone, const Look& look)
{
    constexpr float kDimmed = 0.1f;
    Look own = look;
    // Multiplied, so that a see-through part stays fainter than a solid one: a plane of 0.5 goes
    // down to 0.05. AddPlain multiplies by the opacity of the whole triad after that.
    if (m_dimsOthers && !IsActive(zone))
        own.color.alpha *= kDimmed;

    // Calls for the same zone share one list, which the first of them makes. That is how the fill
    // and the outline of a plane, which differ in colour, stay together under one id.
    List part = TQuRefCast<VOxDisplayList>(m_parts->FindItem(zone, 0));
    if (!part) {
        part = List(new VOxDisplayList);
        m_parts->Add(part, zone);
    }
    return AddPlain(*part, zone, own);
}

QVxTriadDisplayListBuilder::List QVxTriadDisplayListBuilder::AddPlain(VOxDisplayList& parent, uint32_t id,
                                                                      const Look& look)
{
    List list(new VOxDisplayList);
    JOxColor color = look.color;
    color.alpha *= m_opacity;
    list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color, kPriority));
    list->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{look.pattern, look.width}, kPriority));
    if (look.scaling == Scaling::OnScreen)
        list->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(GetTriadScreenExtent(), look.anchor, 1.0, 1));
    parent.Add(list, id);
    return list;
}

// --- The parts -------------------------------------------------------------------------------------------------------

void QVxTriadDisplayListBuilder::AddBall()
{
    // The order is the rank, because the balls would lie in the same place: the first zone that is
    // drawn gets the ball, and the others get none.
    static constexpr EHotZone kBalls[] = {T::OriginSphere, T::DragSphere, T::Scale, T::eFollowEdgesSphere,
                                          T::eFollowEdge};
    const auto found = std::ranges::find_if(kBalls, [&](EHotZone zone) { return IsDrawn(zone); });
    if (found == std::end(kBalls)) {
        // Without a zone for the ball, a faint one with id 0 marks the centre, but just for a
        // complete set of three rotations or three arrows. The comparison with the whole mask
        // matters, as one common bit would not be enough.
        const bool isWhole =
            (m_drawn & T::kAxialRotations) == T::kAxialRotations || (m_drawn & T::kAxialDrags) == T::kAxialDrags;
        if (!isWhole)
            return;
        JOxColor color = m_colors.GetGlobalScaleGripColor();
        color.alpha = 0.2f;
        Add<VOxDisplayListSphere>(AddPlain(*m_parts, 0, {color}), 0, kOrigin, kSmallBall);
        return;
    }
    const EHotZone zone = *found;
    const bool isSmall = HasFlag(Flag::Grips) || IsDrawn(T::eFollowEdge | T::eFollowEdgesSphere);
    // The radius is 0.1 for the drag sphere, 0.15 for an origin sphere with room around it, and
    // 0.08 for the rest.
    const double radius = zone == T::DragSphere ? 0.1 : zone == T::OriginSphere && !isSmall ? 0.15 : kSmallBall;
    const JOxColor color = zone == T::OriginSphere ? m_colors.GetGlobalMoveGripColor()
                           : zone == T::Scale      ? m_colors.GetGlobalScaleGripColor()
                                                   : m_colors.GetTriadInactiveColor();
    Add<VOxDisplayListSphere>(AddPart(zone, {color}), zone, kOrigin, radius);
    if (IsActive(T::eFollowEdge))
        AddEdgeArrows();
}

// The two ways along the edge.
void QVxTriadDisplayListBuilder::AddEdgeArrows()
{
    const List arrows = AddPart(T::eFollowEdge, {m_colors.GetTriadInactiveColor()});
    for (const PkGeVector3d& direction : {PkGeVector3d::kXAxis, -PkGeVector3d::kXAxis})
        AddArrowSolids(arrows, T::eFollowEdge, direction, 0, kShaftRadius);
}

void QVxTriadDisplayListBuilder::BuildUnderMouse()
{
    // While the edge is active, AddBall draws these arrows in the main list. They are left out
    // here so that they don't appear twice.
    if (IsDrawn(T::eFollowEdge) && !IsActive(T::eFollowEdge))
        AddEdgeArrows();
}

void QVxTriadDisplayListBuilder::AddArrowSolids(const List& list, EHotZone zone, const PkGeVector3d& direction,
                                                double start, double shaft)
{
    // The start moves head and shaft together. The cone has its point at the tip and its base
    // where the shaft ends, so the two meet without a gap.
    Add<VOxDisplayListRefinedCone>(list, zone, kOrigin, direction, start + m_tip, start + m_shaftEnd, kHeadRadius,
                                   m_segments);
    Add<VOxDisplayListCylinder>(list, zone, kOrigin, direction, start, start + m_shaftEnd, shaft, m_segments);
}

void QVxTriadDisplayListBuilder::AddArrow(int axis)
{
    const EHotZone zone = kDrags[axis];
    const bool showsDisplacement = HasFlag(Flag::Displacement);
    // Only the X arrow turns to follow the move. At −3 it points along −X, and at exactly 0 the
    // sign of the drag factor decides, so that it already points the way a positive value will go.
    const bool isTurned = axis == 0 && showsDisplacement &&
                          (m_displacement.x < 0 || (m_displacement.x == 0 && m_triad.DragScaleFactorForDistance() < 0));
    const PkGeVector3d direction = isTurned ? -kAxes[axis] : kAxes[axis];
    double start = 0;
    // Moves the arrow back by its full length so that its point touches the origin. A long one
    // then has its shaft from −1 to −0.25 and its head from −0.25 to 0.
    if (m_triad.GetPositionAtTip())
        start = -m_tip;
    else if (HasFlag(Flag::Grips))
        start = IsInside(axis) ? m_grips.inside : m_grips.arrow;

    const List arrow = AddPart(zone, {GetAxisColor(axis)});
    AddArrowSolids(arrow, zone, direction, start, showsDisplacement ? kShaftRadius / 2 : kShaftRadius);
    // A grip arrow starts away from the ball, and this line bridges the gap from the ball's
    // surface at 0.08. It is left out where a scale handle stands between them.
    if (HasFlag(Flag::Grips) && start > 0 && !m_grips.isScaleOutside && !IsDrawn(kAxisScales[axis])) {
        const List connector = AddPlain(*m_parts, 0, {m_colors.GetTriadInactiveColor()});
        Add<VOxDisplayListLine>(connector, 0, kOrigin + direction * kSmallBall, kOrigin + direction * start);
    }
    if (HasFlag(Flag::Grips) && IsActive(zone))
        AddGuide(direction, start);
    if (showsDisplacement)
        AddDisplacement(axis);
}

bool QVxTriadDisplayListBuilder::IsInside(int axis) const
{
    return HasFlag(Flag::GripsMoveInwards) && !IsDrawn(kAxisScales[axis]);
}

QVxTriadDisplayListBuilder::List QVxTriadDisplayListBuilder::AddGuides(EHotZone zone)
{
    // Goes straight to AddPlain, so guides keep the highlighting colour and aren't dimmed with the
    // other parts.
    return AddPlain(*m_parts, zone,
                    {m_colors.GetGripHighlightingColor(), 1, Scaling::OnScreen, JOxLineStyle::kShortDashed});
}

// From the origin to what is dragged.
void QVxTriadDisplayListBuilder::AddGuide(const PkGeVector3d& direction, double length, EHotZone zone)
{
    Add<VOxDisplayListLine>(AddGuides(zone), zone, kOrigin, kOrigin + direction * length);
}

void QVxTriadDisplayListBuilder::AddRing(int axis)
{
    const EHotZone zone = kRotations[axis];
    // The next two axes in cyclic order, so that a positive turn about this one leads from the
    // first to the second. For Y they are Z and X.
    const PkGeVector3d &next = kAxes[(axis + 1) % 3], &last = kAxes[(axis + 2) % 3];
    const double radius = m_shaftEnd / 2;
    // The quarter arc is moved off the origin along both axes. With a shaft of 0.75 the centre is
    // at 0.1875 on each and the radius is 0.375, so the arc runs from (0.5625, 0.1875) to (0.1875,
    // 0.5625). The two cones continue it beyond its ends and point away from it.
    const PkGePoint3d center = kOrigin + (next + last) * (m_shaftEnd / 4);
    const List ring = AddPart(zone, {GetAxisColor(axis), 4});
    Add<VOxDisplayListRefinedCone>(ring, zone, center + next * radius, -last, m_head / 2, 0, kHeadRadius / 2,
                                   m_segments);
    Add<VOxDisplayListRefinedCone>(ring, zone, center + last * radius, -next, m_head / 2, 0, kHeadRadius / 2,
                                   m_segments);
    Add<VOxDisplayListArc>(ring, zone, PkGeCircArc3d(center, kAxes[axis], next, radius, 0, std::numbers::pi / 2));
    // With no arrow to show what the ring turns about, a dashed line through the origin stands in
    // for the axis.
    if (!IsDrawn(kDrags[axis])) {
        const List line = AddPlain(*m_parts, 0, {GetAxisColor(axis), 1, Scaling::OnScreen, JOxLineStyle::kShortDashed});
        Add<VOxDisplayListLine>(line, 0, kOrigin - kAxes[axis] * m_tip, kOrigin + kAxes[axis] * m_tip);
    }
}

void QVxTriadDisplayListBuilder::AddRotationGrip(int axis)
{
    const EHotZone zone = kRotations[axis];
    const int last = (axis + 2) % 3;
    // Shaft and head add up to the tip, so the ball lies 0.23 beyond the tip of an arrow that
    // starts at the same distance. The grip for X sits on Z, the one for Y on X and the one for Z
    // on Y, which gives each axis one ball.
    const double radius = 2 * 0.04 + m_shaftEnd + m_head + 0.15 + (IsInside(axis) ? m_grips.inside : m_grips.arrow);
    Add<VOxDisplayListSphere>(AddPart(zone, {m_colors.GetRotateSphereGripColor()}), zone,
                              kOrigin + kAxes[last] * radius, 0.85 * kSmallBall);

    // The way that it takes, and the whole circle while it is dragged.
    const auto addArc = [&](const Look& look, double span) {
        // Angles count from the axis with the ball, so the arc reaches equally far to both sides
        // of it. A span of π closes the circle, and π/7 shows about 26° each way. While another
        // part is dragged there is no arc.
        Add<VOxDisplayListArc>(AddDecoration(zone, look), zone,
                               PkGeCircArc3d(kOrigin, kAxes[axis], kAxes[last], radius, -span, span));
    };
    if (IsActive(zone)) {
        addArc({m_colors.GetGripHighlightingColor(), 3, Scaling::OnScreen, JOxLineStyle::kShortDashed},
               std::numbers::pi);
        AddGuide(kAxes[axis], radius);
    } else if (!m_triad.IsDragging())
        addArc({m_colors.GetRotateLeadingLineColor(), 1, Scaling::OnScreen, JOxLineStyle::kShortDashed},
               std::numbers::pi / 7);

    // The sector lies along the axis with the ball, where an inner scale handle would cover it.
    // Its radius is 0.15 less than the ball's distance, which leaves a gap of 0.082 before the
    // ball's surface.
    const bool hasRoom = m_grips.isScaleOutside || !IsDrawn(kAxisScales[last]);
    if (HasFlag(Flag::RotationSector) && hasRoom && !IsDrawn(kDrags[axis]))
        AddRotationSector(axis, radius - 0.15);
}

// Between the origin and the grip.
void QVxTriadDisplayListBuilder::AddRotationSector(int axis, double radius)
{
    // 10° to each side, so the 8 pieces of the sector cover 2.5° each.
    constexpr double kHalf = std::numbers::pi / 18;
    const PkGeCircArc3d arc(kOrigin, kAxes[axis], kAxes[(axis + 2) % 3], radius, -kHalf, kHalf);
    Add<VOxDisplayListMesh>(AddDecoration(kRotations[axis], {m_colors.GetRotateSectorColor()}), kRotations[axis],
                            MakeSector(arc, -kHalf, kHalf, 8));
}

void QVxTriadDisplayListBuilder::AddLabel(int axis)
{
    static constexpr UINT kTexts[] = {MSG_TRIAD_X, MSG_TRIAD_Y, MSG_TRIAD_Z};
    // Clear of the arrowhead by 0.26: with a tip at 1 the text stands at 1.26.
    const double distance = 2 * 0.04 + m_shaftEnd + m_head + 0.1 + 0.08;
    Add<VOxDisplayListText>(AddPart(kLabels[axis], {GetAxisColor(axis)}), kLabels[axis],
                            JAxUtil::LoadJAxMessage(kTexts[axis]), kOrigin + kAxes[axis] * distance);
}

void QVxTriadDisplayListBuilder::AddPlane(int axis)
{
    const EHotZone zone = kPlanes[axis];
    // A ball at the origin has no direction, so it takes the colour of X whatever the plane is.
    // The balls of two planes would coincide.
    if (HasFlag(Flag::PlanesAsBalls) && !HasFlag(Flag::Grips)) {
        Add<VOxDisplayListSphere>(AddPart(zone, {GetAxisColor(0)}), zone, kOrigin, kSmallBall);
        return;
    }
    JOxColor color = HasFlag(Flag::Grips) ? m_colors.GetPlanarMoveGripColor() : m_colors.GetWorkFeatureColor();
    color.alpha = HasFlag(Flag::Grips) ? kGripFill : 0.5f;
    const PkGeVector3d next = kAxes[(axis + 1) % 3], last = kAxes[(axis + 2) % 3];
    // A grip is a square set off from the origin along both axes. Otherwise the square begins at
    // the origin, with two sides on the axes.
    const PkGePoint3d corner = HasFlag(Flag::Grips) ? kOrigin + (next + last) * m_grips.plane : kOrigin;
    const std::vector<PkGePoint3d> points{corner, corner + next * kPlaneSize, corner + (next + last) * kPlaneSize,
                                          corner + last * kPlaneSize};
    const List plane = AddPart(zone, {color});
    Add<VOxDisplayListMesh>(plane, zone, points, std::vector<uint32_t>{0, 1, 2, 0, 2, 3});
    color.alpha = 1;
    // The loop for a grip repeats its first point to close. The other square gets just its two
    // outer sides, for XY from (0.35, 0) over (0.35, 0.35) to (0, 0.35), as the inner ones lie on
    // the axes.
    Add<VOxDisplayListPolyLine>(AddPart(zone, {color}), zone,
                                HasFlag(Flag::Grips)
                                    ? std::vector<PkGePoint3d>{points[0], points[1], points[2], points[3], points[0]}
                                    : std::vector<PkGePoint3d>{points[1], points[2], points[3]});
}

void QVxTriadDisplayListBuilder::AddAxisScale(int axis)
{
    const EHotZone zone = kAxisScales[axis];
    const PkGeVector3d& direction = kAxes[axis];
    const List handle = AddPart(zone, {m_colors.GetLinearScaleGripColor()});
    if (m_grips.isScaleOutside) {
        // Begins 0.73 beyond the length of an arrow. Counted from there, one cone points back to
        // the origin at 0, the shaft runs from 0.15 to 0.45, and the other cone points outwards at
        // 0.65, so the handle is a double arrow.
        const double start = 2 * 0.04 + m_shaftEnd + m_head + 0.15 + 0.3 + 0.2;
        Add<VOxDisplayListCylinder>(handle, zone, kOrigin, direction, start + 0.15, start + 0.45, kShaftRadius,
                                    m_segments);
        Add<VOxDisplayListRefinedCone>(handle, zone, kOrigin, direction, start + 0.65, start + 0.45, kHeadRadius,
                                       m_segments);
        Add<VOxDisplayListRefinedCone>(handle, zone, kOrigin, direction, start, start + 0.15, 0.075, m_segments);
        if (m_active && !IsActive(zone))
            AddGuide(direction, start);
        return;
    }
    // Between ball and arrow there is room for a plain bar, which turns into a double arrow with
    // points at 0.2 and 0.7 once it is active. The inner cone ends at 0.3125, just past the start
    // of the shaft at 0.305, so no gap shows.
    if (!IsActive(zone)) {
        Add<VOxDisplayListCylinder>(handle, zone, kOrigin, direction, m_grips.inside, 0.6, kShaftRadius, m_segments);
        return;
    }
    Add<VOxDisplayListCylinder>(handle, zone, kOrigin, direction, 0.305, 0.55, kShaftRadius, m_segments);
    Add<VOxDisplayListRefinedCone>(handle, zone, kOrigin, direction, 0.7, 0.55, 0.075, m_segments);
    Add<VOxDisplayListRefinedCone>(handle, zone, kOrigin, direction, 0.2, 0.3125, 0.05625, m_segments);
}

void QVxTriadDisplayListBuilder::AddPlaneScale(int axis)
{
    const EHotZone zone = kPlaneScales[axis];
    const PkGeVector3d next = kAxes[(axis + 1) % 3], last = kAxes[(axis + 2) % 3];
    const PkGePoint3d center = kOrigin + (next + last) * m_grips.planeScale;
    constexpr double kQuarter = std::numbers::pi / 2;
    const PkGeCircArc3d arc(center, kAxes[axis], next, kPlaneSize, 0, kQuarter);
    VOxDisplayListMesh::Geometry disc = MakeSector(arc, 0, kQuarter, 16);
    JOxColor color = m_colors.GetPlanarScaleGripColor();
    const List handle = AddPart(zone, {color});
    Add<VOxDisplayListMesh>(handle, zone, disc);
    color.alpha = kGripFill;
    Add<VOxDisplayListMesh>(AddPart(zone, {color}), zone, disc);
    // The points already begin with the centre, and repeating it at the end closes the outline. It
    // is appended last, so the corners of the triangles keep their indices.
    disc.points.push_back(center);
    Add<VOxDisplayListPolyLine>(handle, zone, disc.points);
    if (!IsActive(zone))
        return;
    // It grows and shrinks along the diagonal.
    const List guides = AddGuides();
    // One arc from 0° to 90° lies outside the quarter disc, the other from 180° to 270° on the
    // side of the origin. Both have a radius of 0.455, which is 1.3 times that of the disc.
    for (const double start : {0.0, 2 * kQuarter})
        Add<VOxDisplayListArc>(guides, 0,
                               PkGeCircArc3d(center, kAxes[axis], next, 1.3 * kPlaneSize, start, start + kQuarter));
}
