#include "Layers/Commands/StylesListCtrl.h"

#include "Control/Common/ResizableDlg.h"
#include "Control/Styles/StylesPropertyPage.h"
#include "JAx/PrefReg.h"
#include "Util/StyleListSource.h"
#include "Windows/Input.h"

#include <numeric>

IMPLEMENT_DYNAMIC(QVxStylesListCtrl, ZOxListCtrl)

BEGIN_MESSAGE_MAP(QVxStylesListCtrl, ZOxListCtrl)
ON_WM_SIZE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

// --- Columns ---------------------------------------------------------------------------------------------------------

static constexpr wchar_t kSortColumn[] = L"SortColumn", kSortOrder[] = L"SortOrder";

static int ReadNumber(HKEY key, std::wstring_view name, int otherwise)
{
    std::wstring text;
    if (!key || JAxPref_Reg::Read(key, name, text).IsError())
        return otherwise;
    wchar_t* end = nullptr;
    const long number = std::wcstol(text.c_str(), &end, 10);
    return end == text.c_str() ? otherwise : static_cast<int>(number);
}

void QVxStylesListCtrl::InsertRememberedColumns(const std::wstring& registryKey,
                                                std::initializer_list<ColumnInfo> columns, int unreadableSortColumn)
{
    m_header.SubclassWindow(GetHeaderCtrl()->m_hWnd);
    m_header.SetColumnLock(0);
    m_registryKey = registryKey;
    for (const ColumnInfo& column : columns)
        InsertColumnWithScalingWidth(GetColumnCount(),
                                     column.title.IsEmpty() ? std::wstring() : JAxUtil::LoadJAxMessage(column.title),
                                     column.width);
    MakeTitlesReadable();
    const HKEY key = QVxResizableDlg::GetRegistryKey(m_registryKey);
    for (int column = 0; column < GetColumnCount(); ++column)
        if (const std::wstring title = GetColumnTitle(column); !title.empty())
            if (const int width = ReadNumber(key, title, 0); width > 0)
                SetColumnWidth(column, width);
    if (key && JAxPref_Reg::Exists(key, kSortColumn))
        m_sortColumn = ReadNumber(key, kSortColumn, unreadableSortColumn);
    if (m_sortColumn < 0 || m_sortColumn >= GetColumnCount())
        m_sortColumn = unreadableSortColumn;
    m_sortAscending = ReadNumber(key, kSortOrder, 1) != 0;
    JAxPref_Reg::CloseKey(key);
    CaptureColumnWidths();
}

// What a title lacks the widest columns give, so that all of them still fit into the list.
void QVxStylesListCtrl::MakeTitlesReadable()
{
    constexpr int kMargins = 16;
    std::vector<int> widths;
    int missing = 0;
    for (int column = 0; column < GetColumnCount(); ++column) {
        const std::wstring title = GetColumnTitle(column);
        const int width = GetColumnWidth(column), needed = title.empty() ? 0 : GetStringWidth(title) + kMargins;
        widths.push_back(std::max(width, needed));
        missing += widths.back() - width;
    }
    for (; missing > 0; --missing)
        --*std::ranges::max_element(widths);
    for (int column = 0; column < GetColumnCount(); ++column)
        SetColumnWidth(column, widths[column]);
}

void QVxStylesListCtrl::OnDestroy()
{
    if (const HKEY key = QVxResizableDlg::GetRegistryKey(m_registryKey)) {
        for (int column = 1; column < GetColumnCount(); ++column)
            JAxPref_Reg::Write(key, GetColumnTitle(column), std::to_wstring(GetColumnWidth(column)));
        JAxPref_Reg::Write(key, kSortColumn, std::to_wstring(m_sortColumn));
        JAxPref_Reg::Write(key, kSortOrder, std::to_wstring(int(m_sortAscending)));
        JAxPref_Reg::CloseKey(key);
    }
    ZOxListCtrl::OnDestroy();
}

std::wstring QVxStylesListCtrl::GetColumnTitle(int column) const
{
    wchar_t title[100] = {};
    LVCOLUMN info;
    info.mask = LVCF_TEXT;
    info.pszText = title;
    info.cchTextMax = static_cast<int>(std::size(title));
    GetColumn(column, &info);
    return title;
}

void QVxStylesListCtrl::ChangeSorting(int clickedColumn)
{
    m_sortAscending = clickedColumn == m_sortColumn && !m_sortAscending;
    m_sortColumn = clickedColumn;
    ShowSorting();
}

void QVxStylesListCtrl::CaptureColumnWidths()
{
    for (int column = 0; column < GetColumnCount(); ++column)
        m_columnWidths.push_back(GetColumnWidth(column));
}

CRect QVxStylesListCtrl::GetRowRect(int row) const
{
    const CRect first = GetCellRect(row, 0), last = GetCellRect(row, GetColumnCount() - 1);
    return {first.left, first.top, last.right, last.bottom};
}

// The first column keeps its width. The others share the rest as they did at first, but none becomes narrower than its
// title.
void QVxStylesListCtrl::OnSize(UINT type, int width, int height)
{
    ZOxListCtrl::OnSize(type, width, height);
    const int count = static_cast<int>(m_columnWidths.size());
    if (count < 2 || count != GetColumnCount() || !OnSize_ShouldScaleColumnToTitle())
        return;
    const int first = m_columnWidths.front();
    const int others = std::accumulate(m_columnWidths.begin() + 1, m_columnWidths.end(), 0);
    if (others == 0)
        return;
    const double scale = double(width - first) / others;
    SetColumnWidth(0, first);
    for (int column = 1; column < count - 1; ++column) {
        constexpr int kTitleMargin = 20;
        const int needed = GetStringWidth(GetColumnTitle(column)) + kTitleMargin;
        SetColumnWidth(column, std::max(int(m_columnWidths[column] * scale), needed));
    }
    SetColumnWidth(count - 1, LVSCW_AUTOSIZE_USEHEADER);
}

// --- Keys ------------------------------------------------------------------------------------------------------------

BOOL QVxStylesListCtrl::PreTranslateMessage(MSG* message)
{
    if (message->message != WM_KEYDOWN)
        return ZOxListCtrl::PreTranslateMessage(message);
    const int row = GetActiveRow();
    const auto key = static_cast<UINT>(message->wParam);
    if (key == VK_ESCAPE) {
        if (IsEditing()) {
            EndEditCell(FALSE);
            return TRUE;
        }
        RedrawItems(row, row);
        auto* const editor = dynamic_cast<CWnd*>(QVxStyleListSource::Around(this));
        if (editor)
            editor->SendMessage(WM_CLOSE);
        return editor != nullptr; // another dialog takes the key itself
    }
    const HWND self = m_hWnd;
    const bool isHandled = HandleKeyDown(key);
    if (!IsWindow(self))
        return TRUE;
    NotifyParentDialog(row);
    return isHandled || CListCtrl::PreTranslateMessage(message);
}

// --- The styles editor -----------------------------------------------------------------------------------------------

void QVxStylesListCtrl::SetIsDirty(bool isDirty)
{
    TellEditor(ID_QV_STYLES_SET_DIRTY, &isDirty);
}

void QVxStylesListCtrl::TellNothingIsSelected()
{
    TellEditor(ID_QV_STYLES_SET_SELECTION, nullptr);
}

void QVxStylesListCtrl::TellEditor(UINT command, void* data)
{
    if (CWnd* owner = GetParentOwner())
        owner->OnCmdMsg(command, CN_RELAYED_EVENT, data, nullptr);
}
