// Lists the design views of the active document in a pane of the main window, and turns what the user does there into
// changes. The list follows the design views, whoever changes them.
#pragma once

#include "Command/Document/DesignView/ViewScales.h"
#include "MFC/ImageList.h"
#include "ZOSrv/Representation.h"

#include <memory>
#include <optional>

class QVxDesignViewListCtrl;

class QVxDesignViewWindowMgr
{
public:
    static const std::wstring c_sDesignViewsWndName;

    QVxDesignViewWindowMgr();
    QVxDesignViewWindowMgr(const QVxDesignViewWindowMgr&) = delete;
    QVxDesignViewWindowMgr& operator=(const QVxDesignViewWindowMgr&) = delete;
    ~QVxDesignViewWindowMgr();

    // --- The pane
    void ShowDesignViewWindow(bool toggle); // otherwise hides it; makes it in any case
    void DestroyDesignViewWindow();
    void SetMinWindowSize(bool isVertical);

    // --- The list
    void InitializeList();
    void Invalidate(); // empties it
    void PopulateList();
    void Update();                                                       // fills it when something has changed
    void OnListPainted();                                                // it may have been out of sight for a while
    bool InsertDesignView(const TQuRef<ZOxDesignView>& view, int index); // −1: before the row for a new one
    void SetThumbnail(const TQuRef<ZOxDesignView>& view, int row);
    TQuRef<ZOxDesignView> GetDesignView(int row) const; // empty when it is gone

    // --- What the user does. False: nothing has changed.
    bool OnActivateAnnoView(int row);
    bool OnCopyAnnoView(int row);
    bool OnDeleteAnnoView(int row);
    bool OnNameChange(int row, const std::wstring& name);
    bool OnNewAnnoView();
    bool OnScaleChange(std::wstring& text); // of the active one; becomes what is shown of it
    bool OnCameraChange(const std::wstring& orientation);

    // --- What design views say
    static double GetDesignViewAnnoScale(const TQuRef<ZOxDesignView>& view, bool& isDefault);
    static std::optional<JOxWorldCamera> GetCamera(const TQuRef<ZOxDesignView>& view); // none: it leaves it alone
    static ViewOrientation GetDesignViewOrientationType(const TQuRef<ZOxDesignView>& view);
    // Of a camera with that direction and up vector.
    static bool GetDocFixedViewOrientationType(const PkGeVector3d& direction, const PkGeVector3d& up,
                                               ViewOrientation& type);
    // Turns it about what it looks at.
    static bool SetDesignViewOrientationType(ZOxSceneDoc* document, const TQuRef<ZOxDesignView>& view,
                                             ViewOrientation type);

    // --- For other modules
    // The same by the sides of the active document; false when it has none.
    static bool GetDocViewOrientationType(const PkGeVector3d& direction, const PkGeVector3d& up, ViewOrientation& type);

private:
    class Follower;

    bool HasList() const;
    TQuRef<ZOxDesignView> GetActive() const; // as the list shows it

    std::unique_ptr<QVxDesignViewListCtrl> m_list; // its window goes with the pane
    CImageList m_thumbnails;
    std::vector<TQuRef<ZOxDesignView>> m_rows;
    std::unique_ptr<Follower> m_follower;
};
