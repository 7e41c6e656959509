// An event target that shows a display list over the view in which it works.
#pragma once

#include "Scene/Selector/ViewObserverTarget.h"
#include "VO/SceneViewObserver.h"

class VOxDLViewObserverTarget : public QVxViewObserverTarget // for other modules
{
public:
    VOxDLViewObserver* GetViewObserver() override { return &m_observer; }

private:
    VOxDLViewObserver m_observer; // its list belongs to whoever sets it
};
