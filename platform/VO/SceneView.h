// A view that shows the scene of a document, with what is selected, and finds what lies under the cursor.
#pragma once

#include "VO/Backdrop.h"
#include "VO/CameraHistory.h"
#include "VO/SceneViewObserver.h"
#include "VO/SelectionOptions.h"
#include "VO/ToleranceFigurer.h"
#include "VO/VisualStyle.h"
#include "VOData/GraphicsContext.h"
#include "Windows/Drawing/Image.h"
#include "Windows/Guid.h"
#include "ZOUI/Frame/View.h"

class JOxImageDrawTarget;
struct JOxLighting;
class VOxGroundPlane;
class VOxScenePath;
class VOxZorloNavTool;
class YUxEventTarget;
class ZOxSelectAdjustor;
class ZOxSelectionFilter;
class ZOxSelectSorter;

class VOxSceneView : public ZOxView
{
    DECLARE_DYNAMIC(VOxSceneView)
    DECLARE_MESSAGE_MAP()

public:
    // Can be combined.
    enum EShadowType : int
    {
        NoShadows = 0,
        GroundShadow = 1,
        XRayGroundShadow = 2, // the model lets its shadow on the ground shine through
        ObjectShadows = 4,
        AmbientShadows = 8,
        AllShadows = -1
    };

    explicit VOxSceneView(ZOxSceneDoc* document);
    ~VOxSceneView() override;

    VOxGraphicsContext* GetGraphicsContext() { return &m_context; }
    JOxWorldCamera* GetCamera() override { return m_context.GetCamera(); }
    virtual TQuRef<VOxSceneNode> GetSceneRoot() const; // the document's
    virtual JAxGUID SpecialDisplayFilter() const { return {}; }
    virtual bool Is3dView(const YUxEventTarget* target = nullptr) const; // drawings are flat

    // --- How the model is shown
    virtual VOxVisualStyle* GetVisualStyle() { return &m_visualStyle; } // null: the view has no effects
    int GetViewType() const { return m_visualStyle.GetRenderingMode(); }
    void SetViewType(int type); // a rendering mode of the visual style
    int GetShadowType() const { return m_shadowType; }
    void SetShadowType(int type) { m_shadowType = type; }
    void TextureOnOff(bool on);
    void ToggleVelorin();
    void RefineAppearance(); // draws everything anew

    // Hidden at first.
    VOxGroundPlane* GetGroundPlane(); // null for a view that shows no space
    bool IsGroundPlaneEnabled() const { return m_isGroundPlaneEnabled; }
    void SetGroundPlaneEnabled(bool enable);

    // --- Observers. They belong to who made them.
    // Drawn anew with every picture. Only this kind is cheap to change.
    void AddTransientObserver(VOxSceneViewObserver* observer) { Add(m_transientObservers, observer); }
    void RemoveTransientObserver(VOxSceneViewObserver* observer) { Remove(m_transientObservers, observer); }
    // Drawn with the scene.
    void AddSceneObserver(VOxSceneViewObserver* observer) { Add(m_sceneObservers, observer); }
    void RemoveSceneObserver(VOxSceneViewObserver* observer) { Remove(m_sceneObservers, observer); }
    // Picked like the scene.
    void AddSelectObserver(VOxSceneSelectObserver* observer) { Add(m_selectObservers, observer); }
    void RemoveSelectObserver(VOxSceneSelectObserver* observer) { Remove(m_selectObservers, observer); }

    // --- The camera. Whoever changes it remembers it first, so that the user can go back.
    void RememberCurrentCamera() { m_cameraHistory.Remember(*m_context.GetCamera()); }
    // One entry for all that happens between the two; none when the camera is in the end where it was.
    void RememberCameraChangeBegin() { m_cameraHistory.BeginChange(*m_context.GetCamera()); }
    void RememberCameraChangeEnd();
    bool IsPreviousView() const { return m_cameraHistory.HasPrevious(m_context.GetCamera()); }
    bool IsNextView() const { return m_cameraHistory.HasNext(m_context.GetCamera()); }
    void ReturnToLastCamera(bool previous); // false: the next one, from which the user had gone back

    // The camera is at its end at once; only the picture travels, until the user does something.
    void AnimateCameraTransition(const JOxWorldCamera& before, const JOxWorldCamera& after);

    JOxCamera::EProjection GetCameraType() const { return m_context.GetCamera().GetProjectionType(); }
    void SetCameraType(int projection); // a perspective looks from the same angle as the last one
    // A perspective that is parallel while the view looks straight at a side.
    bool IsPerspectiveWithOrthoFace() const;
    void IsPerspectiveWithOrthoFace(bool on);
    void UpdateLastPerspCamFocalLen(); // the angle of the present perspective is the user's choice

    // The user moves the camera: a picture must come soon rather than be complete.
    void BeginInteractive();
    void EndInteractive();
    void BeginTimedInteractive(UINT milliseconds); // ends by itself; observers aren't told

    VOxZorloNavTool* GetZorloNavTool() const { return m_navTool.get(); }

    // --- Picking
    // Adds everything that the view shows at the point and the filter accepts, as the sorter orders it.
    void Select(const PkGePoint3d& point, const SmartPtr<ZOxSelectionSet>& candidates, ZOxSelectionFilter* filter,
                ZOxSelectSorter* sorter = nullptr, ZOxSelectAdjustor* adjustor = nullptr,
                const VOxSelectionOptions& options = {});
    // The same for everything of which a part lies in the rectangle.
    void Select(const CRect& rectangle, const SmartPtr<ZOxSelectionSet>& candidates, ZOxSelectionFilter* filter);
    void SelectAndIgnoreInteraction(bool /*ignore*/) {} // picks are the same while the camera moves

    PkGePoint3d GetPointBefore(CPoint pixel); // before everything that the view shows there
    VOxToleranceFigurer GetToleranceFigurer() const;
    VOxScenePath GetOpaquePath() const; // what lies beside it is drawn translucent; empty: nothing is
    bool GetEnablePrehighlight() const;
    BBox GetSelectionBBox(const SmartPtr<ZOxSelectionSet>& selections) const;

    const Image& GetPicture();    // what the window shows, or is about to: until it is drawn again
    Image GetPicture(CSize size); // the same as a view of that size would show it
    // A picture of its own: the scene below the node in the styles of the view, without what is selected.
    Image SrvrItemDraw(CSize size, const JOxWorldCamera& camera, VOxSceneNode& root) const;

    void DrawText(std::wstring_view text); // over the picture, until the scene is drawn anew

    void OnUpdate(int updateState, LPARAM hint, CObject* hintObject) override;
    void OnDraw(CDC* dc) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void OnSize(UINT type, int width, int height);
    void OnDestroy();
    void OnTimer(uintptr_t id);

private:
    friend class VOxSceneViewObserver;

    template <class Observer> void Add(std::vector<Observer*>& observers, Observer* observer)
    {
        Remove(observers, observer);
        observers.push_back(observer);
        observer->m_views.push_back(this);
    }
    template <class Observer> void Remove(std::vector<Observer*>& observers, Observer* observer)
    {
        if (std::erase(observers, observer))
            observer->m_views.erase(std::find(observer->m_views.begin(), observer->m_views.end(), this));
    }
    void Forget(const VOxSceneViewObserver* observer); // it is being destroyed
    std::vector<VOxSceneViewObserver*> GetAllObservers() const;

    BBox GetSceneBox();
    void Select(VOxScenePick& pick, const SmartPtr<ZOxSelectionSet>& candidates);
    void DrawSelections(ZOxSceneDoc& document);
    struct AppearanceOfDocument // at first that of the application
    {
        int viewType = VOxVisualStyle().GetRenderingMode();
        int shadowType = NoShadows;

        bool operator==(const AppearanceOfDocument&) const = default;
    };
    void FollowDocument();

    void DrawScene();
    void DrawTransients();           // over the scene
    JOxLighting GetLighting() const; // the document's active lighting style

    // The picture on its way to the camera.
    struct Transition
    {
        JOxWorldCamera start;
        int64_t startTime, duration; // milliseconds
    };
    JOxWorldCamera GetShownCamera() const;
    void EndTransition();
    void UpdateInteractive();

    VOxGraphicsContext m_context;
    VOxCameraHistory m_cameraHistory;
    std::optional<Transition> m_transition;
    double m_perspectiveRatio = 0.25; // see JOxWorldCamera::GetPerspectiveRatio
    bool m_isInteractive = false, m_isTimedInteractive = false;
    std::unique_ptr<VOxZorloNavTool> m_navTool;
    VOxVisualStyle m_visualStyle;
    int m_shadowType = NoShadows;
    AppearanceOfDocument m_ofDocument; // as the view has taken it over
    std::unique_ptr<VOxGroundPlane> m_groundPlane;
    bool m_isGroundPlaneEnabled = false;
    std::vector<VOxSceneViewObserver*> m_transientObservers, m_sceneObservers;
    std::vector<VOxSceneSelectObserver*> m_selectObservers;
    std::unique_ptr<JOxImageDrawTarget> m_picture; // keeps the scene
    JOxWorldCamera m_drawnCamera;                  // as the picture shows it
    VOxBackdrop m_drawnBackdrop;
    std::wstring m_text; // over it
};
