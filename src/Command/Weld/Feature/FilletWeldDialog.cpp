/*
 * Edits a fillet weld: two sets of faces, leg or throat size, contour, extents and the pattern of
 * an intermittent bead. The number fields are QVxBeadEdit objects built from a table, found by
 * control id, and served by one OnCommand handler instead of a message map entry each. A valid
 * edit is stored in QVxWeldData, the symbol controls are refreshed, and then the preview. While
 * the dialog itself writes fields, m_isShowing is true and change notices are dropped. Which
 * controls are visible depends on the drafting standard, the extent type and the age of the edited
 * feature.
 */
#include "Command/Weld/Feature/FilletWeldDialog.h"

#include "Command/Weld/Feature/Resources.h"
#include "Control/Common/Resources.h"
#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "Vy-Qoj/Geometry.h"
#include "WyKernel/UnitUtil.h"
#include "Ze/Weld/Resources.h"

IMPLEMENT_DYNAMIC(QVxFilletWeldDialog, QVxWeldAnnotationBaseDlg)

BEGIN_MESSAGE_MAP(QVxFilletWeldDialog, QVxWeldAnnotationBaseDlg)
ON_BN_CLICKED(IDC_FILLET_CHAIN, OnFilletChain)
ON_BN_CLICKED(IDC_FILLET_FLIP, OnFilletWeldDirFlip)
ON_WM_DESTROY()
END_MESSAGE_MAP()

namespace {
using Data = QVxWeldData;
using State = QVxWeldDialogState;

constexpr wchar_t kFilletWeld[] = L"Fillet Weld";
constexpr double kLeastLength = 1e-6, kHalf = 0.5;

// One row per edit control. Ids must be unique, since lookups take the first match; the order of
// rows carries no meaning to them. The edits refer to these rows by address, so the rows have to
// live as long as the program, as they do at namespace scope.
constexpr QVxBeadField kBeadFields[] = {
    {IDC_FILLET_SMALL_LEG, L"Leg Length", MSG_WELD_SMALL_LEG, KYxWeldValue::SmallLeg, &Data::GetFilletSmallLegValue,
     &Data::SetFilletSmallLegValue, 0, false, false},
    {IDC_FILLET_SIZE, L"Leg Size", MSG_WELD_SIZE, KYxWeldValue::Size, &Data::GetFilletSizeValue,
     &Data::SetFilletSizeValue, 0, false, true},
    {IDC_FILLET_CONTOUR_OFFSET, L"Contour Offset", MSG_WELDING_CONTOUR_OFFSET, KYxWeldValue::ContourOffset,
     &Data::GetFilletOffsetValue, &Data::SetFilletOffsetValue, kLeastLength, false, true},
    {IDC_FILLET_START, L"Start Offset", MSG_WELDING_START_OFFSET, KYxWeldValue::StartOffset,
     &Data::GetFilletStartOffsetValue, &Data::SetFilletStartOffsetValue, 0, true, false},
    {IDC_FILLET_LENGTH, L"Leg Length", MSG_WELD_LENGTH, KYxWeldValue::Length, &Data::GetFilletLengthValue,
     &Data::SetFilletLengthValue, 0, false, true},
    {IDC_FILLET_SPACING, L"Leg Size", MSG_WELD_SPACING, KYxWeldValue::Spacing, &Data::GetFilletSpacingValue,
     &Data::SetFilletSpacingValue, kLeastLength, false, true},
    {IDC_FILLET_PITCH, L"Contour Offset", MSG_WELD_PITCH, KYxWeldValue::Pitch, &Data::GetFilletPitchValue,
     &Data::SetFilletPitchValue, 0, false, true},
    {IDC_FILLET_NUMBER, L"Leg Length", MSG_WELD_NUMBER, KYxWeldValue::Number, &Data::GetFilletNumberValue,
     &Data::SetFilletNumberValue, kHalf, true, true},
};
// The last field shows either of these.
constexpr QVxBeadField kEndOffset{IDC_FILLET_END,
                                  L"End Offset/Length",
                                  MSG_WELDING_END_OFFSET,
                                  KYxWeldValue::EndOffset,
                                  &Data::GetFilletEndOffsetValue,
                                  &Data::SetFilletEndOffsetValue,
                                  0,
                                  true,
                                  false},
    kBeadLength{IDC_FILLET_END,
                L"End Offset/Length",
                MSG_WELDING_BEAD_LENGTH,
                KYxWeldValue::BeadLength,
                &Data::GetFilletBeadLengthValue,
                &Data::SetFilletBeadLengthValue,
                kLeastLength,
                true,
                false};

// Links a contour type to its picture and tip. The table is searched by type to show the data and
// by bitmap to read a pick, so neither may occur twice.
struct BeadForm
{
    WIxSym::SubSymbolType type;
    UINT bitmap;
    uint32_t tip;
};
constexpr BeadForm kBeadForms[] = {{WIxSym::FlushContour, IDB_BEAD_FLAT, MSG_WELDING_FLAT},
                                   {WIxSym::ConvexContour, IDB_BEAD_CONVEX, MSG_WELDING_CONVEX},
                                   {WIxSym::ConcaveContour, IDB_BEAD_CONCAVE, MSG_WELDING_CONCAVE}};

std::vector<QVxBitmapMenu::BitmapInfo> GetBeadPictures()
{
    std::vector<QVxBitmapMenu::BitmapInfo> pictures;
    for (const BeadForm& form : kBeadForms)
        pictures.push_back({.bitmapId = form.bitmap, .tooltipId = form.tip});
    return pictures;
}
} // namespace

QVxFilletWeldDialog::QVxFilletWeldDialog(QVxWeldData& data, QVxWeldDialogState* owner, CWnd* parent)
    : QVxWeldAnnotationBaseDlg(IDD_FILLET_WELD, data, owner, parent),
      m_select1(AddSelectButton(IDC_FILLET_SELECT_1, &State::BeginSelect1, &State::EndSelect1)),
      m_select2(AddSelectButton(IDC_FILLET_SELECT_2, &State::BeginSelect2, &State::EndSelect2)),
      m_from(AddSelectButton(IDC_WELD_FROM, &State::BeginSelectFrom, &State::EndSelectFrom)),
      m_to(AddSelectButton(IDC_WELD_TO, &State::BeginSelectTo, &State::EndSelectTo)),
      m_contour(nullptr, GetBeadPictures(), IDB_BEAD_FLAT, QojBitmapStatic::kTransparentColorMagenta)
{
    // Number is a plain count and gets the unitless unit; the other rows are distances. The end
    // field is added separately because it can later change between two meanings under the same
    // id, starting as an end offset.
    for (const QVxBeadField& field : kBeadFields)
        m_edits.push_back(std::make_unique<QVxBeadEdit>(
            field, data, field.value == KYxWeldValue::Number ? *data.GetUnitlessUnit() : *data.GetDistanceUnit()));
    m_edits.push_back(std::make_unique<QVxBeadEdit>(kEndOffset, data, *data.GetDistanceUnit()));
}

QVxFilletWeldDialog::~QVxFilletWeldDialog() = default;

// Finds an edit by control id. The result is dereferenced without a test, so the id must be one
// from kBeadFields or IDC_FILLET_END.
QVxBeadEdit& QVxFilletWeldDialog::Edit(UINT id) const
{
    return **std::ranges::find(m_edits, id, [](const auto& edit) { return edit->GetField().id; });
}

// New welds have start and end fields, the flip button and the by-length extent. An existing weld
// has them only if its arrow side passes IsR14FilletWeldFeature; otherwise the dialog keeps to the
// two older extents.
bool QVxFilletWeldDialog::IsEnableNewUI() const
{
    const TQuRef<KYxWeldFeature>& weld = GetWeldData().GetExistingFeature();
    return !GetWeldData().IsEditingFeature() || !weld || KYxWeldmentUtil::IsR14FilletWeldFeature(weld->GetArrowSide());
}

bool QVxFilletWeldDialog::IsIntermittent() const
{
    const QVxWeldData& data = GetWeldData();
    const bool isAnsi = data.GetStandardType() == ZExStandardData::Ansi,
               isJis = data.GetStandardType() == ZExStandardData::Jis;
    // Only fields that the standard shows may count, since a hidden one can still hold a value.
    // Length counts for all; pitch for ANSI and JIS; number for all but ANSI; spacing for neither
    // ANSI nor JIS. A number of 5 with the rest empty is thus intermittent under JIS but
    // continuous under ANSI. InitIntermittency shows controls by the same rules, so change both
    // together.
    return !data.GetFilletLengthValue().IsEmpty() || ((isAnsi || isJis) && !data.GetFilletPitchValue().IsEmpty()) ||
           (!isAnsi && !data.GetFilletNumberValue().IsEmpty()) ||
           (!isAnsi && !isJis && !data.GetFilletSpacingValue().IsEmpty());
}

// --- Making ----------------------------------------------------------------------------------------------------------

void QVxFilletWeldDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxWeldAnnotationBaseDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_FILLET_LEGS, m_legs);
    DDX_Control(exchange, IDC_FILLET_THROAT, m_throat);
    DDX_Control(exchange, IDC_FILLET_FLIP, m_flip);
    DDX_Control(exchange, IDC_FILLET_CONTOUR, m_contour);
    DDX_Control(exchange, IDC_FILLET_PICTURE, m_picture);
    // Runs over the edits made in the constructor, so a row added to kBeadFields is attached
    // without a change here, provided the dialog template has a control with its id.
    for (const auto& edit : m_edits)
        DDX_RealEditCtrl(exchange, int(edit->GetField().id), *edit, kFilletWeld, edit->GetField().recentName);
}

BOOL QVxFilletWeldDialog::OnInitDialog()
{
    // Stays true until every field is filled. ShowBead restores the value it found, so its own end
    // does not open the fields early.
    m_isShowing = true;
    QVxWeldAnnotationBaseDlg::OnInitDialog();
    SetReady(false);
    const QVxWeldData& data = GetWeldData();
    m_contour.SetToolTipCtrl(&GetToolTip());
    m_legs.SetIcon(IDI_FILLET_LEGS);
    m_throat.SetIcon(IDI_FILLET_THROAT);
    m_flip.SetIcon(IDI_FLIP_DIRECTION);
    if (IsEnableNewUI())
        FillExtents({QVxWeldData::FromTo, QVxWeldData::ThroughAll, QVxWeldData::ByLength});
    else
        FillExtents({QVxWeldData::FromTo, QVxWeldData::ThroughAll});
    InitIntermittency();
    for (const UINT id : {IDC_FILLET_SELECT_1, IDC_FILLET_SELECT_2})
        SetTip(id, MSG_WELDING_FACES);
    SetTip(IDC_FILLET_CHAIN, MSG_WELDING_CHAIN);
    SetTip(IDC_FILLET_LEGS, MSG_WELDING_LEGS);
    SetTip(IDC_FILLET_THROAT, MSG_WELDING_THROAT);
    SetTip(IDC_FILLET_FLIP, MSG_WELDING_FLIP);
    CheckDlgButton(IDC_FILLET_CHAIN, data.IsAutomaticChain());
    UpdateFlipDirection();
    // The select buttons take the colours of their selection sets, so the user can tell which
    // picked faces belong to which. Owner and sets may be null, and the buttons then keep the
    // colour they have.
    if (const QVxWeldDialogState* owner = GetDialogState()) {
        if (const ZOxSelectionSet* first = owner->GetSelSet1())
            m_select1.SetColor(first->GetColor());
        if (const ZOxSelectionSet* second = owner->GetSelSet2())
            m_select2.SetColor(second->GetColor());
    }
    // Must come before ShowBead: ShowHideTerminations compares the current extent with
    // m_initialExtent, which is read here.
    InitFromFeature();
    ShowBead();
    UnfoldSymbol(false);
    if (data.IsEditingFeature())
        ShowControls({IDC_WELD_SYMBOL_SWITCH, IDC_WELDING_APPLY}, false);
    // Typing counts from here on. The first preview comes last, when all fields agree with the
    // data.
    m_isShowing = false;
    SetReady(true);
    UpdatePreview();
    return TRUE;
}

void QVxFilletWeldDialog::InitIntermittency()
{
    // ANSI and JIS measure a broken bead by pitch, other standards by spacing. Both fields share
    // one label, so its text is changed along with them; ANSI has no number field.
    const bool isAnsi = GetWeldData().GetStandardType() == ZExStandardData::Ansi,
               hasPitch = isAnsi || GetWeldData().GetStandardType() == ZExStandardData::Jis;
    m_picture.SetBitmap(hasPitch ? IDB_BEADS_BY_PITCH : IDB_BEADS_BY_SPACING);
    ShowControls({IDC_FILLET_PITCH}, hasPitch);
    ShowControls({IDC_FILLET_SPACING}, !hasPitch);
    ShowControls({IDC_FILLET_NUMBER, IDC_FILLET_NUMBER_LABEL}, !isAnsi);
    SetDlgItemText(IDC_FILLET_DISTANCE_LABEL, hasPitch ? L"&Pitch" : L"&Spacing");
}

void QVxFilletWeldDialog::InitFromFeature()
{
    // Remembers the extent the dialog opened with. The end value of an existing weld has a meaning
    // only under that extent, and ShowHideTerminations uses this to decide whether to bind to it.
    m_initialExtent = GetWeldData().GetArrowExtentType();
    if (const TQuRef<KYxWeldFeature>& weld = GetWeldData().GetExistingFeature())
        for (const auto& edit : m_edits)
            edit->EditParameterOf(weld->GetArrowSide());
}

void QVxFilletWeldDialog::OnDestroy()
{
    QVxWeldAnnotationBaseDlg::OnDestroy();
}

// --- What the data say -----------------------------------------------------------------------------------------------

void QVxFilletWeldDialog::ShowBead()
{
    // The old flag is put back rather than cleared, so this can run both inside OnInitDialog,
    // where it must stay true, and on its own.
    const bool wasShowing = std::exchange(m_isShowing, true);
    for (const auto& edit : m_edits)
        edit->Show();
    // Has to follow the loop, which would otherwise overwrite the suggested offset with the empty
    // value from the data.
    ShowUsualOffset();
    UpdateContourOffset();
    ShowHideLegLength();
    ShowHideTerminations();
    m_isShowing = wasShowing;
}

void QVxFilletWeldDialog::ShowUsualOffset() // until there is another one
{
    // Puts a suggestion in the field only; the data stay empty until a curved contour is picked or
    // the user types. Callers must hold m_isShowing true, or the change notice would store it.
    // Units of length other than metre and inch get the plain text.
    if (!GetWeldData().GetFilletOffsetValue().IsEmpty())
        return;
    const KYxUnitContext units(GetWeldData().GetUnitManager());
    const int length = GetWeldData().GetUnitManager()->System().Length().Code();
    Edit(IDC_FILLET_CONTOUR_OFFSET)
        .SetValue(length == KYxUnitSimple::Metre  ? KYxUnitUtil::Format(units, 2.5, 0.001, KYxUnitUtil::Metres, true, 1)
                  : length == KYxUnitSimple::Inch ? KYxUnitUtil::Format(units, 0.06, 1, KYxUnitUtil::Inches, true, 2)
                                                  : L"0.06");
}

void QVxFilletWeldDialog::UpdateContourOffset()
{
    const auto form = std::ranges::find(kBeadForms, GetWeldData().GetFilletContourType(), &BeadForm::type);
    // A contour type missing from the table is treated as flat: flat picture, offset disabled and
    // allowed to be empty. Convex and concave need an offset, so an empty field is refused for
    // them.
    const bool isCurved = form != std::end(kBeadForms) && form->type != WIxSym::FlushContour;
    m_contour.SetCurrentBitmap(form == std::end(kBeadForms) ? UINT(IDB_BEAD_FLAT) : form->bitmap);
    Edit(IDC_FILLET_CONTOUR_OFFSET).SetAllowEmptyValue(!isCurved);
    GetDlgItem(IDC_FILLET_CONTOUR_OFFSET)->EnableWindow(isCurved);
}

void QVxFilletWeldDialog::ShowHideLegLength()
{
    // One value serves as leg or throat, so IDC_FILLET_SMALL_LEG stays and merely changes its
    // name. The second size has no use with a throat and is hidden.
    const bool isThroat = GetWeldData().IsThroatSpec();
    m_legs.SetCheck(!isThroat);
    m_throat.SetCheck(isThroat);
    // The focus alone chooses, so that Tab has to pass the other one.
    QojButton &chosen = isThroat ? m_throat : m_legs, &other = isThroat ? m_legs : m_throat;
    chosen.ModifyStyle(0, WS_TABSTOP);
    other.ModifyStyle(WS_TABSTOP, 0);
    Edit(IDC_FILLET_SMALL_LEG).SetFieldName(isThroat ? uint32_t(MSG_WELDING_THROAT) : uint32_t(MSG_WELD_SMALL_LEG));
    ShowControls({IDC_FILLET_SIZE, IDC_FILLET_SIZE_LABEL}, !isThroat);
}

void QVxFilletWeldDialog::ShowHideTerminations()
{
    const QVxWeldData::EWeldExtentType extent = GetWeldData().GetArrowExtentType();
    // Start and end values exist for through-all and by-length extents. From-to uses picked limits
    // instead, and an older feature has neither field, so the function stops before touching the
    // end field.
    const bool isFromTo = extent == QVxWeldData::FromTo, hasEnds = !isFromTo && IsEnableNewUI();
    ShowControls({IDC_WELD_FROM, IDC_WELD_FROM_LABEL, IDC_WELD_TO, IDC_WELD_TO_LABEL}, isFromTo);
    ShowControls({IDC_FILLET_START, IDC_FILLET_START_LABEL, IDC_FILLET_END, IDC_FILLET_END_LABEL}, hasEnds);
    m_flip.EnableWindow(hasEnds);
    m_flip.ShowWindow(IsEnableNewUI() ? SW_SHOW : SW_HIDE);
    if (!hasEnds)
        return;
    // The same control shows a bead length or an end offset. Both descriptions carry
    // IDC_FILLET_END, so Edit still finds the field after the switch.
    const QVxBeadField& field = extent == QVxWeldData::ByLength ? kBeadLength : kEndOffset;
    QVxBeadEdit& end = Edit(IDC_FILLET_END);
    const bool wasShowing = std::exchange(m_isShowing, true);
    end.SetField(field);
    const TQuRef<KYxWeldFeature>& weld = GetWeldData().GetExistingFeature();
    // For a weld opened as through-all, switching to by-length binds the field to an empty side,
    // so the stored end offset is not taken for a length. Switching back binds it to the weld
    // again.
    end.EditParameterOf(weld && extent == m_initialExtent ? weld->GetArrowSide() : KYxWeldSide());
    end.Show();
    SetDlgItemText(IDC_FILLET_END_LABEL, JAxUtil::LoadJAxMessage(field.name));
    m_isShowing = wasShowing;
}

void QVxFilletWeldDialog::UpdateFlipDirection()
{
    m_flip.SetCheck(GetWeldData().IsFlipDirection());
}

void QVxFilletWeldDialog::UpdateBeadLength()
{
    // With another extent the field holds an end offset, which a new bead length must not disturb.
    if (GetWeldData().GetArrowExtentType() != QVxWeldData::ByLength)
        return;
    const bool wasShowing = std::exchange(m_isShowing, true);
    Edit(IDC_FILLET_END).Show();
    m_isShowing = wasShowing;
}

void QVxFilletWeldDialog::UpdateOKApplyButton(bool on)
{
    EnableOKButton(on);
    EnableApplyButton(on);
}

void QVxFilletWeldDialog::EnableChainButton(bool on)
{
    GetDlgItem(IDC_FILLET_CHAIN)->EnableWindow(on);
}

void QVxFilletWeldDialog::EnableControlsIfClosedSegments(bool on)
{
    for (const UINT id : {IDC_FILLET_START, IDC_FILLET_END})
        GetDlgItem(int(id))->EnableWindow(on);
    // Even with on true, flip stays disabled for from-to, matching ShowHideTerminations.
    m_flip.EnableWindow(on && GetWeldData().GetArrowExtentType() != QVxWeldData::FromTo);
}

bool QVxFilletWeldDialog::IsLengthFieldEnabled() const
{
    return GetDlgItem(IDC_FILLET_END)->IsWindowEnabled();
}

// --- What the user does ----------------------------------------------------------------------------------------------

BOOL QVxFilletWeldDialog::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (QVxWeldAnnotationBaseDlg::OnCommand(wParam, lParam)) // after the edit itself has heard of it
        return TRUE;
    // Control notices carry a window handle in lParam, while menu and accelerator commands have
    // zero there. Only text changes made by the user go further; other commands return FALSE as
    // unhandled.
    if (!lParam || HIWORD(wParam) != EN_CHANGE || m_isShowing)
        return FALSE;
    const auto edit =
        std::ranges::find(m_edits, UINT(LOWORD(wParam)), [](const auto& each) { return each->GetField().id; });
    if (edit != m_edits.end())
        OnBeadEdited(**edit);
    return edit != m_edits.end();
}

void QVxFilletWeldDialog::OnBeadEdited(QVxBeadEdit& edit)
{
    // Unfinished input, such as a lone minus sign, is not stored, so the data keep the last valid
    // value.
    if (!IsValidRealValue(edit))
        return;
    edit.Store();
    // The address tells the two meanings of the end field apart, because their ids are equal. An
    // empty bead length is stored, but the old preview is removed and OK and Apply are disabled,
    // since nothing can be made from it. An empty end offset passes on to the normal path.
    if (&edit.GetField() == &kBeadLength && edit.IsEmptyValue()) { // there is no such bead
        if (QVxWeldDialogState* owner = GetDialogState())
            owner->RemovePreviewGraphics(false);
        UpdateOKApplyButton(false);
        return;
    }
    SetDialogValues(); // a side of the symbol may be linked to this weld
    UpdatePreview();
}

BOOL QVxFilletWeldDialog::OnPickedBitmap(QVxPickedBitmap* picked)
{
    // The base class has bitmap menus of its own, so picks from any other popup are handed to it.
    if (picked->popup != &m_contour)
        return QVxWeldAnnotationBaseDlg::OnPickedBitmap(picked);
    const auto form = std::ranges::find(kBeadForms, picked->bitmapId, &BeadForm::bitmap);
    if (form == std::end(kBeadForms))
        return TRUE;
    GetWeldData().SetFilletContourType(form->type);
    // Sides of the weld symbol that are linked to this weld must show the same contour; unlinked
    // ones keep theirs.
    for (const bool isArrow : {true, false})
        if (QVxWeldSide side(GetWeldData(), isArrow); side.IsLinkedToThisWeld())
            side.SetContourType(form->type);
    UpdateContourOffset();
    // The suggestion was only on screen until now. Picking convex with no offset typed stores it,
    // so the preview has a value to work with; picking flat leaves the data empty.
    if (form->type != WIxSym::FlushContour && GetWeldData().GetFilletOffsetValue().IsEmpty())
        Edit(IDC_FILLET_CONTOUR_OFFSET).Store(); // the usual one, which the field shows
    SetDialogValues();
    UpdatePreview();
    return TRUE;
}

void QVxFilletWeldDialog::OnActiveControlChange(UINT oldId, UINT newId)
{
    // Legs or throat is chosen by moving the focus to its button, not by a click handler. The last
    // test skips the work when that choice is already in force, as when the focus merely returns
    // to the checked button.
    if (oldId != newId && (newId == IDC_FILLET_LEGS || newId == IDC_FILLET_THROAT) &&
        GetWeldData().IsThroatSpec() != (newId == IDC_FILLET_THROAT)) {
        GetWeldData().SetThroatSpec(newId == IDC_FILLET_THROAT);
        ShowHideLegLength();
        UpdatePreview();
    }
    QVxWeldAnnotationBaseDlg::OnActiveControlChange(oldId, newId);
}

void QVxFilletWeldDialog::OnExtentsChanged()
{
    ShowHideTerminations();
    UpdatePreview();
    // The same condition under which ShowHideTerminations shows the start field; focusing it
    // otherwise would target a hidden control.
    if (GetWeldData().GetArrowExtentType() != QVxWeldData::FromTo && IsEnableNewUI()) {
        QVxBeadEdit& start = Edit(IDC_FILLET_START);
        start.SetFocus();
        start.SelectFully();
    }
}

void QVxFilletWeldDialog::OnFilletChain()
{
    const bool chains = IsDlgButtonChecked(IDC_FILLET_CHAIN);
    GetWeldData().SetAutomaticChain(chains);
    // Turning the option on extends the faces already picked by their tangent neighbours. Turning
    // it off only stores the flag and takes no faces away here.
    if (QVxWeldDialogState* owner = GetDialogState(); owner && chains)
        owner->AddTangentContinousSelections();
}

void QVxFilletWeldDialog::OnFilletWeldDirFlip()
{
    QVxWeldData& data = GetWeldData();
    data.SetFlipDirection(!data.IsFlipDirection());
    // Reversing the bead exchanges its two ends, so points and directions are swapped together
    // with the flag. If the ends are A and B, one flip gives B and A, and a second restores
    // everything.
    std::swap(data.GetPoint(true), data.GetPoint(false));
    std::swap(data.GetDirection(true), data.GetDirection(false));
    SetDialogValues();
    UpdatePreview();
}

// The fields then show what is made; the data keep what was typed.
void QVxFilletWeldDialog::OnApply()
{
    QVxWeldAnnotationBaseDlg::OnApply();
    // Applying may have destroyed the window, and with it the controls that would be written
    // below.
    if (!m_hWnd)
        return;
    // Results shown here must not come back as typed values and replace what the user entered.
    const bool wasShowing = std::exchange(m_isShowing, true);
    for (const auto& edit : m_edits)
        edit->ShowResult();
    ShowUsualOffset();
    m_isShowing = wasShowing;
}
