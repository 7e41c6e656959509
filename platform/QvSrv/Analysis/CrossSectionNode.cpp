/*
 * Draws the sections of a stored analysis as filled meshes in a colour that depends on the limits,
 * each with a dark outline. Update empties the node and builds one numbered list for each section
 * that is shown and not empty. The first time it finds the sections it also subscribes to them,
 * and OnEvent runs Update again when they change. The lists are thus replaced as a whole and never
 * edited, which is why their members can be const.
 */
#include "QvSrv/Analysis/CrossSectionNode.h"

#include "QvVoObjects/ComponentNode.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "WyKernel/ObjectEvent.h"
#include "tqu/Database.h"
#include "tqu/Unrecorded.h"

TQU_TRANSIENT_META_IMPL(QVxATCrossSectionDisplayList, VOxDisplayList)
TQU_TRANSIENT_META_IMPL(QVxATCrossSectionNode, VOxDisplayListNode)

namespace {
// Lists of sections have the same colours.
JOxColor GetSectionColor(const KYxATCSSectionAnalysisInfo& info)
{
    // Both flags together must be tested first, or a section with regions on both sides of the
    // limits would get the colour meant for one side.
    if (info.isAboveMaximum && info.isBelowMinimum)
        return {0.5f, 0, 1, 1};
    if (info.isAboveMaximum)
        return {1, 0.5f, 0.75f, 1};
    if (info.isBelowMinimum)
        return {0, 0.5f, 0.75f, 1};
    return {0.45f, 0.8f, 0.5f, 1};
}
} // namespace

QVxATCrossSectionDisplayList::QVxATCrossSectionDisplayList(int number, const KYxATCSSectionAnalysisInfo& info)
    : m_number(number), m_area(info.area), m_hasAboveArea(info.isAboveMaximum), m_hasBelowArea(info.isBelowMinimum)
{
    constexpr JOxColor kOutline{0.1f, 0.1f, 0.1f, 1};
    PushAttribute(MakeCounted<VOxFaceCullingPrimAttr>(true));
    PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(GetSectionColor(info)));
    for (const VYxSection::Region& region : info.GetSection().regions) {
        Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListMesh(region.points, region.corners)));
        const TQuRef<VOxDisplayList> outline(new VOxDisplayList);
        outline->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(kOutline));
        // Picking is left to the filled mesh.
        outline->PushAttribute(MakeCounted<VOxSelectablePrimAttr>(false));
        // Each pair holds two indices into the points of the region, so the outline runs through
        // the same points as the mesh.
        for (const auto& [start, end] : region.outline)
            outline->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(region.points[start], region.points[end])));
        Add(outline);
    }
}

QVxATCrossSectionNode::QVxATCrossSectionNode(const TQuRef<VOxAnalysisSetup>& setup) : m_setup(setup)
{
    GetDisplayList()->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1)); // before what hides them
}

bool QVxATCrossSectionNode::IsHiddenBelow(const VOxScenePath& above) const
{
    return QVxComponentNode::IsBesideWork(above);
}

void QVxATCrossSectionNode::Update()
{
    // Emptied before the early returns, so that an analysis that is no longer active or visible
    // leaves nothing drawn.
    ClearDisplayList();
    if (!m_setup || !m_setup->IsActive() || !m_setup->IsVisible())
        return;
    const TQuRef<KYxATCSConstraint> sections = KYxATCSConstraint::Of(m_setup);
    if (!sections)
        return;
    // Update runs again after each change, and without this test each run would subscribe once
    // more.
    if (!HasSubject())
        TQuNotifier::NotifyOnEventTo(sections, *this, kAfterChange);
    int number = 0;
    // The number grows before the tests, so a section keeps its number when others are hidden: of
    // three sections with the second hidden, the lists get 1 and 3.
    for (const KYxATCSConstraint::Info& info : sections->GetSectionAnalysisVec())
        if (++number; info->isShown && !info->GetSection().IsEmpty())
            GetDisplayList()->Add(TQuRef<VOxDisplayListItem>(new QVxATCrossSectionDisplayList(number, *info)), number);
}

bool QVxATCrossSectionNode::OnEvent(TQuEvent& event)
{
    if (event.GetCode() == KYX_OBJECT_CHANGED) {
        const TQuUnrecorded unrecorded;
        Update();
    }
    return false;
}
