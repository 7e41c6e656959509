// A command that joins a block to an upward face, with inputs that are all open at once: the face, the width and the
// height, which can be dragged and typed.
#include "Command/Input/Triad.h"
#include "Command/Input/WAxTriadModifierImpl.h"
#include "JAx/Message.h"
#include "JAxShared/TextCommand.h"
#include "QvSrv/Document/RollbackReq.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Samples/Block/BlockCommands.h"
#include "Samples/Block/BlockRequest.h"
#include "Samples/Block/Resources.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/Select.h"
#include "ky/Component/Component.h"

namespace {
// These names tie the toolbar to the inputs: MakeLayout creates the items under them and
// BlockInteractor's constructor connects its inputs to the same strings.
constexpr wchar_t kLayout[] = L"BlockCmd";
constexpr wchar_t kFaceItem[] = L"Block_Face";
constexpr wchar_t kHeightItem[] = L"Block_HeightRVEC";
constexpr wchar_t kWidthItem[] = L"Block_Width";

// One width in two forms: the text is listed in the toolbar and sent with the request, while the
// number, in centimetres, is for computing the corner. Both must say the same, as 10 mm and 1 do.
struct Width
{
    const wchar_t* text;
    double value;
};
constexpr Width kWidths[] = {{L"10 mm", 1}, {L"5 mm", 0.5}};

void MakeLayout()
{
    using MTB = ZOxMiniToolbar;
    // Each new BlockInteractor calls this, so the items are filled in only when the layout could
    // be added under its name.
    if (!MTB::AddMiniToolbar(kLayout))
        return;
    MTB toolbar(kLayout);
    toolbar.AddItem(kFaceItem, MTB::Button, L"Face");
    toolbar.AddItem(kHeightItem, MTB::ValueEdit);
    toolbar.SetItemInfo(kHeightItem, MTB::Tooltip, L"Height");
    for (const auto& [command, text] :
         {std::pair(MTB::MeasureCmdId, L"Measure"), std::pair(MTB::ShowDimensionsCmdId, L"Show Dimensions")}) {
        toolbar.AddChildItem(kHeightItem, command);
        // A child item is addressed by its parent's name, two colons and its own name, here
        // Block_HeightRVEC:: followed by the command.
        toolbar.SetItemInfo(kHeightItem + std::wstring(L"::") + command, MTB::Text, text);
    }
    toolbar.AddItem(kWidthItem, MTB::DropList);
    toolbar.SetItemInfo(kWidthItem, MTB::Tooltip, L"Width");
    toolbar.AddItem(MTB::OkButtonId, MTB::Button, L"OK");
    toolbar.AddItem(MTB::ApplyButtonId, MTB::Button, L"Apply");
    toolbar.AddItem(MTB::CancelButtonId, MTB::Button, L"Cancel");
}

// Yields an empty face when the selection is not one of a face; LooksUp and PlaceTriad both test
// for that.
VYxFACE GetFace(const SmartPtr<ZOxSelection>& selection)
{
    const auto picked = DynamicCast<QIxFaceSelectionBase>(selection);
    return picked ? picked->Face() : VYxFACE();
}

bool LooksUp(const VYxFACE& face)
{
    // The empty face is ruled out before its normal is asked for. The normal must point along +Z,
    // so undersides and sloping faces fail; isEqualTo allows for the geometric tolerance.
    return face && vyx::plane_normal(face).isEqualTo(PkGeVector3d::kZAxis);
}

// Connects the three inputs to the toolbar and to the request. A change of the face leads through
// InputEventSink to PlaceTriad, which stores the middle of the face and moves the height triad
// there. DoCreateRequest later combines that middle with the chosen width and the height.
class BlockInteractor : public WAxInteractor
{
public:
    explicit BlockInteractor(WAxCommand* command) : WAxInteractor(command)
    {
        using T = WAxTriadTypes;
        MakeLayout();
        MiniToolbarName(kLayout);
        KeepTriadQuasiActive(true);
        AllowApply(true);

        m_face->Prompt(JAxUtil::LoadJAxMessage(MSG_PICK_BLOCK_FACE));
        m_height->GetTriadView()->SelectableTriadSegments(T::DragZ);
        // The height must be greater than zero and has no upper limit.
        m_height->RestrictDragTo(T::DragZ, WAx::Greater, L"0 mm", WAx::NoRelation, {},
                                 WAxTriadValueRestriction::Always);
        m_height->SetSnapValues({1.2345});
        m_height->Disabled(true); // until it has a place
        // Added in the order of kWidths, because DoCreateRequest uses the index of the choice to
        // look up the same array.
        for (const Width& width : kWidths)
            m_width->Add(width.text);
        m_width->Set(0);

        SynchronizeInputToMTBItem(kFaceItem, m_face);
        SynchronizeInputToMTBItem(kHeightItem, m_height, 0);
        SynchronizeInputToMTBItem(kWidthItem, m_width);
    }

    void InputEventSink(WAxInput& input, WAxEventArgs& args) override
    {
        if (&input != m_face)
            return;
        // Faces that do not look up are rejected while the mouse is merely over them, before they
        // can be picked. A change of the selection, including its removal, comes to the second
        // branch.
        if (auto* candidate = dynamic_cast<WAxSelectPickEventArgs*>(&args);
            candidate && args.Event() == WAxEventArgs::PreHighlight && !LooksUp(GetFace(candidate->Candidate())))
            candidate->Reject();
        else if (args.Event() == WAxEventArgs::Changed)
            PlaceTriad();
    }

    SmartPtr<ZOxChangeRequest> DoCreateRequest(PreviewType type) override
    {
        if (type == PrePreview)
            return MakeCounted<RollbackReq>(); // there is nothing to prepare
        // Preview and final result are made by the same request below, so what the user sees is
        // what is built. Other types get no request.
        if (type != Preview && type != Final)
            return nullptr;
        const Width& width = kWidths[m_width->Get()];
        // Centres the block on the face by going back half a width in x and y. With the middle at
        // (3, 4, 2) and a width of 10 mm, which is 1, the corner is (2.5, 3.5, 2).
        const PkGePoint3d corner = m_middle - PkGeVector3d(width.value / 2, width.value / 2, 0);
        // Width and height are passed on as texts with their units, not as numbers.
        return MakeCounted<BlockRequest>(std::vector<Block>{{corner, width.text, m_height->GetDimensionText(0)}});
    }

private:
    // The height stays what the user has made it.
    void PlaceTriad()
    {
        const VYxFACE face = GetFace(m_face->GetSelectionSet()->GetFirst());
        // Fills m_middle as a side effect. Without a face it is not called, and the triad stays
        // where it was.
        if (face && vyx::planar_face_property(face, m_middle)) {
            // A translation is enough: faces that do not look up were rejected, so the triad's Z
            // axis already stands on the face.
            const PkGeMatrix3d place = PkGeMatrix3d().setToTranslation(m_middle.asVector());
            m_height->GetTriadView()->ResetMatrix(place, place, place, WAxTriadTypes::DragZ,
                                                  WAxTriadTypes::FreeMoveIdle);
        }
        // Opens the height once there is a face and closes it again when the face is taken away.
        m_height->Disabled(!face);
    }

    PkGePoint3d m_middle; // of the face
    WAxSelect* m_face = WAxSelect::MakeFromSelectFactory(WAxSelectFactories::c_strFacePlanar, this, L"Face");
    WAxTriad* m_height =
        new WAxTriad(this, L"Height", WAxToken(L"Height"), L"BlockHeight", WAxTriadTypes::DragZ, 0, {});
    WAxChoice* m_width = new WAxChoice(this, L"Width", WAxToken(L"Width"));
};

class BlockCmd : public WAxCommand
{
public:
    explicit BlockCmd(ZOxSceneDoc* document) : WAxCommand(document, ID_BLOCK) {}

    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<BlockInteractor>(this); }
};

class BlockTextCommand : public JAxTextCommand
{
public:
    BlockTextCommand()
        : JAxTextCommand(L"Block", L"Lets the user join a block to a face, or several in the rows of a table.\r\n"
                                   L"Usage: Block [table | hosted]")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document || !KYxComponent::Of(document->GetTQuDb()))
            return L"There is no part.";
        const std::wstring kind = parameters.Parameter(0);
        // The hosted command is already a ZOxCommand, while the other two are WAxCommands and need
        // MakeFWCommand to become one. Anything other than "hosted" or "table" starts the plain
        // block command.
        std::unique_ptr<ZOxCommand> command =
            kind == L"hosted" ? MakeBlockHostedCmd(document)
                              : WAxCommand::MakeFWCommand(kind == L"table" ? MakeBlockTableCmd(document)
                                                                           : std::make_unique<BlockCmd>(document));
        // The reference is needed for Execute, since the pointer is empty once the document's UI
        // has taken over the command.
        ZOxCommand& running = *command;
        document->UI()->AddCommand(std::move(command));
        running.Execute();
        return {};
    }
} s_blockTextCommand;
} // namespace
