// Commands for the user's folders in the model browser: a new one, deleting some, and selecting what is in one.
//
// The abstract classes do the work, and those derived from them make the requests. Modules derive the final classes,
// which say when the context menu has the command.
#pragma once

#include "QvSrv/Browser/FolderRequests.h"
#include "ZOUI/Command/DocCmd.h"

class ZOxCtxMenuExtender;

class QVxCreateFolderCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxCreateFolderCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCreateFolderCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendBrowserContextMenu(void* extender);

protected:
    // Null without a selection.
    virtual SmartPtr<IQVxFolderRequest> BuildFolderRequest(const SmartPtr<ZOxSelectionSet>& selected) = 0;
    virtual bool ShouldDisplayContextMenu(const ZOxCtxMenuExtender& extender) = 0;
    virtual void DoOnUpdateCommand(CCmdUI* /*ui*/) {}
};

class QVxQExCreateFolderCmd : public QVxCreateFolderCmd
{
public:
    using QVxCreateFolderCmd::QVxCreateFolderCmd;

protected:
    SmartPtr<IQVxFolderRequest> BuildFolderRequest(const SmartPtr<ZOxSelectionSet>& selected) override;
    void DoOnUpdateCommand(CCmdUI* ui) override;
};

class QVxDeleteFolderCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxDeleteFolderCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDeleteFolderCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendBrowserContextMenu(void* extender);

protected:
    virtual SmartPtr<ZOxChangeRequest> BuildDeleteFolderRequest(const std::vector<QExAbsPath>& folders) = 0;
    virtual void DoOnUpdateCommand(CCmdUI* /*ui*/) {}
};

class QVxQExDeleteFolderCmd : public QVxDeleteFolderCmd
{
public:
    using QVxDeleteFolderCmd::QVxDeleteFolderCmd;

protected:
    SmartPtr<ZOxChangeRequest> BuildDeleteFolderRequest(const std::vector<QExAbsPath>& folders) override;
    void DoOnUpdateCommand(CCmdUI* ui) override;
};

// The folder's place in the selection goes to what is in it.
class QVxFolderSelectChildrenCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxFolderSelectChildrenCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFolderSelectChildrenCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    int OnExtendBrowserContextMenu(void* extender);
};
