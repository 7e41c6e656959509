// Shows the selected object as a picture in the scene, or hides that.
#pragma once

#include "Command/Document/Linked/OleItemCmd.h"

class QVxOleVisibilityCmd : public QVxOleItemCmd
{
    DECLARE_DYNAMIC(QVxOleVisibilityCmd)
    DECLARE_MESSAGE_MAP()

public:
    using QVxOleItemCmd::QVxOleItemCmd;

    // Shows the item for the first time: in the middle of the active view, or where it was before. Null: there is no
    // view.
    static SmartPtr<ZOxChangeRequest> MakeInsertRequest(const ZOxEditContext& context, const ZOxOleClientItem& item);

private:
    void Run(QVxOleLinkEmbedEntrySelection& selection) override;
    void ExtendMenu(QVxOleLinkEmbedEntrySelection& selection, ZOxMenuContext& menu) override;
    void OnUpdateVisibility(CCmdUI* ui);
};
