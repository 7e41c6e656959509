// What work features and their like have in common when they are picked: the grips among their items.
#pragma once

#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorNodeUIEx.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListItem.h"
#include "VOData/DisplayListNode.h"
#include "VOData/DisplayListSelector.h"

#include <limits>

template <class Selection> class QVxGripSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override
    {
        return filter->PreQualify(path) && filter->PreQualify(typeid(Selection));
    }

    // A pick that hits both a grip and the rest gives one selection, with the handle of the grip, in whatever order the
    // items are visited.
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override
    {
        *selection = nullptr;
        const bool isGrip = item->GetId() >= m_firstGrip;
        if (!context || (isGrip && context->IsWindow()))
            return false;
        VOxSelectionContextBase& scene = *context->GetSceneContext();
        const SmartPtr<Selection> made = Make(*item, scene.Path(), point);
        if (!made || !scene.GetSelectionFilter()->Qualify(SmartPtr<VOxSelection>(made)))
            return false;
        if (isGrip)
            scene.GetSelectionSet()->Remove(made);
        else if (scene.GetSelectionSet()->Contains(SmartPtr<ZOxSelection>(made)))
            return false;
        AddHandle(*made, item->GetId());
        *selection = made;
        return true;
    }

protected:
    static constexpr uint32_t kNoGrips = std::numeric_limits<uint32_t>::max();

    explicit QVxGripSelector(uint32_t firstGrip) : m_firstGrip(firstGrip) {} // among the items of the node

    // Null when the item shows nothing that can be selected.
    virtual SmartPtr<Selection> Make(VOxDisplayListItem& item, const VOxScenePath& path, const PkGePoint3d& point) = 0;
    virtual void AddHandle(Selection& /*selection*/, uint32_t /*item*/) {}

private:
    uint32_t m_firstGrip;
};

// Of what no model has: a node stands for itself.
template <class Selection> class QVxNodeSelector : public QVxGripSelector<Selection>
{
protected:
    using QVxGripSelector<Selection>::QVxGripSelector;

    SmartPtr<Selection> Make(VOxDisplayListItem&, const VOxScenePath& path, const PkGePoint3d& point) override
    {
        return MakeCounted<Selection>(path, point);
    }
};
