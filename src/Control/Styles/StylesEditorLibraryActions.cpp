// What the user does in the styles editor with the style library and with files, and the menu of a style.
#include "Control/Styles/Actions/Resources.h"
#include "Control/Styles/DeepCacheStylesDialog.h"
#include "Control/Styles/SaveStylesDialog.h"
#include "Control/Styles/StyleActions.h"
#include "Control/Styles/StyleDefinitionFile.h"
#include "Control/Styles/StylesEditorDialog.h"
#include "Control/Styles/UpdateStylesDialog.h"
#include "JAx/FolderOptions.h"
#include "JAx/Message.h"
#include "KU/StylesUISupport.h"
#include "MFC/App.h"
#include "MFC/Menu.h"
#include "QvSrv/Style/StyleRequests.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"
#include "ZuKy/UnfoldStyle.h"

// --- The style library -----------------------------------------------------------------------------------------------

void QVxStylesEditorDialog::OnCacheLocalStyle()
{
    // Edits need not be saved first here, unlike in the two handlers below. RunLibraryDialog
    // leaves the selected style alone while the editor is still dirty.
    RunLibraryDialog<QVxDeepCacheStylesDialog>();
}

// A style with unsaved edits goes to the dialog only once SaveUnsavedEdits has succeeded; if that
// fails, no dialog opens.
void QVxStylesEditorDialog::OnSaveToGlobalStyle()
{
    if (!IsDirty() || SaveUnsavedEdits()) // the library gets what the user sees
        RunLibraryDialog<QVxSaveStylesDialog>();
}

void QVxStylesEditorDialog::OnUpdateStyle()
{
    if (!IsDirty() || SaveUnsavedEdits()) // the style gets other values
        RunLibraryDialog<QVxUpdateStylesDialog>();
}

// Runs one of the library dialogs on the style of the selected node, then brings the node, the
// tree and the sheet up to date. It does nothing when no node or a collection is selected, because
// FindStyleOfNode then gives null.
template <class Dialog> void QVxStylesEditorDialog::RunLibraryDialog()
{
    const HTREEITEM node = m_tree.GetSelectedItem();
    const TQuRef<ZOxStyle> style = FindStyleOfNode(node);
    if (!style)
        return;
    Dialog dialog(style, m_document, nullptr, this);
    const bool isDone = dialog.DoModal() == IDOK && dialog.RequestResult().IsOk();
    // A dialog that was cancelled or whose request failed may still have unloaded the library, and
    // then the tree has to be refreshed all the same.
    if (!isDone && !dialog.UnloadedStylesLibrary())
        return;
    const long record = long(m_tree.GetItemData(node));
    // This is a copy because RebuildTree empties m_records. A reference into the vector would
    // dangle if the tree were made anew before FindStyle reads it below.
    const QVxStylesEditorItemData data = m_records[size_t(record)];
    UpdateStyleState(node, record);
    if (dialog.UnloadedStylesLibrary()) {
        const CWaitCursor wait;
        OnStructureChange();
        if (m_currentCollection == KUxStylesManager::c_LayersCollection)
            m_sheet->OnRefreshDialog();
    }
    if (!m_selectedStyle)
        m_sheet->OnRefreshDialog();
    else if (!IsDirty())
        SetSelectedStyle(FindStyle(data)); // the document may have its own one now, or other values
}

// --- Files -----------------------------------------------------------------------------------------------------------

void QVxStylesEditorDialog::OnExportStyleDefinition()
{
    // This is read before the edits are taken over and saved, since IsDirty can answer differently
    // afterwards. The old answer decides below whether the tree needs a refresh.
    const bool wasDirty = IsDirty();
    if (!UpdateStyleData(true) || (wasDirty && !SaveUnsavedEdits()))
        return;
    const TQuRef<ZOxStyle> style = FindStyleOfNode(m_tree.GetSelectedItem());
    std::wstring text;
    // The document support can veto the export, and the text it fills in is then shown to the
    // user. Without a support nothing is vetoed.
    if (const QOxStylesDocSupport* support = GetDocSupport(); style && support && !support->CanExport(*style, text)) {
        ZOxUIUtil::MessageBoxDummy(text, MB_OK | MB_ICONEXCLAMATION);
        return;
    }
    if (std::wstring path; style && BrowseStyleDefinitionFile(path, false))
        KUxStylesManager::ExportStyle({style}, path).PostResult();
    if (wasDirty)
        ShowChangedStyles();
}

void QVxStylesEditorDialog::OnImportStyleDefinition()
{
    const bool wasDirty = IsDirty();
    if (!UpdateStyleData(true) || (wasDirty && !SaveUnsavedEdits()))
        return;
    // Stays false when the user cancels, when the request fails and for a bend table. The views
    // are then refreshed only if edits were saved above.
    bool isImported = false;
    if (std::wstring path; BrowseStyleDefinitionFile(path, true)) {
        if (path.find(L".txt") != std::wstring::npos)
            ImportBendTableFile(path);
        else
            isImported = m_document->ProcessChangeRequest(*MakeCounted<QVxImportStyleRequest>(path)).IsOk();
    }
    if (!isImported && !wasDirty)
        return;
    ShowChangedStyles();
    m_document->UpdateViews();
}

// The order matters: the selection is noted before RebuildTree deletes all nodes, and it is
// restored from that note once the new nodes exist.
void QVxStylesEditorDialog::ShowChangedStyles()
{
    CacheSelectedStyleInfo();
    RebuildTree();
    m_sheet->OnRefreshDialog();
    ReselectSelectedStyle();
}

// A bend table becomes a style that says how sheet metal unfolds, made from the active one.
void QVxStylesEditorDialog::ImportBendTableFile(const CString& path)
{
    const TQuRef<ZOxStylesCollection> collection = GetCollection(ZUxSheetMetalUnfoldStyle::c_CollectionName);
    const auto source = collection ? TQuRefCast<ZUxSheetMetalUnfoldStyle>(collection->GetDefaultStyle()) : nullptr;
    if (!source) {
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_STYLE_NO_UNFOLD_STYLES), MB_OK | MB_ICONEXCLAMATION);
        return;
    }
    // The change of selection may not go through, so the result is compared with the source before
    // anything is stored in it.
    ChangeSelectedStyle(source);
    if (m_selectedStyle != source)
        return;
    // The path stays on the source style only while OnNewButton runs, and the proposed name is set
    // for the same time. The name is the file name without folder and extension, so "steel.txt"
    // gives "steel".
    source->SetTempFilename(path);
    m_newStyleName = FromPath(ToPath(path).stem());
    OnNewButton();
    m_newStyleName.clear();
    source->SetTempFilename({}); // also when the user has made none
}

// --- The menu --------------------------------------------------------------------------------------------------------

void QVxStylesEditorDialog::OnRclickTreeCtrl(NMHDR*, LRESULT* result)
{
    // A nonzero result keeps the tree control from its own handling of the click. It is therefore
    // set beside the nodes and once a menu is shown, but stays zero for a node that gets no menu.
    const HTREEITEM node = FindNodeUnderCursor();
    *result = !node;
    // The node is selected first so that the commands of the menu act on what was clicked. The
    // comparison catches a selection that was refused or ended up elsewhere.
    if (!node || !m_tree.SelectItem(node) || m_tree.GetSelectedItem() != node)
        return;
    const TQuRef<ZOxStyle> style = FindStyleOfNode(node);
    const QVxStylesEditorPluginEntry* const entry = style ? FindEntry(style->GetCollectionName()) : nullptr;
    if (!entry)
        return;
    *result = TRUE;
    CMenu menu;
    menu.LoadMenu(IDM_STYLE);
    // The popup belongs to the loaded menu and is destroyed with it at the end of the function, so
    // it needs no clean-up of its own.
    CMenu* const popup = menu.GetSubMenu(0);
    PrepareStyleMenu(*popup, *style, entry->m_isActiveAllowed);
    const CPoint cursor = PointOf(GetMessagePos());
    popup->TrackPopupMenu(TPM_LEFTALIGN | TPM_RIGHTBUTTON, cursor.x, cursor.y, this);
}

void QVxStylesEditorDialog::PrepareStyleMenu(CMenu& menu, const ZOxStyle& style, bool isActiveAllowed) const
{
    const auto allow = [&](UINT command, bool isAllowed) {
        menu.EnableMenuItem(command, MF_BYCOMMAND | (isAllowed ? MF_ENABLED : MF_GRAYED));
    };
    if (!isActiveAllowed) { // with the line below it
        // Positions move up after a deletion, so deleting position 0 twice removes the first two
        // entries.
        menu.DeleteMenu(0, MF_BYPOSITION);
        menu.DeleteMenu(0, MF_BYPOSITION);
    } else if (QVxStylesEditorIsActiveStyle(m_document, TQuRef<ZOxStyle>(const_cast<ZOxStyle*>(&style))))
        menu.CheckMenuItem(ID_STYLE_ACTIVE, MF_BYCOMMAND | MF_CHECKED);
    menu.DeleteMenu(ID_STYLE_EDIT, MF_BYCOMMAND);
    if (HidesReplace(style.GetCollectionName()))
        menu.DeleteMenu(ID_STYLE_REPLACE, MF_BYCOMMAND);

    const int library = JAx::GetFolderOptions(JAx::StyleLibraryFolder);
    // The flags build on each other: only a cached style can be purgeable or in both places, and
    // only one in both places can differ.
    const bool isCached = style.IsCached(), isPurgeable = isCached && IsPurgeable(style);
    const bool isInBoth = isCached && style.GetReferenceStatus() == ZOxStyle::InBoth;
    const bool differs = isInBoth && style.GetUpdateStatus() != ZOxStyle::NoChanges;
    allow(ID_STYLE_RENAME, isCached);
    allow(ID_STYLE_REPLACE, isCached);
    allow(ID_STYLE_PURGE, isPurgeable);
    allow(ID_STYLE_PURGE_WITH_SUB_STYLES, isPurgeable && !style.GetSubStyles().empty());
    allow(ID_STYLE_CACHE, !isCached && (library & JAx::ReadWriteStyleLibrary));
    allow(ID_STYLE_UPDATE, differs && (library & JAx::ReadWriteStyleLibrary));
    // A style that only the document has can be saved whenever there is a library. One that is in
    // both places can be saved only if the two differ, so with NoChanges both this command and the
    // update are grayed.
    allow(ID_STYLE_SAVE_TO_LIBRARY, isCached && !(library & JAx::NoStyleLibrary) && (!isInBoth || differs));
}

// --- Nodes -----------------------------------------------------------------------------------------------------------

HTREEITEM QVxStylesEditorDialog::FindNodeUnderCursor() const
{
    // The message position is in screen coordinates, while HitTest expects those of the tree.
    CPoint point = PointOf(GetMessagePos());
    m_tree.ScreenToClient(&point);
    return m_tree.HitTest(point);
}

// Gives null for no node, for a collection, and for a style that FindStyle does not find or does
// not let through the current filter.
TQuRef<ZOxStyle> QVxStylesEditorDialog::FindStyleOfNode(HTREEITEM node) const
{
    const QVxStylesEditorItemData* const record = node ? GetRecord(node) : nullptr;
    return record && !record->m_isCollection ? FindStyle(*record) : nullptr;
}
