// Turns the paths to an occurrence into each other: through the model, through the scene and through the browser.
#pragma once

#include "QE/AbsPath.h"
#include "VOData/DataUtil.h"
#include "ky/Assembly/OccurrencePath.h"

class ZOxSceneDoc;

class QVxPathUtil
{
public:
    // Each answers false when there is no such path, and leaves the result empty then.

    // From the top of the assembly's scene, or only from its own node, down to the node of the component.
    static bool PathToPath(const KYxOccurrencePath& occurrence, VOxScenePath& scene, bool fromTop);
    // The component in which the scene path ends or of which it shows something.
    static bool PathToPath(const VOxScenePath& scene, KYxOccurrencePath& occurrence);
    // To the component in which the last entry of the path stands, or for which it stands.
    static bool PathToPath(const QExAbsPath& browser, VOxScenePath& scene);
    // The entry of the deepest node on the path that has one: in an assembly that of a component at least.
    static bool PathToPath(ZOxSceneDoc* document, const VOxScenePath& scene, QExAbsPath& browser);
    // The entry of the object, which belongs to the component to which the scene path leads. Empty when it has none.
    static QExAbsPath FindBrowserPath(const VOxScenePath& scene, const TQuRefBase& object);

    // Goes on from the component to the node that shows the object. Empty when none does; the path is as before then.
    template <class Node> static TQuRef<Node> PushNodeOf(const TQuRefBase& object, VOxScenePath& component)
    {
        const TQuRef<Node> node = VOxDataUtil::GetSceneTagMap().GetScene<Node>(object);
        if (node)
            component.Push(node);
        return node;
    }
};
