// What documents with model states allow.
#pragma once

#include "QvSrv/Family/PartDeselUtil.h"

class QVxLODUtil
{
public:
    static bool IsModelStateOperationSupport(const ZOxSceneDoc* document); // only models have model states

    // What a drawing shows of the document: itself or, when it is the table of its model states, the active one of
    // these. Null when that can't be found.
    static ZOxSceneDoc* GetLODSceneDoc(ZOxSceneDoc* document);

    // Components of open assemblies that show the document, in whichever model state.
    static std::vector<TQuRef<KYxComponentInstance>> FindPlaces(const ZOxSceneDoc& document);
};
