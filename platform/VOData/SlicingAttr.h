// Attributes of scene nodes for views into the inside: what is cut away of the node and everything below it.
#pragma once

#include "VOData/Attribute.h"
#include "VOData/PrimAttr.h"
#include "pkge232/Curves3d.h"
#include "tqu/Ref.h"

class VOxSceneNode;

// Cuts the scene open.
class VOxSceneSlicingAttr : public VOxAttribute
{
    TQU_META(VOxSceneSlicingAttr)

public:
    // What remains: the side to which the planes' normals point.
    enum ESlicingMode : int
    {
        Whole = 0,
        BeforeFirst = 1,
        BeforeBoth = 2,
        BeforeEither = 3,
    };

    enum EKind : uint32_t
    {
        Ordinary = 0,
        Thorough = 2000, // cuts what says that it doesn't want to be cut too
    };

    // The planes are in the coordinates of the reference node, those of the root in the scene's.
    VOxSceneSlicingAttr(ESlicingMode mode, const TQuRef<VOxSceneNode>& refNode, const PkGePlane& first,
                        const PkGePlane& second = {})
        : m_mode(mode), m_refNode(refNode), m_planes{first, second}
    {
    }

    ESlicingMode GetSlicingMode() const { return m_mode; }
    const PkGePlane& GetPlane(int index) const { return m_planes[index]; }
    const TQuRef<VOxSceneNode>& GetRefNode() const { return m_refNode; }
    EKind GetKind() const { return m_kind; }
    void SetKind(EKind kind) { m_kind = kind; }

private:
    ESlicingMode m_mode;
    TQuRef<VOxSceneNode> m_refNode;
    PkGePlane m_planes[2];
    EKind m_kind = Ordinary;
};

// Closes the cut bodies with a surface.
class VOxSceneSliceCapAttr : public VOxSceneSlicingAttr
{
    TQU_META(VOxSceneSliceCapAttr)

public:
    using VOxSceneSlicingAttr::VOxSceneSlicingAttr;
};

// Cuts a single display list off behind a plane, in the coordinates of its node.
class VOxSlicingPlanePrimAttr : public VOxPrimitiveAttr
{
public:
    static constexpr EType SlicingPlane{7};

    explicit VOxSlicingPlanePrimAttr(const PkGePlane& plane, int priority = 0)
        : VOxPrimitiveAttr(SlicingPlane, priority), plane(plane)
    {
    }

    const PkGePlane plane; // what remains is on the side to which its normal points
};
