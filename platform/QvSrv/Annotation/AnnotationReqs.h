// Add annotations to a part, change what they say, and delete them.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "ky/Assembly/ComponentInstance.h"

// What a dialog has changed in a copy of an annotation's state, with the fonts that the texts name.
class QVxStateChanges
{
public:
    QVxStateChanges() = default;
    QVxStateChanges(const ZExDraftingState& state, const ZExDraftingState& copy);

    bool IsEmpty() const { return m_text.empty(); }
    std::wstring& GetText() { return m_text; } // for the transcript
    JAxResult ApplyTo(ZEx3DAnnotation& annotation, ZOxSceneDoc& document) const;

private:
    std::wstring m_text; // members, and fonts by their numbers
};

class QVxAddAnnotationReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxAddAnnotationReq)

public:
    QVxAddAnnotationReq();
    // For each reference, where its component stands in the assembly that gets the annotation. Empty: it belongs to the
    // document itself.
    using Places = std::vector<std::vector<TQuRef<KYxComponentInstance>>>;

    QVxAddAnnotationReq(const std::wstring& name, ZEx3DAnnotation::Definition definition, Places places = {});

    const TQuRef<ZEx3DAnnotation>& GetAnnotation() const { return m_annotation; } // once it was executed, or previewed
    // After a preview: the annotation will say what a dialog has made of a copy of its state.
    void SetState(const ZExDraftingState& copy);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
    ZEx3DAnnotation::Definition m_definition;
    Places m_places;
    QVxStateChanges m_changes;
    TQuRef<ZEx3DAnnotation> m_annotation;
};

// Gives the annotation what was changed in a copy of its state, and leaves the rest as it is.
class QVxChangeAnnotationReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxChangeAnnotationReq)

public:
    QVxChangeAnnotationReq();
    QVxChangeAnnotationReq(const TQuRef<ZEx3DAnnotation>& annotation, const ZExDraftingState& copy);

    bool ChangesNothing() const { return m_changes.IsEmpty(); }
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZEx3DAnnotation> m_annotation;
    QVxStateChanges m_changes;
};

// A composite that is left with one member goes too.
class QVx3daDeleteRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVx3daDeleteRequest)

public:
    // Of an annotation, a composite with its members, or a datum collector.
    explicit QVx3daDeleteRequest(const TQuRef<KYxFollower>& object = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxFollower> m_object;
};
