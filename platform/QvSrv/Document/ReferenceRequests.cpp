/*
 * Points the references of a document to other files in two phases. ValidateInputs checks each
 * replacement, loads the new documents and holds them open. _Execute then picks them up with
 * FindDocument and passes over a reference whose new document isn't open. It deals with pictures
 * and links first, then the family file and the parameter sources, and last with the components of
 * an assembly or the derived features of a part. Paint is counted before and after, as are the
 * constraints of an assembly, so that the user hears what was lost.
 */
#include "QvSrv/Document/ReferenceRequests.h"

#include "QvSrv/Appearance/Resources.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Family/MemberRenewal.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/Family/Resources.h"
#include "QvSrv/Feature/FeatureRequests.h"
#include "QvSrv/Linked/OleEntryRequests.h"
#include "QvSrv/Parameters/LinkRequests.h"
#include "QvSrv/Text/TextProperties.h"
#include "VOData/TextureStyle.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/System/Path.h"
#include "ZOSrv/AppearancePictures.h"
#include "ZOSrv/Changes/ChangeCounts.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/AssyConstraint.h"
#include "ky/Family/DeselTable.h"
#include "ky/Family/FamilyMember.h"
#include "ky/Parameters/ParameterFolders.h"
#include "ky/Part/Appearances.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"

#include <algorithm>
#include <map>
#include <set>

IMPLEMENT_CHANGE_REQUEST(QVxReplaceReferenceReq, ZOxChangeRequest, L"ReplaceReference")

QVxReplaceReferenceReq::QVxReplaceReferenceReq(std::vector<Replacement> replacements)
    : QVxReplaceReferenceReq(MSG_QV_REPLACE_REFERENCE, std::move(replacements))
{
}

// Lets a derived request carry its own message while it counts as the same kind of change, to the
// model and to files.
QVxReplaceReferenceReq::QVxReplaceReferenceReq(uint32_t identity, std::vector<Replacement> replacements)
    : ZOxChangeRequest(identity, TQU_CHANGES_MODEL | TQU_CHANGES_FILES), m_replacements(std::move(replacements))
{
}

void QVxReplaceReferenceReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // The names of the arguments end in the number of the entry: for number 2 they are File2,
    // ModelState2, NewFile2 and NewModelState2. The states are optional because an empty one is
    // valid.
    arguments.List(L"File", m_replacements, [&](Replacement& replacement, const std::wstring& number) {
        arguments.File(L"File" + number, replacement.file);
        arguments.Optional(L"ModelState" + number, replacement.modelState);
        arguments.File(L"NewFile" + number, replacement.newFile);
        arguments.Optional(L"NewModelState" + number, replacement.newModelState);
    });
}

bool QVxReplaceReferenceReq::IsOfOtherProgram(const std::wstring& file)
{
    // Whatever no document template claims is taken for a picture or a linked file. An empty path
    // is excluded first, so it counts as a document.
    return !file.empty() && !ZOxDocManager::FindDocTemplate(file);
}

std::vector<const ZOxOleClientItem*> QVxReplaceReferenceReq::FindLinks(const ZOxSceneDoc& document,
                                                                       const std::wstring& file)
{
    std::vector<const ZOxOleClientItem*> links;
    // GetNextClientItem moves the position on, and a null position ends the loop. Items without a
    // linked file are passed over, and the path has to be equal to the link's character by
    // character.
    for (POSITION position = document.GetStartPosition(); position;) {
        const ZOxOleClientItem* item = document.GetNextClientItem(position);
        if (const TQuRef<ZOxRefdFile> linked = item->GetRefdFile(); linked && linked->GetPath() == file)
            links.push_back(item);
    }
    return links;
}

TQuRef<KYxFamilyMember> QVxReplaceReferenceReq::FindMember(const ZOxSceneDoc& document, const std::wstring& familyFile)
{
    const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(document.GetTQuDb());
    // Both paths are made whole before they are compared, so the same file matches even if the
    // member has it stored in another form.
    const bool isOfThat =
        member && ZOxDocManager::GetWholePath(member->GetFamilyFile()) == ZOxDocManager::GetWholePath(familyFile);
    return isOfThat ? member : nullptr;
}

static std::vector<TQuRef<KYxDerivedParameterCopier>> CopiersOf(const ZOxSceneDoc& document)
{
    // A document without a design unit has no copiers; callers get an empty list and their loops
    // do nothing.
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(document.GetTQuDb());
    return owner ? owner->GetExternalParamMgr()->GetCopiers() : std::vector<TQuRef<KYxDerivedParameterCopier>>();
}

static JAxResult FindParameters(const KYxDerivedParameterCopier& copier, const ZOxSceneDoc& source,
                                std::vector<TQuRef<KYxScalar>>& found)
{
    const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(source.GetTQuDb());
    const std::vector<std::wstring> names = copier.GetSourceParameterNames();
    // The entries of found run parallel to the names, with null for a parameter that the source
    // lacks. Without a design unit they are all null, so the first name gets reported. With found
    // as {a, null, c} the distance from the beginning is 1, and the message tells names[1].
    found = unit ? copier.FindSources(unit->GetFragment()) : std::vector<TQuRef<KYxScalar>>(names.size());
    const auto lacking = std::ranges::find(found, TQuRef<KYxScalar>());
    return lacking == found.end()
               ? JAxResult()
               : JAxResult(MSG_QV_SOURCE_LACKS_PARAMETER, {source.GetTitle(), names[size_t(lacking - found.begin())]});
}

JAxResult QVxReplaceReferenceReq::ValidateInputs(ZOxSceneDoc* document)
{
    // The first replacement that can't be made ends the check, before _Execute has changed
    // anything in the document.
    for (const Replacement& replacement : m_replacements)
        if (const JAxResult error = Check(*document, replacement); error.IsError())
            return error;
    return {};
}

JAxResult QVxReplaceReferenceReq::Check(const ZOxSceneDoc& document, const Replacement& replacement)
{
    // These files are never opened as documents. If the document links the old file, the new one
    // is read as link content just to see whether that works; otherwise it has to yield a picture
    // that isn't empty.
    if (IsOfOtherProgram(replacement.file)) {
        if (!FindLinks(document, replacement.file).empty())
            return ZOxOleContent{.type = ZOxOleContent::Link, .file = replacement.newFile}.Read();
        return VOxTexture(0, replacement.newFile).GetImage().IsEmpty()
                   ? JAxResult(MSG_ZO_NO_PICTURE, {FromPath(ToPath(replacement.newFile).filename())})
                   : JAxResult();
    }
    ZOxDocManager& manager = *KAxUtil::GetDocManager();
    if (!ZOxDocManager::FindDocTemplate(replacement.newFile))
        return JAxResult(MSG_QV_NO_COMPONENT, {replacement.newFile});
    ZOxSceneDoc* found = nullptr;
    if (JAxResult error = QVxMemberRenewal::Load(replacement.newFile, found); error.IsError())
        return error;
    // Held from here on, even if one of the checks below refuses the file. _Execute relies on it:
    // there the document is only looked up among the open ones, not loaded again.
    m_keepsOpen.push_back(manager.KeepOpen(*found));

    if (!KYxComponent::Of(found->GetTQuDb()))
        return JAxResult(MSG_QV_NO_COMPONENT, {found->GetTitle()});
    // A file type of 0 says nothing about the old file, so the comparison is left out then.
    // Otherwise a part can't take the place of an assembly, for example.
    if (const int kind = JAxPath(replacement.file).GetFileType(); kind && kind != found->GetDocumentType())
        return JAxResult(MSG_QV_OTHER_KIND_OF_FILE, {replacement.newFile, replacement.file});
    // If the new file itself needs this document, directly or through others, the reference would
    // close a circle.
    if (manager.Needs(*found, document))
        return JAxResult(MSG_QV_FILE_IN_ITSELF, {found->GetTitle()});
    const std::wstring& state = replacement.newModelState;
    if (!state.empty() && !ZOxModelState::Has(*found, state))
        return JAxResult(MSG_ZO_NO_MODEL_STATE, {state});
    // A family member may only move to a file whose table has the family id that the member was
    // made from. A file without such a table is refused as well.
    if (const TQuRef<KYxFamilyMember> member = FindMember(document, replacement.file)) {
        const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(found);
        if (!table || table->GetFamilyId() != member->GetOrigin().familyId)
            return JAxResult(MSG_QV_MEMBER_OF_OTHER_FAMILY, {document.GetTitle(), found->GetTitle()});
    }
    // Only asks whether the new source has each parameter that is copied from the old one. What is
    // found is dropped here, and ReplaceParameterSources looks it up again.
    for (const TQuRef<KYxDerivedParameterCopier>& copier : CopiersOf(document)) {
        std::vector<TQuRef<KYxScalar>> parameters;
        if (copier->GetSource() == replacement.file)
            if (const JAxResult error = FindParameters(*copier, *found, parameters); error.IsError())
                return error;
    }
    return {};
}

JAxResult QVxReplaceReferenceReq::_Execute(ZOxSceneDoc* document)
{
    if (m_replacements.empty())
        return {}; // and no undo step
    // Pictures and links are exchanged by path alone, without regard to model states. The first
    // link that fails ends the whole request.
    for (const Replacement& each : m_replacements) {
        if (!IsOfOtherProgram(each.file))
            continue;
        ZOxAppearancePictures::Replace(*document, each.file, each.newFile);
        for (const ZOxOleClientItem* link : FindLinks(*document, each.file))
            if (const JAxResult error = QVxChangeOleLinkSourceRequest(link, each.newFile).Execute(document);
                error.IsError())
                return error;
    }
    // Has to be asked before SetFamilyFile below, after which the member no longer answers to the
    // old path. A single replacement of anything else, such as a component, is enough to make this
    // an ordinary change with a new revision.
    const auto isFamily = [&](const Replacement& each) { return FindMember(*document, each.file) != nullptr; };
    if (std::ranges::all_of(m_replacements, isFamily)) // the member is still as it was made
        ZOxDocumentChanges::Of(document->GetTQuDb())->KeepRevision();
    for (const Replacement& each : m_replacements)
        if (const TQuRef<KYxFamilyMember> member = FindMember(*document, each.file))
            member->SetFamilyFile(ZOxDocManager::GetWholePath(each.newFile));
    if (const JAxResult error = ReplaceParameterSources(*document); error.IsError())
        return error;
    // What remains depends on the component: an assembly has its instances exchanged, a part its
    // derived features. A document with neither is done at this point.
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    if (const auto assembly = TQuRefCast<KYxAssembly>(component))
        return ReplaceComponents(*assembly);
    const auto part = TQuRefCast<KYxPart>(component);
    return part ? ReplaceSources(*document, *part) : JAxResult();
}

// What a reference is to become; null: it stays.
const QVxReplaceReferenceReq::Replacement* QVxReplaceReferenceReq::Find(const std::wstring& file,
                                                                        const std::wstring& modelState) const
{
    // File and model state must both match, so an instance that shows the state "Short" isn't
    // touched by a replacement for the primary one. The result points into m_replacements and is
    // valid only as long as that list doesn't change.
    const std::wstring path = ZOxDocManager::GetWholePath(file);
    const auto found = std::ranges::find_if(m_replacements, [&](const Replacement& each) {
        return each.modelState == modelState && ZOxDocManager::GetWholePath(each.file) == path;
    });
    return found == m_replacements.end() ? nullptr : &*found;
}

const QVxReplaceReferenceReq::Replacement* QVxReplaceReferenceReq::Find(const KYxSourceLink& link) const
{
    // The link knows its state by number, while replacements go by name, so the name is fetched
    // from the source document. If that isn't loaded or lacks the state, the name stays empty,
    // which means the primary state.
    const ZOxSceneDoc* source = KAxDocUtil::DocumentOf(link.GetSourceUnit());
    const TQuRef<ZOxModelState> state = source ? ZOxModelState::Find(*source, link.GetSourceState()) : nullptr;
    return Find(link.GetSource(), state ? state->GetName() : std::wstring());
}

JAxResult QVxReplaceReferenceReq::ReplaceParameterSources(ZOxSceneDoc& document) const
{
    // CopiersOf returns a list of its own, so the loop doesn't depend on what the derive request
    // does to the copiers of the document.
    for (const TQuRef<KYxDerivedParameterCopier>& copier : CopiersOf(document)) {
        const Replacement* replacement = Find(*copier);
        const ZOxSceneDoc* const source =
            replacement ? KAxUtil::GetDocManager()->FindDocument(replacement->newFile) : nullptr;
        if (!source)
            continue;
        std::vector<TQuRef<KYxScalar>> parameters;
        if (const JAxResult error = FindParameters(*copier, *source, parameters); error.IsError())
            return error;
        JYxDeriveParamsRequest derive(*source, parameters, copier);
        derive.SetModelState(replacement->newModelState);
        if (const JAxResult error = derive.Execute(&document); error.IsError())
            return error;
    }
    return {};
}

// The components and bodies there that the assembly has painted.
static size_t CountPaintedPlaces(const KYxAssembly& assembly)
{
    const TQuDatabase& database = *TQu::DatabaseOf(&assembly);
    const TQuRef<KYxComponent> root = KYxComponent::Of(database);
    // An entry counts only if its place still leads to an occurrence, its appearance isn't empty
    // and, where it names a node, that node is a body of the component shown there. Entries whose
    // target has gone drop out, and that makes a second count smaller.
    return size_t(std::ranges::count_if(KYxAppearances::GetPainted(database), [&](const KYxPaintTarget& each) {
        const KYxOccurrencePath place = KYxOccurrenceUtil::GetPath(root, YAZxPassiveOccPath(each.place));
        const TQuRef<KYxComponent> shown = KYxOccurrenceUtil::GetComponent(place);
        return !place.IsEmpty() && !KYxAppearances::Get(database, each).IsEmpty() &&
               (!each.node || (shown && TQuRefCast<KYxBody>(shown->GetFragment()->GetNode(each.node))));
    }));
}

// Of the part's faces.
static size_t CountPaintedFaces(const KYxPart& part)
{
    // Each painted name is looked up in the geometry that the bodies have now, and names that find
    // no face are left out. Three names of which two lead to the same face count as 2.
    std::vector<VYxBODY> bodies;
    for (const TQuRef<KYxBody>& body : part.GetBodies())
        bodies.push_back(body->GetGeometry());
    std::set<_GeomId> painted; // one that is level with others has all their names
    for (const KYxPaintTarget& each : KYxAppearances::GetPainted(*TQu::DatabaseOf(&part)))
        if (const VYxFACE face(vyx::find_entity(bodies, each.face)); face)
            painted.insert(face.GetId());
    return painted.size();
}

JAxResult QVxReplaceReferenceReq::ReplaceComponents(KYxAssembly& assembly) const
{
    ZOxDocManager& manager = *KAxUtil::GetDocManager();
    // Both have to be taken before the first instance changes. Constraints that can't be measured
    // even now are removed, so that they aren't reported later as lost through the replacement.
    const size_t painted = CountPaintedPlaces(assembly);
    std::vector<TQuRef<KYxAssyConstraint>> effective = assembly.GetConstraints();
    std::erase_if(effective, [](const TQuRef<KYxAssyConstraint>& each) { return !each->Measure(); });
    for (const TQuRef<KYxComponentInstance>& instance : assembly.GetInstances()) {
        // The path of the document that is shown takes precedence; the file noted in the instance
        // serves where no document is there to ask.
        const ZOxSceneDoc* shown = KAxDocUtil::OriginalOf(instance->GetComponent());
        const std::wstring file = shown ? shown->GetPathName() : instance->GetFile();
        const Replacement* replacement = Find(file, instance->GetModelState());
        ZOxSceneDoc* const found = replacement ? manager.FindDocument(replacement->newFile) : nullptr;
        if (!found)
            continue;
        // Read while the instance still shows the old component. HoldByInterfaces needs the list
        // to attach the new component in the same way.
        const std::vector<KYxAssembly::HeldInterface> held = assembly.GetHeldInterfaces(instance);
        instance->TakeFile(ZOxDocManager::GetWholePath(found->GetPathName()));
        instance->SetModelState(replacement->newModelState);
        if (const JAxResult error = manager.ShowComponent(*instance, *found); error.IsError())
            return error;
        assembly.HoldByInterfaces(instance, held);
    }
    const JAxResult result = assembly.FollowPreview(); // undo takes back where it leaves them
    QVxTextProperties::UpdateAll(*TQu::DatabaseOf(&assembly));
    // In a replay nothing is posted, but the components have been exchanged and the texts updated
    // all the same.
    if (result.IsError() || KAxUtil::GetTranscriptMgr()->IsReplaying())
        return result;
    assembly.CheckConstraints().PostResult();
    // What is left could be measured before and can't be now. If 5 could and 3 still can, the
    // message gives the number 2; a single one is called by its name.
    std::erase_if(effective, [](const TQuRef<KYxAssyConstraint>& each) { return each->Measure().has_value(); });
    if (effective.size() == 1) // the components stay where they are
        JAxResult(MSG_QV_CONSTRAINT_LOST_FACES, {effective.front()->GetName()}).PostResult();
    else if (!effective.empty())
        JAxResult(MSG_QV_CONSTRAINTS_LOST_FACES, {std::to_wstring(effective.size())}).PostResult();
    // Compared before subtracting, because the counts are unsigned. With 4 before and 1 now the
    // message says 3; a higher count is no loss and stays unmentioned.
    if (const size_t left = CountPaintedPlaces(assembly); left < painted)
        JAxResult(MSG_QV_PAINTED_PLACES_LOST, {std::to_wstring(painted - left)}).PostResult();
    return result;
}

// A body of another part than before is known by its place among the bodies.
static JAxResult ChooseBody(KYxBaseSolidFeature& derived, const std::wstring& file, size_t place)
{
    const ZOxSceneDoc* document = KAxUtil::GetDocManager()->FindDocument(file);
    const auto source = document ? TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb())) : nullptr;
    // If the feature recognizes its body in the new source, that body stays the choice and the
    // place doesn't matter.
    if (!source || derived.FindSourceBody(*source->GetFragment()))
        return {};
    std::vector<TQuRef<KYxBody>> bodies = source->GetBodies();
    // Bodies without geometry are taken out first, so the place counts only those that can be
    // derived. If there are fewer than that, the feature keeps the body it had.
    std::erase_if(bodies, [](const TQuRef<KYxBody>& body) { return !body->GetGeometry(); });
    if (place >= bodies.size())
        return {};
    derived.SetSourceBody(*bodies[place]);
    return derived.SetGeometry(bodies[place]->GetGeometry()); // also where it looks the same: its faces are others
}

JAxResult QVxReplaceReferenceReq::ReplaceSources(ZOxSceneDoc& document, const KYxPart& part) const
{
    const size_t painted = CountPaintedFaces(part);
    // Counts for each replacement the derived features met so far. The first feature from a file
    // gets place 0, the second place 1, so two features don't fall back on the same body. The
    // number goes up even when ChooseBody has no use for it.
    std::map<const Replacement*, size_t> places;
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures()) {
        const auto base = TQuRefCast<KYxBaseSolidFeature>(feature);
        const Replacement* replacement = base && base->IsDerived() ? Find(*base) : nullptr;
        const ZOxSceneDoc* source =
            replacement ? KAxUtil::GetDocManager()->FindDocument(replacement->newFile) : nullptr;
        if (!source)
            continue;
        base->SetSource(ZOxDocManager::GetWholePath(replacement->newFile));
        const TQuRef<ZOxModelState> state = ZOxModelState::Find(*source, replacement->newModelState);
        base->SetSourceState(state ? state->GetRepID() : 0);
        if (const JAxResult error = ChooseBody(*base, replacement->newFile, places[replacement]++); error.IsError())
            return error;
    }
    // Runs only after the loop above has set all the sources, so that no update meets a part where
    // some features still point to an old file. Pictures and links were dealt with in _Execute.
    for (const Replacement& replacement : m_replacements) {
        if (IsOfOtherProgram(replacement.file))
            continue;
        if (const JAxResult error = MakeCounted<QVxUpdateDerivedReq>(replacement.newFile)->Execute(&document);
            error.IsError())
            return error;
    }
    // Counted after the updates, since only then do the bodies have the faces of the new sources.
    if (const size_t left = CountPaintedFaces(part); left < painted && !KAxUtil::GetTranscriptMgr()->IsReplaying())
        JAxResult(MSG_QV_PAINTED_FACES_LOST, {std::to_wstring(painted - left)}).PostResult();
    return {};
}
