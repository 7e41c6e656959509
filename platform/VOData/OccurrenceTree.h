// The compiled form of a scene: the nodes that have a place in its spatial index. A scene has none unless somebody
// needs it; then its root keeps it.
#pragma once

#include "VOData/SpatialDB.h"

class VOxOccurrenceTree;

class VOxCompiledSceneNode
{
public:
    VOxCompiledSceneNode(VOxOccurrenceTree& tree, const VOxSpatialDBBridgeNode& bridge)
        : m_tree(&tree), m_bridge(bridge)
    {
    }

    VOxOccurrenceTree* GetOccTree() const { return m_tree; }
    VOxSpatialDBBridgeNode& GetSpatialDBBridgeNode() { return m_bridge; }

private:
    VOxOccurrenceTree* m_tree; // owns this
    VOxSpatialDBBridgeNode m_bridge;
};

class VOxOccurrenceTree : public VOxAttribute
{
    TQU_META(VOxOccurrenceTree)

public:
    explicit VOxOccurrenceTree(std::unique_ptr<VOxSpatialDB> index) : m_index(std::move(index)) {}

    const VOxSpatialDB& GetSpatialDB() const { return *m_index; }

    // The index takes the node in, or takes it anew.
    VOxCompiledSceneNode& Compile(const TQuRef<VOxSceneNode>& node, const VOxSpatialDBBridgeNode& bridge);
    VOxCompiledSceneNode* Find(const TQuRef<VOxSceneNode>& node) const; // null when it isn't in the index

private:
    std::unique_ptr<VOxSpatialDB> m_index;
    std::unordered_map<TQuRef<VOxSceneNode>, std::unique_ptr<VOxCompiledSceneNode>> m_nodes;
    size_t m_sizeToClean = 64;
};
