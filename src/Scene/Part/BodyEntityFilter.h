// The base of the filter items for what is found on the bodies of parts. They judge the bodies in two ways.
#pragma once

#include "Scene/Selector/FilterItem.h"

class QIxBodyNodeSelection;

class QIxBodyEntityFilter : public QVxNamedFilterItem
{
protected:
    using QVxNamedFilterItem::QVxNamedFilterItem;

    // The bits of the sub-type word that speak of bodies follow one another, in each filter from another bit on.

    // On faces: except solid bodies; surface bodies; composite ones among these.
    bool AdmitsBodyOnFaces(const QIxBodyNodeSelection& selection, uint32_t firstBit) const;
    // On edges: except solid bodies; surface bodies; except wire bodies; surface bodies where a part has several
    // bodies.
    bool AdmitsBodyOnEdges(const QIxBodyNodeSelection& selection, uint32_t firstBit) const;
};

template <class Selection> using QIxBodyEntityFilterFor = QVxFilterItemFor<Selection, QIxBodyEntityFilter>;
