/*
 * Fills a list with the styles of one collection and runs the commands of its context menu on the
 * selected rows. RefreshList builds m_items and the rows together, and each row carries the index
 * of its item, so GetStyleOf still finds the style after sorting. The command handlers copy the
 * selected styles first and then run a dialog or send a change request; several end in Conclude,
 * which builds the list anew and tells the editor. Double click and Edit change nothing here: they
 * hand the style to the editor, which selects it.
 */
#include "Control/Styles/StylesCollectorPage.h"

#include "Control/Styles/Actions/Resources.h"
#include "Control/Styles/Collector/Resources.h"
#include "Control/Styles/DeepCacheStylesDialog.h"
#include "Control/Styles/Library/Resources.h"
#include "Control/Styles/ReplaceStyleDialog.h"
#include "Control/Styles/SaveStylesDialog.h"
#include "Control/Styles/StyleActions.h"
#include "Control/Styles/StyleDefinitionFile.h"
#include "Control/Styles/StylesEditorDialog.h"
#include "Control/Styles/StylesPropertySheet.h"
#include "Control/Styles/UpdateStylesDialog.h"
#include "JAx/FolderOptions.h"
#include "MFC/Menu.h"
#include "QvSrv/Style/StyleRequests.h"
#include "Util/StandardUIUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Prompter.h"

IMPLEMENT_DYNAMIC(QVxStylesCollectorPage, QVxStylesPropertyPage)

BEGIN_MESSAGE_MAP(QVxStylesCollectorPage, QVxStylesPropertyPage)
ON_NOTIFY(NM_RCLICK, IDC_STYLES_COLLECTOR_LIST, OnContextMenu)
ON_NOTIFY(NM_DBLCLK, IDC_STYLES_COLLECTOR_LIST, OnDblClickList)
ON_WM_SIZE()
ON_COMMAND(ID_STYLE_ACTIVE, OnActiveStyle)
ON_COMMAND(ID_STYLE_CACHE, OnCacheLocalStyle)
ON_COMMAND(ID_STYLE_EDIT, OnEditStyle)
ON_COMMAND(ID_STYLE_EXPORT, OnExportStyleDefinition)
ON_COMMAND(ID_STYLE_PURGE, OnPurgeStyle)
ON_COMMAND(ID_STYLE_PURGE_WITH_SUB_STYLES, OnPurgeStylePlus)
ON_COMMAND(ID_STYLE_REPLACE, OnReplaceStyle)
ON_COMMAND(ID_STYLE_SAVE_TO_LIBRARY, OnSaveToGlobalStyle)
ON_COMMAND(ID_STYLE_UPDATE, OnUpdateStyle)
END_MESSAGE_MAP()

namespace {

// The order must match kColumns, because OnInitDialog inserts the columns by their index there and
// AddRow writes texts by these numbers.
enum EColumn : int
{
    NameColumn,
    LocationColumn,
    InUseColumn,
    ChangesColumn,
};

struct Column
{
    uint32_t title;
    double share; // of the list's width
};
constexpr Column kColumns[] = {
    {MSG_COLLECTOR_NAME, 0.42}, {MSG_STYLE_LOCATION, 0.2}, {MSG_COLLECTOR_IN_USE, 0.2}, {MSG_STYLE_CHANGES, 0.2}};

uint32_t LocationText(const ZOxStyle& style)
{
    const ZOxStyle::EReferenceStatus place = style.GetReferenceStatus();
    return place == ZOxStyle::OnlyInLibrary ? MSG_STYLE_IN_LIBRARY
           : place == ZOxStyle::InBoth      ? MSG_STYLE_IN_BOTH
                                            : MSG_STYLE_IN_DOCUMENT;
}

uint32_t ChangesText(const ZOxStyle& style)
{
    switch (style.GetUpdateStatus()) {
    case ZOxStyle::NoChanges:
        break;
    case ZOxStyle::LibraryChanged:
        return MSG_STYLE_IN_LIBRARY;
    case ZOxStyle::DocumentChanged:
        return MSG_STYLE_IN_DOCUMENT;
    case ZOxStyle::BothChanged:
        return MSG_STYLE_IN_BOTH;
    }
    return MSG_COLLECTOR_NO;
}

} // namespace

QVxStylesCollectorPage::QVxStylesCollectorPage(const TQuRef<ZOxStylesCollection>& collection, ZOxSceneDoc* document)
    : QVxStylesPropertyPage(IDD_STYLES_COLLECTOR), m_collection(collection), m_document(document)
{
}

void QVxStylesCollectorPage::DoDataExchange(CDataExchange* exchange)
{
    QVxStylesPropertyPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_STYLES_COLLECTOR_LIST, m_list);
}

BOOL QVxStylesCollectorPage::OnInitDialog()
{
    // The base call attaches m_list through DoDataExchange. The columns come next, since
    // RefreshList writes texts into columns 1 to 3.
    QVxStylesPropertyPage::OnInitDialog();
    m_list.SetExtendedStyle(LVS_EX_FULLROWSELECT);
    for (int i = 0; i < int(std::size(kColumns)); ++i)
        m_list.InsertColumn(i, JAxUtil::LoadJAxMessage(kColumns[i].title));
    RefreshList();
    return TRUE;
}

void QVxStylesCollectorPage::OnSize(UINT type, int width, int height)
{
    QVxStylesPropertyPage::OnSize(type, width, height);
    // WM_SIZE can arrive before DoDataExchange has attached the list, and then there is nothing to
    // size.
    if (!m_list.m_hWnd)
        return;
    m_list.SetWindowPos(nullptr, 0, 0, width, height, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    // Measured after the list has its new size, as the shares apply to the inside of the list. A
    // client width of 505 gives the name column int(505 * 0.42) = 212.
    CRect client;
    m_list.GetClientRect(&client);
    for (int i = 0; i < int(std::size(kColumns)); ++i)
        m_list.SetColumnWidth(i, int(client.Width() * kColumns[i].share));
}

// --- The list --------------------------------------------------------------------------------------------------------

void QVxStylesCollectorPage::RefreshList()
{
    // Rows and items are emptied together, or a row's data would point at another style. Null
    // entries are skipped below for the same reason. New items start with both standard flags
    // false.
    m_items.clear();
    m_list.DeleteAllItems();
    std::vector<TQuRef<ZOxStyle>> styles;
    QVxStandardUIUtil::GetStyleList(this, m_collection, styles);
    for (const TQuRef<ZOxStyle>& style : styles)
        if (style) {
            m_items.push_back({style});
            AddRow(m_items.size() - 1);
        }
    // Sorting moves rows, so from here on a row number is no index into m_items.
    m_list.Sort();
}

void QVxStylesCollectorPage::AddRow(size_t item)
{
    const ZOxStyle& style = *m_items[item].style;
    const int row = m_list.InsertItem(m_list.GetItemCount(), style.GetStyleName());
    m_list.SetItemData(row, item);
    m_list.SetItemText(row, LocationColumn, JAxUtil::LoadJAxMessage(LocationText(style)));
    const bool isUsed =
        style.GetPurgeCheck({}) == ZOxStyle::Used || QVxStylesEditorIsActiveStyle(m_document, m_items[item].style);
    m_list.SetItemText(row, InUseColumn, JAxUtil::LoadJAxMessage(isUsed ? MSG_COLLECTOR_YES : MSG_COLLECTOR_NO));
    m_list.SetItemText(row, ChangesColumn, JAxUtil::LoadJAxMessage(ChangesText(style)));
}

TQuRef<ZOxStyle> QVxStylesCollectorPage::GetStyleOf(int row) const
{
    // Row -1, which a click beside the rows gives, becomes the first index past the end. With 5
    // items that is 5, which fails the test below and yields an empty reference.
    const size_t item = row < 0 ? m_items.size() : m_list.GetItemData(row);
    return item < m_items.size() ? m_items[item].style : nullptr;
}

QVxStylesCollectorPage::Styles QVxStylesCollectorPage::GetSelectedStyles() const
{
    Styles styles;
    // GetNextItem looks after the given row, so -1 starts at the top, and the -1 it returns at the
    // end stops the loop. The styles come in the order of the rows.
    for (int row = -1; (row = m_list.GetNextItem(row, LVNI_SELECTED)) >= 0;)
        if (const TQuRef<ZOxStyle> style = GetStyleOf(row))
            styles.push_back(style);
    return styles;
}

// --- The context menu ------------------------------------------------------------------------------------------------

void QVxStylesCollectorPage::OnContextMenu(NMITEMACTIVATE* click, LRESULT* result)
{
    *result = 1;
    const TQuRef<ZOxStyle> clicked = GetStyleOf(click->iItem);
    // Owns the submenu that is shown, so it has to live until TrackPopupMenu returns. The chosen
    // command reaches the message map as WM_COMMAND.
    CMenu bar;
    if (!clicked || !bar.LoadMenu(IDM_STYLE))
        return;
    CMenu* menu = bar.GetSubMenu(0);
    PrepareMenu(*menu, clicked);
    const CPoint place = PointOf(GetMessagePos());
    menu->TrackPopupMenu(TPM_LEFTALIGN, place.x, place.y, this);
}

void QVxStylesCollectorPage::PrepareMenu(CMenu& menu, const TQuRef<ZOxStyle>& clicked) const
{
    const Styles styles = GetSelectedStyles();
    const auto all = [&](const auto& has) { return std::ranges::all_of(styles, has); };
    const auto disable = [&](std::initializer_list<UINT> ids) {
        for (const UINT id : ids)
            menu.EnableMenuItem(id, MF_BYCOMMAND | MF_GRAYED);
    };

    // Activating needs a single style. Deleting position 0 moves the line below it up to position
    // 0, hence the same call twice.
    if (!m_isActivationAllowed || styles.size() > 1) {
        menu.DeleteMenu(0, MF_BYPOSITION);
        menu.DeleteMenu(0, MF_BYPOSITION); // the line below it
    } else if (QVxStylesEditorIsActiveStyle(m_document, clicked))
        menu.CheckMenuItem(ID_STYLE_ACTIVE, MF_BYCOMMAND | MF_CHECKED);
    disable({ID_STYLE_NEW, ID_STYLE_RENAME, ID_STYLE_IMPORT});
    if (styles.size() != 1)
        disable({ID_STYLE_EDIT});

    const int library = JAx::GetFolderOptions(JAx::StyleLibraryFolder);
    const bool readsLibrary = library & JAx::ReadWriteStyleLibrary, writesLibrary = !(library & JAx::NoStyleLibrary);
    const bool isReplaceable = !HidesReplace(m_collection->GetInternalName());
    if (!isReplaceable)
        menu.DeleteMenu(ID_STYLE_REPLACE, MF_BYCOMMAND);

    // The selection is treated as a whole. With one cached and one uncached style neither test
    // holds, so purge, update, save, replace and cache are all gray. Caching needs a selection in
    // which no style is cached.
    if (!all([](const TQuRef<ZOxStyle>& style) { return style->IsCached(); })) {
        disable({ID_STYLE_PURGE, ID_STYLE_PURGE_WITH_SUB_STYLES, ID_STYLE_UPDATE, ID_STYLE_SAVE_TO_LIBRARY});
        if (isReplaceable)
            disable({ID_STYLE_REPLACE});
        if (!readsLibrary || !all([](const TQuRef<ZOxStyle>& style) { return !style->IsCached(); }))
            disable({ID_STYLE_CACHE});
        return;
    }

    disable({ID_STYLE_CACHE});
    // At least one row must stay unselected: with 4 rows and 4 selected, 4 < 4 fails and purging
    // is gray. Otherwise one purgeable style among the selected ones is enough.
    const bool isPurgeable =
        int(styles.size()) < m_list.GetItemCount() &&
        std::ranges::any_of(styles, [](const TQuRef<ZOxStyle>& style) { return IsPurgeable(*style); });
    if (!isPurgeable)
        disable({ID_STYLE_PURGE});
    if (!isPurgeable || styles.empty() || styles[0]->GetSubStyles().empty())
        disable({ID_STYLE_PURGE_WITH_SUB_STYLES});

    const bool areUnchanged =
        all([](const TQuRef<ZOxStyle>& style) { return style->GetUpdateStatus() == ZOxStyle::NoChanges; });
    const bool areLocal =
        all([](const TQuRef<ZOxStyle>& style) { return style->GetReferenceStatus() == ZOxStyle::OnlyInDocument; });
    if (areUnchanged || areLocal || !readsLibrary)
        disable({ID_STYLE_UPDATE});
    // Styles that are in the document alone can go to the library even without changes, as the
    // library doesn't have them yet. Others need a difference, or there would be nothing to save.
    if ((areUnchanged && !areLocal) || !writesLibrary)
        disable({ID_STYLE_SAVE_TO_LIBRARY});
}

void QVxStylesCollectorPage::Conclude(const JAxResult& result)
{
    if (result.IsOk()) {
        RefreshList();
        TellEditor(ID_QV_STYLES_STRUCTURE_CHANGED);
    }
    SetIsDirty(false);
}

// --- One style -------------------------------------------------------------------------------------------------------

void QVxStylesCollectorPage::OnDblClickList(NMITEMACTIVATE* click, LRESULT* result)
{
    *result = 0;
    // The editor reads the pointer as a const TQuRef<ZOxStyle>*, so it must be the address of a
    // reference of just this type.
    if (TQuRef<ZOxStyle> style = GetStyleOf(click->iItem))
        TellEditor(ID_QV_STYLES_SET_SELECTION, &style);
}

void QVxStylesCollectorPage::OnEditStyle()
{
    if (Styles styles = GetSelectedStyles(); styles.size() == 1)
        TellEditor(ID_QV_STYLES_SET_SELECTION, &styles[0]);
}

void QVxStylesCollectorPage::OnActiveStyle()
{
    if (const Styles styles = GetSelectedStyles(); styles.size() == 1 && ActivateStyle(m_document, styles[0], this))
        Conclude({});
}

// --- The selected styles ---------------------------------------------------------------------------------------------

template <class Dialog> void QVxStylesCollectorPage::RunLibraryDialog()
{
    const Styles styles = GetSelectedStyles();
    if (styles.empty())
        return;
    Dialog dialog(styles, m_document);
    // Even a cancelled dialog is concluded if it has unloaded the library, since the styles listed
    // here may be out of date then.
    if (dialog.DoModal() == IDOK || dialog.UnloadedStylesLibrary())
        Conclude(dialog.RequestResult());
}

void QVxStylesCollectorPage::OnCacheLocalStyle()
{
    RunLibraryDialog<QVxDeepCacheStylesDialog>();
}

void QVxStylesCollectorPage::OnSaveToGlobalStyle()
{
    RunLibraryDialog<QVxSaveStylesDialog>();
}

void QVxStylesCollectorPage::OnUpdateStyle()
{
    RunLibraryDialog<QVxUpdateStylesDialog>();
}

void QVxStylesCollectorPage::OnReplaceStyle()
{
    const Styles styles = GetSelectedStyles();
    if (styles.empty())
        return;
    QVxReplaceStyleDialog dialog(this, styles);
    if (dialog.DoModal() != IDOK)
        return;
    const JAxResult result = m_document->ProcessChangeRequest(
        *MakeCounted<QVxReplaceStyleRequest>(styles, dialog.GetReplacementStyle(), dialog.GetPurge()));
    RefreshList(); // others are used now
    // Without the purge the replaced styles remain, so the editor's tree needs no rebuilding.
    if (result.IsOk() && dialog.GetPurge())
        TellEditor(ID_QV_STYLES_STRUCTURE_CHANGED);
    SetIsDirty(false);
}

void QVxStylesCollectorPage::OnPurgeStylePlus()
{
    if (ZOxPrompter::PromptEx(L"qi_QV_PURGE_SUBSTYLES_CONFIRM") == IDYES)
        PurgeSelectedStyles(true);
}

void QVxStylesCollectorPage::PurgeSelectedStyles(bool withSubStyles)
{
    // Copied references keep the styles alive while the request runs and Conclude empties m_items.
    const Styles styles = GetSelectedStyles();
    if (styles.empty() || !ConfirmPurgeOfOffered(this, styles, withSubStyles))
        return;
    Conclude(m_document->ProcessChangeRequest(*MakeCounted<QVxStyleDeleteReq>(styles, withSubStyles)));
}

void QVxStylesCollectorPage::OnExportStyleDefinition()
{
    const Styles styles = GetSelectedStyles();
    std::wstring path;
    if (styles.empty() || !BrowseStyleDefinitionFile(path, false))
        return;
    if (const JAxResult result = KUxStylesManager::ExportStyle(styles, path); result.IsError())
        result.PostResult();
}
