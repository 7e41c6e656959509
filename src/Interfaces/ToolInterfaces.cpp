// Lets other modules use tools of this library: the migration of styles, the origins of tweaks, the spell checker and
// environments.
#include "QvSrv/Document/ToolInterfaces.h"
#include "Command/Material/Migration/MaterialStylesMigrationDlg.h"
#include "Command/Text/SpellChecker.h"
#include "Control/Styles/CustomizeIBLDlg.h"
#include "Control/Styles/Environment/Resources.h"
#include "Interfaces/Resources.h"
#include "Interfaces/TweakOriginInferenceEngine.h"
#include "JAx/Message.h"
#include "KU/LightingStyle.h"
#include "Request/Material/MigrateColorMaterialXMLReq.h"
#include "Scene/Origin/OriginSnapHelper.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/IBLMgr.h"
#include "ZOSrv/SceneDoc.h"

namespace {

// Runs the migration in two steps: the dialog collects the folders and choices, then a request
// made from them is processed by the active document.
class QVxQOxMigrateStyles : public QOxMigrateStyles, public TQuStaticInterface
{
public:
    QVxQOxMigrateStyles() : TQuStaticInterface(JAxGuidForQOxMigrateStyles) {}

    bool MigrateStyles(CWnd* parent, std::wstring& library) override
    {
        QVxMaterialStylesMigrationDlg dialog(parent);
        // Cancelling counts as success: the result is true and the library path stays as the
        // caller passed it. False is kept for a migration that was wanted but couldn't be done.
        if (dialog.DoModal() != IDOK)
            return true;
        // The last argument is true only if appearances are migrated without materials. With both
        // chosen, or with materials alone, it is false.
        QVxMigrateColorMaterialXMLReq request(dialog.GetLegacyStylesFolder(), dialog.GetTargetLibraryPath(),
                                              dialog.MigratesAppearances() && !dialog.MigratesMaterials());
        ZOxSceneDoc* const document = KAxDocUtil::GetActiveDocument();
        if (!document)
            return false; // nobody could run it
        if (document->ProcessNoTxnRequest(request).IsError())
            return false;
        // Set only after the request has succeeded, so a caller that gets false still has its old
        // path.
        library = dialog.GetTargetLibraryPath();
        return true;
    }
};

// Makes the inference engine for tweaks and steers it afterwards. Callers hold the engine by its
// base class, so each call that concerns tweaks finds out by a cast whether it has the right kind,
// and does nothing for null or another engine.
class QVxQOxOriginInterface : public QOxOriginInterface, public TQuStaticInterface
{
    using Engine = QVxOriginInferenceEngine;
    using Tweaks = QVxTweakOriginInferenceEngine;

public:
    QVxQOxOriginInterface() : TQuStaticInterface(JAxGuidForQOxOriginInterface) {}

    void SetEngineKind(int kind) override { m_kind = kind; }
    void SetOption(bool on) override { m_option = on; }
    bool GetOption() const override { return m_option; }
    // Gives an engine only if SetEngineKind was last called with kTweaks; for other kinds the
    // result is null, which callers have to expect. The caller owns the engine, and the engine
    // keeps the plain pointer to its owner.
    std::unique_ptr<QVxOriginInferenceEngine> CreateInferenceEngine(QVxSelectorState* owner) const override
    {
        return m_kind == kTweaks ? std::make_unique<Tweaks>(owner) : nullptr;
    }

    void SetAcceptTriadSelections(Engine* engine, bool accept) const override
    {
        Do(engine, [&](Tweaks& tweaks) { tweaks.SetAcceptTriadSelections(accept); });
    }
    // False for null and for engines of another kind, which have no such setting.
    bool AcceptsTriadSelections(const Engine* engine) const override
    {
        const auto* tweaks = dynamic_cast<const Tweaks*>(engine);
        return tweaks && tweaks->AcceptsTriadSelections();
    }
    void EnableTweakInference(Engine* engine) const override { Do(engine, &Tweaks::EnableTweakInference); }
    void EnableFaceAndEdgeInference(Engine* engine) const override { Do(engine, &Tweaks::EnableFaceAndEdgeInference); }
    void EnableSelectionFallback(Engine* engine) const override { Do(engine, &Tweaks::EnableSelectionFallback); }
    void UseSnapPointMode(Engine* engine) const override { Do(engine, &Tweaks::UseSnapPointMode); }
    void UseAxisPointMode(Engine* engine, const PkGePoint3d& reference) const override
    {
        Do(engine, [&](Tweaks& tweaks) { tweaks.UseAxisPointMode(reference); });
    }
    void UseKeepGeometryMode(Engine* engine) const override { Do(engine, &Tweaks::UseKeepGeometryMode); }
    void UseGeometryOnlyMode(Engine* engine) const override { Do(engine, &Tweaks::UseGeometryOnlyMode); }
    void UpdateSelectionDisplay(const Engine* engine, const SmartPtr<ZOxSelection>& selection,
                                bool isSelected) const override
    {
        // Casts by itself because Do takes an engine that may be changed, and this one is const.
        if (const auto* tweaks = dynamic_cast<const Tweaks*>(engine))
            tweaks->UpdateSelectionDisplay(selection, isSelected);
    }

    int Snap(const PkGePoint3d& point, std::span<const PkGePoint3d> snapPoints, const VOxSelection& selection,
             double& distance) const override
    {
        // Needs no engine: a helper made for this one call does the work, and the distance comes
        // back through the reference.
        return QVxOriginSnapHelper().Snap(point, snapPoints, selection, distance);
    }

private:
    // Action is either a lambda or a pointer to a member function of Tweaks; std::invoke calls
    // both in the same way, so simple switches can be passed as &Tweaks::UseSnapPointMode.
    template <class Action> static void Do(Engine* engine, const Action& action)
    {
        if (auto* tweaks = dynamic_cast<Tweaks*>(engine))
            std::invoke(action, *tweaks);
    }

    // Kind and option belong to the single static object, so what one caller sets holds for the
    // callers after it.
    int m_kind = 0;
    bool m_option = false;
};

class QVxQOxSpellCheckUtil : public QOxSpellCheckUtil, public TQuStaticInterface
{
public:
    QVxQOxSpellCheckUtil() : TQuStaticInterface(JAxGuidForQOxSpellCheckUtil) {}

    void SetCustomDictionary(const std::wstring& path) const override { GetChecker().SetCustomDictionary(path); }
    void SetOptions(uint32_t options) const override { GetChecker().SetOptions(options); }
    void UpdateCustomDictionary() const override { GetChecker().UpdateCustomDictionary(); }

private:
    // The one way to the checker for the three methods above, so each of them rearms the message
    // about load errors before it touches the checker.
    static QVxSpellChecker& GetChecker()
    {
        QVxSpellCheckEngine::RearmLoadErrorMessage(); // the next error is worth telling again
        return QVxSpellChecker::Get(false);
    }
};

// Works on image-based lighting environments. Callers speak of them by name, the manager and the
// styles by id, and GetId translates between the two.
class QVxQOxStudioUtil : public QOxStudioUtilEx, public TQuStaticInterface
{
public:
    QVxQOxStudioUtil() : TQuStaticInterface(JAxGuidForQOxStudioUtilEx) {}

    void GetIBLSourceNames(std::vector<std::wstring>& names) const override
    {
        names.clear();
        for (const std::unique_ptr<ZOxIBLSource>& source : ZOxIBLMgr::Get()->GetIBLSourceList())
            names.push_back(source->GetName());
    }
    bool RemoveIBLs(const std::vector<std::wstring>& names) const override
    {
        std::vector<std::wstring> ids;
        for (const std::wstring& name : names)
            ids.push_back(GetId(name));
        // A name that no source bears is passed on unchanged, as if it were an id.
        return ZOxIBLMgr::Get()->RemoveIBLs(ids);
    }
    void GetLightingStylesUsingIBL(const ZOxSceneDoc* document, const std::wstring& name,
                                   std::vector<std::wstring>& styles) const override
    {
        // The chain goes from document to styles manager to the lighting collection, and a null at
        // one step carries through to the next.
        const KUxStylesManager* const manager = document ? KUxStylesManager::Find(document->GetTQuDb()) : nullptr;
        const TQuRef<ZOxStylesCollection> collection =
            manager ? manager->FindStylesCollection(KUxStylesManager::c_LightingCollection) : nullptr;
        if (!collection)
            return;
        // Cleared only once there is a collection to search; before that the list stays as the
        // caller passed it.
        styles.clear();
        // The cast drops styles that aren't lighting styles, and IsImageBased is asked before the
        // image source is compared.
        for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles())
            if (const auto lighting = TQuRefCast<ZOxLightingStyle>(style);
                lighting && lighting->IsImageBased() && lighting->GetData().imageSource == GetId(name))
                styles.push_back(style->GetStyleName());
    }
    bool CustomizeIBL(std::wstring& id, std::wstring& name, HBITMAP* thumbnail) const override
    {
        QVxCustomizeIBLDlg dialog;
        if (dialog.DoModal() != IDOK)
            return false;
        id = dialog.GetEnvironment();
        const ZOxIBLSource* source = ZOxIBLMgr::Get()->GetIBLSource(id);
        // An environment that the manager doesn't know is shown by its id, so the name is set
        // either way.
        name = source ? source->GetName() : id;
        // The picture is optional: with a null pointer no bitmap is made.
        if (thumbnail)
            *thumbnail = CreateBitmapFromImage(VOxBridgeUtility::GetIblEnvironmentThumbnail(id));
        return true;
    }
    void GetStudioMessage(std::wstring& text, int message, const std::wstring& argument) const override
    {
        // Only EnvironmentIsUsed and CannotDelete put the argument into their text. A message that
        // isn't listed leaves the text as it was.
        switch (message) {
        case CustomizeCaption:
            text = JAxUtil::LoadJAxMessage(MSG_ENVIRONMENT_CAPTION);
            break;
        case StylesCaption:
            text = JAxUtil::LoadJAxMessage(MSG_STUDIO_STYLES);
            break;
        case EnvironmentIsUsed:
            text = JAxUtil::LoadJAxMessageN(MSG_STUDIO_IS_USED, argument);
            break;
        case DeleteQuestion:
            text = JAxUtil::LoadJAxMessage(MSG_STUDIO_DELETE_QUESTION);
            break;
        case CannotDelete:
            text = JAxResult(MSG_STUDIO_CANNOT_DELETE, {argument}).GetString();
            break;
        case NothingSelected:
            text = JAxUtil::LoadJAxMessage(MSG_STUDIO_NOTHING_SELECTED);
            break;
        }
    }

private:
    // Styles name environments by their ids.
    static std::wstring GetId(const std::wstring& name)
    {
        // The first source with the name wins, so of two sources with equal names the later one
        // can't be reached by name.
        for (const std::unique_ptr<ZOxIBLSource>& source : ZOxIBLMgr::Get()->GetIBLSourceList())
            if (source->GetName() == name)
                return source->GetID();
        return name;
    }
};

// These objects exist from the loading of the library, and their constructors pass on the GUIDs
// they go by. The first two aren't const because their interfaces have methods that aren't.
QVxQOxMigrateStyles s_migrateStyles;
QVxQOxOriginInterface s_originInterface;
const QVxQOxSpellCheckUtil s_spellCheckUtil;
const QVxQOxStudioUtil s_studioUtil;

} // namespace
