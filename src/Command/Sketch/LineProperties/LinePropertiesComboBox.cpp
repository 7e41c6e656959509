/*
 * Builds, fills, reads and draws the drop-down lists for colour, type and weight. FillList takes
 * the entries from the active server document, Show selects what lines have now, and Read turns
 * the selected entry back into a property. Each list also carries a mark for a choice of the user:
 * telling it what to show clears the mark, picking or typing sets it, and
 * QVxLinePropertiesLists::Read passes over lists without it. Colours and types are found by the
 * number stored with their entries, weights by the text itself. The lists must be filled before
 * they are told what to show.
 */
#include "Command/Sketch/LineProperties/LinePropertiesComboBox.h"

#include "Command/Sketch/LineProperties/Resources.h"
#include "Control/Common/ApplicationFont.h"
#include "Control/Picker/LineStyleComboBox.h"
#include "Control/Picker/Resources.h"
#include "Control/Picker/SelectLineTypeDlg.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "MFC/App.h"
#include "MFC/DC.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "QvSrv/Style/LinePropertiesReq.h"
#include "QvSrv/Style/UpdateLineTypeReq.h"
#include "Util/DialogUtil.h"
#include "Util/LineTypeSample.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Dialogs/ColorDialog.h"
#include "ZOUI/Frame/RibbonLinePropertiesFacilitator.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"
#include "Ze/LineTypeUtil.h"

BEGIN_MESSAGE_MAP(QVxLinePropertiesComboBox, ZOxImageComboBoxWithToolTip)
ON_CONTROL_REFLECT(CBN_SELCHANGE, OnChangeSelection)
ON_WM_SETCURSOR()
ON_WM_MOUSELEAVE()
END_MESSAGE_MAP()

void QVxLinePropertiesComboBox::TellRibbon(bool areListsNew)
{
    ZOxRibbonLinePropertiesFacilitator::UpdateRibbonLineProperties(areListsNew, true);
}

// --- Entries ---------------------------------------------------------------------------------------------------------

bool QVxLinePropertiesComboBox::FillList()
{
    ResetContent();
    TakeApplicationFont();
    // The list is empty by now, so without a document it stays empty with nothing selected, and
    // the later steps are skipped.
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    if (!document)
        return false;
    // Only the wording of the first entry depends on the kind of document. Its data is the same in
    // both cases, so the code that looks for it need not know about layers.
    const bool hasLayers = document->GetDocumentType() == QOxDocument::DrawingDocument;
    QVxDialogUtil::AddStringWithData(
        *this, JAxUtil::LoadJAxMessage(hasLayers ? UINT(MSG_LINE_TYPE_BY_LAYER) : UINT(MSG_LINE_DEFAULT)),
        GetByLayerValue());
    AddEntries(document);
    SetCurSel(0);
    // Comes after SetCurSel, because it also remembers the text of the entry that is selected at
    // that moment.
    SetChosenByUser(false);
    ZOxUIUtil::SizeDroplistWidthToContent(this, m_sampleWidth);
    return true;
}

bool QVxLinePropertiesComboBox::IsByLayerSelected() const
{
    // A list without a selected entry says that lines differ, which is not the same as taking the
    // property from the layer, so that case is ruled out before the data is compared.
    return GetCurSel() >= 0 && QVxDialogUtil::GetCurSelData(*this) == GetByLayerValue();
}

bool QVxLinePropertiesComboBox::SelectValue(uint32_t value)
{
    const int index = QVxDialogUtil::FindFirstData(*this, value);
    SetCurSel(std::max(index, 0));
    SetChosenByUser(false);
    TellRibbon(false);
    return index >= 0;
}

void QVxLinePropertiesComboBox::ShowThatLinesDiffer()
{
    SetCurSel(-1);
    // CBS_DROPDOWNLIST is 3 and contains the bit of CBS_DROPDOWN, which is 2, so both bits must be
    // compared: 2 & 3 is 2, not 3, and marks a box with an edit field. Only such a box can take
    // the text itself.
    if ((GetStyle() & CBS_DROPDOWNLIST) != CBS_DROPDOWNLIST)
        SetWindowText(JAxUtil::LoadJAxMessage(MSG_LINE_VARIES)); // the others draw it
    SetChosenByUser(false);
}

void QVxLinePropertiesComboBox::SetChosenByUser(bool isChosen)
{
    // Reads the current selection, so callers change the selection first. OnChangeSelection goes
    // back to this text when a dialog is cancelled.
    m_remembered = QVxDialogUtil::GetCurSelString(*this);
    m_isChosenByUser = isChosen;
}

// The parent hears only of what was chosen.
BOOL QVxLinePropertiesComboBox::OnChangeSelection()
{
    if (GetCurSel() < 0)
        return TRUE;
    // The entry that leads to a dialog is no value itself. While the dialog is open, m_remembered
    // still holds the entry from before, and after a cancel that one is selected again, or none if
    // lines differed. The mark stays as it was.
    const bool isMore = static_cast<uint32_t>(QVxDialogUtil::GetCurSelData(*this)) == kMore;
    if (isMore && !ChooseMore()) {
        SetCurSel(m_remembered.IsEmpty() ? -1 : FindStringExact(-1, m_remembered));
        return TRUE;
    }
    // Must follow ChooseMore, which for line types runs FillList and SelectValue, and both clear
    // the mark.
    SetChosenByUser(true);
    return FALSE;
}

// --- Looks -----------------------------------------------------------------------------------------------------------

void QVxLinePropertiesComboBox::TakeApplicationFont()
{
    const VEQxFont chosen = GetApplicationFontNameAndSize();
    if (chosen.face.empty())
        return;
    m_font.DeleteObject();
    // CreatePointFont counts in tenths of a point: 9 points are passed as 90.
    m_font.CreatePointFont(chosen.points * 10, chosen.face);
    SetFont(&m_font);
    // Part -1 is the closed box, and 0 sets the height of the entries in a list whose entries are
    // equally high. The font is set before, since the height is derived from the height of its
    // characters.
    for (const int part : {-1, 0}) // the box, and its entries
        SetItemHeight(part, UINT(_GetItemHeight()));
}

int QVxLinePropertiesComboBox::_GetItemHeight()
{
    constexpr int kSmallest = 18; // for the samples
    // Characters 13 pixels high would give 15, so the entry gets 18; characters 20 pixels high
    // give 22.
    return std::max(ZOxUIUtil::AverageCharHeight(this) + 2, kSmallest);
}

bool QVxLinePropertiesComboBox::_GetComboBoxToolTip(CPoint, CString& text)
{
    text = GetTooltipText();
    return true;
}

BOOL QVxLinePropertiesComboBox::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    ZOxStatusBar* statusBar = ZOxUtil::GetStatusBar();
    // This message comes again with each move of the mouse. The old prompt is saved only the first
    // time; otherwise the prompt of this list would be saved over it and the old one lost.
    if (statusBar && !m_promptBefore) {
        m_promptBefore = statusBar->GetPaneText(0);
        statusBar->SetPaneText(0, JAxUtil::LoadJAxMessage(m_promptId));
        TRACKMOUSEEVENT leave{TME_LEAVE, m_hWnd};
        TrackMouseEvent(&leave);
    }
    return ZOxImageComboBoxWithToolTip::OnSetCursor(window, hitTest, message);
}

// The prompt of a running command comes back, unless it has said something else since.
void QVxLinePropertiesComboBox::OnMouseLeave()
{
    ZOxStatusBar* statusBar = ZOxUtil::GetStatusBar();
    if (statusBar && m_promptBefore && statusBar->GetPaneText(0) == JAxUtil::LoadJAxMessage(m_promptId))
        statusBar->SetPaneText(0, *m_promptBefore);
    // Happens even if the old prompt was not put back, so that the next visit of the mouse saves
    // the prompt of that time.
    m_promptBefore.reset();
    ZOxImageComboBoxWithToolTip::OnMouseLeave();
}

void QVxLinePropertiesComboBox::DrawItem(DRAWITEMSTRUCT* draw)
{
    constexpr int kIndent = 13; // of what stands for no entry
    CDC& dc = *CDC::FromHandle(draw->hDC);
    const int saved = dc.SaveDC();
    _DrawItemBackground(draw);
    dc.SetBkMode(TRANSPARENT);
    const CRect item(draw->rcItem);
    const int index = static_cast<int>(draw->itemID);
    // Windows passes -1 as the entry when the box has no selection. In a filled list that means
    // that lines differ, and the text for it is drawn; a list that could not be filled stays
    // blank.
    if (index >= 0) {
        if (static_cast<uint32_t>(draw->itemData) != kMore)
            DrawSample(dc, GetSampleRect(item), index, draw->itemState & ODS_SELECTED);
        DrawItemText(dc, GetTextRect(item), index);
    } else if (GetCount() > 0) {
        CRect rest(item.left + kIndent, item.top, item.right, item.bottom);
        dc.DrawText(JAxUtil::LoadJAxMessage(MSG_LINE_VARIES), rest, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    }
    if (draw->itemState & ODS_FOCUS)
        dc.DrawFocusRect(item);
    dc.RestoreDC(saved);
}

void QVxLinePropertiesComboBox::DrawItemText(CDC& dc, CRect rect, int index)
{
    CString text;
    GetLBText(index, text);
    dc.DrawText(text, rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
}

// --- Colours ---------------------------------------------------------------------------------------------------------

QVxLineColorCombo::QVxLineColorCombo() : QVxLinePropertiesComboBox(MSG_LINE_COLOR_PROMPT, 25) {}

CString QVxLineColorCombo::GetTooltipText() const
{
    return JAxUtil::LoadJAxMessage(IDC_BAR_LINE_COLOR);
}

static CString GetNameOfColor(uint32_t color)
{
    std::wstring name;
    // Searches the colours that are known without a document; one that is not among them, or has
    // no name, is written as its red, green and blue parts. A COLORREF has red in the lowest byte,
    // so 0x0080FF becomes (255)(128)(0).
    for (const JOxColor& each : ZExLineTypeUtil::GetLineColors())
        if (ZExToRGB(each) == color && ZExLineTypeUtil::GetColorString(each, name))
            return name;
    return FormatText(L"(%d)(%d)(%d)", {color & 0xFF, color >> 8 & 0xFF, color >> 16 & 0xFF});
}

void QVxLineColorCombo::AddEntries(ZOxSceneDoc* document)
{
    for (const JOxColor& color : ZExLineTypeUtil::GetLineColors(document))
        QVxDialogUtil::AddStringWithData(*this, GetNameOfColor(ZExToRGB(color)), ZExToRGB(color));
    // Has to stay the last entry, because AddColorItem inserts new colours right before the last
    // one.
    QVxDialogUtil::AddStringWithData(*this, JAxUtil::LoadJAxMessage(MSG_LINE_MORE_COLORS), kMore);
}

int QVxLineColorCombo::AddColorItem(uint32_t color)
{
    if (const int index = QVxDialogUtil::FindFirstData(*this, color); index >= 0)
        return index;
    // With 18 entries the new one goes to index 17 and pushes the dialog entry to 18. In an empty
    // list the result would be -1, hence the lower limit of 0.
    const int index = std::max(GetCount() - 1, 0);
    QVxDialogUtil::InsertStringWithData(*this, index, GetNameOfColor(color), color);
    // The same width as the constructor passes to the base class, which keeps it private. Change
    // both together.
    constexpr int kSampleWidth = 25;
    ZOxUIUtil::SizeDroplistWidthToContent(this, kSampleWidth);
    return index;
}

void QVxLineColorCombo::SelectColor(uint32_t color)
{
    // Goes first so that SelectValue finds the colour and does not fall back to the first entry.
    AddColorItem(color);
    SelectValue(color);
}

void QVxLineColorCombo::Show(const QVxLinePropertiesData& data)
{
    if (data.color)
        SelectColor(ZExToRGB(*data.color));
    else
        SelectValue(kNoColor);
}

bool QVxLineColorCombo::Read(QVxLinePropertiesData& data) const
{
    if (GetCurSel() < 0)
        return false;
    // An empty property stands for the layer or the default, so it is cleared first and filled
    // only for a real colour.
    data.color.reset();
    if (!IsByLayerSelected())
        data.color = ZExFromRGB(static_cast<uint32_t>(QVxDialogUtil::GetCurSelData(*this)));
    return true;
}

bool QVxLineColorCombo::ChooseMore()
{
    ZOxColorDialog dialog(0);
    if (dialog.DoModal() != IDOK)
        return false;
    // All saved custom colours become entries, not just the picked one. AddColorItem makes no
    // second entry for a colour that is there already.
    for (const COLORREF color : ZOxColorDialog::GetSavedCustomColors())
        AddColorItem(color);
    SetCurSel(AddColorItem(dialog.GetColor()));
    TellRibbon(true);
    return true;
}

CRect QVxLineColorCombo::GetSampleRect(const CRect& item) const
{
    return {item.left + 5, item.top + 2, item.left + 17, item.top + 14};
}

CRect QVxLineColorCombo::GetTextRect(const CRect& item) const
{
    return {item.left + 25, item.top, item.right, item.bottom};
}

void QVxLineColorCombo::DrawSample(CDC& dc, const CRect& rect, int index, bool)
{
    const auto color = static_cast<uint32_t>(GetItemData(index));
    const CPen pen(PS_SOLID, 1, RGB(0, 0, 0));
    CBrush frame(RGB(0, 0, 0));
    // kNoColor has bits above the three colour bytes and cannot be painted, so its sample is a
    // white square with a diagonal line.
    dc.FillSolidRect(rect, color == kNoColor ? RGB(255, 255, 255) : color);
    if (color == kNoColor) {
        const HGDIOBJ before = dc.SelectObject(pen.GetSafeHandle());
        dc.MoveTo(rect.left, rect.top);
        dc.LineTo(rect.right, rect.bottom);
        // The pen must be out of the device context before it is destroyed at the end of the
        // function, as GDI does not delete a selected pen.
        dc.SelectObject(before);
    }
    dc.FrameRect(rect, &frame);
}

// --- Line types ------------------------------------------------------------------------------------------------------

QVxLineTypeCombo::QVxLineTypeCombo() : QVxLinePropertiesComboBox(MSG_LINE_TYPE_PROMPT, 80) {}

CString QVxLineTypeCombo::GetTooltipText() const
{
    return JAxUtil::LoadJAxMessage(IDC_BAR_LINE_TYPE);
}

uint32_t QVxLineTypeCombo::GetByLayerValue() const
{
    return kByLayerLineType;
}

void QVxLineTypeCombo::AddEntries(ZOxSceneDoc* document)
{
    for (const KUxLineType& type : ZExLineTypeUtil::GetLineTypes(document))
        QVxDialogUtil::AddStringWithData(*this, type.Name(), type.Id());
    QVxDialogUtil::AddStringWithData(*this, JAxUtil::LoadJAxMessage(MSG_LINE_TYPE_OTHER), kMore);
}

void QVxLineTypeCombo::Show(const QVxLinePropertiesData& data)
{
    SelectValue(data.lineType.value_or(kByLayerLineType));
}

bool QVxLineTypeCombo::Read(QVxLinePropertiesData& data) const
{
    if (GetCurSel() < 0)
        return false;
    data.lineType.reset();
    if (!IsByLayerSelected())
        data.lineType = static_cast<uint32_t>(QVxDialogUtil::GetCurSelData(*this));
    return true;
}

// What the user loads in the dialog stays only if he confirms it. Then it is one step, which the transcript tells too.
bool QVxLineTypeCombo::ChooseMore()
{
    // The dialog works inside a transaction that is thrown away in either case. What it has loaded
    // is found by comparing the line types before and after, and is then made again by one
    // request.
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    uint32_t txn = kNoTxn;
    if (!document || TQuTxnMgr::StartTxn(&document->GetTQuDb(), L"SelectLineTypeDlg", txn).IsError())
        return false;
    const std::vector<KUxLineType> before = ZExLineTypeUtil::GetLineTypes(document);
    QVxSelectLineTypeDlg dialog(document, kByLayerLineType, 0);
    const bool isConfirmed = dialog.DoModal() == IDOK;
    // Collected before the abort, while the loaded types can still be read from the document.
    const SmartPtr<ZOxCompositChangeRequest> load = QVxCompositeRequests::CreateLineTypeCompositeRequest();
    for (const KUxLineType& type : ZExLineTypeUtil::GetLineTypes(document))
        if (std::ranges::find(before, type) == before.end())
            load->AddRequest(
                MakeCounted<QVxUpdateLineTypeRequest>(type.Name(), type.Description(), type.LineTypePattern()));
    TQuTxnMgr::AbortTxns(txn);
    // If the user picked a type that was there already, the request is empty and is not sent. On
    // cancel or failure the list has not been touched yet, and OnChangeSelection goes back to the
    // former entry.
    if (!isConfirmed || (!load->IsEmpty() && document->ProcessChangeRequest(*load).IsError()))
        return false;
    FillList();
    SelectValue(dialog.GetSelectedLineType());
    return true;
}

CRect QVxLineTypeCombo::GetSampleRect(const CRect& item) const
{
    return {item.left + 5, item.top, item.left + 69, item.bottom};
}

CRect QVxLineTypeCombo::GetTextRect(const CRect& item) const
{
    return {item.left + 77, item.top, item.right + 2, item.bottom};
}

void QVxLineTypeCombo::DrawSample(CDC& dc, const CRect& rect, int index, bool isSelected)
{
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument())
        QVxLineStyleComboBox::DrawLineType(dc, static_cast<uint32_t>(GetItemData(index)), rect, isSelected, document);
}

// --- Weights ---------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxLineWeightCombo, QVxLinePropertiesComboBox)
ON_CONTROL_REFLECT(CBN_EDITCHANGE, OnTextChange)
END_MESSAGE_MAP()

QVxLineWeightCombo::QVxLineWeightCombo() : QVxLinePropertiesComboBox(MSG_LINE_WEIGHT_PROMPT, 53) {}

CString QVxLineWeightCombo::GetTooltipText() const
{
    return JAxUtil::LoadJAxMessage(IDC_BAR_LINE_WEIGHT);
}

uint32_t QVxLineWeightCombo::GetByLayerValue() const
{
    return static_cast<uint32_t>(-1);
}

void QVxLineWeightCombo::AddEntries(ZOxSceneDoc* document)
{
    // These entries get no data of their own. GetWeight reads the number from the text, and the
    // entry for the layer is known by its index 0.
    for (const std::wstring& text : ZExLineTypeUtil::GetUILineWeightStrs(document))
        AddString(text);
}

double QVxLineWeightCombo::GetWeight(int index) const
{
    CString text;
    // The first entry holds words, and -1 is no entry, so for both the text stays empty instead of
    // being read from the list.
    if (index > 0)
        GetLBText(index, text);
    return QVxLinePropertiesUtil::ConvertStringToDouble(text);
}

double QVxLineWeightCombo::GetSelectedWeight() const
{
    return GetWeight(GetCurSel());
}

bool QVxLineWeightCombo::SelectWeight(double weight)
{
    int nearest = 0;
    double distance = 0.001; // what is farther away is another weight
    // Starts behind the entry for the layer. For 0.0352 and entries 0.035 and 0.036, the distances
    // are 0.0002 and 0.0008, and the first wins. If none is nearer than 0.001, index 0 is selected
    // and the answer is false.
    for (int index = 1; index < GetCount(); ++index)
        if (const double its = std::abs(GetWeight(index) - weight); its < distance) {
            nearest = index;
            distance = its;
        }
    SetCurSel(nearest);
    SetChosenByUser(false);
    return nearest > 0;
}

void QVxLineWeightCombo::Show(const QVxLinePropertiesData& data)
{
    if (data.weight) {
        // Another document, or an earlier session, can have given it to the line.
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        // A missing weight is first added to those of the document, since FillList takes its
        // entries from there. FillList ends on the first entry, so the weight has to be selected
        // again. Zero and negative weights get no entry.
        if (!SelectWeight(*data.weight) && document && *data.weight > 0) {
            ZExLineTypeUtil::AddUILineWeight(*data.weight, document);
            FillList();
            SelectWeight(*data.weight);
        }
    } else {
        SetCurSel(0);
        SetChosenByUser(false);
    }
}

bool QVxLineWeightCombo::Read(QVxLinePropertiesData& data) const
{
    if (GetCurSel() < 0)
        return false;
    data.weight.reset();
    // The value comes from the selected entry, so typed text has to become an entry through
    // AddTypedWeight before it can be read.
    if (!IsByLayerSelected())
        data.weight = GetSelectedWeight();
    return true;
}

BOOL QVxLineWeightCombo::OnTextChange()
{
    CString text;
    GetWindowText(text);
    // Text that equals an entry selects it while the user types. Any other text leaves the entries
    // alone but still counts as a choice below.
    const int index = text.IsEmpty() ? -1 : QVxDialogUtil::FindStringExact_CaseSensitive(*this, -1, text);
    if (index >= 0) {
        SetCurSel(index);
        SetEditSel(int(text.size()), int(text.size())); // where the user was typing
    }
    SetChosenByUser(true);
    return FALSE;
}

bool QVxLineWeightCombo::AddTypedWeight()
{
    CString text;
    GetWindowText(text);
    const double weight = QVxLinePropertiesUtil::ConvertStringToDouble(text);
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    if (weight <= 0 || !document)
        return false;
    constexpr double kSame = 1e-9;
    // Relies on weights that ascend from index 1. With 0.018, 0.025 and 0.035, a typed 0.03 stops
    // at index 3 and is inserted there, while 0.025 stops at its own entry, which is only
    // selected. The tolerance absorbs rounding and is far finer than that of SelectWeight, so
    // close weights can have entries of their own.
    int index = 1;
    while (index < GetCount() && GetWeight(index) < weight - kSame)
        ++index;
    if (index == GetCount() || GetWeight(index) > weight + kSame) {
        InsertString(index, text);
        ZExLineTypeUtil::AddUILineWeight(weight, document);
    }
    SetCurSel(index);
    return true;
}

CRect QVxLineWeightCombo::GetSampleRect(const CRect& item) const
{
    return item;
}

CRect QVxLineWeightCombo::GetTextRect(const CRect& item) const
{
    return {item.left + 53, item.top, item.right, item.bottom};
}

void QVxLineWeightCombo::DrawSample(CDC& dc, const CRect& rect, int index, bool)
{
    constexpr double kPixels = 14 / 0.15; // of a centimetre
    // 0.035 cm gives 3.27, drawn as 3 pixels and starting 6 below the top; 0.2 cm would give 18
    // and is cut to 14. The lower limit keeps at least a thin line in each entry.
    const int thickness = std::clamp(int(GetWeight(index) * kPixels), 1, 14);
    dc.FillSolidRect(rect.left + 5, rect.top + (16 - thickness) / 2, 40, thickness, RGB(0, 0, 0));
}

// --- All of them -----------------------------------------------------------------------------------------------------

void QVxLinePropertiesLists::Fill()
{
    color.FillList();
    type.FillList();
    weight.FillList();
}

void QVxLinePropertiesLists::Show(const QVxLinePropertiesData& data, uint32_t different)
{
    // A list gets either the value or the sign that lines differ. Both ways clear its mark.
    const auto show = [&](QVxLinePropertiesComboBox& list, uint32_t flag) {
        if (different & flag)
            list.ShowThatLinesDiffer();
        else
            list.Show(data);
    };
    show(color, QVxLinePropertiesUtil::Color);
    show(type, QVxLinePropertiesUtil::LineType);
    show(weight, QVxLinePropertiesUtil::LineWeight);
}

uint32_t QVxLinePropertiesLists::Read(QVxLinePropertiesData& data) const
{
    uint32_t chosen = 0;
    const auto read = [&](const QVxLinePropertiesComboBox& list, uint32_t flag) {
        // If the user has picked just a colour, only data.color changes and the answer is the
        // colour flag. A marked list without a selected entry adds no flag either.
        if (list.IsChosenByUser() && list.Read(data))
            chosen |= flag;
    };
    read(color, QVxLinePropertiesUtil::Color);
    read(type, QVxLinePropertiesUtil::LineType);
    read(weight, QVxLinePropertiesUtil::LineWeight);
    return chosen;
}
