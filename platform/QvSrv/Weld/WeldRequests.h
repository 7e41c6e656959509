// Makes a weld in an assembly, with its symbol if wanted, or changes one.
#pragma once

#include "Fusari/WeldFeature.h"
#include "ZOSrv/ChangeRequest.h"
#include "Ze/Weld/WeldSymbolData.h"

#include <optional>

class QVxWeldFeatureReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxWeldFeatureReq)

public:
    QVxWeldFeatureReq();
    // A new weld. Its symbol points at the middle of the seam.
    explicit QVxWeldFeatureReq(const KYxWeldDefinition& definition,
                               const std::optional<ZExWeldSymbolData>& symbol = std::nullopt);
    QVxWeldFeatureReq(const TQuRef<KYxWeldFeature>& weld, const KYxWeldDefinition& definition); // changes one

    // After it was executed, also as a preview.
    const TQuRef<KYxWeldFeature>& GetWeld() const { return m_weld; }

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxWeldFeature> m_edited, m_weld;
    KYxWeldDefinition m_definition;
    std::optional<ZExWeldSymbolData> m_symbol;
};
