// Requests for mass properties, and for what the user says about them: his own masses and volumes, and materials.
#pragma once

#include "QvSrv/Style/StyleRequests.h"
#include "ky/Component/MassProperties.h"
#include "tqu/PassiveOccPath.h"

class ZOxMaterialStyle;

// Computes. It changes nothing, and isn't recorded.
class QVxMassPropsRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNAMIC(QVxMassPropsRequest)

public:
    // Of a solid of the document, where 0 means all that it models; or of the component to which the path leads.
    QVxMassPropsRequest(ZOxSceneDoc* document, const YAZxPassiveOccPath& path, const VYxMassPropRequestor* requestor,
                        uint32_t solid = 0);
    QVxMassPropsRequest(const TQuRef<KYxComponentInstance>& component, const VYxMassPropRequestor* requestor);

    const VYxMassPropState& GetMassPropState() const { return m_state; }

    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    ZOxSceneDoc* m_document = nullptr;
    YAZxPassiveOccPath m_path;
    TQuRef<KYxComponentInstance> m_component;
    VYxMassPropRequestor m_requestor;
    uint32_t m_solid = 0;
    VYxMassPropState m_state;
};

// Gives a solid, or all that a document models, a mass and a volume of the user's own: grams and cubic centimetres.
class QVxOverrideMassVolumeReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxOverrideMassVolumeReq)

public:
    // Anything else is the new value. Transcripts hold the numbers.
    static constexpr double kUnchanged = -9999999.0;
    static constexpr double kRemoved = -7777777.0;

    QVxOverrideMassVolumeReq() : QVxOverrideMassVolumeReq(nullptr, {}, kUnchanged, kUnchanged, 0) {}
    // The path leads to a component that has no document of its own, and is empty otherwise.
    QVxOverrideMassVolumeReq(ZOxSceneDoc* document, const YAZxPassiveOccPath& path, double mass, double volume,
                             uint32_t solid);

    JAxResult Script(ZOxSceneDoc* document) override;
    JAxResult ValidateInputs(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::optional<uint32_t> FindTarget(const ZOxSceneDoc& document) const;

    ZOxSceneDoc* m_document; // null: the one that executes the request
    YAZxPassiveOccPath m_path;
    double m_mass, m_volume;
    uint32_t m_solid;
};

// Gives the part a material.
class QIxUpdateActiveMatStyleReq : public QVxActivateStyleRequest
{
    DECLARE_DYNCREATE(QIxUpdateActiveMatStyleReq)

public:
    // The user may have agreed to weld one that wasn't meant for it.
    explicit QIxUpdateActiveMatStyleReq(const TQuRef<ZOxMaterialStyle>& material = {}, bool isForWelding = false);

    JAxStringResource GetRequestIdentity() const override;
};

// The same for a component that has no document of its own.
class QVxVirtualCompMatStyleRequest : public QVxStylesRequest
{
    DECLARE_DYNCREATE(QVxVirtualCompMatStyleRequest)

public:
    explicit QVxVirtualCompMatStyleRequest(const TQuRef<KYxComponentInstance>& component = {},
                                           const TQuRef<ZOxMaterialStyle>& material = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxComponentInstance> m_component;
};

// And for the welds of an assembly.
class QVxWeldMaterialStyleRequest : public QVxStylesRequest
{
    DECLARE_DYNCREATE(QVxWeldMaterialStyleRequest)

public:
    explicit QVxWeldMaterialStyleRequest(const TQuRef<ZOxMaterialStyle>& material = {}, bool isForWelding = false);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    bool m_isForWelding;
};
