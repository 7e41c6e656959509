// Drawings: those of the other program are pasted and inserted into sketches, and the part's own drawing is opened.
#include "Areas.h"
#include "Command/Sketch/Drawing/ImportPELMCmd.h"
#include "Command/Sketch/Drawing/OpenDrawingCmd.h"
#include "Command/Sketch/Drawing/PastePelmClipboardCmd.h"
#include "Drawing/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
// The drawing of the document itself, once it has a file.
class OpenDrawingCmd : public QVxOpenDrawingCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxOpenDrawingCmd::QVxOpenDrawingCmd;

protected:
    std::vector<std::wstring> GetFileNames() override
    {
        const std::wstring& path = GetDocument()->GetPathName();
        return path.empty() ? std::vector<std::wstring>() : std::vector{path};
    }
};

BEGIN_MESSAGE_MAP(OpenDrawingCmd, QVxOpenDrawingCmd)
ON_COMMAND(ID_OPEN_DRAWING, OnOpenDrawingCommand)
ON_UPDATE_COMMAND_UI(ID_OPEN_DRAWING, OnOpenDrawingUpdateCommand)
END_MESSAGE_MAP()

const CommandArea drawingCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxPastePelmClipboardCmd>(document));
    document->UI()->AddCommand(std::make_unique<WUxImportPELMCmd>(document));
    document->UI()->AddCommand(std::make_unique<OpenDrawingCmd>(document));
});
} // namespace
