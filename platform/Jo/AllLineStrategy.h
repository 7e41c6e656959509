// While it exists every line is drawn, also those that the scene would leave out in the current visual style.
#pragma once

#include "Jo/DrawTarget.h"

class JOxAllLineStrategy
{
public:
    explicit JOxAllLineStrategy(JOxDrawTarget& target) : m_target(target)
    {
        m_target.Push(0, 0);
        m_target.SetAlwaysVisible(true);
    }
    JOxAllLineStrategy(const JOxAllLineStrategy&) = delete;
    ~JOxAllLineStrategy() { m_target.Pop(0); }

private:
    JOxDrawTarget& m_target;
};
