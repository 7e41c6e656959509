// While the styles editor is open, the keys that move a view still do: the view hears them as if it had the focus.
#include "Control/Styles/StylesEditorDialog.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

namespace {

int s_heldKey = 0;

void Send(UINT message, int key)
{
    if (const VOxSceneView* view = VOxSceneUtil::GetActiveView())
        view->SendMessage(message, key);
}

template <int Key> void Hold()
{
    s_heldKey = Key;
    Send(WM_KEYDOWN, Key);
}

struct Keys
{
    Keys()
    {
        QVxStylesEditorDialog::m_pStartPan = Hold<VK_F2>;
        QVxStylesEditorDialog::m_pStartZoom = Hold<VK_F3>;
        QVxStylesEditorDialog::m_pStartRotate = Hold<VK_F4>;
        QVxStylesEditorDialog::m_pStopZoomPanRotate = [] { Send(WM_KEYUP, s_heldKey); };
        QVxStylesEditorDialog::m_pActiveSceneViewThunk = []() -> ZOxView* { return VOxSceneUtil::GetActiveView(); };
    }
    Keys(const Keys&) = delete;
    ~Keys() // the module goes
    {
        QVxStylesEditorDialog::m_pStartPan = QVxStylesEditorDialog::m_pStartZoom =
            QVxStylesEditorDialog::m_pStartRotate = QVxStylesEditorDialog::m_pStopZoomPanRotate = nullptr;
        QVxStylesEditorDialog::m_pActiveSceneViewThunk = nullptr;
    }
} const s_keys;

} // namespace
