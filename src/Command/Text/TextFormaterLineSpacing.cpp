// The text formatting dialog: how far apart the lines stand.
#include "Command/Text/TextFormater.h"

#include "Command/Text/Paragraphs/Resources.h"
#include "Command/Text/Resources.h"
#include "Control/Picker/LineSpacingEdit.h"
#include "JAx/Message.h"
#include "MFC/CmdUI.h"

namespace {

// The place in this table is the type number, so the order has to match the types of
// QVxLineSpacingEdit and the factors below: ID_LINE_SPACING_DOUBLE is at 1, and kFactors[1] is 2.
constexpr UINT kCommands[] = {ID_LINE_SPACING_SINGLE, ID_LINE_SPACING_DOUBLE, ID_LINE_SPACING_ONE_AND_HALF,
                              ID_LINE_SPACING_MULTIPLE, ID_LINE_SPACING_EXACT}; // by type
constexpr double kFactors[] = {1, 2, 1.5};                                      // of the first types

int FindType(UINT command) // −1: none
{
    const auto found = std::ranges::find(kCommands, command);
    return found == std::end(kCommands) ? -1 : int(found - kCommands);
}

int FindTypeOfFactor(double factor)
{
    const auto found = std::ranges::find_if(kFactors, [&](double each) { return std::abs(each - factor) < 1e-5; });
    return int(found - kFactors); // behind them: multiple
}

} // namespace

// Also when a preset has given the string another spacing.
void QVxTextFormater::InitLineSpaceControl()
{
    // Window, menu and tip are made on the first call only; later calls just take over the values
    // of the string.
    if (!m_lineSpacingEdit->m_hWnd) {
        m_lineSpacingMenu.SetBitmap(IDB_LINE_SPACING, RGB(0xFF, 0, 0xFF));
        m_lineSpacingMenu.SetMenu(IDM_LINE_SPACING);
        m_lineSpacingEdit->Attach(IDC_TEXT_LINE_SPACING_VALUE, this);
        GetToolTip().AddTool(m_lineSpacingEdit.get(),
                             CString(JAxUtil::LoadJAxMessage(MSG_TIP_TEXT_LINE_SPACING_VALUE)));
    }

    const KYxTextLook& look = m_string->GetLook();
    LineSpacingState& state = m_lineSpacing;
    // Gives the exact distance a sensible start, should the user switch to it later. A string that
    // already has a distance overwrites it below.
    state.distance = m_textStyle ? m_textStyle->GetFontSize() : 1;
    if (look.lineSpacingStyle == KYxTextLook::Distance) {
        state.type = QVxLineSpacingEdit::Exact;
        state.style = KYxTextLook::Distance;
        state.value = state.distance = look.lineSpacing;
    } else {
        state.style = KYxTextLook::Factor;
        // A string without spacing is shown as factor 1, which makes it type 0, single.
        state.value = state.factor = look.lineSpacingStyle == KYxTextLook::NoSpacing ? 1 : look.lineSpacing;
        state.type = FindTypeOfFactor(state.value);
    }
    ShowLineSpacing();
    ApplyLineSpacing();
}

void QVxTextFormater::ShowLineSpacing()
{
    m_lineSpacingEdit->SetType(m_lineSpacing.type, m_sizes.IsMetric());
    if (m_lineSpacing.type >= QVxLineSpacingEdit::Multiple)
        m_lineSpacingEdit->SetValue(m_lineSpacing.value);
}

void QVxTextFormater::EnableLineSpaceControl(bool enable)
{
    m_lineSpacingMenu.EnableWindow(enable && IsBehaviorAllowed(LineSpacing));
    m_lineSpacingEdit->EnableWindow(enable && m_lineSpacing.type >= QVxLineSpacingEdit::Multiple);
}

BOOL QVxTextFormater::OnLineSpaceCmd(UINT id)
{
    m_lineSpacing.type = FindType(id);
    OnSelectLSType();
    PassValueToPresets(m_lineSpacingMenu.GetDlgCtrlID());
    if (m_lineSpacingEdit->IsWindowEnabled()) {
        m_lineSpacingEdit->SetFocus(); // for the multiple or the distance
        m_lineSpacingEdit->SetSel(0, -1);
    } else
        m_text->SetFocus();
    return TRUE;
}

void QVxTextFormater::OnUpdateCmdUI_LineSpace(CCmdUI* ui)
{
    ui->SetRadio(FindType(ui->m_nID) == m_lineSpacing.type);
}

// Factor and distance are remembered apart, so going from a multiple to an exact distance and back
// restores the multiple. The fixed types overwrite the factor: after double, the multiple starts
// at 2.
void QVxTextFormater::OnSelectLSType()
{
    LineSpacingState& state = m_lineSpacing;
    if (state.type >= QVxLineSpacingEdit::Single && state.type < QVxLineSpacingEdit::Multiple)
        state.factor = kFactors[state.type];
    const bool isFactor = state.type >= QVxLineSpacingEdit::Single && state.type <= QVxLineSpacingEdit::Multiple;
    state.style = isFactor ? KYxTextLook::Factor : KYxTextLook::Distance;
    state.value = isFactor ? state.factor : state.distance;
    ShowLineSpacing();
    ApplyLineSpacing();
}

void QVxTextFormater::OnApplyLSValue()
{
    LineSpacingState& state = m_lineSpacing;
    if (state.type < QVxLineSpacingEdit::Multiple)
        return;
    double value = 0;
    // An unchanged value ends here too, because applying it would empty the undo buffer for
    // nothing.
    if (!m_lineSpacingEdit->GetValue(value) || std::abs(value - state.value) < 1e-6)
        return; // the field tells itself what is wrong
    // The type stays as it is, even if the user types 2 as a multiple. Only InitLineSpaceControl
    // turns such a factor into double.
    state.value = value;
    (state.type == QVxLineSpacingEdit::Multiple ? state.factor : state.distance) = value;
    ApplyLineSpacing();
    ShowLineSpacing();
}

void QVxTextFormater::ApplyLineSpacing()
{
    SetParagraphFormats();
    m_text->EmptyUndoBuffer();
    InvalidatePreview();
}
