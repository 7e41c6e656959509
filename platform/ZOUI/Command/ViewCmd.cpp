/*
 * Reaches the user interface through the view's document; a view without a document gives null.
 */
#include "ZOUI/Command/ViewCmd.h"

#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"

IMPLEMENT_DYNAMIC(ZOxViewCmd, ZOxCommand)
BEGIN_MESSAGE_MAP(ZOxViewCmd, ZOxCommand)
END_MESSAGE_MAP()

ZOxSceneDocUI* ZOxViewCmd::GetDocUI() const
{
    const ZOxSceneDoc* document = m_view->GetDocument();
    return document ? document->UI() : nullptr;
}
