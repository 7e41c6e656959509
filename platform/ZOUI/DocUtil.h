// Ends commands of one document, or of all when none is given.
#pragma once

class ZOxSceneDoc;

class ZOxDocUtil
{
public:
    static void CancelDynamicCommands(ZOxSceneDoc* document = nullptr);
};
