// Something that draws itself on the target it is given, without being part of the scene.
#pragma once

#include "Jo/DrawTargetSurrogate.h"

class JOxTransientUserObject
{
public:
    virtual ~JOxTransientUserObject() = default;

    virtual void SetDrawTarget(JOxDrawTargetStack* stack) { m_target = stack ? stack->Top() : nullptr; }
    virtual void SetDrawTarget(JOxDrawTarget* target) { m_target = target; }
    virtual JOxDrawTarget* GetDrawTarget() const { return m_target; }
    virtual void Draw() = 0;

private:
    JOxDrawTarget* m_target = nullptr; // not owned; only while it draws
};
