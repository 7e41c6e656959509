// The navigation tools of a scene view: view cube, steering wheel and navigation bar, which lie over the picture, and
// the camera operations that mouse drags and these tools carry out.
#pragma once

#include "VO/CameraMotion.h"
#include "VO/ViewCube.h"
#include "VO/ZorloNavToolSelector.h"
#include "VO/ZorloPreferences.h"

#include <memory>
#include <vector>

class BBox;
class JOxWorldCamera;
class VOxNavigationBar;
class VOxSceneView;
class VOxSceneViewObserver;
class VOxSteeringWheel;
class ZOxSceneDoc;
struct KUxViewDirections;

class VOxZorloNavTool
{
public:
    enum EOperation : int
    {
        NoOperation = -1,
        Pan = 0,
        Orbit = 1,
        Zoom = 5,
        Look = 6,
        Roll = 9,
        Center = 20, // these two are done with the click
        Rewind = 21,
    };
    enum EWheelType : int
    {
        NoWheel = 0,
        MiniObjectWheel = 1,
        MiniBuildingWheel = 2,
        MiniFullNavigationWheel = 3,
        FullNavigationWheel = 4,
        BasicObjectWheel = 5,
        BasicBuildingWheel = 6,
    };
    enum EProjectionMode : int
    {
        Orthographic = 0,
        Perspective = 1,
        PerspectiveWithOrthoFaces = 2, // parallel while the view looks straight at a side
    };
    static constexpr int kPivotPointTool = 38;

    explicit VOxZorloNavTool(VOxSceneView& view);
    VOxZorloNavTool(const VOxZorloNavTool&) = delete;
    ~VOxZorloNavTool();

    static std::vector<VOxZorloNavTool*> GetAllNavToolsForDoc(const ZOxSceneDoc* document = nullptr); // null: of all
    static void ApplicationOptionsChanged(); // tells all tools that preferences have changed
    VOxSceneView& GetView() const { return m_view; }

    // --- What is shown
    bool SteeringWheelShown() const { return m_showsSteeringWheel; }
    void SetSteeringWheelShown(bool show);
    static bool SteeringWheelShownAllViews();
    static void SetSteeringWheelShownAllViews(bool show);
    EWheelType GetActiveWheelType() const;
    void OnChooseWheelCmd(EWheelType type);
    bool ViewCubeShown() const { return m_showsViewCube; }
    void SetViewCubeShown(bool show);
    bool NavigationBarShown() const { return m_showsNavigationBar; }
    void SetNavigationBarShown(bool show);
    void Refresh();
    void OnDraw();
    VOxSceneViewObserver* ZorloNavDisplayObserver() const; // the one that makes it draw
    void SetZorloNavDisplayObserver(std::unique_ptr<VOxSceneViewObserver> observer);
    void SetSelector(VOxZorloNavToolSelector* selector)
    {
        m_selector = selector;
    } // finds model points for it; not owned

    // --- Input. The answer is whether the tool took it.
    bool OnMouseMove(UINT flags, CPoint point);
    bool OnMouseLButtonDown(UINT flags, CPoint point);
    bool OnMouseLButtonUp(UINT flags, CPoint point);
    bool OnMouseRButtonDown(UINT flags, CPoint point);
    bool OnMouseRButtonUp(UINT flags, CPoint point);
    bool OnKeyDown(UINT key, UINT repeat, UINT flags);
    bool OnKeyUp(UINT key, UINT repeat, UINT flags);
    bool OnSetCursor();
    void SetEnableSetCursor(bool enable);
    void OnMouseLeave();
    void OnContextMenu(int isShown);
    bool CursorOverViewCube() const;
    bool CursorOverNavigationBar() const;
    bool CursorOverSteeringWheel() const;
    bool CursorOverZorloNavTools() const; // any of them

    // --- Camera operations of a drag
    int GetCurrentOperation() const;
    void DoACBeginOperation(int operation, int x, int y, bool isMiddleButton, bool unused);
    void DoACUpdateOperationParams(int x, int y, int unused);
    void DoACEndOperation(int operation, bool isMiddleButton, bool unused);
    void ClearAllOps(); // ends what the user drags on the tools themselves
    // Goes on turning by the last step, in pixels. The flags say along which direction of the screen only; both: a
    // roll.
    void DoACAutoRotateBegin(int operation);
    void DoACAutoRotateUpdate(double horizontal, double vertical, bool onlyVertical, bool onlyHorizontal);
    void SetOrbitConstrainHV(bool onlyVertical, bool onlyHorizontal);
    void SetUseOptimizedOrbit(bool use);
    void SetPivotPoint(const PkGePoint3d& point); // orbits turn about it
    void SetActiveTool(int tool);                 // kPivotPointTool: the next click sets the pivot point; 0: none

    // --- Views of the document
    static void SetHomeView(ZOxSceneDoc* document, const JOxWorldCamera* camera, bool isFloating, bool unused);
    JOxWorldCamera GetHomeCamera() const;
    void OnHomeCmd();
    void OnTrimetricViewCmd();
    void OnViewFrontCmd(); // the present view becomes the front
    void OnViewTopCmd();
    void OnResetFrontCmd();
    void OnRestoreSceneCenter();
    void OnZoomAll(const BBox& box, const PkGePoint3d& target);

    EProjectionMode GetCameraProjectionMode() const;
    void OnPerspectiveOrthoCmd(bool on); // see PerspectiveWithOrthoFaces
    void UpdateProjection();             // when the camera looks another way
    bool GetLockToCurrentSelection() const;
    void OnLockToCurrentSelectionCmd();
    void OnVCProperties();

private:
    // What is under the cursor of the tools themselves.
    struct Place
    {
        enum EKind
        {
            Nothing,
            Cube,
            Wheel,
            Bar
        };
        EKind kind = Nothing;
        int index = 0; // of the wedge or button
        VOxViewCube::Zone zone;

        bool operator==(const Place&) const = default;
    };

    Place Find(CPoint point) const;
    void Hover(const Place& place);
    void Click(const Place& place, CPoint point);
    std::optional<VOxViewCube> GetViewCube() const; // when it is shown, and there is room for it
    std::optional<VOxNavigationBar> GetNavigationBar() const;

    void BeginOwnDrag(int operation, CPoint point);
    void EndOwnDrag();
    PkGePoint3d GetCenterOf(int operation, CPoint point, bool isMiddleButton) const;
    std::optional<PkGePoint3d> FindModelPoint(CPoint point) const;
    PkGePoint3d GetModelCenter() const;

    KUxViewDirections GetDirections() const; // of the document
    void MoveTo(JOxWorldCamera camera);      // as one step of the history
    void TurnToZone(const VOxViewCube::Zone& zone);
    JOxWorldCamera SeeModelFrom(const PkGeVector3d& direction, const PkGeVector3d& up) const; // all of it
    void InvalidateTools();

    VOxSceneView& m_view;
    std::unique_ptr<VOxSceneViewObserver> m_displayObserver;
    VOxZorloNavToolSelector* m_selector = nullptr;

    bool m_showsViewCube = false, m_showsSteeringWheel = false, m_showsNavigationBar = false;
    std::unique_ptr<VOxSteeringWheel> m_wheel;
    Place m_hovered, m_pressed;
    CPoint m_cursor, m_pressPoint;
    bool m_setsCursor = true;
    bool m_hasMenu = false;
    UINT m_takenKey = 0; // until it is released
    int m_activeTool = 0;

    VOxCameraMotion m_motion;
    int m_operation = NoOperation;
    bool m_isOwnDrag = false; // began on one of the tools
    bool m_usesOptimizedOrbit = false;
    std::optional<PkGePoint3d> m_pivot, m_lockedCenter;
    bool m_hasOrthoFaces = false;
};
