// A line with the version and a checksum, a line with the names of the faces of each body, and all shapes in the
// kernel's own format. That one must not be damaged: the kernel believes what it reads.
#include "Vy-Qoj/BodyArchive.h"

#include "JAx/Checksum.h"
#include "Vy-Qoj/BodyData.h"

#include <BRep_Builder.hxx>
#include <BRep_GCurve.hxx>
#include <BRep_TEdge.hxx>
#include <BRep_Tool.hxx>
#include <BinTools.hxx>
#include <Geom2d_Curve.hxx>
#include <Geom_Curve.hxx>
#include <Geom_Surface.hxx>
#include <TopExp.hxx>
#include <TopTools_IndexedMapOfShape.hxx>
#include <TopoDS.hxx>
#include <TopoDS_Iterator.hxx>

#include <algorithm>
#include <cmath>

namespace {

constexpr int kForGood = 0; // the version of what nobody can compute again
constexpr int kVersion = 3; // raise it when bodies or the names of their faces come out otherwise than before

std::string Head(std::string_view content, int version)
{
    return std::to_string(version) + ' ' + std::to_string(JAx::Checksum(content)) + '\n';
}

bool IsNumber(std::initializer_list<double> coordinates)
{
    constexpr double kLargest = 1e12;
    return std::ranges::all_of(coordinates, [](double each) { return std::abs(each) < kLargest; }); // nor NaN
}

// Whoever changes a file on purpose can mend the checksum. What is no number would keep the mesher busy for ever.
bool HasOnlyNumbers(const TopoDS_Shape& shape)
{
    const auto isNumber = [](const gp_Pnt& point) { return IsNumber({point.X(), point.Y(), point.Z()}); };
    TopTools_IndexedMapOfShape all;
    TopExp::MapShapes(shape, all);
    for (int i = 1; i <= all.Extent(); ++i) {
        const TopoDS_Shape& each = all(i);
        if (each.ShapeType() == TopAbs_VERTEX && !isNumber(BRep_Tool::Pnt(TopoDS::Vertex(each))))
            return false;
        if (each.ShapeType() != TopAbs_EDGE)
            continue;
        const auto edge = opencascade::handle<BRep_TEdge>::DownCast(each.TShape());
        for (const opencascade::handle<BRep_CurveRepresentation>& curve : edge->Curves()) {
            const auto inRange = opencascade::handle<BRep_GCurve>::DownCast(curve);
            if (!inRange || (inRange->IsCurve3D() && inRange->Curve3D().IsNull()))
                continue; // an edge that is only a point, as at the poles of a sphere, has no range in space
            for (const double end : {inRange->First(), inRange->Last()}) {
                if (!IsNumber({end}))
                    return false;
                if (inRange->IsCurve3D() && !isNumber(inRange->Curve3D()->Value(end)))
                    return false;
                if (!inRange->IsCurveOnSurface())
                    continue;
                const gp_Pnt2d place = inRange->PCurve()->Value(end);
                if (!IsNumber({place.X(), place.Y()}) || !isNumber(inRange->Surface()->Value(place.X(), place.Y())))
                    return false;
            }
        }
    }
    return true;
}

} // namespace

std::string vyx::write_bodies(std::span<const VYxBODY> bodies, bool canBeComputed)
{
    std::ostringstream content;
    TopoDS_Compound all;
    const BRep_Builder builder;
    builder.MakeCompound(all);
    for (const VYxBODY& body : bodies) {
        builder.Add(all, body.GetData()->shape);
        for (size_t i = 0; i < body.GetData()->faces.size(); ++i)
            content << body.GetData()->GetWholeName(i) << '\t'; // some have spaces
        content << '\n';
    }
    BinTools::Write(all, content, false, false, BinTools_FormatVersion_CURRENT);
    return Head(content.view(), canBeComputed ? kVersion : kForGood) + content.str();
}

std::vector<VYxBODY> vyx::read_bodies(std::string_view bytes, std::span<const uint64_t> owners)
{
    const std::string_view content = bytes.substr(std::min(bytes.find('\n'), bytes.size() - 1) + 1);
    if (bytes.empty() || !(bytes.starts_with(Head(content, kVersion)) || bytes.starts_with(Head(content, kForGood))))
        return {};
    return Try([&]() -> std::vector<VYxBODY> {
        std::istringstream stream{std::string(content)};
        std::vector<std::vector<std::string>> names;
        for (std::string line; names.size() < owners.size() && std::getline(stream, line);) {
            std::istringstream words(line);
            names.emplace_back();
            for (std::string name; std::getline(words, name, '\t');)
                names.back().push_back(name);
        }
        TopoDS_Shape all;
        BinTools::Read(all, stream);
        if (!HasOnlyNumbers(all))
            return {};
        std::vector<VYxBODY> bodies;
        for (TopoDS_Iterator each(all); each.More() && bodies.size() < names.size(); each.Next()) {
            const size_t index = bodies.size();
            bodies.emplace_back(
                std::make_shared<const VYxBodyData>(each.Value(), std::move(names[index]), owners[index]));
        }
        return bodies.size() == owners.size() ? bodies : std::vector<VYxBODY>();
    });
}
