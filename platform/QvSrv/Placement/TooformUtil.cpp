/*
 * Opens, rebuilds and stores template documents, and matches a template's parameters with the rows
 * of its size table. Opening a file renews the prompts and hangs the family table on the feature
 * as one flat list of cells. Rebuilding and storing both copy features through a translator into a
 * new part that has the units of the source. Choosing a size and finding the present one read the
 * flat list, so both must keep its row layout and its counting from 1.
 */
#include "QvSrv/Placement/TooformUtil.h"

#include "KU/Document.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/Placement/Resources.h"
#include "QvSrv/Sketch/DocumentTranslator.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Component/PartDeselUtil.h"
#include "ky/Resources.h"
#include "ky/Template/TemplateTable.h"

namespace {
// What is placed can take its values from the rows that the template has for its members.
void TakeFamilyTable(const ZOxSceneDoc& document)
{
    const TQuRef<KYxDeselTable> family = QVxPartDeselUtil::GetTableAndDefaultRow(&document);
    // Not tested for null here: OpenTemplate has already returned an error for a document without
    // such a feature.
    const TQuRef<KYxTemplateFeature> feature = KYxTemplateFeature::Of(document.GetTQuDb());
    if (!family || family->NumCols() == 0)
        return;
    std::vector<std::wstring> columns, cells;
    std::vector<TQuRef<KYxReal>> parameters;
    // A column without a node id still adds a null parameter, so that labels, parameters and cells
    // stay in step by column number.
    for (int column = 0; column < family->NumCols(); ++column) {
        const uint32_t id = family->GetColumn(column).nodeId;
        columns.push_back(family->GetColumnLabel(column));
        parameters.push_back(id ? TQuRefCast<KYxReal>(feature->GetFragment()->GetNode(id)) : nullptr);
    }
    // Row 0 is left out, so the family's row 1 comes first in the list. With 3 columns, row 2,
    // column 1 lands at (2 - 1) * 3 + 1 = 4, where FindSize looks for it. The default row needs no
    // shift for the same reason. Empty cells stay empty, because that means "leave the parameter
    // alone" later on.
    for (int row = 1; row < family->NumRows(); ++row)
        for (int column = 0; column < family->NumCols(); ++column) {
            const std::wstring& text = family->GetField(row, column).GetData();
            const TQuRef<KYxReal>& parameter = parameters[size_t(column)];
            cells.push_back(parameter && !text.empty() ? parameter->NameUnits(text) : text); // the part may have others
        }
    feature->SetTable(columns, parameters, cells, family->GetDefaultRow());
}

// They may have got other names since the template was stored.
void NameValues(const KYxTemplateFeature& feature)
{
    // The order of an argument is its index among the feature's states. Only those whose state is
    // a real parameter get a new prompt; the others keep theirs.
    for (const TQuRef<KYxTemplateArg>& arg : feature.GetArgs())
        if (const auto parameter = TQuRefCast<KYxReal>(feature.GetState(size_t(arg->GetOrder()))))
            arg->SetPrompt(JAxUtil::LoadJAxMessageN(MSG_KY_GIVE_VALUE, parameter->GetName()));
}

// For steps of the source: it has the same units.
TQuRef<KYxPart> CreatePart(ZOxSceneDoc& document, const ZOxSceneDoc* source)
{
    const TQuRef<KYxPart> part = KYxPart::Create(document.GetTQuDb());
    if (source)
        part->GetUnitManager()->SetSystem(KYxUnitManager::Of(source->GetTQuDb())->System());
    return part;
}

// An empty cell leaves the parameter as it is.
bool IsSize(const KYxReal& parameter, const std::wstring& cell)
{
    return cell.empty() ||
           KYxPartDeselUtil::IsSameValue(parameter, KYxPartDeselUtil::GetParameterText(parameter), cell);
}
} // namespace

JAxResult QVxTooformUtil::OpenTemplate(const std::wstring& path, std::unique_ptr<ZOxSceneDoc>& document)
{
    // The local pointer owns the document until all checks are passed, so an early return destroys
    // it and leaves the caller's pointer as it was.
    auto opened = std::make_unique<ZOxSceneDoc>(QOxDocument::PartDocument, FromPath(ToPath(path).filename()));
    if (const JAxResult error = opened->Open(ZOxDocManager::GetWholePath(path)); error.IsError())
        return error;
    if (!KYxTemplateFeature::Of(opened->GetTQuDb()))
        return JAxResult(MSG_QV_NO_TEMPLATE, {opened->GetTitle()});
    NameValues(*KYxTemplateFeature::Of(opened->GetTQuDb()));
    TakeFamilyTable(*opened);
    document = std::move(opened);
    return {};
}

JAxResult QVxTooformUtil::MakeTemplate(const KYxTemplateFeature& placed, std::unique_ptr<ZOxSceneDoc>& document)
{
    KYxTemplateFeature::Choice choice{.features = placed.GetFeatures(),
                                      .isPunchTool = placed.IsPunchTool(),
                                      .table = placed.GetTableArg(),
                                      .isEdited = true};
    // Parameters are gathered in the order of the arguments. For a punch tool the features of all
    // stamps are in one list, so it is cut to one share: 12 features from 3 picks leave the first
    // 4. Without picks the divisor is 1, which keeps the whole list and avoids a division by zero.
    for (size_t i = 0; i < placed.GetArgs().size(); ++i) {
        if (const auto parameter = TQuRefCast<KYxReal>(placed.GetState(i)))
            choice.parameters.push_back(parameter);
        if (placed.GetArgs()[i]->GetKind() == KYxTemplateArg::PunchTool) // the steps of the first stamp are enough
            choice.features.resize(choice.features.size() /
                                   std::max<size_t>(placed.GetArgs()[i]->GetPicks().size(), 1));
    }
    auto made = std::make_unique<ZOxSceneDoc>(QOxDocument::PartDocument, placed.GetName());
    ZOxSceneDoc* const source = KAxDocUtil::DocumentOf(&placed);
    const TQuRef<KYxPart> part = CreatePart(*made, source);
    QVxDocumentTranslator translator(source, made.get());
    translator.KeepProperties();
    if (const JAxResult error = KYxTemplateFeature::Store(choice, part, translator.Get()); error.IsError())
        return error;
    document = std::move(made);
    return {};
}

JAxResult QVxTooformUtil::StoreTemplate(const std::wstring& path, const KYxTemplateFeature::Choice& choice,
                                        std::wstring name)
{
    // Settled before the first check, because its error message names the template too. A path
    // that ends in Slot.abc gives Slot.
    if (name.empty())
        name = FromPath(ToPath(path).stem());
    // Asked before anything is built, so that a file which the document manager has open isn't
    // written over.
    if (KAxUtil::GetDocManager()->FindDocument(path))
        return JAxResult(MSG_QV_TEMPLATE_IS_OPEN, {name});
    ZOxSceneDoc document(QOxDocument::PartDocument, name);
    // The first feature stands for all of them when the source is looked up. Without features
    // there is no source, and CreatePart leaves the new part's units as they are.
    ZOxSceneDoc* const source = choice.features.empty() ? nullptr : KAxDocUtil::DocumentOf(choice.features.front());
    const TQuRef<KYxPart> part = CreatePart(document, source);
    QVxDocumentTranslator translator(source, &document);
    translator.KeepProperties();
    if (const JAxResult error = KYxTemplateFeature::Store(choice, part, translator.Get()); error.IsError())
        return error;
    // Has to come before saving, or the file would keep the old name. The document itself is local
    // and ends with this method.
    KYxTemplateFeature::Of(document.GetTQuDb())->Rename(name);
    return document.Save(path);
}

JAxResult QVxTooformUtil::ChooseSize(const KYxTemplateFeature& feature, int row)
{
    const TQuRef<KYxTemplateArg>& arg = feature.GetTableArg();
    const auto table = arg ? TQu::FindAttribute<KYxTemplateTableArgAttr>(*arg) : nullptr;
    // The row is raised to 1 at least before the subtraction, since 0 or less would wrap around as
    // size_t; the next line then refuses such a row. Row 3 of a table with 4 columns begins at
    // cell 8 and needs 12 cells in the list.
    const size_t width = table ? table->GetColumns().size() : 0, first = size_t(std::max(row, 1) - 1) * width;
    if (row < 1 || !table || first + width > table->GetCells().size())
        return JAxResult(MSG_QV_NO_TEMPLATE_SIZE, {std::to_wstring(row)});
    // Both tests are needed: a parameter may have been changed since the row became the default,
    // and then its values have to be written again.
    if (row == table->DefRow() && row == FindSize(feature))
        return {}; // the user may have written the same values in another way
    // Columns without a parameter and empty cells are passed over, so those parameters keep their
    // present values.
    std::vector<std::pair<TQuRef<KYxScalar>, std::wstring>> values;
    for (size_t column = 0; column < width; ++column)
        if (const std::wstring value = table->GetValue(first + column);
            table->GetParameters()[column] && !value.empty())
            values.emplace_back(table->GetParameters()[column], value);
    // FindSize tries this row first, so of two rows with equal values it reports the one that was
    // chosen here.
    table->SetDefRow(row);
    return KYxPartDeselUtil::ChangeParameters(std::move(values));
}

int QVxTooformUtil::FindSize(const KYxTemplateFeature& feature)
{
    const TQuRef<KYxTemplateArg>& arg = feature.GetTableArg();
    const auto table = arg ? TQu::FindAttribute<KYxTemplateTableArgAttr>(*arg) : nullptr;
    const size_t width = table ? table->GetColumns().size() : 0;
    // A row fits when no column speaks against it. Columns without a parameter and empty cells
    // don't count, so a row that has nothing else fits whatever the values are. The row must be
    // from 1 to the count below, as the index isn't checked here.
    const auto isRow = [&](int row) {
        for (size_t column = 0; column < width; ++column)
            if (const TQuRef<KYxReal>& parameter = table->GetParameters()[column];
                parameter && !IsSize(*parameter, table->GetValue(size_t(row - 1) * width + column)))
                return false;
        return true;
    };
    // Counts full rows only: 10 cells in 4 columns make 2. Without a table or columns the count is
    // 0, so nothing is divided by zero and no row is tried.
    const int count = width ? int(table->GetCells().size() / width) : 0;
    // The range is tested before isRow, which would otherwise read cells outside the list for a
    // default row of 0 or one past the end.
    if (const int row = table ? table->DefRow() : 0; row >= 1 && row <= count && isRow(row))
        return row; // others may differ in what they are called
    for (int row = 1; row <= count; ++row)
        if (isRow(row))
            return row;
    return 0;
}

TQuRef<KYxDeselTable> QVxTooformUtil::TableArgToDeselTable(const TQuRef<KYxTemplateArg>& arg)
{
    const auto source = arg ? TQu::FindAttribute<KYxTemplateTableArgAttr>(*arg) : nullptr;
    if (!source)
        return {};
    const TQuRef<KYxDeselTable> table = TQuNew<KYxXLSDeselTable>(TQu::TransientSegment());
    // Columns get a label but no node id, so they aren't tied to the parameters of the template.
    for (const std::wstring& label : source->GetColumns())
        table->AddColumn({.label = label});
    const std::vector<std::wstring>& cells = source->GetCells();
    const size_t width = source->GetColumns().size();
    for (size_t start = 0; start + width <= cells.size(); start += width)
        table->InsertRow(table->NumRows(), YAZxTableFields(cells.begin() + static_cast<ptrdiff_t>(start),
                                                           cells.begin() + static_cast<ptrdiff_t>(start + width)));
    table->SetDefaultRow(source->DefRow());
    return table;
}
