// What the user may choose from: materials and appearances of a document, and those of the libraries that are selected.
#pragma once

#include "KU/StylesCollection.h"
#include "KU/TavrineLib.h"

#include <map>

class ZOxSceneDoc;

class ZOxMaterialUIMgr
{
public:
    enum EAsset : int
    {
        Material = 0,
        Appearance = 1,
    };

    static ZOxMaterialUIMgr& Get();

    // The library from which such assets are taken; null: none.
    KUxTavrineLib* GetSelectedLibInfo(int asset) const;
    void SelectLib(int asset, KUxTavrineLib* library);

    // The document's own first, then those that only the selected library has.
    void GetSelectedTavrineLibNames(std::vector<std::wstring>& names, int asset, ZOxSceneDoc& document) const;
    // The same by their names, each with the path of its picture, which may be empty.
    std::map<std::wstring, std::wstring, ZOxStylesCollection::CaseInsensitivePtrLess>
    GetSelectedTavrineLibNamesAndThumbnails(int asset, ZOxSceneDoc& document) const;

    // While it is true, no command with a browser can start.
    bool IsInitializingMaterialBrowser() const { return m_isInitializingBrowser; }

    // --- For other modules
    void SetInitializingMaterialBrowser(bool isInitializing) { m_isInitializingBrowser = isInitializing; }

private:
    static const char* CollectionOf(int asset);

    bool m_isInitializingBrowser = false;
};
