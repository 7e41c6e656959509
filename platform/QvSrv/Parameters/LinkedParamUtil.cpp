#include "QvSrv/Parameters/LinkedParamUtil.h"

#include "JAx/Message.h"
#include "QvSrv/Parameters/LinkRequests.h"
#include "QvSrv/Parameters/Resources.h"
#include "QvSrv/Workbook/Resources.h"
#include "QvSrv/Workbook/Workbook.h"
#include "WyKernel/Resources.h"
#include "WyKernel/UnitEquationParser.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

#include <map>

namespace {

std::unique_ptr<QVxWorkbook> ReadWorkbook(const ZOxSceneDoc& document, uint32_t container)
{
    ZOxOleClientItem* item = document.GetCntrItem(container);
    return item && !item->IsRemoved() && item->CreateProxy().IsOk()
               ? LibXLUtil::CreateBook(item->IsLink() ? item->GetDisplayName(true) : item->GetProxy())
               : nullptr;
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

    JAxResult Take(const WorkbookRow& row, TQuRef<KYxScalar>& parameter) const
    {
        KYxUnitComplex unit, unitOfValue;
        const bool hasUnit = !row.unit.empty();
        if (row.withoutValue)
            return JAxResult(MSG_QV_CELL_WITHOUT_VALUE, {row.withoutValue->GetText()});
        if (hasUnit && !KYxUnitUtil::ParseUnit(row.unit, unit))
            return JAxResult(MSG_QV_PARAMETER_NO_UNIT, {row.unit});
        const std::wstring text = InLocalForm(row.equation);
        double value = 0;
        if (KYxUnitUtil::IsValidEqn(text, value, m_fragment.GetUnitManager(), TQuRef<KYxFragment>(&m_fragment),
                                    hasUnit ? &unit : nullptr, &unitOfValue, false) == KYxUnitUtil::NotAnEquation)
            return JAxResult(MSG_KY_NO_EXPRESSION, {row.equation});
        if (!hasUnit)
            unit = unitOfValue;
        if (unit.BaseType() != unitOfValue.BaseType())
            return JAxResult(MSG_KY_WRONG_UNIT, {unit.GetText(), unitOfValue.GetText()});
        const JAxResult error = parameter ? Change(parameter, text, unit) : Make(row.name, text, unit, parameter);
        if (error.IsOk())
            parameter->SetComment(row.comment);
        return error;
    }

private:
    // Numbers of workbooks have a point.
    std::wstring InLocalForm(std::wstring text) const
    {
        const bool isNumber = text.find_first_not_of(L"+-.0123456789") == std::wstring::npos;
        if (isNumber && !m_fragment.GetUnitManager()->DisplaySettings().decimalPoint)
            std::ranges::replace(text, L'.', L',');
        return text;
    }

    JAxResult Make(const std::wstring& name, const std::wstring& text, const KYxUnitComplex& unit,
                   TQuRef<KYxScalar>& parameter) const
    {
        TQuRef<KYxReal> real;
        const JAxResult error = m_fragment.NewUserParameter(m_fragment.GetFreeName(name), text, unit, real);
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
        JAxResult error;
        if (unit.BaseType() != real->GetUnit().BaseType())
            error = real->SetValue(real->GetNominalValue()); // a plain number takes any unit, and nobody has to follow
        if (error.IsOk())
            error = real->SetUnit(unit);
        return error.IsOk() ? real->SetEquation(text) : error;
    }

    KYxFragment& m_fragment;
};

std::vector<WorkbookRow> GetRows(const QVxWorkbook& book, const QVxCellPlace& start)
{
    std::vector<WorkbookRow> rows;
    const QVxWorksheet& sheet = book.front();
    const auto get = [&](uint32_t row, uint32_t column) { return sheet.GetText({row, start.column + column}); };
    for (uint32_t row = start.row; !get(row, 0).empty() || sheet.LacksValue({row, start.column}); ++row) {
        rows.push_back({get(row, 0), get(row, 1), get(row, 2), get(row, 3)});
        for (uint32_t column = start.column; column < start.column + 3 && !rows.back().withoutValue; ++column)
            if (const QVxCellPlace place{row, column}; sheet.LacksValue(place))
                rows.back().withoutValue = place;
    }
    return rows;
}

// Rows name each other as the workbook does, where the document may have had parameters of these names. The last ones
// come first: the new name of a row may be the old one of a later row.
std::wstring WithNamesOfDocument(std::wstring equation, const std::vector<KYxExternalParameter>& entries)
{
    for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry)
        if (entry->parameter && entry->parameter->GetName() != entry->name)
            equation = KYxUnitEquationParser::ReplaceName(equation, entry->name, entry->parameter->GetName());
    return equation;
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
    return owner && item && owner->GetExternalParamMgr()->FindFolder(item->GetItemNumber());
}

JAxResult QVxLinkedParamUtil::CreateFromFile(ZOxSceneDoc& document, bool isLink, const std::wstring& file,
                                             const std::wstring& startCell)
{
    QVxCreateParamFolderReq request(file, isLink, startCell);
    return document.ProcessChangeRequest(request);
}

JAxResult QVxLinkedParamUtil::ReadFolder(ZOxSceneDoc& document, KYxExternalParamFolder& folder, bool isNew)
{
    const std::optional<QVxCellPlace> start = QVxCellPlace::FromText(folder.GetStartCell());
    if (!start)
        return JAxResult(MSG_QV_NO_CELL, {folder.GetStartCell()});
    const std::unique_ptr<QVxWorkbook> book = ReadWorkbook(document, folder.GetZOxContainerHandle());
    std::vector<WorkbookRow> rows = book ? GetRows(*book, *start) : std::vector<WorkbookRow>();
    if (isNew && !book)
        return JAxResult(MSG_QV_NO_WORKBOOK, {GetFolderFileName(document, folder.GetZOxContainerHandle(), true)});
    if (isNew && rows.empty())
        return JAxResult(MSG_QV_NO_PARAMETERS_AT_CELL, {folder.GetStartCell()});

    std::vector<KYxExternalParameter> before = folder.GetEntries(), entries;
    std::erase_if(before, [](const KYxExternalParameter& each) { return !each.parameter; });
    std::vector<size_t> open; // rows that are still to be read
    for (size_t i = 0; i < rows.size(); ++i) {
        KYxExternalParameter& entry = entries.emplace_back(rows[i].name);
        if (const auto known = std::ranges::find(before, entry.name, &KYxExternalParameter::name);
            known != before.end()) {
            entry = *known;
            before.erase(known);
        }
        if (!entry.parameter || entry.parameter->IsLinkedParameter()) // otherwise the user has broken its link
            open.push_back(i);
    }
    // A row may name a later one. So what failed is tried again as long as others succeed.
    const RowReader reader(*KYxDesignUnit::Of(document.GetTQuDb())->GetFragment());
    std::map<size_t, JAxResult> faults;
    bool waits = true; // for new rows, whose names may mean something else in the document
    const auto take = [&](size_t i) {
        WorkbookRow row = rows[i];
        if (waits && std::ranges::any_of(entries, [&](const KYxExternalParameter& each) {
                return !each.parameter &&
                       KYxUnitEquationParser::ReplaceName(row.equation, each.name, {}) != row.equation;
            }))
            return false;
        row.equation = WithNamesOfDocument(WithNamesOfDocument(row.equation, before), entries);
        faults[i] = reader.Take(row, entries[i].parameter);
        if (faults[i].IsOk())
            entries[i].parameter->SetBroken(false);
        return faults[i].IsOk();
    };
    while (std::erase_if(open, take) > 0 || std::exchange(waits, false))
        ;
    JAxResult refused; // the first row that can't be read any more
    for (const size_t i : open) {
        const TQuRef<KYxScalar>& parameter = entries[i].parameter;
        if (!refused.IsError() && !(parameter && parameter->IsBrokenParameter()))
            refused =
                JAxResult(MSG_QV_BAD_ROW, {std::to_wstring(start->row + i + 1), rows[i].name, faults[i].GetString()});
        if (parameter)
            parameter->SetBroken(true);
    }
    if (isNew && refused.IsError())
        return refused;
    std::erase_if(entries, [](const KYxExternalParameter& each) { return !each.parameter; });
    for (const KYxExternalParameter& lost : before) {
        lost.parameter->SetBroken(lost.parameter->IsLinkedParameter());
        entries.push_back(lost);
    }
    folder.SetEntries(entries);
    refused.PostResult();
    return {};
}

void QVxLinkedParamUtil::ReleaseFolder(const TQuRef<KYxExternalParamFolder>& folder)
{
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
    for (const TQuRef<KYxExternalParamFolder>& folder : owner->GetExternalParamMgr()->GetFolders())
        if (const ZOxOleClientItem* item = document.GetCntrItem(folder->GetZOxContainerHandle());
            item && item->IsLink())
            ReadFolder(document, *folder);
    if (const auto component = TQuRefCast<KYxComponent>(owner))
        component->Update().PostResult();
}

static const ZOxDocumentPart linkedParameters({}, &QVxLinkedParamUtil::ReadLinkedFolders);
