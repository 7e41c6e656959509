/*
 * Holds what the bill of materials page shows and writes it back to a virtual component or,
 * without one, to the document. The page data keeps three things in step: whether pieces are
 * counted, the parameter that measures them and the unit it is shown in. The request copies
 * structure, parameter and unit when it is made, and creates the document's settings only if there
 * is something to store. A second request renames a virtual component.
 */
#include "QvSrv/Document/BOMPageReq.h"

#include "QvSrv/Document/Resources.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/QuantityText.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

IMPLEMENT_CHANGE_REQUEST(QVxBOMPageReq, ZOxChangeRequest, L"BillOfMaterialsSettings")
IMPLEMENT_CHANGE_REQUEST(QVxRenameTemplateReq, ZOxChangeRequest, L"RenameVirtualComponent")

// --- What the page shows ---------------------------------------------------------------------------------------------

QVxBOMPageData::QVxBOMPageData(const ZOxSceneDoc* document, const TQuRef<WoRxVirtualComponent>& component)
{
    const TQuRef<KYxBOMSettings> settings = component ? component : KYxBOMSettings::Of(document->GetTQuDb());
    if (!settings)
        return;
    structure = settings->GetStructure();
    isBaseQuantityLocked = settings->IsBaseQuantityLocked();
    // Without a base quantity the defaults stand: pieces are counted and the unit is empty.
    if (!settings->GetBaseQuantity())
        return;
    // The order matters: SetBaseQuantity resets the unit to the parameter's own, and SetBaseUnit
    // checks the stored unit against the parameter just set. If that is refused, the parameter's
    // unit stays.
    SetBaseQuantity(settings->GetBaseQuantity());
    SetBaseUnit(settings->GetBaseUnit());
}

namespace {
std::wstring WriteQuantity(const KYxReal& parameter, const KYxUnitComplex& unit)
{
    return KYxUnitUtil::DisplayQuantity(KYxUnitContext(parameter.GetFragment()->GetUnitManager()), unit,
                                        parameter.GetValue());
}
} // namespace

std::wstring QVxBOMPageData::GetFormattedUnitQuantity() const
{
    KYxUnitComplex unit;
    // Falls back to "1" also when the unit's text can't be parsed.
    return baseQuantity && KYxUnitUtil::ParseUnit(baseUnit, unit) ? WriteQuantity(*baseQuantity, unit) : L"1";
}

std::wstring QVxBOMPageData::GetDisplayBaseQuantity() const
{
    return baseQuantity ? baseQuantity->GetName() + L" (" + WriteQuantity(*baseQuantity, baseQuantity->GetUnit()) + L")"
                        : std::wstring();
}

void QVxBOMPageData::SetIsDiscrete(bool discrete)
{
    isDiscrete = discrete;
    if (!isDiscrete)
        return;
    // Counted pieces have neither parameter nor unit, so both go together. The way back only
    // clears the flag; a parameter has to be set separately.
    baseQuantity = nullptr;
    baseUnit.clear();
}

void QVxBOMPageData::SetBaseQuantity(const TQuRef<KYxReal>& parameter)
{
    SetIsDiscrete(false);
    baseQuantity = parameter;
    // The parameter must not be null. Its unit is noted twice, so that Refresh can tell later
    // whether baseUnit was chosen by the user.
    baseUnit = m_parameterUnit = parameter->GetUnit().GetText();
}

bool QVxBOMPageData::SetBaseUnit(const std::wstring& text)
{
    KYxUnitComplex unit;
    // A length in mm can be shown in m but not in kg. On refusal the earlier unit is kept.
    if (!baseQuantity || !KYxUnitUtil::ParseUnit(text, unit) || unit.BaseType() != baseQuantity->GetUnit().BaseType())
        return false;
    baseUnit = text;
    return true;
}

void QVxBOMPageData::Refresh()
{
    // Copied first, because SetBaseQuantity overwrites baseUnit. Suppose the parameter was last
    // seen in mm and now is in inches: a baseUnit of mm counts as not chosen and becomes inches,
    // while a chosen m is put back. If the parameter now measures something else, SetBaseUnit
    // refuses the old choice and the new unit stays.
    const std::wstring unit = baseUnit;
    const bool isChosen = unit != m_parameterUnit;
    SetBaseQuantity(TQuRef<KYxReal>(baseQuantity));
    if (isChosen)
        SetBaseUnit(unit);
}

// --- What becomes of it ----------------------------------------------------------------------------------------------

QVxBOMPageReq::QVxBOMPageReq() : ZOxChangeRequest(MSG_QV_BOM_SETTINGS, TQU_CHANGES_MODEL) {}

QVxBOMPageReq::QVxBOMPageReq(const QVxBOMPageData& data, const TQuRef<WoRxVirtualComponent>& component)
    : ZOxChangeRequest(MSG_QV_BOM_SETTINGS, TQU_CHANGES_MODEL), m_component(component), m_structure(data.structure)
{
    // Parameter and unit then both stay empty, so executing the request clears a base quantity
    // stored earlier.
    if (!data.baseQuantity) // or deleted meanwhile
        return;
    m_baseQuantity = data.baseQuantity;
    m_baseUnit = data.baseUnit;
}

JAxResult QVxBOMPageReq::_Execute(ZOxSceneDoc* document)
{
    TQuRef<KYxBOMSettings> settings = m_component ? m_component : KYxBOMSettings::Of(document->GetTQuDb());
    if (!settings) {
        // Structure 0 without a base quantity is what missing settings mean already, so none are
        // created for it.
        if (!m_structure && !m_baseQuantity)
            return {};
        const TQuRef<KYxComponent> model = KYxComponent::Of(document->GetTQuDb());
        if (!model)
            return JAxResult(MSG_QV_NO_MODELING_SETTINGS);
        // New settings go into the fragment of the document's component, which is why a document
        // without one fails here.
        settings = model->GetFragment()->New<KYxBOMSettings>();
    }
    settings->SetStructure(m_structure);
    settings->SetBaseQuantity(m_baseQuantity, m_baseUnit);
    return {};
}

void QVxBOMPageReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.Optional(L"Component", m_component);
    arguments(L"Structure", m_structure);
    arguments.Optional(L"BaseQuantity", m_baseQuantity);
    arguments.Optional(L"BaseUnit", m_baseUnit);
}

QVxRenameTemplateReq::QVxRenameTemplateReq() : ZOxChangeRequest(MSG_QV_RENAME_VIRTUAL_COMPONENT, TQU_CHANGES_MODEL) {}

QVxRenameTemplateReq::QVxRenameTemplateReq(const TQuRef<KYxVirtualComponent>& component, const std::wstring& name)
    : ZOxChangeRequest(MSG_QV_RENAME_VIRTUAL_COMPONENT, TQU_CHANGES_MODEL), m_component(component), m_name(name)
{
}

JAxResult QVxRenameTemplateReq::_Execute(ZOxSceneDoc*)
{
    // A refusal by Rename is passed on as the result of the request.
    return m_component ? m_component->Rename(m_name) : JAxResult(MSG_QV_NO_MODELING_SETTINGS);
}

void QVxRenameTemplateReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Component", m_component);
    arguments(L"Name", m_name);
}
