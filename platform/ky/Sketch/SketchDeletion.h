// Finds what goes with objects of a sketch that are deleted: what is drawn through them, what binds them, and the
// points that served nothing else.
#pragma once

#include "WyKernel/Node.h"

#include <set>

namespace kyx {

class SketchDeletion
{
public:
    explicit SketchDeletion(const std::vector<TQuRef<KYxNode>>& objects);

    // Whatever depends on another one comes before it.
    const std::vector<TQuRef<KYxNode>>& GetAll() const { return m_all; }

    static TQuRef<KYxNode> GetSketchOf(const TQuRef<KYxNode>& object); // in the plane or in space; empty without one

private:
    void Visit(const TQuRef<KYxNode>& object);
    bool GoesWith(const TQuRef<KYxNode>& object, const TQuRef<KYxNode>& dependent) const;
    void VisitBound(const TQuRef<KYxNode>& constraint); // that is there only for what the constraint holds
    void VisitUnused();
    bool IsUnused(const TQuRef<KYxNode>& point) const;

    std::vector<TQuRef<KYxNode>> m_all;
    std::set<TQuRef<KYxNode>> m_known;
    std::set<TQuRef<KYxNode>> m_perhapsUnused; // points
};

} // namespace kyx
