// The command that takes away the appearances which parts of the model have by themselves, so that these look like what
// is around them again.
#pragma once

#include "KU/SelectionSet.h"
#include "ZOUI/Interaction/Command.h"

class QVxWAxSelect;
class WAxSwitch;

class WAxClearOverridesCmd : public WAxCommand
{
public:
    using WAxCommand::WAxCommand;

    std::unique_ptr<WAxInteractor> CreateInteractor() override;
    bool OnShouldEnable() override;
};

// The user picks what has an appearance of its own, or takes all of it. What he has selected before is cleared at once.
class WAxClearOverridesInteractor : public WAxInteractor
{
public:
    explicit WAxClearOverridesInteractor(WAxCommand* command);

    bool OnActivate() override; // false, and the user is told, when there is nothing to clear
    void OnTerminate() override;
    void OnChangeMiniToolbar() override { SetSelectCountLabel(); }
    void InputEventSink(WAxInput& input, WAxEventArgs& args) override;
    SmartPtr<ZOxChangeRequest> DoCreateRequest(PreviewType type) override;
    void UpdatePreview() override {} // the picks are seen, and nothing else

private:
    int SceneDocType() const; // see WAxTavrineInteractor
    void OnFinalizeCommandActivation();
    void OnSelectAll();
    void SetSelectCountLabel();

    WAxSwitch* m_selectAll;
    QVxWAxSelect* m_select;
};
