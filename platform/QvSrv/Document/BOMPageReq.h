// What the page of bills of materials changes, until it is applied.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Assembly/BOMSettings.h"

class QVxBOMPageData
{
public:
    QVxBOMPageData() = default;
    // As the virtual component has it now; without one, the document.
    QVxBOMPageData(const ZOxSceneDoc* document, const TQuRef<WoRxVirtualComponent>& component);

    std::wstring GetFormattedUnitQuantity() const; // how much one piece is: "0.05 m", or "1"
    std::wstring GetDisplayBaseQuantity() const;   // what it is measured by: "d0 (50 mm)", or "Each"

    void SetIsDiscrete(bool isDiscrete);                    // pieces are counted
    void SetBaseQuantity(const TQuRef<KYxReal>& parameter); // in that one's unit
    bool SetBaseUnit(const std::wstring& unit);             // false: it doesn't measure what the parameter does
    // The parameter may have another value or unit now. It follows a new unit unless the user has chosen one himself.
    void Refresh();

    int32_t structure = 0;
    std::wstring baseUnit{};
    TQuRef<KYxReal> baseQuantity{};
    bool isDiscrete = true;
    bool isBaseQuantityLocked = false;

private:
    std::wstring m_parameterUnit; // as it was last seen
};

// Writes it where it comes from.
class QVxBOMPageReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxBOMPageReq)

public:
    QVxBOMPageReq();
    explicit QVxBOMPageReq(const QVxBOMPageData& data, const TQuRef<WoRxVirtualComponent>& component = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<WoRxVirtualComponent> m_component;
    int32_t m_structure = 0;
    TQuRef<KYxReal> m_baseQuantity;
    std::wstring m_baseUnit;
};

class QVxRenameTemplateReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxRenameTemplateReq)

public:
    QVxRenameTemplateReq();
    QVxRenameTemplateReq(const TQuRef<KYxVirtualComponent>& component, const std::wstring& name);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxVirtualComponent> m_component;
    std::wstring m_name;
};
