/*
 * Decides by the kind of body whether an edge or a point on it may be picked; kinds not listed are
 * admitted.
 */
#include "Scene/Part/EdgeEntityFilter.h"

#include "QvSrv/BodyNodeSelection.h"

bool QIxEdgeEntityFilter::AdmitsBodyOf(const QIxBodyNodeSelection& selection, const BodyBits& bits) const
{
    switch (selection.GetBodyType()) {
    case KUx::SolidBody:
        return !IsSelectable(bits.exceptSolid);
    case KUx::SurfaceBody:
        // Surface bodies must be asked for, and once more in a part of several bodies. With
        // exceptSolid 0x8 that takes 0x10, and 0x40 besides.
        return IsSelectable(bits.surface) && (IsSelectable(bits.surfaceAmongOthers) || !selection.IsMultiBody());
    case KUx::WireBody:
        return !IsSelectable(bits.exceptWire);
    }
    return true;
}
