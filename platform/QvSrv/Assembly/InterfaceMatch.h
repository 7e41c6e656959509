// Which interfaces of two components belong together: those of one type that share a name, and of composites all that
// do. A click mostly only says which components are meant, so the best match is made, or the next one when that can't
// be kept. An interface that was clicked itself comes before all others: in its hole, at its glyph or in the browser.
// First things first, the better one
// 1. holds the component, which motions don't;
// 2. has fewer bolts in its hole, so that each bolt of a row gets its own;
// 3. is of more interfaces, which say more of the place;
// 4. leads to a better place, along with the matches that are made already and those that can follow: to a free one,
//    where it lies in no other component, though others may touch the same face; where it needn't turn over to meet an
//    equal part, whose interface is there for others; where more faces hold the component, so that it can't slide
//    (mated ones only do where they meet, not where they lie beside each other in one plane); where no hole or bolt
//    turns over; where it lies on its partner instead of only being flush with it; and to which it has the shortest
//    way, turns included, since people put a component about where it belongs.
// A turn as small as that of ends which were drawn by eye is none, and so is what overlaps by it.
// Of several equal holes those are meant before which the component was put. The more of its own find free ones in a
// place, the longer the way there may be, turns included. From beside its partner, or from farther off than it is long,
// it goes to where most of them do. Straight edges and corners are no holes: what meets there lies side by side.
#pragma once

#include "ky/Assembly/Assembly.h"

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
};
