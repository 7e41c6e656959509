// What the user picks, what it showed then, and the change request that all this describes.
#include "Command/Input/WAxSelect.h"
#include "Command/Material/AdjustAppearanceInteractor.h"
#include "Command/Material/MaterialDispatcher.h"
#include "Command/Material/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "KU/SelectAdjustor.h"
#include "QvSrv/Appearance/AppearanceRequests.h"
#include "QvSrv/Appearance/PaintTargets.h"
#include "QvSrv/Appearance/TavrineUtil.h"
#include "QvSrv/Assembly/AssemblyUtil.h"
#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "QvVoObjects/PathUtil.h"
#include "Request/Material/AdjustAppearanceReq.h"
#include "Scene/Part/FaceFilter.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Interaction/Choice.h"

#include <algorithm>

namespace {
// The assembly has given the component an appearance, and nothing in it another one.
bool IsPaintedAsOne(ZOxSceneDoc& assembly, const SmartPtr<ZOxSelection>& component)
{
    // The whole list has to match, so a part of the component with another appearance makes the
    // two differ. The test for empty must come first, as the first target is read after it.
    const std::vector<KYxPaintTarget> targets = QVxFindPaintTargets(assembly, {component});
    return !targets.empty() && QVxFindPaintedIn(assembly.GetTQuDb(), targets[0]) == targets;
}

// A click on an edge means the body.
class EdgeToBodyAdjustor : public ZOxSelectAdjustor
{
public:
    // Builds a new set and writes it back to the one passed in. Two edges of one body and then a
    // face come out as the body and the face.
    void Adjust(SmartPtr<ZOxSelectionSet> candidates) override
    {
        const auto adjusted = MakeCounted<ZOxSelectionSet>();
        for (SmartPtr<ZOxSelection> candidate : candidates->GetSelections()) {
            const auto edge = DynamicCast<QIxEdgeSelection>(candidate);
            // An edge without a node or a body to stand for stays an edge.
            if (edge && edge->GetBodyNode() && edge->GetBodyNode()->GetBody())
                candidate = MakeCounted<QIxBodySelection>(edge->GetBodyNode(), edge->GetPath(), edge->ClosestPoint());
            if (!adjusted->Contains(candidate)) // in the place of its first edge
                adjusted->Add(candidate);
        }
        candidates->SetSelections(adjusted);
    }
};

// Null for whatever isn't a body, so callers also use it to tell the kind of a pick.
TQuRef<KYxBody> GetBody(const SmartPtr<ZOxSelection>& selection)
{
    const auto body = DynamicCast<QIxBodySelection>(selection);
    return body && body->BodyNode() ? body->BodyNode()->GetBody() : nullptr;
}

// A document selection has a part only if its component is one; that of a subassembly gives null.
TQuRef<KYxPart> GetPart(const SmartPtr<ZOxSelection>& selection)
{
    if (const auto ofPart = DynamicCast<QIxPartSelectionBase>(selection))
        return ofPart->GetPart();
    const auto document = DynamicCast<QVxDocSelection>(selection);
    return document ? TQuRefCast<KYxPart>(document->GetComponent()) : nullptr;
}

VYxFACE GetFace(const SmartPtr<ZOxSelection>& selection)
{
    const auto face = DynamicCast<QIxFaceSelection>(selection);
    return face ? face->Face() : VYxFACE();
}

// Of the whole part it is that of the first body which shows what the part does.
KYxTextureMapping GetMapping(const SmartPtr<ZOxSelection>& selection, bool isWholePart)
{
    // For a whole part this gives way to the part's own choice below, if there is one. With no
    // body at all the default mapping is returned.
    TQuRef<KYxBody> body = GetBody(selection);
    if (const TQuRef<KYxPart> part = isWholePart ? GetPart(selection) : nullptr)
        if (const std::vector<TQuRef<KYxBody>> bodies = QVxFindBodiesLikePart(*part); !bodies.empty())
            body = bodies.front();
    return body ? KYxAppearances::GetMapping(*body) : KYxTextureMapping();
}
} // namespace

// --- Picking ---------------------------------------------------------------------------------------------------------

bool WAxAdjustAppearanceInteractor::OnSelection(WAxEventArgs& args)
{
    // On a change the records are brought up to date first, because the style, the mapping options
    // and the preview that follow depend on the picks.
    switch (args.Event()) {
    case WAxEventArgs::Changed:
        OnSelect(&args);
        // As long as no appearance is chosen, a pick supplies one; after that, picks only receive
        // it.
        if (!m_isAppearanceChosen)
            GetStyleFromSelection();
        SetMappingOptions();
        EnableColors(!Selections().empty());
        UpdatePreview();
        break;
    case WAxEventArgs::AddAreaSelectFilters:
        if (SceneDocType() == QOxDocument::PartDocument)
            static_cast<WAxSelectAddAreaSelectFilterEventArgs&>(args).Add(MakeCounted<QIxFaceFilter>(
                QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies | QIxFaceFilter::CompositeBodies));
        break;
    case WAxEventArgs::PreHighlight:
        OnPreHighlight(args);
        break;
    default:
        break;
    }
    if (const auto* end = dynamic_cast<const WAxDeactivatedEventArgs*>(&args)) {
        // The preview is updated when the user goes on to another input, but not when nothing
        // follows. Returning here leaves the selector state of the input alone.
        args.SetFlag(WAxEventArgs::UpdatesPreview, end->ActivatingInput() != nullptr);
        return false;
    }
    // Tried at each event that gets this far, as the state may be absent or of another kind. An
    // adjustor that is already there is kept.
    if (auto* state = dynamic_cast<QVxSelectorState*>(m_select->SelectorState()); state && !state->GetAdjustor())
        state->SetAdjustor(std::make_shared<EdgeToBodyAdjustor>());
    ShowStep();
    return args.Event() == WAxEventArgs::Changed;
}

// Picking has two steps, told apart by m_isAppearanceChosen: take an appearance from a pick, then
// give it to more. Prompt and cursor follow that flag, so this has to run again once it changes.
void WAxAdjustAppearanceInteractor::ShowStep()
{
    const uint32_t prompt = m_isAppearanceChosen ? MSG_PICK_MORE_FOR_APPEARANCE : MSG_PICK_FOR_APPEARANCE;
    m_select->Prompt(JAxUtil::LoadJAxMessage(prompt));
    auto* state = dynamic_cast<QVxSelectorState*>(m_select->SelectorState());
    if (!state)
        return;
    state->SetCursorShape(m_isAppearanceChosen ? IDC_PAINT_APPEARANCE : IDC_TAKE_APPEARANCE);
    // The status is set up anew only while picking is active, so that another input isn't
    // disturbed.
    if (ActiveInput() == m_select)
        state->InitStatus();
}

// Without the utility nothing can be ruled out, so everything is accepted.
bool WAxAdjustAppearanceInteractor::CanTake(const SmartPtr<ZOxSelection>& selection) const
{
    const auto* const util = TQu::StaticInterfaceSet().Find<QOxAssemblyUIUtil>(JAxGuidForQOxAssemblyUIUtil);
    return !util || !util->HasNoSurfaces(selection);
}

// An occurrence is ruled out even where it passes for a document selection: it is a component at
// its place, not the document as a whole.
bool WAxAdjustAppearanceInteractor::IsWholePart(const SmartPtr<ZOxSelection>& selection)
{
    return selection->IsA<QIxPartSelection>() ||
           (selection->IsA<QVxDocSelection>() && !selection->IsA<WOxOccurrenceSelection>());
}

// Turns a candidate down while the mouse is over it. OnSelect tests again, for picks that don't
// come this way.
void WAxAdjustAppearanceInteractor::OnPreHighlight(WAxEventArgs& args)
{
    if (auto* pick = dynamic_cast<WAxSelectPickEventArgs*>(&args); pick && !CanTake(pick->Candidate()))
        pick->Reject();
}

// Keeps m_pickRecords in step with the selection: a removed pick loses its record and an added one
// gets what it shows at that moment. Null or another kind of event only ends the preview.
void WAxAdjustAppearanceInteractor::OnSelect(WAxEventArgs* args)
{
    CancelPreview(); // what the picks show by themselves counts
    if (const auto* change = dynamic_cast<const WAxSelectChangedEventArgs*>(args)) {
        for (const SmartPtr<ZOxSelection>& selection : change->Removed())
            m_pickRecords.erase(selection);
        for (const SmartPtr<ZOxSelection>& selection : change->Added()) {
            // A pick that can't be taken leaves the selection again and gets no record.
            if (CanTake(selection))
                m_pickRecords.emplace(selection, MakePickRecord(selection));
            else
                SelectionSet()->Remove(selection);
        }
    }
}

// --- What the picks show ---------------------------------------------------------------------------------------------

WAxAdjustAppearanceInteractor::PickRecord
WAxAdjustAppearanceInteractor::MakePickRecord(const SmartPtr<ZOxSelection>& selection) const
{
    // Reads what is shown now, which is why OnSelect ends the preview before it asks for a record.
    const KYxShownAppearance shown = QVxTavrineUtil::GetShownAppearance(selection);
    PickRecord record{.appearanceName = shown.GetName()};
    // Such a component doesn't have its look from the assembly alone. WouldChange then counts
    // giving it the same appearance as a change.
    record.isInherited = selection->IsA<WOxOccurrenceSelection>() && !IsPaintedAsOne(*SceneDoc(), selection);
    // For a face with a rotated style the alignment and the axis keep their defaults; they matter
    // only to the mappings below.
    if (const VYxFACE face = GetFace(selection); face && FaceHasRotateStyle(face)) {
        record.mapping = AlignDirection;
    } else {
        const KYxTextureMapping mapping = GetMapping(selection, IsWholePart(selection));
        record.mapping = GetMappingOf(mapping.type);
        const bool hasOwnAxis = !(mapping.transform == PkGeMatrix3d::kIdentity);
        // Two neighbouring axis values share an entry of the choice: 0 and 1 give 0, 2 and 3 give
        // 1, 4 and 5 give 2. Any transform but the identity means a custom axis instead.
        record.alignment = hasOwnAxis ? kCustomAxis : int(mapping.axis / 2);
        // The direction is where the transform takes the Z axis; with the identity it is Z itself.
        record.axis = mapping.transform * PkGeVector3d::kZAxis;
    }
    return record;
}

// Takes over what the first pick shows; the others aren't asked. True means that the chosen name
// is another one than before, so picking something with the same appearance gives false.
bool WAxAdjustAppearanceInteractor::GetStyleFromSelection()
{
    const ZOxSelectionSet::List picks = Selections();
    if (picks.empty())
        return false;
    Info shown(QVxTavrineUtil::GetAppearanceAssetFromSelectedObject(picks.front())), own;
    const std::wstring name = shown.GetUIName(), before = GetChosenName();
    // An appearance without a name can't be taken, so the selection is emptied for another try.
    if (name.empty()) {
        ClearSelections();
        return false;
    }
    // A component may show another appearance than that which has the name here.
    if (MaterialInfoFromString(name, own) && own.instance->GetData().HasSameContents(shown.instance->GetData())) {
        // Name and contents both agree, so what is known here under the name is used as it stands.
        ShowName(name);
        SetStyle(own);
    } else if (GetEditAsset(&shown)) {
        // Contents that differ, or a name unknown here, go into an editable copy, which then
        // serves as the style. If none can be made, the earlier choice stays.
        SetStyle(Info(m_editCopy));
    }
    return GetChosenName() != before;
}

// Without changes in the dispatcher it takes at least one pick, and either an edited copy or a
// record with another name than the chosen one. Mapping and axis are compared in WouldChange.
bool WAxAdjustAppearanceInteractor::AppearanceChangesPending()
{
    if (GetDispatcher()->ChangesPending())
        return true;
    const ZOxSelectionSet::List picks = Selections();
    return !picks.empty() && (m_editCopy || std::ranges::any_of(m_pickRecords, [&](const auto& record) {
                                  return record.second.appearanceName != GetChosenName();
                              }));
}

bool WAxAdjustAppearanceInteractor::WouldChange(const SmartPtr<ZOxSelection>& selection) const
{
    // What resolves to no paint target can't receive an appearance.
    if (QVxFindPaintTargets(*SceneDoc(), {selection}).empty())
        return false;
    const auto known = m_pickRecords.find(selection);
    // A pick that has no record yet is measured on the spot.
    const PickRecord record = known != m_pickRecords.end() ? known->second : MakePickRecord(selection);
    const int mapping = m_mappingChoice->Get();
    const bool hasAxis = mapping == CylindricalMapping || mapping == SphericalMapping;
    const int alignment = m_alignmentChoice->Get();
    // Directions are compared only for the custom entry. If record and choice both say entry 1,
    // they agree whatever m_customAxis holds.
    const bool isAnotherAxis =
        record.alignment != alignment || (alignment == kCustomAxis && !record.axis.isEqualTo(m_customAxis));
    // The axis counts only for the two mappings that have one: with a box mapping, another
    // alignment in the choice is no change.
    return record.appearanceName != GetChosenName() || record.mapping != mapping || record.isInherited ||
           (hasAxis && isAnotherAxis);
}

bool WAxAdjustAppearanceInteractor::IsOKEnabled() const
{
    const ZOxSelectionSet::List picks = Selections();
    if (!WAxTavrineInteractor::IsOKEnabled() || !m_isAppearanceChosen || picks.empty())
        return false;
    // An edited copy is reason enough. Otherwise one pick that would change is needed, and the
    // rest may already be as wanted.
    return m_editCopy || std::ranges::any_of(picks, [&](const auto& pick) { return WouldChange(pick); });
}

// --- The request -----------------------------------------------------------------------------------------------------

void WAxAdjustAppearanceInteractor::CancelPreview()
{
    // The dispatcher's preview and the name kept for it end together, so the name can't outlast
    // what it describes.
    GetDispatcher()->CancelPreview();
    m_previewName.clear();
}

QVxTavrineStyleData WAxAdjustAppearanceInteractor::GetStyleData() const
{
    // Without an edited copy the asset of the chosen style is used, or null if there is no such
    // style; the callers test for that. With a copy, the property sets of its source and of itself
    // are added.
    if (!m_editCopy) {
        const TQuRef<ZOxRenderingStyle> style = FindStyle(GetChosenName());
        return {style ? style->GetAsset() : nullptr};
    }
    QVxTavrineStyleData data{m_editCopy};
    KUxTavrineUtil::GetAssetPropDataSet(m_editSource, m_editCopy, data.oldSet, data.newSet);
    return data;
}

SmartPtr<ZOxChangeRequest> WAxAdjustAppearanceInteractor::DoCreateRequest(PreviewType type)
{
    if (type != Final) // the dispatcher makes the previews
        return nullptr;
    // Ends the preview before the picks are read, so that the request describes a change to the
    // document and not to what the preview shows.
    CancelPreview();
    if (GetChosenName().empty())
        return nullptr;
    const KUxTavrineLib* library = ZOxMaterialUIMgr::Get().GetSelectedLibInfo(ZOxMaterialUIMgr::Appearance);
    // With no library selected the id is empty and is passed on like that.
    const std::wstring libraryId = library ? library->GetLibraryId() : std::wstring();
    switch (SceneDocType()) {
    case QOxDocument::PartDocument:
        return MakePartRequest(libraryId);
    case QOxDocument::AssemblyDocument:
        return MakeAssemblyRequest(libraryId);
    default:
        return nullptr;
    }
}

// Sorts the picks by kind and puts them all into one request, so the whole choice is a single
// change. Null comes back if there is no asset or if none of the picks is of use.
SmartPtr<ZOxChangeRequest> WAxAdjustAppearanceInteractor::MakePartRequest(const std::wstring& library)
{
    const QVxTavrineStyleData data = GetStyleData();
    TQuRef<KYxPart> part;
    bool isWholePart = false, isMapped = false;
    std::vector<TQuRef<KYxFeature>> features;
    std::vector<TQuRef<KYxClientFeature>> clientFeatures;
    std::vector<TQuRef<KYxBody>> bodies;
    std::vector<VYxFACE> faces;
    std::vector<TQuRef<KYxMeshFeature>> meshes;
    for (const SmartPtr<ZOxSelection>& pick : Selections()) {
        const TQuRef<KYxPart> ofPick = GetPart(pick);
        // Picks that belong to no part are passed over. The part of the last one left goes with
        // the whole part, the features and the client features, so the picks must all be of the
        // same part.
        if (!ofPick)
            continue;
        part = ofPick;
        // The first test that fits decides. That for plain features comes last, after client
        // features, folders and meshes have had their own.
        if (IsWholePart(pick)) {
            isWholePart = true;
            // Remembers that something picked has a mapping now, which may have to be taken away
            // below.
            isMapped |= GetMapping(pick, true).type != MeshTextureData::NoMap;
        } else if (const TQuRef<KYxBody> body = GetBody(pick)) {
            bodies.push_back(body);
            isMapped |= GetMapping(pick, false).type != MeshTextureData::NoMap;
        } else if (const VYxFACE face = GetFace(pick)) {
            faces.push_back(face);
        } else if (const auto client = DynamicCast<QIxClientFeatureSelection>(pick)) {
            clientFeatures.push_back(client->GetClientFeature());
        } else if (const auto folder = DynamicCast<QIxBrowserCollectorSelection>(pick)) {
            // A folder stands for the features in it, which join those picked one by one.
            std::ranges::copy(folder->GetCollector()->GetFeatures(), std::back_inserter(features));
        } else if (const auto mesh = DynamicCast<QVxMeshFeatureSelection>(pick)) {
            meshes.push_back(mesh->GetFeature());
        } else if (const auto feature = DynamicCast<QIxFeatureSelection>(pick)) {
            features.push_back(feature->Feature());
        }
    }
    const bool isNothing =
        !isWholePart && features.empty() && clientFeatures.empty() && bodies.empty() && faces.empty() && meshes.empty();
    if (!data.asset || isNothing)
        return nullptr;

    const int mapping = m_mappingChoice->Get();
    // True from the box to the spherical mapping, so it depends on the order of these enum values.
    const bool maps = mapping >= BoxMapping && mapping <= SphericalMapping;
    auto request = MakeCounted<QVxAdjustAppearanceReq>(library, data);
    if (isWholePart)
        request->SetApplyToPart(part);
    if (!features.empty())
        request->SetFeatures(features, part);
    if (!clientFeatures.empty())
        request->SetClientFeatures(clientFeatures, part);
    if (!bodies.empty())
        request->SetBodies(bodies);
    // If the choice isn't one of these mappings and nothing picked had one, the request gets no
    // texture parameters at all.
    if (maps || isMapped) // "Automatic" takes away what a body has
        request->SetTextureParameters(MakeTextureParameters(TextureMappingType(mapping), kChosenAlignment));
    if (!faces.empty()) {
        request->SetFaces(faces);
        request->SetAlignFaces(mapping == AlignDirection);
    }
    if (!meshes.empty())
        request->SetMeshFeatures(meshes);
    return request;
}

// Here the picks become paint targets instead of being sorted by kind, and everything goes into
// one composite. Null comes back without an asset or a target.
SmartPtr<ZOxChangeRequest> WAxAdjustAppearanceInteractor::MakeAssemblyRequest(const std::wstring& library)
{
    const QVxTavrineStyleData data = GetStyleData();
    const std::vector<KYxPaintTarget> targets = QVxFindPaintTargets(*SceneDoc(), Selections());
    if (!data.asset || targets.empty())
        return nullptr;
    const auto all = JYxCompositeRequests::CreateAppearanceChangeRequest();
    // The paint request names the appearance instead of carrying it, so a style for the edited
    // copy has to be created first. The order of the two requests must stay.
    if (m_editCopy)
        all->AddRequest(
            MakeCounted<QVxCreateTavrineStyleReq>(KUxStylesManager::c_RenderingCollection, library, m_editCopy));
    all->AddRequest(MakeCounted<QVxPaintReq>(data.asset->GetUIName(), targets, library));
    return all;
}
