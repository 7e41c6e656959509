// Which interfaces of two components belong together: those of one type that share a name, and of composites all that
// do. A click mostly only says which components are meant, so the best match is made, or the next one when that can't
// be kept. An interface that was clicked itself comes before all others: in its hole, at its glyph or in the browser.
// First things first, the better one
// 1. holds the component, which motions don't;
// 2. has fewer bolts in its hole, so that each bolt of a row gets its own;
// 3. is of more interfaces, which say more of the place;
// 4. leads to a better place, along with the matches that are made already and those that can follow without a turn: to
//    a free one, where it lies in no other component; where it lies on its partner instead of only being flush with it;
//    where all its holes find others, if they fit only with a turn, as those of a cover that was drawn crosswise; where
//    it doesn't turn away from a face, or a hole, that it could meet as it lies; where it doesn't turn over onto its
//    equal, or another size of it; over which its hole was put already, and where an insert holds it, if one can do so
//    beside an axis; and to which it has the shortest way;
// 5. is of an interface that nothing holds yet.
// Since people put a component about where it belongs, the way is that of its whole body, turns included. It is longer
// by as much as the component would lie in its partner, and by a share of its length for each of its holes that finds
// no other: a strip may go on over the last holes of another one, and a lever hang on one. What was only put aside, or
// farther off than it is long, comes to all holes that it can meet.
// What leans as little as ends that were drawn by eye doesn't turn, and doesn't overlap. Straight edges and corners are
// no holes: what meets there lies side by side.
#pragma once

#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/AssyGeometry.h"

#include <optional>

struct QVxInterfaceMatch
{
    struct Pick
    {
        TQuRef<KYxComponentInstance> instance;
        TQuRef<KYxCompInterfaceConstraint> interface; // that was clicked, or a composite
        std::optional<PkGePoint3d> point;             // that was clicked instead, in the component's coordinates
    };
    // The best one comes first.
    static std::vector<QVxInterfaceMatch> FindAll(const KYxAssembly& assembly, const Pick& first, const Pick& second);

    std::vector<std::pair<KYxAssembly::Matched, KYxAssembly::Matched>> pairs; // several only of composites
    std::vector<std::pair<KYxAssyGeometry, KYxAssyGeometry>> ways;            // of faces and holes: from where to where
};
