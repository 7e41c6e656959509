// The page of a document's standard tolerances: one for each precision of lengths and of angles.
#pragma once

#include "QvSrv/Dimension/TolerancePageReq.h"
#include "ZOUI/ExtendPropSheet.h"
#include "ZOUI/ListCtrl.h"

class QVxStandardToleranceListCtrl : public ZOxListCtrl
{
public:
    void Show(const QVxTolerancePageData::Tolerances& tolerances);

protected:
    void Initialize() override;
};

class QVxStandardTolerancePage : public ZOxExtendPropPage
{
    DECLARE_MESSAGE_MAP()

public:
    // On another page's template, which has the controls of this one.
    QVxStandardTolerancePage(UINT templateId, ZOxSceneDoc* document);

    static std::wstring GetPrecisionSample(int decimals); // "0.", "0.1", "0.12", …
    static constexpr int kMaxPrecision = 8;

    QVxTolerancePageData* GetTolerancePageData() { return &m_data; }
    ZOxSceneDoc* GetDocument() const { return m_document; }

    BOOL OnInitDialog() override;
    BOOL OnSetActive() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnUseStandardTolerances();
    void OnExportStandardTolerances();
    void OnSwitched();
    void EnableControls();

    ZOxSceneDoc* m_document;
    QVxTolerancePageData m_data;
    bool m_areTablesActive;
    QVxStandardToleranceListCtrl m_linear, m_angular;
};
