// The page of a document's standard tolerances: one for each precision of lengths and of angles.
#pragma once

#include "Control/DocumentSettings/StandardToleranceListCtrl.h"
#include "ZOUI/Dialogs/ExtendPropSheet.h"

class QVxStandardTolerancePage : public ZOxExtendPropPage
{
    DECLARE_MESSAGE_MAP()

public:
    QVxStandardTolerancePage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet);
    // On another page's template, which has the controls of this one.
    QVxStandardTolerancePage(UINT templateId, ZOxSceneDoc* document);

    static std::wstring GetPrecisionSample(int decimals)
    {
        return QVxStandardToleranceListCtrl::GetPrecisionSample(decimals);
    }
    static constexpr int kMaxPrecision = QVxTolerancePageData::kMaxPrecision;

    QVxTolerancePageData* GetTolerancePageData() { return &m_data; }
    ZOxSceneDoc* GetDocument() const { return m_document; }

    BOOL OnInitDialog() override;
    BOOL OnSetActive() override;
    BOOL OnKillActive() override;
    BOOL OnApply() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnUseStandardTolerances();
    void OnExportStandardTolerances();
    void OnSwitched();
    void EnableControls();

    ZOxSceneDoc* m_document;
    ZOxExtendPropSheet* m_sheet = nullptr; // a derived page has its own way to apply the data
    QVxTolerancePageData m_data;
    bool m_areTablesActive;
    QVxStandardToleranceListCtrl m_linear, m_angular;
};
