/*
 * Redraws the preview graphics of a command from the solid bodies the part has now, in place of
 * what they showed before; without graphics or a part it does nothing.
 */
#include "BlockCommands.h"

#include "Command/Input/Panel/PreviewBuilder.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Interaction/Interactor.h"
#include "ky/Part.h"

void ShowPreview(WAxInteractor& interactor)
{
    WAxIPreview* preview = interactor.PreviewGraphics();
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(interactor.SceneDoc()->GetTQuDb()));
    if (!preview || !part)
        return;
    preview->Clear();
    WAxPreviewBuilder::AddChild(preview->GetNode(), part->GetSolidModelerBodies(), {});
    preview->UpdateGraphics();
}
