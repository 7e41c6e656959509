// Whether commands may change the model of a document.
#pragma once

#include "KU/Document.h"
#include "ZOSrv/SceneDoc.h"

// An assembly can stand for a simplified one, whose parts aren't there.
inline bool IsModelingChangeAllowed(ZOxSceneDoc& document)
{
    return document.GetDocumentType() != QOxDocument::AssemblyDocument || !document.GetYAZxRep()->IsSubstituteRep();
}
