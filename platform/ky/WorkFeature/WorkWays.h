// Which way the inputs of a work feature go. The kernel may run an edge the other way when something else changes, and
// the user may flip a plane. Neither has moved then, and what is made from them keeps its side.
#pragma once

#include "ky/Sketch3d/Geometry3.h"

class KYxWorkWays : public KYxAttribute
{
    TQU_META(KYxWorkWays)

public:
    struct Way
    {
        PkGeVector3d direction{};
        bool isReversed = false; // of the two ways that it can go without moving, the second one
        bool isTurned = false;   // the feature takes it the other way round

        bool operator==(const Way&) const = default;
    };
    using Geometry = std::vector<std::unique_ptr<PkGeEntity3d>>;

    KYxWorkWays();

    // Turns the inputs round that go another way than when the feature was made.
    static void Keep(KYxGeometry3& feature, Geometry& inputs);
    static void Forget(const KYxGeometry3& feature);                    // it is made anew
    static void Copy(const KYxGeometry3& from, const KYxGeometry3& to); // which has the same inputs, as they go now

private:
    TQuValue<std::vector<Way>> m_ways{this, {}, "ways"};
};

template <class Archive> void TQuFields(Archive& archive, KYxWorkWays::Way& way)
{
    archive(way.direction, way.isReversed, way.isTurned);
}
