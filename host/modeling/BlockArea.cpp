// A command with inputs that are open at once: it joins blocks with square bases to the middle of faces that look
// upwards.
#include "Command/Input/Triad.h"
#include "Command/Input/WAxTriadModifierImpl.h"
#include "JAxShared/TextCommand.h"
#include "QvSrv/Document/RollbackReq.h"
#include "QvSrv/Selection/FaceSelection.h"
#include "Resources.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/Select.h"
#include "ZOUI/Interaction/TriadFactories.h"
#include "ZOUI/MiniToolbar.h"
#include "ZOUI/SceneDocUI.h"
#include "ky/Part.h"
#include "ky/SolidFeature.h"

namespace {
using T = WAxTriadTypes;

// --- The change ------------------------------------------------------------------------------------------------------

struct Block
{
    // The corner with the smallest x and y, at the height of the face. The box takes its width
    // along both x and y.
    PkGePoint3d corner;
    // Kept as text, such as 10 mm, and handed to the feature as it was entered.
    std::wstring width, height;
};

class BlockReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(BlockReq)

public:
    // The default lets the request be created without arguments, as dynamic creation requires;
    // ExchangeArguments can then fill the list.
    explicit BlockReq(std::vector<Block> blocks = {})
        : ZOxChangeRequest(MSG_MAKE_BLOCK, TQU_CHANGES_MODEL), m_blocks(std::move(blocks))
    {
    }

    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        // The cast gives null when the document's component isn't a part. That, and a part without
        // bodies, ends in an error before anything is created.
        const TQuRef<KYxPart> part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
        const auto bodies = part ? part->GetBodies() : std::vector<TQuRef<KYxBody>>();
        if (bodies.empty())
            return JAxResult(MSG_MAKE_BLOCK);
        // Each block is joined to the body that was first before the loop. The first failure ends
        // the loop and becomes the result; an empty list succeeds without a change.
        for (const Block& block : m_blocks) {
            const JAxResult result =
                KYxSolidFeature::Create(part, {.shape = KYxSolidFeature::EShape::Box,
                                               .origin = block.corner,
                                               .dimensions = {block.width, block.width, block.height},
                                               .operation = KYxSolidFeature::EOperation::Join,
                                               .target = bodies.front()});
            if (result.IsError())
                return result;
        }
        return JAxResult::Ok();
    }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override
    {
        // Each field of Block needs its line here, or it is lost when a request is passed on by
        // its arguments. The number keeps the names of several blocks apart.
        arguments.List(L"Block", m_blocks, [&](Block& block, const std::wstring& number) {
            arguments(L"Corner" + number, block.corner);
            arguments(L"Width" + number, block.width);
            arguments(L"Height" + number, block.height);
        });
    }

private:
    std::vector<Block> m_blocks;
};

IMPLEMENT_CHANGE_REQUEST(BlockReq, ZOxChangeRequest, L"MakeBlock")

// --- The inputs ------------------------------------------------------------------------------------------------------

constexpr wchar_t kLayout[] = L"Block";
constexpr wchar_t kHeightItem[] = L"Block_Height";
constexpr wchar_t kWidthItem[] = L"Block_Width";
// Runs parallel to the choices added to m_width: index 0 is 10 mm and 1 here, index 1 is 5 mm and
// 0.5, so the unit is the centimetre. A new choice needs its entry at the same index, or the
// corner is computed for the wrong width.
constexpr double kWidths[] = {1, 0.5}; // of the choices

// Empty for anything but a planar face whose normal is the z axis; one that looks down has (0, 0,
// -1) and fails. The middle is that of the bounding box: a face from (0, 0, 3) to (4, 2, 3) gives
// (2, 1, 3). On an L-shaped face that point can lie outside the face.
std::optional<PkGePoint3d> GetMiddle(const SmartPtr<ZOxSelection>& selection)
{
    const auto face = DynamicCast<QIxFaceSelection>(selection);
    const auto normal = face && face->IsPlanarFace() ? face->GetNormal() : std::nullopt;
    if (!normal || !normal->isEqualTo(PkGeVector3d::kZAxis))
        return std::nullopt;
    return face->BoundingBox().Center();
}

class BlockInteractor : public WAxInteractor
{
public:
    explicit BlockInteractor(WAxCommand* command) : WAxInteractor(command)
    {
        KeepTriadQuasiActive(true);
        AllowApply(true);
        // The height has to be greater than 0 mm; there is no upper limit.
        m_height->RestrictDragTo(T::DragZ, WAx::Greater, L"0 mm", WAx::NoRelation, {},
                                 WAxTriadValueRestriction::Always);
        m_height->SetSnapValues({1.2345});
        m_height->Disabled(true); // until it has a face to stand on
        m_width->Add(L"10 mm");
        m_width->Add(L"5 mm");
        m_width->Set(0);

        using MTB = ZOxMiniToolbar;
        // The items are added only when AddMiniToolbar reports success, while the name and the
        // links to the inputs below are set for each interactor. The item names must be the same
        // in both places.
        if (MTB::AddMiniToolbar(kLayout)) {
            MTB layout(kLayout);
            layout.AddItem(kHeightItem, MTB::ValueEdit);
            layout.AddItem(kWidthItem, MTB::DropList);
            layout.AddItem(MTB::OkButtonId, MTB::Button, L"OK");
            layout.AddItem(MTB::ApplyButtonId, MTB::Button, L"Apply");
            layout.AddItem(MTB::CancelButtonId, MTB::Button, L"Cancel");
        }
        MiniToolbarName(kLayout);
        SynchronizeInputToMTBItem(kHeightItem, m_height, 0);
        SynchronizeInputToMTBItem(kWidthItem, m_width);
    }

    // Reacts to the face input alone. A candidate without a usable middle is rejected while the
    // mouse is over it, before it can be picked; a changed selection moves the height.
    void InputEventSink(WAxInput& input, WAxEventArgs& args) override
    {
        if (&input != m_face)
            return;
        auto* candidate = dynamic_cast<WAxSelectPickEventArgs*>(&args);
        if (candidate && args.Event() == WAxEventArgs::PreHighlight && !GetMiddle(candidate->Candidate()))
            candidate->Reject();
        else if (args.Event() == WAxEventArgs::Changed)
            PlaceHeight();
    }

    // Before a preview the request is a rollback, for the preview and the final run it is the
    // block itself. Other types, or no usable face, give null.
    SmartPtr<ZOxChangeRequest> DoCreateRequest(PreviewType type) override
    {
        if (type == PrePreview)
            return MakeCounted<RollbackReq>(); // the model is what it is
        const std::optional<PkGePoint3d> middle = GetPickedMiddle();
        if (!middle || (type != Preview && type != Final))
            return nullptr;
        // Half the width is taken off x and y, and z stays, so the block stands centred on the
        // face. With 10 mm and the middle (2, 1, 3), half is 0.5 and the corner (1.5, 0.5, 3).
        const double half = kWidths[m_width->Get()] / 2;
        return MakeCounted<BlockReq>(std::vector<Block>{
            {*middle - PkGeVector3d(half, half, 0), m_width->GetText(), m_height->GetDimensionText(0)}});
    }

private:
    std::optional<PkGePoint3d> GetPickedMiddle() const
    {
        // An empty selection goes in as null, which GetMiddle answers with an empty result.
        return GetMiddle(m_face->GetSelectionSet()->IsEmpty() ? nullptr : m_face->GetSelectionSet()->GetFirst());
    }

    // What was typed stays when the user picks another face.
    void PlaceHeight()
    {
        const std::optional<PkGePoint3d> middle = GetPickedMiddle();
        // Disabled before the check, so that the height stays off when the face was deselected.
        m_height->Disabled(true);
        if (!middle)
            return;
        // Read before Reset and set again after it, because Reset starts the triad anew at the new
        // face. At the first face there is no text yet, and none is set.
        const std::wstring text = m_height->Satisfied() ? m_height->GetDimensionText(0) : std::wstring();
        m_height->Reset(PkGeMatrix3d().setToTranslation(middle->asVector()), T::DragZ, T::DragZ, T::DragZ);
        m_height->Disabled(false);
        if (!text.empty())
            m_height->SetDimensionText(T::DragZ, text);
    }

    // These are created before the constructor's body runs, in the order of declaration, so the
    // body can configure them right away.
    WAxSelect* m_face = WAxSelect::MakeFromSelectFactory(WAxSelectFactories::c_strFacePlanar, this, L"Face");
    WAxTriad* m_height = WAxTriad::MakeFromTriadFactory(WAxTriadFactories::c_strZAxisTranslate, this, L"Height");
    WAxChoice* m_width = new WAxChoice(this, L"Width");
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
    BlockTextCommand() : JAxTextCommand(L"Block", L"Joins a block to a face that looks upwards.\r\nUsage: Block") {}

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        if (!document || !KYxComponent::Of(document->GetTQuDb()))
            return L"There is no part.";
        // The command is added to a document at its first use and found by its ID afterwards, so
        // FindCommand below has something to find. The ID must be the one that BlockCmd passes to
        // its base class.
        if (!document->UI()->ContainsCommand(ID_BLOCK))
            document->UI()->AddCommand(WAxCommand::MakeFWCommand(std::make_unique<BlockCmd>(document)));
        document->UI()->FindCommand(ID_BLOCK)->Execute();
        return {};
    }
} blockTextCommand;
} // namespace
