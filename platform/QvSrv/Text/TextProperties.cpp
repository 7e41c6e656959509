/*
 * Keeps the fields in texts in step with the properties and physical values that they show. Lookup
 * starts from the document, or from the component that a field's path names, and Update stores the
 * value found in the field. ChangeAll takes a change to the notes, sketch texts and annotations of
 * a document, and refreshing, redirecting and fixing units all go through it. Fields also hold
 * births, which tell whether a path still leads to what was meant, and these are renewed when a
 * path is replaced or a transcript is replayed.
 */
#include "QvSrv/Text/TextProperties.h"

#include "KU/PropertyManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/SourceFollower.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "Ze/Annotation/DraftingState.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Component/MassProperties.h"
#include "ky/Component/MassTexts.h"
#include "ky/Sketch/SketchUtil.h"
#include "ky/Text/Notes.h"

namespace {

// Of the document, or of the component in it that the parameter names; null when there are none.
const KUxPropertyManager* FindProperties(const TQuDatabase& database, const QVxTextParameter& parameter)
{
    if (parameter.path.IsEmpty())
        return KUxPropertyManager::Find(database);
    // Each step can fail: there may be no model, the path may not lead to a component, or that may
    // have no properties.
    const TQuRef<KYxComponent> model = KYxComponent::Of(database);
    const TQuRef<KYxComponent> component = model ? kyx::FindShown(parameter, *model) : nullptr;
    return component ? KUxPropertyManager::Find(*TQu::DatabaseOf(component)) : nullptr;
}

// Null when there is no such property.
const KUxProperty* FindProperty(const TQuDatabase& database, const QVxTextParameter& parameter)
{
    const KUxPropertyManager* const found = FindProperties(database, parameter);
    if (!found)
        return nullptr;
    const KUxPropertyManager& properties = *found;
    const KUxPropertySet* set = nullptr;
    int id = 0; // of a general property; others go by their names
    switch (parameter.kind) {
    case QVxTextProperties::DrawingProperty:
    case QVxTextProperties::ModelProperty:
        set = properties.PropertySet(KUxPropertyManager::kGeneralSet);
        id = parameter.index;
        // General properties are found by number, and 0 stands for none. Custom and external ones
        // leave the switch with id 0 and are found by the field's plain text.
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
    // Physical values are calculated from the component and have no entry among the properties, so
    // they are handled first. A property that isn't found gives an empty value.
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(database); component && kyx::IsOfModel(parameter))
        return kyx::GetPhysicalProperty(*component, parameter);
    const KUxProperty* const property = FindProperty(database, parameter);
    return property ? property->value : std::wstring();
}

// For a component whose file is missing, or isn't loaded, or for such a part of what is weighed.
static bool IsWaiting(const QVxTextParameter& parameter, const TQuDatabase& database)
{
    const TQuRef<KYxComponent> model = KYxComponent::Of(database);
    // What is lost for good isn't waited for, so Update replaces its value instead of keeping an
    // outdated one.
    if (model && kyx::HasLostShown(parameter, *model))
        return false;
    const TQuRef<KYxComponent> shown = parameter.path.IsEmpty() || !model ? model : kyx::FindShown(parameter, *model);
    // With a component found, just a physical value can wait, namely for parts that are lacking.
    // Without one, a field with a path waits for it to appear.
    return shown ? parameter.kind == QVxTextParameter::PhysicalProperty && kyx::LacksParts(*shown)
                 : !parameter.path.IsEmpty();
}

void QVxTextProperties::Update(KYxFormattedText& text, const TQuDatabase& database)
{
    for (QVxTextParameter& parameter : text.textParameters) {
        // The two kinds treat absence differently. A field for a property of this document keeps
        // its last value if the property is missing. One for a loaded component becomes empty in
        // that case, and keeps its value just while it is waiting.
        const bool isOwnProperty = parameter.path.IsEmpty() && !kyx::IsOfModel(parameter);
        if (isOwnProperty ? FindProperty(database, parameter) != nullptr : !IsWaiting(parameter, database))
            parameter.value = GetValue(parameter, database);
    }
}

using TextChange = std::function<void(KYxFormattedText&)>;

static void ChangeText(KYxString& text, const TextChange& change)
{
    // Most work is saved here: a text without fields of either kind can't be affected.
    if (!text.HasTextParameters() && text.GetParaList().empty())
        return;
    KYxFormattedText changed = text.GetFormattedText();
    change(changed);
    // The change is made on a copy, and the text is set just if it differs, so a refresh without
    // new values modifies nothing.
    if (changed != text.GetFormattedText())
        text.SetFormattedText(changed);
}

static void ChangeAll(const TQuDatabase& database, const TextChange& change)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(database);
    if (!component)
        return;
    // Notes exist for parts alone, while sketches and annotations are searched in any component.
    if (const auto part = TQuRefCast<KYxPart>(component))
        for (const TQuRef<KYxString>& note : KYxNotes::GetAll(*part))
            ChangeText(*note, change);
    for (const TQuRef<KYxFeature>& feature : component->GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature))
            for (const TQuRef<KYxString>& text : KYxSketchUtil::GetText(*sketch))
                ChangeText(*text, change);
    for (const TQuRef<ZEx3DAnnotation>& annotation : component->GetFollowers<ZEx3DAnnotation>())
        if (const TQuRef<ZExDraftingState>& state = annotation->GetState())
            state->ChangeTexts(change);
}

void QVxTextProperties::Update(KYxString& text, const TQuDatabase& database)
{
    ChangeText(text, [&](KYxFormattedText& changed) { Update(changed, database); });
}

void QVxTextProperties::UpdateAll(const TQuDatabase& database)
{
    ChangeAll(database, [&](KYxFormattedText& text) {
        // The parameters shown are brought up to date before the property values. The component
        // can't be null here, since ChangeAll returns without calling back when there is none.
        kyx::UpdateShownParameters(text, *KYxComponent::Of(database)); // also where an annotation has lost its place
        Update(text, database);
    });
}

void QVxTextProperties::FindReplayed(KYxFormattedText& text, const TQuDatabase& database)
{
    // Outside a replay the fields come from this session and already have the right births.
    if (!KAxUtil::GetTranscriptMgr()->IsReplaying())
        return;
    // Births are taken from what the path leads to in this document, since the recorded ones
    // belong to the document of the recording. Text fields name no node and pass 0.
    const auto getBirths = [&](const YAZxPassiveOccPath& path, uint32_t nodeId) {
        return KYxOccurrenceNode::GetBirths(KYxOccurrenceUtil::GetPath(KYxComponent::Of(database), path), nodeId);
    };
    for (KYxEmbeddedParameter& parameter : text.parameters)
        parameter.births = getBirths(parameter.path, parameter.nodeId);
    for (QVxTextParameter& parameter : text.textParameters) {
        parameter.births = getBirths(parameter.path, 0);
        // Must come before Update, which keeps the value of a property that it can't find and
        // would so show the recorded one here.
        if (parameter.path.IsEmpty())
            parameter.value.clear(); // which the property had where it was recorded
    }
    Update(text, database);
}

// Another place of what stands there, as long as the component is still in its assembly; empty when there is none.
static KYxOccurrencePath FindOtherPlace(const KYxComponentInstance& left, const TQuRef<KYxComponent>& shown)
{
    // Takes the first instance, other than the one leaving, that is the component or has it
    // somewhere below.
    for (const TQuRef<KYxComponentInstance>& each : left.GetOwner()->GetInstances()) {
        const bool isShown = each->GetComponent() == shown;
        // An empty path means both "it is this instance itself" and "not found below", so isShown
        // is needed to tell them apart.
        const KYxOccurrencePath below =
            isShown ? KYxOccurrencePath() : KYxOccurrenceUtil::FindPath(each->GetComponent(), shown);
        if (each.get() == &left || (!isShown && below.IsEmpty()))
            continue;
        // The path starts with the instance in the assembly, followed by the steps below it. If B
        // holds a subassembly with the component as C, the result is B, C.
        KYxOccurrencePath path({each});
        for (const TQuRef<KYxComponentInstance>& instance : below)
            path.Push(instance);
        return path;
    }
    return {};
}

// Call it while the instance is still in its assembly, as the old path must still be resolved.
// Fields that go through it are pointed to another place of the same component if there is one,
// and otherwise stay as they are.
void QVxTextProperties::LeaveComponent(const KYxComponentInstance& instance)
{
    const TQuRef<KYxComponent> model = instance.GetOwner();
    const auto leave = [&](auto& parameter, uint32_t nodeId) {
        // The test for an empty path comes first because front() needs an element. Just the first
        // id is compared, so other places of the component aren't affected.
        if (parameter.path.IsEmpty() || parameter.path.GetInstanceIds().front() != instance.GetId())
            return;
        const KYxOccurrencePath path = KYxOccurrenceUtil::GetPath(model, parameter.path);
        const TQuRef<KYxComponent> shown = KYxOccurrenceUtil::GetComponent(path);
        // Births that don't match mean that the path no longer leads to what the field was made
        // for, so it isn't redirected.
        if (!shown || !KYxOccurrenceNode::HasBirths(path, nodeId, parameter.births))
            return;
        if (const KYxOccurrencePath other = FindOtherPlace(instance, shown); !other.IsEmpty()) {
            parameter.path = other.MakePassiveOccPath();
            // Path and births belong together: with the old births the new path would fail the
            // check above next time.
            parameter.births = KYxOccurrenceNode::GetBirths(other, nodeId);
        }
    };
    ChangeAll(*TQu::DatabaseOf(model), [&](KYxFormattedText& text) {
        for (KYxEmbeddedParameter& parameter : text.parameters)
            leave(parameter, parameter.nodeId);
        for (QVxTextParameter& parameter : text.textParameters)
            leave(parameter, 0);
    });
}

// Gives fields without a unit of their own the one that their value has now, so that a later
// change of that unit doesn't alter them. It must therefore run before such a change. Fields with
// a unit stay, and so do those whose scalar is no KYxReal.
void QVxTextProperties::KeepUnits(const TQuDatabase& database)
{
    ChangeAll(database, [](KYxFormattedText& text) {
        for (KYxEmbeddedParameter& parameter : text.parameters)
            if (const auto real = TQuRefCast<KYxReal>(parameter.scalar); real && parameter.unit.IsEmpty())
                parameter.unit = real->GetUnit();
    });
}

// Refreshes the whole document whenever the follower is called, and reports success even if some
// fields are still waiting for their components.
static const ZOxSourceFollower s_textsOfComponents(ZOxSourceFollower::ShowsValues, [](ZOxSceneDoc& document) {
    QVxTextProperties::UpdateAll(document.GetTQuDb());
    return JAxResult();
});
