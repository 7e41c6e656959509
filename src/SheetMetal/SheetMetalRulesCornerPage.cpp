/*
 * Shows and edits the reliefs for corners where bends meet. The type of a corner relief is one
 * number in the page data but two lists on the page, a shape and an option, and
 * CornerReliefTypeFromSelection is the single place that joins them; the way back is found by
 * trying its results. The Jacobi type is simpler, being its list row plus one. Each handler stores
 * the new type, and the size fields are enabled only for types that have a size.
 */
#include "SheetMetal/SheetMetalRulesCornerPage.h"

#include "JAx/Message.h"
#include "SheetMetal/Resources.h"

using RuleStyle = ZUxSheetMetalRuleStyle;

namespace {

// Code below tests shape <= kSquareCorner, so these two must stay the first rows of the shape
// list.
constexpr int kRoundCorner = 0, kSquareCorner = 1; // the shapes with options, and with a size

// The row of a shape is the case number in CornerReliefTypeFromSelection; a new or moved entry
// needs the same change there.
constexpr uint32_t kCornerShapes[] = {MSG_CORNER_ROUND,     MSG_CORNER_SQUARE,      MSG_CORNER_TEAR,
                                      MSG_CORNER_TRIM,      MSG_CORNER_LINEAR_WELD, MSG_CORNER_ARC_WELD,
                                      MSG_CORNER_FULL_ROUND};
constexpr uint32_t kJacobiShapes[] = {MSG_JACOBI_NO_REPLACEMENT, MSG_JACOBI_INTERSECTION, MSG_JACOBI_FULL_ROUND,
                                      MSG_JACOBI_ROUND};

// By type, from 1 on.
constexpr UINT kCornerPictures[] = {IDB_CORNER_ROUND_AT_VERTEX,
                                    IDB_CORNER_SQUARE_AT_VERTEX,
                                    IDB_CORNER_TEAR,
                                    IDB_CORNER_TRIM,
                                    IDB_CORNER_LINEAR_WELD,
                                    IDB_CORNER_ARC_WELD,
                                    IDB_CORNER_ROUND_AT_INTERSECTION,
                                    IDB_CORNER_ROUND_TANGENT,
                                    IDB_CORNER_SQUARE_AT_INTERSECTION,
                                    IDB_CORNER_FULL_ROUND};
constexpr UINT kJacobiPictures[] = {IDB_JACOBI_NO_REPLACEMENT, IDB_JACOBI_INTERSECTION, IDB_JACOBI_FULL_ROUND,
                                    IDB_JACOBI_ROUND};

} // namespace

BEGIN_MESSAGE_MAP(QVxSheetMetalRulesCornerPage, QVxStylesPropertyPage)
ON_EN_CHANGE(IDC_RULE_CORNER_SIZE, OnChangeCornerReliefSize)
ON_EN_CHANGE(IDC_RULE_JACOBI_SIZE, OnChangeJacobiSize)
ON_CBN_SELCHANGE(IDC_RULE_CORNER_SHAPE, OnSelchangeCornerReliefShape)
ON_CBN_SELCHANGE(IDC_RULE_CORNER_OPTION, OnSelchangeCornerReliefOption)
ON_CBN_SELCHANGE(IDC_RULE_JACOBI_SHAPE, OnSelchangeJacobiShape)
END_MESSAGE_MAP()

QVxSheetMetalRulesCornerPage::QVxSheetMetalRulesCornerPage(QVxSheetMetalRuleStylePageData& pageData,
                                                           ZOxSceneDoc* document)
    : QVxSheetMetalRulesPage(IDD_RULE_CORNER, pageData, document),
      m_cornerSize(*this, IDC_RULE_CORNER_SIZE, MSG_RULE_CORNER_SIZE, L"Corner Relief", false,
                   &PageData::GetCornerValue, &PageData::SetCornerValue),
      m_jacobiSize(*this, IDC_RULE_JACOBI_SIZE, MSG_RULE_JACOBI_SIZE, L"Jacobi Corner Relief", false,
                   &PageData::GetJacobiCornerValue, &PageData::SetJacobiCornerValue)
{
}

void QVxSheetMetalRulesCornerPage::DoDataExchange(CDataExchange* exchange)
{
    DDX_Control(exchange, IDC_RULE_CORNER_PICTURE, m_cornerPreview);
    DDX_Control(exchange, IDC_RULE_JACOBI_PICTURE, m_jacobiPreview);
    ExchangeValue(exchange, m_cornerSize);
    DDX_Control(exchange, IDC_RULE_CORNER_SHAPE, m_cornerShapes);
    DDX_Control(exchange, IDC_RULE_CORNER_OPTION, m_cornerOptions);
    ExchangeValue(exchange, m_jacobiSize);
    DDX_Control(exchange, IDC_RULE_JACOBI_SHAPE, m_jacobiShapes);
}

// The option counts only for the first two shapes, where it is the row in the option list. A round
// shape takes any option but 0 and 1 as at the vertex, and a square one any but 0, which includes
// the -1 of a list without a selection.
int QVxSheetMetalRulesCornerPage::CornerReliefTypeFromSelection(int shape, int option)
{
    switch (shape) {
    case kRoundCorner:
        return option == 0   ? RuleStyle::RoundAtIntersection
               : option == 1 ? RuleStyle::RoundTangent
                             : RuleStyle::RoundAtVertex;
    case kSquareCorner:
        return option == 0 ? RuleStyle::SquareAtIntersection : RuleStyle::SquareAtVertex;
    case 2:
        return RuleStyle::TearCorner;
    case 3:
        return RuleStyle::TrimToBendCorner;
    case 4:
        return RuleStyle::LinearWeldCorner;
    case 5:
        return RuleStyle::ArcWeldCorner;
    case 6:
        return RuleStyle::FullRoundCorner;
    default:
        return RuleStyle::UnknownCorner;
    }
}

int QVxSheetMetalRulesCornerPage::CornerReliefTypeToShapeIndex(int type)
{
    // Tries each shape with each option until the type comes out: RoundTangent is met at shape 0,
    // option 1, and gives 0. Shapes without options match at option 0.
    for (int shape = 0; shape < int(std::size(kCornerShapes)); ++shape)
        for (int option = 0; option < 3; ++option)
            if (CornerReliefTypeFromSelection(shape, option) == type)
                return shape;
    // A type that no selection yields is shown as trim to bend.
    return 3;
}

void QVxSheetMetalRulesCornerPage::FillLists()
{
    for (const uint32_t shape : kCornerShapes)
        m_cornerShapes.AddString(JAxUtil::LoadJAxMessage(shape));
    for (const uint32_t shape : kJacobiShapes)
        m_jacobiShapes.AddString(JAxUtil::LoadJAxMessage(shape));
}

void QVxSheetMetalRulesCornerPage::ShowChoices()
{
    const int type = m_pageData.GetCornerType(), shape = CornerReliefTypeToShapeIndex(type);
    m_cornerShapes.SetCurSel(shape);
    int option = 0;
    // Option 2 needs no test, because a round type that is neither 0 nor 1 can only be the last
    // one. For RoundAtVertex the loop stops at 2, for SquareAtVertex at 1.
    while (option < 2 && CornerReliefTypeFromSelection(shape, option) != type)
        ++option;
    FillCornerReliefOptions(shape <= kSquareCorner, shape == kRoundCorner,
                            shape == kSquareCorner ? std::min(option, 1) : option);
    EnableWithLabel(m_cornerSize, IDC_RULE_CORNER_SIZE_LABEL, shape <= kSquareCorner);
    SetCornerPreview(type);

    const int jacobi = m_pageData.GetJacobiCornerType();
    // Types 1 to 4 are rows 0 to 3; a number outside that range selects row 0 and leaves the page
    // data alone.
    m_jacobiShapes.SetCurSel(jacobi >= 1 && jacobi <= int(std::size(kJacobiShapes)) ? jacobi - 1 : 0);
    EnableWithLabel(m_jacobiSize, IDC_RULE_JACOBI_SIZE_LABEL, jacobi == RuleStyle::RoundWithRadius);
    SetJacobiPreview(jacobi);
}

// The page has just two values, so whatever isn't the corner size is the Jacobi size.
bool QVxSheetMetalRulesCornerPage::DoesCount(const Value& value) const
{
    return &value == &m_cornerSize ? CornerReliefTypeToShapeIndex(m_pageData.GetCornerType()) <= kSquareCorner
                                   : m_pageData.GetJacobiCornerType() == RuleStyle::RoundWithRadius;
}

// Keeps the rows equal to the options that CornerReliefTypeFromSelection expects: at the vertex is
// row 2 when the tangent row is there, and row 1 when it isn't. A disabled list is left empty, so
// its GetCurSel gives -1.
void QVxSheetMetalRulesCornerPage::FillCornerReliefOptions(bool enable, bool withMiddle, int selected)
{
    m_cornerOptions.ResetContent();
    m_cornerOptions.EnableWindow(enable);
    if (!enable)
        return;
    m_cornerOptions.AddString(JAxUtil::LoadJAxMessage(MSG_CORNER_AT_INTERSECTION));
    if (withMiddle)
        m_cornerOptions.AddString(JAxUtil::LoadJAxMessage(MSG_CORNER_TANGENT));
    m_cornerOptions.AddString(JAxUtil::LoadJAxMessage(MSG_CORNER_AT_VERTEX));
    m_cornerOptions.SetCurSel(selected);
}

// At the vertex stays at the vertex.
void QVxSheetMetalRulesCornerPage::UpdateCornerReliefOptions(int type, int newShape)
{
    // The type is the one before the change. SquareAtVertex becomes row 2 of the round options and
    // RoundAtVertex row 1 of the square ones; other types, RoundTangent among them, start at row
    // 0, at the intersection. If the shape is still that of the type, the list keeps its
    // selection.
    if (newShape > kSquareCorner)
        FillCornerReliefOptions(false, false, 0);
    else if (CornerReliefTypeToShapeIndex(type) == newShape)
        return;
    else if (newShape == kRoundCorner)
        FillCornerReliefOptions(true, true, type == RuleStyle::SquareAtVertex ? 2 : 0);
    else
        FillCornerReliefOptions(true, false, type == RuleStyle::RoundAtVertex ? 1 : 0);
}

void QVxSheetMetalRulesCornerPage::SetCornerPreview(int type)
{
    // Types count from 1 and the table from 0, so type 10 is the last entry. For other numbers the
    // former picture stays.
    if (type >= 1 && type <= int(std::size(kCornerPictures)))
        m_cornerPreview.SetBitmap(kCornerPictures[type - 1]);
}

void QVxSheetMetalRulesCornerPage::SetJacobiPreview(int type)
{
    if (type >= 1 && type <= int(std::size(kJacobiPictures)))
        m_jacobiPreview.SetBitmap(kJacobiPictures[type - 1]);
}

void QVxSheetMetalRulesCornerPage::OnSelchangeCornerReliefShape()
{
    const int shape = m_cornerShapes.GetCurSel();
    if (shape < 0)
        return;
    // Has to run before TakeChoice, for two reasons: it needs the old type from the page data, and
    // the new type is read from the option list that it fills. Going from SquareAtVertex to the
    // round shape selects row 2 here, which then yields RoundAtVertex.
    UpdateCornerReliefOptions(m_pageData.GetCornerType(), shape);
    EnableWithLabel(m_cornerSize, IDC_RULE_CORNER_SIZE_LABEL, shape <= kSquareCorner);
    TakeChoice(CornerReliefTypeFromSelection(shape, m_cornerOptions.GetCurSel()), &PageData::GetCornerType,
               &PageData::SetCornerType);
    SetCornerPreview(m_pageData.GetCornerType());
}

void QVxSheetMetalRulesCornerPage::OnSelchangeCornerReliefOption()
{
    const int shape = m_cornerShapes.GetCurSel(), option = m_cornerOptions.GetCurSel();
    // The picture changes only if TakeChoice reports true.
    if (shape >= 0 && option >= 0 &&
        TakeChoice(CornerReliefTypeFromSelection(shape, option), &PageData::GetCornerType, &PageData::SetCornerType))
        SetCornerPreview(m_pageData.GetCornerType());
}

void QVxSheetMetalRulesCornerPage::OnSelchangeJacobiShape()
{
    const int index = m_jacobiShapes.GetCurSel();
    if (index < 0)
        return;
    // The reverse of the row computed in ShowChoices: row 2 is type 3.
    TakeChoice(index + 1, &PageData::GetJacobiCornerType, &PageData::SetJacobiCornerType);
    EnableWithLabel(m_jacobiSize, IDC_RULE_JACOBI_SIZE_LABEL, index + 1 == RuleStyle::RoundWithRadius);
    SetJacobiPreview(index + 1);
}
