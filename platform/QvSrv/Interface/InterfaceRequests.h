// The change requests for the interfaces of the edited component.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Assembly/CompInterfaceQuery.h"
#include "ky/Assembly/ComponentInstance.h"

using QVxJoinpinModifierLimitsData = KYxInterfaceLimits;

// Refuses when one of the interfaces isn't there any more, or they belong to several components.
class QVxInterfaceRequest : public ZOxChangeRequest
{
public:
    JAxResult _Execute(ZOxSceneDoc* document) final;

protected:
    using Ref = KYxCompInterfaceConstraint::Ref;

    QVxInterfaceRequest(JAxStringResource identity, const KYxInterfaceIds& interfaces);

    const std::vector<Ref>& GetInterfaces() const { return m_interfaces; }
    virtual JAxResult Change(KYxComponent& component) = 0;
    virtual bool MayBeGone() const { return false; }
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<Ref> m_interfaces;
};

// Adds an interface, or changes all of one.
class QVxAtomicInterfaceReq : public QVxInterfaceRequest
{
    DECLARE_DYNCREATE(QVxAtomicInterfaceReq)

public:
    // The geometry may belong to a component of the edited assembly: the path leads there.
    using Path = std::vector<TQuRef<KYxComponentInstance>>;

    explicit QVxAtomicInterfaceReq(KYxCompInterfaceConstraint::Definition definition = {}, Path path = {},
                                   const KYxInterfaceId& edited = {});

    JAxStringResource GetRequestIdentity() const override;

protected:
    JAxResult Change(KYxComponent& component) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KYxCompInterfaceConstraint::Definition m_definition;
    Path m_path;
};

// Composites go with their members.
class QVxDeleteInterfacesReq : public QVxInterfaceRequest
{
    DECLARE_DYNCREATE(QVxDeleteInterfacesReq)

public:
    explicit QVxDeleteInterfacesReq(const KYxInterfaceIds& interfaces = {});

protected:
    JAxResult Change(KYxComponent& component) override;
    bool MayBeGone() const override { return true; } // with a composite that was deleted before it
};

// Makes a composite of interfaces, where the first of them stands. Without a name it gets one.
class QVxCompositeInterfaceReq : public QVxInterfaceRequest
{
    DECLARE_DYNCREATE(QVxCompositeInterfaceReq)

public:
    explicit QVxCompositeInterfaceReq(const std::wstring& name = {}, const KYxInterfaceIds& interfaces = {});

protected:
    JAxResult Change(KYxComponent& component) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
};

// Moves an interface beside another one, with an empty target out of its composite.
class QVxReorderInterfaceDefReq : public QVxInterfaceRequest
{
    DECLARE_DYNCREATE(QVxReorderInterfaceDefReq)

public:
    explicit QVxReorderInterfaceDefReq(const KYxInterfaceId& moved = {}, const KYxInterfaceId& target = {},
                                       bool isAbove = false);

protected:
    JAxResult Change(KYxComponent& component) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    bool m_isAbove;
};

class QVxSuppressInterfaceReq : public QVxInterfaceRequest
{
    DECLARE_DYNCREATE(QVxSuppressInterfaceReq)

public:
    explicit QVxSuppressInterfaceReq(const KYxInterfaceIds& interfaces = {}, bool isSuppressed = false);

protected:
    JAxResult Change(KYxComponent& component) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    bool m_isSuppressed;
};

class QVxRenameInterfaceReq : public QVxInterfaceRequest
{
    DECLARE_DYNCREATE(QVxRenameInterfaceReq)

public:
    explicit QVxRenameInterfaceReq(const KYxInterfaceId& interface = {}, const std::wstring& name = {});

protected:
    JAxResult Change(KYxComponent& component) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
};

class QVxEditInterfaceMatchListReq : public QVxInterfaceRequest
{
    DECLARE_DYNCREATE(QVxEditInterfaceMatchListReq)

public:
    explicit QVxEditInterfaceMatchListReq(const KYxInterfaceId& interface = {}, std::vector<std::wstring> names = {});

protected:
    JAxResult Change(KYxComponent& component) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<std::wstring> m_names;
};

// Gives an interface another position among those with which it stands.
class QVxCompositeInterfaceDefPropReq : public QVxInterfaceRequest
{
    DECLARE_DYNCREATE(QVxCompositeInterfaceDefPropReq)

public:
    explicit QVxCompositeInterfaceDefPropReq(const KYxInterfaceId& interface = {}, uint32_t position = 1);

protected:
    JAxResult Change(KYxComponent& component) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    uint32_t m_position;
};

// And another value.
class QVxAtomicInterfaceDefPropReq : public QVxCompositeInterfaceDefPropReq
{
    DECLARE_DYNCREATE(QVxAtomicInterfaceDefPropReq)

public:
    explicit QVxAtomicInterfaceDefPropReq(const KYxInterfaceId& interface = {}, const std::wstring& value = {},
                                          QVxJoinpinModifierLimitsData limits = {}, uint32_t position = 1);

protected:
    JAxResult Change(KYxComponent& component) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_value;
    QVxJoinpinModifierLimitsData m_limits;
};
