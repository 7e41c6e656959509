/*
 * Welds instances of one plate together and compares volumes, bead counts and error ids with
 * values worked out by hand. The fixture places a box three times in an assembly and finds its
 * faces by name, from which each test builds a definition. To see a weld follow its components,
 * the tests change the plate or move an instance, report the change, bring the assembly up to date
 * and measure again. Bare numbers are in centimetres, while texts carry their own unit.
 */
#include "Fusari/WeldFeature.h"

#include "Fusari/Resources.h"
#include "Fusari/WeldData.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Component/MassProperties.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

namespace {
using Value = KYxWeldValue;
using Definition = KYxWeldDefinition;

// A plate of 4 × 3 × 2 cm; another one stands on it, a bit behind, and a third one beside it with a gap.
class WeldFeature : public testing::Test
{
protected:
    WeldFeature()
    {
        EXPECT_TRUE(KYxSolidFeature::Create(
                        plate, {.shape = KYxSolidFeature::EShape::Box, .dimensions = {L"4 cm", L"3 cm", L"2 cm"}})
                        .IsOk());
        below = Place(L"A", {0, 0, 0});
        above = Place(L"B", {0, 1, 2});
        beside = Place(L"C", {4.2, 1, 0});
    }

    TQuRef<KYxComponentInstance> Place(const wchar_t* name, const PkGeVector3d& where)
    {
        const auto instance = assembly->NewInstance(name, L"Plate");
        instance->SetPosition(PkGeMatrix3d().setToTranslation(where));
        instance->Resolve(plate, nullptr);
        return instance;
    }

    // The id starts from the number of the plate's first feature, the box. If that is 7, "top"
    // becomes "F7.top" and "top|front" becomes "E7.top|7.front". The node ties it to one instance,
    // since all three share the same faces.
    KYxWorkReference Find(const TQuRef<KYxComponentInstance>& instance, const std::string& entity)
    {
        const std::string feature = std::to_string(plate->GetAllFeatures().front()->GetNodeId()) + ".";
        const size_t bar = entity.find('|');
        const std::string id = bar == std::string::npos
                                   ? "F" + feature + entity
                                   : "E" + feature + entity.substr(0, bar) + "|" + feature + entity.substr(bar + 1);
        return {assembly->GetOccurrenceNode(KYxOccurrencePath({instance}), plate->GetBodies().front()), {id}};
    }

    // The seam runs along x where the lower plate's top (z = 2) meets the upper plate's front (y =
    // 1), 4 cm long. Legs of 0.5 give a section of 0.5 · 0.5 / 2 = 0.125 cm², from which the
    // fillet volumes below follow.
    Definition Fillet()
    {
        Definition definition{.first = {Find(below, "top")}, .second = {Find(above, "front")}};
        definition.Value(Value::SmallLeg) = L"5 mm";
        return definition;
    }

    // The order matters: the part takes in the new equation first, then the assembly hears of it
    // and follows. A failing ASSERT leaves only this helper, not the test that called it.
    void SetLength(const wchar_t* text)
    {
        ASSERT_TRUE(TQuRefCast<KYxReal>(plate->GetFragment()->FindVariable(L"d0"))->SetEquation(text).IsOk());
        ASSERT_TRUE(plate->Update().IsOk());
        assembly->ComponentChanged(plateFile);
        ASSERT_TRUE(assembly->Follow().IsOk());
    }

    // Members are built in this order and destroyed in reverse, so the databases are there before
    // the part and the assembly that are created in them.
    TQuDatabase plateFile, file;
    TQuRef<KYxPart> plate = KYxPart::Create(plateFile);
    TQuRef<KYxAssembly> assembly = KYxAssembly::Create(file);
    TQuRef<KYxComponentInstance> below, above, beside;
    TQuRef<KYxWeldFeature> weld;
};
} // namespace

TEST_F(WeldFeature, IsABeadInTheCornerThatFollowsTheComponents)
{
    ASSERT_TRUE(KYxWeldFeature::Create(assembly, Fillet(), &weld).IsOk());
    EXPECT_NEAR(weld->GetVolume(), 0.5, 1e-9);
    ASSERT_EQ(weld->GetBeads().size(), 1u);
    EXPECT_NEAR(vyx::get_mass_properties(weld->GetBeads()[0]).volume, 0.5, 1e-6);
    const BBox box = vyx::get_entity_box(weld->GetBeads()[0]);
    EXPECT_NEAR(box.Min().y, 0.5, 1e-6) << "it lies in the corner, in neither plate";
    EXPECT_NEAR(box.Min().z, 2, 1e-6);
    // Three plates of 4 · 3 · 2 = 24 cm³ each and the bead of 0.5.
    EXPECT_NEAR(kyx::MeasureMass(*assembly).volume, 72.5, 1e-3);

    SetLength(L"5 cm");
    EXPECT_NEAR(weld->GetVolume(), 0.625, 1e-9);
    PkGePoint3d middle;
    EXPECT_EQ(weld->GetAnchor(middle).node, Fillet().second[0].node);
    EXPECT_NEAR(middle.x, 2.5, 1e-9);

    // Apart there is no bead, and together again there is.
    const PkGeMatrix3d place = above->GetPosition();
    above->SetPosition(PkGeMatrix3d().setToTranslation({0, 1, 3}));
    above->ComponentChanged();
    EXPECT_TRUE(assembly->Update().IsOk());
    EXPECT_EQ(weld->GetVolume(), 0);
    above->SetPosition(place);
    above->ComponentChanged();
    EXPECT_TRUE(assembly->Update().IsOk());
    EXPECT_NEAR(weld->GetVolume(), 0.625, 1e-9);
}

TEST_F(WeldFeature, HasLegsOrAThroatAndGoesAsFarAsItIsTold)
{
    struct Case
    {
        const char* name;
        std::vector<std::pair<Value, const wchar_t*>> values;
        double volume;
        size_t beads = 1;
        uint32_t fault = 0;
        Definition::EExtent extent = Definition::ThroughAll;
        bool isThroat = false;
    };
    // The values are laid over those of Fillet(). A throat of 0.5 means legs of 0.5 · √2, which
    // doubles the section to 0.25. Beads of 1 with gaps of 0.5 start at 0, 1.5 and 3; a pitch
    // counts from start to start, so 2 leaves room for beads at 0 and 2. A pitch below the bead's
    // length makes beads overlap, and a start of 3 plus a length of 2 passes the end at 4.
    const Case cases[] = {
        {"second leg", {{Value::Size, L"1 cm"}}, 1},
        {"throat", {{Value::SmallLeg, L"5 mm"}}, 1, 1, 0, Definition::ThroughAll, true},
        {"offsets", {{Value::StartOffset, L"5 mm"}, {Value::EndOffset, L"1.5 cm"}}, 0.25},
        {"length", {{Value::StartOffset, L"1 cm"}, {Value::BeadLength, L"2 cm"}}, 0.25, 1, 0, Definition::ByLength},
        {"gaps", {{Value::Length, L"1 cm"}, {Value::Spacing, L"5 mm"}}, 0.375, 3},
        {"pitch", {{Value::Length, L"1 cm"}, {Value::Pitch, L"2 cm"}}, 0.25, 2},
        {"count", {{Value::Length, L"5 mm"}, {Value::Number, L"4"}}, 0.25, 4},
        {"too long",
         {{Value::StartOffset, L"3 cm"}, {Value::BeadLength, L"2 cm"}},
         0,
         0,
         MSG_WELD_TOO_LONG,
         Definition::ByLength},
        {"overlap", {{Value::Length, L"1 cm"}, {Value::Pitch, L"5 mm"}}, 0, 0, MSG_WELD_BEADS_OVERLAP},
        {"gaps alone", {{Value::Spacing, L"5 mm"}}, 0, 0, MSG_WELD_NEEDS_LENGTH},
        {"number alone", {{Value::Number, L"3"}}, 0, 0, MSG_WELD_NEEDS_LENGTH},
        {"no leg", {{Value::SmallLeg, L""}}, 0, 0, MSG_WELD_NEEDS_LEG},
    };
    for (const Case& each : cases) {
        Definition definition = Fillet();
        for (const auto& [value, text] : each.values)
            definition.Value(value) = text;
        definition.extent = each.extent;
        definition.isThroatGiven = each.isThroat;
        const JAxResult result = KYxWeldFeature::Create(assembly, definition, &weld);
        EXPECT_EQ(result.GetId(), each.fault) << each.name;
        if (each.fault == 0) {
            EXPECT_NEAR(weld->GetVolume(), each.volume, 1e-9) << each.name;
            EXPECT_EQ(weld->GetBeads().size(), each.beads) << each.name;
        }
    }
    Definition between = Fillet();
    between.extent = Definition::FromTo;
    between.from = Find(beside, "left");
    between.to = Find(above, "left");
    // The left side of the plate beside lies at x = 4.2, past the seam's end at 4.
    EXPECT_EQ(KYxWeldFeature::Create(assembly, between).GetId(), MSG_WELD_NO_CROSSING);
    const auto moveTo = [&](double x) {
        // At y = 5 the plate is clear of the upper one, which ends at y = 4; only the x of its
        // left side counts for the weld.
        beside->SetPosition(PkGeMatrix3d().setToTranslation({x, 5, 0}));
        beside->ComponentChanged();
        EXPECT_TRUE(assembly->Update().IsOk());
    };
    moveTo(1);
    ASSERT_TRUE(KYxWeldFeature::Create(assembly, between, &weld).IsOk());
    EXPECT_NEAR(weld->GetVolume(), 0.125, 1e-9);
    moveTo(5);
    EXPECT_EQ(weld->GetVolume(), 0) << "there is nothing now that says how far it goes";
}

TEST_F(WeldFeature, FillsWhatLiesOppositeOrGoesFromOutlineToOutline)
{
    Definition groove{.kind = Definition::Groove, .first = {Find(below, "right")}, .second = {Find(beside, "left")}};
    ASSERT_TRUE(KYxWeldFeature::Create(assembly, groove, &weld).IsOk());
    // The faces are 0.2 apart and share y from 1 to 3 and z from 0 to 2, so 0.2 · 2 · 2 = 0.8.
    EXPECT_NEAR(weld->GetVolume(), 0.8, 1e-6);
    // A full face has 3 · 2 = 6 cm², the shared part 4. From full to full the gap holds 0.2 · 6 =
    // 1.2, from full to shared 0.2 · 5 = 1.
    const std::tuple<bool, bool, double> cases[] = {{true, true, 1.2}, {true, false, 1}, {false, true, 1}};
    for (const auto& [first, second, volume] : cases) {
        groove.isFullFace1 = first;
        groove.isFullFace2 = second;
        ASSERT_TRUE(weld->Edit(groove).IsOk());
        EXPECT_NEAR(weld->GetVolume(), volume, 1e-6) << first << second;
    }
    groove.second = {Find(above, "front")};
    EXPECT_EQ(weld->Edit(groove).GetId(), MSG_WELD_NO_GAP);
}
