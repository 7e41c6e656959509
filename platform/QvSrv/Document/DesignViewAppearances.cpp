// What an assembly has painted of its components belongs to the design view in which it was painted.
#include "KU/Document.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/StepFollower.h"
#include "ky/Part/Appearances.h"

namespace {
// Notes the active view and the paints, and returns a function that compares them with the changed
// document.
ZOxStepFollower::Follow KeepPaints(const ZOxSceneDoc& document)
{
    if (document.GetDocumentType() != QOxDocument::AssemblyDocument || ZOxDesignView::GetAll(document).empty())
        return {};
    return [seen = ZOxDesignView::GetActiveDesignView(document),
            before = KYxAppearances::GetPaintedPlaces(document.GetTQuDb())](ZOxSceneDoc& changed, const TQuTxn&) {
        const TQuRef<ZOxDesignView> active = ZOxDesignView::GetActiveDesignView(changed);
        // Changing views matters only if there were paints before or the new view has kept some.
        const bool isSwitched = active && active != seen && (!before.empty() || KYxAppearances::FindKept(*active));
        if (!isSwitched && KYxAppearances::GetPaintedPlaces(changed.GetTQuDb()) == before)
            return JAxResult();
        // Views without paints of their own have shown the common ones until now. When something
        // is painted in view A, an inactive view B therefore keeps the state from before, and the
        // new paint stays in A.
        for (const TQuRef<ZOxDesignView>& view : ZOxDesignView::GetAll(changed))
            if (view != active && !KYxAppearances::FindKept(*view))
                KYxAppearances::Keep({view, before});
        if (isSwitched)
            KYxAppearances::ShowKept(*active);
        return JAxResult();
    };
}

const ZOxStepFollower s_paintFollower(ZOxStepFollower::NotesEdits, ZOxStepFollower::WithoutPreviews, &KeepPaints);
} // namespace
