// A document's selection sets: the four that it always has, and those that commands register under a name.
#pragma once

#include "KU/SelectionSet.h"

#include <functional>

class ZOxSelectionSetMgr
{
public:
    // Told whenever a set changes, comes or goes: something else is to be highlighted.
    explicit ZOxSelectionSetMgr(std::function<void()> onChange = {});
    ZOxSelectionSetMgr(const ZOxSelectionSetMgr&) = delete;
    ZOxSelectionSetMgr& operator=(const ZOxSelectionSetMgr&) = delete;

    const SmartPtr<ZOxSelectionSet>& GetPreSelectionSet() const { return m_preSelection; }  // what the user selected
    const SmartPtr<ZOxSelectionSet>& GetPreviewSelectionSet() const { return m_preview; }   // under the cursor
    const SmartPtr<ZOxSelectionSet>& GetModifierSelectionSet() const { return m_modifier; } // a handle under the cursor
    const SmartPtr<ZOxSelectionSet>& GetDrawSelectionSet() const { return m_draw; }         // only highlighted

    // Registers a set, a new one when none is given, and answers it. A name may be registered several times.
    SmartPtr<ZOxSelectionSet> Add(const std::wstring& name, SmartPtr<ZOxSelectionSet> set = nullptr);
    // Takes one registration back: that of the set or, without a set, the last one of the name.
    void Remove(const std::wstring& name, const SmartPtr<ZOxSelectionSet>& set = nullptr);
    void RemoveAll(); // every named set; the four others stay as they are
    // The set that was last registered under the name.
    SmartPtr<ZOxSelectionSet> Get(const std::wstring& name, bool create);

    // The preview, pre-selection, draw and modifier sets, then the named ones in the order of their registration.
    std::vector<SmartPtr<ZOxSelectionSet>> GetSelectionSets() const;

private:
    struct Named
    {
        std::wstring name;
        SmartPtr<ZOxSelectionSet> set;
    };
    std::vector<Named>::iterator Find(const std::wstring& name, const SmartPtr<ZOxSelectionSet>& set);

    void Forget(const SmartPtr<ZOxSelectionSet>& set); // unless it is registered still

    class ChangeObserver : public ZOxSelectionSetObserver
    {
    public:
        explicit ChangeObserver(std::function<void()> onChange) : Tell(std::move(onChange)) { NotifyOnce(true); }
        void OnAdd(SmartPtr<ZOxSelectionSet>) override { Tell(); }
        void OnAdd(SmartPtr<ZOxSelection>) override { Tell(); }
        void OnRemove(SmartPtr<ZOxSelectionSet>) override { Tell(); }
        void OnRemove(SmartPtr<ZOxSelection>) override { Tell(); }
        void OnCompositeChange() override { Tell(); }

        const std::function<void()> Tell;
    };

    ChangeObserver m_observer;
    SmartPtr<ZOxSelectionSet> m_preSelection, m_preview, m_modifier, m_draw;
    std::vector<Named> m_named;
};
