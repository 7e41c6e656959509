// Geometry of a block where an instance shows it: what a part makes from it refers to this node, since the block's own
// geometry lies elsewhere.
#pragma once

#include "ky/Sketch/SketchOccGeom.h"

class KYxSketchOccNode : public KYxNode
{
    TQU_META(KYxSketchOccNode)

public:
    KYxSketchOccNode();

    static TQuRef<KYxSketchOccNode> Create(const KYxSketchOccGeom& seen);

    KYxSketchOccGeom GetOccGeom() const; // empty when it or one of the instances is gone

protected:
    void OnDependencyChanged() override { TellDependents(); }

private:
    TQuValue<std::vector<TQuRef<KYxSketchInstance2>>> m_instances{this, {}, "instances"};
    TQuValue<TQuRef<KYxGeometry2>> m_geometry{this, {}, "geometry"};
};
