// The base of the commands for one linked or embedded object that is selected, in the browser or as a picture.
#pragma once

#include "Scene/Special/Linked/OleLinkEmbedEntrySelection.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/MenuContext.h"

class QVxOleImageNode;

class QVxOleItemCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxOleItemCmd)

public:
    explicit QVxOleItemCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() final;
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
    void OnUpdateAlwaysEnabled(CCmdUI* ui);

protected:
    // Null when something else is selected, too, or when the command may not touch it.
    SmartPtr<QVxOleLinkEmbedEntrySelection> GetOnlyItem(const ZOxSelectionSet& selections) const;

    virtual bool ChangesDocument() const { return true; } // then what a component holds is left to that
    ZOxSceneDoc* GetEditedDocument() const;               // the command's, or the component that is edited in its views

    virtual void Run(QVxOleLinkEmbedEntrySelection& selection) = 0;
    virtual void ExtendMenu(QVxOleLinkEmbedEntrySelection& selection, ZOxMenuContext& menu) = 0;

    static void AppendCommand(ZOxMenuContext& menu, UINT id, uint32_t text);
    static TQuRef<QVxOleImageNode> GetPicture(QVxOleLinkEmbedEntrySelection& selection); // empty: it was never shown
    // True when the edited document has changed. Then the views show it.
    bool Process(ZOxChangeRequest& request);
};
