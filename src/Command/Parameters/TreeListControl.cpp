/*
 * Builds the rows, columns and cell looks of a tree list that shows a document's parameters under
 * folders at the root. Populate drives it: CollectFolders makes the folders in display order,
 * DistributeParameters puts parameters into the built-in ones, and AddRows turns each folder into
 * nodes. Two maps tie nodes and parameters together, one in each folder and one for the whole
 * control, and the lookups and tips read them until the next Populate clears both. CreateColumns
 * needs the widths that SetDefaultColumnWidths completes, and column visibility also depends on
 * the rules, the kind of document and the collapsed view.
 */
#include "Command/Parameters/TreeListControl.h"

#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/PreviewParameterMarker.h"
#include "Command/Parameters/Resources.h"
#include "Control/Common/ApplicationFont.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "Main/LibrarySetup.h"
#include "Pravik/UIMagnifier.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "QvSrv/SheetMetal/Util.h"
#include "WyKernel/UnitEquationParser.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZuKy/RuleStyle.h"
#include "ky/Component/Component.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Parameters/ParameterAttributes.h"
#include "ky/Parameters/ParameterConsumers.h"
#include "ky/Parameters/ParameterFolders.h"
#include "ky/Part/ClientFeature.h"
#include "ky/Part/Part.h"
#include "tqu/RepDocument.h"

#include <cwchar>

namespace {

const QVxLibrarySetup s_setUpTreeLists([] { VEQxXtraTreeList::Initialize(); }, [] {});

// COLORREF keeps red in the lowest byte, the reverse of web notation: 0x00FFFF is yellow, and
// 0x4B00FF is red 255, green 0, blue 75.
constexpr COLORREF kReadOnlyColor = 0xD1D1D1, kBrokenColor = 0x00FFFF, kWrongEquationColor = 0x4B00FF;

struct ColumnTexts
{
    // The width is a message too, so a language can bring its own; its text must begin with a
    // number, since it is read with std::stoul, which throws otherwise.
    EParametersMessage title, width;
};
// Indexed by the PARAM_ column numbers, so the order here must follow theirs. A column added to
// the enumeration without a line here would get zero for both messages, and the compiler wouldn't
// object.
constexpr ColumnTexts kColumns[PARAM_COLUMN_COUNT] = {
    {MSG_PARAM_COLUMN_NAME, MSG_PARAM_WIDTH_NAME},
    {MSG_PARAM_COLUMN_CONSUMERS, MSG_PARAM_WIDTH_CONSUMERS},
    {MSG_PARAM_COLUMN_UNIT, MSG_PARAM_WIDTH_UNIT},
    {MSG_PARAM_COLUMN_EQUATION, MSG_PARAM_WIDTH_EQUATION},
    {MSG_PARAM_COLUMN_NOMINAL_VALUE, MSG_PARAM_WIDTH_NOMINAL_VALUE},
    {MSG_PARAM_COLUMN_RULE, MSG_PARAM_WIDTH_RULE},
    {MSG_PARAM_COLUMN_TOLERANCE, MSG_PARAM_WIDTH_TOLERANCE},
    {MSG_PARAM_COLUMN_MODEL_VALUE, MSG_PARAM_WIDTH_MODEL_VALUE},
    {MSG_PARAM_COLUMN_KEY, MSG_PARAM_WIDTH_KEY},
    {MSG_PARAM_COLUMN_EXPORT, MSG_PARAM_WIDTH_EXPORT},
    {MSG_PARAM_COLUMN_COMMENT, MSG_PARAM_WIDTH_COMMENT},
};

// Six decimals, whatever the size of the number: 2.5 becomes "2.500000".
std::wstring WriteNumber(double value)
{
    wchar_t text[400]; // the longest number has 309 digits before the point
    // The size is counted in characters, not bytes. A sign, 309 digits, the point, six decimals
    // and the terminator make 318, so 400 are enough.
    std::swprintf(text, std::size(text), L"%f", value);
    return text;
}

// Indexed by the value type of a parameter. UpdateLook compares the type with the length of this
// array before it reads from it.
constexpr UINT kToleranceImages[] = {IDI_PARAM_NOMINAL, IDI_PARAM_LOWER, IDI_PARAM_UPPER, IDI_PARAM_MEDIAN};

// Gives a message for the default tolerance, the stored texts for one that is no fit, and for a
// fit the deviations worked out, or its classes when there are none.
std::wstring DescribeTolerance(const KYxReal& parameter)
{
    const KYxRealToleranceInfo& tolerance = parameter.GetTolerance();
    if (tolerance.type == KYxRealToleranceInfo::Default)
        return JAx::LoadJAxMessage(MSG_PARAM_DEFAULT_TOLERANCE);
    if (!tolerance.IsFit())
        return tolerance.upper + L" / " + tolerance.lower;
    const auto deviations = parameter.GetDeviations();
    // A fit without known deviations is shown by its classes, hole first: "H7" and "g6" give
    // "H7g6".
    if (!deviations)
        return tolerance.holeClass + tolerance.shaftClass;
    // In centimetres this is a tenth of a micrometre. The deviations are written in the
    // parameter's own unit, but the resolution stays in centimetres.
    constexpr double kResolution = 1e-5; // centimetres
    const KYxUnitContext units(parameter.GetFragment()->GetUnitManager());
    const auto write = [&](double value) {
        return QVxUnitUtil::WriteExactly(units, value, parameter.GetUnit(), kResolution);
    };
    return write(deviations->upper) + L" / " + write(deviations->lower);
}

// In which the equation is chosen, not typed.
bool IsChosen(const KYxScalar& parameter)
{
    return parameter.HasValueList() || parameter.GetScalarType() == KYxScalar::BooleanScalar;
}

std::wstring NameDocumentFolder(const KYxDesignUnit& unit)
{
    // Each step may yield null, for a unit that is no part, a part without sheet metal settings,
    // or settings without an active style; all of them end at the plain name.
    const auto* part = dynamic_cast<const KYxPart*>(&unit);
    const auto sheetMetal = part ? ZUxUtil::GetMetalBendSettings(*part) : nullptr;
    const auto style = sheetMetal ? sheetMetal->GetActiveStyle() : nullptr;
    return style ? JAx::LoadJAxMessage(MSG_PARAM_FOLDER_DOCUMENT_STYLE, style->GetStyleName())
                 : JAx::LoadJAxMessage(MSG_PARAM_FOLDER_DOCUMENT);
}

// The letters before the file's own name.
size_t CountFolders(const std::wstring& path)
{
    // Without a separator find_last_of gives npos, and npos + 1 wraps to 0, so nothing is cut off.
    // For "C:\Jobs\a.xlsx" the last separator is at 7 and the result is 8, where "a.xlsx" begins.
    return path.find_last_of(L"\\/") + 1;
}

// The file, with the model state or the member of a family whose values are copied.
std::wstring NameSource(const KYxDerivedParameterCopier& copier)
{
    // While the source document can't be reached, the stored path is all there is to show.
    const ZOxSceneDoc* source = copier.GetSourceUnit() ? KAxDocUtil::DocumentOf(copier.GetSourceUnit()) : nullptr;
    if (!source)
        return copier.GetSource();
    std::wstring member;
    const YAZxRep* rep = source->GetYAZxRep();
    // A model state that is found wins over the family member. A level of detail is also a member
    // representation, but it names no member here, so it is ruled out below.
    if (const TQuRef<ZOxModelState> state = ZOxModelState::Find(*source, copier.GetSourceState())) {
        member = state->GetName(); // whichever one is active there
    } else if (rep && rep->IsMemberRep() && !rep->IsLODMemberRep()) {
        const YAZxFactory* family = rep->Document()->GetFactory();
        const YAZxFactoryRow* row = family ? family->GetActiveFactoryRow() : nullptr;
        member = row ? row->GetMemberName() : rep->Name();
    }
    // The addition follows the path, so the count of letters to hide is taken from GetSource
    // alone; a slash within a member's name can't shift it.
    return copier.GetSource() + (member.empty() ? L"" : L" (" + member + L")");
}

// The steps that bring parameters, in the order of the history, except those from which others are made. An
// application's own feature shows its steps.
std::vector<TQuRef<KYxParameterOwner>> GetParameterOwners(const KYxDesignUnit& unit)
{
    // Two passes in one loop: owners are gathered in order, and whatever a collector contains is
    // noted in the set, to be taken out at the end.
    std::vector<TQuRef<KYxParameterOwner>> owners;
    std::set<TQuRef<KYxFeature>> inner;
    const auto* component = dynamic_cast<const KYxComponent*>(&unit);
    // Only a component has features; any other unit gives an empty list and so no owners.
    for (const TQuRef<KYxFeature>& feature :
         component ? component->GetAllFeatures() : std::vector<TQuRef<KYxFeature>>()) {
        const auto collector = TQuRefCast<KYxBrowserCollector>(feature);
        // The user's browser folders merely group features, and a client feature shows its steps,
        // so the contents of both stay in the list.
        if (collector && !TQuRefCast<KYxUserBrowserFolder>(feature) && !TQuRefCast<KYxClientFeature>(feature))
            std::ranges::copy(collector->GetFeatures(), std::inserter(inner, inner.end()));
        const auto owner = TQuRefCast<KYxParameterOwner>(feature);
        if (owner && !owner->HasState(KYxParameterOwner::Suppressed))
            owners.push_back(owner);
    }
    // This has to wait until the loop is over, because a collector may come later in the list than
    // the features it contains.
    std::erase_if(owners, [&](const TQuRef<KYxParameterOwner>& owner) { return inner.contains(owner); });
    return owners;
}

// Whether the expression needs the parameter itself.
bool IsCircular(const KYxReal& parameter, const std::wstring& expression)
{
    // Collects the names in the expression and looks for the parameter or anything that depends on
    // it. With b = a * 2, typing "b + 1" for a is circular, since b is among the dependents of a.
    // An expression that can't be parsed gives no names and counts as not circular, so its
    // validity must be checked separately.
    const TQuRef<KYxFragment> fragment = parameter.GetFragment();
    std::vector<std::wstring> names;
    if (const auto tree =
            KYxUnitEquationParser::ParseExpression(expression, KYxUnitContext(fragment->GetUnitManager())))
        tree->CollectNames(names);
    const std::vector<TQuRef<KYxNode>> followers = KYxFragment::GetAllDependents(parameter);
    return std::ranges::any_of(names, [&](const std::wstring& name) {
        const TQuRef<KYxNode> named = fragment->FindVariable(name);
        return named.get() == &parameter || std::ranges::count(followers, named);
    });
}

bool IsDrawing(const ZOxSceneDoc* document)
{
    // No document counts as no drawing.
    return document && document->GetDocumentType() == QOxDocument::DrawingDocument;
}

// --- Folders of objects, with the parameters that belong to them -----------------------------------------------------

using Parameters = std::vector<TQuRef<KYxScalar>>;
using Folders = std::vector<ParamTreeFolder>;

// Of styles that have parameters of their own.
Folders GetStyleFolders(const Parameters& parameters)
{
    Folders folders;
    for (const TQuRef<KYxScalar>& parameter : parameters)
        if (const auto style = ZUxUtil::GetPrivateParameterStyle(*parameter)) {
            // The address of the style serves as the folder's identity, so styles with equal names
            // still get a folder each.
            const auto address = reinterpret_cast<uint64_t>(style.get());
            auto folder = std::ranges::find(folders, address, &ParamTreeFolder::modelReference);
            // The insertion may move the whole vector, so the iterator is taken anew from insert
            // before the parameter is added through it.
            if (folder == folders.end())
                folder = folders.insert(
                    folder, {.name = JAx::LoadJAxMessage(MSG_PARAM_FOLDER_DOCUMENT) + L":" + style->GetStyleName(),
                             .modelReference = address,
                             .isObjectFolder = true});
            folder->parameters.push_back(parameter);
        }
    return folders;
}

// Of the owners of that class: finishes, or what follows another document.
template <class Owner> Folders GetOwnerFolders(const std::vector<TQuRef<KYxParameterOwner>>& owners)
{
    // One template serves both kinds: finishes get a name made from a message and hide nothing,
    // while the others are named after a file whose folders are hidden.
    constexpr bool isFinish = std::is_same_v<Owner, JUxFinish>;
    Folders folders;
    for (const TQuRef<KYxParameterOwner>& owner : owners) {
        if (!TQuRefCast<Owner>(owner))
            continue;
        const std::wstring& occurrence = owner->GetOccurrence();
        // An occurrence is added in brackets, as in "C:\Jobs\bolt.ipt (bolt:1)". The hidden length
        // counts only the folders of the source, here 8, so the row reads "bolt.ipt (bolt:1)".
        ParamTreeFolder folder{.name = owner->GetSource() + (occurrence.empty() ? L"" : L" (" + occurrence + L")"),
                               .modelReference = reinterpret_cast<uint64_t>(owner.get()),
                               .isObjectFolder = true,
                               .hiddenLength = isFinish ? 0 : CountFolders(owner->GetSource())};
        if (isFinish)
            folder.name =
                JAx::LoadJAxMessage(MSG_PARAM_FOLDER_FINISH) + (folder.name.empty() ? L"" : L" : " + folder.name);
        // A finish folder takes the parameters that have a finish type, the other folders those
        // that have none. Null entries and internal parameters are passed over.
        for (const TQuRef<KYxScalar>& each : owner->GetParameters())
            if (each && !each->IsInternalParameter() && bool(JUxFinishUtil::GetParameterType(*each)) == isFinish)
                folder.parameters.push_back(each);
        // Owners left without parameters get no folder, unlike workbooks, copied documents and the
        // user's groups, which may be empty.
        if (!folder.parameters.empty())
            folders.push_back(std::move(folder));
    }
    return folders;
}

Folders GetWorkbookFolders(const KYxDesignUnit& unit, const ZOxSceneDoc& document)
{
    Folders folders;
    for (const TQuRef<KYxExternalParamFolder>& workbook : unit.GetExternalParamMgr()->GetFolders()) {
        // Here the reference is a number, not an address, and isObjectFolder stays false; together
        // these make the folder a linked file and choose the other form of its tag.
        const uint32_t number = workbook->GetZOxContainerHandle();
        const ZOxOleClientItem* item = document.GetCntrItem(number);
        // If the document has no item of that number, the folder keeps its parameters but has an
        // empty name.
        const std::wstring file = item ? item->GetDisplayName(true) : std::wstring();
        folders.push_back({.name = file,
                           .parameters = workbook->GetParameters(),
                           .modelReference = number,
                           .hiddenLength = CountFolders(file)});
    }
    return folders;
}

// Of documents whose parameters are copied.
Folders GetCopierFolders(const KYxDesignUnit& unit)
{
    // The name may end with a model state or member, so the hidden length is measured on the
    // source path and not on the name.
    Folders folders;
    for (const TQuRef<KYxDerivedParameterCopier>& copier : unit.GetExternalParamMgr()->GetCopiers())
        folders.push_back({.name = NameSource(*copier),
                           .parameters = copier->GetParameters(),
                           .modelReference = reinterpret_cast<uint64_t>(copier.get()),
                           .isObjectFolder = true,
                           .hiddenLength = CountFolders(copier->GetSource())});
    return folders;
}

// Of the user's own groups.
Folders GetGroupFolders(const KYxDesignUnit& unit, const Parameters& parameters)
{
    Folders folders;
    for (const TQuRef<KYxCustomParamFolder>& group : unit.GetCustomParamMgr()->GetFolders()) {
        ParamTreeFolder folder{.name = group->GetDisplayName(),
                               .modelReference = reinterpret_cast<uint64_t>(group.get()),
                               .isObjectFolder = true};
        // Belonging to a group doesn't take a parameter out of its home folder. It then has a row
        // in each, and one more for each further group.
        for (const TQuRef<KYxScalar>& parameter : parameters)
            if (const auto groups = TQu::FindAttribute<KYxCustomFolderParamAttr>(*parameter);
                groups && groups->HasFolderName(group->GetPrivateName()))
                folder.parameters.push_back(parameter);
        // A new group has to appear before anything is in it, so empty ones are kept; only the
        // equation filter in CollectFolders drops them.
        folders.push_back(std::move(folder));
    }
    return folders;
}

} // namespace

bool ParameterInfo::IsNumeric() const
{
    return bool(TQuRefCast<KYxReal>(m_parameter));
}

bool ParameterInfo::IsValid(const std::wstring& text) const
{
    // Texts and truth values accept whatever is typed. For a number the equation is validated
    // first, because IsCircular lets through what it can't parse.
    const TQuRef<KYxReal> real = TQuRefCast<KYxReal>(m_parameter);
    return !real || (IsValidEquationFor(real, text) && !IsCircular(*real, text));
}

double ParameterInfo::GetNumber(const std::wstring& text) const
{
    // Stays 0 for a parameter that isn't a real number. For a real one, the text is read in the
    // parameter's own unit and may use names from its fragment.
    double value = 0;
    if (const TQuRef<KYxReal> real = TQuRefCast<KYxReal>(m_parameter)) {
        const TQuRef<KYxFragment> fragment = real->GetFragment();
        KYxUnitUtil::EqnIsDouble(text, value, fragment->GetUnitManager(), fragment, &real->GetUnit());
    }
    return value;
}

QVxTreeListControl::QVxTreeListControl(ZOxSceneDoc* document, EquationParamDlg* dialog)
    : m_document(document), m_dialog(dialog)
{
    const QOxQojUIMagnifier& magnifier = *QOxQojUIMagnifier::Get();
    SetUIScaleFactor(magnifier.GetScale(QOxQojUIMagnifier::Horizontal),
                     magnifier.GetScale(QOxQojUIMagnifier::Vertical));
    // The folders keep the order in which CollectFolders adds them, even when the user sorts by a
    // column.
    SetSortsRootNodes(false);
}

// --- Columns ---------------------------------------------------------------------------------------------------------

void QVxTreeListControl::SetDefaultColumnWidths()
{
    // Begins after the widths that are already there, so those set through GetColumnWidths
    // survive. With 9 of the 11 present, only the last two are filled in.
    for (size_t column = m_columnWidths.size(); column < PARAM_COLUMN_COUNT; ++column)
        m_columnWidths.push_back(uint32_t(std::stoul(JAx::LoadJAxMessage(kColumns[column].width))));
}

// Reads a width for each column without a check, so m_columnWidths must have PARAM_COLUMN_COUNT
// entries by now; SetDefaultColumnWidths sees to that.
void QVxTreeListControl::CreateColumns()
{
    SetHeaderFont(GetApplicationFontNameAndSize());
    for (int index = 0; index < PARAM_COLUMN_COUNT; ++index) {
        VEQxColumn column{.caption = JAx::LoadJAxMessage(kColumns[index].title)};
        column.width = int(m_columnWidths[index]);
        // These cells hold text, and as text "10.000000" would come before "9.000000".
        column.isSortedByValue = index == PARAM_EQUATION || index == PARAM_NOMINAL_VALUE || index == PARAM_MODEL_VALUE;
        if (index == PARAM_EXPORT)
            column.headerImage = IDB_PARAM_EXPORT_HEADER;
        AddColumn(std::move(column));
    }
    // The key field is named by the caption, which is translated, so it is read back from the
    // column instead of being written out here.
    SetKeyFieldName(GetColumn(PARAM_NAME).caption);
    ShowColumnsOfDocument();
}

// Call it again after the document, the rules or the collapsed view has changed. In a part without
// rules, the collapsed view leaves the name, the equation and the key.
void QVxTreeListControl::ShowColumnsOfDocument()
{
    constexpr int kNotInDrawings[] = {PARAM_TOLERANCE, PARAM_MODEL_VALUE, PARAM_EXPORT};
    constexpr int kCompact[] = {PARAM_NAME, PARAM_EQUATION, PARAM_RULE, PARAM_KEY};
    for (int column = 0; column < PARAM_COLUMN_COUNT; ++column) {
        const bool isRule = column == PARAM_RULE && m_parameterRules.empty(); // nothing has rules for the document
        const bool isOfDocument = !isRule && !(IsDrawing(m_document) && std::ranges::count(kNotInDrawings, column));
        SetColumnVisible(column,
                         isOfDocument && (!EquationParamDlg::m_bCollapsedView || std::ranges::count(kCompact, column)));
    }
}

// --- Rows ------------------------------------------------------------------------------------------------------------

TQuRef<KYxScalar> QVxTreeListControl::GetParameter(int node) const
{
    // Only rows bound by BindRow are in the map, so a folder's node gives an empty reference.
    const auto row = m_parameters.find(node);
    return row == m_parameters.end() ? nullptr : row->second;
}

int QVxTreeListControl::FindRow(const TQuRef<KYxScalar>& parameter) const
{
    // The first folder that has the parameter wins. CollectFolders puts the user's groups last, so
    // a parameter that is also in a group is found in its other folder.
    for (const ParamTreeFolder& folder : m_folders)
        if (const auto row = folder.rows.find(parameter); row != folder.rows.end())
            return row->second;
    return kNone;
}

ParamTreeFolder* QVxTreeListControl::GetFolder(int node)
{
    // Climbs to the root, so a folder's own node and the rows under it lead to the same folder.
    // The pointer is into m_folders and ends with the next Populate.
    while (GetParentNode(node) != kNone)
        node = GetParentNode(node);
    const auto folder = std::ranges::find(m_folders, node, &ParamTreeFolder::node);
    // A folder without a row yet has kNone as its node, so the search for kNone could find one;
    // hence the test of the node itself.
    return node == kNone || folder == m_folders.end() ? nullptr : &*folder;
}

ParamTreeFolder* QVxTreeListControl::GetFolder(ParamTreeFolder::EBuiltInId id)
{
    // Folders that aren't built in have -1 here, which is none of the identifiers.
    const auto folder = std::ranges::find(m_folders, int(id), &ParamTreeFolder::builtInId);
    return folder == m_folders.end() ? nullptr : &*folder;
}

TQuRef<KYxCustomParamFolder> QVxTreeListControl::GetGroup(int node)
{
    const ParamTreeFolder* folder = GetFolder(node);
    if (!folder || !folder->isObjectFolder)
        return nullptr;
    // The stored address is only compared with those of the present groups, never turned back into
    // a pointer. A folder of another kind of object, or of a group that has been deleted, gives an
    // empty result.
    for (const TQuRef<KYxCustomParamFolder>& group :
         KYxDesignUnit::Of(m_document->GetTQuDb())->GetCustomParamMgr()->GetFolders())
        if (reinterpret_cast<uint64_t>(group.get()) == folder->modelReference)
            return group;
    return nullptr;
}

TQuRef<KYxDerivedParameterCopier> QVxTreeListControl::GetCopier(int node)
{
    const ParamTreeFolder* folder = GetFolder(node);
    if (!folder || !folder->isObjectFolder)
        return nullptr;
    // Compared by address as in GetGroup, so folders of styles, owners and groups give an empty
    // result.
    for (const TQuRef<KYxDerivedParameterCopier>& copier :
         KYxDesignUnit::Of(m_document->GetTQuDb())->GetExternalParamMgr()->GetCopiers())
        if (reinterpret_cast<uint64_t>(copier.get()) == folder->modelReference)
            return copier;
    return nullptr;
}

bool QVxTreeListControl::IsListed(const KYxScalar& parameter) const
{
    if (parameter.IsInternalParameter() || !parameter.IsVisible() ||
        TQu::FindAttribute<QVxPreviewObjectAttribute>(parameter))
        return false;
    // Null for texts and truth values, which therefore vanish while only equations are shown.
    const KYxReal* real = dynamic_cast<const KYxReal*>(&parameter);
    // A plain number is no equation: it names nobody.
    return !m_onlyEquationParameters || (real && !real->GetDependencies().empty());
}

// Rebuilds everything from the document. Node numbers, folder pointers and bindings taken earlier
// are void afterwards; the column widths, rules and collapsed keys remain.
void QVxTreeListControl::Populate()
{
    PushDisableRedraw();
    ClearNodes();
    m_folders.clear();
    m_parameters.clear();
    // Without a document the list is left empty and still counts as clean.
    if (const TQuRef<KYxDesignUnit> unit = m_document ? KYxDesignUnit::Of(m_document->GetTQuDb()) : nullptr) {
        // The three steps depend on their order: distribution looks up the folders that were
        // collected, and the rows are made from the parameters each folder has by then.
        CollectFolders(*unit);
        DistributeParameters(*unit);
        for (ParamTreeFolder& folder : m_folders)
            AddRows(folder);
        FilterNodes();
    }
    m_dirtyFlags = IsClean;
    PopDisableRedraw();
}

void QVxTreeListControl::CollectFolders(const KYxDesignUnit& unit)
{
    const Parameters parameters = KYxParamUtil::GetAllParameters(unit.GetFragment());
    const std::vector<TQuRef<KYxParameterOwner>> owners = GetParameterOwners(unit);
    // Adds the folder empty; DistributeParameters fills it. One that isn't always there needs at
    // least one listed parameter whose home it is.
    const auto addBuiltIn = [&](const std::wstring& name, ParamTreeFolder::EBuiltInId id, bool isAlwaysThere) {
        const bool isNeeded = isAlwaysThere || std::ranges::any_of(parameters, [&](const TQuRef<KYxScalar>& parameter) {
                                  return IsListed(*parameter) && GetHomeFolder(*parameter) == id;
                              });
        if (isNeeded)
            m_folders.push_back({.name = name, .builtInId = id});
    };
    // What its filter leaves nothing of isn't shown.
    const auto add = [&](Folders folders) {
        // Without the equation filter each folder is taken, even an empty one. With it, one listed
        // parameter is enough to keep the folder.
        for (ParamTreeFolder& folder : folders)
            if (!m_onlyEquationParameters ||
                std::ranges::any_of(folder.parameters, [&](const auto& each) { return IsListed(*each); }))
                m_folders.push_back(std::move(folder));
    };
    // The order of these calls is the order of the rows at the root. FindRow also relies on the
    // groups coming last.
    addBuiltIn(NameDocumentFolder(unit), ParamTreeFolder::DocumentParameters, false);
    add(GetStyleFolders(parameters));
    addBuiltIn(JAx::LoadJAxMessage(MSG_PARAM_FOLDER_MODEL), ParamTreeFolder::ModelParameters, !IsDrawing(m_document));
    addBuiltIn(JAx::LoadJAxMessage(MSG_PARAM_FOLDER_REFERENCE), ParamTreeFolder::ReferenceParameters, false);
    add(GetOwnerFolders<JUxFinish>(owners));
    addBuiltIn(JAx::LoadJAxMessage(MSG_PARAM_FOLDER_USER), ParamTreeFolder::UserParameters, true);
    add(GetWorkbookFolders(unit, *m_document));
    add(GetOwnerFolders<KYxDerivedPart>(owners));
    add(GetCopierFolders(unit));
    add(GetOwnerFolders<KYxDerivedComponent>(owners));
    add(GetGroupFolders(unit, parameters));
}

ParamTreeFolder::EBuiltInId QVxTreeListControl::GetHomeFolder(const KYxScalar& parameter)
{
    // The first test that holds decides, so a user parameter goes to the user folder even if its
    // traits call it a reference.
    return parameter.IsUserParameter()              ? ParamTreeFolder::UserParameters
           : parameter.IsDocumentParameter()        ? ParamTreeFolder::DocumentParameters
           : ParamCellTraits(parameter).isReference ? ParamTreeFolder::ReferenceParameters
                                                    : ParamTreeFolder::ModelParameters;
}

void QVxTreeListControl::DistributeParameters(const KYxDesignUnit& unit)
{
    for (const TQuRef<KYxScalar>& parameter : KYxParamUtil::GetAllParameters(unit.GetFragment())) {
        // A linked user parameter, or any other that is locked, isn't put into a built-in folder;
        // the folders for files, owners and copied documents bring their own parameters.
        const bool isElsewhere = parameter->IsUserParameter() ? parameter->IsLinkedParameter()
                                                              : bool(parameter->GetModelState() & KYxScalar::Locked);
        if (isElsewhere || ZUxUtil::GetPrivateParameterStyle(*parameter) || !IsListed(*parameter))
            continue;
        // There may be no such folder, as in a drawing without model parameters, so the result is
        // tested.
        if (ParamTreeFolder* folder = GetFolder(GetHomeFolder(*parameter)))
            folder->parameters.push_back(parameter);
    }
}

void QVxTreeListControl::AddRows(ParamTreeFolder& folder)
{
    const VEQxFont font = GetApplicationFontNameAndSize();
    folder.node = AddNode(kNone, folder.name);
    SetRowFont(folder.node, font);
    SetRowBackColor(folder.node, kReadOnlyColor);
    // An object's folder has its address plus 1. A linked file numbered 4 has 2 * 4 + 3 = 11. For
    // built-in folders the sum wraps around to 1, which they all share, so the tag doesn't tell
    // them apart.
    SetNodeTagPtr(folder.node, folder.GetTag());
    // The cell's value remains the whole name and only the shown text is shortened. substr throws
    // if hiddenLength exceeds the name's length, so it must be counted on the beginning of that
    // same name.
    SetCellDisplayText(folder.node, PARAM_NAME, folder.name.substr(folder.hiddenLength));

    for (const TQuRef<KYxScalar>& parameter : folder.parameters)
        if (parameter && parameter->IsVisible())
            AddRow(folder, parameter);
}

void QVxTreeListControl::AddRow(ParamTreeFolder& folder, const TQuRef<KYxScalar>& parameter)
{
    const EqnElementCtx context = BuildEqnElementCtx(parameter, EquationParamDlg::GetDependencyTextOverrides());
    // The node starts without a name; UpdateRow writes all its cells once BindRow has tied it to
    // the parameter.
    const int node = AddNode(folder.node, {});
    SetRowFont(node, GetApplicationFontNameAndSize());
    BindRow(node, folder, parameter);
    UpdateRow(node, context, *parameter);
}

void QVxTreeListControl::BindRow(int node, ParamTreeFolder& folder, const TQuRef<KYxScalar>& parameter)
{
    // Ties the two in both directions. The way from parameter to node is kept per folder because a
    // parameter can have a row in several; the way back is unique and kept once. The tag is the
    // plain address, even where a folder's is odd.
    folder.rows[parameter] = node;
    m_parameters[node] = parameter;
    SetNodeTagPtr(node, reinterpret_cast<uint64_t>(parameter.get()));
}

void QVxTreeListControl::UpdateRow(int node, const EqnElementCtx& context, const KYxScalar& parameter)
{
    PushDisableRedraw();
    SetCellValue(node, PARAM_NAME, context.name);
    SetCellValue(node, PARAM_CONSUMERS, context.consumers);
    SetCellValue(node, PARAM_UNIT, context.unit);
    SetCellValue(node, PARAM_EQUATION, context.equation);
    // Only real numbers have a model value. Others show their appearance in the nominal column,
    // and their model value isn't written.
    if (context.real) {
        SetCellValue(node, PARAM_NOMINAL_VALUE, WriteNumber(context.displayedNominalValue));
        SetCellValue(node, PARAM_MODEL_VALUE, WriteNumber(context.displayedValue));
    } else {
        SetCellValue(node, PARAM_NOMINAL_VALUE, context.appearance);
    }
    SetCellValue(node, PARAM_COMMENT, context.comment);
    UpdateLook(node, context, parameter);
    PopDisableRedraw();
}

void QVxTreeListControl::ShowCheckBox(int node, int column, bool isChecked)
{
    // The value stays in the cell as "1" or "0" while its shown text is emptied, so that only the
    // picture is seen.
    SetCellValue(node, column, isChecked ? L"1" : L"0");
    SetCellDisplayText(node, column, {});
    SetCellImage(node, column, isChecked ? IDB_PARAM_CHECKED : IDB_PARAM_UNCHECKED);
}

void QVxTreeListControl::UpdateLook(int node, const EqnElementCtx& context, const KYxScalar& parameter)
{
    const ParamCellTraits traits(parameter);
    SetCellRenderAsDropDownButton(node, PARAM_EQUATION, IsChosen(parameter));
    SetCellValue(node, PARAM_RULE, GetRuleText(parameter));

    ShowCheckBox(node, PARAM_KEY, parameter.IsKeyParameter());
    ShowCheckBox(node, PARAM_EXPORT, parameter.IsExportedParameter());
    // DescribeTolerance and the value type need context.real, which isn't tested here:
    // ParamCellTraits must leave the tolerance editable for real numbers only.
    const bool hasTolerance = !traits.IsReadOnly(PARAM_TOLERANCE);
    SetCellValue(node, PARAM_TOLERANCE, hasTolerance ? DescribeTolerance(*context.real) : std::wstring());
    // Without a tolerance the type is set to the length of the array, 4, which is one past its
    // last index and so selects no image.
    const size_t valueType = hasTolerance ? size_t(context.real->GetValueType()) : std::size(kToleranceImages);
    SetCellImage(node, PARAM_TOLERANCE,
                 valueType < std::size(kToleranceImages) ? int(kToleranceImages[valueType]) : 0); // files may say more

    SetCellForeColor(node, PARAM_EQUATION, context.isEquationValid ? CLR_DEFAULT : kWrongEquationColor);
    // Gives each cell its ground colour first. The two exceptions below must come after it, or the
    // loop would paint over them; thus a broken parameter's name is yellow even where it is
    // read-only.
    for (int column = 0; column < PARAM_COLUMN_COUNT; ++column)
        SetCellBackColor(node, column, traits.IsReadOnly(column) ? kReadOnlyColor : CLR_DEFAULT);
    if (!context.isEquationValid)
        SetCellBackColor(node, PARAM_EQUATION, kReadOnlyColor);
    if (parameter.IsBrokenParameter())
        SetCellBackColor(node, PARAM_NAME, kBrokenColor);
}

// The rules engine gives pairs of marks and text, separated by tabs: the first text with the mark "o", and without "s",
// is shown.
std::wstring QVxTreeListControl::GetRuleText(const KYxScalar& parameter) const
{
    // Rules are found by name alone. A parameter from a style with parameters of its own shows
    // none, even if a rule bears its name.
    const auto rule = m_parameterRules.find(parameter.GetName());
    if (rule == m_parameterRules.end() || ZUxUtil::GetPrivateParameterStyle(parameter))
        return {};
    std::wstring_view rest = rule->second;
    const auto takeText = [&] {
        const std::wstring_view text = rest.substr(0, rest.find(L'\t'));
        // The last text has no tab after it, so its length plus one would go beyond the end; the
        // minimum stops there and leaves the rest empty, which ends the loop.
        rest.remove_prefix(std::min(text.size() + 1, rest.size()));
        return text;
    };
    while (!rest.empty()) {
        // The marks are taken before the text, as declarators are evaluated from left to right.
        // From "os", "A", "o", "B" the first pair is passed over for its "s", and "B" is returned.
        const std::wstring_view marks = takeText(), text = takeText();
        if (marks.find(L'o') != marks.npos && marks.find(L's') == marks.npos)
            return std::wstring(text);
    }
    return {};
}

std::wstring QVxTreeListControl::GetRowTip(int node) const
{
    if (const TQuRef<KYxScalar> parameter = GetParameter(node)) {
        CString consumers;
        EquationParamDlg::GetDependencyText(parameter, consumers, {});
        // A parameter that nothing uses gets no such line, and the note on tables then stands
        // alone, without a line break before it.
        std::wstring tip = consumers.empty() ? std::wstring()
                                             : JAx::LoadJAxMessage(MSG_PARAM_USED_BY, parameter->GetName(), consumers);
        if (ParamCellTraits(*parameter).isTableDriven)
            tip += (tip.empty() ? L"" : L"\n") + JAx::LoadJAxMessage(MSG_PARAM_NAMED_IN_TABLE);
        return tip;
    }
    // Compares with the folders' own nodes only. Files and objects show their full name, since the
    // row may hide its path; built-in folders have no tip.
    const auto folder = std::ranges::find(m_folders, node, &ParamTreeFolder::node);
    const bool isCutOff = folder != m_folders.end() && (folder->IsLinkedFile() || folder->isObjectFolder);
    return isCutOff ? folder->name : std::wstring();
}
