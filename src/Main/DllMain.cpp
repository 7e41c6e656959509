// The library's entry point: sets up what the rest of the library takes for granted once it runs inside the
// application.
#include "JAx/Message.h"
#include "JAx/Util.h"
#include "MFC/ExtensionModule.h"
#include "Main/ContextHelpTable.h"
#include "Main/GlobalConstants.h"
#include "Main/LibrarySetup.h"
#include "QOBSrv/TextRegistry.h"

namespace {
constexpr uint16_t kLibraryId = 14;

AFX_EXTENSION_MODULE s_extensionModule;
HINSTANCE s_resourceLibrary = nullptr;

bool Attach(HINSTANCE instance)
{
    DisableThreadLibraryCalls(instance);
    if (!JAxUtil::IsZedadaroX())
        return true;

    AfxInitExtensionModule(s_extensionModule, instance);
    s_resourceLibrary = AfxLoadLibrary(JAxUtil::GetLPResourceDLLPath(L"QvRes.dll"));
    if (!s_resourceLibrary) {
        // Leave nothing behind, so that a second attempt can succeed.
        AfxTermExtensionModule(s_extensionModule);
        return false;
    }
    s_extensionModule.hResource = s_resourceLibrary;
    JAx::RegisterLibrary(s_resourceLibrary, kLibraryId);
    new CDynLinkLibrary(s_extensionModule); // the chain owns it

    kTextRegistryKey = QOBx::ZedadaroTextRegistryKey();

    QVxLibrarySetup::AttachAll();
    JAxContextHelpManager::GetInstance().AppendContextHelpSection(kContextHelpTable);
    return true;
}

void Detach()
{
    JAxContextHelpManager::GetInstance().RemoveContextHelpSection(kContextHelpTable);
    if (!JAxUtil::IsZedadaroX())
        return;

    QVxLibrarySetup::DetachAll();
    AfxTermExtensionModule(s_extensionModule);
    FreeLibrary(s_resourceLibrary);
    s_resourceLibrary = nullptr;
}
} // namespace

extern "C" BOOL DllMain(HINSTANCE instance, DWORD reason, void* reserved)
{
    switch (reason) {
    case DLL_PROCESS_ATTACH:
        return Attach(instance);
    case DLL_PROCESS_DETACH:
        Detach();
        return TRUE;
    default:
        return TRUE;
    }
}
