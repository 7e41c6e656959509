// Turns hits on a triad into selections of its hot zones, and admits them.
#pragma once

#include "Command/Triad/TriadSelection.h"
#include "Scene/Selector/FilterItem.h"
#include "VOData/DisplayListSelector.h"

class QVxTriadNode;

// The triad belongs to the running command: no filter keeps it from being grabbed.
class QVxTriadSelector : public VOxDisplayListSelector
{
public:
    explicit QVxTriadSelector(QVxTriadNode* node) : m_node(node) {}

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;

private:
    QVxTriadNode* m_node; // owns the selector
};

class QVxTriadFilter : public QVxFilterItemFor<QVxTriadSelection>
{
public:
    enum ESubType : uint32_t
    {
        Spheres = 1,
        AxialDrags = 2,
        AxialRotations = 4,
        Planes = 8,
        Others = 16,
        AnyPart = 31,
    };

    explicit QVxTriadFilter(uint32_t subtypes = AnyPart);

protected:
    bool Admits(const QVxTriadSelection& triad) override;
};
