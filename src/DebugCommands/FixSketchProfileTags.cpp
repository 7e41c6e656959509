// A text command for sketches whose geometry has lost its profile tags, or never had any.
#include "DebugCommands/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/TextCommand.h"
#include "QvSrv/Document/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part.h"
#include "ky/ProfileTag.h"
#include "ky/RigidSetInstance2.h"

#include <map>

namespace {
TQuRef<KYxPlanarSketch> GetEditedSketch(ZOxSceneDoc& document)
{
    return document.GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, true)->GetSketch();
}

TQuRef<KYxPart> GetPart(const ZOxSceneDoc& document)
{
    return TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
}
} // namespace

// Gives the geometry without a tag a new one: of the sketch that is edited, otherwise of all plane sketches.
class QVxFixSketchProfileTagsRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxFixSketchProfileTagsRequest)

public:
    QVxFixSketchProfileTagsRequest() : ZOxChangeRequest(MSG_FIX_PROFILE_TAGS, TQU_CHANGES_MODEL) {}

    size_t CountSketches() const { return m_fixed.size(); } // in which something was missing

    // A repair isn't part of the model's history.
    JAxResult Script(ZOxSceneDoc*) override { return {}; }
    JAxResult InitFromTranscript(ZOxSceneDoc*, const std::wstring&) override { return {}; }
    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    void Fix(const TQuRef<KYxPlanarSketch>& sketch);

    std::map<TQuRef<KYxPlanarSketch>, std::vector<TQuRef<KYxGeometry2>>> m_fixed;
};

IMPLEMENT_CHANGE_REQUEST(QVxFixSketchProfileTagsRequest, ZOxChangeRequest, L"Debug Fix Sketch Profile Tags")

JAxResult QVxFixSketchProfileTagsRequest::_Execute(ZOxSceneDoc* document)
{
    if (const TQuRef<KYxPlanarSketch> edited = GetEditedSketch(*document))
        Fix(edited);
    else if (const TQuRef<KYxPart> part = GetPart(*document))
        for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures())
            if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature);
                sketch && !TQuRefCast<KYxSketchRigidSetDef>(sketch)) // blocks belong to the sketches around them
                Fix(sketch);
    return {};
}

void QVxFixSketchProfileTagsRequest::Fix(const TQuRef<KYxPlanarSketch>& sketch)
{
    const uint32_t before = KYxLastProfileTagAttribute::Get(*sketch);
    uint32_t last = before;
    for (const TQuRef<KYxGeometry2>& geometry : sketch->GetGeometries()) {
        if (TQu::FindAttribute<KYxProfileTagAttribute>(*geometry))
            continue;
        YIxGenTag tag;
        if (TQuRefCast<KYxPoint2>(geometry))
            tag.SetProfileVertexTag(++last);
        else if (TQuRefCast<KYxCurve2>(geometry))
            tag.SetProfileEdgeTag(++last);
        else if (TQuRefCast<KYxRigidSetInstance2>(geometry))
            tag.SetSketchInstanceTag(++last);
        else
            continue;
        KYxProfileTagAttribute::Create(*geometry, tag);
        m_fixed[sketch].push_back(geometry);
    }
    if (last != before)
        KYxLastProfileTagAttribute::Set(*sketch, last);
}

class QVxFixSketchProfileTagsTextCmd : public JAxTextCommand
{
public:
    QVxFixSketchProfileTagsTextCmd()
        : JAxTextCommand(L"FixSketchProfileTags",
                         L"\r\nFixSketchProfileTags - fix missing sketch profile tag attributes in whole part or "
                         L"active sketch.\r\n"
                         L"Usage:   FixSketchProfileTags")
    {
    }

    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document)
            return L"FixSketchProfileTags: No active document";
        if (!GetEditedSketch(*document) && !GetPart(*document))
            return L"FixSketchProfileTags: No part or active sketch found.";
        const auto request = MakeCounted<QVxFixSketchProfileTagsRequest>();
        if (document->ProcessChangeRequest(*request).IsError())
            return L"FixSketchProfileTags failed";
        return L"Fixed " + std::to_wstring(request->CountSketches()) + L" sketches.";
    }
};
static QVxFixSketchProfileTagsTextCmd fixSketchProfileTagsCommand;
