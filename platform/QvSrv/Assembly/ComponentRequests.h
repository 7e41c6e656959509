// The change requests for the components of assemblies.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Assembly/Assembly.h"

// Shows a part or another assembly in an assembly.
class QVxPlaceComponentReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxPlaceComponentReq)

public:
    struct Definition
    {
        std::wstring file{};
        std::wstring modelState{}; // empty: the active one
        std::wstring name{};       // empty: one is made from that of the file
        PkGeMatrix3d position{};
    };
    QVxPlaceComponentReq() : QVxPlaceComponentReq(Definition()) {}
    explicit QVxPlaceComponentReq(Definition definition);

    JAxResult ValidateInputs(ZOxSceneDoc* document) override; // opens the file, which no transaction could take back
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    Definition m_definition;
    TQuRef<KYxComponentInstance> m_instance;
};

class QVxDeleteComponentReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteComponentReq)

public:
    explicit QVxDeleteComponentReq(const TQuRef<KYxComponentInstance>& instance = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxComponentInstance> m_instance;
};

class QVxSuppressComponentReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxSuppressComponentReq)

public:
    explicit QVxSuppressComponentReq(const TQuRef<KYxComponentInstance>& instance = {}, bool isSuppressed = true);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxComponentInstance> m_instance;
    bool m_isSuppressed;
};

// Holds a plane or flat face of a component where it is, seen from one of another component or of the assembly.
class QVxConstrainComponentsReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxConstrainComponentsReq)

public:
    struct Plane
    {
        std::vector<TQuRef<KYxComponentInstance>> path{}; // to the component; empty for one of the assembly
        TQuRef<KYxNode> node{};                           // the work plane or the body
        _GeomId entity{};                                 // the body's face
    };

    QVxConstrainComponentsReq() : QVxConstrainComponentsReq(KYxAssyConstraint::Mate, Plane(), Plane(), {}) {}
    // The second component moves. Without a value everything stays where it is.
    QVxConstrainComponentsReq(KYxAssyConstraint::EType type, Plane first, Plane second, std::wstring value);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KYxAssyConstraint::EType m_type;
    Plane m_first, m_second;
    std::wstring m_value;
};
