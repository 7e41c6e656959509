// The common part of the dialogs of welds: the symbol that describes a weld. It unfolds below what a derived dialog has
// of its own.
//
// Every edit goes into the weld data at once. The owner hears of it by ID_WELD_DATA_CHANGED, of Apply by DIALOG_APPLY,
// and of the focus by DIALOG_FOCUS_CHANGED.
#pragma once

#include "Command/Weld/Feature/Resources.h"
#include "Command/Weld/Feature/WeldSide.h"
#include "Command/Weld/SymbolButton.h"
#include "Command/Weld/WeldDialogState.h"
#include "Control/Common/SelectButton.h"
#include "Control/Picker/BitmapCombo.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Pravik/BitmapStatic.h"
#include "Pravik/Button.h"
#include "WJ/BitmapPopup.h"
#include "WJ/Dialog.h"

#include <deque>

class QVxWeldAnnotationBaseDlg : public QVxDialog
{
    DECLARE_DYNAMIC(QVxWeldAnnotationBaseDlg)
    DECLARE_MESSAGE_MAP()

public:
    QVxWeldAnnotationBaseDlg(UINT templateId, QVxWeldData& data, ZOxComplexState* owner, CWnd* parent = nullptr);
    ~QVxWeldAnnotationBaseDlg() override;

    BOOL CreateModeless() override; // with the symbol's part

    QVxWeldData& GetWeldData() const { return m_data; }
    QVxWeldDialogState* GetDialogState() const; // null when the owner is something else
    QVxSelectButton& GetSelectionButton() { return m_select; }
    void EnableOKButton(bool on) { GetDlgItem(IDOK)->EnableWindow(on); }
    void EnableApplyButton(bool on);
    void SetEditing(bool on) { m_isEditing = on; }

    void SetDialogValues(); // the data have changed

    BOOL OnInitDialog() override;

    // --- For other modules
    void SetSelectionButtonState(bool isDown) { m_select.SetDownState(isDown); }
    bool GetEditing() const { return m_isEditing; }        // what is there already; before the window exists
    bool IsUpdatingValues() const { return m_isUpdating; } // the dialog shows what the data say
    void SetUpdatingValues(bool on) { m_isUpdating = on; }

protected:
    using Side = QVxWeldData::Side;
    using EStep = void (QVxWeldDialogState::*)(bool byUser);

    // A button for picking: the owner begins and ends what it stands for.
    QVxSelectButton& AddSelectButton(UINT id, EStep begin, EStep end);
    virtual bool UpdatesPreviewAfter(UINT /*selectButton*/) const { return false; }
    // The switch of derived dialogs. The data know whether there is to be a symbol.
    void UnfoldSymbol(bool unfold);
    // The list of how far the weld goes, of those dialogs that have one, with the buttons for both ends.
    void FillExtents(std::initializer_list<QVxWeldData::EWeldExtentType> types);
    virtual void OnExtentsChanged() {}
    bool IsValidRealValue(QVxRealEditCtrl& edit) const;
    void SetTip(UINT id, uint32_t message);
    void ShowControls(std::initializer_list<UINT> ids, bool show); // those that are hidden are greyed too
    void UpdatePreview();                                          // once the dialog is ready
    void SetReady(bool isReady) { m_isReady = isReady; }

    virtual void ShowAndHideControls(); // as the symbols and the standard want it
    virtual void OnApply();
    virtual BOOL OnPickedBitmap(QVxPickedBitmap* picked); // FALSE: in a popup of the derived dialog

    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;
    void OnActiveControlChange(UINT oldId, UINT newId) override;

private:
    struct SideIds;
    struct SideControls
    {
        SideControls(QVxWeldData& data, const SideIds& ids);

        QVxWeldSide side;
        const SideIds& ids;
        QVxSymbolButton symbol;
        QojButton secondary;
        QVxBitmapCombo contour, secondaryContour;
        CComboBox method, secondaryMethod, link;
    };
    struct SelectStep
    {
        SelectStep(UINT id, EStep begin, EStep end);

        UINT id;
        EStep begin, end;
        QVxSelectButton button;
    };
    class Row;
    static const SideIds kArrow, kOther;

    int GetSymbolVersion() const;
    SideControls& Opposite(const SideControls& side) { return &side == &m_arrow ? m_other : m_arrow; }
    void InitSide(SideControls& side);
    void ShowLinks();
    void ShowSide(SideControls& side);
    void LayOutSide(SideControls& side);
    void ShowSymbol(); // what belongs to both sides
    void UpdateSpacer();
    void UpdateStagger();
    void ShowAllAround();
    void Fold(bool isFolded);

    bool OnSideCommand(SideControls& side, UINT id, int notification);
    void OnSymbolPicked(SideControls& side);
    void OnLinkChosen(SideControls& side);
    void TellChange() { NotifyTarget(ID_WELD_DATA_CHANGED); }

    void OnAllAroundBtn();
    void OnFlagCheck();
    void OnNoteCheck();
    void OnChangeTailNote();
    void OnSwapSymbolSides();
    void OnWeldSpacer();
    void OnSymbolSwitch();
    void OnChangeExtents();

    QVxWeldData& m_data;
    UINT m_ownTemplate;
    bool m_isEditing = false, m_isUpdating = false;
    bool m_isReady = false;
    bool m_isFolded = false;
    std::vector<UINT> m_symbolControls; // all that unfold
    int m_symbolHeight = 0;             // dialog units

    QVxSelectButton m_select;
    std::deque<SelectStep> m_selectSteps;
    QojBitmapStatic m_linePicture, m_tailPicture, m_spacerPicture;
    QojButton m_allAround, m_flag, m_swap;
    QVxBitmapPopup m_identLine, m_stagger;
    SideControls m_arrow, m_other;
};
