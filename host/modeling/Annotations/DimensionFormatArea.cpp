// Opens a dimension of the part in the dialog that says how it is written.
#include "Annotations/AnnotationDialog.h"
#include "Command/DimensionFormat/DimFormatDlg.h"
#include "Command/Text/EditUIUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Text/String.h"

namespace {
// Keeps one flag, whether a new dimension opens its dialog at once. It counts as set until
// something is stored.
class NewDimensionPreferences : public ZOxPreferenceGroup
{
public:
    NewDimensionPreferences() : ZOxPreferenceGroup(L"Annotations") {}

    bool GetEditDimension() const { return GetFlag(L"EditDimensionWhenCreated", true); }
    void SetEditDimension(bool edit) { SetFlag(L"EditDimensionWhenCreated", edit); }
};

// Passes what happens in the dialog on to the edit, which redraws the annotation. It keeps only a
// reference, so the edit must outlive the dialog; EditDimension runs it modally for that.
class DimensionFormatDialog : public QVxDimFormatDlg
{
public:
    DimensionFormatDialog(AnnotationEdit& edit, const TQuRef<ZExFormattedDimBoxState>& draft,
                          const TQuRef<KYxString>& text)
        : QVxDimFormatDlg(&edit.GetDocument(), draft, MakeCounted<ZExDimensionStyleWrapper>(TQuRef<TQuIDed>(draft)),
                          text),
          m_edit(edit)
    {
    }

    void UpdateGraphics() override { m_edit.UpdateGraphics(); }
    bool QueryEditDimOnCreate() const override { return NewDimensionPreferences().GetEditDimension(); }

private:
    AnnotationEdit& m_edit;
};

// The dialog works on the draft itself and on a text that is filled from it. After Cancel it
// returns false, and neither the preset nor the preference is stored.
bool EditDimension(AnnotationEdit& edit)
{
    const auto draft = edit.GetDraft<ZExFormattedDimBoxState>();
    const TQuOwned<KYxString> text(TQuNew<KYxString>(edit.GetDocument().GetTQuDb().TransientSegment()));
    draft->FillString(*text);
    DimensionFormatDialog dialog(edit, draft, text);
    dialog.SetModelSources(edit.GetPropertySources());
    dialog.SetPresetId(draft->GetPreset().id);
    dialog.SetPresetName(draft->GetPreset().name);
    if (dialog.DoModal() != IDOK)
        return false;
    QVx3daEditUIUtil::RememberPreset(*draft, dialog.GetPresetId(), dialog.GetPresetName());
    // Stored on OK only, so a box that was ticked before Cancel has no effect on the next
    // dimension.
    NewDimensionPreferences().SetEditDimension(dialog.GetEditDimOnCreate());
    return true;
}

// The last argument reads the preference anew at each call, so a choice that was just stored
// counts from the next new dimension on.
const AnnotationDialog dimensionDialog(ZExFormattedDimBoxState::_GetMeta(), &EditDimension,
                                       [] { return NewDimensionPreferences().GetEditDimension(); });
} // namespace
