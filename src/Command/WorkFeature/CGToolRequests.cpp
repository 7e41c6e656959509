// How the tool comes to its request: which builder takes the picks, and what a typed or dragged value makes of them.
#include "Command/WorkFeature/CGTool.h"

#include "Command/WorkFeature/CGToolSelector.h"
#include "Command/WorkFeature/CGTriadFrame.h"
#include "QvSrv/Dimension/DimFormatOverrideReq.h"
#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/WorkFeature/CGRequestBuilders.h"
#include "QvSrv/WorkFeature/CGSelectUtil.h"
#include "QvSrv/WorkFeature/CGUtil.h"
#include "Scene/Part/EditTargetFilter.h"

// --- Builders --------------------------------------------------------------------------------------------------------

QVxCGRequestBuilder::SelectionUsability
QVxCGTool::FindInterestedCGReqBuilder(const SmartPtr<VOxSelection>& selection, const SmartPtr<ZOxSelectionSet>& picks,
                                      std::unique_ptr<QVxCGRequestBuilder>& interested)
{
    // Emptied first, so that the caller is left with no builder from an earlier call when the
    // answer is NotUsable.
    interested.reset();
    const auto object = DynamicCast<QVxObjectSelection>(selection);
    if (m_workFeatureToEdit && object && object->GetSelectionObject() == m_workFeatureToEdit)
        return QVxCGRequestBuilder::NotUsable; // nothing can be made from itself
    // Only a redefinition is held to this filter; a new feature has no place in the model yet
    // against which other geometry could be later.
    if (IsRedefiningTool() &&
        !QVxDisallowLaterGeometryFilter(TQuRefCast<KYxFeature>(m_workFeatureToEdit)).Qualify(selection))
        return QVxCGRequestBuilder::NotUsable;

    // A copy, so that the registered classes can be filled in without changing the options.
    // GetRuntimeClass gives the actual kind of tool, which decides the classes that are found.
    std::vector<const CRuntimeClass*> classes = m_options.overrideRequestBuilders;
    if (classes.empty())
        QVxCGUtil::Get().GetCGRequestBuilderClasses(GetRuntimeClass(), classes);
    // Worked out once for all builders, with one entry for each pick in the same order, so that an
    // index means the same in both.
    QVxCGRequestBuilder::Geometry geometry;
    for (const SmartPtr<ZOxSelection>& pick : picks->GetSelections())
        geometry.push_back(QVxCGSelectUtil::GetPkGeRep(pick));

    // The last one that is interested wins, unless an earlier one has all that it needs.
    auto best = QVxCGRequestBuilder::NotUsable;
    const bool wantsLoop = m_loopSelectMode || m_chainSelectMode;
    // If the builders answer usable, NotUsable, Complete, the third is taken and later ones aren't
    // asked. If they answer usable, usable, NotUsable, the second is taken.
    for (const CRuntimeClass* each : classes) {
        std::unique_ptr<CObject> object(each->CreateObject());
        auto* builder = dynamic_cast<QVxCGRequestBuilder*>(object.get());
        // While loops or chains are picked, only loop center builders are asked; otherwise all but
        // these. A class that yields no builder is skipped, and its object is deleted with the
        // smart pointer.
        if (!builder || builder->IsKindOf(RUNTIME_CLASS(LoopCenterPointReqBuilder)) != wantsLoop)
            continue;
        const auto usability = builder->CanUseSelection(selection, picks, geometry);
        if (usability == QVxCGRequestBuilder::NotUsable ||
            (m_loopSelectMode && usability != QVxCGRequestBuilder::Complete)) // a loop is picked as a whole
            continue;
        // Ownership passes to the caller's pointer, which deletes the less suitable builder it
        // held. Without the release the object would be deleted twice.
        object.release();
        interested.reset(builder);
        best = usability;
        if (best == QVxCGRequestBuilder::Complete)
            break;
    }
    return best;
}

std::unique_ptr<QVxCGRequestPackage> QVxCGTool::BuildPackage(const QVxCGRequestBuilder& builder,
                                                             const SmartPtr<ZOxSelectionSet>& picks) const
{
    return IsRedefiningTool() ? builder.BuildEditRequest(m_workFeatureToEdit, m_featureRolledTo, picks)
                              : builder.BuildRequest(picks);
}

void QVxCGTool::SetReqPackage(std::unique_ptr<QVxCGRequestPackage> package)
{
    // Takes ownership and drops the previous package. After a null one, GetRequest answers null.
    m_requestPackage = std::move(package);
}

SmartPtr<QVxCGRequest> QVxCGTool::GetRequest() const
{
    return m_requestPackage ? m_requestPackage->GetRequest() : nullptr;
}

// --- Requests with a value -------------------------------------------------------------------------------------------

bool QVxCGTool::BuildRequestOnDialogOk()
{
    const std::wstring text = m_valueEntry->GetValueText();
    if (text.empty())
        return false;
    // Tested before the kind of value, since an edit in place makes no package: the text is handed
    // to the value entry instead.
    if (IsDMUIEditingTool()) {
        m_valueEntry->SetCommitValue(text); // for the parameter of the plane
        return true;
    }
    if (m_valueEntry->IsOffset()) {
        SetReqPackage(BuildOffsetPackage(text));
        return true;
    }
    // What is neither an edit in place nor an offset is an angle, and that needs the selector's
    // current builder to be of this class. If it isn't, or no picks were previewed, the tool goes
    // on.
    auto* builder = m_selector->GetCurrentBuilder<LinePlanePlaneReqBuilder>();
    const SmartPtr<ZOxSelectionSet> picks = m_valueEntry->GetPreviewedSelections();
    if (!builder || !picks)
        return false;
    // Must come before BuildPackage, which gets only the builder and the picks and so has no other
    // source for the angle.
    builder->SetAngleStr(text);
    SetReqPackage(BuildPackage(*builder, picks));
    return true;
}

std::unique_ptr<QVxCGRequestPackage> QVxCGTool::BuildOffsetPackage(const std::wstring& distance)
{
    const SmartPtr<VOxSelection> selection = m_valueEntry->GetFinalSelection();
    SmartPtr<PlanarFacePlaneReqBase> request;
    // Each kind of planar input has its own request. A work feature that isn't a plane matches
    // none of them and leaves the request null. The distance is passed on as the text that was
    // entered, not as a number.
    if (const auto face = DynamicCast<QIxFaceSelectionBase>(selection))
        request = MakeCounted<PlanarFacePlaneReq>(m_component, face->GetBodyNode()->GetBody(), face->Face(), distance,
                                                  face->ClosestPoint());
    else if (const auto ofMesh = DynamicCast<QVxMeshFaceSelection>(selection))
        request = MakeCounted<PlanarMeshFacePlaneReq>(m_component, ofMesh->GetBodyNode()->GetFeature(), ofMesh->Face(),
                                                      distance);
    else if (const auto object = DynamicCast<QVxObjectSelection>(selection))
        if (const TQuRef<KYxPlane> plane = TQuRefCast<KYxPlane>(object->GetSelectionObject()))
            request = MakeCounted<PlaneOffsetPlaneReq>(m_component, plane, distance);
    // Beyond this point the selection can't be null, because a request is only made after one of
    // the casts has succeeded.
    if (!request)
        return nullptr;
    // Index 0 throughout, as an offset plane has a single input. Only selections that know their
    // component can give its place.
    if (const auto ofComponent = DynamicCast<QIxPartSelectionBase>(selection))
        request->SetInputPlace(0, QVxCGRequestBuilder::GetInputPlace(selection, ofComponent->GetComponent()));
    request->SetScenePath(0, selection->GetPath());
    if (const auto format = m_valueEntry->GetDimFormatOverrideReq(false); format && format->HasDimFormatOverride())
        request->SetDimFormatOverride(format->GetDimFormatOverride());
    if (IsRedefiningTool())
        request->SetEditFeature(m_workFeatureToEdit, m_featureRolledTo);

    // The plane itself, for whom it is an input.
    PkGePoint3d origin;
    PkGeVector3d x, y, z;
    GetOffsetTriadFrame(selection)->getCoordSystem(origin, x, y, z);
    // Stays 0 if no number is written to it, and the plane then coincides with the picked one.
    double offset = 0;
    m_valueEntry->GetValue(offset);
    // Moved along the normal, with the axes kept: origin (0, 0, 5), z (0, 0, 1) and offset -2 give
    // a plane through (0, 0, 3).
    return std::make_unique<QVxCGRequestPackage>(request, std::make_unique<PkGePlane>(origin + z * offset, x, y));
}
