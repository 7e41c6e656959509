// What the user does with styles of the document in the styles editor.
#include "Control/Styles/Actions/Resources.h"
#include "Control/Styles/NameStyleDialog.h"
#include "Control/Styles/ReplaceStyleDialog.h"
#include "Control/Styles/StyleActions.h"
#include "Control/Styles/StylesEditorDialog.h"
#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "KU/Document.h"
#include "KU/StylesUISupport.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/RibbonComboUpdate.h"
#include "ZOUI/Prompter.h"
#include "Ze/StandardStyle.h"
#include "ZuKy/UnfoldStyle.h"

using RequestData = QVxStylesPropertySheet::QVxStylesRequestData;

// --- New -------------------------------------------------------------------------------------------------------------

void QVxStylesEditorDialog::OnNewButton()
{
    // The pages must hand over what is typed before anything else: if one refuses its input, no
    // style is made.
    if (!m_sheet || !UpdateStyleData(true))
        return;
    if (m_currentCollection == KUxStylesManager::c_LayersCollection) {
        ShowCleanSheet();
        m_sheet->CreateNewStyle(m_selectedStyle); // last: whoever asks for edits ends the entry of the new name
        return;
    }
    if (IsDirty() && !SaveUnsavedEdits())
        return;

    // Taken after the edits are settled, because SaveEdits may select a node anew and so change
    // m_selectedStyle.
    const TQuRef<ZOxStyle> source = m_selectedStyle;
    const TQuRef<ZExStandardStyle> sourceStandard = TQuRefCast<ZExStandardStyle>(source);
    const int basis = sourceStandard ? sourceStandard->GetData().basis : 0;
    QVxNameStyleDialog dialog(this);
    dialog.m_collection = m_currentCollection;
    // The suggested name is, in this order, one that is already waiting, the "copy of" text with
    // the selected style's name, or the current name when no style is selected.
    dialog.m_name = !m_newStyleName.empty() ? m_newStyleName
                    : source                ? JAxUtil::LoadJAxMessage(MSG_STYLE_COPY_OF) + source->GetStyleName()
                                            : m_currentStyleName;
    // On for all collections but the standards. So the dialog shows the option or asks for a
    // standard, not both: the first needs m_option, the second its opposite.
    dialog.m_option = m_currentCollection != ZExStandardStyle::m_sStandardCollectionName;
    dialog.m_showsOption = dialog.m_option && IsDrawing();
    dialog.m_asksStandard =
        !dialog.m_option && (IsDrawing() || m_document->GetDocumentType() == QOxDocument::PartDocument);
    dialog.m_standard = basis;
    if (dialog.DoModal() != IDOK)
        return;

    const TQuRef<ZOxStyle> standard =
        dialog.m_option ? ZExStandardManager::GetCurrentStandardStyle(*m_document) : nullptr;
    // The first way is taken when the user picks another basis. With basis 2, choosing 3 calls
    // CreateNewStyleExtra with 3, while leaving 2 calls CreateNewStyle.
    const TQuRef<ZOxStyle> style =
        dialog.m_asksStandard && dialog.m_standard != basis
            ? m_sheet->CreateNewStyleExtra(m_document, source, dialog.GetName(), &dialog.m_standard)
            : m_sheet->CreateNewStyle(m_document, source, dialog.GetName(), standard);
    if (style) {
        // Kept for the Back button. Selecting the node below runs OnSelchangedTree, which sets
        // m_previous itself, so this value is put in after the selection is done.
        const Selection before = GetSelection();
        if (const HTREEITEM node = FindNode({m_currentCollection, style->GetStyleName()});
            node && m_tree.GetParentItem(node)) { // the library has one of this name
            UpdateStyleState(style);
            SelectNode(node);
        } else
            AddStyle(m_currentCollection, style);
        SetSelectedStyle(style);
        m_previous = before;
        UpdateBackButton();
    }
    ShowCleanSheet();
}

void QVxStylesEditorDialog::ShowCleanSheet()
{
    ClearEditFlags();
    m_sheet->SetIsDirty(false);
    UpdateData(FALSE);
    m_sheet->UpdateStyleValues();
    UpdateButtonStates();
}

// --- Save and rename -------------------------------------------------------------------------------------------------

bool QVxStylesEditorDialog::SaveEdits()
{
    // Returns true when the caller may go on, also when there was nothing worth saving, and false
    // when input was refused or the request failed. After a failed request the marks of the edits
    // stay.
    if (!m_sheet)
        return false;
    m_sheet->SetSaveRequested();
    if (!UpdateStyleData(true))
        return false;
    if (!IsDirty() || ForgetIdleEdits())
        return true;
    if (m_currentCollection == KUxStylesManager::c_LayersCollection)
        return SaveLayers();
    const TQuRef<ZOxStyle> style = GetSelectedStyle();
    if (!style)
        return true;

    RequestData data(style);
    data.m_kind = RequestData::SaveEdits;
    data.m_name = style->GetStyleName();
    if (m_sheet->DoRequest(m_document, data).IsError())
        return false;
    ClearEditFlags();
    m_sheet->SetIsDirty(false);
    // For these two collections the whole tree is made anew, so the node has to be found again by
    // name. Elsewhere refreshing the state of one node is enough.
    if (m_currentCollection == ZExStandardStyle::m_sStandardCollectionName ||
        m_currentCollection == KUxStylesManager::c_LightingCollection) {
        RebuildTree();
        SelectNode(FindNode({m_currentCollection, data.m_name}));
    } else
        UpdateStyleState(data.m_style);
    ShowFollowers(data.m_style);
    UpdateButtonStates();
    return true;
}

// All layers are edited at once. Their nodes are made anew, since any of them may have another name.
bool QVxStylesEditorDialog::SaveLayers()
{
    RequestData data{TQuRef<ZOxStyle>()};
    if (m_sheet->DoRequest(m_document, data).IsError())
        return false;
    ClearEditFlags();
    {
        // Deleting the selected node moves the selection, and OnSelchangedTree would then run
        // while the nodes are half gone. The selection at the end of the block is covered too, so
        // the sheet keeps what it shows.
        const JAxScopedFlag ignoring(m_ignoresSelection);
        const HTREEITEM layers = FindStyleCollectionNode(nullptr, m_currentCollection);
        m_tree.SetRedraw(FALSE);
        // Asks for the first child each time, because a deleted item can't lead to its next
        // sibling.
        while (const HTREEITEM child = m_tree.GetChildItem(layers))
            m_tree.DeleteItem(child);
        InitStylesList(layers, m_currentCollection, false, false, true);
        m_tree.SetRedraw(TRUE);
        if (const HTREEITEM node = FindStyleNode(layers, m_currentStyleName); node && !m_currentStyleName.empty())
            m_tree.SelectItem(node);
    }
    m_sheet->SetIsDirty(false);
    UpdateButtonStates();
    return true;
}

void QVxStylesEditorDialog::OnRenameStyle()
{
    const TQuRef<ZOxStyle> style = GetSelectedStyle();
    if (!style || !UpdateStyleData(true)) // what is edited is saved too
        return;
    QVxNameStyleDialog dialog(this);
    dialog.m_collection = m_currentCollection;
    dialog.m_name = style->GetStyleName();
    dialog.m_caption = JAxUtil::LoadJAxMessage(MSG_STYLE_RENAME);
    if (dialog.DoModal() != IDOK)
        return;

    RequestData data(style);
    data.m_kind = RequestData::Rename;
    data.m_name = dialog.GetName();
    if (m_sheet->DoRequest(m_document, data).IsError())
        return;
    // This has to come before anything is selected. Otherwise OnSelchangedTree would find the
    // editor dirty and ask about edits that the request has already taken.
    ClearEditFlags();
    m_sheet->SetIsDirty(false);
    m_currentStyleName = data.m_name;
    RebuildTree(); // the library may still have a style of the old name
    SetInitialSelectedStyle(data.m_name, m_currentCollection, false);
    ReselectSelectedStyle();
    ClearEditFlags();
    UpdateButtonStates();
}

// --- Replace and purge -----------------------------------------------------------------------------------------------

void QVxStylesEditorDialog::OnReplaceStyle()
{
    const TQuRef<ZOxStyle> style = GetSelectedStyle();
    if (!style)
        return;
    const std::wstring name = style->GetStyleName();
    QVxReplaceStyleDialog dialog(this, {style});
    if (dialog.DoModal() != IDOK || (IsDirty() && !SaveUnsavedEdits()))
        return;

    LeaveStyle();
    const bool isReplaced = m_document
                                ->ProcessChangeRequest(*MakeCounted<QVxReplaceStyleRequest>(
                                    ZOxStyles{style}, dialog.GetReplacementStyle(), dialog.GetPurge()))
                                .IsOk();
    if (isReplaced)
        RebuildTree();
    // LeaveStyle has emptied the name. It is put back if the style still exists, so its node is
    // selected again; after a purge the name stays empty and the collection is selected.
    if (!isReplaced || !dialog.GetPurge())
        m_reselected.style = name;
    ReselectSelectedStyle();
    if (isReplaced && dialog.GetPurge()) {
        ShowChangedCollection();
        ForgetPreviousSelection();
    }
    ClearEditFlags();
    UpdateButtonStates();
}

// Goes to the collection, so that no sheet holds the style that is about to change. It stays in mind as the one to
// select again, without its name.
void QVxStylesEditorDialog::LeaveStyle()
{
    // The cached selection keeps its collection. With the name cleared, ReselectSelectedStyle has
    // no style to look for and falls back to the collection's node.
    CacheSelectedStyleInfo();
    m_reselected.style.clear();
    ReselectSelectedStyle();
}

void QVxStylesEditorDialog::ShowChangedCollection()
{
    m_sheet->DiscardChanges();
    if (!m_selectedStyle) // the sheet lists the styles
        m_sheet->OnRefreshDialog();
}

void QVxStylesEditorDialog::OnPurgeStylePlus()
{
    if (ZOxPrompter::PromptEx(L"qi_QV_PURGE_SUBSTYLES_CONFIRM", this) == IDYES)
        PurgeSingleStyle(true);
}

bool QVxStylesEditorDialog::PurgeSingleStyle(bool withSubStyles)
{
    // Layers are edited together: not all of what was typed goes with the one.
    if (m_currentCollection == KUxStylesManager::c_LayersCollection && IsDirty() && !SaveUnsavedEdits())
        return false;
    const HTREEITEM node = m_tree.GetSelectedItem();
    const TQuRef<ZOxStyle> style = FindStyleOfNode(node);
    if (!style) {
        ForgetPreviousSelection();
        return false;
    }
    if (!ConfirmPurgeOfOffered(this, {style}, withSubStyles))
        return false;

    // Copied, not referred to: rebuilding the tree may replace the records, and the names are
    // needed after that.
    const long record = long(m_tree.GetItemData(node));
    const QVxStylesEditorItemData data = m_records[size_t(record)];
    bool isPurged;
    {
        const JAxScopedFlag purging(m_isPurging); // nobody asks about edits of what goes
        // LeaveStyle may switch m_sheet to the collection's sheet. The reference keeps the style's
        // own sheet, so the checks are turned on again where they were turned off.
        QVxStylesPropertySheet& sheet = *m_sheet;
        sheet.SuppressChecks(true);
        LeaveStyle();
        isPurged =
            m_document->ProcessChangeRequest(*MakeCounted<QVxStyleDeleteReq>(ZOxStyles{style}, withSubStyles)).IsOk();
        const bool isLeft = FindStyle(data) != nullptr; // something uses it, or the library has it too
        // Sub-styles may have nodes elsewhere in the tree, so purging them makes it anew. For a
        // single style its own node is refreshed or deleted.
        if (isPurged && withSubStyles)
            RebuildTree();
        else if (isLeft)
            UpdateStyleState(node, record);
        else
            m_tree.DeleteItem(node);
        if (isLeft)
            m_reselected.style = data.m_styleName;
        // In the remaining case LeaveStyle has already put the selection on the collection.
        if (isLeft || withSubStyles)
            ReselectSelectedStyle();
        if (isPurged)
            ShowChangedCollection();
        sheet.SuppressChecks(false);
    }
    ForgetPreviousSelection();
    UpdateButtonStates();
    return isPurged;
}

// --- The active style ------------------------------------------------------------------------------------------------

void QVxStylesEditorDialog::OnActiveStyle()
{
    const TQuRef<ZOxStyle> style = FindStyleOfNode(m_tree.GetSelectedItem());
    if (!style)
        return;
    // Noted before activating, which may bring the style into the document or change its values.
    // The comparison at the end needs the old state.
    const std::string collection = style->GetCollectionName();
    const KUxStyleValues before = style->GetValues();
    const bool wasCached = style->IsCached();
    ActivateStyle(m_document, style, this);
    if (collection == KUxStylesManager::c_LightingCollection)
        ZOxRibbonComboUpdate::UpdateRibbonCombo();

    // Asked for instead of assumed: if activation didn't happen, another style is still the active
    // one. The comparison of names below stops in that case.
    const TQuRef<ZOxStyle> active = QVxStylesEditorGetActiveStyle(m_document, collection);
    BoldActiveStyle(active);
    ShowFollowers(active);
    m_sheet->SetStyleActive(active);
    if (!active || active->GetStyleName() != style->GetStyleName())
        return;
    UpdateStyleState(active);
    // The document has its own one now, or it has changed so that it could become the active one.
    if ((!wasCached || active->GetValues() != before) && !IsDirty())
        SetSelectedStyle(active);
}

// Some collections have their active styles from that of another one, which may have brought them into the document.
void QVxStylesEditorDialog::ShowFollowers(const TQuRef<ZOxStyle>& style)
{
    if (!style)
        return;
    const auto show = [&](const char* collection) {
        const TQuRef<ZOxStyle> active = QVxStylesEditorGetActiveStyle(m_document, collection);
        const HTREEITEM node = FindStyleCollectionNode(nullptr, collection);
        if (active && node && m_filterType != StylesFilterType::StylesOfStandard && !FindStyleNode(node, active))
            _InsertStyleToTree(node, active, false);
        if (QVxStylesEditorIsActiveStyle(m_document, active)) // not in assemblies
            BoldActiveStyle(active);
    };
    const QOxStylesDocSupport* const support = GetDocSupport();
    const bool isRule = support && support->GetActiveSheetMetalRule() == style;
    // A rule can bring a material, and a material brings its rendering style. So the rendering
    // collection is shown for a rule whose material follows it as well as for a material itself.
    const bool hasNewMaterial = isRule && support->DoesMaterialFollowRule();
    if (isRule && support->DoesUnfoldFollowRule())
        show(ZUxSheetMetalUnfoldStyle::c_CollectionName);
    if (hasNewMaterial)
        show(KUxStylesManager::c_MaterialCollection);
    if (hasNewMaterial || style->GetCollectionName() == std::string_view(KUxStylesManager::c_MaterialCollection))
        show(KUxStylesManager::c_RenderingCollection);
}

void QVxStylesEditorDialog::OnDblClickTreeCtrl(NMHDR*, LRESULT* result)
{
    *result = TRUE;
    const HTREEITEM node = FindNodeUnderCursor();
    const TQuRef<ZOxStyle> style = FindStyleOfNode(node);
    const QVxStylesEditorPluginEntry* const entry = style ? FindEntry(style->GetCollectionName()) : nullptr;
    // SelectItem runs OnSelchangedTree, which puts the old selection back when the user cancels.
    // The last check catches that; without it OnActiveStyle, which works on the selected node,
    // would activate the wrong style.
    if (!entry || !entry->m_isActiveAllowed || !m_tree.SelectItem(node) || m_tree.GetSelectedItem() != node)
        return;
    OnActiveStyle();
}
