// The engines that show a feature template in the views while it is placed.
#pragma once

#include "Command/Placement/Feature/PreviewEngine.h"
#include "VO/SceneViewObserver.h"

// Draws the engine's tree over the scene, and lets what is in it be picked.
class QVxCatalogSceneViewObserver : public VOxSceneSelectObserver
{
public:
    explicit QVxCatalogSceneViewObserver(const TQuRef<VOxSceneNode>& node = {}) { SetNode(node); }
};

// What both have in common: they are seen in all views of the document in front.
class QVxShownPreviewEngine : public QVxFeaturePreviewEngine
{
public:
    void PreviewEnable(int isEnabled) override;
    void PreviewShutdown() override;
    void InvalidateViews(int updateState, bool erase) override;

protected:
    using QVxFeaturePreviewEngine::QVxFeaturePreviewEngine;

    void Attach();
    void Move(QVxInterfaceElementMachinery* machinery); // the feature to where the machinery puts it

private:
    template <class Work> void ForEachView(const Work& work) const;

    std::unique_ptr<QVxCatalogSceneViewObserver> m_observer;
    std::vector<HWND> m_views;
};

// Moves the feature as its author had it, and computes nothing.
class QVxMinimalPreviewEngine : public QVxShownPreviewEngine
{
public:
    QVxMinimalPreviewEngine(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceCtx* placement);
    ~QVxMinimalPreviewEngine() override;

    void Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument, QVxPlacementCommandType commandType,
                    const VYxBODY& body, const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix,
                    bool isShown) override;
    void Preview(GenerateMode mode, QVxInterfaceElementMachinery* machinery, GenerateConditions conditions) override;
    bool CanPreview(GenerateMode mode) const override { return mode == GenerateMode::Move; }
};

// Shows the part as it would be: the template's document computes it from a copy of the body.
class QVxIdealPreviewEngine : public QVxShownPreviewEngine
{
public:
    QVxIdealPreviewEngine(QVxProviderCoordinator* coordinator, QVxPlacementInterfaceCtx* placement,
                          QVxSpecCatalogType type = QVX_IDEAL_PREVIEW);
    ~QVxIdealPreviewEngine() override;

    void Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument, QVxPlacementCommandType commandType,
                    const VYxBODY& body, const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix,
                    bool isShown) override;
    void Preview(GenerateMode mode, QVxInterfaceElementMachinery* machinery, GenerateConditions conditions) override;
    bool CanPreview(GenerateMode mode) const override;

protected:
    bool CanCompute() const; // everything is given, and the body is one on which features work
    TQuRef<KYxBody> FindBody() const override;
    virtual JAxResult UpdateTarget();
    JAxResult Compute(QVxInterfaceElementMachinery* machinery);

private:
    void Report(const JAxResult& result, GenerateConditions conditions) const;
};

// The same for a tool that is stamped at several points.
class QVxPunchToolPreviewEngine : public QVxIdealPreviewEngine
{
public:
    explicit QVxPunchToolPreviewEngine(QVxProviderCoordinator* coordinator = nullptr,
                                       QVxPlacementInterfaceCtx* placement = nullptr);
    ~QVxPunchToolPreviewEngine() override;

    void Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument, QVxPlacementCommandType commandType,
                    const VYxBODY& body, const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix,
                    bool isShown) override;
    void Preview(GenerateMode mode, QVxInterfaceElementMachinery* machinery, GenerateConditions conditions) override;
    bool CanPreview(GenerateMode mode) const override;
    void PreviewShutdown() override;

protected:
    TQuRef<KYxBody> FindBody() const override;
    JAxResult UpdateTarget() override;

private:
    size_t CountPoints() const;
    void ShowStamps(const QVxPunchToolElementMachinery& machinery);
    void ClearStamps();

    TQuRef<QIxCatalogIntermediateNode> m_group; // at the first stamp
    std::vector<TQuRef<QIxCatalogIntermediateNode>> m_stamps;
};
