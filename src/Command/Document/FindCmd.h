// Leads to the search of the document's kind.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxFindCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxFindCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFindCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;

private:
    void OnUpdateFind(CCmdUI* ui);
};
