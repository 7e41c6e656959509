/*
 * Lets the default command pick single cross sections in the scene, and highlights a picked one
 * with a tip that tells its area. The node extension at the end puts a new selector on the node
 * and a sorter on the selection set, then has the display list run the pick. For a hit item the
 * selector looks upward through the owning lists for a section, wraps it in a selection and asks
 * the filter. Drawing that selection later shows the tip, which has to be requested again with
 * each drawing.
 */
#include "Scene/Special/SectionSelection.h"

#include "JAx/Message.h"
#include "KU/SelectionFilter.h"
#include "MFC/String.h"
#include "Scene/Special/Resources.h"
#include "Scene/Special/SectionToolTip.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/DLSelection.h"
#include "VOData/GraphicsContext.h"
#include "VOData/SelectionContext.h"
#include "WyKernel/QuantityText.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

// --- The selection ---------------------------------------------------------------------------------------------------

constinit const VOxSelectionRecord QVxATCrossSectionSelection::kRecord{
    .type = 545, .name = MSG_SECTION_OF_PART, .word = L"section", .rank = Face};

QVxATCrossSectionSelection::QVxATCrossSectionSelection(const VOxScenePath& path, const PkGePoint3d& point,
                                                       const TQuRef<QVxATCrossSectionDisplayList>& section)
    : VOxSelection(path, point), m_section(section)
{
}

QVxATCrossSectionSelection::~QVxATCrossSectionSelection()
{
    // The view is the parent of the tip, and Windows destroys child windows along with their
    // parent, so the window may be gone before this selection is. The handle is tested for that
    // reason.
    if (m_toolTip && IsWindow(m_toolTip->GetSafeHwnd()))
        m_toolTip->DestroyWindow();
}

bool QVxATCrossSectionSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto section = DynamicCast<QVxATCrossSectionSelection>(other);
    // Two selections match when they hold the same section object; an equal number or area is not
    // enough. A selection of another kind makes the cast null and the answer false.
    return section && section->m_section == m_section && VOxSelection::IsEqual(other);
}

std::wstring QVxATCrossSectionSelection::GetNameInModel() const
{
    // Section 7 gives "#7", the same form that starts the text of the tip.
    return m_section ? L"#" + std::to_wstring(m_section->GetSectionNum()) : std::wstring();
}

void QVxATCrossSectionSelection::Draw(VOxGraphicsContext* context, bool)
{
    constexpr int kStrong = 3;
    if (!m_section)
        return;
    VOxPrimAttrCtx& attributes = *context->GetPrimAttrCtx();
    // The depth is noted before the two pushes, so that PopTo takes both attributes off again and
    // what is drawn afterwards does not inherit them.
    const size_t depth = attributes.GetDepth();
    attributes.Push(MakeCounted<VOxVisibilityPrimAttr>(true, kStrong));
    attributes.Push(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, kStrong)); // as it is shown
    DrawSelected(*context, NetXform(), *m_section);
    attributes.PopTo(depth);
    // The tip drops its wanted flag before a rendering and hides after it, so this call has to
    // come with each drawing. ShowToolTip uses m_section without testing it and relies on the
    // return above.
    ShowToolTip();
}

void QVxATCrossSectionSelection::ShowToolTip()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    const TQuRef<KYxUnitManager> units = document ? KYxUnitManager::Of(document->GetTQuDb()) : nullptr;
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!units || !view)
        return;
    KYxUnitContext context(units);
    context.DisplaySettings()->trailingZeros = true;
    // An area needs the square of the length unit: a length combined with a length, so that metres
    // lead to square metres.
    KYxUnitComplex unit = context.System().Length();
    unit.Combine(context.System().Length());
    // Section 4 with a part above and none below reads "#4, ", the cut area message, " = " and the
    // quantity, then ", " and the message for above.
    std::wstring text = L"#" + std::to_wstring(m_section->GetSectionNum()) + L", " +
                        JAxUtil::LoadJAxMessage(MSG_SECTION_CUT_AREA) + L" = " +
                        KYxUnitUtil::DisplayQuantity(context, unit, m_section->GetArea());
    if (m_section->HasAboveArea())
        text += L", " + JAxUtil::LoadJAxMessage(MSG_SECTION_ABOVE);
    if (m_section->HasBelowArea())
        text += L", " + JAxUtil::LoadJAxMessage(MSG_SECTION_BELOW);
    if (!m_toolTip) {
        m_toolTip = std::make_unique<QVxATToolTip>();
        m_toolTip->Create(*view);
    }
    // The tip object can exist without a window, either because Create failed or because the
    // window went with its view. The highlight is then drawn without a tip.
    if (!IsWindow(m_toolTip->GetSafeHwnd()))
        return;
    m_toolTip->SetText(text);
    // The empty point does not matter here, since BelowCursor makes Show read the cursor position
    // itself.
    m_toolTip->Show({}, QVxATToolTip::BelowCursor);
}

BBox QVxATCrossSectionSelection::BoundingBox() const
{
    // The box gets the same NetXform that Draw uses, so the bounds agree with the highlighted
    // picture.
    return m_section ? m_section->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

// --- What admits it --------------------------------------------------------------------------------------------------

bool QVxATCrossSectionSelectFilterItem::GetString(CString& text)
{
    text.clear();
    return true;
}

bool QVxATCrossSectionSelectFilterItem::Qualify(const SmartPtr<VOxSelection>& selection)
{
    return IsActive() && selection && selection->IsKindOf(QVxATCrossSectionSelection::SelectionTypeID());
}

QVxATCrossSectionSelector::QVxATCrossSectionSelector(ZOxSelectionFilter& filter)
{
    // A filter without type items lets everything through. Adding the section item to it would
    // turn it into one that asks for sections, and other things would no longer pass.
    if (!filter.GetTypeCount()) // it admits everything
        return;
    // Select makes a new selector for each pick, possibly on the same filter. Without this search
    // the filter would collect one more section item every time.
    for (size_t i = 0; i < filter.GetTypeCount(); ++i)
        if (DynamicCast<QVxATCrossSectionSelectFilterItem>(filter.GetTypeFilterItem(i)))
            return;
    filter.Add(MakeCounted<QVxATCrossSectionSelectFilterItem>());
}

bool QVxATCrossSectionSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                            VOxScenePath& path, ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    *selection = nullptr;
    // The search covers the list that owns the hit item and two levels above it. If that list lies
    // directly in a section, the section is found at i = 1. The nearest section wins, because the
    // loop ends once a selection is made.
    constexpr int kDepth = 3;
    TQuRef<VOxDisplayList> list = item->GetOwner();
    for (int i = 0; i < kDepth && list && !*selection; ++i, list = list->GetOwner())
        if (const auto section = TQuRefCast<QVxATCrossSectionDisplayList>(list))
            *selection = MakeCounted<QVxATCrossSectionSelection>(path, point, section);
    if (*selection && !filter->Qualify(*selection))
        *selection = nullptr;
    return *selection != nullptr;
}

bool QVxATCrossSelectSorter::Compare(const SmartPtr<ZOxSelection>& first, const SmartPtr<ZOxSelection>& second) const
{
    const int32_t type = QVxATCrossSectionSelection::SelectionTypeID();
    const bool isFirst = first->IsKindOf(type), isSecond = second->IsKindOf(type);
    // If exactly one of the two is a section, the answer is whether it is the first: a face
    // against a section gives false, the reverse true. Two sections, or two other things, keep the
    // usual order.
    return isFirst != isSecond ? isFirst : QVxSelectSorter::Compare(first, second);
}

// --- The nodes -------------------------------------------------------------------------------------------------------

namespace {
class QVxATCrossSectionNodeUIEx : public QVxATCrossSectionNodeEx
{
public:
    // Only the default command picks sections, one at a time: a rectangle takes what belongs to the model.
    bool Select(VOxSceneNode& node, VOxSelectionContextBase* context) override
    {
        const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        ZOxSelectionFilter* filter = context->GetSelectionFilter();
        // Being unable or unwilling to pick sections also returns true, so a caller cannot tell
        // from the result whether a section was looked for.
        if (context->IsWindow() || !document || !document->UI() || !filter || !document->UI()->GetActiveCommand() ||
            document->UI()->GetActiveCommand() != document->UI()->GetStaticCommand())
            return true;
        auto& sections = static_cast<QVxATCrossSectionNode&>(node);
        // The selector's constructor makes the filter admit sections, so it has to run before the
        // filter test and the pick below.
        sections.SetSelector(std::make_unique<QVxATCrossSectionSelector>(*filter));
        QVxATCrossSelectSorter sorter;
        ZOxSelectionSet& selections = *context->GetSelectionSet();
        ZOxSelectSorter* const before = selections.GetSelectionSorter();
        // The sorter lives on this stack frame. The former one must be put back before the
        // function returns, or the selection set would keep a pointer to a dead object.
        selections.SetSelectionSorter(&sorter);
        if (VOxScenePath path = context->Path(); sections.GetSelector()->OnSelectFilterTest(filter, path))
            sections.GetDisplayList()->Select(context, sections.GetSelector());
        selections.SetSelectionSorter(before);
        return true;
    }
};
const QVxATCrossSectionNodeUIEx s_sections;
} // namespace
