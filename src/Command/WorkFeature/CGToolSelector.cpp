/*
 * Lets the user pick the geometry from which a work-feature tool makes its feature. Activation
 * prepares a filter and the preview lists for the path being edited and takes over input that
 * exists already. As the mouse moves, OnSelect judges a candidate against a copy of the stored
 * picks and draws what would result. A click leads to OnAccept, which derives the request builder
 * afresh from the stored picks, then waits for more or hands over to the tool. The preview methods
 * need the lists that OnActivate makes, and these are gone after ClearFiltersAndGraphics.
 */
#include "Command/WorkFeature/CGToolSelector.h"

#include "Command/WorkFeature/CGTool.h"
#include "Command/WorkFeature/CGToolFilters.h"
#include "Command/WorkFeature/OffsetWorkplaneManipulator.h"
#include "Command/WorkFeature/SelectionPreview.h"
#include "JAx/Message.h"
#include "JAxShared/Util.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/LoopSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "QvSrv/WorkFeature/CGPlaneData.h"
#include "QvSrv/WorkFeature/CGRequestBuilders.h"
#include "QvSrv/WorkFeature/CGSelectUtil.h"
#include "QvSrv/WorkFeature/CGUtil.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Mesh/MeshSelInferEngine.h"
#include "Scene/Mesh/PointCloudFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/EditTargetFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/LoopFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Selector/SelectAdjustor.h"
#include "Scene/Selector/SelectSorter.h"
#include "Scene/Selector/SelectorTarget.h"
#include "Scene/Sketch/AssemblySketchFilter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Util.h"
#include "ky/GeomUtil.h"
#include "ky/Parameters/ParameterAttributes.h"
#include "ky/Sketch3d/Sketch3d.h"

IMPLEMENT_DYNAMIC(QVxCGToolSelector, QVxSelectorState)

BEGIN_MESSAGE_MAP(QVxCGToolSelector, QVxSelectorState)
END_MESSAGE_MAP()

namespace {
// Both the constructor and MakeFilter pass their adjustors through here, so that replacing the
// adjustor doesn't lose the inference engines.
std::shared_ptr<QVxSelectAdjustor> MakeAdjustor(std::shared_ptr<QVxSelectAdjustor> adjustor)
{
    QVxSelectAdjustorUtil::AddSelectionInferEngines(adjustor.get());
    return adjustor;
}
} // namespace

QVxCGToolSelector::QVxCGToolSelector(QVxCGTool* tool) : m_tool(tool)
{
    m_noFilter.Add(MakeCounted<ZOxNoFilter>());
    SetSelectionSet(MakeCounted<ZOxSelectionSet>());
    SetAdjustor(MakeAdjustor(std::make_shared<QVxSelectAdjustor>()));
}

QVxCGToolSelector::~QVxCGToolSelector()
{
    ClearFiltersAndGraphics();
}

// Leaves m_filter null, which is how the next OnActivate knows that it has to build everything
// again. The stored picks are not touched.
void QVxCGToolSelector::ClearFiltersAndGraphics()
{
    // The base class was given a plain pointer to the filter, so it has to let go before the
    // filter is deleted.
    SetFilter(nullptr);
    m_filter.reset();
    m_currentBuilder.reset();
    m_previewRoot.reset(); // with the lists in it
    m_viewObserver.SetDisplayList({});
}

void QVxCGToolSelector::SetCurrentBuilder(std::unique_ptr<QVxCGRequestBuilder> builder)
{
    m_currentBuilder = std::move(builder);
}

bool QVxCGToolSelector::IsFinished() const
{
    return m_builderComplete;
}

// Destroys only manipulators of the offset kind; a selection that carries another kind keeps it.
void QVxCGToolSelector::RemoveOffsetManipulators(const SmartPtr<ZOxSelectionSet>& selections)
{
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections())
        if (const auto scene = DynamicCast<VOxSelection>(selection);
            scene && dynamic_cast<QVxOffsetWorkplaneManipulator*>(scene->GetManipulator()))
            scene->DestroyManipulator();
}

// --- Life ------------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxCGToolSelector::OnActivate()
{
    const VOxScenePath editPath = GetEditContext()->GetScenePath();
    // The filter is kept from one activation to the next unless the edited path or the wish for
    // point clouds has changed. The null test has to come first, because HasPointCloudFilter
    // dereferences m_filter.
    if (!m_filter || !(editPath == m_activationPath) ||
        HasPointCloudFilter() != m_tool->GetOptions().WantsPointClouds()) {
        ClearFiltersAndGraphics();
        // Has to be set before MakeFilter, which hands this path to several filters and to the
        // in-place adjustor.
        m_activationPath = editPath;
        MakeFilter();
        MakePreviewLists();
    }
    // Set on each activation, also when the lists are kept, so that the previews follow the
    // present position of what is edited.
    m_previewRoot->SetTransform(editPath.NetXform());

    // The picks stay highlighted while a value is entered: the tool takes the set away at the end.
    ZOxSelectionSetMgr& sets = *GetSelectionSetMgr();
    // OnTerminate leaves the set registered, so it is taken out first; a second activation then
    // doesn't register it on top of the earlier one.
    sets.Remove(QVxCGTool::kSelectionSetName, GetSelectionSet());
    sets.Add(QVxCGTool::kSelectionSetName, GetSelectionSet());
    UpdateFlags();

    // Comes before the preselection is emptied, since a new tool fills its picks from there, and
    // before the previews are drawn, so that they include what was taken over.
    TakeExistingInput();
    GetPreSelectionSet()->RemoveAll();
    ClearCandidatePreviews();
    m_selectionPreviewList->RemoveAll();
    ShowSelectionPreviews(GetSelectionSet(), m_selectionPreviewList);
    SetCursorShape(m_tool->GetToolCursor());
    return QVxSelectorState::OnActivate();
}

// Only the contents of the lists go. Filter, lists, builder and picks stay, so that a later
// activation on the same path can carry on with them. The lists must exist, so OnActivate has to
// have run before.
void QVxCGToolSelector::OnTerminate(int64_t reason)
{
    QVxSelectorState::OnTerminate(reason);
    ClearCandidatePreviews();
    m_selectionPreviewList->RemoveAll();
}

// Expects that the former filter has been detached, as OnActivate does through
// ClearFiltersAndGraphics, because the assignment deletes it. The new one is handed to the base
// class only when it is filled.
void QVxCGToolSelector::MakeFilter()
{
    m_filter = std::make_unique<ZOxSelectionFilter>();
    if (m_tool->IsInAssembly())
        GetEditContext()->CompleteFilter(m_filter.get());
    AddFiltersOnActivate(*m_filter);
    // During in-place editing the general adjustor gives way to one that is tied to the activation
    // path.
    if (GetActiveDocument()->GetInPlaceEditor()->IsConnected())
        SetAdjustor(MakeAdjustor(std::make_shared<CGSelectionAdjuster>(m_activationPath)));
    SetFilter(m_filter.get());
}

bool QVxCGToolSelector::HasPointCloudFilter() const
{
    for (size_t i = 0; i < m_filter->GetTypeCount(); ++i)
        if (DynamicCast<QVxPointCloudFilter>(m_filter->GetTypeFilterItem(i)))
            return true;
    return false;
}

// Called by MakeFilter once m_activationPath is set. A derived step may override it to offer other
// geometry. What passes here is still judged by CanBePicked and by the request builders.
void QVxCGToolSelector::AddFiltersOnActivate(ZOxSelectionFilter& filter)
{
    filter.Add(MakeCounted<WOxAssemblySketchPointFilter>(WUxPointFilter::Cached, false));
    filter.Add(MakeCounted<WOxAssemblySketchCurveFilter>(WUxCurveFilter::AnyKind, false));
    filter.Add(MakeCounted<UsedJ4xPointFilter>(m_activationPath));
    filter.Add(MakeCounted<UsedJ4xCurveFilter>(m_activationPath));
    filter.Add(
        MakeCounted<QIxVertexFilter>(QIxVertexFilter::SurfaceBodies | QIxVertexFilter::SurfaceBodiesAmongOthers));
    filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies |
                                          QIxFaceFilter::CompositeBodies));
    // Midpoints of the edited part are offered through this filter only outside an assembly.
    if (!m_tool->IsInAssembly())
        filter.Add(MakeCounted<EditedPartOnlyMidpointFilter>(m_activationPath));
    filter.Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::AnyCurve | QIxEdgeFilter::SurfaceBodies |
                                          QIxEdgeFilter::SurfaceBodiesAmongOthers));
    filter.Add(MakeCounted<QVxWorkPlaneFilterForCGTool>(m_tool->IsInAssembly()));
    filter.Add(MakeCounted<QVxWorkpointFilterForCGTool>(m_tool->IsInAssembly()));
    filter.Add(MakeCounted<QVxWorkaxisFilterForCGTool>(m_tool->IsInAssembly()));
    filter.Add(MakeCounted<WUxSketchObjectFilter>());
    filter.Add(MakeCounted<QVxDisallowOtherInstancesOfEditTargetFilter>(nullptr, m_activationPath));
    filter.Add(MakeCounted<QIxEdgeMidpointFilter>(QIxEdgeMidpointFilter::Line | QIxEdgeMidpointFilter::Circle |
                                                  QIxEdgeMidpointFilter::Ellipse | QIxEdgeMidpointFilter::OtherCurve));
    filter.Add(MakeCounted<QIxLoopFilter>(QIxLoopFilter::OfAnyFace | QIxLoopFilter::SurfaceBodies |
                                          QIxLoopFilter::CompositeBodies));
    // Points and planes of a cloud are switched on separately, so there may be none, one or two
    // cloud filters. HasPointCloudFilter finds either kind.
    if (m_tool->GetOptions().supportPointCloudSelect)
        filter.Add(MakeCounted<QVxPointCloudFilter>(QVxPointCloudBaseNode::CloudPoint, false, GetDocument()));
    if (m_tool->GetOptions().supportPointCloudPlaneSelect)
        filter.Add(MakeCounted<QVxPointCloudFilter>(QVxPointCloudBaseNode::CloudPlane, false, GetDocument()));
    filter.Add(MakeCounted<VOxMeshFaceFilter>(VOxMeshFaceFilter::Plane | VOxMeshFaceFilter::Cylinder |
                                              VOxMeshFaceFilter::Cone | VOxMeshFaceFilter::Sphere));
    filter.Add(MakeCounted<VOxMeshEdgeFilter>());
    filter.Add(MakeCounted<VOxMeshVertexFilter>());
    filter.Add(MakeCounted<VOxMeshEdgeMidPointFilter>());
}

// The root owns the three lists, and the members for them are mere references. Once the root is
// reset they must not be used until this has run again.
void QVxCGToolSelector::MakePreviewLists()
{
    const ZOxColorScheme& colors = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    m_previewRoot = TQuOwned(new VOxDisplayList);
    m_previewRoot->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(1)); // over the face on which a preview lies
    const auto makeList = [&](const JOxColor& color) {
        constexpr int kPriority = 3;                           // over what the items bring along
        const TQuRef<VOxDisplayList> list(new VOxDisplayList); // the root deletes it
        list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color, kPriority));
        m_previewRoot->Add(list);
        return list;
    };
    // The colours tell the roles apart: the candidate under the cursor, the feature that would
    // result, and the picks already stored.
    m_pickPreviewList = makeList(colors.GetHighlightColor());
    m_resultPreviewList = makeList(colors.GetWorkFeatureColor());
    m_selectionPreviewList = makeList(colors.GetPrimarySelectColor());
}

// --- Input that is there already -------------------------------------------------------------------------------------

void QVxCGToolSelector::TakeExistingInput()
{
    // A tool that redefines a feature starts without input taken from elsewhere. A new tool takes
    // the preselection, and an editing tool goes on to restore the picks from the data of its
    // plane.
    if (m_tool->IsRedefiningTool())
        return;
    if (!m_tool->IsDMUIEditingTool()) {
        PopulateFromPreSelectionSet();
        return;
    }

    const QVxCGPlaneData& plane = *m_tool->GetValueEntry().GetEditWorkPlaneData();
    // The builder is worked out again only when Add accepts the selection. A null one is skipped.
    const auto take = [&](const SmartPtr<VOxSelection>& selection) {
        if (selection && GetSelectionSet()->Add(selection))
            UpdateBuilder();
    };
    take(plane.GetFaceSelection());
    // An offset plane is defined by its face alone, and UpdateBuilder counts it as complete with
    // any last pick.
    if (m_tool->GetValueEntry().IsEditingOffsetPlane())
        return;
    // The line follows the face because UpdateBuilder judges the last pick against those before
    // it. Only if the two together lead to the builder for an angled plane are the stored angle
    // and reference normal given to it.
    take(plane.GetLineSelection());
    if (auto* builder = GetCurrentBuilder<LinePlanePlaneReqBuilder>(); builder && plane.GetParameter()) {
        builder->SetAngle(plane.GetParameter()->GetNominalValue());
        builder->SetReferenceNormal(plane.GetReferencePlane().normal());
    }
}

// --- Candidates ------------------------------------------------------------------------------------------------------

namespace {
bool IsAddingOrRemoving()
{
    return JAxSharedUtil::IsKeyPressed(VK_SHIFT) || JAxSharedUtil::IsKeyPressed(VK_CONTROL);
}

// Of the only pick, when that is a face.
VOxManipulator* GetManipulatorOfOnlyFace(const ZOxSelectionSet& picks)
{
    // Gives null when there are no picks or several, when the only one isn't a face, and also when
    // that face has no manipulator. Callers therefore can't tell these cases apart.
    const auto pick = picks.GetCount() == 1 ? DynamicCast<VOxSelection>(picks.GetFirst()) : nullptr;
    return pick && pick->IsA<QIxFaceSelection, QVxMeshFaceSelection>() ? pick->GetManipulator() : nullptr;
}

// A plane was dragged away from the only pick, a face: another pick takes its place.
bool IsOnlyFaceReplaced(const ZOxSelectionSet& picks)
{
    const auto* offset = dynamic_cast<QVxOffsetWorkplaneManipulator*>(GetManipulatorOfOnlyFace(picks));
    return offset && offset->WasDragged();
}
} // namespace

// Refuses what the filters let through but the present mode can't use. It looks at the kind of the
// candidate and the state of the tool; whether the geometry fits is for the request builders.
bool QVxCGToolSelector::CanBePicked(const SmartPtr<VOxSelection>& selection) const
{
    if (selection->IsA<QVxPointCloudSelection>() && !m_tool->GetOptions().WantsPointClouds())
        return false;
    const auto drawn = DynamicCast<J4xSketch3dGeomSelection>(selection);
    // Geometry of a 3D sketch that is being edited may carry a restriction against making work
    // features from it. Without that attribute it is allowed.
    if (drawn && drawn->GetSketch3d()->HasState(KYxSketch3d::Edited)) {
        const auto restrictions = TQu::FindAttribute<KYxUserActionRestrictionsAttr>(*drawn->GetGeometry());
        if (restrictions && restrictions->IsRestricted(KYxUserActionRestrictionsAttr::MakeWorkFeatures))
            return false;
    }
    // Loops are refused in an assembly. Elsewhere chain mode takes nothing but edges, and loops
    // pass only in loop mode, which doesn't itself refuse other kinds.
    if (m_tool->IsInAssembly()) {
        if (DynamicCast<QIxLoopSelection>(selection))
            return false;
    } else if (m_tool->IsChainSelectMode()) {
        if (!DynamicCast<QIxEdgeSelection>(selection))
            return false;
    } else if (!m_tool->IsLoopSelectMode() && DynamicCast<QIxLoopSelection>(selection))
        return false;

    // If the only picked face carries a manipulator of some other kind, no further pick is
    // accepted. With no manipulator, or with the one for offset planes, picking goes on.
    VOxManipulator* manipulator = GetManipulatorOfOnlyFace(*GetSelectionSet());
    return !manipulator || dynamic_cast<QVxOffsetWorkplaneManipulator*>(manipulator);
}

// The outcome is what gets added to the highlight: every path returns the same empty status, and a
// refused candidate leaves without adding anything. The stored picks are only read here.
YUxTargetStatus QVxCGToolSelector::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                            const SmartPtr<ZOxSelectionSet>& highlight)
{
    ClearCandidatePreviews();
    if (!candidate || m_tool->SelectorDisabled() || !CanBePicked(candidate))
        return {};
    const bool isPicked = bool(GetSelectionSet()->Contains(SmartPtr<ZOxSelection>(candidate)));
    const bool stays = isPicked && !IsAddingOrRemoving(); // and may be dragged; a click isn't for what lies behind it
    // The flag is set or cleared for each candidate that gets this far, so the setting for a
    // picked one doesn't linger when the mouse moves to the next.
    SetFlags(stays ? GetFlags() | StopOnEmptySelect : GetFlags() & ~StopOnEmptySelect);
    if (isPicked) {
        if (!stays)
            QVxSelectorState::OnSelect(candidate, highlight); // a click takes it out
        return {};
    }

    const bool isChain = m_tool->IsChainSelectMode();
    // Chains and loops are exempt, since a single piece of geometry need not stand for them. Any
    // other candidate must have a geometric representation.
    if (!isChain && !m_tool->IsLoopSelectMode() && !QVxCGSelectUtil::GetPkGeRep(candidate))
        return {};
    // A copy, because the trial below may empty it and later adds the candidate to it.
    const auto picks = MakeCounted<ZOxSelectionSet>(*GetSelectionSet());
    // OnAccept would drop a face from which a plane was dragged, so the candidate is judged as if
    // that face were gone already. Otherwise the preview would show a different result from the
    // click.
    if (IsOnlyFaceReplaced(*picks))
        picks->RemoveAll();
    std::unique_ptr<QVxCGRequestBuilder> builder;
    const auto usability = m_tool->FindInterestedCGReqBuilder(candidate, picks, builder);
    if (usability == QVxCGRequestBuilder::NotUsable) {
        if (GetTarget()->DoingBrowserSelect())
            TellIfLater(candidate);
        m_tool->UpdateStatusText();
        return {};
    }

    if (isChain)
        HighlightChain(candidate, highlight);
    else {
        QVxSelectorState::OnSelect(candidate, highlight);
        AddSelectionPreviewGraphics(candidate, m_pickPreviewList, GetPreviewPlaneScale());
    }
    if (usability == QVxCGRequestBuilder::Complete && !m_tool->IsPlanarFacePlane()) {
        // The builder needs the candidate among the picks to compute the result, and the highlight
        // holds it by now.
        picks->Union(highlight);
        ShowResultPreview(*builder, picks, m_resultPreviewList);
        // The solution is read before the builder is moved away. The three members are kept
        // together so that OnSameSelect can ask again as the cursor moves over the same candidate.
        m_previewedSolution = builder->FindSolution(picks);
        m_previewedBuilder = std::move(builder);
        m_previewedPicks = picks;
    } else
        m_tool->UpdateStatusText();
    return {};
}

void QVxCGToolSelector::OnClickNowhere(YUxEvent* event)
{
    // Only a tool that redefines a feature has something to explain here: a click may have missed
    // because the geometry was made after that feature.
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view || !m_tool->IsRedefiningTool())
        return;
    const PkGePoint3d point = VOxSceneUtil::GetPoint3dFromEvent(event);
    QVxSelectSorter sorter(point, view->GetToleranceFigurer());
    // Hits go into a set of their own, so the stored picks and the highlight stay as they are.
    const auto refused = MakeCounted<ZOxSelectionSet>();
    view->Select(point, refused, GetFilter(), &sorter);
    TellIfLater(refused->GetFirst());
}

void QVxCGToolSelector::TellIfLater(const SmartPtr<ZOxSelection>& refused) const
{
    const auto edited = TQuRefCast<KYxFeature>(m_tool->GetWorkFeatureToEdit());
    // The filter is used here merely to look up the feature that made the geometry. When it finds
    // none, the status bar isn't even fetched and nothing is shown.
    const TQuRef<KYxFeature> maker = QVxDisallowLaterGeometryFilter(edited).FindLaterMaker(refused);
    if (ZOxStatusBar* statusBar = maker ? ZOxUtil::GetStatusBar() : nullptr)
        statusBar->ShowNotice(JAxUtil::LoadJAxMessageN(MSG_CG_MADE_LATER, maker->GetName(), edited->GetName()));
}

void QVxCGToolSelector::HighlightChain(const SmartPtr<VOxSelection>& candidate,
                                       const SmartPtr<ZOxSelectionSet>& highlight)
{
    const auto picked = DynamicCast<QIxEdgeSelection>(candidate);
    // An edge outside the active part adds nothing to the highlight.
    if (!IsSelectionInActivePart(m_activationPath, picked))
        return;
    const VYxEDGE edge = picked->Edge();
    // Boundary edges and other edges are followed by different searches, chosen by the edge under
    // the cursor. Each edge found becomes a selection of its own, with its midpoint as the
    // position.
    for (const VYxEDGE& each :
         vyx::is_boundary_edge(edge) ? vyx::find_smooth_boundary_edge_seq(edge) : vyx::find_smooth_edge_seq(edge)) {
        const SmartPtr<ZOxSelection> selection =
            MakeCounted<QIxEdgeSelection>(picked->GetBodyNode(), each, picked->GetPath(), vyx::edge_mid_position(each));
        // Edges already picked are left out, so with two of five edges stored, only the other
        // three are highlighted.
        if (!GetSelectionSet()->Contains(selection))
            highlight->Add(selection);
    }
}

// The previews of a candidate leave with its highlight.
void QVxCGToolSelector::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event)
{
    if (highlight->IsEmpty())
        OnNoSelect(event);
}

// The mouse may have come to the other side of something round.
bool QVxCGToolSelector::OnSameSelect(const SmartPtr<ZOxSelectionSet>&, YUxEvent*)
{
    // There is something to compare only while the preview of a complete result is shown.
    if (!m_previewedBuilder)
        return false;
    const uint32_t solution = m_previewedBuilder->FindSolution(m_previewedPicks);
    // The exchange stores the new solution and returns the old one. Going from 0 to 1 stores 1 and
    // compares 0 with 1, so the preview is redrawn; the next call compares 1 with 1 and returns
    // early.
    if (std::exchange(m_previewedSolution, solution) == solution)
        return false;
    m_resultPreviewList->RemoveAll();
    ShowResultPreview(*m_previewedBuilder, m_previewedPicks, m_resultPreviewList);
    return true;
}

bool QVxCGToolSelector::OnNoSelect(YUxEvent*)
{
    // The status text is renewed only if a preview was there, which spares the work while the
    // mouse moves over empty space.
    if (!ClearCandidatePreviews())
        return false;
    m_tool->UpdateStatusText();
    return true;
}

bool QVxCGToolSelector::ClearCandidatePreviews()
{
    // Reset even if both lists are empty, since OnSameSelect takes a builder as the sign that a
    // preview is live. The picks and solution kept with it are read only while it is set.
    m_previewedBuilder.reset();
    if (m_pickPreviewList->GetCount() == 0 && m_resultPreviewList->GetCount() == 0)
        return false;
    m_pickPreviewList->RemoveAll();
    m_resultPreviewList->RemoveAll();
    return true;
}

// --- Picks -----------------------------------------------------------------------------------------------------------

// The last pick is judged beside the others, as it was when it lay under the cursor.
void QVxCGToolSelector::UpdateBuilder()
{
    // Works on a copy, because the last pick has to be taken out to be judged against the rest.
    // With no picks the builder becomes null and the step incomplete.
    const auto others = MakeCounted<ZOxSelectionSet>(*GetSelectionSet());
    const auto last = DynamicCast<VOxSelection>(others->GetLast());
    std::unique_ptr<QVxCGRequestBuilder> builder;
    auto usability = QVxCGRequestBuilder::NotUsable;
    if (last) {
        others->Remove(last);
        usability = m_tool->FindInterestedCGReqBuilder(last, others, builder);
    }
    SetCurrentBuilder(std::move(builder));
    // While an offset plane is edited, any last pick that is in the scene completes the step,
    // whatever the builders say.
    m_builderComplete =
        usability == QVxCGRequestBuilder::Complete || (last && m_tool->GetValueEntry().IsEditingOffsetPlane());
}

// Reads the stored picks, which must hold the new pick by now. Returning kDone ends the step, but
// a request package exists only on the path that calls BuildPackage; on the others the tool still
// needs a value.
YUxTargetStatus QVxCGToolSelector::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    if (m_tool->SelectorDisabled())
        return {};
    const SmartPtr<ZOxSelectionSet> picks = GetSelectionSet();
    // Two picks mean the earlier one and the new one. If a plane was dragged away from the first,
    // that face makes room for the second. It is put into a set of its own because the test works
    // on a single pick.
    if (picks->GetCount() == 2) {
        const auto first = MakeCounted<ZOxSelectionSet>();
        first->Add(picks->GetFirst());
        if (IsOnlyFaceReplaced(*first))
            picks->Remove(picks->GetFirst());
    }

    if (m_tool->IsChainSelectMode()) {
        // One edge is enough for a chain, yet the step stays open for more as long as the first
        // pick lies in the active part. A first pick from elsewhere ends it at once.
        m_builderComplete = !picks->IsEmpty();
        QVxSelectorState::OnAccept(pick, event);
        if (picks->IsEmpty() || IsSelectionInActivePart(m_activationPath, picks->GetFirst()))
            return {};
        SetFinished();
        return yux::kDone;
    }

    // Has to precede UpdateOffsetManipulator, which reads m_builderComplete.
    UpdateBuilder();
    if (m_tool->GetOptions().supportPlaneOffset)
        UpdateOffsetManipulator();
    if (!m_builderComplete) {
        ClearCandidatePreviews();
        m_selectionPreviewList->RemoveAll();
        ShowSelectionPreviews(picks, m_selectionPreviewList);
        return {};
    }
    if (GetCurrentBuilder<LinePlanePlaneReqBuilder>()) {
        RemoveOffsetManipulators(picks);
        return yux::kDone; // the tool asks for the angle
    }
    if (GetCurrentBuilder<PlanarFacePlaneReqBuilder>() || m_tool->IsDMUIEditingTool())
        return yux::kDone; // and for the distance

    if (auto package = m_tool->BuildPackage(*m_currentBuilder, picks)) {
        m_tool->SetReqPackage(std::move(package));
        return yux::kDone;
    }
    // No package could be built although the builder was complete. Without its last pick the set
    // is incomplete again, and UpdateBuilder brings the builder and m_builderComplete into line
    // with it.
    picks->Remove(picks->GetLast()); // another one may do
    UpdateBuilder();
    return {};
}

void QVxCGToolSelector::UpdateFlags()
{
    // A chain ends when the user says so.
    SetFlags(m_tool->IsChainSelectMode() ? uint32_t(AutoCtrl) : AutoCtrl | NoEnter | NoExtSelPrompt);
}

namespace {
// The picked edges, and those around the picked faces.
ZOxSelectionSet::List GetEdges(const ZOxSelectionSet& picks)
{
    // Picks of other kinds are dropped. One edge and a face with four edges give five entries, and
    // an edge shared by two picked faces is listed twice.
    ZOxSelectionSet::List edges;
    for (const SmartPtr<ZOxSelection>& pick : picks.GetSelections())
        if (DynamicCast<QIxEdgeSelection>(pick))
            edges.push_back(pick);
        else if (const auto face = DynamicCast<QIxFaceSelection>(pick))
            for (const VYxEDGE& edge : vyx::get_all_edges(face->Face()))
                edges.push_back(MakeCounted<QIxEdgeSelection>(face->GetBodyNode(), edge, face->GetPath(),
                                                              vyx::edge_mid_position(edge)));
    return edges;
}
} // namespace

bool QVxCGToolSelector::RetainPicks()
{
    const SmartPtr<ZOxSelectionSet> picks = GetSelectionSet();
    // The list is a copy, since the set itself is emptied and filled again below.
    const ZOxSelectionSet::List before =
        m_tool->IsChainSelectMode() ? GetEdges(*picks) : ZOxSelectionSet::List(picks->GetSelections());
    if (picks->IsEmpty())
        return false;
    picks->RemoveAll();
    // Each pick is judged against those kept so far, so an earlier pick wins over a later one that
    // doesn't go with it. The builders made here are thrown away; OnAccept derives the final one.
    for (const SmartPtr<ZOxSelection>& each : before) {
        std::unique_ptr<QVxCGRequestBuilder> builder;
        if (m_tool->FindInterestedCGReqBuilder(DynamicCast<VOxSelection>(each), picks, builder) !=
            QVxCGRequestBuilder::NotUsable)
            picks->Add(each);
    }
    // Being done isn't enough, because OnAccept also ends the step when an angle or a distance is
    // still to be entered. Only a request package shows that nothing is missing.
    return OnAccept(picks, nullptr) == yux::kDone && m_tool->GetRequestPackage();
}

// While a single plane is picked, the user may drag a new one away from it.
void QVxCGToolSelector::UpdateOffsetManipulator()
{
    const auto first = DynamicCast<VOxSelection>(GetSelectionSet()->GetFirst());
    const bool isWorkPlane = bool(DynamicCast<QVxWorkplaneSelection>(first));
    // Done before the early return below, so that a work plane loses its manipulator when a second
    // pick arrives or the builder is complete. If it is still the only pick, it gets a fresh one.
    if (isWorkPlane)
        first->DestroyManipulator();
    if (GetSelectionSet()->GetCount() != 1 || m_builderComplete)
        return;
    const auto face = DynamicCast<QIxFaceSelectionBase>(first);
    const auto ofMesh = DynamicCast<QVxMeshFaceSelection>(first);
    // Fits work planes, planar faces, and mesh faces for which Face() yields something. With no
    // picks the count test above has already returned.
    if (isWorkPlane || (face && face->IsPlanarFace()) || (ofMesh && ofMesh->Face()))
        first->SetManipulator(std::make_unique<QVxOffsetWorkplaneManipulator>(first.get(), m_tool, true));
}

// --- Previews --------------------------------------------------------------------------------------------------------

void QVxCGToolSelector::ShowSelectionPreviews(const SmartPtr<ZOxSelectionSet>& selections,
                                              const TQuRef<VOxDisplayList>& list)
{
    // Adds to the list without emptying it, so callers clear it first or the graphics pile up.
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections())
        if (const auto scene = DynamicCast<VOxSelection>(selection))
            AddSelectionPreviewGraphics(scene, list, GetPreviewPlaneScale());
    if (!m_currentBuilder)
        m_tool->UpdateStatusText();
}

void QVxCGToolSelector::RefreshResultPreview(const SmartPtr<ZOxSelectionSet>& selections,
                                             const TQuRef<VOxDisplayList>& list)
{
    // The step's own result list is emptied even when there is no builder, which removes an
    // outdated preview. A different list passed in is only added to.
    m_resultPreviewList->RemoveAll();
    if (m_currentBuilder)
        ShowResultPreview(*m_currentBuilder, selections, list);
}

static bool AreOfSeveralComponents(const ZOxSelectionSet& selections)
{
    const auto getComponent = [](const SmartPtr<ZOxSelection>& selection) {
        const SmartPtr<VOxSelection> inScene = VOxToSceneSelection(selection);
        return inScene ? QVxComponentNode::GetPathToComponent(inScene->GetPath()) : VOxScenePath();
    };
    // Comparing each with the first is enough: if all equal the first, there is one component. A
    // selection that isn't in the scene counts as having an empty path.
    return std::ranges::any_of(selections.GetSelections(), [&](const SmartPtr<ZOxSelection>& each) {
        return !(getComponent(each) == getComponent(selections.GetFirst()));
    });
}

void QVxCGToolSelector::ShowResultPreview(const QVxCGRequestBuilder& builder,
                                          const SmartPtr<ZOxSelectionSet>& selections,
                                          const TQuRef<VOxDisplayList>& planeList)
{
    constexpr double kMargin = 0.1;
    // The type of the geometry decides how it is drawn. A null result, or one of another type,
    // fails all the casts and shows nothing.
    const std::unique_ptr<PkGeEntity3d> result = builder.BuildRep(selections);
    BBox box = builder.BuildRepBBox(selections);
    if (const auto* plane = dynamic_cast<PkGePlanarEnt*>(result.get())) {
        // The plane is drawn around the box, so its own point and the position of an active triad
        // are taken in to keep the drawn plane under them.
        box.Extend(plane->pointOnPlane());
        const QVxCGTriadRecord* triad = m_tool->GetValueEntry().GetTriadRecord();
        if (triad && triad->GetTriad())
            box.Extend(triad->ActivePosition());
        AddPlanePreview(planeList, *plane, box, kMargin);
    } else if (const auto* point = dynamic_cast<PkGePosition3d*>(result.get())) {
        m_resultPreviewList->Add(TQuRef<VOxDisplayListPoint>(new VOxDisplayListPoint(point->point3d())));
    } else if (const auto* line = dynamic_cast<PkGeLineSeg3d*>(result.get());
               line && dynamic_cast<const TwoPointAxisReqBuilder*>(&builder) && AreOfSeveralComponents(*selections)) {
        // From one component to the other. No other axis has ends of its own.
        const PkGeVector3d beyond = (line->endPoint() - line->startPoint()) * (kMargin / 2);
        m_resultPreviewList->Add(
            TQuRef<VOxDisplayListLine>(new VOxDisplayListLine(line->startPoint() - beyond, line->endPoint() + beyond)));
    } else if (line) {
        // Through all that is there to be seen and a little beyond it.
        box.Extend(line->startPoint());
        box.Extend(line->endPoint());
        QVxCGUtil::IncludeBBoxesOfPartWorkplanes(m_tool->GetTargetDocument(), box);
        QVxCGUtil::RescaleBoundingBox(box, kMargin);
        PkGePoint3d start, end;
        // The line is cut to the enlarged box. If it misses the box, or what remains is no longer
        // than the modelling tolerance, nothing is drawn.
        if (KYxGeomUtil::Projection(*line, box, start, end) && start.distanceTo(end) > vyx::get_resabs())
            m_resultPreviewList->Add(TQuRef<VOxDisplayListLine>(new VOxDisplayListLine(start, end)));
    }
}
