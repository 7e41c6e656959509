#include "QvVoObjects/Assembly/CutBodyNode.h"

#include "QvVoObjects/Part/FaceColorAttr.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VOData/OccurrenceAttr.h"
#include "ky/Assembly/AssemblyFeature.h"

TQU_TRANSIENT_META_IMPL(WOxCutBodyNode, QIxBodyNode)

WOxCutBodyNode::WOxCutBodyNode(const TQuRef<KYxAssembly>& assembly, const KYxOccurrencePath& path,
                               const TQuRef<KYxBody>& body, const VOxScenePath& place)
    : QIxBodyNode(body), m_assembly(assembly), m_path(path), m_place(place)
{
}

TQuRef<WOxCutBodyNode> WOxCutBodyNode::Create(const TQuRef<KYxAssembly>& assembly, const KYxOccurrencePath& path,
                                              const TQuRef<KYxBody>& body, const VOxScenePath& place)
{
    const auto part = TQuRefCast<QIxPartNode>(place.Top());
    const TQuRef<QIxBodyNode> whole = part ? part->GetBodyNode(body) : nullptr;
    if (!whole)
        return {};
    const auto node = TQuNew<WOxCutBodyNode>(*part->GetSegment(), assembly, path, body, place);
    VOxScenePath toNode = place, toWhole = place;
    toNode.Push(node);
    toWhole.Push(whole);
    node->PushAttribute(MakeCounted<VOxSceneStandInAttr>(toNode, true));
    node->m_whole = whole;
    node->m_hidesWhole = MakeCounted<VOxSceneStandInAttr>(toWhole, false);
    whole->PushAttribute(node->m_hidesWhole);
    part->AddChild(node);
    return node;
}

void WOxCutBodyNode::Remove()
{
    if (m_whole && m_whole->GetAttributeStack())
        m_whole->GetAttributeStack()->Remove(m_hidesWhole);
    if (const auto part = TQuRefCast<QIxPartNode>(m_place.Top()))
        part->RemoveChild(TQuRef<VOxSceneNode>(this));
    TQuRefDeleteTarget(TQuRef<VOxSceneNode>(this));
}

TQuRef<KYxFeature> WOxCutBodyNode::GetFeature(uint32_t number) const
{
    if (number & KYxAssemblyFeature::kMark)
        return m_assembly ? m_assembly->GetFeature(number & ~KYxAssemblyFeature::kMark) : nullptr;
    return QIxBodyNode::GetFeature(number);
}

VYxBODY WOxCutBodyNode::GetPresentGeometry() const
{
    return m_assembly && GetBody() ? m_assembly->GetCutBody(m_path, *GetBody()) : VYxBODY();
}
