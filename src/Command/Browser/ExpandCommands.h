// Commands that open and close the entries of the model browser: all, those below what is selected, or only folders.
#pragma once

#include "KU/Selection.h"
#include "ZOUI/Command/DocCmd.h"

class QExAbsPath;
class ZOxBrowserView;
class ZOxCtxMenuExtender;

// Whether a component is among the selections that the model has lost, or whose file is missing.
bool SelectionListHasUnavailableItem(const std::vector<SmartPtr<ZOxSelection>>& selections);

class QVxBrowserTreeCmd : public ZOxDocCmd
{
public:
    explicit QVxBrowserTreeCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

protected:
    using Change = void (ZOxBrowserView::*)(const QExAbsPath& path);

    void ChangeAll(Change change) const;
    enum EResult
    {
        Changed,
        NotOne, // the selection isn't a single one
        NoEntry
    };
    EResult ChangeSelected(Change change) const;
    void UpdateForSelected(CCmdUI* ui) const; // disables it when nothing is selected that could be changed
    static void Append(const ZOxCtxMenuExtender& extender, UINT menu);
};

class QVxBrowserCollapseAllCmd : public QVxBrowserTreeCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxBrowserTreeCmd::QVxBrowserTreeCmd;
    int OnExecute() override;
    int OnExtendBrowserContextMenu(void* extender);
};

class QVxBrowserExpandAllCmd : public QVxBrowserTreeCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxBrowserTreeCmd::QVxBrowserTreeCmd;
    int OnExecute() override;
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendBrowserContextMenu(void* extender);
};

class QVxBrowserExpandAllFoldersCmd : public QVxBrowserTreeCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxBrowserTreeCmd::QVxBrowserTreeCmd;
    int OnExecute() override;
    int OnExtendBrowserContextMenu(void* extender);
    virtual bool ShouldDisplayContextMenu(const ZOxCtxMenuExtender& /*extender*/) { return true; }
};

class QVxBrowserCollapseSelCmd : public QVxBrowserTreeCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxBrowserTreeCmd::QVxBrowserTreeCmd;
    int OnExecute() override;
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendBrowserContextMenu(void* extender);
};

class QVxBrowserExpandSelCmd : public QVxBrowserTreeCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxBrowserTreeCmd::QVxBrowserTreeCmd;
    int OnExecute() override;
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendBrowserContextMenu(void* extender);
};

class QVxBrowserExpandFolderSelCmd : public QVxBrowserTreeCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxBrowserTreeCmd::QVxBrowserTreeCmd;
    int OnExecute() override;
    int OnExtendBrowserContextMenu(void* extender);
};
