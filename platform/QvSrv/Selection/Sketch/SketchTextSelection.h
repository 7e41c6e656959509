// Selections of the texts of plane sketches.
#pragma once

#include "QvSrv/Selection/Sketch/SketchSelection.h"

class QVxSketchTextSelection : public WUxSketchSelection
{
    DECLARE_SELECTION(WUxSketchSelection)

public:
    QVxSketchTextSelection(const TQuRef<KYxPlanarSketch>& sketch, const TQuRef<KYxNode>& text, const VOxScenePath& path,
                           const PkGePoint3d& point, bool isOnText = false)
        : WUxSketchSelection(sketch, path, point), m_text(text), m_isOnText(isOnText)
    {
    }

    TQuRef<KYxNode> GetNode() const override { return m_text; }
    bool IsOnText() const override { return m_isOnText; }

private:
    TQuRef<KYxNode> m_text;
    bool m_isOnText; // or on a corner of its box
};
