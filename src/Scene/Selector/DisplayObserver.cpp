#include "Scene/Selector/DisplayObserver.h"

#include "Jo/DrawTargetSurrogate.h"
#include "Jo/TransientUserObject.h"
#include "VOData/GraphicsContext.h"

namespace {
constexpr int kTransientPriority = 3;
constexpr int kPolylineEffect = 16;         // a feature of the graphics context
constexpr uint32_t kSavedState = 0x8000002; // depth priority and modelling matrix
constexpr uint32_t kSavedPolylineEffect = 0x80000;

// Raises everything that is drawn through it, so that it wins over the model at equal depth.
class DepthPriorityDrawTarget : public JOxDrawTargetSurrogate
{
public:
    explicit DepthPriorityDrawTarget(int offset) : m_offset(offset) {}

    void SetDepthPriority(int priority) override { JOxDrawTargetSurrogate::SetDepthPriority(priority + m_offset); }
    int GetDepthPriority() const override { return JOxDrawTargetSurrogate::GetDepthPriority() - m_offset; }

private:
    int m_offset;
};
} // namespace

void QVxDisplayObserver::OnRenderScene(VOxGraphicsContext& context)
{
    if (!m_object)
        return;

    JOxDrawTargetStack& stack = context.GetDrawTargetStack();
    DepthPriorityDrawTarget raised(kTransientPriority);
    stack.Push(raised);
    JOxDrawTarget& target = *stack.Top();

    const bool usesPolylineEffect = m_isSketchObject && context.IsFeatureEnabled(kPolylineEffect);
    target.Push(kSavedState, usesPolylineEffect ? kSavedPolylineEffect : 0);
    target.SetDepthPriority(0);
    if (usesPolylineEffect)
        target.UsePolylineEffect(true);
    target.SetModelingMatrix(PkGeMatrix3d::kIdentity);

    m_object->SetDrawTarget(&target);
    m_object->Draw();
    m_object->SetDrawTarget(static_cast<JOxDrawTarget*>(nullptr)); // it lives no longer than this call

    target.Pop(0);
    stack.Pop();
}
