// The command behind the context menu's entry for the settings of a dimension.
#pragma once

#include "QvVoObjects/DimensionStateAttr.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxDimensionSettingsSettingsCmd;
class ZOxCtxMenuExtender;

// Shows the sheet and waits until the user closes it.
class QVxDimensionSettingsState : public ZOxComplexState
{
public:
    explicit QVxDimensionSettingsState(QVxDimensionSettingsSettingsCmd& command) : m_command(command) {}

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState*) override { return nullptr; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }

private:
    QVxDimensionSettingsSettingsCmd& m_command;
};

class QVxDimensionSettingsSettingsCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDimensionSettingsSettingsCmd(ZOxSceneDoc* document);

    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    // The one dimension that is selected, of a sketch or a feature; empty when it can't be edited, or more is selected.
    TQuRef<ZExDimState> GetDimState(bool& isSketchDimension) const;
    TQuRef<QVxDimensionStateAttr> FindDimension(bool& isSketchDimension) const; // the same, with what it measures

private:
    int OnPreExtendContextMenu(ZOxCtxMenuExtender* extender);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

    QVxDimensionSettingsState m_state{*this};
    ZOxTargetStateResolver m_resolver{&m_state};
};
