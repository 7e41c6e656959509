/*
 * Adds, changes and deletes annotations through requests that can exchange their arguments by
 * name. What a dialog has edited travels as text: QVxStateChanges compares the edited copy with
 * the state, stores the members that differ together with the fonts they name, and ApplyTo puts
 * them into the state of an annotation. The change request does this to an existing annotation,
 * the add request to the one it has just created. For a new annotation the order is preview,
 * SetState, then execution, since SetState compares with the state that the preview made.
 */
#include "QvSrv/Annotation/AnnotationReqs.h"

#include "QvSrv/Annotation/Resources.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Style/FontUtil.h"
#include "QvSrv/Text/TextProperties.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/CompositeAnnotation.h"
#include "ky/Assembly/Assembly.h"
#include "tqu/Owned.h"
#include "tqu/Stream.h"

IMPLEMENT_CHANGE_REQUEST(QVxAddAnnotationReq, ZOxChangeRequest, L"AddAnnotation")
IMPLEMENT_CHANGE_REQUEST(QVxChangeAnnotationReq, ZOxChangeRequest, L"ChangeAnnotation")
IMPLEMENT_CHANGE_REQUEST(QVx3daDeleteRequest, ZOxChangeRequest, L"DeleteAnnotation")

// --- What a dialog has changed --------------------------------------------------------------------------------------

namespace {
using Fonts = std::map<int, JOxTextStyleTemplate>;

// A state that has these members alone, to find what they name.
TQuOwned<ZExDraftingState> MakeState(const TQuMetaType& type, TQuDatabase& database)
{
    // The transient segment keeps this helper state apart from the main segment, where the
    // references in its members are looked up.
    return TQuOwned(TQuRefCast<ZExDraftingState>(TQu::NewOf(type, database.TransientSegment())));
}
} // namespace

QVxStateChanges::QVxStateChanges(const ZExDraftingState& state, const ZExDraftingState& copy)
{
    const TQuMemberTexts changes = copy.GetChanges(state);
    // The text stays empty, which IsEmpty reports as no change.
    if (changes.empty())
        return;
    TQuDatabase& database = *TQu::DatabaseOf(&state);
    Fonts fonts;
    const auto changed = MakeState(*copy.GetMeta(), database);
    TQu::ReadMembers(*changed, changes, database.MainSegment());
    const VOxTextStyleManager* known = VOxTextStyleManager::Find(database);
    // Used only to visit the fonts: each number is returned as it came, and its style is noted on
    // the way. A number without a known style is left out, and ApplyTo then keeps that number.
    changed->ReplaceFonts([&](int font) {
        if (const JOxTextStyleTemplate* style = known ? known->Get(font) : nullptr)
            fonts[font] = *style;
        return font;
    });
    TQuWriter writer(database.MainSegment());
    // Members first, then fonts: ApplyTo has to read them in the same order.
    writer(changes, fonts);
    m_text = FromUtf8(writer.Text());
}

// Prepares everything in a helper state and writes to the annotation only at the end, so a text
// that can't be read leaves the annotation as it was.
JAxResult QVxStateChanges::ApplyTo(ZEx3DAnnotation& annotation, ZOxSceneDoc& document) const
{
    TQuDatabase& database = document.GetTQuDb();
    const TQuSegment& segment = database.MainSegment();
    TQuMemberTexts changes;
    Fonts fonts;
    const std::string text = ToUtf8(m_text);
    TQuReader reader(segment, text);
    reader(changes, fonts);
    const TQuRef<ZExDraftingState> state = annotation.GetState();
    const auto changed = MakeState(*state->GetMeta(), database);
    // Text left over after both maps counts as broken too. The test stands before AddStyle, so
    // that broken text adds no styles to the document.
    if (reader.HasFailed() || !reader.IsAtEnd() || !TQu::ReadMembers(*changed, changes, segment))
        return JAxResult(MSG_QV_BROKEN_ANNOTATION, {annotation.GetName()});

    // Maps the stored font numbers to those of this document. If the text has a style for font 7
    // and AddStyle returns 3, each 7 becomes 3, while a font 9 without a stored style stays 9.
    std::map<int, int> ids;
    for (const auto& [id, style] : fonts)
        ids[id] = QVxFontUtil::AddStyle(style, document);
    changed->ReplaceFonts([&](int font) { return ids.contains(font) ? ids[font] : font; });
    changed->ChangeTexts([&](KYxFormattedText& each) { QVxTextProperties::FindReplayed(each, database); });
    // The helper state also has members that nobody changed. Only the names already in the changes
    // take their new values from it, so its defaults don't overwrite the rest of the annotation.
    const TQuMemberTexts all = TQu::WriteMembers(*changed, segment);
    for (auto& [name, value] : changes)
        value = all.at(name);
    TQu::ReadMembers(*state, changes, segment);
    return KYxComponent::Of(annotation)->Update();
}

// --- Requests -------------------------------------------------------------------------------------------------------

QVxAddAnnotationReq::QVxAddAnnotationReq() : ZOxChangeRequest(MSG_QV_ADD_ANNOTATION, TQU_CHANGES_MODEL) {}

QVxAddAnnotationReq::QVxAddAnnotationReq(const std::wstring& name, ZEx3DAnnotation::Definition definition,
                                         Places places)
    : QVxAddAnnotationReq()
{
    m_name = name;
    m_definition = std::move(definition);
    m_places = std::move(places);
}

void QVxAddAnnotationReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
    arguments(L"State", m_definition.state);
    arguments.List(L"Node", m_definition.references, [&](KYxWorkReference& reference, const std::wstring& number) {
        arguments(L"Node" + number, reference.node);
        arguments.Optional(L"Entity" + number, reference.entity);
        arguments.Optional(L"Midpoint" + number, reference.isMidpoint);
    });
    // When arguments are read, the list above has just set the number of references, and each
    // needs a place to read into. Places that weren't given become empty, which stands for the
    // document itself.
    m_places.resize(m_definition.references.size());
    for (size_t i = 0; i < m_places.size(); ++i)
        arguments.Optional(L"Path" + std::to_wstring(i + 1), m_places[i]);
    arguments.List(L"Point", m_definition.points,
                   [&](PkGePoint3d& point, const std::wstring& number) { arguments(L"Point" + number, point); });
    arguments.Optional(L"Text", m_definition.text);
    arguments(L"TextPoint", m_definition.textPoint);
    arguments.List(L"Vertex", m_definition.vertices,
                   [&](PkGePoint3d& point, const std::wstring& number) { arguments(L"Vertex" + number, point); });
    arguments.Optional(L"Promoted", m_definition.promoted);
    arguments.Optional(L"Changes", m_changes.GetText());
}

JAxResult QVxAddAnnotationReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    if (!component)
        return JAxResult(MSG_QV_OBJECT_GONE);
    // A copy, because the nodes below are replaced. After a preview the request runs again, and
    // must start from the nodes it was given.
    ZEx3DAnnotation::Definition definition = m_definition;
    // Only an assembly has occurrences. A reference with an empty path keeps its node, and the
    // smaller of the two sizes guards against a request that was built with fewer places than
    // references.
    if (const auto assembly = TQuRefCast<KYxAssembly>(component))
        for (size_t i = 0; i < std::min(m_places.size(), definition.references.size()); ++i)
            if (KYxWorkReference& each = definition.references[i]; !m_places[i].empty())
                each.node = assembly->GetOccurrenceNode(KYxOccurrencePath(m_places[i]), each.node, each.entity);
    if (const JAxResult error = ZEx3DAnnotation::Create(*component, m_name, definition, &m_annotation); error.IsError())
        return error;
    // Both ways end in an update of the component, as ApplyTo does its own.
    return m_changes.IsEmpty() ? component->Update() : m_changes.ApplyTo(*m_annotation, *document);
}

void QVxAddAnnotationReq::SetState(const ZExDraftingState& copy)
{
    // Needs the annotation of an earlier run. The changes are only kept here, and take effect the
    // next time the request is executed.
    m_changes = QVxStateChanges(*m_annotation->GetState(), copy);
}

QVxChangeAnnotationReq::QVxChangeAnnotationReq() : ZOxChangeRequest(MSG_QV_CHANGE_ANNOTATION, TQU_CHANGES_MODEL) {}

QVxChangeAnnotationReq::QVxChangeAnnotationReq(const TQuRef<ZEx3DAnnotation>& annotation, const ZExDraftingState& copy)
    : QVxChangeAnnotationReq()
{
    m_annotation = annotation;
    m_changes = QVxStateChanges(*annotation->GetState(), copy);
}

void QVxChangeAnnotationReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Annotation", m_annotation);
    arguments(L"Changes", m_changes.GetText());
}

JAxResult QVxChangeAnnotationReq::_Execute(ZOxSceneDoc* document)
{
    // The reference is empty if the annotation no longer exists or wasn't given.
    return m_annotation ? m_changes.ApplyTo(*m_annotation, *document) : JAxResult(MSG_QV_OBJECT_GONE);
}

QVx3daDeleteRequest::QVx3daDeleteRequest(const TQuRef<KYxFollower>& object)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_object(object)
{
}

void QVx3daDeleteRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Annotation", m_object);
}

JAxResult QVx3daDeleteRequest::_Execute(ZOxSceneDoc*)
{
    if (!m_object)
        return JAxResult(MSG_QV_OBJECT_GONE);
    const auto annotation = TQuRefCast<ZEx3DAnnotation>(m_object);
    // For an annotation this is the composite it belongs to, if any; otherwise the object itself,
    // if it is a composite. For a datum collector it is null.
    const auto composite = annotation ? annotation->GetComposite() : TQuRefCast<ZEx3DCompositeAnnotation>(m_object);
    // Members go only when the composite itself is deleted. Deleting one annotation leaves the
    // others to the last step.
    if (!annotation && composite)
        for (const TQuRef<ZEx3DAnnotation>& member : composite->GetMembers())
            TQuRefDeleteTarget(member);
    TQuRefDeleteTarget(m_object);
    // Comes after the deletion, so that the annotation just deleted no longer counts as a member.
    ZEx3DCompositeAnnotation::DeleteIfAlone(composite);
    return {};
}
