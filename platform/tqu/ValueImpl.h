// How transacted members are saved. For the source files of the classes that have such members: it is compiled where
// they are constructed, and everybody else gets on with tqu/Value.h.
#pragma once

#include "tqu/Describe.h"
#include "tqu/Stream.h"
#include "tqu/Value.h"

namespace tqu {
template <class Member> constexpr TQuMemberType MemberTypeOf()
{
    using Content = typename Member::Content;
    if constexpr (IsSavable<Content>())
        return {[](const TQuMember& member, TQuWriter& writer) { writer(static_cast<const Member&>(member).Get()); },
                [](TQuMember& member, TQuReader& reader) {
                    Content content{};
                    reader(content);
                    static_cast<Member&>(member) = std::move(content);
                },
                [](const TQuMember& member, const TQuSegment& segment, TQuDescription& description) {
                    Describe(static_cast<const Member&>(member).Get(), segment, description);
                }};
    else
        return {};
}
template <class Member> constexpr TQuMemberType kMemberType = MemberTypeOf<Member>();
} // namespace tqu

template <class T>
TQuValue<T>::TQuValue(TQuIDed* owner, T value, const char* name)
    : TQuMember(owner, tqu::kMemberType<TQuValue>, name), m_value(std::move(value))
{
}

template <class T>
TQuVector<T>::TQuVector(TQuIDed* owner, const char* name) : TQuMember(owner, tqu::kMemberType<TQuVector>, name)
{
}

template <class Key, class Value>
TQuOrderedMap<Key, Value>::TQuOrderedMap(TQuIDed* owner, const char* name)
    : TQuMember(owner, tqu::kMemberType<TQuOrderedMap>, name)
{
}
