/*
 * Judges whole bodies of parts. Admits first refuses what no type setting can save: a missing
 * body, a wire body where the document excludes them, and hidden or truncated bodies if the flags
 * ask for it. Only then does the type setting compare the kind of body. The helpers before it find
 * out what the selection doesn't tell by itself, from the document and the active design view.
 */
#include "Scene/Part/BodyFilter.h"

#include "QvSrv/PartDocUtil.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "QvVoObjects/PathUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"

namespace {
constexpr QVxNamedFilterItem::Texts kBodyTexts{L"Body Selection",
                                               {L"Solid Body", L"Surface Body", L"Both Solid and Surface Body"}};
constexpr QVxNamedFilterItem::Texts kPreviewTexts{L"Preview Body Selection", {}};

bool AreWireBodiesExcluded(const KYxBody& body)
{
    const auto* util = TQu::StaticInterfaceSet().Find<QOxPartDocUtil>(JAxGuidForQOxPartDocUtil);
    // Without the utility, wire bodies aren't excluded.
    return util && util->ExcludesWireBodies(*body.GetSegment()->GetDatabase());
}

// The active design view of the document that shows the body can hide it there.
bool IsSeen(const QIxBodySelection& selection, const KYxBody& body)
{
    const VOxScenePath& path = selection.GetPath();
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(path.Root());
    const TQuRef<ZOxDesignView> view = document ? ZOxDesignView::GetActiveDesignView(*document) : nullptr;
    KYxOccurrencePath occurrence;
    QVxPathUtil::PathToPath(path, occurrence);
    // The view lists hidden bodies by occurrence path and node id, so the same pair is built to
    // look this one up. With no active view, the visibility of the node decides alone.
    const ZOxBodyPlace place{occurrence.MakePassiveOccPath(), body.GetNodeId()};
    return selection.BodyNode()->IsVisible() &&
           !(view && std::ranges::find(view->GetHiddenBodies(), place) != view->GetHiddenBodies().end());
}

bool IsTruncated(const KYxBody& body)
{
    const auto* util = TQu::StaticInterfaceSet().Find<QOxBodyManagerUtil>(JAxGuidForQOxBodyManagerUtil);
    // A body without modifiers counts as truncated even if the utility is missing; for one with
    // modifiers, a missing utility means that it isn't.
    return body.GetModifiers().empty() || (util && util->IsTruncated(body));
}
} // namespace

QIxBodyFilter::QIxBodyFilter(BodyFilterType type, bool qualifyTruncated, bool qualifyVisible)
    : QVxFilterItemFor(kBodyTexts, 0), m_type(type), m_qualifiesTruncated(qualifyTruncated),
      m_qualifiesVisible(qualifyVisible)
{
}

bool QIxBodyFilter::Admits(const QIxBodySelection& selection)
{
    const TQuRef<QIxBodyNode>& node = selection.BodyNode();
    const TQuRef<KYxBody> body = node ? node->GetBody() : nullptr;
    // The null test comes first, since the others use the node and the body. A wire body matches
    // neither single type below, so its exclusion makes a difference only for
    // SolidAndSurfaceBodies.
    if (!body || (node->GetType() == KUx::WireBody && AreWireBodiesExcluded(*body)) ||
        (m_qualifiesVisible && !IsSeen(selection, *body)) || (m_qualifiesTruncated && IsTruncated(*body)))
        return false;

    switch (m_type) {
    case SolidBodies:
        return node->GetType() == KUx::SolidBody;
    case SurfaceBodies:
        return node->GetType() == KUx::SurfaceBody;
    case SolidAndSurfaceBodies:
        break;
    }
    return true;
}

QIxPreviewBodyFilter::QIxPreviewBodyFilter() : QVxFilterItemFor(kPreviewTexts, 0) {}
