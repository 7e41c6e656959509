/*
 * Finds the closed loop for which a picked sketch curve stands, and puts it in place of the curve
 * while the user picks. Both filters go through FindLoopOf, which asks the ProfileUtil of the
 * curve's document. That gathers the closed loops of the sketch and takes one that passes the
 * picked point. Begin and End enclose the picking, and between them the loops come from a cache.
 */
#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/Sketch/SketchLoopSelection.h"
#include "QvSrv/Sketch/ProfileInterfaces.h"
#include "VOData/FilterItem.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Sketch/LoopCache.h"

#include <algorithm>

namespace {
class ProfileUtil : public QOxProfileUtil, public TQuInterface
{
public:
    explicit ProfileUtil(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxProfileUtil) {}

    // A second Begin replaces the cache with a new one. Outside of Begin and End, FindLoop still
    // works, but asks for the loops without a cache.
    void Begin() override { m_loops = std::make_unique<KYxLoopCache>(); }
    void End() override { m_loops.reset(); }

    bool IsLoop(const SmartPtr<ZOxSelection>& selection) const override
    {
        const auto loop = DynamicCast<WUxCurveLoopSelection>(selection);
        return loop && loop->GetLoop()->IsClosed();
    }
    bool IsSameLoop(const SmartPtr<ZOxSelection>& selection, const SmartPtr<ZOxSelection>& other) const override
    {
        const auto loop = DynamicCast<WUxCurveLoopSelection>(selection),
                   otherLoop = DynamicCast<WUxCurveLoopSelection>(other);
        return loop && otherLoop && loop->GetLoop()->IsSame(*otherLoop->GetLoop());
    }

    SmartPtr<ZOxSelection> FindLoop(const SmartPtr<ZOxSelection>& curve) override
    {
        // A closed loop stands for itself, so a selection that was translated before can come
        // through again unchanged.
        if (IsLoop(curve))
            return curve;
        const auto picked = DynamicCast<WUxCurveSelection>(curve);
        const TQuRef<KYxPlanarSketch> sketch =
            picked ? picked->GetSketchGeomOccGeom().GetPlanarSketch(true) : TQuRef<KYxPlanarSketch>();
        std::vector<KYxLoopPtr> loops;
        const JAxResult result =
            m_loops ? m_loops->GetClosed(sketch, loops) : KYxProfileUtil::GetLoopsInSketch(sketch, loops);
        if (result.IsError())
            return nullptr;
        const PkGePoint3d point = picked->GetSketchGeomOccGeom().GetTransform() * picked->ClosestPoint();
        // Where several loops share the picked curve, the first in the list that passes the point
        // wins.
        const auto found = std::ranges::find_if(
            loops, [&](const KYxLoopPtr& loop) { return loop->Passes(picked->GetSketchGeomOccGeom(), point); });
        return found == loops.end() ? nullptr : MakeCounted<WUxCurveLoopSelection>(*picked, *found);
    }

private:
    std::unique_ptr<KYxLoopCache> m_loops; // null while nobody picks
};

QOxProfileUtil* FindProfileUtil(const TQuRefBase& object)
{
    return TQu::InterfaceSet(object).Find<QOxProfileUtil>(JAxGuidForQOxProfileUtil);
}

SmartPtr<ZOxSelection> FindLoopOf(const SmartPtr<ZOxSelection>& curve)
{
    const auto picked = DynamicCast<WUxCurveSelection>(curve);
    // Curves outside the active sketch get no profile helper and so no loop, which makes both
    // filters below turn them down.
    QOxProfileUtil* profiles = picked && picked->IsOnActiveSketch() ? FindProfileUtil(picked->GetGeometry()) : nullptr;
    return profiles ? profiles->FindLoop(curve) : nullptr;
}

class LoopCurveFilter : public VOxTypeFilterItem
{
public:
    LoopCurveFilter() : VOxTypeFilterItem(typeid(WUxCurveSelection), typeid(WUxEllipseSelection), 0, true) {}

    using VOxTypeFilterItem::Qualify;
    // The search serves only for a yes or no here; LoopMaker repeats it to get the loop itself.
    bool Qualify(const SmartPtr<VOxSelection>& selection) override { return IsActive() && FindLoopOf(selection); }
};

class LoopMaker : public ZOxEntityFilterItem
{
public:
    LoopMaker() : ZOxEntityFilterItem(nullptr, true) {}

    // Lets everything through, as the decision falls in TranslateSelection: without a loop that
    // returns false and leaves the result untouched.
    bool Qualify(const SmartPtr<ZOxSelection>&) override { return true; }
    bool TranslateSelection(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result) override
    {
        const SmartPtr<ZOxSelection> loop = FindLoopOf(accepted);
        if (!loop)
            return false;
        result = loop;
        return true;
    }
};

class ProfileUIUtil : public QOxProfileUIUtil, public TQuStaticInterface
{
public:
    ProfileUIUtil() : TQuStaticInterface(JAxGuidForQOxProfileUIUtil) {}

    void AddLoopFilters(ZOxSelectionFilter& filter) override
    {
        filter.Add(MakeCounted<LoopCurveFilter>());
        filter.Add(MakeCounted<LoopMaker>());
    }
};

const ProfileUIUtil s_profileUIUtil;

// Each document gets its own ProfileUtil, tied to its database; that is how FindProfileUtil gets
// to it from a curve.
const ZOxDocumentPart s_profilePart([](ZOxSceneDoc& document) {
    return std::make_unique<ProfileUtil>(document.GetTQuDb());
});
} // namespace
