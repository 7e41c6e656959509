/*
 * Lets the user pick the geometry for one selection index of an inference engine. The filter
 * decides what can be hit: geometry of the kinds that the engine takes, or, while a component has
 * to be chosen first, whatever may stand for one. A hit goes through OnSelect, which fills the
 * highlight; OnAccept then either ends the step or keeps the component and rebuilds the filter for
 * a second pick. Alt key messages and mouse moves switch a preview of origin geometry on and off,
 * which is reached through the command's dialog state and also changes the prompt.
 */
#include "Command/CompInterface/GeomSelectionState.h"

#include "Command/CompInterface/Dialog/Resources.h"
#include "Command/CompInterface/GeomSelectionDlgState.h"
#include "Command/CompInterface/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/Util.h"
#include "KU/Document.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Underlay/PelmEntitySelection.h"
#include "QvVoObjects/Assembly/ComponentInstanceNode.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/EditTargetFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Selector/DisplayObj.h"
#include "Scene/Selector/SelectorTarget.h"
#include "Scene/Sketch/AssemblySketchFilter.h"
#include "Scene/Special/Underlay/PelmEntityNodeFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"

// The adjustor can be shared by several states and has no index of its own, so it reads here for
// which of them it has to infer.
size_t QVxGeomSelectionState::m_nActiveSelIndex = 0;

void QVxGeomSelectionAdjustor::Adjust(SmartPtr<ZOxSelectionSet> candidates)
{
    QVxSelectAdjustor::Adjust(candidates);
    m_engine->InferSelections(QVxGeomSelectionState::m_nActiveSelIndex, candidates);
}

namespace {
// Tells the state of a mouse move before the base target handles it, so that an origin preview
// whose Alt release was missed is hidden first.
class GeomSelectionTarget : public QVxSelectorTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit GeomSelectionTarget(QVxGeomSelectionState* state) : QVxSelectorTarget(state), m_owner(*state) {}

    YUxTargetStatus OnMouseMove(YUxEvent* event)
    {
        m_owner.OnMouseMoved();
        return QVxSelectorTarget::OnMouseMove(event);
    }

private:
    QVxGeomSelectionState& m_owner;
};

BEGIN_MESSAGE_MAP(GeomSelectionTarget, QVxSelectorTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
END_MESSAGE_MAP()
} // namespace

// --- Life ------------------------------------------------------------------------------------------------------------

QVxGeomSelectionState::QVxGeomSelectionState(QVxGeomSelectionCmd* command,
                                             const SmartPtr<ZOxSelectionSet>& selectionSet, QVxInferenceEngine* engine,
                                             size_t index, std::shared_ptr<QVxGeomSelectionAdjustor> adjustor)
    : QVxSelectorState(selectionSet, &m_ownFilter, AutoCtrl | UsePreSelection | VelocitySelect | NoEnter),
      m_geometryAdjustor(std::move(adjustor)), m_engine(engine), m_index(index), m_command(command)
{
    SetTarget(new GeomSelectionTarget(this), true);
    SetUseStatusStr(true);
    // The base already holds the address of m_ownFilter, but that member is constructed only by
    // now, so it can't be filled any earlier.
    ResetBasicFilters(false);
}

QVxGeomSelectionState::~QVxGeomSelectionState() = default;

YUxEventTarget* QVxGeomSelectionState::OnActivate()
{
    // Has to be set before the base activates the selector, or the shared adjustor would infer for
    // the index of the state that ran before.
    m_nActiveSelIndex = m_index;
    m_displayObject = std::make_unique<QVxDisplayObj>();
    m_lastPick = nullptr;
    // The type of the engine may have changed since the filter was last filled, so it is built
    // anew here.
    ResetBasicFilters(false);
    UpdateStatusBarPrompt();
    return QVxSelectorState::OnActivate();
}

void QVxGeomSelectionState::OnTerminate(int64_t reason)
{
    // Forced, whichever Alt key is down: once the state is inactive, PreTranslateMessage ignores
    // the release that would have hidden the preview.
    HideOriginGeometries(false, true);
    m_lastPick = nullptr;
    m_component = nullptr;
    QVxSelectorState::OnTerminate(reason);
    // Freed only after the base has terminated, because GetUserObj hands out the bare pointer.
    m_displayObject.reset();
}

JOxTransientUserObject* QVxGeomSelectionState::GetUserObj()
{
    return m_displayObject.get();
}

// --- What can be picked ----------------------------------------------------------------------------------------------

void QVxGeomSelectionState::AddFilterItems(size_t index, const QVxInferenceEngine& engine, ZOxSelectionFilter& filter)
{
    using Kind = KYxInterfaceUtil;
    constexpr uint32_t kEdgesOfAnyBody =
        QIxEdgeFilter::SurfaceBodies | QIxEdgeFilter::ExceptWireBodies | QIxEdgeFilter::SurfaceBodiesAmongOthers;
    constexpr uint32_t kFacesOfAnyBody = QIxFaceFilter::SurfaceBodies | QIxFaceFilter::CompositeBodies;
    // The kinds are bits, and the blocks below add up. If only the Plane bit is set, for example,
    // three filters go in: one for work planes, and from the table one for planar faces of bodies
    // and one for those of meshes.
    const uint32_t kinds = engine.GetGeometryKinds(index);

    // Underlaid drawings are no part of a component.
    const auto addDrawn = [&](uint32_t subtypes) {
        if (engine.GetIsJoinpin())
            return;
        // A filter takes one selection type, so the two types of drawn items need one filter each.
        for (const std::type_info* type :
             {&typeid(QVxPelmEntityNodeSelection), &typeid(QVxPelmComplexEntitySegmentSelection)})
            filter.Add(MakeCounted<QVxPelmEntityNodeFilter>(*type, subtypes, QVxPelmEntityNodeFilter::UncutItems));
    };
    if (kinds & Kind::Point)
        filter.Add(MakeCounted<QVxWorkpointFilter>());
    if (kinds & Kind::Line) {
        filter.Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::Line | kEdgesOfAnyBody));
        filter.Add(MakeCounted<QVxWorkaxisFilter>());
        filter.Add(MakeCounted<WOxAssemblySketchCurveFilter>(1, false));
        filter.Add(MakeCounted<VOxMeshEdgeFilter>(VOxMeshEdgeFilter::Line));
        addDrawn(QVxPelmEntityNodeFilter::Lines);
    }
    if (kinds & Kind::Circle) {
        filter.Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::Ellipse | kEdgesOfAnyBody));
        filter.Add(MakeCounted<WOxAssemblySketchCurveFilter>(2, false));
        filter.Add(MakeCounted<VOxMeshEdgeFilter>(VOxMeshEdgeFilter::CircleOrEllipse));
        addDrawn(QVxPelmEntityNodeFilter::Arcs);
    }
    if (kinds & Kind::Plane)
        filter.Add(MakeCounted<QVxWorkplaneFilter>());

    // Faces: those of bodies and of meshes are told apart by the same bits.
    constexpr std::pair<uint32_t, uint32_t> kFaces[]{
        {Kind::Plane, QIxFaceFilter::Plane}, {Kind::Cylinder, QIxFaceFilter::Cylinder},
        {Kind::Cone, QIxFaceFilter::Cone},   {Kind::Sphere, QIxFaceFilter::Sphere},
        {Kind::Torus, QIxFaceFilter::Torus}, {Kind::OtherSurface, QIxFaceFilter::OtherFace},
    };
    for (const auto& [kind, faces] : kFaces)
        if (kinds & kind) {
            filter.Add(MakeCounted<QIxFaceFilter>(faces | kFacesOfAnyBody));
            // OtherSurface gets no mesh filter, so of this kind only faces of bodies are offered.
            if (kind != Kind::OtherSurface)
                filter.Add(MakeCounted<VOxMeshFaceFilter>(faces));
        }
}

// Builds the filter from nothing: first the limits of the edit context, then the chosen component,
// then the geometry kinds. m_component survives only if the caller wants to keep it and the engine
// can restrict the filter to it; otherwise it is forgotten, and the user chooses a component again
// if that is switched on. This has to be settled before IsSelectingComponentFirst is asked, since
// the answer depends on m_component.
void QVxGeomSelectionState::ResetBasicFilters(bool keepComponent)
{
    ZOxSelectionFilter& filter = *GetFilter();
    ZOxEditContext* const context = m_command->GetEditContext();
    filter.Clear();
    filter.Add(MakeCounted<QVxDisallowOtherInstancesOfEditTargetFilter>(nullptr, context->GetScenePath()));
    context->CompleteFilter(&filter);
    if (!keepComponent || !m_component || !m_engine->AddPickComponentFirstFilter(filter, m_component))
        m_component = nullptr;
    // As long as the component isn't chosen, anything on it stands for it.
    if (!IsSelectingComponentFirst())
        AddFilterItems(m_index, *m_engine, filter);
    // The adjustor would run the engine on the candidates, but while a component is being chosen,
    // even a face that the type doesn't take may stand for it.
    SetAdjustor(IsSelectingComponentFirst() ? nullptr : m_geometryAdjustor);
}

// Switching it on or off drops a component that was chosen before. The preview goes too, as it may
// show the origin of that component.
void QVxGeomSelectionState::EnablePickComponentFirst(bool enable)
{
    m_picksComponentFirst = enable;
    ResetBasicFilters(false);
    HideOriginGeometries(false, true);
}

// --- Picks -----------------------------------------------------------------------------------------------------------

namespace {
// Looks up the occurrence that belongs to the pick's path in the scene. The result is null if the
// utility isn't registered or the pick has no form in the scene, so callers have to check it.
SmartPtr<VOxSelection> GetComponentOfPick(const SmartPtr<ZOxSelection>& pick)
{
    const auto* util = TQu::StaticInterfaceSet().Find<QOxOccurrenceSelectionUtil>(JAxGuidForQOxOccurrenceSelectionUtil);
    const SmartPtr<VOxSelection> inScene = VOxToSceneSelection(pick);
    return util && inScene ? util->MakeOccurrenceSelection(inScene->GetPath()) : nullptr;
}
} // namespace

// Fills the highlight in one of three ways: with the component of the candidate while that is to
// be chosen first, with what the engine infers for preselection and picks in the browser, and
// otherwise as the base does it.
YUxTargetStatus QVxGeomSelectionState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                const SmartPtr<ZOxSelectionSet>& highlight)
{
    // Kept even if nothing gets highlighted, because Alt shows the origin of the component to
    // which this belongs.
    m_lastPick = candidate;
    if (IsSelectingComponentFirst()) {
        if (const SmartPtr<VOxSelection> component = GetComponentOfPick(candidate))
            highlight->Add(component);
        return {};
    }
    if (IsFlagOn(UsePreSelection) || GetTarget()->DoingBrowserSelect()) {
        InferSelections(candidate, highlight);
        return {};
    }
    return QVxSelectorState::OnSelect(candidate, highlight);
}

void QVxGeomSelectionState::InferSelections(const SmartPtr<ZOxSelection>& pick,
                                            const SmartPtr<ZOxSelectionSet>& selections)
{
    selections->Add(pick);
    m_engine->InferSelections(m_index, selections);
    // The step takes a single selection, so of A, B and C only A stays, while a set with one or
    // none is left as the engine made it. The smart pointer keeps the first one alive while the
    // list around it is replaced.
    if (const SmartPtr<ZOxSelection> first = selections->GetFirst(); selections->GetCount() > 1)
        selections->SetSelections(ZOxSelectionSet::List{first});
}

YUxTargetStatus QVxGeomSelectionState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    if (!pick || pick->IsEmpty())
        return {};
    // Whether the step is over depends on the selection set and not on the pick that was passed
    // in.
    if (!IsSelectingComponentFirst()) {
        GetPreviewSelectionSet()->RemoveAll();
        return GetSelectionSet()->IsEmpty() ? yux::kContinue : yux::kDone;
    }
    m_component = pick->GetFirst(); // the pick may be the step's own set
    // The component is no result of the step. If it stayed in the set, IsFinished would already be
    // true before any geometry is picked.
    GetSelectionSet()->RemoveAll();
    // Needs m_component, which was set above, to restrict the second pick to it. If the engine
    // can't do that, m_component is null again afterwards, and the prompt below asks for a
    // component once more.
    ResetBasicFilters(true);
    UpdateStatusBarPrompt();
    return {};
}

bool QVxGeomSelectionState::OnNoSelect(YUxEvent* event)
{
    // With nothing under the cursor and no component chosen, Alt shows the origin of the edited
    // component.
    m_lastPick = nullptr;
    return QVxSelectorState::OnNoSelect(event);
}

// --- Cursor and prompt -----------------------------------------------------------------------------------------------

UINT QVxGeomSelectionState::GetCursorShape() const
{
    switch (m_engine->GetConstraintType()) {
    case KYxAssyTypes::Mate:
        return IDC_PICK_FOR_MATE;
    case KYxAssyTypes::Angle:
        return IDC_PICK_FOR_ANGLE;
    case KYxAssyTypes::Tangent:
        return IDC_PICK_FOR_TANGENT;
    case KYxAssyTypes::Insert:
        return IDC_PICK_FOR_INSERT;
    case KYxAssyTypes::RotationRotation:
        return IDC_PICK_FOR_ROTATION;
    case KYxAssyTypes::RotationTranslation:
        return IDC_PICK_FOR_ROTATION_TRANSLATION;
    case KYxAssyTypes::TranslationTranslation:
        return IDC_PICK_FOR_TRANSLATION;
    default:
        return 0;
    }
}

bool QVxGeomSelectionState::IsPartDocument() const
{
    return m_command->GetDocument()->GetDocumentType() == QOxDocument::PartDocument;
}

CString QVxGeomSelectionState::GetPromptStr()
{
    const QVxOriginPreviewHelper& preview = m_command->GetGeomSelectionDlgState()->OriginPreviewHelper();
    if (!preview.IsPreviewing()) {
        if (IsPartDocument())
            return BuildPromptStr(MSG_PICK_GEOMETRY_OF_PART);
        if (IsSelectingComponentFirst())
            return BuildPromptStr(MSG_TIP_PICK_COMPONENT_FIRST);
        return BuildPromptStr(m_component ? MSG_PICK_GEOMETRY_OF_COMPONENT : MSG_PICK_GEOMETRY);
    }
    // The stored prompt wins, so the component that it names stays the same while the cursor moves
    // over others.
    if (!preview.GetStatusBarPrompt().IsEmpty())
        return preview.GetStatusBarPrompt();
    const auto component = IsPartDocument() ? nullptr : DynamicCast<WOxOccurrenceSelection>(FindComponent());
    return component && component->GetInstance()
               ? BuildPromptStr(MSG_PICK_ORIGIN_OF, component->GetInstance()->GetName())
               : BuildPromptStr(MSG_PICK_ORIGIN);
}

CString QVxGeomSelectionState::BuildPromptStr(uint32_t message, const std::wstring& suffix)
{
    // The message and suffix of the last call are the key to m_prompt, so the three have to change
    // together. Asking again for the same message and component name returns the stored text
    // without loading anything.
    if (message != m_promptId || suffix != m_promptSuffix) {
        m_promptId = message;
        m_promptSuffix = suffix;
        m_prompt = CString(JAxUtil::LoadJAxMessage(message) + suffix);
    }
    return m_prompt;
}

void QVxGeomSelectionState::UpdateStatusBarPrompt()
{
    SetStatusStr(GetPromptStr());
    // An inactive state only keeps the text for later and leaves the status bar alone.
    if (IsActive())
        InitStatus();
}

// --- The origin ------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxGeomSelectionState::OnKeyDown(YUxEvent* event)
{
    m_command->GetGeomSelectionDlgState()->OnKeyInView(event->wParam);
    return {};
}

// Answers true to Alt itself once geometry is being picked, and to other keys as long as Alt is
// held. Only messages of the Alt key touch the preview, and only while no component has to be
// chosen first.
bool QVxGeomSelectionState::PreTranslateMessage(const MSG& message)
{
    if (message.message < WM_KEYFIRST || message.message > WM_KEYLAST || !IsActive())
        return false;
    if (message.wParam != VK_MENU || IsSelectingComponentFirst())
        return JAxSharedUtil::IsKeyPressed(VK_MENU);
    // Windows sets bit 24 of lParam for extended keys, which the right Alt is and the left one
    // isn't. The shift binds tighter than the &, so just this bit is tested.
    const bool isRight = message.lParam & 1 << 24;
    if (message.message == WM_SYSKEYDOWN) {
        // Reached only if the preview belongs to the other key: pressing the right Alt while the
        // left one shows it hides it, whereas a key repeat of the left one leaves it on.
        if (!ShowOriginGeometries(isRight))
            HideOriginGeometries(false, true); // the other Alt key
    } else if (message.message == WM_SYSKEYUP || message.message == WM_KEYUP) {
        // Not forced, so letting go of one Alt key leaves a preview alone that the other one
        // opened. Windows may report the release of Alt as either of the two messages.
        HideOriginGeometries(isRight, false);
    }
    return true;
}

void QVxGeomSelectionState::OnMouseMoved()
{
    if (!JAxSharedUtil::IsKeyPressed(VK_MENU))
        HideOriginGeometries(false, true);
}

SmartPtr<VOxSelection> QVxGeomSelectionState::FindComponent() const
{
    return GetComponentOfPick(m_component ? m_component : m_lastPick);
}

// Makes a path that ends in a component. Where it ends in an instance, the component node of that
// instance is added. If the edit context has an empty path, it is built from the scene root and
// the document's own component.
VOxScenePath QVxGeomSelectionState::GetComponentPath() const
{
    const SmartPtr<VOxSelection> component = FindComponent();
    VOxScenePath path = component ? component->GetPath() : m_command->GetEditContext()->GetScenePath();
    if (const auto instance = TQuRefCast<WOxComponentInstanceNode>(path.Top()))
        path.Push(instance->GetComponentNode());
    if (!path.IsEmpty())
        return path;
    const ZOxSceneDoc* document = m_command->GetDocument();
    path.Push(document->GetSceneRoot());
    path.Push(QVxComponentNode::GetNodeOf(KYxComponent::Of(document->GetTQuDb())));
    return path;
}

// Returns false only if a preview is already on that the other Alt key opened. It is true even if
// there was nothing to show, and then the views and the prompt stay as they are.
bool QVxGeomSelectionState::ShowOriginGeometries(bool isByRightAlt)
{
    QVxOriginPreviewHelper& preview = m_command->GetGeomSelectionDlgState()->OriginPreviewHelper();
    if (preview.IsPreviewing())
        return preview.IsPreviewByRightAlt() == isByRightAlt;
    const VOxScenePath path = GetComponentPath();
    preview.CollectOriginGeometries(path);
    if (preview.ShowPreview(path, isByRightAlt)) {
        m_command->GetActiveDocument()->UpdateAllViews();
        UpdateStatusBarPrompt();
        // Stored only after the update, which has to build the text while the helper has none.
        // From here on GetPromptStr returns this one.
        preview.SetStatusBarPrompt(CString(GetStatusStr()));
    }
    return true;
}

void QVxGeomSelectionState::HideOriginGeometries(bool isByRightAlt, bool force)
{
    QVxOriginPreviewHelper& preview = m_command->GetGeomSelectionDlgState()->OriginPreviewHelper();
    // The key is compared first, so that HidePreview isn't even called for the wrong one. When it
    // reports that nothing was hidden, the method ends too, which spares the views an update at
    // each mouse move.
    if ((!force && preview.IsPreviewByRightAlt() != isByRightAlt) || !preview.HidePreview())
        return;
    preview.ClearOriginGeometries();
    // Otherwise the next preview would still be announced with the name of this component.
    preview.ResetStatusBarPrompt();
    m_command->GetActiveDocument()->UpdateAllViews();
    UpdateStatusBarPrompt();
}
