// A node of a dump that stands for no object, or for one that can't describe itself. Its children belong to it.
#pragma once

#include "tqu/DumpObj.h"

#include <memory>

class TQuTempDumpObj : public IDumpObj
{
public:
    explicit TQuTempDumpObj(std::vector<std::wstring> name) : m_name(std::move(name)) {}

    void AddAttr(std::wstring name, std::wstring value) { m_attributes.AddAttr(std::move(name), std::move(value)); }
    void AddChild(std::unique_ptr<TQuTempDumpObj> child) { m_children.push_back(std::move(child)); }

    std::vector<std::wstring> Dump_Name() const override { return m_name; }
    std::vector<IDumpObj*> Dump_Children(int kind, std::wstring&) const override
    {
        std::vector<IDumpObj*> children;
        for (const auto& child : m_children)
            if (kind == 0)
                children.push_back(child.get());
        return children;
    }
    void Dump_Attributes(TQuDumpAttrs& attributes) const override
    {
        for (const auto& [name, value] : m_attributes)
            attributes.AddAttr(name, value);
    }

private:
    std::vector<std::wstring> m_name;
    TQuDumpAttrs m_attributes;
    std::vector<std::unique_ptr<TQuTempDumpObj>> m_children;
};
