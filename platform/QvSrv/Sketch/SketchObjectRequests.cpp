/*
 * Renames nodes of the model, deletes blocks or objects of sketches, and resizes texts. The
 * requests keep their targets as members, exchange them as named arguments and touch the model
 * only in _Execute. A target that is gone by then ends in a message, except that missing blocks
 * are just dropped from their list.
 */
#include "QvSrv/Sketch/SketchObjectRequests.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Sketch/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Sketch3d/Sketch3d.h"

IMPLEMENT_CHANGE_REQUEST(QVxRenameDesignNodeRequest, ZOxChangeRequest, L"Rename")
IMPLEMENT_CHANGE_REQUEST(QVxRenameSketchRigidSetDefRequest, QVxRenameDesignNodeRequest, L"RenameBlock")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteBlocksRequest, ZOxChangeRequest, L"DeleteBlocks")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteSketchObjectsRequest, ZOxChangeRequest, L"DeleteFromSketch")
IMPLEMENT_CHANGE_REQUEST(QVxResizeSketchTextRequest, ZOxChangeRequest, L"ResizeSketchText")

QVxRenameDesignNodeRequest::QVxRenameDesignNodeRequest(const TQuRef<KYxNode>& node, const std::wstring& name)
    : ZOxChangeRequest(MSG_QV_RENAME, TQU_CHANGES_MODEL), m_node(node), m_name(name)
{
}

void QVxRenameDesignNodeRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Node", m_node);
    arguments(L"Name", m_name);
}

namespace {
// Steps and components are found by their names, by tables of families as by people.
bool IsNameTaken(const KYxNode& node, const std::wstring& name)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(node);
    // The node itself doesn't count, so it can be given the name that it already has. The
    // comparison is exact: Hole and hole are two names.
    const auto isOther = [&](const auto& each) { return each.get() != &node && each->GetName() == name; };
    // A feature competes with all features of its component, an instance with the other instances
    // of its assembly. For nodes of another kind the answer is false, and it is left to Rename to
    // accept the name or not.
    if (dynamic_cast<const KYxFeature*>(&node))
        return std::ranges::any_of(component->GetAllFeatures(), isOther);
    const auto assembly = TQuRefCast<KYxAssembly>(component);
    return assembly && dynamic_cast<const KYxComponentInstance*>(&node) &&
           std::ranges::any_of(assembly->GetInstances(), isOther);
}
} // namespace

JAxResult QVxRenameDesignNodeRequest::_Execute(ZOxSceneDoc*)
{
    if (!m_node)
        return JAxResult(MSG_QV_OBJECT_GONE);
    return IsNameTaken(*m_node, m_name) ? JAxResult(MSG_QV_NAME_TAKEN, {m_name}) : m_node->Rename(m_name);
}

QVxDeleteBlocksRequest::QVxDeleteBlocksRequest(const std::vector<TQuRef<KYxSketchRigidSetDef>>& blocks)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_blocks(blocks)
{
}

void QVxDeleteBlocksRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Blocks", m_blocks);
}

JAxResult QVxDeleteBlocksRequest::_Execute(ZOxSceneDoc*)
{
    // Takes the null references out of the member itself, so that DeleteBlocks gets only blocks
    // that still exist. When all are gone it gets an empty list.
    std::erase(m_blocks, nullptr);
    return KYxSketchRigidSetDef::DeleteBlocks(m_blocks);
}

QVxDeleteSketchObjectsRequest::QVxDeleteSketchObjectsRequest(const TQuRef<KYxNode>& sketch,
                                                             const std::vector<TQuRef<KYxNode>>& objects)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_sketch(sketch), m_objects(objects)
{
}

void QVxDeleteSketchObjectsRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Sketch", m_sketch);
    arguments(L"Objects", m_objects);
}

JAxResult QVxDeleteSketchObjectsRequest::_Execute(ZOxSceneDoc*)
{
    // The sketch is kept as a plain node so that one request serves both kinds: the plane one is
    // tried first, then the one in space. A node that is neither ends in the message. The whole
    // list goes over in one call.
    if (const auto sketch = TQuRefCast<KYxPlanarSketch>(m_sketch))
        return sketch->Delete(m_objects);
    const auto sketch = TQuRefCast<KYxSketch3d>(m_sketch);
    return sketch ? sketch->Delete(m_objects) : JAxResult(MSG_QV_OBJECT_GONE);
}

QVxResizeSketchTextRequest::QVxResizeSketchTextRequest(const TQuRef<KYxString>& text, const PkGePoint3d& lowerLeft,
                                                       const PkGePoint3d& upperRight)
    : ZOxChangeRequest(MSG_QV_RESIZE_TEXT, TQU_CHANGES_MODEL), m_text(text), m_lowerLeft(lowerLeft),
      m_upperRight(upperRight)
{
}

void QVxResizeSketchTextRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Text", m_text);
    arguments(L"LowerLeft", m_lowerLeft);
    arguments(L"UpperRight", m_upperRight);
}

JAxResult QVxResizeSketchTextRequest::_Execute(ZOxSceneDoc*)
{
    // A text without its constraint is treated like one that is gone.
    if (!m_text || !m_text->GetConstraint())
        return JAxResult(MSG_QV_OBJECT_GONE);
    // Only x and y count, and z is dropped: the corners (1, 2, 5) and (4, 3, 5) give a box from
    // (1, 2) to (4, 3).
    return m_text->SetBox({m_lowerLeft.x, m_lowerLeft.y}, {m_upperRight.x, m_upperRight.y});
}
