#include "Command/DimensionFormat/NoteTextDlg.h"

#include "Command/DimensionFormat/FontCodes.h"
#include "Command/DimensionFormat/HoleNote/Resources.h"
#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "Util/StandardUIUtil.h"
#include "Windows/Controls/RichEdit.h"
#include "Windows/Input.h"

BEGIN_MESSAGE_MAP(QVxNoteTextDlg, QVxDialog)
ON_CONTROL_RANGE(EN_CHANGE, 0, 0xFFFF, OnControlChange) // there is one text
ON_NOTIFY_RANGE(EN_SELCHANGE, 0, 0xFFFF, OnSelChange)
ON_NOTIFY_RANGE(kNotifyChanged, 0, 0xFFFF, OnTextNotify)
ON_FRAMEWORK_EVENT(ID_PICKED_CHARACTER, OnCharacterPicked)
END_MESSAGE_MAP()

QVxNoteTextDlg::QVxNoteTextDlg(UINT templateId, QVxDimStylesData& data, ZOxSceneDoc* document, CWnd* parent,
                               CCmdTarget* notifyTarget)
    : QVxDialog(templateId, notifyTarget, parent), m_data(data), m_document(document)
{
}

BOOL QVxNoteTextDlg::OnInitDialog()
{
    QVxStandardUIUtil::GetAllZygdtCharacters(MakeCounted<ZExTextStyleWrapper>(m_data.GetTextStyle(), -1), m_symbols,
                                             true);
    m_characterPopup = std::make_unique<QVxCharacterPopup>(&m_symbols);
    m_characterPopup->SetCommandTarget(this);
    QVxDialog::OnInitDialog();
    GetToolTip().AddTool(m_characterPopup.get(), CString(JAxUtil::LoadJAxMessage(MSG_TIP_NOTE_CHARACTERS)));
    return TRUE;
}

void QVxNoteTextDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_NOTE_CHARACTERS, *m_characterPopup);
}

BOOL QVxNoteTextDlg::PreTranslateMessage(MSG* message)
{
    QVxRichEditCtrl& control = GetTextControl();
    if (message->message == WM_KEYDOWN && message->wParam == VK_BACK && CWnd::GetFocus() == &control) {
        CHARRANGE caret;
        control.GetSel(caret);
        const std::wstring before = control.GetTextUC().substr(0, size_t(caret.cpMin));
        const size_t bracket = before.size() > 1 ? before.find_last_of(L"<>", before.size() - 2) : before.npos;
        if (caret.cpMin == caret.cpMax && before.ends_with(L'>') && bracket != before.npos && before[bracket] == L'<')
            control.SetSel(long(bracket), caret.cpMax); // the key deletes it
    }
    if (message->message == WM_CHAR && message->hwnd == control.m_hWnd) {
        const JAxScopedFlag formatting(m_isFormatting);
        QVxFontCodes::PrepareTyping(control, *message, GetLetterFormat());
    }
    return QVxDialog::PreTranslateMessage(message);
}

CHARFORMAT2W QVxNoteTextDlg::GetLetterFormat()
{
    CHARFORMAT2W format;
    GetTextControl().GetDefaultCharFormat(format);
    return format;
}

void QVxNoteTextDlg::OnControlChange(UINT)
{
    if (!m_isFormatting)
        OnTextChange();
}

void QVxNoteTextDlg::OnTextNotify(NMHDR*, LRESULT* result)
{
    *result = 0;
    OnControlChange(0);
}

// What is typed behind a symbol consists of letters again.
void QVxNoteTextDlg::OnSelChange(NMHDR*, LRESULT* result)
{
    *result = 0;
    CHARRANGE selection;
    GetTextControl().GetSel(selection);
    if (m_isFormatting || selection.cpMin != selection.cpMax)
        return;
    const JAxScopedFlag formatting(m_isFormatting);
    GetTextControl().SetSelectionCharFormat(GetLetterFormat());
}

void QVxNoteTextDlg::Insert(const std::wstring& text, const CHARFORMAT2W& format)
{
    {
        const JAxScopedFlag formatting(m_isFormatting);
        GetTextControl().InsertFormattedText(text, format);
        GetTextControl().SetSelectionCharFormat(GetLetterFormat());
    }
    GetTextControl().SetFocus();
    OnTextChange();
}

void QVxNoteTextDlg::InsertToken(const std::wstring& token)
{
    Insert(token, GetLetterFormat());
}

BOOL QVxNoteTextDlg::OnCharacterPicked(QVxCharDesc* character)
{
    if (!character)
        return TRUE;
    CHARFORMAT2W format = GetLetterFormat();
    if (!m_characterPopup->GetMenu().GetTable().IsCurrentCommon()) {
        SetFaceName(format, m_data.GetGDTFontName());
        format.bCharSet = SYMBOL_CHARSET;
        if (const TQuRef<ZExTextStyle>& style = m_data.GetTextStyle(); style && !style->IsItalicizeSymbols())
            format.dwEffects &= ~DWORD(CFE_ITALIC);
    }
    Insert(character->character(), format);
    return TRUE;
}
