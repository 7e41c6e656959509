// Libraries that are loaded while the application runs, and the chain in which their resources and classes are found.
#pragma once

#include "MFC/Object.h"
#include "Windows/System/Library.h"

#include <string_view>

struct AFX_EXTENSION_MODULE
{
    BOOL bInitialized = FALSE;
    HMODULE hModule = nullptr;
    HMODULE hResource = nullptr; // where its dialogs, strings and pictures are; the library itself unless set
};

BOOL AfxInitExtensionModule(AFX_EXTENSION_MODULE& state, HMODULE module);
void AfxTermExtensionModule(AFX_EXTENSION_MODULE& state, BOOL all = FALSE); // takes it out of the chain

// A link of the chain, which owns it: made with new, deleted by AfxTermExtensionModule.
class CDynLinkLibrary : public CObject
{
    DECLARE_DYNAMIC(CDynLinkLibrary)

public:
    explicit CDynLinkLibrary(AFX_EXTENSION_MODULE& state, BOOL system = FALSE);
    ~CDynLinkLibrary() override;

    HMODULE m_hModule;
    HMODULE m_hResource;
};

// A library of code or of resources; null when it cannot be loaded or refuses. FreeLibrary gives it back.
HINSTANCE AfxLoadLibrary(std::wstring_view path);
BOOL AfxFreeLibrary(HINSTANCE module);

// Resources are looked for in the chain, the last library first, then in the application's own.
HINSTANCE AfxFindResourceHandle(UINT id, UINT type);
HINSTANCE AfxGetResourceHandle(); // the application's own
void AfxSetResourceHandle(HINSTANCE module);
