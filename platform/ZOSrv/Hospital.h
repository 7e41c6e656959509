// The hospital of a document. It hears what changes in the model, and examines only that, when somebody asks next.
#pragma once

#include "ky/Component/Component.h"
#include "tqu/Hospital.h"
#include "tqu/TxnMgr.h"

#include <map>
#include <set>

class ZOxSceneDoc;

class ZOxHospital : public JAxHospital, private TQuObjectObserver, private TQuTxnObserver
{
public:
    explicit ZOxHospital(const TQuDatabase& database) : m_database(database) {}

    const std::vector<JAxPatient>& GetPatients() override;
    SmartPtr<JAxDiagnosis> GetDiagnosis(const TQuRef<TQuIDed>& object) override;

    bool IsOutdated() const;
    void Update(bool everything);
    const std::vector<TQuRef<KYxComponent>>& GetComponents(); // that the document shows, each once

private:
    bool OnEvent(TQuEvent& event) override;
    void OnPostAbort(uint32_t) override { m_isAnyTakenBack = true; }
    void Examine(const TQuRef<KYxNode>& node);
    void FindRelated();

    const TQuDatabase& m_database;
    TQuRef<KYxComponent> m_component;
    std::set<TQuRef<KYxNode>> m_changed;
    bool m_isAnyTakenBack = false; // a preview in a component may be gone, of which nothing is told here
    bool m_haveComponentsChanged = true;
    std::vector<TQuRef<KYxComponent>> m_components;
    std::map<TQuRef<KYxNode>, std::vector<SmartPtr<JAxDiagnosis>>> m_sick; // by themselves
    std::map<TQuRef<KYxNode>, SmartPtr<JAxDiagnosis>> m_related;           // made from these
    std::vector<JAxPatient> m_patients;                                    // both, in the order of their age
};

// Leads from the hospital of a document to those of the documents that it shows.
class ZOxHospitalAdministrator
{
public:
    explicit ZOxHospitalAdministrator(ZOxSceneDoc* document);

    ZOxSceneDoc* GetDocument() const { return m_document; }
    ZOxHospital& GetHospital() { return m_hospital; }
    std::vector<ZOxHospitalAdministrator*> GetChildren();
    std::vector<ZOxHospitalAdministrator*> GetAll(); // itself, and those of all that the document shows, each once

    // The same for all that the document shows, directly or through others.
    bool NeedsPatientStatusUpdate();
    void UpdatePatientStatus(bool everything); // otherwise only what has changed
    bool HasPatients();

private:
    ZOxSceneDoc* m_document;
    ZOxHospital m_hospital;
};

class QOxHospital : public QOxInterface
{
public:
    virtual ZOxHospitalAdministrator* GetHospitalAdministrator() = 0;
};
constexpr JAxGUID JAxGuidForQOxHospital = JAxGUID::FromName("QOxHospital");

// What a document has.
class ZOxDocumentHospital : public QOxHospital, public TQuInterface
{
public:
    explicit ZOxDocumentHospital(ZOxSceneDoc* document);

    ZOxHospitalAdministrator* GetHospitalAdministrator() override { return &m_administrator; }

private:
    ZOxHospitalAdministrator m_administrator;
};
