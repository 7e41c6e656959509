// Ends commands of one document, or of all when none is given.
#pragma once

class ZOxSceneDoc;

class ZOxDocUtil
{
public:
    static void CancelDynamicCommands(ZOxSceneDoc* document = nullptr);
    static void CancelCommands(ZOxSceneDoc* document = nullptr);         // the default command too
    static void RexecuteStaticCommands(ZOxSceneDoc* document = nullptr); // starts the default command again

    // Documents are never loaded in a lighter form here, so every command is available.
    static bool IsCommandEnabledInLWMode(const ZOxSceneDoc*) { return true; }
};
