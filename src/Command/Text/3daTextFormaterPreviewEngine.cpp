#include "Command/Text/3daTextFormaterPreviewEngine.h"

#include "Command/Text/TextFormater.h"
#include "QvSrv/Annotation/AnnotationReqs.h"
#include "WJ/Dialog.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/LeaderTextState.h"
#include "tqu/Owned.h"

void QVx3daTextEditUpdateHelper::UpdateInstance(QVxTextFormater* formater, const TQuRef<ZEx3DAnnotation>& annotation)
{
    ZOxSceneDoc* const document = annotation ? KAxDocUtil::DocumentOf(annotation) : nullptr;
    if (!formater || !document || !TQuTxnMgr::IsMakingPreview())
        return; // outside of a preview the text would stay in the model
    const TQuOwned<ZExDraftingState> changed(annotation->GetState()->NewCopy());
    const auto text = TQuRefCast<ZExLeaderTextState>(TQuRef<TQuIDed>(changed));
    if (!text)
        return;
    text->TakeString(*formater->GetString());
    QVxChangeAnnotationReq request(annotation, *changed);
    if (request.ChangesNothing() || document->ProcessChangeRequest(request).IsError())
        return;
    if (ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument())
        active->OnCmdMsg(DIALOG_CHANGED, CN_RELAYED_EVENT, nullptr, nullptr);
    KAxDocUtil::UpdateViews();
}

QVx3daTextFormaterPreviewEngine::QVx3daTextFormaterPreviewEngine(QVx3daTextEditUpdateHelper* helper,
                                                                 const TQuRef<ZEx3DAnnotation>& annotation)
    : QVxTextPreviewOn(annotation), m_helper(helper)
{
}

void QVx3daTextFormaterPreviewEngine::TerminatePreview()
{
    QVxTextPreviewOn::TerminatePreview();
    m_helper = nullptr;
}

TQuRef<ZEx3DAnnotation> QVx3daTextFormaterPreviewEngine::CreatePreviewComputeInstance(QVxTextFormater* formater)
{
    if (m_helper && !m_instance)
        m_instance = m_helper->CreateInstance(formater);
    return m_instance;
}

void QVx3daTextFormaterPreviewEngine::UpdatePreviewComputeInstance(QVxTextFormater* formater,
                                                                   const TQuRef<ZEx3DAnnotation>& annotation)
{
    if (m_helper)
        m_helper->UpdateInstance(formater, annotation);
}
