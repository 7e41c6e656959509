// Who knows what the values in a panel's fields mean. The module with the units and parameters makes the parsers; the
// fields ask them everything.
#pragma once

#include "MFC/String.h"

#include <cstdint>
#include <memory>
#include <vector>

class CCmdTarget;
class JEVxRealEditWnd;

// --- What a command tells a field ------------------------------------------------------------------------------------

// How its parser is made. The type says by which factory.
class JEVxRealEditContextBase
{
public:
    explicit JEVxRealEditContextBase(int type) : m_type(type) {}
    virtual ~JEVxRealEditContextBase() = default;

    int GetType() const { return m_type; }

private:
    int m_type;
};

// For a field that says itself which unit it has.
class JEVxRealEditContext : public JEVxRealEditContextBase
{
public:
    static constexpr int kType = 0;

    explicit JEVxRealEditContext(CString units) : JEVxRealEditContextBase(kType), m_units(std::move(units)) {}

    const CString& GetDbUnits() const { return m_units; }

private:
    CString m_units;
};

class JEVxLookupFnContextBase
{
public:
    virtual ~JEVxLookupFnContextBase() = default;
};
class JEVxParameterContextBase
{
public:
    virtual ~JEVxParameterContextBase() = default;
};
class JEVxToleranceRequestContextBase
{
public:
    virtual ~JEVxToleranceRequestContextBase() = default;
};

// --- Parsers ---------------------------------------------------------------------------------------------------------

class JEVxRealParser
{
public:
    virtual ~JEVxRealParser() = default;

    // --- What the user does. An answer other than 0: it has been dealt with.
    virtual int OnChange() = 0;
    virtual int OnContextMenu() = 0;                                     // gives the field its menu
    virtual int OnContextMenuItemSelected(const std::wstring& item) = 0; // an item's id as a text; "0": the menu closed
    virtual int OnMouseLeftButtonDown() = 0;

    // --- The value
    virtual bool GetValueAsReal(double& value) = 0;
    virtual bool GetValueAsString(CString& text) = 0;
    virtual void SetValue(const CString& text) = 0;
    virtual void SetValue(double value) = 0;
    virtual CString GetFullValue() = 0;
    virtual bool IsContentParseable() = 0;
    virtual bool IsRangeValid() = 0;
    virtual bool AreUnitsValid(CString& message) = 0;
    virtual bool AllowEmptyValue() = 0;
    virtual bool IsEmptyValue() = 0;
    virtual void SetUpperRange(double value, bool isInclusive) = 0;
    virtual void SetLowerRange(double value, bool isInclusive) = 0;
    virtual bool IsNormalState() = 0;
    virtual bool IsWarningState() = 0;
    virtual bool IsErrorState() = 0;

    // --- Texts
    virtual void GetToolTipText(CString& text) = 0;
    virtual void SetToolTipFormat(const CString& format) = 0;
    virtual void SetValidRangeToolTip(const CString& text) = 0;
    virtual void FormatWindowText(CString& text) = 0;
    virtual uint32_t GetRangeDlgMessage() = 0;
    virtual uint32_t GetParsingDlgMessage() = 0;
    virtual void SetDisplayText(const CString& text, bool notify) = 0; // instead of the value
    virtual void CacheDisplayText(const CString& text) = 0;
    virtual void ClearDisplayText(bool notify) = 0;
    virtual CString GetDisplayText() = 0;
    virtual bool HasDisplayText() = 0;

    // --- Parameters and tolerances
    virtual CString GetParameterName() = 0;
    virtual void GetParameterNames(std::vector<std::wstring>& names) = 0;
    virtual void SetAllowParamRename(bool allow) = 0;
    virtual void SetParameter(JEVxParameterContextBase* context) = 0;
    virtual void SetLookupFnCtx(JEVxLookupFnContextBase* context) = 0;
    virtual void SetToleranceRequest(JEVxToleranceRequestContextBase* context) = 0;
    virtual bool GetHasToleranceValue() = 0;
    virtual void SetHasToleranceValue(bool has) = 0;
    virtual void GetToleranceValues(std::vector<std::wstring>& values) = 0;
    virtual void SetToleranceValues(const std::vector<std::wstring>& values) = 0;

    // --- Menu and recent values
    virtual void SetAllowMeasureCommand(bool allow) = 0;
    virtual void SetAllowShowDimsCommand(bool allow) = 0;
    virtual void SetAllowListParamCommand(bool allow) = 0;
    virtual bool UseMRU() = 0;
    virtual void SetMRU(const CString& text) = 0;
    virtual void SetMRUNames(const CString& key, const CString& value) = 0;
    virtual bool GetDrawingDimEdit() = 0;

    virtual void SetNotifyTarget(CCmdTarget* target) = 0;
    virtual void NotifyForFlyout(bool notify) = 0;
};

class JEVxRealParserFactory
{
public:
    explicit JEVxRealParserFactory(int contextType); // of two with one type the later one counts
    JEVxRealParserFactory(const JEVxRealParserFactory&) = delete;
    JEVxRealParserFactory& operator=(const JEVxRealParserFactory&) = delete;
    virtual ~JEVxRealParserFactory();

    virtual std::unique_ptr<JEVxRealParser> Create(JEVxRealEditWnd* window, JEVxRealEditContextBase* context) = 0;

    static JEVxRealParserFactory* Find(int contextType); // null when nobody makes such parsers

private:
    int m_type;
};
