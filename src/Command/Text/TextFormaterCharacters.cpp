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

void QVxTextFormater::SetCharFormat(const CHARFORMAT2W& format)
{
    const IgnoredEditorChanges ignored(m_editor.get());
    const CRememberSelection remembered(*m_text);
    m_text->SetSelectionCharFormat(format);
    if (m_text->GetSelectionType() & SEL_OBJECT)
        m_text->ReformatSpecialCharObjects(TRUE);
}

void QVxTextFormater::SetDefaultCharFormat()
{
    m_text->SetDefaultCharFormat(
        QVxTextFormaterUtil::GetDefaultFormat(*m_text, *m_string, *m_document, m_textColorRef, GetCurrZoomFactor()));
}

// What only a part of the selection has, all of it gets.
void QVxTextFormater::OnSelectFontAttr(uint32_t mask, uint32_t effect)
{
    CHARFORMAT2W format;
    const DWORD uniform = m_text->GetSelectionCharFormat(format);
    const bool isOn = uniform & mask && format.dwEffects & effect;
    CHARFORMAT2W change;
    change.dwMask = mask;
    change.dwEffects = isOn ? 0 : effect;
    SetCharFormat(change);
    m_text->SetFocus();
    InvalidatePreview();
}

// The control changes the text itself, unless it is told otherwise.
void QVxTextFormater::FollowEffect(QojButton& button, LRESULT* result)
{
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

void QVxTextFormater::OnUpdateCharEffect(CCmdUI* ui, uint32_t mask, uint32_t effect)
{
    const CWnd* button = GetDlgItem(int(ui->m_nID));
    if (!button || !button->IsWindowEnabled())
        return;
    constexpr int kPartly = 2;
    CHARFORMAT2W format;
    const DWORD uniform = m_text->GetSelectionCharFormat(format);
    ui->Enable();
    ui->SetCheck(uniform & mask ? (format.dwEffects & effect) != 0 : kPartly);
}

// --- Faces and sizes -------------------------------------------------------------------------------------------------

void QVxTextFormater::OnSelectFontName()
{
    m_isFaceChosen = true;
    const CHARFORMAT2W format = QVxTextFormaterUtil::GetFaceFormat(m_faces);
    if (!format.dwMask)
        return;
    SetCharFormat(format);
    m_text->SetFocus();
    InvalidatePreview();
}

void QVxTextFormater::OnCloseFontNameList()
{
    if (std::exchange(m_isFaceChosen, false))
        return;
    if (const CHARFORMAT2W format = QVxTextFormaterUtil::GetFaceFormat(m_faces); format.dwMask)
        SetCharFormat(format);
}

void QVxTextFormater::OnSelectFontSize()
{
    m_text->SetFocus(); // the size itself comes when the list has accepted it
}

void QVxTextFormater::ApplyFontSize(double size)
{
    constexpr int kLargestHeight = 32767; // twips
    const auto toTwips = [this](double units) {
        return m_editorState->UnitsToTwips(units * GetCurrZoomFactor(), true);
    };
    // A size that was typed is accepted when the text gets the focus back, where a click may have selected something
    // else: the size is meant for what was selected before.
    CHARRANGE selection;
    m_text->GetSel(selection);
    const bool isForSelectionBefore = m_savedSize > 0 && m_savedSelection != selection;
    if (isForSelectionBefore)
        size = m_savedSize;
    if (toTwips(size) > kLargestHeight)
        AutoZoom(float(size));
    CHARFORMAT2W format;
    format.dwMask = CFM_SIZE;
    format.yHeight = toTwips(size);

    if (isForSelectionBefore) {
        const IgnoredEditorChanges ignored(m_editor.get());
        {
            const CRememberSelection remembered(*m_text);
            m_text->SetSel(m_savedSelection);
            SetCharFormat(format);
        }
        m_text->RepairSickSelection();
        m_savedSelection = {-1, -1};
        m_savedSize = -1;
    } else
        SetCharFormat(format);
    InvalidatePreview();
}

void QVxTextFormater::OnTextAreaSetFocus()
{
    m_text->GetSel(m_savedSelection);
    const double size = m_sizes.GetSelectedSize();
    m_savedSize = size > 0 ? size : -1;
}

void QVxTextFormater::OnTextAreaKillFocus()
{
    m_savedSelection = {-1, -1};
    m_savedSize = -1;
}

void QVxTextFormater::UpdateFontNameSize()
{
    if (m_isZooming)
        return;
    const IgnoredEditorChanges ignored(m_editor.get());
    CHARFORMAT2W format;
    const DWORD uniform = m_text->GetSelectionCharFormat(format);
    constexpr DWORD kFace = CFM_FACE | CFM_CHARSET;
    CString face;
    if ((uniform & kFace) == kFace)
        face = GetFaceName(format);

    // Behind a symbol the user goes on in the font of the text.
    CHARRANGE selection;
    m_text->GetSel(selection);
    const JOxTextStyleTemplate* usual = QVxFontUtil::GetStyle(m_string->GetDefaultFont(), m_document);
    if (selection.cpMin == selection.cpMax && face == L"ZYGDT" && usual && usual->face != face) {
        face = usual->face;
        CHARFORMAT2W typed = QVxRichEditUtil::BuildCharFormat(face, 0, 0, 0, 0, DEFAULT_CHARSET, false);
        typed.dwMask = kFace;
        m_text->SetSelectionCharFormat(typed);
    }
    CString shown;
    m_faces.GetWindowText(shown);
    if (face.IsEmpty() || shown != face)
        m_faces.SelectFontFace(face, false);

    if (!(uniform & CFM_SIZE)) {
        m_sizes.SetCurSel(-1);
        m_sizes.SetWindowText({});
        return;
    }
    constexpr double kSmallestDifference = 0.00253;
    const double size = m_editorState->TwipsToUnits(format.yHeight, true) / GetCurrZoomFactor();
    CString text;
    m_sizes.GetWindowText(text);
    if (text.IsEmpty() || std::abs(m_sizes.GetSelectedSize() - size) > kSmallestDifference)
        m_sizes.SetCurrentSize(size);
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
    if (const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(*m_document)) {
        for (const TQuRef<ZOxStyle>& style : standard->GetStyleList(collection))
            m_styles.AddString(style->GetStyleName());
    } else if (const KUxStylesManager* manager = KUxStylesManager::Find(m_document->GetTQuDb()))
        if (const TQuRef<ZOxStylesCollection> styles = manager->FindStylesCollection(collection))
            for (const TQuRef<ZOxStyle>& style : styles->GetAllStyles())
                m_styles.AddString(style->GetStyleName());

    const CString name = m_textStyle ? m_textStyle->GetStyleName() : m_editorState->GetStyle();
    const int item = m_styles.FindStringExact(-1, name);
    m_styles.SetCurSel(item < 0 ? m_styles.AddString(name) : item);
}

static double GetLineSpacing(const ZExTextStyleData& data)
{
    switch (data.lineSpacingType) {
    case ZExTextStyleData::Single:
        return 1;
    case ZExTextStyleData::Double:
        return 2;
    case ZExTextStyleData::OneAndHalf:
        return 1.5;
    default:
        return data.lineSpacing;
    }
}

void QVxTextFormater::OnSelchangeStyle()
{
    const int item = m_styles.GetCurSel();
    if (item < 0 || !m_document)
        return;
    CString name;
    m_styles.GetLBText(item, name);
    const TQuRef<ZExTextStyle> style = ZExTextStyleUtil::GetTextStyle(name, m_document);
    if (!style || style == m_textStyle)
        return;
    m_textStyle = style;

    // The string takes over what the style says of texts as a whole.
    const ZExTextStyleData& data = style->GetData();
    KYxTextLook look = m_string->GetLook();
    look.horizontal = data.horizontal;
    look.vertical = data.vertical;
    look.lineSpacingStyle =
        data.lineSpacingType == ZExTextStyleData::Exact ? KYxTextLook::Distance : KYxTextLook::Factor;
    look.lineSpacing = GetLineSpacing(data);
    m_string->SetLook(look);
    m_options.styleFont = QVxFontUtil::GetFontId(*style, *m_document);
    m_string->SetDefaultFont(m_options.styleFont);

    m_isColorByLayer = data.isColorByLayer;
    if (!m_isColorByLayer)
        m_textColor = data.color;
    m_textColorRef = GetTextColorRef(m_textColor, m_isColorByLayer);
    m_color.SetColor(m_isColorByLayer, m_textColor);

    ShowWidthFactor(style->GetAspectRatio());
    InitLineSpaceControl();
    if (IsBehaviorAllowed(Rotation) && !look.hasBox) {
        m_string->SetRotationAngle(data.angle * std::numbers::pi / 180);
        InitRotation();
    }

    if (!m_faces.SelectFontFace(data.face, false))
        QVxFontUtil::PromptFontUnavailable(this, data.face);
    m_sizes.SetCurrentSize(data.size);
    m_bold.SetCheck(data.isBold);
    m_italic.SetCheck(data.isItalic);
    m_underline.SetCheck(data.isUnderlined);
    m_strikethrough.SetCheck(FALSE);

    {
        const IgnoredEditorChanges ignored(m_editor.get());
        QVxRichEditUtil::InitializeRichEditControlTextStyle(*m_text, style->GetStyleName(), m_document, 1);
        UpdateRichEditControl();
        SetDefaultCharFormat();
    }
    UpdateHorizontalControls();
    UpdateVerticalControls();
    InvalidatePreview();
}

void QVxTextFormater::UpdateRichEditControl()
{
    if (!m_textStyle)
        return;
    const IgnoredEditorChanges ignored(m_editor.get());
    const CRememberSelection remembered(*m_text);
    const ZExTextStyleData& data = m_textStyle->GetData();
    const DWORD effects =
        (data.isBold ? CFE_BOLD : 0u) | (data.isItalic ? CFE_ITALIC : 0u) | (data.isUnderlined ? CFE_UNDERLINE : 0u);
    CHARFORMAT2W format =
        QVxRichEditUtil::BuildCharFormat(data.face, m_editorState->UnitsToTwips(data.size * GetCurrZoomFactor(), true),
                                         effects, m_textColorRef, 0, DEFAULT_CHARSET, false);
    format.dwMask &= ~(CFM_PROTECTED | CFM_OFFSET);

    m_text->SetSel(0, -1);
    m_text->SetSelectionCharFormat(format);
    UpdateRichEditControlTextAlignWithString();
    UpdateRichEditControlParaFormatToMatchLineSpacing();
    ApplyTextColors();
    HighlightFields();
    m_text->ReformatSpecialCharObjects(FALSE);
    m_editor->ConvertObjectsBaseline();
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
    if (!m_color.GetChosenColor(m_isColorByLayer, m_textColor))
        return;
    m_textColorRef = GetTextColorRef(m_textColor, m_isColorByLayer);
    RecolorText();
}

void QVxTextFormater::OnTextfill()
{
    bool isByLayer = !m_hasFill;
    if (!m_fill.GetChosenColor(isByLayer, m_fillColor))
        return;
    m_hasFill = !isByLayer;
    m_fillColorRef = ZExToRGB(m_fillColor);
    RecolorText();
}

// All of the text has one colour, on one ground.
void QVxTextFormater::RecolorText()
{
    {
        const IgnoredEditorChanges ignored(m_editor.get());
        {
            const CRememberSelection remembered(*m_text);
            m_text->SetSel(0, -1);
            ApplyTextColors();
            HighlightFields();
            m_text->ReformatSpecialCharObjects(FALSE);
        }
        CHARFORMAT2W typed;
        typed.dwMask = CFM_COLOR;
        typed.crTextColor = m_textColorRef;
        m_text->SetSelectionCharFormat(typed);
    }
    m_text->SetFocus();
    m_text->EmptyUndoBuffer();
    InvalidatePreview();
}

void QVxTextFormater::HighlightFields()
{
    CHARFORMAT2W highlight;
    highlight.dwMask = CFM_BACKCOLOR;
    if (!CPelmRichEdit::CanHighlightFields(m_textColorRef, m_hasFill ? m_fillColorRef : m_backgroundColorRef,
                                           highlight.crBackColor))
        return;
    m_text->ForEachRun({0, int32_t(m_text->GetTextLengthEx())}, CFM_PROTECTED | CFM_KERNING,
                       [&](CHARRANGE range, const CHARFORMAT2W& format) {
                           if (CPelmRichEdit::IsField(format))
                               m_text->SetCharFormat(range, highlight);
                       });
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
}

void QVxTextFormater::OnTextCaseLowercase()
{
    m_text->OnLowerDefault();
}

void QVxTextFormater::OnTextCaseTitlecase()
{
    m_text->OnTitleDefault();
}

// A symbol has a font of its own, and the user goes on in that of the text. Other characters have the chosen one.
BOOL QVxTextFormater::OnPickedCharacter(QVxCharDesc* character)
{
    if (!character || !QVxRichEditUtil::CanBeInserted(*m_text))
        return TRUE;
    const bool isSymbol = !m_characters.GetMenu().GetTable().IsCurrentCommon();
    const JOxTextStyleTemplate* symbolFont = isSymbol ? QVxFontUtil::GetStyle(character->fontId, m_document) : nullptr;
    const CHARFORMAT2W chosen = QVxTextFormaterUtil::GetFaceFormat(m_faces);
    if (isSymbol ? !symbolFont : !chosen.dwMask)
        return TRUE;

    CHARRANGE selection;
    m_text->GetSel(selection);
    CHARFORMAT2W typed;
    {
        const IgnoredEditorChanges ignored(m_editor.get());
        if (m_text->IsFieldInSelection())
            m_text->ProtectFieldText(selection.cpMin, selection.cpMax, false);
        m_text->GetSelectionCharFormat(typed);

        const auto effect = [](const QojButton& button, DWORD value) {
            return button.GetCheck() == BST_CHECKED ? value : 0u;
        };
        DWORD effects = effect(m_bold, CFE_BOLD) | effect(m_italic, CFE_ITALIC) | effect(m_underline, CFE_UNDERLINE) |
                        effect(m_strikethrough, CFE_STRIKEOUT);
        if (isSymbol && m_italicizesSymbols) {
            const bool isItalic = m_textStyle && m_textStyle->IsItalic() && m_textStyle->IsItalicizeSymbols();
            effects = (effects & ~CFE_ITALIC) | (isItalic ? CFE_ITALIC : 0u);
        }
        const int height = isSymbol
                               ? typed.yHeight
                               : m_editorState->UnitsToTwips(m_sizes.GetSelectedSize() * GetCurrZoomFactor(), true);
        m_text->InsertFormattedText(character->character(),
                                    QVxRichEditUtil::BuildCharFormat(
                                        isSymbol ? symbolFont->face : GetFaceName(chosen), height / 2 * 2, effects,
                                        m_textColorRef, 0, isSymbol ? BYTE(SYMBOL_CHARSET) : chosen.bCharSet, false));
        if (isSymbol)
            m_text->SetSelectionCharFormat(typed);
    }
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
    if (m_annotationData && m_annotationData->OnDialogAddAnnotation(isProfile ? kSurfaceProfile : kSurfaceTexture)) {
        const KYxTextField* field =
            InsertInternalParam(isProfile ? KYxTextField::SurfProfileTolTokenStr : KYxTextField::SurfSymbolTokenStr,
                                KYxTextField::AnnotationSymbol);
        const auto& symbols = m_annotationData->GetCollection().GetSymbols();
        if (field && !symbols.empty()) {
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
    if (!m_annotationData || m_isUpdatingAnnotations ||
        (!force && (!IsBehaviorAllowed(Annotations) || IsIgnoringChange())))
        return;
    const JAxScopedFlag updating(m_isUpdatingAnnotations);
    int symbol = -2;
    QVxRichEditUtil::SelectionContainsDimValueField(*m_text, &symbol);
    UpdateAnnotationSymbolButton(symbol, m_editorState.get());
}

// --- Alignment -------------------------------------------------------------------------------------------------------

void QVxTextFormater::SetHorizontalJustification(int justification)
{
    if (KYxTextLook look = m_string->GetLook(); look.horizontal != justification) {
        look.horizontal = justification;
        m_string->SetLook(look);
        const IgnoredEditorChanges ignored(m_editor.get());
        CHARFORMAT2W typed; // in which the user goes on
        m_text->GetSelectionCharFormat(typed);
        {
            const CRememberSelection remembered(*m_text);
            m_text->SetSel(0, -1);
            UpdateRichEditControlTextAlignWithString();
        }
        ScrollAllTextVisible();
        CHARRANGE selection;
        m_text->GetSel(selection);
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

void QVxTextFormater::UpdateHorizontalControls()
{
    const int horizontal = m_string->GetLook().horizontal;
    m_left.SetCheck(horizontal == KYxTextLook::Left);
    m_center.SetCheck(horizontal == KYxTextLook::Center);
    m_right.SetCheck(horizontal == KYxTextLook::Right);
    m_text->SetFocus();
    m_text->EmptyUndoBuffer();
}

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

void QVxTextFormater::UpdateRichEditControlTextAlignWithString()
{
    const int horizontal = m_string->GetLook().horizontal;
    const uint16_t alignment = horizontal == KYxTextLook::Center  ? PFA_CENTER
                               : horizontal == KYxTextLook::Right ? PFA_RIGHT
                                                                  : PFA_LEFT;
    PARAFORMAT2 format;
    if (m_text->GetParaFormat(format) & PFM_ALIGNMENT && format.wAlignment == alignment)
        return;
    PARAFORMAT2 change;
    change.dwMask = PFM_ALIGNMENT;
    change.wAlignment = alignment;
    m_text->SetParaFormat(change);
}

void QVxTextFormater::DisableJustification()
{
    for (QojButton* button : {&m_left, &m_center, &m_right})
        button->EnableWindow(IsBehaviorAllowed(HorizontalJustification));
    for (QojButton* button : {&m_top, &m_middle, &m_bottom})
        button->EnableWindow(IsBehaviorAllowed(VerticalJustification));
    m_baseline.EnableWindow(IsBehaviorAllowed(VerticalJustification) && m_string->GetLook().isSingleLine);
}
