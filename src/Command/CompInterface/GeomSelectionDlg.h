// The dialog in which the user says how a component is to be held, while he picks the geometry for that in the view:
// the kind of constraint, its solution, its value with limits, a name, and names of partners.
//
// Its state hears of every choice at once, keeps what the dialog shows, and makes the request after OK or Apply.
#pragma once

#include "Command/CompInterface/GeomSelectionRealEditCtrl.h"
#include "Command/CompInterface/MatchListCtrl.h"
#include "Control/Common/SelectButton.h"
#include "QvSrv/Selection/GeomUtil.h"
#include "WJ/Dialog.h"
#include "ky/AssyTypes.h"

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
    bool IsInEditMode() const { return m_isInEditMode; } // of something that exists; else OK and Apply make it
    void SetEditMode(bool edits) { m_isInEditMode = edits; }
    bool IsInSingleSelectionMode() const { return m_isInSingleSelectionMode; } // one geometry, for an interface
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
    void SetRECValue(UINT id, const CString& text); // of a value edit, which gets the focus
    void ShowMateDirectionButtons(bool shows);      // in place of mate and flush
    void UpdateMateLineToLineDirectionButtons(QVxGeomUtil::MateDirection direction);

    // --- Value and limits
    std::wstring GetModifier() const { return GetText(m_modifier); }
    void SetModifier(const CString& text) { m_modifier.SetValueFromCode(text); }
    std::wstring GetMinLimit() const { return GetText(m_minLimit); }
    void SetMinLimit(const CString& text) { m_minLimit.SetValueFromCode(text); }
    std::wstring GetMaxLimit() const { return GetText(m_maxLimit); }
    void SetMaxLimit(const CString& text) { m_maxLimit.SetValueFromCode(text); }
    bool GetUseNominal() const;
    void SetUseNominal(bool uses);
    bool GetUseMinLimit() const;
    void SetUseMinLimit(bool uses);
    bool GetUseMaxLimit() const;
    void SetUseMaxLimit(bool uses);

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

    // Which of the three contradicts the others, after the user has changed one of them.
    void ValidateLimitsValues(ELimitType changed, EState& nominal, EState& maximum, EState& minimum);

    void OnOK() override;
    void OnCancel() override;
    BOOL OnInitDialog() override;
    BOOL OnHelpInfo(HELPINFO* info);
    void OnDestroy();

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

    void UpdateControls(EType type); // it becomes the current one
    void UpdateTypeButtons();        // those of the selected tab
    EType GetConstraintType() const { return m_type; }
    QVxGeomSelectionDlgState* GetGeomSelectionDlgState() const { return m_state; }

    // While it is off, nobody hears where the focus goes.
    void EnableControlChangeBroadcast(bool enable) { m_broadcastsFocus = enable; }
    bool IsControlChangeBroadcastEnabled() const { return m_broadcastsFocus; }

    void ShowControl(UINT id) { ShowControl(GetDlgItem(int(id))); } // missing controls are skipped
    void HideControl(UINT id) { HideControl(GetDlgItem(int(id))); }
    static void ShowControl(CWnd* control);
    static void HideControl(CWnd* control);

    void InitDialogState(); // whether the dialog opens with its lower part
    void SaveDialogState();

    uint32_t GetDefaultMateConstraintSolution() const { return m_defaultMateSolution; }
    void SetDefaultMateConstraintSolution(uint32_t solution) { m_defaultMateSolution = solution; }
    void InitDefaultMateConstraintSolution() { m_defaultMateSolution = 1; }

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
    struct TypeButton;
    struct ButtonLook;
    struct Limit; // the edit, the box and the state's setters of a minimum or maximum
    static const TypeButton kTypeButtons[];
    static const ButtonLook kButtonLooks[];

    static std::wstring GetText(const CWnd& edit);
    bool IsChecked(UINT id) const { return IsDlgButtonChecked(int(id)) == BST_CHECKED; }
    void Check(UINT id, bool isChecked) { CheckDlgButton(int(id), isChecked ? BST_CHECKED : BST_UNCHECKED); }
    void CheckOnly(UINT id, std::initializer_list<UINT> group);
    void EnableControl(UINT id, bool enable);
    TQuRef<KYxUnitManager> GetUnits() const;
    void InitButtons();

    // --- Type
    void OnTypeFocus(EType type);
    void OnMateFocus() { OnTypeFocus(KYxAssyTypes::Mate); }
    void OnAngleFocus() { OnTypeFocus(KYxAssyTypes::Angle); }
    void OnTangentFocus() { OnTypeFocus(KYxAssyTypes::Tangent); }
    void OnInsertFocus() { OnTypeFocus(KYxAssyTypes::Insert); }
    void OnSymmetryFocus() { OnTypeFocus(KYxAssyTypes::Symmetry); }
    void OnRelateRotationToRotationFocus() { OnTypeFocus(KYxAssyTypes::RotationRotation); }
    void OnRelateRotationToTranslationFocus() { OnTypeFocus(KYxAssyTypes::RotationTranslation); }
    void OnRelateTranslationToTranslationFocus() { OnTypeFocus(KYxAssyTypes::TranslationTranslation); }
    void OnTransitionalFocus() { OnTypeFocus(KYxAssyTypes::Transitional); }
    void OnUCSToUCSFocus() { OnTypeFocus(KYxAssyTypes::CoordinateSystem); }
    void OnMateRadio() { UpdateControls(KYxAssyTypes::Mate); }
    void OnAngleRadio() { UpdateControls(KYxAssyTypes::Angle); }
    void OnTangentRadio() { UpdateControls(KYxAssyTypes::Tangent); }
    void OnInsertRadio() { UpdateControls(KYxAssyTypes::Insert); }
    void OnSymmetryRadio() { UpdateControls(KYxAssyTypes::Symmetry); }
    void OnRelateRotationToRotationRadio() { UpdateControls(KYxAssyTypes::RotationRotation); }
    void OnRelateRotationToTranslationRadio() { UpdateControls(KYxAssyTypes::RotationTranslation); }
    void OnRelateTranslationToTranslationRadio() { UpdateControls(KYxAssyTypes::TranslationTranslation); }
    void OnTransitionalRadio() { UpdateControls(KYxAssyTypes::Transitional); }
    void OnUCSToUCSRadio() { UpdateControls(KYxAssyTypes::CoordinateSystem); }
    void OnConstraintClassChange(NMHDR* header, LRESULT* result);
    void RememberType(EType type); // for its tab

    // --- Solution
    void ShowSolutionButtons();
    void OnSolutionMate();
    void OnSolutionFlush();
    void OnSolutionMateFocus();
    void OnSolutionFlushFocus();
    void OnSolutionMateOpposed() { ChooseMateDirection(QVxGeomUtil::MateDirection::Opposed); }
    void OnSolutionMateAligned() { ChooseMateDirection(QVxGeomUtil::MateDirection::Aligned); }
    void OnSolutionMateUndirected() { ChooseMateDirection(QVxGeomUtil::MateDirection::Undirected); }
    void ChooseMateDirection(QVxGeomUtil::MateDirection direction);
    void OnSolutionDirected() { ChooseAngleSolution(QVxGeomUtil::EAngleSolution::Directed); }
    void OnSolutionUndirected() { ChooseAngleSolution(QVxGeomUtil::EAngleSolution::Undirected); }
    void OnSolutionRefVector() { ChooseAngleSolution(QVxGeomUtil::EAngleSolution::ExplicitReference); }
    void ChooseAngleSolution(QVxGeomUtil::EAngleSolution solution);
    void OnSolutionInside() { ChooseOutside(false); }
    void OnSolutionOutside() { ChooseOutside(true); }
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
    void OnMoreTabChange(NMHDR* header, LRESULT* result);
    void ShowMoreTab();
    void OnPickComponentFirst();
    void OnMoreLess();
    void OnApplyButton();
    void StartNext(); // after Apply
    void OnAddButton() { m_matchList.OnAddButton(); }
    void OnDeleteButton() { m_matchList.OnDeleteButton(); }
    void OnUpButton() { m_matchList.OnUpButton(); }
    void OnDownButton() { m_matchList.OnDownButton(); }
    void OnEndLabelEdit(NMHDR* header, LRESULT* result) { m_matchList.OnEndLabelEdit(header, result); }

    // --- Value and limits
    Texts* GetDefaults(EType type); // null: the type has no value
    void InitDefaultOffset();
    void InitDefaultAngle();
    void InitDefaultRatio();
    void InitDefaultDistance();
    void InitDefaults();
    void StoreDefaults();
    void ConfigureEdits();
    bool HasLimits() const; // those of the current type count
    void EnableLimitControls(bool enable);
    void InitializeLimitBoxes(); // a limit without a text starts at the value
    void SetLimitRanges();
    void SetEditStates(ELimitType changed);
    void OnNominalCheck();
    void OnMaximumCheck();
    void OnMaximumCheckInner();
    void OnMinimumCheck();
    void OnMinimumCheckInner();
    void OnModifierChange(NMHDR* header, LRESULT* result);
    void OnMinLimitChange(NMHDR* header, LRESULT* result);
    void OnMaxLimitChange(NMHDR* header, LRESULT* result);
    bool ResetModifierTimer();
    void OnTimer(uintptr_t id);
    bool NomHasReal(double& value);
    bool MinHasReal(double& value);
    bool MaxHasReal(double& value);
    bool ValidateRealEditControl(QVxGeomSelectionRealEditCtrl& edit, CString& error, bool checkState);
    bool ValidateModifier();        // tells the user what is wrong
    bool UpdateFromLimitControls(); // the same for the limits, which the state then gets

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

    CString m_modifierName, m_maxLimitName, m_minLimitName; // that the edits use
    CString m_modifierText, m_maxLimitText, m_minLimitText;
    QVxGeomSelectionRealEditCtrl m_modifier, m_maxLimit, m_minLimit;
    bool m_hasTouchedLimits = false;
    ELimitType m_lastLimit = Minimum; // that was changed
    uintptr_t m_modifierTimer = 0;

    QVxMatchListEditor m_matchList;
    std::map<UINT, QojButton> m_buttons; // by their numbers
};
