/*
 * Describes the body around an edge or corner by the normals of the faces that meet there, and
 * uses this to tell whether two bodies placed at the same spot would run into each other. Find
 * collects the normals and decides whether the corner is hollow; Overlaps then tests the middle
 * direction of each body against the other one. The normals are taken to point out of the body.
 * Both corners must be in the same coordinates before they are compared.
 */
#include "QvSrv/Assembly/BodyCorner.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/AssyGeometry.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Body.h"
#include "ky/WorkFeature/WorkReference.h"

#include <algorithm>

QVxBodyCorner QVxBodyCorner::Find(const KYxWorkReference& reference, const PkGePoint3d& point)
{
    // The geometry is in the component's own coordinates, so the point is taken there by the
    // inverse and the corner that is found is brought back.
    if (const auto seen = TQuRefCast<KYxOccurrenceNode>(reference.node)) {
        const PkGeMatrix3d place = seen->GetPath().EffectiveTransform();
        return Find({seen->GetNode(), reference.entity}, place.inverse() * point).TransformedBy(place);
    }
    QVxBodyCorner corner;
    std::vector<PkGeVector3d> ways; // to the middles of the faces
    if (const auto body = TQuRefCast<KYxBody>(reference.node))
        for (const VYxFACE& face : vyx::get_all_faces(body->FindEntity(reference.entity))) {
            const std::unique_ptr<PkGeSurface> surface = vyx::make_surface(face);
            // A curved face gets a zero vector. Its product with any normal is 0, below a positive
            // tolerance, so such a corner never counts as hollow.
            const auto* plane = dynamic_cast<const PkGePlanarEnt*>(surface.get());
            corner.normals.push_back(surface->normalAt(point));
            ways.push_back(plane ? plane->pointOnPlane() - point : PkGeVector3d());
        }
    // Then each face lies in front of the others.
    corner.isHollow = ways.size() > 1;
    // In the inner edge of an L, normals (1,0,0) and (0,1,0) have their faces towards (0,5,0) and
    // (5,0,0): both products are 5, so it is hollow. At the outer edge of a box the faces lie
    // towards (0,-5,0) and (-5,0,0), and -5 rules it out.
    for (size_t i = 0; i < ways.size(); ++i)
        for (size_t j = 0; j < ways.size(); ++j)
            if (i != j && corner.normals[i].dotProduct(ways[j]) < KYxAssyGeometry::kFit)
                corner.isHollow = false;
    return corner;
}

QVxBodyCorner QVxBodyCorner::TransformedBy(const PkGeMatrix3d& matrix) const
{
    QVxBodyCorner moved{.isHollow = isHollow};
    for (const PkGeVector3d& each : normals)
        moved.normals.push_back(matrix * each);
    return moved;
}

// Both directions are needed: the middle of a wide corner can miss a narrow one that lies inside
// it, while the narrow one's middle hits the wide one.
bool QVxBodyCorner::Overlaps(const QVxBodyCorner& other) const
{
    return HasBodyAt(other.GetMiddle()) || other.HasBodyAt(GetMiddle());
}

// Normals (1,0,0) and (0,1,0) give (-1,-1,0), which points into the body for a hollow corner as
// well. The length is not 1.
PkGeVector3d QVxBodyCorner::GetMiddle() const
{
    PkGeVector3d sum;
    for (const PkGeVector3d& each : normals)
        sum = sum - each;
    return sum;
}

// A solid corner needs the direction to be behind all its faces, a hollow one behind at least one.
// Directions along a face don't count, so bodies that merely touch there stay apart. Without
// normals the answer is true.
bool QVxBodyCorner::HasBodyAt(const PkGeVector3d& way) const
{
    const auto isBehind = [&](const PkGeVector3d& normal) { return way.dotProduct(normal) < -KYxAssyGeometry::kFit; };
    return isHollow ? std::ranges::any_of(normals, isBehind) : std::ranges::all_of(normals, isBehind);
}
