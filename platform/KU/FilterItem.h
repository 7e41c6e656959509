// The items of a selection filter: each admits kinds of selections, or restricts them to where they lie.
#pragma once

#include "Windows/SmartPtr.h"

#include <cstddef>
#include <cstdint>
#include <typeinfo>
#include <vector>

class CString;
class JAxHierPath;
class ZOxSelection;
class ZOxSelectionSet;

class ZOxFilterItem : public CountedObj
{
public:
    virtual bool Qualify(const SmartPtr<ZOxSelection>& selection) = 0;
    // After a selection by window: adds those selections that are there only in part.
    virtual void GetSelectionsNotTotallyInFenceWindow(SmartPtr<ZOxSelectionSet> /*partial*/) {}

    bool IsActive() const { return m_active; } // one that isn't accepts nothing
    void SetActive(bool active) { m_active = active; }

protected:
    explicit ZOxFilterItem(bool active) : m_active(active) {}

private:
    bool m_active;
};

// Admits selections by their class, and within it by the bits of a sub-type word. Their meaning is the derived class's.
class ZOxTypeFilterItem : public ZOxFilterItem
{
public:
    ZOxTypeFilterItem(const std::type_info& type, uint32_t subtypes, bool active);
    ZOxTypeFilterItem(const std::type_info& first, const std::type_info& second, uint32_t subtypes, bool active);
    ZOxTypeFilterItem(uint32_t subtypes, bool active) : ZOxFilterItem(active), m_subtypes(subtypes) {}

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
    virtual bool PreQualify(const std::type_info& type); // whether a selection of this class has a chance

    // How the user interface names the item and its sub-types. False leaves the text alone.
    virtual bool GetString(int /*index*/, CString& /*text*/) { return false; }
    virtual bool GetString(CString& /*text*/) { return false; }
    virtual size_t GetCount() { return 0; }

    void ActivateSubtypes(uint32_t bits, bool on) { m_subtypes = on ? m_subtypes | bits : m_subtypes & ~bits; }

protected:
    bool IsSelectable(uint32_t bits) const { return (m_subtypes & bits) != 0; } // any of them
    bool CanSelectAll() const { return m_subtypes == 0; }                       // no sub-type was asked for

    void AddPreQualifyTypeInfo(const std::type_info& type) { m_types.push_back(&type); }
    void ClearPreQualifyTypeInfo() { m_types.clear(); }

private:
    std::vector<const std::type_info*> m_types;
    uint32_t m_subtypes;
};

// Admits nothing.
class ZOxNoFilter : public ZOxTypeFilterItem
{
public:
    ZOxNoFilter() : ZOxTypeFilterItem(0, true) {}

    bool Qualify(const SmartPtr<ZOxSelection>&) override { return false; }
    bool PreQualify(const std::type_info&) override { return false; }
};

// Restricts what the type items admit to one object and its components, or (accept off) excludes these.
class ZOxEntityFilterItem : public ZOxFilterItem
{
public:
    ZOxEntityFilterItem(SmartPtr<ZOxSelection> entity, bool accept);
    ~ZOxEntityFilterItem() override;

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
    virtual bool PreQualify(const JAxHierPath& /*path*/) { return true; } // whether anything below it has a chance
    // May give another selection for an accepted one, for instance the body for its face.
    virtual bool TranslateSelection(const SmartPtr<ZOxSelection>& /*accepted*/, SmartPtr<ZOxSelection>& /*result*/)
    {
        return false;
    }

    // The same for what the user has chosen as such, in the model browser or before the command.
    virtual bool TranslateChosen(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result)
    {
        return TranslateSelection(accepted, result);
    }

    bool IsAccepting() const { return m_accept; }

protected:
    const SmartPtr<ZOxSelection>& GetEntity() const { return m_entity; }

private:
    SmartPtr<ZOxSelection> m_entity;
    bool m_accept;
};
