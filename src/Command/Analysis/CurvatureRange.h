// Which curvatures there are on what an analysis colours.
#pragma once

#include "KU/SelectionSet.h"
#include "QvSrv/Analysis/AnalysisData.h"
#include "Vy-Qoj/Curvature.h"

#include <limits>
#include <span>

class VYxMesh;

class QVxATCurvatureRange
{
public:
    // Of the chosen channel, on what is picked, or all bodies if the data says so.
    QVxATCurvatureRange(const QVxATGaussianData& data, const ZOxSelectionSet& picked);

    bool IsEmpty() const { return m_least > m_greatest; } // there is nothing to measure
    double GetLeast() const { return m_least; }
    double GetGreatest() const { return m_greatest; }

private:
    void Add(std::span<const VYxCurvatures> curvatures);
    void Add(const VYxFACE& face);

    const QVxAnalysisColoring::CurvatureValue m_value;
    std::shared_ptr<const VYxMesh> m_mesh; // of the last face; the next one is mostly of the same body
    double m_least = std::numeric_limits<double>::max(), m_greatest = std::numeric_limits<double>::lowest();
};
