/*
 * Looks for the foremost object under the cursor at each mouse move and highlights it, so that a
 * drag can begin without a pick. The target receives the events and remembers the last object
 * found; it asks the state what to highlight, and the state picks the cursor and prompt. A change
 * goes into the document's preview set first and then into the state's own set, if it has one. The
 * listener that the state registers with the running command is given that same set and does the
 * dragging.
 */
#include "Scene/Edit/EditSelectorState.h"

#include "MFC/App.h"
#include "Scene/Edit/EditListener.h"
#include "Scene/Edit/Resources.h"
#include "Scene/Selector/DisplayObserver.h"
#include "Scene/Selector/Resources.h"
#include "Scene/Selector/SelectSorter.h"
#include "VO/Manipulator.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/GraphicsContext.h"
#include "VOData/Selection.h"
#include "WJ/Dialog.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/Command.h"

namespace {
constexpr UINT kArrow = 32512;
}

BEGIN_MESSAGE_MAP(QVxEditSelectorTarget, QVxViewObserverTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_MOUSEHOVER, OnMouseHover)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
END_MESSAGE_MAP()

QVxEditSelectorTarget::QVxEditSelectorTarget(QVxEditSelectorState* owner) : m_owner(owner) {}

// Defined here because the header only declares QVxDisplayObserver, and the unique_ptr needs the
// complete type to delete it.
QVxEditSelectorTarget::~QVxEditSelectorTarget() = default;

VOxSceneViewObserver* QVxEditSelectorTarget::GetViewObserver()
{
    return m_displayObserver.get();
}

YUxTargetStatus QVxEditSelectorTarget::OnActivate()
{
    // Made before the base class activates, since GetViewObserver answers null until this is done.
    m_displayObserver = std::make_unique<QVxDisplayObserver>();
    SetCursorShape(GetCursorShape());
    return QVxViewObserverTarget::OnActivate();
}

void QVxEditSelectorTarget::OnSuspend()
{
    GetActiveDocument()->GetPreviewSelectionSet()->RemoveAll();
    QVxViewObserverTarget::OnSuspend();
}

void QVxEditSelectorTarget::OnTerminate(int64_t reason)
{
    // The reverse of activation: the base class ends while the observer still exists.
    QVxViewObserverTarget::OnTerminate(reason);
    m_displayObserver.reset();
    SetCursorShape(0);
    m_selection = nullptr;
}

void QVxEditSelectorTarget::Redraw()
{
    if (m_displayObserver)
        m_displayObserver->SetUserObject(m_owner->GetUserObj());
    UpdateGraphics(true);
}

YUxTargetStatus QVxEditSelectorTarget::OnMouseMove(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view)
        return {};
    const auto candidates = MakeCounted<ZOxSelectionSet>();
    const PkGePoint3d point = VOxSceneUtil::GetPoint3dFromEvent(event);
    QVxSelectSorter sorter(point, view->GetToleranceFigurer()); // only the foremost object counts
    view->Select(point, candidates, m_owner->GetFilter(), &sorter, nullptr);

    // Null when the first hit is not a VOxSelection; that counts as empty space below.
    const auto found = DynamicCast<VOxSelection>(candidates->GetFirst());
    if (found && m_selection && m_selection->IsEqual(found)) {
        m_selection->SetClosestPoint(found->ClosestPoint()); // where a drag begins
        if (m_owner->OnSameSelect(candidates, event))
            Redraw();
        return {};
    }
    if (!found && !m_selection) {
        if (m_owner->OnNoSelect(event))
            Redraw();
        return {};
    }
    // From here on the set holds what to highlight, not what was hit. OnSelect fills it and may
    // add nothing; with no object it stays empty, which clears the old highlight. On a move from
    // object A to B, the hit B is taken out, OnSelect puts B back, and the preview changes from A
    // to B.
    candidates->RemoveAll();
    if (found)
        m_owner->OnSelect(found, candidates);
    view->GetDocument()->GetPreviewSelectionSet()->SetSelections(candidates);
    m_owner->OnChangeSelect(candidates, event);
    Redraw();
    // Comes after OnChangeSelect, so whatever an override changes in the set arrives here too.
    if (m_owner->GetSelectionSet())
        m_owner->GetSelectionSet()->SetSelections(candidates);
    m_selection = found;
    return {};
}

YUxTargetStatus QVxEditSelectorTarget::OnMouseHover(YUxEvent* event)
{
    if (m_selection)
        m_owner->OnMouseHover(event);
    return {};
}

YUxTargetStatus QVxEditSelectorTarget::OnKeyDown(YUxEvent* event)
{
    return m_owner->OnKeyDown(event);
}

// --- The step --------------------------------------------------------------------------------------------------------

QVxEditSelectorState::QVxEditSelectorState(SmartPtr<ZOxSelectionSet> selectionSet, ZOxSelectionFilter* filter)
    : m_target(this), m_selectionSet(std::move(selectionSet)), m_filter(filter)
{
    m_target.SetCursorShape(IDC_SELECT_CURSOR);
}

QVxEditSelectorState::~QVxEditSelectorState() = default;

void QVxEditSelectorState::SetCursorShape(UINT cursorId)
{
    m_target.SetCursorShape(cursorId);
}

YUxEventTarget* QVxEditSelectorState::OnActivate()
{
    // A second activation without a termination in between keeps the listener, so it isn't
    // registered twice. It takes the set as it is now: a later SetSelectionSet on the state
    // doesn't reach it.
    if (!m_editListener) {
        m_editListener = std::make_unique<QVxEditListener>(m_selectionSet);
        if (ZOxCommand* command = GetCommand())
            command->AddListener(m_editListener.get());
    }
    return &m_target;
}

void QVxEditSelectorState::OnTerminate(int64_t reason)
{
    if (!m_editListener)
        return;
    // The command holds a plain pointer, so the listener is removed there before it is deleted.
    if (ZOxCommand* command = GetCommand())
        command->RemoveListener(m_editListener.get());
    m_editListener.reset();
}

void QVxEditSelectorState::ShowNoPrompt()
{
    SetCursorShape(kArrow);
    SetStatusText(0);
}

int QVxEditSelectorState::OnSelect(const SmartPtr<VOxSelection>& selection, const SmartPtr<ZOxSelectionSet>& highlight)
{
    highlight->Add(selection);
    if (VOxManipulator* manipulator = selection->GetManipulator()) {
        SetCursorShape(manipulator->GetPromptCursor());
        SetStatusText(manipulator->GetPromptText().id);
    } else
        ShowNoPrompt();
    return yux::kContinue;
}

void QVxEditSelectorState::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event)
{
    if (highlight->IsEmpty())
        ShowNoPrompt();
}

// Runs at each move that stays over empty space; false spares the redraw.
bool QVxEditSelectorState::OnNoSelect(YUxEvent* event)
{
    ShowNoPrompt();
    return false;
}

int QVxEditSelectorState::OnKeyDown(YUxEvent* event)
{
    if (m_cmdTarget && event->wParam == VK_RETURN)
        PostCommand(m_cmdTarget, DIALOG_CONFIRMED);
    else if (m_cmdTarget && event->wParam == VK_ESCAPE)
        PostCommand(m_cmdTarget, DIALOG_CANCELLED);
    return yux::kContinue;
}
