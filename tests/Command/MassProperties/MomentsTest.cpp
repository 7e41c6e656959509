// The properties of sections, in the units of their document.
#include "Bench.h"
#include "Command/MassProperties/Moments/MeasureMomentCmd.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <gmock/gmock.h>

namespace {
// The user changes it while the dialog is open, to the one in which that repeats the results.
TEST(Moments, FollowTheUnitOfTheirDocument)
{
    Bench bench;
    bench.Play({"part", "sketch \"XY Plane\"", "circle 3 2 1.27", "view top", "edit sketch Sketch1",
                "command ID_MEASURE_SECTION", "put dialog 980 20", "click at 4.27 2 0",
                "choose IDC_SECTION_UNIT inch"});
    EXPECT_THAT(bench.Print("dialog"),
                testing::AllOf(testing::HasSubstr("Perimeter: 79.796 mm"), testing::HasSubstr("Perimeter: 3.142 in")));
    KYxUnitSystem inches;
    inches.SetLength(KYxUnitSimple::Inch);
    KYxUnitManager::Of(KAxDocUtil::GetActiveDocument()->GetTQuDb())->SetSystem(inches);
    bench.Play({"push IDC_MOMENTS_COMPUTE"});
    const std::string printed = bench.Print("dialog");
    EXPECT_THAT(printed, testing::AllOf(testing::HasSubstr("Perimeter: 3.142 in"), testing::HasSubstr("(in):"),
                                        testing::Not(testing::HasSubstr("\"inch\""))));
    EXPECT_EQ(printed.find("Perimeter"), printed.rfind("Perimeter"));
}
} // namespace
