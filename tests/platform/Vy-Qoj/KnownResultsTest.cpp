// A model that is computed again takes what hasn't changed from the last time.
#include "Vy-Qoj/KnownResults.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"

#include <gtest/gtest.h>

TEST(KnownResults, OnlyWhatIsMadeOfOtherThingsIsMadeAgain)
{
    VYxKnownResults known;
    const auto make = [&](uint64_t owner, double length, vyx::BooleanOp operation) {
        // Lives until the lambda returns, so the boxes and the combination are both made while the
        // known results are in use.
        const VYxKnownResults::Use use(known);
        const VYxBODY plate = vyx::create_box({0, 0, 0}, {length, 3, 2}, {1, owner});
        return vyx::combine(plate, std::vector{vyx::create_box({1, 1, 1}, {2, 2, 5}, {2, owner})}, operation);
    };
    const struct
    {
        const char* name;
        double length;
        vyx::BooleanOp operation;
        double volume;
        bool isKnown;
    } cases[] = {
        {"the first time", 4, vyx::BooleanOp::Subtract, 23, false},
        {"the same", 4, vyx::BooleanOp::Subtract, 23, true},
        {"another operation", 4, vyx::BooleanOp::Unite, 27, false},
        {"another size", 5, vyx::BooleanOp::Unite, 33, false},
        {"the first one, of which nothing was left", 4, vyx::BooleanOp::Subtract, 23, false},
    };
    uint64_t owner = 100;
    VYxBODY before;
    std::shared_ptr<const VYxMesh> meshBefore;
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        // Each round has a new owner in its ids, so a known result must be found although the
        // owner differs.
        const VYxBODY body = make(++owner, each.length, each.operation);
        EXPECT_NEAR(vyx::get_mass_properties(body).volume, each.volume, 1e-9);
        const std::shared_ptr<const VYxMesh> mesh = vyx::facet_body(body);
        // Compares pointers. As meshBefore keeps the last mesh alive, a new one can't turn up at
        // the same address.
        EXPECT_EQ(mesh == meshBefore, each.isKnown);
        // The first round has no body before it to ask for faces.
        const bool isSameFace = before && vyx::get_all_faces(body).front() == vyx::get_all_faces(before).front();
        EXPECT_FALSE(isSameFace) << "it belongs to another body";
        before = body;
        meshBefore = mesh;
    }
}
