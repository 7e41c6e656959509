/*
 * Keeps the user's choice of an inspection frame in m_values and passes it to the dialog's box
 * state as soon as it changes. The handlers update m_values, bring the controls in line through
 * ShowFrame or ShowNoFrame where needed, and end in Apply. The constructor fills m_values, so the
 * results hold even if the page never got a window. m_isBusy marks the times when the page itself
 * writes to the edit controls, so that OnTextChange doesn't take this for typing.
 */
#include "Command/DimensionFormat/DimFormatInspectionPage.h"

#include "Command/DimensionFormat/Dialog/Resources.h"
#include "Command/DimensionFormat/DimFormatDlg.h"
#include "Command/Text/Resources.h"
#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "MFC/App.h"
#include "Util/StandardUIUtil.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOUI/UIUtil.h"

IMPLEMENT_DYNAMIC(QVxDimFormatInspectionPage, ZOxPropertyPage)

BEGIN_MESSAGE_MAP(QVxDimFormatInspectionPage, ZOxPropertyPage)
ON_BN_CLICKED(IDC_DIM_INSPECTION, OnInspection)
ON_CONTROL_RANGE(BN_CLICKED, IDC_DIM_SHAPE_ROUND, IDC_DIM_SHAPE_NONE, OnShape)
ON_EN_SETFOCUS(IDC_DIM_LABEL, OnLabelFocus)
ON_EN_SETFOCUS(IDC_DIM_RATE, OnRateFocus)
ON_EN_CHANGE(IDC_DIM_LABEL, OnTextChange)
ON_EN_CHANGE(IDC_DIM_RATE, OnTextChange)
ON_NOTIFY(kNotifyChanged, IDC_DIM_LABEL, OnTextNotify)
ON_NOTIFY(kNotifyChanged, IDC_DIM_RATE, OnTextNotify)
ON_NOTIFY(EN_SELCHANGE, IDC_DIM_LABEL, OnSelectionChange)
ON_NOTIFY(EN_SELCHANGE, IDC_DIM_RATE, OnSelectionChange)
ON_FRAMEWORK_EVENT(ID_PICKED_CHARACTER, OnPickedCharacter)
END_MESSAGE_MAP()

using Box = ZExFormattedDimBoxState;

// The order of the members in the header counts here: m_box and m_style come before what is read
// from them, and m_initial comes last so that it copies a finished m_values.
QVxDimFormatInspectionPage::QVxDimFormatInspectionPage(QVxDimFormatDlg& dialog, QVxDimFormatTolerancePage& tolerance)
    : ZOxPropertyPage(IDD_DIM_INSPECTION), m_dialog(dialog), m_tolerance(tolerance), m_box(dialog.GetDimBoxState()),
      m_style(dialog.GetDimStyle()), m_fonts(*m_style->GetTextStyle(), *dialog.GetDocument()),
      m_textColor(GetSysColor(COLOR_WINDOWTEXT)),
      m_values{m_box->GetBoxKind() == Box::Inspection, m_box->GetInspectionShape(), m_box->GetCheckDimLabel(),
               m_box->GetCheckDimRate()},
      m_initial(m_values)
{
    QVxStandardUIUtil::GetAllZygdtCharacters(
        MakeCounted<ZExTextStyleWrapper>(m_style->GetState(), m_fonts.GetSymbolFont()), m_characterTable, true);
    // Made here and not in OnInitDialog, because DoDataExchange dereferences the popup. It gets
    // the address of the table, which is the earlier member and so is destroyed after it.
    m_characters = std::make_unique<QVxCharacterPopup>(&m_characterTable);
    m_characters->SetCommandTarget(this);
    m_characters->SetCurrentFontID(m_fonts.GetTextFont());
}

void QVxDimFormatInspectionPage::DoDataExchange(CDataExchange* exchange)
{
    ZOxPropertyPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_DIM_INSPECTION, m_inspection);
    // Shapes 0, 1 and 2 have their buttons at offsets 0, 2 and 4 from the first id. OnShape
    // divides by 2 to get back, so both must change together.
    for (size_t i = 0; i < m_shapes.size(); ++i)
        DDX_Control(exchange, int(IDC_DIM_SHAPE_ROUND + 2 * i), m_shapes[i]);
    DDX_Control(exchange, IDC_DIM_ROUND_PICTURE, m_roundPicture);
    DDX_Control(exchange, IDC_DIM_POINTED_PICTURE, m_pointedPicture);
    DDX_Control(exchange, IDC_DIM_LABEL, m_label);
    DDX_Control(exchange, IDC_DIM_RATE, m_rate);
    DDX_Control(exchange, IDC_DIM_CHARACTERS, *m_characters);
}

BOOL QVxDimFormatInspectionPage::OnInitDialog()
{
    const JAxScopedFlag busy(m_isBusy);
    ZOxPropertyPage::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    for (QVxRichEditCtrl* edit : {&m_label, &m_rate}) {
        // A rich edit control sends no EN_CHANGE or EN_SELCHANGE unless its mask asks for them.
        edit->SetEventMask(ENM_CHANGE | ENM_UPDATE | ENM_SCROLL | ENM_KEYEVENTS | ENM_REQUESTRESIZE | ENM_SELCHANGE |
                           ENM_PROTECTED);
        edit->SetOptions(ECOOP_OR, ECO_NOHIDESEL);
        edit->SetBackgroundColor(FALSE, GetSysColor(COLOR_WINDOW));
    }
    m_inspection.SetCheck(m_values.isInspected);
    m_values.isInspected ? ShowFrame(true) : ShowNoFrame();
    m_dialog.GetToolTip().AddTool(&*m_characters, JAxUtil::LoadJAxMessage(MSG_TIP_TEXT_CHARACTERS));
    // As the page sets the focus itself, it has to return FALSE, or Windows would move it to the
    // default control.
    m_inspection.SetFocus();
    return FALSE;
}

// --- The frame -------------------------------------------------------------------------------------------------------

void QVxDimFormatInspectionPage::ShowFrame(bool loadsTexts)
{
    const JAxScopedFlag busy(m_isBusy);
    for (size_t i = 0; i < m_shapes.size(); ++i) {
        m_shapes[i].EnableWindow(TRUE);
        m_shapes[i].SetCheck(int(i) == m_values.shape);
    }
    m_roundPicture.SetBitmap(IDB_DIM_ROUND_FRAME);
    m_pointedPicture.SetBitmap(IDB_DIM_POINTED_FRAME);
    for (CWnd* control :
         {static_cast<CWnd*>(&m_label), static_cast<CWnd*>(&m_rate), static_cast<CWnd*>(&*m_characters)})
        control->EnableWindow(TRUE);
    // A change of shape leaves the texts in the controls. They are loaded when the frame appears,
    // since ShowNoFrame has emptied them.
    if (!loadsTexts)
        return;
    m_fonts.Load(m_label, m_values.label, m_textColor);
    m_fonts.Load(m_rate, m_values.rate, m_textColor);
}

void QVxDimFormatInspectionPage::ShowNoFrame()
{
    const JAxScopedFlag busy(m_isBusy);
    for (QojButton& shape : m_shapes) {
        shape.SetCheck(BST_UNCHECKED);
        shape.EnableWindow(FALSE);
    }
    m_roundPicture.SetBitmap(IDB_DIM_ROUND_FRAME_DISABLED);
    m_pointedPicture.SetBitmap(IDB_DIM_POINTED_FRAME_DISABLED);
    // Empties the controls but not m_values, so label and rate come back when the frame is
    // switched on again.
    m_fonts.Load(m_label, {}, m_textColor);
    m_fonts.Load(m_rate, {}, m_textColor);
    for (CWnd* control :
         {static_cast<CWnd*>(&m_label), static_cast<CWnd*>(&m_rate), static_cast<CWnd*>(&*m_characters)})
        control->EnableWindow(FALSE);
}

// Without a frame the kind becomes Normal, whatever it was, and shape, label and rate in the box
// keep their former values. The view is told last, when the box is complete.
void QVxDimFormatInspectionPage::Apply()
{
    m_box->SetBoxKind(m_values.isInspected ? Box::Inspection : Box::Normal);
    if (m_values.isInspected) {
        m_box->SetInspectionShape(m_values.shape);
        m_box->SetCheckDimLabel(m_values.label);
        m_box->SetCheckDimRate(m_values.rate);
    }
    m_box->SetFlag(Box::FormattedByDialog);
    m_dialog.UpdateGraphics();
}

// Apply sets the kind to Normal, so a caller that wants another kind has to set it after this
// call. A property page may not have a window yet, but m_values and the box must change even then.
void QVxDimFormatInspectionPage::EndInspection()
{
    m_values.isInspected = false;
    if (m_hWnd) {
        m_inspection.SetCheck(BST_UNCHECKED);
        ShowNoFrame();
    }
    Apply();
}

// --- What the user does ----------------------------------------------------------------------------------------------

void QVxDimFormatInspectionPage::OnInspection()
{
    const Box::EBoxKind kind = m_box->GetBoxKind();
    // The frame replaces the basic or reference kind, so the user is asked first. After Cancel the
    // button is reset and m_values and the box stay as they were.
    if (!m_values.isInspected && (kind == Box::Basic || kind == Box::Reference)) {
        if (AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_DIM_ENDS_BASIC), MB_OKCANCEL) != IDOK) {
            m_inspection.SetCheck(BST_UNCHECKED);
            return;
        }
        // Comes before Apply, so that the kind written there is the one that stays.
        m_tolerance.ResetMethodForInspectionDim();
    }
    m_values.isInspected = !m_values.isInspected;
    m_inspection.SetCheck(m_values.isInspected);
    m_values.isInspected ? ShowFrame(true) : ShowNoFrame();
    Apply();
}

void QVxDimFormatInspectionPage::OnShape(UINT id)
{
    m_values.shape = int(id - IDC_DIM_SHAPE_ROUND) / 2;
    ShowFrame(false);
    Apply();
}

void QVxDimFormatInspectionPage::OnTextChange()
{
    if (m_isBusy || !m_values.isInspected)
        return;
    const JAxScopedFlag busy(m_isBusy);
    const std::wstring label = m_fonts.Read(m_label), rate = m_fonts.Read(m_rate);
    // One edit can arrive twice, as EN_CHANGE and as kNotifyChanged. Equal texts end here, which
    // saves the view a needless update.
    if (label == m_values.label && rate == m_values.rate)
        return;
    m_values.label = label;
    m_values.rate = rate;
    Apply();
}

void QVxDimFormatInspectionPage::OnTextNotify(NMHDR*, LRESULT* result)
{
    *result = 0;
    OnTextChange();
}

void QVxDimFormatInspectionPage::OnSelectionChange(NMHDR* header, LRESULT* result)
{
    *result = 0;
    QVxRichEditCtrl& edit = header->idFrom == IDC_DIM_LABEL ? m_label : m_rate;
    CHARRANGE selection;
    edit.GetSel(selection);
    // With a range selected, setting the format would change the selected text, so this is done
    // for a bare caret.
    if (m_isBusy || selection.cpMin != selection.cpMax)
        return;
    const JAxScopedFlag busy(m_isBusy);
    edit.SetSelectionCharFormat(m_fonts.GetFormat(m_textColor)); // also behind a symbol
}

BOOL QVxDimFormatInspectionPage::OnPickedCharacter(QVxCharDesc* character)
{
    if (!character)
        return TRUE;
    // Picking can take the focus from the edit controls, so the one that had it last gets the
    // character.
    QVxRichEditCtrl& edit = m_hasLabelFocus ? m_label : m_rate;
    {
        // The block ends the busy state before OnTextChange, which would otherwise return without
        // storing the character.
        const JAxScopedFlag busy(m_isBusy);
        m_fonts.Insert(edit, character->character(), m_textColor,
                       !m_characters->GetMenu().GetTable().IsCurrentCommon());
    }
    OnTextChange();
    edit.SetFocus();
    return TRUE;
}
