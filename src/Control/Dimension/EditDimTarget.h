// Opens the dialog for a dimension's value when the user double-clicks while one dimension is selected. While the
// dialog is open, clicks on dimensions of sketches type the names of their parameters into it. Modules add it to the
// listeners of a command.
#pragma once

#include "ZOUI/Command/EventTarget.h"

#include <memory>

class QVxDimensionEditDlg;
class QVxRealEditCtrl;
class VOxSceneView;
class ZOxSelectionSet;
template <class T> class SmartPtr;

class QVxEditDimTarget : public ZOxDocEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    QVxEditDimTarget();
    ~QVxEditDimTarget() override;

    void OnTerminate(int64_t reason) override;
    void OnSuspend() override;

    // The dialog's answers. What was typed is applied, or forgotten.
    virtual void OnDialogOK();
    virtual void OnDialogCancel();

private:
    YUxTargetStatus OnMouseMove(YUxEvent* event);
    YUxTargetStatus OnLButtonDown(YUxEvent* event);
    YUxTargetStatus OnLButtonDblClk(YUxEvent* event);

    std::unique_ptr<QVxDimensionEditDlg> MakeDialog(const ZOxSelectionSet& selected);
    void TypeParameterUnderCursor(const YUxEvent& event, VOxSceneView& view, QVxRealEditCtrl& edit);

    std::unique_ptr<QVxDimensionEditDlg> m_dialog; // while it is open
};
