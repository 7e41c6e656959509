// Lets the user pick a dimension of a sketch or feature in the view, and type its new value. One that is selected
// already is edited at once.
#pragma once

#include "Control/Dimension/DimensionEditor.h"
#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class DimensionPickState : public QVxSelectorState
{
public:
    DimensionPickState();

    YUxEventTarget* OnActivate() override;

private:
    SmartPtr<ZOxSelectionSet> FilterPreSelectionSet(const SmartPtr<ZOxSelectionSet>& preSelection) override;

    ZOxSelectionFilter m_dimensions;
};

// Changes the model while the dialog is still open: a value that the model refuses can be corrected.
class DimensionApplyState : public QVxDimensionEditor
{
protected:
    void OnAnswered(bool isConfirmed) override;

private:
    bool Apply();
};

class DimensionEditController : public ZOxComplexState
{
public:
    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
    void OnChildFinished(ZOxState* child, int64_t reason) override;

private:
    DimensionPickState m_selector;
    DimensionApplyState m_editor;
};

class QVxDimensionEditCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDimensionEditCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    void OnUpdateEdit(CCmdUI*) {} // it is always offered

    DimensionEditController m_controller;
    ZOxTargetStateResolver m_resolver{&m_controller};
};
