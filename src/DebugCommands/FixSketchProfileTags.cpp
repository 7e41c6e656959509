// A text command for sketches whose geometry has lost its profile tags, or never had any.
#include "DebugCommands/Resources.h"
#include "JAxShared/TextCommand.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/ProfileTag.h"
#include "ky/Sketch/RigidSetInstance2.h"

namespace {
// Null if no sketch is being edited; ChooseSketches and the text command both decide by that.
TQuRef<KYxPlanarSketch> GetEditedSketch(ZOxSceneDoc& document)
{
    return document.GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, true)->GetSketch();
}

} // namespace

// Gives the geometry without a tag a new one: of the sketch that is edited, otherwise of all plane sketches. A replay
// does it in the same sketches, whichever is edited then.
class QVxFixSketchProfileTagsRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxFixSketchProfileTagsRequest)

public:
    // DECLARE_DYNCREATE needs a constructor without arguments. The sketches come later, from
    // ChooseSketches or from the exchanged arguments.
    QVxFixSketchProfileTagsRequest() : ZOxChangeRequest(MSG_FIX_PROFILE_TAGS, TQU_CHANGES_MODEL) {}

    size_t CountSketches() const { return m_fixed.size(); } // in which something was missing

    JAxResult Script(ZOxSceneDoc* document) override
    {
        // Runs on what _Execute has left in the list. If no sketch was changed, nothing is
        // scripted.
        return m_fixed.empty() ? JAxResult() : ZOxChangeRequest::Script(document); // there is no undo step either
    }
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override { arguments(L"Sketches", m_fixed); }

private:
    static std::vector<TQuRef<KYxPlanarSketch>> ChooseSketches(ZOxSceneDoc& document);
    static bool Fix(KYxPlanarSketch& sketch); // false: nothing was missing

    // Empty before the first run, which makes _Execute choose the sketches itself. Afterwards it
    // holds just those that were changed, and these are the argument for a replay.
    std::vector<TQuRef<KYxPlanarSketch>> m_fixed;
};

IMPLEMENT_CHANGE_REQUEST(QVxFixSketchProfileTagsRequest, ZOxChangeRequest, L"Debug Fix Sketch Profile Tags")

std::vector<TQuRef<KYxPlanarSketch>> QVxFixSketchProfileTagsRequest::ChooseSketches(ZOxSceneDoc& document)
{
    // While a sketch is edited, it is the only one looked at, even if others lack tags too.
    if (const TQuRef<KYxPlanarSketch> edited = GetEditedSketch(document))
        return {edited};
    std::vector<TQuRef<KYxPlanarSketch>> sketches;
    if (const TQuRef<KYxPart> part = KYxPart::Of(document.GetTQuDb()))
        for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures())
            if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature);
                sketch && !TQuRefCast<KYxSketchRigidSetDef>(sketch)) // blocks belong to the sketches around them
                sketches.push_back(sketch);
    return sketches;
}

JAxResult QVxFixSketchProfileTagsRequest::_Execute(ZOxSceneDoc* document)
{
    // In a replay the arguments have already filled the list, so the choice is not made again.
    if (m_fixed.empty())
        m_fixed = ChooseSketches(*document);
    // The predicate does the actual work: it is called once for each sketch, fixes it, and drops
    // it from the list if nothing was missing. Null references are dropped before Fix could follow
    // them.
    std::erase_if(m_fixed, [](const TQuRef<KYxPlanarSketch>& sketch) { return !sketch || !Fix(*sketch); });
    return {};
}

bool QVxFixSketchProfileTagsRequest::Fix(KYxPlanarSketch& sketch)
{
    // New numbers go on from the last one noted in the sketch, so they do not repeat earlier ones.
    // With 7 noted, two points and a curve without tags get 8, 9 and 10, and 10 is noted at the
    // end.
    const uint32_t before = KYxLastProfileTagAttribute::Get(sketch);
    uint32_t last = before;
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries()) {
        // A tag that exists is left as it is, which also makes a second run find nothing to do.
        if (TQu::FindAttribute<KYxProfileTagAttribute>(*geometry))
            continue;
        YIxGenTag tag;
        // Points, curves and instances draw on the same counter. Geometry of any other kind is
        // skipped before the counter is raised, so it uses up no number.
        if (TQuRefCast<KYxPoint2>(geometry))
            tag.SetProfileVertexTag(++last);
        else if (TQuRefCast<KYxCurve2>(geometry))
            tag.SetProfileEdgeTag(++last);
        else if (TQuRefCast<KYxRigidSetInstance2>(geometry))
            tag.SetSketchInstanceTag(++last);
        else
            continue;
        KYxProfileTagAttribute::Create(*geometry, tag);
    }
    // Without a new tag the sketch is not written to at all, and the caller drops it from the
    // list.
    if (last == before)
        return false;
    KYxLastProfileTagAttribute::Set(sketch, last);
    return true;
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
        // Tested ahead of the request, which would otherwise find no sketches and report 0 as if
        // there had been something to look through.
        if (!GetEditedSketch(*document) && !KYxPart::Of(document->GetTQuDb()))
            return L"FixSketchProfileTags: No part or active sketch found.";
        const auto request = MakeCounted<QVxFixSketchProfileTagsRequest>();
        if (document->ProcessChangeRequest(*request).IsError())
            return L"FixSketchProfileTags failed";
        // The request is still held here, so its list can be counted after it has run. A result of
        // 0 means that no tags were missing.
        return L"Fixed " + std::to_wstring(request->CountSketches()) + L" sketches.";
    }
};
static QVxFixSketchProfileTagsTextCmd s_fixSketchProfileTagsCommand;
