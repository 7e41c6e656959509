// Shows and hides the glyphs of component interfaces, in all documents at once.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxInterfaceVisibilityCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxInterfaceVisibilityCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    static bool AreJoinpinsVisible(); // not before somebody wants to see them
    static void SetJoinpinVisibility(bool visible);

    void OnActivate() override;
    void OnUpdateCommand(CCmdUI* ui);
};
