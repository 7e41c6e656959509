// What is extruded from outlines, as points tell that lie in them.
#include "SketchPen.h"
#include "Vy-Qoj/Description.h"
#include "Vy-Qoj/Geometry.h"
#include "ky/Part/Body.h"
#include "ky/Part/Extrusion.h"
#include "ky/Sketch/Spline2.h"

#include <gtest/gtest.h>

#include <functional>
#include <numbers>
#include <numeric>
#include <random>

namespace {
struct DrawnShape
{
    std::string name;
    std::function<bool(double x, double y)> holds;
};

// Shapes in places that nobody chose. Those with corners may have lines that lead through them.
class Drawer
{
public:
    Drawer(const SketchPen& pen, uint32_t seed) : m_pen(pen), m_random(seed) {}

    double Between(double from, double to) { return std::uniform_real_distribution(from, to)(m_random); }

    DrawnShape Draw()
    {
        const double x = Between(0, 10), y = Between(0, 10), size = Between(0.5, 5);
        std::ostringstream name;
        name << " at " << x << " " << y << " size " << size;
        if (Between(0, 1) < 0.4) {
            m_pen.sketch->NewCircle(m_pen.At(x, y), size);
            return {"circle" + name.str(), [=](double px, double py) { return std::hypot(px - x, py - y) < size; }};
        }
        const int count = int(Between(3, 7));
        std::vector<PkGePoint2d> corners;
        for (int i = 0; i < count; ++i) {
            const double angle = 2 * std::numbers::pi * (i + Between(0.1, 0.9)) / count,
                         radius = size * Between(0.5, 1.4);
            corners.push_back({x + radius * std::cos(angle), y + radius * std::sin(angle)});
        }
        for (int i = 0; i < count; ++i) {
            const PkGePoint2d &from = corners[i], &to = corners[(i + 1) % count];
            m_pen.Line(from.x, from.y, to.x, to.y);
        }
        const auto holds = [corners](double px, double py) {
            bool isInside = false;
            for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++)
                if ((corners[i].y > py) != (corners[j].y > py) && px < corners[i].x + (corners[j].x - corners[i].x) *
                                                                                          (py - corners[i].y) /
                                                                                          (corners[j].y - corners[i].y))
                    isInside = !isInside;
            return isInside;
        };
        const PkGeVector2d way = corners[2] - corners[0];
        const auto isInside = [&](double part) {
            const PkGePoint2d place = corners[0] + way * part;
            return holds(place.x, place.y);
        };
        if (Between(0, 1) < 0.4 && isInside(0.02) && isInside(0.3) && isInside(0.7) && isInside(0.98)) {
            // A line leads from corner to corner, and goes on a little.
            const PkGePoint2d from = corners[0] + way * -Between(0, 0.1), to = corners[2] + way * Between(0, 0.1);
            m_pen.Line(from.x, from.y, to.x, to.y);
            name << " divided";
        }
        return {std::to_string(count) + " corners" + name.str(), holds};
    }

private:
    const SketchPen& m_pen;
    std::mt19937 m_random;
};

// Shapes that overlap are one; what lies in another is a hole there, and so on inwards. None when it is too close to
// tell.
std::optional<double> MeasureByPoints(const std::vector<DrawnShape>& shapes)
{
    constexpr int kPoints = 300;
    constexpr double kLow = -8, kHigh = 18, kStep = (kHigh - kLow) / kPoints;
    std::map<uint32_t, int> places; // how many lie in the shapes to which the bits belong
    for (int i = 0; i < kPoints; ++i)
        for (int j = 0; j < kPoints; ++j) {
            uint32_t around = 0;
            for (size_t shape = 0; shape < shapes.size(); ++shape)
                around |= uint32_t(shapes[shape].holds(kLow + (i + 0.5) * kStep, kLow + (j + 0.5) * kStep)) << shape;
            ++places[around];
        }
    std::vector<size_t> group(shapes.size());
    std::iota(group.begin(), group.end(), 0);
    for (size_t a = 0; a < shapes.size(); ++a)
        for (size_t b = 0; b < a; ++b) {
            int counts[4] = {}; // in none, only in one, in both
            for (const auto& [around, count] : places)
                counts[(around >> a & 1) + 2 * (around >> b & 1)] += count;
            constexpr int kFew = 8;
            if (std::ranges::any_of(counts, [](int count) { return count > 0 && count < kFew; }))
                return {};
            if (counts[1] && counts[2] && counts[3])
                std::ranges::replace(group, size_t(group[a]), size_t(group[b]));
        }
    int filled = 0;
    for (const auto& [around, count] : places) {
        std::set<size_t> groups;
        for (size_t shape = 0; shape < shapes.size(); ++shape)
            if (around >> shape & 1)
                groups.insert(group[shape]);
        filled += groups.size() % 2 ? count : 0;
    }
    return filled * kStep * kStep;
}

double MeasureExtrusion(const TQuRef<KYxPart>& part, const TQuRef<KYxPlanarSketch>& sketch)
{
    const JAxResult error = KYxExtrusion::Create(part, {.sketch = sketch, .length = L"1 cm"});
    EXPECT_TRUE(error.IsOk());
    if (error.IsError())
        return 0;
    const VYxBODY body = part->GetBodies().back()->GetGeometry();
    for (const std::wstring& fault : vyx::find_faults(body))
        ADD_FAILURE() << std::string(fault.begin(), fault.end());
    return vyx::get_mass_properties(body).volume;
}

TEST(ExtrusionTest, FillsWhatPointsInTheOutlinesTell)
{
    const char* chosen = std::getenv("OUTLINES");
    const uint32_t first = chosen ? uint32_t(std::atoi(chosen)) : 1;
    const uint32_t count = std::getenv("COUNT") ? uint32_t(std::atoi(std::getenv("COUNT"))) : 60;
    uint32_t measured = 0;
    for (uint32_t seed = first; seed < first + count; ++seed) {
        TQuDatabase database;
        const TQuRef<KYxPart> part = KYxPart::Create(database);
        const SketchPen pen(part, seed % 3);
        Drawer drawer(pen, seed);
        std::vector<DrawnShape> shapes;
        std::string names;
        for (int count = int(drawer.Between(2, 7)); count > 0; --count) {
            shapes.push_back(drawer.Draw());
            names += shapes.back().name + "\n";
        }
        const std::optional<double> expected = MeasureByPoints(shapes);
        if (!expected)
            continue;
        ++measured;
        SCOPED_TRACE("seed " + std::to_string(seed) + "\n" + names);
        EXPECT_NEAR(MeasureExtrusion(part, pen.sketch), *expected, 0.02 * *expected + 0.05);
    }
    std::cout << measured << std::endl;
}
} // namespace
