// The toolbar of an interactor: its items show the inputs, and change them.
#include "MFC/String.h"
#include "VO/SceneView.h"
#include "Windows/Controls/ListBox.h"
#include "ZOUI/Dialogs/ColorDialog.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Interaction/ColorEditor.h"
#include "ZOUI/Interaction/Editor.h"
#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Interaction/RvecControllerMgr.h"
#include "ZOUI/Interaction/RvecDataSource.h"
#include "ZOUI/Interaction/UIPanel.h"
#include "ZOUI/Interaction/UIxUtil.h"
#include "ZOUI/Util.h"

#include <algorithm>

namespace {
using Info = ZOxMiniToolbar::EInfoType;

// Handed to the toolbar in place of a point when no modifier can give one. It is returned as it
// is, without the matrix that real points go through.
constexpr PkGePoint3d kNoPosition{-1, -1, -1};

// Resolves WAxSynchAuto. It never yields WAxSynchChoiceEntry, since an input can't tell which of
// its values a button stands for: such items have to be bound with that type and a number.
EWAxInputControlSynchType GetTypeOf(const WAxInput& input)
{
    switch (input.InputType()) {
    case WAxInput::SelectInput:
        return WAxSynchSelect;
    case WAxInput::ModifierInput:
        return WAxSynchValue;
    case WAxInput::OptionInput:
        return dynamic_cast<const WAxSwitch*>(&input) ? WAxSynchSwitch : WAxSynchChoice;
    default:
        return WAxSynchText;
    }
}

// Of the value for which the entry stands. Entries of a layout may have names of their own.
int GetIndexOf(const std::wstring& entry, const WAxChoice& choice, const ZOxMiniToolbar::Item* list)
{
    // A match by name in the layout counts by its position, so the layout must list its entries in
    // the order of the choice's values: the second entry gives 1 whatever it is called. Only when
    // no name matches is the text looked up among the values themselves.
    if (list)
        if (const auto found = std::ranges::find(list->entries, entry, &ZOxMiniToolbar::Item::name);
            found != list->entries.end())
            return int(found - list->entries.begin());
    const auto value = std::ranges::find(choice.Values(), entry);
    return value == choice.Values().end() ? WAxChoice::kNone : int(value - choice.Values().begin());
}

// Beside the value that the user enters, or else the first modifier that he can see.
PkGePoint3d GetToolbarPlace(const WAxInteractor& interactor)
{
    // The quasi-active modifier wins even if it is disabled. The loop only fills the gap, and its
    // test of modifier keeps the first match from being replaced by later ones.
    const WAxModifier* modifier = interactor.QuasiActiveModifier();
    for (const WAxInput* input : interactor.Inputs())
        if (const auto* each = dynamic_cast<const WAxModifier*>(input); !modifier && each && !each->Disabled())
            modifier = each;
    if (!modifier)
        return kNoPosition;
    // The view is needed only for the place of a dimension. Without an active dimension, or
    // without an active view, the position of the modifier as a whole is used.
    const uint32_t dimension = modifier->ActiveDimension();
    ZOxView* view = dimension != WAxModifier::kNoDimension ? ZOxUtil::GetActiveView() : nullptr;
    // In the scene that the user sees, which is that of an assembly when the part is edited there.
    return interactor.ServerToEditingMatrix() *
           (view ? modifier->DimensionPosition(view, dimension) : modifier->Position());
}
} // namespace

// --- Showing ---------------------------------------------------------------------------------------------------------

void WAxInteractor::UpdateMiniToolBar()
{
    // Before the interactor runs this does nothing. Items may be bound earlier all the same: they
    // wait in m_toolbarItems and are connected further down.
    const QOxUIxUtil* util = QOxUIxUtil::Get();
    if (m_toolbarName.empty() || !util || !m_isRunning)
        return;
    if (!m_toolbar)
        m_toolbar = util->CreateMiniToolbar(this, GetToolbarPlace(*this));
    if (!m_toolbar)
        return;
    // The callback dereferences what FindToolbarItem returns, so a name may be registered only
    // while it is in m_toolbarItems. SynchronizeValue keeps to that by taking its names from
    // there.
    if (!m_values)
        m_values = std::make_unique<ZOxRvecControllerMgr>([this](const std::wstring& name) {
            return QOxUIxUtil::Get()->CreateSynchronizedEdits(*MakeDataSource(*FindToolbarItem(name)), *m_values,
                                                              *m_toolbar, name);
        });
    util->ShowMiniToolbar(*m_toolbar, GetToolbarPlace(*this));
    // Items bound before the toolbar existed got no field then, because SynchronizeValue gives up
    // without m_values. They get it now, after the layout is shown.
    for (const ToolbarItem& item : m_toolbarItems)
        SynchronizeValue(item);
    // Comes before the refresh, so that whatever an override changes in the inputs or items is
    // shown at once.
    OnChangeMiniToolbar();
    RefreshMiniToolbar();
}

std::unique_ptr<ZOxRvecDataSource> WAxInteractor::MakeDataSource(const ToolbarItem& item)
{
    if (auto* modifier = dynamic_cast<WAxModifier*>(item.input))
        return std::make_unique<WAxRvecModifierDataSource>(modifier, item.number != 0xFFFFFFFF ? item.number : 0);
    return std::make_unique<WAxEditEditorDataSource>(dynamic_cast<WAxEditor*>(item.input));
}

void WAxInteractor::SynchronizeValue(const ToolbarItem& item)
{
    // Only values and texts have a field to connect. A color is left out though it counts as text:
    // its item shows plain text and opens a dialog.
    const bool isValue = item.type == WAxSynchValue || item.type == WAxSynchText;
    if (!isValue || dynamic_cast<const WAxColorEditor*>(item.input) || !m_values || !m_toolbar->FindItem(item.name))
        return;
    ZOxSynchronizedRvecs* value = m_values->RegisterRvec(item.name);
    if (!value)
        return;
    value->SetDataSource(MakeDataSource(item).get());
    if (item.type == WAxSynchText && m_panel)
        value->SetDialogWnd(m_panel->FindBindingControl(item.input));
}

void WAxInteractor::RefreshMiniToolbar()
{
    // Done before the test for a toolbar, because a panel has to follow the inputs even when there
    // is no toolbar.
    if (m_panel && m_panel->m_hWnd)
        m_panel->UpdateOKApply();
    if (!m_toolbar)
        return;
    for (const ToolbarItem& item : m_toolbarItems)
        ShowInItem(item);
    const uint64_t canEnd = IsOKEnabled();
    m_toolbar->SetItemInfo(ZOxMiniToolbar::OkButtonId, Info::Enabled, canEnd);
    m_toolbar->SetItemInfo(ZOxMiniToolbar::ApplyButtonId, Info::Enabled, canEnd && m_allowsApply);
}

void WAxInteractor::ShowInItem(const ToolbarItem& item)
{
    // An item that the current layout lacks stays bound and is merely not shown.
    if (!m_toolbar || !m_toolbar->FindItem(item.name))
        return;
    const auto set = [&](Info info, const auto& value) { m_toolbar->SetItemInfo(item.name, info, value); };
    set(Info::Enabled, uint64_t(!item.input->Disabled() && !item.input->Locked()));
    // The static casts below trust the item's type. Whoever passes a type explicitly must pass one
    // that fits the class of the input.
    switch (item.type) {
    case WAxSynchSelect:
        set(Info::Pressed, uint64_t(item.input == m_active));
        break;
    case WAxSynchSwitch:
        set(Info::Checked, uint64_t(static_cast<WAxSwitch*>(item.input)->Get()));
        break;
    case WAxSynchChoiceEntry:
        set(Info::Pressed, uint64_t(static_cast<WAxChoice*>(item.input)->Get() == int(item.number)));
        break;
    case WAxSynchChoice: {
        const auto* choice = static_cast<WAxChoice*>(item.input);
        const auto& entries = m_toolbar->FindItem(item.name)->entries;
        // The list is rebuilt only when its texts differ from the values. With texts A, B and
        // values A, B, C all entries are replaced; with equal texts the layout's entries stay,
        // along with names of their own, which GetIndexOf then matches by position.
        if (!std::ranges::equal(entries, choice->Values(), {}, [](const auto& entry) { return entry.GetText(); })) {
            m_toolbar->RemoveAllChildItems(item.name);
            for (const std::wstring& value : choice->Values()) {
                m_toolbar->AddChildItem(item.name, value);
                m_toolbar->SetItemInfo(item.name + L"::" + value, Info::Text, std::wstring_view(value));
            }
            m_toolbar->UpdateDropList(item.name);
        }
        set(Info::CurrentEntry, uint64_t(choice->Get()));
        break;
    }
    default:
        // A color is written as text. Any other value is passed on to its field as if the input
        // had just sent an event, and the field then shows it.
        if (const auto* color = dynamic_cast<const WAxColorEditor*>(item.input))
            set(Info::ValueText, std::wstring_view(color->Get()));
        else if (ZOxSynchronizedRvecs* value = m_values ? m_values->GetRvecByControlId(item.name) : nullptr)
            value->OnInputEvent(WAxDialogRequestEventArgs(item.input));
        break;
    }
}

void WAxInteractor::UpdateMTBPosition()
{
    if (IsDisplayingMiniToolbar() && !m_hudPosition)
        QOxUIxUtil::Get()->ShowMiniToolbar(*m_toolbar, GetToolbarPlace(*this));
}

void WAxInteractor::OnMTBPositionChanged(int x, int y)
{
    CPoint point(x, y);
    // Kept relative to the view: with the view's corner at 100, 50 on the screen, a toolbar moved
    // to 130, 70 is stored as 30, 20. Once stored, UpdateMTBPosition leaves the toolbar alone.
    // Without a view nothing is stored.
    if (const ZOxView* view = ZOxUtil::GetActiveView()) {
        view->ScreenToClient(&point);
        m_hudPosition = PkGePoint3d(point.x, point.y, 0);
    }
}

void WAxInteractor::SetFocusToHUD(bool focus)
{
    if (focus && IsDisplayingMiniToolbar())
        QOxUIxUtil::Get()->SetFocusOnValueEdit(*m_toolbar);
}

// --- Items and inputs ------------------------------------------------------------------------------------------------

void WAxInteractor::SynchronizeInputToMTBItem(const std::wstring& name, WAxInput* input, uint32_t number,
                                              EWAxInputControlSynchType type)
{
    if (!input)
        return;
    // A name has one binding at most, regardless of case; binding it again replaces the old one.
    std::erase_if(m_toolbarItems, [&](const ToolbarItem& item) { return CString(item.name).CompareNoCase(name) == 0; });
    m_toolbarItems.push_back({name, input, number, type == WAxSynchAuto ? GetTypeOf(*input) : type});
    // The field has to be registered before ShowInItem, which looks it up to show the value.
    SynchronizeValue(m_toolbarItems.back());
    ShowInItem(m_toolbarItems.back());
}

// The pointer goes into the vector, so it holds only until an item is bound or removed.
const WAxInteractor::ToolbarItem* WAxInteractor::FindToolbarItem(const std::wstring& name) const
{
    const auto found = std::ranges::find_if(
        m_toolbarItems, [&](const ToolbarItem& item) { return CString(item.name).CompareNoCase(name) == 0; });
    return found == m_toolbarItems.end() ? nullptr : &*found;
}

WAxInput* WAxInteractor::LookupInputByMTBName(const std::wstring& name, int* index) const
{
    const ToolbarItem* item = FindToolbarItem(name);
    // An item without a number also gives -1, as 0xFFFFFFFF becomes -1 in an int. Only the
    // returned input tells whether the item exists.
    if (index)
        *index = item ? int(item->number) : -1;
    return item ? item->input : nullptr;
}

std::wstring WAxInteractor::LookupMTBxItemByInput(const WAxInput* input, uint32_t number) const
{
    // An item without a number stands for the first value.
    const auto found = std::ranges::find_if(m_toolbarItems, [&](const ToolbarItem& item) {
        // For an item bound without a number, asking for 0 or for no number finds it, and asking
        // for 2 doesn't. Asking without a number finds the input's first item, whatever its
        // number.
        return item.input == input &&
               (item.number == number || number == 0xFFFFFFFF || (number == 0 && item.number == 0xFFFFFFFF));
    });
    return found == m_toolbarItems.end() ? std::wstring() : found->name;
}

void WAxInteractor::NotifyChangeFromMTB(ZOxMiniToolbarNotifier::EEventType type, const std::wstring&,
                                        const std::wstring& name, const ZOxMiniToolbarNotifier::EventArgs* args)
{
    using Event = ZOxMiniToolbarNotifier;
    const ToolbarItem* found = FindToolbarItem(name);
    // Entries of a list are mostly not bound themselves; their event is then handled by the list
    // that contains them.
    if (!found && args)
        found = FindToolbarItem(args->parent);
    if (!found || !m_isRunning)
        return;
    const ToolbarItem item = *found; // what follows may end the command

    switch (item.type) {
    case WAxSynchSelect:
        if (type == Event::Clicked)
            Activate(item.input);
        break;
    case WAxSynchSwitch:
        // A check box has already changed, so its new state is read from the toolbar. A plain
        // button has no such state, and each click flips the input.
        if (uint64_t isOn = 0; type == Event::Changed && m_toolbar->GetItemInfo(item.name, Info::Checked, isOn))
            static_cast<WAxSwitch*>(item.input)->Set(isOn);
        else if (type == Event::Clicked && m_toolbar->FindItem(item.name)->type == ZOxMiniToolbar::Button)
            static_cast<WAxSwitch*>(item.input)->Set(!static_cast<WAxSwitch*>(item.input)->Get());
        break;
    case WAxSynchChoiceEntry:
        if (type == Event::Clicked)
            static_cast<WAxChoice*>(item.input)->Set(int(item.number));
        break;
    case WAxSynchChoice: {
        auto* choice = static_cast<WAxChoice*>(item.input);
        // Without a parent the event comes from the list itself and its text names the entry;
        // otherwise the entry sent it and is named by item.
        const std::wstring& entry = !args ? name : args->parent.empty() ? args->text : args->item;
        const int index = GetIndexOf(entry, *choice, m_toolbar ? m_toolbar->FindItem(item.name) : nullptr);
        // An unknown entry leaves the choice as it was instead of clearing it.
        if (index == WAxChoice::kNone)
            break;
        // Arrow keys choose without opening the list. Esc in the open list goes back to what was chosen.
        const HWND list = m_toolbar ? m_toolbar->GetItemWindow(item.name) : nullptr;
        // Without a window the list doesn't count as closed, so a highlight then only hovers.
        const bool isClosed = list && !SendMessage(list, CB_GETDROPPEDSTATE, 0, 0);
        if (type == Event::Clicked || (type == Event::HighlightStart && isClosed))
            choice->Set(index);
        else if (type == Event::HighlightStart || type == Event::HighlightEnd)
            choice->Hover(index, type == Event::HighlightStart, nullptr);
        break;
    }
    default:
        if (auto* color = dynamic_cast<WAxColorEditor*>(item.input)) {
            ZOxColorDialog dialog(color->ValueAsInt());
            // The dialog opens on a click only, and cancelling it keeps the old color.
            if (type == Event::Clicked && dialog.DoModal() == IDOK)
                color->SetValue(dialog.GetColor(), WAxInputView::AllViews);
        } else if (ZOxSynchronizedRvecs* value = args && m_values ? m_values->GetRvecByControlId(item.name) : nullptr)
            value->ProcessMTBEvent(type, *args);
        break;
    }
}
