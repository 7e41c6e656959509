// Puts the dimensions of a command's preview into the scene, lets them be clicked, and takes them away again.
#pragma once

#include "Scene/Edit/DimensionPreviewEditListener.h"
#include "tqu/Owned.h"

class ZOxSceneDoc;

class IGraphicsManager
{
public:
    virtual ~IGraphicsManager() = default;

    virtual void RemoveGraphicsNodes() = 0;
    virtual TQuRef<VOxGroupNode> GetParentNode() const = 0; // in the scene; empty: there is nothing to show it in
};

class DimGraphicsManager : public IGraphicsManager
{
public:
    DimGraphicsManager() = default;
    DimGraphicsManager(const DimGraphicsManager&) = delete;
    DimGraphicsManager& operator=(const DimGraphicsManager&) = delete;
    ~DimGraphicsManager() override;

    TQuRef<QVxFeaturePlacementPreviewNode> GetDimensionPreviewNode() const { return m_previewNode; } // may be empty
    void InitDimensionPreviewNode(); // makes the node, unless it is there
    void RemoveGraphicsNodes() override;

    virtual void RemoveDimensionsPreview();
    void RemoveDimensionsPreview(int index); // that of one dimension

    void StartPreviewListener();
    void StopPreviewListener(); // nothing can be clicked until it starts again

protected:
    virtual bool IsDimensionSelectable() const { return false; }
    virtual void RegisterDimensionPreviewEditListener() = 0; // with the running command
    virtual void UnregisterDimensionPreviewEditListener() = 0;

    std::unique_ptr<QVxDimensionPreviewEditListener> m_listener;

private:
    void TakeNodeFromScene();

    TQuOwned<QVxFeaturePlacementPreviewNode> m_previewNode;
    TQuRef<VOxGroupNode> m_parentNode; // in which the node is
};

class QVxDimGraphicsManager : public DimGraphicsManager
{
public:
    explicit QVxDimGraphicsManager(ZOxSceneDoc* document) : m_document(document) {}

    TQuRef<VOxGroupNode> GetParentNode() const override { return {}; }

protected:
    void RegisterDimensionPreviewEditListener() override;
    void UnregisterDimensionPreviewEditListener() override;

private:
    ZOxCommand* GetActiveCommand() const;

    ZOxSceneDoc* m_document;
};
