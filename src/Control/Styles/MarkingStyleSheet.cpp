/*
 * Edits the data of a marking style on a page of the style sheet. Show copies the data into the
 * controls and into three members for mode, stroke and font; the user's commands keep those
 * members up to date, and Store writes everything back. IsEdit tells which commands change the
 * data, except for the colour buttons, for which OnCommand marks the page as changed itself. While
 * m_isShowing is set, OnCommand stops after the base class, so that filling the controls isn't
 * taken for the user's choice.
 */
#include "Control/Styles/MarkingStyleSheet.h"

#include "Control/Styles/Markings/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/SheetMetal/StyleUtil.h"
#include "ZOUI/UIUtil.h"

CString QVxLayerNameEdit::FindFault() const
{
    const CString name = GetText();
    if (QVxSheetMetalStyleUtil::IsValidExportLayerName(name))
        return {};
    // A refused name of blanks only counts as missing, just like an empty one. The trim works on a
    // copy.
    return JAxUtil::LoadJAxMessage(CString(name).Trim().IsEmpty() ? MSG_MARKING_LAYER_MISSING
                                                                  : MSG_MARKING_LAYER_INVALID);
}

// --- The page --------------------------------------------------------------------------------------------------------

QVxEditMarkingsPage::QVxEditMarkingsPage(ZOxSceneDoc* document)
    : QVxSubStylePage(IDD_MARKING_STYLE, kNoDescription, {}), m_document(document), m_front(document), m_back(document)
{
}

// The line weights aren't bound here; OnInitDialog attaches them.
void QVxEditMarkingsPage::DoDataExchange(CDataExchange* exchange)
{
    QVxSubStylePage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_MARKING_FRONT_LAYER, m_front.name);
    DDX_Control(exchange, IDC_MARKING_FRONT_COLOR, m_front.color);
    DDX_Control(exchange, IDC_MARKING_FRONT_LINE_TYPE, m_front.lineType);
    DDX_Control(exchange, IDC_MARKING_BACK_LAYER, m_back.name);
    DDX_Control(exchange, IDC_MARKING_BACK_COLOR, m_back.color);
    DDX_Control(exchange, IDC_MARKING_BACK_LINE_TYPE, m_back.lineType);
    DDX_Control(exchange, IDC_MARKING_FONT, m_font);
}

BOOL QVxEditMarkingsPage::OnInitDialog()
{
    const JAxScopedFlag showing(m_isShowing);
    // The base class comes first, as its data exchange binds the controls that are filled below.
    const BOOL result = QVxSubStylePage::OnInitDialog();
    m_front.lineWeight.Attach(IDC_MARKING_FRONT_WEIGHT, this);
    m_back.lineWeight.Attach(IDC_MARKING_BACK_WEIGHT, this);
    OfferLineWeights();
    for (const std::wstring& font : KYxMarkingWireGenerator::GetGeometryFonts())
        m_font.AddString(font);
    return result;
}

void QVxEditMarkingsPage::OfferLineWeights()
{
    for (Layer* const layer : {&m_front, &m_back})
        layer->lineWeight.Offer(*m_document, &ZExStandardData::lineWeights);
}

bool QVxEditMarkingsPage::Show(const KYxMarkingStyleData& data)
{
    const JAxScopedFlag showing(m_isShowing);
    for (const auto& [layer, values] : {std::pair(&m_front, &data.front), std::pair(&m_back, &data.back)}) {
        layer->name.ShowText(values->name);
        layer->color.SetColor(false, values->color);
        layer->lineType.SelectLineType(values->lineType);
        layer->lineWeight.ShowSize(values->lineWeight);
    }
    m_isThrough = data.mode == KYxMarkingStyleData::ThroughThickness;
    m_isStroke = data.isStroke;
    CheckRadioButton(IDC_MARKING_ON_SURFACE, IDC_MARKING_THROUGH,
                     m_isThrough ? IDC_MARKING_THROUGH : IDC_MARKING_ON_SURFACE);
    CheckRadioButton(IDC_MARKING_OUTLINES, IDC_MARKING_STROKES,
                     m_isStroke ? IDC_MARKING_STROKES : IDC_MARKING_OUTLINES);
    m_fontName = data.strokeFont;
    // A font that the list lacks gives -1, which leaves the box without a selection. m_fontName
    // still holds it, so Store writes it back unchanged.
    m_font.SetCurSel(m_font.FindStringExact(-1, m_fontName));
    EnableControls();
    return true;
}

void QVxEditMarkingsPage::Store(KYxMarkingStyleData& data) const
{
    // With ThroughThickness the back layer is disabled, and data keeps the back values it came
    // with. The state of the name field stands for the whole layer.
    for (const auto& [layer, values] : {std::pair(&m_front, &data.front), std::pair(&m_back, &data.back)}) {
        if (!layer->name.IsWindowEnabled())
            continue; // nobody has checked what it holds
        values->name = layer->name.GetText();
        values->color = layer->color.GetColor();
        values->lineType = layer->lineType.GetSelectedLineType();
        values->lineWeight = layer->lineWeight.GetSize();
    }
    data.mode = m_isThrough ? KYxMarkingStyleData::ThroughThickness : KYxMarkingStyleData::OnSurface;
    data.isStroke = m_isStroke;
    data.strokeFont = m_fontName;
}

bool QVxEditMarkingsPage::UpdateStyleData(bool isFinal)
{
    return AreTaken({&m_front.name, &m_front.lineWeight, &m_back.name, &m_back.lineWeight}, isFinal);
}

void QVxEditMarkingsPage::OnRefreshDialog()
{
    QVxSubStylePage::OnRefreshDialog();
    // A refresh can come before the page has a window. There are no controls to fill then, and
    // OnInitDialog offers the weights later.
    if (!m_hWnd)
        return;
    const JAxScopedFlag showing(m_isShowing);
    OfferLineWeights();
    EnableControls();
}

void QVxEditMarkingsPage::EnableBackLayer(bool enable)
{
    // The list's type is spelled out because the pointers are of different classes. Store reads
    // the state set here to decide whether it takes the back layer.
    for (CWnd* const control :
         std::initializer_list<CWnd*>{&m_back.name, &m_back.color, &m_back.lineType, &m_back.lineWeight})
        control->EnableWindow(enable);
}

void QVxEditMarkingsPage::EnableControls()
{
    EnableBackLayer(!m_isThrough);
    m_font.EnableWindow(m_isStroke);
}

bool QVxEditMarkingsPage::IsEdit(UINT id, UINT notification) const
{
    switch (id) {
    case IDC_MARKING_FRONT_LAYER:
    case IDC_MARKING_BACK_LAYER:
        return notification == EN_CHANGE;
    case IDC_MARKING_FRONT_LINE_TYPE:
    case IDC_MARKING_BACK_LINE_TYPE:
    case IDC_MARKING_FONT:
        return notification == CBN_SELCHANGE;
    case IDC_MARKING_FRONT_WEIGHT: // the box also tells when it only tidies up
        return (notification == CBN_SELCHANGE || notification == CBN_EDITCHANGE) && m_front.lineWeight.IsChanged();
    case IDC_MARKING_BACK_WEIGHT:
        return (notification == CBN_SELCHANGE || notification == CBN_EDITCHANGE) && m_back.lineWeight.IsChanged();
    case IDC_MARKING_ON_SURFACE:
    case IDC_MARKING_THROUGH:
        // A click counts only if it changes the choice: with m_isThrough false, one on
        // IDC_MARKING_THROUGH is an edit, one on IDC_MARKING_ON_SURFACE isn't.
        return notification == BN_CLICKED && m_isThrough != (id == IDC_MARKING_THROUGH);
    case IDC_MARKING_OUTLINES:
    case IDC_MARKING_STROKES:
        return notification == BN_CLICKED && m_isStroke != (id == IDC_MARKING_STROKES);
    default:
        return false;
    }
}

BOOL QVxEditMarkingsPage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam), notification = HIWORD(wParam);
    // The base class gets the message while m_isThrough and m_isStroke still hold the old choice,
    // with which IsEdit compares the clicked button.
    const BOOL result = QVxSubStylePage::OnCommand(wParam, lParam);
    if (m_isShowing)
        return result;
    if (id == IDC_MARKING_FONT && notification == CBN_SELCHANGE && m_font.GetCurSel() >= 0)
        m_font.GetLBText(m_font.GetCurSel(), m_fontName);
    if (notification != BN_CLICKED)
        return result;
    bool isByLayer = false;
    JOxColor color;
    // Only the clicked button is asked, and only whether a colour was chosen; Store reads the
    // colour itself later.
    for (Layer* const layer : {&m_front, &m_back})
        if (int(id) == layer->color.GetDlgCtrlID() && layer->color.GetChosenColor(isByLayer, color))
            SetIsDirty(true);
    m_isThrough = IsDlgButtonChecked(IDC_MARKING_THROUGH) != 0;
    m_isStroke = IsDlgButtonChecked(IDC_MARKING_STROKES) != 0;
    EnableControls();
    return result;
}

// --- The sheet -------------------------------------------------------------------------------------------------------

JAxResult QVxEditMarkingsSheet::DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data)
{
    data.m_standard = {}; // standards are for what drawings show
    // The standard has to be cleared before the base class gets the data.
    return QVxSubStyleSheet::DoRequest(document, data);
}
