// Ends commands of one document, or of all when none is given; and what else is done to the windows of documents.
#pragma once

#include <string>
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
    // When the user asks for a file: if it is open, it and those that it needs are read anew where somebody else has
    // written them since. What has changes here, or can't be read any more, stays as it is. So does all when the taker,
    // whose command wants something of the file, is among them: that command will refuse it.
    static void FollowFilesOfOthers(const std::wstring& path, const ZOxSceneDoc* taker = nullptr);
    static void PrepareBrowsersForFullRebuild(); // they compare all of their entries the next time

    // Whether a command can run that needs more than the pictures of a document's components.
    static bool IsCommandEnabledInLWMode(const ZOxSceneDoc* document);
};
