// Hears what enters and leaves selection sets.
#pragma once

#include "Windows/SmartPtr.h"

#include <vector>

class ZOxSelection;
class ZOxSelectionSet;

class ZOxSelectionSetObserver
{
public:
    ZOxSelectionSetObserver() = default;
    ZOxSelectionSetObserver(const ZOxSelectionSetObserver&) = delete;
    ZOxSelectionSetObserver& operator=(const ZOxSelectionSetObserver&) = delete;

    // Told after the change, with the selections that really came or went. An observer may delete itself.
    virtual void OnAdd(SmartPtr<ZOxSelectionSet> /*selections*/) {}
    virtual void OnAdd(SmartPtr<ZOxSelection> /*selection*/) {}
    virtual void OnRemove(SmartPtr<ZOxSelectionSet> /*selections*/) {}
    virtual void OnRemove(SmartPtr<ZOxSelection> /*selection*/) {}
    // They were taken out because what they name isn't there any more.
    virtual void OnLost(SmartPtr<ZOxSelectionSet> selections);
    virtual void OnSetDeleted() {}
    virtual void OnEndBatch() {} // see ZOxSelectionBatcher
    virtual ~ZOxSelectionSetObserver();
    virtual void OnCompositeChange() {}

    // When selections replace others, tell it once by OnCompositeChange instead of by OnRemove and OnAdd.
    void NotifyOnce(bool once) { m_notifyOnce = once; }
    bool IsNotifiedOnce() const { return m_notifyOnce; }

private:
    friend class ZOxSelectionSet;

    std::vector<ZOxSelectionSet*> m_sets; // that it observes
    bool m_notifyOnce = false;
};

// While one exists, selections are changed in bulk: observers that registered are told at the end of the outermost.
class ZOxSelectionBatcher
{
public:
    ZOxSelectionBatcher();
    ZOxSelectionBatcher(const ZOxSelectionBatcher&) = delete;
    ZOxSelectionBatcher& operator=(const ZOxSelectionBatcher&) = delete;
    ~ZOxSelectionBatcher();

    static bool Batching();
    static void Register(ZOxSelectionSetObserver* observer); // once, however often it is called
};
