// Starts a drawing of the model, and in it the command that places the first view of what is selected.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class KUxXmlElement;
class ZOxCtxMenuExtender;
class ZOxSelection;

class QVxCreateDrawingViewCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxCreateDrawingViewCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCreateDrawingViewCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;

private:
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

    SmartPtr<ZOxSelection> GetOnlySelected() const; // null for none or several
    void DescribeSelection(KUxXmlElement& description) const;
    static ZOxSceneDoc* MakeDrawing(ZOxSceneDoc& document); // null: the user has decided against it
};
