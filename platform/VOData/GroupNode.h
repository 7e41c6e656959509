// A scene node with children. It knows their boxes, so that a pick looks only at those that it may hit.
#pragma once

#include "VOData/SceneNode.h"

#include <functional>

class VOxOccurrenceTree;

class VOxGroupNode : public VOxSceneNode
{
    TQU_META(VOxGroupNode)

public:
    VOxGroupNode();
    ~VOxGroupNode() override;

    const std::vector<TQuRef<VOxSceneNode>>& GetChildren() const { return m_children; }
    void AddChild(const TQuRef<VOxSceneNode>& child); // a node is a child of a group only once
    void RemoveChild(const TQuRef<VOxSceneNode>& child) { m_children.Remove(child); }
    void RemoveAllChildren() { m_children.clear(); }
    void Destroy(); // deletes the node and all below it

    BBox BoundingBox(VOxSceneContext* context) override;
    BBox BoundingBoxViewDependent(VOxSceneContext* context) override;
    bool IsViewDependent() override;
    void Select(VOxSelectionContextBase* context) override;
    void Render(VOxRenderContext* context) override;
    void Accept(VOxVisitor& visitor) override;
    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override;
    void Invalidate(bool withChildren, int change) override;

    SmartPtr<VOxOccurrenceTree> GetOccurrenceTree() const; // the compiled form of the scene below this root, or null

protected:
    void OnEntriesReplaced(const TQuMember& vector, size_t index, size_t removed, size_t added) override;
    // Something below the node has changed. What changes again is told again only once somebody has asked for the box.
    virtual void OnContentChanged() {}

private:
    friend class VOxSceneNode;

    // The children with their boxes, as a pick needs them. Nodes without children have none.
    class Children;

    void ChildChanged(VOxSceneNode& child);
    Children* UpdateChildren();

    TQuVector<TQuRef<VOxSceneNode>> m_children{this};
    std::unique_ptr<Children> m_index;
};

// The node above all that views show. It tells them when they have to draw the scene anew, whoever has changed it.
class VOxSceneRoot : public VOxGroupNode
{
    TQU_META(VOxSceneRoot)

public:
    explicit VOxSceneRoot(std::function<void()> onChanged) : m_onChanged(std::move(onChanged)) {}

private:
    void OnContentChanged() override { m_onChanged(); }

    std::function<void()> m_onChanged;
};
