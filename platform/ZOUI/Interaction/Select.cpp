/*
 * Keeps the picked objects of one input and tells its views what came and went. Each change made
 * through the input runs muted, is then compared with the contents from before, and reaches the
 * views as a single event. While the interactor runs, the set is also entered with the scene
 * document's manager under the input's name, and m_isHighlighted remembers that it has to be taken
 * out again. The Pass methods carry questions and news from the step to the views and don't change
 * the set themselves.
 */
#include "ZOUI/Interaction/Select.h"

#include "KU/SelectionSetMgr.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Interaction/InputFactory.h"
#include "ZOUI/Interaction/Interactor.h"

#include <algorithm>
#include <iterator>

void WAxSelectView::SetColor(ESelectColor color)
{
    static const JOxColor colors[] = {{0.1f, 0.45f, 0.9f, 1}, {0.1f, 0.7f, 0.25f, 1}, {0.9f, 0.55f, 0.1f, 1}};
    m_color = color;
    // Only 0 to 2 index the table. NoColor, which is −1, is remembered but leaves the set's color
    // as it is.
    if (color >= 0 && size_t(color) < std::size(colors))
        m_select.GetSelectionSet()->SetColor(colors[color]);
}

WAxSelect::WAxSelect(WAxInteractor* interactor, std::wstring name, std::wstring prompt, WAxToken token,
                     std::wstring factory, std::wstring description)
    : WAxInput(interactor, std::move(name), std::move(token), SelectInput), m_prompt(std::move(prompt)),
      m_description(std::move(description)), m_factory(std::move(factory)),
      m_selections(MakeCounted<ZOxSelectionSet>()), m_view(std::make_unique<WAxSelectView>(*this))
{
}

WAxSelect::~WAxSelect()
{
    // Covers an input that is destroyed while still highlighted; after OnInteractorTerminate the
    // flag is false and nothing is left to remove.
    if (ZOxSelectionSetMgr* manager = m_isHighlighted ? GetSelectionSetMgr() : nullptr)
        manager->Remove(InternalName(), m_selections);
}

WAxInputTypeFactory* WAxSelect::SelectTypeFactory()
{
    // Made on the first call and the same from then on, so factories entered through one call are
    // found by later ones.
    static WAxInputTypeFactory factory(L"Select");
    return &factory;
}

WAxSelect* WAxSelect::MakeFromSelectFactory(const std::wstring& key, WAxInteractor* interactor,
                                            const std::wstring& name)
{
    // The cast also gives null when the key's factory makes an input that isn't a select.
    return dynamic_cast<WAxSelect*>(SelectTypeFactory()->Make(key, interactor, name));
}

std::wstring WAxSelect::Type() const
{
    return SelectTypeFactory()->Type();
}

WAxToken WAxSelect::Value() const
{
    // The count as text and as a number: three selections give "3" and 3.
    return {std::to_wstring(SelectedCount()), uint32_t(SelectedCount())};
}

// --- The selections --------------------------------------------------------------------------------------------------

template <class Change> void WAxSelect::ChangeSet(bool notify, WAxInputView* view, Change change)
{
    // A copy, because the change works on the set itself.
    const ZOxSelectionSet::List before = m_selections->GetSelections();
    {
        // Mutes Notify in case the change leads back to it. The block has to end before the Notify
        // below, which would otherwise return at once.
        const QuietChange quiet(*this);
        change();
    }
    if (!notify)
        return;
    // The end of QuietChange has set m_known to the new contents, which suits a silent change: no
    // later Notify reports it. To report this one, the old contents are put back. From {A, B} to
    // {B, C}, Notify then finds C added and A removed. Inside an outer QuietChange nothing is
    // told, and its end brings m_known up to date.
    m_known = before;
    Notify(view);
}

void WAxSelect::Clear(bool notify, WAxInputView* view)
{
    ChangeSet(notify, view, [&] { m_selections->RemoveAll(); });
}

void WAxSelect::SelectionSet(const SmartPtr<ZOxSelectionSet>& selections, bool notify, WAxInputView* view)
{
    // Takes over the contents and keeps the set object, so the entry with the manager stays right.
    // SetSelectionSet exchanges the object.
    ChangeSet(notify, view, [&] { m_selections->SetSelections(selections); });
}

void WAxSelect::Add(const SmartPtr<ZOxSelection>& selection, WAxInputView* view)
{
    ChangeSet(true, view, [&] { m_selections->Add(selection); });
}

void WAxSelect::Remove(const SmartPtr<ZOxSelection>& selection, WAxInputView* view)
{
    ChangeSet(true, view, [&] { m_selections->Remove(selection); });
}

void WAxSelect::Union(const SmartPtr<ZOxSelectionSet>& selections, WAxInputView* view)
{
    ChangeSet(true, view, [&] { m_selections->Union(selections); });
}

void WAxSelect::SetSelections(const SmartPtr<ZOxSelectionSet>& selections, WAxInputView* view)
{
    ChangeSet(true, view, [&] { m_selections->SetSelections(selections); });
}

void WAxSelect::Subtract(const SmartPtr<ZOxSelectionSet>& selections, WAxInputView* view)
{
    ChangeSet(true, view, [&] { m_selections->Subtract(selections); });
}

void WAxSelect::Notify(WAxInputView* view)
{
    if (m_quietChanges)
        return;
    // m_known is brought up to date before any view is told, so a view that changes the selections
    // in response is compared with the current contents and nothing is reported twice.
    const ZOxSelectionSet::List before = std::exchange(m_known, m_selections->GetSelections());
    // What the first list has and the second lacks. Order plays no part, so a mere reordering
    // gives two empty lists and no event. Each element is searched for in turn, which costs the
    // product of both lengths.
    const auto onlyIn = [](const ZOxSelectionSet::List& list, const ZOxSelectionSet::List& other) {
        ZOxSelectionSet::List rest;
        std::ranges::copy_if(list, std::back_inserter(rest),
                             [&](const auto& each) { return std::ranges::find(other, each) == other.end(); });
        return rest;
    };
    WAxSelectChangedEventArgs args(this, onlyIn(m_known, before), onlyIn(before, m_known));
    if (!args.Added().empty() || !args.Removed().empty())
        UpdateAllViews(view, WAxInputView::AllViews, args);
}

void WAxSelect::SetSelectionSet(SmartPtr<ZOxSelectionSet> selections)
{
    // The manager has to let go of the old set while m_selections still holds it, and to get the
    // new one before it is moved from below.
    if (ZOxSelectionSetMgr* manager = m_isHighlighted ? GetSelectionSetMgr() : nullptr) {
        manager->Remove(InternalName(), m_selections);
        manager->Add(InternalName(), selections);
    }
    m_selections = std::move(selections);
    // The color lies in the set object, so the new one needs it again.
    m_view->SetColor(m_view->Color());
    // The exchange itself isn't reported; later changes are measured from the new set's contents.
    // The set must not be null.
    m_known = m_selections->GetSelections();
}

ZOxSelectionSetMgr* WAxSelect::GetSelectionSetMgr() const
{
    // Null without an interactor or without a document that it edits; callers then do without
    // highlighting.
    const ZOxSceneDoc* document = Interactor() ? Interactor()->EditingSceneDoc() : nullptr;
    return document ? document->GetSelectionSetMgr() : nullptr;
}

void WAxSelect::OnInteractorActivate()
{
    ZOxSelectionSetMgr* manager = GetSelectionSetMgr();
    // A second activation doesn't add the set again. Without a manager the flag stays false, so
    // nothing is removed later.
    if (!manager || m_isHighlighted)
        return;
    manager->Add(InternalName(), m_selections);
    m_isHighlighted = true;
}

void WAxSelect::OnInteractorTerminate()
{
    if (ZOxSelectionSetMgr* manager = m_isHighlighted ? GetSelectionSetMgr() : nullptr)
        manager->Remove(InternalName(), m_selections);
    // Cleared even when the manager can't be reached any more, so that the next activation adds
    // the set again.
    m_isHighlighted = false;
}

// --- From the step ---------------------------------------------------------------------------------------------------

bool WAxSelect::PassSelect(WAxInputView* view, const SmartPtr<ZOxSelection>& candidate,
                           const SmartPtr<ZOxSelectionSet>& highlight)
{
    // The views answer through this object, so it is named and read after all of them were told.
    WAxSelectPickEventArgs args(WAxEventArgs::PreHighlight, this, candidate, highlight);
    UpdateAllViews(view, WAxInputView::AllViews, args);
    return !args.Rejected();
}

void WAxSelect::PassAccept(WAxInputView* view, const SmartPtr<ZOxSelectionSet>& pick, int)
{
    UpdateAllViews(view, WAxInputView::AllViews, WAxSelectPickEventArgs(WAxEventArgs::Accepted, this, nullptr, pick));
}

void WAxSelect::PassNoSelect(WAxInputView* view)
{
    UpdateAllViews(view, WAxInputView::AllViews, WAxEventArgs(WAxEventArgs::NothingPicked, this, false));
}

void WAxSelect::PassDoubleClick(WAxInputView* view, const SmartPtr<ZOxSelectionSet>& pick)
{
    UpdateAllViews(view, WAxInputView::AllViews,
                   WAxSelectPickEventArgs(WAxEventArgs::DoubleClicked, this, nullptr, pick));
}

bool WAxSelect::PassAddAreaSelectFilters(WAxInputView* view, ZOxSelectionFilter& filter)
{
    // Holds the step's own filter by reference: what a view adds is in it at once, and a single
    // addition makes the answer true.
    WAxSelectAddAreaSelectFilterEventArgs args(this, filter);
    UpdateAllViews(view, WAxInputView::AllViews, args);
    return args.HasAdded();
}
