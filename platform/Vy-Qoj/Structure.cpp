/*
 * Reads the make-up of a body from its kernel shape and hands it out as entities of that body.
 * Explorers walk the shape from solids over shells to faces and edges; a piece found is looked up
 * in the lists of the body, and its position there becomes the index of the entity. Edges without
 * faces are joined to wires. The index plus one also serves as the address of an entity.
 */
#include "Vy-Qoj/Structure.h"

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/Text/Format.h"

#include <BRep_Tool.hxx>
#include <TopExp_Explorer.hxx>

#include <algorithm>

namespace {
// By their place in the lists of the body.
template <class Entity>
std::vector<Entity> FindInBody(const VYxBODY& body, VYxENTITY::Kind kind, const auto& all, const TopoDS_Shape& shape,
                               TopAbs_ShapeEnum type, TopAbs_ShapeEnum notIn = TopAbs_SHAPE)
{
    // The maps compare shapes without their orientation, so an edge that two faces share is found
    // once. Numbers start at 1 and 0 means not in the list, hence the minus 1 below. This needs a
    // list without duplicates, as a repeated shape would shift the numbers after it.
    TopTools_IndexedMapOfShape numbers, found;
    for (const TopoDS_Shape& each : all)
        numbers.Add(each);
    for (TopExp_Explorer each(shape, type, notIn); each.More(); each.Next())
        found.Add(each.Current());
    std::vector<Entity> entities;
    for (int i = 1; i <= found.Extent(); ++i)
        if (const int number = numbers.FindIndex(found(i)))
            entities.emplace_back(VYxENTITY(body.GetData(), kind, uint32_t(number - 1)));
    return entities;
}

// Grows a wire from the first edge left until nothing more touches it, then starts the next. Edges
// stand in the order in which they were joined, not along the wire.
std::vector<VYxWire> JoinToWires(std::vector<VYxEDGE> edges)
{
    std::vector<VYxWire> wires;
    while (!edges.empty()) {
        VYxWire wire{{edges.front()}};
        edges.erase(edges.begin());
        const auto meetsWire = [&](const VYxEDGE& edge) {
            return std::ranges::any_of(wire.edges, [&](const VYxEDGE& other) {
                const VYxVERTEX start = vyx::get_start_vertex(edge), end = vyx::get_end_vertex(edge);
                const VYxVERTEX here = vyx::get_start_vertex(other), there = vyx::get_end_vertex(other);
                return start == here || start == there || end == here || end == there;
            });
        };
        // The search begins at the front again each time, since the edge just added may touch one
        // that was passed over. From AB, CD, BC: AB takes BC first, then CD.
        for (auto next = edges.begin(); (next = std::ranges::find_if(edges, meetsWire)) != edges.end();) {
            wire.edges.push_back(*next);
            edges.erase(next);
        }
        wires.push_back(std::move(wire));
    }
    return wires;
}

VYxShell MakeShell(const VYxBODY& body, const TopoDS_Shape& shape)
{
    const VYxBodyData& data = *body.GetData();
    return {FindInBody<VYxFACE>(body, VYxENTITY::Kind::Face, data.faces, shape, TopAbs_FACE),
            JoinToWires(FindInBody<VYxEDGE>(body, VYxENTITY::Kind::Edge, data.edges, shape, TopAbs_EDGE, TopAbs_FACE))};
}
} // namespace

std::vector<VYxLump> vyx::get_lumps(const VYxBODY& body)
{
    if (!body)
        return {};
    const TopoDS_Shape& shape = body.GetData()->shape;
    std::vector<VYxLump> lumps;
    for (TopExp_Explorer solid(shape, TopAbs_SOLID); solid.More(); solid.Next()) {
        VYxLump& lump = lumps.emplace_back();
        for (TopExp_Explorer shell(solid.Current(), TopAbs_SHELL); shell.More(); shell.Next())
            lump.shells.push_back(MakeShell(body, shell.Current()));
    }
    for (TopExp_Explorer shell(shape, TopAbs_SHELL, TopAbs_SOLID); shell.More(); shell.Next())
        lumps.push_back({{MakeShell(body, shell.Current())}});
    for (TopExp_Explorer face(shape, TopAbs_FACE, TopAbs_SHELL); face.More(); face.Next())
        lumps.push_back({{MakeShell(body, face.Current())}});
    // Edges of a shell that lie in no face turn up here too, and MakeShell has them already. So
    // loose edges make a lump just when nothing else did.
    if (auto loose =
            FindInBody<VYxEDGE>(body, VYxENTITY::Kind::Edge, body.GetData()->edges, shape, TopAbs_EDGE, TopAbs_FACE);
        !loose.empty() && lumps.empty())
        lumps.push_back({{{{}, JoinToWires(std::move(loose))}}});
    return lumps;
}

std::vector<VYxCoedge> vyx::get_coedges(const VYxLOOP& loop)
{
    std::vector<VYxCoedge> coedges;
    if (!loop)
        return coedges;
    const VYxFACE face = get_face(loop);
    for (const VYxEDGE& edge : get_all_edges(loop)) {
        const bool isFirst = get_all_faces(edge).front() == face;
        // Neighbouring faces go along their edge in opposite ways, so the answer of
        // runs_against_face is kept for the first face of the edge and turned around for another.
        coedges.push_back({edge, runs_against_face(edge) == isFirst});
    }
    return coedges;
}

std::vector<VYxAttrib> vyx::get_all_attribs(const VYxENTITY& entity)
{
    if (!entity || is_BODY(entity))
        return {};
    std::vector<VYxAttrib> attribs{{L"Name", FromUtf8(entity.GetId().text)}};
    if (const VYxFACE face(entity); face) {
        // Zero stands for no feature, and below for no copy, and adds no entry.
        if (const uint32_t feature = get_feature(face))
            attribs.push_back({L"Feature", std::to_wstring(feature)});
        if (const uint32_t copy = get_copy(face))
            attribs.push_back({L"Copy", std::to_wstring(copy)});
    }
    return attribs;
}

std::wstring vyx::dump_ent_attrs(const VYxENTITY& entity)
{
    std::wstring text;
    for (const VYxAttrib& attrib : get_all_attribs(entity))
        text += attrib.name + L": " + attrib.value + L"\n";
    return text;
}

uint32_t vyx::get_address(const VYxENTITY& entity)
{
    return entity ? entity.GetIndex() + 1 : 0;
}

// Takes back what get_address gave: with 12 edges, 12 is the edge at index 11, while 0 and 13 give
// nothing.
std::vector<VYxEDGE> vyx::pointer_to_edges(const VYxBODY& body, uint32_t address)
{
    if (!body || address == 0 || address > body.GetData()->edges.size())
        return {};
    return {VYxEDGE(VYxENTITY(body.GetData(), VYxENTITY::Kind::Edge, address - 1))};
}

// True once the tolerance stored with the edge exceeds get_resabs(); an equal one is not enough.
bool vyx::is_TEDGE(const VYxEDGE& edge)
{
    return edge && BRep_Tool::Tolerance(KernelEdge(edge)) > get_resabs();
}
