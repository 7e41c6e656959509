/*
 * Shows and edits the general part of a rule: thickness, material, unfold rule, gap size, and how
 * bend angles and punches are represented in the flat pattern. Unfold rules and materials are
 * styles, so their lists hold names; a selection is looked up in the document by name before the
 * page data gets the style itself. The other two lists have fixed rows that stand for numeric
 * types. Choices go into the page data at once, and the style handlers mark the page dirty only
 * for a real change.
 */
#include "SheetMetal/SheetMetalRulesFlatPatternPage.h"

#include "Control/Styles/StylesEditorDialog.h"
#include "Control/Styles/Symbols/Resources.h"
#include "JAx/Message.h"
#include "SheetMetal/Resources.h"
#include "Util/StandardUIUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Material/MaterialUIMgr.h"

namespace {

// In the order of the list.
constexpr COMBOBOXITEM_WITH_ICON_ kPunches[] = {{IDI_PUNCH_FORMED, MSG_PUNCH_FORMED},
                                                {IDI_PUNCH_SKETCH, MSG_PUNCH_SKETCH},
                                                {IDI_PUNCH_CENTER, MSG_PUNCH_CENTER},
                                                {IDI_PUNCH_SKETCH_WITH_CENTER, MSG_PUNCH_SKETCH_WITH_CENTER}};
// Must match kPunches row for row: ShowChoices searches this table for the row of a status, and
// the selection handler reads the status at a row.
constexpr int kPunchStatuses[] = {QOxPunchFactory::FormedPunch, QOxPunchFactory::SketchRepresentation,
                                  QOxPunchFactory::CenterMark, QOxPunchFactory::SketchWithCenterMark};

} // namespace

BEGIN_MESSAGE_MAP(QVxSheetMetalRulesFlatPatternPage, QVxStylesPropertyPage)
ON_CBN_SELCHANGE(IDC_RULE_UNFOLD_RULE, OnSelchangeUnfoldRule)
ON_BN_CLICKED(IDC_RULE_GO_TO_UNFOLD_RULE, OnEditUnfoldRule)
ON_CBN_SELCHANGE(IDC_RULE_MATERIAL, OnSelchangeMaterial)
ON_EN_CHANGE(IDC_RULE_THICKNESS, OnChangeThickness)
ON_EN_CHANGE(IDC_RULE_GAP_SIZE, OnChangeGapSize)
ON_CBN_SELCHANGE(IDC_RULE_BEND_ANGLE, OnSelchangeBendAngle)
ON_CBN_SELCHANGE(IDC_RULE_PUNCH, OnSelchangePunchRepresentation)
END_MESSAGE_MAP()

QVxSheetMetalRulesFlatPatternPage::QVxSheetMetalRulesFlatPatternPage(QVxSheetMetalRuleStylePageData& pageData,
                                                                     ZOxSceneDoc* document)
    : QVxSheetMetalRulesPage(IDD_RULE_FLAT_PATTERN, pageData, document),
      m_thickness(*this, IDC_RULE_THICKNESS, MSG_RULE_THICKNESS, L"Thickness", false, &PageData::GetThickness,
                  &PageData::SetThickness),
      m_gapSize(*this, IDC_RULE_GAP_SIZE, MSG_RULE_GAP_SIZE, L"Gap Size", false, &PageData::GetGapSize,
                &PageData::SetGapSize)
{
}

void QVxSheetMetalRulesFlatPatternPage::DoDataExchange(CDataExchange* exchange)
{
    ExchangeValue(exchange, m_thickness);
    DDX_Control(exchange, IDC_RULE_UNFOLD_RULE, m_unfoldRules);
    DDX_Control(exchange, IDC_RULE_GO_TO_UNFOLD_RULE, m_editUnfoldRule);
    DDX_Control(exchange, IDC_RULE_MATERIAL, m_materials);
    ExchangeValue(exchange, m_gapSize);
    DDX_Control(exchange, IDC_RULE_BEND_ANGLE, m_bendAngles);
    DDX_Control(exchange, IDC_RULE_PUNCH, m_punches);
    DDX_Control(exchange, IDC_RULE_SHEET_PICTURE, m_illustration);
    DDX_Control(exchange, IDC_RULE_PUNCH_PICTURE, m_punchPreview);
}

BOOL QVxSheetMetalRulesFlatPatternPage::OnInitDialog()
{
    // The base class comes first, because its initialization runs the data exchange that attaches
    // the button and the picture to their windows, which the calls below need.
    const BOOL result = QVxSheetMetalRulesPage::OnInitDialog();
    m_editUnfoldRule.SetIcon(IDI_GO_TO_STYLE);
    GetToolTipCtrl().AddTool(&m_editUnfoldRule, JAxUtil::LoadJAxMessage(MSG_RULE_GO_TO_UNFOLD_RULE));
    m_illustration.SetBitmap(IDB_RULE_SHEET);
    return result;
}

void QVxSheetMetalRulesFlatPatternPage::FillLists()
{
    m_punches.Init(kPunches, int(std::size(kPunches)));
    // The order matters: ShowChoices and OnSelchangeBendAngle both take row 1 as the open angle.
    for (const uint32_t text : {MSG_BENDING_ANGLE, MSG_OPEN_ANGLE})
        m_bendAngles.AddString(JAxUtil::LoadJAxMessage(text));
}

void QVxSheetMetalRulesFlatPatternPage::ShowChoices()
{
    m_bendAngles.SetCurSel(m_pageData.GetBendAngleRepType() == QOxBendFactory::OpenAngle ? 1 : 0);
    const auto* const punch = std::ranges::find(kPunchStatuses, m_pageData.GetPunchRepStatus());
    // An unlisted status selects row 0, formed, without changing the page data; the picture still
    // goes by the stored status.
    m_punches.SetCurSel(punch == std::end(kPunchStatuses) ? 0 : int(punch - kPunchStatuses));
    SetPunchPreview(m_pageData.GetPunchRepStatus());
    ShowStyles();
}

// Fills both style lists anew and then selects by name what the page data refers to. Without a
// material in the page data, the material list is left with no selection.
void QVxSheetMetalRulesFlatPatternPage::ShowStyles()
{
    constexpr const char* kUnfoldRules = ZUxSheetMetalUnfoldStyle::c_CollectionName;
    QVxStandardUIUtil::FillStyleCombo(m_unfoldRules, kUnfoldRules, true);
    if (const TQuRef<ZUxSheetMetalUnfoldStyle> rule = m_pageData.GetUnfoldStyle())
        QVxStandardUIUtil::SelectStyleInCombo(m_unfoldRules, kUnfoldRules, rule->GetStyleName(), true);

    std::vector<std::wstring> names;
    ZOxMaterialUIMgr::Get().GetSelectedTavrineLibNames(names, ZOxMaterialUIMgr::Material, *m_document);
    // The list may have been filled by an earlier reload, whose names would otherwise appear
    // twice.
    m_materials.ResetContent();
    // InsertString keeps the order of the names even in a sorted combo box, where AddString would
    // sort them in.
    for (size_t i = 0; i < names.size(); ++i)
        m_materials.InsertString(int(i), names[i]);
    if (const TQuRef<ZOxMaterialStyle> material = m_pageData.GetMaterialStyle())
        QVxStandardUIUtil::SelectStyleInCombo(m_materials, KUxStylesManager::c_MaterialCollection,
                                              material->GetStyleName(), true);
}

void QVxSheetMetalRulesFlatPatternPage::SetPunchPreview(int status)
{
    // Indexed by status minus one, which is not the order of the list: status 3 shows the sketch
    // with center mark, while the third row of the list is the center mark alone. A status outside
    // 1 to 4 leaves the former picture.
    constexpr UINT kPictures[] = {IDB_PUNCH_FORMED, IDB_PUNCH_SKETCH, IDB_PUNCH_SKETCH_WITH_CENTER, IDB_PUNCH_CENTER};
    if (status >= 1 && status <= int(std::size(kPictures)))
        m_punchPreview.SetBitmap(kPictures[status - 1]);
}

// Gives the style whose name is selected in the box, looked up in the collection at each call. The
// result is empty if nothing is selected, and callers must also expect that for a name that yields
// no style of the wanted type.
template <class Style>
TQuRef<Style> QVxSheetMetalRulesFlatPatternPage::FindChosen(const CComboBox& box, const char* collection) const
{
    if (box.GetCurSel() < 0)
        return {};
    CString name;
    box.GetLBText(box.GetCurSel(), name);
    return TQuRefCast<Style>(KUxStylesManager::FindStyle(m_document->GetTQuDb(), {collection, name}));
}

void QVxSheetMetalRulesFlatPatternPage::OnSelchangeUnfoldRule()
{
    const auto chosen = FindChosen<ZUxSheetMetalUnfoldStyle>(m_unfoldRules, ZUxSheetMetalUnfoldStyle::c_CollectionName);
    // Selecting the same rule again must not make the page dirty, and a failed lookup must not
    // clear the rule that is stored.
    if (!chosen || chosen == m_pageData.GetUnfoldStyle())
        return;
    m_pageData.SetUnfoldStyle(chosen);
    SetIsDirty(true);
}

void QVxSheetMetalRulesFlatPatternPage::OnEditUnfoldRule()
{
    QVxStylesEditorDialog::DoOnClickStyleBtn(m_unfoldRules, ZUxSheetMetalUnfoldStyle::c_CollectionName);
}

void QVxSheetMetalRulesFlatPatternPage::OnSelchangeMaterial()
{
    const auto chosen = FindChosen<ZOxMaterialStyle>(m_materials, KUxStylesManager::c_MaterialCollection);
    // As for the unfold rule, an empty result or the present material changes nothing.
    if (!chosen || chosen == m_pageData.GetMaterialStyle())
        return;
    m_pageData.SetMaterialStyle(chosen);
    SetIsDirty(true);
}

void QVxSheetMetalRulesFlatPatternPage::OnSelchangeBendAngle()
{
    // Any row but 1, and so also the -1 of no selection, means the bending angle.
    TakeChoice(m_bendAngles.GetCurSel() == 1 ? QOxBendFactory::OpenAngle : QOxBendFactory::BendingAngle,
               &PageData::GetBendAngleRepType, &PageData::SetBendAngleRepType);
}

void QVxSheetMetalRulesFlatPatternPage::OnSelchangePunchRepresentation()
{
    const int index = m_punches.GetCurSel();
    // Without a selection the index is -1 and must not reach the table, so the formed punch is
    // taken. The picture is renewed only if TakeChoice reports true.
    if (TakeChoice(index < 0 ? int(QOxPunchFactory::FormedPunch) : kPunchStatuses[index], &PageData::GetPunchRepStatus,
                   &PageData::SetPunchRepStatus))
        SetPunchPreview(m_pageData.GetPunchRepStatus());
}
