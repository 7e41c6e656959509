/*
 * Lets the user edit a surface texture symbol, with kPlaces tying each numbered place of the mark
 * to its edit and label. OnInitDialog takes the state from the derived class and builds style,
 * fonts, values and controls in the order in which they need each other. A user's change goes
 * through its handler into m_state, and Tell then informs the derived class and the command
 * target. While the dialog fills its own edits, m_isShowing keeps OnChangeEdit from taking that
 * for typing. Presets work on the same controls, and a stored preset is checked against a copy of
 * the state.
 */
#include "Command/DimensionFormat/SurfTXTDialog.h"

#include "Command/DimensionFormat/SurfaceTexture/Resources.h"
#include "Command/Text/EditUIUtil.h"
#include "Command/Weld/Resources.h"
#include "Command/Weld/WeldSymbolRc.h"
#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "MFC/DC.h"
#include "Util/DialogUtil.h"
#include "Util/StandardUIUtil.h"
#include "Windows/Drawing/SystemColors.h"
#include "tqu/Owned.h"

#include <algorithm>
#include <cmath>

namespace {
using Style = ZExSurfaceTextureStyleWrapper;
using SubType = ZExSurfTXTState::ESubType;

// An input of 0 marks a place that has a label but no edit. Places 4 and 12 are such, so the 13
// places need 11 edits, which is the size of m_edits.
struct PlaceControls
{
    UINT input, label;
};
// By the places of the values; with the newest standard both combo boxes change theirs.
constexpr PlaceControls kPlaces[ZExSurfTXTValue::Places] = {
    {39524, 39523}, {39526, 39525}, {39528, 39527}, {39522, 39521}, {0, 39531},     {39530, 39529}, {39535, 39534},
    {39537, 39536}, {39539, 39538}, {39520, 39519}, {39541, 39540}, {39679, 39678}, {0, 39680},
};
// The range serves the message map and is wider than the set of edits: it also spans labels such
// as 39521 and numbers that the table lacks. Handlers therefore look the id up with FindPlace and
// ignore -1.
constexpr UINT kFirstEdit = 39520, kLastEdit = 39679;

// By subtype.
constexpr const wchar_t* kSubTypeNames[] = {L"IDC_SURF_EDIT_SURFTEXTURE_BASIC", L"IDC_SURF_EDIT_SURFTEXTURE_REMOVALREQ",
                                            L"IDC_SURF_EDIT_SURFTEXTURE_REMOVALPROH"};

// Turns the id of an edit into its place: 39528 gives 2, while the label 39527 gives -1. An id of
// 0 must not be passed, as it would match place 4, the first one without an edit.
int FindPlace(UINT input)
{
    const auto* const found = std::ranges::find(kPlaces, input, &PlaceControls::input);
    return found == std::end(kPlaces) ? -1 : int(found - kPlaces);
}
} // namespace

// The subtype decides which values there are, so it comes before them.
class QVxSurfTXTDialog::SubTypeData : public JEVxLegacyDialogCustomData
{
public:
    // Presets see the subtype as one value under this id, although the dialog shows it as three
    // buttons.
    explicit SubTypeData(QVxSurfTXTDialog& dialog) : JEVxLegacyDialogCustomData(IDC_SURFACE_SUB_TYPE, &dialog) {}

    // The enumerator is the index, so kSubTypeNames must keep the order of ESubType. Presets hold
    // these names, and one that is renamed here is no longer recognised by Read in presets stored
    // before.
    void Show(SubType type) { SetValue(kSubTypeNames[type]); }
    static std::optional<SubType> Read(const std::wstring& name)
    {
        const auto* const found = std::ranges::find(kSubTypeNames, name);
        return found == std::end(kSubTypeNames) ? std::nullopt : std::optional(SubType(found - kSubTypeNames));
    }
};

bool QVxTextureSymbolCombo::SelectSymbol(int symbol)
{
    // The search runs from the end, so if two items carry the same number the later one is
    // selected. The blank first item carries 0.
    for (int i = GetCount() - 1; i >= 0; --i)
        if (int(GetItemData(i)) == symbol)
            return SetSelected(i);
    return false;
}

CString QVxTextureSymbolCombo::GetUniqueIdOfSelected(int index) const
{
    // The identity is the symbol's number in the model and not its position, so a preset still
    // fits when the list offers other symbols. The blank item gives "0", an index outside the list
    // an empty text.
    return index >= 0 && index < GetCount() ? std::to_wstring(int(GetItemData(index))) : std::wstring();
}

IMPLEMENT_DYNAMIC(QVxSurfTXTDialog, QVxDialog)

BEGIN_MESSAGE_MAP(QVxSurfTXTDialog, QVxDialog)
ON_WM_PAINT()
ON_CONTROL_RANGE(BN_CLICKED, IDC_SURFACE_BASIC, IDC_SURFACE_NO_REMOVAL, OnSubType)
ON_BN_CLICKED(IDC_SURFACE_TAIL, OnForceTail)
ON_BN_CLICKED(IDC_SURFACE_MAJORITY, OnMajority)
ON_BN_CLICKED(IDC_SURFACE_ALL_AROUND, OnAllAround)
ON_CBN_SELCHANGE(IDC_SURFACE_LAY, OnMachineLayCloseup)
ON_CBN_SELCHANGE(IDC_SURFACE_PROFILE_DIRECTION, OnDirOfProfileCloseup)
ON_CONTROL_RANGE(EN_SETFOCUS, kFirstEdit, kLastEdit, OnSetFocusPosition)
ON_CONTROL_RANGE(EN_CHANGE, kFirstEdit, kLastEdit, OnChangeEdit)
ON_FRAMEWORK_EVENT(ID_PICKED_CHARACTER, OnPickedCharacter)
ON_COMMAND(IDC_SURFACE_SUB_TYPE, OnSubTypeOfPreset)
ON_MESSAGE(PRESET_BEFORE_STORING, OnStorePreset)
ON_MESSAGE(PRESET_VALIDATE, OnValidatePreset)
END_MESSAGE_MAP()

QVxSurfTXTDialog::QVxSurfTXTDialog(ZOxSceneDoc* document, CCmdTarget* target, CWnd* parent)
    : QVxDialog(IDD_SURFACE_TEXTURE, target, parent), QVxDialogPresets(static_cast<CDialog&>(*this)),
      m_document(document), m_subTypeData(std::make_unique<SubTypeData>(*this)),
      m_textColor(GetSysColor(COLOR_WINDOWTEXT))
{
}

// Defined here because SubTypeData is only declared in the header, and the unique_ptr needs the
// complete class to delete it.
QVxSurfTXTDialog::~QVxSurfTXTDialog() = default;

void QVxSurfTXTDialog::EnableOKButton(bool enable)
{
    if (CWnd* const button = GetDlgItem(IDOK))
        button->EnableWindow(enable);
}

void QVxSurfTXTDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_SURFACE_BASIC, m_basic);
    DDX_Control(exchange, IDC_SURFACE_REMOVAL, m_removal);
    DDX_Control(exchange, IDC_SURFACE_NO_REMOVAL, m_noRemoval);
    DDX_Control(exchange, IDC_SURFACE_TAIL, m_tail);
    DDX_Control(exchange, IDC_SURFACE_ALL_AROUND, m_allAround);
    DDX_Control(exchange, IDC_SURFACE_MAJORITY, m_majority);
    DDX_Control(exchange, IDC_SURFACE_PICTURE, m_picture);
    DDX_Control(exchange, IDC_SURFACE_SEPARATOR, m_separator);
    // The popup is dereferenced here, so it has to exist before the base class's OnInitDialog
    // starts the data exchange.
    DDX_Control(exchange, IDC_SURFACE_CHARACTERS, *m_characters);
    // Edits are packed without the places that have none: m_edits[4] belongs to place 5, not 4.
    // Never index m_edits by place; GetEdit finds the right one by its control id.
    size_t edit = 0;
    for (const PlaceControls& place : kPlaces)
        if (place.input != 0)
            DDX_Control(exchange, int(place.input), m_edits[edit++]);
}

// --- Opening ---------------------------------------------------------------------------------------------------------

BOOL QVxSurfTXTDialog::OnInitDialog()
{
    m_state = GetSurfTXTState();
    // Without a state nothing below is set up. That is why OnPaint, PreTranslateMessage,
    // GetTextStyleWrapper and GetDraftingStandard test m_style or m_fonts first.
    if (!m_state)
        return FALSE;
    m_style.emplace(m_state);
    m_fonts.emplace(*m_style->GetTextStyle(), *m_document);
    QVxStandardUIUtil::GetAllZygdtCharacters(
        MakeCounted<ZExTextStyleWrapper>(m_style->GetTextStyle(), m_fonts->GetSymbolFont()), m_characterTable, true);
    // The popup keeps working on m_characterTable through this pointer, so the table is filled
    // first and must live as long as the popup.
    m_characters = std::make_unique<QVxCharacterPopup>(&m_characterTable);
    m_characters->SetCommandTarget(this);
    m_characters->SetCurrentFontID(m_fonts->GetTextFont());

    const JAxScopedFlag showing(m_isShowing);
    QVxDialog::OnInitDialog();
    UpdatePositionValues();
    InitEdits();
    InitButtons();
    // Must come before the combo boxes are created, because they take their rectangles from the
    // place controls, one of which may be moved here.
    ArrangeControls();

    const bool isNewest = m_style->GetDraftingStandard() == Style::kNewestIso;
    // With the newest standard the two boxes trade places: m_lay goes to the profile place and
    // m_profileDirection to the lay place. With the others m_profileDirection is never created, so
    // its m_hWnd stays null and is tested wherever the box is used.
    CreateCombo(m_lay, IDC_SURFACE_LAY, isNewest ? IDC_SURFACE_PROFILE_PLACE : IDC_SURFACE_LAY_PLACE,
                isNewest ? IDC_SURFACE_PROFILE_LABEL : IDC_SURFACE_LAY_LABEL, ZExSurfTXTSymbols::GetLays(*m_style));
    if (isNewest)
        CreateCombo(m_profileDirection, IDC_SURFACE_PROFILE_DIRECTION, IDC_SURFACE_LAY_PLACE, IDC_SURFACE_LAY_LABEL,
                    ZExSurfTXTSymbols::GetProfileDirections());
    // The place controls only lend their rectangles, which the combo boxes now cover.
    for (const UINT place : {IDC_SURFACE_LAY_PLACE, IDC_SURFACE_PROFILE_PLACE})
        GetDlgItem(int(place))->ShowWindow(SW_HIDE);

    ShowValues();
    ShowButtons();
    CToolTipCtrl& toolTip = GetToolTip();
    constexpr int kTipWidth = 350;
    toolTip.SetMaxTipWidth(kTipWidth);
    // Places without an input on this standard get no tip, neither on the input nor on the label.
    for (const auto& value : m_values)
        if (CWnd* const input = value ? GetInput(value->dlgIndex()) : nullptr) {
            toolTip.AddTool(input, CString(value->tooltip()));
            toolTip.AddTool(GetDlgItem(int(kPlaces[value->dlgIndex()].label)), CString(value->tooltip()));
        }
    // Comes last, since it sets up the combo boxes created above and needs their windows.
    CreatePresets();
    return TRUE;
}

void QVxSurfTXTDialog::InitEdits()
{
    for (QVxSimpleCachedRichText& edit : m_edits) {
        // A rich edit sends no EN_CHANGE unless its event mask asks for it; without ENM_CHANGE,
        // OnChangeEdit would not hear of typing.
        edit.SetEventMask(ENM_CHANGE | ENM_UPDATE | ENM_SCROLL | ENM_KEYEVENTS | ENM_REQUESTRESIZE | ENM_SELCHANGE |
                          ENM_PROTECTED);
        edit.SetBackgroundColor(FALSE, GetSysColor(COLOR_WINDOW));
        edit.SetTextColor(m_textColor);
        edit.SetTextFont(m_style->GetTextStyle()->GetFontFace());
    }
}

void QVxSurfTXTDialog::InitButtons()
{
    const struct
    {
        QojButton& button;
        UINT bitmap;
        uint32_t tip;
    } buttons[] = {
        {m_basic, IDB_SURFACE_BASIC, MSG_SURFACE_BASIC},
        {m_removal, IDB_SURFACE_REMOVAL, MSG_SURFACE_REMOVAL},
        {m_noRemoval, m_style->IsRemovalBySymbol() ? IDB_SURFACE_NO_REMOVAL : IDB_SURFACE_NO_REMOVAL_CIRCLE,
         MSG_SURFACE_NO_REMOVAL},
        {m_tail, IDB_SURFACE_TAIL, MSG_SURFACE_TAIL},
        {m_allAround, IDB_SURFACE_ALL_AROUND, MSG_SURFACE_ALL_AROUND},
    };
    for (const auto& [button, bitmap, tip] : buttons) {
        button.SetBitmap(bitmap, RGB(255, 0, 255));
        GetToolTip().AddTool(&button, CString(JAxUtil::LoadJAxMessage(tip)));
    }
    GetToolTip().AddTool(m_characters.get(), CString(JAxUtil::LoadJAxMessage(MSG_SURFACE_CHARACTERS)));
    m_picture.SetBitmap(IDB_SURFACE_PICTURE);
    m_separator.SetOffset(2);
    // The newest standard has no button for the tail, and may forbid the all-around mark.
    // OnValidatePreset applies the same condition to presets, so the two must agree.
    if (m_style->GetDraftingStandard() == Style::kNewestIso) {
        m_tail.ShowWindow(SW_HIDE);
        m_allAround.EnableWindow(m_style->GetAllAroundEnabled());
    }
}

// Two standards place some values elsewhere.
void QVxSurfTXTDialog::ArrangeControls()
{
    const auto get = [&](UINT id) {
        CRect place;
        GetDlgItem(int(id))->GetWindowRect(place);
        ScreenToClient(&place);
        return place;
    };
    const auto move = [&](UINT id, const CRect& place) {
        GetDlgItem(int(id))->SetWindowPos(nullptr, place.left, place.top, place.Width(), place.Height(),
                                          SWP_NOZORDER | SWP_NOACTIVATE);
    };
    const auto standard = m_style->GetDraftingStandard();
    if (standard == Style::kNewestIso) {
        // Measured once, before anything moves, since 39535 is itself among the controls to move.
        // If it starts at 160 and 39679 at 100, the distance is 60: both labels shift left by 60,
        // while both edits keep their right edge and grow by 60 to the left.
        const int distance = get(39535).left - get(39679).left;
        for (const UINT label : {39534, 39536})
            move(label, get(label) - CPoint(distance, 0));
        for (const UINT input : {39535, 39537}) {
            CRect place = get(input);
            place.left -= distance;
            move(input, place);
        }
    } else if (standard == Style::kGost) {
        // One row down, taken as the step from place 8 to place 10. The lay box doesn't exist yet,
        // so its place control is moved and CreateCombo follows it.
        const CPoint distance(0, get(39541).top - get(39539).top);
        for (const UINT id : {UINT(IDC_SURFACE_LAY_LABEL), 39529u, UINT(IDC_SURFACE_LAY_PLACE), 39530u})
            move(id, get(id) + distance);
    }
}

// Fills a box with a blank item and the offered symbols. Each item's data is the symbol's number
// in the model, which GetSymbol returns and SelectSymbol looks for.
void QVxSurfTXTDialog::CreateCombo(QVxTextureSymbolCombo& combo, UINT id, UINT place, UINT after,
                                   const std::vector<ZExCSymbolDesc>& symbols)
{
    CRect rect;
    GetDlgItem(int(place))->GetWindowRect(rect);
    ScreenToClient(&rect);
    constexpr int kOpenHeight = 5; // times as high
    // The height given to a drop-down list on creation includes its open part. A place 20 high
    // makes 100 in all.
    rect.bottom = rect.top + kOpenHeight * rect.Height();
    combo.Create(CBS_DROPDOWNLIST | WS_CHILD | WS_VISIBLE | WS_VSCROLL | WS_TABSTOP, rect, this, id);
    // The order of siblings is also the tab order, so the box is put right behind its label.
    combo.SetWindowPos(GetDlgItem(int(after)), 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    combo.SetFont(GetFont());

    // Picture 0 belongs to the blank item. The loop here and the one that adds items must skip the
    // same symbols, or pictures and items would drift apart: if the second of three isn't offered,
    // the third gets picture 2 and the text "2".
    std::vector<UINT> bitmaps{IDB_SURFACE_NO_SYMBOL};
    for (const ZExCSymbolDesc& symbol : symbols)
        if (symbol.isOffered)
            bitmaps.push_back(QVxWeldSymbolRc::GetWeldSymbolBmpId(&symbol));
    combo.SetBitmaps(bitmaps, RGB(255, 255, 255));
    const auto add = [&](int image, uint32_t type, std::wstring text) {
        COMBOBOXEXITEM item;
        item.mask = CBEIF_TEXT | CBEIF_IMAGE | CBEIF_SELECTEDIMAGE | CBEIF_LPARAM;
        // -1 appends the item at the end.
        item.iItem = -1;
        item.pszText = text.data();
        item.iImage = item.iSelectedImage = image;
        item.lParam = LPARAM(type);
        combo.InsertItem(&item);
    };
    add(0, 0, L" ");
    int image = 0;
    for (const ZExCSymbolDesc& symbol : symbols)
        if (symbol.isOffered) {
            ++image;
            add(image, symbol.type, std::to_wstring(image));
        }
}

// --- Showing the state -----------------------------------------------------------------------------------------------

CWnd* QVxSurfTXTDialog::GetInput(int index)
{
    const bool isNewest = m_style->GetDraftingStandard() == Style::kNewestIso;
    if (index == ZExSurfTXTValue::Lay)
        return isNewest ? &m_profileDirection : &m_lay;
    if (index == ZExSurfTXTValue::ProfileDirection)
        return isNewest ? &m_lay : nullptr;
    return GetEdit(index);
}

QVxSimpleCachedRichText* QVxSurfTXTDialog::GetEdit(int index)
{
    // Gives null for places without an edit: their input is 0, and no edit has that id.
    return GetEditCtrlFromId(kPlaces[index].input);
}

QVxSimpleCachedRichText* QVxSurfTXTDialog::GetEditCtrlFromId(UINT id)
{
    const auto found = std::ranges::find_if(
        m_edits, [&](const QVxSimpleCachedRichText& edit) { return UINT(edit.GetDlgCtrlID()) == id; });
    return found == m_edits.end() ? nullptr : &*found;
}

SmartPtr<ZExTextStyleWrapper> QVxSurfTXTDialog::GetTextStyleWrapper() const
{
    return m_style ? MakeCounted<ZExTextStyleWrapper>(m_style->GetTextStyle(), m_fonts->GetSymbolFont()) : nullptr;
}

ZExSurfaceTextureStyleWrapper::DraftingStandard QVxSurfTXTDialog::GetDraftingStandard() const
{
    return m_style ? m_style->GetDraftingStandard() : ZExSurfaceTextureStyleWrapper::DraftingStandard();
}

// Binds one value to each place of the current state. ShowValues dereferences them all without a
// test, so this has to run first; it doesn't refresh the controls itself.
void QVxSurfTXTDialog::UpdatePositionValues()
{
    for (int i = 0; i < ZExSurfTXTValue::Places; ++i)
        m_values[size_t(i)].emplace(m_state, i);
}

void QVxSurfTXTDialog::ShowValues(int typed)
{
    // Loading an edit raises EN_CHANGE, which OnChangeEdit must not write back into the state.
    const JAxScopedFlag showing(m_isShowing);
    for (const auto& value : m_values) {
        const int index = value->dlgIndex(), visibility = value->visible();
        CWnd* const label = GetDlgItem(int(kPlaces[index].label));
        label->SetWindowText(value->labelText());
        label->ShowWindow(visibility == ZExValue::Hidden ? SW_HIDE : SW_SHOW);
        ZExValue::SetVisibility(GetInput(index), visibility);
        // The edit being typed in already holds the user's text and isn't loaded again; its label
        // and visibility are still updated. The default of -1 matches no place, so then all edits
        // are loaded.
        if (QVxSimpleCachedRichText* const edit = GetEdit(index); edit && index != typed)
            m_fonts->Load(*edit, value->getString(), m_textColor);
    }
    ShowCombo(m_lay, m_state->GetDirectionLay());
    if (m_profileDirection.m_hWnd)
        ShowCombo(m_profileDirection, m_state->GetProfileDirectionSymbol());
}

void QVxSurfTXTDialog::ShowCombo(QVxTextureSymbolCombo& combo, int symbol)
{
    // Selecting by code sends no CBN_SELCHANGE, so the presets are told explicitly. If the box
    // doesn't offer the symbol, its selection stays as it was and nothing is passed on.
    if (combo.SelectSymbol(symbol))
        PassValueToPresets(combo.GetDlgCtrlID());
}

void QVxSurfTXTDialog::ShowButtons()
{
    // The three checks derive from one subtype, so no two can be on together. The preset data gets
    // its name here too, which keeps it in step with the buttons.
    const SubType type = m_state->GetSubType();
    m_basic.SetCheck(type == SubType::Basic);
    m_removal.SetCheck(type == SubType::RemovalRequired);
    m_noRemoval.SetCheck(type == SubType::RemovalProhibited);
    m_tail.SetCheck(m_state->GetForcedTail());
    m_majority.SetCheck(m_state->GetMajority());
    m_allAround.SetCheck(m_state->GetAllAround());
    m_subTypeData->Show(type);
}

// The mark, with the values around it.
void QVxSurfTXTDialog::OnPaint()
{
    // The base class completes the painting first; the mark is then drawn over it through a client
    // DC.
    QVxDialog::OnPaint();
    if (!m_style)
        return;
    const auto get = [&](UINT id) {
        CRect place;
        GetDlgItem(int(id))->GetWindowRect(place);
        ScreenToClient(&place);
        return place;
    };
    // Positions are read from the controls on each painting, so the mark follows what
    // ArrangeControls has moved.
    const CRect beside = get(39528), above = get(39522), below = get(39535);
    // The short stroke runs 12 to the right and 21 down, which is about 60 degrees.
    const CPoint start(beside.right + 16, beside.top + 2), tip = start + CPoint(12, 21);
    const int level = (above.bottom + below.top) / 2;
    // This is the horizontal run of the long stroke, which also stands at 60 degrees: if the tip
    // lies 52 below the level, 52 / 1.732 gives 30. The level is halfway between the edits above
    // and below the line.
    const int rise = int(std::lround((tip.y - level) / std::sqrt(3.0)));

    CClientDC dc(this);
    CPen pen(PS_SOLID, 2, RGB(0, 0, 0));
    CPen* const previous = dc.SelectObject(&pen);
    dc.MoveTo(start);
    dc.LineTo(tip);
    dc.LineTo(CPoint(tip.x + rise, level));
    dc.LineTo(CPoint(below.right, level));
    if (m_style->GetDraftingStandard() == Style::kNewestIso) {
        dc.MoveTo(start + CPoint(3, -10));
        dc.LineTo(start + CPoint(21, -10));
    }
    // The pen is destroyed before the DC, being declared after it, and must not be selected any
    // more by then.
    dc.SelectObject(previous);
}

// --- What the user does ----------------------------------------------------------------------------------------------

void QVxSurfTXTDialog::Tell()
{
    OnSymbolChanged();
    QVxDialogFocusChangeData change(0, 0);
    NotifyTarget(DIALOG_FOCUS_CHANGED, &change);
}

void QVxSurfTXTDialog::SetSubType(SubType type)
{
    // The state changes first, because the buttons and the visibility of values are read back from
    // it.
    m_state->SetSubType(type);
    ShowButtons(); // one of the three is always on
    ShowValues();
    Tell();
}

void QVxSurfTXTDialog::OnSubType(UINT id)
{
    // Works only while the ids of the three buttons are consecutive and in the order of ESubType.
    SetSubType(SubType(id - IDC_SURFACE_BASIC));
}

void QVxSurfTXTDialog::OnSubTypeOfPreset()
{
    // A name that Read doesn't know counts as Basic, and ShowButtons then puts that name into the
    // preset data.
    if (const auto type = SubTypeData::Read(m_subTypeData->GetValue()))
        SetSubType(*type);
    else
        SetSubType(SubType::Basic);
}

void QVxSurfTXTDialog::OnAllAround()
{
    const bool isOn = m_allAround.GetCheck() != 0;
    m_state->SetAllAround(isOn);
    // Switching it on also forces the tail, but not while a preset is being applied, as the preset
    // has its own value for the tail. Switching it off leaves the tail alone.
    if (isOn && !(IsPresetsSupported() && PresetsSupport()->IsApplyingPreset())) {
        m_state->SetForcedTail(true);
        m_tail.SetCheck(BST_CHECKED);
        PassValueToPresets(IDC_SURFACE_TAIL);
    }
    Tell();
}

void QVxSurfTXTDialog::OnForceTail()
{
    m_state->SetForcedTail(m_tail.GetCheck() != 0);
    Tell();
}

void QVxSurfTXTDialog::OnMajority()
{
    m_state->SetMajority(m_majority.GetCheck() != 0);
    Tell();
}

void QVxSurfTXTDialog::OnMachineLayCloseup()
{
    // The selection of a greyed box must not get into the state.
    if (!m_lay.IsWindowEnabled())
        return;
    m_state->SetDirectionLay(m_lay.GetSymbol());
    Tell();
}

void QVxSurfTXTDialog::OnDirOfProfileCloseup()
{
    m_state->SetProfileDirectionSymbol(m_profileDirection.GetSymbol());
    Tell();
}

void QVxSurfTXTDialog::OnChangeEdit(UINT id)
{
    const int index = FindPlace(id);
    if (m_isShowing || index < 0)
        return;
    const std::wstring text = m_fonts->Read(*GetEdit(index));
    // Drops notifications that leave the text equal to the value, so the derived class isn't told
    // of a change that is none.
    if (text == m_values[size_t(index)]->getString())
        return;
    m_values[size_t(index)]->setString(text);
    // The value is stored before this, since a new text may alter the labels and visibility of
    // other places.
    ShowValues(index);
    PassValueToPresets(int(id));
    Tell();
}

BOOL QVxSurfTXTDialog::PreTranslateMessage(MSG* message)
{
    const auto edit = std::ranges::find(m_edits, message->hwnd, &QVxSimpleCachedRichText::m_hWnd);
    if (message->message == WM_CHAR && edit != m_edits.end() && m_fonts) {
        // Preparing the format may itself raise EN_CHANGE, which is ignored. The flag ends with
        // this block, so the character, delivered afterwards, is noticed as typing.
        const JAxScopedFlag showing(m_isShowing);
        QVxFontCodes::PrepareTyping(*edit, *message, m_fonts->GetFormat(m_textColor));
    }
    return QVxDialog::PreTranslateMessage(message);
}

void QVxSurfTXTDialog::OnSetFocusPosition(UINT id)
{
    // Remembered because the character popup takes the focus away from the edit that is to receive
    // the character.
    if (const int index = FindPlace(id); index >= 0)
        m_lastEdit = GetEdit(index);
}

BOOL QVxSurfTXTDialog::OnPickedCharacter(QVxCharDesc* character)
{
    if (!m_lastEdit || !character)
        return TRUE;
    {
        const JAxScopedFlag showing(m_isShowing);
        m_fonts->Insert(*m_lastEdit, character->character(), m_textColor,
                        !m_characters->GetMenu().GetTable().IsCurrentCommon());
    }
    // Called by hand once the flag is off again: the change made by Insert was ignored, and within
    // the block above this call would return at once.
    OnChangeEdit(UINT(m_lastEdit->GetDlgCtrlID()));
    m_lastEdit->SetFocus();
    return TRUE;
}

// --- Presets ---------------------------------------------------------------------------------------------------------

void QVxSurfTXTDialog::CreatePresets()
{
    PresetsSupportContext context{.presetsId = L"SurfaceTextureId",
                                  .currentId = m_state->GetPreset().id,
                                  .currentName = m_state->GetPreset().name,
                                  .isEditing = !m_isCreating};
    context.controls = {IDC_SURFACE_SUB_TYPE, IDC_SURFACE_TAIL, IDC_SURFACE_MAJORITY, IDC_SURFACE_ALL_AROUND};
    // The numbers are places, giving the edits 39520, 39522, 39524 and so on. Places 4 and 12 are
    // left out as they have no edit; the combo boxes are set up separately below.
    for (const int index : {9, 3, 0, 1, 2, 6, 7, 5, 8, 10, 11})
        context.controls.push_back(int(kPlaces[index].input));
    CreatePresetSupport(context);
    PresetsSupport()->RegisterCustomDataObj(m_subTypeData.get());
    PresetsSupport()->PresetsSetupComboBox(IDC_SURFACE_LAY);
    if (m_profileDirection.m_hWnd)
        PresetsSupport()->PresetsSetupComboBox(IDC_SURFACE_PROFILE_DIRECTION);
    CRect client;
    GetClientRect(client);
    PresetsSupport()->PresetsSetupControlWidth(client.Width());
    PresetsSupport()->PresetsSetupPadding(8, 5, 10, 5);
}

void QVxSurfTXTDialog::OnOK()
{
    // The preset is noted in the state before the base class ends the dialog.
    if (IsPresetsSupported())
        QVx3daEditUIUtil::RememberPreset(*m_state, PresetsSupport()->GetPresetId(), PresetsSupport()->GetPresetName());
    QVxDialog::OnOK();
}

// Greyed texts stay out of it, or it would be refused later.
LRESULT QVxSurfTXTDialog::OnStorePreset(WPARAM, LPARAM)
{
    // The test for what is left empty is the one that OnValidatePreset makes, and both have to
    // change together.
    for (const auto& value : m_values)
        if (const UINT input = kPlaces[value->dlgIndex()].input; input != 0 && value->visible() != ZExValue::Editable)
            PresetsSupport()->SetValue(int(input), {});
    return 0;
}

LRESULT QVxSurfTXTDialog::OnValidatePreset(WPARAM stored, LPARAM answer)
{
    const auto& preset = *reinterpret_cast<const JEVxPreset*>(stored);
    // A control that the preset doesn't mention reads as empty, which the checks below accept.
    const auto get = [&](UINT control) {
        const auto found = preset.values.find(int(control));
        return found == preset.values.end() ? std::wstring() : found->second;
    };
    bool isValid = get(IDC_SURFACE_ALL_AROUND) != L"True" || m_style->GetAllAroundEnabled() ||
                   m_style->GetDraftingStandard() != Style::kNewestIso;
    // Compares the stored number with those of the items, so "0" matches the blank one.
    const auto offers = [&](const QVxTextureSymbolCombo& combo, UINT id) {
        const std::wstring symbol = get(id);
        for (int i = 0; i < combo.NumberOfSelections(); ++i)
            if (combo.GetUniqueIdOfSelected(i) == symbol)
                return true;
        return symbol.empty();
    };
    isValid = isValid && offers(m_lay, IDC_SURFACE_LAY) &&
              (!m_profileDirection.m_hWnd || offers(m_profileDirection, IDC_SURFACE_PROFILE_DIRECTION));
    // What its subtype hides can't be filled.
    if (const auto type = SubTypeData::Read(get(IDC_SURFACE_SUB_TYPE))) {
        // The preset's subtype is tried on a copy, so that the symbol being edited stays
        // untouched. A text for a place that isn't editable with that subtype makes the preset
        // invalid; an unknown subtype name skips this check.
        const TQuOwned<ZExDraftingState> copy(m_state->NewCopy());
        const auto state = TQuRefCast<ZExSurfTXTState>(TQuRef<TQuIDed>(copy));
        state->SetSubType(*type);
        for (int i = 0; i < ZExSurfTXTValue::Places; ++i)
            if (kPlaces[i].input != 0 && ZExSurfTXTValue(state, i).visible() != ZExValue::Editable)
                isValid = isValid && get(kPlaces[i].input).empty();
    }
    *reinterpret_cast<JEVxPresetValidity*>(answer) = {
        isValid, isValid ? std::wstring() : JAxUtil::LoadJAxMessage(MSG_WELD_PRESET_INVALID)};
    return 1;
}
