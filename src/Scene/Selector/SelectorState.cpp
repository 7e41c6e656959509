/*
 * Runs a picking step from activation to termination. Activation creates the child state that
 * hands out the target, and the sets for candidates and accepted picks; termination drops them but
 * keeps the selection set with the result. In between, OnSelect lets application observers veto or
 * replace a candidate, and OnAccept tells them which pick was accepted or left. Earlier selections
 * normally take the same two calls, just without an event. Both ways of ending, Done and a
 * sufficient selection, meet in OnNextState, which then has no child to offer. Much of this calls
 * out to observers or commands, so the order of member changes and calls matters.
 */
#include "Scene/Selector/SelectorState.h"

#include "JAx/Message.h"
#include "JAxShared/Util.h"
#include "KU/SelectionFilter.h"
#include "MFC/CmdUI.h"
#include "Scene/Selector/AreaKinds.h"
#include "Scene/Selector/DisplayObserver.h"
#include "Scene/Selector/PanelCommand.h"
#include "Scene/Selector/Resources.h"
#include "Scene/Selector/SelectOther.h"
#include "Scene/Selector/SelectSorter.h"
#include "Scene/Selector/SelectorSelSetObserver.h"
#include "Scene/Selector/SelectorStateObserver.h"
#include "Scene/Selector/SelectorTarget.h"
#include "Scene/Selector/SelectorTargetEvent.h"
#include "Scene/Selector/SplineHandles.h"
#include "Scene/Selector/TangencySelStrategy.h"
#include "VOData/DisplayList.h"
#include "VOData/Selection.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/ContextualCommands.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Util.h"

namespace {
// Observers may leave, also others than the one that is told.
template <class Call> void TellEach(const std::set<QVxSelectorStateObserver*>& observers, Call call)
{
    // The loop walks a copy, so a callee can unregister anyone without breaking the iteration. The
    // check against the live set skips those that have left meanwhile; those that join during the
    // round aren't told until the next one.
    for (QVxSelectorStateObserver* observer : std::set(observers))
        if (observers.contains(observer))
            call(*observer);
}
} // namespace

YUxEventTarget* QVxSelTargetState::OnActivate()
{
    return m_target;
}

bool QVxSelTargetState::PreTranslateMessage(const MSG& message)
{
    // FromHandlePermanent gives null for a window without a permanent MFC object, and the cast
    // gives null for one that isn't a view, so keys typed into other controls pass by.
    return message.message == WM_KEYDOWN && dynamic_cast<ZOxView*>(CWnd::FromHandlePermanent(message.hwnd)) &&
           QVxSelectOther::Get().TakeKey(int(message.wParam));
}

BEGIN_MESSAGE_MAP(QVxSelectorState, ZOxSelectorState)
ON_COMMAND(ID_SELECT_DONE, OnSelectDone)
ON_UPDATE_COMMAND_UI(ID_SELECT_DONE, OnUpdateSelectDone)
END_MESSAGE_MAP()

QVxSelectorState::QVxSelectorState(QVxSelectorTarget* target)
    : QVxSelectorState(nullptr, nullptr, 0, nullptr, nullptr, target)
{
}

QVxSelectorState::QVxSelectorState(SmartPtr<ZOxSelectionSet> selectionSet, ZOxSelectionFilter* filter, uint32_t flags,
                                   std::shared_ptr<ZOxSelectAdjustor> adjustor, QVxSelectSorter* sorter,
                                   QVxSelectorTarget* target)
    : m_target(target ? target : new QVxSelectorTarget(this)), m_filter(filter), m_sorter(sorter),
      m_adjustor(std::move(adjustor)), m_selectionSet(std::move(selectionSet)),
      m_statusStr(JAxUtil::LoadJAxMessage(MSG_SELECT_OBJECTS)),
      m_selectionSetObserver(std::make_unique<QVxSelectorSelSetObserver>(this))
{
    // StoreFlags finds no observers yet, so the initial flags are set without telling anyone.
    SetFlags(flags);
    ZOxSelectorState::SetCursorShape(IsFlagOn(StaticCmd) ? IDC_SELECT_CURSOR : IDC_PICK_CURSOR);
    ZOxSelectorState::SetStatusText(MSG_SELECT_OBJECTS);
    if (m_selectionSet)
        m_selectionSet->AddObserver(m_selectionSetObserver.get());
    // A sorter that was handed in stays the caller's, as m_ownsSorter is still false; the default
    // one belongs to the state.
    if (!m_sorter)
        SetSorter(new QVxSelectSorter, true);
}

QVxSelectorState::~QVxSelectorState()
{
    // Observers are told while the target and sorter still exist. The parts of derived classes are
    // already destroyed, though, so virtual calls made from here end in this class.
    TellEach(m_observers, [&](QVxSelectorStateObserver& observer) { observer.OnSelectorDestroyed(this); });
    SetTarget(nullptr, true);
    SetSorter(nullptr, false);
}

void QVxSelectorState::SetSelectionSet(SmartPtr<ZOxSelectionSet> selectionSet)
{
    if (m_selectionSet)
        m_selectionSet->RemoveObserver(m_selectionSetObserver.get());
    m_selectionSet = std::move(selectionSet);
    if (m_selectionSet)
        m_selectionSet->AddObserver(m_selectionSetObserver.get());
    TellEach(m_observers, [&](QVxSelectorStateObserver& observer) { observer.OnSelectionSetChanged(this); });
}

void QVxSelectorState::SetLastSelectionSet(const SmartPtr<ZOxSelectionSet>& selections)
{
    // Fills the existing set instead of replacing the pointer, so whoever holds the set sees the
    // new candidates. While the step isn't running there is no set, and the call does nothing.
    if (m_lastSelectionSet)
        m_lastSelectionSet->SetSelections(selections);
}

void QVxSelectorState::SetSorter(QVxSelectSorter* sorter, bool own)
{
    // Passing the present sorter again deletes nothing and just changes who owns it.
    if (m_ownsSorter && m_sorter != sorter)
        delete m_sorter;
    m_sorter = sorter;
    m_ownsSorter = own;
}

void QVxSelectorState::SetTarget(QVxSelectorTarget* target, bool deleteOld)
{
    // The old target is deleted only if it belongs to no state or to this one; a target that
    // serves another state survives. The member is switched first, so it doesn't point to the old
    // target during the deletion.
    QVxSelectorTarget* old = std::exchange(m_target, target);
    if (deleteOld && old && old != target && (!old->GetSelectorState() || old->GetSelectorState() == this))
        delete old;
}

void QVxSelectorState::SetViewObserver(QVxDisplayObserver* observer)
{
    // Resetting a unique_ptr to the pointer it already holds would delete the observer and leave
    // the member dangling.
    if (m_displayObserver.get() != observer)
        m_displayObserver.reset(observer);
}

void QVxSelectorState::SetFlags(uint32_t flags)
{
    StoreFlags(flags);
}

void QVxSelectorState::SetFlag(uint32_t flags)
{
    StoreFlags(m_flags | flags);
}

void QVxSelectorState::StoreFlags(uint32_t flags)
{
    // The implied bit is added before the comparison, so observers see the flags as they are
    // stored: SetFlags(0x100000) stores 0x100020. Taking EnterToCommit away later leaves NoEnter
    // on.
    if (flags & EnterToCommit)
        flags |= NoEnter;
    const uint32_t old = std::exchange(m_flags, flags);
    if (old == flags)
        return;
    TellEach(m_observers, [&](QVxSelectorStateObserver& observer) { observer.OnFlagsChanged(this, old, flags); });
}

bool QVxSelectorState::IsBrushing() const
{
    return m_target && m_target->IsBrushing();
}

void QVxSelectorState::SetCursorShape(UINT cursorId)
{
    ZOxSelectorState::SetCursorShape(cursorId);
    if (m_targetState)
        m_target->SetCursorShape(cursorId);
}

void QVxSelectorState::SetStatusText(UINT messageId)
{
    ZOxSelectorState::SetStatusText(messageId);
    if (m_targetState)
        m_target->SetStatusText(messageId);
}

// --- Life ------------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxSelectorState::OnActivate()
{
    // The child state lives until OnTerminate, so a further activation before that keeps the sets
    // and what they hold.
    if (!m_targetState) {
        m_targetState = std::make_unique<QVxSelTargetState>(m_target);
        m_lastSelectionSet = MakeCounted<ZOxSelectionSet>();
        m_acceptedSelectionSet = MakeCounted<ZOxSelectionSet>();
        if (!m_selectionSet)
            m_selectionSet = MakeCounted<ZOxSelectionSet>();
        m_selectionSet->AddObserver(m_selectionSetObserver.get());
        m_selectionSetObserver->SetTarget(m_target);
        // A shape that was set before activation reached just the base class, because there was no
        // child state; setting it again passes it on to the target.
        SetCursorShape(GetCursorShape());
        m_isFinished = false;
    }
    // An observer given through SetViewObserver before activation is kept.
    if (!m_displayObserver)
        m_displayObserver = std::make_unique<QVxDisplayObserver>();
    // The flag is cleared after use, so that a further activation doesn't take the same selections
    // again. m_isStarted is set only after the selections are taken: on a first activation this
    // class's IsFinished therefore doesn't stop the loop, but lets OnNextState end the step at
    // once if something was taken.
    if (IsFlagOn(UsePreSelection)) {
        PopulateFromPreSelectionSet();
        SetFlags(m_flags & ~UsePreSelection);
        m_isStarted = true;
    }
    TellEach(m_observers, [&](QVxSelectorStateObserver& observer) { observer.OnSelectorActivated(this); });
    return nullptr;
}

void QVxSelectorState::OnTerminate(int64_t reason)
{
    // The candidate and accepted sets are already gone when the observers hear of the end, so they
    // must not count on them. m_isFinished keeps its value until the next activation.
    m_targetState.reset();
    m_lastSelectionSet = nullptr;
    m_acceptedSelectionSet = nullptr;
    m_isStarted = false;
    m_selectionSetObserver->SetTarget(nullptr);
    if (m_selectionSet)
        m_selectionSet->RemoveObserver(m_selectionSetObserver.get());
    m_displayObserver.reset();
    TellEach(m_observers, [&](QVxSelectorStateObserver& observer) { observer.OnSelectorTerminated(this); });
}

ZOxState* QVxSelectorState::OnNextState(ZOxState* finished)
{
    // m_isFinished ends the step whatever is selected. The default IsFinished also needs
    // m_isStarted: if the set was handed in with one object, the first call still returns the
    // child, and the second one returns null.
    if (m_isFinished || IsFinished())
        return nullptr;
    m_isStarted = true;
    return m_targetState.get();
}

ZOxState* QVxSelectorState::OnPreviousState(ZOxState* finished)
{
    // Going back from the child leaves this step. Coming from elsewhere enters the child again
    // without asking IsFinished, so a step with enough selected can still be changed.
    if (finished == m_targetState.get())
        return nullptr;
    m_isStarted = true;
    return m_targetState.get();
}

void QVxSelectorState::OnSelectDone()
{
    // Has to be set before the resolver goes on, since OnNextState reads it; with an empty
    // selection, nothing else in this class would let the step end.
    m_isFinished = true;
    if (ZOxTargetStateResolver* resolver = GetResolver())
        resolver->ReActivate(this, yux::kDone);
}

void QVxSelectorState::OnUpdateSelectDone(CCmdUI* ui)
{
    ui->Enable(IsFlagOn(AllowNone) || IsFinished());
}

// --- Picks -----------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxSelectorState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                           const SmartPtr<ZOxSelectionSet>& highlight)
{
    if (!candidate)
        return {};

    XSelectorTargetEvent event(KAxApp::Get(), XSelectorTargetEvent::Candidate);
    PkGePoint3d point = candidate->ClosestPoint();
    if (!point.isEqualTo(PkGePoint3d::kOrigin)) // the origin stands for an unknown point
        point.transformBy(candidate->NetXform());
    // This is the candidate's transformed closest point, not the mouse position that OnAccept
    // reports. The casts cut fractions off towards zero, so 12.7 becomes 12 and -0.6 becomes 0,
    // and z is dropped.
    event.position = {static_cast<int>(point.x), static_cast<int>(point.y)};
    event.selection = candidate;
    event.Notify();

    // A veto leaves the highlight empty, which passes over the candidate, and leaves a mark that
    // GetSelectInnerEntity reports until it is reset.
    if (!event.appliesDefault) {
        m_selectInnerEntity = true;
        return {};
    }
    // Observers can add companions through event.selections. They can also put another selection
    // in the candidate's place, or null, which leaves just the companions.
    highlight->Union(event.selections);
    if (event.selection == candidate)
        highlight->Add(candidate);
    else if (event.selection)
        highlight->Add(event.selection);
    return {};
}

YUxTargetStatus QVxSelectorState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    // Comes before the early returns below, so the spline handles also hear of an empty pick; the
    // last argument is true then.
    if (ZOxSceneDoc* document = GetDocument(); document && m_selectionSet)
        QVxSplineHandles::OnAccept(*document, m_selectionSet->GetSelections(), !pick || pick->IsEmpty());

    const auto notify = [&](XSelectorTargetEvent::SelectorEventType type, const SmartPtr<ZOxSelection>& selection) {
        XSelectorTargetEvent targetEvent(KAxApp::Get(), type);
        if (event)
            targetEvent.position = event->Position();
        targetEvent.selection = selection;
        targetEvent.Notify();
    };
    const SmartPtr<ZOxSelectionSet> accepted = m_acceptedSelectionSet; // observers may end this state
    if (!accepted)
        return {};

    // A call without an event clears the accepted set silently. An empty pick by the user also
    // tells observers, once and with a null selection that stands for everything accepted so far.
    if (!event || !pick || pick->IsEmpty()) {
        if (event && !accepted->IsEmpty())
            notify(XSelectorTargetEvent::Left, nullptr);
        accepted->RemoveAll();
        return {};
    }

    const SmartPtr<ZOxSelection> first = pick->GetFirst();
    const bool isAdditive =
        IsFlagOn(AutoCtrl) || JAxSharedUtil::IsKeyPressed(VK_SHIFT) || JAxSharedUtil::IsKeyPressed(VK_CONTROL);
    // Only the first selection of a pick counts. With A accepted, picking A with Ctrl reports A as
    // left and removes it; B with Shift is accepted beside A; B without a key first reports a null
    // Left and clears the set, then is accepted alone. Picking A again without a key reports it as
    // accepted once more. Observers are told before the set changes.
    if (accepted->Contains(first) && isAdditive) {
        notify(XSelectorTargetEvent::Left, first);
        accepted->Remove(first);
        return {};
    }
    if (!accepted->Contains(first) && !isAdditive && !accepted->IsEmpty()) {
        notify(XSelectorTargetEvent::Left, nullptr);
        accepted->RemoveAll();
    }
    notify(XSelectorTargetEvent::Accepted, first);
    accepted->Add(first);
    return {};
}

void QVxSelectorState::OnPicksLost()
{
    // Uses the branch without an event, so the accepted picks are cleared silently. The call is
    // virtual, which gives a derived step the chance to look at its selection again.
    OnAccept(MakeCounted<ZOxSelectionSet>(), nullptr);
}

void QVxSelectorState::OnMouseHover(YUxEvent*)
{
    if (ZOxSceneDoc* document = GetDocument(); document && m_selectionSet && m_lastSelectionSet)
        QVxSplineHandles::OnHover(*document, *m_selectionSet, *m_lastSelectionSet);
}

bool QVxSelectorState::OnNoSelect(YUxEvent* event)
{
    if (event) {
        XSelectorTargetEvent targetEvent(KAxApp::Get(), XSelectorTargetEvent::ClickOnNothing);
        targetEvent.position = event->Position();
        targetEvent.Notify();
    }
    return false;
}

void QVxSelectorState::AddAreaSelectFilters(ZOxSelectionFilter& filter)
{
    QVxAreaKinds::AddTo(filter, *this);
}

void QVxSelectorState::FilterModifierSelections(const SmartPtr<ZOxSelectionSet>& candidates,
                                                SmartPtr<ZOxSelection>& modifier)
{
    const auto others = MakeCounted<ZOxSelectionSet>();
    // With an edge and the modifiers M1 and M2 as candidates and no modifier yet, M1 becomes the
    // modifier and the edge is recorded; M2 ends up in neither place.
    for (const SmartPtr<ZOxSelection>& candidate : candidates->GetSelections()) {
        if (!candidate->IsModifier())
            others->Add(candidate);
        else if (!modifier)
            modifier = candidate;
    }
    SetLastSelectionSet(others);
}

bool QVxSelectorState::PopulateFromPreSelectionSet()
{
    const ZOxSelectionBatcher batcher;
    const SmartPtr<ZOxSelectionSet> preSelection = FilterPreSelectionSet(GetPreSelectionSet());
    if (!preSelection || preSelection->IsEmpty())
        return false;

    // This way skips OnSelect and OnAccept, so a derived step isn't asked about the objects. If
    // something is selected already, they are taken one by one instead.
    if (IsFlagOn(WholePreSelection) && m_selectionSet->IsEmpty()) {
        m_selectionSet->SetSelections(preSelection);
        return true;
    }
    const auto highlight = MakeCounted<ZOxSelectionSet>();
    for (const SmartPtr<ZOxSelection>& selection : preSelection->GetSelections()) {
        // OnSelect only adds to the highlight, so what the previous selection left must go first.
        // A selection that isn't a VOxSelection arrives there as null, highlights nothing and is
        // skipped.
        highlight->RemoveAll();
        OnSelect(DynamicCast<VOxSelection>(selection), highlight);
        if (highlight->IsEmpty())
            continue;
        m_selectionSet->Union(highlight);
        // Gets everything selected so far, not just the newest addition, and no event, because the
        // program makes this pick.
        OnAccept(m_selectionSet, nullptr);
        if (IsFinished())
            break;
    }
    // Also true if the set held something before and nothing was added.
    return !m_selectionSet->IsEmpty();
}

SmartPtr<ZOxSelectionSet> QVxSelectorState::FilterPreSelectionSet(const SmartPtr<ZOxSelectionSet>& preSelection)
{
    // Null input gives an empty set, not null. Without a filter everything passes; with one, the
    // filter may put another selection in place of a qualified one.
    const auto filtered = MakeCounted<ZOxSelectionSet>();
    if (!preSelection)
        return filtered;
    for (const SmartPtr<ZOxSelection>& selection : preSelection->GetSelections())
        if (!m_filter || m_filter->Qualify(selection))
            filtered->Add(m_filter ? m_filter->TranslateChosen(selection) : selection);
    return filtered;
}

// --- Keys and prompts ------------------------------------------------------------------------------------------------

YUxTargetStatus QVxSelectorState::OnKeyDown(YUxEvent* event)
{
    const WPARAM key = event->wParam;
    // An active WAxCommand gets these keys first, and the return keeps the state from being
    // touched afterwards. An Enter that goes this way doesn't set m_isEnterDown, so its release
    // doesn't commit in OnKeyUp.
    if ((key == VK_RETURN || key == VK_ESCAPE || key == VK_TAB) && WAxCommand::IsWAxActive(GetDocument())) {
        MSG message{};
        message.hwnd = event->window ? event->window->GetSafeHwnd() : nullptr;
        message.message = event->message;
        message.wParam = key;
        message.lParam = event->lParam;
        WAxCommand::PreTranslateMessage(message); // which may end this state
        return {};
    }

    auto* panelCommand = dynamic_cast<QVxPanelCommand*>(GetCommand());
    switch (key) {
    case VK_ESCAPE: {
        // The default command goes on, and a step that can go back does so when the key is released.
        ZOxSceneDoc* document = GetDocument();
        const bool isStatic = document && document->UI()->GetStaticCommand() == GetCommand();
        if (isStatic || IsEscapeBack())
            return {};
        if (panelCommand)
            panelCommand->OnEscToCancel();
        return yux::kCancel;
    }
    case VK_RETURN: // a key that is held comes again and again
        // The press is recorded even without EnterToCommit. The panel command hears of it now, but
        // the commit itself waits for the release.
        if (!std::exchange(m_isEnterDown, true) && IsFlagOn(EnterToCommit) && panelCommand)
            panelCommand->OnEnterToCommit();
        return {};
    default:
        return {};
    }
}

YUxTargetStatus QVxSelectorState::OnKeyUp(YUxEvent* event)
{
    // Only an Enter whose press arrived here commits, not one held over from an earlier step. The
    // release of any key clears the mark: Enter down, X up, Enter up commits nothing.
    if (!std::exchange(m_isEnterDown, false) || event->wParam != VK_RETURN || !IsFlagOn(EnterToCommit))
        return {};
    Commit();
    return {};
}

void QVxSelectorState::Commit()
{
    for (const UINT command : {ZOX_CONTEXTUAL_COMMIT, ZOX_CONTEXTUAL_OK})
        if (ZOxContextualCommands::Get().IsContextualCommandAvailable(command)) {
            ZOxUtil::InvokeCommand(command, nullptr, true); // it may end the command and its states
            return;
        }
}

void QVxSelectorState::SetStatusStr(std::wstring text)
{
    m_statusStr = std::move(text);
    ZOxStatusBar* const statusBar = ZOxUtil::GetStatusBar();
    // Otherwise the text is just stored, and InitStatus can show it later. The target must not be
    // null once m_useStatusStr is on.
    const bool isShown = m_useStatusStr && m_target->GetState() == YUxEventTarget::Active; // or it waits for the mouse
    if (isShown && statusBar && IsInFront())
        statusBar->SetPaneText(0, m_statusStr);
}

bool QVxSelectorState::IsInFront() const
{
    const ZOxSceneDoc *front = KAxDocUtil::GetActiveDocument(), *own = GetActiveDocument();
    // An unknown document counts as in front; only two known and different ones keep the state off
    // the status bar.
    return !front || !own || front == own;
}

void QVxSelectorState::InitStatus()
{
    ZOxStatusBar* statusBar = ZOxUtil::GetStatusBar();
    if (!statusBar || !IsInFront())
        return;
    ZOxSceneDoc* document = KAxDocUtil::GetServerDocument(GetDocument());
    // An active sketch gets its own indicators, even during batching, and the state's text isn't
    // written then.
    if (document && document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch)) {
        statusBar->InitIndicators({ID_INDICATOR_SKETCH_PLACE, ID_INDICATOR_SKETCH_STATE});
        return;
    }
    if (ZOxSelectionBatcher::Batching())
        return;
    statusBar->InitIndicators({});
    if (m_useStatusStr)
        statusBar->SetPaneText(0, m_statusStr);
}

VOxSceneViewObserver* QVxSelectorState::GetViewObserver()
{
    // Null outside a running step, unless SetViewObserver has supplied one.
    return m_displayObserver.get();
}

TQuRef<VOxDisplayList> QVxSelectorState::GetVOxUserObj()
{
    return {};
}

QVxTangecySelStrategy* QVxSelectorState::GetSelectStrategy()
{
    // Made at the first request and kept through termination, so later activations get the same
    // object.
    if (!m_strategy)
        m_strategy = std::make_unique<QVxTangecySelStrategy>();
    return m_strategy.get();
}
