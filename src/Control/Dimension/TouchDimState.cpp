/*
 * Runs the step in which a click on a dimension in the view hands its parameter to a value edit.
 * The target passes clicks to the state, the state asks its touch handlers what a pick means, and
 * results go to the controller through Notify. OnChangeSelect and OnSelect lock the edit's
 * selection; OnAccept, OnNoSelect, OnDoubleClick and OnTerminate unlock it. What OnActivate sets
 * up for one run, OnTerminate takes down again.
 */
#include "Control/Dimension/TouchDimState.h"

#include "Control/Dimension/RVECControllerImpl.h"
#include "Control/Dimension/RVECTouchHandlers.h"
#include "Control/Dimension/Resources.h"
#include "Control/ValueEntry/ValueDelivery.h"
#include "JAx/Message.h"
#include "Scene/Edit/EditListener.h"
#include "Scene/Edit/FeaturePlacementPreviewSelection.h"
#include "Scene/Selector/Resources.h"
#include "VO/Manipulator.h"
#include "VOData/Selection.h"
#include "Windows/Drawing/Icon.h"
#include "ZOSrv/EditContext.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Util.h"

#include <algorithm>

// --- The target ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(TouchDimStateTarget, QVxSelectorTarget)
ON_EVENT(WM_KEYUP, OnKeyUp)
ON_EVENT(WM_LBUTTONUP, OnMouseLButtonUp)
ON_EVENT(WM_RBUTTONUP, OnMouseRButtonUp)
END_MESSAGE_MAP()

YUxTargetStatus TouchDimStateTarget::OnKeyUp(YUxEvent* event)
{
    // Only the release of Enter is swallowed, and only with an aggregated state; without one it
    // goes to the base class like other keys.
    const auto* state = dynamic_cast<const TouchDimState*>(GetSelectorState());
    if (event->wParam == VK_RETURN && state && state->GetAggregatedSelectorState())
        return {}; // the press was for the value
    return QVxSelectorTarget::OnKeyUp(event);
}

YUxTargetStatus TouchDimStateTarget::OnMouseLButtonUp(YUxEvent* event)
{
    const YUxTargetStatus status = QVxSelectorTarget::OnMouseLButtonUp(event);
    // The base class has handled the click by now and may have ended the step; after kDone the
    // controller hears of no click.
    if (auto* state = dynamic_cast<TouchDimState*>(GetSelectorState()); state && status.code != yux::kDone)
        state->OnClicked();
    return status;
}

// The base handler is left out on purpose of the return below: a right button release counts as a
// click in the view and nothing more.
YUxTargetStatus TouchDimStateTarget::OnMouseRButtonUp(YUxEvent*)
{
    if (auto* state = dynamic_cast<TouchDimState*>(GetSelectorState()))
        state->OnClicked();
    return {};
}

// --- Life ------------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(TouchDimState, QVxSelectorState)
ON_COMMAND(ID_SELECT_DONE, OnDone)
END_MESSAGE_MAP()

TouchDimState::TouchDimState(RVECControllerImpl& controller, QVxSelectorState* aggregated)
    : QVxSelectorState(new TouchDimStateTarget(this)), m_controller(controller), m_aggregated(aggregated)
{
    SetUseStatusStr(true);
    // The order counts: OnChangeSelect and OnAccept ask the handlers in this order, and the first
    // one with a full answer wins. Handlers added later come after these two.
    AddTouchHandler(new QVxWUxConstraintTouchHandler);
    AddTouchHandler(new QVxFeatureDimensionTouchHandler);
}

// Defaulted here and not in the header, because QVxEditListener is only declared there and its
// unique_ptr needs the full type to delete it.
TouchDimState::~TouchDimState() = default;

bool TouchDimState::AddTouchHandler(QVxRVECTouchHandler* handler)
{
    // Handlers are compared by address, so two objects of the same class are both taken. On false
    // the list already owns this one and the caller must not delete it.
    if (std::ranges::any_of(m_handlers, [&](const auto& each) { return each.get() == handler; }))
        return false;
    m_handlers.emplace_back(handler);
    return true;
}

CString TouchDimState::GetDefaultPrompt() const
{
    // A callback wins over the message as soon as it is set, even if it returns an empty text.
    return m_getDefaultPrompt ? m_getDefaultPrompt() : CString(JAxUtil::LoadJAxMessage(MSG_TOUCH_DIMENSION));
}

YUxEventTarget* TouchDimState::OnActivate()
{
    SetSelectionSet(m_picks);
    if (m_aggregated) {
        SetAdjustor(m_aggregated->GetAdjustor());
        SetCursorShape(m_aggregated->GetCursorShape());
    }
    // The user is told why a linear dimension of a preview can't be used.
    const auto isForPreviews = [](const auto& handler) {
        return dynamic_cast<QVxPreviewDimensionTouchHandler*>(handler.get()) != nullptr;
    };
    // This handler stays in the list after OnTerminate, so the none_of test keeps a second
    // activation from adding another.
    if (QVxLinearDimensionPreviewSelectHelper::IsNeedFilterOutLinearDimension() &&
        std::ranges::none_of(m_handlers, isForPreviews))
        m_handlers.push_back(std::make_unique<QVxPreviewDimensionTouchHandler>());
    // Built anew at each activation, so that handlers added since the last one are counted too.
    m_ownFilter = std::make_unique<ZOxSelectionFilter>();
    m_ownFilter->Add(MakeCounted<ZOxTypeFilterItem>(0u, true)); // without any kind everything would pass
    for (const auto& handler : m_handlers)
        handler->AddFilters(*m_ownFilter);
    // The lambda asks the controller for the document when the filter needs it, not once here.
    m_ownFilter->Add(MakeCounted<QVxParametersFilter>([this] { return m_controller.FindNamedDocument(); }));
    if (specialFilterItem)
        m_ownFilter->Add(specialFilterItem);
    if (ZOxEditContext* context = GetEditContext())
        context->CompleteFilter(m_ownFilter.get());
    SetFilter(m_ownFilter.get());
    if (specialFilterItem && !m_editListener) {
        m_editListener = std::make_unique<QVxEditListener>(m_picks);
        // The command is kept beside the listener, so that OnTerminate removes it from the very
        // command it was added to. Without a command the listener is attached to nothing.
        m_listeningCommand = GetCommand();
        if (m_listeningCommand)
            m_listeningCommand->AddListener(m_editListener.get());
    }
    // The flags of an aggregated state are taken as they are; NoEnter is not added to them.
    SetFlags(m_aggregated ? m_aggregated->GetFlags() : uint32_t(NoEnter));
    const bool hasPrompt = m_aggregated && !m_aggregated->GetStatusStr().empty();
    SetStatusStr(hasPrompt ? m_aggregated->GetStatusStr() : GetDefaultPrompt());
    if (ZOxStatusBar* statusBar = ZOxUtil::GetStatusBar())
        statusBar->SetPaneText(0, GetStatusStr()); // in a sketch it would only come when the mouse moves
    // A touch from an earlier run must not make IsFinished true at once.
    m_isSatisfied = false;
    return QVxSelectorState::OnActivate();
}

void TouchDimState::OnTerminate(int64_t reason)
{
    // The step can end while something is highlighted and the lock is still on, so it is released
    // whatever the reason.
    LockEditSelection(false);
    QVxSelectorState::OnTerminate(reason);
    // SetFilter was given a bare pointer, so it is cleared before the filter behind it is deleted.
    SetFilter(nullptr);
    m_ownFilter.reset();
    // Without this the command would keep a pointer to a listener that the next step deletes.
    if (m_editListener && m_listeningCommand)
        m_listeningCommand->RemoveListener(m_editListener.get());
    m_editListener.reset();
    m_listeningCommand = nullptr;
    m_picks->RemoveAll();
    m_isSatisfied = false;
}

bool TouchDimState::IsFinished() const
{
    // A touched dimension alone doesn't end the step: with m_finishesOnSatisfied false the user
    // can touch one after another.
    return QVxSelectorState::IsFinished() || (m_isSatisfied && m_finishesOnSatisfied);
}

VOxSceneViewObserver* TouchDimState::GetViewObserver()
{
    VOxSceneViewObserver* observer = m_aggregated ? m_aggregated->GetViewObserver() : nullptr;
    return observer ? observer : QVxSelectorState::GetViewObserver();
}

// --- Picks -----------------------------------------------------------------------------------------------------------

void TouchDimState::LockEditSelection(bool lock)
{
    // The controller gets the address of a local value, which is valid only while Notify runs.
    m_controller.Notify(RVEC_LOCK_SELECTION, &lock);
}

void TouchDimState::EmptyPreview() const
{
    if (const SmartPtr<ZOxSelectionSet> preview = GetPreviewSelectionSet())
        preview->RemoveAll();
}

void TouchDimState::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event)
{
    LockEditSelection(true);
    if (m_aggregated)
        return m_aggregated->OnChangeSelect(highlight, event);
    std::wstring prompt = GetDefaultPrompt();
    UINT cursor = IDC_ARROW;
    // With nothing or several things highlighted, the arrow and the default prompt stay.
    if (highlight && highlight->GetCount() == 1) {
        const SmartPtr<ZOxSelection> pick = highlight->GetFirst();
        for (const auto& handler : m_handlers) {
            // A handler takes the pick only with both a cursor and a message. If either is 0, the
            // next one is asked and its cursor replaces this one.
            cursor = handler->GetCursorId(pick);
            const uint32_t message = cursor ? handler->GetPromptMessage(pick) : 0;
            if (!message)
                continue;
            prompt = JAxUtil::LoadJAxMessage(message);
            break;
        }
        // Here dimensions are touched, although they could be dragged elsewhere. Other things are dragged.
        const auto selection = DynamicCast<VOxSelection>(pick);
        if (VOxManipulator* manipulator = selection && !cursor ? selection->GetManipulator() : nullptr) {
            cursor = manipulator->GetPromptCursor();
            prompt = JAxUtil::LoadJAxMessage(manipulator->GetPromptText());
        }
    }
    SetCursorShape(cursor);
    SetStatusStr(prompt);
}

YUxTargetStatus TouchDimState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                        const SmartPtr<ZOxSelectionSet>& highlight)
{
    // The aggregated state is only told here: its answer is dropped and the code below decides.
    LockEditSelection(true);
    if (m_aggregated)
        m_aggregated->OnSelect(candidate, highlight);
    // Tested before the excluded set, so a special pick gets through even if it is in both.
    if (specialFilterItem && specialFilterItem->Qualify(candidate))
        return QVxSelectorState::OnSelect(candidate, highlight);
    if (excludeSelectionSet && excludeSelectionSet->Contains(candidate))
        return {};
    return QVxSelectorState::OnSelect(candidate, highlight);
}

YUxTargetStatus TouchDimState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    LockEditSelection(false);
    // With kDone the aggregated state has used up the pick and no handler sees it; with another
    // answer the handlers still get their turn.
    if (m_aggregated && m_aggregated->OnAccept(pick, event).code == yux::kDone)
        return yux::kDone;
    if (pick && pick->GetCount() == 1) {
        QVxRVECPickData touched;
        for (const auto& handler : m_handlers)
            if (touched.text.empty())
                touched.text = handler->GetParameterName(pick->GetFirst(), touched.parameter);
        if (!touched.text.empty()) {
            touched.kind = QVxRVECPickData::kTouchedDimension;
            touched.isHandled = true;
            m_controller.Notify(RVEC_PARAMETER_TOUCHED, &touched);
            // The pick has done its work once the controller knows the name, so the next touch
            // starts with empty sets.
            pick->RemoveAll();
            m_picks->RemoveAll();
            EmptyPreview();
            SetStatusStr(GetDefaultPrompt()); // until the mouse is over the next one
            m_isSatisfied = true;
        }
    }
    return m_isSatisfied && m_finishesOnSatisfied ? yux::kDone : yux::kContinue;
}

bool TouchDimState::OnNoSelect(YUxEvent* event)
{
    LockEditSelection(false);
    // With an aggregated state the cursor is left to it.
    if (m_aggregated)
        m_aggregated->OnNoSelect(event);
    else
        SetCursorShape(IDC_ARROW);
    m_picks->RemoveAll();
    EmptyPreview();
    return true;
}

bool TouchDimState::IsDoubleClickable(const SmartPtr<ZOxSelectionSet>& pick) const
{
    return m_aggregated && m_aggregated->IsDoubleClickable(pick);
}

YUxTargetStatus TouchDimState::OnDoubleClick(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    LockEditSelection(false);
    // The base class isn't asked, so without an aggregated state a double click only releases the
    // lock.
    if (m_aggregated && m_aggregated->OnDoubleClick(pick, event).code == yux::kDone)
        return yux::kDone;
    return {};
}

// --- Keys and commands -----------------------------------------------------------------------------------------------

// Keys belong to the value: neither Esc nor Enter ends the picking.
YUxTargetStatus TouchDimState::OnKeyDown(YUxEvent* event)
{
    m_controller.Notify(RVEC_KEY_IN_VIEW, event);
    return {};
}

void TouchDimState::OnClicked()
{
    m_controller.Notify(RVEC_CLICK_IN_VIEW);
}

BOOL TouchDimState::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    // The aggregated state sees only commands that this state's own map and base class have not
    // handled.
    return QVxSelectorState::OnCmdMsg(id, code, extra, info) ||
           (m_aggregated && m_aggregated->OnCmdMsg(id, code, extra, info));
}

void TouchDimState::OnDone()
{
    // With an aggregated state OnSelectDone isn't called here; Done goes to that state's message
    // map instead.
    if (m_aggregated)
        m_aggregated->OnCmdMsg(ID_SELECT_DONE, CN_RELAYED_EVENT, nullptr, nullptr);
    else
        OnSelectDone();
}
