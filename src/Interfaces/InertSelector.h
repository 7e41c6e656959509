// The step of an interactor while no input wants anything from the views: nothing can be picked, and keys go to the
// interactor.
#pragma once

#include "Scene/Selector/InertSelector.h"

class WAxInteractor;

class WAxInertSelector : public QVxInertSelector
{
public:
    explicit WAxInertSelector(WAxInteractor& interactor);

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnKeyDown(YUxEvent* event) override;
    void OnFocusChange(VOxSceneView* previous, VOxSceneView* next) override;

private:
    WAxInteractor& m_interactor;
};
