/*
 * Computes mass properties, replaces masses and volumes with the user's own, and hands out
 * materials. The computing request keeps its result in a state for the caller. The override
 * request checks its target in ValidateInputs and finds it again in _Execute, where it merges the
 * new values with the stored ones. The requests for placeholders and welds look up styles in the
 * document and store their names on placeholder components.
 */
#include "QvSrv/MassProperties/MassPropRequests.h"

#include "KU/MaterialStyle.h"
#include "QvSrv/Constraint/Util.h"
#include "QvSrv/MassProperties/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/PlaceholderComponent.h"
#include "ky/Part/Part.h"

IMPLEMENT_DYNAMIC(QVxMassPropsRequest, ZOxNoTxnRequest)
IMPLEMENT_CHANGE_REQUEST(QVxOverrideMassVolumeReq, ZOxChangeRequest, L"OverrideMassAndVolume")
IMPLEMENT_CHANGE_REQUEST(QIxUpdateActiveMatStyleReq, QVxActivateStyleRequest, L"ChangeMaterial")
IMPLEMENT_CHANGE_REQUEST(QVxVirtualCompMatStyleRequest, QVxStylesRequest, L"ChangeMaterialOfVirtualComponent")
IMPLEMENT_CHANGE_REQUEST(QVxWeldMaterialStyleRequest, QVxStylesRequest, L"ChangeMaterialOfWelds")

// --- Computing -------------------------------------------------------------------------------------------------------

QVxMassPropsRequest::QVxMassPropsRequest(ZOxSceneDoc* document, const YAZxPassiveOccPath& path,
                                         const VYxMassPropRequestor* requestor, uint32_t solid)
    : ZOxNoTxnRequest(MSG_QV_COMPUTE_MASS, TQU_CHANGES_NONE), m_document(document), m_path(path),
      m_requestor(*requestor), m_solid(solid)
{
}

// The requestor is copied, so a local one may be gone when the request runs. The pointer must not
// be null, since it is dereferenced here.
QVxMassPropsRequest::QVxMassPropsRequest(const TQuRef<KYxComponentInstance>& component,
                                         const VYxMassPropRequestor* requestor)
    : ZOxNoTxnRequest(MSG_QV_COMPUTE_MASS, TQU_CHANGES_NONE), m_component(component), m_requestor(*requestor)
{
}

// Three sources are tried in order: the given component, then the path from the root component of
// the document, and last the QOxMassProp interface of the database. Only the last one looks at the
// solid.
JAxResult QVxMassPropsRequest::_Execute(ZOxSceneDoc* document)
{
    if (m_component)
        return KYxOccurrenceMassProps::Compute(KYxOccurrencePath({m_component}), m_requestor, m_state);
    const TQuDatabase& database = (m_document ? m_document : document)->GetTQuDb();
    if (!m_path.IsEmpty())
        return KYxOccurrenceMassProps::Compute(KYxOccurrenceUtil::GetPath(KYxComponent::Of(database), m_path),
                                               m_requestor, m_state);
    auto* const massProp = TQu::InterfaceSet(database).Find<QOxMassProp>(JAxGuidForQOxMassProp);
    // Without the interface the result is a default one and m_state stays as it was constructed,
    // so the state has to tell whether there are values.
    return massProp ? massProp->Compute(m_requestor, m_state, m_solid) : JAxResult();
}

// Null documents and those without the interface are passed over quietly. Views are only redrawn
// when the computation succeeded.
void qvsrv::QVxUtil::UpdateMassProps(ZOxSceneDoc* document, ZOxSceneDoc* activeDocument, bool updatesViews)
{
    auto* const massProp =
        document ? TQu::InterfaceSet(document->GetTQuDb()).Find<QOxMassProp>(JAxGuidForQOxMassProp) : nullptr;
    if (!massProp)
        return;
    VYxMassPropRequestor requestor;
    bool lacksFiles = false;
    massProp->CanMassPropsBeCalculated(lacksFiles); // when it can't, the request says why
    if (lacksFiles)
        requestor.method = VYxMassPropRequestor::WhatIsLoaded;
    // With an empty path, solid 0 and no component, _Execute goes on to the interface and computes
    // all that the document models.
    QVxMassPropsRequest request(document, {}, &requestor);
    if (document->ProcessNoTxnRequest(request).IsOk() && updatesViews && activeDocument)
        activeDocument->UpdateAllViews();
}

// --- The user's own values -------------------------------------------------------------------------------------------

QVxOverrideMassVolumeReq::QVxOverrideMassVolumeReq(ZOxSceneDoc* document, const YAZxPassiveOccPath& path, double mass,
                                                   double volume, uint32_t solid)
    : ZOxChangeRequest(MSG_QV_OVERRIDE_MASS, TQU_CHANGES_MODEL), m_document(document), m_path(path), m_mass(mass),
      m_volume(volume), m_solid(solid)
{
}

JAxResult QVxOverrideMassVolumeReq::ValidateInputs(ZOxSceneDoc* document)
{
    const auto isWrong = [](double value) {
        // The two markers are negative, so they are let through before the range is tested. 0 and
        // 12.5 pass, −1 and infinity don't. NaN fails too, because the comparison with 0 is false
        // and the negation makes it wrong.
        return value != kUnchanged && value != kRemoved && !(value >= 0 && std::isfinite(value));
    };
    if (isWrong(m_mass) || isWrong(m_volume))
        return JAxResult(MSG_QV_WRONG_MASS);
    return FindTarget(*document) ? JAxResult() : JAxResult(MSG_QV_NO_SUCH_SOLID);
}

// All of the document, a solid, or a component that has no document.
std::optional<uint32_t> QVxOverrideMassVolumeReq::FindTarget(const ZOxSceneDoc& document) const
{
    const TQuRef<KYxComponent> component = KYxComponent::Of((m_document ? *m_document : document).GetTQuDb());
    if (!m_path.IsEmpty()) {
        // A path has to lead to exactly one instance, and that has to be a placeholder. The count
        // is tested first, so Last isn't asked of an empty path. The target is then the id of the
        // instance, and m_solid plays no part.
        const KYxOccurrencePath path = KYxOccurrenceUtil::GetPath(component, m_path);
        const bool isFound = path.GetCount() == 1 && KYxPlaceholderComponent::Of(path.Last());
        return isFound ? std::optional(path.Last()->GetId()) : std::nullopt;
    }
    // 0 stands for the whole document and needs no lookup. Any other id has to belong to a body in
    // the fragment of the component.
    const bool isFound = component && (m_solid == 0 || TQuRefCast<KYxBody>(component->GetFragment()->GetNode(m_solid)));
    return isFound ? std::optional(m_solid) : std::nullopt;
}

JAxResult QVxOverrideMassVolumeReq::_Execute(ZOxSceneDoc* document)
{
    // The target is dereferenced below without a test, so ValidateInputs must have passed for the
    // same document and arguments.
    const std::optional<uint32_t> target = FindTarget(*document);
    TQuDatabase& database = (m_document ? m_document : document)->GetTQuDb();
    // The stored values are read first because both are written back together. A mass of 250 with
    // kUnchanged for the volume thus leaves an earlier volume in place.
    KYxMassOverrides::Values values = KYxMassOverrides::Get(database, *target);
    // The markers are whole numbers that a double holds exactly, so plain comparison finds them.
    // Removing empties the optional, which differs from a value of 0.
    const auto change = [](std::optional<double>& value, double wanted) {
        if (wanted == kRemoved)
            value.reset();
        else if (wanted != kUnchanged)
            value = wanted;
    };
    change(values.mass, m_mass);
    change(values.volume, m_volume);
    KYxMassOverrides::Set(database, *target, values);
    return KYxComponent::Of(database)->Update(); // its texts may tell them
}

JAxResult QVxOverrideMassVolumeReq::Script(ZOxSceneDoc* document)
{
    // The script belongs to the document that is changed. That document isn't among the arguments,
    // so a request made anew from them has null there and works on the one that executes it.
    return ZOxChangeRequest::Script(m_document ? m_document : document);
}

void QVxOverrideMassVolumeReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // The ids are handed over by reference, and the path is built again from what the vector holds
    // afterwards. That way ids that were read in reach m_path.
    std::vector<uint32_t> path = m_path.GetInstanceIds();
    arguments.List(L"Instance", path,
                   [&](uint32_t& id, const std::wstring& number) { arguments(L"Instance" + number, id); });
    m_path = YAZxPassiveOccPath(path);
    // kUnchanged is the default here, so an argument that was left out doesn't touch the stored
    // value.
    arguments.Optional(L"Mass", m_mass, kUnchanged);
    arguments.Optional(L"Volume", m_volume, kUnchanged);
    arguments.Optional(L"Solid", m_solid);
}

// --- Materials -------------------------------------------------------------------------------------------------------

QIxUpdateActiveMatStyleReq::QIxUpdateActiveMatStyleReq(const TQuRef<ZOxMaterialStyle>& material, bool isForWelding)
    : QVxActivateStyleRequest(material, isForWelding)
{
}

// The other two material requests pass the same message to their base, so all three go by one
// name.
JAxStringResource QIxUpdateActiveMatStyleReq::GetRequestIdentity() const
{
    return MSG_QV_CHANGE_MATERIAL;
}

QVxVirtualCompMatStyleRequest::QVxVirtualCompMatStyleRequest(const TQuRef<KYxComponentInstance>& component,
                                                             const TQuRef<ZOxMaterialStyle>& material)
    : QVxStylesRequest(MSG_QV_CHANGE_MATERIAL, TQU_CHANGES_MODEL, {material}), m_component(component)
{
}

namespace {
// The placeholder gets the names of collection and style, not the style itself. QVxMassPropUnits
// finds the style again by these names.
void GiveMaterial(const TQuRef<ZOxStyle>& material, const TQuRef<KYxPlaceholderComponent>& placeholder)
{
    if (placeholder)
        placeholder->SetMaterial({material->GetCollectionName(), material->GetStyleName()});
}
} // namespace

JAxResult QVxVirtualCompMatStyleRequest::_Execute(ZOxSceneDoc* document)
{
    // The names are taken from what NeedStyle returns for this document, not from the style that
    // FindStyles found.
    for (const TQuRef<ZOxStyle>& material : FindStyles(*document, StylesOfBoth))
        GiveMaterial(QVxStyleUtil::NeedStyle(material, *document), KYxPlaceholderComponent::Of(m_component));
    return {};
}

void QVxVirtualCompMatStyleRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxStylesRequest::ExchangeArguments(arguments);
    arguments(L"Component", m_component);
}

QVxWeldMaterialStyleRequest::QVxWeldMaterialStyleRequest(const TQuRef<ZOxMaterialStyle>& material, bool isForWelding)
    : QVxStylesRequest(MSG_QV_CHANGE_MATERIAL, TQU_CHANGES_MODEL, {material}), m_isForWelding(isForWelding)
{
}

namespace {
// Makes the placeholder when the assembly has none yet, so that the material can be kept even if
// no instance stands for the welds.
TQuRef<KYxPlaceholderComponent> NeedWelds(KYxAssembly& assembly)
{
    if (const TQuRef<KYxPlaceholderComponent> welds = KYxPlaceholderComponent::OfWelds(assembly))
        return welds;
    const auto welds = TQuNew<KYxPlaceholderComponent>(*assembly.GetSegment(), KYxPlaceholderComponent::Welds);
    TQu::AddAttribute(assembly, *welds);
    return welds;
}
} // namespace

JAxResult QVxWeldMaterialStyleRequest::_Execute(ZOxSceneDoc* document)
{
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb()));
    // A document that models no assembly is left as it is, and the request still succeeds.
    if (!assembly)
        return {};
    for (const TQuRef<ZOxStyle>& style : FindStyles(*document, StylesOfBoth)) {
        // A style that isn't a material becomes null in the cast, and each step below passes it
        // over.
        const auto material = TQuRefCast<ZOxMaterialStyle>(QVxStyleUtil::NeedStyle(style, *document));
        if (material && m_isForWelding)
            material->AllowWelding();
        // Weld instances and the placeholder kept on the assembly both get the material, so that
        // they don't tell different ones.
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            if (material && KYxPlaceholderComponent::IsWelds(instance))
                GiveMaterial(material, KYxPlaceholderComponent::Of(instance));
        if (material)
            GiveMaterial(material, NeedWelds(*assembly));
    }
    return {};
}

void QVxWeldMaterialStyleRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxStylesRequest::ExchangeArguments(arguments);
    // An argument that is left out keeps the default, which is false.
    arguments.Optional(L"ForWelding", m_isForWelding);
}
