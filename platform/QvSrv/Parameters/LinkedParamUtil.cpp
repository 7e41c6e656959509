/*
 * Reads parameters from the first sheet of a linked or embedded workbook, and again when it
 * changes. GetRows makes rows of the cells, FolderReader matches them with the entries that the
 * folder had and puts them in an order in which they can be read, and RowReader makes or changes
 * one parameter for each. ReadFolder runs this as one change, stores the new entries, marks as
 * broken what lost its row, and tells the user. ReadChangedFolders compares marks of the files to
 * find out which workbooks to read again.
 */
#include "QvSrv/Parameters/LinkedParamUtil.h"

#include "JAx/Message.h"
#include "JAxShared/Util.h"
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "QvSrv/Parameters/LinkRequests.h"
#include "QvSrv/Parameters/Resources.h"
#include "QvSrv/Workbook/Resources.h"
#include "QvSrv/Workbook/Workbook.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "WyKernel/Resources.h"
#include "WyKernel/UnitEquationParser.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/Family/FamilyMember.h"
#include "tqu/TxnMgr.h"

#include <filesystem>
#include <map>
#include <set>

namespace {

// Which state of a file was read.
struct FileMark
{
    std::filesystem::file_time_type time{};
    uintmax_t size = 0;

    // A file that isn't there gives an empty mark, which ReadChangedFolders takes as nothing to
    // read.
    static FileMark Of(const std::wstring& path)
    {
        FileMark mark;
        std::error_code error;
        mark.time = std::filesystem::last_write_time(ToPath(path), error);
        mark.size = std::filesystem::file_size(ToPath(path), error);
        return error ? FileMark() : mark;
    }
    bool operator==(const FileMark&) const = default;
};

// The first question for a container makes an empty mark, so a workbook that wasn't read yet
// differs from its file and counts as changed.
FileMark& MarkOf(const ZOxSceneDoc& document, uint32_t container)
{
    static std::map<std::pair<uint64_t, uint32_t>, FileMark> marks;
    return marks[{document.GetSerial(), container}];
}

std::wstring PathOf(const ZOxOleClientItem& item) // of an embedded one the copy that programs open, or nothing
{
    return item.IsLink() ? item.GetDisplayName(true) : item.GetProxy();
}

std::unique_ptr<QVxWorkbook> ReadWorkbook(const ZOxSceneDoc& document, uint32_t container)
{
    ZOxOleClientItem* item = document.GetCntrItem(container);
    // The proxy is created before PathOf asks an embedded item for it.
    if (!item || item->IsRemoved() || item->CreateProxy().IsError())
        return nullptr;
    const std::wstring path = PathOf(*item);
    // Marked before the book is opened. If the file is saved in between, the mark is too old, and
    // the workbook is read once more instead of the change being missed.
    MarkOf(document, container) = FileMark::Of(path);
    return LibXLUtil::CreateBook(path);
}

struct WorkbookRow
{
    std::wstring name, equation, unit, comment;
    std::optional<QVxCellPlace> withoutValue{}; // the first of these cells whose formula has none
};

// What a row gives to a parameter: a new one when there is none yet.
class RowReader
{
public:
    explicit RowReader(KYxFragment& fragment) : m_fragment(fragment) {}

    // All checks come before the parameter is touched, so a bad row leaves the old value and
    // comment. If parameter is empty, a new one is made and handed back through it.
    JAxResult Take(const WorkbookRow& row, TQuRef<KYxScalar>& parameter) const
    {
        KYxUnitComplex unit, unitOfValue;
        const bool hasUnit = !row.unit.empty();
        if (row.withoutValue)
            return JAxResult(MSG_QV_CELL_WITHOUT_VALUE, {row.withoutValue->GetText()});
        if (hasUnit && !KYxUnitUtil::ParseUnit(row.unit, unit))
            return JAxResult(MSG_QV_PARAMETER_NO_UNIT, {row.unit});
        std::wstring text = InLocalForm(row.equation);
        double value = 0;
        // The text may name parameters of the fragment. What it comes out with is kept in
        // unitOfValue, for the choice and the comparison of units below.
        if (KYxUnitUtil::IsValidEqn(text, value, m_fragment.GetUnitManager(), TQuRef<KYxFragment>(&m_fragment),
                                    hasUnit ? &unit : nullptr, &unitOfValue, false) == KYxUnitUtil::NotAnEquation)
            return JAxResult(MSG_KY_NO_EXPRESSION, {row.equation});
        // A unit in the row applies to the numbers of the equation. Without one the parameter
        // takes the unit that the equation has.
        if (hasUnit)
            text = InUnitsOfRow(text, unit);
        else
            unit = unitOfValue;
        // Compares kinds of units, not the units: a row in mm may have an equation that gives
        // inches, but not one that gives an angle. Without a unit in the row both are the same,
        // and this can't fail.
        if (unit.BaseType() != unitOfValue.BaseType())
            return JAxResult(MSG_KY_WRONG_UNIT,
                             {KYxUnitUtil::DescribeUnit(unit), KYxUnitUtil::DescribeUnit(unitOfValue)});
        const JAxResult error = parameter ? Change(parameter, text, unit) : Make(row.name, text, unit, parameter);
        if (error.IsOk())
            parameter->SetComment(row.comment);
        return error;
    }

private:
    // Numbers of workbooks have a point.
    std::wstring InLocalForm(std::wstring text) const
    {
        // Only a text of nothing but digits, signs and points is changed: where the display has a
        // comma, 2.5 becomes 2,5, while Width * 2.5 stays as it is.
        const bool isNumber = text.find_first_not_of(L"+-.0123456789") == std::wstring::npos;
        if (isNumber && !m_fragment.GetUnitManager()->DisplaySettings().decimalPoint)
            std::ranges::replace(text, L'.', L',');
        return text;
    }

    // "Width + 5" means 5 mm where the row says so, whatever units the document has.
    std::wstring InUnitsOfRow(const std::wstring& text, const KYxUnitComplex& unit) const
    {
        // The unit of the row is put into a copy of the unit system, in a context that lasts for
        // this call.
        KYxUnitContext context(m_fragment.GetUnitManager());
        KYxUnitSystem system = context.System();
        system.Take(unit);
        context.SetSystem(system);
        context.SetLookupFnCtx(KYxUnitUtil::LookupIn(TQuRef<KYxFragment>(&m_fragment)));
        return KYxUnitEquationParser::NameUnits(text, context, unit);
    }

    JAxResult Make(const std::wstring& name, const std::wstring& text, const KYxUnitComplex& unit,
                   TQuRef<KYxScalar>& parameter) const
    {
        TQuRef<KYxReal> real;
        // The free name may differ from the one in the row, if the document has that already. This
        // is why FolderReader replaces names in the equations of other rows.
        const JAxResult error = m_fragment.NewUserParameter(m_fragment.GetFreeName(name), text, unit, real);
        // Follows asks for this mark. Without it the next reading would leave the parameter alone.
        if (error.IsOk())
            real->SetLinked(true);
        parameter = real;
        return error;
    }

    JAxResult Change(const TQuRef<KYxScalar>& parameter, const std::wstring& text, const KYxUnitComplex& unit) const
    {
        const auto real = TQuRefCast<KYxReal>(parameter);
        if (!real)
            return JAxResult(MSG_QV_PARAMETER_OTHER_KIND);
        return real->SetEquation(text, unit);
    }

    KYxFragment& m_fragment;
};

std::vector<WorkbookRow> GetRows(const QVxWorkbook& book, const QVxCellPlace& start)
{
    std::vector<WorkbookRow> rows;
    const QVxWorksheet& sheet = book.front();
    const auto get = [&](uint32_t row, uint32_t column) { return sheet.GetText({row, start.column + column}); };
    // Ends at the first row without a name; what stands below a gap isn't read. A name whose
    // formula has no value still counts as a row, so that it is reported instead of ending the
    // table.
    for (uint32_t row = start.row; !get(row, 0).empty() || sheet.LacksValue({row, start.column}); ++row) {
        rows.push_back({get(row, 0), get(row, 1), get(row, 2), get(row, 3)});
        // Looks at name, equation and unit, but not at the comment: with a start column of 1 at
        // the columns 1 to 3. The search ends at the first hit.
        for (uint32_t column = start.column; column < start.column + 3 && !rows.back().withoutValue; ++column)
            if (const QVxCellPlace place{row, column}; sheet.LacksValue(place))
                rows.back().withoutValue = place;
    }
    return rows;
}

// The rows of a workbook, in whatever order they stand: each is read after those that it names.
class FolderReader
{
public:
    FolderReader(KYxFragment& fragment, const std::vector<WorkbookRow>& rows,
                 const std::vector<KYxExternalParameter>& known)
        : m_reader(fragment), m_lost(known)
    {
        // Starts with all known entries that still have a parameter. Each row below takes its own
        // out, and what remains are the parameters without a row.
        std::erase_if(m_lost, [](const KYxExternalParameter& each) { return !each.parameter; });
        for (const WorkbookRow& cells : rows) {
            // Asked before the row is added, or it would find itself.
            const bool isRepeated =
                std::ranges::any_of(m_rows, [&](const Row& each) { return each.cells.name == cells.name; });
            Row& row = m_rows.emplace_back(cells, KYxExternalParameter{cells.name});
            const auto found = std::ranges::find(m_lost, cells.name, &KYxExternalParameter::name);
            if (found == m_lost.end()) {
                if (isRepeated) { // formulas that name it could mean either
                    row.fault = JAxResult(MSG_QV_ROW_REPEATED);
                    row.state = Done;
                }
                continue;
            }
            row.entry = *found;
            m_lost.erase(found);
            // The workbook has no say in this parameter any more. It keeps its value, and other
            // rows may still name it.
            if (!Follows(*row.entry.parameter))
                row.state = Done;
        }
        // The pointers are taken once all rows are there, since adding one could move the others;
        // m_rows must not grow later. Repeated rows have a fault by now and are left out, so a
        // name means its first row. A row that names itself gets its own address.
        for (Row& row : m_rows)
            for (const Row& other : m_rows)
                if (other.fault.IsOk() && KYxUnitEquationParser::Names(row.cells.equation, other.cells.name))
                    row.named.push_back(&other);
    }

    void Read()
    {
        // An unreadable workbook gives no rows either. The equations of its parameters are left
        // alone then, as they may all come back.
        if (!m_rows.empty())
            KeepLost();
        // Each round may free rows for the next. With A as B + 1 and B as 2, the first round reads
        // B, as A has to wait, and the second reads A. The third brings no news, GiveUpCircles
        // finds nothing, and the loop ends.
        for (bool hasNews = true; std::exchange(hasNews, false) || GiveUpCircles();)
            for (Row& row : m_rows) {
                const bool isFirst = row.state == Waiting;
                // A row waits as long as one that it names does. One that failed is tried again in
                // each round, since what it lacked may be there by now.
                if (row.state == Done || row.state == InCircle ||
                    (isFirst && std::ranges::any_of(row.named, &IsWaiting)))
                    continue;
                row.fault = Take(row);
                row.state = row.fault.IsOk() ? Done : Failed; // until another one could be read
                // A first attempt is news even if it fails, as it ends the waiting of others.
                // Failing again isn't, or the loop would never end.
                hasNews = hasNews || isFirst || row.state == Done;
            }
    }

    // Of each row that can't be read, unless its parameter is known to be broken.
    std::vector<JAxResult> GetFaults(uint32_t firstRow) const
    {
        std::vector<JAxResult> faults;
        for (size_t i = 0; i < m_rows.size(); ++i) {
            const Row& row = m_rows[i];
            const bool isKnown = row.entry.parameter && row.entry.parameter->IsBrokenParameter();
            // Rows count from 0 here and from 1 for the user: in a table that starts at 4, the
            // third row is told as 4 + 2 + 1 = 7. A row that only lacks another new one is left
            // out, and so is one whose parameter was broken before.
            if (row.fault.IsError() && !isKnown && !LacksOther(row))
                faults.emplace_back(MSG_QV_BAD_ROW, std::vector{std::to_wstring(firstRow + i + 1), row.cells.name,
                                                                row.fault.GetString()});
        }
        return faults;
    }

    // The names of parameters that the workbook had until now, and that something needs.
    std::wstring GetLost() const
    {
        std::wstring names;
        for (const KYxExternalParameter& each : m_lost)
            if (Follows(*each.parameter) && !each.parameter->IsBrokenParameter() && !each.parameter->CanDelete({}))
                names += (names.empty() ? L"" : L", ") + each.parameter->GetName();
        return names;
    }

    // Gives the entries for the next reading. Lost parameters stay among them, so that a row that
    // comes back under the same name finds its old parameter. A row that never got one leaves no
    // entry. Marks are cleared here too, once a row can be read again.
    std::vector<KYxExternalParameter> MarkBroken() const
    {
        std::vector<KYxExternalParameter> entries;
        for (const Row& row : m_rows)
            if (row.entry.parameter) {
                row.entry.parameter->SetBroken(row.fault.IsError());
                entries.push_back(row.entry);
            }
        for (const KYxExternalParameter& lost : m_lost) {
            lost.parameter->SetBroken(Follows(*lost.parameter));
            entries.push_back(lost);
        }
        return entries;
    }

private:
    enum EState
    {
        Waiting,
        Failed,
        InCircle, // it names itself, maybe through others
        Done
    };

    struct Row
    {
        WorkbookRow cells;
        KYxExternalParameter entry;
        std::vector<const Row*> named{};
        EState state = Waiting;
        JAxResult fault{};
    };

    // The user may have broken its link.
    static bool Follows(const KYxScalar& parameter)
    {
        // A parameter that a family member sets isn't the workbook's to change either.
        return parameter.IsLinkedParameter() && !KYxFamilyMember::Sets(parameter);
    }

    // A formula would go on following rows that are still there.
    void KeepLost() const
    {
        // Puts the present value in place of the equation: a lost Height that was Width * 2 and
        // has come to 20 stays 20 when Width changes.
        for (const KYxExternalParameter& each : m_lost)
            if (const auto real = TQuRefCast<KYxReal>(each.parameter);
                real && Follows(*real) && !real->IsBrokenParameter())
                real->SetValue(real->GetValue());
    }

    static bool IsWaiting(const Row* row) { return row->state == Waiting; }

    // It would be read if a new row could that it names.
    static bool LacksOther(const Row& row)
    {
        return row.state == Failed &&
               std::ranges::any_of(row.named, [](const Row* each) { return !each->entry.parameter; });
    }

    static bool NamesItself(const Row& row)
    {
        // The list is both the queue and the record of the rows visited, so the search ends even
        // if it runs into a circle of others. If A names B, and B and C name each other, then B
        // and C name themselves, but A doesn't.
        std::vector<const Row*> reached{&row};
        for (size_t i = 0; i < reached.size(); ++i)
            for (const Row* each : reached[i]->named)
                if (each == &row)
                    return true;
                else if (IsWaiting(each) && !std::ranges::count(reached, each))
                    reached.push_back(each);
        return false;
    }

    // Those that wait for each other keep their values, and the rest goes on with these.
    bool GiveUpCircles()
    {
        std::vector<Row*> circular;
        for (Row& row : m_rows)
            if (IsWaiting(&row) && NamesItself(row))
                circular.push_back(&row);
        // All are found before the first one changes its state. The search only goes through
        // waiting rows, so marking one at once would hide the circle from its other members.
        for (Row* row : circular) {
            row->state = InCircle;
            row->fault = JAxResult(MSG_KY_DEPENDS_ON_ITSELF, {row->cells.name});
        }
        // True means that at least one row waits no longer, so Read can't get here without end.
        return !circular.empty();
    }

    // Rows name each other as the workbook does, where the document may have had parameters of these names.
    JAxResult Take(Row& row) const
    {
        // Maps names of the workbook to those in the document. If the new row Width had to become
        // Width_1, then Width * 2 in another row is read as Width_1 * 2. The rows come after the
        // lost entries and replace them where both have a name.
        KYxUnitEquationParser::NewNames names;
        for (const KYxExternalParameter& lost : m_lost)
            names.emplace(lost.name, lost.parameter->GetName());
        for (const Row* each : row.named) {
            // The row named has failed or is in a circle, and had no parameter from before. With
            // an older one its value would serve.
            if (!each->entry.parameter)
                return JAxResult(MSG_KY_UNKNOWN_NAME, {each->cells.name});
            names.insert_or_assign(each->cells.name, each->entry.parameter->GetName());
        }
        // A copy, since the row may be tried again and has to start from the names of the
        // workbook.
        WorkbookRow cells = row.cells;
        cells.equation = KYxUnitEquationParser::ReplaceNames(cells.equation, names);
        return m_reader.Take(cells, row.entry.parameter);
    }

    RowReader m_reader;
    std::vector<Row> m_rows;
    std::vector<KYxExternalParameter> m_lost;
};

std::wstring Summarize(const std::vector<JAxResult>& faults)
{
    constexpr size_t kMostTold = 5;
    std::wstring text;
    // Of seven faults the first five get a line each, and a last line tells that there are 2 more.
    for (size_t i = 0; i < faults.size() && i < kMostTold; ++i)
        text += (i ? L"\n" : L"") + faults[i].GetString();
    if (faults.size() > kMostTold)
        text += L"\n" + JAx::LoadJAxMessage(MSG_QV_MORE_BAD_ROWS, std::to_wstring(faults.size() - kMostTold));
    return text;
}

// All parts of an assembly may have their parameters from the same workbook.
void TellOnce(const std::wstring& text)
{
    static std::set<std::wstring> waiting;
    // The same text is dropped until the posted work has run, and can be told again after that.
    // The work keeps its own copy of the text, as it runs after this call.
    if (text.empty() || !waiting.insert(text).second)
        return;
    JAxResult(MSG_QV_PARAMETER_REFUSED, {text}).PostResult();
    PostWork([text] { waiting.erase(text); });
}

void TellKept(const ZOxSceneDoc& document, const JAxResult& kept)
{
    if (kept.IsError())
        TellOnce(JAx::LoadJAxMessage(MSG_QV_LINKS_UNFIT, document.GetTitle(), kept.GetString()));
}

} // namespace

bool QVxLinkedParamUtil::VerifyStartCell(const std::wstring& cell)
{
    return QVxCellPlace::FromText(cell).has_value();
}

std::wstring QVxLinkedParamUtil::GetFolderFileName(const ZOxSceneDoc& document, uint32_t container, bool isFull)
{
    const ZOxOleClientItem* item = document.GetCntrItem(container);
    return item && !item->IsRemoved() ? item->GetDisplayName(isFull)
                                      : JAxUtil::LoadJAxMessageN(MSG_ZO_UNNAMED_ITEM, container);
}

bool QVxLinkedParamUtil::IsDuplicateLinkFolder(const ZOxSceneDoc& document, const std::wstring& file)
{
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(document.GetTQuDb());
    const ZOxOleClientItem* item = document.GetCntrItemByPath(file);
    // A workbook that is an item of the document but has no folder doesn't count.
    return owner && item && owner->GetExternalParamMgr()->FindFolder(item->GetItemNumber());
}

JAxResult QVxLinkedParamUtil::CreateFromFile(ZOxSceneDoc& document, bool isLink, const std::wstring& file,
                                             const std::wstring& startCell)
{
    QVxCreateParamFolderReq request(file, isLink, startCell);
    return document.ProcessChangeRequest(request);
}

JAxResult QVxLinkedParamUtil::ReadFolder(ZOxSceneDoc& document, KYxExternalParamFolder& folder, EReading reading)
{
    const std::optional<QVxCellPlace> start = QVxCellPlace::FromText(folder.GetStartCell());
    if (!start)
        return JAxResult(MSG_QV_NO_CELL, {folder.GetStartCell()});
    const std::wstring file = GetFolderFileName(document, folder.GetZOxContainerHandle(), true);
    const std::wstring name = FromPath(ToPath(file).filename());
    const std::unique_ptr<QVxWorkbook> book = ReadWorkbook(document, folder.GetZOxContainerHandle());
    const std::vector<WorkbookRow> rows = book ? GetRows(*book, *start) : std::vector<WorkbookRow>();
    // Only the first reading fails for this. Later a missing workbook just gives no rows, and the
    // parameters that follow it are marked as broken.
    if (reading == FirstTime && !book)
        return JAxResult(MSG_QV_NO_WORKBOOK, {file});
    if (reading == FirstTime && rows.empty())
        return JAxResult(MSG_QV_NO_PARAMETERS_AT_CELL, {folder.GetStartCell()});

    KYxFragment& fragment = *KYxDesignUnit::Of(document.GetTQuDb())->GetFragment();
    FolderReader reader(fragment, rows, folder.GetEntries());
    // All rows are changed as one. The step itself reports no error, since faults stay with their
    // rows.
    const JAxResult kept = fragment.ChangeTogether([&] {
        reader.Read();
        return JAxResult();
    });
    // Faults and lost names are asked for before MarkBroken, because both leave out what is broken
    // already. Afterwards nothing would be told; this way each loss is told once, and not at every
    // reading.
    const std::vector<JAxResult> faults = reader.GetFaults(start->row);
    if (reading == FirstTime && !faults.empty())
        return faults.front();

    const std::wstring lost = reading == SameCells ? reader.GetLost() : std::wstring();
    folder.SetEntries(reader.MarkBroken());
    if (!lost.empty() && book)
        TellOnce(JAx::LoadJAxMessage(MSG_QV_ROWS_LOST, name, lost));
    else if (!lost.empty() && JAxSharedUtil::VerifyFileExists(file)) // the status bar tells what is missing
        TellOnce(JAx::LoadJAxMessage(MSG_QV_WORKBOOK_UNREAD, name, lost));
    TellOnce(Summarize(faults));
    TellKept(document, kept);
    return {};
}

void QVxLinkedParamUtil::ReleaseFolder(const TQuRef<KYxExternalParamFolder>& folder)
{
    // The folder lists the parameters, so they are released before it is deleted.
    for (const TQuRef<KYxScalar>& each : folder->GetParameters()) {
        each->SetLinked(false);
        each->SetBroken(false);
    }
    TQuRefDeleteTarget(folder);
}

void QVxLinkedParamUtil::ReadLinkedFolders(ZOxSceneDoc& document)
{
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(document.GetTQuDb());
    if (!owner || owner->GetExternalParamMgr()->GetFolders().empty())
        return;
    const JAxResult kept = owner->GetFragment()->ChangeTogether([&] {
        // Embedded workbooks are passed over here. The result of ReadFolder isn't used, so that
        // one bad folder doesn't keep the others from being read.
        for (const TQuRef<KYxExternalParamFolder>& folder : owner->GetExternalParamMgr()->GetFolders())
            if (const ZOxOleClientItem* item = document.GetCntrItem(folder->GetZOxContainerHandle());
                item && item->IsLink())
                ReadFolder(document, *folder, SameCells);
        return JAxResult();
    });
    TellKept(document, kept);
    // Comes after all folders, so the model is updated with the values of every workbook at once.
    if (const auto component = TQuRefCast<KYxComponent>(owner))
        component->Update().PostResult();
}

void QVxLinkedParamUtil::ReadChangedFolders()
{
    if (TQuTxnMgr::GetCurrentTxn()) // a command is in the middle of a change
        return;
    for (ZOxSceneDoc* document : ZOxApp::Get()->GetAllDocuments()) {
        const TQuRef<KYxDesignUnit> owner =
            document->GetShownState() || document->IsReadOnly() ? nullptr : KYxDesignUnit::Of(document->GetTQuDb());
        if (!owner)
            continue;
        for (const TQuRef<KYxExternalParamFolder>& folder : owner->GetExternalParamMgr()->GetFolders()) {
            const uint32_t container = folder->GetZOxContainerHandle();
            const ZOxOleClientItem* item = document->GetCntrItem(container);
            const FileMark now = item && !item->IsRemoved() ? FileMark::Of(PathOf(*item)) : FileMark();
            // Nothing to read, or nothing new. ReadWorkbook sets the mark even if the book can't
            // be opened then, so a damaged file is tried again only after it has changed.
            if (now == FileMark() || now == MarkOf(*document, container))
                continue;
            const auto steps = MakeCounted<QVxEditDimensionCompositeReq>(); // with the model that goes with the values
            // The reading comes before the update of the component, which needs the new values.
            // Both are steps of one request.
            steps->AddRequest(MakeCounted<QVxEditStartCellReq>(folder));
            if (const auto component = TQuRefCast<KYxComponent>(owner))
                steps->AddRequest(MakeCounted<QVxPartialUpdateRequest>(component));
            document->ProcessChangeRequest(*steps);
        }
    }
}

// Hands ReadLinkedFolders over when it is constructed. Nothing refers to the object by name, but
// without it that method would have no caller here.
static const ZOxDocumentPart s_linkedParameters({}, &QVxLinkedParamUtil::ReadLinkedFolders);
