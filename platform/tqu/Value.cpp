#include "tqu/ValueImpl.h"

#include "tqu/Database.h"

TQuMember::TQuMember(TQuIDed* owner, const TQuMemberType& type, const char* name) : m_owner(owner)
{
    tqu::Birth* birth = tqu::Birth::Of(this);
    if (!name || !type.write || !birth || birth->meta.HasMembers())
        return;
    std::vector<TQuMemberInfo>& members = birth->members;
    const auto isTaken = [&](const std::string& each) {
        return std::any_of(members.begin(), members.end(),
                           [&](const TQuMemberInfo& info) { return info.name == each; });
    };
    std::string unique = name; // a class and its base may use the same name
    for (int copy = 2; isTaken(unique); ++copy)
        unique = std::string(name) + '.' + std::to_string(copy);
    members.push_back({unique, reinterpret_cast<char*>(this) - reinterpret_cast<char*>(owner), &type});
}

bool TQuMember::MustRecordValue()
{
    const uint64_t epoch = m_owner->GetSegment() ? tqu::CurrentEpoch() : 0;
    const bool mustRecord = epoch && m_stamp != epoch && m_owner->m_birthEpoch != epoch;
    if (!mustRecord)
        m_stamp = epoch ? epoch : tqu::NewStamp();
    return mustRecord;
}

bool TQuMember::MustRecordEntry()
{
    const uint64_t epoch = m_owner->GetSegment() ? tqu::CurrentEpoch() : 0;
    const bool mustRecord = epoch && m_owner->m_birthEpoch != epoch;
    if (!mustRecord)
        m_stamp = tqu::NewStamp();
    return mustRecord;
}

TQuMemberBulletin::TQuMemberBulletin(TQuMember& member, bool isEntry)
    : TQuTxnBulletin(member.m_owner->GetSegment()), m_object(member.m_owner), m_member(member),
      m_before(member.m_stamp), m_after(isEntry ? tqu::NewStamp() : tqu::CurrentEpoch())
{
    member.m_stamp = m_after;
}

void TQuMemberBulletin::Step(uint64_t from, uint64_t to)
{
    if (m_object.IsGone())
        return;
    const bool exact = m_member.m_stamp == from;
    Exchange(m_member, exact);
    if (exact)
        m_member.m_stamp = to;
    m_member.Changed();
}

template class TQuValue<bool>;
template class TQuValue<int>;
template class TQuValue<unsigned>;
template class TQuValue<double>;
template class TQuValue<std::string>;
template class TQuValue<std::wstring>;
