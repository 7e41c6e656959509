// What a work-feature tool admits besides the usual filters, and which candidates it prefers while a part is edited in
// its assembly.
#pragma once

#include "Scene/Part/EdgeFilter.h"
#include "Scene/Selector/SelectAdjustor.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VOData/ScenePath.h"

// Whether the selection lies on the part to which the path leads.
bool IsSelectionInActivePart(const VOxScenePath& path, const SmartPtr<ZOxSelection>& selection);

bool IsSelectionUnderPartNode(const SmartPtr<VOxSelection>& selection);

// Work features: in a part only those of parts, since it can't depend on what its assemblies have.
template <class Base> class QVxWorkFeatureFilterForCGTool : public Base
{
public:
    explicit QVxWorkFeatureFilterForCGTool(bool inAssembly) : m_inAssembly(inAssembly) {}

    using Base::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override
    {
        return Base::Qualify(selection) && (m_inAssembly || IsSelectionUnderPartNode(selection));
    }

private:
    bool m_inAssembly;
};
using QVxWorkPlaneFilterForCGTool = QVxWorkFeatureFilterForCGTool<QVxWorkplaneFilter>;
using QVxWorkaxisFilterForCGTool = QVxWorkFeatureFilterForCGTool<QVxWorkaxisFilter>;
using QVxWorkpointFilterForCGTool = QVxWorkFeatureFilterForCGTool<QVxWorkpointFilter>;

// Midpoints of the edges of the part that is edited in place, or of any part when none is.
class EditedPartOnlyMidpointFilter : public QIxEdgeMidpointFilter
{
public:
    explicit EditedPartOnlyMidpointFilter(const VOxScenePath& editPath);

    using QIxEdgeMidpointFilter::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;

private:
    VOxScenePath m_editPath;
};

// What is drawn in space sketches of the part that is edited in place, or of any part when none is. The tips of a
// spline's handles only bend it.
class UsedJ4xCurveFilter : public J4xCurveFilter
{
public:
    explicit UsedJ4xCurveFilter(const VOxScenePath& editPath) : m_editPath(editPath) {}

protected:
    bool Admits(const J4xCurveSelection& selection) override;

private:
    VOxScenePath m_editPath;
};

class UsedJ4xPointFilter : public J4xPointFilter
{
public:
    explicit UsedJ4xPointFilter(const VOxScenePath& editPath) : m_editPath(editPath) {}

protected:
    bool Admits(const J4xPointSelection& selection) override;

private:
    VOxScenePath m_editPath;
};

// Puts what belongs to the edited part first.
class CGSelectionAdjuster : public QVxSelectAdjustor
{
public:
    explicit CGSelectionAdjuster(const VOxScenePath& editPath) : m_editPath(editPath) {}

    void Adjust(SmartPtr<ZOxSelectionSet> candidates) override;

private:
    VOxScenePath m_editPath;
};
