// The small toolbar that floats over a view, beside what a command works on: rows of items, found by their names.
//
// A toolbar shows a layout: the items, and all that is known of them. Its window is made from that when the toolbar is
// shown. What the user does reaches the notifier, whose handler may hide or delete the toolbar.
#pragma once

#include "MFC/Rect.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class MiniToolbarWindow;
class ZOxSceneDoc;
class ZOxView;

class ZOxMiniToolbarNotifier
{
public:
    enum EEventType : uint32_t
    {
        Clicked = 0,        // an item, or an entry of one; a value whose field the user clicks into
        Changed = 1,        // a check box
        HighlightStart = 2, // the mouse comes over an item; an entry becomes the current one of a list that previews
        HighlightEnd = 3,
        TextChanged = 5,
        KeyPressed = 8,      // each key comes twice: so, and as KeyInItem or KeyInOpenList
        DropDownOpening = 9, // the entries can still be changed
        EntryRemoved = 11,   // the user no longer wants an entry of a list
        Faded = 12,          // the mouse has left the toolbar alone
        KeyInItem = 13,
        KeyInOpenList = 14,
        WheelTurned = 15, // over a value, or over a list that has nothing to scroll
        Committed = 16,   // the user leaves a value that he has changed
    };

    struct EventArgs
    {
        std::wstring text{}; // the new text; where a notifier names a parent as the item, the entry that was clicked
        int key = 0;
        intptr_t keyFlags = 0; // as in the key's message
        int rotation = 0;      // of the wheel, in degrees: 15 for each notch, positive towards the user
        std::wstring item{};
        std::wstring parent{}; // whose entry the item is; empty for the others
        EEventType kind = Clicked;
    };

    virtual ~ZOxMiniToolbarNotifier() = default;
    virtual void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item,
                               EventArgs* args) = 0;
};

class ZOxMiniToolbar
{
public:
    enum MTBItemType : uint32_t
    {
        Separator = 0,
        NewLine = 1,
        Button = 2,
        CheckBox = 3,
        Label = 4,
        DropDown = 6,  // a button that opens a menu of its entries
        Slider = 7,    // between 0 and 1, as its value text says
        ValueEdit = 8, // a field for a value, behind its text, and with a menu of its entries
        DropList = 10, // shows its current entry and lets the user choose another one
        Color = 11,    // a button in the colour that its value text tells, such as "#FF8000"
    };

    enum EInfoType : uint32_t
    {
        Text = 0,
        Icon = 1, // by name
        Tooltip = 2,
        SelectionStart = 4, // in a value's text; the selection changes with its end
        SelectionEnd = 5,
        Checked = 6,
        Enabled = 7,
        Visible = 8,
        Invalid = 9,          // a value whose text isn't one
        Checkable = 10,       // an entry that is checked and cleared by clicks
        ShowsText = 11,       // beside the icon
        PreviewsEntries = 12, // HighlightStart tells which entry is the current one as the user goes through them
        ValueText = 13,
        ItemData = 15,
        IsChoice = 16, // a drop-down that shows its current entry
        Pressed = 18,
        OpensByItself = 19, // the list drops down as soon as the mouse is over it
        CurrentEntry = 20,  // its index
        HasFocus = 21,      // a value that gets it before the toolbar is shown has it then
        Width = 22,         // of a value's field, in pixels
        SelectsAll = 23,    // of a value's text, once
        HasMenu = 24,       // a value whose field opens its entries
        LosesEntries = 25,  // Del takes the current entry out of the open list
    };

    struct Item
    {
        std::wstring name;
        MTBItemType type = Button;
        std::map<EInfoType, std::wstring> texts{};
        std::map<EInfoType, uint64_t> numbers{};
        std::vector<Item> entries{};

        std::wstring GetText(EInfoType info = Text) const;
        uint64_t GetNumber(EInfoType info) const; // items are enabled, visible and have menus unless told otherwise
    };

    static constexpr wchar_t OkButtonId[] = L"Common_Ok";
    static constexpr wchar_t CancelButtonId[] = L"Common_Cancel";
    static constexpr wchar_t ApplyButtonId[] = L"Common_Apply";
    static constexpr wchar_t ContinueButtonId[] = L"Common_Continue";
    // Entries of a value's menu.
    static constexpr wchar_t MeasureCmdId[] = L"Common_Measure";
    static constexpr wchar_t ShowDimensionsCmdId[] = L"Common_ShowDimensions";
    static constexpr wchar_t ToleranceCmdId[] = L"Common_Tolerance";
    static constexpr wchar_t ListParametersCmdId[] = L"Common_ListParameters";

    explicit ZOxMiniToolbar(std::wstring_view layout = {});
    ZOxMiniToolbar(const ZOxMiniToolbar&) = delete;
    ZOxMiniToolbar& operator=(const ZOxMiniToolbar&) = delete;
    virtual ~ZOxMiniToolbar();

    // --- Layouts. The program makes one by its name and then fills it through the toolbar that shows it.
    static bool AddMiniToolbar(std::wstring_view layout); // an empty one; false when there is one of that name
    static bool RemoveMiniToolbar(std::wstring_view layout);
    // `fromDefinitions`: one that comes with the application, as it is defined. False leaves the toolbar as it was.
    bool ChangeMiniToolbar(std::wstring_view layout, bool fromDefinitions);
    const std::wstring& ToolbarId() const; // the name of its layout

    // --- Items. An entry is known by its name, or by "Item::Entry" where several items have one of that name.
    bool AddItem(std::wstring_view name, MTBItemType type, std::wstring_view text = {});
    bool AddChildItem(std::wstring_view parent, std::wstring_view name, bool isSeparator = false, int position = -1);
    bool RemoveChildItem(std::wstring_view parent, int index);
    bool RemoveAllChildItems(std::wstring_view parent);
    void UpdateDropList(std::wstring_view name); // shows the entries as they are now

    const std::vector<Item>& GetItems() const;
    const Item* FindItem(std::wstring_view name) const; // an entry too; null when there is none
    bool SetItemInfo(std::wstring_view name, EInfoType info, std::wstring_view text);
    bool SetItemInfo(std::wstring_view name, EInfoType info, uint64_t number); // a flag, an index, an address
    template <class T> bool GetItemInfo(std::wstring_view name, EInfoType info, T& value) const // false: no such item
    {
        const Item* item = FindItem(name);
        if (!item)
            return false;
        if constexpr (std::is_convertible_v<T, std::wstring_view>)
            value = item->GetText(info);
        else
            value = static_cast<T>(item->GetNumber(info));
        return true;
    }

    // --- The window
    // Shown with its corner at a point of the screen, or moved from there so that the view holds all of it.
    bool ShowMiniToolbar(CPoint screen, ZOxView* view, bool staysInView, bool takesFocus);
    void HideMiniToolbar();
    void DismissMiniToolbar() { HideMiniToolbar(); }
    bool GetVisible() const { return m_window != nullptr; }
    CRect GetWindowRect() const;                      // on the screen; empty while hidden
    HWND GetItemWindow(std::wstring_view name) const; // null while it isn't shown
    bool FocusNext(bool forward); // from the view to the first item, and from the last one back; false: there is none
    void SetIgnorePinned(bool ignore)
    {
        m_ignoresPinned = ignore;
    } // shown at its own place even while toolbars are pinned
    void SetLocalAutoFade(bool fades) { m_fades = fades; } // hidden while the mouse is away, even if others aren't

    void SetNotifier(std::unique_ptr<ZOxMiniToolbarNotifier> notifier);
    ZOxMiniToolbarNotifier* GetNotifier() const { return m_notifier.get(); }

    // Those over views of other documents wait until the user is back there.
    static void ShowOnlyOf(const ZOxSceneDoc& document);

    virtual void MiniToolbarMoved(int /*x*/, int /*y*/) {} // by the user; its corner on the screen

    // --- For those who look at what the user sees
    static std::vector<ZOxMiniToolbar*> GetVisibleToolbars();
    // Writes all that is known of the newest one as XML. False: none is visible, or the file can't be written.
    static bool DumpMTBToFile(const std::wstring& path);
    std::wstring Describe() const; // a line for each visible item: its kind, its name in quotes, then names and values

private:
    friend class MiniToolbarWindow;
    struct Layout;

    static std::map<std::wstring, std::shared_ptr<Layout>, std::less<>>& MadeLayouts();
    Item* Find(std::wstring_view name);

    std::shared_ptr<Layout> m_layout;
    std::unique_ptr<MiniToolbarWindow> m_window;
    std::unique_ptr<ZOxMiniToolbarNotifier> m_notifier;
    bool m_ignoresPinned = false;
    bool m_fades = false;
};
