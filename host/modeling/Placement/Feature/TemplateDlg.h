// The dialog beside the view in which a feature template gets what it needs: a row for each of its arguments, and a
// field for the value of a number.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"
#include "MFC/ComboBox.h"
#include "MFC/ListCtrl.h"
#include "Placement/Feature/Resources.h"
#include "QvSrv/Placement/PlacementInterfaceCtx.h"
#include "WJ/Dialog.h"

// What the user does in the dialog.
class TemplateDlgOwner
{
public:
    virtual void Ask(QVxPlacementInterfaceElementCtx& element) = 0; // for it, in the view
    virtual void EnterValue(QVxPlacementInterfaceElementCtx& element, QVxRealEditCtrl& edit) = 0;
    virtual void OnValueChanged() = 0;
    virtual void ChooseSize(QVxPlacementInterfaceElementCtx& element, int row) = 0; // of the template's table
    virtual void Reverse(QVxPlacementInterfaceElementCtx& element) = 0;
    virtual void Align(QVxPlacementInterfaceElementCtx& element) = 0;

protected:
    ~TemplateDlgOwner() = default;
};

class TemplateDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // Values may name parameters of the part.
    TemplateDlg(QVxPlacementInterfaceCtx& placement, const TQuRef<KYxComponent>& part, TemplateDlgOwner& owner,
                CCmdTarget* target);

    void Select(const QVxPlacementInterfaceElementCtx& element); // the user is asked for it
    void Refresh();                                              // something was given, or is lost

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;

private:
    QVxPlacementInterfaceElementCtx* GetSelected() const; // null without one
    void ShowSelected();
    void OnArgumentChanged(NMHDR* header, LRESULT* result);
    void OnArgumentClicked(NMHDR* header, LRESULT* result);
    void OnValueChanged();
    void OnValueEntered();
    void OnSizeChosen();
    void OnReverse();
    void OnAlign();

    QVxPlacementInterfaceCtx& m_placement;
    TemplateDlgOwner& m_owner;
    CListCtrl m_list;
    QVxRealEditCtrl m_value;
    CComboBox m_size;
    std::vector<std::wstring> m_sizes;                  // the rows of the template's table
    QVxPlacementInterfaceElementCtx* m_shown = nullptr; // whose value the field has
    bool m_isUpdating = false;
};
