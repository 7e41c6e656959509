/*
 * Replaces the preselection of the active document with the interface that an atomic definition
 * diagnosis names.
 */
#include "Command/CompInterface/InterfaceProbe.h"

#include "KU/SelectionSet.h"
#include "QvSrv/Selection/PatientUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/CompInterface.h"
#include "ky/Diagnosis/Diagnoses.h"

void QVxComponentInterfaceProbe::AtomicInterfaceDefProbeFn(JAxDiagnosis* diagnosis, bool show)
{
    const ZOxSceneDoc* front = KAxDocUtil::GetActiveDocument();
    if (!front)
        return;
    // Comes before the checks, so that a call to hide, or with another kind of diagnosis, still
    // removes what an earlier one showed.
    front->GetPreSelectionSet()->RemoveAll();
    const auto* ofInterface = dynamic_cast<const KYxAtomicDefDiagnosis*>(diagnosis);
    if (!show || !ofInterface)
        return;
    if (const SmartPtr<ZOxSelection> selection = QVxPatientUtil::MakeSelection(ofInterface->GetInterfaceConstraint()))
        front->GetPreSelectionSet()->Add(selection);
}
