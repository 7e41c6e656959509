#include "Scene/Edit/PreviewManipulator.h"

#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/ColorScheme.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/Util.h"
#include "tqu/Owned.h"

// Seen in the active view for as long as it exists.
class QVxPreviewManipulator::Preview : public VOxDLViewObserver
{
public:
    explicit Preview(const PkGeMatrix3d& toScene) : m_list(new VOxDisplayList)
    {
        constexpr float kTransparency = 0.5f;
        constexpr int kPriority = 3; // over the colours of the items
        JOxMaterial material(
            KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetWorkFeatureColor());
        material.SetTransparency(kTransparency);
        m_list->SetTransform(toScene);
        m_list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(material, kPriority));
        SetDisplayList(m_list);
    }

    ~Preview() override
    {
        if (VOxSceneView* view = GetView()) {
            view->RemoveTransientObserver(this);
            view->InvalidateView(ZOX_UPDATE_SCENE, false);
        }
    }

    void Show()
    {
        if (VOxSceneView* view = VOxSceneUtil::GetActiveView()) {
            view->AddTransientObserver(this);
            m_view = view->GetSafeHwnd();
        }
    }

    void Redraw() const
    {
        if (VOxSceneView* view = GetView())
            view->InvalidateView(ZOX_UPDATE_TRANSIENTS, false);
    }

private:
    VOxSceneView* GetView() const { return dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(m_view)); }

    TQuOwned<VOxDisplayList> m_list;
    HWND m_view = nullptr; // a handle, since the view may be closed meanwhile
};

QVxPreviewManipulator::QVxPreviewManipulator(VOxSelection* selection) : VOxManipulator(VOxSelection::Point, selection)
{
}

QVxPreviewManipulator::~QVxPreviewManipulator() = default;

bool QVxPreviewManipulator::StartDrag(VOxGraphicsContext* context, const PkGeLine3d&)
{
    const PkGeMatrix3d toScene = GetSelection()->NetXform();
    m_toNode = toScene.inverse();
    m_hasEnded = false;
    auto preview = std::make_unique<Preview>(toScene);
    if (!MakePreview(*preview->GetDisplayList(), context))
        return false;
    m_preview = std::move(preview);
    m_preview->Show();
    return true;
}

bool QVxPreviewManipulator::Drag(VOxGraphicsContext*, const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_preview)
        return false;
    PkGeLine3d before = from, now = to;
    before.transformBy(m_toNode);
    now.transformBy(m_toNode);
    MovePreview(*m_preview->GetDisplayList(), before, now);
    m_preview->Redraw();
    return true;
}

bool QVxPreviewManipulator::EndDrag(VOxGraphicsContext*)
{
    m_hasEnded = std::exchange(m_preview, nullptr) != nullptr;
    return m_hasEnded;
}

bool QVxPreviewManipulator::CancelDrag(VOxGraphicsContext*)
{
    m_preview.reset();
    return true;
}

SmartPtr<ZOxChangeRequest> QVxPreviewManipulator::GetRequest()
{
    return std::exchange(m_hasEnded, false) ? MakeRequest() : nullptr;
}
