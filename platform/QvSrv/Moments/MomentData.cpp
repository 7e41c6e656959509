/*
 * Computes the area, centroid, moments and principal axes of a section, and writes them as texts.
 * Compute integrates along each loop, adds or subtracts the loop by how many others lie around it,
 * and then moves the sums to the centroid. Only a run that gets to its end marks the results as
 * known. The numbers themselves have no unit attached; Write chooses one for each text.
 */
#include "QvSrv/Moments/MomentData.h"

#include "WyKernel/QuantityText.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Sketch/Loop.h"

#include <algorithm>
#include <numbers>

// --- The loops -------------------------------------------------------------------------------------------------------

QVxMomentLoopSet* QVxMomentData::AddLoopSet()
{
    // The set is on the heap, so the pointer stays good while the vector grows, until the set is
    // removed.
    return m_loopSets.emplace_back(std::make_unique<QVxMomentLoopSet>()).get();
}

QVxMomentLoopSet* QVxMomentData::GetLoopSet(int index) const
{
    // Any index out of range gives null, kNoLoopSet too. SetCurrentIndex, GetCurrentLoopSet and
    // RemoveLoopSet rely on that.
    return index >= 0 && index < GetLoopSetCount() ? m_loopSets[index].get() : nullptr;
}

int QVxMomentData::FindLoopSet(const QVxMomentLoopSet* set) const
{
    const auto found = std::ranges::find(m_loopSets, set, &std::unique_ptr<QVxMomentLoopSet>::get);
    return found == m_loopSets.end() ? kNoLoopSet : int(found - m_loopSets.begin());
}

void QVxMomentData::RemoveLoopSet(int index)
{
    if (!GetLoopSet(index))
        return;
    m_loopSets.erase(m_loopSets.begin() + index);
    // The index must keep pointing at the same set: with 3 current, removing 1 makes it 2, and
    // removing 3 leaves none.
    if (m_currentIndex == index)
        m_currentIndex = kNoLoopSet;
    else if (m_currentIndex > index)
        --m_currentIndex;
}

void QVxMomentData::ClearLoopSets()
{
    m_loopSets.clear();
    m_currentIndex = kNoLoopSet;
    Forget();
}

// --- Computing -------------------------------------------------------------------------------------------------------

namespace {
// All about the origin of the sketch.
struct SectionPart
{
    double area = 0;
    double x = 0, y = 0;           // the first moments
    double xx = 0, yy = 0, xy = 0; // the second ones: of y², of x² and of their product
    std::vector<PkGePoint3d> outline;
};

// Green's theorem turns each integral over the area into a sum along the boundary. For a square of
// side 2 with a corner at the origin, x grows only on the right side, by 2 * 2 * 2 / 2 = 4. With
// an area of 4 the centroid is at x = 1.
SectionPart Integrate(const KYxLoop& loop, const PkGeMatrix3d& toSketch)
{
    SectionPart part;
    for (const KYxCurve2Traversal& traversal : loop.GetTraversals()) {
        traversal.Walk([&](PkGePoint3d place, PkGeVector3d step) {
            const auto [x, y, z] = place.transformBy(toSketch);
            step.transformBy(toSketch);
            part.area += (x * step.y - y * step.x) / 2;
            part.x += x * x * step.y / 2;
            part.y -= y * y * step.x / 2;
            part.xx -= y * y * y * step.x / 3;
            part.yy += x * x * x * step.y / 3;
            part.xy += x * x * y * step.y / 2;
        });
        for (PkGePoint3d point : traversal.GetPoints())
            part.outline.push_back(point.transformBy(toSketch));
    }
    // A loop that runs clockwise gives every sum the wrong sign, so all six turn together.
    if (part.area < 0)
        for (double* sum : {&part.area, &part.x, &part.y, &part.xx, &part.yy, &part.xy})
            *sum = -*sum;
    return part;
}

// What regions share lies inside the section.
double GetOutline(const std::vector<KYxLoopPtr>& loops)
{
    double length = 0;
    // A side that another one runs back along is left out, and so is its partner. Two unit squares
    // with a common side give 8 - 2 = 6.
    for (const KYxLoopPtr& loop : loops)
        for (const KYxCurve2Traversal& side : loop->GetTraversals())
            if (std::ranges::none_of(loops, [&](const KYxLoopPtr& other) {
                    return std::ranges::any_of(other->GetTraversals(), [&](const KYxCurve2Traversal& otherSide) {
                        return side.IsBackOf(otherSide);
                    });
                }))
                length += side.GetLength();
    return length;
}

// Where the outline crosses a level, from left to right.
std::vector<double> FindCrossings(const std::vector<PkGePoint3d>& outline, double y)
{
    std::vector<double> crossings;
    for (size_t i = 0; i < outline.size(); ++i) {
        const PkGePoint3d &a = outline[i], &b = outline[(i + 1) % outline.size()];
        // A corner exactly on the level counts as below it, so a closed outline has an even number
        // of crossings. Level lines never pass the test, which also keeps the division from being
        // by zero.
        if ((a.y > y) != (b.y > y))
            crossings.push_back(a.x + (b.x - a.x) * (y - a.y) / (b.y - a.y));
    }
    std::ranges::sort(crossings);
    return crossings;
}

// How much of the inside of an outline lies inside the other one too. Outlines may touch, so that their corners don't
// tell.
double GetCommonShare(const std::vector<PkGePoint3d>& outline, const std::vector<PkGePoint3d>& other)
{
    constexpr int kLevels = 100;
    const auto [low, high] = std::ranges::minmax_element(outline, {}, &PkGePoint3d::y);
    double inside = 0, common = 0;
    for (int level = 0; level < kLevels; ++level) {
        const double y = low->y + (high->y - low->y) * (level + 0.4837) / kLevels; // where corners hardly ever are
        const std::vector<double> own = FindCrossings(outline, y), around = FindCrossings(other, y);
        // Sorted crossings bound the inside in pairs. A span from 0 to 4 against one from 3 to 9
        // adds 4 to inside and 1 to common, a share of 0.25.
        for (size_t i = 1; i < own.size(); i += 2) {
            inside += own[i] - own[i - 1];
            for (size_t j = 1; j < around.size(); j += 2)
                common += std::max(0.0, std::min(own[i], around[j]) - std::max(own[i - 1], around[j - 1]));
        }
    }
    return inside > 0 ? common / inside : 0;
}

enum class Place
{
    Beside,
    Inside,
    Across,
};
Place GetPlace(const SectionPart& part, const SectionPart& other)
{
    constexpr double kTouching = 0.01; // outlines are made of short lines
    // A larger region can't lie inside a smaller one. A part compared with itself ends here too,
    // so Compute needn't leave it out.
    if (part.area >= other.area)
        return Place::Beside; // or around it
    const double share = GetCommonShare(part.outline, other.outline);
    // A share of 0.005 is still beside and 0.995 already inside; 0.5 means that the outlines
    // cross.
    return share < kTouching ? Place::Beside : share > 1 - kTouching ? Place::Inside : Place::Across;
}
} // namespace

bool QVxMomentData::Compute(const std::vector<std::shared_ptr<const KYxLoop>>& loops, const PkGeMatrix3d& toSketch)
{
    // Every early return below thus leaves the results unknown, even though some members may have
    // changed by then.
    m_isKnown = false;
    std::vector<SectionPart> parts;
    for (const auto& loop : loops)
        parts.push_back(Integrate(*loop, toSketch));
    m_perimeter = GetOutline(loops);
    SectionPart sum;
    for (const SectionPart& part : parts) {
        // Each loop around this one turns the sign. An outer loop of 100 with a hole of 25 and an
        // island of 4 in the hole gives 100 - 25 + 4 = 79.
        double sign = 1;
        for (const SectionPart& other : parts) {
            const Place place = GetPlace(part, other);
            if (place == Place::Across)
                return false;
            if (place == Place::Inside)
                sign = -sign;
        }
        sum.area += sign * part.area;
        sum.x += sign * part.x;
        sum.y += sign * part.y;
        sum.xx += sign * part.xx;
        sum.yy += sign * part.yy;
        sum.xy += sign * part.xy;
    }
    // Also the way out when there are no loops. The divisions by the area below need it.
    if (sum.area <= 1e-12)
        return false;

    m_area = sum.area;
    const auto withoutNoise = [](double value, double size) { return std::abs(value) > 1e-12 * size ? value : 0; };
    m_centroid = {withoutNoise(sum.x / m_area, m_perimeter), withoutNoise(sum.y / m_area, m_perimeter), 0};
    // These stay about the origin of the sketch. The ones below are moved to the centroid by the
    // parallel axis theorem: the square of side 2 has 16/3 here and 16/3 - 4 * 1 = 4/3 there.
    m_moments[0] = sum.xx;
    m_moments[1] = sum.yy;
    m_moments[2] = withoutNoise(sum.xy, sum.xx + sum.yy);

    // The axes about which a turn about the centroid changes nothing at first.
    const double xx = sum.xx - m_area * m_centroid.y * m_centroid.y, yy = sum.yy - m_area * m_centroid.x * m_centroid.x,
                 xy = sum.xy - m_area * m_centroid.x * m_centroid.y;
    const double slant = std::abs(xy) > 1e-12 * (xx + yy) ? xy : 0; // of a square every axis is one: X is as good
    // The product of inertia vanishes about axes turned by this angle. With xx = yy = 5 and xy = 1
    // it is -π/4, which the next step makes π/4; the principal moments are then 4 and 6.
    m_angle = slant == 0 ? 0 : std::atan2(-2 * slant, xx - yy) / 2;
    // A quarter turn leads to the other principal axis, so the angle can be brought between -π/4
    // and π/4, which makes the first axis the one nearest to X. The small margin makes both limits
    // come out as π/4 despite rounding.
    if (m_angle > std::numbers::pi / 4 + 1e-12)
        m_angle -= std::numbers::pi / 2;
    else if (m_angle <= -std::numbers::pi / 4 + 1e-12)
        m_angle += std::numbers::pi / 2;
    const double cosine = std::cos(m_angle), sine = std::sin(m_angle);
    m_axes[0] = {cosine, sine, 0};
    m_axes[1] = {-sine, cosine, 0};
    m_principal[0] = xx * cosine * cosine + yy * sine * sine - 2 * xy * sine * cosine;
    // Turning the axes doesn't change the sum of the two moments.
    m_principal[1] = xx + yy - m_principal[0];
    return m_isKnown = true;
}

// --- Texts -----------------------------------------------------------------------------------------------------------

KYxUnitSimple QVxMomentData::GetUnit(EDisplayUnit unit)
{
    switch (unit) {
    case Inch:
        return KYxUnitSimple::Inch;
    case Foot:
        return KYxUnitSimple::Foot;
    case Centimetre:
        return {KYxUnitSimple::Metre, 0.01};
    case Millimetre:
        return {KYxUnitSimple::Metre, 0.001};
    case Metre:
        return KYxUnitSimple::Metre;
    case Micron:
        return KYxUnitSimple::Micron;
    default:
        return {};
    }
}

std::wstring QVxMomentData::Write(double value, int power, EDisplayUnit unit) const
{
    const KYxUnitContext context(m_units);
    KYxUnitComplex written(unit ? GetUnit(unit) : context.System().Length());
    const KYxUnitComplex length = written;
    // The unit starts as a length, so a fourth power needs three more of them and a plain length
    // none.
    written.Combine(length, power - 1);
    const bool hasDecimalsOfDocument = power == 1 && !unit;
    return hasDecimalsOfDocument ? KYxUnitUtil::ConvertAndDisplayDouble(context, nullptr, written, value)
                                 : KYxUnitUtil::DisplayQuantity(context, written, value);
}

std::array<std::wstring, 4> QVxMomentData::WriteMoments(EDisplayUnit unit) const
{
    // The product stands twice, as in a symmetric matrix of two rows.
    const std::wstring both = Write(m_moments[2], 4, unit);
    return {Write(m_moments[0], 4, unit), both, both, Write(m_moments[1], 4, unit)};
}

std::wstring QVxMomentData::GetAngleStr() const
{
    const KYxUnitContext context(m_units);
    return KYxUnitComplex(context.System().Angle()).ReconstructString(context, m_angle, KYxUnitSimple::ValueWithUnit);
}
