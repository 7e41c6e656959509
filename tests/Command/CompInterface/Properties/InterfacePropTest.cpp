#include "Bench.h"
#include "Command/CompInterface/Properties/Resources.h"
#include "QvQeObjects/InterfaceEntry.h"
#include "QvSrv/Selection/CompInterfaceSelection.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component.h"

namespace {
// As a module offers interfaces whose values it keeps as numbers.
struct NumbersQuery : KYxCompInterfaceQuery
{
    using KYxCompInterfaceQuery::KYxCompInterfaceQuery;
    bool HasNumericValues(const KYxInterfaceId&) const override { return true; }
    double GetNominalValue(const KYxInterfaceId&) const override { return 4; }
    double GetMaximumValue(const KYxInterfaceId&) const override { return 2; }
    bool UsesMaximum(const KYxInterfaceId&) const override { return true; }
    TQuRef<KYxReal> GetNominalParameter(const KYxInterfaceId&) const override { return nullptr; }
    TQuRef<KYxReal> GetMaximumParameter(const KYxInterfaceId&) const override { return nullptr; }
};
} // namespace

TEST(InterfaceProp, NumbersOfAModuleAreShownInUnits)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part", "box 0 0 0  4 3 2", "interface A mate face 1 1 2 value \"5 mm\""});
    const ZOxSceneDoc& document = *bench.GetApplication().GetActiveDocument();
    const auto interface = KYxComponent::Of(document.GetTQuDb())->GetFollowers<KYxCompInterfaceConstraint>().front();
    {
        const NumbersQuery query(document.GetTQuDb());
        bench.Play({"browse A", "command 31082"});
        const std::string dialog = bench.Print("dialog");
        EXPECT_NE(dialog.find("Edit 3351 \"40 mm\" disabled"), std::string::npos) << dialog;
        EXPECT_NE(dialog.find("Edit 3347 \"20 mm\" disabled"), std::string::npos) << dialog;
        // The value is beyond the limit, but the user can't change it, and the name can have another one.
        bench.Play({"set 10693 Seat", "push 1"});
        EXPECT_EQ(interface->GetName(), L"Seat");
        EXPECT_EQ(interface->GetNominal()->GetEquation(), L"5 mm");
    }

    const auto* path = static_cast<const QExAbsPath*>(
        MakeCounted<QVxCompInterfaceSelection>(interface)->GetHierPath(typeid(QExAbsPath)));
    ASSERT_TRUE(path);
    TQuRefCast<QVxAtomicInterfaceDefEntry>(path->Entry())->SetState(QVxAtomicInterfaceDefEntry::Locked);
    bench.Play({"browse Seat"});
    EXPECT_EQ(bench.Print("command 31082").substr(0, 8), "disabled");
}
