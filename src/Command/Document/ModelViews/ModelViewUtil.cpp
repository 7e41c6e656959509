#include "Command/Document/ModelViews/ModelViewUtil.h"

#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "Util/UIUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"

bool QVxModelViewUtil::EnsureFile(ZOxSceneDoc* document)
{
    const TQuDatabase* database = &document->GetTQuDb();
    return !QVxUIUtil::NeedSaveDocForCreatingView(database) ||
           (QVxUIUtil::SaveDocForDrawingView(document) && !QVxUIUtil::NeedSaveDocForCreatingView(database));
}

bool QVxModelViewUtil::IsModel(const SmartPtr<ZOxSelection>& selection)
{
    const auto* util = TQu::StaticInterfaceSet().Find<QOxOccurrenceSelectionUtil>(JAxGuidForQOxOccurrenceSelectionUtil);
    if (!util || !(util->IsRoot(selection) || util->IsOccurrence(selection)))
        return false;
    const auto model = DynamicCast<QVxDocSelection>(selection);
    return model && model->GetComponent();
}

void QVxModelViewUtil::BringViewToTop(const ZOxSceneDoc& document)
{
    POSITION position = document.GetFirstViewPosition();
    const auto* view = position ? dynamic_cast<VOxSceneView*>(document.GetNextView(position)) : nullptr;
    if (CWnd* frame = view ? view->GetTopLevelFrame() : nullptr)
        frame->BringWindowToTop();
}
