// Finds the line types of a document.
#pragma once

#include "KU/LineType.h"

class ZOxSceneDoc;

class ZExLineTypeUtil
{
public:
    // False, and the line type stays as it is, when the document has none of that id.
    static bool GetLineType(uint32_t id, KUxLineType& lineType, const ZOxSceneDoc* document);
};
