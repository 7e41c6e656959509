// Commands that show where the model browser has what is selected.
#pragma once

#include "KU/Selection.h"
#include "QE/AbsPath.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/ViewCmd.h"

class QVxFindInBrowserCmd : public ZOxViewCmd
{
    DECLARE_DYNAMIC(QVxFindInBrowserCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFindInBrowserCmd(ZOxView* view) : ZOxViewCmd(view, true) {}

    int OnExecute() override;
    int OnExtendContextMenu(void* extender);
};

// Of a body that the browser also shows outside the folder of the part's bodies: its entry in there.
class QVxFindInBodyFolderCmd : public ZOxViewCmd
{
    DECLARE_DYNAMIC(QVxFindInBodyFolderCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFindInBodyFolderCmd(ZOxView* view) : ZOxViewCmd(view, true) {}

    int OnExecute() override;
    int OnExtendContextMenu(void* extender);
};

// Of a weld in an assembly, and zooms there.
class QVxFindWeldingSymbolCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxFindWeldingSymbolCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFindWeldingSymbolCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    int OnExecute() override;
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(void* extender);
};
