// How the control of the text formatting dialog and the edited string follow each other, and what happens while the
// user changes the text.
#include "Command/Text/TextFormater.h"
#include "Command/Text/TextFormaterUtil.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "Control/Picker/LineSpacingEdit.h"
#include "QOBSrv/Parser.h"
#include "ZOSrv/SceneDoc.h"

// --- From the string into the control --------------------------------------------------------------------------------

void QVxTextFormater::UpdateControl(bool reload)
{
    // Without a reload only the focus goes to the control; its text, formats and undo buffer stay
    // as they are.
    if (reload) {
        // Filling the control changes it, and that must not count as typing by the user.
        const IgnoredEditorChanges ignored(m_edited.GetEditor());
        const auto showLink = [this](const KYxTextField& field, CHARRANGE range) {
            if (field.GetFieldType() == KYxTextField::Hyperlink)
                SetRangeHyperlinkFromField(field, range.cpMin, range.cpMax, false);
        };
        m_edited.Load(*m_string, showLink, [this](KYxTextField* field, const RichStringFrag& fragment) {
            return InsertInternalParamField(field, fragment);
        });
        // Set after the load, so that nothing the load does to the state can replace the alignment
        // of an active override.
        if (const QOBxAutostackingOverrides& overrides = QOBxAutostackingOverrides::Get(); overrides.Active())
            m_edited.GetState().SetVerticalAlignment(overrides.GetAlignment());
        if (m_edited.IsValue())
            m_category = ValueText;

        // The margin decides where lines end, so it comes before the scrolling. The undo buffer is
        // emptied once all formats are set, or the user could undo parts of the loading itself.
        // The length taken then is what OnUpdateVal compares the next change with.
        FitControlToWidth();
        SetParagraphFormats();
        m_text->SetSel(0, 0);
        ScrollAllTextVisible();
        m_text->EmptyUndoBuffer();
        m_previousLength = m_text->GetTextLengthEx();
        m_edits = {};
        m_edited.ShowFont(m_faces, m_sizes);
    }
    m_text->SetFocus();
}

// All paragraphs are set alike, as the lists show it.
void QVxTextFormater::SetParagraphFormats()
{
    // Works on a copy of the look: the string itself gets the line spacing later, in
    // UpdateOutputString.
    KYxTextLook look = m_string->GetLook();
    look.lineSpacingStyle = m_lineSpacing.style;
    look.lineSpacing = m_lineSpacing.value;
    m_edited.FormatParagraphs(look);
}

void QVxTextFormater::ReplaceEditText(const CString& text, bool canUndo)
{
    const IgnoredEditorChanges ignored(m_edited.GetEditor());
    // The format of the first letter is read before the text goes, and is then given to all of the
    // new text. The mask keeps it to face, size, colour and styles, so that marks such as
    // protection don't spread from that letter.
    CHARFORMAT2W format;
    m_text->GetCharFormat({0, 1}, format);
    format.dwMask =
        CFM_FACE | CFM_CHARSET | CFM_SIZE | CFM_COLOR | CFM_BOLD | CFM_ITALIC | CFM_UNDERLINE | CFM_STRIKEOUT;
    {
        const CRememberSelection remembered(*m_text);
        m_text->SetSel(0, -1);
        m_text->ReplaceSel(text.c_str(), canUndo);
        m_text->SetCharFormat({0, int32_t(m_text->GetTextLengthEx())}, format);
    }
    SetParagraphFormats();
    // OnUpdateVal returns early for ignored changes and doesn't keep the length up to date, so it
    // is done here. Otherwise the next paste would seem longer or shorter than it is.
    m_previousLength = m_text->GetTextLengthEx();
}

// --- From the control into the string --------------------------------------------------------------------------------

void QVxTextFormater::UpdateString()
{
    const IgnoredEditorChanges ignored(m_edited.GetEditor());
    // Vertical tabs are kept as such unless the dialog lets them break lines.
    m_edited.Store(*m_string, {.widthFactor = m_widthFactor,
                               .roundsHeights = m_sizes.IsMetric(),
                               .keepsVerticalTabs = !IsBehaviorAllowed(VerticalTabsBreakLines),
                               .isValue = m_category == ValueText});
}

void QVxTextFormater::UpdateOutputString()
{
    const IgnoredEditorChanges ignored(m_edited.GetEditor());
    // A line spacing that is still being typed has not reached m_lineSpacing yet. It is applied
    // first, because the look below takes it from there.
    if (m_lineSpacingEdit->m_hWnd && GetFocus() == m_lineSpacingEdit.get())
        OnApplyLSValue();
    // Without a selected face the index is negative, and the initial font stays what it was.
    if (m_faces.GetCurSel() >= 0)
        m_faces.GetLBText(m_faces.GetCurSel(), m_initialFont);
    if (IsBehaviorAllowed(Annotations | Hyperlinks))
        QVxRichEditUtil::UpdateInternalParameters(*m_edited.GetEditor(), m_string);

    // The string must have the control's text before it is fitted and gets its width factors. The
    // look is read only after these steps, so that what they change in it is kept, and just the
    // fields set below are overwritten.
    UpdateString();
    FitText();
    UpdateWidthFactors();
    KYxTextLook look = m_string->GetLook();
    look.lineSpacingStyle = m_lineSpacing.style;
    look.lineSpacing = m_lineSpacing.value;
    look.isColorByLayer = m_isColorByLayer;
    look.color = m_textColor;
    look.hasFill = m_hasFill;
    look.fill = m_fillColor;
    look.frame = m_frame;
    m_string->SetLook(look);
    UpdateRotation();

    m_text->CacheRichText();
    if (m_annotationData && m_annotationData->HasCollectionBeenUpdated()) {
        m_annotationData->OnDialogUpdateAnnotations();
        m_annotationData->SaveToPreset();
        UpdateAnnotationDropDown(true);
    }
    SaveTextFieldPresetData(false);
}

void QVxTextFormater::UpdateKYxStringFromRichEditControl()
{
    const IgnoredEditorChanges ignored(m_edited.GetEditor());
    // The control holds the heights multiplied by the zoom factor, so the factor goes along as the
    // scale.
    QVxRichEditUtil::UpdateKYxStringFromRichEditControl(*m_text, *m_document, *m_string, true,
                                                        {.scale = GetCurrZoomFactor()});
}

// --- What the user does ----------------------------------------------------------------------------------------------

void QVxTextFormater::OnUpdateVal()
{
    if (IsIgnoringChange())
        return;
    // The growth stands for the length of the paste: 20 characters before and 26 after give 6.
    // Text that an undo brings back is not treated as pasted.
    const long length = m_text->GetTextLengthEx();
    if (m_edits.pasted && !m_edits.undone && length > m_previousLength)
        ReleasePastedText(length - m_previousLength);
    // The marks hold for one change. Pasted, undone and pending are cleared here, while a deleted
    // parameter stays noted. A parameter counts as added if an insertion was pending and this is
    // no undo.
    m_edits = {.parameterAdded = !m_edits.undone && m_edits.isPending, .parameterDeleted = m_edits.parameterDeleted};
    m_previousLength = length;
    m_savedSelection = {-1, -1}; // it counts characters that may have moved
    m_savedSize = -1;
    UpdateInsertTextFieldBtnEnabledState();
}

// What is pasted right before a field takes on its mark.
void QVxTextFormater::ReleasePastedText(long length)
{
    CHARRANGE selection;
    m_text->GetSel(selection);
    // After a paste the caret stands behind the new text, so the paste reaches back from there,
    // but not beyond the start of the text.
    const int32_t end = selection.cpMax, start = std::max(end - int32_t(length), 0);
    // Only when the letters on both sides of the caret have the same field id has the paste taken
    // on the mark of the field behind it.
    const int field = m_text->GetFieldIdAt(end);
    if (field == 0 || m_text->GetFieldIdAt(end - 1) != field)
        return;
    const IgnoredEditorChanges ignored(m_edited.GetEditor());
    // Goes back over the letters with that id, at most to the start of the paste. With the caret
    // at 12 and 5 pasted letters, of which those at 9 to 11 have the id, the range becomes 9 to
    // 12.
    int32_t first = end;
    while (first > start && m_text->GetFieldIdAt(first - 1) == field)
        --first;
    m_text->ProtectFieldText(first, end, false);
    CHARFORMAT2W format;
    format.dwMask = CFM_COLOR;
    format.crTextColor = m_edited.GetColors().text;
    m_text->SetCharFormat({first, end}, format);
    m_text->EmptyUndoBuffer();
}

void QVxTextFormater::OnNotifyEditChange(NMHDR*, LRESULT* result)
{
    *result = 0;
    if (IsIgnoringChange())
        return;
    // Comes first, since it needs the marks and the length as the user's change left them. The
    // alignment that follows is done with changes ignored, or it would come back here as a change
    // of its own.
    OnUpdateVal();
    {
        const IgnoredEditorChanges ignored(m_edited.GetEditor());
        const QVxUndoBufferSuspender suspended(*m_text);
        m_edited.Align(m_string->GetLook().horizontal);
    }
    InvalidatePreview();
}

// Outside fields the lists offer what the model itself has.
void QVxTextFormater::OnSelChangeEdit(NMHDR*, LRESULT* result)
{
    *result = 0;
    if (IsIgnoringChange() || m_text->GetBusyState() || !IsUndefinedSourceSelected() || GetSelectedTextFieldInfo())
        return;
    // A negative index means that the model has no fitting source, and the lists stay as they are.
    if (const int source = FindModelSource(); source >= 0) {
        m_sources.SetCurSel(source);
        OnSelectParaComponent();
    }
}

// The control knows what of its fields may change, and has answered already.
void QVxTextFormater::OnProtected(NMHDR*, LRESULT* result)
{
    // Zero lets the change happen, so the program's own changes get through to protected text as
    // well.
    if (IsIgnoringChange())
        *result = 0;
}

void QVxTextFormater::OnNotifyCopyCut(NMHDR* header, LRESULT* result)
{
    if (header->code == kNotifyCut)
        m_edited.GetEditor()->OnZedadaroCut();
    else
        m_edited.GetEditor()->OnZedadaroCopy();
    *result = 1;
}

void QVxTextFormater::OnNotifyPaste(NMHDR*, LRESULT* result)
{
    {
        // The paste and the linking of its fields are both done with changes ignored, so that
        // OnUpdateVal sees the text once, in its final length.
        const IgnoredEditorChanges ignored(m_edited.GetEditor());
        const QVxUndoBufferFlattener flattener(*m_text);
        m_edited.GetEditor()->OnZedadaroPaste();
        LinkPastedFields();
    }
    m_edits.pasted = true; // the control tells of the change when this returns
    *result = 1;
}

// The control takes what was dropped, unless that would replace the dimension's value.
void QVxTextFormater::OnDragDropRichEdit(NMHDR*, LRESULT* result)
{
    // Both must hold: a value field in the selection may be replaced as long as such fields are
    // not protected. Dropped text is marked like pasted text, so that OnUpdateVal releases it from
    // a field behind it too.
    const bool isRefused = QVxRichEditUtil::AreDimValueFieldsProtected(*m_text) &&
                           QVxRichEditUtil::SelectionContainsDimValueField(*m_text);
    if (isRefused)
        MessageBeep(0);
    else
        m_edits.pasted = true;
    *result = isRefused;
}

void QVxTextFormater::OnNotifyUndo(NMHDR*, LRESULT* result)
{
    // Set ahead of OnUpdateVal, which then neither releases the returning text nor counts a
    // parameter as added.
    m_edits.undone = true;
    *result = 0;
}

// --- For pasted text -------------------------------------------------------------------------------------------------

bool QVxTextFormater::GetPasteSetting(COLORREF& color) const
{
    color = m_edited.GetColors().text;
    return true;
}

double QVxTextFormater::SetFontSize(double size)
{
    m_sizes.SetCurrentSize(size);
    // The list may show another size than the one asked for, and that one counts. If it shows
    // none, the size asked for is returned.
    const double shown = m_sizes.GetSelectedSize();
    return shown > 0 ? shown : size;
}
