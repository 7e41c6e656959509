/*
 * Lets the user try out density and scale for curvature combs before they are stored. Opening the
 * step collects the curves that have combs and the present values. A preview hides the stored comb
 * nodes of each sketch in view and adds temporary nodes with the trial values beside them.
 * Applying removes the preview and sends one change request for all collected curves. The preview
 * flag and the lists of hidden and temporary nodes must stay in step, which is why ClearPreview
 * comes before a new preview, a request, a reload of the curves and the end of the step.
 */
#include "Command/Analysis/ModifyCurvatureCmd.h"

#include "Command/Analysis/Curvature/Resources.h"
#include "Command/Analysis/DisplayCurvature.h"
#include "Command/Analysis/ModifyCurvatureDlg.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Analysis/CombRequests.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"

#include <algorithm>
#include <set>

// --- The step --------------------------------------------------------------------------------------------------------

QVxModifyCurvatureCmdState::~QVxModifyCurvatureCmdState() = default;

bool QVxModifyCurvatureCmdState::OnOpen()
{
    DisplayCurvature::GetAllGeomes(GetDocument(), m_curves);
    // Both values have to be in place before the dialog is initialised, because its sliders start
    // from them.
    DisplayCurvature::GetDensityAndScale(GetDocument(), density, scale);
    SetDialog(std::make_unique<QVxModifyCurvatureDialog>(*this));
    return true;
}

void QVxModifyCurvatureCmdState::OnTerminate(int64_t reason)
{
    // Stored combs that a preview has hidden would otherwise stay hidden after the step.
    ClearPreview();
    m_curves.clear();
    QVxDialogState::OnTerminate(reason);
}

void QVxModifyCurvatureCmdState::OnAnswered(bool isConfirmed)
{
    // Cancelling needs no work here, since OnTerminate takes the preview away.
    if (!isConfirmed)
        return;
    // Apply has removed the preview even when the request was refused; the dialog's own StayOpen
    // shows it again.
    if (!Apply())
        return StayOpen();
    if (const ZOxSceneDoc* document = GetActiveDocument())
        document->GetPreSelectionSet()->RemoveAll();
}

// Undo may have taken combs away, or brought others back.
void QVxModifyCurvatureCmdState::OnModelChanged()
{
    if (!IsOpen())
        return;
    // ClearPreview resets the flag, so it is kept beforehand. The values set by the user are kept
    // too; only the curves are read again.
    const bool wasPreviewing = m_isPreviewing;
    ClearPreview();
    DisplayCurvature::GetAllGeomes(GetDocument(), m_curves);
    if (wasPreviewing)
        Preview(density, scale);
}

bool QVxModifyCurvatureCmdState::Apply()
{
    ClearPreview();
    // Without curves there is nothing to change, and that counts as success, so the dialog need
    // not stay open.
    return m_curves.empty() ||
           GetDocument()
               ->ProcessChangeRequest(*MakeCounted<QVxModifyCurvatureRequest>(m_curves, density, scale))
               .IsOk();
}

// --- The preview -----------------------------------------------------------------------------------------------------

namespace {
// Its combs can be seen: it is shown, or edited.
bool IsSketchInView(ZOxSceneDoc& document, const TQuRef<KYxNode>& sketch)
{
    using Context = ZOxSceneDoc::ECommandContext;
    // A hidden sketch still counts while it is the object being edited in a 2D or 3D sketch
    // context. An empty reference gives false.
    return sketch && (sketch->IsVisible() ||
                      std::ranges::any_of(std::array{Context::Sketch, Context::Sketch3d}, [&](Context kind) {
                          const QVxCommandCtx* context = document.FindActiveContext(kind);
                          return context && context->GetEditedObject() == sketch;
                      }));
}
} // namespace

void QVxModifyCurvatureCmdState::Preview(int previewDensity, float previewScale)
{
    // Earlier preview nodes are children of the sketch as well, and ShowPreviewIn would take them
    // for stored combs if they were still there.
    ClearPreview();
    // Set even if no sketch turns out to be in view, so that OnModelChanged tries again when the
    // model changes.
    m_isPreviewing = true;
    std::set<TQuRef<QVxSketchNodeBase>> sketches;
    // ShowPreviewIn handles all combs of a sketch at once, so each sketch may be passed only once.
    // With three curves in one sketch, the first insert succeeds and the other two are skipped.
    for (const TQuRef<KYxNode>& curve : m_curves)
        if (curve && IsSketchInView(*GetDocument(), DisplayCurvature::GetSketch(*curve)))
            if (const TQuRef<QVxSketchNodeBase> sketch = DisplayCurvature::GetSketchNode(*curve);
                sketch && sketches.insert(sketch).second)
                ShowPreviewIn(sketch, {previewDensity, previewScale});
    UpdateViews();
}

void QVxModifyCurvatureCmdState::ShowPreviewIn(const TQuRef<QVxSketchNodeBase>& sketch, const KYxCombValues& values)
{
    // Goes through a copy of the children, because AddChild below extends the list and the new
    // nodes must not be visited in turn.
    for (const TQuRef<VOxSceneNode>& child : std::vector(sketch->GetChildren())) {
        const auto stored = TQuRefCast<QVxATCurvatureCombCurveDLNode>(child);
        if (!stored || !stored->GetGeometry())
            continue;
        stored->SetVisible(false);
        // Remembered so that ClearPreview shows just the nodes that were hidden here.
        m_hidden.push_back(stored);
        const auto preview = TQuNew<QVxATCurvatureCombCurveDLNode>(*sketch->GetSegment());
        preview->Show(*stored->GetGeometry(), values, *sketch);
        sketch->AddChild(preview);
        m_previews.emplace_back(preview);
    }
}

void QVxModifyCurvatureCmdState::ClearPreview()
{
    // Makes a second call harmless: without a preview, neither the nodes nor the views are
    // touched.
    if (!std::exchange(m_isPreviewing, false))
        return;
    for (const TQuRef<QVxATCurvatureCombCurveDLNode>& stored : std::exchange(m_hidden, {}))
        if (stored)
            stored->SetVisible(true);
    m_previews.clear();
    UpdateViews();
}

void QVxModifyCurvatureCmdState::UpdateViews() const
{
    if (const ZOxSceneDoc* document = GetActiveDocument())
        document->UI()->UpdateViews(ZOX_UPDATE_SCENE);
}

// --- The command -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxModifyCurvatureCmd, ZOxDocStateCmd)
ON_COMMAND(ID_MODIFY_CURVATURE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_MODIFY_CURVATURE, OnUpdateModify)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

// While a component is edited in its place, its combs are meant.
bool QVxModifyCurvatureCmd::IsDocumentEdited() const
{
    return !GetDocument()->GetInPlaceEditor()->IsConnected();
}

void QVxModifyCurvatureCmd::OnUpdateModify(CCmdUI* ui)
{
    // The base decides first; after that the command can only be disabled, not enabled.
    OnUpdateCommand(ui);
    if (!IsDocumentEdited())
        ui->Enable(FALSE);
}

int QVxModifyCurvatureCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const ZOxSceneDocUI* views = GetActiveDocument()->UI();
    const int type = GetDocument()->GetDocumentType();
    // The entry is offered only in parts and assemblies, and only while the static command is the
    // active one, so not in the middle of another command.
    if (!IsDocumentEdited() || views->GetActiveCommand() != views->GetStaticCommand() ||
        (type != QOxDocument::PartDocument && type != QOxDocument::AssemblyDocument))
        return 0;
    KYxGeometries curves;
    for (const SmartPtr<ZOxSelection>& each : GetPreSelectionSet()->GetSelections())
        if (const TQuRef<KYxNode> curve = DisplayCurvature::GetSelectedCurve(each))
            curves.push_back(curve);
    // Each selected curve must show a comb; other selected things are ignored. The test for an
    // empty list is needed because all_of is true for one.
    if (!curves.empty() &&
        std::ranges::all_of(curves, [](const TQuRef<KYxNode>& each) { return KYxCurvatureComb::IsShown(*each); }))
        extender->GetMenuContext()->InsertMenuW(0, MF_BYPOSITION, ID_MODIFY_CURVATURE,
                                                JAxUtil::LoadJAxMessage(MSG_MODIFY_CURVATURE));
    return 0;
}
