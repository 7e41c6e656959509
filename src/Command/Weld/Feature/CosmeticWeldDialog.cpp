/*
 * Lets the user pick edges for a cosmetic weld, choose how picks spread, limit the extents and
 * type a cross section area. Every choice is written at once to the shared QVxWeldData, and the
 * preview is then refreshed from it. Selection itself is run by the QVxWeldDialogState owner,
 * which may be null and is checked before use. Text the dialog writes into the area field raises
 * the same change notice as typing, so m_isShowing marks those moments and keeps them from being
 * stored.
 */
#include "Command/Weld/Feature/CosmeticWeldDialog.h"

#include "Command/Weld/Feature/Resources.h"

IMPLEMENT_DYNAMIC(QVxCosmeticWeldDialog, QVxWeldAnnotationBaseDlg)

BEGIN_MESSAGE_MAP(QVxCosmeticWeldDialog, QVxWeldAnnotationBaseDlg)
ON_BN_CLICKED(IDC_COSMETIC_EDGES, OnEdgeSelMode)
ON_BN_CLICKED(IDC_COSMETIC_CHAIN, OnChainSelMode)
ON_BN_CLICKED(IDC_COSMETIC_LOOP, OnLoopSelMode)
ON_EN_CHANGE(IDC_COSMETIC_AREA, OnChangeCrossSectionArea)
END_MESSAGE_MAP()

namespace {
// Ties the edit control to its getter and setter in the weld data. The dialog exchange reads
// recentName from it too, so the control and its name stay in step.
constexpr QVxBeadField kArea{IDC_COSMETIC_AREA,
                             L"Cross Section Area",
                             MSG_WELDING_AREA,
                             KYxWeldValue::Area,
                             &QVxWeldData::GetCrossSectionArea,
                             &QVxWeldData::SetCrossSectionArea,
                             0,
                             true,
                             true};
}

QVxCosmeticWeldDialog::QVxCosmeticWeldDialog(QVxWeldData& data, QVxWeldDialogState* owner, CWnd* parent)
    : QVxWeldAnnotationBaseDlg(IDD_COSMETIC_WELD, data, owner, parent),
      m_select(
          AddSelectButton(IDC_COSMETIC_SELECT, &QVxWeldDialogState::BeginSelect1, &QVxWeldDialogState::EndSelect1)),
      m_from(AddSelectButton(IDC_WELD_FROM, &QVxWeldDialogState::BeginSelectFrom, &QVxWeldDialogState::EndSelectFrom)),
      m_to(AddSelectButton(IDC_WELD_TO, &QVxWeldDialogState::BeginSelectTo, &QVxWeldDialogState::EndSelectTo)),
      m_area(kArea, data, *data.GetAreaUnit())
{
}

void QVxCosmeticWeldDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxWeldAnnotationBaseDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_COSMETIC_PICTURE, m_picture);
    DDX_RealEditCtrl(exchange, IDC_COSMETIC_AREA, m_area, L"Cosmetic Weld", kArea.recentName);
}

BOOL QVxCosmeticWeldDialog::OnInitDialog()
{
    // Filling the controls sends change notices; they must be ignored until ShowArea has put the
    // first value in and cleared the flag.
    m_isShowing = true;
    QVxWeldAnnotationBaseDlg::OnInitDialog();
    FillExtents({QVxWeldData::FromTo, QVxWeldData::ThroughAll});
    m_picture.SetBitmap(IDB_COSMETIC_WELD);
    SetTip(IDC_COSMETIC_SELECT, MSG_WELDING_EDGES);
    const TQuRef<KYxWeldFeature>& weld = GetWeldData().GetExistingFeature();
    // A feature being edited may hold another kind of weld on its arrow side, so the type is
    // compared before the area field is bound to its parameter.
    if (weld && weld->GetArrowSide().GetTypeId() == KYxCosmeticWeld::g_guid)
        m_area.EditParameterOf(weld->GetArrowSide());
    ShowArea();
    UnfoldSymbol(false);
    ShowHideControls();
    return TRUE;
}

void QVxCosmeticWeldDialog::ShowArea()
{
    // Ends with the flag cleared whatever it was before, so this call is also what opens the field
    // to typing after OnInitDialog.
    m_isShowing = true;
    m_area.ShowResult();
    m_isShowing = false;
}

void QVxCosmeticWeldDialog::ShowHideControls()
{
    const QVxWeldData& data = GetWeldData();
    ShowControls({IDC_WELD_FROM, IDC_WELD_FROM_LABEL, IDC_WELD_TO, IDC_WELD_TO_LABEL}, !data.IsArrowExtentsThruAll());
    if (data.IsEditingFeature())
        ShowControls({IDC_WELD_SYMBOL_SWITCH, IDC_WELDING_APPLY}, false);
    // Chain is asked first and would win if both flags were set; with neither, plain edges are
    // checked. Exactly one of the three buttons ends up checked.
    const UINT mode = data.IsAutomaticChain()  ? IDC_COSMETIC_CHAIN
                      : data.IsLoopSelection() ? IDC_COSMETIC_LOOP
                                               : IDC_COSMETIC_EDGES;
    for (const UINT id : {IDC_COSMETIC_EDGES, IDC_COSMETIC_CHAIN, IDC_COSMETIC_LOOP})
        CheckDlgButton(int(id), id == mode);
}

void QVxCosmeticWeldDialog::OnExtentsChanged()
{
    ShowHideControls();
    UpdatePreview();
}

// What was picked in another way is forgotten.
void QVxCosmeticWeldDialog::ChooseMode(bool picksChains, bool picksLoops)
{
    // The flags go into the data before the selection restarts, so that new picks are made under
    // the new mode. Without an owner the mode is still stored and the preview updated.
    GetWeldData().SetAutomaticChain(picksChains);
    GetWeldData().SetLoopSelection(picksLoops);
    if (QVxWeldDialogState* owner = GetDialogState()) {
        owner->ResetSelectionSet1();
        owner->BeginSelect1(true);
    }
    UpdatePreview();
}

void QVxCosmeticWeldDialog::OnChangeCrossSectionArea()
{
    // Half-typed or invalid text leaves the last stored area and the preview as they are.
    if (m_isShowing || !IsValidRealValue(m_area))
        return;
    m_area.Store();
    UpdatePreview();
}

bool QVxCosmeticWeldDialog::UpdatesPreviewAfter(UINT selectButton) const
{
    return selectButton == IDC_COSMETIC_SELECT;
}

// The field then shows what is made; the data keep what was typed.
void QVxCosmeticWeldDialog::OnApply()
{
    QVxWeldAnnotationBaseDlg::OnApply();
    // Applying may close the window, and then there is no field left to write to.
    if (m_hWnd)
        ShowArea();
}
