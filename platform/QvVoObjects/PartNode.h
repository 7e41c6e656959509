// Shows a part in the scene, and follows it: after each transaction, undo and redo only the changed bodies are made
// anew.
#pragma once

#include "QvVoObjects/BodyNode.h"
#include "QvVoObjects/FeatureDimNode.h"
#include "QvVoObjects/MultiBodyNode.h"
#include "QvVoObjects/Sketch3dNode.h"
#include "QvVoObjects/SketchNode.h"
#include "QvVoObjects/WorkFeatureNode.h"
#include "VOData/GroupNode.h"
#include "ky/DimensionSettings.h"
#include "ky/Part.h"
#include "ky/UCS.h"
#include "tqu/TxnMgr.h"

#include <set>

// Shows a component of any kind.
class QVxComponentNode : public VOxGroupNode
{
    TQU_META(QVxComponentNode)

public:
    TQuRef<KYxComponent> GetComponent() const { return m_component; }

protected:
    explicit QVxComponentNode(const TQuRef<KYxComponent>& component);

private:
    TQuRef<KYxComponent> m_component;
};

class QIxPartNode : public QVxComponentNode, private TQuObjectObserver, private TQuTxnObserver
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

    void Update(); // brings the scene up to date with what has changed in the part since the last time

private:
    bool OnEvent(TQuEvent& event) override;
    void OnPostCommit(const TQuTxn&) override { Update(); }
    void OnPostAbort(uint32_t) override { Update(); }
    void OnPostUndo(const TQuTxn&) override { Update(); }
    void OnPostRedo(const TQuTxn&) override { Update(); }

    void InsertSketches(); // all of them into those that have changed
    void InsertSketchesThatShow(const std::set<TQuRef<KYxReal>>& parameters); // in dimensions
    bool HasDimensionDisplayChanged();
    void UpdateBody(const TQuRef<KYxBody>& body);
    void UpdateWorkFeatures();
    void UpdateCoordinateSystems();
    void UpdateSketch(const TQuRef<KYxPlanarSketch>& sketch);
    void UpdateSketch3d(const TQuRef<KYxSketch3d>& sketch);
    void Add(const TQuRef<TQuIDed>& object, const TQuRef<VOxSceneNode>& node); // that shows it
    void Remove(const TQuRef<TQuIDed>& object, const TQuRef<VOxSceneNode>& node);

    std::set<TQuRef<KYxBody>> m_changed; // in the order of their age
    std::set<TQuRef<KYxPlanarSketch>> m_changedSketches;
    std::set<TQuRef<KYxSketch3d>> m_changedSketches3d;
    std::set<TQuRef<KYxGeometry3>> m_workFeatures; // all that the part has had
    std::set<TQuRef<KYxUCS>> m_coordinateSystems;  // the same
    std::set<TQuRef<KYxReal>> m_changedParameters;
    TQuRef<QVxFeatureDimNode> m_dimensions;
    TQuRef<YOxInstanceNode> m_besideModel;
    KYxUnitSystem m_units; // in which the dimensions were written, and how
    KYxUnitDisplaySettings m_precision;
    KYxDimensionSettings::EDisplay m_display = KYxDimensionSettings::Value;
    KYxStandardTolerances m_standardTolerances;
    uint32_t m_hiddenKinds = 0;
    bool m_hasChanged = false;
};
