// Attributes of scene nodes: whether what they show is visible, can be picked, is cut open. They hold for the node and
// everything below it.
#pragma once

#include "Windows/SmartPtr.h"
#include "tqu/MetaType.h"

#include <cstdint>
#include <vector>

using VOxAttributePriority = int32_t;

class VOxAttribute : public CountedObj, public TQuVMeta
{
    TQU_META(VOxAttribute)

public:
    VOxAttributePriority GetPriority() const { return m_priority; }
    void SetPriority(VOxAttributePriority priority) { m_priority = priority; }

private:
    VOxAttributePriority m_priority = 0;
};

class VOxAttributeStack : public VOxAttribute
{
    TQU_META(VOxAttributeStack)

public:
    void Push(const SmartPtr<VOxAttribute>& attribute) { m_attributes.push_back(attribute); }
    void Remove(const SmartPtr<VOxAttribute>& attribute) { std::erase(m_attributes, attribute); }

    // The attribute of that type that counts: the one of the highest priority, among equals the last.
    SmartPtr<VOxAttribute> FindByType(const TQuMetaType* type) const;
    template <class T> SmartPtr<T> Find() const { return static_cast<T*>(FindByType(T::_GetMeta()).get()); }

    const std::vector<SmartPtr<VOxAttribute>>& GetAttributes() const { return m_attributes; }

private:
    std::vector<SmartPtr<VOxAttribute>> m_attributes;
};

class VOxSceneVisibilityAttr : public VOxAttribute
{
    TQU_META(VOxSceneVisibilityAttr)

public:
    explicit VOxSceneVisibilityAttr(bool visible) : m_visible(visible) {}

    bool IsVisible() const { return m_visible; }
    void SetVisibility(bool visible) { m_visible = visible; }

private:
    bool m_visible;
};

class VOxSceneSelectabilityAttr : public VOxAttribute
{
    TQU_META(VOxSceneSelectabilityAttr)

public:
    explicit VOxSceneSelectabilityAttr(bool selectable) : m_selectable(selectable) {}

    bool IsSelectable() const { return m_selectable; }
    void SetSelectability(bool selectable) { m_selectable = selectable; }

private:
    bool m_selectable;
};
