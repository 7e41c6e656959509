// Static helpers for graphics in the scene.
#pragma once

#include "QvVoObjects/BodyNode.h"

class QVxGRUtils
{
public:
    // A preview is drawn over the model and can't be picked.
    static void AddAttributesForPreviewBodyNode(const TQuRef<QIxBodyNode>& node);
};
