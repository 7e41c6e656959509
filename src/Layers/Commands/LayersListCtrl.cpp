/*
 * Shows the layers of a drawing as rows and turns edits in their cells into change requests. A row
 * points to a Layer record owned by m_layers, except the last row, which has none and asks for a
 * new layer. During an edit, new values go straight into the records of the selected rows, while
 * m_pendingChanges keeps what they held before. When the editor is released, the differences
 * become requests or the old records come back. The requests gather in the composite that the
 * owner has set, and Refresh reads the rows anew from the document.
 */
#include "Layers/Commands/LayersListCtrl.h"

#include "Control/Picker/ListCtrlExtended.h"
#include "Layers/Commands/Resources.h"
#include "MFC/DC.h"
#include "QvSrv/Style/LayerRequests.h"
#include "Util/StandardUIUtil.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"
#include "Ze/LineTypeUtil.h"
#include "Ze/StyleUtil.h"

IMPLEMENT_DYNAMIC(QVxLayersListCtrl, QVxStylesListCtrl)

BEGIN_MESSAGE_MAP(QVxLayersListCtrl, QVxStylesListCtrl)
ON_WM_LBUTTONDOWN()
ON_WM_KEYDOWN()
ON_NOTIFY_REFLECT(LVN_COLUMNCLICK, OnColumnClick)
ON_NOTIFY_REFLECT(LCN_GETCELLEDITOR, OnGetCellEditor)
ON_NOTIFY_REFLECT(LCN_GETDISPLAYEDITOR, OnGetDisplayEditor)
ON_NOTIFY_REFLECT(LCN_RELEASECELLEDITOR, OnReleaseCellEditor)
ON_NOTIFY_RANGE(LCN_CELLCHANGED, IDC_LAYER_COLOR, IDC_LAYER_ON_OFF, OnCellChanged)
ON_CBN_SELCHANGE(IDC_LAYER_LINE_TYPE, OnLineTypeChange)
ON_CBN_SELCHANGE(IDC_LAYER_LINE_WEIGHT, OnLineWeightChange)
ON_CBN_EDITCHANGE(IDC_LAYER_LINE_WEIGHT, OnLineWeightChange)
ON_MESSAGE(QVxEnhancedCtrls::GetValue, OnLineWeightTakenBack)
END_MESSAGE_MAP()

QVxLayersListCtrl::QVxLayersListCtrl(ZOxSceneDoc* document)
    : m_document(document), m_newLayerPrompt(JAxUtil::LoadJAxMessage(MSG_ADD_ROW)),
      m_lineTypeCombo(document, QVxLineStyleComboBox::NoByLayer)
{
}

QVxLayersListCtrl::~QVxLayersListCtrl() = default;

void QVxLayersListCtrl::Initialize()
{
    QVxStylesListCtrl::Initialize();
    InsertRememberedColumns(L"EditLayersList", {{{}, 16},
                                                {MSG_LAYER_NAME, 120},
                                                {MSG_LAYER_ON_OFF, 26},
                                                {MSG_LAYER_COLOR, 40},
                                                {MSG_LAYER_LINE_TYPE, 145},
                                                {MSG_LAYER_LINE_WEIGHT, 70},
                                                {MSG_LAYER_SCALE, 90},
                                                {MSG_LAYER_PLOT, 30}});
    // The row that asks for a new layer. It gets no item data, and that is how it is told from the
    // others.
    InsertItem(0, L"");
    SetActiveRow(0);
}

// --- Rows ------------------------------------------------------------------------------------------------------------

static TQuRef<ZOxStylesCollection> FindLayers(ZOxSceneDoc* document)
{
    return document
               ? KUxStylesManager::Of(document->GetTQuDb()).GetStylesCollection(KUxStylesManager::c_LayersCollection)
               : nullptr;
}

static TQuRef<ZExStandardStyle> FindStandard(const ZOxSceneDoc* document)
{
    return document ? ZExStandardManager::GetCurrentStandardStyle(*document) : nullptr;
}

QVxLayersListCtrl::Layer* QVxLayersListCtrl::GetLayer(int row) const
{
    // Null for a negative row as well as for the last one, whose item data is 0. Callers that mean
    // the last row also have to test that the row is not negative.
    return row < 0 ? nullptr : reinterpret_cast<Layer*>(GetItemData(row));
}

int QVxLayersListCtrl::FindRow(std::wstring_view name) const
{
    for (int row = 0; row < GetItemCount(); ++row)
        if (const Layer* layer = GetLayer(row); layer && layer->name == name)
            return row;
    return -1;
}

void QVxLayersListCtrl::InsertLayer(int row, Layer layer)
{
    // Records live on the heap one by one, so the pointer in the item data stays valid when
    // m_layers grows. It has to be set before ShowTexts, which finds the record through the row.
    m_layers.push_back(std::make_unique<Layer>(std::move(layer)));
    InsertItem(row, L"");
    SetItemData(row, uintptr_t(m_layers.back().get()));
    ShowTexts(row);
}

std::wstring QVxLayersListCtrl::GetLineTypeName(const Layer& layer) const
{
    KUxLineType type;
    // A line type that is not found is shown under the name of ENativeStylePattern. The record
    // keeps its own id.
    if (!ZExLineTypeUtil::GetLineType(layer.data.lineType, type, m_document))
        ZExLineTypeUtil::GetLineType(ENativeStylePattern, type, m_document);
    return type.Name();
}

void QVxLayersListCtrl::ShowTexts(int row)
{
    // The row must have a layer. Switches and colours are painted from the record by the display
    // editors, so they need no text here, just the redraw.
    const Layer& layer = *GetLayer(row);
    SetItemText(row, Name, layer.name);
    SetItemText(row, LineType, GetLineTypeName(layer));
    SetItemText(row, LineWeight, ZExStyleUtil::DoubleToUIText(layer.data.weight, FindStandard(m_document)));
    RedrawItems(row, row);
}

void QVxLayersListCtrl::ShowAllTexts()
{
    // Stops short of the last row, which has no layer to read.
    for (int row = 0; row < GetItemCount() - 1; ++row)
        ShowTexts(row);
}

void QVxLayersListCtrl::Refresh()
{
    const Layer* const active = GetLayer(GetActiveRow());
    // Copied, because the record that active points to is destroyed below.
    const std::wstring activeName = active ? active->name : std::wstring();
    // Has to come while the records still exist: releasing the editor writes the former values
    // back through the pointers in m_pendingChanges.
    EndEditCell(FALSE);
    DeleteAllItems();
    m_layers.clear();

    std::vector<std::wstring> names;
    if (const TQuRef<ZOxStylesCollection> layers = FindLayers(m_document))
        QVxStandardUIUtil::GetStyleNameList(this, KUxStylesManager::c_LayersCollection, names);
    // A cached layer counts as one of the document, and its name is also kept as documentName,
    // which a later rename leaves as it is. For a layer that only the library has, that name is
    // empty.
    for (const std::wstring& name : names)
        if (const TQuRef<KUxLayerStyle> layer = TQuRefCast<KUxLayerStyle>(FindLayers(m_document)->GetStyleByName(name)))
            InsertLayer(GetItemCount(), {name, layer->GetData(), layer->IsCached(), layer->IsCached() ? name : L""});
    ShowSorting();
    Sort();
    InsertItem(GetItemCount(), L"");
    // If the former layer is gone, FindRow gives -1 and the first row becomes active. In an empty
    // list that is the row for a new layer.
    SetActiveRow(std::max(FindRow(activeName), 0));
}

void QVxLayersListCtrl::SelectLayer(const TQuRef<KUxLayerStyle>& layer)
{
    // Ended first, since the open edit may rename a layer, and the row is then looked up by name.
    EndEditCell(TRUE);
    if (const int row = layer ? FindRow(layer->GetStyleName()) : -1; row >= 0)
        BeginEditCell(row, Name);
}

// --- Sorting ---------------------------------------------------------------------------------------------------------

void QVxLayersListCtrl::OnColumnClick(NMHDR* header, LRESULT* result)
{
    *result = 0;
    // An edit belongs to a row number, and sorting moves the rows, so it has to end before. A
    // click on the marker column sorts again by the same column.
    EndEditCell(TRUE);
    if (const int column = reinterpret_cast<const NMLISTVIEW*>(header)->iSubItem; column != Marker)
        ChangeSorting(column);
    Sort();
    // The former number may now stand for another layer, so no row stays active.
    SetActiveRow(-1);
}

// The row that asks for a new layer stays the last one.
void QVxLayersListCtrl::Sort()
{
    const auto compare = [](LPARAM one, LPARAM other, LPARAM list) -> int {
        // A row without a layer counts as the greater one: the result is 1 if it is the first of
        // the two and -1 if it is the second. This returns before the direction is applied, so the
        // row also stays last in descending order.
        if (!one || !other)
            return int(!one) - int(!other);
        const auto& self = *reinterpret_cast<const QVxLayersListCtrl*>(list);
        const int order = self.Compare(*reinterpret_cast<const Layer*>(one), *reinterpret_cast<const Layer*>(other));
        return self.IsSortedAscending() ? order : -order;
    };
    SortItems(compare, uintptr_t(this));
}

int QVxLayersListCtrl::Compare(const Layer& one, const Layer& other) const
{
    // Colours are ordered by red, then green, then blue, each cut to a whole number: 0.5 becomes
    // 127, from 127.5. Shades that differ by less count as equal.
    const auto byColor = [](const JOxColor& color) {
        return std::array{int(color.red * 255), int(color.green * 255), int(color.blue * 255)};
    };
    const auto order = [](const auto& a, const auto& b) { return a < b ? -1 : b < a ? 1 : 0; };
    const KUxLayerData &a = one.data, &b = other.data;
    int result = 0;
    switch (GetSortColumn()) {
    case OnOff:
        result = order(a.isVisible, b.isVisible);
        break;
    case Color:
        result = order(byColor(a.color), byColor(b.color));
        break;
    case LineType:
        result = ZOxStylesCollection::CaseInsensitiveCompare(GetLineTypeName(one), GetLineTypeName(other));
        break;
    case LineWeight:
        result = order(a.weight, b.weight);
        break;
    case ScaleByLineWeight:
        result = order(a.scalesByWeight, b.scalesByWeight);
        break;
    case Plot:
        result = order(a.isPrinted, b.isPrinted);
        break;
    }
    // Layers with equal values are ordered by name. The name column has no case above and gets
    // here with 0 as well.
    return result ? result : ZOxStylesCollection::CaseInsensitiveCompare(one.name, other.name);
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

int QVxLayersListCtrl::DrawRow(CDC* dc, int row)
{
    if (GetLayer(row))
        return QVxStylesListCtrl::DrawRow(dc, row);
    const CRect rect = GetRowRect(row);
    if (!dc->RectVisible(rect))
        return 0;
    // The prompt runs across the whole row instead of being split into cells.
    QVxListCtrlExtended::DrawPrompt(*dc, rect, m_newLayerPrompt, row == GetActiveRow() && GetFocus() == this);
    return 1;
}

void QVxLayersListCtrl::DrawCell(CDC* dc, const RECT& rect, int row, int column, int state)
{
    const bool isActive = row == GetActiveRow();
    if (column == Marker) {
        DrawFirstCell(dc, row, isActive && GetSelectedCount() == 1 ? EditableSymbol : NoSymbol);
        return;
    }
    const COLORREF before = dc->GetTextColor();
    // Marks the name of the active row until its cell is edited. The former colour is put back
    // below, or later cells would be drawn in this one.
    if (column == Name && isActive && !IsEditing())
        dc->SetTextColor(GetSysColor(COLOR_HIGHLIGHT));
    QVxStylesListCtrl::DrawCell(dc, rect, row, column, state);
    dc->SetTextColor(before);
}

void QVxLayersListCtrl::OnGetDisplayEditor(NMHDR* header, LRESULT* result)
{
    auto& ask = *reinterpret_cast<NMLISTCELLEDITOR*>(header);
    const Layer* const layer = GetLayer(ask.iItem);
    // One editor paints its column for all rows. It is loaded with the value of the row in
    // question at each request, so what it holds is valid just until the next one.
    const auto answer = [&](QVxCellToggleEditor& editor, bool state) {
        editor.SetDisplayState(state);
        ask.editor = &editor;
    };
    if (layer && ask.iSubItem == OnOff) {
        answer(m_visibilityEditor, layer->data.isVisible);
    } else if (layer && ask.iSubItem == ScaleByLineWeight) {
        answer(m_scaleEditor, layer->data.scalesByWeight);
    } else if (layer && ask.iSubItem == Plot) {
        answer(m_plotEditor, layer->data.isPrinted);
    } else if (layer && ask.iSubItem == Color) {
        m_colorEditor.SetDisplayColor(layer->data.color);
        ask.editor = &m_colorEditor;
    }
    *result = ask.editor != nullptr;
}

// --- Mouse and keys --------------------------------------------------------------------------------------------------

void QVxLayersListCtrl::OnLButtonDown(UINT keys, CPoint point)
{
    const HWND self = m_hWnd;
    // The former row is noted before the base class handles the click, which may move the active
    // row. NotifyParentDialog compares the two.
    const int row = HitTest(point), former = GetActiveRow();
    if (row >= 0 && !GetLayer(row)) {
        SetFocus();
        AddLayer();
        return;
    }
    QVxStylesListCtrl::OnLButtonDown(keys, point);
    if (IsWindow(self))
        NotifyParentDialog(former);
}

void QVxLayersListCtrl::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    const int row = GetActiveRow();
    const Layer* const layer = GetLayer(row);
    // GetLayer is also null when no row is active, so the row number is tested too.
    if (key == VK_SPACE && row >= 0 && !layer)
        AddLayer();
    else if (key != VK_DELETE || !layer) // layers are purged elsewhere
        QVxStylesListCtrl::OnKeyDown(key, repeats, flags);
}

void QVxLayersListCtrl::NotifyParentDialog(int formerRow)
{
    if (formerRow != GetActiveRow())
        TellNothingIsSelected();
}

// --- Editors of the cells --------------------------------------------------------------------------------------------

void QVxLayersListCtrl::OnGetCellEditor(NMHDR* header, LRESULT* result)
{
    // The last row and the marker column get no editor, and the result stays 0.
    auto& ask = *reinterpret_cast<NMLISTCELLEDITOR*>(header);
    *result = 0;
    const Layer* const layer = GetLayer(ask.iItem);
    if (!layer || ask.iSubItem <= Marker)
        return;
    const CRect cell = GetCellRect(ask.iItem, ask.iSubItem);
    // The same editor object serves one cell after another, so the window of the former cell has
    // to go before Create makes a new one. The state is loaded afterwards, ready for the first
    // click.
    const auto answerSwitch = [&](QVxCellToggleEditor& editor, UINT id, bool state) {
        editor.DestroyWindow();
        editor.Create(cell, this, id);
        editor.SetEditState(state);
        ask.editor = &editor;
    };
    // The combo box stays a member of the list. Just the wrapper around it is handed over, and ask
    // owns that.
    const auto answerCombo = [&](CWnd* combo) {
        ask.ownedEditor = std::make_unique<ZOxListCellEditor>(combo);
        ask.ownedEditor->DrawFrameRect(false);
    };
    switch (ask.iSubItem) {
    case Name:
        CreateNameEditor(cell, *layer);
        ask.editor = &m_nameEditor;
        break;
    case OnOff:
        answerSwitch(m_visibilityEditor, IDC_LAYER_ON_OFF, layer->data.isVisible);
        break;
    case Color:
        m_colorEditor.DestroyWindow();
        m_colorEditor.Create(cell, this, IDC_LAYER_COLOR);
        m_colorEditor.SetEditColor(layer->data.color);
        ask.editor = &m_colorEditor;
        break;
    case LineType:
        answerCombo(CreateLineTypeCombo(cell, *layer));
        break;
    case LineWeight:
        answerCombo(CreateLineWeightCombo(cell, *layer));
        break;
    // Layers of other drawings get this switch as well; OnCellChanged refuses the change when it
    // is clicked.
    case ScaleByLineWeight:
        answerSwitch(m_scaleEditor, IDC_LAYER_SCALE, layer->data.scalesByWeight);
        break;
    case Plot:
        answerSwitch(m_plotEditor, IDC_LAYER_PLOT, layer->data.isPrinted);
        break;
    }
    *result = 1;
}

void QVxLayersListCtrl::CreateNameEditor(const CRect& cell, const Layer& layer)
{
    m_nameEditor.DestroyWindow();
    m_nameEditor.Create(WS_CHILD | ES_AUTOHSCROLL, cell, this, IDC_LAYER_NAME);
    m_nameEditor.SetFont(GetFont());
    m_nameEditor.SetMargins(4, 0);
    m_nameEditor.SetWindowText(layer.name);
    // Selects the whole name, so that typing replaces it.
    m_nameEditor.SetSel(0, -1);
}

// As high as the cell, with room for its list below.
static CRect WithList(const CRect& cell, int entries)
{
    // The height given to a combo box includes its open list. A cell 20 high with 5 entries gives
    // 20 * 7 = 140: one part for the box, five for the entries and one to spare.
    return {cell.left, cell.top, cell.right, cell.top + cell.Height() * (entries + 2)};
}

CWnd* QVxLayersListCtrl::CreateLineTypeCombo(const CRect& cell, const Layer& layer)
{
    const int entries = static_cast<int>(ZExLineTypeUtil::GetLineTypes(m_document).size()) + 1;
    m_lineTypeCombo.DestroyWindow();
    m_lineTypeCombo.Create(WS_CHILD | WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS,
                           WithList(cell, entries), this, IDC_LAYER_LINE_TYPE);
    m_lineTypeCombo.SetFont(GetFont());
    // An owner-drawn box takes its height from its items and not from the rectangle. Part -1 is
    // the box itself, and 0 stands for the entries of the list.
    for (const int part : {-1, 0})
        m_lineTypeCombo.SetItemHeight(part, cell.Height());
    m_lineTypeCombo.SelectLineType(layer.data.lineType);
    return &m_lineTypeCombo;
}

CWnd* QVxLayersListCtrl::CreateLineWeightCombo(const CRect& cell, const Layer& layer)
{
    // Without a standard there are no weights to offer, but the box can still be typed into.
    const TQuRef<ZExStandardStyle> standard = FindStandard(m_document);
    const std::vector<std::wstring> weights =
        standard ? ZExStyleUtil::ConvertTextHeights(standard->GetData().lineWeights, standard)
                 : std::vector<std::wstring>();
    m_lineWeightCombo.DestroyWindow();
    m_lineWeightCombo.Create(WS_CHILD | WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWN | CBS_AUTOHSCROLL,
                             WithList(cell, static_cast<int>(weights.size())), this, IDC_LAYER_LINE_WEIGHT);
    m_lineWeightCombo.SetFont(GetFont());
    m_lineWeightCombo.HighlightBadFormat(true);
    // An empty vector has no front().
    if (!weights.empty())
        m_lineWeightCombo.FillSizeList({weights.begin(), weights.end()}, weights.front());
    // Comes after the filling, so that the box ends up with the weight of the layer, which need
    // not be one of those listed.
    m_lineWeightCombo.SetCurrentSize(layer.data.weight);
    return &m_lineWeightCombo;
}

// --- Changes of values -----------------------------------------------------------------------------------------------

void QVxLayersListCtrl::OnLineTypeChange()
{
    // Takes the same way as the button editors: the notification goes to the parent of the box,
    // which is this list, and arrives in OnCellChanged.
    NotifyCellChanged(m_lineTypeCombo, QVxLineTypeEditorData(m_lineTypeCombo.GetSelectedLineType()));
}

void QVxLayersListCtrl::OnLineWeightChange()
{
    // Also runs while the user types. Text that is not a valid size yet is passed over, so the
    // layers keep the last valid weight for the time being.
    if (CString normalized; m_lineWeightCombo.IsCurrentSizeValid(normalized, false))
        NotifyCellChanged(m_lineWeightCombo,
                          QVxLineWeightEditorData(m_lineWeightCombo.StringToSize(m_lineWeightCombo.GetCurrentSize())));
}

// Esc brings the former text back into the box, which asks what it shall show.
LRESULT QVxLayersListCtrl::OnLineWeightTakenBack(WPARAM, LPARAM)
{
    // The map is emptied before the records are put back, so a release that follows finds no
    // change left to request.
    for (auto& [layer, before] : std::exchange(m_pendingChanges, {}))
        *layer = before;
    ShowAllTexts();
    return 0;
}

// All selected layers get the value. An editor also tells changes while it is filled: no cell is edited then.
void QVxLayersListCtrl::OnCellChanged(NMHDR* header, LRESULT*)
{
    // The message map passes on just the ids from IDC_LAYER_COLOR to IDC_LAYER_ON_OFF. A new
    // editor needs an id in that range to get here.
    const ZOxListCellEditorData* const value = reinterpret_cast<const NMLISTCELLCHANGED*>(header)->data;
    Cell cell;
    if (!value || !GetEditingCell(cell))
        return;
    // The value does not tell its own type: the column of the edited cell decides the cast. An
    // editor therefore has to send the data type that its column expects here.
    const auto isOn = [&] { return static_cast<const QVxCellBooleanEditorData*>(value)->Data(); };
    bool isRefused = false;
    // The search starts behind the row it is given, so -1 finds the first selected row, and a
    // negative result ends the loop.
    for (int row = -1; (row = GetNextItem(row, LVNI_SELECTED)) >= 0;) {
        Layer* const layer = GetLayer(row);
        if (!layer)
            continue;
        // Layers of other drawings are passed over one by one, and the remaining selected ones
        // still change. The message waits until the loop is done.
        if (cell.column == ScaleByLineWeight && layer->data.isXRef) {
            isRefused = true;
            continue;
        }
        // Keeps the first copy of a layer and ignores later ones. If a weight of 0.2 is changed to
        // 0.3 and then to 0.35 in one edit, 0.2 is what comes back or is compared with.
        m_pendingChanges.try_emplace(layer, *layer);
        switch (cell.column) {
        case OnOff:
            layer->data.isVisible = isOn();
            break;
        case Color:
            layer->data.color = static_cast<const QVxCellColorEditorData*>(value)->Data();
            break;
        case LineType:
            layer->data.lineType = static_cast<const QVxLineTypeEditorData*>(value)->Data();
            break;
        case LineWeight:
            layer->data.weight = static_cast<const QVxLineWeightEditorData*>(value)->Data();
            break;
        case ScaleByLineWeight:
            layer->data.scalesByWeight = isOn();
            break;
        case Plot:
            layer->data.isPrinted = isOn();
            break;
        }
        ShowTexts(row);
    }
    if (!isRefused)
        return;
    // The button has already flipped itself, so it is set to what the record of its row says: the
    // old state if that layer was refused, the new one if just others were.
    m_scaleEditor.SetEditState(GetLayer(cell.row)->data.scalesByWeight);
    Refuse(MSG_CANT_CHANGE_LAYER, JAxUtil::LoadJAxMessage(MSG_XREF_LAYER_NOT_SCALED));
}

void QVxLayersListCtrl::OnReleaseCellEditor(NMHDR* header, LRESULT* result)
{
    *result = 1;
    Cell cell;
    GetEditingCell(cell);
    bool isKept = reinterpret_cast<const NMLISTCELLRELEASE*>(header)->isKept;
    // OnCellChanged has no case for names. The text is read from the box at the end of the edit,
    // and Rename adds its own request.
    if (cell.column == Name && isKept)
        Rename(*GetLayer(cell.row));
    // Typing may end in text that is no valid size. The whole edit is then taken back, including
    // valid weights passed on the way.
    const bool isWeight = cell.column == LineWeight;
    if (CString normalized; isWeight && isKept)
        isKept = m_lineWeightCombo.IsCurrentSizeValid(normalized, true);

    // Several rows may have been selected, so each changed layer is requested or put back by
    // itself.
    for (auto& [layer, before] : std::exchange(m_pendingChanges, {})) {
        if (isKept)
            RequestChange(*layer, before);
        else
            *layer = before;
    }
    if (isWeight && !isKept)
        m_lineWeightCombo.SetCurrentSize(GetLayer(cell.row)->data.weight); // or it complains once more as it goes
    ShowAllTexts();
}

// An edit changes one thing.
void QVxLayersListCtrl::RequestChange(Layer& layer, const Layer& before)
{
    const KUxLayerData &now = layer.data, &old = before.data;
    // The first difference found decides the request. Weight, line type and scaling share one that
    // carries all values of the line style, changed or not. A switch clicked twice in one edit is
    // back at its old value and makes no request.
    if (now.isVisible != old.isVisible)
        AddRequest(MakeCounted<QVxLayerVisibilityRequest>(layer.name, now.isVisible));
    else if (now.isPrinted != old.isPrinted)
        AddRequest(MakeCounted<QVxLayerPrintableRequest>(layer.name, now.isPrinted));
    else if (now.color != old.color)
        AddRequest(MakeCounted<QVxLayerColorRequest>(layer.name, now.color));
    else if (now != old)
        AddRequest(MakeCounted<QVxLayerLineStyleRequest>(layer.name, now.weight, now.lineType, now.lineTypeScale,
                                                         now.scalesByWeight));
    else
        return;
    layer.isOfDocument = true; // the request copies it from the library
}

void QVxLayersListCtrl::AddRequest(SmartPtr<ZOxChangeRequest> request)
{
    // Requests address a layer by its name, so their order counts: once "A" has been renamed to
    // "B", later changes are meant for "B" and have to stand behind the rename.
    if (m_request)
        m_request->AddRequest(std::move(request));
    SetIsDirty(true);
}

void QVxLayersListCtrl::Refuse(uint32_t title, const std::wstring& text)
{
    ZOxUIUtil::MessageBoxDummy(text, MB_OK | MB_ICONINFORMATION, 0, JAxUtil::LoadJAxMessage(title));
    Invalidate();
}

// --- Names -----------------------------------------------------------------------------------------------------------

// Layers that only the library has take no name away.
uint32_t QVxLayersListCtrl::FindConflict(std::wstring_view name, const Layer* except) const
{
    const auto isSame = [&](std::wstring_view other) {
        return ZOxStylesCollection::CaseInsensitiveCompare(name, other) == 0;
    };
    // The layer that is being renamed is left out, so that "walls" can become "Walls" although
    // case is ignored.
    if (std::ranges::any_of(m_layers, [&](const auto& layer) {
            return layer.get() != except && layer->isOfDocument && isSame(layer->name);
        }))
        return MSG_LAYER_EXISTS_IN_LIST;
    // The document still has its layers under their former names while the requests wait. If "A"
    // has been renamed to "B" in the list, "A" is free again although the document finds it;
    // documentName tells such a case.
    const bool isListed = std::ranges::any_of(m_layers, [&](const auto& layer) { return isSame(layer->documentName); });
    if (!isListed && FindLayers(m_document)->GetStyleByName(name, StylesOfDocument))
        return MSG_LAYER_EXISTS_IN_DOCUMENT;
    return 0;
}

void QVxLayersListCtrl::Rename(Layer& layer)
{
    CString name;
    m_nameEditor.GetWindowText(name);
    name.Trim();
    // An unchanged name leaves before the checks, so a layer of another drawing is not refused
    // when its name cell was merely opened and closed.
    if (name == layer.name)
        return;
    if (layer.data.isXRef) {
        Refuse(MSG_CANT_RENAME_LAYER, JAxUtil::LoadJAxMessage(MSG_XREF_LAYER_NOT_RENAMED));
    } else if (name.empty() || ZOxStyle::RepairStyleName(name) != name) {
        // RepairStyleName serves as the test: a name that it would alter is not accepted.
        Refuse(MSG_INVALID_LAYER_NAME_TITLE, JAxUtil::LoadJAxMessageN(MSG_INVALID_LAYER_NAME, name, layer.name));
    } else if (const uint32_t conflict = FindConflict(name, &layer)) {
        Refuse(MSG_LAYER_EXISTS_TITLE, JAxUtil::LoadJAxMessageN(conflict, name, layer.name));
    } else {
        // The request needs the old name too, so it is made before the record changes.
        // documentName stays, for FindConflict.
        AddRequest(MakeCounted<QVxRenameLayerRequest>(layer.name, name));
        layer.name = name;
        layer.isOfDocument = true;
    }
}

std::wstring QVxLayersListCtrl::ProposeName(const Layer* base) const
{
    static int s_number = 1; // of new layers, as long as the program runs
    std::wstring name;
    // The number moves on with each try. If 1 and 2 are taken, the layer gets 3, and the next call
    // starts with 4, even if this layer is dropped later.
    if (!base) {
        do
            name = JAxUtil::LoadJAxMessage(MSG_NEW_LAYER_NAME) + std::to_wstring(s_number++);
        while (FindConflict(name, nullptr));
        return name;
    }
    // Layers of another drawing are called "drawing|layer".
    const size_t start = base->data.isXRef ? base->name.find(L'|') + 1 : 0;
    // For "plan|Walls" start is 5, so the copy is named after "Walls". Without a bar find gives
    // npos, and adding 1 wraps round to 0, which takes the whole name. Copies are counted from 1
    // at each call, so the lowest free number is used.
    int copy = 1;
    do
        name = JAxUtil::LoadJAxMessageN(MSG_COPIED_LAYER_NAME, copy++) + base->name.substr(start);
    while (FindConflict(name, nullptr));
    return name;
}

// --- New layers ------------------------------------------------------------------------------------------------------

void QVxLayersListCtrl::AddLayer()
{
    const TQuRef<ZExStandardStyle> standard = FindStandard(m_document);
    if (!standard)
        return;
    // Ended before the active layer is read: the open edit may still rename it or change its
    // values, and its request has to stand before that of the new layer.
    EndEditCell(TRUE);
    auto* const host = dynamic_cast<QVxLayersListHost*>(GetParent());
    const Layer* const base = GetLayer(GetActiveRow());
    // The new layer takes over the values of the active one, or the defaults if the last row or
    // none is active.
    Layer layer{ProposeName(base), base ? base->data : KUxLayerData()};
    // The copy belongs to this drawing even if its model does not, so it may be renamed and
    // scaled. ProposeName reads the flag from the model and is not affected.
    layer.data.isXRef = false;
    const KUxLayerData& data = layer.data;
    const bool isOffered = base && host && host->AddToStandard(); // a plain one never is
    m_addRequestQueued = true;
    AddRequest(MakeCounted<QVxAddLayerRequest>(layer.name, data.isVisible, data.color, data.weight, data.lineType,
                                               data.lineTypeScale, data.scalesByWeight, data.isPrinted, false,
                                               isOffered ? TQuRef<ZOxStyle>(standard) : TQuRef<ZOxStyle>()));

    // The new layer takes the number of the last row and pushes that one down. With 5 layers there
    // are 6 rows: the layer goes to row 5, and the prompt moves to row 6, which is scrolled into
    // view.
    const int row = GetItemCount() - 1;
    InsertLayer(row, std::move(layer));
    EnsureVisible(row + 1, FALSE);
    // The list is not sorted again here, so the row number still holds. A name typed now becomes a
    // rename request of its own behind the one that adds the layer.
    BeginEditCell(row, Name);
    if (host)
        host->NewLayerAdded();
}
