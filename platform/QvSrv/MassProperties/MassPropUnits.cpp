/*
 * Turns computed mass properties into texts in the units of a document. Initialize clears the
 * object, finds the units, and writes each value that the state has. The inertia is told about the
 * centre and, moved by AboutOrigin, about the origin; the principal moments are the eigenvalues of
 * the first. Derived classes add to the texts through the precision strings and InitializeStrings,
 * which runs last.
 */
#include "QvSrv/MassProperties/MassPropUnits.h"

#include "KU/MaterialStyle.h"
#include "ZOSrv/Preferences/ReportPreferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/PlaceholderComponent.h"
#include "ky/Component/Component.h"
#include "ky/Component/MassTexts.h"

#include <numbers>

namespace {
using Matrix = std::array<std::array<double, 3>, 3>;

// Of a symmetric matrix, the smallest first.
std::array<double, 3> GetEigenvalues(const Matrix& m)
{
    // The trigonometric solution: the eigenvalues are the mean plus 2·size times the cosines of
    // three angles that lie 120° apart. For the diagonal 1, 2, 6 the mean is 3, squares 14, size
    // 1.528 and the determinant 6, which gives 6 as the largest, 1 as the smallest and 2 between
    // them.
    const double mean = (m[0][0] + m[1][1] + m[2][2]) / 3;
    Matrix rest = m;
    double squares = 0;
    for (int row = 0; row < 3; ++row) {
        rest[row][row] -= mean;
        for (int column = 0; column < 3; ++column)
            squares += rest[row][column] * rest[row][column];
    }
    const double size = std::sqrt(squares / 6);
    // All three are equal then, as for a ball. Going on would divide by a size of almost 0. The
    // comparison also holds for a matrix of zeros.
    if (size <= 1e-12 * std::abs(mean))
        return {mean, mean, mean};
    const double determinant = rest[0][0] * (rest[1][1] * rest[2][2] - rest[1][2] * rest[2][1]) -
                               rest[0][1] * (rest[1][0] * rest[2][2] - rest[1][2] * rest[2][0]) +
                               rest[0][2] * (rest[1][0] * rest[2][1] - rest[1][1] * rest[2][0]);
    // Rounding can push the quotient slightly past 1, where acos gives NaN.
    const double angle = std::acos(std::clamp(determinant / 2 / (size * size * size), -1.0, 1.0)) / 3;
    const double largest = mean + 2 * size * std::cos(angle);
    const double smallest = mean + 2 * size * std::cos(angle + 2 * std::numbers::pi / 3);
    // The three add up to the trace, 3 · mean, which leaves the middle one.
    return {smallest, 3 * mean - largest - smallest, largest};
}

Matrix AboutOrigin(const VYxMassPropState& state)
{
    // The parallel axis theorem, without the added mass. With a mass of 2 and the centre at (3, 0,
    // 0), Iyy and Izz grow by 18 and Ixx stays.
    const double mass = state.mass - state.addedMass;
    Matrix moved = state.inertia;
    const PkGeVector3d place = state.center.asVector();
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            moved[row][column] +=
                mass * ((row == column ? place.lengthSqrd() : 0) - state.center[row] * state.center[column]);
    return moved;
}

// "(Error = 0.000000%)" would tell nothing.
bool IsNotable(double error)
{
    // Half of the sixth decimal of a percentage. An error of 1e-9 is 0.0000001% and isn't told;
    // 1e-8 is 0.000001% and is.
    return error * 100 >= 0.5e-6;
}
} // namespace

bool QVxMassPropUnits::Initialize(const VYxMassPropState& state, const ZOxSceneDoc* document, CString* material,
                                  const TQuRef<KYxComponentInstance>& component, const PkGeMatrix3d& transform,
                                  const double* densityOfPage)
{
    // Comes first, so that no text of an earlier call is left when one of the returns below is
    // taken.
    Initialize();
    const TQuRef<KYxDesignUnit> unit = document ? KYxDesignUnit::Of(document->GetTQuDb()) : nullptr;
    if (!unit)
        return false;
    if (material) {
        const TQuRef<KYxPlaceholderComponent> placeholder = KYxPlaceholderComponent::Of(component);
        const TQuRef<ZOxStyle> style =
            placeholder ? KUxStylesManager::FindStyle(document->GetTQuDb(), placeholder->GetMaterial())
                        : TQuRef<ZOxStyle>(ZOxMaterialStyle::GetActive(document->GetTQuDb()));
        *material = style ? style->GetStyleName() : std::wstring();
    }

    const KYxMassPropTexts texts(unit->GetUnitManager());
    if (const double value = densityOfPage ? *densityOfPage : state.density; value > 0)
        density = texts.Density(value);
    if (!state.valid)
        return false; // the material is known all the same

    using State = VYxMassPropState;
    volumeError = state.volumeError;
    areaError = state.areaError;
    if (state.Has(State::Volume))
        volume = texts.Volume(state.volume);
    if (state.Has(State::Volume) && IsNotable(volumeError))
        volume += VolumeCalcPrecisionString();
    if (state.Has(State::Area))
        area = texts.Area(state.area);
    if (state.Has(State::Area) && IsNotable(areaError))
        area += AreaCalcPrecisionString();
    if (state.Has(State::Mass))
        mass = texts.Mass(state.mass);
    // A mass that the user has set doesn't depend on the computed volume, so the error of the
    // volume says nothing about it.
    if (state.Has(State::Mass) && state.massStatus != State::Overridden && IsNotable(volumeError))
        mass += VolumeCalcPrecisionString(); // from which it follows

    const VYxMassPropState placed = kyx::Place(state, transform.inverse());
    if (state.Has(State::Center))
        for (int axis = 0; axis < 3; ++axis)
            center[axis] = texts.Length(placed.center[axis]);
    if (state.Has(State::Inertia)) {
        // The tensor holds its products with a minus, as AboutOrigin subtracts them, so the
        // positive convention turns their sign. The diagonal keeps its own.
        const double sign = ZOxReportPreferences().GetPosIntConvention() ? -1 : 1;
        const auto tellTensor = [&](const Matrix& tensor, Tensor& moments) {
            // Products this small beside the trace come from rounding, and are written as 0.
            const double noise = 1e-9 * (tensor[0][0] + tensor[1][1] + tensor[2][2]);
            for (int row = 0, next = 0; row < 3; ++row)
                for (int column = 0; column <= row; ++column) {
                    const double moment = tensor[row][column] * (row == column ? 1 : sign);
                    moments[next++] = texts.Moment(std::abs(moment) > noise ? moment : 0);
                }
        };
        tellTensor(placed.inertia, centralInertia);
        tellTensor(AboutOrigin(placed), globalInertia);
        const std::array<double, 3> principal = GetEigenvalues(placed.inertia);
        // The radius is √(moment / mass): 50 and 2 give 5. An eigenvalue that rounding took below
        // 0 counts as 0.
        const double inertMass = placed.mass - placed.addedMass;
        for (int axis = 0; axis < 3; ++axis) {
            principalMoments[axis] = texts.Moment(principal[axis]);
            radiiOfGyration[axis] =
                texts.Length(inertMass > 0 ? std::sqrt(std::max(principal[axis], 0.0) / inertMass) : 0);
        }
    }
    InitializeStrings();
    return true;
}
