// The steps of a command whose points can be typed: it places points, and now and then the triad from which they are
// measured.
#pragma once

#include "Command/Sketch/PreciseAlignOriginTool.h"
#include "ZOUI/Command/TargetStateResolver.h"

class TypedPointsState : public ZOxComplexState
{
public:
    explicit TypedPointsState(ZOxState& points) : m_points(points) {}

    void PlaceTriad(QVxPreciseInputBase& input)
    {
        m_triad = std::make_unique<QVxPreciseAlignOriginTool>(input, false);
        m_placesTriad = true;
        GetResolver()->ReActivate(this, yux::kReplaced);
    }

    ZOxState* OnNextState(ZOxState* finished) override
    {
        if (std::exchange(m_placesTriad, false))
            return m_triad.get();
        return finished == &m_points ? nullptr : &m_points;
    }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }

private:
    ZOxState& m_points;
    std::unique_ptr<QVxPreciseAlignOriginTool> m_triad;
    bool m_placesTriad = false;
};
