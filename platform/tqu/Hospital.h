// Where a document keeps the objects of its model with which something is wrong.
#pragma once

#include "tqu/Diagnosis.h"

class JAxHospital
{
public:
    virtual ~JAxHospital() = default;

    virtual const std::vector<JAxPatient>& GetPatients() = 0;                       // each with its first diagnosis
    virtual SmartPtr<JAxDiagnosis> GetDiagnosis(const TQuRef<TQuIDed>& object) = 0; // null: it is healthy

    static SmartPtr<JAxDiagnosis> s_pDiagnosisToRecover; // with which the next recovery is to begin
};

struct JAxHospitalSuppressMessagesForChronicPatients
{
    // The user knows already what is wrong with it, and is doing something about it. Null most of the time.
    static const TQuIDed* s_pPatientBeingTreatedByDesignDoctor;
};
