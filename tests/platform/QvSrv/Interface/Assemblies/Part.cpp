/*
 * Builds up a part twice at once: as text steps for a scenario, and as the numbers that tests
 * reckon with. Solids add a step and widen the bounds, cuts and holes add steps only, and faces
 * and rims add a step and an interface. Each of these calls appends to the same steps and returns
 * the part, so the order of a chain is the order of the steps. From the interfaces alone, Meets
 * then tells whether two placed parts fit.
 */
#include "Part.h"

#include <fmt/format.h>

std::string Words(std::initializer_list<double> numbers)
{
    std::string words;
    for (const double number : numbers) // fine enough for holes of two parts to fit
        words += fmt::format(" {}", std::round(number * 1e8) / 1e8);
    return words;
}
std::string Words(const PkGePoint3d& point)
{
    return Words({point.x, point.y, point.z});
}

Points Move(Points points, const PkGeVector3d& way)
{
    for (PkGePoint3d& each : points)
        each += way;
    return points;
}
Points Repeat(const Points& points, int times, const PkGeVector3d& next)
{
    Points all;
    for (int i = 0; i < times; ++i)
        for (const PkGePoint3d& each : points)
            all.push_back(each + i * next);
    return all;
}
Points Corners(const PkGePoint3d& first, double width, double depth)
{
    // Row by row, not around the rectangle.
    return {first, first + width * kRight, first + depth * kBack, first + width * kRight + depth * kBack};
}
Points Circle(double radius, int count)
{
    Points circle;
    for (int i = 0; i < count; ++i) {
        const double angle = ToRadians(i * 360.0 / count);
        circle.push_back({radius * std::cos(angle), radius * std::sin(angle), 0});
    }
    return circle;
}

Part::Interface Part::Interface::TransformedBy(const PkGeMatrix3d& place) const
{
    return {kind, name, place * at, place * towards};
}

// Mates and inserts need opposite directions, flushes the same one. Inserts compare the points
// themselves, but faces only their distance along the normal: a mate at 0 0 10 looking up meets
// one at 50 0 10 looking down.
bool Part::Interface::Meets(const Interface& other) const
{
    if (kind != other.kind || name != other.name || (kind == Flush ? towards : -towards).angleTo(other.towards) > kTurn)
        return false;
    const PkGeVector3d way = other.at - at;
    return (kind == Insert ? way.length() : std::abs(way.dotProduct(towards))) < kNear;
}

Part& Part::Add(const std::string& solid, const BBox& bounds)
{
    // Asks for the bounds before they grow, since only the first solid finds them empty and goes
    // without a join.
    m_steps.push_back(solid + (m_bounds.IsEmpty() ? "" : " join"));
    m_bounds.Extend(bounds);
    return *this;
}

Part& Part::Box(const PkGePoint3d& corner, const PkGePoint3d& opposite)
{
    return Add("box" + Words(corner) + " " + Words(opposite), {corner, opposite});
}

Part& Part::Cylinder(const PkGePoint3d& base, double radius, double height)
{
    return Add("cylinder" + Words(base) + " " + Words({radius, height}),
               {base - PkGeVector3d{radius, radius, 0}, base + PkGeVector3d{radius, radius, height}});
}

Part& Part::Cut(const PkGePoint3d& corner, const PkGePoint3d& opposite)
{
    m_steps.push_back("box" + Words(corner) + " " + Words(opposite) + " cut");
    return *this;
}

Part& Part::Holes(const Points& centers, const PkGeVector3d& towards, double radius, double depth)
{
    // There has to be at least one center. This step takes the diameter, the circles below take
    // the radius.
    if (centers.size() == 1) {
        m_steps.push_back("hole" + Words(centers.front()) + " " + Words({2 * radius, depth}));
        return *this;
    }
    // All at once, since one after the other takes much longer.
    const bool isLevel = towards.z != 0;
    // Axes of the sketch as seen from outside, so that right x up gives towards. The center 3 4 0
    // on a face looking down becomes 3 -4. Centers are measured from the origin, not from the
    // first one.
    const PkGeVector3d right = isLevel ? kRight : kUp.crossProduct(towards), up = isLevel ? towards.z * kBack : kUp;
    m_steps.push_back("sketch at" + Words(centers.front()));
    for (const PkGePoint3d& center : centers) {
        const PkGeVector3d way = center.asVector();
        m_steps.push_back("circle" + Words({way.dotProduct(right), way.dotProduct(up)}) + " " + Words({radius}));
    }
    m_steps.insert(m_steps.end(), {"end sketch", "extrude cut" + Words({depth}) + " cm"});
    return *this;
}

Part& Part::Add(Interface::Kind kind, const std::string& name, const PkGePoint3d& at, const PkGeVector3d& towards,
                const std::string& geometry)
{
    // Goes in first, as the size is then the number in the step: a third interface called bolt
    // becomes bolt3. Judge counts the same way in its messages.
    m_interfaces.push_back({kind, name, at, towards});
    m_steps.push_back("interface " + name + std::to_string(m_interfaces.size()) + " " + geometry + " matches " + name);
    return *this;
}

Part& Part::Mate(const std::string& name, const PkGePoint3d& onFace, const PkGeVector3d& towards)
{
    return Add(Interface::Mate, name, onFace, towards, "mate face" + Words(onFace));
}

Part& Part::Flush(const std::string& name, const PkGePoint3d& onFace, const PkGeVector3d& towards)
{
    return Add(Interface::Flush, name, onFace, towards, "flush face" + Words(onFace));
}

Part& Part::Rims(const std::string& name, const Points& centers, const PkGeVector3d& towards, double radius)
{
    // The interface keeps the center, but the step needs a point on the edge: center 0 0 10 and
    // radius 3 give 3 0 10. Where the axis runs along X, going right would leave the face.
    for (const PkGePoint3d& center : centers)
        Add(Interface::Insert, name, center, towards,
            "insert edge" + Words(center + radius * (towards.x != 0 ? kBack : kRight)));
    return *this;
}

Part& Part::Bore(const std::string& name, const Points& centers, const PkGeVector3d& towards, double radius,
                 double depth)
{
    // Holes come first, since their rims are edges that cutting makes.
    return Holes(centers, towards, radius, depth).Rims(name, centers, towards, radius);
}
