/*
 * Runs the prompts for a file or a folder, from answers given beforehand or with a window for the
 * user. Without controls of its own, a file prompt takes its answers in DoModal and opens a Window
 * only when none of them was accepted. With controls, the Window is always created, because the
 * answers have to fill them. Both ways call SetPath, which completes the extension, and then
 * IsAcceptable, which checks the resulting m_path. The folder to start in, s_start, is shared by
 * all file prompts.
 */
#include "ZOUI/Files/FileDialog.h"

#include "JAx/Message.h"
#include "JAx/String.h"
#include "MFC/ExtensionModule.h"
#include "MFC/Resources.h"
#include "Windows/Controls/Button.h"
#include "Windows/DialogWindow.h"
#include "Windows/System/Path.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Resources.h"
#include "ZOUI/Files/FileBrowser.h"
#include "ZOUI/Resources.h"

#include <sstream>
#include <stdexcept>

BEGIN_MESSAGE_MAP(ZOxFileDialog, CDialog)
END_MESSAGE_MAP()

// What the user sees: the files, and below them the prompt's own controls.
class ZOxFileDialog::Window : public ZOxFileBrowser
{
public:
    Window(ZOxFileDialog& prompt, const std::filesystem::path& start)
        : ZOxFileBrowser(prompt.m_title, prompt.m_isOpen ? Purpose::Open : Purpose::Save, start, prompt.m_filter),
          m_prompt(prompt)
    {
        // The prompt counts the pairs from 1, the browser from 0.
        SetChosenType(prompt.m_filterIndex - 1);
    }

    BOOL OnInitDialog() override
    {
        ZOxFileBrowser::OnInitDialog();
        if (m_prompt.m_templateId)
            AddControls();
        // Only a prompt whose controls were created takes answers here; DoModal has used up those
        // for the others. Fill ends in OnOK, which sets m_isAccepted through Accept. A refused
        // answer, or one that only entered a folder, leaves it false, and the next one is tried.
        while (m_prompt.m_hWnd && !m_isAccepted && HasAnswers()) {
            const std::wstring answer = *TakeAnswer(m_prompt.GetQuestion());
            if (answer == L"Cancel") {
                OnCancel();
                break;
            }
            Fill(answer);
        }
        return FALSE;
    }

protected:
    void OnNameChange() override
    {
        m_prompt.m_path = FromPath(GetNamedPath());
        // The name can change before the controls exist, or there may be none; the derived class
        // isn't called then.
        if (m_prompt.m_hWnd)
            m_prompt.OnFileNameChange();
    }
    void OnTypeChange(int type) override
    {
        m_prompt.m_filterIndex = type + 1;
        if (m_prompt.m_hWnd)
            m_prompt.OnTypeChange();
    }
    bool Accept(const std::filesystem::path& path) override
    {
        m_prompt.SetPath(path);
        // The derived class is asked last, with the extension completed and any question about
        // replacing the file already answered with yes.
        m_isAccepted = m_prompt.IsAcceptable() && !(m_prompt.m_hWnd && m_prompt.OnFileNameOK());
        return m_isAccepted;
    }

private:
    void AddControls()
    {
        const HMODULE module = AfxFindResourceHandle(m_prompt.m_templateId, RT_DIALOG);
        auto controls = FindDialogTemplate(module, m_prompt.m_templateId);
        if (!controls)
            return;
        // The prompt itself becomes a child window inside this one, so a derived class gets the
        // messages of its controls as in any dialog.
        controls->style = WS_CHILD | WS_VISIBLE | DS_CONTROL | DS_SETFONT;
        controls->caption.clear();
        CRect inside, outside, added;
        GetClientRect(&inside);
        GetWindowRect(&outside);
        m_prompt.CreateIndirect(*controls, this, module);
        m_prompt.GetWindowRect(&added);
        m_prompt.SetWindowPos(nullptr, 0, inside.bottom, inside.Width(), added.Height(), SWP_NOZORDER);
        // The controls start where the client area ended, and the window grows by their height. If
        // they are 80 high, so is the growth, and the frame keeps its size.
        SetWindowPos(nullptr, 0, 0, outside.Width(), outside.Height() + added.Height(), SWP_NOMOVE | SWP_NOZORDER);
        CenterWindow();
    }

    void Fill(const std::wstring& answer)
    {
        std::wistringstream lines(answer);
        std::wstring line;
        std::getline(lines, line);
        SetDlgItemText(IDC_FILE_NAME, line);
        while (std::getline(lines, line)) {
            const size_t end = line.find(L'=');
            // Of "3444=B2" wcstol reads 3444 and stops at the "=". An unknown control or a line
            // without "=" throws, rather than going on with a prompt that is only partly filled.
            CWnd* const control = m_prompt.GetDlgItem(int(std::wcstol(line.c_str(), nullptr, 10)));
            if (!control || end == line.npos)
                throw std::runtime_error("the prompt has no control for \"" + JAx::MakeNarrowString(line) + "\"");
            // A button is clicked whatever follows the "=".
            if (control->SendMessage(WM_GETDLGCODE) & DLGC_BUTTON)
                control->SendMessage(BM_CLICK);
            else
                control->SetWindowText(line.substr(end + 1));
        }
        OnOK();
    }

    ZOxFileDialog& m_prompt;
    bool m_isAccepted = false;
};

ZOxFileDialog::ZOxFileDialog(bool isOpen, const CString& defaultExtension, const CString& fileName, DWORD flags,
                             const CString& filter, UINT controls)
    : CDialog(controls), m_isOpen(isOpen), m_extension(defaultExtension), m_path(fileName), m_flags(flags),
      m_filter(filter)
{
    m_filter.Replace(L'\0', L'|'); // as filters for the system's own prompt are written
    m_title.LoadString(isOpen ? IDS_OPEN_FILE : IDS_SAVE_FILE);
}

Question ZOxFileDialog::GetQuestion() const
{
    return {QuestionKind::File, m_title, m_filter, {}, {}};
}

namespace {
std::filesystem::path s_start;
}

void ZOxFileDialog::StartBeside(const std::wstring& document)
{
    // The path is made absolute now, since the current folder may be another one when a prompt
    // opens. A document without a file leaves the last folder in place.
    if (!document.empty())
        s_start = std::filesystem::absolute(ToPath(document)).parent_path();
}

intptr_t ZOxFileDialog::DoModal()
{
    const std::filesystem::path folder = ToPath(m_folder);
    // A refused answer is followed by the next one; when they run out, the user gets the window.
    while (!m_templateId && HasAnswers()) { // nobody needs to see it
        const std::wstring answer = *TakeAnswer(GetQuestion());
        if (answer == L"Cancel")
            return IDCANCEL;
        SetPath(folder / ToPath(answer));
        if (IsAcceptable())
            return IDOK;
    }
    // An absolute path replaces what stands to its left: s_start counts only while m_folder and
    // m_path are both relative.
    return Window(*this, s_start / folder / ToPath(m_path)).DoModal();
}

// "*.txt;*.csv" offers ".txt" and ".csv", "*.*" any one. Those of the chosen pair come first.
std::vector<std::wstring> ZOxFileDialog::GetOfferedExtensions() const
{
    std::vector<std::wstring> chosen, others;
    std::wistringstream parts(m_filter);
    int index = 1;
    for (std::wstring name, patterns; std::getline(parts, name, L'|') && std::getline(parts, patterns, L'|'); ++index) {
        std::wistringstream all(patterns);
        // With "Texts|*.txt;*.csv|All files|*.*|" and index 2 the result is ".*", ".txt", ".csv".
        // Patterns that don't start with "*." offer nothing.
        for (std::wstring pattern; std::getline(all, pattern, L';');)
            if (pattern.starts_with(L"*."))
                (index == m_filterIndex ? chosen : others).push_back(pattern.substr(1));
    }
    chosen.insert(chosen.end(), others.begin(), others.end());
    return chosen;
}

void ZOxFileDialog::SetPath(const std::filesystem::path& path)
{
    m_path = FromPath(path);
    std::error_code error;
    if (!path.has_filename() || (m_isOpen && std::filesystem::is_regular_file(path, error)))
        return;
    const std::vector<std::wstring> offered = GetOfferedExtensions();
    // "plate" becomes "plate.txt" if that file exists, otherwise "plate.csv" if that does; the
    // order of the offered extensions decides.
    if (m_isOpen)
        for (const std::wstring& extension : offered)
            if (std::filesystem::is_regular_file(ToPath(m_path + extension), error)) {
                m_path += extension;
                return;
            }
    const CString typed = FromPath(path.extension());
    // A missing extension counts as a number too, since an empty text has no other character.
    const bool isNumber = typed.find_first_not_of(L".0123456789") == typed.npos; // "plate 1.5" has no extension
    const bool takesAny = m_isOpen || offered.empty() || offered.front() == L".*";
    // To save with ".txt" and ".csv" offered, "a.CSV" stays as it is, while "a.doc" goes on and
    // becomes "a.doc.txt" if the default is "txt". Where any extension is taken, "a.doc" stays.
    if (takesAny ? !isNumber : std::ranges::any_of(offered, [&](const std::wstring& each) {
            return typed.CompareNoCase(each) == 0;
        }))
        return;
    // The first pair uses the default extension, a later one its own first. Without a default the
    // name stays as typed.
    if (m_filterIndex > 1 && !takesAny)
        m_path += offered.front();
    else if (!m_extension.empty())
        m_path += m_extension.starts_with(L'.') ? m_extension : L'.' + m_extension;
}

// Enter, Esc and Tab are those of the whole prompt.
BOOL ZOxFileDialog::PreTranslateMessage(MSG* message)
{
    // CDialog's version would handle these keys within the child window alone, so it is passed
    // over.
    return CWnd::PreTranslateMessage(message);
}

bool ZOxFileDialog::IsAcceptable()
{
    // Taken before any question, so that a write while the user is still deciding shows up as a
    // different time later.
    m_time = TimeOf(m_path);
    std::error_code error;
    const bool exists = std::filesystem::exists(ToPath(m_path), error) || (m_isOpen && JAxPath::FileExists(m_path));
    if (!exists && m_flags & OFN_FILEMUSTEXIST) {
        JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_FILE_NOT_FOUND, m_path), m_title, MB_ICONWARNING);
        return false;
    }
    return !(m_flags & OFN_OVERWRITEPROMPT) || MayReplace(m_path, m_title);
}

bool ZOxFileDialog::MayReplace(const std::wstring& path, const std::wstring& title)
{
    std::error_code error;
    // "No" is the default button, so pressing Enter by habit doesn't replace the file.
    return !std::filesystem::exists(ToPath(path), error) ||
           JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_REPLACE_FILE, path), title,
                               MB_YESNO | MB_ICONWARNING | MB_DEFBUTTON2) == IDYES;
}

ZOxFileDialog::Time ZOxFileDialog::TimeOf(const std::wstring& path)
{
    std::error_code error;
    return std::filesystem::last_write_time(ToPath(path), error);
}

CString ZOxFileDialog::GetFileName() const
{
    return FromPath(ToPath(m_path).filename());
}

CString ZOxFileDialog::GetFileExt() const
{
    const std::wstring extension = FromPath(ToPath(m_path).extension());
    // substr(1) would throw for an empty text.
    return extension.empty() ? extension : extension.substr(1);
}

intptr_t ZOxFolderDialog::DoModal()
{
    const std::filesystem::path start = ToPath(m_folder);
    // Repeats until there is an existing folder or a cancel, because the browser also accepts a
    // typed path that doesn't exist. Each round begins at the original start, and m_folder changes
    // only on success.
    while (true) {
        std::filesystem::path folder;
        if (const auto answer = TakeAnswer({QuestionKind::Folder, m_title, m_folder, {}, {}})) {
            if (*answer == L"Cancel")
                return IDCANCEL;
            folder = start / ToPath(*answer);
        } else {
            ZOxFileBrowser browser(m_title, ZOxFileBrowser::Purpose::Folder, start);
            if (browser.DoModal() != IDOK)
                return IDCANCEL;
            folder = browser.GetPath();
        }
        std::error_code error;
        if (std::filesystem::is_directory(folder, error)) {
            m_folder = FromPath(folder);
            return IDOK;
        }
        JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_FILE_NOT_FOUND, FromPath(folder)), m_title, MB_ICONWARNING);
    }
}
