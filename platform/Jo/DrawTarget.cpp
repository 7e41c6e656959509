#include "Jo/DrawTarget.h"

void JOxDrawTarget::SetDeviceCamera(double, double)
{
    SetCamera(std::make_shared<JOxDirectCamera>());
    SetModelingMatrix(PkGeMatrix3d::kIdentity);
}

double JOxDrawTarget::WorldToDevice(double length, double distance) const
{
    const JOxViewTransform& view = GetViewTransform();
    return length * (distance > 0 ? view.PixelsPerLength(distance) : view.scale);
}

double JOxDrawTarget::DeviceToWorld(double pixels, double distance) const
{
    return pixels / WorldToDevice(1.0, distance);
}

void JOxStateDrawTarget::Pop(int)
{
    if (m_states.size() > 1)
        m_states.pop_back();
}
