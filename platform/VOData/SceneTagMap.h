// Which nodes of the scene show a model object.
#pragma once

#include "VOData/SceneNode.h"

#include <unordered_map>

class VOxSceneTagMap
{
public:
    void AttachScene(const TQuRefBase& object, const TQuRef<VOxSceneNode>& node);
    void DetachScene(const TQuRefBase& object, const TQuRef<VOxSceneNode>& node);

    // The node of that type, or of one derived from it, that shows the object; empty when there is none at present.
    TQuRef<VOxSceneNode> GetScene(const TQuRefBase& object, const TQuMetaType* type) const;
    template <class Node> TQuRef<Node> GetScene(const TQuRefBase& object) const
    {
        return TQuRefCast<Node>(GetScene(object, Node::_GetMeta()));
    }

private:
    void ForgetLost();

    std::unordered_map<uint64_t, std::vector<TQuRef<VOxSceneNode>>> m_nodes; // by the objects' serial numbers
    size_t m_sizeToClean = 64;
};
