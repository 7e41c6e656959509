/*
 * Shows or hides kinds of work features, sketches, annotations and the like in the active
 * document, one command for each kind and one for all work features. OnKind notes the command ID,
 * and OnActivate turns it into a bit mask and sends a visibility request for it. The update
 * handlers use the same masks to tell whether a kind is shown wholly, partly or not at all. After
 * hiding, selected objects that are no longer shown are taken out of the preselection.
 */
#include "Command/View/Display/WorkFeatureVisCmd.h"

#include "Command/View/Display/Resources.h"
#include "KU/Document.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "QvSrv/WorkFeature/WorkFeatureVisRequest.h"
#include "Util/Util.h"
#include "VOData/SceneContext.h"
#include "VOData/Selection.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocUtil.h"

IMPLEMENT_DYNAMIC(QVxWorkFeatureVisCmd, ZOxDocCmd)

#define ON_KIND(id, update) ON_COMMAND(id, OnKind) ON_UPDATE_COMMAND_UI(id, update)

BEGIN_MESSAGE_MAP(QVxWorkFeatureVisCmd, ZOxDocCmd)
ON_KIND(ID_SHOW_ORIGIN_PLANES, OnUpdateCommand)
ON_KIND(ID_SHOW_ORIGIN_AXES, OnUpdateCommand)
ON_KIND(ID_SHOW_ORIGIN_POINT, OnUpdateCommand)
ON_KIND(ID_SHOW_USER_PLANES, OnUpdateCommand)
ON_KIND(ID_SHOW_USER_AXES, OnUpdateCommand)
ON_KIND(ID_SHOW_USER_POINTS, OnUpdateCommand)
ON_KIND(ID_SHOW_SKETCHES, OnUpdateCommand)
ON_KIND(ID_SHOW_3D_SKETCHES, OnUpdateCommand)
ON_KIND(ID_SHOW_CONSTRUCTION_SURFACES, OnUpdateCnstrSurfsCommand)
ON_KIND(ID_SHOW_UCS_PLANES, OnUpdateCommand)
ON_KIND(ID_SHOW_UCS_AXES, OnUpdateCommand)
ON_KIND(ID_SHOW_UCS_POINTS, OnUpdateCommand)
ON_KIND(ID_SHOW_UCS_TRIADS, OnUpdateCommand)
ON_KIND(ID_SHOW_3D_ANNOTATIONS, OnUpdateCommand)
ON_KIND(ID_SHOW_SKETCH_DIMENSIONS, OnUpdateCommand)
ON_KIND(ID_SHOW_COMPONENT_3D_ANNOTATIONS, OnUpdate3DCompAnnotationsCommand)
ON_KIND(ID_SHOW_ALL_WORK_FEATURES, OnUpdateCommand)
END_MESSAGE_MAP()

namespace {
// The sum of the origin, user and UCS bits below: 0x3F for the first six and 0x1E00 for the four
// of the UCS. Sketches, surfaces, annotations and dimensions are not in it, so a new work feature
// kind must be added here too.
constexpr uint32_t kWorkFeatures = 0x1E3F;

// Gives 0 for an ID that is not in the table, upon which OnActivate does nothing.
uint32_t KindsOf(UINT id)
{
    static const std::map<UINT, uint32_t> kKinds = {
        {ID_SHOW_ORIGIN_PLANES, 0x1},
        {ID_SHOW_ORIGIN_AXES, 0x2},
        {ID_SHOW_ORIGIN_POINT, 0x4},
        {ID_SHOW_USER_PLANES, 0x8},
        {ID_SHOW_USER_AXES, 0x10},
        {ID_SHOW_USER_POINTS, 0x20},
        {ID_SHOW_SKETCHES, 0x40},
        {ID_SHOW_3D_SKETCHES, 0x80},
        {ID_SHOW_CONSTRUCTION_SURFACES, 0x100},
        {ID_SHOW_UCS_PLANES, 0x200},
        {ID_SHOW_UCS_AXES, 0x400},
        {ID_SHOW_UCS_POINTS, 0x800},
        {ID_SHOW_UCS_TRIADS, 0x1000},
        {ID_SHOW_3D_ANNOTATIONS, 0x2000},
        {ID_SHOW_SKETCH_DIMENSIONS, 0x4000},
        {ID_SHOW_COMPONENT_3D_ANNOTATIONS, 0x8000},
        {ID_SHOW_ALL_WORK_FEATURES, kWorkFeatures},
    };
    const auto found = kKinds.find(id);
    return found == kKinds.end() ? 0 : found->second;
}

bool IsSketchEdited(ZOxSceneDoc& document)
{
    using Context = ZOxSceneDoc::ECommandContext;
    // A context that does not exist counts as not active.
    const auto isActive = [&](Context kind) {
        const QVxCommandCtx* context = document.GetCommandContext(kind, false);
        return context && context->IsActive();
    };
    return isActive(Context::Sketch) || isActive(Context::Sketch3d);
}

// Goes along the path and stops at the first node that is hidden. Each node is judged before it is
// entered, so what it brings into the context applies to the nodes after it and not to itself.
bool IsShown(const VOxScenePath& path)
{
    VOxSceneContext context;
    return std::ranges::all_of(path, [&](const TQuRef<VOxSceneNode>& node) {
        const bool isShown = context.Shows(*node);
        context.Enter(*node);
        return isShown;
    });
}

// What is selected is drawn even when it is hidden, so that it would seem to stay.
void DeselectHidden(ZOxSelectionSet& set)
{
    // A copy, because Remove changes the set while the loop runs. Selections that are no
    // VOxSelection have no path to test and stay.
    const ZOxSelectionSet::List before = set.GetSelections();
    for (const SmartPtr<ZOxSelection>& each : before)
        if (const auto selection = DynamicCast<VOxSelection>(each); selection && !IsShown(selection->GetPath()))
            set.Remove(each);
}
} // namespace

void QVxWorkFeatureVisCmd::OnKind(UINT id)
{
    // All commands share this handler, and OnActivate knows the kind from m_id alone, so it must
    // be set before OnCommand.
    m_id = id;
    OnCommand();
}

void QVxWorkFeatureVisCmd::OnActivate()
{
    const uint32_t kinds = KindsOf(m_id);
    if (!kinds)
        return;
    // Where only some are visible, those are hidden.
    const uint32_t visible = QVxWorkFeatureVisRequest::GetVisibleFlags(kinds, GetActiveDocument());
    // For all work features with just user planes visible, visible is 0x8: the request hides 0x8
    // and leaves the rest alone. Chosen again, visible is 0, and the request shows the whole of
    // 0x1E3F.
    QVxWorkFeatureVisRequest request(visible ? visible : kinds, !visible);
    // Needed after hiding, and only if the request went through; showing something cannot leave a
    // hidden object selected.
    if (GetActiveDocument()->ProcessChangeRequest(request).IsOk() && visible)
        DeselectHidden(*GetPreSelectionSet());
}

void QVxWorkFeatureVisCmd::OnUpdateCommand(CCmdUI* ui)
{
    // The base class decides first. What follows can disable the command but does not enable it
    // again.
    ZOxDocCmd::OnUpdateCommand(ui);
    const bool isOfSketches =
        ui->m_nID == ID_SHOW_SKETCHES || ui->m_nID == ID_SHOW_3D_SKETCHES || ui->m_nID == ID_SHOW_SKETCH_DIMENSIONS;
    // A request without kinds, made just to ask whether the document can take one at all.
    const bool hasModel = QVxWorkFeatureVisRequest().ValidateInputs(GetActiveDocument()).IsOk();
    if (!hasModel || !ZOxDocUtil::IsCommandEnabledInLWMode(GetActiveDocument()) ||
        (isOfSketches && IsSketchEdited(*GetDocument())))
        ui->Enable(FALSE);

    const uint32_t kinds = KindsOf(ui->m_nID);
    const uint32_t visible = QVxWorkFeatureVisRequest::GetVisibleFlags(kinds, GetActiveDocument());
    const bool isPartly = visible && visible != kinds;
    if (isPartly)
        QVxUtil::UpdateCmdUIMenuIntermidiate(ui);
    // 2 is the undetermined state of a check mark. For 0x1E3F, visible 0x8 gives 2, the full mask
    // gives 1 and nothing visible gives 0.
    ui->SetCheck(isPartly ? 2 : visible == kinds);
}

void QVxWorkFeatureVisCmd::OnUpdateCnstrSurfsCommand(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    const ZOxSceneDoc* edited = KAxDocUtil::GetActiveServerDocument();
    const ZOxSceneDoc* editing = KAxDocUtil::GetActiveEditingDocument();
    // Disabled while the document being edited is another than the active one. This comes after
    // OnUpdateCommand, which might otherwise enable the item again.
    if (edited && editing && edited != editing)
        ui->Enable(FALSE);
}

void QVxWorkFeatureVisCmd::OnUpdate3DCompAnnotationsCommand(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    if (GetDocument()->GetDocumentType() == QOxDocument::PartDocument) // which has no components
        ui->Enable(FALSE);
}
