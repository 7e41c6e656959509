// The step of a command that waits while its triad is used: nothing can be picked. Enter and Esc go to the command.
#pragma once

#include "Scene/Selector/InertSelector.h"

class QVxTriadInertSelector : public QVxInertSelector
{
public:
    explicit QVxTriadInertSelector(CCmdTarget* target);

    void OnFocusChange(VOxSceneView* previous, VOxSceneView* next) override;
    YUxTargetStatus OnKeyDown(YUxEvent* event) override;

private:
    CCmdTarget* m_commandTarget; // not owned
};
