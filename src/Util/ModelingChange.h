// Whether commands may change the model of a document.
#pragma once

class ZOxSceneDoc;

// An assembly can stand for a simplified one, whose parts aren't there.
bool IsModelingChangeAllowed(ZOxSceneDoc& document);

// Not while somebody repairs the part and forbids it, nor of what is selected and the model doesn't hold at present.
bool CanMakeWorkFeatures(ZOxSceneDoc& document);
