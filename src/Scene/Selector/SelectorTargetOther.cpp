// What reaches a picking step other than by a pick under the cursor: changes made elsewhere, tangency, the context
// menu.
#include "JAx/Message.h"
#include "MFC/CmdUI.h"
#include "Scene/Selector/InputSelection.h"
#include "Scene/Selector/Resources.h"
#include "Scene/Selector/SelectOther.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Selector/SelectorTarget.h"
#include "Scene/Selector/TangencySelStrategy.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/SelectionOptions.h"
#include "VOData/Selection.h"
#include "Windows/Input.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Util.h"

// --- Changes made elsewhere ------------------------------------------------------------------------------------------

YUxTargetStatus QVxSelectorTarget::OnBrowserSelection(YUxEvent* event)
{
    const auto& change = *reinterpret_cast<const QVxOutsideSelection*>(event->lParam);
    // NoExternalSel alone refuses the change; together with NoExternalSelButBrowser it is let
    // through.
    const bool isRefused =
        IsFlagOn(QVxSelectorState::NoExternalSel) && !IsFlagOn(QVxSelectorState::NoExternalSelButBrowser);
    // The wParam names the target that is meant, so others ignore the message. The flag keeps out
    // changes this target is making itself, which would otherwise come back as new picks.
    if (event->wParam != reinterpret_cast<WPARAM>(this) || isRefused || m_isDoingSelect)
        return {};
    const SmartPtr<ZOxSelectionSet> selected = m_state->GetSelectionSet();
    const auto selection = DynamicCast<VOxSelection>(change.selection);
    if (selected == GetActiveDocument()->GetPreSelectionSet() || !selection)
        return {};

    // Taken back first, and then made again as if it had been picked here.
    m_isDoingSelect = m_isDoingBrowserSelect = true;
    // Example: B was added elsewhere to a selection of A. It is removed again, OnSelect turns it
    // into a pick, and that pick then replaces A, or joins it if Ctrl is held. If B was taken away
    // instead, it is put back so that AddToSelection finds it and removes it as Removed.
    if (change.isRemoval)
        selected->Add(selection);
    else
        selected->Remove(selection);
    const auto pick = MakeCounted<ZOxSelectionSet>();
    m_state->OnSelect(selection, pick);
    m_state->OnChangeSelect(pick, nullptr);
    YUxEvent picked = *event;
    // Both parameters held pointers. They are cleared so that the state doesn't read them as keys
    // or a position.
    picked.wParam = 0;
    picked.lParam = 0;
    if (change.isRemoval || IsAdditive(nullptr))
        picked.selectionMode = AddToSelection(pick);
    else {
        selected->SetSelections(pick);
        picked.selectionMode = 3;
    }
    YUxTargetStatus status = m_state->OnAccept(pick, &picked);
    // Only a selection that holds something ends the step, so a removal that empties it lets
    // picking go on.
    if (status == yux::kContinue && IsFlagOn(QVxSelectorState::SelectOne) && !selected->IsEmpty())
        status = yux::kDone;
    // Cleared only after OnAccept, so that changes the state makes in answer are ignored too.
    m_isDoingSelect = m_isDoingBrowserSelect = false;
    InitStatus();
    ForgetHighlight();
    GetPreviewSet()->RemoveAll();
    return status;
}

void QVxSelectorTarget::OnPicksLost()
{
    // The state's answer may destroy this target. The number is fetched beforehand, because
    // afterwards no member may be touched until IsAlive has confirmed that the target still
    // exists.
    const uint64_t serial = GetSerial();
    m_state->OnPicksLost();
    if (!SerialNumber::IsAlive(serial))
        return;
    InitStatus();
    ForgetHighlight();
    GetPreviewSet()->RemoveAll();
}

YUxTargetStatus QVxSelectorTarget::OnChangeNotify(YUxEvent* event)
{
    if (ZOxUtil::GetApp()->AreSelectionsDisabled())
        return {};
    // The flags are tested in a fixed order, and what none of them claims is taken for a preview
    // or a choice from the Select Other list.
    if (event->lParam & QVX_OTHER_DISMISSED)
        return OnMouseLeave(event); // while the list was open, it may have left
    if (event->lParam & QVX_TANGENCY_RESULT)
        return OnTangencyChangeNotify(event);
    if (event->lParam & QVX_DROP_SELECTION) {
        m_state->GetSelectionSet()->RemoveAll();
        ForgetHighlight();
        return {};
    }
    return OnSelectOtherChangeNotify(event);
}

// --- Select Other ----------------------------------------------------------------------------------------------------

YUxTargetStatus QVxSelectorTarget::ProcessSelectOtherHover(YUxEvent* event)
{
    ZOxApp* application = ZOxUtil::GetApp();
    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (application->AreSelectionsDisabled() || !frame)
        return {};
    // Resting over nothing when the step may end shows the finish cursor. The flag set here is
    // what lets EndPick finish on the next click on nothing, and what keeps _AcceptSelection from
    // clearing the selection on it.
    if (!m_candidate && IsEnterAllowed()) {
        SetCursorShape(IDC_FINISH_CURSOR);
        frame->SetMessageText(JAxUtil::LoadJAxMessage(MSG_CLICK_TO_FINISH));
        m_isFinishCursorShown = true;
        return {};
    }

    VOxSceneView* view = VOxSceneUtil::GetView(event);
    const SmartPtr<ZOxSelectionSet> candidates = m_state->GetLastSelectionSet();
    // With prehighlighting off, the highlight is shown only once the mouse rests, and only if
    // there is a choice: two candidates bring it up, one doesn't.
    if (view && candidates && !view->GetEnablePrehighlight() && m_highlight && candidates->GetCount() > 1) {
        GetPreviewSet()->SetSelections(m_highlight);
        UpdateGraphics(true);
    }
    // A hover time of 0 turns the offer off. If nothing is offered, the state gets the hover
    // instead.
    const bool isOffered = HasMouseMovedSincePress() && view && m_others.HasSeveralCandidates(candidates) &&
                           m_others.ShowSelectOther(m_candidate) &&
                           KAxUtil::GetPreferences()->GetSelectionPreferences()->GetHoverTimeMilliSeconds() != 0;
    if (isOffered)
        m_others.AskAfterHover(*view);
    else
        m_state->OnMouseHover(event);
    return {};
}

void QVxSelectorTarget::OnAnother()
{
    const bool isAfterHover = m_others.WasAskedAfterHover();
    VOxSceneView* view = GetGraphicsView();
    // The candidates were found for the view as it stood then; once it has moved they no longer
    // lie under the pick point.
    if (!view || HasViewMoved())
        return;
    // A modal dialog disables its owner, so a disabled top-level window means that one is open.
    // Only a list coming up by itself is held back by this, not one asked for by command.
    const bool isModal = !::IsWindowEnabled(::GetAncestor(view->m_hWnd, GA_ROOT));
    if (isAfterHover && (HasModelChanged() || isModal)) // since the mouse came to rest
        return;
    // Asked for by command without additive keys, the choice is to replace the selection of a
    // static command. After a mere hover nothing has been asked for yet, so the selection stays.
    if (!isAfterHover && IsFlagOn(QVxSelectorState::StaticCmd) && !IsAdditive(nullptr))
        m_state->GetSelectionSet()->RemoveAll();

    // PrepareCandidates stands last, so it runs only when nothing else speaks against showing the
    // list.
    if (!m_state->GetLastSelectionSet() || view != VOxSceneUtil::GetActiveView() || QVxSelectOther::Get().IsActive() ||
        WAxSelection::InstancesExist() || !m_others.PrepareCandidates(isAfterHover, m_candidate))
        return;
    OnShowSelectOtherMTB();
    m_others.Show(view, m_pickPoint, isAfterHover);
}

void QVxSelectorTarget::OnUpdateAnother(CCmdUI* ui)
{
    ui->Enable(m_others.HasSeveralCandidates(m_state->GetLastSelectionSet()));
}

// The first candidate of the last set was previewed or chosen.
YUxTargetStatus QVxSelectorTarget::OnSelectOtherChangeNotify(YUxEvent* event)
{
    const bool isPreview = event->lParam == QVX_OTHER_PREVIEWED;
    const SmartPtr<ZOxSelectionSet> candidates = m_state->GetLastSelectionSet();
    const auto entry = candidates ? DynamicCast<VOxSelection>(candidates->GetFirst()) : nullptr;
    const auto pick = MakeCounted<ZOxSelectionSet>();
    if (entry) {
        // The entry is previewed already, so the work and the redraw are spared.
        if (isPreview && m_candidate && m_candidate->IsEqual(entry))
            return {};
        // The state turns the entry into the pick. Without an entry the pick stays empty, and a
        // preview then shows nothing.
        m_state->OnSelect(entry, pick);
        m_state->OnChangeSelect(pick, nullptr);
    }
    if (isPreview) {
        m_others.Preview(GetPreviewSet(), pick);
        UpdateGraphics(true);
        // A preview leaves the selection alone and only moves the candidate, which the test above
        // compares with the next entry.
        m_candidate = entry;
        return {};
    }

    m_others.EndPreview();
    const SmartPtr<ZOxSelectionSet> selected = m_state->GetSelectionSet();
    m_isDoingSelect = true;
    // Example for a static command with A and B selected: choosing A without keys gives B, A, and
    // with Ctrl it leaves B. Any other step without keys skips this branch and takes the union.
    if (selected->Contains(pick) && (IsAdditive(nullptr) || IsFlagOn(QVxSelectorState::StaticCmd))) {
        selected->Subtract(pick);
        if (!IsAdditive(nullptr))
            selected->Union(pick); // moves it to the end
    } else if (IsFlagOn(QVxSelectorState::StaticCmd) && !IsAdditive(nullptr)) {
        AutoscrollSelections(pick);
        selected->SetSelections(pick);
    } else
        selected->Union(pick);
    m_isDoingSelect = false;

    YUxTargetStatus status = m_state->OnAccept(pick, event);
    if (status == yux::kContinue && IsFlagOn(QVxSelectorState::SelectOne) && !selected->IsEmpty())
        status = yux::kDone;
    InitStatus();
    ForgetHighlight();
    GetPreviewSet()->RemoveAll();
    return status;
}

// --- Tangency --------------------------------------------------------------------------------------------------------

void QVxSelectorTarget::OnTangency()
{
    // The strategy returns the whole extended set, which replaces the selection instead of being
    // added to it.
    const SmartPtr<ZOxSelectionSet> extended = m_state->GetSelectStrategy()->Execute(GetInputSelectionSet());
    m_isDoingSelect = true;
    m_state->GetSelectionSet()->SetSelections(extended);
    m_isDoingSelect = false;
    // Only a bare pointer travels in the message. SendMessage returns after the message has been
    // handled, so the local reference keeps the set alive; a posted message would outlive it.
    GetGraphicsView()->SendMessage(YUX_CHANGE_NOTIFY, reinterpret_cast<WPARAM>(extended.get()), QVX_TANGENCY_RESULT);
}

YUxTargetStatus QVxSelectorTarget::OnTangencyChangeNotify(YUxEvent* event)
{
    YUxTargetStatus status;
    // Holds a reference of its own while the state works with the set. Without a result the state
    // isn't told, and only the clearing up below is done.
    if (const SmartPtr<ZOxSelectionSet> result = reinterpret_cast<ZOxSelectionSet*>(event->wParam)) {
        YUxEvent picked = *event;
        picked.wParam = 0;
        status = m_state->OnAccept(result, &picked);
        // A static command goes on after a tangent selection, even under SelectOne.
        if (status == yux::kContinue && IsFlagOn(QVxSelectorState::SelectOne) &&
            !IsFlagOn(QVxSelectorState::StaticCmd) && !result->IsEmpty())
            status = yux::kDone;
    }
    InitStatus();
    ForgetHighlight();
    GetPreviewSet()->RemoveAll();
    return status;
}

// --- The context menu ------------------------------------------------------------------------------------------------

YUxTargetStatus QVxSelectorTarget::OnExtendContextMenu(YUxEvent* event)
{
    auto& menuContext = *reinterpret_cast<ZOxMenuContext*>(event->lParam);
    if (GetState() != Active)
        return {};
    const int menu = m_state->GetContextMenu();
    // A negative number suppresses the menu, 0 adds no entries of the step's own, and a positive
    // one is a resource to append. A static command builds its entries from the selection sections
    // instead.
    if (menu < 0) {
        menuContext.SetFlag(ZOxMenuContext::NoMenu);
        return {};
    }
    if (IsFlagOn(QVxSelectorState::StaticCmd)) {
        for (const ZOxMenuSection section : kSelectionMenuSections)
            OnExtendContextMenuSection(menuContext, section);
    } else if (menu > 0) {
        menuContext.AppendMenuResource(IDM_SEPARATOR);
        menuContext.AppendMenuResource(menu);
    }
    if (!VOxSceneUtil::GetActiveView())
        return {};

    // Candidates found before the view or the model changed are out of date. Emptying the set
    // keeps Select Other from being offered for them.
    if (HasViewMoved() || HasModelChanged())
        m_state->SetLastSelectionSet(MakeCounted<ZOxSelectionSet>());
    const bool offersTangency =
        IsFlagOn(QVxSelectorState::TangencySelect) && m_state->GetSelectStrategy()->Qualified(GetInputSelectionSet());
    if (offersTangency) {
        menuContext.AppendMenuResource(IDM_SEPARATOR);
        menuContext.AppendMenuResource(IDM_SELECT_TANGENT);
    }
    if (m_others.HasSeveralCandidates(m_state->GetLastSelectionSet())) {
        // Both entries share one group, so the separator is added here only if the tangent entry
        // hasn't brought it.
        if (!offersTangency)
            menuContext.AppendMenuResource(IDM_SEPARATOR);
        menuContext.AppendMenuResource(IDM_SELECT_OTHER);
    }
    if (IsEnterAllowed()) {
        menuContext.AppendMenuResource(IDM_SEPARATOR);
        menuContext.AppendMenuResource(IDM_SELECT_ENTER);
    }
    // The menu is about what is selected, so nothing else shows beside it.
    const SmartPtr<ZOxSelectionSet> selected = m_state->GetSelectionSet();
    // A preview that is part of the selection may stay, since the menu applies to it as well.
    if (IsFlagOn(QVxSelectorState::StaticCmd) && !selected->IsEmpty() && !selected->Contains(GetPreviewSet())) {
        EndHighlight(event);
        Redraw(false);
        // OnMouseLButtonDown reads this on the next press and looks for the part anew.
        m_hidesHighlight = true;
    }
    return {};
}

void QVxSelectorTarget::OnExtendContextMenuSection(ZOxMenuContext& menuContext, UINT section)
{
    // The handlers fill a menu of their own first, so it can be seen whether the section has any
    // entries. An empty one returns below without leaving a stray separator.
    CMenu menu;
    menu.CreatePopupMenu();
    ZOxMenuContext sectionContext(menuContext.GetView(), menuContext.GetPoint(), &menu);
    ZOxCtxMenuExtender extender(&sectionContext, m_state->GetSelectionSet());
    GetActiveDocument()->OnCmdMsg(section, CN_RELAYED_EVENT, &extender, nullptr); // also what is edited in it
    if (menu.GetMenuItemCount() == 0)
        return;
    menuContext.AppendMenuResource(IDM_SEPARATOR);
    // The items have to be taken over before the local menu goes out of scope, as CMenu destroys
    // its menu with it.
    menuContext.AppendItemsOf(menu);
}
