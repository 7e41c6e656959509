// The browser of model states follows the documents that the user opens and saves. What was closed leaves it by itself.
#include "Areas.h"
#include "DebugCommands/States/StateBrowserDlg.h"
#include "ZOSrv/AppEvent.h"

namespace {
class SaveObserver : public TQuObjectObserver
{
public:
    SaveObserver()
    {
        TQuNotifier::NotifyOnEventTo(KAxApp::Get(), *this, TQuEventMask(ZOxAppEvent::DocumentSaved) & kAfterChange);
    }

private:
    bool OnEvent(TQuEvent& event) override
    {
        if (event.GetCode() == ZOxAppEvent::DocumentSaved && !event.IsPre())
            DebugYAZxBrowserDlg::RefreshOpen();
        return false;
    }
};

const ViewArea s_stateBrowser([](VOxSceneView*) {
    static const SaveObserver observer;
    DebugYAZxBrowserDlg::RefreshOpen();
});
} // namespace
