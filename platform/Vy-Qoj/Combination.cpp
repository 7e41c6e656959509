#include "Vy-Qoj/Combination.h"

#include "Vy-Qoj/FaceJoiner.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Probe.h"
#include "Vy-Qoj/Topology.h"
#include "Vy-Qoj/UserInterrupter.h"

#include <BRepBndLib.hxx>
#include <BRepBuilderAPI_Copy.hxx>
#include <BRepCheck_Analyzer.hxx>
#include <BRepLib.hxx>
#include <BRep_Tool.hxx>
#include <Bnd_Box.hxx>
#include <Message_ProgressIndicator.hxx>
#include <ShapeBuild_ReShape.hxx>
#include <ShapeFix_Shell.hxx>
#include <ShapeUpgrade_FaceDivide.hxx>
#include <ShapeUpgrade_ShapeDivide.hxx>
#include <ShapeUpgrade_SplitSurface.hxx>
#include <ShapeUpgrade_UnifySameDomain.hxx>
#include <Standard_DomainError.hxx>
#include <TColStd_HSequenceOfReal.hxx>
#include <TopExp_Explorer.hxx>
#include <TopTools_IndexedDataMapOfShapeListOfShape.hxx>
#include <TopTools_ListOfShape.hxx>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <numbers>

namespace {

constexpr double kVolumeTolerance = 1e-3; // of the volumes that went in
constexpr double kCrude = 1e-2;           // of the smaller body's size
constexpr double kLevel = 1e-9;           // radians: solved sketches aren't more exact
constexpr double kNothing = 1e-6;         // of the smaller volume that went in: what rounding leaves of it
constexpr int kManyLoops = 10;            // of a plane with holes: looking over them takes as long as making them

double VolumeOf(const VYxBODY& body)
{
    return vyx::get_mass_properties(body).volume;
}

int Count(const TopoDS_Shape& shape, TopAbs_ShapeEnum kind)
{
    TopTools_IndexedMapOfShape found;
    TopExp::MapShapes(shape, kind, found);
    return found.Extent();
}

double ToleranceOf(const TopoDS_Shape& shape)
{
    double largest = 0; // that of an edge is never above those of its ends
    for (TopExp_Explorer vertex(shape, TopAbs_VERTEX); vertex.More(); vertex.Next())
        largest = std::max(largest, BRep_Tool::Tolerance(TopoDS::Vertex(vertex.Current())));
    return largest;
}

// Neighbours run along their edge in opposite directions; otherwise one of them looks inwards.
bool LooksOutwards(const TopoDS_Shape& shape)
{
    TopTools_IndexedMapOfShape edges;
    std::vector<int> sums;
    for (TopExp_Explorer edge(shape, TopAbs_EDGE); edge.More(); edge.Next()) {
        if (BRep_Tool::Degenerated(TopoDS::Edge(edge.Current())))
            continue; // the pole of a sphere
        const size_t index = size_t(edges.Add(edge.Current()));
        sums.resize(std::max(sums.size(), index));
        const TopAbs_Orientation way = edge.Current().Orientation();
        sums[index - 1] += way == TopAbs_FORWARD ? 1 : way == TopAbs_REVERSED ? -1 : 0;
    }
    return std::ranges::count(sums, 0) == std::ssize(sums);
}

// The kernel now and then leaves a round face as it was, though the other side of it is outside now.
TopoDS_Shape TurnFacesOutwards(const TopoDS_Shape& shape)
{
    if (LooksOutwards(shape))
        return shape;
    ShapeBuild_ReShape change;
    for (TopExp_Explorer shell(shape, TopAbs_SHELL); shell.More(); shell.Next()) {
        ShapeFix_Shell fix;
        if (fix.FixFaceOrientation(TopoDS::Shell(shell.Current())))
            change.Replace(shell.Current(), fix.Shell());
    }
    return change.Apply(shape);
}

// Divides faces that go round at these angles.
class RoundSplitter : public ShapeUpgrade_SplitSurface
{
public:
    explicit RoundSplitter(std::span<const double> angles) : m_angles(angles) {}

    void Compute(const bool) override
    {
        if (!mySurface->IsUPeriodic())
            return;
        constexpr double kNarrow = 0.05, kTurn = 2 * std::numbers::pi;
        const double first = myUSplitValues->First(), last = myUSplitValues->Last();
        myUSplitValues = new TColStd_HSequenceOfReal;
        myUSplitValues->Append(first);
        for (double turn = kTurn * std::floor(first / kTurn); turn < last; turn += kTurn)
            for (const double angle : m_angles)
                if (turn + angle > first + kNarrow && turn + angle < last - kNarrow)
                    myUSplitValues->Append(turn + angle);
        myUSplitValues->Append(last);
    }

private:
    const std::span<const double> m_angles; // rising
};

// The older one comes first: names begin with the number of the feature that has made the face.
std::string JoinNames(const std::string& name, const std::string& other)
{
    const auto getOrder = [](const std::string& each) {
        return std::pair(std::strtoul(each.c_str(), nullptr, 10), std::string_view(each));
    };
    if (name.empty() || name == other) // two halves of a face
        return other;
    const bool isOlder = getOrder(name) < getOrder(other);
    return (isOlder ? name : other) + VYxBodyData::kAndJoined + (isOlder ? other : name);
}

bool HaveOneSurface(const TopoDS_Shape& face, const TopoDS_Shape& other)
{
    TopLoc_Location place, otherPlace;
    return BRep_Tool::Surface(TopoDS::Face(face), place) == BRep_Tool::Surface(TopoDS::Face(other), otherPlace) &&
           place == otherPlace;
}

bool HaveCommonEdge(const TopoDS_Shape& face, const TopoDS_Shape& other)
{
    TopTools_IndexedMapOfShape edges;
    TopExp::MapShapes(face, TopAbs_EDGE, edges);
    for (TopExp_Explorer edge(other, TopAbs_EDGE); edge.More(); edge.Next())
        if (edges.Contains(edge.Current()))
            return true;
    return false;
}

// Round ones are joined already.
void KeepRoundFaces(const TopoDS_Shape& shape, ShapeUpgrade_UnifySameDomain& unify)
{
    TopTools_IndexedDataMapOfShapeListOfShape facesOf;
    TopExp::MapShapesAndUniqueAncestors(shape, TopAbs_EDGE, TopAbs_FACE, facesOf);
    for (int i = 1; i <= facesOf.Extent(); ++i)
        if (std::all_of(facesOf(i).begin(), facesOf(i).end(), VYxFaceJoiner::IsRound))
            unify.KeepShape(facesOf.FindKey(i));
}

// One after the other, tools leave the solids as they are that they only touch.
void FindLinesOfTouch(const TopoDS_Shape& shape, TopTools_IndexedMapOfShape& lines)
{
    TopTools_IndexedDataMapOfShapeListOfShape facesOf;
    TopExp::MapShapesAndUniqueAncestors(shape, TopAbs_EDGE, TopAbs_FACE, facesOf);
    for (int i = 1; i <= facesOf.Extent(); ++i)
        if (facesOf(i).Extent() > 2)
            lines.Add(facesOf.FindKey(i));
}

// Where faces lie on one another the kernel may add solids and hollows between them that have no thickness.
TopoDS_Shape WithoutSheets(const TopoDS_Shape& shape)
{
    if (Count(shape, TopAbs_SHELL) < 2)
        return shape;
    ShapeBuild_ReShape change;
    bool hasSheets = false;
    for (const TopAbs_ShapeEnum kind : {TopAbs_SOLID, TopAbs_SHELL})
        for (TopExp_Explorer part(shape, kind); part.More(); part.Next()) {
            Bnd_Box box;
            BRepBndLib::Add(part.Current(), box, false);
            const vyx::MassProperties properties =
                vyx::Measure(part.Current(), {vyx::Point(box.CornerMin()), vyx::Point(box.CornerMax())});
            if (std::abs(properties.volume) <= vyx::get_resabs() * properties.area) {
                change.Remove(part.Current());
                hasSheets = true;
            }
        }
    return hasSheets ? change.Apply(shape) : shape;
}

// The kernel asks it now and then whether to go on.
class Progress : public Message_ProgressIndicator
{
private:
    void Show(const Message_ProgressScope&, const bool) override {}
    bool UserBreak() override
    {
        constexpr auto kPause = std::chrono::milliseconds(50);
        const auto now = std::chrono::steady_clock::now();
        if (now - m_lastAsked < kPause)
            return vyx::InterruptibleOperation::IsInterrupted();
        m_lastAsked = now;
        return vyx::InterruptibleOperation::AskUser();
    }

    std::chrono::steady_clock::time_point m_lastAsked;
};

// The kernel takes for granted that nothing in one of its inputs touches the rest of that.
void AddSolids(const TopoDS_Shape& shape, TopTools_ListOfShape& inputs)
{
    if (Count(shape, TopAbs_SOLID) < 2) {
        inputs.Append(shape);
        return;
    }
    for (TopExp_Explorer solid(shape, TopAbs_SOLID); solid.More(); solid.Next())
        inputs.Append(solid.Current());
}

} // namespace

bool vyx::AreApart(const BBox& one, const BBox& other)
{
    for (int axis = 0; axis < 3; ++axis)
        if (one.Min()[axis] > other.Max()[axis] + get_resabs() || other.Min()[axis] > one.Max()[axis] + get_resabs())
            return true;
    return false;
}

vyx::Combination::Input::Input(const VYxBODY& body, std::span<const double> angles) : shape(body.GetData()->shape)
{
    const std::vector<TopoDS_Face>& whole = body.GetData()->faces;
    faces.resize(whole.size());
    if (angles.empty()) {
        for (size_t i = 0; i < whole.size(); ++i)
            faces[i].Append(whole[i]);
        return;
    }
    BRepBuilderAPI_Copy copy(shape); // the kernel changes what it divides
    ShapeUpgrade_ShapeDivide divider(copy.Shape());
    const Handle(ShapeUpgrade_FaceDivide) faceDivider = new ShapeUpgrade_FaceDivide;
    faceDivider->SetSplitSurfaceTool(new RoundSplitter(angles));
    divider.SetSplitFaceTool(faceDivider);
    divider.Perform();
    shape = divider.Result();
    for (TopExp_Explorer edge(shape, TopAbs_EDGE); edge.More(); edge.Next())
        if (!BRep_Tool::SameRange(TopoDS::Edge(edge.Current()))) // the kernel itself doesn't understand all of these
            BRepLib::SameRange(TopoDS::Edge(edge.Current()));
    for (size_t i = 0; i < whole.size(); ++i)
        for (TopExp_Explorer piece(divider.GetContext()->Apply(copy.ModifiedShape(whole[i])), TopAbs_FACE);
             piece.More(); piece.Next())
            faces[i].Append(piece.Current());
    for (const TopTools_ListOfShape& pieces : faces) // of such as have got borders of others the kernel might never end
        if (pieces.Extent() > 1 && !std::all_of(pieces.begin(), pieces.end(), [](const TopoDS_Shape& piece) {
                return BRepCheck_Analyzer(piece).IsValid();
            }))
            throw Standard_DomainError("a face can't be divided there");
}

vyx::Combination::Combination(const VYxBODY& target, std::span<const VYxBODY> tools, BooleanOp operation,
                              const CombinationWay& way)
    : m_target(target), m_tools(tools), m_targetInput(target, way.angles), m_operation(operation)
{
    if (tools.empty())
        return;
    TopTools_ListOfShape targetShapes, toolShapes;
    AddSolids(m_targetInput.shape, targetShapes);
    for (const VYxBODY& tool : tools)
        AddSolids(m_toolInputs.emplace_back(tool, way.angles).shape, toolShapes);
    m_kernel.SetArguments(targetShapes);
    m_kernel.SetTools(toolShapes);
    m_kernel.SetOperation(operation == BooleanOp::Unite      ? BOPAlgo_FUSE
                          : operation == BooleanOp::Subtract ? BOPAlgo_CUT
                                                             : BOPAlgo_COMMON);
    m_kernel.SetNonDestructive(true);
    m_kernel.SetFuzzyValue(way.tolerance);
    const Handle(Progress) progress = new Progress;
    m_kernel.Build(progress->Start());
}

VYxBODY vyx::Combination::Finish(BooleanFault& fault)
{
    fault = InterruptibleOperation::IsInterrupted() ? BooleanFault::Interrupted : BooleanFault::NotSolid;
    if (fault == BooleanFault::Interrupted || !is_SolidBody(m_target) || !std::ranges::all_of(m_tools, is_SolidBody) ||
        !m_kernel.IsDone() || m_kernel.HasErrors())
        return {};
    m_made = TurnFacesOutwards(WithoutSheets(m_kernel.Shape()));
    const MassProperties properties = Measure(m_made, get_entity_box(m_target));
    const double volume = properties.volume;
    m_area = properties.area;
    if (!KeepsSides() || !VYxProbe(m_target, m_tools, m_operation).IsRight(m_made))
        return {};
    if (std::abs(volume) <= kNothing * std::min(VolumeOf(m_target), VolumeOfTools())) {
        fault = BooleanFault::NothingLeft;
        return {};
    }
    if (!IsSound(m_made, volume))
        return {};
    const VYxBODY result = Simplify(volume);
    if (result)
        result.GetData()->massProperties = properties;
    return result;
}

VYxBODY vyx::Combination::FinishAlone()
{
    m_made = m_targetInput.shape;
    return Simplify(VolumeOf(m_target));
}

// Whether the solid is still on the same side of every face, and on the other one where something was cut out. The
// kernel turns whole solids inside out when they only touch another one.
bool vyx::Combination::KeepsSides()
{
    TopTools_IndexedMapOfShape made;
    TopExp::MapShapes(m_made, TopAbs_FACE, made);
    const auto keepSides = [&](const Input& input, bool isTurned) {
        TopTools_IndexedMapOfShape before;
        TopExp::MapShapes(input.shape, TopAbs_FACE, before);
        return std::all_of(before.cbegin(), before.cend(), [&](const TopoDS_Shape& face) {
            const TopTools_ListOfShape now = FollowFace(face);
            return std::all_of(now.begin(), now.end(), [&](const TopoDS_Shape& each) {
                const int index = made.FindIndex(each);
                return !index || !HaveOneSurface(face, each) ||
                       (made(index).Orientation() != face.Orientation()) == isTurned;
            });
        });
    };
    return keepSides(m_targetInput, false) && std::ranges::all_of(m_toolInputs, [&](const Input& tool) {
               return keepSides(tool, m_operation == BooleanOp::Subtract);
           });
}

// None of their surfaces went into the other, or onto it.
bool vyx::Combination::OnlyTouch() const
{
    if (m_operation != BooleanOp::Unite)
        return false;
    constexpr double kSame = 1e-6;
    double area = get_mass_properties(m_target).area;
    for (const VYxBODY& tool : m_tools)
        area += get_mass_properties(tool).area;
    return std::abs(m_area - area) <= kSame * area;
}

double vyx::Combination::VolumeOfTools() const
{
    double volume = 0;
    for (const VYxBODY& tool : m_tools)
        volume += VolumeOf(tool);
    return volume;
}

// Closed, valid, exact, and as large as the operation can make it. Large planes are left to the volume: to look over
// one with hundreds of holes takes longer than to make them.
bool vyx::Combination::IsSound(const TopoDS_Shape& shape, double volume) const
{
    const double target = VolumeOf(m_target), tools = VolumeOfTools(), tolerance = kVolumeTolerance * (target + tools);
    const bool isJoin = m_operation == BooleanOp::Unite, isCut = m_operation == BooleanOp::Subtract;
    const double least = isJoin ? std::max(target, tools) : isCut ? target - tools : 0;
    const double most = isJoin ? target + tools : isCut ? target : std::min(target, tools);
    if (volume <= 0 || volume < least - tolerance || volume > most + tolerance)
        return false;
    if (!IsClosed(shape) || !LooksOutwards(shape) || (!IsExact(shape) && WasExact()))
        return false;

    TopTools_IndexedMapOfShape known;
    TopExp::MapShapes(m_targetInput.shape, TopAbs_FACE, known);
    for (TopExp_Explorer face(shape, TopAbs_FACE); face.More(); face.Next())
        if (!known.Contains(face.Current()) && Count(face.Current(), TopAbs_WIRE) < kManyLoops &&
            !BRepCheck_Analyzer(face.Current()).IsValid())
            return false;
    return true;
}

// The kernel lets a corner or an edge lie as far from its faces as its tolerance says, and hides behind that what it
// can't compute: a whole piece of a sphere may become one corner. What is made of such a body later is wrong, and
// merging its faces may never come to an end.
bool vyx::Combination::IsExact(const TopoDS_Shape& shape) const
{
    double size = get_entity_box(m_target).Diagonal();
    for (const VYxBODY& tool : m_tools)
        size = std::min(size, get_entity_box(tool).Diagonal());
    return ToleranceOf(shape) <= kCrude * size;
}

bool vyx::Combination::WasExact() const
{
    return IsExact(m_target.GetData()->shape) &&
           std::ranges::all_of(m_tools, [this](const VYxBODY& tool) { return IsExact(tool.GetData()->shape); });
}

TopTools_ListOfShape vyx::Combination::FollowFace(const TopoDS_Shape& face)
{
    TopTools_ListOfShape now = m_kernel.Modified(face);
    if (now.IsEmpty() && !m_kernel.IsDeleted(face))
        now.Append(face);
    return now;
}

// As far as the kernel can.
VYxBODY vyx::Combination::Simplify(double volume)
{
    VYxBODY result;
    for (const bool withEdges : {true, false})
        if (!result && m_ordered.empty() && IsExact(m_made))
            result = Try([&] { return Simplify(withEdges, volume); });
    return result || !m_ordered.empty() ? result : MakeBody();
}

// Makes one of faces that now lie on one surface side by side, and of edges that continue one another. The kernel
// damages what it unites, and round solids now and then so much that nothing is gained; less often when it leaves the
// edges. So it works on a copy. The result is empty when that can't be used. When nothing became one the copy isn't
// needed: versions of a body share what they have in common.
VYxBODY vyx::Combination::Simplify(bool withEdges, double volume)
{
    BRepBuilderAPI_Copy copy(m_made);
    const VYxFaceJoiner joiner(copy.Shape());
    ShapeUpgrade_UnifySameDomain unify(joiner.GetShape(), withEdges, true, true);
    unify.SetAngularTolerance(kLevel);
    KeepRoundFaces(joiner.GetShape(), unify);
    unify.Build();
    const TopoDS_Shape& simple = unify.Shape();
    if (Count(simple, TopAbs_FACE) == Count(m_made, TopAbs_FACE) &&
        Count(simple, TopAbs_EDGE) == Count(m_made, TopAbs_EDGE))
        return MakeBody();
    constexpr double kSame = 1e-5;
    if (std::abs(Measure(simple, get_entity_box(m_target)).volume - volume) > kSame * volume ||
        !IsSound(simple, volume))
        return {};
    TopTools_IndexedMapOfShape made;
    TopExp::MapShapes(m_made, TopAbs_FACE, made);
    return MakeBody(simple, [&](const TopoDS_Shape& face) {
        TopTools_ListOfShape now;
        for (const TopoDS_Shape& piece : FollowFace(face)) {
            if (!made.Contains(piece)) // the kernel also names some that lie inside
                continue;
            const TopoDS_Shape copied = joiner.Follow(copy.ModifiedShape(piece));
            TopTools_ListOfShape united = unify.History()->Modified(copied);
            if (united.IsEmpty())
                united.Append(copied);
            now.Append(united);
        }
        return now;
    });
}

VYxBODY vyx::Combination::MakeBody()
{
    return MakeBody(m_made, [this](const TopoDS_Shape& face) { return FollowFace(face); });
}

VYxBODY vyx::Combination::MakeBody(const TopoDS_Shape& made, const Follow& follow)
{
    TopTools_IndexedMapOfShape solids, faces;
    TopExp::MapShapes(made, TopAbs_SOLID, solids);
    const TopoDS_Shape shape = solids.Extent() == 1 ? solids(1) : made;
    TopExp::MapShapes(shape, TopAbs_FACE, faces);

    std::vector<std::string> names(faces.Extent());
    TopTools_IndexedMapOfShape ordered; // faces and edges whose names depend on the order of the tools
    if (m_tools.size() > 1)
        FindLinesOfTouch(shape, ordered);
    // Whether pieces of a tool's face are left beside each other. Alone it may be simplified.
    const auto nameFaces = [&](const Input& input, const VYxBodyData& source, bool isTarget) {
        bool isDivided = false;
        for (size_t i = 0; i < input.faces.size(); ++i) {
            int piece = 0;
            for (const TopoDS_Shape& part : input.faces[i])
                for (const TopoDS_Shape& each : follow(part)) {
                    const int index = faces.FindIndex(each);
                    if (!index || index == piece)
                        continue;
                    if (!isTarget && m_tools.size() > 1 && piece && HaveCommonEdge(faces(piece), each))
                        isDivided = true;
                    // Pieces are told apart by what is beside them, and of two that become one the older keeps its
                    // name.
                    if (isTarget && m_tools.size() > 1 && (piece || !names[index - 1].empty())) {
                        ordered.Add(each);
                        if (piece)
                            ordered.Add(faces(piece));
                    }
                    piece = index;
                    std::string& name = names[index - 1];
                    name = JoinNames(name, source.GetWholeName(i));
                }
        }
        return isDivided;
    };
    nameFaces(m_targetInput, *m_target.GetData(), true);
    for (size_t i = 0; i < m_tools.size(); ++i)
        if (nameFaces(m_toolInputs[i], *m_tools[i].GetData(), false))
            m_ordered.insert(i);
    if (!ordered.IsEmpty())
        FindToolsBeside(ordered, follow);
    if (!m_ordered.empty())
        return {};
    return VYxBODY(std::make_shared<const VYxBodyData>(shape, std::move(names), m_target.GetData()->owner));
}

void vyx::Combination::FindToolsBeside(const TopTools_IndexedMapOfShape& shapes, const Follow& follow)
{
    TopTools_IndexedMapOfShape edges;
    for (int i = 1; i <= shapes.Extent(); ++i)
        TopExp::MapShapes(shapes(i), TopAbs_EDGE, edges);
    const auto isBeside = [&](const TopoDS_Shape& face) {
        for (TopExp_Explorer edge(face, TopAbs_EDGE); edge.More(); edge.Next())
            if (edges.Contains(edge.Current()))
                return true;
        return false;
    };
    for (size_t i = 0; i < m_toolInputs.size(); ++i)
        if (std::ranges::any_of(m_toolInputs[i].faces, [&](const TopTools_ListOfShape& whole) {
                const TopTools_ListOfShape pieces = follow(whole.First());
                return std::any_of(pieces.begin(), pieces.end(), isBeside);
            }))
            m_ordered.insert(i);
}
