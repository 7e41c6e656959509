#include "MFC/ExtensionModule.h"

#include "Windows/System/Path.h"
#include "Windows/System/Resource.h"

#include <vector>

namespace {

std::vector<CDynLinkLibrary*>& Chain()
{
    static std::vector<CDynLinkLibrary*> chain; // the last library first
    return chain;
}

HMODULE s_resources = nullptr;

} // namespace

BOOL AfxInitExtensionModule(AFX_EXTENSION_MODULE& state, HMODULE module)
{
    if (!state.bInitialized) {
        state.bInitialized = TRUE;
        state.hModule = module;
        state.hResource = module;
    }
    return TRUE;
}

void AfxTermExtensionModule(AFX_EXTENSION_MODULE& state, BOOL)
{
    if (!state.bInitialized)
        return;
    for (CDynLinkLibrary* link : std::vector(Chain()))
        if (link->m_hModule == state.hModule)
            delete link;
    state = {};
}

IMPLEMENT_DYNAMIC(CDynLinkLibrary, CObject)

CDynLinkLibrary::CDynLinkLibrary(AFX_EXTENSION_MODULE& state, BOOL)
    : m_hModule(state.hModule), m_hResource(state.hResource)
{
    Chain().insert(Chain().begin(), this);
}

CDynLinkLibrary::~CDynLinkLibrary()
{
    std::erase(Chain(), this);
}

HINSTANCE AfxLoadLibrary(std::wstring_view path)
{
    return LoadLibrary(ToPath(path));
}

BOOL AfxFreeLibrary(HINSTANCE module)
{
    return FreeLibrary(module);
}

HINSTANCE AfxFindResourceHandle(UINT id, UINT type)
{
    for (const CDynLinkLibrary* link : Chain())
        if (HasResource(link->m_hResource, type, id))
            return link->m_hResource;
    if (HasResource(s_resources, type, id))
        return s_resources;
    return HasResource(GetPlatformResources(), type, id) ? GetPlatformResources() : s_resources;
}

HINSTANCE AfxGetResourceHandle()
{
    return s_resources;
}

void AfxSetResourceHandle(HINSTANCE module)
{
    s_resources = module;
}
