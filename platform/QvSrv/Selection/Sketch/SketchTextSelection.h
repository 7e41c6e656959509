// Selections of the texts of plane sketches.
#pragma once

#include "QvSrv/Selection/Sketch/SketchSelection.h"

class QVxSketchTextSelection : public WUxSketchSelection
{
    DECLARE_SELECTION(WUxSketchSelection)

public:
    QVxSketchTextSelection(const TQuRef<KYxPlanarSketch>& sketch, const TQuRef<KYxNode>& text, const VOxScenePath& path,
                           const PkGePoint3d& point)
        : WUxSketchSelection(sketch, path, point), m_text(text)
    {
    }

    TQuRef<KYxNode> GetNode() const override { return m_text; }

private:
    TQuRef<KYxNode> m_text;
};
