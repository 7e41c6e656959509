/*
 * Checks which picked faces a filter admits while a part is edited in place inside an assembly,
 * and which sub-types of a part filter admit a whole part. The fixture saves two parts and places
 * them in an assembly by scripted commands; the tests change the edit state with further commands
 * and pick again. Each call of Test() reads the editor's scene path and builds a new filter from
 * it, so its answer holds for the edit state at that moment.
 */
#include "Scene/Part/EditTargetFilter.h"

#include "Bench.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/PartFilter.h"
#include "VO/SceneView.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"

#include <unistd.h>

namespace {
// A plate in two places, A and B, and a block beside them.
class EditTargetFilterTest : public testing::Test
{
protected:
    EditTargetFilterTest()
    {
        // The folder must exist before the commands run, because they save both parts and then
        // place them by file name.
        std::filesystem::create_directory(folder);
        bench.Play({"part", "box 0 0 0  4 3 2", "save plate.qpk", "part", "box 0 0 0  2 2 2", "save block.qpk",
                    "assembly", "place plate.qpk 0 0 0 A", "place plate.qpk 10 0 0 B", "place block.qpk 20 0 0 C",
                    "view iso"});
    }
    ~EditTargetFilterTest() override { std::filesystem::remove_all(folder); }

    SmartPtr<ZOxSelection> PickFaceAt(const PkGePoint3d& point) const
    {
        ZOxSelectionFilter faces;
        faces.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace));
        const auto picked = MakeCounted<ZOxSelectionSet>();
        bench.GetApplication().GetView()->Select(point, picked, &faces);
        return picked->GetFirst();
    }

    // Whether the top faces of A, B and C are admitted.
    std::string Test() const
    {
        const VOxScenePath& edited = bench.GetApplication().GetActiveDocument()->GetInPlaceEditor()->GetScenePath();
        QVxDisallowOtherInstancesOfEditTargetFilter filter(nullptr, edited);
        std::string admitted;
        // One x for each component, 1 beyond where it was placed (0, 10 and 20), at the top height
        // 2. The letters of the result therefore stand for A, B and C in that order.
        for (const double x : {1, 11, 21})
            admitted += filter.Qualify(PickFaceAt({x, 1, 2})) ? 'x' : '-';
        return admitted;
    }

    // The process ID keeps test processes that run at the same time out of each other's files.
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("edit-target" + std::to_string(getpid()));
    // Has to stay below folder: members are initialized in the order of declaration, and this one
    // reads it.
    Bench bench{folder};
};

TEST_F(EditTargetFilterTest, AdmitsTheEditedPartOnlyWhereItIsEdited)
{
    EXPECT_EQ(Test(), "xxx");
    bench.Play({"edit in place B"});
    // A shows the same plate as the edited B and is turned down; C is a different part and stays
    // admitted.
    EXPECT_EQ(Test(), "-xx");
    bench.Play({"edit in place C"});
    EXPECT_EQ(Test(), "xxx") << "the plate isn't edited";

    // C is still being edited here, although the path handed over is empty.
    QVxDisallowOtherInstancesOfEditTargetFilter filter(nullptr, {});
    const VOxScenePath top(bench.GetApplication().GetActiveDocument()->GetSceneRoot());
    EXPECT_FALSE(filter.Qualify(MakeCounted<QIxPartSelection>(top, PkGePoint3d()))) << "it is on no component";
    EXPECT_FALSE(filter.Qualify(nullptr));
    bench.Play({"end edit"});
    // The same arguments admit even null once editing has ended, whereas null was turned down two
    // lines above during the edit.
    EXPECT_TRUE(QVxDisallowOtherInstancesOfEditTargetFilter(nullptr, {}).Qualify(nullptr));
}

TEST_F(EditTargetFilterTest, WholePartsAreToldApartByTheirFlatPatterns)
{
    const SmartPtr<VOxSelection> face = VOxToSceneSelection(PickFaceAt({1, 1, 2}));
    VOxScenePath path = face->GetPath();
    // Dropping the last node of the face's path leaves the path for a selection one level up, that
    // of the whole part.
    path.Pop();
    const SmartPtr<QIxPartSelection> made = MakeCounted<QIxPartSelection>(path, PkGePoint3d());
    const SmartPtr<ZOxSelection> part = made;
    const auto admits = [&](uint32_t subtypes) { return MakeCounted<QIxPartFilter>(subtypes)->Qualify(part); };
    EXPECT_TRUE(admits(QIxPartFilter::AnyPart) && admits(QIxPartFilter::ExceptHidden) &&
                admits(QIxPartFilter::ExceptFlatPatterns));
    EXPECT_FALSE(admits(QIxPartFilter::ExceptShown) || admits(QIxPartFilter::OnlyFlatPatterns));
    // part points to the same object as made, so the filters see this change without a new
    // selection. AnyPart admitted the object before and now turns it down.
    made->AfterStopNode(true);
    EXPECT_FALSE(admits(QIxPartFilter::AnyPart));
}
} // namespace
