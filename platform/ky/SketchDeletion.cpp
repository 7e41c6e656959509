/*
 * Walks from the objects to be deleted through their dependents and collects what has to go with
 * them. Each object enters the list after its dependents, so the list can be deleted from front to
 * back. Points that the deleted geometry used are only noted on the way. Whether they go too is
 * decided at the end, when it is known what else is going.
 */
#include "ky/SketchDeletion.h"

#include "ky/Picture.h"
#include "ky/PlanarSketch.h"
#include "ky/RigidSetInstance2.h"
#include "ky/String.h"

#include <algorithm>

namespace kyx {
SketchDeletion::SketchDeletion(const std::vector<TQuRef<KYxNode>>& objects)
{
    for (const TQuRef<KYxNode>& object : objects)
        Visit(object);
    VisitUnused();
}

void SketchDeletion::Visit(const TQuRef<KYxNode>& object)
{
    // A text is reached through its constraint. The constraint visits its dependents, so it comes
    // back to this text; by then the constraint is known, the inner call returns at once and the
    // text is listed before it.
    if (const auto text = TQuRefCast<KYxString>(object); text && text->GetConstraint())
        Visit(text->GetConstraint()); // which takes the text along
    if (const auto picture = TQuRefCast<KYxPicture>(object); picture && picture->GetFrame())
        Visit(picture->GetFrame());
    // The object is marked before its dependents are visited, so that circular paths end and
    // nothing is listed twice.
    if (!object || !m_known.insert(object).second)
        return;
    const auto geometry = TQuRefCast<KYxGeometry2>(object);
    for (const TQuRef<KYxNode>& dependent : object->GetDependents()) {
        // Features stay as they were at last, like those that are made from other things that are gone. So does what
        // other sketches have taken over, but not their points on a block that no longer has these.
        const auto drawn = TQuRefCast<KYxGeometry2>(dependent);
        const bool goes = drawn ? drawn->GetPlanarSketch() == geometry->GetPlanarSketch() ||
                                      TQuRefCast<KYxRigidSetInstanceGeom2>(drawn)
                                : TQuRefCast<KYxConstraint2>(dependent) || TQuRefCast<KYxString>(dependent) ||
                                      TQuRefCast<KYxPicture>(dependent);
        if (goes)
            Visit(dependent);
    }
    if (geometry) {
        for (const TQuRef<KYxGeometry2>& owned : geometry->GetOwned())
            Visit(owned);
        for (const TQuRef<KYxNode>& dependency : geometry->GetDependencies())
            if (const auto point = TQuRefCast<KYxPoint2>(dependency))
                m_perhapsUnused.insert(point);
    }
    m_all.push_back(object);
    if (const auto constraint = TQuRefCast<KYxConstraint2>(object))
        VisitBound(*constraint);
}

void SketchDeletion::VisitBound(const KYxConstraint2& constraint)
{
    const auto* text = dynamic_cast<const KYxTextPointConstraint*>(&constraint);
    if (text && text->IsIntact())
        m_perhapsUnused.insert(text->GetPoint());
    // The lines of a picture frame go together: deleting one takes the constraint along, and the
    // constraint takes the other lines.
    if (dynamic_cast<const KYxPictureFrameConstraint*>(&constraint))
        for (const TQuRef<KYxGeometry2>& each : constraint.GetGeometries())
            if (TQuRefCast<KYxLine2>(each))
                Visit(each);
}

void SketchDeletion::VisitUnused()
{
    // A constraint between two of the points keeps neither of them, unless something else keeps the other.
    for (size_t before = 0; before != m_perhapsUnused.size();) {
        // Dropping one point can save another, so passes repeat until one drops nothing. Say A and
        // B share a constraint and a remaining line uses B: the first pass may keep A and drop B,
        // and the next drops A, since B no longer goes.
        before = m_perhapsUnused.size();
        std::erase_if(m_perhapsUnused, [&](const TQuRef<KYxPoint2>& point) { return !IsUnused(point); });
    }
    // Visiting can add points to the set, so the loop runs over a copy, with just the points that
    // passed the test.
    for (const TQuRef<KYxPoint2>& point : std::set(m_perhapsUnused))
        Visit(point);
}

bool SketchDeletion::IsUnused(const TQuRef<KYxPoint2>& point) const
{
    const TQuRef<KYxPlanarSketch> sketch = point->GetPlanarSketch();
    return sketch && sketch->CanDelete(point) &&
           std::ranges::all_of(point->GetDependents(), [&](const TQuRef<KYxNode>& dependent) {
               if (!dependent || m_known.contains(dependent))
                   return true;
               const auto constraint = TQuRefCast<KYxConstraint2>(dependent);
               // A text constraint that stays keeps its point. Another constraint doesn't, as long
               // as all it binds is gone or about to go.
               return constraint && !TQuRefCast<KYxTextPointConstraint>(constraint) &&
                      std::ranges::all_of(constraint->GetGeometries(), [&](const TQuRef<KYxGeometry2>& bound) {
                          return !bound || m_known.contains(bound) ||
                                 m_perhapsUnused.contains(TQuRefCast<KYxPoint2>(bound));
                      });
           });
}
} // namespace kyx
