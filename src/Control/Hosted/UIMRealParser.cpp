/*
 * Passes what a panel's value field asks on to its value edit, and makes that edit. A factory's
 * Create calls the MakeEdit of its parser kind, and a parser is made only when an edit comes back.
 * User events and value queries then go straight to the edit, while tolerance queries go through
 * the request that the edit holds and do nothing without one. The second kind of parser also hands
 * its edit a parameter, a lookup and a tolerance request, each taken from a context of the
 * matching type.
 */
#include "Control/Hosted/UIMRealParser.h"

#include "Control/Hosted/RealEditContext.h"
#include "KU/Document.h"
#include "QvSrv/Dimension/ModifyToleranceReq.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

namespace {
// The kType must be that of the context to which the parser's MakeEdit casts; with another one the
// cast gives null and the field gets no parser.
const QVxUIMRealParserFactory<QVxUIMRealParserImpl_ActiveDoc> s_activeDocFactory(JEVxRealEditContext::kType);
const QVxUIMRealParserFactory<QVxUIMRealParserImpl_Specified> s_specifiedFactory(QVxRealEditInitDataContext::kType);
} // namespace

// --- What the user does ----------------------------------------------------------------------------------------------

int QVxUIMRealParserImpl::OnChange()
{
    // The edit's own handler is protected, so OnTextChanged is the way in. The 1 is fixed and says
    // nothing of how the edit took the new text.
    m_edit->OnTextChanged();
    return 1;
}

int QVxUIMRealParserImpl::OnContextMenu()
{
    m_edit->OnContextMenu();
    return 1;
}

int QVxUIMRealParserImpl::OnContextMenuItemSelected(const std::wstring& item)
{
    m_edit->OnContextMenuItemSelected(JEVxContextMenuItem::String2Int(item));
    return 1;
}

int QVxUIMRealParserImpl::OnMouseLeftButtonDown()
{
    m_edit->OnMouseLeftButtonDown();
    return 1;
}

// --- The value -------------------------------------------------------------------------------------------------------

bool QVxUIMRealParserImpl::GetValueAsString(CString& text)
{
    text = m_edit->GetValueAsString();
    return true;
}

bool QVxUIMRealParserImpl::AreUnitsValid(CString& message)
{
    // The edit fills a std::wstring and the field wants a CString, hence the local. The message is
    // overwritten whatever the result, also when the units are valid.
    std::wstring text;
    const bool areValid = m_edit->AreUnitsValid(&text);
    message = text;
    return areValid;
}

// --- Its tolerance ---------------------------------------------------------------------------------------------------

bool QVxUIMRealParserImpl::GetHasToleranceValue()
{
    // No request and a request of type Default both count as having no tolerance.
    const RVECModifyToleranceReq* request = m_edit->GetToleranceRequest();
    return request && request->GetTolerance().type != KYxRealToleranceInfo::Default;
}

void QVxUIMRealParserImpl::SetHasToleranceValue(bool has)
{
    // Only false has an effect: true names no type that could be set. GetHasToleranceValue is true
    // only with a request, so the next line needs no null check.
    if (!has && GetHasToleranceValue())
        m_edit->GetToleranceRequest()->SetToleranceType(KYxRealToleranceInfo::Default);
}

void QVxUIMRealParserImpl::GetToleranceValues(std::vector<std::wstring>& values)
{
    const RVECModifyToleranceReq* request = m_edit->GetToleranceRequest();
    if (!request)
        return;
    const KYxRealToleranceInfo& tolerance = request->GetTolerance();
    // SetToleranceValues reads these by position: 0 setting, 1 type, 2 precision, 3 hole class, 4
    // shaft class, 5 upper, 6 lower. A change of order must be made in both. The entries are
    // appended, so a list that was not empty has its positions shifted.
    values.insert(values.end(), {std::to_wstring(tolerance.setting), std::to_wstring(tolerance.type),
                                 std::to_wstring(tolerance.precision), tolerance.holeClass, tolerance.shaftClass,
                                 tolerance.upper, tolerance.lower});
}

void QVxUIMRealParserImpl::SetToleranceValues(const std::vector<std::wstring>& values)
{
    // Entries after the seventh are ignored; with six or fewer the request stays as it is.
    constexpr size_t kCount = 7;
    RVECModifyToleranceReq* request = m_edit->GetToleranceRequest();
    if (!request || values.size() < kCount)
        return;
    // All three numbers are read before the request is touched: std::stoi throws on a text that is
    // no number, and the request is then still unchanged.
    const auto setting = KYxRealToleranceInfo::EComputeType(std::stoi(values[0]));
    const auto type = KYxRealToleranceInfo::EToleranceDisplayType(std::stoi(values[1]));
    const int precision = std::stoi(values[2]);

    // The units come from the edit, as the seven entries carry none.
    request->SetUnits(m_edit->GetExpectedUnit(), m_edit->GetUnitManager());
    request->SetToleranceSetting(setting);
    request->SetToleranceType(type);
    request->SetPrecision(precision);
    request->SetFitClasses(values[3], values[4]);
    request->SetUpperTolerance(values[5]);
    request->SetLowerTolerance(values[6]);
}

// --- The two kinds ---------------------------------------------------------------------------------------------------

std::unique_ptr<QVxUIMRealEditCtrl> QVxUIMRealParserImpl_ActiveDoc::MakeEdit(JEVxRealEditWnd& window,
                                                                             JEVxRealEditContextBase& context)
{
    // A context of another type, no active document or a unit that can't be parsed each end in
    // null. The test of data comes first because ParseUnit reads from it.
    const auto* data = dynamic_cast<const JEVxRealEditContext*>(&context);
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    KYxUnitComplex unit;
    if (!data || !document || !KYxUnitUtil::ParseUnit(data->GetDbUnits(), unit))
        return nullptr;
    // A document without a component still gets an edit, with a null fragment. The value type is
    // fixed to Length here.
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    return std::make_unique<QVxUIMRealEditCtrl>(window, component ? component->GetFragment() : nullptr,
                                                KYxUnitManager::Of(document->GetTQuDb()), unit,
                                                QVxRealEditCtrlBase::Length);
}

std::unique_ptr<QVxUIMRealEditCtrl> QVxUIMRealParserImpl_Specified::MakeEdit(JEVxRealEditWnd& window,
                                                                             JEVxRealEditContextBase& context)
{
    // Everything but the window comes from the context, so no active document is needed.
    const auto* data = dynamic_cast<const QVxRealEditInitDataContext*>(&context);
    return data ? std::make_unique<QVxUIMRealEditCtrl>(window, data->fragment, data->unitManager, data->expectedUnit,
                                                       data->valueType)
                : nullptr;
}

void QVxUIMRealParserImpl_Specified::SetParameter(JEVxParameterContextBase* context)
{
    // A null context or one of another type fails the cast, and the edit keeps the parameter it
    // had. The two methods below work alike.
    if (const auto* parameter = dynamic_cast<const QVxParameterContext*>(context))
        GetCtrl()->SetParameter(parameter->parameter);
}

void QVxUIMRealParserImpl_Specified::SetLookupFnCtx(JEVxLookupFnContextBase* context)
{
    if (const auto* lookup = dynamic_cast<const QVxLookupFnContext*>(context))
        GetCtrl()->SetLookupFnCtx(lookup->lookup);
}

void QVxUIMRealParserImpl_Specified::SetToleranceRequest(JEVxToleranceRequestContextBase* context)
{
    if (const auto* tolerance = dynamic_cast<const QVxToleranceRequestContext*>(context))
        GetCtrl()->SetToleranceRequest(tolerance->request);
}
