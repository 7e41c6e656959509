// Questions about the process, its switches and its places.
#pragma once

#include "JAx/Message.h"
#include "JAx/Result.h"
#include "Windows/System/Registry.h"

#include <string>
#include <string_view>

namespace JAxUtil {

// Whether the library runs inside the main application; any other program that loads it may say no.
bool IsZedadaroX();
void SetIsZedadaroX(bool isMainApplication);
bool IsZedadaroRO(); // the application shows documents and changes none
void SetIsZedadaroRO(bool isReadOnly);
bool DrawingFunctionalityIsAvailable(); // there is a module that draws views of models

// Where the resource library of that name is for the user's language: beside the programs, unless set.
std::wstring GetLPResourceDLLPath(std::wstring_view fileName);
void SetLPResourceFolder(std::wstring_view folder);

// The folder of the files that come with the application, with a final slash; empty when it isn't there.
std::wstring GetCompatibilitySupportPathName();

// Prompts and messages are off while commands run without a person.
bool IsPromptingEnabled();

// Switches for diagnostics, given as environment variables.
bool IsEnvVarDefined(const char* name);
std::wstring GetEnvVar(const char* name); // empty when it isn't defined

// Numbers that a developer turns up and down while the application runs; what they mean is up to the code under test.
int GetDebugNumber(int which);
void BumpDebugNumber(int which, int step);

// The registry: Software\...\System\Preferences, below the root key for the current user.
std::wstring GetFullSoftwareKey();                 // Software\...
std::wstring GetSystemKeyString();                 // System
std::wstring GetSystemPreferencesKeyString();      // Preferences
std::wstring GetPreferencesPath();                 // all three
JAxResult GetAppRegistryKey(HKEY root, HKEY& key); // of the full software key
JAxResult GetSystemKey(HKEY root, HKEY& key);      // of the system key below it
std::wstring GetTranslatorsKeyString();            // below the full software key: settings for files of other programs

bool IsPelmoraExtension(std::wstring_view extension); // of files that the other drawing program writes: ".kdr"

// --- For other modules
void SetDrawingFunctionalityIsAvailable(bool isAvailable);

} // namespace JAxUtil

namespace JAx {
// The file of the project that the user works in. Its folder holds the project's documents. Empty without a project.
std::wstring GetProjectFile();
void SetProjectFile(std::wstring_view path);
} // namespace JAx

// Switches prompts off while it exists.
class JAxScopedPrompterDisabler
{
public:
    JAxScopedPrompterDisabler();
    JAxScopedPrompterDisabler(const JAxScopedPrompterDisabler&) = delete;
    JAxScopedPrompterDisabler& operator=(const JAxScopedPrompterDisabler&) = delete;
    ~JAxScopedPrompterDisabler();
};
