// What commands ask about the underlaid drawings of a document.
#pragma once

#include "ky/Sketch/KdrUnderlayGenerator.h"

class ZOxSceneDoc;

class QVxKdrUnderlayUIUtil
{
public:
    // The newest one; empty when the document has none, or no component.
    static void GetLastKdrUnderlayGenerator(const ZOxSceneDoc* document, TQuRef<KYxKdrUnderlayGenerator>& generator);
};
