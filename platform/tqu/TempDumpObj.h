// A node of a dump that stands for no object, or for one that can't describe itself.
#pragma once

#include "tqu/DumpRef.h"

// Keeps a name, attributes and children in memory and hands them out when a dump asks. Whoever
// makes the node fills it through AddAttr and AddChild; the name is fixed from the start.
class TQuTempDumpObj : public IDumpObj
{
public:
    explicit TQuTempDumpObj(std::vector<std::wstring> name) : m_name(std::move(name)) {}

    void AddAttr(std::wstring name, std::wstring value) { m_attributes.AddAttr(std::move(name), std::move(value)); }
    void AddChild(TQuDumpRef child) { m_children.push_back(std::move(child)); }

    std::vector<std::wstring> Dump_Name() const override { return m_name; }
    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring&) const override
    {
        // For another relation the list is empty, and the string parameter is left as it was.
        return relation == Children ? m_children : std::vector<TQuDumpRef>();
    }
    void Dump_Attributes(TQuDumpAttrs& attributes) const override
    {
        for (const auto& [name, value] : m_attributes)
            attributes.AddAttr(name, value);
    }
    bool Dump_IsTemporary() const override { return true; }

private:
    std::vector<std::wstring> m_name;
    TQuDumpAttrs m_attributes;
    std::vector<TQuDumpRef> m_children;
};
