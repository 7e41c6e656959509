/*
 * Gives the selections of what a sketch holds their identity, drawing, extent and target. A
 * derived class names the selected node through GetNode and can widen what is seen of it through
 * GetShownNodes. GetItems turns those nodes into display items of the sketch node on top of the
 * scene path, and Draw and BoundingBox both work from that list. The items are in the sketch's
 * coordinates, so both apply NetXform.
 */
#include "QvSrv/Selection/Sketch/SketchSelectionBase.h"

#include "QvVoObjects/Sketch/SketchTexts.h"
#include "VOData/GraphicsContext.h"
#include "Ze/DisplayListHotPoint.h"
#include "tqu/Database.h"

#include <algorithm>
#include <iterator>

std::wstring QVxSketchSelectionBase::GetNameInModel() const
{
    const TQuRef<KYxNode> node = GetNode();
    return node ? node->GetName() : std::wstring();
}

bool QVxSketchSelectionBase::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* selection = dynamic_cast<const QVxSketchSelectionBase*>(other.get());
    // The type is compared too, because the cast lets through whatever class derives from this
    // one. A null selection fails the cast and is unequal.
    return selection && selection->GetSelectionType() == GetSelectionType() && selection->GetNode() == GetNode() &&
           QIxPartSelectionBase::IsEqual(other);
}

uint32_t QVxSketchSelectionBase::HashKey() const
{
    // The serial is doubled because the lowest bit is then forced to 1. On a base hash of 10,
    // serials 2 and 3 give 15 and 17; undoubled, both would give 13.
    return (QIxPartSelectionBase::HashKey() + static_cast<uint32_t>(GetNode().GetSerial() * 2)) | 1;
}

std::vector<TQuRef<VOxDisplayListItem>> QVxSketchSelectionBase::GetItems() const
{
    std::vector<TQuRef<VOxDisplayListItem>> items;
    // With another kind of node on top the list stays empty, so nothing is drawn.
    if (const auto node = TQuRefCast<QVxSketchNodeBase>(GetPath().Top()))
        for (const TQuRef<KYxNode>& shown : GetShownNodes())
            std::ranges::copy(node->GetItems(shown), std::back_inserter(items));
    return items;
}

namespace {
// Where the box of a text can be pulled. That of a turned one can't.
bool IsGrip(const VOxDisplayListItem& item)
{
    const auto text = DynamicCast<QVxStringProxy>(item.GetModelProxy());
    // The angle is compared exactly, so the slightest turn takes the grips away.
    return text && text->GetString() && text->GetString()->GetRotationAngle() == 0;
}
} // namespace

void QVxSketchSelectionBase::Draw(VOxGraphicsContext* context, bool isPreview)
{
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    for (const TQuRef<VOxDisplayListItem>& item : GetItems()) {
        item->DrawInContext(context, context->GetPrimAttrCtx());
        constexpr double kGripPixels = 7;
        // The marker is added to the item's own drawing, and previews go without it.
        if (const auto hotPoint = TQuRefCast<ZExDisplayListHotPoint>(item); hotPoint && !isPreview && IsGrip(*item))
            target->DrawMarker(hotPoint->GetPoint(), kGripPixels);
    }
    target->Pop(0);
}

BBox QVxSketchSelectionBase::BoundingBox() const
{
    BBox box;
    for (const TQuRef<VOxDisplayListItem>& item : GetItems())
        box.Extend(item->BoundingBox(nullptr));
    return box.TransformedBy(NetXform());
}

KUxPathedObject QVxSketchSelectionBase::OnTarget() const
{
    const TQuRef<KYxNode> node = GetNode();
    if (!node)
        return {};
    // The path is made for the node's database, so the node has to be checked first.
    KUxPath path(TQu::DatabaseOf(node));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(node, 0)};
}
