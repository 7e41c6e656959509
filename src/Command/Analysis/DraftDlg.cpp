/*
 * Keeps three things in step: the picks for the pull direction, the draft data and the arrow in
 * the scene. When the picks change, OnPicksChanged takes the direction of the last one into the
 * data, reports a new value if it is another one, and redraws the arrow before the base class gets
 * its turn. Flipping changes a flag in the data and leaves the direction alone. The observers and
 * the arrow reach outside the dialog, so the destructor has to take them back.
 */
#include "Command/Analysis/DraftDlg.h"

#include "Command/Analysis/AnalysisCmdState.h"
#include "Command/Analysis/AnalysisSelState.h"
#include "Command/Analysis/Colors/Resources.h"
#include "Control/Common/Resources.h"
#include "QvSrv/Collector/SelectionBase.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"
#include "tqu/Database.h"

#include <numbers>

BEGIN_MESSAGE_MAP(QVxATDraftDialog, QVxATColorDialog)
ON_BN_CLICKED(IDC_DRAFT_FLIP, OnFlip)
ON_MESSAGE(kSelectionChanged, OnPicksChanged)
END_MESSAGE_MAP()

namespace {
// Turns degrees into the radians that the limits below are given in, so 15 degrees become about
// 0.262.
constexpr double kDraftDegree = std::numbers::pi / 180;

const QVxATKind s_drafts(QVxATData::Draft, [](QVxATCmdState& owner, QVxATData& data) {
    return std::make_unique<QVxATDraftDialog>(owner, static_cast<QVxATDraftData&>(data));
});
} // namespace

// The two setters capture the data by reference and are handed to the base class, so the data has
// to outlive the dialog.
QVxATDraftDialog::QVxATDraftDialog(QVxATCmdState& owner, QVxATDraftData& data)
    : QVxATColorDialog(
          IDD_DRAFT_ANALYSIS, &owner, data,
          {.name = IDC_DRAFT_NAME,
           .allBodies = IDC_DRAFT_ALL_BODIES,
           .faces = IDC_DRAFT_FACES,
           .bodies = IDC_DRAFT_BODIES,
           .groups = IDC_DRAFT_GROUPS,
           .select = IDC_DRAFT_SELECT,
           .facetLength = IDC_DRAFT_FACET_LENGTH,
           .apply = IDC_DRAFT_APPLY},
          data.Values().isGradient,
          {.gradient = IDC_DRAFT_GRADIENT,
           .bar = IDC_DRAFT_COLORS,
           .picture = IDC_DRAFT_PICTURE,
           .bitmap = IDB_DRAFT_ANALYSIS,
           .valueType = QVxRealEditCtrl::Angle,
           .unit = data.GetExpectedUnit(),
           .start = {IDC_DRAFT_START, MSG_DRAFT_START, L"Draft Start Angle", -45 * kDraftDegree, 15 * kDraftDegree,
                     data.GetStartAngle(), [&data](const std::wstring& text) { data.SetStartAngle(text); }},
           .end = {IDC_DRAFT_END, MSG_DRAFT_END, L"Draft End Angle", -15 * kDraftDegree, 45 * kDraftDegree,
                   data.GetEndAngle(), [&data](const std::wstring& text) { data.SetEndAngle(text); }}}),
      m_draft(data), m_pulls(owner.GetDraftAxisSelectionSet()), m_pull(IDB_SELECT_BUTTON)
{
}

QVxATDraftDialog::~QVxATDraftDialog()
{
    // The set outlives these observers if others hold it, so they are taken out before their
    // owners delete them. Both are null when OnInitDialog never ran. The cast gives the two list
    // elements one type.
    for (ZOxSelectionSetObserver* observer :
         {m_pullObserver.get(), static_cast<ZOxSelectionSetObserver*>(m_pullSynchronizer.get())})
        if (observer)
            m_pulls->RemoveObserver(observer);
    RemoveArrow();
}

void QVxATDraftDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxATColorDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_DRAFT_PULL, m_pull);
    DDX_Control(exchange, IDC_DRAFT_FLIP, m_flip);
}

BOOL QVxATDraftDialog::OnInitDialog()
{
    // This comes before the observers are attached, so the stored pull isn't reported as a change
    // by the user.
    RestorePull();
    const BOOL isFocusFree = QVxATColorDialog::OnInitDialog();
    m_flip.SetIcon(IDI_FLIP_DIRECTION);
    m_flip.SetCheck(m_draft.Values().isFlipped);
    m_pullSynchronizer = std::make_unique<QVxSelectButtonSyncronizer>(m_pulls, &m_pull);
    m_pullObserver = std::make_unique<QVxATSelectionObserver>(*this);
    m_pulls->AddObserver(m_pullSynchronizer.get());
    m_pulls->AddObserver(m_pullObserver.get());
    // No observer has seen the restored pull, so the data and the arrow get it from the set here.
    TakePull();
    ShowArrow();
    // With all bodies covered there are no faces to pick, so picking starts with the axis.
    if (m_draft.IsWholeBody())
        GetOwner()->StartAxisPicking();
    return isFocusFree;
}

// --- The pull direction ----------------------------------------------------------------------------------------------

void QVxATDraftDialog::RestorePull()
{
    // A reference without a node means that no pull is stored. One that no longer leads to a
    // selection is dropped, and the set stays as it was.
    if (m_draft.GetPull().node)
        if (const auto stored = QVxReferenceUtil::MakeSelection(m_draft.GetPull()))
            m_pulls->Add(stored);
}

// Of a face or an edge that no model has.
bool QVxATDraftDialog::TakePullBesideModel(const YOxBodyNodeSelection& pick)
{
    // There is no reference to compare here, so the old vector is kept to tell whether the
    // direction is another one.
    const PkGeVector3d before = m_draft.GetPullVector();
    PkGeVector3d direction;
    if (!vyx::is_EDGE(pick.GetEntity())) {
        if (!VOxAnalysisSetup::GetPull(pick.Face(), m_point, direction))
            return false;
    } else if (vyx::is_LinearEdge(pick.Edge())) {
        // The arrow starts from the first end of the edge and points to the second: an edge from
        // (0, 0, 0) to (0, 0, 5) gives the direction (0, 0, 1). Edges that aren't straight have no
        // single direction and are refused.
        m_point = vyx::edge_start_position(pick.Edge());
        direction = (vyx::edge_end_position(pick.Edge()) - m_point).normal();
    } else
        return false;
    m_draft.SetPullVector(direction);
    return !direction.isEqualTo(before);
}

bool QVxATDraftDialog::TakePull()
{
    if (const auto pick = DynamicCast<YOxBodyNodeSelection>(m_pulls->GetLast()))
        return TakePullBesideModel(*pick);
    const KYxWorkReference pull = QVxReferenceUtil::MakeReference(m_pulls->GetLast());
    PkGeVector3d direction;
    // A pick that gives no direction leaves the pull in the data as before.
    if (!pull.node || !VOxAnalysisSetup::GetPull(pull, m_point, direction))
        return false;
    // The comparison has to come before SetPull, which replaces the old reference. The vector is
    // stored even for the same reference, but then the result is false.
    const bool isAnother = !(pull == m_draft.GetPull());
    m_draft.SetPull(pull);
    m_draft.SetPullVector(direction);
    return isAnother;
}

bool QVxATDraftDialog::IsComplete() const
{
    return !m_pulls->IsEmpty();
}

bool QVxATDraftDialog::ReadValues()
{
    // The last pick is taken once more, so the data agrees with it before the base class reads the
    // fields. Whether it is another one doesn't matter here.
    TakePull();
    return QVxATColorDialog::ReadValues();
}

LRESULT QVxATDraftDialog::OnPicksChanged(WPARAM wParam, LPARAM lParam)
{
    if (TakePull())
        OnValueChanged();
    // The owner decides whether axis picking is on, and the button follows it, being set only when
    // the two differ.
    if (m_pull.GetDownState() != GetOwner()->IsAxisPickingOn())
        m_pull.SetDownState(GetOwner()->IsAxisPickingOn());
    ShowArrow();
    return OnSelectionChanged(wParam, lParam);
}

BOOL QVxATDraftDialog::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const auto& header = *reinterpret_cast<const NMHDR*>(lParam);
    if (header.code == QVXN_SELECT_BUTTON_DOWN && header.idFrom == IDC_DRAFT_PULL) {
        // Only the notification tested above carries this larger structure, so the cast has to
        // stay behind that test.
        const auto& change = reinterpret_cast<const QVxSelectButtonDown&>(header);
        // The button also follows the state of the owner. Only a press by the user may start or
        // stop picking, or the two would drive each other.
        if (change.isByUser && change.isDown)
            GetOwner()->StartAxisPicking();
        else if (change.isByUser)
            GetOwner()->StopAxisPicking();
    }
    return QVxATColorDialog::OnNotify(wParam, lParam, result);
}

void QVxATDraftDialog::OnFlip()
{
    m_draft.Values().isFlipped = m_flip.GetCheck() == BST_CHECKED;
    ShowArrow();
    OnValueChanged();
}

// --- The arrow -------------------------------------------------------------------------------------------------------

void QVxATDraftDialog::ShowArrow()
{
    // Without a pull there is nothing to flip.
    m_flip.EnableWindow(IsComplete());
    if (!IsComplete())
        RemoveArrow();
    else if (!m_arrow) {
        // The arrow is made once and then only moved. Its part is remembered because RemoveArrow
        // has to take it from the same node; without a part node no arrow is made.
        m_part = m_draft.GetPartNode();
        if (!m_part)
            return;
        m_arrow = TQuOwned(new QVxATDraftAxisPreviewNode);
        m_part->AddChild(m_arrow);
        QVxSceneNodeUtil::ShowOnlyWhereEdited(m_arrow, m_draft.GetScenePath());
    }
    if (m_arrow)
        m_arrow->SetAxis(&m_draft, m_point, m_draft.GetPullVector());
    // The views are refreshed after a removal too, or the old arrow would stay on the screen.
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        document->UpdateViews(ZOX_UPDATE_SCENE);
}

void QVxATDraftDialog::RemoveArrow()
{
    // Calling this with no arrow does nothing, so ShowArrow and the destructor needn't check.
    if (m_arrow && m_part)
        m_part->RemoveChild(m_arrow);
    m_arrow.reset();
}
