/*
 * Offers the commands that adjust appearances and clear overrides, in part and assembly documents
 * only. Each area is given the document, checks its type and hands the wrapped command to the
 * document's UI; for other types it adds nothing. The two areas don't depend on each other.
 */
#include "Appearance/Resources.h"
#include "Areas.h"
#include "Command/Material/AdjustAppearanceCmd.h"
#include "Command/Material/ClearOverridesCmd.h"
#include "KU/Document.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_adjustAppearanceCommand([](ZOxSceneDoc* document) {
    const int type = document->GetDocumentType();
    if (type == QOxDocument::PartDocument || type == QOxDocument::AssemblyDocument)
        document->UI()->AddCommand(
            WAxCommand::MakeFWCommand(std::make_unique<WAxAdjustAppearanceCmd>(document, ID_ADJUST_APPEARANCE)));
});

const CommandArea s_clearOverridesCommand([](ZOxSceneDoc* document) {
    const int type = document->GetDocumentType();
    if (type == QOxDocument::PartDocument || type == QOxDocument::AssemblyDocument)
        document->UI()->AddCommand(
            WAxCommand::MakeFWCommand(std::make_unique<WAxClearOverridesCmd>(document, ID_CLEAR_OVERRIDES)));
});
} // namespace
