// What something of a model shows, and the materials and appearances that a document has.
#pragma once

#include "KU/MaterialStyle.h"
#include "KU/Selection.h"
#include "Vy-Qoj/Entity.h"
#include "ky/Part/Appearances.h"

class ZOxSceneDoc;

class QVxTavrineUtil
{
public:
    // --- What is selected: the appearance that it shows; what it is made of
    static KYxShownAppearance GetShownAppearance(const SmartPtr<ZOxSelection>& selection);
    static KUxTavrineAssetPtr GetAppearanceAssetFromSelectedObject(const SmartPtr<ZOxSelection>& selection);
    static std::vector<KUxTavrineAssetPtr> GetPhysicalAssetsFromSelectedObject(const SmartPtr<ZOxSelection>& selection);

    // --- Assets and styles
    static std::wstring GetAssetUIName(const KUxTavrineAssetPtr& asset);
    // The document's own, in the order of their collection. Those that something uses, or the others.
    static std::vector<KUxTavrineAssetPtr> GetAllLocalStyleInstances(const ZOxSceneDoc& document,
                                                                     std::string_view collection);
    static std::vector<KUxTavrineAssetPtr> GetLocalStyleInstances(const ZOxSceneDoc& document,
                                                                  std::string_view collection, bool areUsed);
    static std::wstring GetTempRenderingStyleNameForPreview(); // of the style that previews make
};
