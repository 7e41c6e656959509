// Shows a feature template while it is being placed: the engine builds a tree of scene nodes that follows the
// placement, lets the providers draw their signs into it, and takes it all down again.
#pragma once

#include "Command/Placement/Feature/HintPreview.h"
#include "QvSrv/Placement/CatalogPlacementData.h"
#include "QvVoObjects/CatalogNode.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VOData/OccurrenceAttr.h"

class QVxProviderCoordinator;
class ZOxSelectionFilter;

class QVxFeaturePreviewEngine
{
public:
    enum GenerateMode
    {
        Move = 1,    // what is shown already
        Compute = 2, // what really comes of it
        Recompute = 3,
    };
    enum GenerateConditions
    {
        ReportErrors = 1,
        DropErrors = 2,
    };

    QVxFeaturePreviewEngine(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceCtx* placement,
                            QVxSpecCatalogType type);
    QVxFeaturePreviewEngine(const QVxFeaturePreviewEngine&) = delete;
    QVxFeaturePreviewEngine& operator=(const QVxFeaturePreviewEngine&) = delete;
    virtual ~QVxFeaturePreviewEngine(); // each engine shuts down in its own destructor, when nobody has done so

    QVxCatalogPlacementData* CatalogPlacementData() const { return m_data.get(); }
    QVxPlacementCommandType GetCommandType() const { return m_data->GetCommandType(); }

    // The documents and what follows are those of QVxCatalogPlacementData; nothing is shown without the flag.
    virtual void Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument, QVxPlacementCommandType commandType,
                            const VYxBODY& body, const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix,
                            bool isShown) = 0;
    virtual void PreviewFilter(VOxScenePath& path, ZOxSelectionFilter* filter); // keeps picks off the preview
    virtual void Preview(GenerateMode mode, QVxInterfaceElementMachinery* machinery, GenerateConditions conditions) = 0;
    virtual bool CanPreview(GenerateMode) const { return false; }
    virtual void PreviewEnable(int isEnabled) = 0;
    virtual void PreviewShutdown();
    virtual void InvalidateViews(int /*updateState*/, bool /*erase*/) {}
    void ShowPartForPicking(); // as it is, instead of what would come of it
    void ShowResultAgain();    // after that

    // The signs of all providers.
    virtual void InitializeHintPreview();
    virtual void UpdateHintPreview();
    virtual void RemoveHintPreview();

    // --- The tree. All are empty while nothing is shown.
    const TQuRef<QIxCatalogIntermediateNode>& GetRootNode() const { return m_root; }
    const TQuRef<QIxCatalogIntermediateNode>& GetBaseNode() const { return m_base; } // placed with the feature
    const TQuRef<QIxCatalogIntermediateNode>& GetPartParentNode() const { return m_partParent; }
    const TQuRef<QIxPartNode>& GetPartNode() const { return m_part; } // of the template's document
    const TQuRef<QIxCatalogIntermediateNode>& GetIntermediateNode() const { return m_intermediate; } // of providers
    const TQuRef<QVxTRHintPreviewNode>& GetTriadNode() const { return m_triad; }           // signs that move with it
    const TQuRef<QVxTRHintPreviewNode>& GetHintParentNode() const { return m_hintParent; } // signs in the placement

    // --- Kept for the placing command
    const TQuRef<KYxBody>& GetBody() const { return m_body; } // on which the preview works, when it isn't the first one
    void SetBody(const TQuRef<KYxBody>& body) { m_body = body; }
    bool ShowsDimensions() const { return m_showsDimensions; } // of the feature, for values that are asked for
    void SetShowsDimensions(bool shows) { m_showsDimensions = shows; }

    // --- For other modules
    const std::vector<TQuRef<KYxBody>>& AdditionalBodies() const { return m_additionalBodies; }
    void SetAdditionalBodies(const std::vector<TQuRef<KYxBody>>& bodies) { m_additionalBodies = bodies; }
    const TQuRef<QIxPartNode>& RolledPartNode() const { return m_rolledPart; }
    void SetRolledPartNode(const TQuRef<QIxPartNode>& node) { m_rolledPart = node; }

protected:
    // What all engines begin with. False when nothing is to be shown.
    bool InitializeTree(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument, QVxPlacementCommandType commandType,
                        const VYxBODY& body, const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix,
                        bool isShown);

    // The feature stands there now, in the coordinates of the part. What was computed stays where it is.
    void Place(const PkGeMatrix3d& place);
    enum EShown
    {
        Nothing,
        Feature, // by itself, as its author had it; nothing when its sketches stand on planes of their own
        Result,  // the whole part as it would be, in place of the part as it is
    };
    void Show(EShown shown);
    virtual TQuRef<KYxBody> FindBody() const { return m_body; } // that the feature changes

    TQuRef<QIxCatalogIntermediateNode> m_root, m_base, m_partParent, m_intermediate;
    TQuRef<QIxCatalogFeatureNode> m_featureNode;
    TQuRef<QIxPartNode> m_part;
    TQuRef<QVxTRHintPreviewNode> m_triad, m_hintParent;

private:
    void ShowSource();
    void HideSource();
    bool HasManySketches() const;

    QVxProviderCoordinator* const m_coordinator;
    const std::unique_ptr<QVxCatalogPlacementData> m_data;
    EShown m_shown = Nothing;
    bool m_isResultAside = false; // while something is picked on the part
    std::vector<std::pair<TQuRef<VOxSceneNode>, SmartPtr<VOxAttribute>>> m_hiddenSources; // and what hides them
    TQuRef<QIxPartNode> m_rolledPart;
    bool m_showsDimensions = true;
    TQuRef<KYxBody> m_body;
    std::vector<TQuRef<KYxBody>> m_additionalBodies;
};

// Shows the signs alone.
class QVxNonPreviewEngine : public QVxFeaturePreviewEngine
{
public:
    explicit QVxNonPreviewEngine(QVxProviderCoordinator* coordinator = nullptr,
                                 QVxPlacementInterfaceCtx* placement = nullptr);
    ~QVxNonPreviewEngine() override;

    void Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument, QVxPlacementCommandType commandType,
                    const VYxBODY& body, const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix,
                    bool isShown) override;
    void Preview(GenerateMode, QVxInterfaceElementMachinery*, GenerateConditions) override {}
    void PreviewEnable(int) override {}
};
