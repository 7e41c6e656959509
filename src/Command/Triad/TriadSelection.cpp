/*
 * Represents a hot zone under the cursor together with the display item that was hit. The item's
 * owners tell whether a tick was picked, and this decides about equality, the marker that is drawn
 * and the value handed to the triad. Parts are looked up in the node when needed. A saved status
 * text is put back at the latest when the selection is destroyed.
 */
#include "Command/Triad/TriadSelection.h"

#include "Command/Triad/Resources.h"
#include "Command/Triad/TriadDisplayList.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "Control/Common/HUDTooltip.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Util.h"
#include "tqu/Owned.h"

using T = WAxTriadTypes;

constinit const VOxSelectionRecord QVxTriadSelection::kRecord{
    .type = 637, .name = MSG_TRIAD, .word = L"triad", .rank = Point};

QVxTriadSelection::QVxTriadSelection(const TQuRef<QVxTriadNode>& node, const VOxScenePath& path,
                                     const PkGePoint3d& point, T::EHotZone zone,
                                     const TQuRef<VOxDisplayListItem>& picked)
    : WAxSelection(path, point), m_node(node), m_zone(zone), m_picked(picked)
{
}

QVxTriadSelection::~QVxTriadSelection()
{
    RestoreStatusText();
}

TQuRef<VOxDisplayListItem> QVxTriadSelection::GetTick() const
{
    TQuRef<VOxDisplayListItem> tick;
    // The loop remembers the last item with a tick bit, which is the outermost one; the list of
    // the hot zone ends it. An ordinary part gives an empty result.
    for (TQuRef<VOxDisplayListItem> item = m_picked; item && item->GetId() & T::kTicks; item = item->GetOwner())
        tick = item;
    return tick;
}

T::EHotZone QVxTriadSelection::TickKind() const
{
    const TQuRef<VOxDisplayListItem> tick = GetTick();
    return tick ? T::EHotZone(tick->GetId()) : T::None;
}

void QVxTriadSelection::ApplyTickValue() const
{
    // GetItemValue returns false for anything but a tick, so other parts leave the triad
    // unchanged.
    if (std::wstring text; m_node && m_node->GetItemValue(m_picked, text))
        m_node->TriadModifierImpl()->TakeTick(text, m_zone.hotZone);
}

void QVxTriadSelection::RestoreStatusText()
{
    // Without a saved text the status bar and tool tip are left alone. The reset at the end makes
    // a second call, such as the destructor's, do nothing.
    if (!m_statusText)
        return;
    if (ZOxStatusBar* statusBar = ZOxUtil::GetStatusBar(); statusBar && statusBar->IsHUDStatusLocked()) {
        statusBar->LockHUDStatus(false);
        statusBar->SetPaneText(0, *m_statusText);
    }
    if (QVxHUDTooltip::Get()->TooltipDisplayed())
        QVxHUDTooltip::Get()->CancelTooltip();
    m_statusText.reset();
}

bool QVxTriadSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* triad = dynamic_cast<const QVxTriadSelection*>(other.get());
    // Whole ticks are compared, so hits on the line and on the number of one tick are equal.
    return triad && triad->m_node == m_node && triad->m_zone.hotZone == m_zone.hotZone &&
           triad->GetTick() == GetTick() && WAxSelection::IsEqual(other);
}

void QVxTriadSelection::Draw(VOxGraphicsContext* context, bool)
{
    // The part is not kept between calls, because the node replaces its items whenever it builds
    // its list.
    const TQuRef<VOxDisplayListItem> part = m_node ? m_node->FindPart(m_zone.hotZone) : nullptr;
    if (!part || m_node->IsDragging())
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    // Push and Pop enclose the changed matrix and visibility, so what is drawn afterwards isn't
    // affected. An early return between them would break that.
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    target->SetAlwaysVisible(true); // like the whole triad
    part->DrawInContext(context, context->GetPrimAttrCtx());
    const TQuOwned<VOxDisplayList> more(new VOxDisplayList);
    BuildTriadHoverDisplayList(*more, *m_node->TriadModifierImpl());
    more->DrawInContext(context, context->GetPrimAttrCtx());
    // A tick's line is its first item, when it has several.
    TQuRef<VOxDisplayListItem> tick = GetTick();
    if (const auto parts = TQuRefCast<VOxDisplayList>(tick))
        tick = parts->GetItemAt(0);
    constexpr double kPixels = 8;
    if (const auto line = TQuRefCast<VOxDisplayListLine>(tick))
        target->DrawMarker(line->GetStart(), kPixels);
    target->Pop(0);
}

BBox QVxTriadSelection::BoundingBox() const
{
    const TQuRef<VOxDisplayListItem> part = m_node ? m_node->FindPart(m_zone.hotZone) : nullptr;
    // The part's box is in the node's coordinates and has to be moved into the scene; a part that
    // isn't drawn gives an empty box.
    return part ? part->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}
