/*
 * Moves a text between a KYxString and the rich edit control of a dialog, and carries out what the
 * dialog's buttons and lists ask of it. Load sets the default format and lets TextLoader write the
 * string piece by piece; Store reads the control back into a string. Both work with m_state, which
 * knows the zoom factor and the list of fields in the text, and both need a document. Init
 * prepares the control's events and colours. Methods that change the control themselves often hold
 * an IgnoredEditorChanges meanwhile.
 */
#include "Command/Text/DialogText.h"

#include "Command/Text/TextZoom.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "Control/MTextEditor/ScaleCorrection.h"
#include "Control/Picker/FontFaceCombo.h"
#include "Control/Picker/FontSizeCombo.h"
#include "MFC/CmdUI.h"
#include "QOBSrv/Parser.h"
#include "QvSrv/Style/FontUtil.h"
#include "QvSrv/Text/TextProperties.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/StringUtil.h"
#include "Ze/CharInfo.h"
#include "Ze/TextStyle.h"
#include "Ze/TextStyleUtil.h"
#include "ky/Component/Component.h"
#include "ky/Text/String.h"

#include <cmath>

namespace {

constexpr const wchar_t* kFaceOfSymbols = L"ZYGDT";

// Null: there are too many.
KYxTextField* InsertFieldAs(CPelmRichEdit& control, std::unique_ptr<KYxTextField> field, const CHARFORMAT2W& format)
{
    const auto has = [&](DWORD effect) { return (format.dwEffects & effect) != 0; };
    if (!control.InsertField(field.get(), GetFaceName(format), format.yHeight, has(CFE_BOLD), has(CFE_ITALIC),
                             has(CFE_UNDERLINE), has(CFE_STRIKEOUT), TRUE))
        return nullptr;
    return field.release(); // the list of the state has taken it
}

// Writes the pieces of a string behind each other into a control.
class TextLoader
{
public:
    TextLoader(CPelmRichEdit& control, const KYxString& string, const ZOxSceneDoc& document, double zoomFactor,
               const QVxDialogText::FieldVisitor& visit, const QVxDialogText::InternalInserter& insertInternal)
        : m_control(control), m_state(*control.GetTextEditorState()), m_string(string), m_document(document),
          m_zoomFactor(zoomFactor), m_visit(visit), m_insertInternal(insertInternal)
    {
        // Read once here, so the default format has to be set before the loader is made; fragments
        // without a face get it.
        control.GetDefaultCharFormat(m_usual);
    }

    void Load()
    {
        // The last alignment in the string counts. Store writes it back as a code before the text.
        for (const QOBxToken& token : QOBxParser::Parse(m_string.GetOriginalValue()))
            if (token.kind == QOBxToken::StackAlignment)
                m_state.SetVerticalAlignment(token.number);
        const auto lines = QVxStringUtil::GetDialogLineFrags(m_string, &m_document);
        for (size_t i = 0; i < lines.size(); ++i) {
            m_control.SetNumberingFromDataType(PFN_NONE, true); // the line before may have one
            m_numberBefore = std::exchange(m_number, {});
            for (const RichStringFrag& fragment : lines[i])
                Load(fragment);
            // Three lines get two breaks. Each line has to hold at least one fragment, as its last
            // one gives the break its font.
            if (i + 1 < lines.size())
                InsertText(L"\r", MakeFormat(lines[i].back()));
        }
        const int32_t end = int32_t(m_control.GetTextLengthEx());
        m_control.SetCharFormat({end, end}, MakeFormat(lines.back().back())); // what is typed there
        // Has to wait until the text stands: the marks and letters that InsertStack wrote become
        // objects here.
        CMTextEditorDialog::ReplaceStackStringsWithObjects(m_control);
    }

private:
    // BuildFieldInfo may find that the fragment is the whole text of a property; the field is then
    // dropped and the letters go in as plain text, as they do for a fragment without a field.
    void Load(const RichStringFrag& fragment)
    {
        bool isWholeText = false; // the value of a property, which the user writes here
        if (fragment.type == RichStringFrag::Numbering)
            LoadNumbering(fragment.numbering);
        else if (fragment.type == RichStringFrag::Stack)
            InsertStack(fragment);
        else if (auto field = QVxRichEditUtil::BuildFieldInfo(m_string, fragment, &isWholeText); field && !isWholeText)
            Insert(std::move(field), fragment);
        else
            InsertText(fragment.text, MakeFormat(fragment));
    }

    // A fragment without a face takes face, height and effects from the default format, and its
    // own marks for bold and the like do not count. Only a height of its own is multiplied by the
    // zoom factor here.
    CHARFORMAT2W MakeFormat(const RichStringFrag& fragment, bool isStackMarker = false) const
    {
        const bool hasFont = !fragment.face.empty();
        const DWORD own = (fragment.isBold ? CFE_BOLD : 0u) | (fragment.isItalic ? CFE_ITALIC : 0u) |
                          (fragment.isUnderlined ? CFE_UNDERLINE : 0u) | (fragment.isStruckOut ? CFE_STRIKEOUT : 0u);
        const DWORD effects = hasFont ? own : m_usual.dwEffects;
        return QVxRichEditUtil::BuildCharFormat(hasFont ? CString(fragment.face) : CString(GetFaceName(m_usual)),
                                                hasFont ? m_state.UnitsToTwips(fragment.height * m_zoomFactor, true)
                                                        : m_usual.yHeight,
                                                effects, m_state.GetInitialColor(), 0, DEFAULT_CHARSET, isStackMarker);
    }

    // As text between two marks, of which an object is made later.
    void InsertStack(const RichStringFrag& fragment)
    {
        constexpr int kMarkLength = 2;
        // Of a token of 9 letters the first 2 and the last 2 are marks, and the 5 between them are
        // written in the plain format. The token has to be at least 4 letters long.
        const CString text = QOBxParser::BuildStackedCharToken(fragment.stack, false, QOBxParser::StackMarked);
        InsertText(text.Left(kMarkLength), MakeFormat(fragment, true));
        InsertText(text.Mid(kMarkLength, text.GetLength() - 2 * kMarkLength), MakeFormat(fragment));
        InsertText(text.Right(kMarkLength), MakeFormat(fragment, true));
    }

    // A list may begin with any number; what follows in it counts on.
    void LoadNumbering(const TextEditorNumbering& numbering)
    {
        m_number = numbering;
        // When 4 has begun a list, 5 and 6 keep m_listStart at 4; a 9 after the 6, or another
        // type, begins a new list there. Each paragraph of a list thus names the same start, and
        // the control counts on from it.
        if (numbering.type != m_numberBefore.type || numbering.number != m_numberBefore.number + 1)
            m_listStart = numbering.number;
        m_control.SetNumberingFromDataType(numbering.type, true);
        PARAFORMAT2 format;
        format.dwMask = PFM_NUMBERINGSTART;
        format.wNumberingStart = uint16_t(m_listStart);
        m_control.SetParaFormat(format);
    }

    // At the end.
    void InsertText(const CString& text, const CHARFORMAT2W& format)
    {
        const long start = m_control.GetTextLengthEx();
        // The format given to the empty selection is the one ReplaceSel writes with, so the three
        // calls have to keep this order.
        m_control.SetSel(start, start);
        m_control.SetSelectionCharFormat(format);
        m_control.ReplaceSel(text.c_str());
    }

    // Undoes the zoom of MakeFormat for the inserter: a height of 0.25 at zoom 2 was formatted as
    // 0.5 and is divided back to 0.25. A fragment without a face leaves with the default font
    // filled in.
    RichStringFrag WithFont(RichStringFrag fragment, const CHARFORMAT2W& format) const
    {
        const auto has = [&](DWORD effect) { return (format.dwEffects & effect) != 0; };
        fragment.face = GetFaceName(format);
        fragment.height = m_state.TwipsToUnits(format.yHeight, true) / m_zoomFactor;
        fragment.isBold = has(CFE_BOLD);
        fragment.isItalic = has(CFE_ITALIC);
        fragment.isUnderlined = has(CFE_UNDERLINE);
        fragment.isStruckOut = has(CFE_STRIKEOUT);
        return fragment;
    }

    void Insert(std::unique_ptr<KYxTextField> field, const RichStringFrag& fragment)
    {
        const CHARFORMAT2W format = MakeFormat(fragment);
        const int32_t start = int32_t(m_control.GetTextLengthEx());
        // By answering true the inserter takes the field over, hence the release; after false it
        // must not keep the pointer, because the control gets the field next.
        const bool isDone = m_insertInternal && fragment.type == RichStringFrag::InternalParameter &&
                            m_insertInternal(field.get(), WithFont(fragment, format));
        KYxTextField* const inserted = isDone ? field.release() : InsertFieldAs(m_control, std::move(field), format);
        if (inserted && inserted->GetFieldType() == KYxTextField::DimensionValue && !m_state.GetInternalValueField())
            m_state.SetInternalValueField(inserted);
        // The visitor gets the place as the text ends before and after: 10 letters and a field of
        // 6 give 10 to 16. A refused field is not visited.
        if (inserted && m_visit)
            m_visit(*inserted, {start, int32_t(m_control.GetTextLengthEx())});
    }

    CPelmRichEdit& m_control;
    CMTextEditorState& m_state;
    const KYxString& m_string;
    const ZOxSceneDoc& m_document;
    const double m_zoomFactor;
    const QVxDialogText::FieldVisitor& m_visit;
    const QVxDialogText::InternalInserter& m_insertInternal;
    CHARFORMAT2W m_usual;
    TextEditorNumbering m_number, m_numberBefore; // of the line that is loaded, and of the one before it
    int m_listStart = 1;
};

} // namespace

QVxDialogText::QVxDialogText(CWnd& dialog, ZOxSceneDoc* document, std::unique_ptr<QVxRichEditCtrl> control)
    : m_dialog(dialog), m_document(document), m_control(std::move(control)),
      m_fieldDatabase(KAxDocUtil::GetFragment(document)), m_editor(this, m_control.get())
{
    m_state.SetMTextDatabase(&m_fieldDatabase);
    m_state.SetMTextFieldArray(&m_fields);
    m_control->SetParentDialog(&m_editor);
    m_control->SetFontScaleCorrection(m_state.GetFontScaleCorrection());
    m_control->SetUnitsScaleCorrection(m_state.GetUnitsScaleCorrection());
}

QVxDialogText::~QVxDialogText()
{
    // The control was given a pointer to m_editor; taking it back before the members are destroyed
    // keeps the control from calling an editor that is gone.
    m_control->SetParentDialog(nullptr);
}

void QVxDialogText::Init(const TQuRef<ZExTextStyle>& style)
{
    const IgnoredEditorChanges ignored(&m_editor);
    m_state.SetCurZoomfactor(GetZoomFactor());
    QVxRichEditUtil::InitializeRichEditControlTextStyle(*m_control, style ? CString(style->GetStyleName()) : CString(),
                                                        m_document, 1);
    m_control->AllowSpellCheck();
    m_control->SetEventMask(ENM_CHANGE | ENM_UPDATE | ENM_SCROLL | ENM_KEYEVENTS | ENM_REQUESTRESIZE | ENM_SELCHANGE |
                            ENM_PROTECTED | ENM_LINK);
    // Keeps the selection visible when the focus goes to a list or button of the dialog, so that
    // the user sees what a format will apply to.
    m_control->SetOptions(ECOOP_OR, ECO_NOHIDESEL);
    SetColors(m_colors);
}

// --- Colours ---------------------------------------------------------------------------------------------------------

void QVxDialogText::SetColors(const QVxRichEditUtil::TextColors& colors)
{
    m_colors = colors;
    const IgnoredEditorChanges ignored(&m_editor);
    {
        // The inner block gives the selection back at its end, so that the colour set after it
        // reaches what the user has selected or types next, not the whole text.
        const CRememberSelection remembered(*m_control);
        m_control->SetSel(0, -1);
        QVxRichEditUtil::InitializeRichEditControlColors(*m_control, colors, true);
        HighlightFields();
        m_control->ReformatSpecialCharObjects(FALSE);
    }
    CHARFORMAT2W typed;
    typed.dwMask = CFM_COLOR;
    typed.crTextColor = colors.text;
    m_control->SetSelectionCharFormat(typed);
    m_control->EmptyUndoBuffer();
}

void QVxDialogText::HighlightFields()
{
    CHARFORMAT2W highlight;
    highlight.dwMask = CFM_BACKCOLOR;
    if (!CPelmRichEdit::CanHighlightFields(m_colors.text,
                                           m_colors.usesTextBackground ? m_colors.textBackground : m_colors.background,
                                           highlight.crBackColor))
        return;
    // Runs end where protection or kerning changes, so a field does not share a run with plain
    // letters beside it. The highlight touches neither, so writing it inside the visit leaves the
    // division into runs as it is.
    m_control->ForEachRun({0, int32_t(m_control->GetTextLengthEx())}, CFM_PROTECTED | CFM_KERNING,
                          [&](CHARRANGE range, const CHARFORMAT2W& format) {
                              if (CPelmRichEdit::IsField(format))
                                  m_control->SetCharFormat(range, highlight);
                          });
}

// --- From the string into the control, and back ----------------------------------------------------------------------

void QVxDialogText::Load(const KYxString& string, const FieldVisitor& visit, const InternalInserter& insertInternal)
{
    const BlockSpellcheck blocked(*m_control);
    const RichEditBusy busy(*m_control);
    const IgnoredEditorChanges ignored(&m_editor);
    m_control->CleanupEditor();
    m_editor.GetFieldCodesMap().clear();
    // Cleared before m_fields, into which it may point. Pointers that InsertField or a visitor
    // gave out earlier end with the list too.
    m_state.SetInternalValueField(nullptr);
    m_fields.clear();
    UpdateDefaultFormat(string);
    TextLoader(*m_control, string, *m_document, GetZoomFactor(), visit, insertInternal).Load();
    const std::vector<QVxTextParameter>& properties = string.GetTextParaList();
    m_isValue = std::ranges::find(properties, QVxTextParameter::ValueText, &QVxTextParameter::kind) != properties.end();
    FormatParagraphs(string.GetLook());
    m_control->SetSel(0, 0);
    m_control->EmptyUndoBuffer();
}

void QVxDialogText::Store(KYxString& string, const StoreOptions& options)
{
    const IgnoredEditorChanges ignored(&m_editor);
    QVxRichEditUtil::UpdateKYxStringFromRichEditControl(
        *m_control, *m_document, string, false,
        {GetZoomFactor(), options.widthFactor, options.roundsHeights, !options.keepsVerticalTabs});

    KYxFormattedText text = string.GetFormattedText();
    std::ranges::replace(text.value, L'\r', L'\n');
    // An alignment of 1 puts the code \A1; before the text, where the next Load finds it. Without
    // objects in the control, or while the override is active, no code is written.
    if (m_control->GetIRichEditOle()->GetObjectCount() > 0 && !QOBxAutostackingOverrides::Get().Active())
        text.value = FormatText(L"\\A%d;", {int(m_state.GetVerticalAlignment())}) + text.value;
    string.SetFormattedText(text);
    QVxTextProperties::Update(string, m_document->GetTQuDb());
    m_isValue = options.isValue && !string.GetOriginalValue().empty();
    if (m_isValue)
        StoreAsValue(string);
}

// Makes a single property field the whole text: AddFieldToKYxString adds the parameter and gives
// its code, which then replaces the value. The parameter just added is taken from the end of
// textParameters.
void QVxDialogText::StoreAsValue(KYxString& string) const
{
    auto info = std::make_unique<KYxFieldInfo>();
    info->parameterKind = QVxTextParameter::ValueText;
    info->isTextParameter = true;
    CString code;
    QVxRichEditUtil::AddFieldToKYxString(KYxTextField(std::move(info), KYxTextField::TextParameter), string, code);
    string.SetFormattedValue(code);
    KYxFormattedText text = string.GetFormattedText();
    std::wstring& value = text.textParameters.back().text;
    // Takes off one pair of brackets: a bracketed 12.5 becomes 12.5, while a pair with nothing
    // between has the length 2 and stays.
    if (value.size() > 2 && value.front() == L'<' && value.back() == L'>') // in which it is shown
        value = value.substr(1, value.size() - 2);
    string.SetFormattedText(text);
}

// --- Characters ------------------------------------------------------------------------------------------------------

void QVxDialogText::SetFormat(const CHARFORMAT2W& format)
{
    const IgnoredEditorChanges ignored(&m_editor);
    const CRememberSelection remembered(*m_control);
    m_control->SetSelectionCharFormat(format);
    if (m_control->GetSelectionType() & SEL_OBJECT)
        m_control->ReformatSpecialCharObjects(TRUE);
}

void QVxDialogText::SetSize(double size)
{
    // Lists tell a chosen size once more when they lose the focus.
    CHARFORMAT2W format;
    // Compared in twips, as the control holds it. Mixed sizes leave CFM_SIZE out of the answer;
    // yHeight then proves nothing and the size is set.
    const int height = ToTwips(size);
    if (m_control->GetSelectionCharFormat(format) & CFM_SIZE && format.yHeight == height)
        return;
    format.dwMask = CFM_SIZE;
    format.yHeight = height;
    SetFormat(format);
}

// The masks of effects are the effects themselves.
static_assert(CFM_BOLD == CFE_BOLD && CFM_ITALIC == CFE_ITALIC && CFM_UNDERLINE == CFE_UNDERLINE &&
              CFM_STRIKEOUT == CFE_STRIKEOUT);

void QVxDialogText::ToggleEffect(DWORD effect)
{
    CHARFORMAT2W format;
    const DWORD uniform = m_control->GetSelectionCharFormat(format);
    // With only the first of two letters bold, CFM_BOLD is missing from uniform, so the first
    // press makes both bold and the second takes it from both.
    const bool isOn = uniform & effect && format.dwEffects & effect;
    CHARFORMAT2W change;
    change.dwMask = effect;
    change.dwEffects = isOn ? 0 : effect;
    SetFormat(change);
    m_control->SetFocus();
}

void QVxDialogText::ShowEffect(CCmdUI& ui, DWORD effect) const
{
    constexpr int kPartly = 2;
    CHARFORMAT2W format;
    const DWORD uniform = m_control->GetSelectionCharFormat(format);
    ui.Enable();
    // SetCheck takes 0 for off, 1 for on and 2 for undetermined, which is shown when the selection
    // is mixed.
    ui.SetCheck(uniform & effect ? (format.dwEffects & effect) != 0 : kPartly);
}

CString QVxDialogText::FillFontLists(QVxFontFaceCombo& faces, QVxFontSizeCombo& sizes, std::vector<CString> heights,
                                     int font, const CString& face)
{
    constexpr double kSizeTolerance = 0.00254; // a thousandth of an inch
    if (heights.empty())
        for (const double inches : {0.12, 0.125, 0.24, 0.25})
            heights.push_back(FormatText(L"%f in", {inches}));
    sizes.SetSizeTolerance(kSizeTolerance);
    sizes.FillSizeList(heights, {});

    const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(font, m_document);
    // A given face wins, then the style of the font number, then the text style of the editor. The
    // face is returned even if the list cannot select it; the user is only told so.
    const CString shown = !face.IsEmpty() ? face
                          : style         ? CString(style->face)
                                  : CString(QVxRichEditUtil::GetTextStyleInfo(m_document, m_state.GetStyle()).typeface);
    faces.FillFontFaceList(shown);
    if (!faces.SelectFontFace(shown, false))
        QVxFontUtil::PromptFontUnavailable(&m_dialog, shown);
    sizes.SetCurrentSize(style ? style->height : m_state.GetInitialSize());
    return shown;
}

void QVxDialogText::ShowFont(QVxFontFaceCombo& faces, QVxFontSizeCombo& sizes)
{
    const IgnoredEditorChanges ignored(&m_editor);
    CHARFORMAT2W format, usual;
    const DWORD uniform = m_control->GetSelectionCharFormat(format);
    // Values have a character set of their own: only the name counts.
    CString face = uniform & CFM_FACE ? CString(GetFaceName(format)) : CString();

    CHARRANGE selection;
    m_control->GetSel(selection);
    m_control->GetDefaultCharFormat(usual);
    // With only a caret behind a symbol, typing would go on in the face of symbols, so the default
    // face takes over. A selected symbol keeps its face and shows it.
    if (selection.cpMin == selection.cpMax && face == kFaceOfSymbols && GetFaceName(usual) != kFaceOfSymbols) {
        face = GetFaceName(usual);
        CHARFORMAT2W typed = QVxRichEditUtil::BuildCharFormat(face, 0, 0, 0, 0, DEFAULT_CHARSET, false);
        // BuildCharFormat was given 0 for height and effects; the narrowed mask keeps these from
        // being applied.
        typed.dwMask = CFM_FACE | CFM_CHARSET;
        m_control->SetSelectionCharFormat(typed);
    }
    CString shown;
    faces.GetWindowText(shown);
    if (face.IsEmpty() || shown != face)
        faces.SelectFontFace(face, false);

    if (!(uniform & CFM_SIZE)) {
        sizes.ShowNoSize();
        return;
    }
    // Just under the tolerance of the list. A size of 0.2526 against a shown 0.25 differs by
    // 0.0026 and is shown anew; 0.251 is left.
    constexpr double kSmallestDifference = 0.00253;
    const double size = FromTwips(format.yHeight);
    sizes.GetWindowText(shown);
    if (shown.IsEmpty() || std::abs(sizes.GetSelectedSize() - size) > kSmallestDifference)
        sizes.SetCurrentSize(size);
}

void QVxDialogText::UpdateDefaultFormat(const KYxString& string)
{
    m_control->SetDefaultCharFormat(MakeDefaultFormat(string));
}

// Of the string's default font, or of the text style that the editor has.
CHARFORMAT2W QVxDialogText::MakeDefaultFormat(const KYxString& string) const
{
    CString face;
    double height = 0;
    DWORD effects = 0;
    if (const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(string.GetDefaultFont(), m_document)) {
        const auto effect = [&](uint32_t flag, DWORD value) { return style->flags & flag ? value : 0u; };
        face = style->face;
        height = style->height;
        effects = (style->IsBold() ? CFE_BOLD : 0u) | effect(JOxTextStyleTemplate::Italic, CFE_ITALIC) |
                  effect(JOxTextStyleTemplate::Underline, CFE_UNDERLINE) |
                  effect(JOxTextStyleTemplate::Strikeout, CFE_STRIKEOUT);
    } else {
        // Without a style for the font number the size is the editor's initial one, even where a
        // text style gives face and effects. If there is no text style either, the face stays
        // empty.
        height = m_state.GetInitialSize();
        if (const TQuRef<ZExTextStyle> usual = ZExTextStyleUtil::GetTextStyle(m_state.GetStyle(), m_document)) {
            face = usual->GetFontFace();
            effects = (usual->IsBold() ? CFE_BOLD : 0u) | (usual->IsItalic() ? CFE_ITALIC : 0u) |
                      (usual->IsUnderline() ? CFE_UNDERLINE : 0u);
        }
    }
    CHARFORMAT2W format =
        QVxRichEditUtil::BuildCharFormat(face, ToTwips(height), effects, m_colors.text, 0, DEFAULT_CHARSET, false);
    format.dwMask &= ~(CFM_PROTECTED | CFM_OFFSET);
    return format;
}

// --- Paragraphs ------------------------------------------------------------------------------------------------------

void QVxDialogText::Align(int horizontal)
{
    const uint16_t alignment = horizontal == KYxTextLook::Center  ? PFA_CENTER
                               : horizontal == KYxTextLook::Right ? PFA_RIGHT
                                                                  : PFA_LEFT;
    PARAFORMAT2 format;
    if (m_control->GetParaFormat(format) & PFM_ALIGNMENT && format.wAlignment == alignment)
        return;
    PARAFORMAT2 change;
    change.dwMask = PFM_ALIGNMENT;
    change.wAlignment = alignment;
    m_control->SetParaFormat(change);
}

void QVxDialogText::SetLineSpacing(int style, double spacing)
{
    enum Rule : BYTE
    {
        // The values are the ones bLineSpacingRule expects: 4 takes dyLineSpacing as an exact
        // distance in twips, 5 as twentieths of a line. The 3 between them, a least distance, is
        // not used.
        Single,
        OneAndHalf,
        Double,
        Twips = 4,
        Lines = 5
    };
    constexpr double kLine = 20, kUnitsPerInch = 2000 * 0.75;
    const auto is = [&](double factor) { return std::abs(spacing - factor) < 1e-5; };
    PARAFORMAT2 format;
    format.dwMask = PFM_LINESPACING | PFM_RIGHTINDENT;
    if (style == KYxTextLook::Distance) {
        format.bLineSpacingRule = Twips;
        // A distance of 2.54 gives 1500 at zoom 1 and 3000 at zoom 2; the 0.5 rounds to the
        // nearest whole number.
        format.dyLineSpacing = int(spacing / 2.54 * GetZoomFactor() * kUnitsPerInch + 0.5);
    } else {
        if (style != KYxTextLook::Factor)
            spacing = 1;
        format.bLineSpacingRule = is(1) ? Single : is(1.5) ? OneAndHalf : is(2) ? Double : Lines;
        // A factor of 1.2 gives 24 twentieths. The small addition keeps a product that falls a
        // hair short of a whole number from being cut to the one below.
        format.dyLineSpacing = int(spacing * kLine + 1e-6);
    }
    m_control->SetParaFormat(format);
}

void QVxDialogText::FormatParagraphs(const KYxTextLook& look)
{
    const IgnoredEditorChanges ignored(&m_editor);
    const CRememberSelection remembered(*m_control);
    // Align and SetLineSpacing work on the selection, so all is selected; remembered brings the
    // earlier selection back at the end.
    m_control->SetSel(0, -1);
    Align(look.horizontal);
    SetLineSpacing(look.lineSpacingStyle, look.lineSpacing);
    m_editor.ConvertObjectsBaseline();
}

// --- In place of the selection ---------------------------------------------------------------------------------------

bool QVxDialogText::InsertCharacter(const QVxCharDesc& character, bool isSymbol, std::optional<bool> isItalic)
{
    if (!QVxRichEditUtil::CanBeInserted(*m_control))
        return false;
    const JOxTextStyleTemplate* symbolFont = QVxFontUtil::GetStyle(character.fontId, m_document);
    const CString symbolFace = symbolFont ? CString(symbolFont->face) : CString(kFaceOfSymbols);
    const IgnoredEditorChanges ignored(&m_editor);
    // One step of undo takes back the character together with the format changes around it.
    const CUndoGroup group(*m_control);
    CHARFORMAT2W typed;
    m_control->GetSelectionCharFormat(typed);
    if (typed.dwEffects & CFE_PROTECTED) { // it takes the place of a field, or stands beside one
        m_control->SetPlainTypingFormat(typed);
        // Read again, since typed still carries the protection, with which the new character would
        // look like part of a field.
        m_control->GetSelectionCharFormat(typed);
    }

    // An effect counts only if the whole selection has it: partly bold text is replaced by a
    // character that is not bold. An isItalic that is set overrides what was found, an empty one
    // keeps it.
    DWORD effects = typed.dwEffects & typed.dwMask & (CFE_BOLD | CFE_ITALIC | CFE_UNDERLINE | CFE_STRIKEOUT);
    if (isItalic)
        effects = (effects & ~CFE_ITALIC) | (*isItalic ? CFE_ITALIC : 0u);
    m_control->InsertFormattedText(character.character(), QVxRichEditUtil::BuildCharFormat(
                                                              isSymbol ? symbolFace : CString(GetFaceName(typed)),
                                                              typed.yHeight / 2 * 2, effects, m_colors.text, 0,
                                                              isSymbol ? BYTE(SYMBOL_CHARSET) : typed.bCharSet, false));
    // Puts the earlier typing format back, or the next letters would appear in the symbol face.
    if (isSymbol)
        m_control->SetSelectionCharFormat(typed);
    return true;
}

// The pointer that comes back belongs to the list of fields and holds until the next Load; a
// refused field is deleted here.
KYxTextField* QVxDialogText::InsertField(std::unique_ptr<KYxTextField> field)
{
    const IgnoredEditorChanges ignored(&m_editor);
    CHARFORMAT2W format;
    m_control->GetSelectionCharFormat(format);
    return InsertFieldAs(*m_control, std::move(field), format);
}

// --- Zoom ------------------------------------------------------------------------------------------------------------

double QVxDialogText::GetZoomFactor() const
{
    return ::GetZoomFactor(m_zoomLevel);
}

bool QVxDialogText::SetZoomLevel(int level)
{
    // Read before m_zoomLevel changes, as ScaleText needs both factors. A level beyond the limits
    // is clamped and may change nothing. Without a window only the state gets the new factor, and
    // the next Load uses it.
    const double before = GetZoomFactor();
    m_zoomLevel = std::clamp(level, kSmallestZoomLevel, kLargestZoomLevel);
    m_state.SetCurZoomfactor(GetZoomFactor());
    if (GetZoomFactor() == before || !m_control->m_hWnd)
        return false;
    const IgnoredEditorChanges ignored(&m_editor);
    return ScaleText(*m_control, m_state, before, GetZoomFactor());
}

// --- What the editor asks --------------------------------------------------------------------------------------------

void QVxDialogText::IgnoreEditorChange(bool ignore)
{
    // Counted so that requests can be nested: on, on, off leaves 1 and still ignores. An off too
    // many stops at 0, so the next on works.
    m_ignoreCount = std::max(0, m_ignoreCount + (ignore ? 1 : -1));
}

void QVxDialogText::UpdateButtonSettings()
{
    m_dialog.UpdateDialogControls(&m_dialog, FALSE);
}

bool QVxDialogText::AddUnitInFontSizeMap(int twips)
{
    m_state.TwipsToUnits(twips, true);
    return true;
}

int QVxDialogText::ConvertMappedHeightToTwips(int height, bool isZoomed)
{
    // The height goes through the units, where the zoom factor applies: at factor 2 they are
    // doubled before they become twips again.
    return m_state.UnitsToTwips(m_state.TwipsToUnits(height, true) * (isZoomed ? GetZoomFactor() : 1), true);
}
