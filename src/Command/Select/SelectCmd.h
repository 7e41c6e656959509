// The command that runs whenever no other does: lets the user select and drag objects.
#pragma once

#include "Command/Select/DeleteListener.h"
#include "KU/SelectionFilter.h"
#include "Scene/Edit/EditListener.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxGlyphHoverSelectObserver;
class QVxSelectorState;

class QVxSelectCmdState : public ZOxComplexState
{
public:
    explicit QVxSelectCmdState(ZOxSelectionFilter* filter);
    ~QVxSelectCmdState() override;

    YUxEventTarget* OnActivate() override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState* finished) override;

    QVxSelectorState* GetSelectorState() const { return m_selector.get(); }
    virtual void SetSelectorState(QVxSelectorState* selector); // owned from now on

private:
    std::unique_ptr<QVxSelectorState> m_selector; // from the first activation on
    ZOxSelectionFilter* m_filter;
};

class QVxSelectCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    // Where a selection task holds.
    enum Env : int
    {
        CurrentEnv = 0,
        AssemblyEnv = 1,
        WeldFeatureEnv = 2,
        PartEnv = 3,
        PartEnv2 = 4, // shares the task of parts
        PartSketchEnv = 5,
        AssemblySketchEnv = 6,
        SolidEnv = 7,
        ConstructionEnv = 8,
        FlatPatternEnv = 9,
    };

    explicit QVxSelectCmd(ZOxSceneDoc* document);
    ~QVxSelectCmd() override;

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override;
    ZOxSelectionFilter* GetSelectionFilter() override { return &m_filter; }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnActivate() override;
    void OnTerminate(int64_t reason) override;
    void OnSuspend() override;
    void OnResume() override;

    virtual void AddFilterItem(const SmartPtr<ZOxFilterItem>& item) { GetSelectionFilter()->Add(item); }
    virtual int GetSelFilter() const { return 0; }
    virtual bool SetSelFilter(int selectionFilter) { return true; }
    virtual void ActivateCustomState(ZOxState* state) {}
    virtual void DeActivateCustomState() {}
    virtual QVxSelectCmdState* GetSelectCmdState() { return &m_state; }

    // Drags what is selected together. Not owned: the command is gone first, or the manipulator is its member.
    void AddSetManipulator(VOxManipulator* manipulator) { m_editListener.AddSetManipulator(manipulator); }
    void ClearSelectionSets();
    void OnSketchActivate(bool isEntering); // the user enters a sketch, or leaves it

    // The kind of object that other modules let a click pick, remembered for each environment. Clicks here pick as
    // before.
    static uint32_t GetCurrentTask(Env environment);
    static void SetCurrentTask(uint32_t task, Env environment);
    static bool IsBodyLevelTask() { return m_isBodyLevelTask; }

    static uint32_t m_currentAssemblyTask, m_currentWeldFeatureTask, m_currentPartTask, m_currentPartSketchTask,
        m_currentAssmSketchTask, m_currentSolidTask, m_currentConstructTask, m_currentFlatPatternTask;
    static Env m_currentEnvironment;
    static bool& m_isBodyLevelTask;

    int OnBeginViewCommand(void* data) { return 0; }
    int OnEndViewCommand(void* data); // what is offered for the selected object appears again
    int OnExtendContextMenu(void* data);

    // --- For other modules
    bool IsManipulatorActive() const { return m_editListener.IsManipulatorActive(); }

private:
    void SuspendOthers(bool suspended) const; // what works only beside this command
    void ServeConstraints(bool isServing);    // lets the constraints of the edited sketch be selected
    static uint32_t* FindTask(Env environment);

    QVxDeleteListener m_deleteListener;
    QVxEditListener m_editListener;
    std::unique_ptr<QVxGlyphHoverSelectObserver> m_hoverObserver;
    ZOxSelectionFilter m_filter;
    QVxSelectCmdState m_state;
    ZOxTargetStateResolver m_resolver;
};
