// The picking step of a work-feature tool. Each candidate is offered to the request builders of the method; the step is
// done when one of them has all that it needs.
//
// What the builder is, and whether it is complete, follows from the stored picks alone. A candidate under the cursor is
// only judged and shown, together with the feature that it would make.
#pragma once

#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "VO/SceneViewObserver.h"
#include "VOData/ScenePath.h"
#include "tqu/Owned.h"

class QVxCGRequestBuilder;
class QVxCGTool;

class QVxCGToolSelector : public QVxSelectorState
{
    DECLARE_DYNAMIC(QVxCGToolSelector)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCGToolSelector(QVxCGTool* tool);
    ~QVxCGToolSelector() override;

    QVxCGTool* GetTool() const { return m_tool; }
    ZOxSelectionFilter* GetNoFilter() { return &m_noFilter; } // accepts nothing
    void ClearFiltersAndGraphics();

    // --- The builder
    void SetCurrentBuilder(std::unique_ptr<QVxCGRequestBuilder> builder);
    void SetBuilderComplete(bool complete) { m_builderComplete = complete; }
    template <class Builder> Builder* GetCurrentBuilder() const
    {
        return dynamic_cast<Builder*>(m_currentBuilder.get());
    }

    // --- What the tool has changed
    void UpdateFlags();
    bool RetainPicks(); // those that can be used in the new way of picking; true when that completes the request

    // --- Previews
    void ShowSelectionPreviews(const SmartPtr<ZOxSelectionSet>& selections, const TQuRef<VOxDisplayList>& list);
    // What the current builder would make of the selections. The list gets a plane; others are always shown by the
    // step.
    void RefreshResultPreview(const SmartPtr<ZOxSelectionSet>& selections, const TQuRef<VOxDisplayList>& list);
    // By how much a plane is larger than what it is fitted to.
    virtual double GetPreviewPlaneScale() const { return 0.1; }

    void TellIfLater(const SmartPtr<ZOxSelection>& refused) const; // than what is redefined

    static void RemoveOffsetManipulators(const SmartPtr<ZOxSelectionSet>& selections);

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    void OnPicksLost() override {} // the tool deals with it
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) override;
    bool OnSameSelect(const SmartPtr<ZOxSelectionSet>& candidates, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;
    void OnClickNowhere(YUxEvent* event) override;
    bool IsFinished() const override;
    TQuRef<VOxDisplayList> GetVOxUserObj() override { return m_previewRoot; }
    VOxSceneViewObserver* GetViewObserver() override { return &m_viewObserver; }

    // --- For other modules
    ZOxSelectionFilter* GetSelFilter() const { return m_filter.get(); }

protected:
    virtual void AddFiltersOnActivate(ZOxSelectionFilter& filter);

private:
    void MakeFilter();
    bool HasPointCloudFilter() const;
    void MakePreviewLists();
    void TakeExistingInput();
    bool CanBePicked(const SmartPtr<VOxSelection>& selection) const;
    void HighlightChain(const SmartPtr<VOxSelection>& edge, const SmartPtr<ZOxSelectionSet>& highlight);
    void UpdateBuilder();
    void UpdateOffsetManipulator();
    bool ClearCandidatePreviews(); // false when there were none
    void ShowResultPreview(const QVxCGRequestBuilder& builder, const SmartPtr<ZOxSelectionSet>& selections,
                           const TQuRef<VOxDisplayList>& planeList);

    QVxCGTool* m_tool;
    std::unique_ptr<ZOxSelectionFilter> m_filter; // made for the path and the needs of the tool
    ZOxSelectionFilter m_noFilter;
    VOxScenePath m_activationPath; // to what is edited in place, when the filter was made
    std::unique_ptr<QVxCGRequestBuilder> m_currentBuilder;
    bool m_builderComplete = false;

    // What the candidate would complete, the picks with it, and which solution is shown.
    std::unique_ptr<QVxCGRequestBuilder> m_previewedBuilder;
    SmartPtr<ZOxSelectionSet> m_previewedPicks;
    uint32_t m_previewedSolution = 0;

    TQuOwned<VOxDisplayList> m_previewRoot; // holds the others
    TQuRef<VOxDisplayList> m_pickPreviewList;
    TQuRef<VOxDisplayList> m_resultPreviewList;
    TQuRef<VOxDisplayList> m_selectionPreviewList;
    VOxDLViewObserver m_viewObserver;
};
