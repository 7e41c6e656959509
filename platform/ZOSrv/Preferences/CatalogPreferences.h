// The catalog of parts, features and families, and the program that shows it.
#pragma once

#include "ZOSrv/Preferences/Preferences.h"

class ZOxCatalogPreferences : public ZOxPreferenceGroup
{
public:
    ZOxCatalogPreferences() : ZOxPreferenceGroup(L"Catalog") {}

    std::wstring GetCatalogViewer() const { return GetText(L"Viewer"); }
    void SetCatalogViewer(std::wstring_view program) { SetText(L"Viewer", program); }
    // May name the user's folders, such as the workspace: see JAxPath::ResolvePathAbstractionInString.
    std::wstring GetCatalogViewerArgString() const { return GetText(L"ViewerArguments"); }
    void SetCatalogViewerArgString(std::wstring_view arguments) { SetText(L"ViewerArguments", arguments); }
    std::wstring GetCatalogRoot() const { return GetText(L"Root"); }
    void SetCatalogRoot(std::wstring_view folder) { SetText(L"Root", folder); }
    std::wstring GetCatalogUserRoot() const { return GetText(L"UserRoot"); } // with the user's own files
};
