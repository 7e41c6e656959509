// How the tool measures and shows: the user's choices, and where everything stands in the panel.
#include "Command/Measure/UIMMeasureDialog.h"

#include "Command/Measure/MeasureCmd.h"
#include "Command/Measure/Resources.h"
#include "Control/ValueEntry/UCS/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "MFC/Menu.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "QvSrv/Measure/Measurement.h"
#include "Windows/Controls/ListBox.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/WorkFeature/UCS.h"

#include <algorithm>

namespace {
// Both an index in the precision list and the mark for results without decimals. It must equal the
// number of entries that FillPrecisions adds, as ReadUnitSettings puts its own entry right behind
// them.
constexpr int kFractions = 9; // the entry behind the decimals

struct MeasureItem
{
    UINT id;
    const wchar_t* name;
};
constexpr MeasureItem kChoices[] = {
    {IDC_MEASURE_PRIORITY, L"IDC_MEASURE_SELECTION_PRIORITY_SELECTOR"},
    {IDC_MEASURE_PRECISION, L"IDC_MEASURE_PRECISION_SELECTOR"},
    {IDC_MEASURE_ANGLE_PRECISION, L"IDC_MEASURE_ANGLE_PRECISION_SELECTOR"},
    {IDC_MEASURE_DUAL_UNIT, L"IDC_MEASURE_UNITS_SELECTOR"},
    {IDC_MEASURE_UCS, L"IDC_MEASURE_UCS_SELECTOR"},
};
// In the order of kTitles in Arrange, which pairs them by index.
constexpr MeasureItem kResultTables[] = {
    {IDC_MEASURE_RESULTS, L"IDC_MEASURE_RESULT_TABLE"},
    {IDC_MEASURE_FIRST, L"IDC_MEASURE_SELECTION_ONE_TABLE"},
    {IDC_MEASURE_SECOND, L"IDC_MEASURE_SELECTION_TWO_TABLE"},
    {IDC_MEASURE_THIRD, L"IDC_MEASURE_SELECTION_THREE_TABLE"},
};
constexpr MeasureItem kTotalTables[] = {
    {IDC_MEASURE_TOTAL_DISTANCE, L"IDC_ACCUMULATED_DISTANCE_TABLE"},
    {IDC_MEASURE_TOTAL_ANGLE, L"IDC_ACCUMULATED_ANGLE_TABLE"},
    {IDC_MEASURE_TOTAL_AREA, L"IDC_ACCUMULATED_AREA_TABLE"},
    {IDC_MEASURE_TOTAL_VOLUME, L"IDC_ACCUMULATED_VOLUME_TABLE"},
    {IDC_MEASURE_TOTAL_MASS, L"IDC_ACCUMULATED_MASS_TABLE"},
};
constexpr MeasureItem kOtherItems[] = {
    {IDC_MEASURE_RESET, L"IDC_MEASURE_RESET_BTN"},
    {IDC_MEASURE_RESULTS_TITLE, L"IDC_MEASURE_RESULTS_EXPANDER"},
    {IDC_MEASURE_FIRST_TITLE, L"IDC_MEASURE_SELECTION_ONE_EXPANDER"},
    {IDC_MEASURE_SECOND_TITLE, L"IDC_MEASURE_SELECTION_TWO_EXPANDER"},
    {IDC_MEASURE_THIRD_TITLE, L"IDC_MEASURE_SELECTION_THREE_EXPANDER"},
    {IDC_MEASURE_TOTALS_TITLE, L"IDC_MEASURE_ACCUMULATED_PROPERTIES_EXPANDER"},
};

// In the order in which they are offered.
constexpr int kDualUnits[] = {DualUnit::None,       DualUnit::Inch,       DualUnit::Foot,  DualUnit::FractionalFoot,
                              DualUnit::Centimetre, DualUnit::Millimetre, DualUnit::Metre, DualUnit::Micron};

CString GetDualUnitName(int code)
{
    // These two can't take their text from a unit: GetUnit has none for the first, and for the
    // second only the plain foot, which would read like the entry before it.
    return code == DualUnit::None             ? JAx::LoadNamedMessage(L"MeasureNoDualUnit")
           : code == DualUnit::FractionalFoot ? JAx::LoadNamedMessage(L"MeasureFractionalFoot")
                                              : DualUnit::GetUnit(code).GetText();
}

// An index in the priority list is an index in both of these arrays, so they must change together.
// Distance has to stay last, because ShowPriority falls back to the last entry.
constexpr uint32_t kPriorities[] = {QVxMeasurement::ComponentDistance, QVxMeasurement::PartDistance,
                                    QVxMeasurement::Distance};
constexpr const wchar_t* kPriorityNames[] = {L"MeasurePriorityComponent", L"MeasurePriorityPart",
                                             L"MeasurePriorityFaceEdge"};
} // namespace

KYxUnitSimple DualUnit::GetUnit(int code)
{
    // Fractional feet are feet as far as conversion goes and differ only in how they are written.
    // None, like an unknown code, gives a default unit.
    switch (code) {
    case Inch:
        return {KYxUnitSimple::Inch};
    case Foot:
    case FractionalFoot:
        return {KYxUnitSimple::Foot};
    case Centimetre:
        return {KYxUnitSimple::Metre, 0.01};
    case Millimetre:
        return {KYxUnitSimple::Metre, 0.001};
    case Metre:
        return {KYxUnitSimple::Metre};
    case Micron:
        return {KYxUnitSimple::Micron};
    default:
        return {};
    }
}

BEGIN_MESSAGE_MAP(QVxUIMMeasureDialog, QVxUIMDialog)
ON_BN_CLICKED(IDC_MEASURE_RESET, OnResetClicked)
ON_CBN_SELCHANGE(IDC_MEASURE_PRIORITY, OnPriorityChanged)
ON_CBN_SELCHANGE(IDC_MEASURE_PRECISION, OnLinearPrecisionChanged)
ON_CBN_SELCHANGE(IDC_MEASURE_ANGLE_PRECISION, OnAnglePrecisionChanged)
ON_CBN_SELCHANGE(IDC_MEASURE_DUAL_UNIT, OnDualUnitChanged)
ON_CBN_SELCHANGE(IDC_MEASURE_UCS, OnCoordinateSystemChanged)
ON_WM_SIZE()
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

// --- Life ------------------------------------------------------------------------------------------------------------

QVxUIMMeasureDialog::QVxUIMMeasureDialog(QVxMeasureDlgState* state)
    : QVxUIMDialog(L"Measure", IDD_MEASURE, state), m_state(state)
{
    for (const MeasureItem& choice : kChoices)
        DescribeItem(int(choice.id), JEVxItemClass::ComboBox, choice.name);
    for (const MeasureItem& table : kResultTables)
        DescribeItem(int(table.id), JEVxItemClass::Table, table.name);
    for (const MeasureItem& table : kTotalTables)
        DescribeItem(int(table.id), JEVxItemClass::Table, table.name);
    // The reset button is the only one here that isn't a label.
    for (const MeasureItem& item : kOtherItems)
        DescribeItem(int(item.id), item.id == IDC_MEASURE_RESET ? JEVxItemClass::Button : JEVxItemClass::Label,
                     item.name);
}

QVxUIMMeasureDialog::~QVxUIMMeasureDialog()
{
    // Done here and not left to the base class, whose destructor could no longer reach the
    // overrides of this class.
    Close();
}

std::span<const QVxDialogContextualCommandPair> QVxUIMMeasureDialog::GetContextualCommands() const
{
    // Static, because the returned span only refers to the array.
    static constexpr QVxDialogContextualCommandPair kCommands[] = {{IDOK, ZOX_CONTEXTUAL_OK, true, 0}};
    return kCommands;
}

ZOxSceneDoc* QVxUIMMeasureDialog::GetDocumentHandle() const
{
    return m_state->GetActiveDocument();
}

BOOL QVxUIMMeasureDialog::OnInitDialog()
{
    const BOOL result = QVxUIMDialog::OnInitDialog();
    // All tables begin with the same three label columns and differ in the buttons behind them:
    // results can be added or subtracted, totals deleted.
    const auto setColumns = [&](UINT id, std::initializer_list<JEVxTable::Column> buttons) {
        std::vector<JEVxTable::Column> columns{{L"", JEVxItemClass::Label, 120},
                                               {L"", JEVxItemClass::Label, 0},
                                               {L"", JEVxItemClass::Label, 0, JEVxTable::Press, false}};
        columns.insert(columns.end(), buttons);
        GetTable(id)->SetColumns(std::move(columns));
    };
    constexpr int kButton = 24;
    for (const MeasureItem& table : kResultTables)
        setColumns(table.id, {{L"", JEVxItemClass::Button, kButton, JEVxTable::Add},
                              {L"", JEVxItemClass::Button, kButton, JEVxTable::Subtract}});
    for (const MeasureItem& table : kTotalTables)
        setColumns(table.id, {{L"", JEVxItemClass::Button, kButton, JEVxTable::Delete}});
    // The order matters: ReadUnitSettings selects precisions by index and so needs the lists
    // filled, and by way of OfferDualUnits it shows or hides a column, which needs the columns set
    // above.
    FillPrecisions();
    ReadUnitSettings();
    return result;
}

void QVxUIMMeasureDialog::PostCreated()
{
    QVxUIMDialog::PostCreated();
    for (const wchar_t* name : kPriorityNames)
        SendTo(IDC_MEASURE_PRIORITY, CB_ADDSTRING, 0, JAx::LoadNamedMessage(name).c_str());
    // After the strings, since an entry can't be selected before it exists.
    ShowPriority();
    // Components and parts can be told apart only in an assembly. Elsewhere the list is filled as
    // well but stays hidden, and Arrange then moves the tables up.
    const bool isAssembly = GetDocumentHandle()->GetDocumentType() == QOxDocument::AssemblyDocument;
    for (const int id : {IDC_MEASURE_PRIORITY_TEXT, IDC_MEASURE_PRIORITY})
        GetItem(id)->ShowWindow(isAssembly ? SW_SHOW : SW_HIDE);
    FillCoordinateSystems();
    Arrange();
}

// --- Layout ----------------------------------------------------------------------------------------------------------

void QVxUIMMeasureDialog::OnSize(UINT type, int width, int height)
{
    QVxUIMDialog::OnSize(type, width, height);
    Arrange();
}

// At the bottom, where they stay beside each other. Returns how far the rest may reach.
int QVxUIMMeasureDialog::PlaceButtons(int margin)
{
    CRect client, button;
    GetClientRect(client);
    int top = client.bottom;
    for (const int id : {int(IDC_MEASURE_RESET), int(IDOK), int(IDCANCEL)}) {
        GetItem(id)->GetWindowRect(button);
        // GetWindowRect answers in screen coordinates, while MoveWindow expects those of the
        // panel. Only the top changes; the left edge and the size stay as they are.
        ScreenToClient(button);
        top = client.bottom - margin - button.Height();
        GetItem(id)->MoveWindow(button.left, top, button.Width(), button.Height());
    }
    // The top of the button placed last, which holds for the whole row as long as the buttons are
    // equally high.
    return top;
}

// Each table gets a row in turn as long as there is room. The rest can be scrolled.
std::map<const QVxUIMMeasureDialog::Table*, int> QVxUIMMeasureDialog::ShareRoom(const std::vector<Section>& sections,
                                                                                int room)
{
    std::map<const Table*, int> heights;
    // Goes round until no table has grown. With room for three rows and two tables that want three
    // rows and one, the first round gives one row to each, the second gives the first table
    // another, and the third finds no room and ends it: two rows and one.
    for (bool hasGrown = true; hasGrown;) {
        hasGrown = false;
        for (const Section& section : sections)
            for (const Table* table : section.tables)
                if (int& height = heights[table];
                    height == 0 || (height < table->GetWantedHeight() && room >= Table::kRowHeight)) {
                    // A table that is new to the map starts at 0 and gets its first row even
                    // without room, so none vanishes and room may fall below zero. It also means
                    // that each table has an entry, on which heights.at in Arrange relies.
                    height += Table::kRowHeight;
                    room -= Table::kRowHeight;
                    hasGrown = true;
                }
    }
    return heights;
}

void QVxUIMMeasureDialog::Arrange()
{
    // WM_SIZE can arrive while the window is still being created. One table is looked up on behalf
    // of all.
    if (!GetTable(IDC_MEASURE_TOTAL_MASS))
        return; // not yet, or not any more
    std::vector<Section> sections;
    // Tables without rows are hidden, and so is a title whose tables are all empty. Such a section
    // isn't recorded, so it takes up no room below.
    const auto addSection = [&](UINT title, std::span<const MeasureItem> tables) {
        Section section{title, {}};
        for (const MeasureItem& each : tables) {
            Table* table = GetTable(each.id);
            table->ShowWindow(table->GetRowCount() ? SW_SHOW : SW_HIDE);
            if (table->GetRowCount())
                section.tables.push_back(table);
        }
        GetItem(int(title))->ShowWindow(section.tables.empty() ? SW_HIDE : SW_SHOW);
        if (!section.tables.empty())
            sections.push_back(std::move(section));
    };
    constexpr UINT kTitles[] = {IDC_MEASURE_RESULTS_TITLE, IDC_MEASURE_FIRST_TITLE, IDC_MEASURE_SECOND_TITLE,
                                IDC_MEASURE_THIRD_TITLE};
    // Each result table is a section of its own, whereas the tables of totals share a single
    // title.
    for (size_t i = 0; i < std::size(kTitles); ++i)
        addSection(kTitles[i], std::span(kResultTables).subspan(i, 1));
    addSection(IDC_MEASURE_TOTALS_TITLE, kTotalTables);

    // One rectangle carries four measures in dialog units, so that a single call turns them into
    // pixels: 7 for the side margin, 4 for the gap, 223 - 7 = 216 for the width and 14 - 4 = 10
    // for the height of a title.
    CRect margin(7, 4, 223, 14), above;
    MapDialogRect(margin);
    const int bottom = PlaceButtons(margin.left);
    const int titleHeight = margin.Height(), gap = margin.top;
    // IsWindowVisible would also ask the parents and say no in a hidden panel. The style tells
    // what PostCreated chose for the list itself, and with it below which list the tables begin.
    const bool hasPriority = GetItem(IDC_MEASURE_PRIORITY)->GetStyle() & WS_VISIBLE; // the panel may wait unseen
    GetItem(hasPriority ? IDC_MEASURE_PRIORITY : IDC_MEASURE_UCS)->GetWindowRect(above);
    ScreenToClient(above);
    int top = above.bottom + 2 * gap;

    // What remains for rows once titles and gaps are taken off. A section with two tables costs a
    // title and three gaps: one below each table and one behind the section. The placing loop
    // below must advance by the same amounts, or the tables would run into the buttons or stop
    // short of them.
    int room = bottom - top;
    for (const Section& section : sections)
        room -= titleHeight + gap * int(section.tables.size() + 1);
    const std::map<const Table*, int> heights = ShareRoom(sections, room);
    for (const Section& section : sections) {
        GetItem(int(section.title))->MoveWindow(margin.left, top, margin.Width(), titleHeight);
        top += titleHeight;
        for (Table* table : section.tables) {
            table->MoveWindow(margin.left, top, margin.Width(), heights.at(table));
            top += heights.at(table) + gap;
        }
        top += gap;
    }
}

// --- Precision -------------------------------------------------------------------------------------------------------

int QVxUIMMeasureDialog::SendTo(UINT id, UINT message, WPARAM wParam, const wchar_t* text) const
{
    // The last parameter travels as LPARAM but is typed as text, so a message with a number there,
    // such as CB_SETITEMDATA, has to be sent directly.
    return int(SendDlgItemMessage(int(id), message, wParam, reinterpret_cast<LPARAM>(text)));
}

void QVxUIMMeasureDialog::FillPrecisions()
{
    const std::wstring digits = L"0.12345678";
    for (const UINT id : {IDC_MEASURE_PRECISION, IDC_MEASURE_ANGLE_PRECISION}) {
        SendTo(id, CB_ADDSTRING, 0, L"0");
        // Starts at three characters to skip the bare "0.". The index thus equals the number of
        // decimals: "0" is at 0, "0.1" at 1 and "0.12345678" at 8.
        for (size_t length = 3; length <= digits.size(); ++length)
            SendTo(id, CB_ADDSTRING, 0, digits.substr(0, length).c_str());
    }
}

// Which the user may change while the panel is open.
void QVxUIMMeasureDialog::ReadUnitSettings()
{
    QVxMeasurement* measurement = m_state->GetMeasurement();
    const TQuRef<KYxUnitManager> units = measurement->GetUnitManager();
    if (!units)
        return;
    const bool isImperial = QVxUnitUtil::IsImperialCurrentUnitSystem(KYxUnitContext(units));
    const std::wstring last = JAx::LoadNamedMessage(isImperial ? L"MeasureAsFractions" : L"MeasureAllDigits");
    // The last entry depends on the system of units. If its text isn't found, the list either ends
    // with that of the other system, which is deleted, or has no such entry yet, in which case the
    // deletion merely returns an error. Running this again with the same units leaves the list
    // alone.
    if (SendTo(IDC_MEASURE_PRECISION, CB_FINDSTRINGEXACT, WPARAM(-1), last.c_str()) == CB_ERR) {
        SendTo(IDC_MEASURE_PRECISION, CB_DELETESTRING, kFractions);
        SendTo(IDC_MEASURE_PRECISION, CB_ADDSTRING, 0, last.c_str());
    }

    // What the user chose last stays so.
    const KYxUnitDisplaySettings& display = units->DisplaySettings();
    // A negative number means that the user hasn't chosen. The document's precision then counts,
    // but at most 8: a document with 12 decimals selects 8, and a choice of 3 stays 3 whatever the
    // document says.
    const auto choose = [](int chosen, int ofDocument) {
        return chosen >= 0 ? chosen : std::min(ofDocument, kFractions - 1);
    };
    // Fractions are not a number of decimals, so the flag overrides whatever the state holds.
    const int linear = s_hasDecimals ? choose(m_state->GetLinearPrecision(), display.linearPrecision) : kFractions;
    const int angular = choose(m_state->GetAnglePrecision(), display.angularPrecision);
    SendTo(IDC_MEASURE_PRECISION, CB_SETCURSEL, linear);
    SendTo(IDC_MEASURE_ANGLE_PRECISION, CB_SETCURSEL, angular);
    // CB_SETCURSEL sends no notification, so the handlers don't run and the measurement must be
    // told here.
    measurement->SetDecimals(s_hasDecimals);
    measurement->SetPrecision(linear);
    measurement->SetAnglePrecision(angular);
    // Repeated with each reading, as the unit to leave out depends on the document's length unit.
    OfferDualUnits();
}

void QVxUIMMeasureDialog::SetLinearPrecision(int index)
{
    // Without a change the results needn't be shown again.
    if (SendTo(IDC_MEASURE_PRECISION, CB_GETCURSEL) == index)
        return;
    SendTo(IDC_MEASURE_PRECISION, CB_SETCURSEL, index);
    // Selecting from code doesn't send CBN_SELCHANGE, so the handler that a click would reach is
    // called by hand.
    OnLinearPrecisionChanged();
}

void QVxUIMMeasureDialog::SetAnglePrecision(int index)
{
    if (SendTo(IDC_MEASURE_ANGLE_PRECISION, CB_GETCURSEL) == index)
        return;
    SendTo(IDC_MEASURE_ANGLE_PRECISION, CB_SETCURSEL, index);
    OnAnglePrecisionChanged();
}

void QVxUIMMeasureDialog::OnLinearPrecisionChanged()
{
    const int index = SendTo(IDC_MEASURE_PRECISION, CB_GETCURSEL);
    s_hasDecimals = index != kFractions;
    // Choosing fractions leaves the last number of decimals in the state, whereas the measurement
    // gets the index in either case, together with the flag that tells how to take it.
    if (s_hasDecimals)
        m_state->SetLinearPrecision(int16_t(index));
    // The choice is stored above even when there is no measurement yet.
    if (QVxMeasurement* measurement = m_state->GetMeasurement()) {
        measurement->SetPrecision(index);
        measurement->SetDecimals(s_hasDecimals);
    }
    m_state->UpdateCursor();
    ShowAgain();
}

void QVxUIMMeasureDialog::OnAnglePrecisionChanged()
{
    const int index = SendTo(IDC_MEASURE_ANGLE_PRECISION, CB_GETCURSEL);
    m_state->SetAnglePrecision(int16_t(index));
    if (QVxMeasurement* measurement = m_state->GetMeasurement())
        measurement->SetAnglePrecision(index);
    ShowAgain();
}

// --- The second unit -------------------------------------------------------------------------------------------------

// All but the document's own. When that is the one which the user has chosen, other documents still repeat results in
// it.
void QVxUIMMeasureDialog::OfferDualUnits()
{
    const TQuRef<KYxUnitManager> units = m_state->GetMeasurement()->GetUnitManager();
    if (!units)
        return;
    const double own = units->System().Length().InternalFactor();
    // Factors are compared by their ratio and with a tolerance, as scaled units such as 0.01
    // metres aren't exact in binary. In a document in centimetres the ratio for Centimetre is 1,
    // so that entry goes. In one in feet, Foot goes but FractionalFoot stays, since it writes the
    // same length differently.
    for (const int code : kDualUnits)
        EnableDualUnit(code, code == DualUnit::None || code == DualUnit::FractionalFoot ||
                                 std::abs(DualUnit::GetUnit(code).InternalFactor() / own - 1) > 1e-9);
    const DualUnit* dual = m_state->GetDualUnit();
    // Searches from the end and stops at 0 at the latest, where None stands, since it is offered
    // in every case and comes first. A chosen unit that isn't in the list is shown as None, while
    // its code stays in the state.
    int index = dual ? SendTo(IDC_MEASURE_DUAL_UNIT, CB_GETCOUNT) - 1 : 0;
    while (index > 0 && SendTo(IDC_MEASURE_DUAL_UNIT, CB_GETITEMDATA, index) != dual->code)
        --index;
    SendTo(IDC_MEASURE_DUAL_UNIT, CB_SETCURSEL, index);
    ShowDualUnitColumn();
}

void QVxUIMMeasureDialog::EnableDualUnit(int code, bool enable)
{
    // The list holds a part of kDualUnits in the same order. The loop below stops at the first
    // entry that doesn't come before the code, which is either the code itself or the place where
    // it belongs: with None, Inch and Metre in the list, Foot gets index 2.
    const auto placeOf = [](int each) { return std::ranges::find(kDualUnits, each) - std::begin(kDualUnits); };
    const int count = SendTo(IDC_MEASURE_DUAL_UNIT, CB_GETCOUNT);
    int index = 0;
    while (index < count && placeOf(SendTo(IDC_MEASURE_DUAL_UNIT, CB_GETITEMDATA, index)) < placeOf(code))
        ++index;
    const bool isThere = index < count && SendTo(IDC_MEASURE_DUAL_UNIT, CB_GETITEMDATA, index) == code;
    // Keeps repeated calls from adding an entry twice or from deleting the neighbour that stands
    // at this index.
    if (isThere == enable)
        return;
    if (!enable) {
        SendTo(IDC_MEASURE_DUAL_UNIT, CB_DELETESTRING, index);
        return;
    }
    // CB_INSERTSTRING keeps to the given index even in a list that sorts, so the code can be
    // attached to the same index afterwards.
    SendTo(IDC_MEASURE_DUAL_UNIT, CB_INSERTSTRING, index, GetDualUnitName(code).c_str());
    SendDlgItemMessage(IDC_MEASURE_DUAL_UNIT, CB_SETITEMDATA, index, code);
}

void QVxUIMMeasureDialog::OnDualUnitChanged()
{
    if (DualUnit* dual = m_state->GetDualUnit())
        dual->code = int16_t(GetDualUnit());
    ShowDualUnitColumn();
    ShowAgain();
}

int QVxUIMMeasureDialog::GetDualUnit() const
{
    // The code is read from the entry's data, because the index of a unit shifts with the units on
    // offer.
    return SendTo(IDC_MEASURE_DUAL_UNIT, CB_GETITEMDATA, SendTo(IDC_MEASURE_DUAL_UNIT, CB_GETCURSEL));
}

void QVxUIMMeasureDialog::ShowDualUnitColumn()
{
    // The items include buttons, labels and lists too; the cast picks out the tables.
    for (const auto& item : GetItems())
        if (auto* table = dynamic_cast<Table*>(item.get()))
            table->ShowColumn(DualColumn, GetDualUnit() != DualUnit::None);
}

// --- The coordinate system -------------------------------------------------------------------------------------------

void QVxUIMMeasureDialog::FillCoordinateSystems()
{
    // Added and selected before anything below can return early, so the list always offers
    // measuring without a coordinate system. OnCoordinateSystemChanged takes index 0 for this
    // entry.
    SendTo(IDC_MEASURE_UCS, CB_ADDSTRING, 0, JAxUtil::LoadJAxMessage(MSG_NO_UCS).c_str());
    SendTo(IDC_MEASURE_UCS, CB_SETCURSEL);
    const auto* util = TQu::StaticInterfaceSet().Find<QOxUCSUtil>(JAxGuidForQOxUCSUtil);
    const TQuRef<KYxFragment> fragment = KAxDocUtil::GetFragment(GetDocumentHandle());
    std::vector<TQuRef<KYxUCS>> all;
    if (!util || !fragment || !util->GetUCSs(fragment, all).IsOk())
        return;
    for (const TQuRef<KYxUCS>& each : all)
        if (each)
            SendTo(IDC_MEASURE_UCS, CB_ADDSTRING, 0, each->GetName().c_str());
}

// Results of before are told in the new one too.
void QVxUIMMeasureDialog::OnCoordinateSystemChanged()
{
    QVxMeasurement* measurement = m_state->GetMeasurement();
    if (!measurement)
        return;
    const int index = SendTo(IDC_MEASURE_UCS, CB_GETCURSEL);
    CString name;
    GetDlgItemText(IDC_MEASURE_UCS, name);
    const auto* util = TQu::StaticInterfaceSet().Find<QOxUCSUtil>(JAxGuidForQOxUCSUtil);
    const TQuRef<KYxFragment> fragment = KAxDocUtil::GetFragment(GetDocumentHandle());
    // The list keeps only names, so the system is looked up afresh. Index 0, or a system that
    // isn't found, ends with the identity, which means the document's own coordinates.
    const TQuRef<KYxUCS> system = index > 0 && util && fragment ? util->FindUCS(fragment, name) : nullptr;
    // The inverse, because results go from the document into the coordinate system. With its
    // origin at (10, 0, 0) and its axes parallel to the document's, a point at (12, 0, 0) is told
    // as (2, 0, 0).
    measurement->SetCoordinateSystemTransformation(system ? system->GetTransform().inverse() : PkGeMatrix3d::kIdentity);
    m_state->MeasureAgain();
}

// --- The priority of distances ---------------------------------------------------------------------------------------

void QVxUIMMeasureDialog::ShowPriority()
{
    const auto* found = std::ranges::find(kPriorities, m_state->GetDistAngle());
    // A mode that isn't a priority, such as one of angles, shows the last entry.
    const auto index = found == std::end(kPriorities) ? std::size(kPriorities) - 1 : found - std::begin(kPriorities);
    SendTo(IDC_MEASURE_PRIORITY, CB_SETCURSEL, index);
}

void QVxUIMMeasureDialog::OnPriorityChanged()
{
    SetPriority(kPriorities[SendTo(IDC_MEASURE_PRIORITY, CB_GETCURSEL)]);
}

void QVxUIMMeasureDialog::SetPriority(uint32_t mode)
{
    // The mode comes before Reset, so that what is refreshed there already goes by the new one.
    // ShowPriority at the end brings the list into line when the change came from one of the
    // commands below; it sends no notification, so this doesn't run in circles.
    m_state->SetDistAngle(mode);
    Reset();
    QVxMeasureCmd::SetMeasureDisSelFilterType(mode);
    ShowPriority();
}

void QVxUIMMeasureDialog::OnFaceEdgePriority()
{
    SetPriority(QVxMeasurement::Distance);
}

void QVxUIMMeasureDialog::OnPartPriority()
{
    SetPriority(QVxMeasurement::PartDistance);
}

void QVxUIMMeasureDialog::OnComponentPriority()
{
    SetPriority(QVxMeasurement::ComponentDistance);
}

// --- Starting anew ---------------------------------------------------------------------------------------------------

void QVxUIMMeasureDialog::OnResetClicked()
{
    m_state->Restart(false);
}

void QVxUIMMeasureDialog::ResetWithRestart()
{
    CmdApplied();
    Reset();
}

// The totals stay.
void QVxUIMMeasureDialog::Reset()
{
    m_state->UpdateCursor();
    // The pre-selection set is separate from the selections cleared next, so both have to be
    // emptied.
    m_state->GetPreSelectionSet()->RemoveAll();
    m_state->ClearSelections(QVxMeasureDlgState::KeepMeasuring);
    SetNoCurrentRow();
    if (QVxMeasurement* measurement = m_state->GetMeasurement())
        measurement->RemoveMeasureResult();
    ShowResults(nullptr, nullptr, nullptr, nullptr);
    m_state->InvalidateDisplay();
}

// --- The menu --------------------------------------------------------------------------------------------------------

void QVxUIMMeasureDialog::OnContextMenu(CWnd*, CPoint screen)
{
    // No table, row or column: the menu is that of the panel, in which a single copy is greyed
    // out.
    ShowMenu(screen, nullptr, Table::kNoRow, -1);
}

// Of a row or one of its cells, or of the panel.
void QVxUIMMeasureDialog::ShowMenu(CPoint screen, Table* table, int row, int column)
{
    CMenu menu;
    menu.LoadMenu(IDM_MEASURE_ROW);
    if (!table)
        menu.EnableMenuItem(ID_MEASURE_COPY, MF_BYCOMMAND | MF_GRAYED);
    menu.CheckMenuItem(ID_MEASURE_SKETCH_LOOPS, MF_BYCOMMAND | (m_state->GetSketchLoops() ? MF_CHECKED : MF_UNCHECKED));
    // The menu runs its own message loop, during which the panel may be destroyed. The number is
    // read beforehand, because afterwards the members can't be touched until it is known that the
    // panel still exists.
    const uint64_t serial = GetSerial();
    // Remembered to compare with later: rows may come, go or move while the menu is open, and then
    // the index alone could mean another row.
    const JEVxTableRow* clicked = table ? table->GetRow(row) : nullptr;
    // TPM_RETURNCMD hands back the chosen command instead of sending WM_COMMAND. Dismissing the
    // menu gives 0, which matches none of the branches below.
    const int command = menu.GetSubMenu(0)->TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, screen.x, screen.y, this);
    if (!SerialNumber::IsAlive(serial))
        return;
    // Copies only if the clicked row still stands at its index.
    if (command == ID_MEASURE_COPY && clicked && table->IndexOfRow(clicked) == row)
        Copy(*table, row, column);
    else if (command == ID_MEASURE_COPY_ALL)
        CopyAll();
    else if (command == ID_MEASURE_SKETCH_LOOPS)
        m_state->SetSketchLoops(!m_state->GetSketchLoops());
}
