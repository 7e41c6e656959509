/*
 * Edits a curvature analysis: what it covers, and the density, scale, lines and directions of its
 * combs. Controls write straight into the values of m_data and then call OnValueChanged. The base
 * dialog handles faces, bodies and groups, while this one adds edges as a further choice; OnEdges
 * and OnScopeChanged each clear the other's boxes, and both let RefreshSurfaceControls adapt the
 * controls that edges have no use for.
 */
#include "Command/Analysis/CurvatureDlg.h"

#include "Command/Analysis/AnalysisCmdState.h"
#include "Command/Analysis/Curvature/Resources.h"
#include "Command/Analysis/DisplayCurvature.h"
#include "Control/Common/SelectButton.h"
#include "JAx/Message.h"
#include "QvSrv/Analysis/AnalysisCommon.h"
#include "Scene/Part/Collector/GeometryFilter.h"
#include "Scene/Part/FaceFilter.h"

#include <algorithm>

namespace {
// Ties the kind of data to its dialog. The cast is to a reference, so data of another type throws
// std::bad_cast.
const QVxATKind s_curvatureKind(QVxATData::Curvature, [](QVxATCmdState& state, QVxATData& data) {
    return std::make_unique<QVxATCurvatureDialog>(state, dynamic_cast<QVxATCurvatureData&>(data));
});

struct CurvaturePicture
{
    UINT control, bitmap, tip;
};
// A tip of 0 means no tooltip. The entries are matched with m_pictures by index, so that array
// must not be longer than this table.
constexpr CurvaturePicture kCurvaturePictures[]{
    {IDC_CURVATURE_SELECT_PICTURE, IDB_ANALYZED_SURFACE, 0},
    {IDC_CURVATURE_DENSITY_PICTURE, IDB_COMB_DENSITY, MSG_COMB_DENSITY},
    {IDC_CURVATURE_SCALE_PICTURE, IDB_COMB_SCALE, MSG_COMB_SCALE},
    {IDC_CURVATURE_LINES_PICTURE, IDB_SURFACE_DENSITY, MSG_SURFACE_DENSITY},
    {IDC_CURVATURE_FIRST_PICTURE, IDB_FIRST_DIRECTION, MSG_FIRST_DIRECTION},
    {IDC_CURVATURE_SECOND_PICTURE, IDB_SECOND_DIRECTION, MSG_SECOND_DIRECTION},
};
} // namespace

BEGIN_MESSAGE_MAP(QVxATCurvatureDialog, QVxATScopeDialog)
ON_WM_HSCROLL()
ON_BN_CLICKED(IDC_CURVATURE_EDGES, OnEdges)
ON_BN_CLICKED(IDC_CURVATURE_FIRST, OnDirections)
ON_BN_CLICKED(IDC_CURVATURE_SECOND, OnDirections)
END_MESSAGE_MAP()

QVxATCurvatureDialog::QVxATCurvatureDialog(QVxATCmdState& owner, QVxATCurvatureData& data)
    : QVxATScopeDialog(IDD_CURVATURE_ANALYSIS, &owner, data,
                       {.name = IDC_CURVATURE_NAME,
                        .allBodies = 0,
                        .faces = IDC_CURVATURE_FACES,
                        .bodies = IDC_CURVATURE_BODIES,
                        .groups = IDC_CURVATURE_GROUPS,
                        .select = IDC_CURVATURE_SELECT,
                        .facetLength = 0,
                        .apply = IDC_CURVATURE_APPLY}),
      m_data(data)
{
}

void QVxATCurvatureDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxATScopeDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_CURVATURE_DENSITY, m_combs.density);
    DDX_Control(exchange, IDC_CURVATURE_SCALE, m_combs.scale);
    DDX_Control(exchange, IDC_CURVATURE_LINES, m_lines);
    for (size_t i = 0; i < m_pictures.size(); ++i)
        DDX_Control(exchange, int(kCurvaturePictures[i].control), m_pictures[i]);
}

BOOL QVxATCurvatureDialog::OnInitDialog()
{
    // Has to come first: it runs DoDataExchange, which attaches the members to their controls.
    // Before that, the pictures and sliders have no window to work on.
    QVxATScopeDialog::OnInitDialog();
    for (size_t i = 0; i < m_pictures.size(); ++i) {
        m_pictures[i].SetBitmap(kCurvaturePictures[i].bitmap);
        if (kCurvaturePictures[i].tip)
            GetToolTip().AddTool(&m_pictures[i], JAxUtil::LoadJAxMessage(kCurvaturePictures[i].tip));
    }

    const bool isInCE = QVxATCommon::IsInCE(m_data.GetDocument());
    VOxCombStyle& values = m_data.Values();
    // An empty stored name marks a new analysis. One that is stored keeps its own density and
    // scale.
    if (m_data.GetStoredName().empty() && !isInCE) // the same as what sketches show already
        DisplayCurvature::GetDensityAndScale(m_data.GetDocument(), values.density, values.scale);
    m_combs.Init(10, values.density, values.scale);
    m_lines.SetRange(2, 15);
    m_lines.SetTicFreq(1);
    CheckDlgButton(IDC_CURVATURE_FIRST, values.showsFirst);
    CheckDlgButton(IDC_CURVATURE_SECOND, values.showsSecond);
    RefreshSurfaceControls();

    const SmartPtr<ZOxSelectionSet>& picks = GetOwner()->GetATSelectionSet();
    if (isInCE) {
        GetDlgItem(IDC_CURVATURE_EDGES)->ShowWindow(SW_SHOW);
        // Picks without a single face switch to edges: two edges do so, an edge and a face don't,
        // and an empty selection leaves the choice as it was.
        const bool hasFace = std::ranges::any_of(picks->GetSelections(), [](const SmartPtr<ZOxSelection>& each) {
            return bool(DynamicCast<YOxFaceSelection>(each));
        });
        if (!picks->IsEmpty() && !hasFace)
            OnEdges();
        SetModified(!picks->IsEmpty());
    }
    if (m_data.IsWholeBody()) // there is no box that would say so: who wants to pick, picks
        for (const int id : {IDC_CURVATURE_SELECT, IDC_CURVATURE_FACES, IDC_CURVATURE_BODIES})
            GetDlgItem(id)->EnableWindow(TRUE);
    else
        GetOwner()->StartFacePicking();
    return TRUE;
}

// --- What is analysed ------------------------------------------------------------------------------------------------

uint32_t QVxATCurvatureDialog::GetFaceKinds() const
{
    return QVxATScopeDialog::GetFaceKinds() & ~QIxFaceFilter::Plane; // which doesn't bend
}

BOOL QVxATCurvatureDialog::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    // Every notification passes here, and most are not of this type. Each starts with an NMHDR, so
    // hdr can be read at once; isByUser is read last, when the id and code have shown that the
    // larger structure is there. A press by the program leaves the whole body chosen.
    const auto* button = reinterpret_cast<const QVxSelectButtonDown*>(lParam);
    if (button->hdr.idFrom == IDC_CURVATURE_SELECT && button->hdr.code == QVXN_SELECT_BUTTON_DOWN && button->isByUser)
        m_data.SetWholeBody(false);
    return QVxATScopeDialog::OnNotify(wParam, lParam, result);
}

// Faces, bodies or groups are picked now.
void QVxATCurvatureDialog::OnScopeChanged()
{
    CheckDlgButton(IDC_CURVATURE_EDGES, FALSE);
    RefreshSurfaceControls();
}

void QVxATCurvatureDialog::OnEdges()
{
    for (const int id : {IDC_CURVATURE_FACES, IDC_CURVATURE_BODIES, IDC_CURVATURE_GROUPS})
        CheckDlgButton(id, FALSE);
    CheckDlgButton(IDC_CURVATURE_EDGES, TRUE);
    m_data.pickModes = {.face = false, .edge = true};
    // The filter is handed over to the owner, so nothing here may use it after the move.
    auto filter = std::make_unique<ZOxSelectionFilter>();
    filter->Add(MakeCounted<YOxEdgeFilter>());
    GetOwner()->SetFaceFilter(std::move(filter));
    RefreshSurfaceControls();
}

void QVxATCurvatureDialog::RefreshSurfaceControls()
{
    const bool areEdges = IsDlgButtonChecked(IDC_CURVATURE_EDGES) != 0;
    // Callers set the edges box first, as it is read here. For edges, 0 lies below the range of 2
    // to 15, so the slider rests at 2 while surfaceDensity keeps its value: a stored 8 shows again
    // once faces are picked. SetPos sends no scroll message, so OnHScroll doesn't overwrite it.
    m_lines.SetPos(areEdges ? 0 : m_data.Values().surfaceDensity);
    for (const int id : {IDC_CURVATURE_LINES, IDC_CURVATURE_FIRST, IDC_CURVATURE_SECOND})
        GetDlgItem(id)->EnableWindow(!areEdges);
}

// --- Values ----------------------------------------------------------------------------------------------------------

void QVxATCurvatureDialog::OnHScroll(UINT, UINT, CWnd* bar)
{
    VOxCombStyle& values = m_data.Values();
    // Take comes first and deals with the density and scale sliders. The pointers can be compared
    // because MFC passes the attached member itself as the bar.
    if (!m_combs.Take(bar, values.density, values.scale) && bar == &m_lines)
        values.surfaceDensity = m_lines.GetPos();
    OnValueChanged();
    Default();
}

void QVxATCurvatureDialog::OnDirections()
{
    // Both boxes share this handler and are both read, so it doesn't matter which was clicked.
    m_data.Values().showsFirst = IsDlgButtonChecked(IDC_CURVATURE_FIRST) != 0;
    m_data.Values().showsSecond = IsDlgButtonChecked(IDC_CURVATURE_SECOND) != 0;
    OnValueChanged();
}
