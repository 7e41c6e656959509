/*
 * Checks matrices, vector rotations and boxes with cases where a simple formula fails: scaling
 * inside an inverse, opposite vectors and an empty box.
 */
#include "pkge232/Geometry3d.h"
#include "pkge232/BBox.h"

#include <numbers>

TEST(Matrix, InverseUndoesAnyPlacement)
{
    PkGeMatrix3d placement;
    // The scaling is applied after the rotation, so a transposed rotation alone would not be the
    // inverse.
    placement.setToRotation(1.1, {1, 2, 3}, {4, -5, 6}).preMultBy(PkGeMatrix3d().setToScaling(2.5, {1, 1, 0}));
    EXPECT_TRUE((placement * placement.inverse()).isEqualTo(PkGeMatrix3d::kIdentity));
    EXPECT_TRUE((placement.inverse() * placement).isEqualTo(PkGeMatrix3d::kIdentity));
}

TEST(Matrix, RotationTurnsAboutItsCentre)
{
    const auto quarter = PkGeMatrix3d().setToRotation(std::numbers::pi / 2, PkGeVector3d::kZAxis, {1, 1, 0});
    EXPECT_TRUE((quarter * PkGePoint3d{2, 1, 5}).isEqualTo({1, 2, 5}));
}

TEST(Vector, TurnsOntoAnyOther)
{
    const PkGeVector3d from{0, 0, 2};
    // Parallel and opposite vectors have a cross product of zero and so give no axis. The length 2
    // of from is kept.
    for (const PkGeVector3d& to : {PkGeVector3d{1, 2, 3}, PkGeVector3d{0, 0, 5}, PkGeVector3d{0, 0, -1}})
        EXPECT_TRUE((from.rotateTo(to) * from).isEqualTo(to.normal() * 2)) << to.x << " " << to.z;
    // For opposite vectors the caller can choose the axis, which then stays where it is.
    const PkGeMatrix3d aboutX = from.rotateTo({0, 0, -1}, PkGeVector3d::kXAxis);
    EXPECT_TRUE((aboutX * PkGeVector3d::kXAxis).isEqualTo(PkGeVector3d::kXAxis));
}

TEST(Box, EmptyStaysEmptyWhenTransformed)
{
    EXPECT_TRUE(BBox().TransformedBy(PkGeMatrix3d().setToTranslation({1, 2, 3})).IsEmpty());
}
