// The files whose pictures the appearances of a document show.
#pragma once

#include "KU/Asset.h"

#include <functional>
#include <string>
#include <vector>

class ZOxSceneDoc;

class ZOxAppearancePictures
{
public:
    // The function answers another asset where something is to change, or the same.
    static void Change(const ZOxSceneDoc& document,
                       const std::function<KUxTavrineAssetPtr(const KUxTavrineAssetPtr& appearance)>& change);
    static void Replace(const ZOxSceneDoc& document, const std::wstring& file, const std::wstring& newFile);
    // Those that aren't there, each once. What should show them has its plain colour.
    static std::vector<std::wstring> FindLost(const ZOxSceneDoc& document);
};
