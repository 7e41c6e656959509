// Links in the text: fields that lead to an address. The text control keeps the address, unseen, in front of what is
// read, so that it goes along through the clipboard.
#include "Command/Text/HyperlinkDlg.h"
#include "Command/Text/TextFormater.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "JAxShared/ClipboardManager.h"
#include "Windows/System/Shell.h"
#include "Windows/Text/Format.h"

#include <algorithm>

// --- Commands -------------------------------------------------------------------------------------------------------

void QVxTextFormater::OnClickedHyperlinkBtn()
{
    if (!IsBehaviorAllowed(Hyperlinks))
        return;
    std::wstring text, address;
    // Null when no link is selected; both strings then stay empty, and AskForHyperlink makes a new
    // link out of the selected text.
    KYxTextField* field = GetHyperlinkDataFromSelectedField(text, address);
    AskForHyperlink(field, text, address);
}

// The field decides what OK does. Without one a link is inserted; with one, an emptied address
// removes the link and leaves its text, and any other address replaces it. Cancel changes nothing.
void QVxTextFormater::AskForHyperlink(KYxTextField* field, const std::wstring& text, const std::wstring& address)
{
    std::wstring shown = text.empty() ? std::wstring(m_text->GetSelTextUC()) : text;
    // The rich edit control separates paragraphs by \r, which the text of a link should not hold:
    // "Top\rview" is offered as "Top view".
    std::ranges::replace(shown, L'\r', L' ');
    QVxHyperlinkDlg dialog(this, shown, address);
    if (dialog.DoModal() != IDOK)
        return;
    if (!field)
        InsertNewHyperlinkParameter(dialog.GetText(), dialog.GetAddress());
    else if (dialog.GetAddress().empty())
        RemoveHyperlinkParameter();
    else
        EditHyperlinkParameter(dialog.GetText(), dialog.GetAddress());
    m_text->SetFocus(); // the user goes on typing
}

LRESULT QVxTextFormater::OnRichEditInsertHyperlinkParameter(WPARAM, LPARAM)
{
    // Null and empty strings ask for a new link, whatever is selected.
    if (IsBehaviorAllowed(Hyperlinks))
        AskForHyperlink(nullptr, {}, {});
    return 0;
}

LRESULT QVxTextFormater::OnRichEditEditHyperlinkParameter(WPARAM, LPARAM)
{
    std::wstring text, address;
    KYxTextField* field = GetHyperlinkDataFromSelectedField(text, address);
    // Unlike the button, this does nothing when the selected field is no link, so it cannot insert
    // one.
    if (field && IsBehaviorAllowed(Hyperlinks))
        AskForHyperlink(field, text, address);
    return 0;
}

static void Open(const std::wstring& address)
{
    if (!ShellOpen(address))
        MessageBeep(0);
}

LRESULT QVxTextFormater::OnRichEditOpenHyperlinkParameter(WPARAM, LPARAM)
{
    std::wstring text, address;
    if (IsBehaviorAllowed(Hyperlinks) && GetHyperlinkDataFromSelectedField(text, address))
        Open(address);
    return 0;
}

LRESULT QVxTextFormater::OnRichEditCopyHyperlinkParameter(WPARAM, LPARAM)
{
    std::wstring text, address;
    if (!IsBehaviorAllowed(Hyperlinks) || !GetHyperlinkDataFromSelectedField(text, address))
        return 0;
    JAxShared::ZedadaroClipboardManager clipboard(true);
    // The address goes to the clipboard, not the text that is read. A failure is told by a beep.
    if (!clipboard.PlaceTextOnClipboard(std::wstring_view(address)))
        MessageBeep(0);
    return 0;
}

LRESULT QVxTextFormater::OnRichEditRemoveHyperlinkParameter(WPARAM, LPARAM)
{
    std::wstring text, address;
    if (IsBehaviorAllowed(Hyperlinks) && GetHyperlinkDataFromSelectedField(text, address))
        RemoveHyperlinkParameter();
    return 0;
}

void QVxTextFormater::OnClickedHyperlinkText(NMHDR* header, LRESULT* result)
{
    const auto& click = *reinterpret_cast<const ENLINK*>(header);
    *result = 0;
    // The control sends this notification for other mouse messages as well, such as moving over
    // the link; only the press of the left button opens it. The result of 0 lets the control go on
    // with the rest.
    if (click.msg != WM_LBUTTONDOWN)
        return;
    // The field is found by the place that was clicked, not by the selection, which may be
    // elsewhere.
    const auto* field = dynamic_cast<const KYxTextField*>(m_text->GetFieldById(m_text->GetFieldIdAt(click.chrg.cpMin)));
    if (!field || field->GetFieldType() != KYxTextField::Hyperlink || !field->GetFieldInfo())
        return;
    *result = 1; // the selection stays
    Open(field->GetFieldInfo()->secondText);
}

// Gives the field together with what is read (text) and where it leads (address). On null both
// strings are left untouched, so callers start with empty ones.
KYxTextField* QVxTextFormater::GetHyperlinkDataFromSelectedField(std::wstring& text, std::wstring& address) const
{
    KYxTextField* field = GetSelectedTextField();
    if (!field || field->GetFieldType() != KYxTextField::Hyperlink || !field->GetFieldInfo())
        return nullptr;
    text = field->GetFieldInfo()->firstText;
    address = field->GetFieldInfo()->secondText;
    return field;
}

void QVxTextFormater::UpdateHyperlinkButton(bool enable, bool force)
{
    // With force neither the allowed behavior nor a change in progress matters, but the button
    // must still exist as a window.
    if (m_hyperlink.m_hWnd && (force || (IsBehaviorAllowed(Hyperlinks) && !IsIgnoringChange())))
        m_hyperlink.EnableWindow(enable);
}

// --- Changes of the text --------------------------------------------------------------------------------------------

void QVxTextFormater::InsertNewHyperlinkParameter(const std::wstring& text, const std::wstring& address)
{
    {
        // The three guards live up to the end of this block, so the preview is drawn after the
        // editor takes notice of changes again.
        const QVxUndoBufferFlattener flattener(*m_text);
        const IgnoredEditorChanges ignored(m_edited.GetEditor());
        const RichEditBusy busy(*m_text);
        // Read before the insertion, which replaces the selection; the start is needed below to
        // find the new text.
        CHARRANGE selection;
        m_text->GetSel(selection);
        const CString code = QVxFieldList::CreateRichTextHyperlinkString(text, address);
        KYxTextField* field = InsertInternalParam(code, KYxTextField::Hyperlink);
        if (!field)
            return;
        // InsertInternalParam has filled in only position, index and code. Text and address have
        // to be set before the next call, which takes the address from the field.
        QVxFieldList::InitFromHyperlinkData(*field->GetFieldInfo(), text, address);
        // The new text runs from the old start over the length of the code: with a start of 5 and
        // 4 letters, from 5 to 9.
        SetRangeHyperlinkFromField(*field, selection.cpMin, selection.cpMin + code.GetLength());
    }
    InvalidatePreview();
}

void QVxTextFormater::EditHyperlinkParameter(const std::wstring& text, const std::wstring& address)
{
    // With the whole field selected, the insertion replaces the old link instead of putting a new
    // one into or beside it.
    SelectWholeField();
    InsertNewHyperlinkParameter(text, address);
}

void QVxTextFormater::RemoveHyperlinkParameter()
{
    const KYxFieldInfo* info = GetSelectedTextFieldInfo();
    if (!info)
        return;
    {
        const QVxUndoBufferFlattener flattener(*m_text);
        const IgnoredEditorChanges ignored(m_edited.GetEditor());
        const RichEditBusy busy(*m_text);
        SelectWholeField();
        CHARRANGE text;
        m_text->GetSel(text);
        uint16_t plain = 0;
        m_text->EditSelectedText(info->firstText.c_str(), plain, false);
        // The range read above covered the whole field with its unseen address; now only the plain
        // text is left. A field from 5 to 40 that reads "Home" becomes the range from 5 to 9.
        text.cpMax = text.cpMin + int32_t(info->firstText.size());
        CHARFORMAT2W underlined; // it stays so
        // Mask and effect of underlining are the same bit, so one value says both "change this"
        // and "turn it on".
        underlined.dwMask = underlined.dwEffects = CFM_UNDERLINE;
        m_text->SetCharFormat(text, underlined);
    }
    InvalidatePreview();
}

// Widens the selection to whole fields. Callers rely on it to read or replace a link including its
// hidden part.
void QVxTextFormater::SelectWholeField()
{
    CHARRANGE range;
    m_text->GetSelWithFields(range);
    m_text->SetSel(range);
}

void QVxTextFormater::SetRangeHyperlinkFromField(const KYxTextField& field, long start, long end, bool isNew)
{
    ITextDocument* document = m_text->GetTextDocument();
    if (!document || !field.GetFieldInfo())
        return;
    // Kept before the range is selected, so that what is typed behind the link looks as before and
    // is not underlined as part of it.
    CHARFORMAT2W typed;
    m_text->GetSelectionCharFormat(typed);
    m_text->SetSel(start, end);
    if (isNew)
        m_text->SetSelectionUnderline(TRUE);
    document->LinkSelection(field.GetFieldInfo()->secondText);
    // Read again, because the address put in front has moved the end. The caret then goes behind
    // the link.
    CHARRANGE link;
    m_text->GetSel(link);
    m_text->SetSel(link.cpMax, link.cpMax);
    GoOnTyping(typed);
}

void QVxTextFormater::LinkPastedFields()
{
    std::vector<std::pair<CHARRANGE, const KYxTextField*>> fields;
    const int32_t length = int32_t(m_text->GetTextLengthEx());
    m_text->ForEachRun(
        {0, length}, CFM_PROTECTED | CFM_KERNING | CFM_LINK, [&](CHARRANGE run, const CHARFORMAT2W& format) {
            // A field that came through the clipboard has its field format but no link yet; one
            // that is linked already is passed over, so calling this again does no harm to it.
            const bool isPlain = CPelmRichEdit::IsField(format) && !(format.dwEffects & CFE_LINK);
            const auto* field =
                isPlain ? dynamic_cast<const KYxTextField*>(m_text->GetFieldById(CPelmRichEdit::GetFieldId(format)))
                        : nullptr;
            if (field && field->GetFieldType() == KYxTextField::Hyperlink)
                fields.emplace_back(run, field);
        });
    // The runs were only collected so far, as linking during the walk would shift the places still
    // to come.
    if (fields.empty())
        return;
    CHARRANGE selection;
    m_text->GetSel(selection);
    CHARFORMAT2W typed;
    m_text->GetSelectionCharFormat(typed);
    // From the last to the first: each link makes the text longer, which would move the ranges
    // behind it but leaves those in front valid.
    for (auto each = fields.rbegin(); each != fields.rend(); ++each)
        SetRangeHyperlinkFromField(*each->second, each->first.cpMin, each->first.cpMax);
    // The caret keeps its distance from the end. With a length of 20 and the caret at 12, 8
    // letters follow; if linking makes the length 50, it goes to 50 - 8 = 42.
    const int32_t caret = int32_t(m_text->GetTextLengthEx()) - (length - selection.cpMax);
    m_text->SetSel(caret, caret);
    GoOnTyping(typed);
}
