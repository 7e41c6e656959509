// The glyphs of component interfaces in the scene, and of what comes of those that are joined: whoever makes one of
// these fills its display list.
#pragma once

#include "VOData/DisplayListNode.h"
#include "VOData/NodeExtension.h"
#include "VOData/ScenePath.h"
#include "ky/Assembly/AssyConstraint.h"
#include "ky/Assembly/CompInterface.h"

class VOxSelection;
class ZOxSceneDoc;

class QVxCompInterfaceNode : public VOxDisplayListNode
{
    TQU_META(QVxCompInterfaceNode)

public:
    explicit QVxCompInterfaceNode(KYxInterfaceUtil::EConstraintType type);
    explicit QVxCompInterfaceNode(const TQuRef<KYxCompInterfaceConstraint>& interface);

    const TQuRef<KYxCompInterfaceConstraint>& GetInterface() const { return m_interface; } // empty for a result
    void Update(); // without its geometry it shows nothing, and is there all the same
    KYxInterfaceUtil::EConstraintType GetConstraintType() const { return m_type; }

    void Select(VOxSelectionContextBase* context) override;
    void Render(VOxRenderContext* context) override;

protected:
    void Add(VOxDisplayListItem* made, const PkGePoint3d& foot, bool isSuppressed); // keeps its size on the screen

    // --- For other modules
    void SetConstraintType(KYxInterfaceUtil::EConstraintType type) { m_type = type; }

private:
    KYxInterfaceUtil::EConstraintType m_type;
    TQuRef<KYxCompInterfaceConstraint> m_interface;
};

class QVxCompositeCompInterfaceNode : public QVxCompInterfaceNode
{
    TQU_META(QVxCompositeCompInterfaceNode)

public:
    QVxCompositeCompInterfaceNode() : QVxCompInterfaceNode(KYxInterfaceUtil::Composite) {}
    using QVxCompInterfaceNode::QVxCompInterfaceNode;
};

// What came of two interfaces that match, where the component stands that was moved.
// Of other constraints it shows nothing.
class QVxInterfaceResultNode : public QVxCompInterfaceNode
{
    TQU_META(QVxInterfaceResultNode)

public:
    explicit QVxInterfaceResultNode(const TQuRef<KYxAssyConstraint>& constraint);

    void Update();

private:
    TQuRef<KYxAssyConstraint> m_constraint;
};

// What a glyph asks the module that lets it be picked. Without such a module it isn't seen.
class QVxCompInterfaceNodeEx : public VOxNodeExtension
{
public:
    // A pick has hit the glyph; the point is in its coordinates.
    virtual void OnSelected(QVxCompInterfaceNode& node, VOxSelectionContextBase& context, const PkGePoint3d& point) = 0;
    // Null when the document has no view of its scene.
    virtual SmartPtr<VOxSelection> CreateSelection(QVxCompInterfaceNode& node, const ZOxSceneDoc& document,
                                                   const VOxScenePath& path) = 0;
    virtual bool IsJoinpinVisibilityEnabled() const { return true; }

protected:
    using VOxNodeExtension::VOxNodeExtension;
};

// Says that the glyphs at a node and below it show what came of interfaces that were joined.
class QVxInterfaceResultAttr : public VOxAttribute
{
    TQU_META(QVxInterfaceResultAttr)

public:
    explicit QVxInterfaceResultAttr(const TQuRef<KYxAssyConstraint>& constraint) : m_constraint(constraint) {}

    const TQuRef<KYxAssyConstraint>& GetAssyConstraint() const { return m_constraint; }

private:
    TQuRef<KYxAssyConstraint> m_constraint;
};
