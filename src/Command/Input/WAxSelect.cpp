/*
 * Lets the user pick objects for a command and passes what happens to the input's handlers. The
 * select holds the options, prompt and selection set; a step, made on first use and chosen by the
 * factory name, does the picking on that same set. Before the step exists, options are stored in
 * the base class; afterwards the step's flags are the ones that count. The step forwards
 * activation, picks, filters and double clicks to the select, which may veto a candidate or start
 * the selection anew. The step's target handles the browser and the context menu.
 */
#include "Command/Input/WAxSelect.h"

#include "JAxShared/XmlElement.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "Util/KeyboardUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/EditContext.h"
#include "ZOUI/Interaction/Interactor.h"

#include <algorithm>

// --- The input -------------------------------------------------------------------------------------------------------

namespace {
using State = QVxSelectorState;

constexpr uint32_t kOptions =
    State::SelectOne | State::NoEnter | State::SamePickPoint | State::ReplaceOnPick | State::EnterToCommit | 0x10000;
// Both flags are part of kOptions too, so a new select takes a single object until
// AllowMultiple(true) clears them.
constexpr uint32_t kSingle = State::SelectOne | State::ReplaceOnPick;
} // namespace

QVxWAxSelect::QVxWAxSelect(WAxInteractor* interactor, std::wstring name, std::wstring prompt, WAxToken token,
                           std::wstring factory, std::wstring description)
    : WAxSelect(interactor, std::move(name), std::move(prompt), std::move(token), std::move(factory),
                std::move(description))
{
    SetOptions(kOptions);
    // The observer must watch the set that is in use, so SelectorState attaches it again when it
    // takes over another one.
    m_observer.Attach(GetSelectionSet(), this);
}

QVxWAxSelect::~QVxWAxSelect()
{
    m_observer.Detach();
}

bool QVxWAxSelect::TestOption(uint32_t options) const
{
    // Once there is a step, it has its own copy of the flags, and the base options are merely what
    // it started with. Reading or writing those would then have no effect on picking; SetOption
    // and ClearOption follow the same rule.
    return m_state ? m_state->IsFlagOn(options) : WAxSelect::TestOption(options);
}

void QVxWAxSelect::SetOption(uint32_t options)
{
    m_state ? m_state->SetFlag(options) : WAxSelect::SetOption(options);
}

void QVxWAxSelect::ClearOption(uint32_t options)
{
    m_state ? m_state->ClearFlag(options) : WAxSelect::ClearOption(options);
}

void QVxWAxSelect::AllowMultiple(bool allow)
{
    // AutoCtrl is the opposite of the two single flags, so each branch sets one side and clears
    // the other. After AllowMultiple(true), SelectOne and ReplaceOnPick are off and AutoCtrl is
    // on.
    if (allow) {
        ClearOption(kSingle);
        SetOption(State::AutoCtrl);
    } else {
        SetOption(kSingle);
        ClearOption(State::AutoCtrl);
    }
    WAxSelect::AllowMultiple(allow);
}

bool QVxWAxSelect::AllowMultiple() const
{
    // Asks for one flag only, so it makes no difference whether TestOption wants all flags or any.
    return !TestOption(State::SelectOne);
}

void QVxWAxSelect::Prompt(const std::wstring& text)
{
    // The base keeps the text in any case, so GetZedadaroState can hand it to a step that is made
    // later.
    WAxSelect::Prompt(text);
    if (!m_state)
        return;
    // An empty prompt switches the step's own status text off instead of showing a blank one.
    m_state->SetUseStatusStr(!text.empty());
    m_state->SetStatusStr(text);
}

void QVxWAxSelect::ApplyBrowserSelectionFixes()
{
    m_takesBrowserSelections = true;
    SetOption(State::PublishedSelector);
}

bool QVxWAxSelect::IsDoingSelect() const
{
    return m_state && m_state->GetTarget() && m_state->GetTarget()->DoingSelect();
}

void QVxWAxSelect::OnPicked(const SmartPtr<ZOxSelectionSet>& pick)
{
    const bool isAdded =
        QVxKeyboardUtil::IsCTRLKeyDown() || QVxKeyboardUtil::IsSHIFTKeyDown() || JAxSharedUtil::IsKeyPressed(VK_SPACE);
    // Has to be tested before the exchange below: an empty pick in a single select returns early
    // and leaves m_beginsAnew set for the next pick.
    const bool isNeeded = pick->IsEmpty() && !AllowMultiple(); // a part always means itself
    // With Ctrl, Shift or Space down, the flag is used up all the same, but the old selection
    // stays and the pick adds to it. If A was preselected, a plain pick of B leaves B, and one
    // with Ctrl keeps A.
    if (isNeeded || !std::exchange(m_beginsAnew, false) || isAdded)
        return;
    Clear(true, GetInputView());
    Union(pick, GetInputView());
}

// --- Its step --------------------------------------------------------------------------------------------------------

std::unique_ptr<QVxSelectorState> QVxWAxSelect::MakeZedadaroState()
{
    const std::wstring factory = Factory();
    const auto isOneOf = [&](std::initializer_list<std::wstring_view> names) {
        return std::ranges::find(names, factory) != names.end();
    };
    if (isOneOf({WAxSelectFactories::c_strTerminatorFrom, WAxSelectFactories::c_strTerminatorTo,
                 WAxSelectFactories::c_strExtrudeTerminatorTo})) {
        // Must come before GetOptions, or the step would start with the flag still on. m_state is
        // null here, so the change goes to the base options. WAxExtentsSelectState does the
        // replacing itself, in OnAccept.
        ClearOption(State::ReplaceOnPick);
        return std::make_unique<WAxExtentsSelectState>(*this, GetOptions());
    }
    if (isOneOf({WAxSelectFactories::c_strHoleCenterPoints}))
        return std::make_unique<WAxHoleCenterPointsSelectorState>(*this, GetOptions());
    return std::make_unique<WAxSelectorState>(*this, GetOptions());
}

ZOxState* QVxWAxSelect::GetZedadaroState()
{
    if (!m_state) {
        m_state = MakeZedadaroState();
        // Set again now that there is a step, so that a prompt given earlier reaches its status
        // text. The copy keeps the argument apart from the string that the base is about to
        // change.
        Prompt(std::wstring(Prompt()));
    }
    return m_state.get();
}

void QVxWAxSelect::SelectorState(ZOxSelectorState* state, bool handOverSet)
{
    m_state.reset(dynamic_cast<QVxSelectorState*>(state));
    if (!m_state || !handOverSet || !m_state->GetSelectionSet())
        return;
    // The select and its step have to share one set, or picks would go into one and handlers read
    // the other. The observer moves along with it.
    SetSelectionSet(m_state->GetSelectionSet());
    m_observer.Attach(GetSelectionSet(), this);
}

ZOxSelectorState* QVxWAxSelect::SelectorState() const
{
    return m_state.get();
}

// --- Its description -------------------------------------------------------------------------------------------------

bool QVxWAxSelect::UpdateFromXml(const KUxXmlElement& element, std::wstring*)
{
    const auto number = [&](const wchar_t* name) {
        // Text that doesn't start with a number gives 0, without an error.
        return uint32_t(std::wcstoul(element.attribute_value(name).c_str(), nullptr, 10));
    };
    if (element.attribute_exists(L"Prompt"))
        SetPromptText(element.attribute_value(L"Prompt"));
    if (element.attribute_exists(L"Description"))
        SetDescriptionText(element.attribute_value(L"Description"));
    // Replaces all the flags rather than adding to them. An attribute that is absent leaves its
    // setting as it was.
    if (element.attribute_exists(L"Flags"))
        m_state ? m_state->SetFlags(number(L"Flags")) : SetOptions(number(L"Flags"));
    // Colours are written one higher than the enumeration: "3" in the element becomes 2 here, and
    // DescribeUsingXml writes 2 as "3" again.
    if (element.attribute_exists(L"Color"))
        GetInputView()->SetColor(WAxSelectView::ESelectColor(int(number(L"Color")) - 1));
    return true;
}

void QVxWAxSelect::DescribeUsingXml(KUxXmlElement& element) const
{
    element[L"Prompt"] = WAxSelect::Prompt();
    element[L"Description"] = Description();
    // The flags come from the step if there is one, as in TestOption, so what is written is what
    // is in effect.
    element[L"Flags"] = std::to_wstring(m_state ? m_state->GetFlags() : GetOptions());
    element[L"Color"] = std::to_wstring(GetInputView()->Color() + 1);
}

// --- The steps -------------------------------------------------------------------------------------------------------

WAxSelectorState::WAxSelectorState(QVxWAxSelect& select, uint32_t flags)
    : QVxSelectorState(select.GetSelectionSet(), select.SelectionFilter(), flags, nullptr, nullptr,
                       new WAxSelectorTarget(this)),
      m_select(select), m_canFinish(!(flags & UsePreSelection))
{
}

YUxEventTarget* WAxSelectorState::OnActivate()
{
    // The filter is completed at most once, however often the step becomes active again. A step
    // without entity filters skips this and leaves the mark unset.
    if (m_hasEntityFilters && !std::exchange(m_isFilterHandedOver, true))
        if (ZOxEditContext* context = GetEditContext())
            context->CompleteFilter(GetFilter());
    YUxEventTarget* target = QVxSelectorState::OnActivate();
    // Sent after the base has activated the step, so listeners find it running; OnTerminate
    // likewise reports after the base has ended it.
    m_select.Interactor()->BroadcastActivation(&m_select);
    return target;
}

void WAxSelectorState::OnTerminate(int64_t reason)
{
    QVxSelectorState::OnTerminate(reason);
    m_select.Interactor()->BroadcastDeactivation(&m_select);
}

YUxTargetStatus WAxSelectorState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                           const SmartPtr<ZOxSelectionSet>& highlight)
{
    // The select's handlers are asked first, and a refusal cancels the candidate before the base
    // sees it.
    return m_select.PassSelect(m_select.GetInputView(), candidate, highlight)
               ? QVxSelectorState::OnSelect(candidate, highlight)
               : yux::kCancel;
}

YUxTargetStatus WAxSelectorState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    // Without an event the user didn't pick, so m_beginsAnew stays as it is. OnPicked comes first,
    // so that the handlers called by PassAccept find the selection already renewed.
    if (event)
        m_select.OnPicked(pick);
    m_select.PassAccept(m_select.GetInputView(), pick, event ? event->selectionMode : 0);
    return {};
}

bool WAxSelectorState::DoAreaSelect()
{
    // If no handler gives an answer, area selection is allowed.
    return m_select.DoAreaSelect(m_select.GetInputView()).value_or(true);
}

void WAxSelectorState::AddAreaSelectFilters(ZOxSelectionFilter& filter)
{
    const bool isHandled = m_select.PassAddAreaSelectFilters(m_select.GetInputView(), filter);
    const ZOxSelectionFilter& own = *m_select.SelectionFilter();
    // A handler that has dealt with the filters replaces only the select's types. The entity
    // filters below are added either way, unless the step goes without them.
    for (size_t i = 0; !isHandled && i < own.GetTypeCount(); ++i)
        filter.Add(own.GetTypeFilterItem(i));
    for (size_t i = 0; m_hasEntityFilters && i < own.GetEntityCount(); ++i)
        filter.Add(own.GetEntityFilterItem(i));
    for (size_t i = 0; m_hasEntityFilters && i < own.GetNotEntityCount(); ++i)
        filter.Add(own.GetNotEntityFilterItem(i));
}

bool WAxSelectorState::IsFinished() const
{
    // A step that uses a preselection would otherwise end before the user could change what was
    // taken over.
    if (!m_canFinish)
        return false;
    // While the interactor is still starting, a select that is already satisfied is passed over,
    // even if the base wants to go on.
    const bool isStarting = !m_select.Interactor()->FullyInitialized();
    return QVxSelectorState::IsFinished() || (isStarting && m_select.Satisfied());
}

bool WAxSelectorState::OnNoSelect(YUxEvent* event)
{
    m_select.PassNoSelect(m_select.GetInputView());
    return QVxSelectorState::OnNoSelect(event);
}

bool WAxSelectorState::IsDoubleClickable(const SmartPtr<ZOxSelectionSet>& pick) const
{
    const ZOxSelectionFilter& filter = m_select.DoubleClickFilter();
    // Only the first picked object is tested, and a filter without types leaves the decision to
    // the base.
    return (pick && !pick->IsEmpty() && filter.GetTypeCount() && filter.Qualify(pick->GetFirst())) ||
           QVxSelectorState::IsDoubleClickable(pick);
}

YUxTargetStatus WAxSelectorState::OnDoubleClick(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    m_select.PassDoubleClick(m_select.GetInputView(), pick);
    return QVxSelectorState::OnDoubleClick(pick, event);
}

void WAxSelectorState::OnClickNowhere(YUxEvent*)
{
    if (m_select.Factory() == WAxSelectFactories::c_strBodies && QVxKeyboardUtil::IsSHIFTKeyDown())
        m_select.Clear(true, m_select.GetInputView());
}

void WAxSelectorState::OnFocusChange(VOxSceneView*, VOxSceneView* next)
{
    m_select.Interactor()->ActiveSceneView(next);
}

ZOxState* WAxHoleCenterPointsSelectorState::OnPreviousState(ZOxState*)
{
    return QVxSelectorState::OnPreviousState(nullptr);
}

void WAxHoleCenterPointsSelectorState::FilterAreaSelection(const SmartPtr<ZOxSelectionSet>& selections)
{
    constexpr uint32_t kCenterPoint = 0x10000; // of a point's flags
    // Fewer than two objects can't share a place.
    if (selections->GetCount() < 2)
        return;
    struct Kept
    {
        PkGePoint3d position;
        SmartPtr<ZOxSelection> selection;
        bool isCenter;
    };
    std::vector<Kept> kept;
    // A copy is needed, since the set is emptied next and filled again in the loop.
    const ZOxSelectionSet::List all = selections->GetSelections();
    selections->RemoveAll();
    for (const SmartPtr<ZOxSelection>& selection : all) {
        const auto picked = DynamicCast<WUxPointSelection>(selection);
        const TQuRef<KYxPoint2> point = picked ? picked->GetPoint() : nullptr;
        // Objects that aren't points go back unfiltered.
        if (!point) {
            selections->Add(selection);
            continue;
        }
        const Kept next{point->GetPosition3d(), selection, point->IsGeomFlagOn(kCenterPoint)};
        const auto same =
            std::ranges::find_if(kept, [&](const Kept& each) { return each.position.isEqualTo(next.position); });
        // Each place has at most one entry in kept, and only a centre can displace a point that
        // isn't one. For a plain A, a plain B and a centre C at one place, A is kept, B is skipped
        // and C takes A's place; a second centre would be skipped.
        if (same != kept.end() && (same->isCenter || !next.isCenter))
            continue;
        if (same != kept.end()) {
            selections->Remove(same->selection);
            kept.erase(same);
        }
        selections->Add(selection);
        kept.push_back(next);
    }
}

void WAxHoleCenterPointsSelectorState::FilterModifierSelections(const SmartPtr<ZOxSelectionSet>& candidates,
                                                                SmartPtr<ZOxSelection>& modifier)
{
    WAxSelectorState::FilterModifierSelections(candidates, modifier);
    // A modifier counts only when it comes first among the candidates; with another object in
    // front of it, the base's choice is dropped.
    if (!candidates->IsEmpty() && !candidates->GetFirst()->IsModifier())
        modifier = nullptr;
}

YUxEventTarget* WAxExtentsSelectState::OnActivate()
{
    // Must be set before the base call, which reads it to decide about completing the filter.
    // AddAreaSelectFilters then leaves the entity filters out too.
    m_hasEntityFilters = false;
    return WAxSelectorState::OnActivate();
}

// What was picked last replaces the rest, or a wrong face could never be exchanged.
YUxTargetStatus WAxExtentsSelectState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    // With A selected and B picked, the set holds two objects and is exchanged for one with B
    // alone. An empty pick, or a set with one object, changes nothing.
    if (pick && !pick->IsEmpty() && GetSelectionSet()->GetCount() > 1) {
        const auto only = MakeCounted<ZOxSelectionSet>();
        only->Add(pick->GetFirst());
        Select().SelectionSet(only, true, nullptr);
    }
    return {};
}

// --- Their target ----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(WAxSelectorTarget, QVxSelectorTarget)
ON_EVENT(YUX_OUTSIDE_SELECTION, OnBrowserSelection)
ON_EVENT(YUX_EXTEND_CONTEXT_MENU, OnExtendContextMenu)
END_MESSAGE_MAP()

YUxTargetStatus WAxSelectorTarget::OnExtendContextMenu(YUxEvent* event)
{
    QVxSelectorState& state = *GetSelectorState();
    if (!state.IsFlagOn(QVxSelectorState::StaticCmd))
        return QVxSelectorTarget::OnExtendContextMenu(event);
    // The flag is off only while the base extends the menu, and is set again afterwards because
    // the step needs it. The early return above makes sure it isn't set on a step that didn't have
    // it.
    state.ClearFlag(QVxSelectorState::StaticCmd);
    const YUxTargetStatus status = QVxSelectorTarget::OnExtendContextMenu(event);
    state.SetFlag(QVxSelectorState::StaticCmd);
    return status;
}

YUxTargetStatus WAxSelectorTarget::OnBrowserSelection(YUxEvent* event)
{
    const auto* state = dynamic_cast<const WAxSelectorState*>(GetSelectorState());
    // Selections from the browser reach the base only after ApplyBrowserSelectionFixes has been
    // called; otherwise a default status is returned and the selection isn't touched.
    return state && state->Select().IsSelectOneBrowserFixOn() ? QVxSelectorTarget::OnBrowserSelection(event)
                                                              : YUxTargetStatus();
}
