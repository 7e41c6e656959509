// The change requests for what comes of interfaces by which components are put together.
#pragma once

#include "QvSrv/Assembly/InterfaceMatch.h"
#include "ZOSrv/ChangeRequest.h"

// Holds the second component by the best match of its interfaces with those of the first one that can be kept, see
// QVxInterfaceMatch.
class QVxMatchInterfacesReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxMatchInterfacesReq)

public:
    explicit QVxMatchInterfacesReq(const QVxInterfaceMatch::Pick& first = {},
                                   const QVxInterfaceMatch::Pick& second = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    QVxInterfaceMatch::Pick m_first, m_second;
};

class QVxInterfaceResultRequest : public ZOxChangeRequest
{
public:
    JAxResult _Execute(ZOxSceneDoc* document) final;

protected:
    QVxInterfaceResultRequest(JAxStringResource identity, const TQuRef<KYxAssyConstraint>& constraint)
        : ZOxChangeRequest(identity, TQU_CHANGES_MODEL), m_constraint(constraint)
    {
    }

    virtual JAxResult Change(KYxAssembly& assembly, const TQuRef<KYxAssyConstraint>& constraint) = 0;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxAssyConstraint> m_constraint;
};

class QVxRenameResultRequest : public QVxInterfaceResultRequest
{
    DECLARE_DYNCREATE(QVxRenameResultRequest)

public:
    // An empty name leaves the old one.
    explicit QVxRenameResultRequest(const TQuRef<KYxAssyConstraint>& constraint = {}, const std::wstring& name = {});

protected:
    JAxResult Change(KYxAssembly& assembly, const TQuRef<KYxAssyConstraint>& constraint) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
};

// While it is suppressed the component may be anywhere.
class QVxSuppressResultRequest : public QVxInterfaceResultRequest
{
    DECLARE_DYNCREATE(QVxSuppressResultRequest)

public:
    explicit QVxSuppressResultRequest(const TQuRef<KYxAssyConstraint>& constraint = {}, bool isSuppressed = true);

protected:
    JAxResult Change(KYxAssembly& assembly, const TQuRef<KYxAssyConstraint>& constraint) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    bool m_isSuppressed;
};

class QVxDeleteResultRequest : public QVxInterfaceResultRequest
{
    DECLARE_DYNCREATE(QVxDeleteResultRequest)

public:
    explicit QVxDeleteResultRequest(const TQuRef<KYxAssyConstraint>& constraint = {});

protected:
    JAxResult Change(KYxAssembly& assembly, const TQuRef<KYxAssyConstraint>& constraint) override;
};
