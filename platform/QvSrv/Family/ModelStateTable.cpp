/*
 * Keeps a table with a row of parameter texts for each model state, and carries values between
 * that table and the model. After a step, EditsOfState compares the texts with those from before
 * it and writes what was edited into the rows that the edit scope names. In the other direction
 * ApplyActive puts the row of the active state into the model. Copies that take values from
 * another document go through Follow, which works out the parameters of a state that isn't active
 * without touching the source. Row 0 belongs to no state here, so the loops over states begin at
 * row 1.
 */
#include "QvSrv/Family/ModelStateTable.h"

#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/Family/Resources.h"
#include "QvSrv/Parameters/Resources.h"
#include "WyKernel/UnitEquationParser.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/SourceFollower.h"
#include "ZOSrv/StepFollower.h"
#include "ky/Component/Component.h"
#include "ky/Component/DesignUnit.h"
#include "ky/Component/PartDeselUtil.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Parameters/ParameterCopier.h"
#include "ky/Parameters/ParameterFolders.h"
#include "tqu/Owned.h"
#include "tqu/Unrecorded.h"

#include <algorithm>

IMPLEMENT_CHANGE_REQUEST(QVxEditScopeRequest, ZOxChangeRequest, L"EditScope")

namespace {
// The primary one first.
std::vector<uint32_t> GetStateIds(const ZOxSceneDoc& document)
{
    std::vector<uint32_t> ids{document.GetYAZxRep()->RepID()};
    for (const TQuRef<ZOxModelState>& state : ZOxModelState::GetAll(document))
        ids.push_back(state->GetRepID());
    return ids;
}

uint32_t GetActiveStateId(const ZOxSceneDoc& document)
{
    // When no ZOxModelState is active, the primary representation is, so there is an id in any
    // case.
    for (const TQuRef<ZOxModelState>& state : ZOxModelState::GetAll(document))
        if (state->IsActive())
            return state->GetRepID();
    return document.GetYAZxRep()->RepID();
}

// A new state is as the model was when it was made.
void FollowStates(KYxDeselTable& table, const std::vector<uint32_t>& ids, uint32_t active)
{
    // Backwards, so that a removal doesn't shift rows still to be checked. With 4 rows it looks at
    // 3, 2 and 1; row 0 stays whatever its id is.
    for (int row = table.NumRows(); --row > 0;)
        if (!std::ranges::count(ids, table.GetRowId(row)))
            table.RemoveRow(row);
    const YAZxTableFields fields = table.GetFields(table.FindRow(active));
    for (const uint32_t id : ids)
        if (table.FindRow(id) < 0) {
            // Appended at the end: with 3 rows the new one gets index 3, which is NumRows() - 1
            // once it is in. Existing rows keep their places.
            table.InsertRow(table.NumRows(), fields);
            table.SetRowId(table.NumRows() - 1, id);
        }
}
} // namespace

void QVxModelStateTable::Need(ZOxSceneDoc& document)
{
    if (QVxPartDeselUtil::FindDeselTable(&document))
        return;
    // Adds no rows for states; Record does that after a later step, as RecordEdits needs a table
    // that is there before the step begins.
    const auto table = TQuNew<KYxDeselTable>(document.GetTQuDb().MainSegment());
    TQu::AddAttribute(*KYxComponent::Of(document.GetTQuDb()), *table);
}

JAxResult QVxModelStateTable::ApplyActive(ZOxSceneDoc& document)
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::FindDeselTable(&document);
    if (!table)
        return {};
    const int row = table->FindRow(GetActiveStateId(document));
    return QVxPartDeselUtil::ApplyRow(*KYxComponent::Of(document.GetTQuDb()), *table, table->GetFields(row));
}

namespace {
// The parameters of a document as they are in a state in which it isn't. What is measured of the model has to stay as
// it is now.
class StateParameters
{
public:
    StateParameters(const KYxFragment& fragment, const KYxDeselTable& table, int row)
    {
        const TQuUnrecorded unrecorded; // they belong to no document
        m_fragment = TQuOwned<KYxFragment>(
            TQuNew<KYxFragment>(TQu::TransientSegment(), TQuRef<TQuIDed>(), fragment.GetUnitManager()));
        // The cells of the row by the id of the parameter that their column stands for, to be
        // matched with the copies below.
        std::map<uint32_t, std::wstring> texts;
        for (int column = 0; column < table.NumCols(); ++column)
            texts[table.GetColumn(column).nodeId] = table.GetField(row, column).GetData();
        for (const auto& [id, parameter] : fragment.GetVariables())
            if (parameter)
                m_copies[parameter->GetNodeId()] = MakeLike(parameter);
        // Three sources, in this order: the cell of the row, then the measured value of a driven
        // real, then the present text. If the cell says 40 mm and the model has 30 mm now, the
        // copy gets 40 mm; with an empty cell or no column it gets 30 mm.
        std::vector<std::pair<TQuRef<KYxScalar>, std::wstring>> values;
        for (const auto& [id, copy] : m_copies) {
            const auto parameter = TQuRefCast<KYxScalar>(fragment.GetNode(id));
            const auto real = TQuRefCast<KYxReal>(parameter);
            const auto text = texts.find(id);
            if (copy && text != texts.end() && !text->second.empty())
                values.emplace_back(copy, text->second);
            else if (copy && real && KYxParamUtil::IsDriven(*parameter))
                TQuRefCast<KYxReal>(copy)->SetValue(real->GetValue());
            else if (copy)
                values.emplace_back(copy, KYxPartDeselUtil::GetParameterText(*parameter));
        }
        // Set together and after all copies exist, because a text can be an equation that names
        // other parameters. The copies bear the same names in a fragment of their own, so the
        // source's values aren't changed.
        KYxPartDeselUtil::SetParameters(std::move(values));
    }
    StateParameters(const StateParameters&) = delete;
    StateParameters& operator=(const StateParameters&) = delete;
    ~StateParameters()
    {
        const TQuUnrecorded unrecorded;
        // A copy of the map, since deleting a variable may change the fragment's own while the
        // loop runs. The variables go before the fragment that they belong to.
        const std::map<uint32_t, TQuRef<KYxScalar>> variables = m_fragment->GetVariables();
        for (const auto& [id, variable] : variables)
            TQuRefDeleteTarget(variable);
        m_fragment.reset();
    }

    TQuRef<KYxScalar> Find(const TQuRef<KYxScalar>& parameter) const
    {
        // Null when there is no copy, also for a parameter of a kind that MakeLike doesn't know.
        const auto found = m_copies.find(parameter->GetNodeId());
        return found == m_copies.end() ? nullptr : found->second;
    }

private:
    TQuRef<KYxScalar> MakeLike(const TQuRef<KYxScalar>& parameter) const
    {
        // At most one of these gets set, and the last line returns that one or null. The text "1"
        // for a real is just a start; the constructor gives it its value afterwards.
        TQuRef<KYxSimpleString> text;
        TQuRef<KYxBool> boolean;
        TQuRef<KYxReal> real;
        if (TQuRefCast<KYxSimpleString>(parameter))
            m_fragment->NewUserParameter(parameter->GetName(), text);
        else if (TQuRefCast<KYxBool>(parameter))
            m_fragment->NewUserParameter(parameter->GetName(), boolean);
        else if (const auto source = TQuRefCast<KYxReal>(parameter))
            m_fragment->NewUserParameter(parameter->GetName(), L"1", source->GetUnit(), real);
        return text ? TQuRef<KYxScalar>(text) : boolean ? TQuRef<KYxScalar>(boolean) : TQuRef<KYxScalar>(real);
    }

    TQuOwned<KYxFragment> m_fragment;
    std::map<uint32_t, TQuRef<KYxScalar>> m_copies; // by the ids of the others
};
} // namespace

JAxResult QVxModelStateTable::Follow(KYxDerivedParameterCopier& copier)
{
    const ZOxSceneDoc* source = copier.GetSourceUnit() ? KAxDocUtil::DocumentOf(copier.GetSourceUnit()) : nullptr;
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::FindDeselTable(source);
    // A copier without a state of its own takes the primary one; 0 remains when there is no source
    // document.
    const uint32_t state = copier.GetSourceState() ? copier.GetSourceState()
                           : source                ? source->GetYAZxRep()->RepID()
                                                   : 0;
    // The active state needs no row, as the source's own parameters have its values already. If
    // state 5 is active and the copier wants 8, the row of 8 is looked up; if it wants 5, the
    // result is -1.
    const int row = table && state != GetActiveStateId(*source) ? table->FindRow(state) : -1;
    // Just a state that the copier names can be gone, not the primary one that is taken by
    // default.
    const bool isGone = source && copier.GetSourceState() && !ZOxModelState::Find(*source, state);
    std::wstring lost;
    if (isGone) {
        // Finding nothing for any parameter makes the copier report what it has lost, instead of
        // taking values of another state.
        lost = copier.Follow([](const TQuRef<KYxScalar>&) { return TQuRef<KYxScalar>(); });
    } else if (row < 1) {
        lost = copier.Follow([](const TQuRef<KYxScalar>& parameter) { return parameter; });
    } else {
        // Has to outlive the call below, since Find hands out references to its temporary copies.
        const StateParameters parameters(*copier.GetSourceUnit()->GetFragment(), *table, row);
        lost = copier.Follow([&](const TQuRef<KYxScalar>& parameter) { return parameters.Find(parameter); });
    }
    return lost.empty() ? JAxResult()
                        : JAxResult(isGone ? MSG_ZO_SOURCE_STATE_GONE : MSG_ZO_SOURCE_LACKS,
                                    {KAxDocUtil::DocumentOf(&copier)->GetTitle(), source->GetTitle(), lost});
}

// A copy that is shown in a state takes the values of that one.
static const ZOxSourceFollower s_valuesOfSources(ZOxSourceFollower::TakesValues, [](ZOxSceneDoc& document) {
    JAxResult lost;
    if (const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(document.GetTQuDb())) {
        // The callback reports success even if a copier failed, so that the others are still
        // followed. The first error is kept in lost and goes before one of ChangeTogether.
        const JAxResult kept = unit->GetFragment()->ChangeTogether([&] {
            for (const TQuRef<KYxDerivedParameterCopier>& copier : unit->GetExternalParamMgr()->GetCopiers())
                if (JAxResult error = QVxModelStateTable::Follow(*copier); error.IsError() && lost.IsOk())
                    lost = std::move(error);
            return JAxResult();
        });
        if (kept.IsError() && lost.IsOk())
            lost = JAxResult(MSG_QV_LINKS_UNFIT, {document.GetTitle(), kept.GetString()});
    }
    // Comes after the copiers, so that the row of the active state is laid over the values just
    // taken from the sources.
    return document.GetShownState() ? QVxModelStateTable::ApplyActive(document) : lost;
});

// --- What a step has edited ------------------------------------------------------------------------------------------

namespace {
// Made before the step, in a document with model states.
class EditsOfState
{
public:
    explicit EditsOfState(const ZOxSceneDoc& document);
    void Record(const ZOxSceneDoc& document) const;

private:
    struct Text
    {
        std::wstring name, text;
        bool isOwn; // and follows no others
    };
    // As the text would be now if nobody had edited it.
    std::wstring WithNewNames(const KYxFragment& fragment, std::wstring text) const;

    // The state that was active before the step; edits are credited to it.
    uint32_t m_active;
    std::map<uint32_t, Text> m_texts; // of the parameters, by their ids
};

EditsOfState::EditsOfState(const ZOxSceneDoc& document) : m_active(GetActiveStateId(document))
{
    // Linked and driven parameters are noted too, as WithNewNames needs their old names, but their
    // changes come from elsewhere and aren't recorded as edits.
    for (const auto& [id, parameter] : KYxComponent::Of(document.GetTQuDb())->GetFragment()->GetVariables())
        if (parameter)
            m_texts[parameter->GetNodeId()] = {parameter->GetName(), KYxPartDeselUtil::GetParameterText(*parameter),
                                               !parameter->IsLinkedParameter() && !KYxParamUtil::IsDriven(*parameter)};
}

// Keeps a renaming from passing for an edit. If Width becomes Breadth, the old text Width*2 turns
// into Breadth*2, which equals the present text, and no cell is written.
std::wstring EditsOfState::WithNewNames(const KYxFragment& fragment, std::wstring text) const
{
    const std::wstring none;
    for (const auto& [id, parameter] : fragment.GetVariables()) {
        const auto before = m_texts.find(id);
        const std::wstring& old = before == m_texts.end() ? none : before->second.name;
        if (parameter && parameter->GetName() != old)
            text = KYxUnitEquationParser::ReplaceName(text, old, parameter->GetName());
    }
    return text;
}

void EditsOfState::Record(const ZOxSceneDoc& document) const
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::FindDeselTable(&document);
    if (!table)
        return;
    const KYxComponent& component = *KYxComponent::Of(document.GetTQuDb());
    // First of all, so that a state made in this step has its row before cells are written.
    FollowStates(*table, GetStateIds(document), m_active);
    if (GetActiveStateId(document) != m_active) // it was the change of the state that changed the model
        return;
    const YAZxScopeEdit::EScope scope = table->GetEditScope();
    for (const auto& [id, known] : m_texts) {
        if (!known.isOwn)
            continue;
        const auto parameter = TQuRefCast<KYxScalar>(component.GetFragment()->GetNode(id));
        // Just the texts of reals are equations. In a string parameter the same word may be plain
        // text, so it is compared as it was.
        const std::wstring before =
            TQuRefCast<KYxReal>(parameter) ? WithNewNames(*component.GetFragment(), known.text) : known.text;
        // A parameter that the step deleted counts as unchanged and is skipped, so it can be used
        // below without another check.
        const std::wstring now = parameter ? KYxPartDeselUtil::GetParameterText(*parameter) : before;
        if (now == before)
            continue;
        int column = table->FindColumnOf(id);
        if (column < 0) {
            if (scope == YAZxScopeEdit::AllStates) // they don't differ in it
                continue;
            // The new column starts with the old text in its rows, so states outside the scope
            // keep what they had.
            column = table->NumCols();
            table->AddColumn({.label = parameter->GetName(), .content = KYxDeselColumn::Parameter, .nodeId = id},
                             before);
        }
        // Say the text went from 10 mm to 12 mm, state 5 is active, and the scope is SomeStates
        // with 8 marked: the rows of 5 and 8 get 12 mm, that of 3 keeps 10 mm.
        for (int row = 1; row < table->NumRows(); ++row) {
            const uint32_t state = table->GetRowId(row);
            const bool isMarked =
                scope == YAZxScopeEdit::SomeStates && std::ranges::count(table->GetMultiEditMembers(), state) > 0;
            if (state == m_active || scope == YAZxScopeEdit::AllStates || isMarked)
                QVxPartDeselUtil::SetCellValue(table, row, column, now);
        }
    }
    QVxPartDeselUtil::MarkParameters(component);
}

ZOxStepFollower::Follow RecordEdits(const ZOxSceneDoc& document)
{
    if (!QVxPartDeselUtil::FindDeselTable(&document))
        return {};
    // The capture takes its snapshot right here, before the step; the function returned runs after
    // it. Without a table there is nothing to compare, and an empty one is returned.
    return [before = EditsOfState(document)](ZOxSceneDoc& changed, const TQuTxn&) {
        before.Record(changed);
        return JAxResult();
    };
}

const ZOxStepFollower s_stateFollower(ZOxStepFollower::NotesEdits, ZOxStepFollower::WithoutPreviews, &RecordEdits);
} // namespace

// --- To which states changes apply -----------------------------------------------------------------------------------

QVxEditScopeRequest::QVxEditScopeRequest(YAZxScopeEdit::EScope scope, const std::vector<std::wstring>& states)
    : ZOxChangeRequest(MSG_QV_EDIT_SCOPE, TQU_CHANGES_SETTINGS), m_scope(scope), m_states(states)
{
}

JAxResult QVxEditScopeRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::FindDeselTable(document);
    if (!table)
        return JAxResult(MSG_QV_NO_FAMILY);
    // The names are turned into ids first. An unknown one ends the request before the table is
    // touched.
    std::vector<uint32_t> members;
    for (const std::wstring& name : m_states) {
        if (!ZOxModelState::Has(*document, name))
            return JAxResult(MSG_ZO_NO_MODEL_STATE, {name});
        // Has accepts the name of the primary state too, but Find gives no object for it, hence
        // the id of the representation.
        const TQuRef<ZOxModelState> state = ZOxModelState::Find(*document, name);
        members.push_back(state ? state->GetRepID() : document->GetYAZxRep()->RepID());
    }
    table->SetEditScope(m_scope, members);
    return {};
}

void QVxEditScopeRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Scope", m_scope);
    // States are exchanged by name, each under its own numbered key, and become ids when the
    // request is executed.
    arguments.List(L"State", m_states,
                   [&](std::wstring& name, const std::wstring& number) { arguments(L"State" + number, name); });
}
