/*
 * Tells which patients of a document and its children count for the user. The same test is applied
 * to each patient in a part or an assembly; other document types are not filtered. One function
 * copies the list and removes what fails the test, the other goes down through the child
 * administrators and ends at the first hit.
 */
#include "Command/Recover/Patients.h"

#include "KU/Document.h"
#include "QE/DocManager.h"
#include "QvVoObjects/Sketch/SketchNode.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/Hospital.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Sketch/PlanarSketch.h"

#include <algorithm>

namespace {
bool IsInModel(const ZOxSceneDoc& document)
{
    return document.GetDocumentType() == QOxDocument::PartDocument ||
           document.GetDocumentType() == QOxDocument::AssemblyDocument;
}

bool IsVisible(const JAxPatient& patient, const ZOxSceneDoc& document)
{
    const auto node = TQuRefCast<KYxNode>(patient.object);
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    // A node of another fragment than that of the document's component doesn't count here.
    if (!node || !component || node->GetFragment() != component->GetFragment())
        return false;
    if (TQuRefCast<KYxPlanarSketch>(node) && !VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(node))
        return false;
    // A reportable diagnosis makes the browser test below unnecessary, but not the tests above.
    if (patient.diagnosis && patient.diagnosis->IsReportable())
        return true;
    QExDocManager* browser = QExDocManager::Of(document.GetTQuDb());
    return browser && !browser->FindPath(node).IsEmpty() &&
           (document.GetDocumentType() != QOxDocument::PartDocument || KYxBrowserUtil::IsAnyNodeAboveStopNode(node));
}

bool HasVisiblePatient(ZOxHospitalAdministrator& administrator, std::vector<ZOxHospitalAdministrator*>& asked)
{
    // The whole recursion shares this list, so a child reached on two ways is examined once and a
    // cycle comes to an end.
    if (std::ranges::count(asked, &administrator))
        return false;
    asked.push_back(&administrator);
    // Other document types count at once, without a look at their patients.
    if (!IsInModel(*administrator.GetDocument()))
        return true;
    return std::ranges::any_of(administrator.GetChildren(),
                               [&](auto* child) { return HasVisiblePatient(*child, asked); }) ||
           std::ranges::any_of(administrator.GetHospital().GetPatients(),
                               [&](const JAxPatient& each) { return IsVisible(each, *administrator.GetDocument()); });
}
} // namespace

std::vector<JAxPatient> QVxGetVisiblePatients(ZOxHospitalAdministrator& administrator)
{
    std::vector<JAxPatient> patients = administrator.GetHospital().GetPatients();
    if (const ZOxSceneDoc& document = *administrator.GetDocument(); IsInModel(document))
        std::erase_if(patients, [&](const JAxPatient& each) { return !IsVisible(each, document); });
    return patients;
}

bool QVxHasVisiblePatient(ZOxHospitalAdministrator& administrator)
{
    std::vector<ZOxHospitalAdministrator*> asked;
    return HasVisiblePatient(administrator, asked);
}
