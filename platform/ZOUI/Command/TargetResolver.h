// The resolver of commands that have one event target and no steps.
#pragma once

#include "ZrkYU/TargetResolver.h"

class ZOxTargetResolver : public YUxTargetResolver
{
public:
    explicit ZOxTargetResolver(YUxEventTarget* target = nullptr) : m_target(target) {}

    YUxEventTarget* GetActiveTarget() const override;

protected:
    bool Start() override;
    void ProcessEvent(YUxEvent& event) override;
    void Stop(int64_t reason) override;
    void Forget(YUxEventTarget* target) override;

private:
    YUxEventTarget* m_target;
};
