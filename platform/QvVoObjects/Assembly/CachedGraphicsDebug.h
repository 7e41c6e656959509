// What developer tools ask of scenes and of the graphics that files hold.
#pragma once

#include "VOData/CacheDebugNode.h"
#include "VOData/CompiledScene.h"

class ZOxSceneDoc;

class QVxCachedGraphicsDebug
{
public:
    // The whole scene of an assembly as it is now. Null for other documents.
    static std::unique_ptr<VOxCompiledOccurrence> CompileOccurrences(const ZOxSceneDoc& document);

    // Whether the file of the document holds what is seen of it, and in which form; -1 when it doesn't.
    static bool HasGraphicsCache(const ZOxSceneDoc& document) { return GetGraphicsCacheRevision(document) >= 0; }
    static int GetGraphicsCacheRevision(const ZOxSceneDoc& document);

    // What a lightweight assembly shows of its components: a node for each file.
    static void GetCachedGraphicsDebugInfo(const ZOxSceneDoc& document, VOxCacheDebugNode::List& nodes);
    // Everything that is seen in the scene of an assembly, in each of its places.
    static void GetWorldDebugInfo(const ZOxSceneDoc& document, VOxCacheDebugNode::List& nodes);
};
