// The nodes of the scene: what views draw and picks hit. They show model objects and are never saved.
#pragma once

#include "VOData/Attribute.h"
#include "pkge232/BBox.h"
#include "tqu/Value.h"

class VOxGroupNode;
class VOxPickLine;
class VOxRenderContext;
class VOxSceneContext;
class VOxSceneNode;
class VOxScenePath;
class VOxSelectionContextBase;

// Sees every node of a scene, parents before their children.
class VOxVisitor
{
public:
    virtual ~VOxVisitor() = default;

    virtual bool Visit(VOxSceneNode& node) = 0; // false passes over what is below the node
};

class VOxSceneNode : public TQuIDed
{
    TQU_META(VOxSceneNode)

public:
    // What has changed of a node; the numbers can be combined.
    enum EChange : int
    {
        Attributes = 1,
        Bounds = 2,
        Display = 4,
    };

    // Places the node's coordinates in those of its parent.
    virtual const PkGeMatrix3d& Matrix(VOxSceneContext* /*context*/ = nullptr) const
    {
        return m_matrix ? *m_matrix.Get() : PkGeMatrix3d::kIdentity;
    }
    void SetMatrix(const PkGeMatrix3d& matrix);

    // In the node's coordinates. The second box is that of what keeps its size on the screen.
    virtual BBox BoundingBox(VOxSceneContext*) { return {}; }
    virtual BBox BoundingBoxViewDependent(VOxSceneContext*) { return {}; }
    virtual bool IsViewDependent() { return false; } // whether there is anything of the second kind

    // Both are called with the context already in the node's coordinates, and only for nodes that may be seen or
    // picked.
    virtual void Select(VOxSelectionContextBase* /*context*/) {}
    virtual void Render(VOxRenderContext* /*context*/) {}
    // Asks for the memory that Select is going to read. Each step begins with what the one before has asked for. The
    // line is that of the pick, in the coordinates around the node; a rectangle has none.
    static constexpr int kPrefetchSteps = 4;
    virtual void Prefetch(const VOxPickLine* /*line*/, int /*step*/) {}

    // The instance of a component in whose place the node shows something, which the browser shows too. Empty: none.
    virtual TQuRefBase GetShownInstance() const { return {}; }

    virtual void Accept(VOxVisitor& visitor) { visitor.Visit(*this); }
    virtual void AddToDump(std::vector<std::pair<std::wstring, std::wstring>>& values) const;
    void Dump_Attributes(TQuDumpAttrs& attributes) const override; // with those values

    // Says that something was changed that the node can't notice itself.
    virtual void Invalidate(bool withChildren, int change);

    SmartPtr<VOxAttributeStack> GetAttributeStack() const { return m_attributes; } // null when it has none
    void SetAttributeStack(const SmartPtr<VOxAttributeStack>& attributes) { m_attributes = attributes; }
    void PushAttribute(const SmartPtr<VOxAttribute>& attribute); // onto a stack that is made when there is none
    bool IsVisible() const;
    void SetVisible(bool visible);
    // What is above it can hide it there, although it is visible in other places.
    virtual bool IsHiddenBelow(const VOxScenePath& /*above*/) const { return false; }
    bool IsHiddenEverywhere() const;                        // then it takes no room in the scene either
    virtual bool IsSlicingIgnored() const { return false; } // a section leaves it whole
    // Notes of those who work on the scene; they can be combined.
    enum EAccess : uint8_t
    {
        PlacedForPick = 4, // the index has its content in another place than usual
    };
    bool GetAccessFlag(EAccess flag) const { return (m_accessFlags & flag) != 0; }
    void SetAccessFlag(EAccess flag, bool on)
    {
        m_accessFlags = uint8_t(on ? m_accessFlags | flag : m_accessFlags & ~flag);
    }
    virtual bool IsOfModel() const { return false; } // a body, not something that stands around it

protected:
    VOxSceneNode();

    void BoundsChanged();
    void OnMemberChanged() override { BoundsChanged(); }
    void OnErased() override { BoundsChanged(); }
    void OnRestored() override;

private:
    friend class VOxGroupNode;

    void EnterScene();

    SmartPtr<VOxAttributeStack> m_attributes;
    TQuValue<std::shared_ptr<const PkGeMatrix3d>> m_matrix{this}; // null: the identity, which most nodes have
    std::vector<TQuRef<VOxGroupNode>> m_parents;                  // those that keep the node's box
    bool m_isTold = false;                                        // the parents know already that the box has changed
    bool m_hasEntered = false;
    uint8_t m_accessFlags = 0;
};
