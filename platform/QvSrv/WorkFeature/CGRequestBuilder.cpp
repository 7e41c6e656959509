#include "QvSrv/WorkFeature/CGRequestBuilder.h"

#include "QvSrv/Selection/PartSelectionBase.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_DYNAMIC(QVxCGRequestBuilder, CObject)

PkGeMatrix3d QVxCGRequestBuilder::ToEditedPartsSpace()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return document ? document->GetEditContext()->GetScenePath().NetXform().inverse() : PkGeMatrix3d::kIdentity;
}

PkGeMatrix3d QVxCGRequestBuilder::GetOccurrenceTransform(const SmartPtr<ZOxSelection>& selection)
{
    const auto ofPart = DynamicCast<QIxPartSelectionBase>(selection);
    return ofPart ? ofPart->GetOccNetXForm() : PkGeMatrix3d::kIdentity;
}
