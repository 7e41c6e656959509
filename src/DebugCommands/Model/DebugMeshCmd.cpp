/*
 * Runs a picking step: moving the mouse previews the mesh element under the cursor, and releasing
 * the left button adds what is previewed to a lasting set of picks. The dialog, the view target
 * and the command work on one QVxDebugMeshState, which owns the filter, the adjustor and the
 * picks. A choice in the dialog rewrites the filter, and the next mouse move picks with it. Brush
 * mode and fit tolerance go through static calls of MeshNodeSelector and VYxMeshUtil instead, so
 * the state doesn't hold them.
 */
#include "DebugCommands/Model/DebugMeshCmd.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/Resources.h"
#include "KU/SelectionSetMgr.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Mesh/MeshNodeSelector.h"
#include "Scene/Part/EditTargetFilter.h"
#include "Scene/Part/FitMeshCommandActived.h"
#include "Scene/Selector/SelectSorter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/Input.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

static const QVxDebugTool<QVxDebugMeshCmd> s_meshPicking(36);

namespace {
struct PickedKind
{
    // Both the text in the combo box and the key that SetPickedKind looks up, so a new row here
    // needs no other change to be offered.
    const wchar_t* name;
    SmartPtr<ZOxFilterItem> (*makeFilter)();
};

constexpr PickedKind kPickedKinds[] = {
    {L"MeshFacet", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<VOxMeshFacetFilter>(); }},
    {L"MeshFace", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<VOxMeshFaceFilter>(); }},
    {L"MeshEdge", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<VOxMeshEdgeFilter>(); }},
    {L"MeshVertex", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<VOxMeshVertexFilter>(); }},
};
} // namespace

BEGIN_MESSAGE_MAP(QVxDebugMeshCmd, ZOxDocStateCmd)
ON_COMMAND(ID_DEBUG_MESH, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DEBUG_MESH, OnUpdateCommand)
END_MESSAGE_MAP()

// --- The step --------------------------------------------------------------------------------------------------------

bool QVxDebugMeshState::OnOpen()
{
    GetPreSelectionSet()->RemoveAll();
    // m_picks is emptied and added to but never replaced, so whoever holds this pointer, such as
    // the command, stays up to date.
    GetSelectionSetMgr()->Add(L"DebugFlatSelectionSet", m_picks);
    // Maybe of a part that is edited in its assembly.
    const ZOxSceneDoc& document = *KAxDocUtil::GetServerDocument(GetActiveDocument());
    SetDialog(std::make_unique<QVxDebugMeshDlg>(*this, KYxUnitManager::Of(document.GetTQuDb())));
    return true;
}

// Names must match the table exactly, case included. Only a known one empties the picks, which
// belonged to the kind before.
void QVxDebugMeshState::SetPickedKind(const std::wstring& name)
{
    m_filter.Clear();
    const auto* kind = std::ranges::find(kPickedKinds, name, &PickedKind::name);
    if (kind == std::end(kPickedKinds)) {
        m_filter.Add(MakeCounted<ZOxNoFilter>());
        return;
    }
    m_picks->RemoveAll();
    m_filter.Add(kind->makeFilter());
    m_filter.Add(MakeCounted<QVxDisallowOtherInstancesOfEditTargetFilter>(nullptr, GetEditContext()->GetScenePath()));
}

ZOxSelectAdjustor* QVxDebugMeshState::GetAdjustor()
{
    if (m_filter.PreQualify(typeid(QVxMeshFacetSelection)))
        return nullptr;
    // PickAt asks for the adjustor at each mouse move; the flag keeps the engines from being added
    // again each time.
    if (!m_isAdjustorReady) {
        QVxSelectAdjustorUtil::AddSelectionInferEngines(&m_adjustor, false); // single pieces
        m_isAdjustorReady = true;
    }
    return &m_adjustor;
}

// --- In the view -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxDebugMeshTarget, ZOxDocEventTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONUP, OnMouseLButtonUp)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
END_MESSAGE_MAP()

YUxTargetStatus QVxDebugMeshTarget::OnActivate()
{
    // OnTerminate empties the preview but leaves m_hovered. Without this reset, a target that
    // starts again over the same element would find nothing changed and show no preview.
    m_hovered = nullptr;
    return ZOxDocEventTarget::OnActivate();
}

void QVxDebugMeshTarget::OnTerminate(int64_t reason)
{
    GetActiveDocument()->GetPreviewSelectionSet()->RemoveAll();
    ZOxDocEventTarget::OnTerminate(reason);
}

// Lets the sorter order the hits and keeps the first. The result may be empty but is never null,
// and the event must have a view, which OnMouseMove checks beforehand.
SmartPtr<ZOxSelectionSet> QVxDebugMeshTarget::PickAt(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    const PkGePoint3d point = VOxSceneUtil::GetPoint3dFromEvent(event);
    const auto hits = MakeCounted<ZOxSelectionSet>();
    QVxSelectSorter sorter(point, view->GetToleranceFigurer());
    const VYxMeshUtil::FitScope fitting;
    // Optional, so that it exists only in brush mode and yet lives until Select has run.
    std::optional<FitMeshCommandActived> brush;
    if (MeshNodeSelector::UsesBrush()) { // about as wide on the screen as the tip of a finger
        brush.emplace();
        MeshNodeSelector::SetBrushSize(10 * view->GetToleranceFigurer().GetTolerance(point));
    }
    view->Select(point, hits, &m_state.GetFilter(), &sorter, m_state.GetAdjustor());
    const auto first = MakeCounted<ZOxSelectionSet>();
    if (!hits->IsEmpty())
        first->Add(hits->GetFirst());
    return first;
}

YUxTargetStatus QVxDebugMeshTarget::OnMouseMove(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view || !view->GetGraphicsContext()->GetDrawTarget())
        return {};
    SetCursorShape(0);
    SetStatusText(0);
    const SmartPtr<ZOxSelectionSet> hovered = PickAt(event);
    // A drag carries the earlier elements along. From edge A to B the new set becomes {B, A}, two
    // against one, and is shown; back over A it is {A, B} again and nothing is redrawn.
    if (event->dragging && m_hovered)
        hovered->Union(m_hovered);
    // Equal counts and containment together mean equal sets; containment alone would miss that the
    // cursor has left some elements.
    const bool isSame =
        m_hovered ? hovered->GetCount() == m_hovered->GetCount() && (hovered->IsEmpty() || m_hovered->Contains(hovered))
                  : hovered->IsEmpty();
    if (isSame)
        return {};
    m_hovered = hovered;
    GetActiveDocument()->GetPreviewSelectionSet()->SetSelections(hovered);
    view->InvalidateView(ZOX_UPDATE_SELECTION, true);
    return {};
}

YUxTargetStatus QVxDebugMeshTarget::OnMouseLButtonUp(YUxEvent* event)
{
    if (m_hovered && VOxSceneUtil::GetView(event))
        m_state.GetPicks()->Union(m_hovered);
    return {};
}

YUxTargetStatus QVxDebugMeshTarget::OnKeyDown(YUxEvent* event)
{
    m_state.OnKeyInView(event->wParam);
    return {};
}

// --- The dialog ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxDebugMeshDlg, QVxDialog)
ON_CBN_SELCHANGE(IDC_DEBUG_MESH_KIND, OnSelChangeKind)
ON_BN_CLICKED(IDC_DEBUG_MESH_BRUSH, OnBrush)
ON_WM_HSCROLL()
END_MESSAGE_MAP()

QVxDebugMeshDlg::QVxDebugMeshDlg(QVxDebugMeshState& state, const TQuRef<KYxUnitManager>& unitManager)
    : QVxDialog(IDD_DEBUG_MESH, &state), m_state(state),
      m_tolerance(unitManager, unitManager ? unitManager->System().Length() : KYxUnitComplex())
{
    // Just under the 1e-5 that the slider gives at position 1, so its least value stays in range.
    constexpr double kSmallest = 9e-6;
    m_tolerance.SetLowerRange(kSmallest, true);
    m_tolerance.SetAllowShowDimsCommand(false);
    m_tolerance.SetAllowMeasureCommand(false);
    m_tolerance.SetFlyOutPresent(false);
}

BOOL QVxDebugMeshDlg::OnInitDialog()
{
    const BOOL result = QVxDialog::OnInitDialog();
    for (const PickedKind& kind : kPickedKinds)
        m_kinds.AddString(kind.name);
    m_kinds.SetCurSel(0);
    m_state.SetPickedKind(L"MeshEdge"); // until the user chooses
    m_slider.SetRange(1, 100);
    m_slider.SetPos(1);
    CheckDlgButton(IDC_DEBUG_MESH_BRUSH, MeshNodeSelector::UsesBrush() ? BST_CHECKED : BST_UNCHECKED);
    // Reads the slider, so it has to follow SetPos.
    ApplyFitTolerance();
    ZOxUIUtil::InitDialog(this);
    return result;
}

void QVxDebugMeshDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_DEBUG_MESH_KIND, m_kinds);
    DDX_Control(exchange, IDC_DEBUG_MESH_SLIDER, m_slider);
    DDX_RealEditCtrl(exchange, IDC_DEBUG_MESH_TOLERANCE, m_tolerance, L"FacetTOL", {});
}

void QVxDebugMeshDlg::OnSelChangeKind()
{
    CString name;
    m_kinds.GetLBText(m_kinds.GetCurSel(), name);
    m_state.SetPickedKind(name);
}

void QVxDebugMeshDlg::OnBrush()
{
    MeshNodeSelector::SetUseBrushSelectionMode(IsDlgButtonChecked(IDC_DEBUG_MESH_BRUSH) == BST_CHECKED);
}

void QVxDebugMeshDlg::OnHScroll(UINT, UINT, CWnd* bar)
{
    if (bar == &m_slider)
        ApplyFitTolerance();
}

void QVxDebugMeshDlg::ApplyFitTolerance()
{
    // Squaring gives fine steps at the low end: position 1 is 0.00001, 10 is 0.001 and 100 is 0.1.
    // The six decimals of %f are just enough to show the least one, as 0.000010.
    const double tolerance = 1e-5 * m_slider.GetPos() * m_slider.GetPos();
    CString text;
    text.Format(L"%f cm", tolerance);
    m_tolerance.SetWindowText(text);
    VYxMeshUtil::SetFitTolerance(tolerance);
}
