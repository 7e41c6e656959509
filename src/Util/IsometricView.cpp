#include "Util/IsometricView.h"

#include "KU/LocalStylesManager.h"
#include "ZOSrv/SceneDoc.h"

IsometricView IsometricView::Of(ZOxSceneDoc* document)
{
    IsometricView view;
    QOxStyles* styles =
        document ? TQu::InterfaceSet(document->GetTQuDb()).Find<QOxStyles>(JAxGuidForQOxStyles) : nullptr;
    if (const KUxLocalStylesManager* manager = styles ? styles->GetLocalStylesManager() : nullptr)
        view = {manager->GetDefaultIso(), manager->GetDefaultIsoUpVec()};
    view.toEye.normalize();
    if (view.toEye.isParallelTo(view.up)) // no picture has its upper side there
        view.up = view.toEye.perpVector();
    return view;
}
