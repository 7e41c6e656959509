// What other modules tell this library of sketches that are entered and of the state of the view, and where they put
// its lists of line properties.
#include "Command/Select/SelectCmd.h"
#include "Command/Sketch/LineProperties/LinePropertiesContainerWnd.h"
#include "Interfaces/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/Document/EnvironmentInterfaces.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
class QVxQOxEnvironmentUtil : public QOxEnvironmentUtil, public TQuStaticInterface
{
public:
    QVxQOxEnvironmentUtil() : TQuStaticInterface(JAxGuidForQOxEnvironmentUtil) {}

    // The window gets an object of this library for as long as it lives.
    LRESULT LinePropertiesHostWndProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) override
    {
        std::unique_ptr<CWnd> container;
        if (message == WM_DESTROY)
            container = TakeObject(window);
        if (const LRESULT result = DefWindowProc(window, message, wParam, lParam))
            return result;
        if (message != WM_CREATE)
            return 0;
        auto* created = new QVxLinePropertiesContainerWnd; // until the window is destroyed
        created->SubclassWindow(window);
        const int result = created->OnCreate(reinterpret_cast<CREATESTRUCT*>(lParam));
        if (result == -1)
            TakeObject(window);
        return result;
    }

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

private:
    static std::unique_ptr<CWnd> TakeObject(HWND window)
    {
        CWnd* object = CWnd::FromHandlePermanent(window);
        if (object)
            object->UnsubclassWindow();
        return std::unique_ptr<CWnd>(object);
    }
};

const QVxQOxEnvironmentUtil s_util;
} // namespace
