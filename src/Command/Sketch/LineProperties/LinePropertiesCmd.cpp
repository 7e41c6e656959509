/*
 * Opens the line properties dialog for selected sketch objects, switches the line properties of
 * sketches off and on, and keeps the toolbar and menu entries in step. The handlers decide mainly
 * by two things, the sketch being edited and the pre-selection; for the toggle the edited sketch
 * goes first. The toolbar window is looked up at each use and may be missing, so its users check
 * for null. The toggle changes sketches through a change request, and the toolbar follows when
 * that succeeds.
 */
#include "Command/Sketch/LineProperties/LinePropertiesCmd.h"

#include "Command/Sketch/LineProperties/LinePropertiesContainerWnd.h"
#include "Command/Sketch/LineProperties/LinePropertiesDlg.h"
#include "Command/Sketch/LineProperties/LinePropertiesSelection.h"
#include "Command/Sketch/LineProperties/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "MFC/App.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/LegacyAddIns.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandEvents.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"
#include "ky/Part/ClientFeature.h"

IMPLEMENT_DYNAMIC(QVxLinePropertiesCmd, ZOxDocStateCmd)

BEGIN_MESSAGE_MAP(QVxLinePropertiesCmd, ZOxDocStateCmd)
ON_COMMAND(ID_LINE_PROPERTIES, OnCommand)
ON_COMMAND(ZOX_UNDO_REDO_EVENT, OnUndoRedoEvent)
ON_COMMAND(ID_HIDE_FORMAT, OnCheckToggle)
ON_UPDATE_COMMAND_UI(ID_LINE_PROPERTIES, OnUpdateLineProperties)
ON_UPDATE_COMMAND_UI(ID_HIDE_FORMAT, OnUpdateToggle)
ON_UPDATE_COMMAND_UI(IDC_LINE_PROPERTIES_BAR, OnUpdateToolBar)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
ON_FRAMEWORK_EVENT(ZOX_SYSTEM_UNIT_CHANGE, OnSystemUnitChange)
END_MESSAGE_MAP()

using Selection = QVxLinePropertiesSelection;

// Compares the add-in found for the document's subtype with one fixed id. Without a document or a
// subtype the answer is no.
bool QVxLinePropertiesCmd::IsCableAndHarness(const ZOxSceneDoc* document)
{
    const ZOxDocSubType* subType = document ? document->GetDocSubType() : nullptr;
    return subType && ZOxLegacyAddIns::Find(subType->GetCLSID()) == L"{C6107C9D-C53F-4323-8768-F65F857F9F5A}";
}

QVxLinePropertiesContainerWnd* QVxLinePropertiesCmd::GetToolbar()
{
    return QVxLinePropertiesContainerWnd::Find();
}

TQuRef<TQuIDed> QVxLinePropertiesCmd::GetEditedSketch() const
{
    using Context = ZOxSceneDoc::ECommandContext;
    // A context may exist without being edited, hence the second test. A flat sketch is looked for
    // before one in space.
    for (const Context kind : {Context::Sketch, Context::Sketch3d})
        if (const QVxCommandCtx* context = GetDocument()->GetCommandContext(kind, false);
            context && context->IsEditing())
            return context->GetEditedObject();
    return {};
}

bool QVxLinePropertiesCmd::IsForSelection() const
{
    const ZOxSelectionSet& selections = *GetPreSelectionSet();
    // Matters in cable and harness documents alone: there a single selection in space rules out
    // the whole set.
    const auto isWire = [](const SmartPtr<ZOxSelection>& each) { return Selection(each).IsInSpace(); };
    return Selection::IsOnlySketched(selections) &&
           !(IsCableAndHarness(GetDocument()) && std::ranges::any_of(selections.GetSelections(), isWire));
}

// --- The dialog ------------------------------------------------------------------------------------------------------

void QVxLinePropertiesCmd::OnActivate()
{
    ZOxDocStateCmd::OnActivate();
    if (!GetPreSelectionSet()->IsEmpty()) {
        // Modal, so the toolbar below is refreshed after the dialog has closed and can show what
        // was changed in it. With nothing selected just the refresh happens.
        LinePropertiesDlg dialog;
        dialog.DoModal();
    }
    if (QVxLinePropertiesContainerWnd* toolbar = GetToolbar(); toolbar && toolbar->IsWindowVisible())
        toolbar->UpdateToolBarUI(true);
}

void QVxLinePropertiesCmd::OnUpdateLineProperties(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    // all_of is true for an empty set, so the command is off without a selection as well. One
    // selection that isn't derived is enough to pass this test.
    if (std::ranges::all_of(GetPreSelectionSet()->GetSelections(), QVxSketchUtil::IsDerivedGeomSelection) ||
        !IsForSelection())
        ui->Enable(FALSE);
}

// A sketch of the assembly that an application has made and keeps to itself.
static bool IsKeptByClient(const SmartPtr<ZOxSelection>& selection)
{
    const auto sketch = DynamicCast<QVxAssemblyFeatureSketchSelection>(selection);
    return sketch && sketch->GetSketch() && KYxClientFeature::IsNonEditableElement(*sketch->GetSketch());
}

int QVxLinePropertiesCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const ZOxSceneDocUI* views = GetActiveDocument()->UI();
    // The entry is left out in drawings and while a command other than the static one is active.
    if (GetDocument()->GetDocumentType() == QOxDocument::DrawingDocument ||
        views->GetActiveCommand() != views->GetStaticCommand() || !IsForSelection() ||
        std::ranges::any_of(GetPreSelectionSet()->GetSelections(), IsKeptByClient))
        return 0;
    // The item count as position puts the entry at the end.
    extender->GetMenuContext()->InsertMenuW(UINT(extender->GetMenu()->GetMenuItemCount()), MF_BYPOSITION,
                                            ID_LINE_PROPERTIES, JAxUtil::LoadJAxMessage(MSG_LINE_PROPERTIES));
    return 0;
}

// --- Sketches without line properties --------------------------------------------------------------------------------

void QVxLinePropertiesCmd::OnUpdateToggle(CCmdUI* ui)
{
    const QVxLinePropertiesContainerWnd* toolbar = GetToolbar();
    if (!toolbar)
        return ui->Enable(FALSE);
    bool isEnabled = false, isSuppressed = false;
    // An edited sketch is asked itself. For a selection the toolbar's own state counts, and
    // Undefined greys the entry out.
    if (const auto edited = TQuRefCast<KYxNode>(GetEditedSketch())) {
        isEnabled = toolbar->IsEnabled();
        isSuppressed = KYxLineProperties::IsSuppressed(*edited);
    } else if (toolbar->IsEnabled() && toolbar->IsApplicable() && !GetPreSelectionSet()->IsEmpty()) {
        isEnabled = toolbar->GetToggleState() != QVxLinePropertiesContainerWnd::Undefined;
        isSuppressed = toolbar->GetToggleState() == QVxLinePropertiesContainerWnd::Suppressed;
    }
    ui->Enable(isEnabled);
    ui->SetCheck(isEnabled && isSuppressed);
}

void QVxLinePropertiesCmd::OnCheckToggle()
{
    QVxLinePropertiesContainerWnd* toolbar = GetToolbar();
    if (!toolbar)
        return;
    // Several selections can lead to the same sketch, which goes into the request once.
    std::vector<TQuRef<KYxNode>> sketches;
    if (const auto edited = TQuRefCast<KYxNode>(GetEditedSketch()))
        sketches.push_back(edited);
    else
        for (const SmartPtr<ZOxSelection>& each : GetPreSelectionSet()->GetSelections())
            if (const Selection selection(each);
                selection.IsSketch() && std::ranges::find(sketches, selection.node) == sketches.end())
                sketches.push_back(selection.node);
    if (sketches.empty())
        return;
    // The first sketch decides for all. If it is suppressed and the second is not, both are to be
    // shown afterwards.
    const bool isSuppressed = !KYxLineProperties::IsSuppressed(*sketches.front());
    const CWaitCursor wait;
    const auto request = MakeCounted<QVxSketchGeomAttrsToggleRequest>(sketches, isSuppressed);
    // A request that fails leaves the toolbar showing the old state.
    if (GetDocument()->ProcessChangeRequest(*request).IsOk())
        toolbar->SetToggleState(isSuppressed ? QVxLinePropertiesContainerWnd::Suppressed
                                             : QVxLinePropertiesContainerWnd::Shown);
}

// --- The toolbar -----------------------------------------------------------------------------------------------------

void QVxLinePropertiesCmd::OnUpdateToolBar(CCmdUI* ui)
{
    const int type = GetDocument()->GetDocumentType();
    const QVxLinePropertiesContainerWnd* toolbar = GetToolbar();
    const bool isEditing = bool(GetEditedSketch());
    // Drawings count just while one of their sketches is edited. In parts and assemblies a fitting
    // selection will do too.
    const bool hasLines = type == QOxDocument::PartDocument || type == QOxDocument::AssemblyDocument ||
                          (type == QOxDocument::DrawingDocument && isEditing);
    if (!hasLines)
        ui->Enable(FALSE);
    else if (toolbar)
        ui->Enable(isEditing || (!GetPreSelectionSet()->IsEmpty() && toolbar->IsApplicable()));
}

void QVxLinePropertiesCmd::OnUndoRedoEvent()
{
    // Undo and redo can change line properties without going through the toolbar, so it is
    // refreshed here.
    if (QVxLinePropertiesContainerWnd* toolbar = GetToolbar())
        toolbar->Refresh(true);
}

int QVxLinePropertiesCmd::OnSystemUnitChange(void*)
{
    // The window handle is tested too, as a toolbar object without a window has no list to refill.
    if (QVxLinePropertiesContainerWnd* toolbar = GetToolbar(); toolbar && toolbar->m_hWnd)
        toolbar->RefillWeights();
    return 0;
}
