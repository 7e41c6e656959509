// Bodies that a part keeps apart from its model, for instance while they are inspected or repaired.
#pragma once

#include "KU/BodyType.h"
#include "Vy-Qoj/Entity.h"
#include "tqu/Value.h"

#include <optional>

class KYxPart;
class QUxCollector;

// Names one of the bodies of a collector.
class QUxRef
{
public:
    QUxRef() = default;
    QUxRef(const TQuRef<QUxCollector>& collector, uint32_t number) : m_collector(collector), m_number(number) {}

    explicit operator bool() const { return m_number != 0; }
    VYxBODY GetTarget() const; // empty when the collector no longer has it
    KUx::BodyType GetKind() const;
    bool operator==(const QUxRef&) const = default;

private:
    friend class QUxCollector;

    TQuRef<QUxCollector> m_collector;
    uint32_t m_number = 0; // from 1 on
};

// Belongs to the session: undo knows it, files don't.
class QUxCollector : public TQuIDed
{
    TQU_META(QUxCollector)

public:
    enum EEvent : uint32_t // told to those who observe the collector
    {
        Changed = 0,
    };

    explicit QUxCollector(const TQuRef<KYxPart>& part);
    static TQuRef<QUxCollector> Create(const TQuRef<KYxPart>& part);

    TQuRef<KYxPart> GetPart() const { return m_part; }

    QUxRef Add(const VYxBODY& body);
    void Remove(const QUxRef& ref);

    std::vector<VYxBODY> GetAllGeometries() const; // in the order in which they came
    QUxRef FindRef(const VYxBODY& body) const;     // empty when the collector doesn't have it

    // Bodies of other programs may have errors. Nobody knows before they are checked.
    enum EHealth
    {
        Unchecked,
        Healthy,
        Sick,
    };
    EHealth GetHealth(const VYxBODY& body) const;
    void Check(); // those that weren't

    size_t GetNumAllSolids() const { return Count(KUx::SolidBody); }
    size_t GetNumAllSickSolids() const { return Count(KUx::SolidBody, Sick); }
    size_t GetNumAllUncheckedSolids() const { return Count(KUx::SolidBody, Unchecked); }
    size_t GetNumAllSurfs() const { return Count(KUx::SurfaceBody); }
    size_t GetNumAllSickSurfs() const { return Count(KUx::SurfaceBody, Sick); }
    size_t GetNumAllUncheckedSurfs() const { return Count(KUx::SurfaceBody, Unchecked); }
    size_t GetNumAllSickGeometries() const { return Count({}, Sick); }
    size_t GetNumAllUncheckedGeometries() const { return Count({}, Unchecked); }

protected:
    void OnMemberChanged() override;

private:
    friend class QUxRef;

    size_t Count(std::optional<KUx::BodyType> type, std::optional<EHealth> health = {}) const; // none: of any

    TQuRef<KYxPart> m_part;
    TQuOrderedMap<uint32_t, VYxBODY> m_bodies{this};
    TQuOrderedMap<uint32_t, bool> m_isHealthy{this}; // of those that were checked
    uint32_t m_lastNumber = 0;
};
