/*
 * Runs one row of the weld dialog: its symbol palette, contours, finishings, values, prefix and
 * brazing. A row keeps no weld of its own but looks up the first and second weld of its side in
 * the line that the dialog shows. What the user does arrives in OnCommand or PickSymbol, is
 * recorded through the dialog and written into the weld. Refresh then collects the values of both
 * welds, shows or hides the controls and fills them. Exchange has to bind the controls before Init
 * fills them, and InitWelds offers the symbols for the current line. The rows also reach each
 * other, since a reference symbol on one side empties the other.
 */
#include "Command/Weld/WeldSideControls.h"

#include "Command/Weld/Resources.h"
#include "Command/Weld/WeldDialog.h"
#include "Command/Weld/WeldSymbolRc.h"
#include "JAx/Message.h"
#include "MFC/ToolTipCtrl.h"
#include "QOBSrv/Parser.h"
#include "Ze/Weld/Resources.h"
#include "Ze/Weld/WeldCatalog.h"

#include <cmath>

using namespace ZExWeldEdits;

// Holds the ids of one row, so that the same code serves both. The single ids at the end are
// starting points: position 3 has its edit at values + 3 and its labels at before + 3 and behind +
// 3.
struct WeldSideControls::ControlIds
{
    UINT symbol, fillet, prefix, contours[2], finishings[2], brazing;
    UINT values, before, behind; // the first of each

    static const ControlIds kBottom, kTop;
};

const WeldSideControls::ControlIds WeldSideControls::ControlIds::kBottom{
    .symbol = IDC_WELD_BOTTOM_SYMBOL,
    .fillet = IDC_WELD_BOTTOM_FILLET,
    .prefix = IDC_WELD_BOTTOM_PREFIX,
    .contours = {IDC_WELD_BOTTOM_CONTOUR, IDC_WELD_BOTTOM_CONTOUR_2},
    .finishings = {IDC_WELD_BOTTOM_FINISHING, IDC_WELD_BOTTOM_FINISHING_2},
    .brazing = IDC_WELD_BOTTOM_BRAZING,
    .values = IDC_WELD_BOTTOM_VALUES,
    .before = IDC_WELD_BOTTOM_BEFORE,
    .behind = IDC_WELD_BOTTOM_BEHIND,
};
const WeldSideControls::ControlIds WeldSideControls::ControlIds::kTop{
    .symbol = IDC_WELD_TOP_SYMBOL,
    .fillet = IDC_WELD_TOP_FILLET,
    .prefix = IDC_WELD_TOP_PREFIX,
    .contours = {IDC_WELD_TOP_CONTOUR, IDC_WELD_TOP_CONTOUR_2},
    .finishings = {IDC_WELD_TOP_FINISHING, IDC_WELD_TOP_FINISHING_2},
    .brazing = IDC_WELD_TOP_BRAZING,
    .values = IDC_WELD_TOP_VALUES,
    .before = IDC_WELD_TOP_BEFORE,
    .behind = IDC_WELD_TOP_BEHIND,
};

static const QVxBitmapMenu::BitmapInfo kNoWeldItem{
    .bitmapId = IDB_WELD_NONE, .tooltipId = MSG_WELD_NONE, .value = 0xFFFFFFFF};
// Index 0 is the place of the first weld and index 1 that of the second, in step with m_finishings
// and m_contours.
static constexpr int kFinishingPlaces[] = {ZExWeldValue::Finishing, ZExWeldValue::SecondaryFinishing},
                     kContourPlaces[] = {ZExWeldValue::Contour, ZExWeldValue::SecondaryContour};

// The side is fixed, but whether it is the arrow side depends on the line and is asked anew by
// ShowsArrowSide. Until InitWelds runs, the palette offers only "none".
WeldSideControls::WeldSideControls(QVxWeldDialog& dialog, EWeldSide side)
    : m_dialog(dialog), m_side(side), m_ids(side == Top ? ControlIds::kTop : ControlIds::kBottom),
      m_palette(&dialog, {kNoWeldItem}, IDB_WELD_NONE, RGB(255, 255, 255))
{
}

// Only bitmaps that LoadDescBmp handed over as owned are in this list; the others belong to
// someone else and may not be deleted here.
WeldSideControls::~WeldSideControls()
{
    for (const HBITMAP bitmap : m_loaded)
        DeleteObject(bitmap);
}

void WeldSideControls::Exchange(CDataExchange* exchange)
{
    DDX_Control(exchange, int(m_ids.symbol), m_palette);
    DDX_Control(exchange, int(m_ids.fillet), m_secondFillet);
    DDX_Control(exchange, int(m_ids.prefix), m_prefix);
    DDX_Control(exchange, int(m_ids.brazing), m_brazing);
    for (int i = 0; i < int(m_edits.size()); ++i)
        DDX_Control(exchange, int(m_ids.values) + i, m_edits[size_t(i)]);
    for (const size_t i : {0, 1}) {
        DDX_Control(exchange, int(m_ids.contours[i]), m_contours[i]);
        DDX_Control(exchange, int(m_ids.finishings[i]), m_finishings[i]);
    }
}

// Meant to run once, after Exchange: it adds to the contour lists without emptying them, so a
// second call would double the entries. The bitmap passed in isn't taken over and stays with the
// caller.
void WeldSideControls::Init(HBITMAP none)
{
    const ZExWeldStyleWrapper style = m_dialog.GetStyle();
    // If the arrow side is below, the bottom row gets true == true and shows it, while the top row
    // gets true == false and shows the other side.
    const bool isArrowBelow = style.GetArrowSidePosition() == ZExWeldStyleData::BelowLine,
               showsArrowSide = isArrowBelow == (m_side == Bottom);
    m_secondFillet.SetTogglesOnClick(true);
    if (const ZExCWeldService* fillet = ZExWeldSymbolHelper::GetSecondaryFilletService(style.GetStandard()))
        m_secondFillet.SetBitmap(QVxWeldSymbolRc::LoadServiceBmp(fillet, m_side == Bottom));

    m_contourDescs = ZExWeldSymbolHelper::getWeldDesc(style, showsArrowSide ? ZExWeldSymbolHelper::ArrowSide
                                                                            : ZExWeldSymbolHelper::OtherSide);
    for (QVxWeldComboBox& combo : m_contours) {
        for (const ZExCSymbolDesc& contour : m_contourDescs) {
            // Those not offered are skipped here but stay in m_contourDescs, where SelectContour
            // finds them for a weld that already has one.
            if (!contour.isOffered)
                continue;
            const auto [isOwned, bitmap] = QVxWeldSymbolRc::LoadDescBmp(&contour);
            if (isOwned)
                m_loaded.push_back(bitmap);
            combo.AddSymbolItem(bitmap, contour.type);
        }
        // Type 0 stands for no contour, and picking it takes the contour off the weld.
        combo.AddSymbolItem(none, 0);
    }
}

void WeldSideControls::AddTooltips(CToolTipCtrl& toolTip)
{
    m_palette.SetToolTipCtrl(&toolTip);
    toolTip.AddTool(&m_secondFillet, CString(JAxUtil::LoadJAxMessage(MSG_WELD_FILLET_TIP)));
    toolTip.AddTool(&m_prefix, CString(JAxUtil::LoadJAxMessage(MSG_WELD_PREFIX_TIP)));
    // The tools have to be registered now, because ShowValues only updates the text of tools that
    // exist.
    const CString blank = L" "; // until a weld says what its values are
    for (JEVxPresetEdit& edit : m_edits)
        toolTip.AddTool(&edit, blank);
    for (const size_t i : {0, 1}) {
        toolTip.AddTool(&m_contours[i], blank);
        toolTip.AddTool(&m_finishings[i], blank);
    }
}

void WeldSideControls::LimitValueText(int length)
{
    // This limits typing only; a longer text that ShowValues sets is still shown whole.
    for (JEVxPresetEdit& edit : m_edits)
        edit.SetLimitText(UINT(length));
}

// --- The welds of the row --------------------------------------------------------------------------------------------

bool WeldSideControls::ShowsArrowSide() const
{
    // At position 1 the bottom row is the arrow side and the top row the other; at any other
    // position they change places.
    return (m_dialog.GetSubWelding().GetArrowSidePosition() == 1) == (m_side == Bottom);
}

// Empty if the side has no such weld. The result refers to the weld in the line, so setting
// something on it changes the state, as PickSymbol does.
ZExCWeld WeldSideControls::GetWeld(bool isFirst) const
{
    const ZExCSubWelding line = m_dialog.GetSubWelding();
    return ShowsArrowSide() ? line.weldOnArrowSide(isFirst) : line.weldOnOtherSide(isFirst);
}

// Without data the weld is taken away; with default data there is a new one whose type the caller
// has to set.
void WeldSideControls::SetWeld(bool isFirst, const std::optional<ZExWeldData>& weld)
{
    ZExCSubWelding line = m_dialog.GetSubWelding();
    if (ShowsArrowSide())
        line.setWeldOnArrowSide(weld, isFirst);
    else
        line.setWeldOnOtherSide(weld, isFirst);
}

void WeldSideControls::RemoveWelds()
{
    SetWeld(true, std::nullopt);
}

// Builds the palette anew for the shown line and selects the symbol of its first weld. If that
// symbol isn't among those offered, "none" stays selected.
void WeldSideControls::InitWelds()
{
    std::vector<QVxBitmapMenu::BitmapInfo> items{kNoWeldItem};
    UINT initial = IDB_WELD_NONE;
    const ZExCWeld current = GetWeld(true);
    for (const ZExCSymbolDesc& symbol :
         ZExWeldSymbolHelper::getWelds(m_dialog.GetSubWelding(), ShowsArrowSide() ? ZExWeldSymbolHelper::ArrowSide
                                                                                  : ZExWeldSymbolHelper::OtherSide)) {
        const UINT bitmap = QVxWeldSymbolRc::GetWeldSymbolBmpId(&symbol);
        constexpr UINT kSmallest = 1000; // others are no pictures of symbols
        if (bitmap <= kSmallest)
            continue;
        if (current && symbol.type == current.weldType() && symbol.group == current.group())
            initial = bitmap;
        // The value holds the group in the upper 16 bits and the type in the lower ones: group 2
        // with type 5 gives 0x20005. A type above 0xFFFF would run into the group.
        items.push_back({.bitmapId = bitmap,
                         .tooltipId = QVxWeldSymbolRc::GetWeldSymbolStringId(&symbol),
                         .value = uint32_t(symbol.group) << 16 | symbol.type,
                         .isFlipped = symbol.shouldBeFlipped()});
    }
    // About as many columns as rows, "none" included: 17 items give 4 columns. The count has to be
    // read before the items are moved into the palette below.
    m_palette.SetColumns(std::max(1, int(std::sqrt(double(items.size())))));
    m_palette.SetFillOrder(0);
    m_palette.ShowDropArrow(false);
    m_palette.SizeToFirstBitmap(true);
    m_palette.SetBitmapIds(std::move(items), initial);
    // Only after the palette has its new selection, or the presets would get the old one.
    m_dialog.PassValueToPresets(int(m_ids.symbol));
    Refresh();
}

// Takes the bitmap and looks up type and group among the symbols that the line allows. A bitmap
// that isn't there, such as that of "none", leaves type 0, which removes the weld.
void WeldSideControls::PickSymbol(UINT bitmapId)
{
    ZExCSubWelding line = m_dialog.GetSubWelding();
    if (!line)
        return;
    const bool isArrowSide = ShowsArrowSide();
    uint32_t type = 0;
    int group = 0;
    for (const ZExCSymbolDesc& symbol : ZExWeldSymbolHelper::getWelds(
             line, isArrowSide ? ZExWeldSymbolHelper::ArrowSide : ZExWeldSymbolHelper::OtherSide))
        if (QVxWeldSymbolRc::GetWeldSymbolBmpId(&symbol) == bitmapId) {
            type = symbol.type;
            group = symbol.group;
        }

    m_dialog.Record(isArrowSide ? kArrowWeld : kOtherWeld, type, {{kGroup, int32_t(group)}});
    if (type == 0)
        RemoveWelds();
    else {
        // A weld that is there already is kept and only gets another type; an empty side needs one
        // first.
        if (!GetWeld(true))
            SetWeld(true, ZExWeldData());
        GetWeld(true).setWeldType(type, group);
        // A reference symbol speaks for both sides, so the opposite row loses its welds, and that
        // is recorded as an edit of its own with type 0.
        if (ZExWeldCatalog::IsReferenceSymbol(type)) {
            WeldSideControls& other = m_dialog.GetRow(m_side == Top ? Bottom : Top);
            other.RemoveWelds();
            m_dialog.Record(isArrowSide ? kOtherWeld : kArrowWeld, int32_t(0), {{kGroup, int32_t(group)}});
            // Without a weld, the other row leaves this palette visible. The Refresh of this row
            // further down then hides the other palette.
            other.Refresh();
        }
        // The second weld goes if the new symbol doesn't admit one in this standard; otherwise it
        // would stay in the line while its button is hidden.
        const ZExCWeldService* const service = ZExWeldSrvUtils::GetService(type, group);
        if (service && !service->AdmitsSecondWeld(m_dialog.GetStyle().GetStandard()))
            SetWeld(false, std::nullopt);
    }
    ZExWeldSymbolHelper::checkVisibility(line);
    Refresh();
    m_dialog.UpdateDialog();
}

// --- Showing them ----------------------------------------------------------------------------------------------------

void WeldSideControls::Refresh()
{
    // The order matters: the other two read what CollectValues gathers, and ApplyVisibility
    // empties hidden controls before ShowValues fills those that have a value.
    CollectValues();
    ApplyVisibility();
    ShowValues();
}

void WeldSideControls::CollectValues()
{
    // Cleared first, so that an edit that loses the focus while it is being hidden finds no value
    // in CommitValue and writes nothing.
    m_values.fill(std::nullopt);
    if (!m_dialog.GetSubWelding())
        return;
    for (const bool isFirst : {true, false}) {
        // Names the weld and the side that the values belong to, even if there is no such weld.
        m_dialog.Record(isFirst ? kPrimaryValues : kSecondaryValues, ShowsArrowSide());
        const ZExCWeld weld = GetWeld(isFirst);
        const ZExCWeldService* const service =
            weld ? ZExWeldSrvUtils::GetService(weld.weldType(), weld.group()) : nullptr;
        // Each value says at which place of the dialog it stands. A later one at the same place
        // replaces the earlier, and a place outside the array throws.
        if (service)
            for (const ZExWeldValue& value : service->GetValues(weld))
                m_values.at(size_t(value.dlgIndex())).emplace(value);
    }
}

// What no weld has is empty when it comes back.
static void ShowIf(CWnd& control, int visibility)
{
    const bool isHidden = visibility == ZExValue::Hidden;
    if (isHidden && GetFocus() == control.m_hWnd)
        control.GetParent()->SendMessage(WM_NEXTDLGCTL); // or the keyboard would stay in a control that is gone
    ZExValue::SetVisibility(&control, visibility);
    if (!isHidden)
        return;
    // A selection set by code sends no CBN_SELCHANGE, so clearing a list isn't taken for an edit
    // by the user. The last branch casts without a check: whatever is neither list, edit nor arrow
    // button has to be a CButton.
    if (auto* combo = dynamic_cast<CComboBox*>(&control))
        combo->SetCurSel(-1);
    else if (auto* edit = dynamic_cast<CEdit*>(&control))
        edit->SetWindowText({});
    else if (auto* button = dynamic_cast<QVxWeldArrowButton*>(&control))
        button->SetPressed(false);
    else
        static_cast<CButton&>(control).SetCheck(BST_UNCHECKED);
}

void WeldSideControls::ApplyVisibility()
{
    const auto visibilityOf = [&](int place) {
        // A place for which neither weld has a value counts as hidden.
        const auto& value = m_values[size_t(place)];
        return value ? int(value->visible()) : int(ZExValue::Hidden);
    };
    for (const size_t i : {0, 1}) {
        ShowIf(m_contours[i], visibilityOf(kContourPlaces[i]));
        ShowIf(m_finishings[i], visibilityOf(kFinishingPlaces[i]));
    }
    ShowIf(m_brazing, visibilityOf(ZExWeldValue::Brazing));
    for (int i = 0; i < ZExWeldValue::Positions; ++i) {
        ShowIf(m_edits[size_t(i)], visibilityOf(i));
        ShowLabels(i);
    }

    const ZExCWeld weld = GetWeld(true);
    ShowIf(m_prefix, weld.weldType() != 0 ? ZExValue::Editable : ZExValue::Hidden);
    const ZExCWeldService* const service = weld ? ZExWeldSrvUtils::GetService(weld.weldType(), weld.group()) : nullptr;
    const bool admitsSecond = service && service->AdmitsSecondWeld(m_dialog.GetStyle().GetStandard());
    ShowIf(m_secondFillet, admitsSecond ? ZExValue::Editable : ZExValue::Hidden);

    // Called on each refresh and not only when a symbol is picked, so the other palette also comes
    // back once the reference symbol is gone.
    m_dialog.GetRow(m_side == Top ? Bottom : Top)
        .HidePalette(weld && ZExWeldCatalog::IsReferenceSymbol(weld.weldType()));
}

void WeldSideControls::HidePalette(bool hide)
{
    // The other row may be asked before its controls are bound.
    if (!m_palette.m_hWnd)
        return;
    if (hide) {
        // The picture goes back to "none" and the presets are told, so that a hidden palette
        // doesn't keep a symbol that the line no longer has.
        m_palette.SetCurrentBitmap(IDB_WELD_NONE);
        m_dialog.PassValueToPresets(int(m_ids.symbol));
    }
    m_palette.ShowWindow(hide ? SW_HIDE : SW_SHOW);
}

void WeldSideControls::ShowLabels(int position)
{
    const auto& value = m_values[size_t(position)];
    const auto show = [&](UINT id, std::wstring text) {
        CWnd* const label = m_dialog.GetDlgItem(int(id) + position);
        // Not every position has a label in the dialog; those without one are skipped.
        if (!label)
            return;
        label->SetWindowText(text);
        label->ShowWindow(text.empty() ? SW_HIDE : SW_SHOW);
    };
    const std::wstring before = value ? value->prefix() : L"", behind = value ? value->suffix() : L"";
    // Control codes are replaced by what they mean, "%%c" by the diameter sign and "%%d" below by
    // the text for degrees. Other texts appear as they are, and an empty one hides its label.
    show(m_ids.before, before == L"%%c" ? L"\u00D8" : before);
    show(m_ids.behind, behind == L"%%d" ? JAxUtil::LoadJAxMessage(MSG_WELD_DEGREES) : behind);
}

void WeldSideControls::ShowValues()
{
    if (!m_dialog.GetSubWelding())
        return;
    CToolTipCtrl& toolTip = m_dialog.GetToolTip();
    for (const size_t i : {0, 1}) {
        const ZExCWeld weld = GetWeld(i == 0);
        if (const auto& finishing = m_values[size_t(kFinishingPlaces[i])]) {
            CComboBox& combo = m_finishings[i];
            toolTip.UpdateTipText(CString(finishing->tooltip()), &combo);
            // The list depends on the contour of the weld, so it has to be filled before the
            // finishing is looked up in it.
            FillFinishing(combo, weld);
            // FindStringExact ignores case, and -1 makes it search from the top. If the list is
            // empty, the count less one is -1, which selects nothing.
            if (combo.FindStringExact(-1, finishing->getString()) < 0)
                combo.SetCurSel(combo.GetCount() - 1); // the empty one
            else
                combo.SetCurSel(combo.FindStringExact(-1, finishing->getString()));
            m_dialog.PassValueToPresets(int(m_ids.finishings[i]));
        }
        if (const auto& contour = m_values[size_t(kContourPlaces[i])]) {
            SelectContour(m_contours[i], weld);
            toolTip.UpdateTipText(CString(contour->labelText()), &m_contours[i]);
            m_dialog.PassValueToPresets(int(m_ids.contours[i]));
        }
    }
    if (const auto& brazing = m_values[ZExWeldValue::Brazing]) {
        m_brazing.SetWindowText(brazing->labelText());
        m_brazing.SetCheck(GetWeld(true).brazing() ? BST_CHECKED : BST_UNCHECKED);
        m_dialog.PassValueToPresets(int(m_ids.brazing));
    }
    for (int i = 0; i < ZExWeldValue::Positions; ++i) {
        const auto& value = m_values[size_t(i)];
        if (!value)
            continue;
        JEVxPresetEdit& edit = m_edits[size_t(i)];
        edit.SetWindowText(QOBxBaseUtil::UnEscapeSpecialChars(value->getString()));
        // Reads the edit again, so the text has to be set before. Showing a value thus also writes
        // it into the weld and records it.
        CommitValue(i);
        toolTip.UpdateTipText(CString(value->tooltip()), &edit);
        m_dialog.PassValueToPresets(int(m_ids.values) + i);
    }

    // The button has no state of its own: it is down exactly when there is a second weld.
    m_secondFillet.SetPressed(bool(GetWeld(false)));
    m_dialog.PassValueToPresets(int(m_ids.fillet));
    if (const ZExCWeld weld = GetWeld(true)) {
        m_prefix.SetWindowText(QOBxBaseUtil::UnEscapeSpecialChars(weld.GetPrefix()));
        m_dialog.PassValueToPresets(int(m_ids.prefix));
    }
    // Whether the identification line is allowed depends on the line of welds; if it isn't, its
    // type is set back to 0.
    if (!ZExWeldSymbolHelper::allowedIdentLine(m_dialog.GetSubWelding()))
        m_dialog.GetStyle().SetIdentLineType(0);
}

void WeldSideControls::SelectContour(QVxWeldComboBox& combo, const ZExCWeld& weld)
{
    // SelectType fails if the list lacks the type, and only then is an entry added. It stays in
    // the list, so the next call finds it and adds no second one.
    if (!weld || combo.SelectType(weld.contourType()))
        return;
    // One that the standard doesn't offer, but the weld has it.
    const auto found = std::ranges::find(m_contourDescs, weld.contourType(), &ZExCSymbolDesc::type);
    if (found == m_contourDescs.end())
        return;
    const auto [isOwned, bitmap] = QVxWeldSymbolRc::LoadDescBmp(&*found);
    if (isOwned)
        m_loaded.push_back(bitmap);
    combo.AddSymbolItem(bitmap, found->type);
    combo.SelectType(found->type);
}

void WeldSideControls::FillFinishing(CComboBox& combo, const ZExCWeld& weld)
{
    const ZExCWeldService* const contour = ZExWeldSrvUtils::GetService(weld.contourType(), ZExCSymbolDesc::Contours);
    // Without a contour service the list keeps what it had.
    if (!contour)
        return;
    combo.ResetContent();
    for (const std::wstring& name : contour->GetFinishingNames(m_dialog.GetStyle().GetStandard()))
        combo.AddString(name);
    // ShowValues takes the last entry for the empty one, so it has to be added at the end and the
    // list may not sort.
    combo.AddString({});
}

// --- What the user does ----------------------------------------------------------------------------------------------

bool WeldSideControls::OnCommand(UINT id, int notification)
{
    // The subtraction is unsigned: an id just below the first one becomes 4294967295 instead of
    // -1, so a single comparison with the size rules out both ends.
    const UINT position = id - m_ids.values;
    if (notification == EN_KILLFOCUS && position < m_edits.size())
        CommitValue(int(position));
    else if (notification == EN_KILLFOCUS && id == m_ids.prefix)
        CommitPrefix();
    else if (notification == BN_CLICKED && id == m_ids.fillet)
        OnSecondaryFillet();
    else if (notification == BN_CLICKED && id == m_ids.brazing)
        OnBrazing();
    else if (notification == CBN_SELCHANGE && (id == m_ids.contours[0] || id == m_ids.contours[1]))
        OnContour(id == m_ids.contours[0]);
    else if (notification == CBN_SELCHANGE && (id == m_ids.finishings[0] || id == m_ids.finishings[1]))
        OnFinishing(id == m_ids.finishings[0]);
    else
        return false;
    return true;
}

void WeldSideControls::CommitValue(int position)
{
    auto& value = m_values[size_t(position)];
    if (!value)
        return; // it has just been hidden
    // Positions below Secondary belong to the first weld, the rest to the second.
    m_dialog.Record(position < ZExWeldValue::Secondary ? kPrimaryValues : kSecondaryValues, int32_t(ShowsArrowSide()));
    // Escapes the text, the reverse of what ShowValues does when it fills the edit; the weld and
    // the record get the same escaped form.
    const CString text = m_dialog.GetEscaped(m_edits[size_t(position)]);
    value->setString(text);
    // The place is recorded before the value, which has no place of its own.
    m_dialog.Record(kValueIndex, int32_t(position));
    m_dialog.Record(kValue, std::wstring(text));
    m_dialog.RepaintSymbol();
}

void WeldSideControls::CommitPrefix()
{
    ZExCWeld weld = GetWeld(true);
    if (!weld)
        return;
    const CString text = m_dialog.GetEscaped(m_prefix);
    m_dialog.Record(ShowsArrowSide() ? kArrowPrefix : kOtherPrefix, std::wstring(text));
    weld.SetPrefix(text);
    m_dialog.RepaintSymbol();
}

void WeldSideControls::OnContour(bool isFirst)
{
    ZExCWeld weld = GetWeld(isFirst);
    if (!weld)
        return;
    const uint32_t type = m_contours[isFirst ? 0 : 1].GetSelectedType();
    m_dialog.Record(ShowsArrowSide() ? (isFirst ? kArrowContour : kArrowSecondContour)
                                     : (isFirst ? kOtherContour : kOtherSecondContour),
                    type);
    weld.setContourType(type);
    m_dialog.RepaintSymbol();
    // The contour decides which finishings there are, so the lists have to be filled anew.
    Refresh();
}

void WeldSideControls::OnFinishing(bool isFirst)
{
    const size_t i = isFirst ? 0 : 1;
    const int selected = m_finishings[i].GetCurSel();
    // A list without a selection has no text to read.
    if (selected < 0)
        return;
    CString text;
    m_finishings[i].GetLBText(selected, text);
    m_dialog.Record(isFirst ? kPrimaryValues : kSecondaryValues, ShowsArrowSide());
    m_dialog.Record(kValueIndex, int32_t(kFinishingPlaces[i]));
    m_dialog.Record(kValue, std::wstring(text));
    if (auto& value = m_values[size_t(kFinishingPlaces[i])]) {
        value->setString(text);
        m_dialog.PassValueToPresets(int(m_ids.finishings[i]));
        m_dialog.RepaintSymbol();
    }
}

void WeldSideControls::OnSecondaryFillet()
{
    ZExCSubWelding line = m_dialog.GetSubWelding();
    const ZExCWeldService* const service =
        ZExWeldSymbolHelper::GetSecondaryFilletService(m_dialog.GetStyle().GetStandard());
    if (!line || !service)
        return;
    m_dialog.Record(ShowsArrowSide() ? kArrowFillet : kOtherFillet, service->type, {{kGroup, int32_t(service->group)}});
    // Works as a switch: a second weld that is there is removed, otherwise a fillet is added. Both
    // leave the same record, so its meaning depends on the state before it.
    if (GetWeld(false))
        SetWeld(false, std::nullopt);
    else {
        SetWeld(false, ZExWeldData());
        GetWeld(false).setWeldType(service->type, service->group);
    }
    ZExWeldSymbolHelper::checkVisibility(line);
    m_dialog.RepaintSymbol();
    // Also sets the button, from the weld that is there now.
    Refresh();
}

void WeldSideControls::OnBrazing()
{
    ZExCWeld weld = GetWeld(true);
    if (!weld)
        return;
    // Set before it is recorded, because the recorded value is read back from the weld.
    weld.setBrazingBool(m_brazing.GetCheck() == BST_CHECKED);
    m_dialog.Record(kPrimaryValues, ShowsArrowSide());
    m_dialog.Record(kValueIndex, int32_t(ZExWeldValue::Brazing));
    m_dialog.Record(kValue, weld.GetValue(ZExWeldValue::Brazing));
    m_dialog.RepaintSymbol();
    Refresh();
}
