/*
 * Collects what has to go along when objects of a sketch are deleted, without deleting anything
 * itself. Visit walks depth first from each object to its dependents, to the geometry that it owns
 * and to what its constraints hold, and lists an object after its dependents. Points through which
 * something listed was drawn are merely remembered on the way. They are tested at the end, once
 * m_known holds what else goes, since only then it can be told whether something still needs them.
 */
#include "ky/Sketch/SketchDeletion.h"

#include "ky/Sketch/RigidSetInstance2.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "ky/Sketch3d/Constraint3.h"
#include "ky/Sketch3d/Point3.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "ky/Text/Picture.h"
#include "ky/Text/String.h"

#include <algorithm>

namespace kyx {
namespace {
template <class Geometry> std::vector<TQuRef<KYxNode>> AsNodes(const std::vector<TQuRef<Geometry>>& geometries)
{
    return {geometries.begin(), geometries.end()};
}

std::vector<TQuRef<KYxNode>> GetOwned(const TQuRef<KYxNode>& object)
{
    if (const auto geometry = TQuRefCast<KYxGeometry2>(object))
        return AsNodes(geometry->GetOwned());
    const auto geometry = TQuRefCast<KYxGeometry3>(object);
    return geometry ? AsNodes(geometry->GetOwned()) : std::vector<TQuRef<KYxNode>>();
}

bool IsConstraint(const TQuRef<KYxNode>& object)
{
    return TQuRefCast<KYxConstraint2>(object) || TQuRefCast<KYxConstraint3>(object);
}
} // namespace

SketchDeletion::SketchDeletion(const std::vector<TQuRef<KYxNode>>& objects)
{
    for (const TQuRef<KYxNode>& object : objects)
        Visit(object);
    VisitUnused();
}

TQuRef<KYxNode> SketchDeletion::GetSketchOf(const TQuRef<KYxNode>& object)
{
    if (const auto geometry = TQuRefCast<KYxGeometry2>(object))
        return geometry->GetPlanarSketch();
    if (const auto constraint = TQuRefCast<KYxConstraint2>(object))
        return constraint->GetPlanarSketch();
    if (const auto text = TQuRefCast<KYxString>(object))
        return text->GetPlanarSketch();
    if (const auto picture = TQuRefCast<KYxPicture>(object))
        return picture->GetSketch();
    if (const auto geometry = TQuRefCast<KYxGeometry3>(object))
        return geometry->GetSketch3d();
    const auto constraint = TQuRefCast<KYxConstraint3>(object);
    return constraint ? TQuRef<KYxNode>(constraint->GetSketch3d()) : nullptr;
}

void SketchDeletion::Visit(const TQuRef<KYxNode>& object)
{
    // The test of m_known comes after these two calls, yet the recursion ends: the constraint is
    // marked before its dependents are visited, so it returns at once when the text leads back to
    // it.
    if (const auto text = TQuRefCast<KYxString>(object); text && text->GetConstraint())
        Visit(text->GetConstraint()); // which takes the text along
    if (const auto picture = TQuRefCast<KYxPicture>(object); picture && picture->GetFrame())
        Visit(picture->GetFrame());
    if (!object || !m_known.insert(object).second)
        return;
    // Dependents are visited before the object is put into m_all. That gives the order which
    // GetAll promises.
    for (const TQuRef<KYxNode>& dependent : object->GetDependents())
        if (GoesWith(object, dependent))
            Visit(dependent);
    for (const TQuRef<KYxNode>& owned : GetOwned(object))
        Visit(owned);
    m_all.push_back(object);
    // A constraint doesn't put the points it binds up for removal; VisitBound picks out what is
    // there for its sake. Other objects offer the points they were drawn through.
    if (IsConstraint(object))
        VisitBound(object);
    else
        for (const TQuRef<KYxNode>& drawnThrough : object->GetDependencies())
            if (TQuRefCast<KYxPoint2>(drawnThrough) || TQuRefCast<KYxPoint3>(drawnThrough))
                m_perhapsUnused.insert(drawnThrough);
}

// Features stay as they were at last, like those that are made from other things that are gone. So does what other
// sketches have taken over, but not their points on a block that no longer has these.
bool SketchDeletion::GoesWith(const TQuRef<KYxNode>& object, const TQuRef<KYxNode>& dependent) const
{
    // Geometry of another sketch stays, except that which belongs to a block instance.
    if (TQuRefCast<KYxGeometry2>(dependent) || TQuRefCast<KYxGeometry3>(dependent))
        return GetSketchOf(dependent) == GetSketchOf(object) || TQuRefCast<KYxRigidSetInstanceGeom2>(dependent);
    return IsConstraint(dependent) || TQuRefCast<KYxString>(dependent) || TQuRefCast<KYxPicture>(dependent);
}

void SketchDeletion::VisitBound(const TQuRef<KYxNode>& constraint)
{
    if (const auto text = TQuRefCast<KYxTextPointConstraint>(constraint); text && text->IsIntact())
        m_perhapsUnused.insert(text->GetPoint());
    if (const auto frame = TQuRefCast<KYxPictureFrameConstraint>(constraint))
        for (const TQuRef<KYxGeometry2>& each : frame->GetGeometries())
            if (TQuRefCast<KYxLine2>(each))
                Visit(each);
}

void SketchDeletion::VisitUnused()
{
    // Runs over a copy because Visit may add further points to the set meanwhile.
    for (const TQuRef<KYxNode>& point : std::set(m_perhapsUnused))
        if (IsUnused(point))
            Visit(point);
}

// What only binds a point doesn't keep it, as the dimensions of a circle's centre.
bool SketchDeletion::IsUnused(const TQuRef<KYxNode>& point) const
{
    // A point goes when each dependent is gone already or merely binds it. A centre left with one
    // dimension goes, and Visit takes that dimension along. A text that stays keeps its point, and
    // the insert point of a block is kept even with no dependents.
    const TQuRef<KYxNode> sketch = GetSketchOf(point);
    const auto block = TQuRefCast<KYxSketchRigidSetDef>(sketch);
    const auto lets = [&](const TQuRef<KYxNode>& dependent) {
        return !dependent || m_known.contains(dependent) ||
               (IsConstraint(dependent) && !TQuRefCast<KYxTextPointConstraint>(dependent));
    };
    return sketch && !(block && block->GetInsertPoint() == point) && std::ranges::all_of(point->GetDependents(), lets);
}
} // namespace kyx
