/*
 * Follows the mouse over the dimensions of a preview. A move picks the dimension under the cursor
 * and shows it through the document's preview selection set, while m_highlighted remembers what
 * was put there so that it can be taken out again. A press stores the dimension in m_handler, and
 * the release sends it to the active command of the view. Keys, the wheel and the other buttons
 * end the listener and are processed again by its context.
 */
#include "Scene/Edit/DimensionPreviewEditListener.h"

#include "Scene/Edit/FeaturePlacementPreviewSelection.h"
#include "Scene/Edit/Resources.h"
#include "Scene/Selector/Resources.h"
#include "Scene/Selector/SelectionType.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/Command.h"
#include "ZrkYU/EventContext.h"

BEGIN_MESSAGE_MAP(QVxDimensionPreviewEditListener, QVxFeaturePlacementPreviewListener)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnLButtonDown)
ON_EVENT(WM_LBUTTONUP, OnLButtonUp)
ON_EVENT(WM_LBUTTONDBLCLK, OnMouseLButtonDoubleClk)
ON_EVENT(WM_KEYDOWN, PassOn)
ON_EVENT(WM_MOUSEWHEEL, PassOn)
ON_EVENT(WM_MBUTTONDOWN, PassOn)
ON_EVENT(WM_RBUTTONDOWN, PassOn)
ON_EVENT(YUX_EXTEND_CONTEXT_MENU, PassOn)
END_MESSAGE_MAP()

QVxDimensionPreviewEditListener::QVxDimensionPreviewEditListener()
    : m_handler(std::make_unique<QVxDimensionPreviewSingleClickHandler>(this))
{
    AddFilter(MakeCounted<QVxFeaturePlacementPreviewSelectFilterItem>());
}

QVxDimensionPreviewEditListener::~QVxDimensionPreviewEditListener() = default;

void QVxDimensionPreviewEditListener::OnTerminate(int64_t reason)
{
    // Only the listener's own highlight is subtracted, so that other selections in the preview set
    // stay.
    if (const ZOxSceneDoc* document = GetActiveDocument(); document && !m_highlighted->IsEmpty())
        document->GetPreviewSelectionSet()->Subtract(m_highlighted);
    m_highlighted->RemoveAll();
    QVxFeaturePlacementPreviewListener::OnTerminate(reason);
}

YUxTargetStatus QVxDimensionPreviewEditListener::OnMouseMove(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    const ZOxSceneDoc* document = view ? view->GetDocument() : nullptr;
    if (!document)
        return yux::kCancel;

    const auto candidates = MakeCounted<ZOxSelectionSet>();
    ZOxSelectionFilter filter = GetFilter();
    view->Select(VOxSceneUtil::GetPoint3dFromEvent(event), candidates, &filter);
    const bool isTriadThere =
        std::ranges::any_of(candidates->GetSelections(), [](const SmartPtr<ZOxSelection>& candidate) {
            return candidate->IsKindOf(QVxSelectionType::Triad);
        });
    if (isTriadThere) // its parts are small, and the dimensions can be picked beside them
        candidates->RemoveAll();

    const SmartPtr<ZOxSelectionSet> preview = document->GetPreviewSelectionSet();
    const SmartPtr<ZOxSelection> dimension = FilterInterestedSelection(candidates);
    if (!dimension) {
        // The test keeps a preview set that others have filled from being cleared by moves that
        // never touched a dimension.
        if (!m_highlighted->IsEmpty()) {
            preview->RemoveAll();
            m_highlighted->RemoveAll();
        }
        return yux::kLetGo;
    }
    m_highlighted->SetSelections(ZOxSelectionSet::List{dimension});
    preview->SetSelections(m_highlighted);
    m_handler->OnPreHighlight();
    view->InvalidateView(ZOX_UPDATE_TRANSIENTS, false);
    return yux::kTake;
}

YUxTargetStatus QVxDimensionPreviewEditListener::PassOn(YUxEvent* event)
{
    YUxEventContext* context = GetState() == Active ? GetContext() : nullptr;
    if (context) {
        // The listener ends first, so that it no longer holds the event when the context processes
        // it again. The context is read beforehand, and after ProcessEvent no member may be
        // touched.
        context->TerminateListener(yux::kLetGo);
        context->ProcessEvent(*event); // may end the command, and the listener with it
    }
    return {};
}

void QVxDimensionPreviewSingleClickHandler::OnPreHighlight()
{
    GetListener()->SetCursorShape(IDC_SELECT_CURSOR);
    GetListener()->SetStatusText(MSG_CLICK_PREVIEW_DIMENSION);
}

YUxTargetStatus QVxDimensionPreviewSingleClickHandler::OnLButtonDown(YUxEvent* event)
{
    // The result is stored even when it is null, so that a press beside the dimensions clears what
    // an earlier press left and the release reports nothing.
    SetSelection(GetListener()->GetInterestedSelection(event));
    return {};
}

YUxTargetStatus QVxDimensionPreviewSingleClickHandler::OnLButtonUp(YUxEvent* event)
{
    // Reports what was pressed and doesn't pick again, so moving off the dimension before the
    // release changes nothing. The local pointer holds the selection while the command reacts.
    const SmartPtr<ZOxSelection> clicked = GetSelection();
    const VOxSceneView* view = clicked ? VOxSceneUtil::GetView(event) : nullptr;
    if (ZOxCommand* command = view ? view->GetActiveCommand() : nullptr)
        command->OnCmdMsg(QVX_PREVIEW_DIMENSION_CLICKED, CN_RELAYED_EVENT, clicked.get(), nullptr);
    return {};
}

bool QVxDimensionPreviewEditSelectorSink::IsDisplayListSelectable(const TQuRef<VOxDisplayList>& list)
{
    if (!list)
        return false;
    // Item 0 decides for the whole list. Without that item, or without a visibility attribute on
    // it, the list counts as visible.
    const TQuRef<VOxDisplayListItem> text = list->GetItemAt(0);
    const auto visibility = text ? text->FindAttribute(VOxPrimitiveAttr::Visibility) : nullptr;
    return !visibility || static_cast<VOxVisibilityPrimAttr&>(*visibility).IsVisible();
}
