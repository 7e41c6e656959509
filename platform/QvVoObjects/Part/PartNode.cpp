/*
 * Puts a part into the scene and tracks which analysis it shows. New settings replace the analysis
 * and raise a counter shared by all parts, from which the nodes of collectors see that their
 * colours are out of date.
 */
#include "QvVoObjects/Part/PartNode.h"

#include "VOData/DataUtil.h"

TQU_TRANSIENT_META_IMPL(QIxPartNode, QVxComponentNode)

TQuRef<QIxPartNode> QIxPartNode::Create(const TQuRef<KYxPart>& part, VOxGroupNode& parent)
{
    const auto node = TQuNew<QIxPartNode>(TQu::DatabaseOf(part)->TransientSegment(), part);
    parent.AddChild(node);
    node->Update();
    return node;
}

TQuRef<QIxBodyNode> QIxPartNode::GetBodyNode(const TQuRef<KYxBody>& body) const
{
    return VOxDataUtil::GetSceneTagMap().GetScene<QIxBodyNode>(body);
}

uint64_t QIxPartNode::s_analysisChanges = 0;

void QIxPartNode::OnUpdated()
{
    // Transient settings go before those of the part until ShowAnalysis is called with nothing.
    const QVxShownAnalysis::Settings settings = m_transient ? *m_transient : QVxShownAnalysis::Settings::Of(*GetPart());
    // Without this, each update would raise the counter and have colours worked out again for
    // nothing.
    if (settings == m_analysis.GetSettings())
        return;
    m_analysis = QVxShownAnalysis(settings);
    ++s_analysisChanges;
}

void QIxPartNode::ShowAnalysis(const std::optional<QVxShownAnalysis::Settings>& settings)
{
    m_transient = settings;
    OnUpdated();
}

TQuRef<YOxInstanceNode> QIxPartNode::GetEEInstanceNode()
{
    if (!m_besideModel) {
        m_besideModel = TQuNew<YOxInstanceNode>(*GetSegment());
        AddChild(m_besideModel);
    }
    return m_besideModel;
}
