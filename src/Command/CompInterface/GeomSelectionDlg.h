// The dialog in which the user says how a component is to be held, while he picks the geometry for that in the view:
// the kind of constraint, its solution, its value with limits, a name, and names of partners.
//
// Its state hears of every choice at once, keeps what the dialog shows, and makes the request after OK or Apply.
#pragma once

#include "Command/CompInterface/GeomSelectionRealEditCtrl.h"
#include "Command/CompInterface/MatchListCtrl.h"
#include "Control/Common/SelectButton.h"
#include "MFC/TabCtrl.h"
#include "QvSrv/Selection/GeomUtil.h"
#include "WJ/Dialog.h"
#include "ky/Assembly/AssyTypes.h"

#include <map>

class QVxGeomSelectionDlgState;

// Picks for the dialog. A click never lets go of it.
class QVxGeomSelectionButton : public QVxSelectButton
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxSelectButton::QVxSelectButton;

    BOOL OnClicked();
};

class QVxGeomSelectionDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    using EType = KYxAssyTypes::KYxAssyConstrType;
    using EState = QVxRealEditCtrlBase::EState;
    enum ELimitType : uint32_t
    {
        Nominal = 0,
        Maximum = 1,
        Minimum = 2,
    };

    // The fragment is that of the edited part, whose parameters the values may name.
    QVxGeomSelectionDlg(UINT templateId, CWnd* parent, QVxGeomSelectionDlgState* state,
                        const TQuRef<KYxFragment>& fragment);

    // --- Before there is a window
    void SetEditMode(bool edits) { m_isInEditMode = edits; }
    void SetSingleSelectionMode(bool isSingle) { m_isInSingleSelectionMode = isSingle; }
    // Type and parameters of what is edited. They belong to the values as long as it keeps the type.
    void SetEditingConstraintType(EType type) { m_editingType = type; }
    void SetModifier(const TQuRef<KYxReal>& parameter) { m_modifierParameter = parameter; }
    void SetMinLimit(const TQuRef<KYxReal>& parameter) { m_minLimitParameter = parameter; }
    void SetMaxLimit(const TQuRef<KYxReal>& parameter) { m_maxLimitParameter = parameter; }

    // --- For the state
    virtual bool CreateDialogWindow() = 0;
    virtual void InitControls() = 0; // picking begins anew
    virtual void OnSelectionsChanged(bool reset) = 0;
    virtual bool IsDone() const { return m_result == Confirmed; }
    virtual void OnCommandApplyEdit() { OnApplyButton(); }
    virtual void OnCommandFinishEdit() { OnOK(); }
    void SetControlValues(); // from the state
    void SetGeomButtonDownStates(bool first, bool second, bool third);
    void UpdateMateLineToLineDirectionButtons(QVxGeomUtil::MateDirection direction);

    // --- Value and limits, as they are typed
    std::wstring GetModifier() const { return GetText(m_modifier); }
    void SetModifier(const CString& text) { m_modifier.SetValueFromCode(text); }
    std::wstring GetMinLimit() const { return GetText(m_minLimit); }
    void SetMinLimit(const CString& text) { m_minLimit.SetValueFromCode(text); }
    std::wstring GetMaxLimit() const { return GetText(m_maxLimit); }
    void SetMaxLimit(const CString& text) { m_maxLimit.SetValueFromCode(text); }
    bool GetUseNominal() const { return IsChecked(GetBox(Nominal)); }
    void SetUseNominal(bool uses) { Check(GetBox(Nominal), uses); }
    bool GetUseMinLimit() const { return IsChecked(GetBox(Minimum)); }
    void SetUseMinLimit(bool uses) { Check(GetBox(Minimum), uses); }
    bool GetUseMaxLimit() const { return IsChecked(GetBox(Maximum)); }
    void SetUseMaxLimit(bool uses) { Check(GetBox(Maximum), uses); }

    // What the edits show when the user goes over to a type of the family.
    virtual std::wstring GetDefaultOffset() const { return m_offsets.nominal; }
    virtual void SetDefaultOffset(const std::wstring& text) { m_offsets.nominal = text; }
    virtual std::wstring GetDefaultMinOffset() const { return m_offsets.minimum; }
    virtual void SetDefaultMinOffset(const std::wstring& text) { m_offsets.minimum = text; }
    virtual std::wstring GetDefaultMaxOffset() const { return m_offsets.maximum; }
    virtual void SetDefaultMaxOffset(const std::wstring& text) { m_offsets.maximum = text; }
    virtual std::wstring GetDefaultAngle() const { return m_angles.nominal; }
    virtual void SetDefaultAngle(const std::wstring& text) { m_angles.nominal = text; }
    virtual std::wstring GetDefaultMinAngle() const { return m_angles.minimum; }
    virtual void SetDefaultMinAngle(const std::wstring& text) { m_angles.minimum = text; }
    virtual std::wstring GetDefaultMaxAngle() const { return m_angles.maximum; }
    virtual void SetDefaultMaxAngle(const std::wstring& text) { m_angles.maximum = text; }

    // Which of the three contradicts the others, after the user has changed one of them.
    void ValidateLimitsValues(ELimitType changed, EState& nominal, EState& maximum, EState& minimum);

    void OnOK() override;
    void OnCancel() override;
    BOOL OnInitDialog() override;
    void OnDestroy();

    // --- For other modules
    bool IsInEditMode() const { return m_isInEditMode; } // of something that exists; else OK and Apply make it
    bool IsInSingleSelectionMode() const { return m_isInSingleSelectionMode; } // one geometry, for an interface
    void SetRECValue(UINT id, const CString& text);                            // of a value edit, which gets the focus
    void ShowMateDirectionButtons(bool shows);                                 // in place of mate and flush
    std::wstring GetDefaultRatio() const { return m_ratios.nominal; }
    void SetDefaultRatio(const std::wstring& text) { m_ratios.nominal = text; }
    std::wstring GetDefaultMinRatio() const { return m_ratios.minimum; }
    void SetDefaultMinRatio(const std::wstring& text) { m_ratios.minimum = text; }
    std::wstring GetDefaultMaxRatio() const { return m_ratios.maximum; }
    void SetDefaultMaxRatio(const std::wstring& text) { m_ratios.maximum = text; }
    std::wstring GetDefaultDistance() const { return m_distances.nominal; }
    void SetDefaultDistance(const std::wstring& text) { m_distances.nominal = text; }
    std::wstring GetDefaultMinDistance() const { return m_distances.minimum; }
    void SetDefaultMinDistance(const std::wstring& text) { m_distances.minimum = text; }
    std::wstring GetDefaultMaxDistance() const { return m_distances.maximum; }
    void SetDefaultMaxDistance(const std::wstring& text) { m_distances.maximum = text; }
    BOOL OnHelpInfo(HELPINFO* info);

protected:
    // --- What derived dialogs decide
    void OnActiveControlChange(UINT oldId, UINT newId) override = 0;
    virtual void UpdateOKApply() = 0;         // whether both can be pressed
    virtual void UpdateModifierControl() = 0; // whether the value can be typed
    virtual void FocusSelectionButton() = 0;  // the first one
    virtual void UpdateSelectionButtons(bool, bool) {}
    virtual void UpdateMateSolutionButtons() {}
    virtual void OnBeginUpdateControls() {} // for another type
    virtual void OnEndUpdateControls() {}
    virtual void OnUpdateSelectionButtons() {}
    virtual void OnModifierOverriden(EType) {} // the user has typed a value or limit
    virtual void OnSolutionMateOrFlush(bool isMate);
    virtual void OnSolutionMateDirection(QVxGeomUtil::MateDirection direction);

    void DoDataExchange(CDataExchange* exchange) override;
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;

    bool HasLimits() const;   // the current type can have them
    bool IsValueUsed() const; // rather than only the limits

    void UpdateControls(EType type); // it becomes the current one
    void UpdateTypeButtons();        // those of the selected tab
    EType GetConstraintType() const { return m_type; }

    // While it is off, nobody hears where the focus goes.
    bool IsControlChangeBroadcastEnabled() const { return m_broadcastsFocus; }

    void ShowControl(UINT id) { ShowControl(GetDlgItem(int(id))); } // missing controls are skipped
    void HideControl(UINT id) { HideControl(GetDlgItem(int(id))); }
    static void ShowControl(CWnd* control);
    static void HideControl(CWnd* control);

    void InitDialogState(); // whether the dialog opens with its lower part
    void SaveDialogState();

    void SetDefaultMateConstraintSolution(uint32_t solution) { m_defaultMateSolution = solution; }
    void InitDefaultMateConstraintSolution() { m_defaultMateSolution = 1; }

    // --- For other modules
    QVxGeomSelectionDlgState* GetGeomSelectionDlgState() const { return m_state; }
    void EnableControlChangeBroadcast(bool enable) { m_broadcastsFocus = enable; }
    uint32_t GetDefaultMateConstraintSolution() const { return m_defaultMateSolution; }

private:
    enum EResult : uint32_t
    {
        Open = 0,
        Confirmed = 2766,
        Cancelled = 2767,
    };
    struct Texts
    {
        std::wstring nominal{}, minimum{}, maximum{};
    };
    struct Family; // of types whose values are of one kind

    static std::wstring GetText(const QVxRealEditCtrl& edit); // without the name of the parameter
    bool IsChecked(UINT id) const { return IsDlgButtonChecked(int(id)) == BST_CHECKED; }
    void Check(UINT id, bool isChecked) { CheckDlgButton(int(id), isChecked ? BST_CHECKED : BST_UNCHECKED); }
    void CheckFirst(UINT id, UINT otherId, bool isFirst);
    void ShowControlIf(UINT id, bool shows);
    void EnableControl(UINT id, bool enable);
    void SetSelectionTip(UINT id, uint32_t message);
    void InitButtons();
    void InitTabs();

    // --- Type: a button chooses it as soon as it has the focus
    void ChooseType(EType type);
    void OnMateRadio() { ChooseType(KYxAssyTypes::Mate); }
    void OnAngleRadio() { ChooseType(KYxAssyTypes::Angle); }
    void OnTangentRadio() { ChooseType(KYxAssyTypes::Tangent); }
    void OnInsertRadio() { ChooseType(KYxAssyTypes::Insert); }
    void OnSymmetryRadio() { ChooseType(KYxAssyTypes::Symmetry); }
    void OnRelateRotationToRotationRadio() { ChooseType(KYxAssyTypes::RotationRotation); }
    void OnRelateRotationToTranslationRadio() { ChooseType(KYxAssyTypes::RotationTranslation); }
    void OnRelateTranslationToTranslationRadio() { ChooseType(KYxAssyTypes::TranslationTranslation); }
    void OnTransitionalRadio() { ChooseType(KYxAssyTypes::Transitional); }
    void OnUCSToUCSRadio() { ChooseType(KYxAssyTypes::CoordinateSystem); }
    void OnConstraintClassChange(NMHDR*, LRESULT*) { UpdateTypeButtons(); }
    void RememberType(EType type); // for its tab
    int GetClassTab() const;

    // --- Solution
    void ShowSolutionButtons();
    void ChooseCheckedSolution(); // again, so that the state has it
    void OnSolutionMate() { ChooseMate(true); }
    void OnSolutionFlush() { ChooseMate(false); }
    void OnSolutionMateFocus();
    void OnSolutionFlushFocus();
    void ChooseMate(bool isMate);
    void OnSolutionMateOpposed() { ChooseMateDirection(QVxGeomUtil::MateDirection::Opposed); }
    void OnSolutionMateAligned() { ChooseMateDirection(QVxGeomUtil::MateDirection::Aligned); }
    void OnSolutionMateUndirected() { ChooseMateDirection(QVxGeomUtil::MateDirection::Undirected); }
    void ChooseMateDirection(QVxGeomUtil::MateDirection direction);
    void OnSolutionDirected() { ChooseAngle(QVxGeomUtil::EAngleSolution::Directed); }
    void OnSolutionUndirected() { ChooseAngle(QVxGeomUtil::EAngleSolution::Undirected); }
    void OnSolutionRefVector() { ChooseAngle(QVxGeomUtil::EAngleSolution::ExplicitReference); }
    void ChooseAngle(QVxGeomUtil::EAngleSolution solution);
    void CheckAngle(QVxGeomUtil::EAngleSolution solution);
    void OnSolutionOutside() { ChooseOutside(true); }
    void OnSolutionInside() { ChooseOutside(false); }
    void ChooseOutside(bool isOutside);
    void OnSolutionOpposed() { ChooseInsertOpposed(true); }
    void OnSolutionAligned() { ChooseInsertOpposed(false); }
    void ChooseInsertOpposed(bool isOpposed);
    void OnSolutionSymOpposed() { ChooseSymmetryAligned(false); }
    void OnSolutionSymAligned() { ChooseSymmetryAligned(true); }
    void ChooseSymmetryAligned(bool isAligned);
    void OnSolutionForward() { ChooseForward(true); }
    void OnSolutionReverse() { ChooseForward(false); }
    void ChooseForward(bool isForward);

    // --- Other controls
    void OnMoreTabChange(NMHDR*, LRESULT*) { ShowLowerPart(); }
    void ShowLowerPart(); // what its tab holds; nothing of it can be reached while the dialog is folded
    void OnPickComponentFirst();
    void OnMoreLess();
    void OnApplyButton();
    bool TakeValues(); // the state gets what has been typed; false: something is wrong, and the user knows
    void StartNext();  // after Apply
    void OnAddButton() { m_matchList.OnAddButton(); }
    void OnDeleteButton() { m_matchList.OnDeleteButton(); }
    void OnUpButton() { m_matchList.OnUpButton(); }
    void OnDownButton() { m_matchList.OnDownButton(); }
    void OnEndLabelEdit(NMHDR* header, LRESULT* result) { m_matchList.OnEndLabelEdit(header, result); }

    // --- Value and limits
    static const Family* FindFamily(EType type); // null: the type has no value
    void InitDefaultOffset();
    void InitDefaultAngle();
    void InitDefaultRatio();
    void InitDefaultDistance();
    void InitDefaults();
    void StoreDefaults(); // of the current type
    void LoadTexts();     // from the state
    void ResetValues();
    void BindParameters();
    void ConfigureEdits();

    QVxGeomSelectionRealEditCtrl& GetEdit(ELimitType which);
    static UINT GetBox(ELimitType which);
    bool UsesLimit(ELimitType which) const;
    bool HasReal(ELimitType which, double& value);
    bool NomHasReal(double& value) { return HasReal(Nominal, value); }
    bool MaxHasReal(double& value) { return HasReal(Maximum, value); }
    bool MinHasReal(double& value) { return HasReal(Minimum, value); }
    void GiveToState(ELimitType which);

    void EnableLimitControls(bool enable);
    void InitializeLimitBoxes(); // a limit without a text starts at the value
    void SetLimitRanges();
    void SetEditStates(ELimitType changed);
    void OnNominalCheck();
    void OnMaximumCheck() { OnLimitCheck(Maximum, Minimum); }
    void OnMinimumCheck() { OnLimitCheck(Minimum, Maximum); }
    void OnLimitCheck(ELimitType which, ELimitType other);
    void OnLimitCheckInner(ELimitType which);
    void OnModifierChange(NMHDR* header, LRESULT* result);
    void OnMaxLimitChange(NMHDR*, LRESULT*) { OnLimitChange(Maximum, true); }
    void OnMinLimitChange(NMHDR*, LRESULT*) { OnLimitChange(Minimum, true); }
    void OnLimitChange(ELimitType which, bool isNotified);
    bool ResetModifierTimer();
    void OnTimer(uintptr_t id);

    bool ValidateRealEditControl(QVxGeomSelectionRealEditCtrl& edit, CString& error, bool checkState);
    bool ValidateModifier();
    bool UpdateFromLimitControls();
    void ShowFault(ELimitType which, const CString& error);
    static void FocusEdit(QVxRealEditCtrl& edit);

    QVxGeomSelectionDlgState* m_state;
    TQuRef<KYxReal> m_modifierParameter, m_minLimitParameter, m_maxLimitParameter;
    EType m_editingType{};
    EResult m_result = Open;
    bool m_broadcastsFocus = true;
    bool m_hasToggledMore = false; // the user has
    bool m_isInEditMode = false;
    bool m_isInSingleSelectionMode = false;
    HWND m_activeWindow; // when the dialog was made: it gets the keys again after Apply

    EType m_type = KYxAssyTypes::Mate;
    EType m_lastFirstTabType = KYxAssyTypes::Mate;
    EType m_lastMotionType = KYxAssyTypes::RotationRotation;
    uint32_t m_defaultMateSolution = 1;
    Texts m_offsets, m_angles, m_ratios, m_distances;

    CString m_modifierName, m_maxLimitName, m_minLimitName; // these texts are bound to the edits
    CString m_modifierText, m_maxLimitText, m_minLimitText;
    QVxGeomSelectionRealEditCtrl m_modifier, m_maxLimit, m_minLimit;
    bool m_hasTouchedLimits = false;
    ELimitType m_lastLimit = Minimum; // that was changed
    uintptr_t m_modifierTimer = 0;

    CTabCtrl m_classTabs, m_moreTabs;
    QVxMatchListEditor m_matchList;
    std::map<UINT, QojButton> m_buttons; // by their numbers
};
