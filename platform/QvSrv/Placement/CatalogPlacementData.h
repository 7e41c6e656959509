// What a placement works on: the part and its views, and the copy of the template in which it is previewed.
#pragma once

#include "QvSrv/Placement/PlacementInterfaceCtx.h"
#include "VOData/GroupNode.h"

class ZOxSceneDoc;

enum QVxSpecCatalogType : int // how a template is shown while it is placed
{
    QVX_NO_PREVIEW = 0,
    QVX_MINIMAL_PREVIEW = 1,
    QVX_IDEAL_PREVIEW = 2,
    QVX_PUNCH_TOOL = 3,
};

enum QVxPlacementCommandType : int32_t
{
    QVX_PLACE = 3,
    QVX_EDIT_PLACED = 5,
    QVX_PLACE_QUIETLY = 7, // without dimensions
    QVX_REPLAY = 9,
};

class QVxCatalogPlacementDataCtx
{
public:
    enum EComputeState : int32_t
    {
        Idle = 2,
        Computing = 3,
    };

    QVxPlacementCommandType commandType = QVX_PLACE;
    TQuRef<KYxBody> body; // that the last full preview has computed
    int32_t computeState = Idle;
    TQuRef<KYxPart> sourcePart; // into which the template is placed
};

class QVxCatalogPlacementData
{
public:
    explicit QVxCatalogPlacementData(QVxPlacementInterfaceCtx* interfaceCtx = nullptr,
                                     QVxSpecCatalogType type = QVX_NO_PREVIEW);
    QVxCatalogPlacementData(const QVxCatalogPlacementData&) = delete;
    QVxCatalogPlacementData& operator=(const QVxCatalogPlacementData&) = delete;
    virtual ~QVxCatalogPlacementData();

    virtual JAxResult ValidateInputs() const;
    JAxResult Commit(); // one undo step of the part, and one line of the transcript

    // The part is edited in the view document, or in its place there; the matrix leads from the part to the views. The
    // scene document holds the template (QVxTooformUtil::OpenTemplate): its scene gets a QIxCatalogIntermediateNode,
    // with a QIxCatalogFeatureNode and the node of the part below it. The feature is the one that is edited, or empty.
    void Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument, QVxPlacementCommandType commandType,
                    const VYxBODY& body, const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix);
    void Uninitialize(); // what it has put into the scene goes

    QVxSpecCatalogType GetType() const { return m_type; }
    QVxCatalogPlacementDataCtx* GetDataCtx() { return &m_dataCtx; }
    QVxPlacementCommandType GetCommandType() const { return m_dataCtx.commandType; }
    QVxPlacementInterfaceCtx* GetInterfaceCtx() const { return m_interfaceCtx; } // not owned
    const PkGeMatrix3d& GetPlacementMatrix() const { return m_placementMatrix; }
    ZOxSceneDoc* GetViewDocument() const { return m_viewDocument; }
    const TQuRef<KYxPart>& GetSourcePart() const { return m_dataCtx.sourcePart; }

    const TQuRef<KYxTemplateFeature>& GetPlacedFeature() const { return m_placedFeature; } // that is edited, or empty
    TQuRef<KYxPart> GetTarget() const;                                      // the part of the template's document
    TQuRef<KYxTemplateFeature> GetFeature() const;                          // of the target; gets the states
    TQuRef<KYxTemplateFeature> GetTemplate() const { return GetFeature(); } // has the KYxInterfaceSketchIdentifiers

    PkGeMatrix3d featureTransform;      // of the template's sketch, at the last full preview
    PkGeMatrix3d initialValueTransform; // its KYxTransformInitialValueAttribute

    // --- The steps of the target work on a copy of the part's body, which nothing saves
    // What they begin with: the body as it is now, or before the edited feature.
    VYxBODY ReferenceBody(const TQuRef<KYxBody>& body) const;
    void SetBase(const VYxBODY& body); // an empty one: the template stands by itself
    JAxResult UpdateTarget();          // computes what has changed of the target

    // --- For other modules
    // The geometry on which picks are found again: that of the body which the feature changes, before it does.
    const VYxBODY& GetAcisBody() const { return m_body; }

private:
    void FollowStyles() const;

    QVxPlacementInterfaceCtx* m_interfaceCtx;
    QVxSpecCatalogType m_type;
    QVxCatalogPlacementDataCtx m_dataCtx;
    PkGeMatrix3d m_placementMatrix;
    ZOxSceneDoc* m_viewDocument = nullptr;
    ZOxSceneDoc* m_sceneDocument = nullptr;
    VYxBODY m_body;
    TQuRef<KYxTemplateFeature> m_placedFeature;
    TQuRef<VOxGroupNode> m_sceneNode; // that Initialize has made
};

class QVxPunchToolPlacementData : public QVxCatalogPlacementData
{
public:
    explicit QVxPunchToolPlacementData(QVxPlacementInterfaceCtx* interfaceCtx = nullptr)
        : QVxCatalogPlacementData(interfaceCtx, QVX_PUNCH_TOOL)
    {
    }

    // The points of a sketch at which the tool is stamped; null until somebody gives a set.
    const SmartPtr<ZOxSelectionSet>& GetCenterPointSelSet() const { return m_centerPoints; }
    void SetCenterPointSelSet(const SmartPtr<ZOxSelectionSet>& points) { m_centerPoints = points; }

    JAxResult ValidateInputs() const override; // at least one point

private:
    SmartPtr<ZOxSelectionSet> m_centerPoints;
};
