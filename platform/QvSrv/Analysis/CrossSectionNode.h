// Show the sections of a stored cross-section analysis: filled, and in front of what hides them.
#pragma once

#include "VOData/DisplayListNode.h"
#include "VOData/NodeExtension.h"
#include "ky/Analysis/SectionAnalysis.h"
#include "tqu/Notifier.h"

// One section. Its colour tells whether it has regions beyond the limits of the analysis.
class QVxATCrossSectionDisplayList : public VOxDisplayList
{
    TQU_META(QVxATCrossSectionDisplayList)

public:
    QVxATCrossSectionDisplayList(int number, const KYxATCSSectionAnalysisInfo& info);

    int GetSectionNum() const { return m_number; } // from 1
    double GetArea() const { return m_area; }      // in cm²
    bool HasAboveArea() const { return m_hasAboveArea; }
    bool HasBelowArea() const { return m_hasBelowArea; }

private:
    const int m_number;
    const double m_area;
    const bool m_hasAboveArea, m_hasBelowArea;
};

class QVxATCrossSectionNode : public VOxDisplayListNode, private TQuObjectObserver
{
    TQU_META(QVxATCrossSectionNode)

public:
    explicit QVxATCrossSectionNode(const TQuRef<VOxAnalysisSetup>& setup);

    bool IsHiddenBelow(const VOxScenePath& above) const override;
    void Update(); // shows nothing unless the analysis is the active one

private:
    bool OnEvent(TQuEvent& event) override;

    TQuRef<VOxAnalysisSetup> m_setup;
};

// The base of extensions of these nodes.
class QVxATCrossSectionNodeEx : public VOxNodeExtension
{
public:
    QVxATCrossSectionNodeEx() : VOxNodeExtension(QVxATCrossSectionNode::_GetMeta()) {}
};
