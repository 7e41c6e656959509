/*
 * Moves the values of four kinds of symbol style between their data structs and the controls of a
 * dialog page. Show writes a struct into the controls and Store reads them back, so a value added
 * to one has to be added to the other. Boxes that choose another style are addressed by their
 * position in the list given to the base constructor. The flag m_isShowing is up while the code
 * itself fills controls, so that handlers can tell this from the user's work. The ID and leader
 * pages also have fields of their own and judge edits to them.
 */
#include "Control/Styles/SymbolStyleSheets.h"

#include "Command/Text/Resources.h"
#include "Control/Styles/Symbols/Resources.h"
#include "JAx/Message.h"
#include "ZOSrv/DocUtil.h"
#include "ZOUI/UIUtil.h"
#include "Ze/StandardStyle.h"
#include "Ze/StyleUtil.h"

namespace {
// Serves the pages that share these control IDs. The ID page has IDs of its own and spells out its
// choice.
QVxSubStylePage::Choice TextStyleChoice()
{
    return {IDC_SYMBOL_TEXT_STYLE, IDC_SYMBOL_GO_TO_TEXT_STYLE, KUxStylesManager::c_TextStyleCollection,
            MSG_GO_TO_TEXT_STYLE};
}
// Takes the control IDs because a page can choose more than one leader style: the transition page
// calls this twice, for edges and for faces.
QVxSubStylePage::Choice LeaderStyleChoice(UINT boxId, UINT buttonId)
{
    return {boxId, buttonId, ZExLeaderStyle::GetInternalStylesCollectionNameStatic(), MSG_GO_TO_LEADER_STYLE};
}
} // namespace

// --- Edge symbols ----------------------------------------------------------------------------------------------------

QVxEdgeSymbolStylePage::QVxEdgeSymbolStylePage()
    : QVxSubStylePage(IDD_EDGE_SYMBOL_STYLE, IDC_STYLE_COMMENTS,
                      {TextStyleChoice(), LeaderStyleChoice(IDC_SYMBOL_LEADER_STYLE, IDC_SYMBOL_GO_TO_LEADER_STYLE)})
{
}

bool QVxEdgeSymbolStylePage::Show(const ZExEdgeSymbolStyleData& data)
{
    const JAxScopedFlag showing(m_isShowing);
    // Both boxes are filled before the results are joined. With the calls inside the &&, a false
    // for the text style would keep the leader box from being filled.
    const bool hasText = ShowStyle(0, data.textStyle), hasLeader = ShowStyle(1, data.leaderStyle);
    return hasText && hasLeader;
}

void QVxEdgeSymbolStylePage::Store(ZExEdgeSymbolStyleData& data) const
{
    TakeStyle(0, data.textStyle);
    TakeStyle(1, data.leaderStyle);
}

// --- Transition symbols ----------------------------------------------------------------------------------------------

QVxTransitionSymbolStylePage::QVxTransitionSymbolStylePage()
    : QVxSubStylePage(IDD_TRANSITION_SYMBOL_STYLE, IDC_STYLE_COMMENTS,
                      {LeaderStyleChoice(IDC_SYMBOL_LEADER_AT_EDGES, IDC_SYMBOL_GO_TO_LEADER_AT_EDGES),
                       LeaderStyleChoice(IDC_SYMBOL_LEADER_AT_FACES, IDC_SYMBOL_GO_TO_LEADER_AT_FACES),
                       TextStyleChoice()})
{
}

bool QVxTransitionSymbolStylePage::Show(const ZExTransitionSymbolStyleData& data)
{
    const JAxScopedFlag showing(m_isShowing);
    // The numbers follow the constructor's list and must be the same in Store. Swapping 0 and 1 in
    // one place only would save the style for faces as the one for edges.
    const bool hasEdges = ShowStyle(0, data.leaderStyleEdge), hasFaces = ShowStyle(1, data.leaderStyleFace),
               hasText = ShowStyle(2, data.textStyle);
    return hasEdges && hasFaces && hasText;
}

void QVxTransitionSymbolStylePage::Store(ZExTransitionSymbolStyleData& data) const
{
    TakeStyle(0, data.leaderStyleEdge);
    TakeStyle(1, data.leaderStyleFace);
    TakeStyle(2, data.textStyle);
}

// --- IDs -------------------------------------------------------------------------------------------------------------

namespace {
constexpr COLORREF kWhite = 0xFFFFFF;
// An upper bound that no sensible length reaches, so that in practice only the lower bound limits
// a field.
constexpr double kLargestLength = std::numeric_limits<double>::max();

// In the order of the values of ZExIdStyleData::shape.
const std::vector<QVxBitmapMenu::BitmapInfo>& IdShapes()
{
    static const std::vector<QVxBitmapMenu::BitmapInfo> shapes{{IDB_ID_SHAPE_CIRCLE, MSG_ID_SHAPE_CIRCLE},
                                                               {IDB_ID_SHAPE_SQUARE, MSG_ID_SHAPE_SQUARE},
                                                               {IDB_ID_SHAPE_HEXAGON, MSG_ID_SHAPE_HEXAGON},
                                                               {IDB_ID_SHAPE_NONE, MSG_ID_SHAPE_NONE}};
    return shapes;
}
} // namespace

QVxIdStylePage::QVxIdStylePage(ZOxSceneDoc*)
    : QVxSubStylePage(
          IDD_ID_STYLE, IDC_STYLE_COMMENTS,
          {{IDC_ID_TEXT_STYLE, IDC_ID_GO_TO_TEXT_STYLE, KUxStylesManager::c_TextStyleCollection, MSG_GO_TO_TEXT_STYLE},
           LeaderStyleChoice(IDC_ID_LEADER_STYLE, IDC_ID_GO_TO_LEADER_STYLE)}),
      m_shape(this, IdShapes(), IDB_ID_SHAPE_CIRCLE, kWhite)
{
    m_size.SetLowerRange(0, false);
    m_size.SetUpperRange(kLargestLength, false);
}

void QVxIdStylePage::DoDataExchange(CDataExchange* exchange)
{
    QVxSubStylePage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_ID_SHAPE, m_shape);
    DDX_Control(exchange, IDC_ID_PICTURE, m_picture);
    DDX_Control(exchange, IDC_ID_ORIENTATION, m_orientation);
    DDX_Control(exchange, IDC_ID_UNDERLINE, m_option);
    DDX_Control(exchange, IDC_ID_SCALED_TO_TEXT, m_isScaled);
}

BOOL QVxIdStylePage::OnInitDialog()
{
    const JAxScopedFlag showing(m_isShowing);
    const BOOL result = QVxSubStylePage::OnInitDialog();
    m_shape.SetToolTipCtrl(&GetToolTipCtrl());
    m_picture.SetBitmap(IDB_ID_PICTURE);
    // The button has to be known to the tooltip control before ShowOrientation can change its
    // text.
    GetToolTipCtrl().AddTool(&m_orientation, CString());
    ShowOrientation();
    m_size.Attach(IDC_ID_SIZE, this, false);
    m_size.SetValue(0);
    return result;
}

// Picture and tip both follow the check state. This has to be called after each SetCheck, since a
// check set by code sends no BN_CLICKED.
void QVxIdStylePage::ShowOrientation()
{
    const bool isSet = m_orientation.GetCheck() != 0;
    m_orientation.SetBitmap(isSet ? IDB_ID_TURNED : IDB_ID_UPRIGHT, QojBitmapStatic::kTransparentColorMagenta);
    GetToolTipCtrl().UpdateTipText(JAxUtil::LoadJAxMessage(isSet ? MSG_ID_TURNED : MSG_ID_UPRIGHT), &m_orientation);
}

bool QVxIdStylePage::Show(const ZExIdStyleData& data)
{
    // Filling the size field changes its text, which IsEdit would otherwise take for typing.
    const JAxScopedFlag showing(m_isShowing);
    m_shape.SetSelected(data.shape);
    m_orientation.SetCheck(data.isOrientedToView);
    ShowOrientation();
    m_option.SetCheck(data.hasUnderline);
    m_isScaled.SetCheck(data.isScaledToText);
    m_size.SetValue(data.size);
    // The field is open only while the size doesn't follow the text. OnCommand does the same after
    // a click, but the SetCheck above sends none.
    m_size.EnableWindow(!data.isScaledToText);
    const bool hasText = ShowStyle(0, data.textStyle), hasLeader = ShowStyle(1, data.leaderStyle);
    return hasText && hasLeader;
}

void QVxIdStylePage::Store(ZExIdStyleData& data)
{
    data.shape = m_shape.GetSelected();
    data.isOrientedToView = m_orientation.GetCheck() != 0;
    data.hasUnderline = m_option.GetCheck() != 0;
    data.isScaledToText = m_isScaled.GetCheck() != 0;
    // Read whether or not the field is enabled, so a size isn't dropped just because the box for
    // scaling is checked.
    m_size.GetValueAsReal(data.size);
    TakeStyle(0, data.textStyle);
    TakeStyle(1, data.leaderStyle);
}

// The size matters only when the box says so, whatever the stored style says.
bool QVxIdStylePage::UpdateStyleData(bool isFinal)
{
    return AreTaken({&m_size}, isFinal);
}

void QVxIdStylePage::OnRefreshDialog()
{
    QVxSubStylePage::OnRefreshDialog();
    const JAxScopedFlag showing(m_isShowing);
    // A page of a property sheet gets its window only when it is first opened, so a refresh can
    // come before there is a field to format.
    if (m_hWnd)
        m_size.RefreshFormatByStandard();
}

// The shape isn't named here because its popup reports a pick through OnCmdMsg instead.
bool QVxIdStylePage::IsEdit(UINT id, UINT notification) const
{
    return (id == IDC_ID_SIZE && notification == EN_CHANGE) ||
           (notification == BN_CLICKED &&
            (id == IDC_ID_ORIENTATION || id == IDC_ID_UNDERLINE || id == IDC_ID_SCALED_TO_TEXT));
}

BOOL QVxIdStylePage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const BOOL result = QVxSubStylePage::OnCommand(wParam, lParam);
    if (HIWORD(wParam) == BN_CLICKED && LOWORD(wParam) == IDC_ID_ORIENTATION)
        ShowOrientation();
    if (HIWORD(wParam) == BN_CLICKED && LOWORD(wParam) == IDC_ID_SCALED_TO_TEXT)
        m_size.EnableWindow(!m_isScaled.GetCheck());
    return result;
}

// Takes the event that a bitmap popup relays after a pick. The page has a single popup of this
// kind, so it needn't ask which one sent it. TRUE ends the routing; all other messages go on to
// the base class.
BOOL QVxIdStylePage::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    if (id != ID_PICKED_BITMAP || code != CN_RELAYED_EVENT)
        return QVxSubStylePage::OnCmdMsg(id, code, extra, info);
    if (!m_isShowing)
        SetIsDirty(true);
    return TRUE;
}

// --- Leaders ---------------------------------------------------------------------------------------------------------

namespace {
constexpr double kFirstLength = 0.01;             // until a style is shown
constexpr size_t kArrowHeight = 1, kTextSize = 4; // among the lengths

// In the order of the values of ZExLeaderStyleData::attachment.
const std::vector<QVxBitmapMenu::BitmapInfo>& Attachments()
{
    static const std::vector<QVxBitmapMenu::BitmapInfo> pictures{{IDB_LEADER_TO_MIDDLE, MSG_LEADER_TO_MIDDLE},
                                                                 {IDB_LEADER_UNDER_TEXT, MSG_LEADER_UNDER_TEXT}};
    return pictures;
}
} // namespace

// Walked by index together with m_lengths. kArrowHeight and kTextSize are positions in this table,
// 1 for the arrow height and 4 for the text size, so whoever moves a row has to change them too.
const std::array<QVxLeaderStylePage::Length, 5> QVxLeaderStylePage::kLengths{{
    {IDC_LEADER_ARROW_LENGTH, &ZExLeaderStyleData::arrowLength, false},
    {IDC_LEADER_ARROW_HEIGHT, &ZExLeaderStyleData::arrowHeight, false},
    {IDC_LEADER_GAP, &ZExLeaderStyleData::gap, true},
    {IDC_LEADER_LANDING, &ZExLeaderStyleData::landing, false},
    {IDC_LEADER_SIZE, &ZExLeaderStyleData::size, false},
}};

// A fault found by the base class wins. The limit for the smallest visible length is added only
// for a field with m_mustBeSeen, and only when its text can be parsed.
std::wstring QVxLeaderLengthEdit::FindFault()
{
    const std::wstring fault = QVxRealEditCtrlEx::FindFault();
    double length = 0;
    if (!fault.empty() || !m_mustBeSeen || !ParseCurrentValue(length))
        return fault;
    const std::optional<KYxUnitDisplaySettings> settings = ZExUIUnitUtil::GetUIDisplaySettings();
    // An inch and a millimeter in centimeters, the unit in which the length is compared. Whatever
    // isn't inches counts as millimeters.
    const double unit = ZExUIUnitUtil::GetUIDisplayUnits() == ZExUnitUtil::Inch ? 2.54 : 0.1;
    // One step of the last digit shown. Millimeters with a precision of 2 give 0.1 / 100 = 0.001
    // cm, which is 0.01 mm; inches with 3 give 2.54 / 1000 = 0.00254 cm. Without settings the
    // precision counts as 0, and the step is a whole unit.
    const double smallest = unit / std::pow(10, settings ? settings->linearPrecision : 0);
    // The tolerance lets a length pass that equals the step but for rounding: with a step of
    // 0.001, all from 0.000999999999 up are accepted.
    if (length >= smallest * (1 - 1e-9))
        return {};
    // There may be no active document. The smallest length is then written without a standard.
    const ZOxSceneDoc* const document = KAxDocUtil::GetActiveServerDocument();
    return JAxUtil::LoadJAxMessageN(
        MSG_LEADER_SIZE_TOO_SMALL,
        ZExStyleUtil::DoubleToUIText(smallest,
                                     document ? ZExStandardManager::GetCurrentStandardStyle(*document) : nullptr));
}

QVxLeaderStylePage::QVxLeaderStylePage(ZOxSceneDoc* document)
    : QVxSubStylePage(IDD_LEADER_STYLE, IDC_STYLE_COMMENTS, {}), m_document(document), m_lineType(document),
      m_attachment(this, Attachments(), IDB_LEADER_TO_MIDDLE, kWhite)
{
    for (size_t i = 0; i < kLengths.size(); ++i) {
        // The second argument says whether the bound itself is allowed: the gap may be 0, the
        // other lengths must be greater.
        m_lengths[i].SetLowerRange(0, kLengths[i].canBeNothing);
        m_lengths[i].SetUpperRange(kLargestLength, false);
    }
    m_lengths[kTextSize].SetMustBeSeen();
}

void QVxLeaderStylePage::DoDataExchange(CDataExchange* exchange)
{
    QVxSubStylePage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_LEADER_COLOR, m_color);
    DDX_Control(exchange, IDC_LEADER_ARROWHEAD, m_arrowHead);
    DDX_Control(exchange, IDC_LEADER_LINE_TYPE, m_lineType);
    DDX_Control(exchange, IDC_LEADER_ARROW_PICTURE, m_arrowPicture);
    DDX_Control(exchange, IDC_LEADER_TEXT_PICTURE, m_textPicture);
    DDX_Control(exchange, IDC_LEADER_ATTACHMENT, m_attachment);
    DDX_Control(exchange, IDC_LEADER_SCALED_TO_TEXT, m_isScaled);
}

BOOL QVxLeaderStylePage::OnInitDialog()
{
    const JAxScopedFlag showing(m_isShowing);
    const BOOL result = QVxSubStylePage::OnInitDialog();
    for (size_t i = 0; i < kLengths.size(); ++i) {
        m_lengths[i].Attach(kLengths[i].id, this, false);
        // Fields that refuse 0 start with a small length, so that they hold a valid value even
        // before the first Show.
        m_lengths[i].SetValue(kLengths[i].canBeNothing ? 0 : kFirstLength);
    }
    m_lineWeight.Attach(IDC_LEADER_LINE_WEIGHT, this);
    GetToolTipCtrl().AddTool(&m_color, JAxUtil::LoadJAxMessage(MSG_TIP_TEXT_COLOR));
    m_arrowPicture.SetBitmap(IDB_LEADER_ARROW);
    m_textPicture.SetBitmap(IDB_LEADER_TEXT);
    m_attachment.SetToolTipCtrl(&GetToolTipCtrl());
    m_arrowHead.FillArrowList(false);
    m_lineWeight.Offer(*m_document, &ZExStandardData::lineWeights);
    return result;
}

bool QVxLeaderStylePage::Show(const ZExLeaderStyleData& data)
{
    const JAxScopedFlag showing(m_isShowing);
    m_arrowHead.SetArrowHead(data.arrowHead);
    for (size_t i = 0; i < kLengths.size(); ++i)
        m_lengths[i].SetValue(data.*kLengths[i].value);
    m_isScaled.SetCheck(data.isScaledToText);
    m_attachment.SetSelected(data.attachment);
    m_chosenAttachment = data.attachment;
    // The box takes the by-layer case as a line type of its own, the largest 32-bit value, and not
    // as a separate flag.
    m_lineType.SelectLineType(data.isLineTypeByLayer ? uint32_t(-1) : data.lineType);
    m_lineWeight.ShowSize(data.lineWeight, data.isLineWeightByLayer);
    m_color.SetColor(data.isColorByLayer, data.color);
    // OnCommand leaves the fields alone while m_isShowing is up, so Show has to enable them
    // itself.
    EnableLengths();
    return true;
}

void QVxLeaderStylePage::Store(ZExLeaderStyleData& data)
{
    data.arrowHead = m_arrowHead.GetArrowHead();
    for (size_t i = 0; i < kLengths.size(); ++i)
        m_lengths[i].GetValueAsReal(data.*kLengths[i].value);
    data.isScaledToText = m_isScaled.GetCheck() != 0;
    data.attachment = m_attachment.GetSelected();
    // When the type is by layer, the line type already in data stays as it was, and the line
    // weight below is handled alike. The color is written in both cases.
    data.isLineTypeByLayer = m_lineType.GetIsByLayer();
    if (!data.isLineTypeByLayer)
        data.lineType = m_lineType.GetSelectedLineType();
    data.isLineWeightByLayer = m_lineWeight.GetIsByLayer();
    if (!data.isLineWeightByLayer)
        data.lineWeight = m_lineWeight.GetSize();
    data.isColorByLayer = m_color.GetIsByLayer();
    data.color = m_color.GetColor();
}

// The height is open only for arrowheads that have one, the text size only while it isn't scaled
// to the text. Store reads the closed fields as well.
void QVxLeaderStylePage::EnableLengths()
{
    m_lengths[kArrowHeight].EnableWindow(ZExArrowHeadUtil::HasHeight(m_arrowHead.GetArrowHead()));
    m_lengths[kTextSize].EnableWindow(!m_isScaled.GetCheck());
}

bool QVxLeaderStylePage::UpdateStyleData(bool isFinal)
{
    // The fields are of different classes, so they are gathered as pointers to their common base:
    // the five lengths first, then the line weight as the sixth.
    std::vector<QVxCommittingCtrl*> fields(m_lengths.size());
    std::ranges::transform(m_lengths, fields.begin(), [](QVxLeaderLengthEdit& length) { return &length; });
    fields.push_back(&m_lineWeight);
    return AreTaken(fields, isFinal);
}

void QVxLeaderStylePage::OnRefreshDialog()
{
    QVxSubStylePage::OnRefreshDialog();
    if (!m_hWnd)
        return;
    const JAxScopedFlag showing(m_isShowing);
    // The weights on offer come from the standard, so they are filled in again along with the
    // number formats below.
    m_lineWeight.Offer(*m_document, &ZExStandardData::lineWeights);
    for (QVxRealEditCtrlEx& length : m_lengths)
        length.RefreshFormatByStandard();
}

bool QVxLeaderStylePage::IsEdit(UINT id, UINT notification) const
{
    // Looking the ID up in the table means that a length added there is covered here too. The
    // color and the attachment are missing because OnCommand and OnCmdMsg judge them.
    if (notification == EN_CHANGE)
        return std::ranges::count(kLengths, id, &Length::id) != 0;
    if (notification == CBN_SELCHANGE || notification == CBN_EDITCHANGE)
        return id == IDC_LEADER_ARROWHEAD || id == IDC_LEADER_LINE_TYPE || id == IDC_LEADER_LINE_WEIGHT;
    return notification == BN_CLICKED && id == IDC_LEADER_SCALED_TO_TEXT;
}

BOOL QVxLeaderStylePage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const BOOL result = QVxSubStylePage::OnCommand(wParam, lParam);
    bool isByLayer = false;
    JOxColor color;
    // GetChosenColor is asked last, and so only after a click on this button. A click for which it
    // returns false doesn't make the page dirty.
    if (LOWORD(wParam) == IDC_LEADER_COLOR && HIWORD(wParam) == BN_CLICKED && m_color.GetChosenColor(isByLayer, color))
        SetIsDirty(true);
    // A command may have changed the arrowhead or the box for scaling, and both decide which
    // fields are open, so this runs after each one.
    if (!m_isShowing)
        EnableLengths();
    return result;
}

BOOL QVxLeaderStylePage::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    if (id != ID_PICKED_BITMAP || code != CN_RELAYED_EVENT)
        return QVxSubStylePage::OnCmdMsg(id, code, extra, info);
    // To pick the attachment that is shown already is no edit. The comparison needs the value from
    // the last Show or pick, so it comes before the update below.
    if (m_attachment.GetSelected() != m_chosenAttachment)
        SetIsDirty(true);
    m_chosenAttachment = m_attachment.GetSelected();
    return TRUE;
}
