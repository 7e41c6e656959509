// Shows a part in the scene: its objects, and beside them what is not of the model.
#pragma once

#include "QvVoObjects/Analysis/ShownAnalysis.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "QvVoObjects/Part/MultiBodyNode.h"
#include "ky/Part/Part.h"

class QIxPartNode : public QVxComponentNode
{
    TQU_META(QIxPartNode)

public:
    // Shows the part below the group, from now on.
    static TQuRef<QIxPartNode> Create(const TQuRef<KYxPart>& part, VOxGroupNode& parent);

    explicit QIxPartNode(const TQuRef<KYxPart>& part) : QVxComponentNode(part) {}

    TQuRef<KYxPart> GetPart() const { return TQuRefCast<KYxPart>(GetComponent()); }
    std::vector<VYxBODY> GetSolidModelerBodies() const { return GetPart()->GetSolidModelerBodies(); }
    TQuRef<QIxBodyNode> GetBodyNode(const TQuRef<KYxBody>& body) const;

    TQuRef<YOxInstanceNode> GetEEInstanceNode(); // what is shown beside the model; made when first asked for

    // Instead of the active analysis of the part, and without a change of the model; nothing: that one again.
    void ShowAnalysis(const std::optional<QVxShownAnalysis::Settings>& settings);
    const QVxShownAnalysis& GetShownAnalysis() const { return m_analysis; }
    static uint64_t GetAnalysisState() { return s_analysisChanges; } // another number when any part shows another one

private:
    void OnUpdated() override;

    QVxShownAnalysis m_analysis{{}};
    std::optional<QVxShownAnalysis::Settings> m_transient; // of the analysis that no document holds
    static uint64_t s_analysisChanges;
    TQuRef<YOxInstanceNode> m_besideModel;
};
