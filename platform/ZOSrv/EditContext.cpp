#include "ZOSrv/EditContext.h"

#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"

VOxScenePath ZOxEditContext::GetScenePath() const
{
    return m_document->GetInPlaceEditor()->GetScenePath();
}
