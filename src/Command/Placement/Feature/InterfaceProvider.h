// The steps in which the user gives a feature template what it needs: one for each of its arguments. A provider takes
// the answer to its element of the placement, and draws the sign that stands for the argument.
#pragma once

#include "KU/SelectionFilter.h"
#include "QvSrv/Placement/PlacementInterfaceCtx.h"
#include "VOData/DisplayList.h"
#include "ZOUI/Command/State.h"

#include <list>

class QVxProviderCoordinator;

class QVxInterfaceProvider : public ZOxComplexState
{
public:
    QVxInterfaceProvider(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceElementCtx* element);

    QVxProviderCoordinator* GetCoordinator() const { return m_coordinator; }
    QVxPlacementInterfaceElementCtx* GetElementCtx() const { return m_element; }
    virtual void SetElementCtx(QVxPlacementInterfaceElementCtx* element) { m_element = element; }
    QVxInterfaceElementMachinery* GetElementMachinery() const { return m_machinery; }

    bool IsElementActive() const { return m_element->IsActive(); } // the user is asked for it now
    void SetElementActive(bool isActive) { m_element->SetActive(isActive); }

    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
    void OnChildFinished(ZOxState*, int64_t) override {}

    // The sign. Each is called for the list that moves with the feature, and for the one that stands in the placement.
    virtual void CreateDisplay(const TQuRef<VOxDisplayList>& /*hints*/, bool /*isInPlacement*/) {}
    virtual void RemoveDisplay(const TQuRef<VOxDisplayList>& /*hints*/, bool /*isInPlacement*/) {}
    virtual void UpdateDisplay(const TQuRef<VOxDisplayList>& /*hints*/, bool /*isInPlacement*/) {}
    virtual bool OwnsDisplayItem(const TQuRef<VOxDisplayListItem>& /*item*/) const { return false; }
    virtual void OnDisplayItemPicked(const SmartPtr<ZOxSelection>& /*pick*/) {}
    virtual void Highlight(bool /*isActive*/) {}

    virtual void Refresh() {} // something has turned what was picked around
    virtual SmartPtr<ZOxSelection> GetExtraSelection() const { return nullptr; }
    virtual JAxResult GetResult() const { return {}; }
    virtual SmartPtr<ZOxSelectionSet> GetSelectionSet() const { return nullptr; }
    virtual ZOxSelectionFilter* GetFilter() const { return nullptr; }                    // while the user picks
    virtual std::unique_ptr<ZOxSelectionFilter> CreateFilter() const { return nullptr; } // of what can be picked

protected:
    // Whether the sign belongs into the list: that of a placed feature, which is edited, is where it was placed.
    bool IsShownIn(bool isInPlacement) const;

private:
    QVxProviderCoordinator* m_coordinator;
    QVxPlacementInterfaceElementCtx* m_element;
    QVxInterfaceElementMachinery* const m_machinery;
};

// All of one placement, in the order in which the user is asked.
class QVxInterfaceProviderCtx
{
public:
    using List = std::list<std::shared_ptr<QVxInterfaceProvider>>;

    const List& Elements() const { return m_providers; }
    int Add(std::shared_ptr<QVxInterfaceProvider> provider); // in front of those that come at the same place

    // Instead of those before, one for each argument of a known kind.
    void PopulateProvider(QVxPlacementInterfaceCtx* placement, QVxProviderCoordinator* coordinator);

    QVxInterfaceProvider* GetProvider(const TQuRef<KYxTemplateArg>& argument) const; // null without one
    void FindProviderForBody(QVxInterfaceProvider*& provider) const;                 // leaves it as it is without one

    // --- For other modules
    void RemoveAll() { m_providers.clear(); }

private:
    List m_providers; // copies of a context share them
};
