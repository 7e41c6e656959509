/*
 * Works out which values a column of a family table can have and shows them as drop-downs in a
 * grid, and runs the dialog in which a member is chosen to be opened. For the grid, the label of
 * each column is matched against components, rules, template tables and features, which gives a
 * list of choices and a standard value; these are then written to the cells of the column. For the
 * dialog, a request makes the member while the dialog is still up, so that a failure leaves the
 * user there to choose again.
 */
#include "Command/Placement/PartDeselUIUtil.h"

#include "Command/Placement/PlaceDeselDlg.h"
#include "Control/Common/GridCtrl.h"
#include "QvSrv/Family/MemberRequests.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/Placement/TooformUtil.h"
#include "QvSrv/SheetMetal/Part.h"
#include "QvSrv/SheetMetal/Util.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Component/PartDeselUtil.h"
#include "ky/LocalizedStrings.h"
#include "ky/Part/Part.h"
#include "ky/Template/TemplateTable.h"
#include "tqu/Desel.h"
#include "tqu/Owned.h"

namespace {
using Words = KYxPartDeselUtil;

// What the cells of a column offer, and what an empty one stands for.
struct Choices
{
    // Ids in the table of localized words, looked up when the text is made. Names, in contrast,
    // come from documents and are shown as they are.
    std::vector<int> words{};
    std::vector<std::wstring> names{};
    std::wstring standard{};

    // The standard doesn't count: with it alone a cell shows a value but gets no drop-down.
    bool IsEmpty() const { return words.empty() && names.empty(); }
    std::wstring GetText() const // each with a line feed
    {
        std::wstring text;
        for (const std::wstring& name : names)
            text += name + L"\n";
        for (const int word : words)
            text += LIxManager::LookupLocalizedString(LIxManager::kTableWords, word) + L"\n";
        return text;
    }
};

const QOxDesel* GetDesel(const ZOxSceneDoc& document)
{
    return document.GetTQuDb().Interfaces().Find<QOxDesel>(JAxGuidForQOxDesel);
}

// The other members of the family from which the component comes, or the other states of its model.
Choices GetAlternatives(const KYxComponentInstance& instance)
{
    Choices choices;
    ZOxSceneDoc* const shown = instance.GetComponent() ? KAxDocUtil::OriginalOf(instance.GetComponent()) : nullptr;
    if (!shown)
        return choices;
    if (const QOxDesel* desel = GetDesel(*shown); desel && desel->IsMember()) {
        // Set before the family is loaded, so that the cell can still show the present member when
        // loading fails.
        choices.standard = desel->GetMemberName();
        ZOxSceneDoc* family = nullptr;
        if (KAxUtil::GetDocManager()->LoadDocument(desel->GetFamilyFile(), family).IsError())
            return choices;
        // Held until the function returns, because the table belongs to the family's document and
        // is read below.
        const std::shared_ptr<const void> keeper = KAxUtil::GetDocManager()->KeepOpen(*family);
        const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(family);
        // Without a table or a column of names this is −1 and the loop doesn't run. Row 0 has the
        // labels, so members are read from row 1.
        const int column = table ? QVxPartDeselUtil::GetMemberNameCol(table) : -1;
        for (int row = 1; column != -1 && row < table->NumRows(); ++row)
            choices.names.push_back(QVxPartDeselUtil::GetCellValue(table, row, column));
        return choices;
    }
    const YAZxDocument& file = *shown->GetYAZxRep()->Document();
    // A single representation leaves nothing to choose between.
    if (file.Reps() < 2)
        return choices;
    // No standard is set for representations, so an empty cell stays empty.
    for (size_t index = 0; index < file.Reps(); ++index)
        if (const YAZxRep* rep = file.Rep(index); !rep->IsLODFactoryRep() && !rep->IsSubstituteRep())
            choices.names.push_back(rep->Name());
    return choices;
}

Choices GetComponentChoices(QVxPartDeselUtil::EComponentAction action, const KYxComponentInstance* instance)
{
    switch (action) {
    case QVxPartDeselUtil::Include:
        return {{Words::Included, Words::Excluded}, {}, KYxPartDeselUtil::GetIncludeStr()};
    case QVxPartDeselUtil::ChooseMember:
        return instance ? GetAlternatives(*instance) : Choices();
    case QVxPartDeselUtil::Ground:
        return {{Words::Grounded, Words::Ungrounded}, {}, KYxPartDeselUtil::GetUngroundedStr()};
    case QVxPartDeselUtil::Adapt: {
        Choices choices{{Words::NonAdaptive}, {}, KYxPartDeselUtil::GetNonAdaptiveStr()};
        // What comes from a family is as its table says.
        const TQuRef<KYxComponent> component = instance ? instance->GetComponent() : nullptr;
        // The choices add up: an assembly that is no member of a family gets NonAdaptive, Adaptive
        // and Flexible, and a part that is a member only NonAdaptive. Without an instance there is
        // no document to ask, and Adaptive is offered.
        const ZOxSceneDoc* const shown = component ? KAxDocUtil::DocumentOf(component) : nullptr;
        if (const QOxDesel* desel = shown ? GetDesel(*shown) : nullptr; !desel || !desel->IsMember())
            choices.words.push_back(Words::Adaptive);
        if (TQuRefCast<KYxAssembly>(component))
            choices.words.push_back(Words::Flexible);
        return choices;
    }
    case QVxPartDeselUtil::Structure:
        return {{Words::StructureDefault, Words::StructureOverride}, {}, KYxPartDeselUtil::GetBomOverrideDefaultStr()};
    case QVxPartDeselUtil::Suppress:
        return {{Words::Unsuppressed, Words::Suppressed}, {}, KYxPartDeselUtil::GetUnSuppressStr()};
    default:
        return {};
    }
}

Choices GetRuleChoices(const TQuRef<KYxComponent>& component, ZUxSheetMetalPart::ERule kind)
{
    // The first rule in the list stands for an empty cell.
    Choices choices{.names = ZUxSheetMetalPart::GetRules(*KAxDocUtil::DocumentOf(component), kind)};
    if (!choices.names.empty())
        choices.standard = choices.names.front();
    return choices;
}

Choices GetTemplateRowChoices(const KYxComponent& component, const std::wstring& label)
{
    const TQuOwned table(QVxTooformUtil::TableArgToDeselTable(KYxTemplateTableUtil::FindTableArg(component, label)));
    Choices choices{.names = QVxPartDeselUtil::GetRowValueStrings(table)};
    // The default row is counted with the labels as row 0, but the names start with the first
    // member: default row 3 is names[2]. A default below 1 is taken as row 1, which keeps the
    // index from going below zero.
    if (!choices.names.empty())
        choices.standard = choices.names[size_t(std::max(QVxPartDeselUtil::GetDefaultRow(table), 1)) - 1];
    return choices;
}

Choices GetChoices(const TQuRef<KYxComponent>& component, const std::wstring& label,
                   QVxPartDeselUIUtil::DropDownType type)
{
    if (!component)
        return {};
    // The first test that fits decides, so the order matters: a work feature of a part gets
    // Included and Excluded even if a node with its label would also pass the last test, which
    // offers suppression.
    const Choices inclusion{{Words::Included, Words::Excluded}, {}, KYxPartDeselUtil::GetIncludeStr()};
    // Labels of an assembly that name neither a component's setting nor something to exclude go on
    // to the general test at the end.
    if (type == QVxPartDeselUIUtil::AssemblyFamily) {
        QVxPartDeselUtil::EComponentAction action = QVxPartDeselUtil::NoAction;
        TQuRef<KYxComponentInstance> instance;
        if (QVxPartDeselUtil::DeselUIIsComponent(component, label, action, &instance))
            return GetComponentChoices(action, instance.get());
        if (QVxPartDeselUtil::IsExclusionCandidate(component, label))
            return inclusion;
    }
    if (type == QVxPartDeselUIUtil::SheetMetalFamily) {
        if (KYxPartDeselUtil::IsSheetMetalRule(label))
            return GetRuleChoices(component, ZUxSheetMetalPart::SheetMetalRule);
        if (KYxPartDeselUtil::IsSheetMetalUnfold(label))
            return GetRuleChoices(component, ZUxSheetMetalPart::UnfoldRule);
    }
    // A sheet metal part is a part too, so what is no rule there is tried as a template table or
    // work feature as well.
    const bool isPart = type == QVxPartDeselUIUtil::SheetMetalFamily || type == QVxPartDeselUIUtil::PartFamily;
    if (isPart && KYxPartDeselUtil::IsTooformTableReplace(component->GetFragment(), label))
        return GetTemplateRowChoices(*component, label);
    if (isPart && KYxPartDeselUtil::IsWorkFeature(component->GetFragment(), label))
        return inclusion;
    if (KYxPartDeselUtil::GetNodeWithBrowserLabel(component->GetFragment(), label) ||
        QVxPartDeselUtil::IsExclusionOrSuppressionCandidateUniqueName(component, label))
        return {{Words::Unsuppressed, Words::Suppressed}, {}, KYxPartDeselUtil::GetUnSuppressStr()};
    return {};
}

void ShowChoices(QVxGridCtrl& grid, uint32_t row, uint32_t column, const Choices& choices)
{
    const std::wstring list = choices.GetText();
    // Without choices the cell becomes a plain edit field, and an empty one stays empty, as there
    // is no standard either.
    bool hasDropDown = !choices.IsEmpty();
    std::wstring value = grid.GetValueRowCol(row, column);
    if (value.empty())
        value = choices.standard;
    // A table that was written in another language is shown in the user's.
    if (!choices.words.empty() && !value.empty() && list.find(value) == std::wstring::npos) {
        // One text can belong to several word ids, so the id is taken that this column offers. If
        // none of them is, the value stays as it was written and the drop-down remains.
        const std::vector<int> known = LIxManager::LookupStringId(LIxManager::kTableWords, value);
        const auto word = std::ranges::find_first_of(known, choices.words);
        // The language-independent spelling is kept instead of being translated. As it isn't in
        // the list, the cell becomes an edit field.
        if (word != known.end() && LIxManager::IsLanguageIndependentString(LIxManager::kTableWords, value, *word))
            hasDropDown = false;
        else if (word != known.end())
            value = LIxManager::LookupLocalizedString(LIxManager::kTableWords, *word);
    }
    CGXStyle style;
    style.SetValue(value);
    style.control = hasDropDown ? CGXStyle::DropDown : CGXStyle::Edit;
    if (hasDropDown)
        style.SetChoiceList(list);
    grid.SetStyleRange(CGXRange(row, column), style, GX_REPLACE);
}
} // namespace

QVxPartDeselUIUtil::DropDownType QVxPartDeselUIUtil::GetDropDownType(const TQuRef<KYxComponent>& component)
{
    const auto part = TQuRefCast<KYxPart>(component);
    // Whatever is not a part, a null component included, counts as an assembly.
    return !part ? AssemblyFamily : ZUxUtil::GetMetalBendSettings(*part) ? SheetMetalFamily : PartFamily;
}

void QVxPartDeselUIUtil::DeselUIInitializeDropdowns(const TQuRef<KYxDeselTable>& table,
                                                    const TQuRef<KYxComponent>& component, QVxGridCtrl& grid,
                                                    uint32_t firstRow, uint32_t lastRow,
                                                    const ColumnIndexConverter& converter, DropDownType type)
{
    // A null table ends the loop at once. The choices are worked out once for a column and not for
    // each row, since finding them can mean loading the document of another family.
    for (int column = 0; table && column < table->NumCols(); ++column) {
        const Choices choices = GetChoices(component, QVxPartDeselUtil::GetColumnLabel(table, column), type);
        // The last row is included.
        for (uint32_t row = firstRow; row <= lastRow; ++row)
            ShowChoices(grid, row, converter.ToGrid(column), choices);
    }
}

ZOxSceneDoc* QVxPartDeselUIUtil::GetMemberDocumentThroughDialog(ZOxSceneDoc* document)
{
    const QOxDesel* const desel = document ? GetDesel(*document) : nullptr;
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    const YAZxRep* const rep = document ? document->GetYAZxRep() : nullptr;
    // Without a document desel is null, and the test ends before rep is used. A document that
    // already shows a member is opened as it is.
    if (!desel || !component || !desel->IsFamily() || rep->IsMemberRep() || rep->IsLODFactoryRep())
        return document;
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(document);
    // One row is only the labels, so there would be no member to choose.
    if (!table || table->NumRows() < 2)
        return document;

    // The dialog is modal and has no command state behind it. Families without the full layout get
    // the form that has only the table's controls.
    QVxPlaceDeselDlg dialog(component, table, true, !desel->HasFullLayout());
    SmartPtr<QVxMemberRequest> request; // keeps the member open until that comes in front
    // Runs from the dialog's OK while its window still exists. False keeps the dialog open, and a
    // later try replaces the request, which is therefore declared outside.
    dialog.SetTaker([&] {
        const QVxPlaceDeselDlgData& chosen = *dialog.DeselPlaceData();
        request =
            QVxMemberRequest::Make(component, chosen.GetRowFields(), chosen.CurRowSelected(), chosen.GetMemberFile());
        return document->ProcessChangeRequest(*request).IsOk();
    });
    // Cancelling, or a request that gave no member, leads back to the family itself.
    if (dialog.DoModal() != IDOK || !request || !request->GetMemberDocument())
        return document;
    ZOxSceneDoc* const member = KAxUtil::GetDocManager()->OpenDocument(request->GetMemberDocument()->GetPathName());
    return member ? member : document;
}
