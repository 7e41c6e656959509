/*
 * Keeps bodies under numbers that count up from 1 and hands out references made of the collector
 * and such a number. A reference holds no body: it is looked up at each use, and gives an empty
 * one after its number was removed. Results of Check lie in a second map under the same numbers,
 * where GetHealth and the counts read them without checking anything themselves.
 */
#include "ky/Part/Collector.h"

#include "Vy-Qoj/Topology.h"
#include "ky/Part/Part.h"
#include "tqu/Notifier.h"
#include "tqu/ValueImpl.h"

TQU_TRANSIENT_META_IMPL(QUxCollector, TQuIDed)

VYxBODY QUxRef::GetTarget() const
{
    const VYxBODY* body = m_collector ? m_collector->m_bodies.Find(m_number) : nullptr;
    return body ? *body : VYxBODY();
}

KUx::BodyType QUxRef::GetKind() const
{
    return vyx::GetBodyType(GetTarget());
}

QUxCollector::QUxCollector(const TQuRef<KYxPart>& part) : m_part(part) {}

TQuRef<QUxCollector> QUxCollector::Create(const TQuRef<KYxPart>& part)
{
    return TQuNew<QUxCollector>(TQu::DatabaseOf(part)->TransientSegment(), part);
}

QUxRef QUxCollector::Add(const VYxBODY& body)
{
    // Removing a body doesn't free its number: after 1 and 2 were added and 2 removed, the next is
    // 3, so an old reference can't come to mean a newer body.
    m_bodies.Set(++m_lastNumber, body);
    return {TQuRef<QUxCollector>(this), m_lastNumber};
}

void QUxCollector::Remove(const QUxRef& ref)
{
    m_bodies.Erase(ref.m_number);
    m_isHealthy.Erase(ref.m_number);
}

std::vector<VYxBODY> QUxCollector::GetAllGeometries() const
{
    std::vector<VYxBODY> bodies;
    for (const auto& [number, body] : m_bodies)
        bodies.push_back(body);
    return bodies;
}

QUxRef QUxCollector::FindRef(const VYxBODY& body) const
{
    const auto found = std::ranges::find(m_bodies, body, [](const auto& entry) { return entry.second; });
    return found == m_bodies.end() ? QUxRef()
                                   : QUxRef(TQuRef<QUxCollector>(const_cast<QUxCollector*>(this)), found->first);
}

QUxCollector::EHealth QUxCollector::GetHealth(const VYxBODY& body) const
{
    // A body that isn't here gives number 0, which Add doesn't hand out, and so counts as
    // Unchecked.
    const bool* isHealthy = m_isHealthy.Find(FindRef(body).m_number);
    return !isHealthy ? Unchecked : *isHealthy ? Healthy : Sick;
}

void QUxCollector::Check()
{
    std::vector<uint32_t> unchecked;
    for (const auto& [number, body] : m_bodies)
        if (!m_isHealthy.Find(number))
            unchecked.push_back(number);
    for (const uint32_t number : unchecked)
        m_isHealthy.Set(number, vyx::is_valid_body(*m_bodies.Find(number)));
}

size_t QUxCollector::Count(std::optional<KUx::BodyType> type, std::optional<EHealth> health) const
{
    // Asking for health searches the map again for each entry, so the type is compared first.
    return std::ranges::count_if(m_bodies, [&](const auto& entry) {
        return (!type || vyx::GetBodyType(entry.second) == *type) && (!health || GetHealth(entry.second) == *health);
    });
}

void QUxCollector::OnMemberChanged()
{
    TQuEvent event(this, Changed);
    TQuNotifier::NotifyOf(event, kAfterChange);
}
