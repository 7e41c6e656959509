/*
 * Turns bodies, faces, edges and vertices into readable lines, lists what is wrong with a body,
 * and writes bodies in the kernel's text format. The describing functions build on each other:
 * describe picks the kind of the entity, DescribeAll adds an indented line for each part, and all
 * numbers pass through DescribeNumber, so they look the same everywhere. Nothing is kept between
 * calls.
 */
#include "Vy-Qoj/Description.h"

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/Text/Format.h"

#include <BRepTools.hxx>
#include <BRep_Builder.hxx>
#include <TopoDS_Compound.hxx>

#include <cmath>
#include <sstream>

namespace {
// Six significant digits at most, so 6.283185 becomes 6.28319. Tiny remainders such as -3e-17
// become a plain 0, which also avoids a "-0" and keeps texts of equal bodies alike.
std::wstring DescribeNumber(double value)
{
    constexpr double kNothing = 1e-9; // what is left of a sum that is zero
    return FormatText(L"%g", {std::abs(value) < kNothing ? 0 : value});
}

// For whatever has x, y and z, so points and vectors share it.
template <class Triple> std::wstring DescribeTriple(const Triple& triple)
{
    return L"(" + DescribeNumber(triple.x) + L", " + DescribeNumber(triple.y) + L", " + DescribeNumber(triple.z) + L")";
}

std::wstring DescribeFace(const VYxFACE& face)
{
    using Kind = vyx::SurfaceEquation::Kind;
    // Which fields of the equation mean something depends on its kind: a plane has no use for the
    // radius, and a free surface for none of them. So the kind is looked at before a text is
    // chosen.
    const vyx::SurfaceEquation surface = vyx::get_surface_equation(face);
    const std::wstring place = L" at " + DescribeTriple(surface.origin), radius = DescribeNumber(surface.radius);
    switch (surface.kind) {
    case Kind::Plane:
        // The direction comes from the face and not from the equation, unlike the axes below.
        return L"plane" + place + L" towards " + DescribeTriple(vyx::plane_normal(face));
    case Kind::Cylinder:
        return L"cylinder" + place + L" along " + DescribeTriple(surface.axis) + L" radius " + radius;
    case Kind::Cone:
        return L"cone" + place + L" along " + DescribeTriple(surface.axis) + L" radius " + radius + L" half angle " +
               DescribeNumber(surface.halfAngle);
    case Kind::Sphere:
        return L"sphere" + place + L" radius " + radius;
    case Kind::Torus:
        return L"torus" + place + L" along " + DescribeTriple(surface.axis) + L" radius " + radius + L" and " +
               DescribeNumber(surface.minorRadius);
    default:
        return L"free surface";
    }
}

std::wstring DescribeEdge(const VYxEDGE& edge)
{
    using Kind = vyx::CurveEquation::Kind;
    const vyx::CurveEquation curve = vyx::get_curve_equation(edge);
    const std::wstring kind = curve.kind == Kind::Line      ? L"line"
                              : curve.kind == Kind::Circle  ? L"circle around " + DescribeTriple(curve.origin)
                              : curve.kind == Kind::Ellipse ? L"ellipse around " + DescribeTriple(curve.origin)
                                                            : L"free curve";
    // A closed edge has the same place twice here, and its length shows that it isn't just a
    // point: a full circle of radius 1 has 6.28319.
    return kind + L" from " + DescribeTriple(vyx::edge_start_position(edge)) + L" to " +
           DescribeTriple(vyx::edge_end_position(edge)) + L" length " + DescribeNumber(vyx::edge_length(edge));
}

std::wstring DescribeBody(const VYxBODY& body)
{
    const vyx::MassProperties properties = vyx::get_mass_properties(body);
    const BBox box = vyx::get_entity_box(body);
    // What is neither solid nor wire is called a surface.
    const wchar_t* kind = vyx::is_SolidBody(body) ? L"solid" : vyx::is_WireBody(body) ? L"wire" : L"surface";
    // The brackets make a string first, since two plain pointers to text can't be added.
    return kind + (L" volume " + DescribeNumber(properties.volume)) + L" area " + DescribeNumber(properties.area) +
           L" from " + DescribeTriple(box.Min()) + L" to " + DescribeTriple(box.Max());
}

// The kind is chosen when this is compiled, so each version calls only what fits its entities.
// What is neither a face nor an edge is treated as a vertex. An empty list gives an empty text.
template <class Entity> std::wstring DescribeAll(const std::vector<Entity>& entities)
{
    std::wstring text;
    for (const Entity& entity : entities) {
        const std::wstring name = FromUtf8(entity.GetId().text);
        if constexpr (std::is_same_v<Entity, VYxFACE>)
            text += L"  face " + name + L": " + DescribeFace(entity) + L"\n";
        else if constexpr (std::is_same_v<Entity, VYxEDGE>)
            text += L"  edge " + name + L": " + DescribeEdge(entity) + L"\n";
        else
            text += L"  vertex " + name + L": " + DescribeTriple(vyx::get_position(entity)) + L"\n";
    }
    return text;
}
} // namespace

std::wstring vyx::describe(const VYxENTITY& entity)
{
    const std::wstring name = FromUtf8(entity.GetId().text) + L": ";
    // The parts follow by kind: faces, then edges, then vertices. Each line starts with the name
    // of its entity, by which it can be found again.
    if (is_BODY(entity))
        return L"body " + name + DescribeBody(VYxBODY(entity)) + L"\n" + DescribeAll(get_all_faces(entity)) +
               DescribeAll(get_all_edges(entity)) + DescribeAll(get_all_vertices(entity));
    if (is_FACE(entity))
        return L"face " + name + DescribeFace(VYxFACE(entity)) + L"\n" + DescribeAll(get_all_edges(entity));
    if (is_EDGE(entity))
        return L"edge " + name + DescribeEdge(VYxEDGE(entity)) + L"\n";
    if (is_VERTEX(entity))
        return L"vertex " + name + DescribeTriple(get_position(VYxVERTEX(entity))) + L"\n";
    // Loops and empty handles end up here and give an empty text.
    return {};
}

std::wstring vyx::describe_surface(const VYxFACE& face)
{
    return face ? DescribeFace(face) : std::wstring();
}

std::vector<std::wstring> vyx::find_faults(const VYxBODY& body)
{
    std::vector<std::wstring> faults;
    // This doesn't end the search, so a solid can have several faults at once. Being closed and
    // having a volume is asked of solids alone.
    if (!is_valid_body(body))
        faults.emplace_back(L"its faces and edges don't fit together");
    if (!is_SolidBody(body))
        return faults;
    if (!IsClosed(body.GetData()->shape))
        faults.emplace_back(L"it isn't closed");
    // A negative volume counts as none, too.
    if (get_mass_properties(body).volume <= 0)
        faults.emplace_back(L"it has no volume");
    return faults;
}

std::string vyx::save(std::span<const VYxBODY> bodies)
{
    return Try([&] {
        const BRep_Builder builder;
        // One compound holds all bodies, even a single one, so a reader gets the same structure
        // for any number. Without bodies an empty compound is written, which isn't an empty text.
        TopoDS_Compound all;
        builder.MakeCompound(all);
        // Each handle must hold a body, as its data is used without asking.
        for (const VYxBODY& body : bodies)
            builder.Add(all, body.GetData()->shape);
        std::ostringstream text;
        BRepTools::Write(all, text);
        return text.str();
    });
}
