// The list of parameters that drops from a value edit when the user wants to name one.
#pragma once

#include "Control/ValueEntry/ParamAutoCompleteDropDown.h"
#include "WJ/Dialog.h"
#include "WyKernel/Fragment.h"

class QVxSelectParamDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxSelectParamDlg(const TQuRef<KYxFragment>& fragment, CWnd* parent = nullptr);

    void SetPosRect(const CRect& rect) { m_anchor = rect; } // on the screen: what the list drops from
    void SetLookupFnCtx(const KYxExternalVariableLookupFunctionCtx* lookup) { m_lookup = lookup; } // filters the names
    void SetEditedParameter(const TQuRef<KYxReal>& edited) { m_edited = edited; } // can't be named by itself
    // False: there is nothing to choose, so the dialog isn't to be shown. Unless it stays open while the user goes
    // through the names, the first step chooses.
    bool InitializeParameterList(bool onlyNamed, bool staysOpen);

    const TQuRef<KYxReal>& GetParam() const { return m_chosen; }
    std::wstring GetParamName() const { return m_chosen ? m_chosen->GetName() : std::wstring(); }

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesNothing; }

private:
    CSize MeasureContent();
    void OnSelChange();
    void OnSize(UINT type, int width, int height);
    void OnGetMinMaxInfo(MINMAXINFO* info);

    TQuRef<KYxFragment> m_fragment;
    const KYxExternalVariableLookupFunctionCtx* m_lookup = nullptr;
    TQuRef<KYxReal> m_edited;
    CRect m_anchor;
    QVxParamAutoCompleteListBox m_list;
    std::vector<TQuRef<KYxReal>> m_parameters;
    TQuRef<KYxReal> m_chosen;
    bool m_closesOnSelection = false;
    CSize m_smallest;
};
