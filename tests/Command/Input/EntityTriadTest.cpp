// Triads that the user drags along the edges of a body.
#include "Command/Input/Triad.h"
#include "Command/Input/WAxRVECState.h"
#include "Command/Input/WAxTriadModifierImpl.h"
#include "PickBench.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "ZOUI/Interaction/Command.h"
#include "ky/Part/Part.h"

namespace {
using T = WAxTriadTypes;

// Runs a command whose triad follows two edges of a box, and drags it with the mouse. EntityTriad
// registers EdgeCmd, and Start sets the hot zone, sends the command and returns the triad of the
// interactor that is then running. The command creates the interactor itself, so the zone is
// handed over in a static member that must be set before the command is sent. The tests then
// compare the current edge and the value along it with the place of the drop.
class EdgeInteractor : public WAxInteractor
{
public:
    explicit EdgeInteractor(WAxCommand* command) : WAxInteractor(command)
    {
        std::vector<VYxENTITY> entities; // from (-20, 0) to (20, 0), and on to (20, 10)
        std::unordered_map<VYxEDGE, bool> directions;
        // Edges are found by their middle, in the order of this list, so that entity 0 is the long
        // edge and entity 1 the short one, however the body orders its edges.
        for (const PkGePoint3d& middle : {PkGePoint3d{0, 0, 0}, PkGePoint3d{20, 5, 0}})
            for (const VYxEDGE& edge : vyx::get_all_edges(body))
                if (vyx::edge_mid_position(edge).isEqualTo(middle)) {
                    const PkGePoint3d start = vyx::edge_start_position(edge);
                    // True if the edge starts at the end from which the path comes. The long edge
                    // starting at (-20, 0) gives -20 < 0, so true; starting at (20, 0) it would
                    // give 20 < 0, so false. For the short one 25 is the limit: 20 from its near
                    // end, 30 from its far end.
                    directions[edge] = start.x + start.y < middle.x + middle.y;
                    entities.push_back(edge);
                }
        triad->SetEntities(entities, directions);
        triad->GetTriadView()->SelectableTriadSegments(zone);
        triad->GetTriadView()->SetManipulatorVisibility(true);
        triad->SetRvecState(std::make_unique<QVxWAxRVECState>(nullptr, *triad, 0), 0);
    }

    static inline T::EHotZone zone = T::eFollowEdge;
    VYxBODY body = vyx::create_box({-20, 0, 0}, {20, 10, -2}, {1, 1});
    WAxEntityTriad* triad = new WAxEntityTriad(this, L"place", {}, L"", zone, zone, {});
};

class EdgeCmd : public WAxCommand
{
public:
    explicit EdgeCmd(ZOxSceneDoc* document) : WAxCommand(document, 40126) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<EdgeInteractor>(this); }
};

class EntityTriad : public PickBench
{
protected:
    EntityTriad() { document->UI()->AddCommand(WAxCommand::MakeFWCommand(std::make_unique<EdgeCmd>(document))); }
    WAxEntityTriad& Start(T::EHotZone zone)
    {
        EdgeInteractor::zone = zone;
        document->UI()->OnCmdMsg(40126, CN_COMMAND, nullptr, nullptr);
        PumpMessages();
        return *static_cast<EdgeInteractor&>(*WAxCommand::GetActive(document)->RunningInteractor()).triad;
    }

    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
};

TEST_F(EntityTriad, IsDraggedToAPlaceOnAnEdge)
{
    WAxEntityTriad& triad = Start(T::eFollowEdge);
    // Ten pixels are one unit and the origin is at (400, 300), so the drop is at X = 10. That is
    // 30 of the 40 units of the edge, or 0.75; the 10 pixels across the edge don't count.
    Drag({400, 300}, {500, 310});
    EXPECT_EQ(VYxEDGE(triad.GetCurrentEntity()), VYxEDGE(triad.GetEntities()[0]));
    EXPECT_NEAR(triad.GetTriadView()->GetFollowEdgeValue(), 0.75, 1e-3);
}

TEST_F(EntityTriad, IsDraggedOverADistanceAlongSeveral)
{
    WAxEntityTriad& triad = Start(T::eFollowEdgesSphere);
    // The drop is at (21, 5), nearest to the short edge at (20, 5). The value is the way from the
    // start of the first edge: 40 along it and 5 more on the second.
    Drag({400, 300}, {610, 250});
    EXPECT_EQ(VYxEDGE(triad.GetCurrentEntity()), VYxEDGE(triad.GetEntities()[1]));
    EXPECT_NEAR(triad.GetTriadView()->GetValue(T::eFollowEdgesSphere), 45, 0.05);
}
} // namespace
