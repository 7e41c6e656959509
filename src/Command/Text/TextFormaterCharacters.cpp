// How the characters, the paragraphs and the text as a whole look that the text formatting dialog edits: fonts,
// colours, text styles, special characters and alignment.
#include "Command/Text/Resources.h"
#include "Command/Text/TextFormater.h"
#include "Command/Text/TextFormaterUtil.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "JAx/ScopedFlag.h"
#include "KU/Document.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Style/FontUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/CharInfo.h"
#include "Ze/StandardStyle.h"
#include "Ze/TextStyleUtil.h"

#include <numbers>

// --- Formats of the selection ----------------------------------------------------------------------------------------

void QVxTextFormater::OnSelectFontAttr(uint32_t effect)
{
    // Toggles instead of setting, so the caller passes only which effect it wants; whether it goes
    // on or off is decided by m_edited.
    m_edited.ToggleEffect(effect);
    InvalidatePreview();
}

// The control changes the text itself, unless it is told otherwise.
void QVxTextFormater::FollowEffect(QojButton& button, LRESULT* result)
{
    // The button is flipped by hand, to go with the change that the control makes. Only
    // BST_CHECKED counts as on, so a button in the indeterminate state of a mixed selection
    // becomes checked. A disabled button keeps its state.
    if (button.IsWindowEnabled())
        button.SetCheck(button.GetCheck() != BST_CHECKED);
    *result = 0;
}

void QVxTextFormater::OnNotifyBold(NMHDR*, LRESULT* result)
{
    FollowEffect(m_bold, result);
}

void QVxTextFormater::OnNotifyItalic(NMHDR*, LRESULT* result)
{
    FollowEffect(m_italic, result);
}

void QVxTextFormater::OnNotifyUnderline(NMHDR*, LRESULT* result)
{
    FollowEffect(m_underline, result);
}

void QVxTextFormater::OnNotifyStrikethrough(NMHDR*, LRESULT* result)
{
    FollowEffect(m_strikethrough, result);
}

void QVxTextFormater::OnUpdateCharEffect(CCmdUI* ui, uint32_t effect)
{
    // MFC asks for this again and again while the dialog is idle. A button that is missing or
    // disabled is skipped, so its state stays as the rest of the dialog has set it.
    if (const CWnd* button = GetDlgItem(int(ui->m_nID)); button && button->IsWindowEnabled())
        m_edited.ShowEffect(*ui, effect);
}

// --- Faces and sizes -------------------------------------------------------------------------------------------------

void QVxTextFormater::OnSelectFontName()
{
    // Tells OnCloseFontNameList that the face has been dealt with. It is set ahead of the early
    // return, so that closing the list does not apply the face even if no format came out here.
    m_isFaceChosen = true;
    const CHARFORMAT2W format = QVxTextFormaterUtil::GetFaceFormat(m_faces);
    // An empty mask marks no member of the format as valid, so there is nothing to set.
    if (!format.dwMask)
        return;
    m_edited.SetFormat(format);
    m_text->SetFocus();
    InvalidatePreview();
}

void QVxTextFormater::OnCloseFontNameList()
{
    // Reads and resets the flag in one step, so one choice holds back one closing. When the list
    // closes without a choice, the face that the box then shows is applied, with neither the focus
    // nor the preview touched.
    if (std::exchange(m_isFaceChosen, false))
        return;
    if (const CHARFORMAT2W format = QVxTextFormaterUtil::GetFaceFormat(m_faces); format.dwMask)
        m_edited.SetFormat(format);
}

void QVxTextFormater::OnSelectFontSize()
{
    m_text->SetFocus(); // the size itself comes when the list has accepted it
}

// Sets the size on the current selection, or on the one kept by OnTextAreaSetFocus if the
// selection has moved since. Example: characters 2 to 5 were selected and 12 was kept, then a
// click puts the caret at 9. The kept 12 replaces the argument and goes to 2 to 5, and the
// selection is then put back to 9.
void QVxTextFormater::ApplyFontSize(double size)
{
    // A twip is a twentieth of a point, so this comes to about 1638 points after the conversion by
    // ToTwips.
    constexpr int kLargestHeight = 32767; // twips
    // A size that was typed is accepted when the text gets the focus back, where a click may have selected something
    // else: the size is meant for what was selected before.
    CHARRANGE selection;
    m_text->GetSel(selection);
    // A kept size of -1 means that there is none. If the selection has not moved, the plain branch
    // below does the work with the size that was passed.
    const bool isForSelectionBefore = m_savedSize > 0 && m_savedSelection != selection;
    if (isForSelectionBefore)
        size = m_savedSize;
    // Comes after the choice above, so that the size checked is the one that will be set.
    if (m_edited.ToTwips(size) > kLargestHeight)
        AutoZoom(float(size));

    if (isForSelectionBefore) {
        // Declared outside the inner block, so it covers the moves to the kept range and back as
        // well as the repair of the selection.
        const IgnoredEditorChanges ignored(m_edited.GetEditor());
        {
            const CRememberSelection remembered(*m_text);
            m_text->SetSel(m_savedSelection);
            m_edited.SetSize(size);
        }
        // Has to follow the inner block, at whose end the selection is put back; before that it
        // would work on the kept range.
        m_text->RepairSickSelection();
        // The kept pair serves once. If it stayed, a later size would again go to the old range
        // instead of the current selection.
        m_savedSelection = {-1, -1};
        m_savedSize = -1;
    } else
        m_edited.SetSize(size);
    InvalidatePreview();
}

void QVxTextFormater::OnTextAreaSetFocus()
{
    // The selection and the size are taken together, as ApplyFontSize needs both. A size of zero
    // or less is kept as -1, which makes ApplyFontSize pass over the selection kept with it.
    m_text->GetSel(m_savedSelection);
    const double size = m_sizes.GetSelectedSize();
    m_savedSize = size > 0 ? size : -1;
}

void QVxTextFormater::OnTextAreaKillFocus()
{
    // The pair counts only while the text has the focus; OnTextAreaSetFocus takes a new one.
    m_savedSelection = {-1, -1};
    m_savedSize = -1;
}

// --- Text styles -----------------------------------------------------------------------------------------------------

void QVxTextFormater::InitTextStyleControl()
{
    m_styles.ResetContent();
    if (m_options.locksStyle)
        m_styles.EnableWindow(FALSE);
    if (!m_document)
        return;
    const char* const collection = ZExTextStyle::GetInternalStylesCollectionNameStatic();
    // The styles of the current standard go first. Only without such a standard are all text
    // styles of the document's database listed.
    if (const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(*m_document)) {
        for (const TQuRef<ZOxStyle>& style : standard->GetStyleList(collection))
            m_styles.AddString(style->GetStyleName());
    } else if (const KUxStylesManager* manager = KUxStylesManager::Find(m_document->GetTQuDb()))
        if (const TQuRef<ZOxStylesCollection> styles = manager->FindStylesCollection(collection))
            for (const TQuRef<ZOxStyle>& style : styles->GetAllStyles())
                m_styles.AddString(style->GetStyleName());

    // A style chosen in this dialog goes before the one that the editor's state names.
    const CString name = m_textStyle ? m_textStyle->GetStyleName() : m_edited.GetState().GetStyle();
    // The style in use may be missing from the list, for instance because the standard does not
    // contain it. It is then added, and the index that AddString returns is selected, so that the
    // box still shows it.
    const int item = m_styles.FindStringExact(-1, name);
    m_styles.SetCurSel(item < 0 ? m_styles.AddString(name) : item);
}

void QVxTextFormater::OnSelchangeStyle()
{
    const int item = m_styles.GetCurSel();
    if (item < 0 || !m_document)
        return;
    CString name;
    m_styles.GetLBText(item, name);
    const TQuRef<ZExTextStyle> style = ZExTextStyleUtil::GetTextStyle(name, m_document);
    // Choosing the current style again changes nothing, so formats given by hand since then
    // survive.
    if (!style || style == m_textStyle) {
        m_text->SetFocus(); // the user goes on typing
        return;
    }
    // Has to be set before UpdateRichEditControl is called below, as that reads the style from
    // this member.
    m_textStyle = style;

    // The string takes over what the style says of texts as a whole.
    const ZExTextStyleData& data = style->GetData();
    // Just alignment and line spacing are copied. The rest of the string's look, such as its box,
    // stays as it was.
    const KYxTextLook wanted = ZExTextStyleUtil::GetLook(data);
    KYxTextLook look = m_string->GetLook();
    look.horizontal = wanted.horizontal;
    look.vertical = wanted.vertical;
    look.lineSpacingStyle = wanted.lineSpacingStyle;
    look.lineSpacing = wanted.lineSpacing;
    m_string->SetLook(look);
    m_options.styleFont = QVxFontUtil::GetFontId(*style, *m_document);
    m_string->SetDefaultFont(m_options.styleFont);

    // The colour members are settled before UpdateRichEditControl calls ApplyTextColors. For a
    // style coloured by layer, m_textColor keeps the last colour of its own.
    m_isColorByLayer = data.isColorByLayer;
    if (!m_isColorByLayer)
        m_textColor = data.color;
    m_color.SetColor(m_isColorByLayer, m_textColor);

    ShowWidthFactor(style->GetAspectRatio());
    InitLineSpaceControl();
    // The style holds degrees and the string takes radians: 90 becomes about 1.571. Text with a
    // box keeps its angle, as does text whose rotation is not allowed.
    if (IsBehaviorAllowed(Rotation) && !look.hasBox) {
        m_string->SetRotationAngle(data.angle * std::numbers::pi / 180);
        InitRotation();
    }

    // A missing face does not stop the change: the user is told, and the text still gets the face
    // name from the style.
    if (!m_faces.SelectFontFace(data.face, false))
        QVxFontUtil::PromptFontUnavailable(this, data.face);
    m_sizes.SetCurrentSize(data.size);
    m_bold.SetCheck(data.isBold);
    m_italic.SetCheck(data.isItalic);
    m_underline.SetCheck(data.isUnderlined);
    // No strikethrough is read from the style, neither here nor in UpdateRichEditControl, so the
    // button simply goes up.
    m_strikethrough.SetCheck(FALSE);

    {
        // One guard spans all three steps. UpdateRichEditControl has its own, but that ends before
        // its colours and paragraph formats are applied.
        const IgnoredEditorChanges ignored(m_edited.GetEditor());
        QVxRichEditUtil::InitializeRichEditControlTextStyle(*m_text, style->GetStyleName(), m_document, 1);
        UpdateRichEditControl();
        m_edited.UpdateDefaultFormat(*m_string);
    }
    // These two also empty the undo buffer, so the control's undo cannot go back past the change
    // of style.
    UpdateHorizontalControls();
    UpdateVerticalControls();
    InvalidatePreview();
}

// Lays the face, size and effects of the chosen style over the whole text, then the colours and
// paragraph formats. Without a chosen style the text stays as it is.
void QVxTextFormater::UpdateRichEditControl()
{
    if (!m_textStyle)
        return;
    {
        const IgnoredEditorChanges ignored(m_edited.GetEditor());
        const CRememberSelection remembered(*m_text);
        const ZExTextStyleData& data = m_textStyle->GetData();
        const DWORD effects = (data.isBold ? CFE_BOLD : 0u) | (data.isItalic ? CFE_ITALIC : 0u) |
                              (data.isUnderlined ? CFE_UNDERLINE : 0u);
        CHARFORMAT2W format = QVxRichEditUtil::BuildCharFormat(data.face, m_edited.ToTwips(data.size), effects, 0, 0,
                                                               DEFAULT_CHARSET, false);
        // What is taken out of the mask is left alone by the control: protected stretches stay
        // protected, raised or lowered characters keep their offset, and the colour is left to
        // ApplyTextColors.
        format.dwMask &= ~(CFM_PROTECTED | CFM_OFFSET | CFM_COLOR);
        // In a rich edit control the range from 0 to -1 is the whole text; the user's own
        // selection comes back at the end of the block.
        m_text->SetSel(0, -1);
        m_text->SetSelectionCharFormat(format);
    }
    ApplyTextColors();
    SetParagraphFormats();
}

// --- Colours ---------------------------------------------------------------------------------------------------------

uint32_t QVxTextFormater::GetColorOptions() const
{
    const bool offersLayer = IsFlagSet(QVxTextFormaterOptions::OffersLayerColor) ||
                             (m_document && m_document->GetDocumentType() == QOxDocument::DrawingDocument);
    return offersLayer ? QVxColorByLayerButton::OffersLayer : QVxColorByLayerButton::OnlyColors;
}

COLORREF QVxTextFormater::GetTextColorRef(const JOxColor& color, bool isByLayer) const
{
    return QVxTextFormaterUtil::EvaluateColorRef(color, m_layerStyle, isByLayer);
}

void QVxTextFormater::OnSelChangeColor()
{
    // The call fills in both members itself; if it returns false, nothing is recoloured.
    if (!m_color.GetChosenColor(m_isColorByLayer, m_textColor))
        return;
    RecolorText();
}

void QVxTextFormater::OnTextfill()
{
    // The button's layer choice stands for no fill here, so the flag is turned round on the way in
    // and out. Example: with a fill, false goes in; if the layer entry is picked, true comes back
    // and m_hasFill becomes false.
    bool isByLayer = !m_hasFill;
    if (!m_fill.GetChosenColor(isByLayer, m_fillColor))
        return;
    m_hasFill = !isByLayer;
    RecolorText();
}

void QVxTextFormater::RecolorText()
{
    ApplyTextColors();
    m_text->SetFocus();
    InvalidatePreview();
}

// --- Characters ------------------------------------------------------------------------------------------------------

void QVxTextFormater::InitTextCaseControl()
{
    m_textCase.SetBitmap(IDB_TEXT_CASE, RGB(255, 0, 255));
    m_textCase.SetMenu(IDM_TEXT_CASE);
}

void QVxTextFormater::OnTextCaseUppercase()
{
    m_text->OnUpperDefault();
    m_text->SetFocus();
}

void QVxTextFormater::OnTextCaseLowercase()
{
    m_text->OnLowerDefault();
    m_text->SetFocus();
}

void QVxTextFormater::OnTextCaseTitlecase()
{
    m_text->OnTitleDefault();
    m_text->SetFocus();
}

BOOL QVxTextFormater::OnPickedCharacter(QVxCharDesc* character)
{
    if (!character)
        return TRUE;
    const bool isSymbol = !m_characters.GetMenu().GetTable().IsCurrentCommon();
    // Has three states: empty leaves the slant open, while true or false demands it. With
    // m_italicizesSymbols on, a symbol gets true only if the style is italic and italicizes
    // symbols; without a style it gets false.
    std::optional<bool> isItalic;
    if (isSymbol && m_italicizesSymbols)
        isItalic = m_textStyle && m_textStyle->IsItalic() && m_textStyle->IsItalicizeSymbols();
    if (!m_edited.InsertCharacter(*character, isSymbol, isItalic))
        return TRUE;
    OnUpdateVal();
    m_text->SetFocus();
    InvalidatePreview();
    return TRUE;
}

// --- Annotation symbols ----------------------------------------------------------------------------------------------

std::vector<QVxBitmapMenu::BitmapInfo> QVxTextFormater::CreateAnnoChildEntries()
{
    return {{IDB_TEXT_SURFACE_SYMBOL, MSG_TIP_TEXT_SURFACE_SYMBOL},
            {IDB_TEXT_PROFILE_SYMBOL, MSG_TIP_TEXT_PROFILE_SYMBOL}};
}

BOOL QVxTextFormater::OnPickedAnnotation(UINT bitmapId)
{
    constexpr int kSurfaceTexture = 8, kSurfaceProfile = 13; // kinds of annotations
    const bool isProfile = bitmapId == IDB_TEXT_PROFILE_SYMBOL;
    if (!IsBehaviorAllowed(Annotations) || QVxRichEditUtil::SelectionContainsDimValueField(*m_text))
        return FALSE;
    if (!isProfile && bitmapId != IDB_TEXT_SURFACE_SYMBOL)
        return TRUE;
    // The dialog comes first, so nothing is inserted into the text if it is not confirmed.
    if (m_annotationData && m_annotationData->OnDialogAddAnnotation(isProfile ? kSurfaceProfile : kSurfaceTexture)) {
        const KYxTextField* field =
            InsertInternalParam(isProfile ? KYxTextField::SurfProfileTolTokenStr : KYxTextField::SurfSymbolTokenStr,
                                KYxTextField::AnnotationSymbol);
        const auto& symbols = m_annotationData->GetCollection().GetSymbols();
        if (field && !symbols.empty()) {
            // Ties the new symbol to its field in the text. This counts on the dialog having put
            // its symbol at the end of the collection.
            symbols.back()->field = field;
            UpdateAnnotationDropDown(true);
            InvalidatePreview();
        }
    }
    m_text->SetFocus();
    return TRUE;
}

void QVxTextFormater::OnClickedAnnotation()
{
    int symbol = -1;
    // With no such field selected, the click acts as the menu's current command; otherwise it
    // edits the symbol found. If the index is still negative, just the focus goes back.
    if (!QVxRichEditUtil::SelectionContainsDimValueField(*m_text, &symbol)) {
        m_annotations.ExecuteCurrentCommand();
        return;
    }
    if (m_annotationData && symbol >= 0 && m_annotationData->OnDialogEditAnnotation(symbol)) {
        UpdatePreview();
        UpdateAnnotationDropDown(true);
    }
    m_text->SetFocus();
}

void QVxTextFormater::UpdateAnnotationDropDown(bool force)
{
    // Force passes over the checks for allowed behaviour and ignored changes, but not over missing
    // data or a call from within an update.
    if (!m_annotationData || m_isUpdatingAnnotations ||
        (!force && (!IsBehaviorAllowed(Annotations) || IsIgnoringChange())))
        return;
    const JAxScopedFlag updating(m_isUpdatingAnnotations);
    int symbol = -2;
    QVxRichEditUtil::SelectionContainsDimValueField(*m_text, &symbol);
    UpdateAnnotationSymbolButton(symbol, &m_edited.GetState());
}

// --- Alignment -------------------------------------------------------------------------------------------------------

void QVxTextFormater::SetHorizontalJustification(int justification)
{
    // If the alignment is already set, the text is left alone, but the buttons are still refreshed
    // below, as a click may have altered their checks.
    if (KYxTextLook look = m_string->GetLook(); look.horizontal != justification) {
        look.horizontal = justification;
        m_string->SetLook(look);
        const IgnoredEditorChanges ignored(m_edited.GetEditor());
        CHARFORMAT2W typed; // in which the user goes on
        // Read before everything gets selected, since moving the selection loses a format that was
        // chosen at the caret but not yet typed in.
        m_text->GetSelectionCharFormat(typed);
        {
            const CRememberSelection remembered(*m_text);
            m_text->SetSel(0, -1);
            m_edited.Align(justification);
        }
        ScrollAllTextVisible();
        CHARRANGE selection;
        m_text->GetSel(selection);
        // Only a caret gets the format back. On a selected range it would be laid over characters
        // that may differ among themselves.
        if (selection.cpMin == selection.cpMax)
            m_text->SetSelectionCharFormat(typed);
    }
    UpdateHorizontalControls();
    InvalidatePreview();
}

void QVxTextFormater::OnLeftJustified()
{
    SetHorizontalJustification(KYxTextLook::Left);
}

void QVxTextFormater::OnCenterJustified()
{
    SetHorizontalJustification(KYxTextLook::Center);
}

void QVxTextFormater::OnRightJustified()
{
    SetHorizontalJustification(KYxTextLook::Right);
}

void QVxTextFormater::SetVerticalJustification(int justification)
{
    // Unlike the horizontal case, this changes the string's look alone; the paragraphs in the
    // control are not touched.
    if (KYxTextLook look = m_string->GetLook(); look.vertical != justification) {
        look.vertical = justification;
        m_string->SetLook(look);
    }
    UpdateVerticalControls();
    InvalidatePreview();
}

void QVxTextFormater::OnTopJustified()
{
    SetVerticalJustification(KYxTextLook::Top);
}

void QVxTextFormater::OnMiddleJustified()
{
    SetVerticalJustification(KYxTextLook::Middle);
}

void QVxTextFormater::OnBottomJustified()
{
    SetVerticalJustification(KYxTextLook::Bottom);
}

void QVxTextFormater::OnBaselineJustified()
{
    SetVerticalJustification(KYxTextLook::Baseline);
}

// Does more than refresh the buttons: it moves the focus to the text and discards the undo
// history, so it should not be called for a mere repaint.
void QVxTextFormater::UpdateHorizontalControls()
{
    const int horizontal = m_string->GetLook().horizontal;
    m_left.SetCheck(horizontal == KYxTextLook::Left);
    m_center.SetCheck(horizontal == KYxTextLook::Center);
    m_right.SetCheck(horizontal == KYxTextLook::Right);
    m_text->SetFocus();
    m_text->EmptyUndoBuffer();
}

// Has the same side effects on focus and undo as UpdateHorizontalControls.
void QVxTextFormater::UpdateVerticalControls()
{
    const int vertical = m_string->GetLook().vertical;
    m_top.SetCheck(vertical == KYxTextLook::Top);
    m_middle.SetCheck(vertical == KYxTextLook::Middle);
    m_bottom.SetCheck(vertical == KYxTextLook::Bottom);
    m_baseline.SetCheck(vertical == KYxTextLook::Baseline);
    m_text->SetFocus();
    m_text->EmptyUndoBuffer();
}

void QVxTextFormater::DisableJustification()
{
    for (QojButton* button : {&m_left, &m_center, &m_right})
        button->EnableWindow(IsBehaviorAllowed(HorizontalJustification));
    for (QojButton* button : {&m_top, &m_middle, &m_bottom})
        button->EnableWindow(IsBehaviorAllowed(VerticalJustification));
    // Depends on the look too, so this method has to run again when the text changes between one
    // line and several.
    m_baseline.EnableWindow(IsBehaviorAllowed(VerticalJustification) && m_string->GetLook().isSingleLine);
}
