// The step of a command that shows a dialog of a weld. The dialog tells it what the user wants to pick and see; whoever
// makes a kind of weld derives from it.
#pragma once

#include "Control/Common/DialogState.h"

class QVxSelectorState;

class QVxWeldDialogState : public QVxDialogState
{
    DECLARE_DYNAMIC(QVxWeldDialogState)

public:
    // A button for picking went down or up. The user did it, not the dialog, when the argument says so.
    virtual void BeginSelect1(bool /*byUser*/) {}
    virtual void EndSelect1(bool /*byUser*/) {}
    virtual void BeginSelect2(bool /*byUser*/) {}
    virtual void EndSelect2(bool /*byUser*/) {}
    virtual void BeginSelectFrom(bool /*byUser*/) {}
    virtual void EndSelectFrom(bool /*byUser*/) {}
    virtual void BeginSelectTo(bool /*byUser*/) {}
    virtual void EndSelectTo(bool /*byUser*/) {}
    virtual void BeginSelectFillDirection(bool /*byUser*/) {}
    virtual void EndSelectFillDirection(bool /*byUser*/) {}
    virtual void ChangeExtents() {}

    virtual void SetSideType() {}
    virtual void SetOtherSideType() {}
    virtual void SwapSides() {}
    virtual void ToggleCosmeticType() {}
    virtual void UpdateExitButtons() {} // and the preview
    virtual void UpdatePreviewGraphics() {}

    // What was picked; null: nothing can be.
    virtual const ZOxSelectionSet* GetSelSet1() const { return nullptr; }
    virtual const ZOxSelectionSet* GetSelSet2() const { return nullptr; }
    virtual const ZOxSelectionSet* GetExtentSelSet1() const { return nullptr; }
    virtual const ZOxSelectionSet* GetExtentSelSet2() const { return nullptr; }
    virtual void ResetSelectionSet1() {} // other things can be picked now
    virtual void ResetSelectionSet2() {}

    virtual void OnAccept(SmartPtr<ZOxSelectionSet> /*accepted*/) {}
    virtual void OnSelectDone(QVxSelectorState* /*finished*/) {}
    virtual void AddTangentContinousSelections() {}
    virtual void ClearFillDirection() {}
    virtual void RemovePreviewGraphics(bool /*unused*/) {}
};
