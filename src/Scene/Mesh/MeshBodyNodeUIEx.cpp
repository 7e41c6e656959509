// Makes the meshes of parts pickable.

#include "Scene/Mesh/MeshNodeSelector.h"

namespace {
// Hands a display list node a MeshNodeSelector built on that node, which must be a VOxMeshBodyNode
// for the static cast.
class VOxMeshBodyNodeUIEx : public VOxMeshBodyNodeEx
{
public:
    void SetSelector(VOxDisplayListNode& node) override
    {
        const TQuRef<VOxMeshBodyNode> mesh(static_cast<VOxMeshBodyNode*>(&node));
        node.SetSelector(std::make_unique<MeshNodeSelector>(mesh));
    }
};

const VOxMeshBodyNodeUIEx s_meshBodyExtension;
} // namespace
