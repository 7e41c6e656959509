/*
 * Keeps bodies under numbers and hands out references made of the collector and a number. A
 * reference holds no body itself but looks it up at each use, so after Remove it yields an empty
 * one.
 */
#include "ky/Collector.h"

#include "Vy-Qoj/Topology.h"
#include "ky/Part.h"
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
    // Counting goes on after a Remove, so that an old reference doesn't come to mean a newer body.
    m_bodies.Set(++m_lastNumber, body);
    return {TQuRef<QUxCollector>(this), m_lastNumber};
}

void QUxCollector::Remove(const QUxRef& ref)
{
    m_bodies.Erase(ref.m_number);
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
    // Searches by body, from the first entry on; a body that isn't here gives an empty reference.
    const auto found = std::ranges::find(m_bodies, body, [](const auto& entry) { return entry.second; });
    return found == m_bodies.end() ? QUxRef()
                                   : QUxRef(TQuRef<QUxCollector>(const_cast<QUxCollector*>(this)), found->first);
}

void QUxCollector::OnMemberChanged()
{
    TQuEvent event(this, Changed);
    TQuNotifier::NotifyOf(event, kAfterChange);
}
