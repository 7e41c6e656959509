// Opens the text formatting dialog for texts of annotations, and keeps the fonts that such a text names.
#pragma once

#include "Command/Text/TextFormater.h"
#include "KU/TextStyleManager.h"

class ZExDraftingState;
class ZExTextStyleWrapper;

class QVx3daEditUIUtil
{
public:
    using Fonts = std::map<int, JOxTextStyleTemplate>; // by id
    using Components = std::vector<std::pair<YAZxRep*, ECompRepType>>;

    // The answer of the dialog, which edits the string; −1 without one. The style may be null. Properties of the model
    // are offered, and parameters of the document's components, when the opener says so. The presets' record tells
    // afterwards which preset was chosen; it may be null, and so may the preview.
    static int LaunchTextFormaterDlg(const SmartPtr<ZExTextStyleWrapper>& style, const TQuRef<KYxString>& string,
                                     const KYxUnitDisplaySettings& units, ZOxSceneDoc* document, bool offersProperties,
                                     bool offersComponents, CWnd* parent, TextFormaterPreviewEngine* preview,
                                     const std::vector<QVxTextFormater::ModelSource>& propertySources,
                                     PresetsSupportContext* presets);

    // After OK: the built-in preset leaves no trace.
    static void RememberPreset(ZExDraftingState& state, const std::wstring& id, const std::wstring& name);

    // --- Fonts, when the document may lose some before the text is written
    static void BackupJOxTextStyle(Fonts& backup, const ZOxSceneDoc* document, const TQuRef<KYxString>& string);
    // The string names each font by the id that it has now; those that are gone come back.
    static void FixFontIds(ZOxSceneDoc* document, const Fonts& backup, const TQuRef<KYxString>& string);

    // Adds the model and the components in it, each once, however often it is there.
    static void GetComponentList(YAZxRep* model, Components& components);
    static bool IsRepInList(const YAZxRep* model, const Components& components);

    // --- For other modules
    static void RestoreJOxTextStyle(const Fonts& backup, ZOxSceneDoc* document); // those that are gone, with new ids
};
