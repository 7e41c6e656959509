// The text formatting dialog: stacked fractions, numbering, and how the text stands in the model.
#include "Command/Text/TextFormater.h"

#include "Command/Text/Paragraphs/Resources.h"
#include "Command/Text/TextFormaterUtil.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/StackProperties.h"
#include "Control/Picker/LineSpacingEdit.h"
#include "Control/ValueEntry/EditNotify.h"
#include "MFC/CmdUI.h"
#include "Windows/Text/TypedNumber.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/StringUtil.h"

#include <numbers>

namespace {

// OnNumberingClick stores only ids from ID_NUMBERING_ARABIC to ID_NUMBERING_UPPER_ROMAN here,
// which keeps the conversion below in range.
UINT s_lastNumbering = ID_NUMBERING_ARABIC; // in all dialogs

// Relies on the menu ids following the order of the PFN_ constants without gaps.
// ID_NUMBERING_ARABIC + 2 gives PFN_ARABIC + 2 = 4, PFN_UCLETTER. The range is not checked.
uint16_t GetNumberingByMenuItemID(UINT command)
{
    return uint16_t(PFN_ARABIC + command - ID_NUMBERING_ARABIC);
}

// The inverse: PFN_LCROMAN is 5 and PFN_ARABIC 2, so it gives ID_NUMBERING_ARABIC + 3. PFN_BULLET
// is 1 and falls below the range.
UINT GetMenuItemIDByNumbering(uint16_t type) // 0: it has none, as bullets
{
    return type >= PFN_ARABIC && type <= PFN_UCROMAN ? ID_NUMBERING_ARABIC + type - PFN_ARABIC : 0;
}

// In the order of the pictures.
constexpr double kAngles[] = {0, 1.5 * std::numbers::pi, std::numbers::pi, 0.5 * std::numbers::pi};

// Works on a copy and writes the whole look back, so the change must not call SetLook on the same
// string itself: that would be overwritten.
void ChangeLook(KYxString& string, const auto& change)
{
    KYxTextLook look = string.GetLook();
    change(look);
    string.SetLook(look);
}

} // namespace

// --- Stacked fractions -----------------------------------------------------------------------------------------------

void QVxTextFormater::OnSelectStack()
{
    m_text->OnStack();
    InvalidatePreview();
}

void QVxTextFormater::OnStackProperties(NMHDR*, LRESULT* result)
{
    CStackProperties dialog;
    // The dialog needs the editor and its state before DoModal runs.
    dialog.SetExternals(m_text, &m_edited.GetState());
    if (dialog.DoModal() == IDOK)
        InvalidatePreview();
    *result = 0;
}

void QVxTextFormater::OnUpdateStack(CCmdUI* ui)
{
    // Has to stay a named local, so that it lives until the end of the function and covers the
    // CanStack query.
    const IgnoredEditorChanges ignored(m_edited.GetEditor());
    int isStack = 0;
    // CanStack also fills isStack, which is used for the check mark only when stacking is
    // possible. A field in the selection rules stacking out.
    const bool canStack = m_text->CanStack(&isStack, true) && !m_text->IsFieldInSelection();
    ui->Enable(canStack);
    if (canStack)
        ui->SetCheck(isStack);
}

// --- Numbering and bullets -------------------------------------------------------------------------------------------

void QVxTextFormater::OnSelectBullet()
{
    m_text->SetNumberingFromRichType(PFN_BULLET);
    m_text->SetFocus();
    InvalidatePreview();
}

void QVxTextFormater::OnNumberingClick()
{
    const UINT chosen = UINT(m_numbering.m_nMenuResult);
    // A click that picked no menu item leaves an id outside this range, and the last numbering is
    // applied again.
    if (chosen >= ID_NUMBERING_ARABIC && chosen <= ID_NUMBERING_UPPER_ROMAN)
        s_lastNumbering = chosen;
    m_text->SetNumberingFromRichType(GetNumberingByMenuItemID(s_lastNumbering));
    m_text->SetFocus();
    InvalidatePreview();
}

void QVxTextFormater::OnUpdateBullet(CCmdUI* ui)
{
    if (!m_numbering.IsWindowEnabled())
        return;
    PARAFORMAT2 format;
    // The call fills format first; wNumbering counts only if the mask has PFM_NUMBERING, that is,
    // if the selected paragraphs agree on it.
    ui->SetCheck(m_text->GetNumberingParaFormat(format) & PFM_NUMBERING && format.wNumbering == PFN_BULLET);
}

void QVxTextFormater::OnUpdateNumbering(CCmdUI* ui)
{
    if (!m_numbering.IsWindowEnabled())
        return;
    PARAFORMAT2 format;
    const bool isUniform = m_text->GetNumberingParaFormat(format) & PFM_NUMBERING;
    // Mixed paragraphs and bullets both come to 0, which is no id in the radio group and leaves
    // the button unchecked.
    const UINT command = isUniform ? GetMenuItemIDByNumbering(format.wNumbering) : 0;
    if (CMenu* menu = m_numberingMenu.GetSubMenu(0))
        menu->CheckMenuRadioItem(ID_NUMBERING_ARABIC, ID_NUMBERING_UPPER_ROMAN, command, MF_BYCOMMAND);
    ui->SetCheck(command != 0);
}

// --- Box, single line, fitted text -----------------------------------------------------------------------------------

void QVxTextFormater::OnTextbox()
{
    const bool hasBox = m_textBox.GetCheck();
    ChangeLook(*m_string, [&](KYxTextLook& look) { look.hasBox = hasBox; });
    // A box takes the rotation control away. Without a box the control comes back only where
    // rotation is allowed at all.
    if (hasBox || IsBehaviorAllowed(Rotation)) {
        const bool anyAngle = IsBehaviorAllowed(AnyAngle);
        CWnd& rotation = anyAngle ? static_cast<CWnd&>(m_rotation) : m_rotations;
        rotation.EnableWindow(!hasBox);
        if (!hasBox && anyAngle) { // a dialog that was opened for a box shows the pictures
            m_rotation.ShowWindow(SW_SHOW);
            m_rotations.ShowWindow(SW_HIDE);
        }
    }
    m_text->SetFocus();
    InvalidatePreview();
}

void QVxTextFormater::OnSingleLine()
{
    const bool isSingleLine = m_singleLine.GetCheck();
    // Baseline and fitted text depend on a single line, so both are undone before their controls
    // are disabled.
    if (!isSingleLine) {
        if (m_baseline.GetCheck()) {
            const int vertical = m_textStyle ? m_textStyle->GetVerticalJustification() : int(KYxTextLook::Top);
            ChangeLook(*m_string, [&](KYxTextLook& look) {
                // A style may hold a value outside Top to Bottom; the clamp moves it to the nearer
                // end.
                look.vertical = std::clamp<int>(vertical, KYxTextLook::Top, KYxTextLook::Bottom);
            });
            UpdateVerticalControls();
        }
        if (m_fitText.GetCheck()) {
            // Setting the check by code sends no click, hence the direct call. OnFitText reads the
            // check box, so it must be cleared first.
            m_fitText.SetCheck(BST_UNCHECKED);
            OnFitText();
        }
    }
    ChangeLook(*m_string, [&](KYxTextLook& look) { look.isSingleLine = isSingleLine; });
    m_fitText.EnableWindow(isSingleLine);
    m_baseline.EnableWindow(isSingleLine);
    EnableLineSpaceControl(!isSingleLine);
    m_text->SetFocus();
    InvalidatePreview();
}

void QVxTextFormater::OnFitText()
{
    const bool isFitted = m_fitText.GetCheck();
    ChangeLook(*m_string, [&](KYxTextLook& look) { look.isFitted = isFitted; });
    // While the text is fitted its width sets the factor, so typing one is blocked. Afterwards the
    // style's factor is shown, or 1 without a style.
    m_widthFactorEdit.EnableWindow(!isFitted && IsBehaviorAllowed(WidthFactor));
    if (!isFitted)
        ShowWidthFactor(m_textStyle ? m_textStyle->GetAspectRatio() : 1);
    m_text->SetFocus();
    InvalidatePreview();
}

// --- Width factor ----------------------------------------------------------------------------------------------------

constexpr double kMostPercent = 32767;

// Follows the typing. What comes to nothing in the end leaves the factor as it was before.
void QVxTextFormater::OnChangeAspectRatio()
{
    double shown = 0;
    if (m_widthFactorEdit.GetValueAsReal(shown) && std::abs(shown - 100 * m_widthFactor) < 1e-9)
        return; // the field shows the factor, perhaps with fewer digits
    // Kept from the first change only, until OnSetValueHandler resets it, so that the fallback is
    // not a half-typed number.
    if (!m_widthFactorBeforeTyping)
        m_widthFactorBeforeTyping = m_widthFactor;
    CString text;
    m_widthFactorEdit.GetWindowText(text);
    const double percent = std::wcstod(WithDecimalPoint(text).c_str(), nullptr);
    // Typing 120 passes through 0.01, 0.12 and 1.2. An empty field reads as 0, below 1 percent,
    // and restores the earlier factor.
    m_widthFactor = percent >= 1 && percent <= kMostPercent ? percent / 100 : *m_widthFactorBeforeTyping;
}

void QVxTextFormater::FitText()
{
    const KYxTextLook& look = m_string->GetLook();
    if (!look.isFitted || look.GetFitLength() <= 0.5)
        return;
    const BBox box = QVxStringUtil::GetLocalBBox(*m_string);
    const double width = box.Max().x - box.Min().x;
    // An empty box would mean a division by zero; a difference up to 0.01 counts as fitted and
    // stops further small corrections.
    if (width <= 0 || std::abs(look.GetFitLength() - width) <= 0.01)
        return;
    // The ratio corrects the present factor: length 10, width 8 and factor 0.8 give 10 / 8 * 0.8 =
    // 1.
    const double factor = look.GetFitLength() / width * m_widthFactor;
    // The same limits as for typing, 1 to 32767 percent; outside them the old factor stays.
    if (factor >= 0.01 && factor <= kMostPercent / 100)
        m_widthFactor = factor;
}

void QVxTextFormater::UpdateWidthFactors()
{
    if (m_options.givesFontsWidthFactor && m_document)
        QVxTextFormaterUtil::ApplyWidthFactor(*m_string, m_widthFactor, *m_document);
}

// --- Rotation and frame ----------------------------------------------------------------------------------------------

BOOL QVxTextFormater::OnPickedBitmap(QVxPickedBitmap* picked)
{
    if (picked->popup == &m_rotations) {
        m_rotationPreset = m_rotations.GetSelected();
        // The picture's index picks the angle in radians, so it must be 0 to 3. Index 1 is 1.5 pi,
        // or 270 degrees.
        m_angle = kAngles[m_rotationPreset];
        PassValueToPresets(m_rotations.GetDlgCtrlID());
        m_text->SetFocus();
        InvalidatePreview();
        return TRUE;
    }
    if (picked->popup != &m_frames)
        return OnPickedAnnotation(picked->bitmapId);

    m_frame = picked->bitmapId == IDB_FRAME;
    PassValueToPresets(m_frames.GetDlgCtrlID());
    m_text->SetFocus();
    // Picking the frame that the text already has changes nothing and spares the preview.
    if (m_frame != m_string->GetLook().frame) {
        ChangeLook(*m_string, [&](KYxTextLook& look) { look.frame = m_frame; });
        InvalidatePreview();
    }
    return TRUE;
}

BOOL QVxTextFormater::OnGetMRUValues_RotateAngle(NMHDR* header, LRESULT* result)
{
    // Offered as text in degrees, unlike the radians in kAngles.
    reinterpret_cast<NM_QVMRUVALUEINFO*>(header)->values = {L"0", L"90", L"180", L"270"};
    *result = TRUE;
    return TRUE;
}

void QVxTextFormater::UpdateRotation()
{
    // An unreadable entry, or rotation not being allowed, leaves m_angle as it was, and that angle
    // is still written to the string below.
    if (IsBehaviorAllowed(Rotation)) {
        double angle = 0;
        if (!IsBehaviorAllowed(AnyAngle)) {
            // A text that none of the pictures shows stays as it is until one is chosen.
            if (const int preset = m_rotations.GetSelected(); std::exchange(m_rotationPreset, preset) != preset)
                m_angle = kAngles[preset];
        } else if (m_rotation.GetValueAsReal(angle))
            m_angle = angle;
    }
    m_string->SetRotationAngle(m_angle);
}

// --- Value fields ----------------------------------------------------------------------------------------------------

LRESULT QVxTextFormater::OnSetValueHandler(WPARAM id, LPARAM data)
{
    auto& change = *reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(data);
    // The window handle is tested first, because a control that was not created has no id to ask
    // for.
    const auto isOf = [&](const CWnd& control) { return control.m_hWnd && control.GetDlgCtrlID() == int(id); };
    // Assumed handled until no control matches. Rotation and line spacing need no step of their
    // own here, only the new preview.
    change.handled = true;
    if (isOf(m_sizes))
        ApplyFontSize(change.value);
    else if (isOf(m_widthFactorEdit))
        m_widthFactorBeforeTyping.reset();
    else if (!isOf(m_rotation) && !isOf(*m_lineSpacingEdit))
        change.handled = false;
    if (change.handled)
        InvalidatePreview();
    return TRUE;
}

LRESULT QVxTextFormater::OnSkipValidateHandler(WPARAM, LPARAM data)
{
    auto& question = *reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(data);
    const CWnd* focus = GetFocus();
    // Validation is skipped when no window of this thread has the focus, when the focus window has
    // no parent, or on OK and Cancel.
    question.handled = true;
    // OK looks at all fields itself.
    question.skip = !focus || !focus->GetParent() || focus == GetDlgItem(IDOK) || focus == GetDlgItem(IDCANCEL);
    return TRUE;
}

// --- At set-up -------------------------------------------------------------------------------------------------------

void QVxTextFormater::DisableControls()
{
    DisableJustification();

    const KYxTextLook& look = m_string->GetLook();
    const QVxCommandCtx* sketch =
        m_document ? m_document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch) : nullptr;
    const bool isInSketch = sketch && sketch->IsEditing();
    // Each flag includes the one before: fitted needs a single line, and a single line needs a
    // sketch being edited.
    const bool isSingleLine = isInSketch && look.isSingleLine;
    const bool isFitted = isSingleLine && look.isFitted;
    m_textBox.EnableWindow(isInSketch);
    m_singleLine.EnableWindow(isInSketch);
    m_fitText.EnableWindow(isSingleLine);
    m_baseline.EnableWindow(isSingleLine);
    if (isInSketch) {
        m_textBox.SetCheck(look.hasBox);
        m_singleLine.SetCheck(isSingleLine);
        m_fitText.SetCheck(isFitted);
    }
    if (isFitted)
        m_widthFactorEdit.EnableWindow(FALSE);
    EnableLineSpaceControl(!isSingleLine);

    // Text at a point is finished here. For other types the lines below override what was enabled
    // above, so they have to come last.
    if (m_string->GetTextType() == KYxString::AtPoint)
        return;
    for (CWnd* control : std::initializer_list<CWnd*>{&m_styles, &m_baseline, &m_textBox, &m_singleLine})
        control->EnableWindow(FALSE);
    EnableLineSpaceControl(false);
    if (look.isFitted)
        m_widthFactorEdit.EnableWindow(FALSE);
}

void QVxTextFormater::HideControls()
{
    m_zoomOut.ShowWindow(SW_HIDE);
    m_zoomIn.ShowWindow(SW_HIDE);
}
