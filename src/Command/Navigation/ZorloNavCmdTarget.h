// The event target of the commands that switch navigation tools on.
#pragma once

#include "ZOUI/Command/EventTarget.h"

class VOxSceneView;

class QVxZorloNavCmdTarget : public ZOxEventTarget
{
public:
    using ZOxEventTarget::OnActivate;
    virtual void OnActivate(VOxSceneView* view); // the view's tools are drawn and can find model points from now on
    virtual void OnDeactivate(VOxSceneView*) {}
};
