/*
 * Finds out whether an object has a diagnosis, and turns such an object into a selection in the
 * document in front. GetComponentPath supplies the start of the path; MakeSelection extends it to
 * the object, and an empty path at any stage leads to null or to a simpler way of selecting.
 */
#include "QvSrv/Selection/PatientUtil.h"

#include "QvQeObjects/BrowserHelper.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/PathUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/Hospital.h"

bool QVxPatientUtil::IsHealthy(const TQuRef<TQuIDed>& object)
{
    const ZOxSceneDoc* document = object ? KAxDocUtil::DocumentOf(object) : nullptr;
    // A null object, or one without a document, counts as healthy, as there is no hospital to ask.
    return !document || !document->GetHospital(object)->GetDiagnosis(object);
}

VOxScenePath QVxPatientUtil::GetComponentPath(const TQuRef<TQuIDed>& object)
{
    const auto node = TQuRefCast<KYxNode>(object);
    const ZOxSceneDoc* document = node ? KAxDocUtil::DocumentOf(node) : nullptr;
    if (!document)
        return {};
    const ZOxSceneDoc* front = KAxDocUtil::GetActiveDocument();
    // The object's document is the one being edited, but another is in front. The path must then
    // start in the front document, so its edit context supplies it.
    if (front && front != document && KAxDocUtil::GetActiveServerDocument() == document)
        return front->GetEditContext()->GetScenePath();
    VOxScenePath path(document->GetSceneRoot());
    path.Push(QVxComponentNode::GetNodeOf(KYxComponent::Of(*node)));
    return path;
}

SmartPtr<ZOxSelection> QVxPatientUtil::MakeSelection(const TQuRef<TQuIDed>& object)
{
    VOxScenePath component = GetComponentPath(object);
    if (component.IsEmpty())
        return nullptr;
    if (const auto interface = TQuRefCast<KYxCompInterfaceConstraint>(object)) {
        // On success this lengthens the path in place, so the selection below gets one that ends
        // with the interface's node.
        if (!QVxPathUtil::PushNodeOf<QVxCompInterfaceNode>(interface, component))
            return nullptr;
        return MakeCounted<QVxCompInterfaceSelection>(component, interface->GetPoint());
    }
    // Without a browser path the node is selected directly under the component.
    const QExAbsPath entry = QVxPathUtil::FindBrowserPath(component, object);
    return entry.IsEmpty() ? QVxBrowserHelper::SelectNode(TQuRefCast<KYxNode>(object), component)
                           : QVxBrowserHelper::MakeSelection(entry);
}
