// Shows developers what the application does with its files, while it does it.
#pragma once

#include "DebugCommands/Group/DebugWindow.h"
#include "MFC/TreeCtrl.h"
#include "ZOUI/Command/DocCmd.h"
#include "tqu/TraceUtil.h"

#include <map>

class QVxDebugYAZxTraceCommand : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugYAZxTraceCommand(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }
};

class DebugYAZxTraceDlg : public QVxDebugWindow
{
    DECLARE_MESSAGE_MAP()

public:
    DebugYAZxTraceDlg();

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    void PostNcDestroy() override;

private:
    struct TraceItemData
    {
        uint32_t nesting;
        size_t index; // in the list of operations
        bool wasFinished;
    };

    static void TraceToolCallback();
    void OnTraceChanged();
    void FillTree();
    void AddOperations(size_t start);
    void OnClear();
    void OnSaveXml();
    void OnItemDeleted(NMHDR* header, LRESULT* result);
    void OnSize(UINT type, int width, int height);
    void OnGetMinMaxInfo(MINMAXINFO* info);

    CSize m_smallest; // in which all controls have their place
    CTreeCtrl m_tree;
    std::map<HTREEITEM, TraceItemData> m_records;
    size_t m_shownCount = 0;
    uint32_t m_savedMaximum = 0; // of operations, which counts again once the window has closed
};
