// The command that describes welds by a symbol, or edits one that does.
#pragma once

#include "Ze/Annotation/3DAnnotation.h"

class ZOxSceneDoc;

// Whether the symbol describes welds, and its dialog opens now. Plain symbols have another one.
bool EditWeldingSymbol(ZOxSceneDoc& document, const TQuRef<ZEx3DAnnotation>& symbol);
