// What the commands that move and turn with a triad need of the scene: the picture of the triad, and the way between
// the coordinates of what was picked, of the part that is edited, and of the scene.
#pragma once

#include "QvSrv/Triad/XfmTriadNode.h"
#include "VOData/Selection.h"

class QVx3dXfmSceneUtil
{
public:
    using EHotZone = QVx3dXfmTriadNode::EHotZone;

    static PkGeMatrix3d GetXformFromEditedPartToRoot();
    // From the part or assembly to which the selected object belongs, and not from the object itself.
    static PkGeMatrix3d GetXformFromSelectedPartToRoot(const VOxSelection* selection);
    static PkGeMatrix3d GetXformFromSelectedPartToEditedPart(const VOxSelection* selection);

    // The picture of a triad, with one item for each of the segments; see QVx3dXfmTriadNode.
    static void BuildDisplayList(VOxDisplayList& list, bool isPreview, EHotZone zone,
                                 uint32_t segments = QVx3dXfmTriadNode::kAllSegments, double size = 1,
                                 uint32_t selectable = QVx3dXfmTriadNode::kAllSegments);
    // Gives the items of such a picture another look.
    static void UpdateStyle(VOxDisplayList& list, bool isPreview, EHotZone zone, double size = 1,
                            uint32_t selectable = QVx3dXfmTriadNode::kAllSegments);
    // An arrow below the node of a triad that goes half round one of its axes: the triad is about to turn over.
    static TQuRef<VOxSceneNode> AddRotationGlyph(QVx3dXfmTriadNode& triad, EHotZone axis);
    static void RemoveRotationGlyph(QVx3dXfmTriadNode* triad, const TQuRef<VOxSceneNode>& glyph); // null: it is gone
};
