/*
 * Shows one request at a time as a preview: the old one is aborted before the next is made from
 * the current input. When another change pushes the preview aside, the previewer calls TakeBack(),
 * and later ShowAfterwards(), which makes a new request.
 */
#include "ZOSrv/RequestPreview.h"

#include "JAx/Util.h"
#include "ZOSrv/SceneDoc.h"

ZOxRequestPreview::ZOxRequestPreview(std::function<Content()> make, std::function<void()> redraw)
    : m_make(std::move(make)), m_redraw(std::move(redraw))
{
}

JAxResult ZOxRequestPreview::Show()
{
    // Whatever was still due is done by this call, so neither a waiting worker nor the previewer
    // repeats it.
    m_isDue = false;
    m_previewer.Forget();
    TakeBack();
    const JAxScopedPrompterDisabler withoutQuestions;
    JAxResult result;
    const auto [document, request] = m_make();
    if (request)
        result = document->PreviewChangeRequest(*request, m_previewer);
    const bool wasWanted = std::exchange(m_isWanted, request && result.IsOk());
    if (m_isWanted)
        m_request = request;
    // Redraws also when a shown preview was refused this time, since the old one has vanished.
    if (wasWanted || m_isWanted)
        m_redraw();
    return result;
}

void ZOxRequestPreview::ShowAfterwards()
{
    // A worker is already waiting, and one is enough for all calls until then.
    if (std::exchange(m_isDue, true))
        return;
    JAxAsyncProvider::StartAsyncWorker(
        [this] {
            // Show() or Hide() may have come first and settled it.
            if (m_isDue)
                Show();
        },
        {this});
}

void ZOxRequestPreview::Hide()
{
    m_isDue = false;
    m_previewer.Forget();
    TakeBack();
    if (std::exchange(m_isWanted, false))
        m_redraw();
}

void ZOxRequestPreview::TakeBack()
{
    // Emptied before the abort, so a nested call finds nothing to abort again.
    if (const SmartPtr<ZOxChangeRequest> request = std::exchange(m_request, nullptr))
        request->AbortTxn();
}
