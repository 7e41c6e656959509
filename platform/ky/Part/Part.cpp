/*
 * Runs the history of a part: which features are computed, in which order, and which bodies come
 * of them. Moves of the end marker and of steps meet in Rebuild, which sets the order, the
 * truncation flags and the change marks before it calls Update. RollBackTo and SetHistory call
 * Update beforehand too, because Rebuild marks only what follows the first difference. Entries of
 * bodies and scans can be empty and are skipped when read.
 */
#include "ky/Part/Part.h"

#include "Vy-Qoj/Geometry.h"
#include "ky/Browser/BrowserCollector.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Component/ModelingSettings.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Part/HistoryMove.h"
#include "ky/Part/Suppression.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <map>

TQU_META_IMPL(KYxPart, KYxComponent)

KYxPart::KYxPart() = default;

TQuRef<KYxPart> KYxPart::Create(TQuDatabase& database)
{
    const auto part = TQuNew<KYxPart>(database.MainSegment());
    part->KYxComponent::Create();
    return part;
}

TQuRef<KYxBody> KYxPart::NewBody()
{
    const TQuRef<KYxBody> body = GetFragment()->New<KYxBody>();
    const TQuRef<KYxModelingSettings> settings = KYxModelingSettings::Of(*GetSegment()->GetDatabase());
    const auto isTaken = [this](const std::wstring& name) {
        return std::ranges::any_of(m_bodies.Get(),
                                   [&](const auto& each) { return each.second && each.second->GetName() == name; });
    };
    // The body joins m_bodies only after this loop, so it does not find its own name taken. Each
    // turn needs another name from NewName, or the loop would not end.
    do
        body->SetName(NewName(settings->GetOptions().solidName));
    while (isTaken(body->GetName()));
    m_bodies.Set(body->GetNodeId(), body);
    return body;
}

void KYxPart::OnLoaded()
{
    KYxComponent::OnLoaded();
    m_savedResults.Restore();
    // It could be computed when the file was written. What has no body is as it was saved, unless it waited.
    const bool isBehind = m_savedResults.IsBehind();
    const std::vector<TQuRef<KYxFeature>> features = GetAllFeatures();
    for (const TQuRef<KYxFeature>& feature : features)
        if (!feature->GetResult() && kyx::IsComputed(*feature) && (isBehind || TQuRefCast<KYxBodyFeature>(feature)))
            feature->Compute();
    // The marks for a file that was behind are set after this call, which would otherwise wipe
    // them along with those left by computing.
    ForgetChanges();
    if (isBehind)
        for (const TQuRef<KYxFeature>& feature : features)
            MarkChanged(*feature);
}

void KYxPart::FindModifiers()
{
    std::map<TQuRef<KYxBody>, std::vector<TQuRef<KYxFeature>>> modifiers;
    for (const TQuRef<KYxFeature>& feature : GetAllFeatures())
        if (kyx::IsComputed(*feature))
            for (const TQuRef<KYxBody>& body : feature->GetOutputBodies())
                modifiers[body].push_back(feature);
    // Looking up a body that no computed step works on gives an empty list, so its old modifiers
    // go. An equal list is not written again.
    for (const TQuRef<KYxBody>& body : GetBodies())
        if (body->m_modifiers.Get() != modifiers[body])
            body->m_modifiers = modifiers[body];
}

JAxResult KYxPart::RollBackTo(const TQuRef<KYxFeature>& stop)
{
    const JAxResult error = Update(); // what is changed still would be left out
    return error.IsError() ? error : Rebuild(GetAllFeatures(), stop);
}

JAxResult KYxPart::MoveEndTo(const TQuRef<KYxFeature>& stop)
{
    if (!stop)
        return RollBackTo({});
    // A group is one step to the user, with all that it holds, and the marker stands in no folder.
    TQuRef<KYxFeature> step = stop;
    for (TQuRef<KYxBrowserCollector> each = KYxBrowserUtil::GetBrowserCollectorParent(*stop); each;
         each = KYxBrowserUtil::GetBrowserCollectorParent(*each))
        if (TQuRefCast<KYxUserBrowserFolder>(each))
            step = each;
    const auto group = TQuRefCast<KYxBrowserCollector>(step);
    std::vector<TQuRef<KYxFeature>> steps = group ? group->GetFeatures() : std::vector<TQuRef<KYxFeature>>();
    steps.push_back(step);
    const auto place = [](const TQuRef<KYxFeature>& each) { return each->GetChronoId(); };
    // If a folder has place 9 and its steps have 4 and 6, the marker goes before 4. With nested
    // folders the loop above has ended on the outermost one.
    return RollBackTo(*std::ranges::min_element(steps, {}, place));
}

JAxResult KYxPart::SetHistory(const KYxHistoryMove& move, bool isBehindEnd)
{
    if (const JAxResult error = Update(); error.IsError())
        return error;
    // Finds the first step that is to stand behind the marker. With A B before it and C D behind,
    // moving D between B and C without the flag gives A B D C: D is passed over although it is
    // still truncated, and C is the stop.
    const auto stop = std::ranges::find_if(move.GetOrder(), [&](const TQuRef<KYxFeature>& each) {
        return std::ranges::count(move.GetMoved(), each) ? isBehindEnd : each->IsTruncated();
    });
    return Rebuild(move.GetOrder(), stop == move.GetOrder().end() ? nullptr : *stop);
}

JAxResult KYxPart::Rebuild(const std::vector<TQuRef<KYxFeature>>& order, const TQuRef<KYxFeature>& stop)
{
    // Taken before the new order is set, and compared with it place by place, so the order has to
    // hold the same steps.
    const std::vector<TQuRef<KYxFeature>> before = GetAllFeatures();
    KYxComponent::SetHistory(order);
    bool hasChanged = false;
    for (size_t i = 0; i < order.size(); ++i) {
        const TQuRef<KYxFeature>& feature = order[i];
        const bool isTruncated = stop && feature->GetChronoId() >= stop->GetChronoId();
        // Reads the old flag, so it must come ahead of the next assignment. Once true it stays
        // true: if the marker goes from before C to the end of A B C D, then C and D are marked,
        // and A and B are not. A marker that only moves back marks nothing.
        hasChanged = hasChanged || feature != before[i] || (feature->IsTruncated() && !isTruncated);
        feature->m_isTruncated = isTruncated;
        if (hasChanged && !isTruncated)
            MarkChanged(*feature); // also what was made in the meantime: it now builds on others
    }
    FindModifiers();
    if (hasChanged)
        for (const TQuRef<KYxFeature>& feature : GetAllFeatures())
            if (kyx::IsComputed(*feature))
                feature->FollowHistory();
    return Update();
}

TQuRef<KYxFeature> KYxPart::GetStopNode() const
{
    const std::vector<TQuRef<KYxFeature>> features = GetAllFeatures();
    const auto stop = std::ranges::find_if(features, [](const auto& each) { return each->IsTruncated(); });
    return stop == features.end() ? nullptr : *stop;
}

JAxResult KYxPart::ChangeStep(const TQuRef<KYxFeature>& step, const std::function<JAxResult()>& change)
{
    if (!step->IsTruncated())
        return change();
    const TQuRef<KYxPart> part = step->GetPart();
    // Read before the roll back, which overwrites the flags that it is found by.
    const TQuRef<KYxFeature> stop = part->GetStopNode();
    const std::vector<TQuRef<KYxFeature>> steps = part->GetAllFeatures();
    // The marker goes right behind the step: with A B C D, the marker before B and C to be
    // changed, it moves to D and afterwards back to B.
    const auto next = std::ranges::find(steps, step) + 1;
    JAxResult result = part->RollBackTo(next == steps.end() ? nullptr : *next);
    if (result.IsOk())
        result = change();
    return result.IsOk() ? part->RollBackTo(stop) : result;
}

std::vector<TQuRef<KYxBody>> KYxPart::GetBodies() const
{
    std::vector<TQuRef<KYxBody>> bodies;
    for (const auto& [id, body] : m_bodies)
        if (body)
            bodies.push_back(body);
    return bodies;
}

std::vector<VYxBODY> KYxPart::GetSolidModelerBodies() const
{
    std::vector<VYxBODY> bodies;
    for (const TQuRef<KYxBody>& body : GetBodies())
        if (VYxBODY geometry = body->GetGeometry())
            bodies.push_back(std::move(geometry));
    return bodies;
}

BBox KYxPart::GetBoundingBox() const
{
    BBox box;
    for (const VYxBODY& body : GetSolidModelerBodies())
        box.Extend(vyx::get_entity_box(body));
    for (const TQuRef<KYxScanFeature>& scan : m_scans)
        if (scan && kyx::IsComputed(*scan))
            box.Extend(scan->GetBoundingBox());
    return box;
}
