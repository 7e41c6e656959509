// What is wrong with the objects of a document.
#include "Application.h"
#include "Steps.h"
#include "Text.h"
#include "WyKernel/Node.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/Hospital.h"

#include <ostream>

namespace {
void PrintPatient(std::ostream& output, const JAxPatient& patient, JAxHospital& hospital)
{
    const auto node = TQuRefCast<KYxNode>(patient.object);
    output << (node ? ToUtf8(node->GetName()) : "?");
    std::vector<SmartPtr<JAxDiagnosis>> diagnoses{patient.diagnosis};
    patient.diagnosis->GetOtherDiagnoses(diagnoses);
    for (const SmartPtr<JAxDiagnosis>& each : diagnoses) {
        JAxStringResource message;
        each->GetMessage(message);
        output << (each == diagnoses.front() ? ": " : ", ") << ToUtf8(JAxUtil::LoadJAxMessage(message));
    }
    std::vector<JAxPatient> related;
    patient.diagnosis->GetRelatedPatients(hospital, related);
    for (const JAxPatient& each : related)
        if (const auto other = TQuRefCast<KYxNode>(each.object))
            output << (each.object == related.front().object ? ", see " : " and ") << ToUtf8(other->GetName());
    output << "\n";
}

// - `print patients`: the objects of the document with which something is wrong
const StepArea s_patientSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.AddPrint("patients", [&](std::ostream& output) {
        JAxHospital& hospital = *NeedEditedDocument(application).GetHospital();
        for (const JAxPatient& each : hospital.GetPatients())
            PrintPatient(output, each, hospital);
    });
});
} // namespace
