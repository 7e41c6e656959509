// Scene nodes of a feature template while it is being placed.
#pragma once

#include "VOData/GroupNode.h"

// Groups what stands in one place.
class QIxCatalogIntermediateNode : public VOxGroupNode
{
    TQU_META(QIxCatalogIntermediateNode)
};

// Shows the feature by itself, as its author had it.
class QIxCatalogFeatureNode : public VOxGroupNode
{
    TQU_META(QIxCatalogFeatureNode)
};
