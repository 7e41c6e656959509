// What happens while the user edits the plane under the model: the dialog shows its settings, and the view lets its
// boundary and its origin be dragged.
//
// All changes are made to a copy of the settings, which the view shows at once. The document gets them with OK and
// Apply; in the end the view shows again what the document says.
#pragma once

#include "Command/GroundPlane/GroundPlaneEditingNode.h"
#include "Command/GroundPlane/GroundPlaneManipulators.h"
#include "Command/GroundPlane/GroundPlaneSelectorState.h"
#include "Control/Common/DialogState.h"
#include "KU/SceneOptions.h"
#include "KU/SelectionFilter.h"
#include "Scene/Edit/EditListener.h"

class QVxGroundPlaneSettingDlg;

class QVxGroundPlaneDlgState : public QVxDialogState, public QVxGroundPlaneDragTarget
{
    DECLARE_MESSAGE_MAP()

public:
    QVxGroundPlaneDlgState();
    ~QVxGroundPlaneDlgState() override;

    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selections; } // the picked part
    ZOxSelectionFilter* GetSelectionFilter() { return &m_filter; }
    void SetModified(); // the user may want to keep something

    const VOxGroundPlane& GetGroundPlane() const override { return *m_plane; }
    void SetExtents(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight) override;
    PkGePoint3d GetOrigin() const override { return m_settings.originPoint; }
    void SetOrigin(const PkGePoint3d& origin) override;
    void EndOriginDrag() override;

    void OnTerminate(int64_t reason) override;
    void OnChildFinished(ZOxState* child, int64_t reason) override;

protected:
    bool OnOpen() override;
    void OnAnswered(bool isConfirmed) override;
    void OnModelChanged() override;
    ZOxState* GetStepInView(ZOxState* finished) override;

private:
    class Observer : public QVxGroundPlaneTransientObserver
    {
    public:
        explicit Observer(QVxGroundPlaneDlgState& state) : m_state(state) {}
        void OnViewDestroy() override { m_state.OnViewDestroy(); }

    private:
        QVxGroundPlaneDlgState& m_state;
    };

    QVxGroundPlaneSettingDlg& Dialog() const;
    void OnSizeMode();
    void Refresh(); // shows the settings in the view
    void OnViewDestroy();

    bool IsOriginPicked() const;
    void ConfirmDialog();
    void SubmitSettings();
    GroundPlaneSetting ReadSettings() const; // of the document
    void RestoreSettings();                  // to those of the document

    SmartPtr<ZOxSelectionSet> m_selections = MakeCounted<ZOxSelectionSet>();
    SmartPtr<QVxGroundPlaneBoundaryFilter> m_boundaryFilter = MakeCounted<QVxGroundPlaneBoundaryFilter>();
    ZOxSelectionFilter m_filter;
    QVxEditListener m_editListener{m_selections};
    QVxGroundPlaneSelectorState m_selector{*this};
    QVxGroundPlaneTriadMoveState m_triadMove{*this};
    Observer m_observer{*this};

    // Of a run.
    VOxSceneView* m_view = nullptr;
    VOxGroundPlane* m_plane = nullptr;
    GroundPlaneSetting m_settings;
    GroundPlaneSetting m_ofDocument;
    bool m_isDragged = false; // in a way that the document doesn't know yet
    TQuOwned<QVxGroundPlaneEditingNode> m_node;
};
