// What can be wrong with objects of a model.
#pragma once

#include "WyKernel/Node.h"
#include "tqu/Diagnosis.h"

class KYxCompInterfaceConstraint;

class KYxDiagnosis : public JAxDiagnosis
{
    TQU_META(KYxDiagnosis)

public:
    explicit KYxDiagnosis(const TQuRef<KYxNode>& patient) : m_patient(patient) {}

    const TQuRef<KYxNode>& GetPatient() const { return m_patient; }
    TQuRef<TQuIDed> GetBrowserObject() const override { return m_patient; }

protected:
    std::wstring Describe(uint32_t message) const; // with the patient's name

private:
    TQuRef<KYxNode> m_patient;
};

// A feature, a work feature, a coordinate system, a sketch, an analysis, a placed template, a weld, an annotation or
// a constraint has lost what it is made from.
class KYxLostGeometryDiagnosis : public KYxDiagnosis
{
    TQU_META(KYxLostGeometryDiagnosis)

public:
    using KYxDiagnosis::KYxDiagnosis;

    void GetMessage(JAxStringResource& message) const override;
    std::wstring GetDescription() const override;
};

// The components can't keep the constraint any more beside those before it.
class KYxUnkeptConstraintDiagnosis : public KYxDiagnosis
{
    TQU_META(KYxUnkeptConstraintDiagnosis)

public:
    using KYxDiagnosis::KYxDiagnosis;

    void GetMessage(JAxStringResource& message) const override;
    std::wstring GetDescription() const override;
};

// A component of an assembly has no file, or a derived part none to follow.
class KYxLostFileDiagnosis : public KYxDiagnosis
{
    TQU_META(KYxLostFileDiagnosis)

public:
    using KYxDiagnosis::KYxDiagnosis;

    void GetMessage(JAxStringResource& message) const override;
    std::wstring GetDescription() const override;
};

// Nothing is wrong with the object itself, but with what it is made from.
class KYxRelatedPatientsDiagnosis : public KYxDiagnosis
{
    TQU_META(KYxRelatedPatientsDiagnosis)

public:
    KYxRelatedPatientsDiagnosis(const TQuRef<KYxNode>& patient, std::vector<TQuRef<KYxNode>> related)
        : KYxDiagnosis(patient), m_related(std::move(related))
    {
    }

    const std::vector<TQuRef<KYxNode>>& GetRelated() const { return m_related; }

    bool IsError() const override { return false; }
    void GetMessage(JAxStringResource& message) const override;
    std::wstring GetDescription() const override;
    bool GetRelatedPatients(JAxHospital& hospital, std::vector<JAxPatient>& patients) const override;

private:
    std::vector<TQuRef<KYxNode>> m_related;
};

// --- Interfaces of components

class KYxAtomicDefDiagnosis : public KYxDiagnosis
{
    TQU_META(KYxAtomicDefDiagnosis)

public:
    explicit KYxAtomicDefDiagnosis(const TQuRef<KYxCompInterfaceConstraint>& interface);

    TQuRef<KYxCompInterfaceConstraint> GetInterfaceConstraint() const;
    bool IsReportable() const override { return true; }
};

// What lies at its geometry now can't be joined in that way any more.
class KYxAtomicDefComputeErrorDiagnosis : public KYxAtomicDefDiagnosis
{
    TQU_META(KYxAtomicDefComputeErrorDiagnosis)

public:
    using KYxAtomicDefDiagnosis::KYxAtomicDefDiagnosis;

    void GetMessage(JAxStringResource& message) const override;
    std::wstring GetDescription() const override;
};

class KYxAtomicDefMissingGeomDiagnosis : public KYxAtomicDefDiagnosis
{
    TQU_META(KYxAtomicDefMissingGeomDiagnosis)

public:
    using KYxAtomicDefDiagnosis::KYxAtomicDefDiagnosis;

    void GetMessage(JAxStringResource& message) const override;
    std::wstring GetDescription() const override;
};

// Parameters that have changed since have moved its value beyond its limits, or those past each other.
class KYxAtomicDefInvalidLimitsDiagnosis : public KYxAtomicDefDiagnosis
{
    TQU_META(KYxAtomicDefInvalidLimitsDiagnosis)

public:
    using KYxAtomicDefDiagnosis::KYxAtomicDefDiagnosis;

    void GetMessage(JAxStringResource& message) const override;
    std::wstring GetDescription() const override;
};
