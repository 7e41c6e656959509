// Keeps picks from what a section of the scene has cut away.
#pragma once

#include "VOData/SlicingAttr.h"

#include <array>
#include <span>

class VOxSceneContext;

class QVxSectionView
{
public:
    static constexpr int kNothingVisible = -1;
    static constexpr int kNoSection = -2;

    // As it shows the thing at the end of the context's path.
    explicit QVxSectionView(const VOxSceneContext& context);

    bool IsWhole() const { return m_mode == VOxSceneSlicingAttr::Whole; }

    // The number of the visible point that is nearest to the reference point. All are in the coordinates of the thing.
    int ChooseSectionVisiblePoint(std::span<const PkGePoint3d> candidates, const PkGePoint3d& reference) const;

private:
    bool IsVisible(const PkGePoint3d& point) const;

    int m_mode = VOxSceneSlicingAttr::Whole;
    std::array<PkGePlane, 2> m_planes;
};
