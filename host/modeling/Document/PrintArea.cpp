// Printing in 3D, and files of other programs that parts take in.
#include "Areas.h"
#include "Command/Document/ImportTranslatorCmd.h"
#include "Command/Document/Print/3DPrintCommands.h"
#include "KU/Document.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_printCommands([](ZOxSceneDoc* document) {
    if (document->GetDocumentType() == QOxDocument::PartDocument ||
        document->GetDocumentType() == QOxDocument::AssemblyDocument)
        document->UI()->AddCommandGroup(std::make_unique<QVx3DPrintCmdGroup>(document));
    document->UI()->AddCommand(std::make_unique<QVxImportTranslatorCmd>(document));
});

// A sketch on a plane takes in drawings of the other program.
class EditedPlanarSketch : public QVxEditedSketchTypeWrapper
{
public:
    bool IsEdited(ZOxSceneDoc* document) override
    {
        return document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch) != nullptr;
    }
} s_editedPlanarSketch;
} // namespace
