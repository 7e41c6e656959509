// Editing a component in its place: the views still show the assembly, and what the user does changes the component.
#pragma once

#include "JAx/Result.h"

class KYxOccurrencePath;
class ZOxSceneDoc;

struct QVxInPlaceEdit
{
    static JAxResult Begin(ZOxSceneDoc& assembly, const KYxOccurrencePath& occurrence);
    static void End(ZOxSceneDoc& assembly);
};
