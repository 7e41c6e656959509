/*
 * Handles the members of any object through its metatype: each entry has an offset and functions
 * that write, read or describe a member there. On this rest saving and loading members as texts,
 * copying them between objects, and listing them for the debug tools. Texts depend on the segment
 * that is passed along, because references are written relative to it.
 */
#include "tqu/Members.h"

#include "tqu/Stream.h"
#include "tqu/TakeMembers.h"
#include "tqu/Value.h"

#include <algorithm>

namespace {
TQuMember& GetMember(const TQuIDed& object, const TQuMemberInfo& info)
{
    // The offset counts from the TQuIDed part of the object, so the pointer must have that type
    // before it becomes a char pointer.
    return *reinterpret_cast<TQuMember*>(reinterpret_cast<char*>(const_cast<TQuIDed*>(&object)) + info.offset);
}

std::string WriteMember(const TQuIDed& object, const TQuMemberInfo& info, const TQuSegment& segment)
{
    TQuWriter writer(segment);
    info.type->write(GetMember(object, info), writer);
    return std::move(writer.Text());
}

// References are written to objects of one segment alone, so they look different to another one.
bool HasReferences(const TQuIDed& object, const TQuMemberInfo& info)
{
    // Needs an object that has a segment.
    return WriteMember(object, info, *object.GetSegment()) != WriteMember(object, info, TQu::TransientSegment());
}
} // namespace

TQuMemberTexts TQu::WriteMembers(const TQuIDed& object, const TQuSegment& segment)
{
    TQuMemberTexts texts;
    for (const TQuMemberInfo& info : object.GetMeta()->GetMembers())
        texts[info.name] = WriteMember(object, info, segment);
    return texts;
}

bool TQu::ReadMembers(TQuIDed& object, const TQuMemberTexts& texts, const TQuSegment& segment)
{
    size_t count = 0;
    for (const TQuMemberInfo& info : object.GetMeta()->GetMembers()) {
        const auto found = texts.find(info.name);
        if (found == texts.end())
            continue;
        TQuReader reader(segment, found->second);
        info.type->read(GetMember(object, info), reader);
        // Text left over counts as a failure too. Members read before this one keep their new
        // values, so after false the object may be partly changed.
        if (reader.HasFailed() || !reader.IsAtEnd())
            return false;
        ++count;
    }
    // Finds texts for which the class has no member: with three texts and two matches the result
    // is false. A member without a text is no failure and keeps its value.
    return count == texts.size();
}

void TQu::TakeMembers(TQuIDed& copy, const TQuIDed& original, std::initializer_list<std::string_view> own)
{
    // Offsets and types in the list fit one class only, so objects of different classes are left
    // alone.
    if (copy.GetMeta() != original.GetMeta())
        return;
    for (const TQuMemberInfo& info : original.GetMeta()->GetMembers()) {
        // The copy is checked as well, so that a reference it already has isn't overwritten by an
        // empty one of the original.
        if (std::ranges::count(own, info.name) || HasReferences(original, info) || HasReferences(copy, info))
            continue;
        const std::string text = WriteMember(original, info, *original.GetSegment());
        TQuReader reader(*copy.GetSegment(), text);
        info.type->read(GetMember(copy, info), reader);
    }
}

std::vector<std::pair<std::string, TQuDescription>> TQu::DescribeMembers(const TQuIDed& object)
{
    std::vector<std::pair<std::string, TQuDescription>> described;
    // Objects without a segment can be described too, which the debug tools need.
    const TQuSegment& segment = object.GetSegment() ? *object.GetSegment() : TransientSegment();
    for (const TQuMemberInfo& info : object.GetMeta()->GetMembers())
        if (info.type->describe) {
            TQuDescription description;
            info.type->describe(GetMember(object, info), segment, description);
            described.emplace_back(info.name, std::move(description));
        }
    return described;
}

TQuRef<TQuIDed> TQu::NewOf(const TQuMetaType& type, TQuSegment& segment)
{
    // Must exist before the creator runs, since allocation and the base constructor look for it.
    // Finish comes after the creator, when the derived class is fully constructed.
    tqu::Birth birth(segment, type);
    TQuIDed* object = type.GetCreator()();
    birth.Finish(*object);
    return TQuRef<TQuIDed>(object);
}
