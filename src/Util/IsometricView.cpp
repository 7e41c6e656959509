/*
 * Takes the direction to the eye and the upward direction from the styles of the document, or the
 * defaults of the struct when there is no document or it has no styles. Either pair then goes
 * through Usable.
 */
#include "Util/IsometricView.h"

#include "KU/LocalStylesManager.h"
#include "ZOSrv/SceneDoc.h"

static const KUxLocalStylesManager* GetStyles(const ZOxSceneDoc* document)
{
    return document ? KUxStyles::Of(document->GetTQuDb()) : nullptr;
}

static IsometricView Usable(IsometricView view)
{
    view.toEye.normalize();
    // With (0, 1, 0) for both, for instance, the upward direction would point straight at the
    // viewer, so a perpendicular one replaces it.
    if (view.toEye.isParallelTo(view.up)) // no picture has its upper side there
        view.up = view.toEye.perpVector();
    return view;
}

IsometricView IsometricView::Of(ZOxSceneDoc* document)
{
    const KUxLocalStylesManager* styles = GetStyles(document);
    return Usable(styles ? IsometricView{styles->GetIsoVec(), styles->GetIsoUpVec()} : IsometricView{});
}

IsometricView IsometricView::DefaultOf(ZOxSceneDoc* document)
{
    const KUxLocalStylesManager* styles = GetStyles(document);
    return Usable(styles ? IsometricView{styles->GetDefaultIso(), styles->GetDefaultIsoUpVec()} : IsometricView{});
}
