// The glyphs of component interfaces in the scene. Whoever makes one fills its display list.
#pragma once

#include "VOData/DisplayListNode.h"
#include "VOData/NodeExtension.h"
#include "VOData/ScenePath.h"
#include "ky/AssyConstraint.h"
#include "ky/InterfaceUtil.h"

class VOxSelection;
class ZOxSceneDoc;

class QVxCompInterfaceNode : public VOxDisplayListNode
{
    TQU_META(QVxCompInterfaceNode)

public:
    explicit QVxCompInterfaceNode(KYxInterfaceUtil::EConstraintType type);

    KYxInterfaceUtil::EConstraintType GetConstraintType() const { return m_type; }

    void Select(VOxSelectionContextBase* context) override;
    void Render(VOxRenderContext* context) override;

private:
    KYxInterfaceUtil::EConstraintType m_type;
};

class QVxCompositeCompInterfaceNode : public QVxCompInterfaceNode
{
    TQU_META(QVxCompositeCompInterfaceNode)

public:
    QVxCompositeCompInterfaceNode() : QVxCompInterfaceNode(KYxInterfaceUtil::Composite) {}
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
