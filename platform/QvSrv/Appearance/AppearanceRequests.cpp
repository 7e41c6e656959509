/*
 * Gives faces, bodies, features, placed components or the whole document an appearance, or takes
 * it away, and sets how pictures are mapped onto bodies. FindPaint turns the name into a paint,
 * Resolve checks each target against the document, and KYxAppearances stores the paint; storing an
 * empty one clears the target. For the arguments a target becomes text and is parsed back by
 * TargetFrom. The face request needs the base to run first, as it then alters the paint that the
 * base has stored.
 */
#include "QvSrv/Appearance/AppearanceRequests.h"

#include "KU/TavrineLib.h"
#include "QvSrv/Appearance/PaintTargets.h"
#include "QvSrv/Appearance/Resources.h"
#include "QvSrv/Assembly/PositionArguments.h"
#include "QvSrv/Style/StyleRequests.h"
#include "Vy-Qoj/Pictures.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Part.h"
#include "tqu/TxnMgr.h"

#include <sstream>

IMPLEMENT_CHANGE_REQUEST(QVxPaintReq, ZOxChangeRequest, L"Paint")
IMPLEMENT_CHANGE_REQUEST(QVxFaceColorReq, QVxPaintReq, L"PaintFaces")
IMPLEMENT_CHANGE_REQUEST(QVxColorChangeReq, QVxPaintReq, L"PaintPart")
IMPLEMENT_CHANGE_REQUEST(QVxTextureMappingReq, ZOxChangeRequest, L"MapTexture")

namespace {

// "4/7:12:" is node 12 of what stands in instance 7 of the assembly in instance 4; "::F3.top" is a face.
std::wstring TextOf(const KYxPaintTarget& target)
{
    std::wstring text;
    for (const uint32_t instance : target.place)
        text += (text.empty() ? L"" : L"/") + std::to_wstring(instance);
    // Node 0 means no node. It is left blank, which TargetFrom reads as 0 again.
    return text + L":" + (target.node ? std::to_wstring(target.node) : L"") + L":" + FromUtf8(target.face.text);
}

// Reverses TextOf. Just the first two colons separate, since the face is read up to a null
// character and so may contain colons itself. What is blank or no number becomes 0: "::" gives an
// empty place, node 0 and no face, which is the whole document.
KYxPaintTarget TargetFrom(const std::wstring& text)
{
    KYxPaintTarget target;
    std::wistringstream stream(text);
    std::wstring place, node, face;
    std::getline(stream, place, L':');
    std::getline(stream, node, L':');
    std::getline(stream, face, L'\0');
    std::wistringstream instances(place);
    for (std::wstring each; std::getline(instances, each, L'/');)
        target.place.push_back(static_cast<uint32_t>(std::wcstoul(each.c_str(), nullptr, 10)));
    target.node = static_cast<uint32_t>(std::wcstoul(node.c_str(), nullptr, 10));
    target.face.text = ToUtf8(face);
    return target;
}

// Whether the document has it. A face is named as it is now.
std::vector<VYxBODY> GetBodiesOf(const TQuRef<KYxComponent>& component)
{
    // Stays empty for anything but a part.
    std::vector<VYxBODY> bodies;
    if (const auto part = TQuRefCast<KYxPart>(component))
        for (const TQuRef<KYxBody>& body : part->GetBodies())
            bodies.push_back(body->GetGeometry());
    return bodies;
}

bool Resolve(const TQuRef<KYxComponent>& component, KYxPaintTarget& target)
{
    if (!component)
        return false;
    // Below an instance the node is looked up in the component placed there, and node 0 means that
    // component as a whole. A face in such a target isn't looked at.
    if (!target.place.empty()) {
        const KYxOccurrencePath path = KYxOccurrenceUtil::GetPath(component, YAZxPassiveOccPath(target.place));
        const TQuRef<KYxComponent> placed = path.IsEmpty() ? nullptr : KYxOccurrenceUtil::GetComponent(path);
        return !path.IsEmpty() && (!target.node || (placed && placed->GetFragment()->GetNode(target.node)));
    }
    // Node 0 without place and face is the document itself, which needs no lookup.
    if (target.face.IsEmpty())
        return !target.node || component->GetFragment()->GetNode(target.node);
    const VYxFACE face(vyx::find_entity(GetBodiesOf(component), target.face));
    // The target is changed on purpose: the paint is then stored under the present name of the
    // face, and QVxFaceColorReq finds the face again by it.
    target.face = face.GetId();
    return bool(face);
}

bool IsNone(const std::wstring& appearance)
{
    return appearance.empty() || appearance == JAxUtil::LoadJAxMessage(MSG_QV_AS_FEATURE) ||
           appearance == JAxUtil::LoadJAxMessage(MSG_QV_NO_OWN_APPEARANCE);
}

} // namespace

// --- Paint -----------------------------------------------------------------------------------------------------------

QVxPaintReq::QVxPaintReq(std::wstring appearance, std::vector<KYxPaintTarget> targets, std::wstring libraryId)
    : ZOxChangeRequest(MSG_QV_APPEARANCE, TQU_CHANGES_MODEL), m_appearance(std::move(appearance)),
      m_libraryId(std::move(libraryId)), m_targets(std::move(targets))
{
}

JAxResult QVxPaintReq::FindPaint(ZOxSceneDoc& document, KYxPaint& paint) const
{
    // Success with an empty paint is the order to clear. A name that leads to no appearance is an
    // error instead, so a misspelt one doesn't wipe what the targets have.
    paint = {};
    if (IsNone(m_appearance))
        return {};
    // The document comes first; the library is asked just for what isn't found here.
    paint = YIxFFColorUtil::FindPaint(document.GetTQuDb(), m_appearance);
    if (!paint.IsEmpty())
        return {};

    constexpr const char* kAppearances = KUxStylesManager::c_RenderingCollection;
    // When no library is found for the id, the collection comes from the styles manager instead.
    // It may be null as well, and then there is no style to look up.
    KUxTavrineLib* const library = KUxTavrineLibManager::GetTavrineLibManager().FindTavrineLib(m_libraryId);
    const TQuRef<ZOxStylesCollection> collection =
        library ? library->GetStylesCollection(kAppearances)
                : KUxStylesManager::Of(document.GetTQuDb()).GetStylesCollection(kAppearances);
    paint.style = TQuRefCast<ZOxRenderingStyle>(
        QVxStyleUtil::NeedStyle(collection ? collection->GetStyleByName(m_appearance) : nullptr, document));
    return paint.IsEmpty() ? JAxResult(MSG_QV_NO_SUCH_APPEARANCE, {m_appearance}) : JAxResult();
}

JAxResult QVxPaintReq::_Execute(ZOxSceneDoc* document)
{
    KYxPaint paint;
    if (JAxResult result = FindPaint(*document, paint); result.IsError())
        return result;
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    for (KYxPaintTarget& target : m_targets) {
        if (!Resolve(component, target))
            return JAxResult(MSG_QV_NOTHING_TO_PAINT, {m_appearance});
        // A click on a component means all of it: what the assembly has painted in there would hide the new appearance.
        if (!paint.IsEmpty() && !target.place.empty() && !target.node)
            for (const KYxPaintTarget& hidden : QVxFindPaintedIn(document->GetTQuDb(), target))
                KYxAppearances::Set(document->GetTQuDb(), hidden, {});
        // Has to follow the clearing above, as QVxFindPaintedIn returns the target itself too when
        // it is painted. The other way round the new paint would be removed at once.
        KYxAppearances::Set(document->GetTQuDb(), target, paint);
    }
    // Tells whether the paint just set on a target stays hidden. A target without node counts only
    // if it has a place, so the whole document and its single faces are never covered. With a node
    // it must be a body; a feature gives false.
    const auto isCovered = [&](const KYxPaintTarget& target) {
        const KYxOccurrencePath place = KYxOccurrenceUtil::GetPath(component, YAZxPassiveOccPath(target.place));
        if (!target.node)
            return !place.IsEmpty() && QVxCoversPaint(place);
        const TQuRef<KYxComponent> owner = place.IsEmpty() ? component : KYxOccurrenceUtil::GetComponent(place);
        const auto body = TQuRefCast<KYxBody>(owner->GetFragment()->GetNode(target.node));
        return body && QVxCoversPaint(*body, place);
    };
    // A transcript may hold such a step, and a preview goes on with how pictures lie.
    if (KAxUtil::GetTranscriptMgr()->IsReplaying() || TQuTxnMgr::IsMakingPreview() || paint.IsEmpty() ||
        m_targets.empty() || !std::ranges::all_of(m_targets, isCovered))
        return {};
    // The paint is stored by now; this result tells that none of it shows. One visible target is
    // enough to skip it. The first target picks the message: without a place it is about faces of
    // a body here, with one about paint from an assembly.
    return JAxResult(m_targets.front().place.empty() ? MSG_QV_FACES_COVER_BODY : MSG_QV_FACES_COVER_PAINT,
                     {m_appearance});
}

void QVxPaintReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.Optional(L"Appearance", m_appearance);
    arguments.Optional(L"Library", m_libraryId);
    arguments.List(L"Target", m_targets, [&](KYxPaintTarget& target, const std::wstring& number) {
        std::wstring text = TextOf(target);
        arguments(L"Target" + number, text);
        // Runs in writing too, where it parses the text made just above, so TextOf and TargetFrom
        // have to stay exact opposites.
        target = TargetFrom(text);
    });
}

// --- Faces -----------------------------------------------------------------------------------------------------------

namespace {
std::vector<KYxPaintTarget> TargetsOf(const std::vector<VYxFACE>& faces)
{
    std::vector<KYxPaintTarget> targets;
    for (const VYxFACE& face : faces)
        targets.push_back(KYxPaintTarget::Of(face));
    return targets;
}

std::vector<KYxPaintTarget> TargetsOf(const std::vector<_GeomId>& faces)
{
    std::vector<KYxPaintTarget> targets;
    for (const _GeomId& face : faces)
        targets.push_back({.face = face});
    return targets;
}
} // namespace

QVxFaceColorReq::QVxFaceColorReq(std::wstring appearance, const std::vector<VYxFACE>& faces)
    : QVxPaintReq(std::move(appearance), TargetsOf(faces))
{
}

QVxFaceColorReq::QVxFaceColorReq(std::wstring appearance, const std::vector<_GeomId>& faces)
    : QVxPaintReq(std::move(appearance), TargetsOf(faces))
{
}

JAxResult QVxFaceColorReq::_Execute(ZOxSceneDoc* document)
{
    JAxResult result = QVxPaintReq::_Execute(document);
    // From here on all targets are resolved and painted, which the steps below build on.
    if (result.IsError() || !m_aligns)
        return result;
    const std::vector<VYxBODY> bodies = GetBodiesOf(KYxComponent::Of(document->GetTQuDb()));
    std::vector<VYxFACE> faces, turned;
    for (const KYxPaintTarget& target : GetTargets())
        faces.emplace_back(vyx::find_entity(bodies, target.face));
    // Fills the second list with those of the faces whose picture runs differently from the rest;
    // just these are painted again.
    vyx::get_uv_inconsistent_faces(faces, turned);
    for (const KYxPaintTarget& target : TargetsOf(turned)) {
        KYxPaint paint = KYxAppearances::Get(document->GetTQuDb(), target);
        // Takes the paint that the base has stored and swaps the plain style for the turned one.
        // Any other kind is written back as it was.
        paint.kind = paint.kind == KYxPaint::Style ? KYxPaint::TurnedStyle : paint.kind;
        KYxAppearances::Set(document->GetTQuDb(), target, paint);
    }
    return result;
}

void QVxFaceColorReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxPaintReq::ExchangeArguments(arguments);
    arguments.Optional(L"Align", m_aligns);
}

// No style, or the material flag, gives an empty name, which clears. The single default target has
// no place, node or face and so means the whole part.
QVxColorChangeReq::QVxColorChangeReq(const TQuRef<ZOxRenderingStyle>& style, bool asMaterial)
    : QVxPaintReq(style && !asMaterial ? style->GetStyleName() : std::wstring(), {KYxPaintTarget()})
{
}

// --- Pictures --------------------------------------------------------------------------------------------------------

QVxTextureMappingReq::QVxTextureMappingReq(std::vector<TQuRef<KYxBody>> bodies, const KYxTextureMapping& mapping)
    : ZOxChangeRequest(MSG_QV_APPEARANCE, TQU_CHANGES_MODEL), m_bodies(std::move(bodies)), m_mapping(mapping)
{
}

JAxResult QVxTextureMappingReq::_Execute(ZOxSceneDoc*)
{
    for (const TQuRef<KYxBody>& body : m_bodies) {
        // A null body ends the request with an error, and the bodies after it keep their mapping.
        // An empty list succeeds and changes nothing.
        if (!body)
            return JAxResult(MSG_QV_NOTHING_TO_PAINT, {std::wstring()});
        KYxAppearances::SetMapping(*body, m_mapping);
    }
    return {};
}

void QVxTextureMappingReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Bodies", m_bodies);
    arguments(L"Type", m_mapping.type);
    arguments.Optional(L"Axis", m_mapping.axis);
    // The default is taken from a fresh mapping, so it follows when the initial value in
    // KYxTextureMapping changes.
    arguments.Optional(L"SecondAxis", m_mapping.secondAxis, KYxTextureMapping().secondAxis);
    arguments.Optional(L"Chosen", m_mapping.isSet);
    ExchangePosition(arguments, m_mapping.transform);
}
