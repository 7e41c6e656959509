// What the debug tools show of an object: its name, its attributes, and the objects around it. Every object of a
// database answers (TQuIDed); a kind that has more to tell overrides that.
//
// Names and values can carry codes: "%FN" and a digit change colour and weight, "%FT" begins a table, "%FC" ends a
// cell.
#pragma once

#include <string>
#include <utility>
#include <vector>

class TQuDumpRef;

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
    enum ERelation : int
    {
        Children = 0, // what belongs to it: children never lead back
        Predecessors = 1,
        Successors = 2,
    };

    virtual ~IDumpObj() = default;

    virtual std::vector<std::wstring> Dump_Name() const { return {}; }
    // The label is the caption of the relation; an object that doesn't use it leaves the label empty.
    virtual std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const;
    virtual void Dump_Attributes(TQuDumpAttrs&) const {}
    virtual bool Dump_IsTemporary() const { return false; } // made for the dump alone
};
