#include "Layers/Commands/ObjectDefaultsListCtrl.h"

#include "JAx/Message.h"
#include "KU/LayerStyle.h"
#include "KU/StylesUISupport.h"
#include "Layers/Commands/Editors/Resources.h"
#include "MFC/DC.h"
#include "Pravik/MaskedBitmap.h"
#include "QvSrv/Style/ObjectDefaultsRequests.h"
#include "Util/StandardUIUtil.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"
#include "Ze/ObjectDefaultsStyleUtil.h"
#include "Ze/StandardStyle.h"

// --- Cells -----------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxObjectDefaultsCombo, CComboBox)
ON_CONTROL_REFLECT(CBN_DROPDOWN, OnDropDown)
END_MESSAGE_MAP()

void QVxObjectDefaultsCombo::OnDropDown()
{
    ZOxUIUtil::SizeDroplistWidthToContent(this, 0);
}

void QVxEntryTypeEditor::Display(CDC* dc, const RECT& rect)
{
    QojMaskedBitmap(m_bitmap).Draw(*dc, {rect.left, rect.top});
}

// --- The list --------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxObjectDefaultsListCtrl, QVxStylesListCtrl)

BEGIN_MESSAGE_MAP(QVxObjectDefaultsListCtrl, QVxStylesListCtrl)
ON_NOTIFY_REFLECT(LVN_COLUMNCLICK, OnColumnClick)
ON_NOTIFY_REFLECT(LCN_GETCELLEDITOR, OnGetCellEditor)
ON_NOTIFY_REFLECT(LCN_RELEASECELLEDITOR, OnReleaseCellEditor)
ON_NOTIFY_REFLECT(LCN_GETDISPLAYEDITOR, OnGetDisplayEditor)
END_MESSAGE_MAP()

void QVxObjectDefaultsListCtrl::Initialize()
{
    QVxStylesListCtrl::Initialize();
    constexpr int kColumnWithoutText = 2; // that sorts when the registry holds no number
    InsertRememberedColumns(
        L"ObjectDefaultsList",
        {{{}, 24}, {MSG_OBJECT_DEFAULTS_NAME, 175}, {MSG_OBJECT_DEFAULTS_STYLE, 156}, {MSG_OBJECT_DEFAULTS_LAYER, 105}},
        kColumnWithoutText);
}

QVxObjectDefaultsListCtrl::Entry* QVxObjectDefaultsListCtrl::GetEntry(int row) const
{
    return row < 0 || row >= GetItemCount() ? nullptr : reinterpret_cast<Entry*>(GetItemData(row));
}

void QVxObjectDefaultsListCtrl::FilterChoices(uint32_t categories)
{
    m_categoryFilter = categories;
    if (m_style)
        ShowEntries();
    else
        UpdateObjectDefaults({});
}

void QVxObjectDefaultsListCtrl::UpdateObjectDefaults(const TQuRef<KUxObjectDefaultsStyle>& style)
{
    m_style = style;
    m_isStandards = !style;
    if (const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(*m_document);
        !style && standard)
        m_style = standard->ObjectDefaults();
    EndEditCell(FALSE);
    DeleteAllItems();
    m_entries = m_style ? m_style->GetData().entries : std::vector<Entry>();
    ShowEntries();
}

void QVxObjectDefaultsListCtrl::ShowEntries()
{
    EndEditCell(FALSE);
    SetRedraw(FALSE);
    DeleteAllItems();
    for (Entry& entry : m_entries) {
        if (!(entry.category & m_categoryFilter))
            continue;
        if (!m_isStandards && m_isEditable)
            CheckEntry(entry);
        const int row = InsertItem(GetItemCount(), CString());
        for (const int column : {Name, ObjectStyle, Layer})
            SetItemText(row, column, CString(GetText(entry, column)));
        SetItemData(row, reinterpret_cast<uintptr_t>(&entry));
    }
    Sort();
    SetRedraw(TRUE);
    SetActiveRow(0);
}

// An entry may have a style of another kind of object. That works, but it is hardly meant.
void QVxObjectDefaultsListCtrl::CheckEntry(const Entry& entry)
{
    const std::string_view expected =
        ZExObjectDefaultsStyleUtil::MapObjectDefaultEntryToObjectStyleType(entry.internalName);
    if (!entry.objectStyle.name.empty() && !expected.empty() && entry.objectStyle.collection != expected)
        JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_OBJECT_DEFAULTS_OTHER_KIND, entry.objectStyle.name, entry.name), {},
                            MB_ICONEXCLAMATION);
}

std::wstring QVxObjectDefaultsListCtrl::GetTypeLabel(const Entry& entry) const
{
    const KUxStyleClass* const styleClass =
        entry.objectStyle.name.empty() ? nullptr : KUxStyleClass::Find(entry.objectStyle.collection);
    return styleClass ? JAxUtil::LoadJAxMessage(styleClass->title) : std::wstring();
}

std::wstring QVxObjectDefaultsListCtrl::GetText(const Entry& entry, int column) const
{
    switch (column) {
    case Name:
        return entry.name;
    case ObjectStyle:
        return entry.objectStyle.name;
    case Layer:
        return entry.layer.name;
    default:
        return GetTypeLabel(entry);
    }
}

// --- Sorting ---------------------------------------------------------------------------------------------------------

void QVxObjectDefaultsListCtrl::Sort()
{
    ShowSorting();
    const auto compare = [](LPARAM first, LPARAM second, LPARAM data) -> int {
        const auto& list = *reinterpret_cast<const QVxObjectDefaultsListCtrl*>(data);
        const auto& one = *reinterpret_cast<const Entry*>(first);
        const auto& other = *reinterpret_cast<const Entry*>(second);
        int order = list.GetText(one, list.GetSortColumn()).compare(list.GetText(other, list.GetSortColumn()));
        if (order == 0)
            order = one.name.compare(other.name);
        return list.IsSortedAscending() ? order : -order;
    };
    SortItems(compare, reinterpret_cast<uintptr_t>(this));
}

void QVxObjectDefaultsListCtrl::OnColumnClick(NMHDR* header, LRESULT* result)
{
    EndEditCell(TRUE);
    ChangeSorting(reinterpret_cast<const NMLISTVIEW*>(header)->iSubItem);
    Sort();
    *result = 0;
}

// --- Editing ---------------------------------------------------------------------------------------------------------

void QVxObjectDefaultsListCtrl::OnGetCellEditor(NMHDR* header, LRESULT* result)
{
    auto& ask = *reinterpret_cast<NMLISTCELLEDITOR*>(header);
    *result = 0;
    if (m_picker.m_hWnd)
        m_picker.DestroyWindow(); // the last edit has hidden it
    const Entry* const entry = GetEntry(ask.iItem);
    const bool isPicked = ask.iSubItem == ObjectStyle || ask.iSubItem == Layer;
    if (!m_isEditable || !entry || !isPicked || GetText(*entry, ask.iSubItem).empty())
        return;

    const CRect cell = GetCellRect(ask.iItem, ask.iSubItem);
    if (!m_picker.Create(WS_CHILD | WS_VSCROLL | CBS_DROPDOWNLIST | CBS_SORT, cell, this, IDC_OBJECT_DEFAULTS_PICKER))
        return;
    m_picker.SetFont(GetFont());
    m_picker.SetItemHeight(-1, cell.Height());
    for (const std::wstring& name : GetChoices(*entry, ask.iSubItem))
        m_picker.AddString(name);
    const CString current = GetText(*entry, ask.iSubItem);
    const int index = m_picker.FindStringExact(-1, current);
    m_picker.SetCurSel(index >= 0 ? index : m_picker.AddString(current));

    const int mostRows = ask.iSubItem == ObjectStyle ? 12 : 16;
    m_picker.SetWindowPos(nullptr, 0, 0, cell.Width(), cell.Height() * (std::min(m_picker.GetCount(), mostRows) + 2),
                          SWP_NOMOVE | SWP_NOZORDER);
    ask.ownedEditor = std::make_unique<ZOxListCellEditor>(&m_picker);
    ask.ownedEditor->DrawFrameRect(false);
    *result = 1;
}

std::vector<std::wstring> QVxObjectDefaultsListCtrl::GetChoices(const Entry& entry, int column)
{
    std::vector<TQuRef<ZOxStyle>> styles;
    std::vector<std::wstring> names;
    if (column == Layer) {
        QVxStandardUIUtil::GetStyleList(this, KUxStylesManager::c_LayersCollection, styles);
        std::erase_if(styles, [](const TQuRef<ZOxStyle>& style) {
            const auto layer = TQuRefCast<KUxLayerStyle>(style);
            return layer && layer->GetData().isXRef; // it comes and goes with the other file
        });
    } else {
        CheckEntry(entry);
        const std::string_view expected =
            ZExObjectDefaultsStyleUtil::MapObjectDefaultEntryToObjectStyleType(entry.internalName);
        QVxStandardUIUtil::GetStyleList(this, expected.empty() ? entry.objectStyle.collection : expected, styles);
    }
    for (const TQuRef<ZOxStyle>& style : styles)
        names.push_back(style->GetStyleName());
    return names;
}

void QVxObjectDefaultsListCtrl::OnReleaseCellEditor(NMHDR* header, LRESULT* result)
{
    *result = 1;
    Cell cell;
    const bool isKept = reinterpret_cast<const NMLISTCELLRELEASE*>(header)->isKept;
    Entry* const entry = isKept && GetEditingCell(cell) ? GetEntry(cell.row) : nullptr;
    if (!entry || m_picker.GetCurSel() < 0)
        return;
    CString name;
    m_picker.GetLBText(m_picker.GetCurSel(), name);
    if (name == CString(GetText(*entry, cell.column)))
        return;
    Take(*entry, cell.column, name);
    SetItemText(cell.row, cell.column, name);
}

void QVxObjectDefaultsListCtrl::Take(Entry& entry, int column, const std::wstring& name)
{
    SmartPtr<ZOxChangeRequest> request;
    if (column == Layer) {
        entry.layer = {KUxStylesManager::c_LayersCollection, name};
        request = MakeCounted<QVxDefaultLayerRequest>(m_request, std::wstring(), entry.internalName, name);
    } else {
        const std::string_view expected =
            ZExObjectDefaultsStyleUtil::MapObjectDefaultEntryToObjectStyleType(entry.internalName);
        if (!expected.empty())
            entry.objectStyle.collection = expected;
        entry.objectStyle.name = name;
        request = MakeCounted<QVxDefaultStyleRequest>(m_request, std::wstring(), entry.internalName,
                                                      entry.objectStyle.collection, name);
    }
    if (!m_request || !m_document->GetTQuDb().Interfaces().Find<QOxStandardUtil>(JAxGuidForQOxStandardUtil))
        return;
    m_request->AddRequest(request);
    SetIsDirty(true);
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

COLORREF QVxObjectDefaultsListCtrl::GetFirstColumnBackgroundColor() const
{
    return GetSysColor(COLOR_3DLIGHT);
}

int QVxObjectDefaultsListCtrl::GetPicture(const Entry& entry) const
{
    const auto* const support =
        m_document->GetTQuDb().Interfaces().Find<QOxStylesUISupport>(JAxGuidForQOxStylesUISupport);
    return support && m_style ? support->GetObjectDefaultsImage(*m_style, entry.internalName) : -1;
}

void QVxObjectDefaultsListCtrl::OnGetDisplayEditor(NMHDR* header, LRESULT* result)
{
    auto& ask = *reinterpret_cast<NMLISTCELLEDITOR*>(header);
    const Entry* const entry = ask.iSubItem == EntryType ? GetEntry(ask.iItem) : nullptr;
    const int picture = entry ? GetPicture(*entry) : -1;
    *result = picture != -1;
    if (picture != -1)
        ask.ownedEditor = std::make_unique<QVxEntryTypeEditor>(picture);
}

void QVxObjectDefaultsListCtrl::DrawCell(CDC* dc, const RECT& rect, int row, int column, int state)
{
    if (column != EntryType) {
        dc->SetBkColor(GetSysColor(column == Name ? COLOR_3DLIGHT : COLOR_WINDOW));
        QVxStylesListCtrl::DrawCell(dc, rect, row, column, state);
        return;
    }
    DrawFirstCell(dc, row, NoSymbol);
    const Entry* const entry = GetEntry(row);
    if (const int picture = entry ? GetPicture(*entry) : -1; picture != -1) {
        constexpr int kMargin = 4;
        QVxEntryTypeEditor(picture).Display(dc, {rect.left + kMargin, rect.top, rect.right, rect.bottom});
    }
}

// --- Tips: of which kind an entry's style is -------------------------------------------------------------------------

BOOL QVxObjectDefaultsListCtrl::PreTranslateMessage(MSG* message)
{
    if (message->hwnd == m_hWnd && message->message == WM_MOUSEMOVE)
        UpdateTip({GET_X_LPARAM(message->lParam), GET_Y_LPARAM(message->lParam)});
    if (m_tip.m_hWnd)
        m_tip.RelayEvent(message);
    return QVxStylesListCtrl::PreTranslateMessage(message);
}

void QVxObjectDefaultsListCtrl::UpdateTip(CPoint point)
{
    LVHITTESTINFO hit;
    hit.pt = point;
    const int row = SubItemHitTest(&hit) >= 0 && hit.iSubItem == EntryType ? hit.iItem : -1;
    if (row == m_tipRow)
        return;
    if (!m_tip.m_hWnd)
        m_tip.Create(this);
    if (m_tipRow != -1)
        m_tip.DelTool(this, 1);
    m_tipRow = row;
    const Entry* const entry = GetEntry(row);
    const CString label = entry ? GetTypeLabel(*entry) : std::wstring();
    if (label.empty())
        m_tipRow = -1;
    else
        m_tip.AddTool(this, label, GetCellRect(row, EntryType), 1);
}
