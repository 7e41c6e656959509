// The small modeless dialog in which the user types a new value for a dimension. It opens below the cursor and applies
// nothing itself: the owner hears DIALOG_CONFIRMED or DIALOG_CANCELLED, and DIALOG_FOCUS_CHANGED, and asks for
// the change request. While the dialog is open nothing stands beside the cursor.
#pragma once

#include "Control/Dimension/DimensionEditImpl.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"
#include "ky/Sketch/SketchOccGeom.h"

class KYxAssyConstraint;
class KYxConstraint3;
class KYxUnitContext;
class QVxRealEditCtrl;
class RVECModifyToleranceReq;
struct KYxFeatureHoleDimInfo;
struct KYxFeatureLoftDimInfo;

class QVxDimensionEditDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // A drawing's dimension is one that nothing in the view can be measured for.
    // Without a value there is nothing to edit: the window isn't created.
    QVxDimensionEditDlg(CCmdTarget& owner, const TQuRef<KYxAssyConstraint>& constraint);
    QVxDimensionEditDlg(CCmdTarget& owner, const TQuRef<KYxConstraint3>& dimension, const TQuRef<KYxReal>& parameter,
                        bool isDrawingEdit);
    QVxDimensionEditDlg(CCmdTarget& owner, const TQuRef<KYxPlanarSketch>& sketch,
                        const TQuRef<KYxConstraint2>& dimension, const TQuRef<KYxReal>& parameter, bool isDrawingEdit,
                        const KYxSketchOccPath& path = {});
    QVxDimensionEditDlg(CCmdTarget& owner, const KYxFeatureHoleDimInfo& hole, bool isDrawingEdit);
    QVxDimensionEditDlg(CCmdTarget& owner, const KYxFeatureLoftDimInfo& section, bool isDrawingEdit);
    QVxDimensionEditDlg(CCmdTarget& owner, const TQuRef<KYxReal>& parameter, bool isAngle, bool isDrawingEdit);
    // Of a hole that is being placed. The fragment and the units say which names the text may use; the tolerance stays
    // the caller's.
    QVxDimensionEditDlg(CCmdTarget& owner, const TQuRef<KYxFragment>& fragment, const TQuRef<KYxReal>& parameter,
                        const KYxUnitContext* units, RVECModifyToleranceReq* tolerance);
    ~QVxDimensionEditDlg() override;

    BOOL CreateModeless() override; // the owner shows it
    void SetReadOnly(bool isReadOnly);
    void SetFirstEdit(bool isFirst) { m_isFirstEdit = isFirst; } // the dimension has just been placed

    SmartPtr<ZOxChangeRequest> BuildRequest(); // null when there is nothing to change
    std::wstring GetDimensionValue() const;
    std::vector<TQuRef<KYxReal>> GetEditedParameters() const;

    BOOL OnInitDialog() override;
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesNothing; }
    void StayOpen() override; // in the value that was typed last

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;
    void OnActiveControlChange(UINT oldId, UINT newId) override;

private:
    QVxDimensionEditDlg(CCmdTarget& owner, UINT templateId, std::unique_ptr<IDimensionEditImpl> kind);

    void MoveBelowCursor();
    void OnGetMinMaxInfo(MINMAXINFO* info);
    void OnSize(UINT type, int width, int height);
    void OnPaint();
    void OnDestroy();

    std::unique_ptr<IDimensionEditImpl> m_kind; // null: there is nothing to edit
    QojButton m_okButton;
    bool m_isFirstEdit = false;
    QVxRealEditCtrl* m_lastValue = nullptr; // that has the focus, or had it last
    CSize m_smallest;                       // of the window
    int m_smallestClientWidth = 0;
    int m_clientWidth = 0; // for which the controls are placed
    bool m_hidesHeadsUpDisplay = false;
};
