// The page of a document's settings for bills of materials. That of a virtual component also has its name.
#pragma once

#include "MFC/Edit.h"
#include "MFC/ToolTipCtrl.h"
#include "Pravik/Button.h"
#include "Pravik/ComboBoxEx.h"
#include "QvSrv/Document/BOMPageReq.h"
#include "ZOUI/Dialogs/ExtendPropSheet.h"

class QVxBOMPage : public ZOxExtendPropPage
{
    DECLARE_MESSAGE_MAP()

public:
    QVxBOMPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet, const TQuRef<KYxVirtualComponent>& component = {});

    BOOL OnInitDialog() override;
    BOOL OnSetActive() override;
    BOOL OnApply() override;
    BOOL PreTranslateMessage(MSG* message) override;

    void Validate(); // the Parameters dialog, for which the page has waited, is closed

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    TQuRef<WoRxVirtualComponent> GetCounted() const;
    void ArrangeName();
    void EnableControls(BOOL enable);
    void ShowQuantity();
    void SetBaseQuantityDiscrete();
    void SetBaseQuantityContinuous(const TQuRef<KYxReal>& parameter);

    void OnDestroy();
    void OnDrawItem(int id, DRAWITEMSTRUCT* item);
    void OnChangeDefaultBOMStructure();
    void OnBaseQuantityParameterClick();
    void OnBaseQuantityEditClick();
    void OnBaseUnitEditClick();
    void OnNameChange();

    ZOxSceneDoc* m_document;
    ZOxExtendPropSheet* m_sheet;
    const TQuRef<KYxVirtualComponent> m_component;
    QVxBOMPageData m_data;
    QojComboBoxEx m_structure;
    CEdit m_name;
    QojButton m_parameters;
    CToolTipCtrl m_toolTip;
};
