// Puts what is selected into a new folder of the model browser. Entries that stand apart are moved beside each other,
// and those that can't be moved stay where they are.
#pragma once

#include "KU/SelectionSet.h"
#include "QE/Context.h"
#include "QvSrv/Browser/FolderRequests.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"
#include "ZOUI/Command/DocCmd.h"

class ZOxBrowserView;
class ZOxCtxMenuExtender;

class QVxAddToFolderCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxAddToFolderCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxAddToFolderCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    // The rule for the context menu that modules may use: all that is selected can go into one folder.
    static bool CanGoIntoFolder(const SmartPtr<ZOxSelectionSet>& selected);

    void OnActivate() override;
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendBrowserContextMenu(void* extender);

protected:
    virtual SmartPtr<IQVxFolderRequest> BuildFolderRequest(const QExAbsPath& parent,
                                                           const std::vector<TQuRef<QExEntry>>& entries) = 0;
    virtual bool ShouldDisplayContextMenu(const ZOxCtxMenuExtender& extender) = 0; // it has a body: that rule
    virtual void DoOnUpdateCommand(CCmdUI* /*ui*/) {}

private:
    // Whether the entry can follow the one that was placed last. The request is empty when it does already.
    bool GetEntryAddToFolderRequest(ZOxBrowserView* browser, const SmartPtr<ZOxSelection>& selection,
                                    const SmartPtr<ZOxSelection>& previous, const QExAbsPath& path,
                                    const QExAbsPath& previousPath, ZOxProcessChangeRequestInfo& info) const;
    void OfferToKeepRest(const std::vector<QExAbsPath>& failed, const IQVxFolderRequest& request);
};

class QVxQExAddToFolderCmd : public QVxAddToFolderCmd
{
public:
    using QVxAddToFolderCmd::QVxAddToFolderCmd;

protected:
    SmartPtr<IQVxFolderRequest> BuildFolderRequest(const QExAbsPath& parent,
                                                   const std::vector<TQuRef<QExEntry>>& entries) override;
    void DoOnUpdateCommand(CCmdUI* ui) override;
};

// Brings selections into the order of the browser. What that doesn't show is left out.
class QVxSortEntrySelectionVisitor : public QExVisitor
{
public:
    using Selections = std::vector<SmartPtr<ZOxSelection>>;

    explicit QVxSortEntrySelectionVisitor(Selections selections);

    const Selections& GetSorted() const { return m_sorted; }

    void Visit(const QExContext& context, const TQuRef<QExEntry>& entry) override;
    bool OnDecideToVisitChildren(const QExContext& context, const TQuRef<QExEntry>& entry) override;

private:
    Selections m_selections;
    std::vector<QExAbsPath> m_paths; // of the selections
    Selections m_sorted;
};
