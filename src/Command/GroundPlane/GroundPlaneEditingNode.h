// What the user sees and drags of the plane under the model while it is edited: its boundary, and a triad at its
// origin.
#pragma once

#include "Command/UCS/UCSTriadNode.h"
#include "VO/SceneViewObserver.h"
#include "tqu/Owned.h"

class VOxGroundPlane;

// The display list holds an item for each edge and corner; see QVxGroundPlaneSelection. A plane that sizes itself has
// no triad.
class QVxGroundPlaneEditingNode : public VOxDisplayListNode
{
    TQU_META(QVxGroundPlaneEditingNode)

public:
    explicit QVxGroundPlaneEditingNode(const VOxGroundPlane& plane);

    void UpdateGeometry(); // to where the plane is now

private:
    const VOxGroundPlane& m_plane;
    TQuOwned<CGUCSTriadNode> m_triad;
};

// Shows the node in a view and lets it be picked there.
class QVxGroundPlaneTransientObserver : public VOxSceneSelectObserver
{
public:
    void OnRenderScene(VOxGraphicsContext& context) override;
    BBox BoundingBox(VOxGraphicsContext* context) override;
};
