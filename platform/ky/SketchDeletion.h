// Finds what goes with objects of a plane sketch that are deleted: what is drawn through them, what binds them, and the
// points that served nothing else.
#pragma once

#include "ky/Geometry2.h"

#include <set>

class KYxConstraint2;

namespace kyx {
class SketchDeletion
{
public:
    explicit SketchDeletion(const std::vector<TQuRef<KYxNode>>& objects);

    // Whatever depends on another one comes before it.
    const std::vector<TQuRef<KYxNode>>& GetAll() const { return m_all; }

private:
    void Visit(const TQuRef<KYxNode>& object);
    void VisitBound(const KYxConstraint2& constraint); // that is there only for what the constraint holds
    void VisitUnused();
    bool IsUnused(const TQuRef<KYxPoint2>& point) const;

    std::vector<TQuRef<KYxNode>> m_all;
    std::set<TQuRef<KYxNode>> m_known;
    std::set<TQuRef<KYxPoint2>> m_perhapsUnused;
};
} // namespace kyx
