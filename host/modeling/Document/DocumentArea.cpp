/*
 * Gives each document an environment object and its general commands. Both come from static
 * objects that hold a function to be called with a document: one returns the new part, the other
 * adds commands to the document's UI. Most commands are made for the document at hand, and two of
 * them depend on what it contains.
 */
#include "Areas.h"
#include "Command/Document/DeleteCmd.h"
#include "Command/Document/DesignView/AnnoScaleCmd.h"
#include "Command/Document/DesignView/ShowDesignViewsWindowCmd.h"
#include "Command/Document/FindCmd.h"
#include "Command/Document/ModelViews/CreateDrawingViewCmd.h"
#include "Command/Document/ModelViews/CreatePresentationViewCmd.h"
#include "Command/Document/PreferenceCmds.h"
#include "Command/Parameters/ParameterEquationCmd.h"
#include "Interfaces/DocEnvironment.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ky/Component/Component.h"

namespace {
// Tells other modules the colours of the document.
const ZOxDocumentPart s_environment([](ZOxSceneDoc& document) {
    // Built on the document's database; the caller becomes the owner.
    return std::make_unique<QVxQOxDocEnvironment>(document.GetTQuDb());
});

const CommandArea s_documentCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxDeleteCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxFindCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxShowDesignViewsWindowCmd>());
    document->UI()->AddCommand(std::make_unique<QVxDesignViewAnnoScaleCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxParameterEquationCmd>(document));
    // Drawing and presentation views are made from a component, so a document without one does not
    // get these two commands.
    if (KYxComponent::Of(document->GetTQuDb())) {
        document->UI()->AddCommand(std::make_unique<QVxCreateDrawingViewCmd>(document));
        document->UI()->AddCommand(std::make_unique<QVxCreatePresentationViewCmd>(document));
    }
    document->UI()->AddCommand(std::make_unique<QVxBrowserAutoExpandRepresentationsCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxHideBlueDotsCmd>(document));
});
} // namespace
