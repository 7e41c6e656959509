// Changes the model as an interactor's command would, until the preview is removed.
//
// The change stands on others that the command may need first, and all of them on the model as it was at some place in
// its history. Each is a preview on top of the one before.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "ZOSrv/Previewer.h"
#include "ZOUI/Interaction/PreviewRequest.h"

#include <map>
#include <memory>

class WAxPreviewRequest : public WAxIPreviewRequest
{
public:
    explicit WAxPreviewRequest(WAxIPreviewRequestSupport& owner) : m_owner(owner) {}
    WAxPreviewRequest(const WAxPreviewRequest&) = delete;
    WAxPreviewRequest& operator=(const WAxPreviewRequest&) = delete;
    ~WAxPreviewRequest() override;

    SmartPtr<ZOxChangeRequest> GetRequest(PreviewType type) const override; // null: there is none
    bool Generate() override;
    void Remove() override;
    void Suspend() override;
    JAxResult PrepareModel(const TQuRef<TQuIDed>& modelPosition) override;
    void Reset() override;

    bool HasProblems() const override { return m_hasError; } // requests know no warnings
    bool HasError() const override { return m_hasError; }
    bool IsStale() const override { return m_isStale; }
    bool IsShown() const override { return m_isShown; }

    void SetDirect(bool direct) override { m_isDirect = direct; }
    bool ApplyRecordedColors(const TQuRef<VOxGroupNode>& preview, const TQuRef<VOxSceneNode>& bodyNode,
                             bool useBodyNode) override;
    bool HasRecordedNames() const override { return !m_coloredFaces.empty(); }

private:
    class DetachedArtifacts;

    bool GenerateBase(); // what the preview builds on; false: there is none
    JAxResult PreviewRequest(ZOxChangeRequest& request);
    void RemoveResult();
    void AbortRequests();
    void TakeBack(); // something else is about to change
    void MakeAgain();
    void RecordColoredFaces();

    WAxIPreviewRequestSupport& m_owner;
    ZOxPreviewer m_previewer{[this] { TakeBack(); }, [this] { MakeAgain(); }};
    TQuRef<TQuIDed> m_position; // that PrepareModel was given
    SmartPtr<ZOxChangeRequest> m_modelPosition, m_prePreview, m_secondPrePreview, m_preview;
    bool m_isShown = false;
    bool m_hasError = false;
    bool m_isStale = false;
    bool m_isSuspended = false;
    bool m_isDirect = false;
    bool m_wasShown = false; // when it was taken back
    // The faces that had a colour of their own, as they were. By the number of their body and by their index in it;
    // where the whole body had one, it stands below QIxFaceColorAttr::kWholeBody.
    std::map<uint32_t, std::map<int, VYxENTITY>> m_coloredFaces;
};
