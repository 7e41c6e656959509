/*
 * Ties a rolled-back view of a part to the lifetime of an object: the constructor shows it and
 * makes the feature's node visible, the destructor undoes both, and each ends by updating the
 * views.
 */
#include "Util/PartBefore.h"

#include "QvSrv/Document/RollbackReq.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "ZOSrv/App.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/DocUtil.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Frame/View.h"

// The lambdas hold the command by reference, so it must outlive this object.
QVxPartBefore::QVxPartBefore(const ZOxDocCmd& command, const TQuRef<KYxFeature>& feature, const VOxSelection& selection)
    : m_command(command), m_shown(selection.GetPath().Top()),
      m_preview(
          [&command, feature]() -> ZOxRequestPreview::Content {
              // While another document is active no request is supplied, so nothing is rolled back
              // for it.
              if (KAxDocUtil::GetActiveDocument() != command.GetActiveDocument())
                  return {};
              return {command.GetDocument(), MakeCounted<RollbackReq>(feature)};
          },
          [&command] { command.UpdateViews(ZOX_UPDATE_SCENE); }),
      m_frontObserver([this](TQuEvent&) {
          m_preview.ShowAfterwards();
          return false;
      })
{
    m_preview.Show();
    // Notified after the change, so that the content lambda already finds the new document active.
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), m_frontObserver,
                                 TQuEventMask(ZOxAppEvent::DocumentActivated) & kAfterChange);
    if (m_shown)
        QVxSceneNodeUtil::MakeNodeOccurenceVisible(*m_shown, selection.GetPath());
    command.UpdateViews(ZOX_UPDATE_SCENE);
}

QVxPartBefore::~QVxPartBefore()
{
    m_preview.Hide();
    if (m_shown) // the feature may have been deleted since
        QVxSceneNodeUtil::RemoveOccurenceVisibilityAttribute(*m_shown);
    m_command.UpdateViews(ZOX_UPDATE_SCENE);
}
