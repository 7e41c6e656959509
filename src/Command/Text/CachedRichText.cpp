/*
 * Turns the edited string into one text that a preset can keep, and such a text back into the
 * string. CacheRichText writes the string as it is at that moment into m_cached, GetText hands it
 * out, and a change of the control drops it. SetText works the other way on the string alone and
 * raises a flag, since the control still shows the old text. The last part tells assistive
 * programs about the control while its window exists.
 */
#include "Command/Text/CachedRichText.h"

#include "Command/Text/TextFormater.h"
#include "QOBSrv/Parser.h"
#include "QvSrv/Text/NoteReq.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Uia.h"
#include "Ze/Annotation/StringUtil.h"
#include "tqu/Stream.h"

// A rich edit sends EN_CHANGE only while ENM_CHANGE is in its event mask; without it m_cached
// would outlive the change that makes it stale.
BEGIN_MESSAGE_MAP(QVxFullCachedRichText, QVxRichEditCtrl)
ON_CONTROL_REFLECT(EN_CHANGE, OnChange)
ON_WM_DESTROY()
END_MESSAGE_MAP()

namespace {

// Read takes this form and no other, so a changed constant makes the presets written before it
// unreadable.
constexpr wchar_t kForm[] = L"Text 1"; // stands before the text; another release may write another form

struct StoredText
{
    std::wstring text; // see QVxTextTranscript
    KYxTextLook look;
};

std::wstring Write(const KYxString& string, const ZOxSceneDoc& document)
{
    KYxFormattedText text;
    text.value = string.GetOriginalValue();
    text.defaultFont = string.GetDefaultFont();
    KYxTextLook look = string.GetLook();
    look.fitStart = look.fitEnd = 0; // they belong to the place
    TQuWriter writer(document.GetTQuDb().MainSegment());
    writer(std::wstring(kForm), QVxTextTranscript::Write(text, document), look);
    return FromUtf8(writer.Text());
}

// Something left over behind the look counts as damage too. On false, stored may already be partly
// filled, so the answer has to be looked at first.
bool Read(const std::wstring& written, const ZOxSceneDoc& document, StoredText& stored)
{
    const std::string narrow = ToUtf8(written);
    TQuReader reader(document.GetTQuDb().MainSegment(), narrow);
    std::wstring form;
    reader(form, stored.text, stored.look);
    return form == kForm && !reader.HasFailed() && reader.IsAtEnd() &&
           QVxTextTranscript::CanRead(stored.text, document);
}

void RemoveDimensionValues(std::wstring& text)
{
    constexpr std::wstring_view kValue = KYxTextField::DimValueTokenStr;
    // The search goes on where the token was cut out, so a second token right behind the first,
    // which has moved to that place, is found too.
    for (size_t place = text.find(kValue); place != std::wstring::npos; place = text.find(kValue, place))
        text.erase(place, kValue.size());
}

} // namespace

// --- The text of a preset --------------------------------------------------------------------------------------------

void QVxFullCachedRichText::CacheRichText()
{
    const TQuRef<KYxString>& string = m_formater.GetString();
    const ZOxSceneDoc* const document = m_formater.GetTextObjectDocument();
    if (string && document)
        m_cached = Write(*string, *document);
}

void QVxFullCachedRichText::ClearRichText()
{
    SetSel(0, -1);
    ReplaceSelEx({}, false);
    // Comes last, because replacing the text can send EN_CHANGE, and OnChange would drop a cache
    // that was set before it.
    m_cached = CString();
}

bool QVxFullCachedRichText::GetText(CString& text) const
{
    text = m_cached.value_or(CString());
    return true;
}

bool QVxFullCachedRichText::CanSetText(const std::wstring& text) const
{
    StoredText stored;
    const ZOxSceneDoc* const document = m_formater.GetTextObjectDocument();
    return text.empty() || (document && Read(text, *document, stored));
}

bool QVxFullCachedRichText::SetText(const CString& text)
{
    const TQuRef<KYxString>& string = m_formater.GetString();
    ZOxSceneDoc* const document = m_formater.GetTextObjectDocument();
    if (!string || !document)
        return false;

    // All reading goes into locals; the string is first touched once the readings have succeeded.
    StoredText stored;
    KYxFormattedText formatted;
    formatted.defaultFont = string->GetDefaultFont();
    if (text.IsEmpty()) { // takes the formats away
        // Codes with the letter F are replaced by nothing; for other letters the callback gives no
        // replacement. Of the look only the box is kept, apart from the fits set below; the rest
        // becomes that of a new KYxTextLook.
        formatted.value = QOBxParser::ReplaceCodes(string->GetOriginalValue(), [](wchar_t letter, int) {
            return letter == L'F' ? std::optional<std::wstring>(L"") : std::nullopt;
        });
        stored.look.hasBox = string->GetLook().hasBox;
    } else if (!Read(text, *document, stored) || !QVxTextTranscript::Read(stored.text, *document, formatted))
        return false;
    // Write stored zeros for these two, which would otherwise wipe out the fit of the string that
    // is filled.
    stored.look.fitStart = string->GetLook().fitStart;
    stored.look.fitEnd = string->GetLook().fitEnd;
    string->SetLook(stored.look);
    string->SetDefaultFont(formatted.defaultFont);
    string->SetFormattedValue(formatted.value);
    m_needsUpdate = true;
    return true;
}

// --- The name that a preset may get ----------------------------------------------------------------------------------

std::wstring QVxFullCachedRichText::GetSuggestedPresetName() const
{
    CString name = GenerateNamingStringFromKYxData();
    if (name.IsEmpty())
        name = GenerateNamingStringFromEditWindow();
    return name.Trim();
}

std::wstring QVxFullCachedRichText::GenerateNamingStringFromKYxData() const
{
    constexpr size_t kLongest = 106;
    constexpr int kSurfaceTexture = 8, kControlFrame = 13; // kinds of symbols
    const TQuRef<KYxString>& string = m_formater.GetString();
    if (!string)
        return {};

    const QVxAnnoTextFormaterData* const annotations = m_formater.GetAnnoPresetData();
    // Pairs the internal parameters with the symbols by their order. With symbols of the kinds 8,
    // 5 and 13, three parameters add the STS mark, nothing and the FCF mark; the second symbol is
    // used up although it adds nothing.
    size_t symbol = 0;
    std::wstring name;
    const auto lines = QVxStringUtil::GetDialogLineFrags(*string, m_formater.GetTextObjectDocument());
    for (const RichStringFrag& fragment : lines.front())
        if (fragment.type == RichStringFrag::Parameter)
            name += string->GetParaList()[size_t(fragment.index)].GenerateErrorToken();
        else if (fragment.type == RichStringFrag::Hyperlink)
            name += L"<" + fragment.text + L">";
        else if (fragment.type != RichStringFrag::InternalParameter)
            name += fragment.text;
        else if (annotations && symbol < annotations->GetCollection().GetSymbols().size()) {
            const int kind = annotations->GetCollection().GetSymbols()[symbol++]->kind;
            name += kind == kSurfaceTexture ? L"<<STS>>" : kind == kControlFrame ? L"<<FCF>>" : L"";
        }
    // A name of 106 characters stays as it is; one of 107 is cut to 106 and gets three dots, which
    // makes 109.
    if (name.size() > kLongest)
        name = name.substr(0, kLongest) + L"...";
    return name;
}

std::wstring QVxFullCachedRichText::GenerateNamingStringFromEditWindow() const
{
    CString text;
    GetSimpleTextFromEditWindow(text);
    std::wstring name = text.substr(0, text.find_first_of(L"\n\v\r"));
    RemoveDimensionValues(name);
    return name;
}

// --- Changes, and who hears of them ----------------------------------------------------------------------------------

void QVxFullCachedRichText::UIA_OnCreate()
{
    UiaControlAccessible<QVxFullCachedRichText>::Register<QVxFullCachedRichTextAccessible>(*this);
}

void QVxFullCachedRichText::OnDestroy()
{
    UiaAccessible::UnregisterWindow(*this);
    QVxRichEditCtrl::OnDestroy();
}

BOOL QVxFullCachedRichText::OnChange()
{
    m_cached.reset();
    // Copied beforehand, since the window may be gone when the base handler returns; the test of
    // the copy then ends the method before the focus is asked for.
    const HWND window = m_hWnd;
    const BOOL answer = QVxRichEditCtrl::OnChange();
    if (!::IsWindow(window) || !ZOxUia::Get()->IsRecording() || GetFocus() != this)
        return answer;
    if (auto* element = UiaControlAccessible<QVxFullCachedRichText>::Find<QVxFullCachedRichTextAccessible>(*this))
        element->PostValueChanged();
    return answer;
}

QVxFullCachedRichTextAccessible::QVxFullCachedRichTextAccessible(const QVxFullCachedRichText& text)
    : UiaControlAccessible(text, {}, Value)
{
    SetStaticText(L"RichEdit Control");
}

std::wstring QVxFullCachedRichTextAccessible::GetValue() const
{
    const QVxFullCachedRichText* const control = GetControl();
    return control ? std::wstring(control->GetTextUC()) : std::wstring();
}

void QVxFullCachedRichTextAccessible::SetValue(const std::wstring& value)
{
    if (QVxFullCachedRichText* control = GetControl())
        control->SetRichText(value);
}

void QVxFullCachedRichTextAccessible::PostValueChanged()
{
    CString text;
    // Sends the rich text, although GetValue reads plain letters. Nothing is posted when the
    // control is gone or cannot give its text.
    if (QVxFullCachedRichText* control = GetControl(); control && control->GetRichText(text))
        UiaAccessible::PostPropertyChangedEvent(*this, UiaEvent::ValueProperty, {}, text);
}

std::wstring QVxFullCachedRichTextAccessible::_GenerateAutomationId() const
{
    const QVxFullCachedRichText* const control = GetControl();
    return L"QVxFullCachedRichTextAccessible_" + std::to_wstring(control ? control->GetDlgCtrlID() : 0);
}
