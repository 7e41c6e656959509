/*
 * Checks that a body selected through its browser entry leads to its path in the scene, and that
 * it can be deleted only once the repair environment is active. A collector with one box is shown
 * under a part node, and the entry's path is built label by label.
 */
#include "QE/Entry.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Part/Collector/BodySelection.h"
#include "Vy-Qoj/Modeling.h"
#include "Workbench.h"
#include "ZOSrv/CommandCtx.h"

using BrowserBody = Workbench;

TEST_F(BrowserBody, IsFoundInTheScene)
{
    TQuDatabase& database = part->GetTQuDb();
    const TQuRef<KYxPart> model = KYxPart::Create(database);
    const TQuRef<QIxPartNode> node = QIxPartNode::Create(model, *part->GetSceneRoot());
    const TQuRef<QUxCollector> collector = QUxCollector::Create(model);
    const QUxRef body = collector->Add(vyx::create_box({0, 0, 0}, {1, 1, 1}));
    const TQuRef<YOxMultiBodyNode> bodies = node->GetEEInstanceNode()->Show(collector);

    QExAbsPath entry;
    for (const wchar_t* label : {L"Construction", L"Group", L"Solids"})
        entry.Push(TQuNew<QExEntry>(database.TransientSegment(), label));
    EXPECT_FALSE(YOxBodySelection(bodies, body, entry).GetHierPath(typeid(VOxScenePath))) << "it is in no component";
    entry.Push(TQuNew<QExEntry>(database.TransientSegment(), L"Solid1"));
    YOxBodySelection selection(bodies, body, entry);
    // The type asked for decides which path is returned, so the cast has to name the same type as
    // the typeid.
    const auto* path = static_cast<const VOxScenePath*>(selection.GetHierPath(typeid(VOxScenePath)));
    ASSERT_TRUE(path);
    EXPECT_EQ(path->Root(), part->GetSceneRoot());
    EXPECT_TRUE(path->Contains(node));
    EXPECT_EQ(path->Top(), bodies);
    EXPECT_EQ(*static_cast<const QExAbsPath*>(selection.GetHierPath(typeid(QExAbsPath))), entry);

    EXPECT_FALSE(selection.CanDelete());
    // The selection itself doesn't change; its answer follows the command context.
    part->GetCommandContext(ZOxSceneDoc::ECommandContext::RepairEnvironment, true)->Activate(collector);
    EXPECT_TRUE(selection.CanDelete());
}
