/*
 * Frames the selected objects once the command ends. OnActivate makes a named selection set and
 * gives it to the state, which fills it from the preselection or from a pick. OnTerminate zooms to
 * what the set holds by then, and takes the set away again. The context menu offers the command
 * only where there is something to frame.
 */
#include "Command/View/ZoomSelCmd.h"

#include "Command/Browser/ExpandCommands.h"
#include "Command/View/Resources.h"
#include "Command/View/ToggledCommand.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/ZoomSceneUtil.h"
#include "VOData/Selection.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Resources.h"

BEGIN_MESSAGE_MAP(QVxZoomSelState, QVxSelectorState)
ON_COMMAND(ID_DONE, OnDone)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxZoomSelCmd, ZOxDocStateCmd)
ON_COMMAND(ID_ZOOM_SELECTED, OnZoomSelected)
ON_COMMAND(ID_ZOOM_SELECTED_BROWSER, OnZoomSelected)
ON_COMMAND(ID_ZOOM_SELECTED_MENU, OnZoomSelected)
ON_UPDATE_COMMAND_UI(ID_ZOOM_SELECTED, OnUpdateCommand)
ON_UPDATE_COMMAND_UI(ID_ZOOM_SELECTED_BROWSER, OnUpdateCommand)
ON_UPDATE_COMMAND_UI(ID_ZOOM_SELECTED_MENU, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_SELECTION, OnExtendContextMenu)
END_MESSAGE_MAP()

namespace {
constexpr wchar_t kSelectionSet[] = L"ZoomSelectionSet";

void ZoomTo(VOxSceneView& view, BBox box)
{
    // This comes before the camera is remembered, so an empty box leaves no trace at all.
    if (box.IsEmpty())
        return; // nothing of it is seen
    view.RememberCurrentCamera();
    // This is the view's own camera, not a copy. The old one has to be copied before the changes,
    // or the transition would have no start.
    JOxWorldCamera& camera = *view.GetGraphicsContext()->GetCamera();
    const JOxWorldCamera before = camera;
    // With the target at (0, 0, 0) and the box around (10, 0, 5), the camera shifts by (10, 0, 5).
    // The padding must come before SetFOV, or it would not count.
    camera.Dolly(box.Center() - camera.GetTarget());
    VOxZoomSceneUtil::PadSceneExtent(box, VOxZoomSceneUtil::kScenePad);
    VOxZoomSceneUtil::SetFOV(camera, box);
    view.AnimateCameraTransition(before, camera);
}
} // namespace

YUxEventTarget* QVxZoomSelState::OnActivate()
{
    // What can be selected at other times. Without any limits the pick would be a mere point of a face.
    ZOxCommand* selectCommand = GetDocument()->UI()->GetStaticCommand();
    const ZOxSelectionFilter* selectable = selectCommand ? selectCommand->GetSelectionFilter() : nullptr;
    // A copy, as the filter belongs to the other command. Without that command, or without a
    // filter there, a default one is used.
    m_kinds = selectable ? *selectable : ZOxSelectionFilter();
    SetFilter(&m_kinds);
    SetFlags(SelectOne | UsePreSelection);
    SetCursorShape(IDC_ZOOM_SELECTED);
    SetStatusText(MSG_ZOOM_SELECTED);
    SetContextMenu(IDM_ZOOMING_SELECTED);
    return QVxSelectorState::OnActivate();
}

void QVxZoomSelState::OnTerminate(int64_t reason)
{
    // The filter that was set is a member of this state; the pointer to it is dropped before the
    // base class ends.
    SetFilter(nullptr);
    QVxSelectorState::OnTerminate(reason);
}

// Whatever is selected can be shown.
SmartPtr<ZOxSelectionSet> QVxZoomSelState::FilterPreSelectionSet(const SmartPtr<ZOxSelectionSet>& preSelection)
{
    return preSelection;
}

void QVxZoomSelState::OnDone()
{
    GetDocument()->UI()->TerminateActiveContext(yux::kCancel);
}

void QVxZoomSelCmd::OnActivate()
{
    m_selections = GetDocument()->GetSelectionSetMgr()->Add(kSelectionSet);
    m_state.SetSelectionSet(m_selections);
}

void QVxZoomSelCmd::OnTerminate(int64_t reason)
{
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    // The box is taken from the set, so this has to happen before the set is removed. Any reason
    // other than 0 skips the zoom, but not the cleaning up below.
    if (reason == 0 && view && !m_selections->IsEmpty())
        ZoomTo(*view, view->GetSelectionBBox(m_selections));
    GetDocument()->GetSelectionSetMgr()->Remove(kSelectionSet, m_selections);
    m_state.SetSelectionSet(nullptr);
    m_selections = nullptr;
}

void QVxZoomSelCmd::OnZoomSelected()
{
    ToggleCommand(*this);
}

void QVxZoomSelCmd::OnUpdateCommand(CCmdUI* ui)
{
    // The base class decides first; what follows can only disable the command, never enable it.
    ZOxDocStateCmd::OnUpdateCommand(ui);
    if (SelectionListHasUnavailableItem(GetDocument()->GetPreSelectionSet()->GetSelections()))
        ui->Enable(FALSE);
}

int QVxZoomSelCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    // Weld beads of assembly features don't count here. They are left out of a set of its own, so
    // the menu's selection stays unchanged.
    const auto zoomed = MakeCounted<ZOxSelectionSet>();
    for (const SmartPtr<ZOxSelection>& selection : extender->GetSelectionSet()->GetSelections())
        if (!selection->IsA<QVxAssemblyFeatureWeldBeadSelection>())
            zoomed->Add(selection);
    // A single point has a box with the diagonal 0 and gets no entry.
    if (view && view->Is3dView() && view->GetSelectionBBox(zoomed).Diagonal() > 0)
        extender->GetMenuContext()->AppendMenuResource(IDM_ZOOM_SELECTED);
    return 0;
}
