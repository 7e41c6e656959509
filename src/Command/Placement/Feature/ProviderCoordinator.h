// What a command that places a feature template works with: the steps that ask for its arguments, and the engine that
// shows meanwhile what comes of them.
#pragma once

#include "Command/Placement/Feature/InterfaceProvider.h"
#include "Command/Placement/Feature/PreviewEngine.h"
#include "QvVoObjects/Part/FeatureDimNode.h"

// The answers of the user change the placement by such events of the coordinator.
enum EPlacementEvent : uint32_t
{
    PlacementMoved = 1,
    PlacementTurned = 2,
    PlacementAligned = 3,
    PlacementRefreshed = 4,
};

class QVxProviderCoordinator
{
public:
    // How a provider tells of what is under the cursor, or was picked.
    enum FeedBackMode
    {
        Picked = 1,
        Hovered = 10,
    };

    QVxProviderCoordinator();
    QVxProviderCoordinator(const QVxProviderCoordinator&) = delete;
    QVxProviderCoordinator& operator=(const QVxProviderCoordinator&) = delete;
    virtual ~QVxProviderCoordinator();

    void CreatePreviewEngine(QVxSpecCatalogType type, QVxPlacementInterfaceCtx* placement); // instead of the one before
    QVxFeaturePreviewEngine* PreviewEngine() const { return m_engine.get(); }
    QVxInterfaceProviderCtx* InterfaceProviderCtx() { return &m_providers; }
    void PopulateProvider(QVxPlacementInterfaceCtx* placement) { m_providers.PopulateProvider(placement, this); }

    // Does the change between the two notifications of the event.
    template <class Change> void NotifyAround(EPlacementEvent code, const Change& change)
    {
        TQuEvent event(this, code);
        TQuNotifier::NotifyOf(event, kBeforeChange);
        change();
        TQuNotifier::NotifyOf(event, kAfterChange);
    }

    // --- The engine's operations. There must be one.
    void Initialize(ZOxSceneDoc* viewDocument, ZOxSceneDoc* sceneDocument, QVxPlacementCommandType commandType,
                    const VYxBODY& body, const TQuRef<KYxFeature>& feature, const PkGeMatrix3d& matrix, bool isShown);
    void PreviewFilter(VOxScenePath& path, ZOxSelectionFilter* filter) { m_engine->PreviewFilter(path, filter); }
    void Preview(QVxFeaturePreviewEngine::GenerateMode mode, QVxInterfaceElementMachinery* machinery,
                 QVxFeaturePreviewEngine::GenerateConditions conditions)
    {
        m_engine->Preview(mode, machinery, conditions);
    }
    bool CanPreview(QVxFeaturePreviewEngine::GenerateMode mode) const { return m_engine->CanPreview(mode); }
    void PreviewEnable(int isEnabled) { m_engine->PreviewEnable(isEnabled); }
    void UpdateHintPreview() { m_engine->UpdateHintPreview(); }
    void RemoveHintPreview() { m_engine->RemoveHintPreview(); }

    // --- For other modules
    void SetPreviewEngine(QVxFeaturePreviewEngine* engine); // its own from now on; the one before is the caller's
    void PreviewShutdown() { m_engine->PreviewShutdown(); }
    void InitializeHintPreview() { m_engine->InitializeHintPreview(); }

private:
    void DropEngine();

    std::unique_ptr<QVxFeaturePreviewEngine> m_engine;
    QVxInterfaceProviderCtx m_providers;
};

namespace QVxPlaceUtil {
// The bodies on which the feature works, as far as they are there. The first form gives the first of them.
void GetBodyState(const TQuRef<KYxFeature>& feature, TQuRef<KYxBody>& body);
void GetBodyState(const TQuRef<KYxFeature>& feature, std::vector<TQuRef<KYxBody>>& bodies);
void ShowDimension(const TQuRef<QVxFeatureDimNode>& node, const TQuRef<KYxFeature>& feature,
                   const TQuRef<KYxReal>& parameter); // of the feature, in the node
} // namespace QVxPlaceUtil
