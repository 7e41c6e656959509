/*
 * Carries out what the application has asked of the desktop: opening files and addresses, starting
 * programs, showing a file in its folder, and help. MakeDesktopRequests takes the waiting
 * requests, and ProgramsFor turns each into a list of commands to try in order. StartFirstOf runs
 * them on a thread of its own, since Run waits for the program to end, and posts a message if none
 * succeeds. Help topics lead to a message that names the topic.
 */
#include "DesktopRequests.h"

#include "Resources.h"

#include "JAx/Message.h"
#include "MFC/ExtensionModule.h"
#include "MFC/Menu.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "Windows/System/Resource.h"
#include "Windows/System/Shell.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/UIUtil.h"

#include <SDL.h>

#include <spawn.h>
#include <sys/wait.h>
#include <thread>

namespace {

// --- Programs ------------------------------------------------------------------------------------------------------

struct Program
{
    std::vector<std::string> command; // with its arguments, which no shell reads
    std::filesystem::path folder{};   // in which it works; empty: ours
    bool tellsSuccess = true;         // by its exit code
};

// Comes back when it has ended.
bool Run(const Program& program)
{
    // The array points into the strings of the program, which outlive the call, and has to end
    // with a null pointer.
    std::vector<char*> arguments;
    for (const std::string& each : program.command)
        arguments.push_back(const_cast<char*>(each.c_str()));
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawnattr_t attributes;
    posix_spawn_file_actions_init(&actions);
    posix_spawnattr_init(&attributes);
    // This changes the folder of the new process and leaves ours alone, which other threads rely
    // on.
    if (!program.folder.empty())
        posix_spawn_file_actions_addchdir_np(&actions, program.folder.c_str());
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID); // it goes on when the application ends
    pid_t process = 0;
    // Looks in PATH for a name without a slash, and returns 0 on success.
    const bool hasStarted = !posix_spawnp(&process, arguments[0], &actions, &attributes, arguments.data(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&actions);

    // Waiting also clears away the ended process, which would otherwise stay as a zombie.
    int status = 0;
    if (!hasStarted || waitpid(process, &status, 0) != process)
        return false;
    // Where the exit code tells nothing, having started and ended is enough. Otherwise a program
    // ended by a signal counts as failed, as does any code but 0.
    return !program.tellsSuccess || (WIFEXITED(status) && WEXITSTATUS(status) == 0);
}

// The later ones are for when those before them fail. Some run as long as the user looks at what they show.
void StartFirstOf(std::vector<Program> programs, const std::wstring& name)
{
    // The thread outlives this call, so it has copies of its own. any_of stops at the first
    // program that succeeds.
    std::thread([programs = std::move(programs), name] {
        if (std::ranges::any_of(programs, &Run))
            return;
        // The box is posted rather than shown from this thread. The event comes after it, so that
        // an event loop that was asleep finds the work when it wakes.
        PostWork([name] { JAx::SafeMessageBox(JAxUtil::LoadJAxMessageN(MSG_NOT_OPENED, name), {}, MB_ICONWARNING); });
        SDL_Event wake{.type = SDL_USEREVENT};
        SDL_PushEvent(&wake);
    }).detach();
}

// --- Requests ------------------------------------------------------------------------------------------------------

// Quotes hold an argument with blanks together.
std::vector<std::string> SplitArguments(std::string_view line)
{
    std::vector<std::string> arguments;
    bool isInside = false, isQuoted = false;
    for (const char each : line) {
        // Quotes switch the state and are dropped, even within a word: `a"b c"d` becomes the one
        // argument `ab cd`. A pair with nothing inside still begins an argument, an empty one.
        if (each == '"')
            isQuoted = !isQuoted;
        const bool isBlank = each == ' ' && !isQuoted;
        // The first character after blanks begins a new argument, so several blanks in a row don't
        // make empty ones.
        if (!isBlank && !std::exchange(isInside, true))
            arguments.emplace_back();
        if (isBlank)
            isInside = false;
        else if (each != '"')
            arguments.back() += each;
    }
    return arguments;
}

// A name of a file is never taken for an option, nor for an address.
std::string Absolute(const std::filesystem::path& file)
{
    std::error_code error;
    return std::filesystem::absolute(file, error).lexically_normal();
}

std::string AddressOf(const std::filesystem::path& file)
{
    std::string address = "file://";
    for (const char each : Absolute(file))
        if (each > 0 && (std::isalnum(each) || std::string_view("/-_.~").find(each) != std::string_view::npos))
            address += each;
        else
            address += ToUtf8(FormatText(L"%%%02X", {uint8_t(each)}));
    return address;
}

Program Opener(const std::string& what)
{
    return {{"xdg-open", what}};
}

std::wstring NameOf(const ShellRequest& request) // for the user
{
    const auto file = FileOfAddress(FromPath(request.arguments.front()));
    return file ? FromUtf8(Absolute(*file)) : FromPath(request.arguments.front());
}

std::vector<Program> ProgramsFor(const ShellRequest& request)
{
    const std::filesystem::path& first = request.arguments.front();
    // Needs three arguments: the program, its command line and its folder; at() throws if one is
    // missing. The exit code is ignored because a program that was started may end with any code
    // of its own.
    if (request.verb == L"start") {
        Program program{{Absolute(first)}, request.arguments.at(2), false};
        for (std::string& argument : SplitArguments(request.arguments.at(1).native()))
            program.command.push_back(std::move(argument));
        return {program};
    }
    // Waiting for the reply lets the exit code show whether a file manager has answered. If not,
    // the folder is opened without a selection.
    if (request.verb == L"select") // the file manager may be missing, or know no selection
        return {{{"dbus-send", "--session", "--print-reply", "--dest=org.freedesktop.FileManager1",
                  "/org/freedesktop/FileManager1", "org.freedesktop.FileManager1.ShowItems",
                  "array:string:" + AddressOf(first), "string:"}},
                Opener(Absolute(first.parent_path()))};
    if (const auto file = FileOfAddress(FromPath(first)))
        return {Opener(Absolute(*file))};
    // Without a scheme, such an address would be taken for the name of a file.
    return {Opener((first.native().starts_with("www.") ? "http://" : "") + first.native())};
}

// --- Help ----------------------------------------------------------------------------------------------------------

// Topics have the number of a dialog or a command.
std::wstring NameOfTopic(UINT topic, const ZOxMainFrame& frame)
{
    CString name;
    // The caption of the dialog comes first, then the text of the menu item, then the title of the
    // active window.
    if (const auto dialog = FindDialogTemplate(AfxFindResourceHandle(topic, RT_DIALOG), topic))
        name = dialog->caption;
    if (name.IsEmpty())
        GetMenuStringW(frame.GetMenuBar(), topic, name, MF_BYCOMMAND);
    if (name.IsEmpty())
        name = GetWindowText(GetActiveWindow());
    // Menu texts have their shortcut after a tab and mark the access key: `&Open\tCtrl+O` becomes
    // `Open`.
    name = name.substr(0, name.find(L'\t'));
    name.Remove(L'&');
    return name;
}

} // namespace

void ForgetDesktopRequests()
{
    // Taking the requests and dropping the result is what discards them.
    TakeShellRequests();
    ZOxUIUtil::TakeHelpTopics();
}

bool MakeDesktopRequests(const ZOxMainFrame& frame)
{
    for (const ShellRequest& request : TakeShellRequests())
        StartFirstOf(ProgramsFor(request), NameOf(request));
    const std::vector<UINT> topics = ZOxUIUtil::TakeHelpTopics();
    for (const UINT topic : topics)
        PostWork([text = JAxUtil::LoadJAxMessageN(MSG_NO_HELP, NameOfTopic(topic, frame))] {
            JAx::SafeMessageBox(text, {}, MB_ICONINFORMATION);
        });
    // Tells whether help was asked for. Programs that were started don't count.
    return !topics.empty();
}
