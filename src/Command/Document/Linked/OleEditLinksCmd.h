// Lists the links of the document, to delete some.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxOleEditLinksCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxOleEditLinksCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxOleEditLinksCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;

private:
    void OnUpdateEditLinks(CCmdUI* ui);
};
