/*
 * Half of the draws add a mesh, the others a cloud or a Pick step for parts of meshes and clouds.
 */
#include "RandomArea.h"

namespace {
const RandomArea s_scans(2, [](Dice& dice, const KYxPart&) -> Steps {
    const double x = dice.Coordinate(), y = dice.Coordinate(), z = dice.Coordinate();
    const double length = dice.Size(), width = dice.Size();
    switch (dice.Below(4)) {
    case 0:
        // Both corners have the same z, so the cloud is flat.
        return {Line("cloud", x, y, z, x + length, y + width, z)};
    case 1:
        return {"text Pick 0x4 mesh-faces mesh-edges mesh-vertices mesh-midpoints cloud-points"};
    default:
        return {Line("mesh", x, y, z, x + length, y + width, z + dice.Size())};
    }
});
} // namespace
