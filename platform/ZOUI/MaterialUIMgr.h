// What lists offer of materials and appearances.
#pragma once

#include <string>
#include <vector>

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

    // The document's own first, then those that only the material library in use has.
    void GetSelectedTavrineLibNames(std::vector<std::wstring>& names, int asset, ZOxSceneDoc& document) const;
};
