// What is wrong with an object of the model, in words for the user. The hospital of the object's document finds it.
#pragma once

#include "JAx/Message.h"
#include "Windows/SmartPtr.h"
#include "tqu/MetaType.h"
#include "tqu/Ref.h"

class CWnd;
class JAxDiagnosis;
class JAxHospital;

struct JAxPatient
{
    TQuRef<TQuIDed> object{};
    SmartPtr<JAxDiagnosis> diagnosis{};
};

// Whoever holds a diagnosis can go on reading it after the patient was cured.
class JAxDiagnosis : public CountedObj, public TQuVMeta
{
    TQU_META(JAxDiagnosis)

public:
    using ProbeFn = void (*)(JAxDiagnosis* diagnosis, CWnd* parent); // examines it in a window over the parent

    virtual bool IsError() const { return true; } // otherwise a warning
    virtual bool IsSick() const { return true; }  // it is listed
    // It counts by itself. Others count while the user can see the object.
    virtual bool IsReportable() const { return false; }
    virtual void GetMessage(JAxStringResource& message) const = 0; // in a few words
    virtual std::wstring GetDescription() const = 0;
    virtual TQuRef<TQuIDed> GetBrowserObject() const { return {}; } // below which the browser has the patient
    // Adds the patients on which this one depends. False when there are none.
    virtual bool GetRelatedPatients(JAxHospital& /*hospital*/, std::vector<JAxPatient>& /*patients*/) const
    {
        return false;
    }

    void GetOtherDiagnoses(std::vector<SmartPtr<JAxDiagnosis>>& diagnoses) const // adds those of the same patient
    {
        diagnoses.insert(diagnoses.end(), m_others.begin(), m_others.end());
    }
    void SetOtherDiagnoses(std::vector<SmartPtr<JAxDiagnosis>> others) { m_others = std::move(others); }

    // What modules do for its class, see below.
    bool CanShow() const;
    void Show() { ShowObjects(true); }
    void Hide() { ShowObjects(false); }
    ProbeFn GetProbe() const; // null: there is none

private:
    void ShowObjects(bool show);

    std::vector<SmartPtr<JAxDiagnosis>> m_others; // of the patient's first one
};

// What a module does for diagnoses of a class and of those that derive from it, as long as it exists.
class JAxDiagnosisSupport
{
public:
    using ShowFn = void (*)(JAxDiagnosis* diagnosis, bool show); // in the scene

    JAxDiagnosisSupport(const TQuMetaType* type, ShowFn show, JAxDiagnosis::ProbeFn probe = nullptr);
    JAxDiagnosisSupport(const JAxDiagnosisSupport&) = delete;
    JAxDiagnosisSupport& operator=(const JAxDiagnosisSupport&) = delete;
    ~JAxDiagnosisSupport();

    static const JAxDiagnosisSupport* Find(const TQuMetaType* type); // that of the nearest class, or null

    ShowFn GetShow() const { return m_show; }
    JAxDiagnosis::ProbeFn GetProbe() const { return m_probe; }

private:
    const TQuMetaType* m_type;
    ShowFn m_show;
    JAxDiagnosis::ProbeFn m_probe;
};
