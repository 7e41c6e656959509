// What can be done about objects with which something is wrong: each treatment starts a command.
#pragma once

#include "WyKernel/Object.h"
#include "tqu/Diagnosis.h"

#include <memory>

class ZOxSceneDoc;
class ZOxSelection;

class QVxTreatment
{
public:
    QVxTreatment(uint32_t command, JAxStringResource name) : m_command(command), m_name(name) {}
    virtual ~QVxTreatment() = default;

    uint32_t GetCommand() const { return m_command; }
    JAxStringResource GetName() const { return m_name; }

    // The command starts after the current message, and works on what is selected then.
    virtual void Apply(const TQuRef<KYxObject>& patient, ZOxSceneDoc* document, JAxDiagnosis* diagnosis) const;

protected:
    friend class QVxTreatmentHandbook;

    virtual void Add(const TQuMetaType* diagnosis) = 0; // a class of diagnoses that it helps against
    virtual bool CanApply(const TQuRef<KYxObject>& patient, const JAxDiagnosis* diagnosis) const = 0;

private:
    uint32_t m_command;
    JAxStringResource m_name;
};

// Helps against diagnoses of exactly these classes.
class QVxTreatment_List : public QVxTreatment
{
public:
    using QVxTreatment::QVxTreatment;

    void Add(const TQuMetaType* diagnosis) override { m_diagnoses.push_back(diagnosis); }
    bool CanApply(const TQuRef<KYxObject>& patient, const JAxDiagnosis* diagnosis) const override;

private:
    std::vector<const TQuMetaType*> m_diagnoses;
};

// The treatments that the modules of a document know. Copies share them.
class QVxTreatmentHandbook
{
public:
    using Treatments = std::vector<std::shared_ptr<const QVxTreatment>>;

    void AddTreatment(std::shared_ptr<const QVxTreatment> treatment) { m_treatments.push_back(std::move(treatment)); }
    void AddTreatmentHandbook(std::shared_ptr<const QVxTreatmentHandbook> handbook)
    {
        m_handbooks.push_back(std::move(handbook));
    }
    // Adds those that help, the ones of the handbooks in it first.
    void GetTreatments(const TQuRef<KYxObject>& patient, const JAxDiagnosis* diagnosis, Treatments& treatments) const;

private:
    Treatments m_treatments;
    std::vector<std::shared_ptr<const QVxTreatmentHandbook>> m_handbooks;
};

// --- For patients that the command finds selected

class QVxSelectedPatientTreatment : public QVxTreatment_List
{
public:
    using QVxTreatment_List::QVxTreatment_List;

    void Apply(const TQuRef<KYxObject>& patient, ZOxSceneDoc* document, JAxDiagnosis* diagnosis) const override;

protected:
    virtual SmartPtr<ZOxSelection> Select(const TQuRef<KYxObject>& patient) const; // null: there is nothing to select
};

class QVxDeleteAtomicInterfaceDefTreatment : public QVxSelectedPatientTreatment
{
public:
    QVxDeleteAtomicInterfaceDefTreatment();
    bool CanApply(const TQuRef<KYxObject>& patient, const JAxDiagnosis* diagnosis) const override;
};

class QVxEditAtomicInterfaceDefTreatment : public QVxSelectedPatientTreatment
{
public:
    QVxEditAtomicInterfaceDefTreatment();
    bool CanApply(const TQuRef<KYxObject>& patient, const JAxDiagnosis* diagnosis) const override;
};
