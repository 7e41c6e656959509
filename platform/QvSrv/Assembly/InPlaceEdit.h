// Editing a component in its place: the views still show the assembly, and what the user does changes the component.
#pragma once

#include "JAx/Result.h"
#include "ky/Assembly/OccurrencePath.h"

class ZOxSceneDoc;

struct QVxInPlaceEdit
{
    static JAxResult Begin(ZOxSceneDoc& assembly, const KYxOccurrencePath& occurrence);
    static void End(ZOxSceneDoc& assembly);

    // The same for a user, who may be at work there: he is asked first about what he would lose. An empty path leads
    // back to the assembly itself. False: he stays where he is.
    static bool GoTo(ZOxSceneDoc& assembly, const KYxOccurrencePath& occurrence);
    static KYxOccurrencePath GetEdited(const ZOxSceneDoc& assembly); // empty: the assembly itself
};
