// What a work-feature tool admits besides the usual filters, and which candidates it prefers while a part is edited in
// its assembly.
#pragma once

#include "Scene/Part/EdgeFilter.h"
#include "Scene/Selector/SelectAdjustor.h"
#include "VOData/ScenePath.h"

// Whether the selection lies on the part to which the path leads.
bool IsSelectionInActivePart(const VOxScenePath& path, const SmartPtr<ZOxSelection>& selection);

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

// Puts what belongs to the edited part first.
class CGSelectionAdjuster : public QVxSelectAdjustor
{
public:
    explicit CGSelectionAdjuster(const VOxScenePath& editPath) : m_editPath(editPath) {}

    void Adjust(SmartPtr<ZOxSelectionSet> candidates) override;

private:
    VOxScenePath m_editPath;
};
