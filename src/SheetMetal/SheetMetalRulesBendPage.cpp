/*
 * Shows and edits the bend part of a rule: four lengths, the shape of the relief, and the
 * transition with a radius of its own. ShowChoices turns the types in the page data into list
 * rows, and the selection handlers turn rows back into types through the same tables. A choice
 * also decides what else is seen: the relief its picture, the transition whether its radius
 * appears. Validation adds one rule that spans two fields, the depth that a round relief needs for
 * its width.
 */
#include "SheetMetal/SheetMetalRulesBendPage.h"

#include "JAx/Message.h"
#include "SheetMetal/Resources.h"
#include "ZOUI/UIUtil.h"

using RuleStyle = ZUxSheetMetalRuleStyle;

namespace {

// In the order of the lists.
constexpr COMBOBOXITEM_WITH_ICON_ kReliefShapes[] = {{IDI_RELIEF_TEAR, MSG_RELIEF_TEAR},
                                                     {IDI_RELIEF_ROUND, MSG_RELIEF_ROUND},
                                                     {IDI_RELIEF_STRAIGHT, MSG_RELIEF_STRAIGHT}};
// Must match kReliefShapes row for row, since the row number is the only link between the two: row
// 1 shows the round icon and stands for RoundRelief.
constexpr int kReliefTypes[] = {RuleStyle::TearRelief, RuleStyle::RoundRelief, RuleStyle::StraightRelief};

constexpr COMBOBOXITEM_WITH_ICON_ kTransitions[] = {{IDI_TRANSITION_NONE, MSG_TRANSITION_NONE},
                                                    {IDI_TRANSITION_INTERSECTION, MSG_TRANSITION_INTERSECTION},
                                                    {IDI_TRANSITION_STRAIGHT, MSG_TRANSITION_STRAIGHT},
                                                    {IDI_TRANSITION_ARC, MSG_TRANSITION_ARC},
                                                    {IDI_TRANSITION_TRIM, MSG_TRANSITION_TRIM}};
constexpr int kTransitionTypes[] = {RuleStyle::NoTransition, RuleStyle::IntersectionTransition,
                                    RuleStyle::StraightTransition, RuleStyle::ArcTransition,
                                    RuleStyle::TrimToBendTransition};

} // namespace

BEGIN_MESSAGE_MAP(QVxSheetMetalRulesBendPage, QVxStylesPropertyPage)
ON_EN_CHANGE(IDC_RULE_BEND_RADIUS, OnChangeBendRadius)
ON_EN_CHANGE(IDC_RULE_MINIMUM_REMNANT, OnChangeMinimumRemnant)
ON_EN_CHANGE(IDC_RULE_RELIEF_WIDTH, OnChangeReliefWidth)
ON_EN_CHANGE(IDC_RULE_RELIEF_DEPTH, OnChangeReliefDepth)
ON_EN_CHANGE(IDC_RULE_TRANSITION_RADIUS, OnChangeTransitionRadius)
ON_CBN_SELCHANGE(IDC_RULE_RELIEF_SHAPE, OnSelchangeReliefShape)
ON_CBN_SELCHANGE(IDC_RULE_TRANSITION, OnSelchangeTransition)
END_MESSAGE_MAP()

QVxSheetMetalRulesBendPage::QVxSheetMetalRulesBendPage(QVxSheetMetalRuleStylePageData& pageData, ZOxSceneDoc* document)
    : QVxSheetMetalRulesPage(IDD_RULE_BEND, pageData, document),
      m_bendRadius(*this, IDC_RULE_BEND_RADIUS, MSG_RULE_BEND_RADIUS, L"Bend Radius", true, &PageData::GetBendRadius,
                   &PageData::SetBendRadius),
      m_minimumRemnant(*this, IDC_RULE_MINIMUM_REMNANT, MSG_RULE_MINIMUM_REMNANT, L"Minimum Remnant", true,
                       &PageData::GetMinimumRemnant, &PageData::SetMinimumRemnant),
      m_reliefWidth(*this, IDC_RULE_RELIEF_WIDTH, MSG_RULE_RELIEF_WIDTH, L"Bend Relief Width", false,
                    &PageData::GetReliefWidth, &PageData::SetReliefWidth),
      m_reliefDepth(*this, IDC_RULE_RELIEF_DEPTH, MSG_RULE_RELIEF_DEPTH, L"Bend Relief Depth", true,
                    &PageData::GetReliefDepth, &PageData::SetReliefDepth),
      m_transitionRadius(*this, IDC_RULE_TRANSITION_RADIUS, MSG_RULE_TRANSITION_RADIUS, L"Transition Radius", false,
                         &PageData::GetTransitionRadius, &PageData::SetTransitionRadius)
{
}

BOOL QVxSheetMetalRulesBendPage::OnInitDialog()
{
    const BOOL result = QVxSheetMetalRulesPage::OnInitDialog();
    // Selecting a row from code sends no CBN_SELCHANGE, so the handler is called by hand. For an
    // unlisted type ShowChoices selects row 2, and this call then offers StraightRelief to the
    // page data.
    OnSelchangeReliefShape(); // a shape that the list lacks becomes the one that it shows
    return result;
}

void QVxSheetMetalRulesBendPage::DoDataExchange(CDataExchange* exchange)
{
    DDX_Control(exchange, IDC_RULE_RELIEF_PICTURE, m_reliefPreview);
    for (Value* value : {&m_bendRadius, &m_minimumRemnant, &m_reliefWidth, &m_reliefDepth})
        ExchangeValue(exchange, *value);
    DDX_Control(exchange, IDC_RULE_RELIEF_SHAPE, m_reliefShapes);
    DDX_Control(exchange, IDC_RULE_TRANSITION, m_transitions);
    ExchangeValue(exchange, m_transitionRadius);
    // The rule on two fields is tested only when saving, and after both of them have been
    // exchanged.
    if (!exchange->m_bSaveAndValidate || !IsReliefTooShallow())
        return;
    // Names the control that gets the focus back when the exchange fails.
    exchange->PrepareEditCtrl(IDC_RULE_RELIEF_DEPTH);
    ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_RELIEF_TOO_SHALLOW));
    // Throws, which makes UpdateData return FALSE; the message therefore has to come before it.
    exchange->Fail();
}

bool QVxSheetMetalRulesBendPage::IsReliefTooShallow()
{
    constexpr double kTolerance = 1e-9;
    double width = 0, depth = 0;
    return m_pageData.GetBendReliefType() == RuleStyle::RoundRelief && m_reliefWidth.edit.GetValueAsReal(width) &&
           m_reliefDepth.edit.GetValueAsReal(depth) && width * 0.5 > depth + kTolerance;
}

void QVxSheetMetalRulesBendPage::FillLists()
{
    m_reliefShapes.Init(kReliefShapes, int(std::size(kReliefShapes)));
    m_transitions.Init(kTransitions, int(std::size(kTransitions)));
}

void QVxSheetMetalRulesBendPage::ShowChoices()
{
    const auto* const relief = std::ranges::find(kReliefTypes, m_pageData.GetBendReliefType());
    // An unlisted type is shown as row 2, straight, but the page data isn't changed here.
    m_reliefShapes.SetCurSel(relief == std::end(kReliefTypes) ? 2 : int(relief - kReliefTypes));
    SetReliefPreview(m_pageData.GetBendReliefType());
    const auto* const transition = std::ranges::find(kTransitionTypes, m_pageData.GetBendTransitionType());
    // An unlisted transition is shown as row 0, none; the radius stays hidden then, as only
    // ArcTransition shows it.
    m_transitions.SetCurSel(transition == std::end(kTransitionTypes) ? 0 : int(transition - kTransitionTypes));
    ShowTransitionRadius(m_pageData.GetBendTransitionType() == RuleStyle::ArcTransition);
}

// The transition radius matters only for an arc; the other values count whatever is chosen.
bool QVxSheetMetalRulesBendPage::DoesCount(const Value& value) const
{
    return &value != &m_transitionRadius || m_pageData.GetBendTransitionType() == RuleStyle::ArcTransition;
}

void QVxSheetMetalRulesBendPage::ShowTransitionRadius(bool show)
{
    m_transitionRadius.edit.ShowWindow(show ? SW_SHOW : SW_HIDE);
    GetDlgItem(IDC_RULE_TRANSITION_RADIUS_LABEL)->ShowWindow(show ? SW_SHOW : SW_HIDE);
}

void QVxSheetMetalRulesBendPage::SetReliefPreview(int relief)
{
    // Indexed by the number of the type, not by the row of the list, so the order differs from
    // kReliefShapes. Both 0 and 3 give the round picture, and a number outside 0 to 3 leaves the
    // former picture in place.
    constexpr UINT kPictures[] = {IDB_RELIEF_ROUND, IDB_RELIEF_TEAR, IDB_RELIEF_STRAIGHT, IDB_RELIEF_ROUND};
    if (relief >= 0 && relief < int(std::size(kPictures)))
        m_reliefPreview.SetBitmap(kPictures[relief]);
}

void QVxSheetMetalRulesBendPage::OnSelchangeReliefShape()
{
    const int index = m_reliefShapes.GetCurSel();
    // Without a selection GetCurSel gives -1, which must not index the table.
    if (index < 0)
        return;
    TakeChoice(kReliefTypes[index], &PageData::GetBendReliefType, &PageData::SetBendReliefType);
    SetReliefPreview(m_pageData.GetBendReliefType());
}

void QVxSheetMetalRulesBendPage::OnSelchangeTransition()
{
    const int index = m_transitions.GetCurSel();
    if (index < 0)
        return;
    TakeChoice(kTransitionTypes[index], &PageData::GetBendTransitionType, &PageData::SetBendTransitionType);
    // Follows the page data rather than the row, so the field agrees with the type that is stored
    // after the choice.
    ShowTransitionRadius(m_pageData.GetBendTransitionType() == RuleStyle::ArcTransition);
}
