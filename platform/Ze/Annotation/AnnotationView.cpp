/*
 * Finds the active design view of a database's document; without a document the view is empty.
 */
#include "Ze/Annotation/AnnotationView.h"

#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

ZEx3daView ZEx3daView::OfActiveView(const TQuDatabase& database)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(&database);
    return ZEx3daView(document ? ZOxDesignView::GetActiveDesignView(*document) : nullptr);
}
