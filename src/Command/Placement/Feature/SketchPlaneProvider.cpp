/*
 * Lets the user put a sketch on a plane or planar face and then shift, turn or align it there.
 * Each run of the provider starts one child state, chosen by its mode, and a click on one of its
 * signs sets the mode for the next run. The child states write what the user does into the
 * machinery, and Nominate then has the preview engine move the feature to match. They live from
 * OnActivate to OnTerminate, while the signs are made and removed separately and so stay when a
 * step ends.
 */
#include "Command/Placement/Feature/SketchPlaneProvider.h"

#include "Command/Measure/Resources.h"
#include "Command/Placement/Feature/CatalogGlyphs.h"
#include "Command/Placement/Feature/Resources.h"
#include "KU/SelectionSetMgr.h"
#include "Scene/Edit/SnapSteps.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Template/TemplateHints.h"

#include <numbers>

namespace {
constexpr wchar_t kPlaceSet[] = L"PlaceSelectionSet";
constexpr wchar_t kAxisSet[] = L"DeselAxisSelName";
constexpr wchar_t kAlignSet[] = L"DeselCSAlignSelName";

// The preview itself can't be picked, and the document adds its own restrictions.
void CompletePlacementFilter(const QVxSelectorState& state, QVxProviderCoordinator& coordinator,
                             ZOxSelectionFilter& filter)
{
    coordinator.PreviewEngine()->ShowPartForPicking();
    VOxScenePath path(state.GetDocument()->GetSceneRoot());
    coordinator.PreviewFilter(path, &filter);
    state.GetEditContext()->CompleteFilter(&filter);
}
} // namespace

QVxSketchPlaneProvider::QVxSketchPlaneProvider(QVxProviderCoordinator* coordinator,
                                               QVxPlacementInterfaceElementCtx* element)
    : QVxInterfaceProvider(coordinator, element)
{
}

QVxSketchPlaneProvider::~QVxSketchPlaneProvider() = default;

void QVxSketchPlaneProvider::SetCurrentRotate(double angle)
{
    // This sets the value and tells of it, but doesn't redraw. The caller has to run Nominate
    // afterwards, as the drag callbacks in OnActivate do.
    GetCoordinator()->NotifyAround(PlacementTurned, [&] { GetMachinery().SetCurrentRotate(angle); });
}

void QVxSketchPlaneProvider::SetCurrentTrans(double x, double y)
{
    GetCoordinator()->NotifyAround(PlacementMoved, [&] { GetMachinery().SetCurrentTrans(x, y); });
}

void QVxSketchPlaneProvider::Nominate(QVxProviderCoordinator::FeedBackMode, const SmartPtr<VOxSelection>& selection)
{
    using Engine = QVxFeaturePreviewEngine;
    // A given selection replaces what was picked, so the set holds one place at most after it.
    // Null means "redraw with what is there", which the drags and the axis step use. If nothing is
    // there either, there is no plane to move to and the call ends, except when a placed feature
    // is edited. The feedback mode makes no difference here.
    const SmartPtr<ZOxSelectionSet>& picks = GetElementCtx()->GetSelectionSet();
    if (selection) {
        picks->RemoveAll();
        picks->Add(selection);
    } else if (picks->IsEmpty() && GetCoordinator()->PreviewEngine()->GetCommandType() != QVX_EDIT_PLACED)
        return;
    GetCoordinator()->Preview(Engine::Move, GetElementMachinery(), Engine::ReportErrors);
}

void QVxSketchPlaneProvider::DropDrag()
{
    // The values must go before Nominate, because the preview is computed from the machinery and
    // would otherwise stay where the drag left it.
    GetMachinery().DropCurrentTransRot();
    Nominate(QVxProviderCoordinator::Hovered, nullptr);
}

// --- The step --------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxSketchPlaneProvider::OnActivate()
{
    // The mode set by a click on a sign counts for one run. Unless another sign is clicked, the
    // next activation is back at picking the place.
    m_mode = std::exchange(m_nextMode, PlaceSelect);
    // The states and the selection set are made together and cleared together in OnTerminate, so
    // this one pointer stands for all of them.
    if (!m_placeSelect) {
        const auto drop = [this] { DropDrag(); };
        m_placeSelect = std::make_unique<QVxPlaceSelState>(this);
        m_placeSet = GetSelectionSetMgr()->Add(kPlaceSet);
        m_placeSelect->SetSelectionSet(m_placeSet);
        m_translate = std::make_unique<QVxPlaceTranslateState>(
            this,
            [this](double x, double y) {
                SetCurrentTrans(x, y);
                Nominate(QVxProviderCoordinator::Hovered, nullptr);
            },
            drop);
        m_rotate = std::make_unique<QVxPlaceRotateState>(
            this,
            [this](double angle) {
                // Angles are in radians here: 15 degrees are passed as about 0.262 and 3 degrees
                // as about 0.052.
                constexpr double kDegree = std::numbers::pi / 180;
                return SnapPlacementAngle(angle, 15 * kDegree, 3 * kDegree, GetSnapSteps(GetDocument()).angle);
            },
            [this](double angle) {
                // Snapping can give the same angle for many mouse moves. The change is then not
                // announced again, though the preview is still redrawn.
                if (angle != GetMachinery().GetCurrentRotate())
                    SetCurrentRotate(angle);
                Nominate(QVxProviderCoordinator::Hovered, nullptr);
            },
            drop);
        m_valueEntry = std::make_unique<QVxRVECController>();
        m_align = std::make_unique<QVxDeselCSAlignState>(this);
    }
    m_placeSelect->SetUseStatusStr(true);
    m_placeSelect->SetStatusStr(GetElementCtx()->Prompt());
    SetElementActive(true);
    Highlight(true);
    return nullptr;
}

template <class Target> void QVxSketchPlaneProvider::StartDrag(Target& target)
{
    // The origin point is in the feature's own coordinates, and the placement matrix carries it to
    // where the feature now stands. With the origin at (1, 0, 0) and a placement that only shifts
    // by (5, 2, 0), the drag starts at (6, 2, 0).
    const PkGeMatrix3d place = GetMachinery().GetPlacementMatrix();
    target.Start(GetMachinery().GetPlane(), place * GetMachinery().GetOriginPoint());
}

ZOxState* QVxSketchPlaneProvider::OnNextState(ZOxState* finished)
{
    // One child makes up a run: whichever has finished, the provider is finished too.
    if (finished)
        return nullptr;
    switch (m_mode) {
    case Translate:
        StartDrag(m_translate->GetTarget());
        return m_translate.get();
    case Rotate:
        StartDrag(m_rotate->GetTarget());
        return m_rotate.get();
    case ValueEntry:
        return m_valueEntry.get();
    case AlignCS:
        // Unlike the default case, this keeps the alignment and the axes from before. They change
        // when the user picks something in the align state.
        GetMachinery().SetPicking(true);
        return m_align.get();
    default:
        // A new choice of place starts unaligned, so the flags and the axes of an earlier
        // alignment are cleared before the state runs.
        GetMachinery().SetAligned(false, false);
        GetMachinery().SetPicking(true);
        GetMachinery().GetAxisSelections()->RemoveAll();
        return m_placeSelect.get();
    }
}

void QVxSketchPlaneProvider::OnChildFinished(ZOxState* child, int64_t reason)
{
    if (child == m_placeSelect.get() && (reason == yux::kDone || reason == yux::kNext)) {
        // The order matters. Nominate with null reads the element's set, so the picks must be
        // there first, and the element must be satisfied before the signs are renewed, because
        // UpdateDisplay asks for that before it makes the signs for dragging.
        GetElementCtx()->SetSelectionSet(m_placeSet);
        Nominate(QVxProviderCoordinator::Picked, nullptr);
        GetMachinery().SetPicking(false);
        GetElementCtx()->SetSatisfied(true);
        // The place state also takes preselected objects. What it has used is taken out, or it
        // would remain preselected for a later step.
        GetActiveDocument()->GetSelectionSetMgr()->GetPreSelectionSet()->Subtract(m_placeSet);
        GetCoordinator()->UpdateHintPreview();
    } else if (reason == yux::kDone && (child == m_translate.get() || child == m_rotate.get())) {
        // Only a drag that ended with kDone is absorbed. After any other end none of these
        // branches runs.
        AbsorbCurrentTransRot();
        GetCoordinator()->UpdateHintPreview();
    } else if (reason == yux::kDone && child == m_align.get()) {
        // OnAccept of the align and axis states has already recomputed the machinery, so what is
        // left is to close the picking and renew the signs.
        GetMachinery().SetPicking(false);
        GetCoordinator()->UpdateHintPreview();
    }
}

void QVxSketchPlaneProvider::OnTerminate(int64_t)
{
    GetMachinery().DropPick();
    SetElementActive(false);
    Highlight(false);
    // There is no set if the step was never activated. The name has to be given back to the
    // manager, since the next OnActivate adds a set under it again.
    if (m_placeSet) {
        m_placeSet->RemoveAll();
        GetSelectionSetMgr()->Remove(kPlaceSet, m_placeSet);
    }
    m_placeSet = nullptr;
    m_placeSelect = nullptr;
    m_translate = nullptr;
    m_rotate = nullptr;
    m_valueEntry = nullptr;
    m_align = nullptr;
}

SmartPtr<ZOxSelectionSet> QVxSketchPlaneProvider::GetSelectionSet() const
{
    const QVxSelectorState* const step = FindPickingStep();
    return step ? step->GetSelectionSet() : nullptr;
}

ZOxSelectionFilter* QVxSketchPlaneProvider::GetFilter() const
{
    const QVxSelectorState* const step = FindPickingStep();
    return step ? step->GetFilter() : nullptr;
}

const QVxSelectorState* QVxSketchPlaneProvider::FindPickingStep() const
{
    // While dragging or entering values nothing is picked, so the callers get null. In AlignCS the
    // answer is the axis step, not the state in which the sketch's own axis is chosen. The mode
    // outlives the states, so after OnTerminate both pointers are null and the result is null as
    // well.
    return m_mode == PlaceSelect          ? m_placeSelect.get()
           : m_mode == AlignCS && m_align ? m_align->GetAxisStep()
                                          : nullptr;
}

std::unique_ptr<ZOxSelectionFilter> QVxSketchPlaneProvider::CreateFilter() const
{
    auto filter = std::make_unique<ZOxSelectionFilter>();
    filter->Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::Plane | QIxFaceFilter::SurfaceBodies));
    filter->Add(MakeCounted<QVxWorkplaneFilter>());
    return filter;
}

// --- Its signs -------------------------------------------------------------------------------------------------------

// The signs stand below the node that follows the sketch, whichever list of signs the provider is asked about.
void QVxSketchPlaneProvider::CreateDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement)
{
    const QVxFeaturePreviewEngine& engine = *GetCoordinator()->PreviewEngine();
    if (!IsShownIn(isInPlacement) || !engine.GetIntermediateNode())
        return;
    // A second call would otherwise leave the former hint node below the engine's node beside the
    // new one.
    RemoveDisplay(hints, isInPlacement);
    const TQuRef<KYxTemplateArg>& argument = GetElementCtx()->GetTemplateArg();
    // A point given by the template's author has to be set before UpdateDisplay, which builds the
    // signs and the arrow around the origin point. Without the attribute the machinery keeps the
    // point it has.
    if (const auto authored = TQu::FindAttribute<KYxTransformInitialValueAttribute>(*argument))
        GetMachinery().SetOriginPoint(authored->GetPoint());
    m_hintNode = TQuNew<QVxTRHintPreviewNode>(TQu::TransientSegment(), engine.CatalogPlacementData()->GetInterfaceCtx(),
                                              QVxTRHintPreviewNode::WithFeature);
    engine.GetIntermediateNode()->AddChild(m_hintNode);
    if (const TQuRef<KYxPlanarSketch> sketch = PlanarSketch()) {
        m_sketchNode = TQuNew<QVxSketchPreviewNode>(TQu::TransientSegment(), sketch);
        m_hintNode->AddChild(m_sketchNode);
    }
    UpdateDisplay(hints, isInPlacement);
}

void QVxSketchPlaneProvider::UpdateDisplay(const TQuRef<VOxDisplayList>&, bool isInPlacement)
{
    if (!m_hintNode)
        return;
    if (m_sketchNode)
        m_sketchNode->Update();
    // A stored placement counts as much as a pick, so the signs can appear before anything has
    // been picked in this command.
    const bool isPlaced = GetElementCtx()->IsSatisfied() || GetMachinery().HasStoredPlacement();
    if (isPlaced && !m_translateGlyph) { // before that there is nothing to move
        const TQuRef<KYxTemplateArg>& argument = GetElementCtx()->GetTemplateArg();
        const PkGePoint3d& origin = GetMachinery().GetOriginPoint();
        // Origin and axes are in the coordinates of the hint node, which carries the signs along.
        // They are therefore made once and needn't be rebuilt after a drag.
        m_translateGlyph = TQuRef<QVxCatalogDragGlyph>(
            new QVxCatalogTranslateGlyph(argument, origin, PkGeVector3d::kXAxis, PkGeVector3d::kYAxis));
        m_rotateGlyph = TQuRef<QVxCatalogDragGlyph>(
            new QVxCatalogRotateGlyph(argument, origin, PkGeVector3d::kXAxis, PkGeVector3d::kYAxis));
        m_hintNode->GetDisplayList()->Add(m_translateGlyph);
        m_hintNode->GetDisplayList()->Add(m_rotateGlyph);
    }
    // The arrow, unlike the signs, is replaced on each update, so its size and foot are asked for
    // anew. Outside placement, or before there is a place, the old one is just removed.
    if (m_arrow)
        m_hintNode->GetDisplayList()->Remove(m_arrow, true);
    m_arrow = isPlaced && isInPlacement ? MakeArrow() : TQuRef<VOxDisplayList>();
    if (m_arrow)
        m_hintNode->GetDisplayList()->Add(m_arrow);
    // This comes last, so that the items just made get their colours too.
    Highlight(IsElementActive());
}

// To which side of the plane the sketch looks. The sign for moving is around its foot, and gets the clicks.
TQuRef<VOxDisplayList> QVxSketchPlaneProvider::MakeArrow() const
{
    // The factor is about 0.354. If GetLengthOf gives 10, the height is 3.54, the cone gets 3.54,
    // 1.77 and 0.88, and the line runs 1.77 up from the foot.
    const double height = QVxHintColors::GetLengthOf(60) * std::numbers::sqrt2 / 4;
    const PkGePoint3d& foot = GetMachinery().GetOriginPoint();
    const TQuRef<VOxDisplayList> arrow(new VOxDisplayList);
    arrow->Add(
        TQuRef<VOxDisplayListItem>(new VOxDisplayListCone(foot, PkGeVector3d::kZAxis, height, height / 2, height / 4)));
    arrow->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(foot, foot + PkGeVector3d::kZAxis * (height / 2))));
    return arrow;
}

void QVxSketchPlaneProvider::RemoveDisplay(const TQuRef<VOxDisplayList>&, bool)
{
    const TQuRef<QIxCatalogIntermediateNode>& parent = GetCoordinator()->PreviewEngine()->GetIntermediateNode();
    if (m_hintNode) {
        // The engine may have no node any more; the hint node is then destroyed without being
        // taken out of a parent.
        if (parent)
            parent->RemoveChild(m_hintNode);
        m_hintNode->Destroy(); // with everything in it
    }
    // The handles must be cleared as well: UpdateDisplay takes a null hint node as "not shown" and
    // a null translate sign as "still to be made".
    m_hintNode = {};
    m_sketchNode = {};
    m_translateGlyph = m_rotateGlyph = {};
    m_arrow = {};
}

void QVxSketchPlaneProvider::Highlight(bool isActive)
{
    // The second argument is the drag mode that belongs to the other sign. While translating, the
    // translate sign is lit and the rotate sign is not; while picking the place, both are lit.
    const auto paint = [&](const TQuRef<QVxCatalogDragGlyph>& glyph, PositionMode other) {
        const bool isMeant = isActive && m_mode != other && m_mode != ValueEntry && m_mode != AlignCS;
        QVxHintColors::Replace(glyph, {QVxHintColors::Make(*GetElementCtx(), isMeant)});
    };
    paint(m_translateGlyph, Rotate);
    paint(m_rotateGlyph, Translate);
    QVxHintColors::Replace(m_arrow, {QVxHintColors::Make(*GetElementCtx(), isActive && m_mode == PlaceSelect),
                                     MakeCounted<VOxSelectablePrimAttr>(false)});
}

bool QVxSketchPlaneProvider::OwnsDisplayItem(const TQuRef<VOxDisplayListItem>& item) const
{
    // The test for null is needed because both signs are null until there is a place, and a null
    // item would then count as owned.
    return item && (item == m_translateGlyph || item == m_rotateGlyph);
}

void QVxSketchPlaneProvider::OnDisplayItemPicked(const SmartPtr<ZOxSelection>& pick)
{
    // The kind of sign that was hit decides the mode, which OnActivate takes over at the next run.
    // Anything else in the hint node leads back to picking the place, and a selection from
    // elsewhere leaves the choice as it was.
    if (const auto* hint = dynamic_cast<const QVxTRHintPreviewSelection*>(pick.get()))
        m_nextMode = TQuRefCast<QVxCatalogTranslateGlyph>(hint->GetDlItem()) ? Translate
                     : TQuRefCast<QVxCatalogRotateGlyph>(hint->GetDlItem())  ? Rotate
                                                                             : PlaceSelect;
}

void QVxSketchPlaneProvider::Refresh()
{
    using Engine = QVxFeaturePreviewEngine;
    // All three steps run within one notification. The machinery is brought up to date first,
    // since the preview reads it, and the signs follow.
    GetCoordinator()->NotifyAround(PlacementRefreshed, [&] {
        GetMachinery().Update();
        GetCoordinator()->Preview(Engine::Move, GetElementMachinery(), Engine::ReportErrors);
        GetCoordinator()->UpdateHintPreview();
    });
}

// --- Picking the place -----------------------------------------------------------------------------------------------

QVxPlaceSelState::~QVxPlaceSelState() = default;

YUxEventTarget* QVxPlaceSelState::OnActivate()
{
    if (!m_ownFilter) {
        m_ownFilter = m_provider->CreateFilter();
        CompletePlacementFilter(*this, *m_provider->GetCoordinator(), *m_ownFilter);
        // The selector gets a plain pointer, so m_ownFilter has to keep the filter alive as long
        // as the state can use it.
        SetFilter(m_ownFilter.get());
        SetFlags(SelectOne | UsePreSelection);
        SetCursorShape(IDC_PLACEMENT_PICK_CURSOR);
    }
    return QVxSelectorState::OnActivate();
}

YUxTargetStatus QVxPlaceSelState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                           const SmartPtr<ZOxSelectionSet>& highlight)
{
    // OnNoSelect may have left the refusing cursor, so the normal one is set again over each
    // candidate.
    SetCursorShape(IDC_PLACEMENT_PICK_CURSOR);
    m_provider->Nominate(QVxProviderCoordinator::Hovered, candidate);
    return QVxSelectorState::OnSelect(candidate, highlight);
}

bool QVxPlaceSelState::OnSameSelect(const SmartPtr<ZOxSelectionSet>& candidates, YUxEvent*)
{
    // The candidate is nominated again although it hasn't changed, so the feature is moved afresh
    // while the mouse stays on one face.
    if (!candidates->IsEmpty())
        m_provider->Nominate(QVxProviderCoordinator::Hovered, VOxToSceneSelection(candidates->GetFirst()));
    return true;
}

bool QVxPlaceSelState::OnNoSelect(YUxEvent*)
{
    SetCursorShape(IDC_MEASURE_REFUSE_CURSOR);
    // Over nothing suitable the preview is switched off instead of standing at the last candidate.
    // That candidate does stay in the element's set.
    m_provider->GetCoordinator()->PreviewEnable(0);
    return true;
}

// --- Following an axis -----------------------------------------------------------------------------------------------

QVxDeselCSAlignState::QVxDeselCSAlignState(QVxSketchPlaneProvider* provider)
    : m_provider(provider), m_axisState(provider)
{
}

QVxDeselCSAlignState::~QVxDeselCSAlignState() = default;

YUxEventTarget* QVxDeselCSAlignState::OnActivate()
{
    if (!m_ownFilter) {
        // The axes cross at the sketch's origin point. With the origin at (3, 4, 0) the node is
        // shifted by (3, 4, 0) within the hint node.
        m_axesNode = TQuNew<QVxSketchCSPreviewNode>(
            TQu::TransientSegment(),
            PkGeMatrix3d().setToTranslation(m_provider->GetMachinery().GetOriginPoint().asVector()));
        if (m_provider->GetHintNode())
            m_provider->GetHintNode()->AddChild(m_axesNode);
        m_set = GetSelectionSetMgr()->Add(kAlignSet);
        SetSelectionSet(m_set);
        m_ownFilter = std::make_unique<ZOxSelectionFilter>();
        m_ownFilter->Add(MakeCounted<QVxSketchCSPreviewSelectFilterItem>());
        GetEditContext()->CompleteFilter(m_ownFilter.get());
        SetFilter(m_ownFilter.get());
        SetFlags(SelectOne);
        SetStatusText(MSG_PLACEMENT_PICK_SKETCH_AXIS);
    }
    return QVxSelectorState::OnActivate();
}

YUxTargetStatus QVxDeselCSAlignState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    if (const auto axis = DynamicCast<QVxSketchCSPreviewSelection>(pick->GetFirst())) {
        const QVxSketchCSPreviewNode::EPart part = axis->GetPart();
        // The X axis gives SetAligned(true, true) and the Y axis (true, false). Any other part
        // gives (false, false), which takes the alignment back, and no axis in the model is asked
        // for.
        m_wantsAxis = part == QVxSketchCSPreviewNode::AxisX || part == QVxSketchCSPreviewNode::AxisY;
        QVxSketchPlaneElementMachinery& machinery = m_provider->GetMachinery();
        machinery.SetAligned(m_wantsAxis, part == QVxSketchCSPreviewNode::AxisX);
        m_provider->GetCoordinator()->NotifyAround(PlacementAligned, [&] { machinery.Recompute(true); });
    }
    return QVxSelectorState::OnAccept(pick, event);
}

ZOxState* QVxDeselCSAlignState::OnNextState(ZOxState* finished)
{
    // Once a sketch axis is chosen, the axis step follows as a child. The test of the finished
    // state keeps it from starting again, even if m_wantsAxis hasn't been reset yet.
    return m_wantsAxis && finished != &m_axisState ? &m_axisState : QVxSelectorState::OnNextState(finished);
}

void QVxDeselCSAlignState::OnChildFinished(ZOxState* child, int64_t reason)
{
    if (child == &m_axisState) {
        m_wantsAxis = false;
        // If the axis step ended without an axis, there is nothing to align to, so the flags set
        // in OnAccept are withdrawn.
        if (m_provider->GetMachinery().GetAxisSelections()->IsEmpty())
            m_provider->GetMachinery().SetAligned(false, false);
    }
    QVxSelectorState::OnChildFinished(child, reason);
}

void QVxDeselCSAlignState::OnTerminate(int64_t reason)
{
    // The base class goes first, while the set and the filter still exist. Below,
    // SetFilter(nullptr) comes before the filter is freed, so the selector doesn't keep a dangling
    // pointer.
    QVxSelectorState::OnTerminate(reason);
    if (m_set) {
        m_set->RemoveAll();
        GetSelectionSetMgr()->Remove(kAlignSet, m_set);
    }
    SetSelectionSet(nullptr);
    SetFilter(nullptr);
    m_set = nullptr;
    m_ownFilter = nullptr;
    if (m_axesNode) {
        if (m_provider->GetHintNode())
            m_provider->GetHintNode()->RemoveChild(m_axesNode);
        m_axesNode->Destroy();
    }
    m_axesNode = {};
}

QVxDeselAxisSelState::~QVxDeselAxisSelState() = default;

YUxEventTarget* QVxDeselAxisSelState::OnActivate()
{
    if (!m_ownFilter) {
        const SmartPtr<ZOxSelectionSet>& axes = m_provider->GetMachinery().GetAxisSelections();
        // This set belongs to the machinery and is only registered here. OnTerminate therefore
        // takes it off the manager without emptying it: the axis must outlast the step, and the
        // align state looks there to see whether one was picked.
        GetSelectionSetMgr()->Add(kAxisSet, axes);
        SetSelectionSet(axes);
        m_ownFilter = std::make_unique<ZOxSelectionFilter>();
        m_ownFilter->Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::Line));
        m_ownFilter->Add(MakeCounted<QVxWorkaxisFilter>());
        CompletePlacementFilter(*this, *m_provider->GetCoordinator(), *m_ownFilter);
        SetFilter(m_ownFilter.get());
        SetFlags(SelectOne);
        SetStatusText(MSG_PLACEMENT_PICK_AXIS);
    }
    return QVxSelectorState::OnActivate();
}

void QVxDeselAxisSelState::OnTerminate(int64_t reason)
{
    QVxSelectorState::OnTerminate(reason);
    // A step that wasn't completed must not leave the feature turned to the last axis under the
    // mouse.
    if (reason != yux::kDone)
        ShowTurned(nullptr);
    GetSelectionSetMgr()->Remove(kAxisSet, GetSelectionSet());
    SetSelectionSet(nullptr);
    SetFilter(nullptr);
    m_ownFilter = nullptr;
}

bool QVxDeselAxisSelState::Takes(const SmartPtr<VOxSelection>& axis) const
{
    const auto picked = DynamicCast<QVxGeometrySelection>(axis);
    const std::unique_ptr<PkGeEntity3d> geometry = picked ? picked->AllocPkGeRep() : nullptr;
    const auto* line = dynamic_cast<const PkGeLinearEnt3d*>(geometry.get());
    // An axis along the plane's normal has no direction within the plane. With the normal (0, 0,
    // 1), a line along (0, 0, 5) is refused, while (1, 0, 1) is taken, as it runs along (1, 0, 0)
    // in the plane. A selection without line geometry is refused too.
    return line && !line->direction().isZeroLength() &&
           !line->direction().isParallelTo(m_provider->GetMachinery().GetPlane().normal());
}

YUxTargetStatus QVxDeselAxisSelState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                               const SmartPtr<ZOxSelectionSet>& highlight)
{
    const bool isTaken = Takes(candidate);
    if (isTaken)
        highlight->Add(candidate);
    // A candidate that doesn't fit is neither highlighted nor shown; the preview goes back as if
    // the mouse were over nothing.
    ShowTurned(isTaken ? candidate : nullptr);
    return {};
}

bool QVxDeselAxisSelState::OnNoSelect(YUxEvent*)
{
    ShowTurned(nullptr);
    return true;
}

void QVxDeselAxisSelState::ShowTurned(const SmartPtr<VOxSelection>& axis)
{
    QVxSketchPlaneElementMachinery& machinery = m_provider->GetMachinery();
    // With no axis shown and none to show there is nothing to undo, which spares a recomputation
    // for each mouse move over empty space.
    if (!axis && machinery.GetAcceptedAxes()->IsEmpty())
        return;
    // The former candidate is dropped and picking opened again before the new axis goes in, so the
    // set holds one axis at most.
    machinery.DropPick();
    machinery.SetPicking(true);
    machinery.GetAcceptedAxes()->RemoveAll();
    if (axis)
        machinery.GetAcceptedAxes()->Add(axis);
    machinery.Recompute(true);
    // Null keeps the plane that was picked; just the feature's position is renewed.
    m_provider->Nominate(QVxProviderCoordinator::Hovered, nullptr);
}

YUxTargetStatus QVxDeselAxisSelState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    if (!pick->IsEmpty()) {
        QVxSketchPlaneElementMachinery& machinery = m_provider->GetMachinery();
        machinery.GetAcceptedAxes()->RemoveAll();
        machinery.GetAcceptedAxes()->Add(pick->GetLast());
        // The accepted axis is announced to the others, whereas ShowTurned recomputes for a
        // candidate without a notification. An empty pick changes nothing and goes straight to the
        // base class.
        m_provider->GetCoordinator()->NotifyAround(PlacementAligned, [&] { machinery.Recompute(true); });
        m_provider->Nominate(QVxProviderCoordinator::Hovered, nullptr);
    }
    return QVxSelectorState::OnAccept(pick, event);
}
