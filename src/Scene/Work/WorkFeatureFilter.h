// Filter items that admit work planes, axes and points, coordinate systems, and the planes that commands show.
#pragma once

#include "QvSrv/Selection/TransientWorkplaneSelection.h"
#include "QvSrv/Selection/UCSSelection.h"
#include "QvSrv/Selection/WorkaxisSelection.h"
#include "QvSrv/Selection/WorkplaneSelection.h"
#include "QvSrv/Selection/WorkpointSelection.h"
#include "Scene/Selector/FilterItem.h"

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

class QVxWorkpointFilter : public QVxFilterItemFor<QVxWorkpointSelection>
{
public:
    enum ESubType : uint32_t
    {
        OfSketches = 1, // of space sketches, only of the one that is edited
        OfNoSketch = 2,
    };

    explicit QVxWorkpointFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const QVxWorkpointSelection& point) override;
};

class QVxUCSFilter : public QVxFilterItemFor<QVxUCSSelection>
{
public:
    explicit QVxUCSFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const QVxUCSSelection& system) override { return system.IsInModel(); }
};

// Planes that commands show while they run.
class QVxTransientWorkplaneFilter : public QVxFilterItemFor<QVxTransientWorkplaneSelection>
{
public:
    QVxTransientWorkplaneFilter();

protected:
    bool Admits(const QVxTransientWorkplaneSelection& plane) override { return plane.IsInModel(); }
};
