// The requests that make coordinate systems and place points.
#include "KU/Document.h"
#include "QvSrv/Selection/WorkFeature/UCSSelection.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "QvSrv/WorkFeature/CoordWorkPointReq.h"
#include "QvSrv/WorkFeature/UCSRequests.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "steps/Part/SolidRequest.h"
#include "tqu/Owned.h"

#include <filesystem>
#include <numbers>
#include <unistd.h>

namespace {
using Data = QVxCGUCSRequestData;
using Placement = KYxUCSOffsetPlacement;
using Shape = KYxSolidFeature::EShape;

// A part with a box of 4 × 3 × 2 cm and a cylinder at x = 10, of which a transcript tells.
class PlacingRequest : public testing::Test
{
protected:
    // The part is already made by its member initialiser when recording starts, so the transcript
    // begins with the two solids. The box comes first and so is body 0, the cylinder body 1.
    PlacingRequest()
    {
        EXPECT_TRUE(KAxUtil::GetTranscriptMgr()->Record(file).IsOk());
        Make({.shape = Shape::Box, .dimensions = {L"4 cm", L"3 cm", L"2 cm"}});
        Make({.shape = Shape::Cylinder, .origin = {10, 0, 0}, .dimensions = {L"1 cm", L"2 cm"}});
        // Becomes the first child of the scene root, which the selection test takes for its path.
        QIxPartNode::Create(part, *document->GetSceneRoot());
        data.Init(part->GetFragment());
    }
    // The recording must end before its file is removed.
    ~PlacingRequest() override
    {
        KAxUtil::GetTranscriptMgr()->Stop();
        std::filesystem::remove(file);
    }

    void Make(KYxSolidFeature::Definition definition)
    {
        EXPECT_TRUE(document->ProcessChangeRequest(*MakeCounted<SolidRequest>(std::move(definition))).IsOk());
    }

    // The vertex or edge of a body whose point it is.
    QVxCGUCSReference Find(size_t body, const PkGePoint3d& point) const
    {
        const TQuRef<KYxBody> owner = part->GetBodies()[body];
        std::vector<VYxENTITY> entities;
        for (const VYxVERTEX& vertex : vyx::get_all_vertices(owner->GetGeometry()))
            entities.push_back(vertex);
        for (const VYxEDGE& edge : vyx::get_all_edges(owner->GetGeometry()))
            entities.push_back(edge);
        for (const VYxENTITY& entity : entities)
            if (const QVxCGUCSReference reference{.entity = entity, .body = owner}; reference.GetPoint() == point)
                return reference;
        ADD_FAILURE() << "nothing has this point";
        return {};
    }

    // Replays into a fresh document, where the part has to be made by hand because the transcript
    // lacks it, and describes the last feature. Callers don't stop the recording first, so
    // requests must already be in the file once they are processed.
    std::wstring DescribeReplayed() const
    {
        // The method is const, which makes app const here, but NewDocument changes it.
        ZOxSceneDoc* other = const_cast<ZOxApp&>(app).NewDocument(QOxDocument::PartDocument);
        const TQuRef<KYxPart> replayed = KYxPart::Create(other->GetTQuDb());
        EXPECT_TRUE(KAxUtil::GetTranscriptMgr()->Replay(file, other).IsOk());
        return replayed->GetAllFeatures().back()->Describe();
    }

    const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("PlacingRequest" + std::to_string(getpid()));
    ZOxApp app{L"Test"};
    // The order of app, document and part matters, since each is made from the one before.
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::PartDocument);
    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    Data data;
};
} // namespace

TEST_F(PlacingRequest, TextsCountAndNumbersComeBackExactly)
{
    // d0 is the box's first dimension, 4 cm, so the text gives 2.
    data.SetText(Data::EValue::X, L"d0 / 2");
    EXPECT_DOUBLE_EQ(data.GetDb(Data::EValue::X), 2);
    data.SetText(Data::EValue::X, L"10 deg"); // no length
    EXPECT_EQ(data.GetDb(Data::EValue::X), 0);

    // In doubles this sum isn't quite 0.3. The comparison is exact, so a number that went through
    // a rounded text would not pass.
    const double angle = 0.1 + 0.2;
    data.SetDb(Data::EValue::AngleZ, angle);
    EXPECT_EQ(data.GetDb(Data::EValue::AngleZ), angle);
    const Data saved = data;
    // This is the next double above pi / 6. The text rounds it to 30 deg, while the copy made
    // before must still hold its own exact angle.
    data.SetDb(Data::EValue::AngleZ, std::numbers::pi / 6 + 1e-16);
    EXPECT_EQ(data.GetText(Data::EValue::AngleZ), L"30 deg");
    data = saved;
    EXPECT_EQ(data.GetDb(Data::EValue::AngleZ), angle);
}

TEST_F(PlacingRequest, CoordinateSystemsAreMadeReadAndEdited)
{
    data.SetReference(Placement::Origin, Find(0, {4, 0, 2}));
    data.SetReference(Placement::XDirection, Find(0, {4, 1.5, 2})); // the middle of an edge
    data.SetReference(Placement::YDirection, Find(1, {10, 0, 2}));  // the centre of a round one
    // From the origin, x points to (4, 1.5, 2), which is 0 1 0, and y to (10, 0, 2), which is 1 0
    // 0. Their cross product is 0 0 -1, so z points down and an offset of 5 mm lowers the origin
    // from 2 to 1.5.
    data.SetText(Placement::Z, L"5 mm");
    const auto request = MakeCounted<QVxCGUCSRequest>(&data);
    ASSERT_TRUE(document->ProcessChangeRequest(*request).IsOk());
    const TQuRef<KYxUCS> system = request->GetUCS();
    EXPECT_EQ(system->Describe(), L"ucs \"UCS1\" origin 4 0 1.5 x 0 1 0 y 1 0 0 z 0 0 -1");
    EXPECT_TRUE(system->GetTransform().isEqualTo(data.GetTransform())); // as the command showed it

    Data read;
    read.Init(part->GetFragment());
    read.SetUCS(system);
    // The query fills read from the existing system, both the references and the texts as they
    // were typed. It leaves no undo step, as the two undos below show.
    ASSERT_TRUE(document->ProcessQueryRequest(*MakeCounted<QVxCGUCSReadDataRequest>(read)).IsOk());
    EXPECT_EQ(read.GetReference(Placement::XDirection), data.GetReference(Placement::XDirection));
    EXPECT_EQ(read.GetText(Placement::Z), L"5 mm");

    read.SetText(Placement::Z, L"0");
    // A quarter turn about z takes x to the old y, 1 0 0, and y to the opposite of the old x, 0 -1
    // 0. Without the offset the origin is back at height 2.
    read.SetDb(Placement::AngleZ, std::numbers::pi / 2);
    ASSERT_TRUE(document->ProcessChangeRequest(*MakeCounted<QVxCGUCSEditRequest>(&read)).IsOk());
    const std::wstring edited = L"ucs \"UCS1\" origin 4 0 2 x 1 0 0 y 0 -1 0 z 0 0 -1";
    EXPECT_EQ(system->Describe(), edited);
    EXPECT_EQ(DescribeReplayed(), edited);

    // The first undo takes back the edit and the second the creation, after which the reference
    // held here turns empty.
    ASSERT_TRUE(document->Undo().IsOk());
    EXPECT_EQ(system->GetTransform().translation().z, 1.5);
    ASSERT_TRUE(document->Undo().IsOk());
    EXPECT_FALSE(system);
}

TEST_F(PlacingRequest, ACoordinateSystemIsSeenAndCanBeDeleted)
{
    // No references are set, so the system is made from the defaults.
    const auto request = MakeCounted<QVxCGUCSRequest>(&data);
    ASSERT_TRUE(document->ProcessChangeRequest(*request).IsOk());
    VOxScenePath path(document->GetSceneRoot());
    path.Push(document->GetSceneRoot()->GetChildren().front());
    const SmartPtr<QVxUCSSelection> selection = QVxUCSSelection::Make(request->GetUCS(), path);
    ASSERT_TRUE(selection && selection->GetPath().Top()->IsVisible());
    EXPECT_TRUE(selection->IsEqual(SmartPtr<VOxSelection>(QVxUCSSelection::Make(request->GetUCS(), path))));
    SmartPtr<ZOxChangeRequest> deletion;
    // Delete only hands out a request. The system is there until the document processes it.
    ASSERT_TRUE(selection->Delete(deletion).IsOk());
    ASSERT_TRUE(document->ProcessChangeRequest(*deletion).IsOk());
    // The selection outlives its system and must notice that it is gone. Making a new one for it
    // gives nothing.
    EXPECT_FALSE(selection->CanDelete());
    EXPECT_FALSE(QVxUCSSelection::Make(request->GetUCS(), path));
}

TEST_F(PlacingRequest, APlacedPointKeepsItsNameWhenItIsMoved)
{
    const auto made = MakeCounted<CoordWorkPointReq>(PkGePoint3d{1, 2, 3}, part);
    ASSERT_TRUE(document->ProcessChangeRequest(*MakeCounted<QVxCGRequestWrapperReq>(made, part)).IsOk());
    const TQuRef<KYxGeometry3> point = made->GetFeature();
    EXPECT_TRUE(point->HasState(0x100000));

    const auto moved = MakeCounted<CoordWorkPointReq>(PkGePoint3d{4, 5, 6}, part);
    // Turns the request from making a point into moving this one, so the name and the references
    // to it stay.
    moved->SetEditFeature(point, {});
    ASSERT_TRUE(document->ProcessChangeRequest(*MakeCounted<QVxCGRequestWrapperReq>(moved, part)).IsOk());
    EXPECT_EQ(point->Describe(), L"point \"Work Point1\" at 4 5 6");
    EXPECT_EQ(DescribeReplayed(), point->Describe());
    ASSERT_TRUE(document->Undo().IsOk());
    EXPECT_EQ(point->Describe(), L"point \"Work Point1\" at 1 2 3");

    const auto centre = MakeCounted<CoordWorkPointReq>(PkGePoint3d{4, 5, 6}, part);
    // This origin feature can't be moved, and a coordinate of 1e99 is refused as well.
    centre->SetEditFeature(part->GetOriginFeatures()[6], {});
    EXPECT_TRUE(document->ProcessChangeRequest(*centre).IsError());
    EXPECT_TRUE(
        document->ProcessChangeRequest(*MakeCounted<CoordWorkPointReq>(PkGePoint3d{1e99, 0, 0}, part)).IsError());
}

TEST_F(PlacingRequest, ATriadKeepsItsPartsWhenItChanges)
{
    using T = WAxTriadTypes;
    const TQuOwned triad(new QVx3dXfmTriadNode(T::None, QVx3dXfmTriadNode::kAllSegments, 1));
    triad->UpdateDisplayList({});
    EXPECT_EQ(triad->GetDisplayList()->GetCount(), 10u);
    // Held across the changes below, to show that the triad updates its parts in place. Replaced
    // parts would leave such references pointing at old items.
    const TQuRef<VOxDisplayListItem> ring = triad->FindPart(T::RotateZ);
    // Restricting selection to the sphere must not take the ring out of what FindPart finds.
    triad->SetSelectableSegments(T::OriginSphere);
    triad->UpdateTriadStyle(T::RotateZ);
    triad->UpdateDisplayList(PkGeMatrix3d().setToTranslation({1, 2, 3}));
    EXPECT_EQ(triad->FindPart(T::RotateZ), ring);
    EXPECT_EQ(ring->GetId(), T::RotateZ);
}
