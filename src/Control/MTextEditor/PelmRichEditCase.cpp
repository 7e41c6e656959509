// Upper and lower case in the text control. Formats stay, and so do fields.
#include "Control/MTextEditor/PelmRichEdit.h"
#include "MFC/App.h"

#include <cwctype>

// What French leaves out above capitals; Canadian French doesn't.
static wchar_t WithoutAccent(wchar_t letter)
{
    // The two strings run in parallel, so they must stay equally long: é stands at 5 in the first
    // and gives the e at 5 in the second. Capitals aren't listed, so a letter has to pass here
    // before it is raised. What isn't listed, such as ç or ë, comes back as it is.
    static constexpr std::wstring_view kWith = L"àáâãèéêùúû", kWithout = L"aaaaeeeuuu";
    const size_t at = kWith.find(letter);
    return at == kWith.npos ? letter : kWithout[at];
}

static bool DropsAccents(uint32_t language)
{
    constexpr uint32_t kFrench = 0x0C, kCanadianFrench = 0x0C0C, kPrimaryLanguage = 0x3FF;
    // The low ten bits of a language number are its primary language. 0x040C and 0x080C both give
    // 0x0C and drop accents; 0x0C0C gives 0x0C as well, hence the second test.
    return (language & kPrimaryLanguage) == kFrench && language != kCanadianFrench;
}

// Words are letters, digits and apostrophes, and start with a letter.
std::vector<int> CPelmRichEdit::ScanLegalWordPosition(const CString& text)
{
    std::vector<int> starts;
    bool isInWord = false;
    for (int at = 0; at < text.GetLength(); ++at) {
        // Within a word further letters add nothing, and an apostrophe doesn't end it: "don't
        // stop" yields 0 and 6.
        if (!isInWord && std::iswalpha(text[at])) {
            starts.push_back(at);
            isInWord = true;
        } else if (!std::iswalnum(text[at]) && text[at] != L'\'')
            isInWord = false;
    }
    return starts;
}

namespace {

enum class LetterChange
{
    None,
    ToUpper,
    ToLower
};

} // namespace

static std::vector<LetterChange> FindChanges(const CString& text, CPelmRichEdit::TextCaseFlag textCase)
{
    using Case = CPelmRichEdit::TextCaseFlag;
    // Entries and characters share their index. A title starts out as all lower case and then gets
    // its word starts raised, so "hELLO wORLD" becomes "Hello World".
    std::vector<LetterChange> changes(text.size(),
                                      textCase == Case::Upper ? LetterChange::ToUpper : LetterChange::ToLower);
    if (textCase == Case::Title)
        for (const int start : CPelmRichEdit::ScanLegalWordPosition(text))
            changes[start] = LetterChange::ToUpper;

    // Codes of characters mean something else in lower case.
    constexpr std::wstring_view kCode = L"\\U+";
    constexpr int kCodeLength = 7;
    // This has to follow the title pass, which takes the U of a code for the start of a word. A
    // code is the three signs and four digits; one cut off by the end of the text is filled only
    // as far as the text goes.
    for (size_t at = 0; (at = text.find(kCode, at)) != text.npos; at += kCode.size())
        std::fill_n(changes.begin() + int(at), std::min<size_t>(kCodeLength, text.size() - at), LetterChange::None);
    return changes;
}

static wchar_t ChangeLetter(wchar_t letter, LetterChange change, const CHARFORMAT2W& format)
{
    constexpr uint8_t kAnsi = 0;
    // Under the ANSI character set letters from 0x100 up stay, such as a Greek alpha at 0x3B1,
    // though it has a capital.
    if (change == LetterChange::None || (format.bCharSet == kAnsi && letter >= 0x100))
        return letter;
    if (change == LetterChange::ToLower)
        return wchar_t(std::towlower(letter));
    // The accent goes first because the table knows small letters only: é becomes e and then E in
    // French, but É in Canadian French.
    return wchar_t(std::towupper(DropsAccents(format.lcid) ? WithoutAccent(letter) : letter));
}

// Of text without objects and fields.
bool CPelmRichEdit::ChangeCaseRange(CHARRANGE range, TextCaseFlag textCase)
{
    // Read once, before anything is replaced. Pieces keep their length, so position minus cpMin
    // remains the right index throughout.
    const CString text = Mid(range.cpMin, range.cpMax - range.cpMin);
    const std::vector<LetterChange> changes = FindChanges(text, textCase);
    bool hasChanged = false;
    ForEachRun(range, ~0u, [&](CHARRANGE run, const CHARFORMAT2W& format) {
        for (int at = run.cpMin; at < run.cpMax; ++at) {
            const int start = at;
            std::wstring changed;
            // Neighbours that change are collected and replaced in one go, and the letter that
            // stops the loop is skipped by the outer step. Raising "aBc" replaces 0 to 1 and 2 to
            // 3 and never touches the B.
            for (; at < run.cpMax; ++at) {
                const size_t index = at - range.cpMin;
                const wchar_t letter = ChangeLetter(text[index], changes[index], format);
                if (letter == text[index])
                    break;
                changed += letter;
            }
            if (changed.empty())
                continue;
            SetSel(start, at);
            CRichEditCtrl::ReplaceSel(changed.c_str(), TRUE);
            hasChanged = true;
        }
    });
    return hasChanged;
}

bool CPelmRichEdit::ChangeCaseSpecialCharObject(long position, TextCaseFlag textCase)
{
    const auto object = GetSpecialCharObjectAt(position);
    if (!object)
        return false;
    const CString text = object->GetText();
    const std::vector<LetterChange> changes = FindChanges(text, textCase);
    const CHARFORMAT2W format = GetCharFormatAt(position);
    CString changed;
    for (size_t i = 0; i < text.size(); ++i)
        changed += ChangeLetter(text[i], changes[i], format);
    if (changed == text)
        return false;
    // Another object, so that undo brings the old one back.
    SetSel(position, position + 1);
    return InsertSpecialCharObject(kStackObjectClass, changed, object->GetFont().SizePercent()) != nullptr;
}

void CPelmRichEdit::ChangeCase(TextCaseFlag textCase, UINT notification)
{
    // The owner is asked only if the behavior is allowed; an answer other than 0 means that
    // nothing is left to do here.
    if (!IsBehaviorAllowed(kAllowCaseChange) || SendNotification(notification) != 0)
        return;
    const CWaitCursor wait;
    CHARRANGE selection;
    GetSel(selection);
    bool hasChanged = false;
    {
        const CUndoGroup group(*this);
        const CString text = GetSelText();
        const bool hasFields = HasFields();
        const auto isPlain = [&](int at) {
            return text[at - selection.cpMin] != TextObject::kCharacter && (!hasFields || GetFieldIdAt(at) == 0);
        };
        for (int at = selection.cpMin; at < selection.cpMax;) {
            const int start = at;
            while (at < selection.cpMax && isPlain(at))
                ++at;
            // A stretch of plain text goes as a whole, anything else one position at a time. The
            // |= matters: with || the pieces after the first change would be skipped.
            if (at > start)
                hasChanged |= ChangeCaseRange({start, at}, textCase);
            else
                hasChanged |= ChangeCaseSpecialCharObject(at++, textCase);
        }
    }
    // Letters are replaced one for one and an object by one object, so the old positions still
    // fit.
    SetSel(selection);
    if (hasChanged)
        OnContentChange(kTextReplaced);
}

void CPelmRichEdit::OnUpperDefault()
{
    ChangeCase(TextCaseFlag::Upper, kNotifyUpperCase);
}

void CPelmRichEdit::OnLowerDefault()
{
    ChangeCase(TextCaseFlag::Lower, kNotifyLowerCase);
}

void CPelmRichEdit::OnTitleDefault()
{
    ChangeCase(TextCaseFlag::Title, kNotifyTitleCase);
}
