// The dialog that edits a weld symbol: the lines of welds that it has, one after the other, and on each of them what
// stands above and below.
//
// It changes the state that it gets while the user works, and records each edit for its owner. Those who derive from it
// see the changes in RepaintSymbol.
#pragma once

#include "Command/Weld/WeldSideControls.h"
#include "Pravik/BitmapStatic.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"
#include "WJ/DialogPresets.h"
#include "Ze/Weld/WeldEdits.h"

class QVxWeldDialog : public QVxDialog, public QVxDialogPresets
{
    DECLARE_DYNAMIC(QVxWeldDialog)
    DECLARE_MESSAGE_MAP()

public:
    using EWeldSide = WeldSideControls::EWeldSide;

    static constexpr wchar_t kPresetRecord[] = L"9FDDC34C-8FD3-4E28-A338-680F363B3D82";

    // The list has to live as long as the dialog, which only adds to it.
    QVxWeldDialog(UINT templateId, const TQuRef<ZExWeldState>& state, CCmdTarget* target, KUxObjectEditRecords& records,
                  CWnd* parent = nullptr);
    ~QVxWeldDialog() override;

    const TQuRef<ZExWeldState>& GetWeldState() const { return m_state; }
    ZExCSubWelding GetSubWelding() const; // the line that is shown; empty without a state
    ZExWeldStyleWrapper GetStyle() const { return ZExWeldStyleWrapper(m_state); }
    void SetCreatingInstance(bool on) { m_isCreating = on; }

    // Changes the state, and records it. There is no other way, but for a note that is being typed.
    void Edit(const wchar_t* key, KUxObjectEditRecord::Value value,
              std::map<std::wstring, KUxObjectEditRecord::Value> attributes = {});

    // --- For the rows
    WeldSideControls& GetRow(EWeldSide side) { return side == WeldSideControls::Top ? m_top : m_bottom; }
    virtual void RepaintSymbol() {} // after every change
    void UpdateDialog();            // what stands beside the rows
    CString GetEscaped(const CWnd& edit) const;

    BOOL OnInitDialog() override;
    void OnOK() override;

    // --- For other modules
    int GetSubIndex() const { return m_index; }
    KUxObjectEditRecords& GetObjectEditRecordList() { return m_records; }
    bool GetCreatingInstance() const { return m_isCreating; }

protected:
    virtual void OnWeldAdd() {}
    virtual bool HasLeader() const { return true; } // without one it has one line only
    virtual void UpdatePoints() {}                  // after "all around"
    virtual JEVxBuiltInPresetUnits GetBuiltInPresetUnits() const { return JEVx_NO_PRESET_UNITS; }
    virtual void ApplyDataFromWeldFeature() {} // after the preset of the dialog's own record
    virtual void ResetControIfNeeded() {}      // before a preset

    void ResetControlValues(); // the line has a single fillet then

    // For derived dialogs that add lines.
    void EditPresetRecord(); // the line remembers its preset
    void GoToLine(int index);

    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    void LoadPictures();
    void SetControlToolTips();
    void CreatePresets();
    void ShowLine();
    void UpdateNavigation();
    void UpdateFlag();
    void UpdateAllAround();
    void CommitFocus(); // what is being typed counts
    void ClearTopBottomWeldIfNeeded();
    void SwitchToNextPreset();
    bool ValidateSelectable(const JEVxPreset& preset, std::initializer_list<int> controls) const;
    bool ValidateFinishing(const JEVxPreset& preset, int contour, int finishing) const;

    BOOL OnPickedBitmap(QVxPickedBitmap* picked);
    void OnWeldFlag();
    void OnWeldAllAround();
    void OnWeldDataSwap();
    void OnWeldSpacer();
    void OnWeldDelete();
    void OnWeldNext() { Navigate(m_index + 1); }
    void OnWeldPrev() { Navigate(m_index - 1); }
    void Navigate(int index);
    void OnNoteBox();
    void OnChangeTailNote();
    void OnKillfocusTailNote();
    void OnApply();
    LRESULT OnBeginApplyingPreset(WPARAM, LPARAM);
    LRESULT OnEndApplyingPreset(WPARAM, LPARAM);
    LRESULT OnValidatePreset(WPARAM stored, LPARAM answer);

    TQuRef<ZExWeldState> m_state;
    KUxObjectEditRecords& m_records;
    ZExWeldEdits::Player m_player;
    int m_index = 0;
    bool m_isCreating = true;
    bool m_isShowing = false; // the dialog fills its controls

    QojBitmapStatic m_picture, m_spacerPicture;
    QojButton m_allAround, m_flag, m_spacer, m_noteBox, m_add, m_delete, m_next, m_previous;
    QVxWeldToggleButton m_swap;
    QVxBitmapPopup m_identLine, m_stagger;
    JEVxPresetEdit m_note;
    CBitmap m_none;
    WeldSideControls m_top, m_bottom;
};
