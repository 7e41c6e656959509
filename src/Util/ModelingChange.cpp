/*
 * Answers two yes-or-no questions about changing a model, from the document's type and
 * representation, a running repair and the current selection.
 */
#include "Util/ModelingChange.h"

#include "KU/Document.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Document/EnvironmentInterfaces.h"
#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

bool IsModelingChangeAllowed(ZOxSceneDoc& document)
{
    return document.GetDocumentType() != QOxDocument::AssemblyDocument || !document.GetYAZxRep()->IsSubstituteRep();
}

bool CanMakeWorkFeatures(ZOxSceneDoc& document)
{
    const QVxCommandCtx* repair = document.FindActiveContext(ZOxSceneDoc::ECommandContext::RepairEnvironment);
    // Either lookup may give null, and then the repair forbids nothing.
    const auto* util = TQu::StaticInterfaceSet().Find<QOxRepairEnvironmentUtil>(JAxGuidForQOxRepairEnvironmentUtil);
    if (repair && util && util->ForbidsWorkFeatures(repair->GetEditedObject()))
        return false;
    // The selection examined is that of the active document, which need not be the one passed in.
    // With no active document nothing selected can stand in the way.
    const ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
    return !active || std::ranges::none_of(active->GetPreSelectionSet()->GetSelections(),
                                           [](const SmartPtr<ZOxSelection>& selection) {
                                               // Selections that aren't of a part give null here
                                               // and don't count.
                                               const auto part = DynamicCast<QIxPartSelectionBase>(selection);
                                               return part && !part->IsInModel();
                                           });
}
