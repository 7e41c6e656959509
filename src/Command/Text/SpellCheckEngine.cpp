/*
 * Keeps the user's dictionary in step in three places: the file, the spelling engine and a word
 * list in memory. Loading makes sure that the default file exists, has the derived engine open it
 * and then reads the words into the list. Adding a word rewrites the file and then refreshes the
 * engine and the list from it. Derived classes supply the engine's side through the virtual
 * methods for custom words.
 */
#include "Command/Text/SpellCheckEngine.h"

#include "Command/Text/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "Windows/System/FileLock.h"
#include "Windows/System/Path.h"
#include "Windows/System/WholeFile.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <fstream>
#include <iterator>

namespace {

namespace fs = std::filesystem;

// True while the message about a missing dictionary may still be shown. All engines share this one
// flag.
bool& IsLoadErrorShown()
{
    static bool isShown = true;
    return isShown;
}

void ShowMessage(const std::wstring& text, UINT type)
{
    CString caption;
    if (CWnd* window = AfxGetMainWnd())
        window->GetWindowText(caption);
    JAx::SafeMessageBox(text, caption, type);
}

const ZOxSpellCheckPreferences& Preferences()
{
    return *KAxUtil::GetPreferences()->GetSpellCheckPreferences();
}

// The user has one from the start, unless another was chosen.
void CreateCustomDictionary()
{
    const std::wstring path = Preferences().GetSpellCheckCustomDictionaryPath();
    const bool isDefault = path == Preferences().GetSpellCheckCustomDictionaryFolderPath() + L"Custom.cus";
    // Opening the stream is enough to create an empty file. An existing file is never touched,
    // since opening it this way would empty it.
    if (isDefault && ZOxSpellCheckUtil::GetCustomDictionaries().empty() && !fs::exists(ToPath(path)))
        std::ofstream(ToPath(path));
}

} // namespace

void QVxSpellCheckEngine::RearmLoadErrorMessage()
{
    IsLoadErrorShown() = true;
}

bool QVxSpellCheckEngine::LoadCustomDictionary(const std::wstring& path)
{
    // Stays false on each early return and becomes true only when both the engine and the word
    // list have the file.
    m_hasCustomDictionary = false;
    CreateCustomDictionary();
    if (!std::ifstream(ToPath(path))) {
        // The exchange clears the flag as it reads it, so later failures stay silent until
        // RearmLoadErrorMessage.
        if (std::exchange(IsLoadErrorShown(), false))
            ShowMessage(JAx::LoadJAxMessage(MSG_NO_CUSTOM_DICTIONARY, path), MB_OK);
        return false;
    }
    if (!OpenCustomWords(path))
        return false;
    if (!ReadCustomWords()) {
        ShowMessage(JAx::LoadJAxMessage(MSG_CUSTOM_DICTIONARY_NOT_READ, path), MB_OK | MB_ICONWARNING);
        return false;
    }
    m_hasCustomDictionary = true;
    return true;
}

bool QVxSpellCheckEngine::ReadCustomWords()
{
    std::ifstream file(ToPath(Preferences().GetSpellCheckCustomDictionaryPath()), std::ios::binary);
    if (!file)
        return false;
    const std::string bytes{std::istreambuf_iterator<char>(file), {}};
    // An odd last byte is dropped: 7 bytes give 3 units.
    std::u16string units(bytes.size() / sizeof(char16_t), u'\0');
    std::copy_n(bytes.data(), units.size() * sizeof(char16_t), reinterpret_cast<char*>(units.data()));

    // The old words go only after the file could be opened, so a failed read leaves the list as it
    // was.
    m_customWords.clear();
    const std::wstring text = FromUtf16(units);
    constexpr wchar_t kBetween[] = L"\r\n\uFEFF"; // a mark of the byte order may come first
    for (size_t start = text.find_first_not_of(kBetween); start != std::wstring::npos;) {
        // The last word may lack a line end; the search then finds nothing and the size of the
        // text serves as the end. Runs of separators count as one, so "ab", an empty line and "cd"
        // give just two words.
        const size_t end = std::min(text.find_first_of(kBetween, start), text.size());
        m_customWords.push_back(text.substr(start, end - start));
        start = text.find_first_not_of(kBetween, end);
    }
    return true;
}

bool QVxSpellCheckEngine::IsCustomWord(const std::wstring& word) const
{
    // The comparison is exact, so a word in other capitals doesn't match.
    return std::ranges::find(m_customWords, word) != m_customWords.end();
}

bool QVxSpellCheckEngine::SetCustomDictionary(const std::wstring& path)
{
    // The engine's old dictionary is closed first, but only if one was loaded.
    if (m_hasCustomDictionary) {
        m_customWords.clear();
        CloseCustomWords();
    }
    return LoadCustomDictionary(path);
}

void QVxSpellCheckEngine::UpdateCustomDictionary()
{
    ReloadCustomWords();
    ReadCustomWords();
}

bool QVxSpellCheckEngine::AddToDictionary(const std::wstring& word)
{
    const fs::path path = ToPath(Preferences().GetSpellCheckCustomDictionaryPath());
    if (!std::ifstream(path)) {
        ShowMessage(JAxUtil::LoadJAxMessage(MSG_CUSTOM_DICTIONARY_MISSING), MB_OK | MB_ICONINFORMATION);
        return false;
    }
    if (IsProtectedFile(path)) {
        ShowMessage(JAxUtil::LoadJAxMessage(MSG_CUSTOM_DICTIONARY_PROTECTED), MB_OK | MB_ICONINFORMATION);
        return false;
    }
    // Taken before the file is read and held until the return, so that reading, appending and
    // rewriting happen under one lock.
    const FileLock lock(path);
    std::ifstream file(path, std::ios::binary);
    std::string content{std::istreambuf_iterator<char>(file), {}};
    // A line feed in this file is two bytes, the second of them zero, so the length must be given
    // explicitly. If the file ends in "ab" without a line end, adding "cd" writes a line end
    // first; otherwise the two would merge into "abcd".
    const bool isLastOpen = !content.empty() && !content.ends_with(std::string_view("\n\0", 2)); // written by hand
    const std::u16string line = ToUtf16((isLastOpen ? L"\r\n" : L"") + word + L"\r\n");
    content.append(reinterpret_cast<const char*>(line.data()), line.size() * sizeof(char16_t));
    // A result that converts to true means failure, and then the engine and the list stay as they
    // are.
    if (WriteWholeFile(path, content))
        return false;
    UpdateCustomDictionary();
    return true;
}
