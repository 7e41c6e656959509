/*
 * Fills the dialog from the shared spelling preferences when it opens and writes the controls back
 * on OK. The check boxes run through one table of getters and setters, while each of the two lists
 * has a vector beside it that turns a chosen row back into a language code or a dictionary path.
 * OnInitDialog has to fill these vectors before OnOK can use a row as an index.
 */
#include "ZOUI/Dialogs/SpellCheckOptionsDlg.h"

#include "MFC/ComboBox.h"
#include "Windows/System/Path.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Resources.h"

#include <filesystem>

namespace {

// The file of each language's dictionary, by the language's code; the resources have the names in the same order.
constexpr const wchar_t* kLanguages[] = {L"enu", L"eng", L"enc", L"dan", L"nld", L"fin", L"fra", L"fra", L"deu", L"deu",
                                         L"ita", L"nor", L"ptg", L"ptb", L"esp", L"sve", L"csy", L"rus", L"cat"};

// OnInitDialog reads through get and OnOK writes through set, so a further check box needs only
// its row in kOptions and its control in the resource.
struct Option
{
    UINT control;
    bool (ZOxSpellCheckPreferences::*get)() const;
    void (ZOxSpellCheckPreferences::*set)(bool);
};
constexpr Option kOptions[] = {
    {IDC_SPELLING_ENABLED, &ZOxSpellCheckPreferences::GetSpellCheckEnabled,
     &ZOxSpellCheckPreferences::SetSpellCheckEnabled},
    {IDC_SPELLING_CAPITALIZED, &ZOxSpellCheckPreferences::GetIgnoreCapitalizedWords,
     &ZOxSpellCheckPreferences::SetIgnoreCapitalizedWords},
    {IDC_SPELLING_NUMBERS, &ZOxSpellCheckPreferences::GetIgnoreWordsWithNumbers,
     &ZOxSpellCheckPreferences::SetIgnoreWordsWithNumbers},
    {IDC_SPELLING_UPPERCASE, &ZOxSpellCheckPreferences::GetIgnoreUppercaseWords,
     &ZOxSpellCheckPreferences::SetIgnoreUppercaseWords},
    {IDC_SPELLING_MIXED_CASE, &ZOxSpellCheckPreferences::GetIgnoreWordsWithMixedCase,
     &ZOxSpellCheckPreferences::SetIgnoreWordsWithMixedCase},
    {IDC_SPELLING_PUNCTUATION, &ZOxSpellCheckPreferences::GetIgnoreWordsWithPunctuation,
     &ZOxSpellCheckPreferences::SetIgnoreWordsWithPunctuation},
};

ZOxSpellCheckPreferences& Preferences()
{
    return *KAxUtil::GetPreferences()->GetSpellCheckPreferences();
}

} // namespace

ZOxSpellCheckOptionsDlg::ZOxSpellCheckOptionsDlg(CWnd* parent) : CDialog(IDD_SPELLING, parent) {}

BOOL ZOxSpellCheckOptionsDlg::OnInitDialog()
{
    CDialog::OnInitDialog();
    const ZOxSpellCheckPreferences& preferences = Preferences();
    for (const Option& option : kOptions)
        CheckDlgButton(option.control, (preferences.*option.get)());

    // Only languages that are installed, and the chosen one.
    CComboBox& languages = *static_cast<CComboBox*>(GetDlgItem(IDC_SPELLING_LANGUAGE));
    const std::filesystem::path folder = ToPath(preferences.GetSpellCheckMainDictionaryFolderPath());
    const int chosen = preferences.GetSpellCheckDictionary();
    for (int code = 0; code < int(std::size(kLanguages)); ++code) {
        std::error_code error;
        // The chosen language is listed even when its file is missing, so that the list can show
        // it as selected. With an error code, exists returns false instead of throwing when the
        // folder can't be read.
        if (code != chosen &&
            !std::filesystem::exists(folder / ToPath(std::wstring(kLanguages[code]) + L".dct"), error))
            continue;
        CString name;
        name.LoadString(IDS_FIRST_SPELLING_LANGUAGE + code);
        languages.AddString(name);
        // Rows and m_languages grow together. If only enu and deu are installed and code 3 is
        // chosen, codes 0, 3, 8 and 9 are listed, deu twice for its two codes, and row 1 is
        // selected.
        m_languages.push_back(code);
        if (code == chosen)
            languages.SetCurSel(int(m_languages.size()) - 1);
    }

    CComboBox& dictionaries = *static_cast<CComboBox*>(GetDlgItem(IDC_SPELLING_DICTIONARY));
    const std::wstring own = preferences.GetSpellCheckCustomDictionaryPath();
    m_dictionaries = ZOxSpellCheckUtil::GetCustomDictionaries();
    // Adding the user's own path when the list lacks it makes sure that the search for SetCurSel
    // finds a row.
    if (std::ranges::find(m_dictionaries, own) == m_dictionaries.end())
        m_dictionaries.push_back(own);
    for (const std::wstring& path : m_dictionaries)
        dictionaries.AddString(FromPath(ToPath(path).filename()));
    dictionaries.SetCurSel(int(std::ranges::find(m_dictionaries, own) - m_dictionaries.begin()));
    return TRUE;
}

void ZOxSpellCheckOptionsDlg::OnOK()
{
    ZOxSpellCheckPreferences& preferences = Preferences();
    for (const Option& option : kOptions)
        (preferences.*option.set)(IsDlgButtonChecked(option.control) != 0);
    const auto chosenIn = [&](UINT combo) { return static_cast<CComboBox*>(GetDlgItem(combo))->GetCurSel(); };
    // GetCurSel is negative when no row is selected, for instance when the stored code lies
    // outside kLanguages; the stored language then stays.
    if (const int language = chosenIn(IDC_SPELLING_LANGUAGE); language >= 0)
        preferences.SetSpellCheckDictionary(m_languages[language]);
    if (const int dictionary = chosenIn(IDC_SPELLING_DICTIONARY); dictionary >= 0)
        preferences.SetSpellCheckCustomDictionaryPath(m_dictionaries[dictionary]);
    CDialog::OnOK();
}
