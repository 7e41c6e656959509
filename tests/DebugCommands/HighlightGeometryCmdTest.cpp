/*
 * Checks that the command tells the highlighter in its own document when to begin and end.
 * Highlight enters itself in a database under the interface's GUID and notes the calls. End only
 * follows a begin: a second OnTerminate, or one whose OnActivate found no highlighter, is not
 * passed on.
 */
#include "DebugCommands/HighlightGeometryCmd.h"

#include "KU/Document.h"
#include "ZOSrv/SceneDoc.h"

namespace {
class Highlight : public QOxDebugDmHighlightGeom, public TQuInterface
{
public:
    explicit Highlight(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxDebugDmHighlightGeom) {}

    void Begin() override { calls += "begin "; }
    void End() override { calls += "end "; }

    std::string calls;
};
} // namespace

TEST(HighlightGeometry, LastsAsLongAsTheCommand)
{
    ZOxSceneDoc drawing(QOxDocument::DrawingDocument, L"Drawing"), other(QOxDocument::DrawingDocument, L"Other");
    QVxDebugDmHighlightGeomCmd command(&drawing);
    command.OnActivate(); // nobody highlights yet
    const Highlight highlight(drawing.GetTQuDb()), ofOther(other.GetTQuDb());
    command.OnTerminate(0);
    EXPECT_EQ(highlight.calls, "");
    for (int run = 0; run < 2; ++run) {
        command.OnActivate();
        command.OnTerminate(0);
        command.OnTerminate(0);
    }
    EXPECT_EQ(highlight.calls, "begin end begin end ");
    EXPECT_EQ(ofOther.calls, "");
}
