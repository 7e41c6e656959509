// The scene nodes from a root down to one that is meant. A node that is shown in several places has as many paths.
#pragma once

#include "JAx/HierPath.h"
#include "VOData/SceneNode.h"

class KUxPath;
class QExAbsPath;

class VOxScenePath : public JAxHierPath
{
public:
    static const VOxScenePath s_EmptyScenePath;

    VOxScenePath() = default;
    explicit VOxScenePath(const TQuRef<VOxSceneNode>& root) : m_nodes{root} {}

    bool IsValid() const override;
    bool IsEmpty() const { return m_nodes.empty(); }
    size_t GetCount() const { return m_nodes.size(); }
    const TQuRef<VOxSceneNode>& operator[](size_t index) const { return m_nodes[index]; }
    auto begin() const { return m_nodes.begin(); }
    auto end() const { return m_nodes.end(); }

    TQuRef<VOxSceneNode> Root() const { return IsEmpty() ? TQuRef<VOxSceneNode>() : m_nodes.front(); }
    TQuRef<VOxSceneNode> Top() const { return IsEmpty() ? TQuRef<VOxSceneNode>() : m_nodes.back(); } // the deepest
    void Push(const TQuRef<VOxSceneNode>& node) { m_nodes.push_back(node); }
    void Pop() { m_nodes.pop_back(); }
    void Clear() { m_nodes.clear(); }

    bool Contains(const TQuRef<VOxSceneNode>& node) const;
    bool HasSameRootPath(const VOxScenePath& root) const; // whether it begins with the other path
    // The nodes that follow the other path, of which this one is a continuation.
    VOxScenePath MakeRelativeTo(const VOxScenePath& root) const;

    PkGeMatrix3d NetXform() const; // from the deepest node's coordinates to those of the scene

    // The browser's entry of the object, which belongs to the component to which the path leads. Empty when it has
    // none.
    QExAbsPath FindBrowserPath(const TQuRefBase& object) const;
    bool FindBrowserPath(QExAbsPath& browser) const; // that of the deepest node which has one

    void ConvertTo(KUxPath& path) const; // adds the nodes
    static VOxScenePath ConvertFrom(const KUxPath& path);
    bool operator==(const VOxScenePath& other) const { return m_nodes == other.m_nodes; }

private:
    std::vector<TQuRef<VOxSceneNode>> m_nodes;
};
