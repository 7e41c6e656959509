// Shows developers what an assembly knows of its components without loading them.
#pragma once

#include "DebugCommands/GraphicsCacheNodes.h"
#include "DebugCommands/Model/DebugTreeDlg.h"
#include "ZOUI/Command/DocCmd.h"

#include <array>

// Made with its document by the tool registration. Activating it runs the dialog to its end before
// returning.
class QVxDebugDumpGraphicsCacheCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugDumpGraphicsCacheCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
};

// Keeps a reference to the document, which therefore has to outlive the dialog.
class DebugDumpGraphicsCacheDlg : public QVxDebugTreeDlg
{
    DECLARE_MESSAGE_MAP()

public:
    explicit DebugDumpGraphicsCacheDlg(const ZOxSceneDoc& document);

    BOOL OnInitDialog() override;
    void OnSize(UINT type, int width, int height);

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void InsertChildren(size_t row, HTREEITEM item) override;
    Values GetValues(size_t row) override;

    void Insert(VOxCacheDebugNode& node, HTREEITEM parent);
    void FillSummary();
    void OnChooseView();
    void ShowView(int view);
    std::unique_ptr<VOxCacheDebugNode> MakeRoot(int view) const;
    void Arrange(int width, int height);

    const ZOxSceneDoc& m_document;
    CListCtrl m_summary;
    // Before the first ShowView this is -1, which equals none of the views 0 to 2.
    int m_view = -1;
    std::array<std::unique_ptr<VOxCacheDebugNode>, 3> m_roots; // of the views, once they were shown
    // Indexed by row number. The pointers are not owned: they point into the trees held by
    // m_roots, so a root must not be replaced while its rows are shown.
    std::vector<VOxCacheDebugNode*> m_nodes;                   // of the rows
};
