// The change requests for welds and their symbols.
#pragma once

#include "Fusari/WeldFeature.h"
#include "KU/Selection.h"
#include "ZOSrv/ChangeRequest.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "Ze/Weld/WeldSymbolData.h"

#include <optional>

// Geometry of a component, or a work feature of the assembly.
struct QVxWeldPick
{
    std::vector<TQuRef<KYxComponentInstance>> path{}; // to the component; empty for what belongs to the assembly
    KYxWorkReference reference{};

    static QVxWeldPick Of(const SmartPtr<ZOxSelection>& selection); // without a node when it can't be welded
    // Of a weld that is edited: as it was picked.
    static std::vector<QVxWeldPick> Of(const std::vector<KYxWorkReference>& references);

    bool operator==(const QVxWeldPick&) const = default;
};

struct QVxWeldPicks
{
    std::vector<QVxWeldPick> first{}, second{}; // see KYxWeldDefinition
    QVxWeldPick from{}, to{}, fillDirection{};

    static QVxWeldPicks Of(const KYxWeldDefinition& definition);

    bool operator==(const QVxWeldPicks&) const = default;
};

// Makes a weld, with its symbol if wanted, or changes one. The definition gets its geometry from the picks.
class QVxWeldFeatureReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxWeldFeatureReq)

public:
    QVxWeldFeatureReq();
    // The symbol points at the middle of the seam.
    QVxWeldFeatureReq(const KYxWeldDefinition& definition, const QVxWeldPicks& picks,
                      const std::optional<ZExWeldSymbolData>& symbol = std::nullopt);
    QVxWeldFeatureReq(const TQuRef<KYxWeldFeature>& weld, const KYxWeldDefinition& definition,
                      const QVxWeldPicks& picks); // changes that one

    const TQuRef<KYxWeldFeature>& GetWeld() const { return m_weld; } // once it was executed, also as a preview

    JAxStringResource GetRequestIdentity() const override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KYxWeldDefinition m_definition;
    QVxWeldPicks m_picks;
    std::optional<ZExWeldSymbolData> m_symbol;
    TQuRef<KYxWeldFeature> m_edited, m_weld;
};

// Makes a symbol for welds that are there, or changes what one says.
class QVxWeldingSymbolReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxWeldingSymbolReq)

public:
    QVxWeldingSymbolReq();
    explicit QVxWeldingSymbolReq(const ZExWeldSymbolData& data); // points at the first of its welds
    QVxWeldingSymbolReq(const TQuRef<ZEx3DAnnotation>& symbol, const ZExWeldSymbolData& data);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZEx3DAnnotation> m_symbol;
    ZExWeldSymbolData m_data;
};
