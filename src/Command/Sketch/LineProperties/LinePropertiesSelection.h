// What line properties have to do with the things that the user can select.
#pragma once

#include "KU/SelectionSet.h"
#include "QvSrv/Style/LinePropertiesReq.h"

struct QVxLinePropertiesSelection
{
    enum EKind
    {
        Geometry,
        Space, // geometry in space
        Sketch,
        SpaceSketch,
        Annotation, // a constraint or a dimension, which may be selected with lines
        Other       // nothing of a sketch, or of one that belongs to another document than the edited one
    };

    explicit QVxLinePropertiesSelection(const SmartPtr<ZOxSelection>& selection);

    bool IsGeometry() const { return kind == Geometry || kind == Space; }
    bool IsSketch() const { return kind == Sketch || kind == SpaceSketch; }
    bool IsInSpace() const { return kind == Space || kind == SpaceSketch; }

    EKind kind = Other;
    TQuRef<KYxNode> node; // the geometry or the sketch

    // Everything that is drawn in the selected sketches, and the selected geometry itself.
    static KYxGeometries GetGeometries(const ZOxSelectionSet& selections);
    // The same without what can't be changed.
    static KYxGeometries GetChangeable(const ZOxSelectionSet& selections);
    // Whether the selections are lines, with annotations at most. Empty sets are not.
    static bool IsOnlySketched(const ZOxSelectionSet& selections);
};
