// The dialog for an interface of a component: one geometry, and whether the interface is suppressed.
#pragma once

#include "Command/CompInterface/GeomSelectionDlg.h"

class QVxCompInterfaceDlgState;

class QVxCompInterfaceDlg : public QVxGeomSelectionDlg
{
    DECLARE_MESSAGE_MAP()

public:
    QVxCompInterfaceDlg(QVxCompInterfaceDlgState* state, const TQuRef<KYxFragment>& fragment);

    bool CreateDialogWindow() override { return CreateModeless() != FALSE; }
    void InitControls() override;
    void OnSelectionsChanged(bool reset) override;
    void OnGeomSelectionFinished();

    UINT GetHelpID() const override;
    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;
    void OnSuppressed();

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void OnActiveControlChange(UINT oldId, UINT newId) override;
    void UpdateOKApply() override;
    void UpdateModifierControl() override;
    void FocusSelectionButton() override { m_geometryButton.SetFocus(); }

private:
    bool HasTangentValue() const; // some faces have no distance at which they could be tangent

    QVxCompInterfaceDlgState& m_interfaceState;
    QVxGeomSelectionButton m_geometryButton;
};
