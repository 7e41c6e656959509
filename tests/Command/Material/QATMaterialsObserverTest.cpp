// The names that the quick-access toolbar shows of what is picked.
#include "Command/Material/QATMaterialsObserver.h"

#include "Bench.h"
#include "KU/MaterialStyle.h"
#include "QvSrv/Appearance/AppearanceRequests.h"
#include "QvSrv/Appearance/PaintTargets.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/PathUtil.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

namespace {

// Picks painted faces and a whole part, and asks the observer for the names to show. The fixture
// paints two faces of a box red and a third blue, and makes the selections that the test hands to
// the observer. Questions don't go to the observer directly: an event with the address of the
// command is sent through the notifier, and the answer is read from the event's name.
class QATMaterialsObserver : public testing::Test
{
protected:
    QATMaterialsObserver()
    {
        bench.Play({"part", "box 0 0 0  4 3 2"});
        document = KAxDocUtil::GetActiveDocument();
        part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
        const TQuRef<KYxBody> body = part->GetBodies().front();
        VOxScenePath path(document->GetSceneRoot());
        QVxPathUtil::PushNodeOf<QIxPartNode>(part, path);
        // The part is selected by the path that ends at its node, so this comes before the body's
        // node is pushed for the faces.
        whole = MakeCounted<QIxPartSelection>(path, PkGePoint3d());
        const auto node = QVxPathUtil::PushNodeOf<QIxBodyNode>(body, path);
        for (const VYxFACE& face : vyx::get_all_faces(body->GetGeometry()))
            faces.push_back(MakeCounted<QIxFaceSelection>(node, face, path, PkGePoint3d()));
        Paint(0, L"Red");
        Paint(1, L"Red");
        Paint(2, L"Blue");
    }

    void Paint(size_t face, const wchar_t* appearance)
    {
        std::vector<KYxPaintTarget> targets = QVxFindPaintTargets(*document, {faces[face]});
        // The constructor calls this, and there an ASSERT wouldn't compile because it returns from
        // the function.
        EXPECT_TRUE(document->ProcessChangeRequest(*MakeCounted<QVxPaintReq>(appearance, targets)).IsOk());
    }
    std::wstring Ask(QVxUpdateQATCmdEvent::ECode code)
    {
        QVxUpdateQATCmdEvent event(&command, code);
        // The name is filled beforehand, so that an empty answer can be told from no answer.
        event.name = L"as before";
        TQuNotifier::NotifyOf(event, kBeforeChange);
        return event.name;
    }

    Bench bench;
    ZOxSceneDoc* document = nullptr;
    TQuRef<KYxPart> part;
    SmartPtr<ZOxSelection> whole;
    ZOxSelectionSet::List faces;
    int command = 0;
    QVxQATMaterialsObserver names{&command};
};

TEST_F(QATMaterialsObserver, TellsTheNamesOrThatTheyVary)
{
    using Event = QVxUpdateQATCmdEvent;
    EXPECT_EQ(Ask(Event::Appearance), L"");
    EXPECT_TRUE(names.AddSelection(faces[0], true));
    EXPECT_TRUE(names.AddSelection(faces[1], false));
    EXPECT_EQ(Ask(Event::Appearance), L"Red");
    EXPECT_EQ(Ask(Event::Material), L"") << "faces have none of their own";
    names.AddSelection(faces[2], false);
    // Adding a red face again after the blue one doesn't bring back Red: one differing name among
    // those picked is enough.
    names.AddSelection(faces[0], false);
    EXPECT_EQ(Ask(Event::Appearance), L"*Varies*");

    // True starts a new selection. If the faces still counted, their Red and Blue would make the
    // answer vary. The part answers with its own appearance, whatever its faces are painted with.
    names.AddSelection(whole, true);
    EXPECT_EQ(Ask(Event::Appearance), L"Default");
    EXPECT_EQ(Ask(Event::Material), L"Generic");
    // A code that the observer doesn't know leaves the name untouched.
    EXPECT_EQ(Ask(Event::ECode(24801)), L"as before");
}
} // namespace
