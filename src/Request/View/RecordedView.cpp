/*
 * Looks up the document's view and, in a replay only, brings a document that has none to the user
 * and looks again; null remains possible.
 */
#include "Request/View/RecordedView.h"

#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

VOxSceneView* GetRecordedView(ZOxSceneDoc* document)
{
    VOxSceneView* const view = VOxSceneUtil::GetViewOf(document);
    if (view || !document || document->GetFirstViewPosition() || !KAxUtil::GetTranscriptMgr()->IsReplaying())
        return view;
    ZOxApp::Get()->BringToUser(document);
    return VOxSceneUtil::GetViewOf(document);
}
