// The step in which the user gives a feature template a number: in a field of the command, or from the view. The
// dimension that the number drives is highlighted meanwhile.
#pragma once

#include "Command/Placement/Feature/InterfaceProvider.h"
#include "Control/Dimension/RVECController.h"
#include "QvVoObjects/Part/FeatureDimNode.h"
#include "ZrkYU/Event.h"
#include "ky/Sketch/Constraint2.h"

class QVxRealEditCtrl;

enum : UINT
{
    PLACEMENT_EDIT_ENTERED = 34615 // QVxRealEditCtrl: the field of a command in which the number is typed
};

class QVxRealProvider : public QVxInterfaceProvider
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxInterfaceProvider::QVxInterfaceProvider;
    ~QVxRealProvider() override;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;

    void CreateDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement) override;
    void RemoveDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement) override;
    void UpdateDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement) override;
    void Highlight(bool isActive) override;

    // Signs can be picked while a value is asked for: such a pick ends the step, and the command follows it.
    SmartPtr<ZOxSelection> GetExtraSelection() const override { return m_pickedSign; }

private:
    class SignHandler;

    void OnSignPicked(const SmartPtr<ZOxSelection>& sign);
    void OnKeyInView(YUxEvent* event);
    void OnShowDimensions();
    void OnDimensionsShown();

    bool IsDimensionShown(bool isInPlacement) const;
    void ShowFeatureDimension();
    void HideFeatureDimension();
    void OnEditEntered(QVxRealEditCtrl* edit); // its menu works through the controller from now on

    std::unique_ptr<QVxRVECController> m_valueEntry; // while the step runs
    SmartPtr<ZOxSelection> m_pickedSign;
    TQuRef<QVxFeatureDimNode> m_featureDimension; // or, of a dimension in a sketch, both of these
    TQuRef<KYxPlanarSketch> m_sketch;
    TQuRef<KYxConstraint2> m_constraint;
};
