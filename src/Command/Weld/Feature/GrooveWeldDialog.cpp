/*
 * Edits a groove weld, which fills the gap between two sets of faces. Each check box writes its
 * flag to QVxWeldData and then refreshes what depends on it: the two face pictures, the fill
 * direction button, the preview or the owner's exit buttons. Picking faces and a direction is left
 * to the QVxWeldDialogState owner, reached through the select buttons. The owner may be null, so
 * it is tested before each use.
 */
#include "Command/Weld/Feature/GrooveWeldDialog.h"

#include "Command/Weld/Feature/Resources.h"
#include "KU/SelectionSet.h"

IMPLEMENT_DYNAMIC(QVxGrooveWeldDialog, QVxWeldAnnotationBaseDlg)

BEGIN_MESSAGE_MAP(QVxGrooveWeldDialog, QVxWeldAnnotationBaseDlg)
ON_BN_CLICKED(IDC_GROOVE_FULL_FACE_1, OnFullFaceChk1)
ON_BN_CLICKED(IDC_GROOVE_FULL_FACE_2, OnFullFaceChk2)
ON_BN_CLICKED(IDC_GROOVE_IGNORE_LOOPS, OnIgnoreIntLoopsChk)
ON_BN_CLICKED(IDC_GROOVE_RADIAL, OnRadialFillChk)
ON_BN_CLICKED(IDC_GROOVE_CHAIN, OnChainFacesChk)
END_MESSAGE_MAP()

QVxGrooveWeldDialog::QVxGrooveWeldDialog(QVxWeldData& data, QVxWeldDialogState* owner, CWnd* parent)
    : QVxWeldAnnotationBaseDlg(IDD_GROOVE_WELD, data, owner, parent),
      m_select1(
          AddSelectButton(IDC_GROOVE_SELECT_1, &QVxWeldDialogState::BeginSelect1, &QVxWeldDialogState::EndSelect1)),
      m_select2(
          AddSelectButton(IDC_GROOVE_SELECT_2, &QVxWeldDialogState::BeginSelect2, &QVxWeldDialogState::EndSelect2)),
      m_direction(AddSelectButton(IDC_GROOVE_DIRECTION, &QVxWeldDialogState::BeginSelectFillDirection,
                                  &QVxWeldDialogState::EndSelectFillDirection))
{
}

void QVxGrooveWeldDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxWeldAnnotationBaseDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_GROOVE_PICTURE_1, m_picture1);
    DDX_Control(exchange, IDC_GROOVE_PICTURE_2, m_picture2);
    DDX_Control(exchange, IDC_GROOVE_FILL_PICTURE, m_fillPicture);
}

BOOL QVxGrooveWeldDialog::OnInitDialog()
{
    // Comes first because MFC attaches the picture and button objects to their windows during the
    // base initialisation; the calls below work on those windows.
    QVxWeldAnnotationBaseDlg::OnInitDialog();
    const QVxWeldData& data = GetWeldData();
    m_fillPicture.SetBitmap(IDB_GROOVE_FILL);
    for (const UINT id : {IDC_GROOVE_SELECT_1, IDC_GROOVE_SELECT_2})
        SetTip(id, MSG_WELDING_FACES);
    SetTip(IDC_GROOVE_RADIAL, MSG_WELDING_RADIAL_FILL);
    SetTip(IDC_GROOVE_CHAIN, MSG_WELDING_CHAIN_FACES);
    SetTip(IDC_GROOVE_IGNORE_LOOPS, MSG_WELDING_IGNORE_LOOPS);
    SetTip(IDC_GROOVE_FULL_FACE_1, MSG_WELDING_FULL_FACE_1);
    SetTip(IDC_GROOVE_FULL_FACE_2, MSG_WELDING_FULL_FACE_2);
    SetTip(IDC_GROOVE_DIRECTION, MSG_WELDING_FILL_DIRECTION);
    // The boxes are set from the data before anything depends on them. Setting a check from code
    // sends no click notice, so no handler runs and no flag is needed to guard this.
    CheckDlgButton(IDC_GROOVE_FULL_FACE_1, data.IsFullFace1());
    CheckDlgButton(IDC_GROOVE_FULL_FACE_2, data.IsFullFace2());
    CheckDlgButton(IDC_GROOVE_IGNORE_LOOPS, data.IgnoreInternalLoops());
    CheckDlgButton(IDC_GROOVE_RADIAL, data.IsRadialFill());
    CheckDlgButton(IDC_GROOVE_CHAIN, data.IsAutomaticChain());
    ShowFaces();
    UpdateFillDirection();
    // Gives each select button the colour of its selection set, so that picked faces can be
    // matched to their list. A missing owner or set leaves the button as it is.
    if (const QVxWeldDialogState* owner = GetDialogState()) {
        if (const ZOxSelectionSet* first = owner->GetSelSet1())
            m_select1.SetColor(first->GetColor());
        if (const ZOxSelectionSet* second = owner->GetSelSet2())
            m_select2.SetColor(second->GetColor());
    }
    UnfoldSymbol(false);
    // An existing weld is edited without the Apply button and without the switch that unfolds the
    // symbol.
    if (data.IsEditingFeature())
        ShowControls({IDC_WELD_SYMBOL_SWITCH, IDC_WELDING_APPLY}, false);
    return TRUE;
}

void QVxGrooveWeldDialog::EnableChainButton(bool on)
{
    GetDlgItem(IDC_GROOVE_CHAIN)->EnableWindow(on);
}

void QVxGrooveWeldDialog::ShowFaces()
{
    // One box decides the loop variant for both pictures, while the full-face flag is separate for
    // each. With loops ignored, face 1 full and face 2 not, the pictures are
    // IDB_GROOVE_FULL_NO_LOOPS and IDB_GROOVE_OPPOSITE_NO_LOOPS.
    const bool fillsHoles = GetWeldData().IgnoreInternalLoops();
    const auto getPicture = [fillsHoles](bool isFull) -> UINT {
        if (isFull)
            return fillsHoles ? IDB_GROOVE_FULL_NO_LOOPS : IDB_GROOVE_FULL;
        return fillsHoles ? IDB_GROOVE_OPPOSITE_NO_LOOPS : IDB_GROOVE_OPPOSITE;
    };
    m_picture1.SetBitmap(getPicture(GetWeldData().IsFullFace1()));
    m_picture2.SetBitmap(getPicture(GetWeldData().IsFullFace2()));
}

// Between two outlines it goes from one to the other.
void QVxGrooveWeldDialog::UpdateFillDirection()
{
    const QVxWeldData& data = GetWeldData();
    // A direction can be picked only if at least one side is not a full face and the fill is not
    // radial. Full face on side 1 alone leaves the button enabled; checking side 2 as well
    // disables it.
    m_direction.EnableWindow(!(data.IsFullFace1() && data.IsFullFace2()) && !data.IsRadialFill());
}

void QVxGrooveWeldDialog::OnFullFaceChk1()
{
    // The flag must be stored first, as both refresh functions read the data and not the check
    // box.
    GetWeldData().SetFullFace1(IsDlgButtonChecked(IDC_GROOVE_FULL_FACE_1));
    ShowFaces();
    UpdateFillDirection();
    UpdatePreview();
}

void QVxGrooveWeldDialog::OnFullFaceChk2()
{
    GetWeldData().SetFullFace2(IsDlgButtonChecked(IDC_GROOVE_FULL_FACE_2));
    ShowFaces();
    UpdateFillDirection();
    UpdatePreview();
}

void QVxGrooveWeldDialog::OnIgnoreIntLoopsChk()
{
    GetWeldData().SetIgnoreInternalLoops(IsDlgButtonChecked(IDC_GROOVE_IGNORE_LOOPS));
    ShowFaces();
    // The owner is asked to judge the exit buttons again, since this option was changed without a
    // new pick.
    if (QVxWeldDialogState* owner = GetDialogState())
        owner->UpdateExitButtons();
}

void QVxGrooveWeldDialog::OnRadialFillChk()
{
    GetWeldData().SetRadialFill(IsDlgButtonChecked(IDC_GROOVE_RADIAL));
    UpdateFillDirection();
    // A radial fill takes no picked direction, so an earlier one is dropped when the box is
    // checked. Unchecking does not bring it back; the button is merely enabled again if the
    // full-face flags allow it.
    if (QVxWeldDialogState* owner = GetDialogState(); owner && GetWeldData().IsRadialFill())
        owner->ClearFillDirection();
    UpdatePreview();
}

void QVxGrooveWeldDialog::OnChainFacesChk()
{
    const bool chains = IsDlgButtonChecked(IDC_GROOVE_CHAIN);
    GetWeldData().SetAutomaticChain(chains);
    // Checking the box adds the tangent neighbours of faces already picked; unchecking leaves the
    // selection alone and affects only the stored flag.
    if (QVxWeldDialogState* owner = GetDialogState(); owner && chains)
        owner->AddTangentContinousSelections();
}
