// What other modules tell this library of sketches that are entered and of the state of the view.
#include "Command/Select/SelectCmd.h"
#include "Interfaces/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/Document/EnvironmentInterfaces.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

namespace {
class QVxQOxEnvironmentUtil : public QOxEnvironmentUtil, public TQuStaticInterface
{
public:
    QVxQOxEnvironmentUtil() : TQuStaticInterface(JAxGuidForQOxEnvironmentUtil) {}

    void OnSketchActivate(ZOxSceneDoc* document, bool isEntering) override
    {
        const ZOxSceneDocUI* ui = document ? document->UI() : nullptr;
        if (auto* command = dynamic_cast<QVxSelectCmd*>(ui ? ui->GetStaticCommand() : nullptr))
            command->OnSketchActivate(isEntering);
    }

    void DrawViewStateText(int32_t state) override
    {
        VOxSceneView* view = VOxSceneUtil::GetActiveView();
        if (!view || (state != ViewIsIncomplete && state != ViewIsComplete))
            return;
        view->DrawText(
            JAxUtil::LoadJAxMessage(state == ViewIsComplete ? MSG_VIEW_IS_COMPLETE : MSG_VIEW_IS_INCOMPLETE));
        view->UpdateWindow();
    }
};

const QVxQOxEnvironmentUtil theUtil;
} // namespace
