/*
 * Switches browser filters and shows their state. QVxBrowserFilterCmd sends a request with its
 * type to the active document, while the command for part features changes the arrangement itself.
 * Ticks are read back from the arrangement, or from the preferences for extended names, whenever
 * the menu is updated, so no command stores whether its filter is on. The group at the end creates
 * the commands for one document.
 */
#include "Command/Browser/Filter/FilterCommands.h"

#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "QE/DocManager.h"
#include "QvQeObjects/Resources.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Util.h"

namespace {
QExArrangement* GetArrangement(const ZOxSceneDoc* document) // null when it has no browser
{
    const QExDocManager* browser = document ? QExDocManager::Of(document->GetTQuDb()) : nullptr;
    return browser ? browser->GetPathTranslator().get() : nullptr;
}

void ShowTick(CCmdUI* ui, const ZOxSceneDoc* document, const JAxStringResource& filter)
{
    // Without an arrangement the tick is left as it was.
    if (const QExArrangement* arrangement = GetArrangement(document))
        ui->SetCheck(arrangement->Filtered(filter));
}
} // namespace

void QVxBrowserFilterCmd::OnActivate()
{
    GetActiveDocument()->ProcessNoTxnRequest(*MakeCounted<QVxBrowserFilterRequest>(m_type));
    // A filter concerns one document, so updating its views is enough. Extended names are a
    // preference that the documents share, so the views of every open document have to be updated
    // below.
    if (m_type != QVxBrowserFilterRequest::ExtendedNames)
        return GetActiveDocument()->UpdateViews();
    for (const auto& document : ZOxUtil::GetApp()->GetDocuments())
        document->UI()->UpdateViews(ZOX_UPDATE_DISPLAY);
}

void QVxBrowserFilterCmd::OnUpdateFilter(CCmdUI* ui)
{
    using enum QVxBrowserFilterRequest::EFilterType;
    OnUpdateCommand(ui);
    // This tick comes from the preferences, so it must return before the arrangement is asked.
    if (m_type == ExtendedNames)
        return ui->SetCheck(KAxUtil::GetPreferences()->GetPartPreferences()->GetExtendedNames());
    // Relies on the order of the enum: a type placed between AllWeldBeads and UnconsumedWeldBeads
    // is treated as a weld bead filter too.
    const bool needsWholeModel = m_type == Notes || (m_type >= AllWeldBeads && m_type <= UnconsumedWeldBeads);
    // Warnings, for example, go straight to ShowTick in any mode. Notes do so only while the
    // document allows the command; otherwise they are disabled below and ticked.
    if (!needsWholeModel || ZOxDocUtil::IsCommandEnabledInLWMode(GetActiveDocument()))
        return ShowTick(ui, GetActiveDocument(), QVxBrowserFilterRequest::GetFilter(m_type));
    ui->Enable(false);
    if (m_type == Notes)
        ui->SetCheck(true); // there are none
}

BEGIN_MESSAGE_MAP(QVxBrowserWeldBeadsShowAllFilterCmd, ZOxDocCmd)
ON_COMMAND(ID_FILTER_ALL_WELD_BEADS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_FILTER_ALL_WELD_BEADS, OnUpdateFilter)
ON_FRAMEWORK_EVENT(ZOX_MENU_SELECTION, OnExtendContextMenu)
END_MESSAGE_MAP()

int QVxBrowserWeldBeadsShowAllFilterCmd::OnExtendContextMenu(void* data)
{
    const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data);
    const SmartPtr<ZOxSelectionSet>& selected = extender.GetSelectionSet();
    if (selected && selected->GetCount() == 1 && selected->GetFirst()->IsA<QVxAssemblyFeatureWeldBeadSelection>())
        extender.GetMenuContext()->AppendMenuResource(IDM_WELD_BEAD_FILTERS);
    return 0;
}

BEGIN_MESSAGE_MAP(QVxBrowserPartVolumeFeatureFilterCmd, ZOxDocCmd)
ON_COMMAND(ID_FILTER_PART_FEATURES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_FILTER_PART_FEATURES, OnUpdateFilter)
END_MESSAGE_MAP()

void QVxBrowserPartVolumeFeatureFilterCmd::OnActivate()
{
    QExArrangement* arrangement = GetArrangement(GetActiveDocument());
    if (!arrangement)
        return;
    // Works as a switch: a filter that is set is removed, one that isn't is added. No request is
    // sent, so the views have to be updated here.
    if (arrangement->Filtered(MSG_QV_FILTER_PART_FEATURES))
        arrangement->RemoveFilter(MSG_QV_FILTER_PART_FEATURES);
    else
        arrangement->AddFilter(MSG_QV_FILTER_PART_FEATURES);
    GetActiveDocument()->UpdateViews();
}

void QVxBrowserPartVolumeFeatureFilterCmd::OnUpdateFilter(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    ShowTick(ui, GetActiveDocument(), MSG_QV_FILTER_PART_FEATURES);
}

QVxBrowserFilterCommandGroup::QVxBrowserFilterCommandGroup(ZOxSceneDoc* document) : ZOxDocCommandGroup(document)
{
    // Each command is handed over to the group as a unique_ptr. A new filter command has to be
    // added here to belong to it.
    Add(std::make_unique<QVxBrowserWarningFilterCmd>(document));
    Add(std::make_unique<QVxBrowserNoteFilterCmd>(document));
    Add(std::make_unique<QVxBrowserWorkFeaturesFilterCmd>(document));
    Add(std::make_unique<QVxBrowserUCSFilterCmd>(document));
    Add(std::make_unique<QVxBrowserWeldBeadsShowAllFilterCmd>(document));
    Add(std::make_unique<QVxBrowserWeldBeadsShowConsumedFilterCmd>(document));
    Add(std::make_unique<QVxBrowserWeldBeadsShowUnconsumedFilterCmd>(document));
    Add(std::make_unique<QVxBrowserDocumentFilterCmd>(document));
    Add(std::make_unique<QVxBrowserPartVolumeFeatureFilterCmd>(document));
    Add(std::make_unique<QVxBrowserExtendedNamesFilterCmd>(document));
}
