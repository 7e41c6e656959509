// Filter items that admit work planes, axes and points.
#pragma once

#include "QvSrv/Selection/WorkFeature/WorkaxisSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkpointSelection.h"
#include "Scene/Selector/FilterItem.h"

// Has no test of its own beyond being in the model, whatever the subtypes are.
class QVxWorkplaneFilter : public QVxFilterItemFor<QVxWorkplaneSelection>
{
public:
    enum ESubType : uint32_t
    {
    };

    explicit QVxWorkplaneFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const QVxWorkplaneSelection& plane) override { return plane.IsInModel(); }
};

class QVxWorkaxisFilter : public QVxFilterItemFor<QVxWorkaxisSelection>
{
public:
    enum ESubType : uint32_t
    {
    };

    explicit QVxWorkaxisFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const QVxWorkaxisSelection& axis) override { return axis.IsInModel(); }
};

// Points differ from planes and axes in that they may belong to a space sketch, so the subtypes
// matter in Admits.
class QVxWorkpointFilter : public QVxFilterItemFor<QVxWorkpointSelection>
{
public:
    // Admits asks for each subtype on its own, so both may be on at once.
    enum ESubType : uint32_t
    {
        OfSketches = 1, // of space sketches, only of the one that is edited
        // Also covers a selection that has no work point to ask for its sketch.
        OfNoSketch = 2,
    };

    explicit QVxWorkpointFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const QVxWorkpointSelection& point) override;
};
