/*
 * Answers the debug tools for any database object from its metadata, so that a class needs no dump
 * code of its own. Attached objects become children, and members with links become predecessors.
 * The remaining members that have text are listed as attributes, so a link doesn't show up twice.
 */
#include "tqu/DumpObj.h"

#include "JAx/String.h"
#include "tqu/DumpRef.h"
#include "tqu/Members.h"

#include <algorithm>

std::vector<TQuDumpRef> IDumpObj::Dump_Children(int, std::wstring&) const
{
    return {};
}

std::wstring tqu::ToDumpText(std::string_view text)
{
    constexpr size_t kLongest = 200;
    while (text.ends_with(' '))
        text.remove_suffix(1);
    // Converted before it is cut, so that the limit can't split a UTF-8 sequence. A text of 250
    // wide characters ends as 200 and the ellipsis.
    std::wstring wide = FromUtf8(std::string(text));
    if (wide.size() > kLongest)
        wide.replace(kLongest, std::wstring::npos, L"…");
    return wide;
}

std::vector<std::wstring> TQuIDed::Dump_Name() const
{
    return {GetMeta()->GetName()};
}

std::vector<TQuDumpRef> TQuIDed::Dump_Children(int relation, std::wstring& label) const
{
    std::vector<TQuDumpRef> related;
    // Only predecessors get a label. Successors match neither branch and give an empty list.
    if (relation == Children) {
        for (const TQuRef<TQuIDed>& attribute : TQu::GetAttributes(*this))
            if (attribute)
                related.emplace_back(attribute);
    } else if (relation == Predecessors) {
        label = L"Refers to";
        for (const auto& [name, member] : TQu::DescribeMembers(*this))
            for (const TQuRefBase& link : member.links)
                if (const TQuDumpRef object(TQuRef<TQuIDed>(link.GetTarget()));
                    std::ranges::find(related, object) == related.end()) // several members may lead there
                    related.push_back(object);
    }
    return related;
}

void TQuIDed::Dump_Attributes(TQuDumpAttrs& attributes) const
{
    attributes.AddAttr(L"Class", GetMeta()->GetName());
    // An id of 0 means that the object has none, so the line is left out.
    if (GetObjID())
        attributes.AddAttr(L"Id", std::to_wstring(GetObjID()));
    for (const auto& [name, member] : TQu::DescribeMembers(*this))
        if (member.links.empty() && !member.text.empty())
            attributes.AddAttr(FromUtf8(name), member.text);
}
