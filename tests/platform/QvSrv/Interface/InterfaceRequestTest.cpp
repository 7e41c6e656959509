/*
 * Plays text steps such as "interface A mate face 2 1.5 2" on a part or an assembly and compares
 * what the bench prints afterwards with what the step should have left. The fixture starts from
 * one box, gives the tests a way to find an interface or the interface order by name, and checks
 * that a refused step changes nothing. Steps build on one another within a test, so the number of
 * undos has to fit the steps played before them. Two tests also go below the text: one compares
 * selections, the other drives the inference engine itself.
 */
#include "Bench.h"
#include "QvQeObjects/InterfaceEntry.h"
#include "QvSrv/Interface/InferenceEngine.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/Assembly/AssmNode.h"
#include "Scene/Special/InterfaceVisibilityCmd.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Part.h"

using testing::HasSubstr;
using testing::Not;

namespace {
struct InterfaceRequests : testing::Test
{
    // The box reaches from the origin to 4 3 2, so 2 1.5 2 is the middle of its top and 2 0 0 lies
    // on a lower edge. Its three dimensions are the parameters d0 to d2, and the first interface
    // with a value gets d3.
    InterfaceRequests() { bench.Play({"part", "box 0 0 0  4 3 2"}); }

    // Asks for the active document anew on each call, so it still fits after a file was closed and
    // opened or an assembly was started.
    TQuRef<KYxComponent> Model() { return KYxComponent::Of(bench.GetApplication().GetActiveDocument()->GetTQuDb()); }
    // Gives an empty id when no interface has the name, which the tests also use to see that one
    // is gone.
    KYxInterfaceId Find(const std::wstring& name)
    {
        for (const auto& each : Model()->GetFollowers<KYxCompInterfaceConstraint>())
            if (each->GetName() == name)
                return {each};
        return {};
    }
    // Gives what stands behind "interfaces " in the printed model, up to the end of that line; 11
    // is the length of that word with its space. Composites have their members in parentheses, as
    // in "A, (B, C), D". Without such a line the text is empty.
    std::string Order()
    {
        const std::string model = bench.Print("model");
        const size_t start = model.find("interfaces ");
        return start == std::string::npos ? "" : model.substr(start + 11, model.find('\n', start) - start - 11);
    }

    // The answer is played before the step, so that it is there when the refusal brings up a
    // message. Comparing the printed model catches a step that fails halfway and leaves a part of
    // its changes.
    void ExpectRefused(const std::string& step)
    {
        const std::string before = bench.Print("model");
        EXPECT_THROW(bench.Play({"answer OK", step}), StepError) << step;
        EXPECT_EQ(bench.Print("model"), before);
    }

    Bench bench{testing::TempDir()};
};
} // namespace

TEST_F(InterfaceRequests, ValuesAreParametersWithinTheirLimits)
{
    const std::string before = bench.Print("model");
    // d0 is 4 cm, so d0/4 is 1 cm. That is above a maximum of 5 mm and refused, but below the 20
    // mm used further down. A minimum above the maximum is refused too, and so is an angle as the
    // value of a mate.
    const std::string top = "interface \"\" mate face 2 1.5 2 nominal value d0/4 ";
    ExpectRefused(top + "maximum \"5 mm\"");
    ExpectRefused(top + "minimum \"9 mm\" maximum \"8 mm\"");
    ExpectRefused("interface \"\" mate face 2 1.5 2 value \"5 deg\"");

    bench.Play({top + "maximum \"20 mm\" matches bolt"});
    const KYxInterfaceId mate = Find(L"Mate:1");
    ASSERT_FALSE(mate.IsEmpty());
    const auto* query = TQu::InterfaceSet(mate.owner).Find<QOxQueryCompInterface>(JAxGuidForQOxQueryCompInterface);
    ASSERT_TRUE(query);
    EXPECT_EQ(query->GetNominalParameter(mate)->GetEquation(), L"d0/4");
    EXPECT_DOUBLE_EQ(query->GetNominalParameter(mate)->GetValue(), 1);
    EXPECT_FALSE(query->UsesMinimum(mate));
    EXPECT_EQ(query->GetInfoText(mate), L"");
    // The interface's own parameter is in use and must not be deleted from under it.
    EXPECT_FALSE(Model()->GetFragment()->FindVariable(L"d3")->CanDelete({}));

    // The box may grow all the same; the interface then tells what is wrong.
    bench.Play({"text QVxEditParameter d0 \"10 cm\""});
    // With d0 at 10 cm the value is 25 mm, above the maximum of 20 mm. The edit of the box goes
    // through, and only the info text of the interface, empty until now, reports it.
    EXPECT_THAT(query->GetInfoText(mate), HasSubstr(L"Mate:1"));
    bench.Play({"undo"});

    // It keeps its parameter with its unit, and what nobody needs any more goes.
    bench.Play({"edit interface Mate:1 flush face 2 1.5 2 value \"7 mm\""});
    // A changed type renames an interface that has an automatic name. The length parameter d3 is
    // used again for the new value, so no d4 may appear.
    EXPECT_THAT(bench.Print("model"), testing::AllOf(HasSubstr("flush interface \"Flush:1\" at 2 1.5 2 value \"7 mm\""),
                                                     HasSubstr("\"d3\""), Not(HasSubstr("\"d4\""))));
    bench.Play({"edit interface Flush:1 angle face 2 1.5 2 value \"30 deg\""});
    // An angle can't use a parameter that holds a length, so d3 has to go.
    EXPECT_THAT(bench.Print("model"), testing::AllOf(HasSubstr("Angle:1"), Not(HasSubstr("\"d3\""))));
    bench.Play({"delete interfaces Angle:1"});
    EXPECT_EQ(bench.Print("model"), before);
    // Takes back the deletion, the change to an angle and the change to flush, which leads to the
    // mate with its equation, limit and match name.
    bench.Play({"undo", "undo", "undo"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("value \"d0/4\" maximum \"20 mm\" matches \"bolt\""));

    // A name that the user gave it stays.
    bench.Play({"interface Seat mate face 2 1.5 2", "edit interface Seat flush face 2 1.5 2"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("flush interface \"Seat\""));
}

TEST_F(InterfaceRequests, TypesTakeWhatTheyCanHold)
{
    // The cylinder is a boss of radius 0.5 on top of the box. Its wall goes through 2.5 1.5 2.5,
    // its upper rim through 2.5 1.5 3, and its flat end lies at height 3.
    bench.Play({"cylinder 2 1.5 2  0.5 1  join"});
    const struct
    {
        const char* type;
        // Also carries the value where a case has one, as it is simply put at the end of the step.
        const char* geometry;
        bool takesIt;
    } cases[] = {
        {"mate", "vertex 0 0 0", true},        {"mate", "edge 2 0 0", true},
        {"mate", "face 2.5 1.5 2.5", true},    {"angle", "vertex 0 0 0", false},
        {"angle", "edge 2 0 0 value 0", true}, {"insert", "face 2 1.5 3", false},
        {"insert", "edge 2.5 1.5 3", true},    {"insert", "edge 2 0 0", false},
        {"tangent", "face 2.5 1.5 2.5", true}, {"tangent", "edge 2.5 1.5 3", false},
        {"mate", "\"XY Plane\"", true},        {"rotation", "\"X Axis\" value 1", true},
    };
    // The accepted interfaces stay in the model and all ask for the name I, so a name already in
    // use must not make a later case fail.
    for (const auto& [type, geometry, takesIt] : cases) {
        const std::string step = std::string("interface I ") + type + " " + geometry;
        if (takesIt)
            EXPECT_NO_THROW(bench.Play({step})) << step;
        else
            EXPECT_THROW(bench.Play({step}), StepError) << step;
    }
}

TEST_F(InterfaceRequests, CompositesKeepTheirPlaceAndGoWithTheirLastMember)
{
    for (const char* name : {"A", "B", "C", "D"})
        bench.Play({std::string("interface ") + name + " mate face 2 1.5 2"});
    // The members are named as C B but keep the order of the model, and the composite stands where
    // B was.
    bench.Play({"group interfaces C B"});
    EXPECT_EQ(Order(), "A, (B, C), D");
    // B is already in a composite, so it can neither be grouped again nor be moved next to an
    // interface outside.
    ExpectRefused("group interfaces A B");
    ExpectRefused("order interface B above A");
    bench.Play({"order interface D above A", "ungroup interface B"});
    // B leaves to the place right behind its composite, which lives on with C alone.
    EXPECT_EQ(Order(), "D, A, (C), B");
    bench.Play({"order interface D below Composite:1"});
    EXPECT_EQ(Order(), "A, (C), D, B");
    // With C the last member goes. The composite disappears and C takes its place in the order.
    bench.Play({"ungroup interface C"});
    EXPECT_EQ(Order(), "A, C, D, B");
    EXPECT_TRUE(Find(L"Composite:1").IsEmpty());
    // These undo the ungrouping of C, the second move of D and the ungrouping of B; the first move
    // of D stays.
    bench.Play({"undo", "undo", "undo"});
    EXPECT_EQ(Order(), "D, A, (B, C)");
    bench.Play({"save interfaces.qpk", "menu Close", "open interfaces.qpk"});
    EXPECT_EQ(Order(), "D, A, (B, C)");
    // C is named although it goes with its composite anyway; that must not count as an error. B
    // isn't named and goes too.
    bench.Play({"delete interfaces Composite:1 C"});
    EXPECT_EQ(Order(), "D, A");
}

TEST_F(InterfaceRequests, LaterStepsCanTakeTheGeometryAway)
{
    // The cut takes away everything above height 1, and with it the top face at height 2. The
    // interface stays in the model without geometry and isn't moved to the new face at height 1.
    bench.Play({"interface A mate face 2 1.5 2", "box -1 -1 1  6 6 2  cut"});
    const std::string cut = bench.Print("model");
    EXPECT_THAT(cut, HasSubstr("mate interface \"A\""));
    bench.Play({"undo"});
    EXPECT_THAT(bench.Print("model"), Not(HasSubstr("without geometry")));
    // Redo must give the very text of the first run, including the note that the geometry is
    // missing.
    bench.Play({"redo"});
    EXPECT_EQ(bench.Print("model"), cut);
    EXPECT_THAT(cut, HasSubstr("without geometry"));
}

TEST_F(InterfaceRequests, AreSeenAndDeletedInViewAndBrowser)
{
    for (const char* name : {"A", "B", "C"})
        bench.Play({std::string("interface ") + name + " mate face 2 1.5 2"});
    bench.Play({"interface D mate face 4 1 1", "group interfaces B C", "view front"});
    EXPECT_THAT(bench.Print("browser"), HasSubstr("  Interfaces\n    A\n    Composite:1\n      B\n      C\n    D\n"));

    // The switch is static and not bound to this document, and the test turns it off again further
    // down.
    QVxInterfaceVisibilityCmd::SetJoinpinVisibility(true);
    // The box ends at x = 4, so this point is beside the face, where the symbol of D is drawn.
    bench.Play({"click at 4.14 1 1"});
    EXPECT_THAT(bench.Print("selection"), HasSubstr("interface \"D\""));
    const auto picked = bench.GetApplication().GetActiveDocument()->GetPreSelectionSet()->GetFirst();
    ASSERT_TRUE(picked);
    // A selection made from the interface alone, without a click or a path, must equal the one
    // that the click made.
    const auto same = MakeCounted<QVxCompInterfaceSelection>(Find(L"D").owner);
    EXPECT_TRUE(picked->IsEqual(same)) << "however it was selected";
    const auto* entry = static_cast<const QExAbsPath*>(same->GetHierPath(typeid(QExAbsPath)));
    ASSERT_TRUE(entry);
    EXPECT_TRUE(TQuRefCast<QVxMateInterfaceDefEntry>(entry->Entry()));
    bench.Play({"key Delete"});
    EXPECT_EQ(Order(), "A, (B, C)");
    QVxInterfaceVisibilityCmd::SetJoinpinVisibility(false);
    // The undo brings D back first. Otherwise the click would find nothing for the wrong reason.
    bench.Play({"undo", "click at 4.14 1 1"});
    EXPECT_THAT(bench.Print("selection"), Not(HasSubstr("interface")));

    // The browser knows them also while they are hidden, or have lost their geometry.
    bench.Play({"box -1 -1 1.5  6 6 2  cut", "browse Composite:1"});
    EXPECT_THAT(bench.Print("selection"), HasSubstr("interface \"Composite:1\""));
    bench.Play({"key Delete"});
    EXPECT_EQ(Order(), "A, D");
}

TEST_F(InterfaceRequests, OfAssembliesFollowTheirComponents)
{
    bench.Play({"save plate.qpk", "assembly", "place plate.qpk 10 0 0 A"});
    const auto assembly = TQuRefCast<KYxAssembly>(Model());
    const KYxOccurrencePath plate({assembly->FindInstance(L"A")});
    const auto body = TQuRefCast<KYxPart>(plate[0]->GetComponent())->GetBodies().front();
    const auto picks = MakeCounted<ZOxSelectionSet>();
    // The face is taken from the part's body, and the scene path of the instance makes it a pick
    // in the assembly.
    for (const VYxFACE& face : vyx::get_all_faces(body->GetGeometry()))
        if (face.GetId().text.ends_with(".top"))
            picks->Add(QVxReferenceUtil::MakeSelection(
                {.node = body, .entity = face.GetId()},
                VOxDataUtil::GetSceneTagMap().GetScene<WOxAssmNode>(assembly)->GetInstanceScenePath(plate)));
    QVxInferenceEngine engine;
    // The engine works on the set given here and not on a copy: the last check finds picks emptied
    // by it.
    engine.Reset(picks, {}, {}, KYxAssyTypes::Mate);
    engine.RevalidateSelections();
    const SmartPtr<ZOxChangeRequest> request = engine.GetInterfaceRequest(L"5 mm", {}, L"Top", {}, false);
    ASSERT_TRUE(request);
    ASSERT_TRUE(bench.GetApplication().GetActiveDocument()->ProcessChangeRequest(*request).IsOk());
    // The middle of the plate's top is at 2 1.5 2, and the plate stands at 10 0 0. With d2, its
    // height, at 3 cm, the interface has to follow to 12 1.5 3.
    EXPECT_THAT(bench.Print("model"), HasSubstr("mate interface \"Top\" at 12 1.5 2 value \"5 mm\"\n"));

    bench.Play({"edit in place A", "text QVxEditParameter d2 \"3 cm\"", "end edit"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("mate interface \"Top\" at 12 1.5 3 value \"5 mm\"\n"));
    engine.SetConstraintType(KYxAssyTypes::Insert);
    engine.RevalidateSelections();
    EXPECT_TRUE(picks->IsEmpty()) << "a face can't be put in";
}

TEST_F(InterfaceRequests, AreDeletedOnlyWhereTheirPartIsEdited)
{
    // Both instances show the same part, so only the path tells P/A from Q/A. Q is opened after
    // the first attempt to delete, as Order then reads the interfaces of the plate; the assembly
    // has none of its own.
    bench.Play({"interface A mate face 2 1.5 2", "interface B mate face 2 1.5 0", "save plate.qpk", "assembly",
                "place plate.qpk 0 0 0 P", "place plate.qpk 10 0 0 Q", "browse Q/A", "key Delete", "edit in place Q"});
    EXPECT_EQ(Order(), "A, B") << "the assembly is edited";
    bench.Play({"browse P/A", "key Delete"});
    EXPECT_EQ(Order(), "A, B") << "the part is edited in its other place";
    bench.Play({"browse Q/A", "key Delete"});
    EXPECT_EQ(Order(), "B");
    bench.Play({"undo"});
    EXPECT_EQ(Order(), "A, B");
}
