// The base of every value edit: a field for numbers, for expressions with units, and for names of parameters.
//
// It has no window. A derived class brings the text box; the base knows what the text means, whether that is valid, and
// what else belongs to the field.
#pragma once

#include "Control/ValueEntry/EditNotify.h"
#include "Control/ValueEntry/MenuData.h"
#include "Control/ValueEntry/ValueDelivery.h"
#include "JAx/Async.h"
#include "WyKernel/UnitUtil.h"

#include <optional>

class CCmdTarget;
class DimFormatOverrideReq;
class RVECModifyToleranceReq;
class ZOxHeadsUpDisplayRVECField;
class ZOxSceneDoc;

// With what a value's text is read.
struct QVxValueContext
{
    KYxUnitContext units; // knows the names that the text may use
    TQuRef<KYxFragment> fragment;
    KYxUnitComplex expectedUnit;
    TQuRef<KYxReal> parameter{}; // that gets the value
    bool allowRename = false;    // "name = expression" gives it a name too
};

struct QVxValueLimit
{
    double value = 0; // as it is inside
    bool isInclusive = false;
    bool isSet = false;
};

class QVxRealEditCtrlBase : public JAxQOxAsyncSupport
{
public:
    enum EValueType : int
    {
        Number = 0,
        Length = 1,
        Angle = 2,
        Radius = 3,
    };
    enum EState : int
    {
        Valid = 0,
        Invalid = 2,
    };
    enum EBehavior : uint32_t
    {
        PlainNumbers = 1, // values are shown without their unit and can't be typed with one
    };

    virtual ~QVxRealEditCtrlBase() = default;
    QVxRealEditCtrlBase(const QVxRealEditCtrlBase&) = delete;
    QVxRealEditCtrlBase& operator=(const QVxRealEditCtrlBase&) = delete;

    // --- What texts mean
    static bool ParseCurrentValue(std::wstring_view text, const QVxValueContext& context, double& value);
    // The message tells what is wrong with the units; the prefix comes first.
    static bool AreUnitsValid(std::wstring_view text, const QVxValueContext& context, std::wstring* message = nullptr,
                              std::wstring_view messagePrefix = {});
    // Two equal limits are none, whether they are set or not.
    static bool IsRangeValid(double value, const QVxValueLimit& lower, const QVxValueLimit& upper);
    // Whether value fields of the document, or of the active one, show "name=expression".
    static bool ShowFullExpression(ZOxSceneDoc* document);
    // Whether the text is a length in inches or feet that can be written in another way, and how it is written now.
    static bool CanDisplayImperialConversionMenus(const KYxUnitContext& units, const KYxUnitComplex& unit,
                                                  std::wstring_view text, KYxUnit::EnglishLengthDisplay& display,
                                                  double& value);

    // --- The value
    virtual bool GetValueAsReal(double& value);
    CString GetValueAsString() const { return GetValueText(); }
    virtual CString GetValueText() const; // also while a display text hides it
    void SetValueText(const CString& text);
    virtual void SetValue(const CString& text);
    virtual void SetValue(double value);               // with as many digits as it takes to read it back
    void ShowValue(double value, const CString& text); // the number counts while the text is that one
    virtual void SetValueAndState(const CString& text, bool isInvalid);
    CString FormatWindowText(const CString& text) const; // "name=expression" where the document shows that
    CString GetFullValue() const;                        // what the text comes to, with all digits

    // --- Whether it is valid
    virtual bool ParseCurrentValue(double& value); // leaves the value alone when the text has none
    bool IsContentParseable();
    bool IsRangeValid();
    virtual bool IsRangeValid(double value);
    virtual bool AreUnitsValid(std::wstring* message);
    bool AreUnitsValid(std::wstring* message, const CString& text) const;
    static bool IsEmptyInputValue(std::wstring_view text);
    bool IsEmptyValue() const { return IsEmptyInputValue(GetValueText()); }
    bool IsValueWithUnits() const;
    EState GetCtrlState() const { return m_state; }
    void SetCtrlState(EState state);

    // --- A text that stands in the field without being its value, such as that of several values at once
    virtual void SetDisplayText(const CString& text, bool select);
    void CacheDisplayText(const CString& text); // the window shows it already
    virtual void ClearDisplayText(bool select); // a text that the user has typed instead stays
    virtual CString GetDisplayText() const { return m_displayText.value_or(CString()); }
    virtual bool HasDisplayText() const { return m_displayText.has_value(); }

    // --- What is expected
    const TQuRef<KYxFragment>& GetFragment() const { return m_fragment; } // whose parameters the text may name
    void SetFragment(const TQuRef<KYxFragment>& fragment) { m_fragment = fragment; }
    const TQuRef<KYxUnitManager>& GetUnitManager() const { return m_unitManager; }
    void SetUnitManager(const TQuRef<KYxUnitManager>& manager) { m_unitManager = manager; }
    const KYxUnitComplex& GetExpectedUnit() const { return m_expectedUnit; }
    virtual void SetExpectedUnit(const KYxUnitComplex& unit) { m_expectedUnit = unit; }
    EValueType GetEType() const { return m_valueType; }
    void SetEType(EValueType type) { m_valueType = type; }
    const TQuRef<KYxReal>& GetParameter() const { return m_parameter; } // that gets the value; may be empty
    void SetParameter(const TQuRef<KYxReal>& parameter) { m_parameter = parameter; }
    void SetAllowParamRename(bool allow) { m_allowParamRename = allow; } // by "name = expression"
    // Which names the text may use; null: those of the fragment.
    const KYxExternalVariableLookupFunctionCtx* GetLookupFnCtx() const { return m_lookup; }
    void SetLookupFnCtx(const KYxExternalVariableLookupFunctionCtx* lookup) { m_lookup = lookup; }

    virtual void SetUpperRange(double limit, bool isInclusive) { m_upper = {limit, isInclusive, true}; }
    virtual void SetLowerRange(double limit, bool isInclusive) { m_lower = {limit, isInclusive, true}; }
    virtual void ClearUpperRange() { m_upper = kNoLimit; }
    virtual void ClearLowerRange() { m_lower = kNoLimit; }

    // An empty text then stands for the value.
    void SetAllowEmptyValue(bool allow, double value = 0);
    bool AllowEmptyValue() const { return m_emptyValue.has_value(); }
    double GetDefaultValue() const { return m_emptyValue.value_or(0); }

    void SetAllowedBehaviors(uint32_t behaviors) { m_behaviors = behaviors; }
    void RestoreBehavior(uint32_t behaviors) { m_behaviors |= behaviors; }
    bool IsBehaviorAllowed(uint32_t behaviors) const { return m_behaviors & behaviors; }

    double GetMouseWheelScrollStep() const { return m_wheelStep; }
    void SetMouseWheelScrollStep(double step) { m_wheelStep = step; }
    bool HasMouseWheelScrollStep() const;

    // --- Name, tool tip and messages
    virtual void SetName(const CString& name) { *m_name = name; }
    virtual void ReSetName(CString& name) { m_name = &name; } // the caller's text, from now on
    virtual CString GetName() const { return *m_name; }
    virtual CString GetToolTipText();
    virtual CString GetToolTipDefaultFormat() const; // "%s" is the value
    CString GetToolTipFormat() const;
    void SetToolTipFormat(const CString& format) { m_toolTipFormat = format; }
    void SetValidRangeToolTip(const CString& text) { m_validRangeToolTip = text; } // what the limits are
    bool GetToolTipState() const { return m_showsToolTip; }
    void SetToolTipState(bool shows) { m_showsToolTip = shows; }
    void SetParsingToolTipMessage(uint32_t message) { m_parsingToolTip = message; }
    void SetRangeToolTipMessage(uint32_t message) { m_rangeToolTip = message; }
    void SetUnitsDlgMessage(uint32_t message) { m_unitsMessage = message; }

    // --- Recent values, kept under two names: the command's and the value's. Without names none are kept.
    void SetMRU(const CString& value);
    void SetMRUNames(const CString& key, const CString& value);
    void GetMRUNames(CString& key, CString& value) const;
    bool UseMRU() const { return m_usesMRU; }
    virtual bool GetMRUItems(NM_QVMRUVALUEINFO& values, int code) = 0; // those that the field's owner offers
    virtual size_t GetPopupMRUItems(RECMenuData* menu) { return 0; }   // the whole menu of the field

    // --- Requests that the menu's commands fill. The caller keeps and sends them.
    RVECModifyToleranceReq* GetToleranceRequest() const { return m_toleranceRequest; }
    void SetToleranceRequest(RVECModifyToleranceReq* request);
    bool SetupForToleranceCmd(); // false: there is none
    DimFormatOverrideReq* GetDimFormatOverrideRequest() const { return m_formatRequest; }
    void SetDimFormatOverrideRequest(DimFormatOverrideReq* request) { m_formatRequest = request; }
    bool CanAllowNewParameterSelection() const;

    // --- Who hears of the field; see ValueDelivery.h
    CCmdTarget* GetNotifyTarget() const { return m_notifyTarget; }
    void SetNotifyTarget(CCmdTarget* target) { m_notifyTarget = target; }
    virtual void NotifyTarget(UINT id, void* data = nullptr);
    ZOxHeadsUpDisplayRVECField* HudField() const { return m_hudField; }
    virtual void OnBeginCtxCmd() {} // a command of the menu works in the view
    virtual void OnEndCtxCmd() {}
    virtual void SyncToleranceValues() {} // the tolerance request has other values

    // --- The text box
    virtual bool IsCreated() const = 0;
    virtual HWND GetWindow_Base() const { return nullptr; }   // null: it has none of its own
    virtual CWnd* GetParentWindow() const { return nullptr; } // around the panel in which it stands
    virtual void SetFocus_Base(const CString& text = {}) = 0;
    virtual void GetWindowText_Base(CString& text) const = 0;
    virtual void SetWindowText_Base(const CString& text) = 0;
    virtual void SetSel_Base(int start, int end, bool noScroll = false) = 0;
    virtual void GetSel_Base(int& start, int& end) const {}
    virtual void ReplaceSel_Base(const CString& text, bool canUndo) = 0;
    virtual CString GetSelectedString() const = 0;
    virtual bool FullySelected() const = 0;
    virtual void SelectFully() = 0;
    virtual void CollapseSelection() {} // to its end, where getting the focus would leave it
    virtual void Enable(bool enable) = 0;
    virtual bool IsWindowEnabled_Base() const { return false; }
    virtual bool EnableWindow_Base(bool enable) { return false; }
    virtual void SetActive(bool active) {}
    virtual bool IsValueDriven() const { return false; } // from elsewhere, so that nobody else writes it

    // --- For other modules
    bool HasUpperRange(double& limit, bool& isInclusive) const { return GetLimit(m_upper, limit, isInclusive); }
    bool HasLowerRange(double& limit, bool& isInclusive) const { return GetLimit(m_lower, limit, isInclusive); }
    void BlockBehavior(uint32_t behaviors) { m_behaviors &= ~behaviors; }
    uint32_t GetUnitsDlgMessage() const { return m_unitsMessage; } // before what is wrong with the units
    void UseMRU(bool use) { m_usesMRU = use; }
    void HudField(ZOxHeadsUpDisplayRVECField* field) { m_hudField = field; }

protected:
    // The caller's texts stay bound to the field: the value text is always what the user has typed. Without them the
    // field has its own.
    QVxRealEditCtrlBase(CString* name, CString* valueText, const KYxUnitComplex& expectedUnit, const CString& mruKey,
                        const CString& mruValue, EValueType valueType);

    const CString& GetBoundValueText() const { return m_valueText; }
    KYxUnitContext MakeUnitContext() const;
    virtual QVxValueContext MakeValueContext() const;
    bool IsParamRenameAllowed() const;
    std::wstring FindFaultOfName() const; // why "name = expression" can't give it that one; empty: it can

    virtual void _OnTextBoxTextChanged(); // to be called for each change of the text box
    virtual void _OnCtrlStateChanged() {}
    virtual void _SendChangeNotification(double value) {}
    virtual bool _IsInitializing() const { return false; }
    virtual double _get_resabs() const; // by how much a number may differ when it is read back

private:
    static constexpr QVxValueLimit kNoLimit{-1, true};

    // The text may have fewer digits than the number.
    struct ShownValue
    {
        CString text;
        double value;
    };

    std::optional<double> GetShownValue() const; // nothing while the user has typed something else
    static bool GetLimit(const QVxValueLimit& stored, double& limit, bool& isInclusive);
    void TakeText(const CString& text);
    EState Validate();
    void WriteDisplayText(const CString& text);

    TQuRef<KYxFragment> m_fragment;
    TQuRef<KYxUnitManager> m_unitManager;
    KYxUnitComplex m_expectedUnit;
    EValueType m_valueType;
    const KYxExternalVariableLookupFunctionCtx* m_lookup = nullptr;
    TQuRef<KYxReal> m_parameter;
    bool m_allowParamRename = false;
    QVxValueLimit m_lower, m_upper;
    std::optional<double> m_emptyValue;
    uint32_t m_behaviors = 0;
    double m_wheelStep = 0;

    CString m_ownName, m_ownValueText;
    CString* m_name;
    CString& m_valueText;
    std::optional<ShownValue> m_shownValue;
    std::optional<double> m_comingValue; // that is about to be shown
    EState m_state = Valid;
    CString m_savedText; // the value, while a display text is shown
    std::optional<CString> m_displayText;
    bool m_isSettingDisplayText = false;

    CString m_toolTipFormat;
    CString m_validRangeToolTip;
    bool m_showsToolTip = false;
    uint32_t m_parsingToolTip = 0, m_rangeToolTip = 0, m_unitsMessage = 0;

    CString m_mruKey, m_mruValue;
    bool m_usesMRU = true;
    RVECModifyToleranceReq* m_toleranceRequest = nullptr;
    DimFormatOverrideReq* m_formatRequest = nullptr;
    CCmdTarget* m_notifyTarget = nullptr;
    ZOxHeadsUpDisplayRVECField* m_hudField = nullptr;
};

// The data of RVEC_TEXT_CHANGED. The target may change the state.
struct QVxValueTextChange
{
    CString text;
    QVxRealEditCtrlBase::EState state;
};

// The data of RVEC_RANGE_CHECK.
struct QVxValueRangeCheck
{
    double value;
    bool isValid = true;
};
