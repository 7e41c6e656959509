/*
 * Edits the text of a dimension in a rich edit control and keeps the caller's string and the box
 * state in step with it. LoadText brings the string into the editor; after a change StoreText
 * writes it back, and UpdateBox hands it to the box and has the view updated. LoadText must run
 * before StoreText, which compares with what was recorded there. Changes that the page makes in
 * the editor run under IgnoredEditorChanges, so that they don't pass for typing. The text
 * formatting dialog works on a copy, and its accepted result is loaded like a new text.
 */
#include "Command/DimensionFormat/DimFormatTextPage.h"

#include "Command/DimensionFormat/Dialog/Resources.h"
#include "Command/DimensionFormat/DimFormatDlg.h"
#include "Command/Text/EditUIUtil.h"
#include "Command/Text/Resources.h"
#include "Command/Text/TextFormaterUtil.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "QOBSrv/Parser.h"
#include "QvSrv/Style/FontUtil.h"
#include "Util/StandardUIUtil.h"
#include "Windows/DialogWindow.h"
#include "Windows/Input.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"
#include "Ze/TextStyleUtil.h"

IMPLEMENT_DYNAMIC(QVxDimFormatTextPage, ZOxPropertyPage)

BEGIN_MESSAGE_MAP(QVxDimFormatTextPage, ZOxPropertyPage)
ON_EN_CHANGE(IDC_DIM_TEXT, OnTextChange)
ON_NOTIFY(kNotifyChanged, IDC_DIM_TEXT, OnTextNotify)
ON_NOTIFY(kNotifyStackProperties, IDC_DIM_TEXT, OnStackProperties)
ON_NOTIFY(EN_SELCHANGE, IDC_DIM_TEXT, OnSelectionChange)
ON_BN_CLICKED(IDC_DIM_TEXT_LEFT, OnLeft)
ON_BN_CLICKED(IDC_DIM_TEXT_CENTER, OnCenter)
ON_BN_CLICKED(IDC_DIM_TEXT_RIGHT, OnRight)
ON_BN_CLICKED(IDC_DIM_TEXT_TOP, OnTop)
ON_BN_CLICKED(IDC_DIM_TEXT_MIDDLE, OnMiddle)
ON_BN_CLICKED(IDC_DIM_TEXT_BOTTOM, OnBottom)
ON_BN_CLICKED(IDC_DIM_HIDE_VALUE, OnHideValue)
ON_BN_CLICKED(IDC_DIM_FORMATER, OnFormater)
ON_FRAMEWORK_EVENT(ID_PICKED_CHARACTER, OnPickedCharacter)
END_MESSAGE_MAP()

namespace {
using Box = ZExFormattedDimBoxState;

constexpr COLORREF kGray = 0xC0C0C0;
constexpr std::wstring_view kValueCode = L"\\Q", kValueLetters = L"\\\\Q"; // the code, and what is read as "\Q"

// Calls the function with the place of each code or escaped character; it answers by how much the text has grown.
template <class Visit> void ForEachEscape(std::wstring& text, const Visit& visit)
{
    // The answer is added to the position, so it must cover the whole escape as it now stands.
    // Stepping over both characters of an escaped backslash keeps the second from being read as
    // the start of a code. After a lone backslash at the end the position lies beyond the text,
    // where find returns npos.
    for (size_t at = 0; (at = text.find(L'\\', at)) != std::wstring::npos;)
        at += visit(at);
}

// The editor has one field for the value. Where a text shows it again, its code is to be read.
std::wstring WithOneValue(std::wstring text, bool isValueHidden)
{
    // One value code may stay as the field, or none if the value is hidden. "\Q x \Q" becomes "\Q
    // x \\Q" when it is shown and "\\Q x \\Q" when it is hidden.
    bool isField = !isValueHidden;
    ForEachEscape(text, [&](size_t at) -> size_t {
        // The exchange runs only where a value code was found, so other escapes don't use up the
        // field.
        if (text.compare(at, kValueCode.size(), kValueCode) != 0 || std::exchange(isField, false))
            return 2;
        text.insert(at, 1, L'\\');
        return kValueLetters.size();
    });
    return text;
}

std::wstring WithAllValues(std::wstring text)
{
    // Turns "\Q x \\Q" back into "\Q x \Q". After the erase the code is two characters long, so 2
    // is the right step in both cases.
    ForEachEscape(text, [&](size_t at) -> size_t {
        if (text.compare(at, kValueLetters.size(), kValueLetters) == 0)
            text.erase(at, 1);
        return 2;
    });
    return text;
}

void SetValueText(KYxString& string, const std::wstring& value)
{
    KYxFormattedText text = string.GetFormattedText();
    text.value = value;
    string.SetFormattedText(text);
}
} // namespace

// m_initialText and m_wasTextChanged are taken before the editor can rewrite the string. UpdateBox
// judges by them whether the text counts as changed.
QVxDimFormatTextPage::QVxDimFormatTextPage(QVxDimFormatDlg& dialog, const TQuRef<KYxString>& text)
    : ZOxPropertyPage(IDD_DIM_TEXT), m_dialog(dialog), m_box(dialog.GetDimBoxState()), m_style(dialog.GetDimStyle()),
      m_text(text), m_initialText(text->GetFormattedText()), m_wasTextChanged(m_box->HasFlag(Box::TextChanged)),
      m_edited(*this, dialog.GetDocument())
{
    m_edited.GetControl().SetAllowedBehaviors(QVxTextFormater::DefaultBehaviors);
    m_edited.GetControl().BlockBehavior(uint64_t(QVxTextFormater::Rotation) | kAllowTabs);
    QVxStandardUIUtil::GetAllZygdtCharacters(MakeCounted<ZExTextStyleWrapper>(m_style->GetState(), -1),
                                             m_characterTable, true);
    m_characters = std::make_unique<QVxCharacterPopup>(&m_characterTable);
    m_characters->SetCommandTarget(this);
}

void QVxDimFormatTextPage::DoDataExchange(CDataExchange* exchange)
{
    ZOxPropertyPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_DIM_TEXT, m_edited.GetControl());
    // The arrays are indexed by the justification values. ShowLook relies on this when it compares
    // the index with the look.
    DDX_Control(exchange, IDC_DIM_TEXT_LEFT, m_horizontal[KYxTextLook::Left]);
    DDX_Control(exchange, IDC_DIM_TEXT_CENTER, m_horizontal[KYxTextLook::Center]);
    DDX_Control(exchange, IDC_DIM_TEXT_RIGHT, m_horizontal[KYxTextLook::Right]);
    DDX_Control(exchange, IDC_DIM_TEXT_TOP, m_vertical[KYxTextLook::Top]);
    DDX_Control(exchange, IDC_DIM_TEXT_MIDDLE, m_vertical[KYxTextLook::Middle]);
    DDX_Control(exchange, IDC_DIM_TEXT_BOTTOM, m_vertical[KYxTextLook::Bottom]);
    DDX_Control(exchange, IDC_DIM_FORMATER, m_formater);
    DDX_Control(exchange, IDC_DIM_HIDE_VALUE, m_hideValue);
    DDX_Control(exchange, IDC_DIM_CHARACTERS, *m_characters);
}

BOOL QVxDimFormatTextPage::OnInitDialog()
{
    // Holds for the whole method: loading is no edit by the user, and OnTextChange would otherwise
    // store the text and update the view.
    const IgnoredEditorChanges ignored(m_edited.GetEditor());
    ZOxPropertyPage::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    CToolTipCtrl& tips = m_dialog.GetToolTip();
    const auto set = [&](QojButton& button, UINT bitmap, uint32_t tip) {
        button.SetBitmap(bitmap, kGray);
        tips.AddTool(&button, JAxUtil::LoadJAxMessage(tip));
    };
    set(m_horizontal[KYxTextLook::Left], IDB_TEXT_LEFT, MSG_TIP_TEXT_LEFT);
    set(m_horizontal[KYxTextLook::Center], IDB_TEXT_CENTER, MSG_TIP_TEXT_CENTER);
    set(m_horizontal[KYxTextLook::Right], IDB_TEXT_RIGHT, MSG_TIP_TEXT_RIGHT);
    set(m_vertical[KYxTextLook::Top], IDB_TEXT_TOP, MSG_TIP_TEXT_TOP);
    set(m_vertical[KYxTextLook::Middle], IDB_TEXT_MIDDLE, MSG_TIP_TEXT_MIDDLE);
    set(m_vertical[KYxTextLook::Bottom], IDB_TEXT_BOTTOM, MSG_TIP_TEXT_BOTTOM);
    m_formater.SetIcon(IDI_DIM_FORMATER);
    tips.AddTool(&m_formater, JAxUtil::LoadJAxMessage(MSG_TIP_DIM_FORMATER));
    tips.AddTool(&*m_characters, JAxUtil::LoadJAxMessage(MSG_TIP_TEXT_CHARACTERS));

    const KYxTextLook& look = m_text->GetLook();
    m_edited.Init(m_style->GetTextStyle());
    m_edited.SetColors({.background = QVxTextFormaterUtil::GetBackgroundColorRef(),
                        .text = QVxTextFormaterUtil::EvaluateColorRef(look.color, {}, look.isColorByLayer)});
    LoadText();
    ShowLook();
    return FALSE;
}

void QVxDimFormatTextPage::SetInitialFocus()
{
    QVxRichEditCtrl& edit = m_edited.GetControl();
    const int end = int(edit.GetTextLengthEx());
    edit.SetFocus();
    // An empty selection behind the last character, so that typing adds to the text instead of
    // replacing it.
    edit.SetSel(end, end);
}

double QVxDimFormatTextPage::GetWidthFactor() const
{
    // The default font of the string decides; if no style is found for it, the text style of the
    // dimension does.
    const JOxTextStyleTemplate* font = QVxFontUtil::GetStyle(m_text->GetDefaultFont(), m_dialog.GetDocument());
    return font ? font->aspectRatio : m_style->GetTextStyle()->GetAspectRatio();
}

// --- Editor, string and box state ------------------------------------------------------------------------------------

void QVxDimFormatTextPage::LoadText()
{
    // The string is just a carrier here and gets its content back at the end. It goes into the
    // editor with at most one value field and is written straight out again, which shows how the
    // editor puts an untouched text. The hide flag must be up to date before this, as it decides
    // whether a field is left.
    m_loaded = m_text->GetFormattedText();
    SetValueText(*m_text, WithOneValue(m_loaded.value, GetHideValue()));
    m_edited.Load(*m_text);
    m_edited.Store(*m_text, {.widthFactor = GetWidthFactor()});
    m_loadedAsWritten = m_text->GetFormattedText();
    m_text->SetFormattedText(m_loaded);
}

void QVxDimFormatTextPage::StoreText()
{
    m_edited.Store(*m_text, {.widthFactor = GetWidthFactor()});
    // The same result as right after loading means that the user has changed nothing or has taken
    // it back, and the loaded text returns exactly. Otherwise the value codes that WithOneValue
    // escaped are restored.
    if (m_text->GetFormattedText() == m_loadedAsWritten)
        m_text->SetFormattedText(m_loaded); // the editor names fonts that nobody has chosen
    else
        SetValueText(*m_text, WithAllValues(m_text->GetOriginalValue()));
    UpdateBox();
}

void QVxDimFormatTextPage::UpdateBox()
{
    m_box->TakeString(*m_text);
    // Compares with the text at opening, not with the last one loaded. If the user types a letter
    // and deletes it, the flag is cleared again, unless it was set before the page was made.
    m_box->SetFlag(Box::TextChanged, m_wasTextChanged || m_text->GetFormattedText() != m_initialText);
    m_dialog.UpdateGraphics();
}

void QVxDimFormatTextPage::ApplyText()
{
    // Without a window there is no editor content to read, and the string already holds the text.
    if (m_hWnd)
        StoreText();
}

void QVxDimFormatTextPage::ShowLook()
{
    const KYxTextLook& look = m_text->GetLook();
    // A justification outside 0 to 2 leaves its row without a checked button.
    for (int i = 0; i < 3; ++i) {
        m_horizontal[size_t(i)].SetCheck(i == look.horizontal);
        m_vertical[size_t(i)].SetCheck(i == look.vertical);
    }
    m_hideValue.SetCheck(GetHideValue());
}

// --- What the user does ----------------------------------------------------------------------------------------------

void QVxDimFormatTextPage::OnTextChange()
{
    if (!m_edited.IsIgnoringChange())
        StoreText();
}

void QVxDimFormatTextPage::OnTextNotify(NMHDR*, LRESULT* result)
{
    *result = 0;
    OnTextChange();
}

void QVxDimFormatTextPage::OnStackProperties(NMHDR* header, LRESULT* result)
{
    m_edited.GetEditor()->OnStackProperties(header, result);
    StoreText();
}

// Behind a symbol the user goes on in the font of the text.
void QVxDimFormatTextPage::OnSelectionChange(NMHDR*, LRESULT* result)
{
    *result = 0;
    QVxRichEditCtrl& edit = m_edited.GetControl();
    CHARRANGE selection;
    edit.GetSel(selection);
    // A selected range is left alone, since setting a format would change the text itself.
    if (m_edited.IsIgnoringChange() || edit.GetBusyState() || selection.cpMin != selection.cpMax)
        return;
    CHARFORMAT2W format;
    edit.GetSelectionCharFormat(format);
    if (GetFaceName(format) != ZExTextStyleUtil::kSymbolFace)
        return;
    const IgnoredEditorChanges ignored(m_edited.GetEditor());
    edit.SetSelectionCharFormat(QVxRichEditUtil::GetCharFormatFromTextStyle(edit, *m_style->GetTextStyle()));
}

void QVxDimFormatTextPage::Justify(int KYxTextLook::* direction, int justification)
{
    KYxTextLook look = m_text->GetLook();
    look.*direction = justification;
    m_text->SetLook(look);
    // The member pointer tells which row was clicked, and so which of the two flags belongs to the
    // change.
    m_box->SetFlag(direction == &KYxTextLook::horizontal ? Box::HorizontalJustificationChanged
                                                         : Box::VerticalJustificationChanged);
    m_edited.FormatParagraphs(look);
    ShowLook();
    StoreText();
    // An undo would take back the paragraph format in the editor alone, while the look and the
    // flag kept the new justification.
    m_edited.GetControl().EmptyUndoBuffer();
}

void QVxDimFormatTextPage::OnHideValue()
{
    QVxRichEditCtrl& edit = m_edited.GetControl();
    CMTextEditorState& state = m_edited.GetState();
    {
        const IgnoredEditorChanges ignored(m_edited.GetEditor());
        // This is still the state before the click: if the value is hidden, its field is to be put
        // back.
        if (GetHideValue()) {
            CHARRANGE caret; // what is selected stays, and so does a field around the caret
            edit.GetSelWithFields(caret);
            edit.SetSel(caret.cpMax, caret.cpMax);
            auto info = std::make_unique<KYxFieldInfo>();
            info->indexValue = -1;
            info->fieldText = KYxTextField::DimValueTokenStr;
            KYxTextField* const field =
                m_edited.InsertField(std::make_unique<KYxTextField>(std::move(info), KYxTextField::DimensionValue));
            // The flag still says hidden, so ShowLook resets the button to match, and nothing is
            // stored.
            if (!field) {
                ShowLook();
                return;
            }
            // Remembered because hiding the value later starts from this field to find its text.
            state.SetInternalValueField(field);
            m_box->SetFlag(Box::HideValue, false);
        } else {
            KYxTextField* const field = state.GetInternalValueField();
            FINDTEXTEXW find{{0, int32_t(edit.GetTextLengthEx())}, KYxTextField::DimValueTokenStr, {}};
            if (edit.FindFieldByTextString(field, find)) {
                // The protection goes first, since a rich edit control can refuse changes to
                // protected text.
                edit.ProtectFieldText(find.chrgText.cpMin, find.chrgText.cpMax, false);
                edit.SetSel(find.chrgText);
                edit.ReplaceSel(L"");
                field->GetFieldInfo()->isRemoved = true;
            }
            state.SetInternalValueField(nullptr);
            m_box->SetFlag(Box::HideValue);
        }
        // An undo would bring the field back or remove it, while the flag and the remembered field
        // stayed as they are.
        edit.EmptyUndoBuffer();
    }
    StoreText();
    ShowLook();
    edit.SetFocus();
}

BOOL QVxDimFormatTextPage::OnPickedCharacter(QVxCharDesc* character)
{
    if (!character)
        return TRUE;
    const TQuRef<ZExTextStyle> style = m_style->GetTextStyle();
    const bool isSymbol = !m_characters->GetMenu().GetTable().IsCurrentCommon();
    // A symbol is italic if the style is italic and also slants its symbols, so an italic style
    // without that option gives an upright one. For a common character no choice is passed.
    const std::optional<bool> isItalic =
        isSymbol ? std::optional(style->IsItalic() && style->IsItalicizeSymbols()) : std::nullopt;
    if (!m_edited.InsertCharacter(*character, isSymbol, isItalic))
        return TRUE;
    StoreText();
    m_edited.GetControl().SetFocus();
    return TRUE;
}

BOOL QVxDimFormatTextPage::PreTranslateMessage(MSG* message)
{
    const bool isKey = message->message == WM_KEYDOWN;
    // Escape cancels unless IsForControl claims it, and Ctrl+Enter confirms. Enter alone goes to
    // the base class like other keys. A negative GetKeyState means that the key is down.
    const int command = isKey && message->wParam == VK_ESCAPE && !IsForControl(*message)       ? IDCANCEL
                        : isKey && message->wParam == VK_RETURN && GetKeyState(VK_CONTROL) < 0 ? IDOK
                                                                                               : 0;
    if (!command)
        return ZOxPropertyPage::PreTranslateMessage(message);
    // With a zero high word in its first parameter, the message equals a click on the button. TRUE
    // then keeps the key from being dispatched as well.
    m_dialog.SendMessage(WM_COMMAND, WPARAM(command), LPARAM(m_dialog.GetDlgItem(command)->GetSafeHwnd()));
    return TRUE;
}

// --- The text formatting dialog --------------------------------------------------------------------------------------

// It changes more of its text than its Cancel gives back, so it gets a copy.
void QVxDimFormatTextPage::OnFormater()
{
    ZOxSceneDoc& document = *m_dialog.GetDocument();
    const TQuOwned<KYxString> draft(TQuNew<KYxString>(document.GetTQuDb().TransientSegment()));
    draft->SetFormattedText(m_text->GetFormattedText());
    draft->SetLook(m_text->GetLook());
    const bool isAccepted = LaunchTextFormater(draft);
    m_edited.GetControl().ResetSpellCheckDictionaries(); // the user may have added words there
    m_edited.GetControl().OnContentChange(CPelmRichEdit::kDictionaryChanged);
    if (!isAccepted) {
        m_edited.GetControl().SetFocus();
        return;
    }
    // A copy is needed, since the look of the string is overwritten before the two are compared.
    const KYxTextLook before = m_text->GetLook();
    m_text->SetFormattedText(draft->GetFormattedText());
    m_text->SetLook(draft->GetLook());
    const KYxTextLook& look = m_text->GetLook();
    if (look.horizontal != before.horizontal)
        m_box->SetFlag(Box::HorizontalJustificationChanged);
    if (look.vertical != before.vertical)
        m_box->SetFlag(Box::VerticalJustificationChanged);
    // The user can add or delete the value in that dialog, so the flag is derived from the text:
    // without a value token the value counts as hidden. This has to come before LoadText, which
    // asks for the flag.
    const std::vector<QOBxToken> tokens = QOBxParser::Parse(m_text->GetOriginalValue());
    m_box->SetFlag(Box::HideValue,
                   std::ranges::find(tokens, QOBxToken::DimensionValue, &QOBxToken::kind) == tokens.end());
    UpdateBox();
    // The accepted text becomes what StoreText compares with, while m_initialText remains that of
    // the opening.
    LoadText();
    ShowLook();
    SetInitialFocus();
}

bool QVxDimFormatTextPage::LaunchTextFormater(const TQuRef<KYxString>& draft)
{
    const auto style = MakeCounted<ZExTextStyleWrapper>(TQuRef<TQuIDed>(m_style->GetTextStyle()), -1);
    std::vector<QVxTextFormater::ModelSource> sources;
    for (const auto& [model, path] : m_dialog.GetModelSources())
        sources.emplace_back(model, path);
    // Id and name count as a pair: if either is empty, the preset of the box state is used.
    const bool isNamed = !m_dialog.GetPresetId().empty() && !m_dialog.GetPresetName().empty();
    const KYxPresetAttribute preset =
        isNamed ? KYxPresetAttribute{m_dialog.GetPresetId(), m_dialog.GetPresetName()} : m_box->GetPreset();
    // The justification values of the style index these arrays, and the clamp below keeps them in
    // range. A vertical 3 gives the baseline button, and so would a 5.
    constexpr int kHorizontal[] = {IDC_TEXT_LEFT, IDC_TEXT_CENTER, IDC_TEXT_RIGHT};
    constexpr int kVertical[] = {IDC_TEXT_TOP, IDC_TEXT_MIDDLE, IDC_TEXT_BOTTOM, IDC_TEXT_BASELINE};
    const ZExTextStyleData& usual = m_style->GetTextStyle()->GetData();
    PresetsSupportContext presets{.presetsId = L"GeneralDimensionId",
                                  .controls = {IDC_TEXT_AREA, IDC_TEXT_LEFT, IDC_TEXT_CENTER, IDC_TEXT_RIGHT,
                                               IDC_TEXT_TOP, IDC_TEXT_MIDDLE, IDC_TEXT_BOTTOM, IDC_TEXT_LINE_SPACING,
                                               IDC_TEXT_LINE_SPACING_VALUE, IDC_TEXT_WIDTH_FACTOR, IDC_TEXT_COLOR,
                                               IDC_TEXT_BOX, IDC_TEXT_FILL},
                                  .builtInValues = {{kHorizontal[std::clamp(usual.horizontal, 0, 2)], L"True"},
                                                    {kVertical[std::clamp(usual.vertical, 0, 3)], L"True"}},
                                  .currentId = preset.id,
                                  .currentName = preset.name,
                                  .hasNoDimensionValueField = GetHideValue()};
    // The presets go in with the current id and name and come back with those to keep. After
    // Cancel they are dropped, and the dialog keeps its old ones.
    if (QVx3daEditUIUtil::LaunchTextFormaterDlg(style, draft, m_style->GetUnitDisplaySettings(), m_dialog.GetDocument(),
                                                true, true, this, nullptr, sources, &presets) != IDOK)
        return false;
    m_dialog.SetPresetId(presets.currentId);
    m_dialog.SetPresetName(presets.currentName);
    return true;
}
