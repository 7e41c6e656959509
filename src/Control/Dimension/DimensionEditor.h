// Steps in which the user types the value of a dimension into a small dialog beside the cursor, or clicks other
// dimensions whose parameters it is to name. Commands run them among their own steps. A step changes nothing: when it
// has ended, the command asks it for the change request or for the text.
#pragma once

#include "Control/Common/DialogState.h"
#include "Control/Dimension/RVECController.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/PlanarSketch.h"

class KYxAssyConstraint;
class KYxUnitContext;
class QVxDialogFocusChangeData;
class QVxDimensionEditDlg;
class QVxFeaturePlacementPreviewSelection;
class QVxFeatureDimensionSelection;
class QVxHolePlacementDimensionItem;
class RVECModifyToleranceReq;
class WUxConstraintSelection;
struct KYxFeatureHoleDimInfo;
struct YUxEvent;

// What both steps have in common. Without a dialog they end at once.
class QVxDimensionDlgState : public QVxDialogState
{
    DECLARE_MESSAGE_MAP()

public:
    ~QVxDimensionDlgState() override;

    std::wstring GetDimensionValue() const; // as it was typed

    void OnTerminate(int64_t reason) override;

protected:
    QVxDimensionDlgState();

    QVxDimensionEditDlg* GetDialog() const;
    // Instead of the one before. What is excluded can't be clicked for its parameter: the dimension itself.
    void SetDialog(std::unique_ptr<QVxDimensionEditDlg> dialog, const SmartPtr<ZOxSelection>& excluded = nullptr);

    ZOxState* GetStepInView(ZOxState*) override { return &m_controller; }

private:
    void OnFocusChanged(QVxDialogFocusChangeData* change);
    void OnKeyEvent(YUxEvent* event);
    void OnClickInView();

    QVxRVECController m_controller{false};
};

// Of a sketch or feature, or of a hole that is being placed.
class QVxDimensionEditor : public QVxDimensionDlgState
{
public:
    // --- What is edited
    void SetRealForEdit(const TQuRef<KYxReal>& parameter, bool isAngle, bool isDrawingEdit); // of a feature
    void SetRealForEdit(const KYxFeatureHoleDimInfo& hole, bool isDrawingEdit);
    void SetRealForEdit(const TQuRef<KYxReal>& parameter, const TQuRef<KYxPlanarSketch>& sketch,
                        const TQuRef<KYxConstraint2>& dimension, bool isDrawingEdit);
    // Of a hole that is being placed: the fragment and the units know the names that the value may use.
    void SetRealForEdit(const TQuRef<KYxFragment>& fragment, const TQuRef<KYxReal>& parameter,
                        const KYxUnitContext* units, RVECModifyToleranceReq* tolerance);

    // The same for what the user has picked. Without a value there is nothing to edit, whatever was edited before.
    void SetSelection(const SmartPtr<ZOxSelection>& dimension);
    void SetSelection(const SmartPtr<QVxFeaturePlacementPreviewSelection>& dimension,
                      const TQuRef<QVxHolePlacementDimensionItem>& item, const TQuRef<KYxFragment>& fragment,
                      const TQuRef<KYxReal>& parameter, const KYxUnitContext* units, RVECModifyToleranceReq* tolerance);
    bool HasDimension() const { return GetDialog() != nullptr; }

    // --- What came of it
    bool IsConfirmed() const { return m_isConfirmed; }
    SmartPtr<ZOxChangeRequest> GetRequest() const; // null when there is nothing to change
    ZOxSceneDoc* GetEditedDocument() const;        // that holds the value; null without one

    // --- For other modules
    void SetFirstEdit(bool isFirst) { m_isFirstEdit = isFirst; } // the dimension has just been placed
    void SetConfirmed(bool isConfirmed) { m_isConfirmed = isConfirmed; }

protected:
    void OnAnswered(bool isConfirmed) override { m_isConfirmed = isConfirmed; }

private:
    std::unique_ptr<QVxDimensionEditDlg> MakeDialog(const WUxConstraintSelection& dimension);
    std::unique_ptr<QVxDimensionEditDlg> MakeDialog(const QVxFeatureDimensionSelection& dimension);

    bool m_isConfirmed = false;
    bool m_isFirstEdit = false;
};

// Of a constraint between parts. The command reads the text: it is empty unless the user has confirmed a change.
class QVxConstraintParameterEditor : public QVxDimensionDlgState
{
public:
    void SetRealForEdit(const TQuRef<KYxAssyConstraint>& constraint);

    // --- For other modules
    void SetReadOnly(bool isReadOnly); // of the constraint that was set last
};
