/*
 * Has the user pick one object, or takes one handed over by an event, and turns the view to it
 * when the command ends. The state sets up filter, sorter and cursor for the pick, while the
 * command owns the selection set in which the result arrives. Nothing is computed until
 * OnTerminate, which asks LookAt for the camera and animates the change. OnLookAtSelection stores
 * its object and invokes the same command, so both ways share that ending. The context menu offers
 * the command for a single suitable selection.
 */
#include "Command/Navigation/LookAtCmd.h"

#include "Command/MoveRotate/XfmTriadSelection.h"
#include "Command/Navigation/LookAt.h"
#include "Command/View/Resources.h"
#include "Command/View/ToggledCommand.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/PartFilter.h"
#include "Scene/Sketch/AssemblySketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Work/COGFilter.h"
#include "Scene/Work/UCSFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Resources.h"
#include "ZOUI/Util.h"

BEGIN_MESSAGE_MAP(QVxLookAtSelState, QVxSelectorState)
ON_COMMAND(ID_DONE, OnDone)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxLookAtCmd, ZOxDocStateCmd)
ON_COMMAND(ID_LOOK_AT, OnLookAt)
ON_UPDATE_COMMAND_UI(ID_LOOK_AT, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ID_LOOK_AT, OnLookAtSelection)
ON_FRAMEWORK_EVENT(ZOX_MENU_VIEW, OnExtendContextMenu)
END_MESSAGE_MAP()

namespace {
constexpr wchar_t kSelectionSet[] = L"LookAtSelectionSet";
constexpr uint32_t kFaces = QIxFaceFilter::Plane | QIxFaceFilter::SurfaceBodies | QIxFaceFilter::CompositeBodies;
constexpr uint32_t kEdges = QIxEdgeFilter::Line | QIxEdgeFilter::SurfaceBodies;
constexpr uint32_t kPartEdges = kEdges | QIxEdgeFilter::SurfaceBodiesAmongOthers;
} // namespace

QVxLookAtSelState::QVxLookAtSelState()
{
    m_kinds.Add(MakeCounted<QIxFaceFilter>(kFaces));
    m_kinds.Add(MakeCounted<QIxEdgeFilter>(kPartEdges));
    m_kinds.Add(MakeCounted<QIxViewTypeFaceFilter>(kFaces));
    m_kinds.Add(MakeCounted<QIxViewTypeEdgeFilter>(kEdges));
    m_kinds.Add(MakeCounted<WUxCurveFilter>(WUxCurveFilter::AnyKind));
    m_kinds.Add(MakeCounted<WUxSketchObjectFilter>(WUxSketchObjectFilter::InEditToo));
    m_kinds.Add(MakeCounted<QVxAssemblyFeatureSketchObjectFilter>(1u));
    m_kinds.Add(MakeCounted<QVxWorkplaneFilter>());
    m_kinds.Add(MakeCounted<QVxCOGWorkplaneFilter>());
    // The bits are 4 and 8. Arrows and the origin stay out because LookAt has no view for them.
    m_kinds.Add(MakeCounted<QVx3dXfmTriadFilter>(QVx3dXfmTriadFilter::Rotations | QVx3dXfmTriadFilter::Planes));
    m_kinds.Add(MakeCounted<J4xConstraintFilter>());
    m_kinds.Add(MakeCounted<QIxPartFilter>(QIxPartFilter::ExceptHidden | QIxPartFilter::OnlyFlatPatterns));
    m_kinds.Add(MakeCounted<QVxUCSFilter>());
}

YUxEventTarget* QVxLookAtSelState::OnActivate()
{
    // The filter and the sorter are members passed by address, so the filter is taken back in
    // OnTerminate.
    SetFilter(&m_kinds);
    SetSorter(&m_facesFirst, false);
    SetFlags(SelectOne | UsePreSelection);
    SetCursorShape(IDC_LOOK_AT);
    SetStatusText(MSG_LOOK_AT);
    SetContextMenu(IDM_LOOKING_AT);
    return QVxSelectorState::OnActivate();
}

void QVxLookAtSelState::OnTerminate(int64_t reason)
{
    SetFilter(nullptr);
    QVxSelectorState::OnTerminate(reason);
}

void QVxLookAtSelState::OnDone()
{
    // Ends the active context with the cancel code, the same way for the menu entry and for the
    // override.
    GetDocument()->UI()->TerminateActiveContext(yux::kCancel);
}

void QVxLookAtCmd::OnActivate()
{
    m_selections = GetDocument()->GetSelectionSetMgr()->Add(kSelectionSet);
    m_state.SetSelectionSet(m_selections);
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    m_view = view ? view->GetSafeHwnd() : nullptr;
    // The exchange empties m_given as it is taken, so an object serves for one run. A run started
    // without one begins with an empty hand and waits for the user's pick.
    if (const SmartPtr<ZOxSelection> given = std::exchange(m_given, nullptr))
        m_selections->Add(given);
}

void QVxLookAtCmd::OnTerminate(int64_t reason)
{
    // The window may be gone by now. FromHandlePermanent gives null for a handle with no lasting
    // CWnd and makes no temporary one, and the cast passes null on, so a closed view merely skips
    // the turn.
    auto* view = dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(m_view));
    if (reason == 0 && view && !m_selections->IsEmpty()) {
        // A copy, because the view's own camera changes during the transition that starts from
        // this one.
        const JOxWorldCamera before = *view->GetGraphicsContext()->GetCamera();
        if (const std::optional<JOxWorldCamera> after = LookAt(before, m_selections->GetFirst())) {
            // Has to precede the animation, as long as the view still has the old camera.
            view->RememberCurrentCamera();
            view->AnimateCameraTransition(before, *after);
            GetPreSelectionSet()->Subtract(m_selections);
        }
    }
    // Runs for every reason, also when no view was turned. The set leaves the manager under the
    // name it was added with, and the state drops its share before the command does.
    GetDocument()->GetSelectionSetMgr()->Remove(kSelectionSet, m_selections);
    m_state.SetSelectionSet(nullptr);
    m_selections = nullptr;
    m_given = nullptr; // one that came while the user was picking has only ended that
}

void QVxLookAtCmd::OnLookAt()
{
    ToggleCommand(*this);
}

int QVxLookAtCmd::OnLookAtSelection(ZOxSelection* selection)
{
    // The counted pointer is taken before the preselection is emptied, since that set may hold the
    // last other reference to the object. Emptying it keeps an earlier preselection from being
    // used in the run that follows.
    m_given = SmartPtr<ZOxSelection>(selection);
    GetPreSelectionSet()->RemoveAll();
    ZOxUtil::InvokeCommand(ID_LOOK_AT, nullptr, true);
    return 1;
}

int QVxLookAtCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const SmartPtr<ZOxSelectionSet>& selected = extender->GetSelectionSet();
    if (!view || !view->Is3dView() || !selected || selected->GetCount() != 1)
        return 0;
    const SmartPtr<ZOxSelection> selection = selected->GetFirst();
    // For faces and edges the class says too little: the filters ask for plane faces and straight
    // edges. The other kinds are told by class alone.
    if (MakeCounted<QIxFaceFilter>(kFaces)->Qualify(selection) ||
        MakeCounted<QIxEdgeFilter>(kPartEdges)->Qualify(selection) ||
        selection->IsA<WUxCurveSelection, WUxSketchObjectSelection, QVxWorkplaneSelection, QIxPartSelection,
                       QVxCOGWorkplaneSelection, QVxUCSSelection, QVx3dXfmTriadSelection>())
        extender->GetMenuContext()->AppendMenuResource(IDM_LOOK_AT);
    return 0;
}
