// The base of the filter items for edges and for points on them: they judge the body in the same way.
#pragma once

#include "Scene/Part/NamedFilterItem.h"

class QIxBodyNodeSelection;

class QIxEdgeEntityFilter : public QVxNamedFilterItem
{
protected:
    using QVxNamedFilterItem::QVxNamedFilterItem;

    // The bits of the sub-type word that speak of bodies. They follow one another, in each filter from another bit on.
    struct BodyBits
    {
        uint32_t exceptSolid;
        uint32_t surface = exceptSolid << 1;
        uint32_t exceptWire = exceptSolid << 2;
        uint32_t surfaceAmongOthers = exceptSolid << 3; // surface bodies where a part has several bodies
    };
    bool AdmitsBodyOf(const QIxBodyNodeSelection& selection, const BodyBits& bits) const;
};
