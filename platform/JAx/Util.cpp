/*
 * Answers questions about the process from one shared State that the setters fill, and others
 * straight from the environment, the file system or fixed registry names. What has not been set
 * has the defaults of State.
 */
#include "JAx/Util.h"

#include "JAx/String.h"
#include "MFC/String.h"
#include "Windows/System/Library.h"
#include "Windows/System/Path.h"

#include <cstdlib>

namespace {

struct State
{
    bool isMainApplication = true;
    bool isReadOnly = false;
    bool hasDrawingFunctionality = false;
    std::filesystem::path resourceFolder;
    std::wstring projectFile;
    // A count and not a flag, so that disablers can nest: with two alive it is 2, and prompts come
    // back when both are gone.
    int prompterDisablers = 0;
    std::map<int, int> debugNumbers;
};

State& Get()
{
    // Made at the first call, so static objects of other files can use it while they are
    // constructed.
    static State state;
    return state;
}

} // namespace

bool JAxUtil::IsZedadaroX()
{
    return Get().isMainApplication;
}

void JAxUtil::SetIsZedadaroX(bool isMainApplication)
{
    Get().isMainApplication = isMainApplication;
}

bool JAxUtil::IsZedadaroRO()
{
    return Get().isReadOnly;
}

void JAxUtil::SetIsZedadaroRO(bool isReadOnly)
{
    Get().isReadOnly = isReadOnly;
}

bool JAxUtil::DrawingFunctionalityIsAvailable()
{
    return Get().hasDrawingFunctionality;
}

void JAxUtil::SetDrawingFunctionalityIsAvailable(bool isAvailable)
{
    Get().hasDrawingFunctionality = isAvailable;
}

std::wstring JAxUtil::GetLPResourceDLLPath(std::wstring_view fileName)
{
    const std::filesystem::path& folder = Get().resourceFolder;
    // A null module stands for the running program's own file, so without a set folder the library
    // is looked for beside it.
    return FromPath((folder.empty() ? GetModuleFileName(nullptr).parent_path() : folder) / ToPath(fileName));
}

void JAxUtil::SetLPResourceFolder(std::wstring_view folder)
{
    Get().resourceFolder = ToPath(folder);
}

std::wstring JAxUtil::GetCompatibilitySupportPathName()
{
    // The empty last part adds the final slash that callers get.
    const std::filesystem::path folder = GetModuleFileName(nullptr).parent_path() / "support" / "";
    return std::filesystem::is_directory(folder) ? FromPath(folder) : std::wstring();
}

bool JAxUtil::IsPromptingEnabled()
{
    return Get().prompterDisablers == 0;
}

JAxScopedPrompterDisabler::JAxScopedPrompterDisabler()
{
    ++Get().prompterDisablers;
}

JAxScopedPrompterDisabler::~JAxScopedPrompterDisabler()
{
    --Get().prompterDisablers;
}

bool JAxUtil::IsEnvVarDefined(const char* name)
{
    // A variable with an empty value counts as defined here, while GetEnvVar answers an empty text
    // for that and for a missing one.
    return std::getenv(name) != nullptr;
}

std::wstring JAxUtil::GetEnvVar(const char* name)
{
    const char* const value = std::getenv(name);
    return value ? JAx::MakeWideString(value) : std::wstring();
}

int JAxUtil::GetDebugNumber(int which)
{
    // Looking up a number that nobody has bumped adds it with the value 0, so two steps of 5 from
    // there give 10.
    return Get().debugNumbers[which];
}

void JAxUtil::BumpDebugNumber(int which, int step)
{
    Get().debugNumbers[which] += step;
}

std::wstring JAxUtil::GetFullSoftwareKey()
{
    return L"Software\\Morvanta\\Zedadaro\\RegistryVersion13.0";
}

std::wstring JAxUtil::GetSystemKeyString()
{
    return L"System";
}

std::wstring JAxUtil::GetSystemPreferencesKeyString()
{
    return L"Preferences";
}

std::wstring JAxUtil::GetPreferencesPath()
{
    return GetFullSoftwareKey() + L'\\' + GetSystemKeyString() + L'\\' + GetSystemPreferencesKeyString();
}

std::wstring JAxUtil::GetTranslatorsKeyString()
{
    return L"Translators";
}

bool JAxUtil::IsPelmoraExtension(std::wstring_view extension)
{
    // The dot belongs to the extension: ".KDR" matches, "kdr" doesn't.
    return CString(extension).CompareNoCase(L".kdr") == 0;
}

std::wstring JAx::GetProjectFile()
{
    return Get().projectFile;
}

void JAx::SetProjectFile(std::wstring_view path)
{
    Get().projectFile = path;
}
