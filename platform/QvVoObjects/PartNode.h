// Shows a part in the scene: its bodies and sketches, each in a node of its own.
#pragma once

#include "QvVoObjects/BodyNode.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/FeatureDimNode.h"
#include "QvVoObjects/MultiBodyNode.h"
#include "QvVoObjects/Sketch3dNode.h"
#include "QvVoObjects/SketchNode.h"
#include "QvVoObjects/WorkFeatureNode.h"
#include "ky/DimensionSettings.h"
#include "ky/Part.h"
#include "ky/ScanFeature.h"

class QIxPartNode : public QVxComponentNode
{
    TQU_META(QIxPartNode)

public:
    // Shows the part below the group, from now on.
    static TQuRef<QIxPartNode> Create(const TQuRef<KYxPart>& part, VOxGroupNode& parent);

    explicit QIxPartNode(const TQuRef<KYxPart>& part);

    TQuRef<KYxPart> GetPart() const { return TQuRefCast<KYxPart>(GetComponent()); }
    std::vector<VYxBODY> GetSolidModelerBodies() const { return GetPart()->GetSolidModelerBodies(); }
    TQuRef<QIxBodyNode> GetBodyNode(const TQuRef<KYxBody>& body) const;

    TQuRef<YOxInstanceNode> GetEEInstanceNode(); // what is shown beside the model; made when first asked for

    // Shows the dimensions of these features, and no others.
    void ShowDimensions(const std::vector<TQuRef<KYxFeature>>& features);
    TQuRef<QVxFeatureDimNode> GetFeatureDimNode() const { return m_dimensions; } // empty until any were shown

private:
    void OnNodeChanged(KYxNode& node) override;
    void UpdateContent(bool haveHiddenKindsChanged) override;
    void OnWorkFeaturesUpdated() override;

    void InsertSketches(); // all of them into those that have changed
    void InsertSketchesThatShow(const std::set<TQuRef<KYxReal>>& parameters); // in dimensions
    bool HasDimensionDisplayChanged();
    void UpdateBody(const TQuRef<KYxBody>& body);
    void UpdateSketch(const TQuRef<KYxPlanarSketch>& sketch);
    void UpdateScan(const TQuRef<KYxScanFeature>& scan);
    void UpdateSketch3d(const TQuRef<KYxSketch3d>& sketch);

    std::set<TQuRef<KYxBody>> m_changed; // in the order of their age
    std::set<TQuRef<KYxPlanarSketch>> m_changedSketches;
    std::set<TQuRef<KYxSketch3d>> m_changedSketches3d;
    std::set<TQuRef<KYxScanFeature>> m_changedScans;
    std::set<TQuRef<KYxReal>> m_changedParameters;
    TQuRef<QVxFeatureDimNode> m_dimensions;
    TQuRef<YOxInstanceNode> m_besideModel;
    KYxUnitSystem m_units; // in which the dimensions were written, and how
    KYxUnitDisplaySettings m_precision;
    KYxDimensionSettings::EDisplay m_display = KYxDimensionSettings::Value;
    KYxStandardTolerances m_standardTolerances;
};
