// Keeps picks from what a section of the scene has cut away.
#pragma once

#include "VOData/SlicingAttr.h"

#include <array>
#include <span>

class VOxDLSelectionContext;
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
    // The pick goes through what is cut away, to what can be seen behind it. False when nothing can.
    bool MoveToVisiblePoint(const VOxDLSelectionContext& context, PkGePoint3d& point) const;

private:
    bool IsVisible(const PkGePoint3d& point) const;

    int m_mode = VOxSceneSlicingAttr::Whole;
    std::array<PkGePlane, 2> m_planes;
};
