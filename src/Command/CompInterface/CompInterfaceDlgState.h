// Defines an interface of the edited component: a new one, or one that exists.
#pragma once

#include "Command/CompInterface/GeomSelectionDlgState.h"
#include "Control/Common/SelectButtonSyncronizer.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"

class QVxCompInterfaceDlg;
class QVxDialogFocusChangeData;

class QVxCompInterfaceDlgState : public QVxGeomSelectionDlgState
{
    DECLARE_MESSAGE_MAP()

public:
    // Null: a new one.
    QVxCompInterfaceDlgState(QVxGeomSelectionCmd* command, const SmartPtr<QVxCompInterfaceSelection>& edited);
    ~QVxCompInterfaceDlgState() override;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState*) override { return ActivatePending(); }
    ZOxState* OnPreviousState(ZOxState* finished) override;
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    SmartPtr<ZOxSelectionSet> GetGeomSelectionSet() const override;
    ZOxSelectionFilter* GetGeomSelectionFilter() const override;
    QVxGeomSelectionState* GetGeomSelectionState() const override;
    void SetConstraintType(EType type) override;
    void EnablePickComponentFirst(bool enable) override;
    void ApplyInterface(JAxResult& result) override;
    void CancelInterface() override {}
    bool ExtendSceneContextMenu(ZOxMenuContext* menu) override;

    // --- For the dialog
    bool HasGeometry() const { return m_picks && !m_picks->IsEmpty(); }
    SmartPtr<ZOxSelection> GetPick() const { return m_picks ? m_picks->GetFirst() : nullptr; }
    bool IsSuppressed() const { return m_isSuppressed; }
    void SetSuppressed(bool isSuppressed) { m_isSuppressed = isSuppressed; }
    bool IsInEditMode() const { return !m_edited.IsEmpty(); }

private:
    // The model may lose what was picked: then the user picks anew.
    class LossObserver : public ZOxSelectionSetObserver
    {
    public:
        explicit LossObserver(QVxCompInterfaceDlgState& owner) : m_owner(owner) {}
        void OnLost(SmartPtr<ZOxSelectionSet>) override { m_owner.PickAnew(); }

    private:
        QVxCompInterfaceDlgState& m_owner;
    };

    QVxCompInterfaceDlg* GetInterfaceDialog() const;
    void LoadInterface();
    SmartPtr<VOxSelection> MakePick() const; // of the edited interface; null when its geometry is lost
    void PickAnew();
    int OnFocusChanged(const QVxDialogFocusChangeData* change);

    std::unique_ptr<QVxGeomSelectionState> m_picking;
    SmartPtr<ZOxSelectionSet> m_picks;
    LossObserver m_lossObserver{*this};
    std::unique_ptr<QVxSelectButtonSyncronizer> m_synchronizer;
    KYxInterfaceId m_edited; // empty for a new one
    QOxQueryCompInterface* m_query = nullptr;
    VOxScenePath m_component; // of the edited interface
    bool m_isSuppressed = false;
};
