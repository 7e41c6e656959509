// Picks the geometry for what a QVxGeomSelectionDlg defines: only what its type takes, of one component if the user
// wants to choose that first. While he holds Alt, the view shows the component's origin planes and axes too.
#pragma once

#include "KU/SelectionFilter.h"
#include "MFC/String.h"
#include "QvSrv/Interface/InferenceEngine.h"
#include "Scene/Selector/SelectAdjustor.h"
#include "Scene/Selector/SelectorState.h"
#include "VOData/ScenePath.h"
#include "ZOUI/Command/KeyTranslator.h"

class QVxDisplayObj;
class QVxGeomSelectionCmd;

// Leaves only what the type takes among the candidates of a pick.
class QVxGeomSelectionAdjustor : public QVxSelectAdjustor
{
public:
    explicit QVxGeomSelectionAdjustor(QVxInferenceEngine* engine) : m_engine(engine) {}

    void Adjust(SmartPtr<ZOxSelectionSet> candidates) override;

private:
    QVxInferenceEngine* m_engine;
};

class QVxGeomSelectionState : public QVxSelectorState, public ZOxKeyTranslator
{
public:
    QVxGeomSelectionState(QVxGeomSelectionCmd* command, const SmartPtr<ZOxSelectionSet>& selectionSet,
                          QVxInferenceEngine* engine, size_t index, std::shared_ptr<QVxGeomSelectionAdjustor> adjustor);
    ~QVxGeomSelectionState() override;

    static size_t m_nActiveSelIndex; // of the state that was activated last

    // --- What can be picked
    static void AddFilterItems(size_t index, const QVxInferenceEngine& engine, ZOxSelectionFilter& filter);
    void ResetBasicFilters(bool keepComponent); // for the type that the engine has now

    void EnablePickComponentFirst(bool enable);
    bool IsSelectingComponentFirst() const { return m_picksComponentFirst && !m_component; }

    UINT GetCursorShape() const override;                  // tells the type
    bool PreTranslateMessage(const MSG& message) override; // Alt shows the origin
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
    void OnMouseMoved(); // Alt may have been let go where nobody heard of it: in a menu, or in another window

    // --- For other modules
    bool IsPickComponentFirstEnabled() const { return m_picksComponentFirst; }
    QVxInferenceEngine* GetInferenceEngine() const { return m_engine; }
    size_t GetSelIndex() const { return m_index; }

private:
    bool IsPartDocument() const;
    CString BuildPromptStr(uint32_t message, const std::wstring& suffix = {});
    SmartPtr<VOxSelection> FindComponent() const; // that was picked, or lies under the cursor; may be null
    VOxScenePath GetComponentPath() const;        // without one it is the edited component
    bool ShowOriginGeometries(bool isByRightAlt);
    void HideOriginGeometries(bool isByRightAlt, bool force);

    ZOxSelectionFilter m_ownFilter;
    std::shared_ptr<QVxGeomSelectionAdjustor> m_geometryAdjustor;
    std::unique_ptr<QVxDisplayObj> m_displayObject;
    QVxInferenceEngine* m_engine;
    size_t m_index;
    QVxGeomSelectionCmd* m_command;
    SmartPtr<ZOxSelection> m_lastPick;
    SmartPtr<ZOxSelection> m_component; // to which picks are restricted
    bool m_picksComponentFirst = false;
    uint32_t m_promptId = 0;
    std::wstring m_promptSuffix;
    CString m_prompt;
};
