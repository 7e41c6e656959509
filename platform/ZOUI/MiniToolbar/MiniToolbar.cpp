/*
 * Keeps the items that a toolbar shows, lets the program change them by name, and makes and ends
 * the window that presents them. The items sit in a Layout, which several toolbars can share. A
 * change goes into the Layout first; then the window, if there is one, is told to build itself
 * anew or to update one item. Changes to an item's entries don't tell the window: UpdateDropList
 * does that afterwards. The dump and the description read the Layout, not the controls.
 */
#include "ZOUI/MiniToolbar/MiniToolbar.h"

#include "JAxShared/XmlElement.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MiniToolbar/MiniToolbarLayouts.h"
#include "ZOUI/MiniToolbar/MiniToolbarWindow.h"

#include <algorithm>

using Item = ZOxMiniToolbar::Item;

// Held through shared pointers: toolbars that show the same made layout work on the same items,
// and the items live until the last of them lets go.
struct ZOxMiniToolbar::Layout
{
    std::wstring name;
    std::vector<Item> items;
};

namespace {

// A toolbar is in here exactly as long as it has an m_window. The static functions rely on that
// and use the window without a test for null.
std::vector<ZOxMiniToolbar*> s_shownOnes; // in the order in which they were shown

// Searches depth first: an item, then its entries, then the next item, so a plain name can hit an
// entry of an early item before a later item. "A::B" finds A in this way and then looks for B only
// below A. The result points into a vector, so it holds only until that vector changes. Const
// items give a const pointer.
template <class Items> auto FindIn(Items& items, std::wstring_view name) -> decltype(&items[0])
{
    if (const size_t colons = name.find(L"::"); colons != name.npos) {
        auto* item = FindIn(items, name.substr(0, colons));
        return item ? FindIn(item->entries, name.substr(colons + 2)) : nullptr;
    }
    for (auto& item : items) {
        if (item.name == name)
            return &item;
        if (auto* entry = FindIn(item.entries, name))
            return entry;
    }
    return nullptr;
}

} // namespace

// The result of the change is ignored: a name that nobody knows leaves the toolbar with the empty
// layout made here, so m_layout is never null.
ZOxMiniToolbar::ZOxMiniToolbar(std::wstring_view layout) : m_layout(std::make_shared<Layout>())
{
    if (!layout.empty())
        ChangeMiniToolbar(layout, true);
}

// Hiding takes the toolbar out of s_shownOnes, which would otherwise keep a dangling pointer, and
// ends the window while the notifier and the layout still exist.
ZOxMiniToolbar::~ZOxMiniToolbar()
{
    HideMiniToolbar();
}

// The toolbar owns the notifier, and the former one is deleted here, so pointers got from
// GetNotifier before this call are no longer valid.
void ZOxMiniToolbar::SetNotifier(std::unique_ptr<ZOxMiniToolbarNotifier> notifier)
{
    m_notifier = std::move(notifier);
}

// --- Layouts -------------------------------------------------------------------------------------------------------

auto ZOxMiniToolbar::MadeLayouts() -> std::map<std::wstring, std::shared_ptr<Layout>, std::less<>>&
{
    // Made at the first call, so it is ready even for code that runs before main. std::less<> lets
    // ChangeMiniToolbar search with a string_view without making a string.
    static std::map<std::wstring, std::shared_ptr<Layout>, std::less<>> layouts;
    return layouts;
}

bool ZOxMiniToolbar::AddMiniToolbar(std::wstring_view layout)
{
    const std::wstring name(layout);
    return MadeLayouts().try_emplace(name, std::make_shared<Layout>(name)).second;
}

bool ZOxMiniToolbar::RemoveMiniToolbar(std::wstring_view layout)
{
    return MadeLayouts().erase(std::wstring(layout)) != 0; // a toolbar that shows it keeps it
}

// A defined layout is copied, so changes to its items stay with this toolbar, while a made one is
// shared with whoever else shows it. A name that isn't among the definitions is still sought among
// the made ones. An empty name that is in neither place gives a new empty layout.
bool ZOxMiniToolbar::ChangeMiniToolbar(std::wstring_view layout, bool fromDefinitions)
{
    auto defined = fromDefinitions ? FindMiniToolbarLayout(layout) : std::nullopt;
    if (defined)
        m_layout = std::make_shared<Layout>(std::wstring(layout), *std::move(defined));
    else if (const auto made = MadeLayouts().find(layout); made != MadeLayouts().end())
        m_layout = made->second;
    else if (layout.empty())
        m_layout = std::make_shared<Layout>();
    else
        return false;
    if (m_window)
        m_window->Build();
    return true;
}

const std::wstring& ZOxMiniToolbar::ToolbarId() const
{
    return m_layout->name;
}

// --- Items ---------------------------------------------------------------------------------------------------------

std::wstring Item::GetText(EInfoType info) const
{
    const auto found = texts.find(info);
    return found == texts.end() ? std::wstring() : found->second;
}

uint64_t Item::GetNumber(EInfoType info) const
{
    const auto found = numbers.find(info);
    // A stored number wins, even 0; only a missing one falls back to the usual value. So Visible
    // gives 1 and Checked gives 0 when neither was set, and Enabled gives 0 once 0 was stored.
    return found == numbers.end() ? info == Enabled || info == Visible || info == HasMenu : found->second;
}

const std::vector<Item>& ZOxMiniToolbar::GetItems() const
{
    return m_layout->items;
}

Item* ZOxMiniToolbar::Find(std::wstring_view name)
{
    return FindIn(m_layout->items, name);
}

const Item* ZOxMiniToolbar::FindItem(std::wstring_view name) const
{
    return FindIn(std::as_const(m_layout->items), name);
}

// Find looks into entries too, so the name of an existing entry is refused as well. Separators and
// line breaks may repeat, as nobody has to find them.
bool ZOxMiniToolbar::AddItem(std::wstring_view name, MTBItemType type, std::wstring_view text)
{
    const bool isNamed = type != Separator && type != NewLine;
    if (isNamed && Find(name))
        return false;
    Item item{std::wstring(name), type};
    if (!text.empty())
        item.texts[Text] = text;
    m_layout->items.push_back(std::move(item));
    if (m_window)
        m_window->Build();
    return true;
}

bool ZOxMiniToolbar::AddChildItem(std::wstring_view parent, std::wstring_view name, bool isSeparator, int position)
{
    Item* item = Find(parent);
    // Only what is below this parent counts as a duplicate; another item may have an entry of the
    // same name, which "Item::Entry" then tells apart.
    if (!item || (!isSeparator && FindIn(item->entries, name)))
        return false;
    std::vector<Item>& entries = item->entries;
    // With three entries, position 1 inserts before the second one, while -1 and 9 both append.
    const size_t index = position < 0 ? entries.size() : std::min<size_t>(position, entries.size());
    entries.insert(entries.begin() + ptrdiff_t(index), {std::wstring(name), isSeparator ? Separator : Button});
    return true;
}

// The index counts separators too: among an entry, a separator and another entry, the last one has
// index 2.
bool ZOxMiniToolbar::RemoveChildItem(std::wstring_view parent, int index)
{
    Item* item = Find(parent);
    if (!item || index < 0 || size_t(index) >= item->entries.size())
        return false;
    item->entries.erase(item->entries.begin() + index);
    return true;
}

bool ZOxMiniToolbar::RemoveAllChildItems(std::wstring_view parent)
{
    Item* item = Find(parent);
    if (item)
        item->entries.clear();
    // True also when the item had no entries; false only means that there is no such item.
    return item;
}

void ZOxMiniToolbar::UpdateDropList(std::wstring_view name)
{
    if (m_window)
        m_window->Update(name, CurrentEntry);
}

bool ZOxMiniToolbar::SetItemInfo(std::wstring_view name, EInfoType info, std::wstring_view text)
{
    Item* item = Find(name);
    if (!item)
        return false;
    // Stored before the window is told, because Update gets just the name and the kind of
    // information, not the new value.
    item->texts[info] = text;
    if (m_window)
        m_window->Update(name, info);
    return true;
}

bool ZOxMiniToolbar::SetItemInfo(std::wstring_view name, EInfoType info, uint64_t number)
{
    Item* item = Find(name);
    if (!item)
        return false;
    item->numbers[info] = number;
    // The start of a selection is only stored; it is the end that tells the window. Set
    // SelectionStart first and SelectionEnd after it, or the window is told while the old start
    // still stands.
    if (m_window && info != SelectionStart)
        m_window->Update(name, info);
    return true;
}

// --- The window ----------------------------------------------------------------------------------------------------

bool ZOxMiniToolbar::ShowMiniToolbar(CPoint screen, ZOxView* view, bool staysInView, bool takesFocus)
{
    // A toolbar that already has a window keeps it and its place in s_shownOnes; it is just shown
    // again with the new arguments.
    if (!m_window) {
        m_window = std::make_unique<MiniToolbarWindow>(*this);
        s_shownOnes.push_back(this);
    }
    return m_window->Show(screen, view, staysInView, takesFocus);
}

void ZOxMiniToolbar::HideMiniToolbar()
{
    // Taken off the list first, so that whatever runs while the window is being destroyed can't
    // reach this toolbar through the list. Hiding a toolbar without a window does nothing.
    std::erase(s_shownOnes, this);
    m_window.reset();
}

CRect ZOxMiniToolbar::GetWindowRect() const
{
    CRect rect;
    if (m_window)
        m_window->GetWindowRect(&rect);
    return rect;
}

HWND ZOxMiniToolbar::GetItemWindow(std::wstring_view name) const
{
    return m_window ? m_window->FindControl(name) : nullptr;
}

bool ZOxMiniToolbar::FocusNext(bool forward)
{
    return m_window && m_window->FocusNext(forward);
}

void ZOxMiniToolbar::ShowOnlyOf(const ZOxSceneDoc& document)
{
    // Runs over a copy, as showing or hiding one window may change the list. Until a pointer is
    // found in the list again it is only compared, never followed, since its toolbar may be gone.
    // Toolbars without a view stay as they are.
    for (const ZOxMiniToolbar* toolbar : std::vector(s_shownOnes))
        if (std::ranges::find(s_shownOnes, toolbar) != s_shownOnes.end()) // another one's end may have been its own
            if (const ZOxView* view = toolbar->m_window->GetView())
                toolbar->m_window->ShowWithDocument(view->GetDocument() == &document);
}

// --- For those who look at what the user sees ----------------------------------------------------------------------

std::vector<ZOxMiniToolbar*> ZOxMiniToolbar::GetVisibleToolbars()
{
    std::vector<ZOxMiniToolbar*> visible = s_shownOnes;
    // Having a window isn't enough: one that ShowOnlyOf has put away is still in the list. The
    // order stays, so the last one is the newest.
    std::erase_if(visible, [](const ZOxMiniToolbar* toolbar) { return !toolbar->m_window->IsWindowVisible(); });
    return visible;
}

static const wchar_t* KindOf(const Item& item)
{
    switch (item.type) {
    case ZOxMiniToolbar::CheckBox:
        return L"checkbox";
    case ZOxMiniToolbar::Label:
        return L"label";
    case ZOxMiniToolbar::DropDown:
        return L"dropdown";
    case ZOxMiniToolbar::Slider:
        return L"slider";
    case ZOxMiniToolbar::ValueEdit:
        return L"value";
    case ZOxMiniToolbar::DropList:
        return L"list";
    case ZOxMiniToolbar::Color:
        return L"color";
    // Separators and line breaks would end up here as well; the callers deal with them before they
    // ask.
    default:
        return L"button";
    }
}

static KUxXmlElement MakeXml(const Item& item, const wchar_t* kind)
{
    KUxXmlElement element(kind);
    element[L"Name"] = item.name;
    const auto addText = [&](const wchar_t* name, ZOxMiniToolbar::EInfoType info) {
        if (const std::wstring text = item.GetText(info); !text.empty())
            element[name] = text;
    };
    addText(L"Text", ZOxMiniToolbar::Text);
    addText(L"Icon", ZOxMiniToolbar::Icon);
    addText(L"Tooltip", ZOxMiniToolbar::Tooltip);
    addText(L"Value", ZOxMiniToolbar::ValueText);
    const auto addFlag = [&](const wchar_t* name, ZOxMiniToolbar::EInfoType info, bool usual) {
        // Only what differs from the usual state is written: an enabled item gets no attribute, a
        // disabled one gets Enabled="0".
        if (const bool isOn = item.GetNumber(info) != 0; isOn != usual)
            element[name] = isOn ? L"1" : L"0";
    };
    addFlag(L"Visible", ZOxMiniToolbar::Visible, true);
    addFlag(L"Enabled", ZOxMiniToolbar::Enabled, true);
    addFlag(L"Checked", ZOxMiniToolbar::Checked, false);
    addFlag(L"Invalid", ZOxMiniToolbar::Invalid, false);
    if (item.type == ZOxMiniToolbar::DropList || item.GetNumber(ZOxMiniToolbar::IsChoice))
        element[L"CurrentEntry"] = std::to_wstring(item.GetNumber(ZOxMiniToolbar::CurrentEntry));
    // Entries can have entries of their own, so this calls itself; apart from separators they are
    // all called "entry", whatever their type.
    for (const Item& entry : item.entries)
        element.push_back(MakeXml(entry, entry.type == ZOxMiniToolbar::Separator ? L"separator" : L"entry"));
    return element;
}

bool ZOxMiniToolbar::DumpMTBToFile(const std::wstring& path)
{
    const std::vector<ZOxMiniToolbar*> visible = GetVisibleToolbars();
    if (visible.empty())
        return false;
    KUxXmlElement root(L"MiniToolbar");
    root[L"Name"] = visible.back()->ToolbarId();
    // Hidden items are written too, marked with Visible="0", unlike in Describe.
    for (const Item& item : visible.back()->GetItems())
        if (item.type == Separator || item.type == NewLine)
            root.push_back(KUxXmlElement(item.type == NewLine ? L"newline" : L"separator"));
        else
            root.push_back(MakeXml(item, KindOf(item)));
    return root.save(path);
}

static std::wstring Quote(const std::wstring& text)
{
    return L" \"" + text + L'"';
}

std::wstring ZOxMiniToolbar::Describe() const
{
    std::wstring lines;
    for (const Item& item : m_layout->items) {
        if (item.type == Separator || item.type == NewLine || !item.GetNumber(Visible))
            continue;
        lines += KindOf(item) + Quote(item.name);
        if (!item.GetText().empty())
            lines += L" text" + Quote(item.GetText());
        // The index may lie beyond the entries, as in an empty list, and then no value is told.
        // With the entry texts "Thin" and "Thick" and a current entry of 1, the line has: value
        // "Thick".
        if (const uint64_t current = item.GetNumber(CurrentEntry);
            (item.type == DropList || item.GetNumber(IsChoice)) && current < item.entries.size())
            lines += L" value" + Quote(item.entries[current].GetText());
        if (item.type == ValueEdit)
            lines += L" value" + Quote(item.GetText(ValueText)) + (item.GetNumber(Invalid) ? L" invalid" : L"") +
                     (item.GetNumber(HasFocus) ? L" focus" : L"");
        else if (item.type == Color || item.type == Slider)
            lines += L" value" + Quote(item.GetText(ValueText));
        lines += item.GetNumber(Checked) ? L" checked" : L"";
        // The line ends here, after all that belongs to the item, so that its entries follow on
        // lines of their own.
        lines += item.GetNumber(Enabled) ? L"\n" : L" disabled\n";
        for (const Item& entry : item.entries)
            if (entry.type != Separator && entry.GetNumber(Visible) &&
                item.type != ValueEdit) // a value's menu is made when it opens
                lines += L"  entry" + Quote(entry.name) + L" text" + Quote(entry.GetText()) + L'\n';
    }
    return lines;
}
