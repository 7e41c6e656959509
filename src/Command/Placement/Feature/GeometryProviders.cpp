/*
 * Lets the user pick geometry for the elements of a stored feature and draws a sign for each
 * element in the hint preview. A provider runs one picking step, whose filter admits kinds of
 * objects and whose Takes looks closer at the candidate. When the step is done, the set goes to
 * the element context, and from there GetPick and MakePicked read it. The sign comes from the pick
 * during placement and from the hint stored with the template otherwise. The providers differ in
 * filter, test and sign; the base class runs the steps and looks after the display lists.
 */
#include "Command/Placement/Feature/GeometryProviders.h"

#include "Command/Measure/Resources.h"
#include "Command/Placement/Feature/CatalogGlyphs.h"
#include "Command/Placement/Feature/ProviderCoordinator.h"
#include "Command/Placement/Feature/Resources.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VO/SceneUtil.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Template/TemplateHints.h"

#include <numbers>

// --- Colours ---------------------------------------------------------------------------------------------------------

SmartPtr<VOxPrimitiveAttr> QVxHintColors::Make(const QVxPlacementInterfaceElementCtx& element, bool isActive,
                                               float alpha)
{
    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    // Being active comes before being satisfied: an element that has its pick and is being picked
    // again shows the selection colour.
    JOxMaterial material(isActive                ? scheme.GetPrimarySelectColor()
                         : element.IsSatisfied() ? scheme.GetFullConstrainCurveColor()
                                                 : scheme.GetUnderConstrainedCurveColor());
    material.SetTransparency(alpha);
    return MakeCounted<VOxColorMaterialPrimAttr>(material);
}

// Puts a new stack in place of the old one, so earlier colours do not pile up. An item that is
// null is passed over, which lets Highlight run before there is a sign.
void QVxHintColors::Replace(const TQuRef<VOxDisplayListItem>& item,
                            const std::vector<SmartPtr<VOxPrimitiveAttr>>& attributes)
{
    if (!item)
        return;
    const auto stack = MakeCounted<VOxPrimAttrStack>();
    for (const SmartPtr<VOxPrimitiveAttr>& attribute : attributes)
        stack->Push(attribute);
    item->SetAttributes(stack);
}

double QVxHintColors::GetLengthOf(double pixels)
{
    const VOxGraphicsContext* context = VOxSceneUtil::GetActiveGraphicsContext();
    // Without an active view there is no scale, and a length of 1 keeps the signs from shrinking
    // to nothing.
    return context && context->GetDrawTarget() ? context->GetDrawTarget()->DeviceToWorld(pixels, 0) : 1;
}

namespace {
constexpr double kHalfSquare = 80; // pixels

// Half the side of a square sign, in model units. It is read when a sign is built and goes into
// its coordinates, so a later zoom changes the size on the screen until the sign is built again.
double GetHintUnit()
{
    return QVxHintColors::GetLengthOf(kHalfSquare);
}

SmartPtr<VOxPrimitiveAttr> MakeThickLines()
{
    JOxLineStyle thick;
    thick.width = KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetThickLineWidth();
    return MakeCounted<VOxLineStylePrimAttr>(thick);
}
} // namespace

// --- The picking step ------------------------------------------------------------------------------------------------

QVxGeometryProviderSelState::~QVxGeometryProviderSelState() = default;

YUxEventTarget* QVxGeometryProviderSelState::OnActivate()
{
    // The filter is made once for each run of the step. The coordinator and the edit context work
    // on it before the base state gets it, and m_ownFilter keeps it alive, since the base is given
    // a plain pointer.
    if (!m_ownFilter) {
        m_ownFilter = m_provider->CreateFilter();
        m_provider->GetCoordinator()->PreviewEngine()->ShowPartForPicking();
        VOxScenePath path(GetDocument()->GetSceneRoot());
        m_provider->GetCoordinator()->PreviewFilter(path, m_ownFilter.get());
        GetEditContext()->CompleteFilter(m_ownFilter.get());
        SetFilter(m_ownFilter.get());
        SetFlags(SelectOne | UsePreSelection);
        SetCursorShape(IDC_PLACEMENT_PICK_CURSOR);
    }
    return QVxSelectorState::OnActivate();
}

void QVxGeometryProviderSelState::OnTerminate(int64_t reason)
{
    QVxSelectorState::OnTerminate(reason);
    // Taken from the base state first, because the next line destroys the filter.
    SetFilter(nullptr);
    m_ownFilter = nullptr;
}

YUxTargetStatus QVxGeometryProviderSelState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                      const SmartPtr<ZOxSelectionSet>& highlight)
{
    // The filter has let the candidate through by its kind; Takes now judges its shape. A refused
    // one never reaches the base state and so is not highlighted by it. The cursor is set both
    // ways, or the refusing one would stay after a bad candidate.
    const bool isTaken = m_provider->Takes(candidate);
    SetCursorShape(isTaken ? UINT(IDC_PLACEMENT_PICK_CURSOR) : IDC_MEASURE_REFUSE_CURSOR);
    return isTaken ? QVxSelectorState::OnSelect(candidate, highlight) : YUxTargetStatus();
}

bool QVxGeometryProviderSelState::OnNoSelect(YUxEvent*)
{
    SetCursorShape(IDC_MEASURE_REFUSE_CURSOR);
    return true;
}

// --- What all steps have in common -----------------------------------------------------------------------------------

QVxGeometryProvider::QVxGeometryProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element,
                                         const wchar_t* setName)
    : QVxInterfaceProvider(coordinator, element), m_setName(setName)
{
}

QVxGeometryProvider::~QVxGeometryProvider() = default;

// Null before the first activation and after the end, as the picking step exists just in between.
// The step still owns the filter, so the pointer must not be kept beyond OnTerminate.
ZOxSelectionFilter* QVxGeometryProvider::GetFilter() const
{
    return m_selState ? m_selState->GetFilter() : nullptr;
}

YUxEventTarget* QVxGeometryProvider::OnActivate()
{
    // Step and set are made once and live until OnTerminate, which removes the set under the same
    // name. The prompt, below, is renewed at each activation.
    if (!m_selState) {
        m_selState = std::make_unique<QVxGeometryProviderSelState>(this);
        m_set = GetSelectionSetMgr()->Add(m_setName);
        m_selState->SetSelectionSet(m_set);
    }
    m_selState->SetUseStatusStr(true);
    m_selState->SetStatusStr(GetElementCtx()->Prompt());
    SetElementActive(true);
    Highlight(true);
    return nullptr;
}

ZOxState* QVxGeometryProvider::OnNextState(ZOxState* finished)
{
    // Begins with the picking step and ends after it: null as the finished state leads to the
    // step, the step itself leads to null. A different finished state leads back to the step.
    return finished && finished == m_selState.get() ? nullptr : m_selState.get();
}

void QVxGeometryProvider::OnChildFinished(ZOxState* child, int64_t reason)
{
    // Other reasons, such as giving up, leave the element with what it had before.
    if (child != m_selState.get() || (reason != yux::kDone && reason != yux::kNext))
        return;
    // The set is handed over before the preview is renewed, because GetPick reads it from the
    // element and not from m_set.
    GetElementCtx()->SetSelectionSet(m_set);
    GetElementCtx()->SetSatisfied(true);
    GetActiveDocument()->GetSelectionSetMgr()->GetPreSelectionSet()->Subtract(m_set);
    GetCoordinator()->UpdateHintPreview();
}

void QVxGeometryProvider::OnTerminate(int64_t)
{
    // The element is made inactive before the colours are renewed and before the set is emptied.
    // With m_set and m_selState null, the next OnActivate builds both again.
    SetElementActive(false);
    Highlight(false);
    if (m_set) {
        m_set->RemoveAll();
        GetSelectionSetMgr()->Remove(m_setName, m_set);
    }
    m_set = nullptr;
    m_selState = nullptr;
}

// One pick is returned, several give null because none of them can be preferred. With no pick at
// all, a feature that is being edited falls back on its stored reference; in other commands the
// result is null.
SmartPtr<ZOxSelection> QVxGeometryProvider::GetPick() const
{
    const SmartPtr<ZOxSelectionSet>& picks = GetElementCtx()->GetSelectionSet();
    if (!picks->IsEmpty())
        return picks->GetCount() == 1 ? picks->GetFirst() : nullptr;
    if (GetCoordinator()->PreviewEngine()->GetCommandType() != QVX_EDIT_PLACED)
        return nullptr;
    const auto* machinery = static_cast<const QVxGeometryElementMachinery*>(GetElementMachinery());
    return QVxReferenceUtil::MakeSelection(machinery->GetStoredReference());
}

std::unique_ptr<PkGeEntity3d> QVxGeometryProvider::GetPickedGeometry() const
{
    // The caller owns the geometry. Null stands both for no pick and for a pick that is not a
    // geometry selection, so users of it test one thing.
    const auto pick = DynamicCast<QVxGeometrySelection>(GetPick());
    return pick ? pick->AllocPkGeRep() : nullptr;
}

// --- Their signs -----------------------------------------------------------------------------------------------------

void QVxGeometryProvider::Show(const TQuRef<VOxDisplayList>& hints, const Sign& sign)
{
    // The items come as plain pointers and belong to the new list once they are added. An empty
    // half makes no list, so a curve, which has lines alone, leaves m_surfaces as it was. The
    // lists are kept in the members, or Hide and OwnsDisplayItem could not find them again.
    const auto add = [&](TQuRef<VOxDisplayList>& list, const std::vector<VOxDisplayListItem*>& items) {
        if (items.empty())
            return;
        list = TQuRef<VOxDisplayList>(new VOxDisplayList);
        for (VOxDisplayListItem* item : items)
            list->Add(TQuRef<VOxDisplayListItem>(item));
        hints->Add(list, GetElementCtx()->GetDisplayId());
    };
    add(m_lines, sign.lines);
    add(m_surfaces, sign.surfaces);
}

// Only what is in this list: the sign may stand in the other one.
void QVxGeometryProvider::Hide(const TQuRef<VOxDisplayList>& hints)
{
    // A member is cleared just when its list was really taken out of these hints; otherwise the
    // sign would still be shown elsewhere with nobody able to remove it.
    for (TQuRef<VOxDisplayList>* list : {&m_lines, &m_surfaces})
        if (*list && hints->Remove(*list, true))
            *list = {};
}

void QVxGeometryProvider::CreateDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement)
{
    if (HasDriver() || !IsShownIn(isInPlacement))
        return;
    Sign sign;
    // The new sign is made before the old one is touched. When there is neither pick nor hint to
    // make it from, the method ends here and what is shown stays.
    if (isInPlacement ? !MakePicked(sign) : !MakeAuthored(sign))
        return;
    // The braces hold copies of both references, so Hide may clear the members while the loop
    // runs.
    for (const TQuRef<VOxDisplayList>& list : {m_lines, m_surfaces})
        if (list && list->GetOwner())
            Hide(list->GetOwner()); // it may stand in the other one by now
    Show(hints, sign);
    // New lists come without attributes, so the colours have to be set after Show.
    Highlight(IsElementActive());
}

void QVxGeometryProvider::UpdateDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement)
{
    if (HasDriver())
        return;
    // Works from the pick alone, whichever display is updated. Without a usable pick the present
    // sign is kept, so an authored sign lasts until something is picked.
    if (Sign sign; MakePicked(sign)) {
        Hide(hints);
        // Show passes the new items to lists that own them. In the other case the old sign is just
        // taken away and no list receives the items, so they are deleted by hand.
        if (isInPlacement)
            Show(hints, sign);
        else
            for (const auto& items : {sign.lines, sign.surfaces})
                for (VOxDisplayListItem* item : items)
                    delete item;
    }
    Highlight(IsElementActive());
}

void QVxGeometryProvider::RemoveDisplay(const TQuRef<VOxDisplayList>& hints, bool)
{
    if (!HasDriver())
        Hide(hints);
}

// One of the two lists counts, and so does an item that lies directly in the list of lines. That
// is how a pick on a glyph leads back to this provider.
bool QVxGeometryProvider::OwnsDisplayItem(const TQuRef<VOxDisplayListItem>& item) const
{
    return item && (item == m_lines || item == m_surfaces || (m_lines && item->GetOwner() == m_lines));
}

void QVxGeometryProvider::Highlight(bool isActive)
{
    constexpr float kFaint = 0.2f;
    // Lines get the full colour and the width of the scheme, surfaces a faint colour without a
    // line style. Either list may be null, as Replace ignores that.
    QVxHintColors::Replace(m_lines, {QVxHintColors::Make(*GetElementCtx(), isActive), MakeThickLines()});
    QVxHintColors::Replace(m_surfaces, {QVxHintColors::Make(*GetElementCtx(), isActive, kFaint)});
}

// --- Curves ----------------------------------------------------------------------------------------------------------

namespace {
// A closed curve becomes a whole circle or ellipse, an open one an arc. Null comes back for other
// curves and for a null pointer, since dynamic_cast passes null on. The caller owns the item.
VOxDisplayListItem* MakeArcItem(const PkGeEntity3d* curve)
{
    if (const auto* circle = dynamic_cast<const PkGeCircArc3d*>(curve))
        return circle->isClosed() ? new VOxDisplayListCircle(*circle) : new VOxDisplayListArc(*circle);
    if (const auto* ellipse = dynamic_cast<const PkGeEllipArc3d*>(curve))
        return ellipse->isClosed() ? new VOxDisplayListEllipse(*ellipse) : new VOxDisplayListEllipArc(*ellipse);
    return nullptr;
}

template <class Hint> TQuRef<Hint> FindHint(const QVxPlacementInterfaceElementCtx& element)
{
    return TQu::FindAttribute<Hint>(*element.GetTemplateArg());
}
} // namespace

QVxCurveProvider::QVxCurveProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element)
    : QVxGeometryProvider(coordinator, element, L"CurveSelectionSet")
{
}

std::unique_ptr<ZOxSelectionFilter> QVxCurveProvider::CreateFilter() const
{
    auto filter = std::make_unique<ZOxSelectionFilter>();
    filter->Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::Ellipse));
    filter->Add(MakeCounted<WUxCurveFilter>(WUxCurveFilter::Arcs));
    filter->Add(MakeCounted<WUxCurveFilter>(WUxCurveFilter::EllipticArcs));
    return filter;
}

// Edges alone are looked at here. What is no edge makes the cast null and is taken, because the
// filter has already limited sketch curves to arcs and elliptic arcs.
bool QVxCurveProvider::Takes(const SmartPtr<VOxSelection>& pick) const
{
    const auto edge = DynamicCast<QIxEdgeSelection>(pick);
    return !edge || vyx::is_CircularEdge(edge->Edge()) || vyx::is_EllipticalEdge(edge->Edge());
}

bool QVxCurveProvider::MakeAuthored(Sign& sign) const
{
    const auto hint = FindHint<KYxTemplateCurveArgHint>(*GetElementCtx());
    // A hint whose curve is neither an arc nor elliptic counts as no hint: the sign stays empty
    // and the result is false.
    VOxDisplayListItem* item = hint ? MakeArcItem(hint->GetCurve().get()) : nullptr;
    if (item)
        sign.lines = {item};
    return item;
}

bool QVxCurveProvider::MakePicked(Sign& sign) const
{
    // The geometry lives until the end of this statement and no longer, so its pointer must not be
    // kept.
    VOxDisplayListItem* item = MakeArcItem(GetPickedGeometry().get());
    if (item)
        sign.lines = {item};
    return item;
}

// --- Edges and directions --------------------------------------------------------------------------------------------

QVxMatchedEdgeProvider::QVxMatchedEdgeProvider(QVxProviderCoordinator* coordinator,
                                               QVxPlacementInterfaceElementCtx* element)
    : QVxGeometryProvider(coordinator, element, L"MatchedEdgeSelectionSet")
{
}

bool QVxMatchedEdgeProvider::IsProviderType(int32_t type) const
{
    return static_cast<const QVxMatchedEdgeElementMachinery*>(GetElementMachinery())->ProviderType() == type;
}

std::unique_ptr<ZOxSelectionFilter> QVxMatchedEdgeProvider::CreateFilter() const
{
    auto filter = std::make_unique<ZOxSelectionFilter>();
    // A straight edge must be an edge of a body. The other types also accept what merely has a
    // direction: faces, work axes and sketch lines.
    if (!IsProviderType(KYxTemplateArg::StraightEdge)) {
        filter->Add(MakeCounted<QIxFaceFilter>());
        filter->Add(MakeCounted<QVxWorkaxisFilter>());
        filter->Add(MakeCounted<WUxCurveFilter>(WUxCurveFilter::Lines));
    }
    filter->Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::Line));
    return filter;
}

bool QVxMatchedEdgeProvider::Takes(const SmartPtr<VOxSelection>& pick) const
{
    // A face that has an axis serves each type that lets faces through the filter. A flat face
    // without one serves a direction alone. Faces are dealt with first, since the test below takes
    // whatever is not an edge.
    if (const auto face = DynamicCast<QIxFaceSelection>(pick))
        return face->GetAxis() || (IsProviderType(KYxTemplateArg::Direction) && face->IsPlanarFace());
    const auto edge = DynamicCast<QIxEdgeSelection>(pick);
    return !edge || vyx::is_LinearEdge(edge->Edge());
}

bool QVxMatchedEdgeProvider::MakeAuthored(Sign& sign) const
{
    PkGePoint3d start, end;
    if (const auto hint = FindHint<KYxTemplateEdgeArgHint>(*GetElementCtx())) {
        // Keeps the middle and the direction of the stored edge but not its length. With a hint
        // unit of 5, an edge from 0 to 10 keeps its middle at 5 and reaches 7.07 to both sides,
        // from -2.07 to 12.07. That is as long as the diagonal of a square sign with the same
        // unit.
        const PkGePoint3d middle = PkGeLineSeg3d(hint->GetStart(), hint->GetEnd()).midPoint();
        const PkGeVector3d half = (hint->GetEnd() - hint->GetStart()).normal() * (std::numbers::sqrt2 * GetHintUnit());
        start = middle - half;
        end = middle + half;
    }
    MakeSign(sign, start, end);
    return true;
}

bool QVxMatchedEdgeProvider::MakePicked(Sign& sign) const
{
    const std::unique_ptr<PkGeEntity3d> geometry = GetPickedGeometry();
    const std::unique_ptr<PkGeEntity3d> used =
        geometry ? GetElementCtx()->GetTemplateArg()->FindLine(*geometry) : nullptr;
    // The cast is not checked at run time: FindLine has to return a linear entity or null. The
    // entity belongs to the pointer above, which must outlive the use of line.
    const auto* line = static_cast<const PkGeLinearEnt3d*>(used.get());
    if (!line)
        return false;
    // An endless line has no end points, so it is given a point on it and a second one a direction
    // vector further.
    PkGePoint3d start = line->hasEnds() ? line->startPoint() : line->pointOnLine();
    PkGePoint3d end = line->hasEnds() ? line->endPoint() : start + line->direction();
    // Done before the line is lengthened, which keeps its direction, so both parts of the sign
    // point the reversed way.
    if (GetElementMachinery()->IsReversed())
        std::swap(start, end);

    // What has no length of its own is long enough to be seen beside the part. Edges are as long as they are.
    if (!DynamicCast<QIxEdgeSelection>(GetPick())) {
        const TQuRef<KYxPart>& part = GetCoordinator()->PreviewEngine()->CatalogPlacementData()->GetSourcePart();
        const BBox box = part ? part->GetBoundingBox() : BBox();
        const double shortest = box.IsEmpty() ? 1 : box.Diagonal() / 3;
        const PkGePoint3d middle = PkGeLineSeg3d(start, end).midPoint();
        // Grows about the middle. For a part with a diagonal of 300 the shortest length is 100: a
        // line of length 1 gets a half of 50 and ends up 100 long. A length of 0 is left out, as
        // the division below would fail.
        if (const double length = start.distanceTo(end); length > 0 && length < shortest) {
            const PkGeVector3d half = (end - start) * (shortest / length / 2);
            start = middle - half;
            end = middle + half;
        }
    }
    MakeSign(sign, start, end);
    return true;
}

void QVxMatchedEdgeProvider::MakeSign(Sign& sign, const PkGePoint3d& start, const PkGePoint3d& end) const
{
    const TQuRef<KYxTemplateArg>& argument = GetElementCtx()->GetTemplateArg();
    // An element that needs an edge gets a plain line, without an arrow. For a direction the
    // vector glyph is joined by a cone whose measures follow the length: a length of 16 gives 16,
    // 14 and 1, so the arrow looks alike at each size.
    if (!IsProviderType(KYxTemplateArg::Direction)) {
        sign.lines = {new QVxCatalogLineGlyph(argument, {start, end})};
        return;
    }
    const double length = start.distanceTo(end);
    sign.lines = {new QVxCatalogVectorGlyph(argument, start, end - start),
                  new VOxDisplayListCone(start, (end - start).normal(), length, 0.875 * length, 0.0625 * length)};
}

void QVxMatchedEdgeProvider::Refresh()
{
    // Update goes first, so that the preview is renewed from the new state of the element. Both
    // run inside NotifyAround, which makes them one refresh for those who are notified.
    GetCoordinator()->NotifyAround(PlacementRefreshed, [&] {
        GetElementMachinery()->Update();
        GetCoordinator()->UpdateHintPreview();
    });
}

// --- Faces and planes ------------------------------------------------------------------------------------------------

QVxMatchedFaceProvider::QVxMatchedFaceProvider(QVxProviderCoordinator* coordinator,
                                               QVxPlacementInterfaceElementCtx* element)
    : QVxMatchedFaceProvider(coordinator, element, L"MatchedFaceSelectionSet")
{
}

// For derived providers, which need a set name of their own but share the rest.
QVxMatchedFaceProvider::QVxMatchedFaceProvider(QVxProviderCoordinator* coordinator,
                                               QVxPlacementInterfaceElementCtx* element, const wchar_t* setName)
    : QVxGeometryProvider(coordinator, element, setName)
{
}

std::unique_ptr<ZOxSelectionFilter> QVxMatchedFaceProvider::CreateFilter() const
{
    auto filter = std::make_unique<ZOxSelectionFilter>();
    filter->Add(MakeCounted<QIxFaceFilter>());
    return filter;
}

// A second driver suppresses the sign just as the first does, since the display methods of the
// base class ask this one function.
bool QVxMatchedFaceProvider::HasDriver() const
{
    return QVxGeometryProvider::HasDriver() ||
           static_cast<const QVxMatchedFaceElementMachinery*>(GetElementMachinery())->GetSecondDriver();
}

bool QVxMatchedFaceProvider::MakeAuthored(Sign& sign) const
{
    const auto hint = FindHint<KYxTemplateFaceArgHint>(*GetElementCtx());
    if (!hint)
        return false;
    const std::vector<PkGePoint3d>& corners = hint->GetCorners();
    // Corners 0 and 2 must lie opposite each other, so a hint needs at least three corners in
    // order around the face.
    const PkGePoint3d middle = PkGeLineSeg3d(corners[0], corners[2]).midPoint();
    Square square{.normal = hint->GetNormal()};
    // Each corner is moved along its line from the middle to the same distance. With a hint unit
    // of 5 that is 7.07, which turns a square of whatever size into one with sides of 10.
    for (const PkGePoint3d& corner : corners)
        square.corners.push_back(middle + (corner - middle).normal() * (std::numbers::sqrt2 * GetHintUnit()));
    MakeSign(sign, square);
    return true;
}

bool QVxMatchedFaceProvider::MakePicked(Sign& sign) const
{
    Square square;
    if (!FindPicked(square))
        return false;
    MakeSign(sign, square);
    return true;
}

namespace {
// The corners go round: with the centre at 0, a unit of 5 and u and v along X and Y they are (-5,
// -5), (-5, 5), (5, 5) and (5, -5). The signs rely on this order, as they take 0 and 2 for
// opposite corners. The lengths of u and v do not matter, but neither may be zero.
std::vector<PkGePoint3d> GetSquareAbout(const PkGePoint3d& center, const PkGeVector3d& u, const PkGeVector3d& v)
{
    const double size = GetHintUnit();
    const PkGeVector3d along = u.normal() * size, across = v.normal() * size;
    return {center - along - across, center - along + across, center + along + across, center + along - across};
}

// Along its longest straight edge, so that the square lies on the face as the user sees that.
std::optional<PkGeVector3d> FindDirection(const VYxFACE& face, const PkGeVector3d& normal)
{
    // Empty just for a face without edges. When there are edges but none is straight, a vector
    // perpendicular to the normal is returned. Edges parallel to the normal are passed over,
    // because the caller takes a cross product with it that would vanish: of edges 3, 8 and 10
    // long, with the last one parallel, the one of 8 wins.
    std::optional<PkGeVector3d> found;
    double longest = 0;
    for (const VYxEDGE& edge : vyx::get_all_edges(face)) {
        const PkGeVector3d direction = vyx::edge_end_position(edge) - vyx::edge_start_position(edge);
        if (!found)
            found = normal.perpVector();
        if (vyx::is_LinearEdge(edge) && direction.length() > longest && !direction.isParallelTo(normal)) {
            longest = direction.length();
            found = direction;
        }
    }
    return found;
}
} // namespace

bool QVxMatchedFaceProvider::FindPicked(Square& square) const
{
    return FindOnFace(GetPick(), square);
}

bool QVxMatchedFaceProvider::FindOnFace(const SmartPtr<ZOxSelection>& pick, Square& square) const
{
    const auto selection = DynamicCast<QIxFaceSelection>(pick);
    if (!selection)
        return false;
    const VYxFACE face = selection->Face();
    // The box is taken back through the inverse transform, so that the centre lies in the same
    // space as the normal and the edges of the face.
    const PkGePoint3d center = selection->BoundingBox().TransformedBy(selection->NetXform().inverse()).Center();
    // On a flat face the normal is the same everywhere, and the centre of the box will do. On a
    // curved one that centre may lie far off the surface, so a point averaged from the face is
    // used instead.
    square.normal = vyx::face_normal(face, face && vyx::is_PlanarFace(face) ? center : vyx::average_point(face));
    const std::optional<PkGeVector3d> along = FindDirection(face, square.normal);
    if (!along)
        return false;
    // The cross product gives the second side, at right angles to the first and to the normal.
    square.corners = GetSquareAbout(center, *along, square.normal.crossProduct(*along));
    return true;
}

void QVxMatchedFaceProvider::MakeSign(Sign& sign, const Square& square) const
{
    sign.lines = {new QVxCatalogPlaneGlyph(GetElementCtx()->GetTemplateArg(), square.corners, square.normal)};
    // Two triangles, 0-3-1 and 1-3-2, which share the diagonal from 1 to 3. They need the four
    // corners in the order in which GetSquareAbout gives them.
    sign.surfaces = {new VOxDisplayListMesh(square.corners, {0, 3, 1, 1, 3, 2})};
}

QVxPlaneProvider::QVxPlaneProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element)
    : QVxMatchedFaceProvider(coordinator, element, L"PlaneSelectionSet")
{
}

std::unique_ptr<ZOxSelectionFilter> QVxPlaneProvider::CreateFilter() const
{
    auto filter = std::make_unique<ZOxSelectionFilter>();
    filter->Add(MakeCounted<QVxWorkplaneFilter>());
    filter->Add(MakeCounted<QIxFaceFilter>());
    return filter;
}

// A work plane is no face and is taken as it is; a face has to be flat.
bool QVxPlaneProvider::Takes(const SmartPtr<VOxSelection>& pick) const
{
    const auto face = DynamicCast<QIxFaceSelection>(pick);
    return !face || face->IsPlanarFace();
}

bool QVxPlaneProvider::FindPicked(Square& square) const
{
    const SmartPtr<ZOxSelection> pick = GetPick();
    // A face goes the way of the base class, so that the square follows its edges. A work plane
    // has no edges, and its own coordinate system gives the two sides.
    if (DynamicCast<QIxFaceSelection>(pick))
        return FindOnFace(pick, square);
    const std::unique_ptr<PkGeEntity3d> geometry = GetPickedGeometry();
    const auto* plane = dynamic_cast<const PkGePlanarEnt*>(geometry.get());
    if (!plane)
        return false;
    PkGePoint3d origin;
    PkGeVector3d u, v;
    plane->getCoordSystem(origin, u, v);
    square = {GetSquareAbout(origin, u, v), plane->normal()};
    return true;
}

void QVxPlaneProvider::MakeSign(Sign& sign, const Square& square) const
{
    // Comes first because the base method assigns the list of lines; an arrow added earlier would
    // be lost.
    QVxMatchedFaceProvider::MakeSign(sign, square);
    const PkGePoint3d center = PkGeLineSeg3d(square.corners[0], square.corners[2]).midPoint();
    // The arrow is a quarter as high as the distance from the centre to a corner. For a distance
    // of 8 the height is 2, the cone gets 2, 1 and 0.5, and the line is 1 long.
    const double height = center.distanceTo(square.corners[0]) / 4;
    // Reversing turns the arrow alone; the glyph made above keeps the normal of the square.
    const PkGeVector3d side = GetElementMachinery()->IsReversed() ? -square.normal : square.normal;
    sign.lines.push_back(new VOxDisplayListCone(center, side.normal(), height, height / 2, height / 4));
    sign.lines.push_back(new VOxDisplayListLine(center, center + side.normal() * (height / 2)));
}

void QVxPlaneProvider::Refresh()
{
    GetCoordinator()->NotifyAround(PlacementRefreshed, [&] {
        GetElementMachinery()->Update();
        GetCoordinator()->UpdateHintPreview();
    });
}

// --- Faces of a kind -------------------------------------------------------------------------------------------------

namespace {
// The numbers are those that the element machinery returns and are cast without a check, so they
// must not be renumbered. With the fixed underlying type an unknown number survives the cast and
// reaches the end of the switches below.
enum ESurfaceKind : int32_t
{
    AnySurface = 0,
    CylinderSurface = 1,
    ConeSurface = 2,
    OtherConeSurface = 3,
    TorusSurface = 4,
    SphereSurface = 5,
    AnyOtherSurface = 6,
};

ESurfaceKind GetSurfaceKindOf(const QVxInterfaceElementMachinery* machinery)
{
    return ESurfaceKind(static_cast<const QVxSurfaceElementMachinery*>(machinery)->GetSurfaceKind());
}
} // namespace

QVxSurfaceProvider::QVxSurfaceProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element)
    : QVxGeometryProvider(coordinator, element, L"SurfaceSelectionSet")
{
}

std::unique_ptr<ZOxSelectionFilter> QVxSurfaceProvider::CreateFilter() const
{
    using Filter = QIxFaceFilter;
    auto filter = std::make_unique<ZOxSelectionFilter>();
    switch (GetSurfaceKindOf(GetElementMachinery())) {
    case AnySurface:
    case AnyOtherSurface:
        filter->Add(MakeCounted<Filter>(Filter::AnyFace | Filter::SurfaceBodies));
        break;
    case CylinderSurface:
    case ConeSurface:
    case OtherConeSurface:
        // Cylinders and cones share one filter, so either is admitted for both kinds. Takes tells
        // them apart afterwards.
        filter->Add(MakeCounted<Filter>(Filter::Cylinder | Filter::Cone | Filter::SurfaceBodies));
        break;
    case TorusSurface:
        filter->Add(MakeCounted<Filter>(Filter::Torus | Filter::SurfaceBodies));
        break;
    case SphereSurface:
        filter->Add(MakeCounted<Filter>(Filter::Sphere | Filter::SurfaceBodies));
        break;
    default:
        filter->Add(MakeCounted<ZOxNoFilter>());
    }
    return filter;
}

bool QVxSurfaceProvider::Takes(const SmartPtr<VOxSelection>& pick) const
{
    // Unlike in the other providers, a pick that is not a face is refused here, whatever the
    // filter let through.
    const auto selection = DynamicCast<QIxFaceSelection>(pick);
    if (!selection)
        return false;
    const VYxFACE face = selection->Face();
    switch (GetSurfaceKindOf(GetElementMachinery())) {
    case AnySurface:
    case AnyOtherSurface:
        return true;
    case CylinderSurface:
        return vyx::is_CylindricalFace(face);
    case ConeSurface:
    case OtherConeSurface:
        return vyx::is_ConicalFace(face);
    case TorusSurface:
        return vyx::is_ToroidalFace(face);
    case SphereSurface:
        return vyx::is_SphericalFace(face);
    }
    // Reached for a number outside the enum, for which no face is right.
    return false;
}

bool QVxSurfaceProvider::MakeAuthored(Sign& sign) const
{
    const auto hint = FindHint<KYxTemplateSurfaceArgHint>(*GetElementCtx());
    if (!hint)
        return false;
    const KYxTemplateSurfaceArgHint::Picture& picture = hint->GetPicture();
    size_t first = 0;
    // The polylines lie one behind the other in linePoints. Counts of 2, 3 and 2 with five points
    // give two lines, from points 0 to 2 and 3 to 4. The minimum cuts a line short when the counts
    // promise more points than there are.
    for (size_t i = 1; i < picture.counts.size(); ++i) { // the first is the number of the others
        const size_t end = std::min(first + picture.counts[i], picture.linePoints.size());
        sign.lines.push_back(new VOxDisplayListPolyLine(
            {picture.linePoints.begin() + ptrdiff_t(first), picture.linePoints.begin() + ptrdiff_t(end)}));
        first = end;
    }
    // The mesh needs points, indices and normals together. Without one of them the lines alone
    // make the sign, and the result is still true.
    if (!picture.points.empty() && !picture.indices.empty() && !picture.normals.empty())
        sign.surfaces = {new VOxDisplayListMesh({picture.points, picture.indices, picture.normals})};
    return true;
}

bool QVxSurfaceProvider::MakePicked(Sign& sign) const
{
    const auto selection = DynamicCast<QIxFaceSelection>(GetPick());
    if (!selection)
        return false;
    constexpr double kDeviation = 0.001;
    // The outline follows the curves of the edges, sampled with the given deviation. An edge
    // without a curve is left out.
    for (const VYxEDGE& edge : vyx::get_all_edges(selection->Face()))
        if (const std::unique_ptr<PkGeCurve3d> curve = vyx::make_curve3d(edge))
            sign.lines.push_back(new VOxDisplayListPolyLine(curve->getSamplePoints(kDeviation)));
    const VYxFACE face = selection->Face();
    // The mesh is made for a body and then narrowed to this one face. It has to stay alive until
    // points, triangles and normals have been copied into the display item.
    const std::shared_ptr<const VYxMesh> mesh = vyx::facet_body(VYxBODY(face.GetData()));
    const auto points = mesh->FacePoints(face);
    const auto corners = mesh->FaceTriangles(face);
    const auto normals = mesh->FaceNormals(face);
    // A face that yields no points is shown by its outline alone.
    if (!points.empty())
        sign.surfaces = {new VOxDisplayListMesh(
            {{points.begin(), points.end()}, {corners.begin(), corners.end()}, {normals.begin(), normals.end()}})};
    return true;
}

// --- Points ----------------------------------------------------------------------------------------------------------

QVxVertexProvider::QVxVertexProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element)
    : QVxGeometryProvider(coordinator, element, L"VertexSelectionSet")
{
}

std::unique_ptr<ZOxSelectionFilter> QVxVertexProvider::CreateFilter() const
{
    using Midpoint = QIxEdgeMidpointFilter;
    auto filter = std::make_unique<ZOxSelectionFilter>();
    filter->Add(MakeCounted<QVxWorkpointFilter>());
    filter->Add(MakeCounted<QIxVertexFilter>());
    // Elliptical edges are admitted for their centre, which MakePicked takes as the point.
    filter->Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::Ellipse));
    filter->Add(MakeCounted<WUxPointFilter>());
    filter->Add(MakeCounted<J4xPointFilter>());
    filter->Add(MakeCounted<Midpoint>(Midpoint::Line | Midpoint::Circle | Midpoint::Ellipse | Midpoint::OtherCurve |
                                      Midpoint::SurfaceBodies));
    return filter;
}

bool QVxVertexProvider::MakeAuthored(Sign& sign) const
{
    const auto hint = FindHint<KYxTemplatePointArgHint>(*GetElementCtx());
    if (hint)
        sign.lines = {new QVxCatalogPointGlyph(GetElementCtx()->GetTemplateArg(), hint->GetPoint())};
    return bool(hint);
}

bool QVxVertexProvider::MakePicked(Sign& sign) const
{
    const std::unique_ptr<PkGeEntity3d> geometry = GetPickedGeometry();
    PkGePoint3d point;
    // A position is used as it stands, while an elliptical arc is represented by its centre. Other
    // geometry makes no sign, so UpdateDisplay keeps the one that is shown.
    if (const auto* position = dynamic_cast<const PkGePosition3d*>(geometry.get()))
        point = position->point3d();
    else if (const auto* ellipse = dynamic_cast<const PkGeEllipArc3d*>(geometry.get()))
        point = ellipse->center();
    else
        return false;
    sign.lines = {new QVxCatalogPointGlyph(GetElementCtx()->GetTemplateArg(), point)};
    return true;
}
