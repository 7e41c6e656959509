// The user interface as the services of this library's family see it.
#pragma once

#include "QvSrv/ClientContext.h"

// Holds no data of its own: a call works on the document, context or target passed in, or looks up
// the active view, document or main frame at that moment. Callers must therefore expect the answer
// to change with what is active.
class QVxZedadaroClientContext : public QVxKAxClientContext
{
public:
    bool CloseFramesWithoutSave(const std::vector<ZOxSceneDoc*>& documents) override;
    void PrepareBrowsersForFullRebuild() override;
    void ApplyBrowserState(ZOxSceneDoc* document, const std::vector<uint16_t>& state) override;
    // Gives the form that ApplyBrowserState takes, so a state can be read from one browser and
    // applied again.
    std::vector<uint16_t> GetBrowserState(ZOxSceneDoc* document) override;
    bool IsAutoExpandRepresentations() override;
    bool GetNextWindowPreference() override;

    VOxGraphicsContext* GetFirstViewGraphicsContext(ZOxSceneDoc* document) override;
    bool IsModelView(const VOxGraphicsContext& context) override;
    Image GetPreviewThumbnail(ZOxSceneDoc* document, const SIZE& size, bool asShown) override;
    double GetSnapDistance() override;
    void SetInactiveSplineHandleSelector(VOxDisplayListNode& node) override;

    PkGeMatrix3d GetEditTargetTransform() override;
    void EnableAdaptiveForEditTarget() override;

    bool IsSpecialCommandActive() override;
    bool AllowTestToolbar() override;
    void UpdateLinePropertiesToolBar(bool refill) override;
    bool RouteUpdateCommandUI(CCmdTarget& target, uint32_t command, CCmdUI& ui) override;
    bool IsFeatureDimensionSelection(const SmartPtr<ZOxSelection>& selection) override;
    void PreselectSketch3dGeometry(ZOxSceneDoc& document, const std::vector<TQuRef<KYxNode>>& nodes) override;

    void SetStatusText(std::wstring_view text) override;
    int ShowWarningA() override;
    int ShowWarningB() override;
    void NotifyUpdate(int kind, const std::wstring& text) override;
    // Call it with create to open the dialog and fill both pointers, and later without it to
    // destroy both.
    void ShowProgress(std::unique_ptr<CDialog>& dialog, std::unique_ptr<KYxProgressMonitor>& monitor, bool create,
                      bool hide) override;
};
