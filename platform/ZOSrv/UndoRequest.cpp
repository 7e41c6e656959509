/*
 * Carries out undo and redo through one class, with m_isUndo picking the direction. Choose settles
 * in m_owner whose step is meant; Step looks that step up again with FindStep and hands it to the
 * document manager. In a replay, ExchangeArguments supplies the owner, the earlier step's number
 * and the changed documents instead. Script depends on _Execute having run, since only a step that
 * succeeded is written.
 */
#include "ZOSrv/UndoRequest.h"

#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TxnStages.h"
#include "tqu/Resources.h"

#include <algorithm>

IMPLEMENT_DYNAMIC(ZOxStepRequest, ZOxNoTxnRequest)
IMPLEMENT_CHANGE_REQUEST(ZOxUndoRequest, ZOxStepRequest, L"Undo")
IMPLEMENT_CHANGE_REQUEST(ZOxRedoRequest, ZOxStepRequest, L"Redo")

ZOxUndoRequest::ZOxUndoRequest(uint32_t classification) : ZOxStepRequest(MSG_ZO_UNDO, classification, true) {}

ZOxRedoRequest::ZOxRedoRequest(uint32_t classification) : ZOxStepRequest(MSG_ZO_REDO, classification, false) {}

void ZOxStepRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.Optional(L"Of", m_owner);
    arguments.Optional(L"Earlier", m_earlier);
    // Each document gets an argument of its own, so number 2 is stored as Changed2.
    arguments.List(L"Changed", m_changed,
                   [&](ZOxSceneDoc*& changed, const std::wstring& number) { arguments(L"Changed" + number, changed); });
}

void ZOxStepRequest::Choose(ZOxSceneDoc* document)
{
    const ZOxDocManager& documents = *KAxUtil::GetDocManager();
    const std::vector<const TQuTxn*> steps =
        m_isUndo ? documents.GetUndoSteps(*document) : documents.GetRedoSteps(*document);
    const TQuTxn* meant = steps.empty() ? nullptr : GetFirst(*steps.back());
    // Cleared before FindStep is called below, because that reads m_owner to decide where to
    // search.
    m_owner = nullptr;
    m_isNoneLeft = !meant;
    // Without an owner FindStep already arrives at the same step, so the request needn't name one.
    if (!meant || meant == FindStep(*document))
        return;
    m_owner = document;
    // A step made in this window may have changed only other documents. FindStep would miss it
    // when searching this one, so the first document that it touched becomes the owner.
    if (!meant->Touches(&document->GetTQuDb()))
        m_owner = KAxDocUtil::DocumentOf(meant->GetTouched().front());
}

const TQuTxn* ZOxStepRequest::GetFirst(const TQuTxn& step) const
{
    return m_isUndo ? TQuTxnMgr::GetFirstToUndo(step) : TQuTxnMgr::GetFirstToRedo(step);
}

const TQuTxn* ZOxStepRequest::FindStep(const ZOxSceneDoc& document) const
{
    std::vector<const ZOxSceneDoc*> owners{m_owner};
    if (!m_owner) {
        const std::vector<ZOxSceneDoc*> components = KAxUtil::GetDocManager()->GetComponents(document);
        owners.assign(components.begin(), components.end());
        owners.push_back(&document);
    }
    const std::vector<const TQuTxn*> steps = m_isUndo ? TQuTxnMgr::GetDoneTxns() : TQuTxnMgr::GetUndoneTxns();
    // Searches from the back: if the steps are A, B, C and only A and B touch an owner, B is
    // found. GetFirst may then still put another step before it.
    const auto found = std::find_if(steps.rbegin(), steps.rend(), [&](const TQuTxn* step) {
        return std::ranges::any_of(owners, [&](const ZOxSceneDoc* each) { return step->Touches(&each->GetTQuDb()); });
    });
    return found == steps.rend() ? nullptr : GetFirst(**found);
}

JAxResult ZOxStepRequest::Script(ZOxSceneDoc* document)
{
    return m_hasStepped ? ZOxNoTxnRequest::Script(document) : JAxResult();
}

JAxResult ZOxStepRequest::_Execute(ZOxSceneDoc* document)
{
    const JAxResult result = Step(*document);
    m_hasStepped = result.IsOk();
    return result;
}

JAxResult ZOxStepRequest::Step(ZOxSceneDoc& document)
{
    const ZOxTxnStage stage(ZOxTxnStage::Identified);
    if (TQuTxnMgr::GetCurrentTxn()) // then its own steps are meant
        return m_isUndo ? TQuTxnMgr::UndoTxn(kLastDoneTxn, &document.GetTQuDb())
                        : TQuTxnMgr::RedoTxn(kLastUndoneTxn, &document.GetTQuDb());
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    // Already set before the step is looked up, the number comes from a replayed line. Nothing is
    // undone or redone here; the transcript takes over and the request succeeds.
    if (m_earlier) {
        transcript.PassEarlierStep(m_earlier, m_changed);
        return {};
    }
    // When Choose found nothing in the window, FindStep isn't asked, since without an owner it
    // could still find a step of a component.
    const TQuTxn* step = m_isNoneLeft ? nullptr : FindStep(document);
    if (!step)
        return JAxResult(m_isUndo ? MSG_TQU_NOTHING_TO_UNDO : MSG_TQU_NOTHING_TO_REDO);
    // 0 for a step made since the recording began; the loop below then runs over an empty list and
    // m_changed stays empty. Both are filled before the step is carried out, so that Script has
    // them afterwards.
    m_earlier = transcript.FindEarlierStep(step->GetId());
    for (const TQuDatabase* each : m_earlier ? step->GetTouched() : std::vector<const TQuDatabase*>())
        if (ZOxSceneDoc* changed = KAxDocUtil::DocumentOf(each))
            m_changed.push_back(changed);
    return m_isUndo ? KAxUtil::GetDocManager()->UndoStep(*step, document) : KAxUtil::GetDocManager()->RedoStep(*step);
}
