// A freeform body in the scene, of which faces, edges, vertices and the whole can be picked.
#pragma once

#include "QvVoObjects/Mesh/TSBodyNode.h"

class QVxTSBodyNode : public VOxTSBodyDLNode
{
    TQU_META(QVxTSBodyNode)

public:
    using VOxTSBodyDLNode::VOxTSBodyDLNode;

    void Select(VOxSelectionContextBase* context) override;
};
