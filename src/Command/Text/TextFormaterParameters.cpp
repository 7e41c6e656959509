// The text formatting dialog: parameters of models, whose values a text can show.
#include "Command/Text/Fields/Resources.h"
#include "Command/Text/TextFormater.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "JAx/Message.h"
#include "QiKy/FlatPatternUtil.h"
#include "Util/DialogUtil.h"
#include "WyKernel/UnitContext.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Component/Component.h"
#include "ky/Component/FinishSinkerConstraint.h"
#include "ky/Component/MassTexts.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Parameters/TextParameters.h"

#include <algorithm>

namespace {

// The first match wins: a user parameter stays one even if the finish lists it too. Without a
// finish, the rest are model parameters.
int GetParameterCategory(const TQuRef<KYxScalar>& parameter)
{
    if (parameter->IsUserParameter())
        return QVxTextFormater::UserParameters;
    const auto finish = JUxFinishSinkerConstraint::GetFinishSinker(*parameter->GetFragment());
    return finish && std::ranges::find(finish->GetParameters(), parameter) != finish->GetParameters().end()
               ? QVxTextFormater::OtherParameters
               : QVxTextFormater::ModelParameters;
}

// Null if the utility isn't registered or the document has no flat pattern; the caller only tests
// for that.
TQuRef<TQuIDed> GetFlatPattern(const ZOxSceneDoc& document)
{
    const auto* flatPatterns = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    return flatPatterns ? flatPatterns->GetFlatPattern(document.GetTQuDb()) : nullptr;
}

} // namespace

// --- Sources ---------------------------------------------------------------------------------------------------------

void QVxTextFormater::PopulateParameterSources(int category)
{
    const auto& sources = m_options.parameterSources;
    const ZOxSceneDoc* const model = m_propertySources.GetModelPropertySourceDoc();
    std::vector<std::pair<std::wstring, size_t>> entries;
    // An index into the sources of the options, not a row of the combo box. A single source is
    // chosen by itself only if the properties have no model document; otherwise the document of
    // that model decides, and −1 means none.
    int chosen = !model && sources.size() == 1 ? 0 : -1;
    for (size_t i = 0; i < sources.size(); ++i) {
        const auto& [representation, type] = sources[i];
        const ZOxSceneDoc* const document = QVxPropertySources::FindDocument(representation);
        // Level of detail representations are left out, unless their document is the one being
        // edited.
        if (!document || (representation->IsLODFactoryRep() && document != m_document))
            continue;
        const bool isFlat = type == FlatPatternComponent;
        const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
        if (isFlat && !GetFlatPattern(*document))
            continue;
        // The finish parameters are the only ones in this category, so a document without a finish
        // would give an empty list.
        if (category == OtherParameters &&
            !(component && JUxFinishSinkerConstraint::GetFinishSinker(*component->GetFragment())))
            continue;
        std::wstring title = document->GetTitle();
        if (title.empty())
            continue;
        if (document != m_document && !ZOxModelState::GetAll(*document).empty())
            title += L" (" + ZOxModelState::GetActiveName(*document) + L")"; // another one may be there too
        // The index goes along with the label, since skipped sources and the sorting make rows and
        // indices differ.
        entries.emplace_back(isFlat ? JAx::LoadJAxMessage(MSG_TEXT_FLAT_PATTERN, title) : title, i);
        if (document == model)
            chosen = int(i);
    }
    // Stable, so that sources with the same label keep the order of the options.
    std::ranges::stable_sort(entries, {}, &std::pair<std::wstring, size_t>::first);
    for (const auto& [label, source] : entries)
        QVxDialogUtil::AddStringWithData(m_sources, label, source);

    // Turns the index into a row. With the sources B and A and B chosen, the index is 0, but B
    // stands in row 1 after sorting.
    m_parameterSource = chosen < 0 ? -1 : QVxDialogUtil::FindFirstData(m_sources, chosen);
    m_sources.SetCurSel(m_parameterSource);
    m_parameterOwner = GetParameterOwner(m_parameterSource);
}

TQuRef<KYxFragment> QVxTextFormater::GetParameterOwner(int entry) const
{
    // No selection becomes the largest size_t, as does the −1 that a combo box returns on error,
    // so the one range check below catches both.
    const size_t source = entry < 0 ? size_t(-1) : m_sources.GetItemData(entry);
    if (source >= m_options.parameterSources.size())
        return {};
    const ZOxSceneDoc* const document = QVxPropertySources::FindDocument(m_options.parameterSources[source].first);
    return KAxDocUtil::GetFragment(document); // flat patterns have the parameters of their part
}

void QVxTextFormater::SelectParameterSource()
{
    // Choosing the same row again must not refill the list, which would put the chosen parameter
    // back to the first one.
    if (m_sources.GetCurSel() == m_parameterSource)
        return;
    m_parameterSource = m_sources.GetCurSel();
    // Has to be set before the list is filled, as PopulateParaList reads the parameters from this
    // owner.
    m_parameterOwner = GetParameterOwner(m_parameterSource);
    SelectParaSource(GetSelectedCategory());
}

void QVxTextFormater::SelectParaSource(int category)
{
    m_parameterCategory = category;
    // The list is filled first, because ChooseParameter looks up the parameter by its row. An
    // empty list gives −1, which clears the selection.
    const bool hasParameters = PopulateParaList();
    ChooseParameter(hasParameters ? 0 : -1);
}

// --- The list --------------------------------------------------------------------------------------------------------

const KYxUnitComplex& QVxTextFormater::GetParameterUnit(const KYxReal& parameter) const
{
    // The unit of the options replaces length units only; angles and other quantities keep the
    // unit of the parameter.
    const bool isLength = parameter.GetUnit().GetSimpleUnit().Type() == KYxUnitSimple::Length;
    return isLength && m_options.valueUnit ? *m_options.valueUnit : parameter.GetUnit();
}

std::wstring QVxTextFormater::GetParameterText(const TQuRef<KYxScalar>& parameter,
                                               const KYxUnitDisplaySettings& display) const
{
    // Only real numbers have a unit and a precision. Other parameters give their text themselves,
    // and the display settings don't matter for them.
    const auto real = TQuRefCast<KYxReal>(parameter);
    if (!real)
        return KYxEmbeddedParameter{.scalar = parameter, .name = {}}.GetValueText();
    const KYxUnitComplex& unit = GetParameterUnit(*real);
    if (unit.IsEmpty())
        return L"Error";
    KYxUnitContext context(KYxUnitManager::Of(m_document->GetTQuDb()));
    context.SetDisplaySettings(display);
    // Without the unit: the list appends it itself, and an inserted field gets the bare number.
    return unit.ReconstructString(context, real->GetValue(), KYxUnitSimple::ValueOnly);
}

bool QVxTextFormater::PopulateParaList()
{
    EnablePropNameCombo(false);
    m_parameters.ResetContent();
    // Has to be emptied together with the combo box, whose item data are places in this vector.
    m_listedParameters.clear();
    if (!m_parameterOwner || m_sources.GetCurSel() < 0)
        return false;

    KYxUnitDisplaySettings display;
    // The settings are unsigned, so a precision of −1 would turn into 65535 without the lower
    // limit of 0.
    display.linearPrecision = display.angularPrecision = uint16_t(std::max(m_precisions.GetPrecision(), 0));
    display.leadingZeros = display.trailingZeros = true;
    for (const TQuRef<KYxScalar>& parameter : KYxParamUtil::GetAllParameters(m_parameterOwner)) {
        if (GetParameterCategory(parameter) != m_parameterCategory)
            continue;
        std::wstring value = GetParameterText(parameter, display);
        if (const auto real = TQuRefCast<KYxReal>(parameter)) {
            const KYxUnitComplex& unit = GetParameterUnit(*real);
            const std::wstring unitText = unit.IsEmpty() ? L"Error" : unit.GetText();
            value += L" " + (unitText.empty() ? L"No Unit" : unitText);
        }
        // The size before the push below is the place that this parameter gets. It is stored with
        // the row, so the lookup still works if the combo box orders its rows differently.
        QVxDialogUtil::AddStringWithData(m_parameters, parameter->GetName() + L" (" + value + L")",
                                         m_listedParameters.size());
        m_listedParameters.push_back(parameter);
    }
    return !m_listedParameters.empty();
}

// Returns a row of the combo box. The names are compared through the item data, because the text
// of a row also contains the value and the unit.
int QVxTextFormater::FindParameter(const std::wstring& name) const
{
    for (int i = 0; i < m_parameters.GetCount(); ++i)
        if (const size_t place = m_parameters.GetItemData(i);
            place < m_listedParameters.size() && m_listedParameters[place]->GetName() == name)
            return i;
    return -1;
}

void QVxTextFormater::ChooseParameter(int entry)
{
    m_parameters.SetCurSel(entry);
    const size_t place = entry < 0 ? size_t(-1) : m_parameters.GetItemData(entry);
    // Null for −1, and also when the item data lie outside the list, so an old parameter never
    // stays chosen beside an empty selection.
    m_parameter = place < m_listedParameters.size() ? m_listedParameters[place] : nullptr;
    UpdateParameterControls();
}

void QVxTextFormater::UpdateParameterControls()
{
    const bool hasParameters = m_sources.GetCurSel() >= 0 && m_parameters.GetCount() > 0;
    m_parameters.EnableWindow(hasParameters);
    // A precision makes sense for real numbers only, so it is off for texts and other kinds.
    m_precisions.EnableWindow(hasParameters && TQuRefCast<KYxReal>(m_parameter));
    UpdateInsertTextFieldBtnEnabledState();
}

void QVxTextFormater::OnSelectParaValue()
{
    ChooseParameter(m_parameters.GetCurSel());
}

void QVxTextFormater::OnSelectParaPrecision()
{
    if (m_precisions.GetCurSel() < 0 || !m_parameters.IsWindowEnabled())
        return;
    // Taken before the list is refilled, which is needed because its rows show values in the new
    // precision. The name then finds the parameter again; if it is gone, the first row is chosen,
    // and −1 only if the list is empty.
    const std::wstring name = m_parameter ? m_parameter->GetName() : std::wstring();
    ChooseParameter(PopulateParaList() ? std::max(FindParameter(name), 0) : -1);
}

// --- In the text -----------------------------------------------------------------------------------------------------

void QVxTextFormater::InsertParameter()
{
    const auto real = TQuRefCast<KYxReal>(m_parameter);
    int start = 0, end = 0;
    bool replacesText = false;
    // PrepareForFieldInsert comes last, so that it isn't called when no parameter is chosen or no
    // field ID is left.
    if (!m_parameter || !m_edited.GetEditor()->HasUnusedFieldID() || !PrepareForFieldInsert(start, end, replacesText))
        return;
    m_category = m_parameterCategory; // the text isn't just asked for any more

    // The separate zero settings for angles apply only if there are such settings and the unit
    // contains an angle. Everything else uses the general ones.
    const bool isAngular = m_numbers.hasAngular && real && real->GetUnit().ContainsAngularUnits();
    KYxEmbeddedParameter shown;
    shown.scalar = m_parameter;
    shown.name = m_parameter->GetName();
    if (real)
        shown.unit = GetParameterUnit(*real);
    shown.precision = std::max(m_precisions.GetPrecision(), 0);
    shown.decimalComma = m_numbers.comma;
    shown.leadingZeros = isAngular ? m_numbers.angularLeadingZeros : m_numbers.leadingZeros;
    shown.trailingZeros = isAngular ? m_numbers.angularTrailingZeros : m_numbers.trailingZeros;
    const TQuRef<KYxComponent> model = KYxComponent::Of(m_document->GetTQuDb()), owner = KYxComponent::Of(*m_parameter);
    // A parameter of another component isn't referenced directly. The field keeps its value as
    // text, with the path and the node ID by which UpdateParameterFieldControls finds it again.
    // For a parameter of the model itself the path stays empty.
    if (owner != model) {
        // Has to be read before the scalar is dropped in the next step, and after unit, precision
        // and zeros have been set.
        shown.value = shown.GetValueText();
        shown.scalar = {};
        const KYxOccurrencePath place = KYxOccurrenceUtil::FindPath(model, owner);
        shown.path = place.MakePassiveOccPath();
        shown.nodeId = m_parameter->GetNodeId();
        shown.births = KYxOccurrenceNode::GetBirths(place, shown.nodeId);
    }

    KYxUnitDisplaySettings display;
    display.linearPrecision = display.angularPrecision = uint16_t(shown.precision);
    display.decimalPoint = !shown.decimalComma;
    display.leadingZeros = shown.leadingZeros;
    display.trailingZeros = shown.trailingZeros;

    auto info = std::make_unique<KYxFieldInfo>(shown);
    info->position = start;
    // Takes m_parameter and not the scalar in the field, which is empty for a parameter of another
    // component.
    info->fieldText = GetParameterText(m_parameter, display);
    InsertField(std::make_unique<KYxTextField>(std::move(info), KYxTextField::EmbeddedParameter), replacesText);
}

// The way back from InsertParameter: the controls follow a field in the text, from category to
// source, precision and parameter.
void QVxTextFormater::UpdateParameterFieldControls(const KYxFieldInfo& info)
{
    const TQuRef<KYxComponent> model = KYxComponent::Of(m_document->GetTQuDb());
    const bool isOfComponent = info.embeddedParameter && !info.embeddedParameter->path.IsEmpty();
    const TQuRef<KYxScalar> parameter =
        isOfComponent ? kyx::FindShownParameter(*model, *info.embeddedParameter) : info.scalar;
    if (m_options.parameterSources.empty() || !parameter)
        return;
    const int category = GetParameterCategory(parameter);
    // The source list depends on the category, so it is refilled only when either of the two
    // remembered categories differs.
    if (GetSelectedCategory() != category || m_parameterCategory != category) {
        m_categories.SetCurSel(QVxDialogUtil::FindFirstData(m_categories, category));
        m_category = m_parameterCategory = category;
        UpdateSourceComboboxCueBanner();
        UpdateSourceRowPickerVisibility();
        PopulateSourcesList();
        EnablePropNameCombo(false);
    }

    const TQuRef<KYxFragment> owner = parameter->GetFragment();
    int source = m_sources.GetCurSel();
    // Tests the current row first and then the rows from 0 on. Each pass tests the row set by the
    // one before, so the last row is left for the check behind the loop.
    for (int i = 0; i < m_sources.GetCount() && GetParameterOwner(source) != owner; ++i)
        source = i;
    if (GetParameterOwner(source) != owner)
        return;
    m_sources.SetCurSel(source);
    m_parameterSource = source;
    m_parameterOwner = owner;
    // Before the list is filled, since its values are written in this precision. A name that isn't
    // found leaves nothing chosen here, whereas a change of precision falls back to the first row.
    m_precisions.SetPrecision(info.precision);
    ChooseParameter(PopulateParaList() ? FindParameter(parameter->GetName()) : -1);
}
