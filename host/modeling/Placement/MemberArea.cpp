// The commands that place a member of a family in an assembly and open one, and the one that starts the catalog.
#include "Areas.h"
#include "Command/Placement/CatalogViewCmd.h"
#include "Command/Placement/PartDeselUIUtil.h"
#include "Command/Placement/PlaceDeselDlg.h"
#include "Command/Placement/PlaceDeselDlgState.h"
#include "JAx/Message.h"
#include "MFC/CmdUI.h"
#include "Placement/ComponentPreview.h"
#include "Placement/FileTextCommand.h"
#include "Placement/Resources.h"
#include "QvSrv/Assembly/ComponentRequests.h"
#include "QvSrv/Family/MemberRequests.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/CatalogPreferences.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TxnWrapper.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Files/FileDialog.h"
#include "ky/Part/Part.h"
#include "tqu/Desel.h"

namespace {

// --- The member at the cursor ----------------------------------------------------------------------------------------

// Without fields nothing is shown.
void ShowMember(ComponentPreview& preview, const TQuRef<KYxComponent>& family, const TQuRef<KYxDeselTable>& table,
                const YAZxTableFields& fields)
{
    ZOxSceneDoc* const document = family && table && !fields.empty() ? KAxDocUtil::DocumentOf(family) : nullptr;
    ComponentPreview::Meshes meshes;
    if (document) {
        // The family becomes the member for a moment.
        const ZOxTxnWrapper change(document->GetTQuDb(), {});
        if (change.GetStartResult().IsOk() && QVxPartDeselUtil::ApplyRow(*family, *table, fields).IsOk())
            meshes = ComponentPreview::GetMeshes(family);
    }
    preview.Show(meshes);
}

// --- Placing ---------------------------------------------------------------------------------------------------------

class PlaceMemberState;

// Where the mouse is on a face, or beside them on the XY plane of the assembly, the member has its origin.
class PlaceMemberTarget : public ZOxDocEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit PlaceMemberTarget(PlaceMemberState& state) : m_state(state) {}

private:
    YUxTargetStatus OnActivate() override
    {
        SetStatusText(MSG_PLACE_MEMBER);
        return ZOxDocEventTarget::OnActivate();
    }
    YUxTargetStatus OnMouseMove(YUxEvent* event);
    YUxTargetStatus OnLButtonDown(YUxEvent* event);
    YUxTargetStatus OnKeyDown(YUxEvent* event);

    PlaceMemberState& m_state;
};

class PlaceMemberState : public QVxPlaceDeselDlgState
{
public:
    void Prepare(const TQuRef<KYxComponent>& family)
    {
        SetComponent(family);
        SetReActivate(true);
    }

    bool EmptyAssembly() override { return m_isEmpty; }
    void PlaceComponent() override { m_isPlaced = Place(PkGeMatrix3d::kIdentity); }
    bool CloseAfterPlace() override { return m_isPlaced; }
    void ResetComponentPreview(int, bool) override
    {
        const QVxPlaceDeselDlgData& data = *DeselPlaceData();
        ShowMember(*m_preview, data.GetComponent(), data.GetTable(), data.GetRowFields());
    }
    void OnTerminate(int64_t reason) override
    {
        m_preview.reset();
        QVxPlaceDeselDlgState::OnTerminate(reason);
    }

    void MoveTo(const YUxEvent* event)
    {
        if (const std::optional<PkGeMatrix3d> place = ComponentPreview::GetPlace(event))
            m_preview->MoveTo(*place);
    }
    void PlaceAt(const YUxEvent* event)
    {
        const std::optional<PkGeMatrix3d> place = ComponentPreview::GetPlace(event);
        if (!place || !PrepareToPlace(true) || Place(*place))
            return;
        GetMemberDialog()->RefuseMember();
    }
    void PressKey(WPARAM key) { OnKeyInView(key); }

protected:
    bool OnOpen() override
    {
        const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(GetDocument()->GetTQuDb()));
        m_isEmpty = assembly && assembly->GetInstances().empty();
        m_isPlaced = false;
        m_preview = std::make_unique<ComponentPreview>(*GetActiveDocument());
        return QVxPlaceDeselDlgState::OnOpen();
    }
    ZOxState* GetStepInView(ZOxState* finished) override
    {
        return m_isEmpty ? QVxPlaceDeselDlgState::GetStepInView(finished) : &m_click;
    }

private:
    class ClickState : public ZOxTargetState
    {
    public:
        explicit ClickState(PlaceMemberState& owner) : m_target(owner) {}
        YUxEventTarget* OnActivate() override { return &m_target; }

    private:
        PlaceMemberTarget m_target;
    };

    // The member gets its file first, which can't be undone; then the assembly shows it in one step.
    bool Place(const PkGeMatrix3d& position)
    {
        const QVxPlaceDeselDlgData& data = *DeselPlaceData();
        const TQuRef<KYxComponent>& family = data.GetComponent();
        const auto member =
            QVxMemberRequest::Make(family, data.GetRowFields(), data.CurRowSelected(), data.GetMemberFile());
        if (KAxDocUtil::DocumentOf(family)->ProcessChangeRequest(*member).IsError())
            return false;
        const ZOxSceneDoc& shown = *KAxDocUtil::DocumentOf(family); // its states are those of the member
        QVxPlaceComponentReq::Definition definition{
            .file = member->GetMemberFile(),
            .modelState = ZOxModelState::GetAll(shown).empty() ? std::wstring() : ZOxModelState::GetActiveName(shown),
            .position = position};
        return GetDocument()->ProcessChangeRequest(*MakeCounted<QVxPlaceComponentReq>(std::move(definition))).IsOk();
    }

    bool m_isEmpty = false; // OK places the first component at the origin
    bool m_isPlaced = false;
    std::unique_ptr<ComponentPreview> m_preview;
    ClickState m_click{*this};
};

BEGIN_MESSAGE_MAP(PlaceMemberTarget, ZOxDocEventTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnLButtonDown)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
END_MESSAGE_MAP()

YUxTargetStatus PlaceMemberTarget::OnMouseMove(YUxEvent* event)
{
    m_state.MoveTo(event);
    return {};
}

YUxTargetStatus PlaceMemberTarget::OnLButtonDown(YUxEvent* event)
{
    m_state.MoveTo(event);
    m_state.PlaceAt(event);
    return {};
}

YUxTargetStatus PlaceMemberTarget::OnKeyDown(YUxEvent* event)
{
    m_state.PressKey(event->wParam);
    return {};
}

std::wstring s_fileToPlace; // of a family, until the command takes it; empty: the user is asked

class PlaceMemberCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit PlaceMemberCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    int OnInitialize() override
    {
        std::wstring file = std::exchange(s_fileToPlace, {});
        if (file.empty() && !ComponentPreview::AskForFile(file))
            return 0;
        ZOxDocUtil::FollowFilesOfOthers(file, GetDocument());
        ZOxSceneDoc* family = nullptr;
        if (const JAxResult error = KAxUtil::GetDocManager()->LoadDocument(file, family); error.IsError()) {
            error.PostResult();
            return 0;
        }
        m_state.Prepare(KYxComponent::Of(family->GetTQuDb()));
        return 1;
    }
    void OnUpdate(CCmdUI* ui)
    {
        OnUpdateCommand(ui);
        if (!ComponentPreview::CanPlaceIn(GetDocument()))
            ui->Enable(false);
    }

private:
    PlaceMemberState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};

BEGIN_MESSAGE_MAP(PlaceMemberCmd, ZOxDocStateCmd)
ON_COMMAND(ID_PLACE_MEMBER, OnCommand)
ON_UPDATE_COMMAND_UI(ID_PLACE_MEMBER, OnUpdate)
END_MESSAGE_MAP()

// --- Opening ---------------------------------------------------------------------------------------------------------

class OpenMemberCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit OpenMemberCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override { QVxPartDeselUIUtil::GetMemberDocumentThroughDialog(GetDocument()); }
    void OnUpdate(CCmdUI* ui)
    {
        const auto* desel = GetDocument()->GetTQuDb().Interfaces().Find<QOxDesel>(JAxGuidForQOxDesel);
        ui->Enable(desel && desel->IsFamily());
    }
};

BEGIN_MESSAGE_MAP(OpenMemberCmd, ZOxDocCmd)
ON_COMMAND(ID_OPEN_MEMBER, OnCommand)
ON_UPDATE_COMMAND_UI(ID_OPEN_MEMBER, OnUpdate)
END_MESSAGE_MAP()

// --- The catalog -----------------------------------------------------------------------------------------------------

// Asks for its folder and for the program that shows it. Until both are known nothing changes.
class SetUpCatalogCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit SetUpCatalogCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override
    {
        ZOxCatalogPreferences catalog;
        ZOxFolderDialog folder(catalog.GetCatalogRoot(), JAxUtil::LoadJAxMessage(MSG_CATALOG_FOLDER));
        ZOxFileDialog viewer(true, {}, catalog.GetCatalogViewer(), OFN_FILEMUSTEXIST);
        viewer.SetTitle(JAxUtil::LoadJAxMessage(MSG_CATALOG_VIEWER));
        if (folder.DoModal() != IDOK || viewer.DoModal() != IDOK)
            return;
        catalog.SetCatalogRoot(folder.GetFolder());
        catalog.SetCatalogViewer(viewer.GetPathName());
    }
};

BEGIN_MESSAGE_MAP(SetUpCatalogCmd, ZOxDocCmd)
ON_COMMAND(ID_SET_UP_CATALOG, OnCommand)
ON_UPDATE_COMMAND_UI(ID_SET_UP_CATALOG, OnUpdateCommand)
END_MESSAGE_MAP()

const CommandArea members([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<PlaceMemberCmd>(document));
    document->UI()->AddCommand(std::make_unique<OpenMemberCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxCatalogViewCmd>(document));
    document->UI()->AddCommand(std::make_unique<SetUpCatalogCmd>(document));
});

FileTextCommand s_placeMemberTextCommand(L"PlaceMember",
                                         L"Lets the user place members of the family in the assembly.\r\n"
                                         L"Usage: PlaceMember \"<file>\"",
                                         ID_PLACE_MEMBER, s_fileToPlace, L"There is no assembly, or no file.");
} // namespace
