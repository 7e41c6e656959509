// Shows the selected object as a picture in the scene, or hides that.
#pragma once

#include "Command/Document/Linked/OleItemCmd.h"

class QVxOleVisibilityCmd : public QVxOleItemCmd
{
    DECLARE_DYNAMIC(QVxOleVisibilityCmd)
    DECLARE_MESSAGE_MAP()

public:
    using QVxOleItemCmd::QVxOleItemCmd;

private:
    void Run(QVxOleLinkEmbedEntrySelection& selection) override;
    void ExtendMenu(QVxOleLinkEmbedEntrySelection& selection, ZOxMenuContext& menu) override;
    void OnUpdateVisibility(CCmdUI* ui);

    SmartPtr<ZOxChangeRequest> MakeInsertRequest(const ZOxOleClientItem& item) const; // null: no view shows where
};
