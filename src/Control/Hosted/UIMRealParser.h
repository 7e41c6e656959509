// Gives the value fields of panels their meaning: each field's parser has a value edit, and passes on to it what the
// field asks.
#pragma once

#include "Control/Hosted/UIMRealEditCtrl.h"

// Stands between a value field and the edit that does the work: nearly every method is one call on
// m_edit, with the result handed back unchanged or converted to the type that the field wants. The
// parser owns the edit and the edit refers to the window, so the parser has to go before the
// window does. The three setters that take contexts do nothing here; a derived kind overrides them
// when its fields can supply such data.
class QVxUIMRealParserImpl : public JEVxRealParser
{
public:
    // The edit must not be null, as the methods use it without a check.
    // QVxUIMRealParserFactory::Create keeps to this by making no parser without an edit.
    explicit QVxUIMRealParserImpl(std::unique_ptr<QVxUIMRealEditCtrl> edit) : m_edit(std::move(edit)) {}

    // The parser keeps ownership, so the pointer is good only as long as the parser lives.
    QVxUIMRealEditCtrl* GetCtrl() const { return m_edit.get(); }

    int OnChange() override;
    int OnContextMenu() override;
    int OnContextMenuItemSelected(const std::wstring& item) override;
    int OnMouseLeftButtonDown() override;

    bool GetValueAsReal(double& value) override { return m_edit->GetValueAsReal(value); }
    // Returns true in every case, unlike GetValueAsReal, which returns the edit's own result.
    bool GetValueAsString(CString& text) override;
    void SetValue(const CString& text) override { m_edit->SetValue(text); }
    void SetValue(double value) override { m_edit->SetValue(value); }
    CString GetFullValue() override { return m_edit->GetFullValue(); }
    bool IsContentParseable() override { return m_edit->IsContentParseable(); }
    bool IsRangeValid() override { return m_edit->IsRangeValid(); }
    // Sets the message even when it returns true.
    bool AreUnitsValid(CString& message) override;
    bool AllowEmptyValue() override { return m_edit->AllowEmptyValue(); }
    bool IsEmptyValue() override { return m_edit->IsEmptyValue(); }
    void SetUpperRange(double value, bool isInclusive) override { m_edit->SetUpperRange(value, isInclusive); }
    void SetLowerRange(double value, bool isInclusive) override { m_edit->SetLowerRange(value, isInclusive); }
    bool IsNormalState() override { return m_edit->GetCtrlState() == QVxRealEditCtrlBase::Valid; }
    // Warning belongs to the enumeration of JEVxEdit and not to that of the edit's states, so the
    // two are compared as numbers. Renumbering either enumeration can change what this returns.
    bool IsWarningState() override { return int(m_edit->GetCtrlState()) == JEVxEdit::Warning; }
    bool IsErrorState() override { return m_edit->GetCtrlState() == QVxRealEditCtrlBase::Invalid; }

    void GetToolTipText(CString& text) override { text = m_edit->GetToolTipText(); }
    void SetToolTipFormat(const CString& format) override { m_edit->SetToolTipFormat(format); }
    void SetValidRangeToolTip(const CString& text) override { m_edit->SetValidRangeToolTip(text); }
    // The text goes both ways: it is the input to the formatting and is then replaced by the
    // result.
    void FormatWindowText(CString& text) override { text = m_edit->FormatWindowText(text); }
    uint32_t GetRangeDlgMessage() override { return m_edit->GetRangeDlgMessage(); }
    uint32_t GetParsingDlgMessage() override { return m_edit->GetParsingDlgMessage(); }
    void SetDisplayText(const CString& text, bool select) override { m_edit->SetDisplayText(text, select); }
    void CacheDisplayText(const CString& text) override { m_edit->CacheDisplayText(text); }
    void ClearDisplayText(bool select) override { m_edit->ClearDisplayText(select); }
    CString GetDisplayText() override { return m_edit->GetDisplayText(); }
    bool HasDisplayText() override { return m_edit->HasDisplayText(); }

    CString GetParameterName() override { return m_edit->GetParameterName(); }
    void GetParameterNames(std::vector<std::wstring>& names) override { m_edit->GetParameterNames(names); }
    void SetAllowParamRename(bool allow) override { m_edit->SetAllowParamRename(allow); }
    // This and the next two drop their context. QVxUIMRealParserImpl_ActiveDoc inherits them so,
    // and such a context has no effect on its fields.
    void SetParameter(JEVxParameterContextBase*) override {}
    void SetLookupFnCtx(JEVxLookupFnContextBase*) override {}
    void SetToleranceRequest(JEVxToleranceRequestContextBase*) override {}
    // Type, setting and precision as numbers, the classes and the limits as texts; see GetToleranceValues.
    bool GetHasToleranceValue() override;
    // Passing false sets an existing tolerance back to Default; passing true changes nothing.
    void SetHasToleranceValue(bool has) override;
    // Appends seven entries, or none when the edit has no tolerance request.
    void GetToleranceValues(std::vector<std::wstring>& values) override;
    void SetToleranceValues(const std::vector<std::wstring>& values) override; // all of them, or nothing happens

    void SetAllowMeasureCommand(bool allow) override { m_edit->SetAllowMeasureCommand(allow); }
    void SetAllowShowDimsCommand(bool allow) override { m_edit->SetAllowShowDimsCommand(allow); }
    void SetAllowListParamCommand(bool allow) override { m_edit->SetAllowListParamCommand(allow); }
    bool UseMRU() override { return m_edit->UseMRU(); }
    void SetMRU(const CString& text) override { m_edit->SetMRU(text); }
    void SetMRUNames(const CString& key, const CString& value) override { m_edit->SetMRUNames(key, value); }
    bool GetDrawingDimEdit() override { return m_edit->GetDrawingDimEdit(); }

    void SetNotifyTarget(CCmdTarget* target) override { m_edit->SetNotifyTarget(target); }
    void NotifyForFlyout(bool notify) override { m_edit->NotifyForFlyout(notify); }

    // --- For other modules
    JEVxRealEditWnd* GetWnd() const { return m_edit->GetWnd(); }

private:
    // Set once by the constructor and never replaced, so GetCtrl and GetWnd give the same objects
    // for the parser's whole life.
    std::unique_ptr<QVxUIMRealEditCtrl> m_edit;
};

// Of a field that knows only its unit: the rest is the active document's.
class QVxUIMRealParserImpl_ActiveDoc : public QVxUIMRealParserImpl
{
public:
    using QVxUIMRealParserImpl::QVxUIMRealParserImpl;

    // Static, since it runs before there is a parser. Returns null when the context is not a
    // JEVxRealEditContext, no document is active or the unit can't be parsed.
    static std::unique_ptr<QVxUIMRealEditCtrl> MakeEdit(JEVxRealEditWnd& window, JEVxRealEditContextBase& context);
};

// Of a field that a command describes with a QVxRealEditContext.
class QVxUIMRealParserImpl_Specified : public QVxUIMRealParserImpl
{
public:
    using QVxUIMRealParserImpl::QVxUIMRealParserImpl;

    // Expects a QVxRealEditInitDataContext, from which it takes the fragment, the unit manager,
    // the expected unit and the value type; null for any other context.
    static std::unique_ptr<QVxUIMRealEditCtrl> MakeEdit(JEVxRealEditWnd& window, JEVxRealEditContextBase& context);

    // Each of these three accepts one context type and ignores null and other types, so a wrong
    // context leaves the edit unchanged without a sign to the caller.
    void SetParameter(JEVxParameterContextBase* context) override;
    void SetLookupFnCtx(JEVxLookupFnContextBase* context) override;
    void SetToleranceRequest(JEVxToleranceRequestContextBase* context) override;
};

// Parser needs a static MakeEdit that takes a window and a context by reference, and a constructor
// that takes the edit. Both are found at compile time, so a new kind of field needs no virtual
// method for its creation.
template <class Parser> class QVxUIMRealParserFactory : public JEVxRealParserFactory
{
public:
    using JEVxRealParserFactory::JEVxRealParserFactory;

    // Null when there is nothing to make an edit of: the field holds a plain text then.
    std::unique_ptr<JEVxRealParser> Create(JEVxRealEditWnd* window, JEVxRealEditContextBase* context) override
    {
        // The pointers are checked here because MakeEdit takes references. A missing window or
        // context gives the same null as an edit that could not be made.
        auto edit = window && context ? Parser::MakeEdit(*window, *context) : nullptr;
        return edit ? std::make_unique<Parser>(std::move(edit)) : nullptr;
    }
};
