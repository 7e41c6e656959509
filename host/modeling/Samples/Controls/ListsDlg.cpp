// A dialog with ticks, a tree with several selected items, and the picker of symbols. Its list shows what it hears.
#include "Control/Common/CheckComboBox.h"
#include "Control/Common/TreeCtrl.h"
#include "Control/Picker/CharacterPopup.h"
#include "JAxShared/TextCommand.h"
#include "MFC/Dialog.h"
#include "Samples/Controls/Resources.h"
#include "Util/StandardUIUtil.h"
#include "Ze/TextStyle.h"

namespace {

// A tree that refuses no item and reports its whole selection after a change.
class ItemTree : public QVxTreeCtrl
{
public:
    // Must be set before the selection can change, because calling an empty std::function throws.
    // ListsDlg sets it in its constructor, before the tree has a window.
    std::function<void(const std::wstring&)> onSelected;

private:
    bool OnSelect(HTREEITEM, bool, Keys) override { return true; }
    bool OnHighlight(HTREEITEM, bool, Keys) override { return true; }
    void OnSelectionSetModified() override
    {
        std::wstring names;
        // The list is built anew each time, with a comma before all names but the first: "First,
        // Third".
        for (const HTREEITEM item : GetSelSet())
            names += (names.empty() ? L"" : L", ") + GetItemText(item);
        onSelected(names);
    }
};

class ListsDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    ListsDlg() : CDialog(IDD_LISTS)
    {
        // The symbols must be collected before the popup is made from them. That is why m_symbols
        // is optional and filled here, and why m_offered is declared before it and outlives it.
        QVxStandardUIUtil::GetAllZygdtCharacters(nullptr, m_offered, false);
        m_symbols.emplace(&m_offered);
        // Makes the dialog the receiver of picked symbols, which reach OnPickedCharacter through
        // the message map.
        m_symbols->SetCommandTarget(this);
        m_tree.onSelected = [this](const std::wstring& names) { Hear(L"Selected: " + names); };
    }

private:
    void DoDataExchange(CDataExchange* exchange) override
    {
        DDX_Control(exchange, IDC_LISTS_LAYERS, m_layers);
        DDX_Control(exchange, IDC_LISTS_TREE, m_tree);
        DDX_Control(exchange, IDC_LISTS_SYMBOLS, *m_symbols);
        DDX_Control(exchange, IDC_LISTS_HEARD, m_heard);
    }
    BOOL OnInitDialog() override
    {
        // The base class runs DoDataExchange, which attaches the members to their controls.
        // Strings and items can be added only after that.
        CDialog::OnInitDialog();
        for (const wchar_t* layer : {L"All", L"A", L"B", L"C"})
            m_layers.AddString(layer);
        for (const wchar_t* item : {L"First", L"Second", L"Third", L"Fourth", L"Fifth"})
            m_tree.InsertTreeItem(item, 0, TVI_ROOT, nullptr, TVI_LAST, false);
        Hear(std::to_wstring(m_offered.Size()) + L" symbols");
        return TRUE;
    }

    int OnPickedCharacter(const QVxCharDesc* character)
    {
        Hear(L"Picked: " + character->character() + L", " + character->tooltip());
        return TRUE;
    }
    void OnTicked() { Hear(L"Ticked"); }
    void Hear(const std::wstring& what)
    {
        // The list is the last control to be attached, so something may be heard before it has a
        // window. Such a line is dropped.
        if (m_heard.m_hWnd)
            m_heard.AddString(what);
    }

    QVxCharInfo m_offered;
    CListBox m_heard;
    QVxCheckComboBox m_layers;
    ItemTree m_tree;
    std::optional<QVxCharacterPopup> m_symbols;
};

BEGIN_MESSAGE_MAP(ListsDlg, CDialog)
ON_FRAMEWORK_EVENT(ID_PICKED_CHARACTER, OnPickedCharacter)
ON_CONTROL(0, IDC_LISTS_LAYERS, OnTicked)
END_MESSAGE_MAP()

class ListsCommand : public JAxTextCommand
{
public:
    ListsCommand() : JAxTextCommand(L"Lists", L"Offers ticks, items and symbols, and shows what the dialog hears.") {}

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        // The dialog is modal, so the temporary object lives until the user closes it, and the
        // command returns after that.
        ListsDlg().DoModal();
        return {};
    }
} s_listsCommand;

} // namespace
