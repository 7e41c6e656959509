#include "Command/DocSettings/StylesCmdGroup.h"

#include "Command/DocSettings/StyleLibraryCommands.h"
#include "Command/Document/EditLayersCmd.h"
#include "Command/Document/EditStylesCmd.h"
#include "Command/Material/AppearanceCmd.h"
#include "Command/Material/MaterialCmd.h"
#include "Command/Material/Resources.h"
#include "Command/View/Display/ColorSchemeCmd.h"
#include "Command/View/Display/LightingStyleCmd.h"
#include "Command/View/Display/PresetStyleCmd.h"
#include "KU/Document.h"
#include "ZOSrv/SceneDoc.h"

QVxStylesCmdGroup::QVxStylesCmdGroup(ZOxSceneDoc* document) : ZOxDocCommandGroup(document)
{
    Add(std::make_unique<QVxEditStylesCmd>(document));
    Add(std::make_unique<QVxSaveStylesCmd>(document));
    Add(std::make_unique<QVxUpdateStylesCmd>(document));
    Add(std::make_unique<QVxPurgeStylesCmd>(document));
    switch (document ? document->GetDocumentType() : 0) {
    case QOxDocument::PartDocument:
    case QOxDocument::AssemblyDocument:
    case QOxDocument::PresentationDocument:
        Add(std::make_unique<QVxLightingStyleCmd>(document));
        Add(std::make_unique<QVxPresetStyleCmd>(document));
        Add(std::make_unique<QVxColorSchemeCmd>(document));
        break;
    case QOxDocument::DrawingDocument:
        Add(std::make_unique<QVxEditLayersCmd>(document));
        break;
    }

    Add(WAxCommand::MakeFWCommand(std::make_unique<WAxMaterialCmd>(document, ID_MATERIAL_BROWSER)));
    Add(WAxCommand::MakeFWCommand(std::make_unique<WAxAppearanceCmd>(document, ID_APPEARANCE_BROWSER)));
}
