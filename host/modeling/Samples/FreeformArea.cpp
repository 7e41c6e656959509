// Freeform bodies, which the text command Freeform puts beside the model of a part.
#include "Areas.h"
#include "JAxShared/TextCommand.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Mesh/SelectionSetObserver.h"
#include "Scene/Mesh/TSBodyNode.h"
#include "Scene/Mesh/TSFilter.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Command/SceneDocUI.h"

#include <map>

namespace {

// Builds a box of quads as a freeform body and adds it to the scene, and registers what is needed
// to pick its faces, edges and vertices. The text command reads two corners, MakeBox turns them
// into points, quads and a mirror plane, and the body goes either under the part, where it is
// opened for editing, or under the scene root. For a document, a command group observes the
// preselection to highlight mirrored parts.
const PickKind s_freeformFaces(L"freeform-faces", PickKind::MakeOf<QVxTSFaceFilter>);
const PickKind s_freeformEdges(L"freeform-edges", PickKind::MakeOf<QVxTSEdgeFilter>);
const PickKind s_freeformVertices(L"freeform-vertices", PickKind::MakeOf<QVxTSVertexFilter>);

// Highlights what mirrors the selected faces, edges and vertices, as long as the document is open.
class FreeformGroup : public ZOxCommandGroup
{
public:
    explicit FreeformGroup(ZOxSceneDoc* document) : m_observer(document->GetPreSelectionSet())
    {
        // The set gets the address of a member, so the observer lives just as long as the group,
        // which the document's UI takes over below.
        document->GetPreSelectionSet()->AddObserver(&m_observer);
    }

private:
    KOxSelectionSetObserver m_observer;
};

const CommandArea s_freeformCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommandGroup(std::make_unique<FreeformGroup>(document));
});

// A box whose sides are two quads long and wide. Its halves in the direction of X mirror each other.
KOxBODY MakeBox(const PkGePoint3d& low, const PkGePoint3d& high)
{
    // With 2, each side has 4 quads, which makes 24 quads in all on 26 shared points: the 27
    // places of the grid without the one in the centre.
    constexpr int kCount = 2;
    std::vector<PkGePoint3d> points;
    std::vector<KOxBODY::Quad> quads;
    // Sides that meet at an edge look up the same place and so share its point. Without this the
    // box would be six loose sheets.
    std::map<std::array<int, 3>, uint32_t> numbers; // of the points, by their places in the grid
    const auto numberOf = [&](std::array<int, 3> place) {
        // The number is the size of the list before the point is added, which is the index that
        // the point then gets.
        const auto [found, isNew] = numbers.try_emplace(place, uint32_t(points.size()));
        // Place 1 of 2 is halfway: between 0 and 4 it gives 2.
        if (isNew)
            points.push_back({std::lerp(low.x, high.x, double(place[0]) / kCount),
                              std::lerp(low.y, high.y, double(place[1]) / kCount),
                              std::lerp(low.z, high.z, double(place[2]) / kCount)});
        return found->second;
    };
    for (int axis = 0; axis < 3; ++axis)
        for (const int side : {0, kCount})
            for (int i = 0; i < kCount; ++i)
                for (int j = 0; j < kCount; ++j) {
                    KOxBODY::Quad quad;
                    constexpr int kCorners[][2] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
                    for (int corner = 0; corner < 4; ++corner) {
                        std::array<int, 3> place{};
                        // The other two axes follow in cyclic order, so that the three directions
                        // stay right-handed: for axis 1, i runs along Z and j along X.
                        place[axis] = side;
                        place[(axis + 1) % 3] = i + kCorners[corner][0];
                        place[(axis + 2) % 3] = j + kCorners[corner][1];
                        // The corners run anticlockwise as seen from the positive end of the axis.
                        // That is outside for the far side but inside for the near one, where 3 -
                        // corner reverses them. This counts on low being below high on each axis.
                        quad[side ? corner : 3 - corner] = numberOf(place); // anticlockwise from outside
                    }
                    quads.push_back(quad);
                }
    // From (0, 0, 0) to (4, 2, 2) the plane stands at x = 2. An even kCount puts a ring of points
    // on it, so that no quad is cut.
    const PkGePlane mirror(low + (high - low) / 2, PkGeVector3d::kXAxis);
    return {points, quads, &mirror};
}

class FreeformTextCommand : public JAxTextCommand
{
public:
    FreeformTextCommand()
        : JAxTextCommand(L"Freeform", L"Shows a freeform box between corners in cm, whose halves mirror each other.\r\n"
                                      L"Usage: Freeform X Y Z X Y Z [edit]")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document)
            return L"No document is open.";
        double places[6];
        for (size_t i = 0; i < std::size(places); ++i) {
            const std::wstring& text = parameters.Parameter(i);
            wchar_t* end;
            places[i] = std::wcstod(text.c_str(), &end);
            // A rest after the number, as in "2cm", is refused. Empty text needs its own test,
            // since there the end is reached without any number.
            if (text.empty() || *end)
                return L"Two corners are needed.";
        }
        const auto body =
            TQuNew<QVxTSBodyNode>(document->GetTQuDb().TransientSegment(),
                                  MakeBox({places[0], places[1], places[2]}, {places[3], places[4], places[5]}));
        const auto part = TQuRefCast<QIxPartNode>(QVxComponentNode::GetNodeOf(KYxComponent::Of(document->GetTQuDb())));
        // Without a part, "edit" has no effect and the body goes under the scene root like any
        // other.
        if (part && parameters.Parameter(6) == L"edit") { // its environment: it is a body of the part
            part->AddChild(body);
            // The body is made a child of the part before the context for editing is activated on
            // it.
            document->GetCommandContext(ZOxSceneDoc::ECommandContext::TSpline, true)->Activate(body);
        } else
            document->GetSceneRoot()->AddChild(body);
        document->UpdateAllViews();
        return {};
    }
} s_freeformTextCommand;

} // namespace
