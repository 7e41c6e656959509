// Where a step with the triad takes the triad and the object that moves with it.
#include "Command/MoveRotate/XfmMoveData.h"

#include <numbers>

namespace {
using T = WAxTriadTypes;
// Runs a table of steps on QVx3dXfmMoveData and compares where the triad and the object end up.
// Each step is played on three fresh sets of data: one with the object away from the triad, one
// with both at the same placement, and one where the triad moves alone. MakeData sets the start,
// and Accept makes it the base that Revert returns to. The last test covers the texts for zero
// that the data takes from the document's unit manager.
constexpr double kRightAngle = std::numbers::pi / 2;

// The turn is applied first and the shift after it, so the origin lands on (x,y,z) whatever the
// turn is: At(1,0,0,90°) takes the local point (1,0,0) to (1,1,0).
PkGeMatrix3d At(double x, double y, double z, double turn = 0)
{
    return PkGeMatrix3d().setToTranslation({x, y, z}) * PkGeMatrix3d().setToRotation(turn, PkGeVector3d::kZAxis);
}

// The triad stands at (1,0,0), turned by 90° about Z: its X points along Y, its Y against X.
QVx3dXfmMoveData MakeData(const PkGeMatrix3d& object)
{
    QVx3dXfmMoveData data(nullptr);
    data.pendingTriadXform = At(1, 0, 0, kRightAngle);
    data.pendingObjectXform = object;
    // Without this the start would still count as a pending move, and Revert would have nothing of
    // ours to go back to.
    data.Accept();
    return data;
}

struct Case
{
    const char* step;
    void (*run)(QVx3dXfmMoveData& data);
    PkGeMatrix3d triad, object; // the object was at (1,5,0), not turned
};

// With local X along world Y and local Y against world X, 5 along DragY takes the origin from 1 to
// -4 in X. A free offset is in world axes instead. In XZ the first value goes along Z and the
// second along X, so (2,3) ends at (1,3,2). The turn about Z swings the object, 5 away in Y, to 5
// away against X: (-4,0,0).
const Case kSteps[] = {
    {"along an arrow", [](auto& data) { data.SetAxialOffset(5, T::DragY); }, At(-4, 0, 0, kRightAngle), At(-4, 5, 0)},
    {"freely", [](auto& data) { data.SetFreeOffset(0, 5, 0); }, At(1, 5, 0, kRightAngle), At(1, 10, 0)},
    {"in XY", [](auto& data) { data.SetPlanarOffset(2, 3, T::PlaneXY); }, At(-2, 2, 0, kRightAngle), At(-2, 7, 0)},
    {"in XZ", [](auto& data) { data.SetPlanarOffset(2, 3, T::PlaneXZ); }, At(1, 3, 2, kRightAngle), At(1, 8, 2)},
    {"in YZ", [](auto& data) { data.SetPlanarOffset(2, 3, T::PlaneYZ); }, At(-1, 0, 3, kRightAngle), At(-1, 5, 3)},
    {"about Z", [](auto& data) { data.SetRotation(kRightAngle, T::ZAxis); }, At(1, 0, 0, 2 * kRightAngle),
     At(-4, 0, 0, kRightAngle)},
    {"the last value counts",
     [](auto& data) {
         // A new offset replaces the one before; if they added up, the triad would stand at
         // (-4,9,0).
         data.SetAxialOffset(9, T::DragX);
         data.SetAxialOffset(5, T::DragY);
     },
     At(-4, 0, 0, kRightAngle), At(-4, 5, 0)},
    {"typed values add up",
     [](auto& data) {
         data.SetTypedComponent(2, T::XAxis);
         data.SetTypedComponent(3, T::ZAxis);
     },
     At(1, 2, 3, kRightAngle), At(1, 7, 3)},
    {"coordinates of the origin",
     [](auto& data) {
         // In this mode a value is a world coordinate of the origin and not a distance: Y becomes
         // 7, Z becomes 2, and X stays 1.
         data.redefineMode = true;
         data.SetTypedComponent(7, T::YAxis);
         data.SetTypedComponent(2, T::ZAxis);
     },
     At(1, 7, 2, kRightAngle), At(1, 12, 2)},
};

TEST(XfmMoveData, StepsMoveTheTriadAndWhatMovesWithIt)
{
    for (const Case& step : kSteps) {
        SCOPED_TRACE(step.step);
        QVx3dXfmMoveData data = MakeData(At(1, 5, 0));
        step.run(data);
        EXPECT_TRUE(data.pendingTriadXform.isEqualTo(step.triad));
        EXPECT_TRUE(data.pendingObjectXform.isEqualTo(step.object));
        EXPECT_TRUE(data.IsMovePending());
        data.Revert();
        EXPECT_FALSE(data.IsMovePending());
        EXPECT_TRUE(data.pendingObjectXform.isEqualTo(At(1, 5, 0)));

        // An object that starts with the triad's placement must end with it too, turn included.
        QVx3dXfmMoveData same = MakeData(At(1, 0, 0, kRightAngle));
        step.run(same);
        EXPECT_TRUE(same.pendingObjectXform.isEqualTo(same.pendingTriadXform)) << "what stands there stays there";

        QVx3dXfmMoveData triadOnly = MakeData(At(1, 5, 0));
        triadOnly.SetMoveTriadOnly(true);
        step.run(triadOnly);
        // Accepting shows that the object's base, too, is untouched by a step of the triad alone.
        triadOnly.Accept();
        EXPECT_TRUE(triadOnly.baseTriadXform.isEqualTo(step.triad));
        EXPECT_TRUE(triadOnly.baseObjectXform.isEqualTo(At(1, 5, 0)));
    }
}

TEST(XfmMoveData, FieldsBeginWithNothingInTheUnitsOfTheDocument)
{
    using U = KYxUnitSimple;
    // A suffix is expected for millimetres, inches, degrees and radians; a metre scaled by 0.01
    // and gradians get a bare zero.
    const struct
    {
        U length, angle;
        const wchar_t *lengthText, *angleText;
    } cases[] = {
        {{U::Metre, 0.001}, U::Degree, L"0 mm", L"0 deg"},
        {U::Inch, U::Radian, L"0 in", L"0 rad"},
        {{U::Metre, 0.01}, U::Gradian, L"0", L"0"},
    };
    TQuDatabase database;
    for (const auto& each : cases) {
        KYxUnitSystem system;
        system.SetLength(each.length);
        system.SetAngle(each.angle);
        const TQuRef<KYxUnitManager> units = TQuNew<KYxUnitManager>(database.MainSegment());
        units->SetSystem(system);
        const QVx3dXfmMoveData data(units);
        EXPECT_EQ(data.zeroLengthText, each.lengthText);
        EXPECT_EQ(data.zeroAngleText, each.angleText);
    }
}
} // namespace
