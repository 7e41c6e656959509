// What developer tools show of cached graphics: a tree of nodes with names and values.
#pragma once

#include <memory>
#include <string>
#include <vector>

struct VOxCacheDebugNVP
{
    std::wstring name, value;
};

// Serves its children and its properties in different ways: the list of children is brought up to
// date whenever it is asked for, the properties only when someone calls UpdateProperties.
class VOxCacheDebugNode
{
public:
    using List = std::vector<std::unique_ptr<VOxCacheDebugNode>>;

    explicit VOxCacheDebugNode(std::wstring displayId) : m_displayId(std::move(displayId)) {}
    VOxCacheDebugNode(const VOxCacheDebugNode&) = delete;
    VOxCacheDebugNode& operator=(const VOxCacheDebugNode&) = delete;
    virtual ~VOxCacheDebugNode() = default;

    virtual void UpdateChildren() {}
    virtual void UpdateProperties() {}

    const std::wstring& DisplayId() const { return m_displayId; }
    const List& Children()
    {
        // A derived class can put off filling m_children until here. The reference leads to the
        // node's own list, so a later call may change what an earlier caller still holds.
        UpdateChildren();
        return m_children;
    }
    const std::vector<VOxCacheDebugNVP>& Properties() const { return m_properties; }
    void SetProperty(std::wstring name, std::wstring value)
    {
        // Appends without looking for the name, so setting one name twice gives two entries, in
        // the order of the calls.
        m_properties.push_back({std::move(name), std::move(value)});
    }
    void InsertPropertySpacer() { SetProperty({}, {}); }

protected:
    List m_children;

private:
    std::wstring m_displayId;
    std::vector<VOxCacheDebugNVP> m_properties;
};
