// Picks the geometry for what a QVxGeomSelectionDlg defines: only what its type takes, of one component if the user
// wants to choose that first. While he holds Alt, the view shows the component's origin planes and axes too.
#pragma once

#include "QvSrv/Interface/InferenceEngine.h"
#include "Scene/Selector/SelectAdjustor.h"
#include "Scene/Selector/SelectorState.h"

#include "KU/SelectionFilter.h"

class QVxDisplayObj;
class QVxGeomSelectionDlgState;
class ZOxDocStateCmd;

class QVxGeomSelectionAdjustor : public QVxSelectAdjustor
{
public:
    explicit QVxGeomSelectionAdjustor(QVxInferenceEngine* engine) : m_engine(engine) {}

    void Adjust(SmartPtr<ZOxSelectionSet> candidates) override;

private:
    QVxInferenceEngine* m_engine;
};

class QVxGeomSelectionState : public QVxSelectorState
{
    DECLARE_MESSAGE_MAP()

public:
    QVxGeomSelectionState(ZOxDocStateCmd* command, const SmartPtr<ZOxSelectionSet>& selectionSet,
                          QVxInferenceEngine* engine, size_t index, std::shared_ptr<QVxGeomSelectionAdjustor> adjustor,
                          QVxSelectorTarget* target = nullptr);
    ~QVxGeomSelectionState() override;

    static size_t m_nActiveSelIndex; // of the state that was activated last

    // --- What can be picked
    static void AddFilterItems(size_t index, const QVxInferenceEngine& engine, ZOxSelectionFilter& filter);
    void AddGeomFilters(ZOxSelectionFilter& filter) const { AddFilterItems(m_index, *m_engine, filter); }
    void AddEditContextFilter(ZOxSelectionFilter& filter) const;
    void ResetBasicFilters(bool keepComponent);
    void ClearFilters(ZOxSelectionFilter& filter, bool keepComponent);
    virtual void AddPickCompFirstFilter(ZOxSelectionFilter& filter, const SmartPtr<ZOxSelection>& selection);

    void EnablePickComponentFirst(bool enable);
    bool IsPickComponentFirstEnabled() const { return m_picksComponentFirst; }
    bool IsPickCompFirstFilterAdded() const { return m_hasComponent; }
    bool IsSelectingComponentFirst() const { return m_picksComponentFirst && !m_hasComponent; }

    ZOxSelectionFilter& GetOwnFilter() { return m_filter; }
    QVxInferenceEngine* GetInferenceEngine() const { return m_engine; }
    size_t GetSelIndex() const { return m_index; }
    QVxGeomSelectionDlgState* GetDlgState() const; // null in a command of another kind
    bool IsPartDocument() const;

    UINT GetCursorShape() const override;
    int GetContextMenu() const override { return 0; }
    bool PreTranslateMessage(const MSG& message) override; // shows and hides the origin
    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    YUxTargetStatus OnKeyDown(YUxEvent* event) override;
    JOxTransientUserObject* GetUserObj() override;
    bool IsFinished() const override { return GetSelectionSet() && !GetSelectionSet()->IsEmpty(); }
    bool OnNoSelect(YUxEvent* event) override;

    virtual void InferSelections(const SmartPtr<ZOxSelection>& pick, const SmartPtr<ZOxSelectionSet>& selections);
    virtual CString GetPromptStr();
    void UpdateStatusBarPrompt();

private:
    void OnAppDeactivated();
    bool IsValidGeometryForTransitionalConstraint(const SmartPtr<ZOxSelection>& selection) const;
    CString BuildPromptStr(uint32_t message, const CString& suffix = {});
    bool AreOriginGeometriesVisible(CString& prompt) const;
    VOxScenePath GetPickedComponent() const; // empty when nothing tells it
    bool ShowOriginGeometries(bool isByRightAlt);
    void HideOriginGeometries(bool isByRightAlt, bool force);

    ZOxSelectionFilter m_filter;
    std::unique_ptr<QVxDisplayObj> m_displayObject;
    QVxInferenceEngine* m_engine;
    size_t m_index;
    ZOxDocStateCmd* m_command;
    SmartPtr<ZOxSelection> m_lastPick;
    SmartPtr<ZOxSelection> m_component; // to which picks are restricted
    bool m_picksComponentFirst = false;
    bool m_hasComponent = false;
    uint32_t m_promptId = 0;
    CString m_prompt, m_promptSuffix;
};
