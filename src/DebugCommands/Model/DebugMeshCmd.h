// Lets developers try out how meshes are picked: which of their elements, by brush, and with what tolerance. A drag
// with the mouse picks all that it passes over.
#pragma once

#include "Control/Common/DialogState.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "MFC/ComboBox.h"
#include "MFC/SliderCtrl.h"
#include "Scene/Mesh/MeshSelInferEngine.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxDebugMeshState;

class QVxDebugMeshDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDebugMeshDlg(QVxDebugMeshState& state, const TQuRef<KYxUnitManager>& unitManager);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnSelChangeKind();
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    void OnBrush();
    void ApplyFitTolerance();

    QVxDebugMeshState& m_state;
    CComboBox m_kinds;
    CSliderCtrl m_slider;
    QVxRealEditCtrl m_tolerance; // shows it; only the slider sets it
};

class QVxDebugMeshTarget : public ZOxDocEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugMeshTarget(QVxDebugMeshState& state) : m_state(state) {}

    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnMouseMove(YUxEvent* event);
    YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    YUxTargetStatus OnKeyDown(YUxEvent* event);

private:
    SmartPtr<ZOxSelectionSet> PickAt(YUxEvent* event); // the first that lies there, if anything does

    QVxDebugMeshState& m_state;
    SmartPtr<ZOxSelectionSet> m_hovered; // what is shown; null before the first move
};

class QVxDebugMeshState : public QVxDialogState
{
public:
    const SmartPtr<ZOxSelectionSet>& GetPicks() const { return m_picks; }
    ZOxSelectionFilter& GetFilter() { return m_filter; }
    ZOxSelectAdjustor* GetAdjustor(); // what picks go through on their way to the wanted kind; null for facets

    void SetPickedKind(const std::wstring& name); // one that isn't known leaves nothing to pick
    using QVxDialogState::OnKeyInView;

protected:
    bool OnOpen() override;
    ZOxState* GetStepInView(ZOxState*) override { return &m_picking; }

private:
    class PickingState : public ZOxTargetState
    {
    public:
        explicit PickingState(QVxDebugMeshState& state) : m_target(state) {}
        YUxEventTarget* OnActivate() override { return &m_target; }

    private:
        QVxDebugMeshTarget m_target;
    };

    SmartPtr<ZOxSelectionSet> m_picks = MakeCounted<ZOxSelectionSet>();
    ZOxSelectionFilter m_filter;
    QVxSelectAdjustor m_adjustor;
    bool m_isAdjustorReady = false;
    PickingState m_picking{*this};
};

class QVxDebugMeshCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugMeshCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetPicks(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return &m_state.GetFilter(); }

private:
    QVxDebugMeshState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
