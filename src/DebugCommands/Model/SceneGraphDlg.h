// Shows developers what the scene of a document is made up of, node by node, and writes it as text.
#pragma once

#include "DebugCommands/Model/DebugTreeDlg.h"
#include "DebugCommands/Model/SceneGraphText.h"
#include "ZOUI/Command/DocCmd.h"

class QVxDebugDumpSceneGraphCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugDumpSceneGraphCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }
};

class DebugDumpSceneGraphDlg : public QVxDebugTreeDlg
{
    DECLARE_MESSAGE_MAP()

public:
    explicit DebugDumpSceneGraphDlg(ZOxSceneDoc& document);

    BOOL OnInitDialog() override;
    void OnSize(UINT type, int width, int height);

protected:
    virtual void RefreshTree();
    virtual void DumpToFile();

private:
    void InsertChildren(size_t row, HTREEITEM item) override;
    Values GetValues(size_t row) override;

    void Insert(const TQuRef<TQuIDed>& object, HTREEITEM parent, const wchar_t* suffix = L"");
    void InsertChildren(VOxSceneNode& node, HTREEITEM item);
    bool IsUnloaded(const VOxSceneNode& node) const;
    void Arrange(int width, int height);

    VOxCompiledOccurrence* GetOccurrences(); // null when the user has chosen the scene graph
    TQuRef<VOxSceneNode> GetSceneGraph() const;

    ZOxSceneDoc& m_document;
    CImageList m_images;
    std::vector<TQuRef<TQuIDed>> m_objects; // of the rows
    QVxBodyDLBuilders m_builders;
    std::unique_ptr<VOxCompiledOccurrence> m_occurrences; // once they were asked for
};
