// A library for tests to load and free: it writes its life into the settings, and loads only when they let it.
#include "Windows/System/Library.h"
#include "Windows/System/Registry.h"

namespace {

void Note(const std::wstring& event)
{
    const auto log = ReadRegistryValue(HKEY_CURRENT_USER, L"TestLibrary", L"Log");
    WriteRegistryValue(HKEY_CURRENT_USER, L"TestLibrary", L"Log",
                       {(log ? std::get<std::wstring>(log->data) : std::wstring()) + event + L" "});
}

const struct Registration
{
    Registration() { Note(L"registered"); }
    ~Registration() { Note(L"withdrawn"); }
} s_registration;

} // namespace

extern "C" int Answer()
{
    return 42;
}

extern "C" BOOL DllMain(HINSTANCE, DWORD reason, void*)
{
    Note(reason == DLL_PROCESS_ATTACH ? L"attach" : L"detach");
    return !ReadRegistryValue(HKEY_CURRENT_USER, L"TestLibrary", L"Refuse");
}
