// The sheet in which the user edits one dimension, and what all dimensions of the document show.
#pragma once

#include "Control/Dimension/UIToleranceSupport.h"
#include "Control/DocumentSettings/StandardTolerancePage.h"
#include "MFC/Edit.h"
#include "Pravik/Button.h"

struct QVxDimensionSettingsData
{
    TQuRef<KYxReal> parameter;
    bool isReference = false;                                // it only tells what it measures
    SmartPtr<QVxCompositeDimensionDisplayRequest> request{}; // to which the pages add theirs
};

// The parameter's name and tolerance.
class QVxDimensionSettingsPg : public ZOxPropertyPage
{
public:
    explicit QVxDimensionSettingsPg(QVxDimensionSettingsData& data);

    bool CheckTolerance() { return m_tolerance.Check(); }
    void ShowValue(); // with which the model is built now

    BOOL OnInitDialog() override;
    BOOL OnApply() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    QVxDimensionSettingsPg(QVxDimensionSettingsData& data, const TQuRef<KYxUnitManager>& units);

    QVxDimensionSettingsData& m_data;
    SmartPtr<RVECModifyToleranceReq> m_request; // holds what is edited
    QVxUIToleranceSupport m_tolerance;
    CEdit m_name;
};

class QVxDimensionDocumentSettingsPg : public QVxStandardTolerancePage
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDimensionDocumentSettingsPg(ZOxSceneDoc* document, QVxDimensionSettingsData& data);

    BOOL OnInitDialog() override;
    BOOL OnApply() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnChosen();

    QVxDimensionSettingsData& m_data;
    CComboBox m_linearPrecision, m_angularPrecision, m_display;
};

class QVxDimensionSettingsSheet : public ZOxPropertySheet
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDimensionSettingsSheet(ZOxSceneDoc* document, QVxDimensionSettingsData& data, CWnd* parent);

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;

protected:
    bool ApplyPages() override; // in one change of the document

private:
    bool IsEnabled(int button) const { return GetDlgItem(button)->IsWindowEnabled(); }
    void MakeHelpButton();
    void OnCloseButton();
    void OnHelpButton();

    ZOxSceneDoc* m_document;
    QVxDimensionSettingsData& m_data;
    QVxDimensionSettingsPg m_dimension;
    QVxDimensionDocumentSettingsPg m_documentPage;
    QojButton m_help;
};
