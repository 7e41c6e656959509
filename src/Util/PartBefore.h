// Shows the part of a command as it was when its history came to the selected feature, so that this can be made anew:
// what came later can't be picked. The feature itself is seen too, also when the user has hidden it.
//
// In the windows of other documents the part is seen as it is. An assembly always is.
#pragma once

#include "VOData/Selection.h"
#include "ZOSrv/RequestPreview.h"
#include "ky/Part/Feature.h"
#include "tqu/Notifier.h"

class ZOxDocCmd;

class QVxPartBefore
{
public:
    QVxPartBefore(const ZOxDocCmd& command, const TQuRef<KYxFeature>& feature, const VOxSelection& selection);
    ~QVxPartBefore();

private:
    const ZOxDocCmd& m_command;
    TQuRef<VOxSceneNode> m_shown; // of the feature
    ZOxRequestPreview m_preview;
    TQuFunctionalObjectObserver m_frontObserver;
};
