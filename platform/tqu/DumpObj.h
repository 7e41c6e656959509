// What the debug tools show of an object: its name, its children and its attributes.
#pragma once

#include <string>
#include <utility>
#include <vector>

class TQuDumpAttrs
{
public:
    void AddAttr(std::wstring name, std::wstring value) { m_attrs.emplace_back(std::move(name), std::move(value)); }
    void AddAttrBool(std::wstring name, bool value) { AddAttr(std::move(name), value ? L"true" : L"false"); }

    auto begin() const { return m_attrs.begin(); }
    auto end() const { return m_attrs.end(); }

private:
    std::vector<std::pair<std::wstring, std::wstring>> m_attrs;
};

class IDumpObj
{
public:
    virtual ~IDumpObj() = default;

    virtual std::vector<std::wstring> Dump_Name() const { return {}; }
    virtual std::vector<IDumpObj*> Dump_Children(int /*kind: 0 for the ordinary children*/,
                                                 std::wstring& /*label*/) const
    {
        return {};
    }
    virtual void Dump_Attributes(TQuDumpAttrs&) const {}
};
