/*
 * Keeps a node's place, attributes and visibility, and tells the parents when its box may no
 * longer hold. Such changes come together in BoundsChanged, which passes them on once and then
 * stays silent until m_isTold is cleared. Visibility is an attribute on the node's stack, and a
 * node without one is visible.
 */
#include "VOData/SceneNode.h"

#include "VOData/GroupNode.h"
#include "VOData/NodeExtension.h"
#include "VOData/OccurrenceAttr.h"
#include "VOData/SceneNodeUtil.h"
#include "tqu/DumpObj.h"
#include "tqu/ValueImpl.h"

TQU_TRANSIENT_META_IMPL(VOxSceneNode, TQuIDed)

VOxSceneNode::VOxSceneNode() = default;

void VOxSceneNode::SetMatrix(const PkGeMatrix3d& matrix)
{
    // For the identity, Matrix() then returns the shared kIdentity, which VOxSceneContext::Enter
    // recognises by its address.
    m_matrix = matrix == PkGeMatrix3d::kIdentity ? nullptr : std::make_shared<const PkGeMatrix3d>(matrix);
}

void VOxSceneNode::Invalidate(bool /*withChildren*/, int change)
{
    // Attributes alone, 1, has no bit in common with Bounds | Display, 6, and goes no further.
    if (change & (Bounds | Display))
        BoundsChanged();
}

void VOxSceneNode::EnterScene()
{
    // The flag is set before the extension runs, so OnInitialize is called at most once, even if
    // it leads back here.
    if (VOxNodeExtension* extension = std::exchange(m_hasEntered, true) ? nullptr : VOxNodeExtension::Find(*this))
        extension->OnInitialize(*this);
}

void VOxSceneNode::BoundsChanged()
{
    if (std::exchange(m_isTold, true))
        return;
    for (const TQuRef<VOxGroupNode>& parent : m_parents)
        if (parent)
            parent->ChildChanged(*this);
}

void VOxSceneNode::OnRestored()
{
    m_isTold = false; // the parents have given up the box since then
    BoundsChanged();
}

void VOxSceneNode::PushAttribute(const SmartPtr<VOxAttribute>& attribute)
{
    if (!m_attributes)
        m_attributes = MakeCounted<VOxAttributeStack>();
    m_attributes->Push(attribute);
    BoundsChanged(); // it may hide the node
}

bool VOxSceneNode::IsVisible() const
{
    const auto visibility = m_attributes ? m_attributes->Find<VOxSceneVisibilityAttr>() : nullptr;
    return !visibility || visibility->IsVisible();
}

void VOxSceneNode::SetVisible(bool visible)
{
    if (visible == IsVisible())
        return;
    // Showing a node that a single attribute hides only takes that attribute away. A new one is
    // pushed if the visibility is still not the wanted one after that.
    if (const auto visibility = m_attributes ? m_attributes->Find<VOxSceneVisibilityAttr>() : nullptr)
        m_attributes->Remove(visibility);
    if (visible != IsVisible())
        PushAttribute(MakeCounted<VOxSceneVisibilityAttr>(visible));
    BoundsChanged();
}

bool VOxSceneNode::IsHiddenEverywhere() const
{
    // An invisible node has a stack, since without one IsVisible is true. With an occurrence
    // attribute it can still be seen, as VOxSceneContext::Shows doesn't ask for its visibility
    // then.
    return !IsVisible() && !m_attributes->Find<VOxSceneOccurrenceAttr>();
}

void VOxSceneNode::Dump_Attributes(TQuDumpAttrs& attributes) const
{
    TQuIDed::Dump_Attributes(attributes);
    std::vector<std::pair<std::wstring, std::wstring>> values;
    AddToDump(values);
    for (const auto& [name, value] : values)
        attributes.AddAttr(name, value);
}

void VOxSceneNode::AddToDump(std::vector<std::pair<std::wstring, std::wstring>>& values) const
{
    values.emplace_back(L"Visible", IsVisible() ? L"yes" : L"no");
    if (m_attributes)
        for (const SmartPtr<VOxAttribute>& attribute : m_attributes->GetAttributes())
            values.emplace_back(L"Attribute", attribute->GetMeta()->GetName());
    if (const PkGeMatrix3d& place = Matrix(); !(place == PkGeMatrix3d::kIdentity))
        VOxSceneNodeUtil::AddToDump(place, values);
}
