/*
 * Turns a scene into the text of a VRML or SMF file. Write resets the state and starts WriteNode,
 * which goes down the scene depth first and hands the faces of a body to WriteBody, then
 * WriteMesh, then the writer of the chosen format; all add to m_text. m_path holds the nodes above
 * the current one, and each Push has its Pop, because what stands below a node depends on the way
 * to it. In VRML, m_visited lets a repeated node refer to its first copy. In SMF the whole scene
 * is walked, but only one mesh comes out.
 */
#include "DebugCommands/Model/SceneWriter.h"

#include "VOData/GroupNode.h"
#include "VOData/SceneContext.h"

#include <array>
#include <cmath>
#include <cstdio>
#include <random>
#include <unordered_map>

namespace {
template <class... Values> void Print(std::string& text, const char* format, Values... values)
{
    // With %f a double takes up to 317 characters, so three take 951 and leave room for the words
    // around them. snprintf cuts off what is longer.
    char line[1024]; // enough for three of the largest numbers
    std::snprintf(line, sizeof line, format, values...);
    text += line;
}

// Without a minus before zero.
double Clean(double value)
{
    // %f shows six places, so a smaller value would come out as zero anyway: -0.0000004 gives
    // 0.000000 and not -0.000000.
    return std::abs(value) < 5e-7 ? 0 : value;
}

template <class Triple> void PrintTriple(std::string& text, const char* format, const Triple& triple)
{
    Print(text, format, Clean(triple.x), Clean(triple.y), Clean(triple.z));
}

struct Rotation
{
    PkGeVector3d axis;
    double angle;
};

Rotation GetRotation(const PkGeMatrix3d& place)
{
    PkGePoint3d origin;
    PkGeVector3d x, y, z;
    place.getCoordSystem(origin, x, y, z);
    PkGeMatrix3d m; // without scale
    // Scale would spoil the angle: a quarter turn about z at twice the size has a twist of 4 and a
    // trace of 2, and atan2(4, 1) is 76 degrees, not 90.
    m.setCoordSystem(origin, x.normal(), y.normal(), z.normal());
    // The twist is the axis times twice the sine of the angle, and the trace less one is twice the
    // cosine. A quarter turn about z gives (0, 0, 2) and 0, so atan2 returns pi / 2.
    const PkGeVector3d twist(m(2, 1) - m(1, 2), m(0, 2) - m(2, 0), m(1, 0) - m(0, 1));
    const double angle = std::atan2(twist.length(), m(0, 0) + m(1, 1) + m(2, 2) - 1);
    if (twist.length() > 1e-9)
        return {twist.normal(), angle};
    // Without a twist the angle is about 0 or pi, and 1 merely tells them apart. No turn has no
    // axis of its own, but VRML wants one, so z is given.
    if (angle < 1)
        return {PkGeVector3d::kZAxis, 0};
    // Half a turn: each column of the matrix and one is along the axis, or zero.
    PkGeVector3d axis;
    // Half a turn about z has the diagonal -1, -1, 1, which gives the columns (0, 0, 0), (0, 0, 0)
    // and (0, 0, 2). The longest is taken, since rounding errors weigh least in it.
    for (int i = 0; i < 3; ++i) {
        const PkGeVector3d column(m(0, i) + (i == 0), m(1, i) + (i == 1), m(2, i) + (i == 2));
        if (column.length() > axis.length())
            axis = column;
    }
    return {axis.normal(), angle};
}

// For each point the first one at the same place.
std::vector<uint32_t> Weld(const std::vector<PkGePoint3d>& points)
{
    constexpr double kTolerance = 1e-6, kCell = 1e-3;
    using Cell = std::array<int64_t, 3>;
    struct Hash
    {
        size_t operator()(const Cell& cell) const
        {
            size_t hash = 0;
            for (const int64_t each : cell)
                hash = (hash ^ size_t(each)) * 0x9E3779B97F4A7C15u;
            return hash ^ hash >> 32;
        }
    };
    std::unordered_map<Cell, std::vector<uint32_t>, Hash> cells;
    const auto cellOf = [](const PkGePoint3d& point, double offset) {
        const auto place = [&](double value) { return int64_t(std::floor((value + offset) / kCell)); };
        return Cell{place(point.x), place(point.y), place(point.z)};
    };
    const auto find = [&](const PkGePoint3d& point) -> int64_t {
        // A point within the tolerance may lie in the next cell: 0.0009995 is in cell 0 and
        // 0.0010002 in cell 1. So each cell that the tolerance reaches is searched.
        const Cell low = cellOf(point, -kTolerance), high = cellOf(point, kTolerance);
        for (int64_t x = low[0]; x <= high[0]; ++x)
            for (int64_t y = low[1]; y <= high[1]; ++y)
                for (int64_t z = low[2]; z <= high[2]; ++z)
                    if (const auto cell = cells.find({x, y, z}); cell != cells.end())
                        for (const uint32_t known : cell->second)
                            if (points[known].distanceTo(point) <= kTolerance)
                                return known;
        return -1;
    };
    std::vector<uint32_t> first;
    for (uint32_t i = 0; i < points.size(); ++i) {
        const int64_t known = find(points[i]);
        first.push_back(known < 0 ? i : uint32_t(known));
        // Only points that replace themselves are filed, so no entry leads to a point that is
        // itself replaced. Points at 0, 0.8e-6 and 1.6e-6 on a line give 0, 0, 2, as the third is
        // too far from the first.
        if (known < 0)
            cells[cellOf(points[i], 0)].push_back(i);
    }
    return first;
}
} // namespace

std::string QVxSceneWriter::Write(VOxSceneNode& root)
{
    // The keys hold addresses of nodes, which mean nothing for another scene.
    m_visited.clear();
    m_shapes = 0;
    m_text = m_options.format == QVxSceneFormat::Vrml ? "#VRML V2.0 utf8\n# Produced by Morvanta Zedadaro\n" : "";
    WriteNode(root);
    return std::move(m_text);
}

namespace {
std::vector<TQuRef<VOxSceneNode>> GetChildren(const VOxSceneNode& node)
{
    const auto* group = dynamic_cast<const VOxGroupNode*>(&node);
    std::vector<TQuRef<VOxSceneNode>> children = group ? group->GetChildren() : std::vector<TQuRef<VOxSceneNode>>();
    // The callers dereference each child without a check.
    std::erase(children, nullptr);
    return children;
}
} // namespace

// Adds the children that don't stand in this place, at any depth, in the order of the walk. m_path
// must lead to the parent of the node on entry, and does so again on return.
void QVxSceneWriter::CollectUnseen(VOxSceneNode& node, Nodes& unseen)
{
    m_path.Push(TQuRef<VOxSceneNode>(&node));
    for (const TQuRef<VOxSceneNode>& child : GetChildren(node))
        if (VOxSceneContext::StandsBelow(m_path, *child))
            CollectUnseen(*child, unseen);
        else
            unseen.push_back(child.get());
    m_path.Pop();
}

void QVxSceneWriter::WriteNode(VOxSceneNode& node)
{
    const bool isVrml = m_options.format == QVxSceneFormat::Vrml;
    // The same node can show different children in different places, so its address alone is not
    // enough. If A lacks its child B in one place only, the keys {A} and {A, B} give two
    // definitions.
    Nodes shape{&node};
    CollectUnseen(node, shape);
    // Numbers begin at 1, as the size is read before the insertion. For a known key emplace
    // changes nothing and returns the entry with its first number.
    const auto [known, isNew] = m_visited.emplace(shape, m_visited.size() + 1);
    if (isVrml && !isNew) {
        Print(m_text, "USE N%08zX\n", known->second);
        return;
    }
    if (isVrml) {
        const PkGeMatrix3d& place = node.Matrix();
        const auto [axis, angle] = GetRotation(place);
        Print(m_text, "DEF N%08zX Transform {\n", known->second);
        PrintTriple(m_text, "  translation %f %f %f\n", PkGeVector3d(place(0, 3), place(1, 3), place(2, 3)));
        PrintTriple(m_text, "  rotation %f %f %f", axis);
        Print(m_text, " %f\n  children [\n", angle);
    }
    if (auto* body = dynamic_cast<VOxBodyDLNode*>(&node))
        WriteBody(body->GetBodyDisplayList());
    m_path.Push(TQuRef<VOxSceneNode>(&node));
    for (const TQuRef<VOxSceneNode>& child : GetChildren(node))
        if (VOxSceneContext::StandsBelow(m_path, *child)) // or the assembly shows another one there
            WriteNode(*child);
    m_path.Pop();
    if (isVrml)
        m_text += "  ]\n}\n";
}

void QVxSceneWriter::WriteBody(const VOxBodyDisplayList& body)
{
    Mesh mesh;
    for (const VOxBodyDLEntity* face : body.GetFaces()) {
        VOxBodyDLBuilder::AddFace(mesh, face->GetMesh());
        if (!m_options.hasCoalescedFaces)
            WriteMesh(std::exchange(mesh, {}));
    }
    // If each face had its own mesh, this one is empty by now and WriteMesh drops it.
    WriteMesh(mesh);
}

void QVxSceneWriter::WriteMesh(const Mesh& mesh)
{
    if (mesh.corners.empty())
        return;
    // Empty meshes aren't counted, so the one that SMF gets is the first with triangles.
    ++m_shapes;
    if (m_options.format == QVxSceneFormat::Vrml)
        WriteVrmlMesh(mesh);
    else if (m_shapes == 1)
        WriteSmfMesh(mesh);
}

void QVxSceneWriter::WriteSmfMesh(const Mesh& mesh)
{
    const std::vector<uint32_t> first = Weld(mesh.points);
    m_text += "begin\nbind n vertex\n";
    for (const PkGePoint3d& point : mesh.points)
        PrintTriple(m_text, "v %f %f %f\n", point);
    for (const PkGeVector3d& normal : mesh.normals)
        PrintTriple(m_text, "n %f %f %f\n", normal);
    // Corners count from 0, SMF from 1. Points that were welded away stay in the list above, or
    // the numbers of the later ones would shift.
    for (size_t i = 0; i + 2 < mesh.corners.size(); i += 3)
        Print(m_text, "f %u %u %u\n", first[mesh.corners[i]] + 1, first[mesh.corners[i + 1]] + 1,
              first[mesh.corners[i + 2]] + 1);
    m_text += "end\n";
}

void QVxSceneWriter::WriteVrmlMesh(const Mesh& mesh)
{
    PkGeVector3d color(0.9, 0.75, 0.33);
    if (m_options.hasRandomColors) {
        static std::minstd_rand random{std::random_device()()};
        // Ten steps from 0.6 to 1, so no color gets dark; 3 gives 0.733.
        const auto shade = [] { return 0.6 + double(random() % 10) * 0.4 / 9; };
        color = {shade(), shade(), shade()};
    }
    m_text += "Shape {\n  appearance Appearance {\n    material Material {\n";
    PrintTriple(m_text, "      diffuseColor %f %f %f\n", color);
    m_text += "    }\n  }\n";
    m_text += "  geometry DEF s00000001-FACES IndexedFaceSet {\n"; // nothing refers to it
    m_text += "    ccw TRUE\n    solid TRUE\n    normalPerVertex TRUE\n";
    m_text += "    coord DEF s00000001-COORD Coordinate {\n      point [\n";
    for (const PkGePoint3d& point : mesh.points)
        PrintTriple(m_text, "  %f %f %f,\n", point);
    m_text += "      ]\n    }\n    normal Normal {\n      vector [\n";
    for (const PkGeVector3d& normal : mesh.normals)
        PrintTriple(m_text, "  %f %f %f,\n", normal);
    m_text += "      ]\n    }\n";
    // A corner is the index of its point and of its normal alike, so both lists have the same
    // content. The -1 ends each triangle.
    for (const char* index : {"coordIndex", "normalIndex"}) {
        Print(m_text, "    %s [\n", index);
        for (size_t i = 0; i + 2 < mesh.corners.size(); i += 3)
            Print(m_text, "        %u, %u, %u, -1,\n", mesh.corners[i], mesh.corners[i + 1], mesh.corners[i + 2]);
        m_text += "    ]\n";
    }
    m_text += "  }\n}\n";
}
