/*
 * Carries lengths and choices between the controls of a rule page and the page data shared by the
 * sheet. Each Value registers itself in m_values, and ReloadFromPageData and HasFault walk that
 * list. Input goes the other way through TakeText and TakeChoice, which store a real change and
 * mark the page dirty. PrepareValue has to run before a value is shown or judged, as the unit and
 * the lookup context come from the page data.
 */
#include "SheetMetal/SheetMetalRulesPage.h"

#include "JAx/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

static constexpr double kLargestRuleValue = 1'000'000;

// Uses m_document and m_values of the page, so a Value belongs in a derived page as a member: the
// base part is complete by then.
QVxSheetMetalRulesPage::Value::Value(QVxSheetMetalRulesPage& page, UINT id, uint32_t nameId, const wchar_t* recentName,
                                     bool canBeNothing, const std::wstring& (PageData::*get)() const,
                                     void (PageData::*set)(const std::wstring&))
    : id(id), recentName(recentName), get(get), set(set),
      edit(page.m_document ? KYxUnitManager::Of(page.m_document->GetTQuDb()) : nullptr, {})
{
    edit.SetName(JAxUtil::LoadJAxMessage(nameId));
    edit.SetLowerRange(0, canBeNothing);
    edit.SetUpperRange(kLargestRuleValue, false);
    edit.SetFilterByLookupFnCtx(true);
    page.m_values.push_back(this);
}

QVxSheetMetalRulesPage::QVxSheetMetalRulesPage(UINT templateId, PageData& pageData, ZOxSceneDoc* document)
    : QVxStylesPropertyPage(templateId), m_pageData(pageData), m_document(document)
{
}

BOOL QVxSheetMetalRulesPage::OnInitDialog()
{
    QVxStylesPropertyPage::OnInitDialog();
    // Lists come first, because the reload ends in ShowChoices, which selects in them.
    FillLists();
    ReloadFromPageData();
    ModifyStyleEx(WS_EX_CONTEXTHELP, 0);
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void QVxSheetMetalRulesPage::ReloadFromPageData()
{
    if (!m_hWnd)
        return;
    for (Value* value : m_values) {
        PrepareValue(*value);
        value->edit.SetValue((m_pageData.*value->get)());
    }
    ShowChoices();
}

void QVxSheetMetalRulesPage::PrepareValue(Value& value) const
{
    value.edit.SetExpectedUnit(m_pageData.GetDistanceUnit());
    value.edit.SetLookupFnCtx(m_pageData.LookupCtx());
}

void QVxSheetMetalRulesPage::ExchangeValue(CDataExchange* exchange, Value& value)
{
    PrepareValue(value);
    DDX_RealEditCtrl(exchange, int(value.id), value.edit, L"Sheet Metal Settings", value.recentName);
}

bool QVxSheetMetalRulesPage::UpdateStyleData(bool)
{
    // A page without a window, or a hidden one, has nothing to hand over and agrees at once.
    return !m_hWnd || !IsWindowVisible() || UpdateData(TRUE);
}

bool QVxSheetMetalRulesPage::HasFault()
{
    return std::ranges::any_of(m_values, [this](Value* value) {
        if (!DoesCount(*value))
            return false;
        PrepareValue(*value);
        // An edit without a window has not been filled by ReloadFromPageData, so the stored text
        // is judged instead.
        if (!value->edit.m_hWnd)
            value->edit.SetValue((m_pageData.*value->get)());
        return !value->edit.FindFault().empty();
    });
}

void QVxSheetMetalRulesPage::TakeText(Value& value)
{
    const std::wstring text = value.edit.GetValueText();
    // Refilling an edit with the stored text ends here too, and so doesn't make the page dirty.
    if (text == (m_pageData.*value.get)() || !value.edit.FindFault().empty())
        return;
    (m_pageData.*value.set)(text);
    SetIsDirty(true);
}

bool QVxSheetMetalRulesPage::TakeChoice(int choice, int (PageData::*get)() const, void (PageData::*set)(int))
{
    if (choice == (m_pageData.*get)())
        return false;
    (m_pageData.*set)(choice);
    SetIsDirty(true);
    return true;
}

void QVxSheetMetalRulesPage::EnableWithLabel(Value& value, UINT labelId, bool enable)
{
    value.edit.EnableWindow(enable);
    GetDlgItem(int(labelId))->EnableWindow(enable);
}
