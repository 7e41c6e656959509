/*
 * Translates between the words in tables and their ids, by one constant table. An id leads to the
 * English text, while a text in any of the three languages, or its neutral short form, leads back
 * to the id. Any category but kTableWords finds nothing.
 */
#include "ky/LocalizedStrings.h"

#include <algorithm>
#include <iterator>

namespace {
struct TableWord
{
    int id;
    const wchar_t* texts[3]; // English, German, French
    // Null for the column headings, so it has to be checked before a text is compared with it.
    const wchar_t* neutral;  // means the same everywhere
};

// Files hold the texts.
constexpr TableWord kAllTableWords[] = {
    {1001, {L"Suppress", L"Unterdrücken", L"Inactif"}, L"S"},
    {1002, {L"Unsuppress", L"Berechnen", L"Actif"}, L"U"},
    {1003, {L"Include", L"Einschließen", L"Inclure"}, L"I"},
    {1004, {L"Exclude", L"Ausschließen", L"Exclure"}, L"E"},
    {1212, {L"Grounded", L"Fixiert", L"Fixe"}, L"G"},
    {1213, {L"Ungrounded", L"Nicht fixiert", L"Libre"}, L"N"},
    {1214, {L"Adaptive", L"Adaptiv", L"Adaptatif"}, L"A"},
    {1216, {L"Not adaptive", L"Nicht adaptiv", L"Non adaptatif"}, L"NA"},
    {1217, {L"Flexible", L"Flexibel", L"Souple"}, L"F"},
    {1218, {L"Reference", L"Referenz", L"Référence"}, L"R"},
    {1219, {L"Default", L"Vorgabe", L"Par défaut"}, L"D"},
    // What a column says of a component
    {1301, {L"Include/Exclude", L"Einschließen/Ausschließen", L"Inclure/Exclure"}, nullptr},
    {1302, {L"Member", L"Variante", L"Variante"}, nullptr},
    {1303, {L"Grounded Status", L"Fixierung", L"Blocage"}, nullptr},
    {1304, {L"Adaptive Status", L"Adaptivität", L"Adaptativité"}, nullptr},
    {1305, {L"Structure", L"Struktur", L"Structure"}, nullptr},
    {1307, {L"Suppression", L"Unterdrückung", L"Inactivité"}, nullptr},
};

// The result points into the constant table, so it stays valid and nobody has to free it.
const TableWord* FindTableWord(int category, int id)
{
    const auto found = std::ranges::find(kAllTableWords, id, &TableWord::id);
    return category == LIxManager::kTableWords && found != std::end(kAllTableWords) ? &*found : nullptr;
}
} // namespace

std::wstring LIxManager::LookupLocalizedString(int category, int id)
{
    const TableWord* word = FindTableWord(category, id);
    return word ? word->texts[0] : std::wstring();
}

// An id is listed once even if several languages share the word, as "Variante" does for 1302. The
// comparison is exact, so "suppress" finds nothing.
std::vector<int> LIxManager::LookupStringId(int category, const std::wstring& text)
{
    std::vector<int> ids;
    if (category == kTableWords)
        for (const TableWord& word : kAllTableWords)
            if (std::ranges::count(word.texts, text) || (word.neutral && text == word.neutral))
                ids.push_back(word.id);
    return ids;
}

// For 1001 only "S" is true; "Suppress" is not, though LookupStringId finds it, and neither is "S"
// for 1002.
bool LIxManager::IsLanguageIndependentString(int category, const std::wstring& text, int id)
{
    const TableWord* word = FindTableWord(category, id);
    return word && word->neutral && text == word->neutral;
}
