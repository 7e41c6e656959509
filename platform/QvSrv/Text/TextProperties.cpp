#include "QvSrv/Text/TextProperties.h"

#include "KU/PropertyManager.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "Ze/Annotation/LeaderTextState.h"
#include "ky/Component/MassTexts.h"
#include "ky/Sketch/SketchUtil.h"
#include "ky/Text/Notes.h"

namespace {

// Null when there is no such property.
const KUxProperty* FindProperty(const KUxPropertyManager& properties, const QVxTextParameter& parameter)
{
    const KUxPropertySet* set = nullptr;
    int id = 0; // of a general property; others go by their names
    switch (parameter.kind) {
    case QVxTextProperties::DrawingProperty:
    case QVxTextProperties::ModelProperty:
        set = properties.PropertySet(KUxPropertyManager::kGeneralSet);
        id = parameter.index;
        return set && id ? set->Find(id) : nullptr;
    case QVxTextProperties::CustomDrawingProperty:
    case QVxTextProperties::CustomModelProperty:
        set = properties.PropertySet(KUxPropertyManager::kCustomSet);
        break;
    case QVxTextProperties::ExternalProperty:
        for (const KUxPropertySet& each : properties.GetPropertySets())
            if (each.name == parameter.name)
                set = &each;
        break;
    default:
        break;
    }
    return set ? set->Find(id, parameter.GetPlainText()) : nullptr;
}

} // namespace

std::wstring QVxTextProperties::GetValue(const QVxTextParameter& parameter, const TQuDatabase& database)
{
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(database); component && kyx::IsOfModel(parameter))
        return kyx::GetPhysicalProperty(*component, parameter);
    const KUxPropertyManager* const properties = KUxPropertyManager::Find(database);
    const KUxProperty* const property = properties ? FindProperty(*properties, parameter) : nullptr;
    return property ? property->value : std::wstring();
}

static void UpdateProperties(KYxFormattedText& text, const TQuDatabase& database)
{
    const KUxPropertyManager* const properties = KUxPropertyManager::Find(database);
    for (QVxTextParameter& parameter : text.textParameters)
        if (kyx::IsOfModel(parameter))
            parameter.value = QVxTextProperties::GetValue(parameter, database);
        else if (const KUxProperty* property = properties ? FindProperty(*properties, parameter) : nullptr)
            parameter.value = property->value;
}

void QVxTextProperties::Update(KYxString& text, const TQuDatabase& database)
{
    if (!text.HasTextParameters())
        return;
    KYxFormattedText changed = text.GetFormattedText();
    UpdateProperties(changed, database);
    if (changed != text.GetFormattedText())
        text.SetFormattedText(changed);
}

void QVxTextProperties::UpdateAll(const TQuDatabase& database)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(database);
    if (!component)
        return;
    if (const auto part = TQuRefCast<KYxPart>(component))
        for (const TQuRef<KYxString>& note : KYxNotes::GetAll(*part))
            Update(*note, database);
    for (const TQuRef<KYxFeature>& feature : component->GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature))
            for (const TQuRef<KYxString>& text : KYxSketchUtil::GetText(*sketch))
                Update(*text, database);
    for (const TQuRef<ZEx3DAnnotation>& annotation : component->GetFollowers<ZEx3DAnnotation>())
        if (const auto state = annotation->GetState<ZExLeaderTextState>()) {
            KYxFormattedText changed = state->GetFormattedText();
            UpdateProperties(changed, database);
            if (changed != state->GetFormattedText())
                state->SetFormattedText(changed);
        }
}
