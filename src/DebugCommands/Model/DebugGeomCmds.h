// What can be done with debug geometry that was picked: its context menu, and the commands behind the entries.
#pragma once

#include "DebugCommands/Model/DebugGeomSelection.h"
#include "MFC/String.h"
#include "ZOUI/Command/DocCmd.h"

class ZOxCtxMenuExtender;
class ZOxMenuContext;

class QVxDebugGeomContextMenuCmd : public CCmdTarget
{
    DECLARE_MESSAGE_MAP()

public:
    static CString FindItemName(const VOxDisplayListItem* item); // of its kind; empty without an item

private:
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
    static void ShowDebugGeomContextMenu(ZOxMenuContext* menuContext, const QVxDebugGeomSelection* selection);
};

// The entry that tells of what kind the item is.
class QVxDebugGeomPropCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugGeomPropCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}
};

class QVxDebugGeomDeleteCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugGeomDeleteCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
};
