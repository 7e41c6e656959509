// A line that is drawn in dashes.
#pragma once

#include "VOData/DisplayListItems.h"

class VOxDisplayListDashedLine : public VOxDisplayListPolyLine
{
    TQU_META(VOxDisplayListDashedLine)

public:
    // In lengths of the model: positive a dash, negative a gap, zero a dot. Empty: a continuous line.
    VOxDisplayListDashedLine(std::vector<PkGePoint3d> points, std::vector<double> dashes)
        : VOxDisplayListPolyLine(std::move(points)), m_dashes(std::move(dashes))
    {
    }

protected:
    virtual std::vector<double> GetDashes() const { return m_dashes; }

    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    bool ShowsDashes(const std::vector<double>& dashes, const JOxDrawTarget& target) const;

    const std::vector<double> m_dashes;
};
