// What this library adds to the user interface of every document.
#include "Command/Measure/SceneDocUI.h"
#include "Command/Measure/SceneDocUIExBuilder.h"
#include "KU/Document.h"
#include "KU/SelectionFilter.h"
#include "QvSrv/Measure/Measurement.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/VertexSelection.h"
#include "Workbench.h"
#include "ZOSrv/SceneDoc.h"

namespace {
// Checks the user interface object that is attached to each document, the guard that keeps cameras
// still, and the filter for what may be picked in each measuring mode. These tests create their
// documents directly and play no steps. The object is found through its document, which must still
// have it when the filter is filled.
TEST(SceneDocUI, EveryDocumentHasOneUntilItsBuilderTakesIt)
{
    ZOxSceneDoc document(QOxDocument::AssemblyDocument, L"Assembly");
    QVxSceneDocUI* ui = QVxSceneDocUI::GetUIfromDoc(&document);
    ASSERT_TRUE(ui);
    EXPECT_EQ(ui->GetDocument(), &document);
    EXPECT_TRUE(ui->IsAssemblyDocument());
    // The builder takes the object away while the document lives on. A later lookup must then give
    // null and not make a new one, and so must a lookup without a document.
    ZOxQOxSceneDocExBuilder::Get()->DestroySceneDocExtension(&document);
    EXPECT_EQ(QVxSceneDocUI::GetUIfromDoc(&document), nullptr);
    EXPECT_EQ(QVxSceneDocUI::GetUIfromDoc(static_cast<ZOxSceneDoc*>(nullptr)), nullptr);
}

TEST(SceneDocUI, CamerasStayUntilTheOutermostGuardEnds)
{
    using Guard = QVxSceneDocViewAutoResetCameraPreventer;
    EXPECT_FALSE(Guard::IsPreventSceneDocViewAutoResetCamera());
    {
        const Guard outer;
        {
            // The inner guard ends at once. If its end simply cleared a flag, cameras would be
            // free again although the outer guard still stands.
            const Guard inner;
        }
        EXPECT_TRUE(Guard::IsPreventSceneDocViewAutoResetCamera());
    }
    EXPECT_FALSE(Guard::IsPreventSceneDocViewAutoResetCamera());
}

// Which kinds of geometry have a chance, in each mode and after each pick.
TEST(MeasureFilter, AdmitsWhatTheModeCanUse)
{
    ZOxSceneDoc document(QOxDocument::PartDocument, L"Part");
    const struct
    {
        uint32_t mode;
        // Matters for an angle after its first pick: with three points the faces drop out,
        // otherwise the vertices do. For the first pick all three kinds are open either way.
        bool isFirst, isThreePointAngle;
        // How many types the filter lists in all, so that a change is noticed even if the three
        // kinds below stay the same. Parts and components add none.
        size_t count;
        const char* kinds; // vertex, edge, face
    } cases[] = {
        {QVxMeasurement::Distance, true, false, 32, "vef"},
        {QVxMeasurement::Angle, true, false, 36, "vef"},
        {QVxMeasurement::Angle, true, true, 36, "vef"},
        {QVxMeasurement::Angle, false, true, 21, "ve"},
        {QVxMeasurement::Angle, false, false, 19, "ef"},
        {QVxMeasurement::LoopLength, true, false, 7, "f"},
        {QVxMeasurement::Area, true, false, 6, "ef"},
        {QVxMeasurement::PartDistance, true, false, 0, ""},
        {QVxMeasurement::ComponentDistance, false, false, 0, ""},
    };
    for (const auto& [mode, isFirst, isThreePointAngle, count, kinds] : cases) {
        ZOxSelectionFilter filter;
        QVxSceneDocUI::GetUIfromDoc(&document)->UpdateMeasureFilter(filter, mode, isFirst, isThreePointAngle, {});
        std::string found;
        const std::pair<const std::type_info*, char> types[] = {
            {&typeid(QIxVertexSelection), 'v'}, {&typeid(QIxEdgeSelection), 'e'}, {&typeid(QIxFaceSelection), 'f'}};
        // An empty filter isn't asked, and counts here as naming none of the three kinds.
        for (const auto& [type, letter] : types)
            if (!filter.IsEmpty() && filter.PreQualify(*type))
                found += letter;
        EXPECT_EQ(filter.GetTypeCount(), count) << "mode " << mode;
        EXPECT_EQ(found, kinds) << "mode " << mode;
    }
}
} // namespace
