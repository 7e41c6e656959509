/*
 * Loads shared objects with dlopen and hands out the address of a record as the handle of each.
 * The records count the uses, so that only the first load and the last freeing run DllMain. Files
 * that the resource loader accepts get no record here, and FreeLibrary passes on handles that it
 * doesn't find. The reason for a failed load stays in s_error until the next load.
 */
#include "Windows/System/Library.h"

#include "Windows/MessageQueue.h"
#include "Windows/System/Resource.h"

#include <algorithm>
#include <dlfcn.h>
#include <memory>
#include <vector>

namespace {

namespace fs = std::filesystem;

struct Library
{
    void* object;
    fs::path path;
    int uses = 1;
};

std::vector<std::unique_ptr<Library>>& Libraries()
{
    static auto* libraries = new std::vector<std::unique_ptr<Library>>; // some are freed at the very end
    return *libraries;
}

std::string s_error;

HMODULE HandleOf(const std::unique_ptr<Library>& library)
{
    // The vector holds only pointers, so a record's address stays the same while others come and
    // go.
    return reinterpret_cast<HMODULE>(library.get());
}

auto Find(HMODULE module)
{
    // Handles are compared and not followed, so a null or outdated one is simply not found.
    return std::ranges::find(Libraries(), module, HandleOf);
}

fs::path Normal(const fs::path& path)
{
    std::error_code error;
    // Brings different spellings of a path to one form, so that a file gets one record; it also
    // works for files that don't exist.
    const fs::path whole = fs::weakly_canonical(path, error);
    return error ? path : whole;
}

BOOL CallEntryPoint(const Library& library, HMODULE module, DWORD reason)
{
    using EntryPoint = BOOL (*)(HINSTANCE, DWORD, void*);
    const auto enter = reinterpret_cast<EntryPoint>(dlsym(library.object, "DllMain"));
    // A library without an entry point counts as willing.
    return !enter || enter(module, reason, nullptr);
}

HMODULE Fail(std::string error)
{
    s_error = std::move(error);
    return nullptr;
}

} // namespace

HMODULE LoadLibrary(const fs::path& path)
{
    s_error.clear();
    const fs::path whole = Normal(path);
    const auto loaded = std::ranges::find_if(Libraries(), [&](const auto& each) { return each->path == whole; });
    if (loaded != Libraries().end()) {
        ++(*loaded)->uses;
        return HandleOf(*loaded);
    }
    if (!fs::exists(whole))
        return Fail(whole.string() + ": there is no such file");
    if (const HMODULE resources = OpenResourceLibrary(whole))
        return resources;
    void* object = dlopen(whole.c_str(), RTLD_NOW | RTLD_LOCAL);
    if (!object)
        return Fail(dlerror());

    // The record is there before the entry point runs, so that the library can already find itself
    // by its handle.
    const HMODULE module = HandleOf(Libraries().emplace_back(std::make_unique<Library>(object, whole)));
    BOOL isWilling = FALSE;
    try {
        isWilling = CallEntryPoint(**Find(module), module, DLL_PROCESS_ATTACH);
    } catch (const std::exception& error) { // whose class may be the library's
        // The text is copied while the library is still loaded; the exception too is destroyed
        // before dlclose.
        s_error = error.what();
    }
    if (isWilling)
        return module;
    // Looked up again, since the entry point may have changed the list.
    Libraries().erase(Find(module));
    dlclose(object);
    return Fail(s_error.empty() ? whole.string() + ": the library refused to load" : s_error);
}

BOOL FreeLibrary(HMODULE module)
{
    const auto found = Find(module);
    if (found == Libraries().end())
        return CloseResourceLibrary(module);
    if (--(*found)->uses > 0)
        return TRUE;
    void* const object = (*found)->object;
    CallEntryPoint(**found, module, DLL_PROCESS_DETACH);
    // Posted work may still lead into the library's code, so it runs before that is unloaded.
    RunPostedWork();
    Libraries().erase(Find(module)); // the entry point may have loaded and freed others
    return dlclose(object) == 0;
}

std::string GetLoadError()
{
    return s_error;
}

HMODULE GetModuleHandle(const fs::path& path)
{
    // Either the whole path fits or the bare file name: "libx.so" finds "/usr/lib/libx.so".
    for (const auto& library : Libraries())
        if (library->path == Normal(path) || library->path.filename() == path)
            return HandleOf(library);
    return FindResourceLibrary(Normal(path));
}

fs::path GetModuleFileName(HMODULE module)
{
    if (!module)
        return fs::read_symlink("/proc/self/exe");
    const auto found = Find(module);
    return found == Libraries().end() ? fs::path() : (*found)->path;
}

void* GetProcAddress(HMODULE module, const char* name)
{
    const auto found = Find(module);
    return found == Libraries().end() ? nullptr : dlsym((*found)->object, name);
}
