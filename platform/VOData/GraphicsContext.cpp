/*
 * Holds a view's camera and the stack of targets it draws on. PaintOn puts a painting's target at
 * the bottom; between paintings an idle one lies there, which draws nothing but still answers
 * where things are. Transforms are computed from the camera at each request, so a moved camera
 * needs no notice.
 */
#include "VOData/GraphicsContext.h"

// Takes part in every conversion between pixels and the model, with the camera as it is at that moment.
class VOxGraphicsContext::IdleTarget : public JOxStateDrawTarget
{
public:
    explicit IdleTarget(const VOxGraphicsContext& context) : m_context(context) {}

    void DrawTriangles(const JOxTriangles&) override {}
    void DrawPolyline(std::span<const PkGePoint3d>) override {}
    void DrawMarker(const PkGePoint3d&, double) override {}
    void DrawText(const PkGePoint3d&, double, double, std::wstring_view, const JOxTextStyle&) override {}
    double GetWidth() const override { return m_context.m_width; }
    double GetHeight() const override { return m_context.m_height; }
    const JOxViewTransform& GetSceneView() const override
    {
        // Kept in a member because a reference is returned; the next call overwrites it.
        return m_view = m_context.m_camera.GetTransform(GetWidth(), GetHeight());
    }

private:
    const VOxGraphicsContext& m_context;
    mutable JOxViewTransform m_view;
};

VOxGraphicsContext::VOxGraphicsContext()
    : m_idleTarget(std::make_unique<IdleTarget>(*this)), m_stack(m_idleTarget.get())
{
}

// Here, because IdleTarget is complete only in this file.
VOxGraphicsContext::~VOxGraphicsContext() = default;

void VOxGraphicsContext::PaintOn(JOxDrawTarget* target)
{
    m_stack.SetBottom(target ? target : m_idleTarget.get());
}

void VOxGraphicsContext::SetSize(int width, int height)
{
    m_width = width;
    m_height = height;
    // An empty size leaves the camera's ratio as it was and avoids a division by zero.
    if (width > 0 && height > 0)
        m_camera.SetAspectRatio(double(width) / height);
}

VOxPixelLength VOxGraphicsContext::GetPixelLength() const
{
    return VOxPixelLength(m_camera.GetTransform(m_width, m_height));
}

double VOxGraphicsContext::GetModelTolerance() const
{
    return GetPixelLength().At(m_camera.GetTarget());
}
