// Turns the paths to an occurrence into each other: through the model, through the scene and through the browser.
#pragma once

#include "QE/AbsPath.h"
#include "VOData/ScenePath.h"
#include "ky/OccurrencePath.h"

class ZOxSceneDoc;

class QVxPathUtil
{
public:
    // Each answers false when there is no such path, and leaves the result empty then.

    // From the top of the assembly's scene, or only from its own node, down to the node of the component.
    static bool PathToPath(const KYxOccurrencePath& occurrence, VOxScenePath& scene, bool fromTop);
    // The component in which the scene path ends or of which it shows something.
    static bool PathToPath(const VOxScenePath& scene, KYxOccurrencePath& occurrence);
    // The entry of the deepest node on the path that has one.
    static bool PathToPath(ZOxSceneDoc* document, const VOxScenePath& scene, QExAbsPath& browser);
};
