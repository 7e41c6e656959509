#include "Windows/System/Shell.h"

#include "Windows/System/Path.h"
#include "Windows/Text/Format.h"

#include <algorithm>
#include <cwctype>
#include <fstream>
#include <set>

static std::vector<ShellRequest>& Requests()
{
    static std::vector<ShellRequest> requests;
    return requests;
}

bool ShellExecute(std::wstring_view verb, const std::filesystem::path& path)
{
    std::error_code error;
    if (!std::filesystem::exists(path, error))
        return false;
    Requests().push_back({std::wstring(verb), {path}});
    return true;
}

static int FromHexDigit(wchar_t digit)
{
    const size_t value = std::wstring_view(L"0123456789abcdef").find(wchar_t(std::towlower(digit)));
    return value == std::wstring_view::npos ? -1 : int(value);
}

// What stands before the colon may also be the beginning of a file's name: "Draft 2: lid.txt". One letter is a drive.
static bool IsScheme(std::wstring_view text)
{
    constexpr std::wstring_view kLetters = L"abcdefghijklmnopqrstuvwxyz";
    return text.size() > 1 && kLetters.find(text.front()) != text.npos &&
           text.find_first_not_of(std::wstring(kLetters) + L"0123456789+-.") == text.npos;
}

std::optional<std::filesystem::path> FileOfAddress(std::wstring_view address)
{
    const size_t colon = address.find(L':');
    std::wstring scheme(address.substr(0, colon == address.npos ? 0 : colon));
    std::ranges::transform(scheme, scheme.begin(), std::towlower);
    if (address.starts_with(L"www."))
        return std::nullopt;
    if (scheme != L"file") {
        return IsScheme(scheme) ? std::nullopt : std::optional(ToPath(address));
    }
    address.remove_prefix(colon + 1);
    if (address.starts_with(L"//")) {
        address.remove_prefix(2);
        address.remove_prefix(std::min(address.find(L'/'), address.size())); // the computer
    }
    address = address.substr(0, address.find_first_of(L"?#"));
    std::string path;
    const std::string coded = ToUtf8(address);
    for (size_t i = 0; i < coded.size(); ++i) {
        const int high = coded[i] == '%' && i + 2 < coded.size() ? FromHexDigit(coded[i + 1]) : -1;
        const int low = high < 0 ? -1 : FromHexDigit(coded[i + 2]);
        path += low < 0 ? coded[i] : char(16 * high + low);
        i += low < 0 ? 0 : 2;
    }
    return path;
}

static bool BeginsLikeProgram(const std::filesystem::path& file)
{
    std::string start(4, '\0');
    std::ifstream(file, std::ios::binary).read(start.data(), std::streamsize(start.size()));
    return start == "\177ELF" || start.starts_with("#!") || start.starts_with("MZ");
}

static bool IsProgram(const std::filesystem::path& file)
{
    if (file.native().find('\0') != std::string::npos) // the system would read "tool.jar%00.txt" only up to there
        return true;
    static const std::set<std::wstring> kinds = {L".appimage", L".bat", L".cmd", L".cpl",        L".desktop", L".exe",
                                                 L".hta",      L".jar", L".js",  L".jse",        L".lnk",     L".msi",
                                                 L".pif",      L".ps1", L".py",  L".scr",        L".sh",      L".url",
                                                 L".vbe",      L".vbs", L".wsf", L".application"};
    std::wstring name = FromPath(file.filename());
    name.erase(name.find_last_not_of(L" .") + 1); // which some systems pass over
    std::wstring kind = FromPath(ToPath(name).extension());
    std::ranges::transform(kind, kind.begin(), std::towlower);
    if (kinds.contains(kind))
        return true;
    using std::filesystem::perms;
    constexpr perms kRuns = perms::owner_exec | perms::group_exec | perms::others_exec;
    std::error_code error;
    const std::filesystem::file_status status = std::filesystem::status(file, error);
    return std::filesystem::is_regular_file(status) && (status.permissions() & kRuns) != perms::none &&
           BeginsLikeProgram(file); // on disks of other systems every file may be run
}

bool ShellOpen(std::wstring_view address)
{
    const std::optional<std::filesystem::path> file = FileOfAddress(address);
    if (address.empty() || (file && IsProgram(*file)))
        return false;
    Requests().push_back({L"open", {ToPath(address)}});
    return true;
}

bool ShellStart(const std::filesystem::path& program, std::wstring_view arguments, const std::filesystem::path& folder)
{
    std::error_code error;
    if (!std::filesystem::is_regular_file(program, error))
        return false;
    Requests().push_back({L"start", {program, ToPath(arguments), folder}});
    return true;
}

std::vector<ShellRequest> TakeShellRequests()
{
    return std::exchange(Requests(), {});
}
