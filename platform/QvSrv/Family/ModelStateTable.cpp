#include "QvSrv/Family/ModelStateTable.h"

#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/Family/Resources.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component.h"
#include "ky/ParamUtil.h"
#include "ky/PartDeselUtil.h"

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
    for (const TQuRef<ZOxModelState>& state : ZOxModelState::GetAll(document))
        if (state->IsActive())
            return state->GetRepID();
    return document.GetYAZxRep()->RepID();
}

// A new state is as the model was when it was made.
void FollowStates(KYxDeselTable& table, const std::vector<uint32_t>& ids, uint32_t active)
{
    for (int row = table.NumRows(); --row > 0;)
        if (!std::ranges::count(ids, table.GetRowId(row)))
            table.RemoveRow(row);
    const YAZxTableFields fields = table.GetFields(table.FindRow(active));
    for (const uint32_t id : ids)
        if (table.FindRow(id) < 0) {
            table.InsertRow(table.NumRows(), fields);
            table.SetRowId(table.NumRows() - 1, id);
        }
}
} // namespace

void QVxModelStateTable::Need(ZOxSceneDoc& document)
{
    if (QVxPartDeselUtil::FindDeselTable(&document))
        return;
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

QVxModelStateTable::QVxModelStateTable(const ZOxSceneDoc& document)
    : m_isNeeded(bool(QVxPartDeselUtil::FindDeselTable(&document)))
{
    if (!m_isNeeded)
        return;
    m_active = GetActiveStateId(document);
    for (const auto& [id, parameter] : KYxComponent::Of(document.GetTQuDb())->GetFragment()->GetVariables())
        if (parameter && !parameter->IsLinkedParameter() && !KYxParamUtil::IsDriven(*parameter)) // which follow others
            m_texts[parameter->GetNodeId()] = KYxPartDeselUtil::GetParameterText(*parameter);
}

void QVxModelStateTable::Record(const ZOxSceneDoc& document) const
{
    const TQuRef<KYxDeselTable> table = m_isNeeded ? QVxPartDeselUtil::FindDeselTable(&document) : nullptr;
    if (!table)
        return;
    const KYxComponent& component = *KYxComponent::Of(document.GetTQuDb());
    FollowStates(*table, GetStateIds(document), m_active);
    if (GetActiveStateId(document) != m_active) // it was the change of the state that changed the model
        return;
    const YAZxScopeEdit::EScope scope = table->GetEditScope();
    for (const auto& [id, before] : m_texts) {
        const auto parameter = TQuRefCast<KYxScalar>(component.GetFragment()->GetNode(id));
        const std::wstring now = parameter ? KYxPartDeselUtil::GetParameterText(*parameter) : before;
        if (now == before)
            continue;
        int column = 0;
        while (column < table->NumCols() && table->GetColumn(column).nodeId != id)
            ++column;
        if (column == table->NumCols()) {
            if (scope == YAZxScopeEdit::AllStates) // they don't differ in it
                continue;
            table->AddColumn({.label = parameter->GetName(), .content = KYxDeselColumn::Parameter, .nodeId = id},
                             before);
        }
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

// --- To which states changes apply -----------------------------------------------------------------------------------

QVxEditScopeRequest::QVxEditScopeRequest(YAZxScopeEdit::EScope scope, const std::vector<uint32_t>& members)
    : ZOxChangeRequest(MSG_QV_EDIT_SCOPE, TQU_CHANGES_SETTINGS), m_scope(scope), m_members(members)
{
}

JAxResult QVxEditScopeRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::FindDeselTable(document);
    if (!table)
        return JAxResult(MSG_QV_NO_FAMILY);
    table->SetEditScope(m_scope, m_members);
    return {};
}

void QVxEditScopeRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Scope", m_scope);
    arguments.List(L"State", m_members,
                   [&](uint32_t& id, const std::wstring& number) { arguments(L"State" + number, id); });
}
