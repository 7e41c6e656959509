/*
 * Leads from a selection to its entry in the model browser, selects that entry where needed and
 * scrolls to it. FindEntry takes the path of the selection itself or, for sketch geometry and
 * tolerance annotations, that of a node standing in for it. The commands for bodies and welds
 * search in their own way, but share SelectOnly, which changes the selection of the running
 * command, and Reveal, which makes the entry visible. An empty path means throughout that nothing
 * was found.
 */
#include "Command/Browser/FindInBrowserCmd.h"

#include "Command/Browser/Resources.h"
#include "Command/View/Resources.h"
#include "MFC/CmdUI.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvSrv/Assembly/AssemblyUtil.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "QvSrv/Selection/Sketch/SketchRigidSetInstSelection.h"
#include "QvSrv/Selection/Sketch/SketchTextSelection.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Annotation/3daSelection.h"
#include "Scene/Part/DummyBodyNodeSelection.h"
#include "Scene/Sketch3D/ConstraintSelection.h"
#include "Util/BrowserFolderUtil.h"
#include "Util/Util.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/DockableWindowManager.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/AssemblyFeature.h"
#include "ky/Part/Body.h"

namespace {
// In which the selected thing is drawn. Empty for what has an entry of its own.
TQuRef<KYxNode> GetSketchAround(const SmartPtr<ZOxSelection>& selection)
{
    // Has to come first: it matters for a selection that one of the tests below would match as
    // well.
    if (selection->IsA<QVxSketchRigidSetInstSelection>())
        return {};
    // A kind added here must derive from WUxSketchSelection, as the result of the cast is used
    // untested.
    if (selection->IsA<WUxSketchGeomSelection, QVxSketchTextSelection, WUxDimensionSelection>())
        return DynamicCast<WUxSketchSelection>(selection)->GetSketch();
    if (selection->IsA<J4xSketch3dGeomSelection>())
        return DynamicCast<J4xSketch3dSelection>(selection)->GetSketch3d();
    if (selection->IsA<J4xConstraintSelection>())
        return DynamicCast<J4xConstraintSelection>(selection)->GetSketch3d();
    return {};
}

TQuRef<KYxNode> GetAssemblyFeatureOf(const KYxNode& sketch)
{
    // The first dependent that is an assembly feature wins; without one the result is null.
    for (const TQuRef<KYxNode>& dependent : sketch.GetDependents())
        if (TQuRefCast<KYxAssemblyFeature>(dependent))
            return dependent;
    return {};
}

bool IsOne(const SmartPtr<ZOxSelectionSet>& selected)
{
    return selected && selected->GetCount() == 1;
}

// The sketch around the only thing that is selected, or the tolerance feature of which all selected annotations tell.
TQuRef<KYxNode> GetStandIn(const SmartPtr<ZOxSelectionSet>& selected)
{
    const auto featureOf = [](const SmartPtr<ZOxSelection>& selection) {
        const auto annotation = DynamicCast<QVx3daSelection>(selection);
        return annotation ? annotation->GetToleranceFeature() : nullptr;
    };
    // Needs a set that isn't empty. Three annotations of one feature give that feature; if one of
    // them belongs to another, the result is null, since a sketch is looked for only around a
    // single selection.
    const TQuRef<ZEx3daToleranceFeature> feature = featureOf(selected->GetFirst());
    if (feature && std::ranges::all_of(selected->GetSelections(),
                                       [&](const SmartPtr<ZOxSelection>& each) { return featureOf(each) == feature; }))
        return feature;
    return IsOne(selected) ? GetSketchAround(selected->GetFirst()) : nullptr;
}

// Empty when the browser has nothing for what is selected.
QExAbsPath FindEntry(const SmartPtr<ZOxSelectionSet>& selected)
{
    const TQuRef<KYxNode> standIn = selected && !selected->IsEmpty() ? GetStandIn(selected) : nullptr;
    // The first selection is enough to locate the entry, even when several annotations share the
    // feature.
    const SmartPtr<VOxSelection> seen = standIn ? VOxToSceneSelection(selected->GetFirst()) : nullptr;
    if (!seen)
        return IsOne(selected) ? QVxBrowserFolderUtil::GetSelectionsPath(selected->GetFirst()) : QExAbsPath();
    // A sketch on which an assembly feature depends is looked up as that feature, otherwise as
    // itself.
    const TQuRef<KYxNode> feature = GetAssemblyFeatureOf(*standIn);
    return QVxPathUtil::FindBrowserPath(seen->GetPath(), feature ? feature : standIn);
}

void BringBrowserToFront()
{
    QojDockablePane* pane = ZOxDockableWindowManager::GetDockableWindowByInternalName(L"model");
    if (pane && !pane->IsActiveTab())
        pane->SetActiveTab();
}

// 0: there is no browser.
int Reveal(const ZOxSceneDoc* document, const QExAbsPath& path)
{
    ZOxBrowserView* browser = QVxUtil::FindActiveBrowserView(document);
    if (!browser)
        return 0;
    if (!path.IsEmpty() && !browser->EnsureVisibleItem(path))
        ZOxUIUtil::OfferHelpHowTo(ID_FIND_IN_BROWSER, MSG_NOT_IN_BROWSER); // a filter hides it
    return 1;
}

SmartPtr<ZOxSelectionSet> GetSelected(const ZOxView& view)
{
    ZOxCommand* command = view.GetDocument()->UI()->GetActiveCommand();
    return command ? command->GetSelectionSet() : nullptr;
}

void SelectOnly(const SmartPtr<ZOxSelectionSet>& selected, const QExAbsPath& path)
{
    const auto found = MakeCounted<ZOxSelectionSet>();
    // If no selection can be made for the path, the set ends up empty rather than keeping its old
    // contents.
    if (const SmartPtr<ZOxSelection> selection = QVxBrowserHelper::MakeSelection(path))
        found->Add(selection);
    selected->SetSelections(found);
}
} // namespace

// --- Of anything -----------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxFindInBrowserCmd, ZOxViewCmd)
BEGIN_MESSAGE_MAP(QVxFindInBrowserCmd, ZOxViewCmd)
ON_COMMAND(ID_FIND_IN_BROWSER, OnCommand)
ON_UPDATE_COMMAND_UI(ID_FIND_IN_BROWSER, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_VIEW, OnExtendContextMenu)
END_MESSAGE_MAP()

int QVxFindInBrowserCmd::OnExecute()
{
    const SmartPtr<ZOxSelectionSet> selected = GetSelected(*GetView());
    const QExAbsPath path = FindEntry(selected);
    // Past this point selected isn't null and holds something, which GetStandIn relies on.
    if (path.IsEmpty())
        return 1;
    if (GetStandIn(selected))
        SelectOnly(selected, path); // as in the browser
    BringBrowserToFront();
    return Reveal(GetView()->GetDocument(), path);
}

int QVxFindInBrowserCmd::OnExtendContextMenu(void* data)
{
    const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data);
    // The same search as in OnExecute, so the menu offers the command only when there is an entry
    // to go to.
    if (!FindEntry(extender.GetSelectionSet()).IsEmpty())
        extender.GetMenuContext()->AppendMenuResource(IDM_FIND_IN_BROWSER);
    return 0;
}

// --- Of bodies -------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxFindInBodyFolderCmd, ZOxViewCmd)
BEGIN_MESSAGE_MAP(QVxFindInBodyFolderCmd, ZOxViewCmd)
ON_COMMAND(ID_FIND_IN_BODY_FOLDER, OnCommand)
ON_UPDATE_COMMAND_UI(ID_FIND_IN_BODY_FOLDER, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_SELECTION, OnExtendContextMenu)
END_MESSAGE_MAP()

int QVxFindInBodyFolderCmd::OnExecute()
{
    const SmartPtr<ZOxSelectionSet> selected = GetSelected(*GetView());
    const auto placeholder = IsOne(selected) ? DynamicCast<QIxDummyBodyNodeSelection>(selected->GetFirst()) : nullptr;
    QExAbsPath path = placeholder ? QVxBrowserFolderUtil::GetSelectionsPath(placeholder) : QExAbsPath();
    // Shortens path as well: from A, B, body it takes the body and leaves A, B, which is then
    // turned into the scene path of the component.
    const TQuRef<QExEntry> entry = QVxBrowserFolderUtil::PopLastEntry(path);
    const auto body = entry ? TQuRefCast<KYxBody>(entry->GetObject()) : nullptr;
    VOxScenePath component;
    // Ends with 0 when there is no body to look for, but with 1 below when the body has no entry.
    if (!body || !QVxPathUtil::PathToPath(path, component))
        return 0;
    const QExAbsPath inFolder = QVxPathUtil::FindBrowserPath(component, body);
    if (inFolder.IsEmpty())
        return 1;
    // Selected before it is revealed; path is of no more use here, as it has lost its last entry.
    SelectOnly(selected, inFolder);
    return Reveal(GetView()->GetDocument(), inFolder);
}

int QVxFindInBodyFolderCmd::OnExtendContextMenu(void* data)
{
    const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data);
    // Tests just the kind of selection. Whether a body can be found is left to OnExecute.
    if (IsOne(extender.GetSelectionSet()) && extender.GetSelectionSet()->GetFirst()->IsA<QIxDummyBodyNodeSelection>())
        extender.GetMenuContext()->AppendMenuResource(IDM_FIND_IN_BODY_FOLDER);
    return 0;
}

// --- Of welds --------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxFindWeldingSymbolCmd, ZOxDocCmd)
BEGIN_MESSAGE_MAP(QVxFindWeldingSymbolCmd, ZOxDocCmd)
ON_COMMAND(ID_FIND_WELDING_SYMBOL, OnCommand)
ON_UPDATE_COMMAND_UI(ID_FIND_WELDING_SYMBOL, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_SELECTION, OnExtendContextMenu)
END_MESSAGE_MAP()

int QVxFindWeldingSymbolCmd::OnExecute()
{
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    const auto weld = IsOne(selected) ? DynamicCast<QVxAssemblyFeatureSelection>(selected->GetFirst()) : nullptr;
    const auto* util = TQu::StaticInterfaceSet().Find<QOxAssemblyUtil>(JAxGuidForQOxAssemblyUtil);
    // Either a missing weld or a missing interface gives an empty path, and the command ends
    // without touching the selection.
    const QExAbsPath symbol =
        weld && util ? util->FindWeldingSymbol(QVxBrowserFolderUtil::GetSelectionsPath(weld)) : QExAbsPath();
    if (symbol.IsEmpty())
        return 1;
    SelectOnly(selected, symbol);
    Reveal(GetActiveDocument(), symbol);
    // Zooms to what is selected, so SelectOnly must have run before. The result of Reveal is
    // ignored, and the zoom follows even without a browser.
    ZOxUtil::InvokeCommand(ID_ZOOM_SELECTED, nullptr, true);
    return 1;
}

void QVxFindWeldingSymbolCmd::OnUpdateCommand(CCmdUI* ui)
{
    // The base goes first, so that it can't enable again what is disabled below.
    ZOxDocCmd::OnUpdateCommand(ui);
    if (!ZOxDocUtil::IsCommandEnabledInLWMode(GetActiveDocument()))
        ui->Enable(FALSE);
}

int QVxFindWeldingSymbolCmd::OnExtendContextMenu(void* data)
{
    const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data);
    const SmartPtr<ZOxSelection> first =
        IsOne(extender.GetSelectionSet()) ? extender.GetSelectionSet()->GetFirst() : nullptr;
    if (!first || !first->IsA<QVxAssemblyFeatureWeldBeadSelection, QVxAssemblyFeatureCosmeticWeldSelection>())
        return 0;
    // Both kinds let through above must derive from QVxAssemblyFeatureSelection, since the cast
    // isn't tested.
    const TQuRef<KYxAssemblyFeature> weld = DynamicCast<QVxAssemblyFeatureSelection>(first)->Feature();
    // The command is offered for consumed welds only; for others the menu stays as it is.
    if (weld && weld->IsConsumed())
        extender.GetMenuContext()->AppendMenuResource(IDM_FIND_WELDING_SYMBOL);
    return 0;
}
