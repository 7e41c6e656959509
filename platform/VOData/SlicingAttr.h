// Attributes of scene nodes for views into the inside: what is cut away of the node and everything below it.
#pragma once

#include "VOData/Attribute.h"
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

    // The planes are in the coordinates of the reference node, those of the root in the scene's.
    VOxSceneSlicingAttr(ESlicingMode mode, const TQuRef<VOxSceneNode>& refNode, const PkGePlane& first,
                        const PkGePlane& second = {})
        : m_mode(mode), m_refNode(refNode), m_planes{first, second}
    {
    }

    ESlicingMode GetSlicingMode() const { return m_mode; }
    const PkGePlane& GetPlane(int index) const { return m_planes[index]; }
    const TQuRef<VOxSceneNode>& GetRefNode() const { return m_refNode; }

private:
    ESlicingMode m_mode;
    TQuRef<VOxSceneNode> m_refNode;
    PkGePlane m_planes[2];
};

// Closes the cut bodies with a surface.
class VOxSceneSliceCapAttr : public VOxSceneSlicingAttr
{
    TQU_META(VOxSceneSliceCapAttr)

public:
    using VOxSceneSlicingAttr::VOxSceneSlicingAttr;
};
