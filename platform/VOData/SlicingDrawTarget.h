// Draws only what a section of the scene leaves.
#pragma once

#include "Jo/DrawTargetSurrogate.h"
#include "VOData/PickVolume.h"
#include "VOData/ScenePath.h"

class VOxSlicingDrawTarget : public JOxDrawTargetSurrogate
{
public:
    // Parts of the scene that don't overlap. Without any the scene is whole.
    using Parts = std::vector<VOxFrustumContext>;
    // What remains of the thing at the end of the path.
    static Parts Remaining(const VOxScenePath& path);

    const Parts& GetParts() const { return m_parts; }
    void SetParts(Parts parts) { m_parts = std::move(parts); }

    void DrawApart(const std::function<void(JOxDrawTarget&)>& draw) override
    {
        if (m_parts.empty())
            GetTarget()->DrawApart(draw);
        else
            draw(*this);
    }
    void DrawTriangles(const JOxTriangles& triangles) override;
    void DrawPolyline(std::span<const PkGePoint3d> points) override;
    void DrawMarker(const PkGePoint3d& point, double pixels) override;
    void DrawText(const PkGePoint3d& anchor, double pixelsRight, double pixelsUp, std::wstring_view text,
                  const JOxTextStyle& style) override;

private:
    bool Remains(const PkGePoint3d& point) const;

    Parts m_parts;
};
