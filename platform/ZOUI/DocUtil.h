// Ends commands of one document, or of all when none is given; and what else is done to the windows of documents.
#pragma once

#include <vector>

class ZOxSceneDoc;

class ZOxDocUtil
{
public:
    static void CancelDynamicCommands(ZOxSceneDoc* document = nullptr);
    static void CancelCommands(ZOxSceneDoc* document = nullptr);         // what the default command is doing, too
    static void RexecuteStaticCommands(ZOxSceneDoc* document = nullptr); // the default commands start anew

    // Without a question. False when there is no application.
    static bool CloseFramesWithoutSave(const std::vector<ZOxSceneDoc*>& documents);
    static void PrepareBrowsersForFullRebuild(); // they compare all of their entries the next time

    // Documents are never loaded in a lighter form here, so every command is available.
    static bool IsCommandEnabledInLWMode(const ZOxSceneDoc*) { return true; }
};
