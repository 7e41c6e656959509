/*
 * Turns a dimension attribute or a parameter into the selection that a pick of the shown dimension
 * would give, and draws and measures such a selection. GenerateFromTarget and Find both go through
 * Select, which looks below the component at the end of the path for the node with the dimensions
 * and tests its display items. OnTarget goes the other way, from the selection to a path and an
 * object, with the same type number under which the generators are listed.
 */
#include "Scene/Dimension/FeatureDimensionSelection.h"

#include "KU/Document.h"
#include "KU/SelectionGenerator.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Dimension/Resources.h"
#include "VOData/GraphicsContext.h"
#include "tqu/Database.h"

constinit const VOxSelectionRecord QVxFeatureDimensionSelection::kRecord{
    .type = 574, .name = MSG_FEATURE_DIMENSION, .word = L"feature dimension", .rank = Curve};

namespace {
constexpr KUx::ObjectTypeEnum kFeatureDimension = 0x5019B00;

const KUxSelectionGenerator s_generators[] = {
    {QOxDocument::PartDocument, kFeatureDimension, QVxFeatureDimensionSelection::GenerateFromTarget},
    {QOxDocument::AssemblyDocument, kFeatureDimension, QVxFeatureDimensionSelection::GenerateFromTarget},
};

// Only direct children are looked at, and the first node of the type wins. A null component, as
// when the path's top is of another type, gives null.
TQuRef<QVxFeatureDimNode> FindDimensions(const TQuRef<QVxComponentNode>& component)
{
    if (component)
        for (const TQuRef<VOxSceneNode>& child : component->GetChildren())
            if (const auto node = TQuRefCast<QVxFeatureDimNode>(child))
                return node;
    return {};
}

// The first shown dimension that fits; null: there is none.
template <class Test> QVxFeatureDimensionSelection* Select(VOxScenePath path, const Test& test)
{
    if (TQuRefCast<QVxFeatureDimNode>(path.Top()))
        path.Pop(); // the dimensions may be shown by another node since
    const TQuRef<QVxFeatureDimNode> node = FindDimensions(TQuRefCast<QVxComponentNode>(path.Top()));
    if (!node)
        return nullptr;
    // The selection gets the path through the node found now, which needn't be the one that was
    // popped.
    path.Push(node);
    for (const TQuRef<VOxDisplayListItem>& each : *node->GetDisplayList())
        if (const auto item = TQuRefCast<QVxFeatureDimensionItem>(each);
            item && test(item->GetFeatureDimensionAttr())) {
            // The search ends at the first item that fits: when its proxy is of another type the
            // result is null, and later items aren't tried.
            const auto proxy = DynamicCast<QVxFeatureDimensionModelProxy>(item->GetModelProxy());
            return proxy ? new QVxFeatureDimensionSelection(item->GetFeatureDimensionAttr(), proxy, path,
                                                            PkGePoint3d::kOrigin)
                         : nullptr;
        }
    return nullptr;
}
} // namespace

JAxSelection* QVxFeatureDimensionSelection::GenerateFromTarget(KUxPathedObject target)
{
    const auto object = DynamicCast<KUxIDedObject>(target.Object());
    // A target whose object isn't the state attribute of a feature dimension gives null here,
    // before the path is converted.
    const auto attribute = object ? TQuRefCast<QVxFeatureDimensionStateAttr>(object->ObjectRef()) : nullptr;
    return attribute
               ? Select(VOxScenePath::ConvertFrom(target.Path()), [&](const auto& each) { return each == attribute; })
               : nullptr;
}

SmartPtr<QVxFeatureDimensionSelection> QVxFeatureDimensionSelection::Find(const TQuRef<KYxReal>& parameter,
                                                                          VOxScenePath component)
{
    // A null parameter is turned away before the search, as it could otherwise match an attribute
    // that has no parameter.
    return SmartPtr<QVxFeatureDimensionSelection>(
        parameter ? Select(std::move(component), [&](const auto& each) { return each->GetParameter() == parameter; })
                  : nullptr);
}

KUxPathedObject QVxFeatureDimensionSelection::OnTarget() const
{
    if (GetPath().IsEmpty() || !m_attribute)
        return {};
    // The path is made for the database in which the attribute lives, so the attribute must be
    // there before this line.
    KUxPath path(TQu::DatabaseOf(m_attribute));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(m_attribute, kFeatureDimension)};
}

std::wstring QVxFeatureDimensionSelection::GetNameInModel() const
{
    const TQuRef<KYxReal> parameter = GetParameter();
    return parameter ? parameter->GetName() : std::wstring();
}

bool QVxFeatureDimensionSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The cast also turns a null selection into unequal. The display items are compared besides
    // the base, since the dimensions of one node share its path.
    const auto* dimension = dynamic_cast<const QVxFeatureDimensionSelection*>(other.get());
    return dimension && VOxSelection::IsEqual(other) &&
           TQuRefCast<QVxBaseStateDimensionItem>(dimension->GetDlItem()) ==
               TQuRefCast<QVxBaseStateDimensionItem>(GetDlItem());
}

void QVxFeatureDimensionSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    constexpr uint32_t kModelingMatrix = 2;
    JOxDrawTarget* target = context->GetDrawTarget();
    // Push and Pop enclose the matrix, so that what is drawn later isn't moved by it. An override
    // of OnDraw must leave the stack as it found it.
    target->Push(kModelingMatrix, 0);
    target->SetModelingMatrix(NetXform());
    OnDraw(context, isPreview);
    target->Pop(0);
}

void QVxFeatureDimensionSelection::OnDraw(VOxGraphicsContext* context, bool)
{
    if (const TQuRef<VOxDisplayListItem> item = GetDlItem())
        item->DrawInContext(context, context->GetPrimAttrCtx());
}

BBox QVxFeatureDimensionSelection::BoundingBox() const
{
    const TQuRef<VOxDisplayListItem> item = GetDlItem();
    // The same NetXform as in Draw, so that the box and the picture agree. Without an item a
    // default box is transformed.
    return (item ? item->BoundingBox(nullptr) : BBox()).TransformedBy(NetXform());
}
