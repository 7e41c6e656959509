// Ends the commands of one document, or of all when none is given.
#pragma once

class ZOxSceneDoc;

class ZOxDocUtil
{
public:
    static void CancelDynamicCommands(ZOxSceneDoc* document = nullptr);
    static void CancelCommands();         // and what their listeners do
    static void RexecuteStaticCommands(); // the default commands start anew
};
