/*
 * Turns the body bits of a sub-type word into a yes or no for one body, with one method for faces
 * and one for edges.
 */
#include "Scene/Part/BodyEntityFilter.h"

#include "QvSrv/Selection/Part/BodyNodeSelection.h"

bool QIxBodyEntityFilter::AdmitsBodyOnFaces(const QIxBodyNodeSelection& selection, uint32_t firstBit) const
{
    // With firstBit 0x4 the bits are 0x4, 0x8 and 0x10. The first one refuses when set, the others
    // admit.
    const uint32_t exceptSolid = firstBit, surface = firstBit << 1, composite = firstBit << 2;
    switch (selection.GetBodyType()) {
    case KUx::SolidBody:
        return !IsSelectable(exceptSolid);
    case KUx::SurfaceBody: {
        const TQuRef<QIxBodyNode>& node = selection.GetBodyNode();
        // A composite surface body needs both bits; a selection without a node counts as not
        // composite.
        return IsSelectable(surface) && (IsSelectable(composite) || !node || !node->IsComposite());
    }
    case KUx::WireBody:
        break;
    }
    return true;
}

bool QIxBodyEntityFilter::AdmitsBodyOnEdges(const QIxBodyNodeSelection& selection, uint32_t firstBit) const
{
    const uint32_t exceptSolid = firstBit, surface = firstBit << 1, exceptWire = firstBit << 2,
                   surfaceAmongOthers = firstBit << 3;
    switch (selection.GetBodyType()) {
    case KUx::SolidBody:
        return !IsSelectable(exceptSolid);
    case KUx::SurfaceBody:
        return IsSelectable(surface) && (IsSelectable(surfaceAmongOthers) || !selection.IsMultiBody());
    case KUx::WireBody:
        return !IsSelectable(exceptWire);
    }
    return true;
}
