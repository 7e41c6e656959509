/*
 * Edits the fraction at the start of the selection and, on OK, puts a newly built object in its
 * place if text or scale changed. SetExternals has to come before DoModal, because OnInitDialog
 * already reads both pointers through ShowStack. A fraction's text is one string, upper part,
 * separator character and lower part, which ShowStack cuts up for the controls and ReplaceStack
 * joins again. The alignment belongs to the editor's state and not to the object, so OnOK stores
 * it separately.
 */
#include "Control/MTextEditor/StackProperties.h"

#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/PelmRichEdit.h"
#include "Control/MTextEditor/Resources.h"
#include "Control/MTextEditor/StackPreferences.h"
#include "Control/MTextEditor/TextPreferences.h"
#include "JAx/Message.h"
#include "QOBSrv/Parser.h"

BEGIN_MESSAGE_MAP(CStackProperties, PkPxCMvUiDialogProxy)
ON_CBN_SELCHANGE(IDC_STACK_ALIGNMENT, OnSelChangeAlignmentCb)
ON_COMMAND(ID_STACK_AUTOSTACK, OnAutostack)
ON_COMMAND(ID_STACK_SAVE_DEFAULTS, OnSaveDefaults)
ON_COMMAND(ID_STACK_RESTORE_DEFAULTS, OnRestoreDefaults)
END_MESSAGE_MAP()

// What no keyboard has is written as a code: \U+00B1.
static CString WithCodes(const CString& text)
{
    // Goes by UTF-16 units, so a character beyond U+FFFF becomes two codes, one for each
    // surrogate.
    CString result;
    for (const char16_t unit : ToUtf16(text))
        if (unit > 127)
            result.AppendFormat(L"\\U+%04X", unsigned(unit));
        else
            result += wchar_t(unit);
    return result;
}

// The reverse of WithCodes. In 5\U+00B1 the seven characters from index 0 are no code, so the 5 is
// copied; those from index 1 are one and give a single unit.
static CString WithoutCodes(const CString& text)
{
    constexpr int kCodeLength = 7;
    std::u16string result;
    for (int at = 0; at < text.GetLength(); ++at) {
        const CString code = text.Mid(at, kCodeLength);
        // The length is tested first, so an unfinished code at the end, such as \U+00, stays as it
        // was typed.
        const bool isCode = code.GetLength() == kCodeLength && code.Left(3).CompareNoCase(L"\\U+") == 0 &&
                            std::all_of(code.begin() + 3, code.end(), std::iswxdigit);
        if (isCode) {
            result += char16_t(std::wcstoul(code.c_str() + 3, nullptr, 16));
            // Six here and one from the loop itself skip the whole code.
            at += kCodeLength - 1;
        } else
            result += ToUtf16(text.Mid(at, 1));
    }
    return FromUtf16(result);
}

CStackProperties::CStackProperties(CWnd* parent) : PkPxCMvUiDialogProxy(IDD_STACK_PROPERTIES, parent) {}

void CStackProperties::SetExternals(CPelmRichEdit* control, CMTextEditorState* state)
{
    m_control = control;
    m_state = state;
}

// Only the start of the selection counts, however long it is. Callers take null as nothing to
// edit.
static std::shared_ptr<IQojRichEditSpecialChar> GetSelectedStack(const CPelmRichEdit* control)
{
    CHARRANGE selection;
    if (!control)
        return nullptr;
    control->GetSel(selection);
    return control->GetSpecialCharObjectAt(selection.cpMin);
}

// --- Opening and closing --------------------------------------------------------------------------------------------

BOOL CStackProperties::OnInitDialog()
{
    // The base goes first: its data exchange binds the combo boxes and the button that the next
    // lines use.
    const BOOL result = PkPxCMvUiDialogProxy::OnInitDialog();
    m_more.SetPopupMenu(this, IDM_STACK_DEFAULTS, 0);
    m_scale.SetScaleRange(25, 125);
    ShowStack();

    // A prescribed stack type locks the alignment, but the value that ShowStack has set stays
    // visible.
    const QOBxAutostackingOverrides& overrides = QOBxAutostackingOverrides::Get();
    if (overrides.Active() && overrides.GetStackType() != -1)
        for (const UINT id : {IDC_STACK_ALIGNMENT, IDC_STACK_ALIGNMENT_LABEL})
            GetDlgItem(id)->EnableWindow(FALSE);
    return result;
}

void CStackProperties::DoDataExchange(CDataExchange* exchange)
{
    PkPxCMvUiDialogProxy::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_STACK_STYLE, m_style);
    DDX_Control(exchange, IDC_STACK_ALIGNMENT, m_alignment);
    DDX_Control(exchange, IDC_STACK_SCALE, m_scale);
    DDX_Control(exchange, IDC_STACK_MORE, m_more);
    DDX_Text(exchange, IDC_STACK_UPPER, m_upper);
    DDX_Text(exchange, IDC_STACK_LOWER, m_lower);
}

void CStackProperties::ShowStack()
{
    if (m_state)
        m_alignment.SetStackAlignment(m_state->GetVerticalAlignment());
    // Stands when no fraction is selected or its text has no separator.
    m_style.SetStackStyle(L'/');
    const auto stack = GetSelectedStack(m_control);
    if (!stack)
        return;
    m_scale.SetScale(stack->GetFont().SizePercent());
    const CString text = stack->GetText();
    // For 1/2 with the separator at index 1, the upper part is 1, the lower part 2 and the style
    // the slash. Without a separator the whole text goes into the upper part.
    const int separator = int(QOBxUtil::FindStackSeparator(text.c_str())); // negative: there is none
    m_upper = WithCodes(separator < 0 ? text : text.Left(separator));
    if (separator >= 0) {
        m_lower = WithCodes(text.Mid(separator + 1));
        m_style.SetStackStyle(text[separator]);
    }
    UpdateData(FALSE);
}

void CStackProperties::OnOK()
{
    int scale = 0;
    CString text;
    m_scale.GetWindowText(text);
    // An answer of 0 keeps the dialog open with the focus in the scale box, before anything in the
    // text has changed. After another answer OnOK goes on, and ReplaceStack takes whatever scale
    // the box then holds.
    if (m_scale.IsCurrentValueValid(text, scale))
        m_scale.SetScale(scale);
    else if (m_scale.HandleInvalidScale(scale) == 0) {
        m_scale.SetFocus();
        return;
    }
    // Fills m_upper and m_lower, from which ReplaceStack builds the new text.
    if (!UpdateData(TRUE))
        return;
    ReplaceStack();
    if (m_state)
        m_state->SetVerticalAlignment(m_alignment.GetStackAlignment());
    if (m_control)
        m_control->ReformatSpecialCharObjects(FALSE);
    PkPxCMvUiDialogProxy::OnOK();
}

// A new object takes the place of the old one, which undo brings back.
void CStackProperties::ReplaceStack()
{
    // This pointer keeps the old object alive, since its height and colour are still read after
    // the new one has been inserted.
    const auto old = GetSelectedStack(m_control);
    if (!old)
        return;
    const CString text = WithoutCodes(m_upper) + m_style.GetStackStyle() + WithoutCodes(m_lower);
    SpecialCharFont font = old->GetFont();
    const int scale = m_scale.GetScale();
    // A changed style shows in the text too, as its separator, so these two comparisons also cover
    // it.
    if (text == old->GetText() && scale == font.SizePercent())
        return;

    // Narrows the selection to the one character that the object takes up, so the rest of a longer
    // selection isn't replaced. With 5 to 9 selected, 5 to 6 is replaced and 5 to 9 is selected
    // again at the end.
    CHARRANGE selection;
    m_control->GetSel(selection);
    m_control->SetSel(selection.cpMin, selection.cpMin + 1);
    if (const auto stack = m_control->InsertSpecialCharObject(kStackObjectClass, text, scale)) {
        // The font is a copy of the old one and still carries the old percentage.
        font.SetSizePercent(scale);
        stack->SetFont(font);
        stack->SetHeight(old->GetHeight());
        stack->SetColor(old->GetColor());
        stack->Refresh();
    }
    m_control->SetSel(selection);
}

// --- Commands -------------------------------------------------------------------------------------------------------

void CStackProperties::OnSelChangeAlignmentCb()
{
    // One alignment serves the whole text, so the question is left out while there are fewer than
    // two objects. Refusing puts the box back to the state's value; accepting stores nothing
    // before OnOK.
    const IRichEditOle* objects = m_control ? m_control->GetIRichEditOle() : nullptr;
    if (!objects || objects->GetObjectCount() < 2)
        return;
    const int answer =
        JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_STACK_ALIGN_ALL), {}, MB_OKCANCEL | MB_ICONQUESTION, m_hWnd);
    if (answer != IDOK && m_state)
        m_alignment.SetStackAlignment(m_state->GetVerticalAlignment());
}

void CStackProperties::OnAutostack()
{
    if (CStackPreferences(this).DoModal(true) == IDOK)
        SetDlgItemText(IDCANCEL, JAxUtil::LoadJAxMessage(MSG_STACK_CLOSE)); // it doesn't take that back
}

// Takes effect at once, also when the dialog is cancelled afterwards.
void CStackProperties::OnSaveDefaults()
{
    SetDefaultStackScale(m_scale.GetScale());
    SetDefaultStackAlignment(m_alignment.GetStackAlignment());
}

// Changes only the controls; the fraction and the state follow with OK.
void CStackProperties::OnRestoreDefaults()
{
    m_scale.SetScale(GetDefaultStackScale());
    m_alignment.SetStackAlignment(GetDefaultStackAlignment());
}

// --- The editor's command -------------------------------------------------------------------------------------------

void CMTextEditorDialog::OnStackProperties(NMHDR*, LRESULT* result)
{
    CPelmRichEdit* control = GetRichEditCtrl();
    CStackProperties dialog(control->GetParent());
    dialog.SetExternals(control, GetStateBackPointer());
    dialog.DoModal();
    if (result)
        *result = 1;
}
