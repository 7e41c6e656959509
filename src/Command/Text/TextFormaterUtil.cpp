#include "Command/Text/TextFormaterUtil.h"

#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/Picker/FontFaceCombo.h"
#include "QOBSrv/Parser.h"
#include "QvSrv/Dimension/StringUtil.h"
#include "QvSrv/Style/FontUtil.h"
#include "QvSrv/Text/TextProperties.h"
#include "Windows/Format.h"
#include "ZOSrv/ColorScheme.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Util.h"
#include "Ze/StringUtil.h"
#include "ky/String.h"

namespace {

// Writes the pieces of a string behind each other into a control.
class TextLoader
{
public:
    TextLoader(CPelmRichEdit& control, const KYxString& string, const ZOxSceneDoc& document, double zoomFactor,
               const QVxTextFormaterUtil::FieldVisitor& visit)
        : m_control(control), m_state(*control.GetTextEditorState()), m_string(string), m_document(document),
          m_zoomFactor(zoomFactor), m_visit(visit)
    {
        control.GetDefaultCharFormat(m_usual);
    }

    void Load()
    {
        for (const QOBxToken& token : QOBxParser::Parse(m_string.GetOriginalValue()))
            if (token.kind == QOBxToken::StackAlignment)
                m_state.SetVerticalAlignment(token.number);
        const auto lines = QVxStringUtil::GetDialogLineFrags(m_string, &m_document);
        for (size_t i = 0; i < lines.size(); ++i) {
            m_control.SetNumberingFromDataType(PFN_NONE, true); // the line before may have one
            m_numberBefore = std::exchange(m_number, {});
            for (const RichStringFrag& fragment : lines[i])
                Load(fragment);
            if (i + 1 < lines.size())
                InsertText(L"\r", MakeFormat(lines[i].back()));
        }
        const int32_t end = int32_t(m_control.GetTextLengthEx());
        m_control.SetCharFormat({end, end}, MakeFormat(lines.back().back())); // what is typed there
        CMTextEditorDialog::ReplaceStackStringsWithObjects(m_control);
    }

private:
    void Load(const RichStringFrag& fragment)
    {
        bool isWholeText = false; // the value of a property, which the user writes here
        if (fragment.type == RichStringFrag::Numbering)
            LoadNumbering(fragment.numbering);
        else if (fragment.type == RichStringFrag::Stack)
            InsertStack(fragment);
        else if (auto field = QVxRichEditUtil::BuildFieldInfo(m_string, fragment, &isWholeText); field && !isWholeText)
            Insert(std::move(field), MakeFormat(fragment));
        else
            InsertText(fragment.text, MakeFormat(fragment));
    }

    CHARFORMAT2W MakeFormat(const RichStringFrag& fragment, bool isStackMarker = false) const
    {
        const DWORD effects = (fragment.isBold ? CFE_BOLD : 0u) | (fragment.isItalic ? CFE_ITALIC : 0u) |
                              (fragment.isUnderlined ? CFE_UNDERLINE : 0u) |
                              (fragment.isStruckOut ? CFE_STRIKEOUT : 0u);
        const bool hasFont = !fragment.face.empty();
        return QVxRichEditUtil::BuildCharFormat(hasFont ? CString(fragment.face) : CString(GetFaceName(m_usual)),
                                                hasFont ? m_state.UnitsToTwips(fragment.height * m_zoomFactor, true)
                                                        : m_usual.yHeight,
                                                effects, m_state.GetInitialColor(), 0, DEFAULT_CHARSET, isStackMarker);
    }

    // As text between two marks, of which an object is made later.
    void InsertStack(const RichStringFrag& fragment)
    {
        constexpr int kMarkLength = 2;
        const CString text = QOBxParser::BuildStackedCharToken(fragment.stack, false, QOBxParser::StackMarked);
        InsertText(text.Left(kMarkLength), MakeFormat(fragment, true));
        InsertText(text.Mid(kMarkLength, text.GetLength() - 2 * kMarkLength), MakeFormat(fragment));
        InsertText(text.Right(kMarkLength), MakeFormat(fragment, true));
    }

    // A list may begin with any number; what follows in it counts on.
    void LoadNumbering(const TextEditorNumbering& numbering)
    {
        m_number = numbering;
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
        m_control.SetSel(start, start);
        m_control.SetSelectionCharFormat(format);
        m_control.ReplaceSel(text.c_str());
    }

    void Insert(std::unique_ptr<KYxTextField> field, const CHARFORMAT2W& format)
    {
        const int32_t start = int32_t(m_control.GetTextLengthEx());
        const auto has = [&](DWORD effect) { return (format.dwEffects & effect) != 0; };
        if (!m_control.InsertField(field.get(), GetFaceName(format), format.yHeight, has(CFE_BOLD), has(CFE_ITALIC),
                                   has(CFE_UNDERLINE), has(CFE_STRIKEOUT), true))
            return;
        const KYxTextField* inserted = field.release(); // the list of the state has taken it
        if (m_visit)
            m_visit(*inserted, {start, int32_t(m_control.GetTextLengthEx())});
    }

    CPelmRichEdit& m_control;
    CMTextEditorState& m_state;
    const KYxString& m_string;
    const ZOxSceneDoc& m_document;
    const double m_zoomFactor;
    const QVxTextFormaterUtil::FieldVisitor& m_visit;
    CHARFORMAT2W m_usual;
    TextEditorNumbering m_number, m_numberBefore; // of the line that is loaded, and of the one before it
    int m_listStart = 1;
};

} // namespace

COLORREF QVxTextFormaterUtil::EvaluateColorRef(const JOxColor& color, const TQuRef<KUxLayerStyle>& layer,
                                               bool isByLayer)
{
    JOxColor shown = color;
    if (isByLayer || color == JOxColor::notAColor)
        shown = layer ? layer->GetData().color
                      : KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetDimensionColor();
    return shown == JOxColor::specialColor2 ? ZOxUtil::GetCurrentAutomaticColor() : ZExToRGB(shown);
}

void QVxTextFormaterUtil::LoadText(CPelmRichEdit& control, const KYxString& string, const ZOxSceneDoc& document,
                                   double zoomFactor, const FieldVisitor& visit)
{
    const RichEditBusy busy(control);
    const IgnoredEditorChanges ignored(control.GetParentDialog());
    control.CleanupEditor();
    control.GetParentDialog()->GetFieldCodesMap().clear();
    if (QVxFieldList* fields = control.GetTextEditorState()->GetMTextFieldArray())
        fields->clear();
    TextLoader(control, string, document, zoomFactor, visit).Load();
    control.SetSel(0, 0);
    control.EmptyUndoBuffer();
}

void QVxTextFormaterUtil::StoreText(CPelmRichEdit& control, KYxString& string, ZOxSceneDoc& document,
                                    const QVxRichEditUtil::TextScale& scale, bool keepsVerticalTabs)
{
    const std::vector<QVxTextParameter> shownBefore = string.GetTextParaList();
    QVxRichEditUtil::UpdateKYxStringFromRichEditControl(control, document, string, false, scale);

    KYxFormattedText text = string.GetFormattedText();
    // A property that isn't there any more keeps the value that the text had.
    for (QVxTextParameter& parameter : text.textParameters)
        for (const QVxTextParameter& before : shownBefore)
            if (parameter.value.empty() && before.kind == parameter.kind && before.index == parameter.index &&
                before.name == parameter.name && before.text == parameter.text)
                parameter.value = before.value;

    if (string.GetLook().isSingleLine)
        std::erase_if(text.value, [](wchar_t character) { return character == L'\r' || character == L'\v'; });
    if (!keepsVerticalTabs)
        std::ranges::replace(text.value, L'\v', L'\n');
    std::ranges::replace(text.value, L'\r', L'\n');
    if (control.GetIRichEditOle()->GetObjectCount() > 0 && !QOBxAutostackingOverrides::Get().Active())
        text.value = FormatText(L"\\A%d;", {int(control.GetTextEditorState()->GetVerticalAlignment())}) + text.value;
    string.SetFormattedText(text);
    QVxTextProperties::Update(string, document.GetTQuDb());
}

CHARFORMAT2W QVxTextFormaterUtil::GetFaceFormat(const QVxFontFaceCombo& faces)
{
    const LOGFONTW& font = faces.GetItemLogFont(-1);
    const std::wstring face = GetFaceName(font);
    CHARFORMAT2W format = QVxRichEditUtil::BuildCharFormat(face, 0, 0, 0, 0, font.lfCharSet, false);
    format.dwMask = faces.GetCurSel() < 0 || face.empty() ? 0u : CFM_FACE | CFM_CHARSET;
    return format;
}

CHARFORMAT2W QVxTextFormaterUtil::GetDefaultFormat(CPelmRichEdit& control, const KYxString& string,
                                                   const ZOxSceneDoc& document, COLORREF color, double zoomFactor)
{
    const CMTextEditorState& state = *control.GetTextEditorState();
    CString face;
    double height = 0;
    DWORD effects = 0;
    if (const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(string.GetDefaultFont(), &document)) {
        const auto effect = [&](uint32_t flag, DWORD value) { return style->flags & flag ? value : 0u; };
        face = style->face;
        height = style->height;
        effects = (style->IsBold() ? CFE_BOLD : 0u) | effect(JOxTextStyleTemplate::Italic, CFE_ITALIC) |
                  effect(JOxTextStyleTemplate::Underline, CFE_UNDERLINE) |
                  effect(JOxTextStyleTemplate::Strikeout, CFE_STRIKEOUT);
    } else {
        const CStyleInfoEntry entry = QVxRichEditUtil::GetTextStyleInfo(&document, state.GetStyle());
        face = entry.typeface;
        height = state.GetInitialSize();
        effects = (entry.isBold ? CFE_BOLD : 0u) | (entry.isItalic ? CFE_ITALIC : 0u);
    }
    CHARFORMAT2W format = QVxRichEditUtil::BuildCharFormat(face, state.UnitsToTwips(height * zoomFactor, true), effects,
                                                           color, 0, DEFAULT_CHARSET, false);
    format.dwMask &= ~(CFM_PROTECTED | CFM_OFFSET);
    return format;
}

void QVxTextFormaterUtil::ApplyWidthFactor(KYxString& string, double factor, ZOxSceneDoc& document)
{
    std::map<int, int> newIds;
    for (const int font : ZExStringUtil::ExtractFonts(string))
        if (const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(font, &document)) {
            JOxTextStyleTemplate changed = *style;
            changed.aspectRatio = factor;
            newIds[font] = QVxFontUtil::AddStyle(changed, document);
        }
    ZExStringUtil::ReplaceFonts(string, newIds);
}
