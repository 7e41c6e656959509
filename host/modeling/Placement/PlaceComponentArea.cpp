// The command that places a part or another assembly in the assembly, one with each click.
#include "Areas.h"
#include "KU/Document.h"
#include "MFC/CmdUI.h"
#include "Placement/ComponentPreview.h"
#include "Placement/Resources.h"
#include "QvSrv/Assembly/ComponentRequests.h"
#include "QvSrv/Document/ModelStateUtil.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/Assembly.h"

namespace {
// Follows the mouse with a preview and turns each click that has a place into a placement request.
// Prepare has to come before activation, because OnActivate already reads m_component when the
// assembly is empty, and the clicks send m_file and m_modelState unchanged.
class PlaceComponentTarget : public ZOxDocEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    void Prepare(const std::wstring& file, const std::wstring& modelState, const TQuRef<KYxComponent>& component)
    {
        m_file = file;
        m_modelState = modelState;
        m_component = component;
    }

private:
    // Asks the assembly anew each time, so the answer changes as soon as a click has added an
    // instance. The result of the cast is used untested: the command is only added to documents
    // whose component is an assembly.
    bool IsFirst() const
    {
        return TQuRefCast<KYxAssembly>(KYxComponent::Of(GetDocument()->GetTQuDb()))->GetInstances().empty();
    }
    // The first component goes to the origin, unrotated, wherever the mouse is. Later ones take
    // their place from the event, which may yield none, so callers must test the result.
    std::optional<PkGeMatrix3d> GetPlace(const YUxEvent* event) const
    {
        return IsFirst() ? PkGeMatrix3d::kIdentity : ComponentPreview::GetPlace(event);
    }

    YUxTargetStatus OnActivate() override
    {
        m_preview = std::make_unique<ComponentPreview>(*GetActiveDocument());
        SetStatusText(IsFirst() ? MSG_PLACE_FIRST_COMPONENT : MSG_PLACE_COMPONENT);
        // The place of the first component does not depend on the mouse, so it can be shown before
        // any move. Show comes before ShowWhole, which frames the bounding box of the scene as it
        // is at that moment.
        if (IsFirst()) {
            m_preview->Show(ComponentPreview::GetMeshes(m_component));
            ShowWhole();
        }
        return ZOxDocEventTarget::OnActivate();
    }
    void OnTerminate(int64_t reason) override
    {
        m_preview.reset();
        ZOxDocEventTarget::OnTerminate(reason);
    }

    // The first component can be of any size.
    void ShowWhole()
    {
        constexpr double kMargin = 1.9;
        VOxSceneView* view = VOxSceneUtil::GetViewOf(GetActiveDocument());
        if (!view)
            return;
        // Has to happen before FrameExtent changes the camera, or the user's own view would not be
        // the one remembered.
        view->RememberCurrentCamera();
        view->GetGraphicsContext()->GetCamera()->FrameExtent(GetActiveDocument()->GetSceneRoot()->BoundingBox(nullptr),
                                                             kMargin);
        view->InvalidateView(ZOX_UPDATE_SCENE, true);
    }

    YUxTargetStatus OnMouseMove(YUxEvent* event)
    {
        const std::optional<PkGeMatrix3d> place = GetPlace(event);
        // Without a place the preview is emptied. With one, the meshes are fetched only if nothing
        // is shown yet, so an ordinary move costs no more than MoveTo.
        if (!place)
            m_preview->Show({});
        else if (!m_preview->IsShown())
            m_preview->Show(ComponentPreview::GetMeshes(m_component));
        if (place)
            m_preview->MoveTo(*place);
        return {};
    }
    YUxTargetStatus OnLButtonDown(YUxEvent* event)
    {
        const std::optional<PkGeMatrix3d> place = GetPlace(event);
        if (!place)
            return {};
        m_preview->Show({}); // until the mouse moves on
        GetDocument()->ProcessChangeRequest(*MakeCounted<QVxPlaceComponentReq>(
            QVxPlaceComponentReq::Definition{.file = m_file, .modelState = m_modelState, .position = *place}));
        // IsFirst is asked again after the request: once the first component is in, the prompt
        // changes to the one for further components. If nothing was added, it stays as it was.
        SetStatusText(IsFirst() ? MSG_PLACE_FIRST_COMPONENT : MSG_PLACE_COMPONENT);
        return {};
    }

    std::wstring m_file, m_modelState;
    TQuRef<KYxComponent> m_component;
    std::unique_ptr<ComponentPreview> m_preview;
};

BEGIN_MESSAGE_MAP(PlaceComponentTarget, ZOxDocEventTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnLButtonDown)
END_MESSAGE_MAP()

class PlaceComponentCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit PlaceComponentCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    // Returns 1 when the target is prepared and the command can run, and 0 when the user gave no
    // file, validation failed, or no component was found in a model state.
    int OnInitialize() override
    {
        std::wstring file;
        if (!ComponentPreview::AskForFile(file))
            return 0;
        ZOxDocUtil::FollowFilesOfOthers(file, GetDocument());
        QVxPlaceComponentReq attempt({.file = file});
        const JAxResult result = attempt.ValidateInputs(GetDocument()); // which opens it
        result.PostResult();
        ZOxDocManager& documents = *KAxUtil::GetDocManager();
        // The document is looked up only after a successful validation, since that is what opens
        // it.
        ZOxSceneDoc* const found = result.IsOk() ? documents.FindDocument(file) : nullptr;
        // Holds the document while the user chooses a model state and the component is looked up
        // in it.
        std::shared_ptr<const void> staysOpen = found ? documents.KeepOpen(*found) : nullptr;
        std::wstring state;
        ZOxSceneDoc* component = nullptr;
        const bool hasStates = found && !ZOxModelState::GetAll(*found).empty();
        // A document without model states is searched with an empty state name. If there are
        // states and none is chosen, component stays null and the command ends below.
        if (found && (!hasStates || QVxModelStateUtil::Choose(*found, state))) // the user chooses one
            documents.FindInModelState(*found, state, component).PostResult();
        if (!component) {
            // The hold must go first, because a document that is still kept open would not count
            // as unreferenced in the next call.
            staysOpen.reset();
            KAxDocUtil::CloseUnreferencedDocuments();
            return 0;
        }
        // Holds both the document of the file and the one found for the model state, since the
        // target keeps a reference into the latter's database until the command ends.
        m_keepsOpen = {staysOpen, documents.KeepOpen(*component)};
        m_state.target.Prepare(file, state, KYxComponent::Of(component->GetTQuDb()));
        return 1;
    }
    void OnTerminate(int64_t reason) override
    {
        ZOxDocStateCmd::OnTerminate(reason);
        // Same order as in OnInitialize: let go of the documents, then close what nobody refers
        // to.
        m_keepsOpen.clear();
        KAxDocUtil::CloseUnreferencedDocuments();
    }
    void OnUpdate(CCmdUI* ui)
    {
        OnUpdateCommand(ui);
        // Can only narrow what OnUpdateCommand decided; it never enables the command.
        if (!ComponentPreview::CanPlaceIn(GetDocument()))
            ui->Enable(false);
    }

private:
    struct State : ZOxTargetState
    {
        YUxEventTarget* OnActivate() override { return &target; }

        PlaceComponentTarget target;
    };

    State m_state;
    // Takes the address of m_state, which is declared first and so is constructed before the
    // resolver and destroyed after it.
    ZOxTargetStateResolver m_resolver{&m_state};
    std::vector<std::shared_ptr<const void>> m_keepsOpen; // the component
};

BEGIN_MESSAGE_MAP(PlaceComponentCmd, ZOxDocStateCmd)
ON_COMMAND(ID_PLACE_COMPONENT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_PLACE_COMPONENT, OnUpdate)
END_MESSAGE_MAP()

const CommandArea placing([](ZOxSceneDoc* document) {
    // Documents whose component is not an assembly do not get the command, and
    // PlaceComponentTarget::IsFirst relies on that.
    if (TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb())))
        document->UI()->AddCommand(std::make_unique<PlaceComponentCmd>(document));
});
} // namespace
