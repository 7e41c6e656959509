// Add annotations to a part, change what they say, and delete them.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "ky/Assembly/ComponentInstance.h"

class QVxAddAnnotationReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxAddAnnotationReq)

public:
    QVxAddAnnotationReq();
    // For each reference, where its component stands in the assembly that gets the annotation. Empty: it belongs to the
    // document itself.
    using Places = std::vector<std::vector<TQuRef<KYxComponentInstance>>>;

    QVxAddAnnotationReq(const std::wstring& name, ZEx3DAnnotation::Definition definition, Places places = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
    ZEx3DAnnotation::Definition m_definition;
    Places m_places;
};

// Gives the annotation what was changed in a copy of its state, and leaves the rest as it is. The line of the
// transcript has the fonts that the texts name.
class QVxChangeAnnotationReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxChangeAnnotationReq)

public:
    QVxChangeAnnotationReq();
    QVxChangeAnnotationReq(const TQuRef<ZEx3DAnnotation>& annotation, const ZExDraftingState& copy);

    bool ChangesNothing() const { return m_isEmpty; }
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZEx3DAnnotation> m_annotation;
    std::wstring m_changes; // members, and fonts by their numbers
    bool m_isEmpty = true;
};

// A composite that is left with one member goes too.
class QVx3daDeleteRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVx3daDeleteRequest)

public:
    explicit QVx3daDeleteRequest(const TQuRef<ZEx3DAnnotation>& annotation = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZEx3DAnnotation> m_annotation;
};
