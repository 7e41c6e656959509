// A draw target that passes everything on to the one below it on the stack. Derive to change something on the way.
#pragma once

#include "Jo/DrawTarget.h"

// Hands every overridden call on to m_target unchanged, so a derived class overrides just the
// calls that it wants to alter. JOxDrawTargetStack makes the links: its Push() gives a surrogate
// the former top as target, and a call to Top() then runs down from one surrogate to the next
// until it reaches the bottom. A surrogate has no target before its first push, and the calls
// don't check for that. The stack holds plain pointers and owns neither the surrogates nor the
// bottom, so these must live as long as they are on it.
class JOxDrawTargetSurrogate : public JOxDrawTarget
{
public:
    JOxDrawTarget* GetTarget() const { return m_target; }

    void Push(uint32_t mask, uint32_t flags) override { m_target->Push(mask, flags); }
    void Pop(int unused) override { m_target->Pop(unused); }
    const JOxDrawState& GetState() const override { return m_target->GetState(); }
    void SetModelingMatrix(const PkGeMatrix3d& matrix) override { m_target->SetModelingMatrix(matrix); }
    void SetCamera(const JOxCamera& camera) override { m_target->SetCamera(camera); }
    void SetViewport(const RECT& viewport) override { m_target->SetViewport(viewport); }
    void SetMaterial(const JOxMaterial& material) override { m_target->SetMaterial(material); }
    void SetLit(bool isLit) override { m_target->SetLit(isLit); }
    void SetBacks(bool hasBacks) override { m_target->SetBacks(hasBacks); }
    void SetOutline(const JOxColor& color) override { m_target->SetOutline(color); }
    void SetColor(const JOxColor& color) override { m_target->SetColor(color); }
    void SetLineStyle(const JOxLineStyle& style) override { m_target->SetLineStyle(style); }
    void SetDepthPriority(int priority) override { m_target->SetDepthPriority(priority); }
    int GetDepthPriority() const override { return m_target->GetDepthPriority(); }
    void SetAlwaysVisible(bool isAlwaysVisible) override { m_target->SetAlwaysVisible(isAlwaysVisible); }
    void UsePolylineEffect(bool use) override { m_target->UsePolylineEffect(use); }
    void SetHiding(JOxHiding hiding) override { m_target->SetHiding(hiding); }
    void DrawTriangles(const JOxTriangles& triangles) override { m_target->DrawTriangles(triangles); }
    void DrawPolyline(std::span<const PkGePoint3d> points) override { m_target->DrawPolyline(points); }
    void DrawMarker(const PkGePoint3d& point, double pixels) override { m_target->DrawMarker(point, pixels); }
    void DrawText(const PkGePoint3d& anchor, double pixelsRight, double pixelsUp, std::wstring_view text,
                  const JOxTextStyle& style) override
    {
        m_target->DrawText(anchor, pixelsRight, pixelsUp, text, style);
    }
    double GetWidth() const override { return m_target->GetWidth(); }
    double GetHeight() const override { return m_target->GetHeight(); }
    const JOxViewTransform& GetViewTransform() const override { return m_target->GetViewTransform(); }

private:
    friend class JOxDrawTargetStack;

    JOxDrawTarget* m_target = nullptr;
};

// The target at the bottom draws; surrogates lie over it for a while.
class JOxDrawTargetStack
{
public:
    explicit JOxDrawTargetStack(JOxDrawTarget* bottom = nullptr) : m_bottom(bottom) {}

    // The lowest surrogate took the address of the bottom when it was pushed, so it would go on
    // drawing into the former one.
    void SetBottom(JOxDrawTarget* bottom) { m_bottom = bottom; } // only while nothing lies over it
    void Push(JOxDrawTargetSurrogate& surrogate)
    {
        // The link must be made before the surrogate is on the list, or Top() would return the
        // surrogate itself and its calls would never end.
        surrogate.m_target = Top();
        m_surrogates.push_back(&surrogate);
    }
    // Needs at least one surrogate on the stack. The last one pushed goes first, because those
    // above hold the address of the one below.
    void Pop() { m_surrogates.pop_back(); }
    JOxDrawTarget* Top() const
    {
        return m_surrogates.empty() ? m_bottom : m_surrogates.back();
    } // null: nothing to draw on
    JOxDrawTarget* Bottom() const { return m_bottom; } // for what no surrogate may change

private:
    JOxDrawTarget* m_bottom;
    std::vector<JOxDrawTargetSurrogate*> m_surrogates;
};
