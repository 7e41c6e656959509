/*
 * Records how faces, features, bodies and placed components of a document are painted, and decides
 * which paint is seen. The paints lie in one helper per database: Need makes it at the first
 * write, while readers call Find and take a missing one for unpainted. Set stores a paint with the
 * births of its place, and Get returns it only while these still fit. KYxShownAppearance asks for
 * one target after another, from the face and its features over assembly and body to the part and
 * its material, and takes the first paint it finds.
 */
#include "ky/Part/Appearances.h"

#include "JOData/Material.h"
#include "KU/StyleUse.h"
#include "KU/StylesManager.h"
#include "KU/TavrineUtil.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/FaceMap.h"
#include "ky/Part/MeshFeature.h"
#include "ky/Part/Part.h"
#include "tqu/Unrecorded.h"
#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(KYxAppearances, TQuIDed)

static uint64_t s_changes = 0;

// --- What is painted -------------------------------------------------------------------------------------------------

KYxPaintTarget KYxPaintTarget::Of(const KYxOccurrencePath& path, const TQuRef<KYxBody>& body)
{
    // Node 0 means that no body is named: the target is then the component at the end of the path
    // or, when the path is empty too, the part itself.
    KYxPaintTarget target{.node = body ? body->GetNodeId() : 0};
    for (const TQuRef<KYxComponentInstance>& instance : path)
        target.place.push_back(instance->GetId());
    return target;
}

// A style that something shows can't be purged, and replacing it changes what is seen.
class KYxAppearances::Use : public QOxStyleUse, public TQuInterface
{
public:
    // The database is asked for while KYxAppearances is still being constructed, so it must be
    // known by then.
    explicit Use(KYxAppearances& all)
        : TQuInterface(*TQu::DatabaseOf(&all), GetGuid(KUxStylesManager::c_RenderingCollection)), m_all(all)
    {
    }

    size_t CountUses(const ZOxStyle& style) const override
    {
        // Paints kept for a view count beside the current ones, since ShowKept can bring them
        // back; those whose view is gone don't.
        size_t uses =
            std::ranges::count_if(m_all.m_paints, [&](const auto& each) { return each.second.style.get() == &style; });
        for (const KYxViewPaints& kept : m_all.m_kept)
            if (kept.view)
                uses +=
                    std::ranges::count(kept.paints, &style, [](const auto& each) { return each.paint.style.get(); });
        return uses;
    }
    void Replace(const ZOxStyle& style, const TQuRef<ZOxStyle>& by) override
    {
        // Runs over a copy of the map, because Set changes the original within the loop.
        for (auto [target, paint] : std::map(m_all.m_paints.Get()))
            if (paint.style.get() == &style) {
                // A replacement that is no rendering style leaves the paint without a style.
                paint.style = TQuRefCast<ZOxRenderingStyle>(by);
                m_all.m_paints.Set(target, paint);
            }
        for (size_t i = 0; i < m_all.m_kept.size(); ++i) {
            KYxViewPaints kept = m_all.m_kept[i];
            for (KYxViewPaints::Paint& each : kept.paints)
                if (each.paint.style.get() == &style)
                    each.paint.style = TQuRefCast<ZOxRenderingStyle>(by);
            // Entries are changed as copies and written back through Set only when they differ, so
            // that lists without this style stay untouched.
            if (kept != m_all.m_kept[i])
                m_all.m_kept.Set(i, std::move(kept));
        }
    }

private:
    KYxAppearances& m_all;
};

KYxAppearances::KYxAppearances() : m_use(std::make_unique<Use>(*this)) {}
KYxAppearances::~KYxAppearances() = default;

void KYxAppearances::OnMemberChanged()
{
    ++s_changes;
}

uint64_t KYxAppearances::GetState()
{
    // Changes of paints, styles and collections all go into one sum, so a caller that remembers it
    // needs a single comparison to learn that looks may be out of date. s_changes is shared by all
    // documents, so a change in one alters the state for the others too.
    return s_changes + ZOxTavrineStyleBase::GetChangeCount() + ZOxStylesCollection::GetChangeCount();
}

KYxAppearances* KYxAppearances::Find(const TQuDatabase& database)
{
    return database.MainSegment().FindHelper<KYxAppearances>().get();
}

KYxAppearances& KYxAppearances::Need(TQuDatabase& database)
{
    if (KYxAppearances* known = Find(database))
        return *known;
    const TQuUnrecorded unrecorded; // undo takes away what is in it, and leaves the empty list
    return *TQuNew<KYxAppearances>(database.MainSegment());
}

const KYxPaint* KYxAppearances::FindFace(const _GeomId& face) const
{
    return kyx::FindOfFace(*TQu::DatabaseOf(this), m_paints.Get(), face, std::mem_fn(&KYxPaintTarget::face),
                           [](const _GeomId& id) { return KYxPaintTarget{.face = id}; });
}

static KYxOccurrencePath GetPlace(const TQuDatabase& database, const KYxPaintTarget& target)
{
    return KYxOccurrenceUtil::GetPath(KYxComponent::Of(database), YAZxPassiveOccPath(target.place));
}

KYxPaint KYxAppearances::Get(const TQuDatabase& database, const KYxPaintTarget& target)
{
    const KYxAppearances* all = Find(database);
    const KYxPaint* paint = !all                    ? nullptr
                            : target.face.IsEmpty() ? all->m_paints.Find(target)
                                                    : all->FindFace(target.face);
    // A paint on a place counts only while the births along the way are those that Set noted, so
    // that another component found there under the same ids doesn't take it over. Targets in the
    // document itself skip this check. Whatever doesn't fit comes back as an empty paint, and
    // callers need to test nothing else.
    const bool isThere =
        paint && !paint->IsEmpty() &&
        (target.place.empty() || KYxOccurrenceNode::HasBirths(GetPlace(database, target), target.node, paint->births));
    return isThere ? *paint : KYxPaint();
}

void KYxAppearances::Set(TQuDatabase& database, const KYxPaintTarget& target, const KYxPaint& paint)
{
    // Note can return further names for a face; they are painted and cleared together with the
    // given one.
    std::vector<KYxPaintTarget> targets{target};
    if (!target.face.IsEmpty())
        for (const _GeomId& name : KYxPiecePlaces::Note(database, target.face))
            targets.push_back({.face = name});
    if (!paint.IsEmpty()) {
        KYxPaint kept = paint;
        kept.births = KYxOccurrenceNode::GetBirths(GetPlace(database, target), target.node);
        for (const KYxPaintTarget& each : targets)
            Need(database).m_paints.Set(each, kept);
    } else if (KYxAppearances* all = Find(database)) {
        // All names are erased before any is checked, as one still waiting could lend its paint to
        // another. Where Get finds a paint even then, through an entry that FindFace reaches, an
        // entry AsFeature is stored for the name itself.
        for (const KYxPaintTarget& each : targets)
            all->m_paints.Erase(each);
        for (const KYxPaintTarget& each : targets)
            if (!Get(database, each).IsEmpty())
                all->m_paints.Set(each, {.kind = KYxPaint::AsFeature});
    }
}

std::vector<KYxPaintTarget> KYxAppearances::GetPainted(const TQuDatabase& database)
{
    std::vector<KYxPaintTarget> painted;
    if (const KYxAppearances* all = Find(database))
        for (const auto& [target, paint] : all->m_paints)
            if (!paint.IsEmpty())
                painted.push_back(target);
    return painted;
}

bool KYxAppearances::HasPainted(const TQuDatabase& database)
{
    const KYxAppearances* all = Find(database);
    return all && !all->m_paints.empty();
}

bool KYxAppearances::HasPaintedPlaces(const TQuDatabase& database)
{
    const KYxAppearances* all = Find(database); // targets without a place come first
    // The last target in the order of the map is enough: if it has no place, none has.
    return all && !all->m_paints.empty() && !all->m_paints.Get().rbegin()->first.place.empty();
}

std::vector<KYxViewPaints::Paint> KYxAppearances::GetPaintedPlaces(const TQuDatabase& database)
{
    std::vector<KYxViewPaints::Paint> painted;
    if (const KYxAppearances* all = Find(database))
        for (const auto& [target, paint] : all->m_paints)
            if (!target.place.empty())
                painted.push_back({target, paint});
    return painted;
}

const KYxViewPaints* KYxAppearances::FindKept(const TQuIDed& view)
{
    const KYxAppearances* all = Find(*TQu::DatabaseOf(&view));
    if (!all)
        return nullptr;
    // The result points into m_kept. Keep and ShowKept get the index from its distance to the
    // front, so it must be used before the list changes.
    const auto found = std::ranges::find(all->m_kept, &view, [](const KYxViewPaints& kept) { return kept.view.get(); });
    return found == all->m_kept.end() ? nullptr : &*found;
}

void KYxAppearances::Keep(const KYxViewPaints& kept)
{
    KYxAppearances& all = Need(*TQu::DatabaseOf(kept.view));
    // There is one entry per view: a later call replaces the earlier one.
    if (const KYxViewPaints* before = FindKept(*kept.view))
        all.m_kept.Set(size_t(before - &all.m_kept.front()), kept);
    else
        all.m_kept.push_back(kept);
}

void KYxAppearances::ShowKept(const TQuIDed& view)
{
    const KYxViewPaints* found = FindKept(view);
    if (!found)
        return;
    TQuDatabase& database = *TQu::DatabaseOf(&view);
    KYxAppearances& all = Need(database);
    // Copied, because found points into the list from which the entry is erased next.
    const KYxViewPaints kept = *found;
    all.m_kept.Erase(size_t(found - &all.m_kept.front()));
    // Current paints on places go first, also those that the view doesn't have. The kept ones are
    // then written directly and not through Set, which would note the births of today instead of
    // those kept.
    for (const KYxViewPaints::Paint& seen : GetPaintedPlaces(database))
        all.m_paints.Erase(seen.target);
    for (const KYxViewPaints::Paint& each : kept.paints)
        all.m_paints.Set(each.target, each.paint);
}

KYxTextureMapping KYxAppearances::GetMapping(const KYxBody& body)
{
    const KYxAppearances* all = Find(*TQu::DatabaseOf(&body));
    const KYxTextureMapping* mapping = all ? all->m_mappings.Find(body.GetNodeId()) : nullptr;
    return mapping ? *mapping : KYxTextureMapping();
}

void KYxAppearances::SetMapping(const KYxBody& body, const KYxTextureMapping& mapping)
{
    if (mapping == GetMapping(body))
        return;
    KYxAppearances& all = Need(*TQu::DatabaseOf(&body));
    // A mapping without a type is stored as no entry, for which GetMapping returns the default.
    if (mapping.type)
        all.m_mappings.Set(body.GetNodeId(), mapping);
    else
        all.m_mappings.Erase(body.GetNodeId());
}

// --- What is seen ----------------------------------------------------------------------------------------------------

JOxMaterial KYxLook::GetMaterial() const
{
    return appearance ? JOxMaterial(KUxTavrineUtil::GetAppearanceColor(appearance)) : JOxMaterial();
}

KUxTavrineAssetPtr KYxShownAppearance::GetAsset() const
{
    // Made once, at first need, and shared by whatever has no style or a style without an asset.
    static const KUxTavrineAssetPtr grey = [] {
        KUxTavrineAssetPtr asset = KUxTavrineUtil::MakeAppearance(L"Default", JOxMaterial().GetColor());
        asset->Fix();
        return asset;
    }();
    const KUxTavrineAssetPtr asset = style ? style->GetAsset() : nullptr;
    return asset ? asset : grey;
}

JOxColor KYxShownAppearance::GetColor() const
{
    return KUxTavrineUtil::GetAppearanceColor(GetAsset());
}

namespace {
using Shown = KYxShownAppearance;

Shown Show(Shown::ESource source, const KYxPaint& paint)
{
    return {source, paint.style, paint.kind == KYxPaint::TurnedStyle};
}

// The feature that made the face; of a copy also the one that made the original.
KYxPaint PaintOfFeatures(const TQuDatabase& database, const VYxFACE& face)
{
    KYxPaint paint;
    const std::string name = face.GetId().text;
    // Reads ids from the name, the first behind one leading character, the next behind a colon.
    // For F12:7 node 12 is asked, then 7 if 12 has no paint. The search ends at the first paint,
    // or where no digit stands.
    for (size_t at = 1; paint.IsEmpty() && at < name.size() && std::isdigit(static_cast<unsigned char>(name[at]));) {
        paint = KYxAppearances::Get(database, {.node = uint32_t(std::strtoul(name.c_str() + at, nullptr, 10))});
        const size_t original = name.find(':', at);
        at = original == std::string::npos ? name.size() : original + 1;
    }
    return paint;
}
} // namespace

KYxShownAppearance KYxShownAppearance::InAssembly(const KYxOccurrencePath& path, uint32_t body)
{
    // Starts at the outermost assembly, so a paint given further out wins over one given further
    // in. Targets are relative to the document that holds the paint, so the path is cut to begin
    // there.
    for (size_t outer = 0; outer < path.GetCount(); ++outer) {
        const TQuDatabase& assembly = *TQu::DatabaseOf(path[outer]);
        if (!KYxAppearances::HasPaintedPlaces(assembly))
            continue;
        KYxPaintTarget target =
            KYxPaintTarget::Of(KYxOccurrencePath({path.begin() + std::ptrdiff_t(outer), path.end()}));
        // The body itself is asked before the components around it.
        target.node = body;
        if (const KYxPaint paint = body ? KYxAppearances::Get(assembly, target) : KYxPaint(); !paint.IsEmpty())
            return Show(BodyInAssembly, paint);
        // The path is shortened from its inner end: for A, B, C it asks for C within B within A,
        // then B within A, then A. Within one assembly the innermost painted component wins.
        for (target.node = 0; !target.place.empty(); target.place.pop_back())
            if (const KYxPaint paint = KYxAppearances::Get(assembly, target); !paint.IsEmpty())
                return Show(Component, paint);
    }
    return {};
}

KYxShownAppearance KYxShownAppearance::Of(const TQuRef<KYxComponent>& component, const KYxOccurrencePath& path)
{
    // The place comes before the part's own paint, so one part can look different in each place.
    // It is asked even when there is no component.
    if (const KYxShownAppearance placed = InAssembly(path); placed.source != Nothing)
        return placed;
    if (!component)
        return {};
    const TQuDatabase& database = *TQu::DatabaseOf(component);
    if (const KYxPaint paint = KYxAppearances::Get(database, {}); !paint.IsEmpty())
        return Show(Part, paint);
    // The active material counts only when neither place nor part is painted, and only if it has a
    // rendering style.
    const TQuRef<ZOxMaterialStyle> material = ZOxMaterialStyle::GetActive(database);
    const TQuRef<ZOxRenderingStyle> style = material ? material->GetRenderingStyle() : nullptr;
    return style ? KYxShownAppearance{Material, style} : KYxShownAppearance();
}

KYxShownAppearance KYxShownAppearance::Of(const KYxBody& body, const VYxFACE& face, const KYxOccurrencePath& path)
{
    const TQuDatabase& database = *TQu::DatabaseOf(&body);
    const KYxPaint ofFace = face ? KYxAppearances::Get(database, KYxPaintTarget::Of(face)) : KYxPaint();
    // Some kinds on a face redirect the search. AsSurface ends it without a style, so GetAsset
    // falls back to grey; AsPart passes over features and body; AsBody passes over the features
    // alone.
    if (ofFace.kind == KYxPaint::AsSurface)
        return {.source = Face};
    if (ofFace.kind == KYxPaint::AsPart)
        return Of(body.GetPart(), path);
    if (!ofFace.IsEmpty() && ofFace.kind != KYxPaint::AsBody)
        return Show(Face, ofFace);
    if (face && ofFace.IsEmpty())
        if (const KYxPaint paint = PaintOfFeatures(database, face); !paint.IsEmpty())
            return Show(Feature, paint);

    // Comes after face and features, so an assembly's paint covers that of body and part but
    // leaves faces painted in the part as they are.
    if (const KYxShownAppearance placed = InAssembly(path, body.GetNodeId()); placed.source != Nothing)
        return placed;
    if (const KYxPaint paint = KYxAppearances::Get(database, KYxPaintTarget::Of(body)); !paint.IsEmpty())
        return Show(Body, paint);
    return Of(body.GetPart(), path);
}

KYxShownAppearance KYxShownAppearance::Of(const KYxFeature& feature, const KYxOccurrencePath& path)
{
    // A mesh feature is treated like a body: a paint from the assembly goes before its own, and
    // its own is reported as Body. For other features their own paint goes first.
    const bool isMesh = dynamic_cast<const KYxMeshFeature*>(&feature);
    if (const KYxShownAppearance placed = InAssembly(path); isMesh && placed.source != Nothing)
        return placed;
    const KYxPaint paint = KYxAppearances::Get(*TQu::DatabaseOf(&feature), KYxPaintTarget::Of(feature));
    if (!paint.IsEmpty())
        return Show(isMesh ? Body : Feature, paint);
    // Without a paint of its own the feature looks like its body, asked without a face so that no
    // single face decides, or like the part if it has no body.
    const TQuRef<KYxBody> body = feature.GetOutputBody();
    return body ? Of(*body, {}, path) : Of(feature.GetPart(), path);
}
