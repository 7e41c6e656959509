/*
 * Settles which attributes hold for an item and turns them into matrices or settings of the draw
 * target. The context keeps the winner of each type in an array indexed by that type, and a record
 * of what stood there before each push. Pops go backwards through this record, so they must match
 * the pushes. The type also decides the class to which a found attribute is cast.
 */
#include "VOData/PrimAttr.h"

#include "Jo/DrawTarget.h"

const TQuMetaType* VOxPrimitiveAttr::_GetMeta()
{
    static const TQuMeta<VOxPrimitiveAttr> meta("VOxPrimitiveAttr", nullptr);
    return &meta;
}

PkGeMatrix3d VOxNonScalablePrimAttr::GetMatrix(const VOxPixelLength& pixel) const
{
    // With 20 pixels of length 0.5 and an extent of 5 the scale is 20 * 0.5 / 5 = 2. The pixel
    // length must be in the coordinates of the anchor, and the extent not zero.
    return PkGeMatrix3d().setToScaling(m_pixels * pixel.At(m_anchor) / m_extent, m_anchor);
}

PkGeMatrix3d VOxBillboardPrimAttr::GetMatrix(const JOxViewTransform& view, const PkGeMatrix3d& toScene) const
{
    const PkGeMatrix3d fromScene = toScene.inverse();
    // Made unit length again, so that a scale in toScene doesn't change the size.
    const auto inside = [&](const PkGeVector3d& direction) { return (fromScene * direction).normal(); };
    // The right factor acts first and moves the anchor to the origin; the left one turns the axes
    // and puts it back.
    return PkGeMatrix3d().setCoordSystem(m_anchor, inside(view.right), inside(view.up), inside(-view.direction)) *
           PkGeMatrix3d().setToTranslation(PkGePoint3d::kOrigin - m_anchor);
}

PkGeMatrix3d VOxTwoSidedPrimAttr::GetMatrix(const JOxViewTransform& view, const PkGeMatrix3d& toScene) const
{
    const PkGeVector3d way = view.IsPerspective() ? toScene * m_anchor - view.eye : view.direction;
    const bool isBehind = way.dotProduct(toScene * PkGeVector3d::kZAxis) > 0;
    const auto getRise = [&](const PkGeVector3d& axis) { return view.up.dotProduct((toScene * axis).normal()); };
    // Lines that run upwards or downwards are read from the right.
    constexpr double kLevel = 1e-6;
    const double up = getRise(PkGeVector3d::kYAxis), along = getRise(PkGeVector3d::kXAxis) * (isBehind ? -1 : 1);
    // When the Y axis is level on the screen, its sign would be mere rounding, so the direction of
    // X decides. From behind, X counts reversed, because it runs the other way for the reader.
    const bool isUpright = std::abs(up) > kLevel ? up > 0 : along >= 0;
    if (!isBehind && isUpright)
        return {};
    // Half a turn about Z rights what is upside down, about Y shows the front of what is seen from
    // behind, and about X does both.
    const PkGeVector3d& axis = !isBehind   ? PkGeVector3d::kZAxis
                               : isUpright ? PkGeVector3d::kYAxis
                                           : PkGeVector3d::kXAxis;
    return PkGeMatrix3d().setToRotation(M_PI, axis, m_anchor);
}

SmartPtr<VOxPrimitiveAttr> VOxPrimAttrStack::Find(int type) const
{
    SmartPtr<VOxPrimitiveAttr> found;
    // With equal priorities the later one wins, as in the context's Push.
    for (const SmartPtr<VOxPrimitiveAttr>& attribute : m_attributes)
        if (attribute->GetType() == type && (!found || attribute->GetPriority() >= found->GetPriority()))
            found = attribute;
    return found;
}

void VOxPrimAttrCtx::Push(const SmartPtr<VOxPrimitiveAttr>& attribute)
{
    SmartPtr<VOxPrimitiveAttr>& current = m_current[attribute->GetType()];
    // Recorded even when the new attribute loses, so that one Pop always matches one push.
    m_replaced.emplace_back(attribute->GetType(), current);
    if (!current || attribute->GetPriority() >= current->GetPriority())
        current = attribute;
}

void VOxPrimAttrCtx::Pop()
{
    if (m_replaced.empty())
        return;
    m_current[m_replaced.back().first] = m_replaced.back().second;
    m_replaced.pop_back();
}

void VOxPrimAttrCtx::Push(const VOxPrimAttrStack& attributes)
{
    // Leaves one record for each attribute, so take it back with PopTo and the depth from before.
    for (const SmartPtr<VOxPrimitiveAttr>& attribute : attributes.GetAttrs())
        Push(attribute);
}

bool VOxPrimAttrCtx::IsVisible() const
{
    const auto* visibility = static_cast<const VOxVisibilityPrimAttr*>(Find(VOxPrimitiveAttr::Visibility));
    return !visibility || visibility->IsVisible();
}

void VOxPrimAttrCtx::Apply(JOxDrawTarget& target) const
{
    if (const auto* color = static_cast<const VOxColorMaterialPrimAttr*>(Find(VOxPrimitiveAttr::ColorMaterial))) {
        // A copy, so the override leaves the attribute itself alone. An alpha of 0.5 on a material
        // with 0.8 gives 0.4 when relative, otherwise 0.5. Without a colour attribute the override
        // has no effect.
        JOxMaterial material = color->GetMaterial();
        if (const auto* shown =
                static_cast<const VOxTransparencyOverridePrimAttr*>(Find(VOxPrimitiveAttr::TransparencyOverride)))
            material.SetTransparency(shown->alpha * (shown->isRelative ? material.GetTransparency() : 1));
        target.SetColor(material.GetColor());
        target.SetMaterial(material);
    }
    if (const auto* line = static_cast<const VOxLineStylePrimAttr*>(Find(VOxPrimitiveAttr::LineStyle)))
        target.SetLineStyle(line->style);
    if (const auto* depth = static_cast<const VOxDepthPriorityPrimAttr*>(Find(VOxPrimitiveAttr::DepthPriority)))
        target.SetDepthPriority(depth->depthPriority);
    if (const auto* range = static_cast<const VOxDepthRangePrimAttr*>(Find(VOxPrimitiveAttr::DepthRange)))
        target.SetDepthRange(range->nearest, range->farthest);
    if (const auto* culling = static_cast<const VOxFaceCullingPrimAttr*>(Find(VOxPrimitiveAttr::FaceCulling)))
        target.SetBacks(culling->hasBacks);
    const auto* aspects = static_cast<const VOxMeshAspectsPrimAttr*>(Find(VOxPrimitiveAttr::MeshAspects));
    // Outlines are only switched off here; an attribute that wants one changes nothing.
    if (aspects && !aspects->hasOutline)
        target.SetOutline({0, 0, 0, 0});
}

void VOxPrimAttrCtx::PopTo(size_t depth)
{
    while (m_replaced.size() > depth)
        Pop();
}

// One switch for all contexts, so whoever turns it on has to turn it off again.
static bool s_forceSelectable = false;

bool VOxPrimAttrCtx::GetForceSelectable()
{
    return s_forceSelectable;
}

void VOxPrimAttrCtx::SetForceSelectable(bool force)
{
    s_forceSelectable = force;
}
