// A command that joins several blocks at once. Its panel has a row for each of them, with a face and a height.
#include "Command/Input/Panel/Table.h"
#include "Command/Input/Panel/TableEventArgs.h"
#include "Command/Input/Panel/UIPanel.h"
#include "Command/Input/Triad.h"
#include "QvSrv/Document/RollbackReq.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Samples/Block/BlockCommands.h"
#include "Samples/Block/BlockRequest.h"
#include "Samples/Block/Resources.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/InputFactory.h"
#include "ZOUI/Interaction/Select.h"
#include "ZOUI/Interaction/TriadFactories.h"

namespace {
using T = WAxTriadTypes;

// The panel, its table item and the table input share this one name.
constexpr wchar_t kTable[] = L"Blocks";
// The values are column indices, so their order must match the column definitions passed to
// m_table.
enum EColumn : int
{
    FaceColumn,
    HeightColumn
};

class BlockTablePanel : public QVxUIPanel
{
public:
    explicit BlockTablePanel(WAxInteractor* interactor) : QVxUIPanel(interactor, kTable, IDD_BLOCK_TABLE)
    {
        DescribeItem(IDC_BLOCK_ROWS, JEVxItemClass::Table, kTable);
    }
    ~BlockTablePanel() override { Close(); }

    int OnInitNewControl(JEVxWndContainer*, JEVxWnd*) override { return 1; }
};

// Keeps the rows and turns them into a request. A change in a face cell moves the triad of the
// same row, and DoCreateRequest later reads faces and heights straight from the table, so no
// second copy of the input has to be kept in step.
class BlockTableInteractor : public WAxInteractor
{
public:
    explicit BlockTableInteractor(WAxCommand* command) : WAxInteractor(command)
    {
        KeepTriadQuasiActive(true);
        // The command starts with two rows. The rest of the class asks the table for its row count
        // and does not rely on this number.
        for (int row = 0; row < 2; ++row) {
            m_table->AddRow({});
            WAxTriad& height = GetHeight(row);
            // The height must be greater than 0 mm and has no upper limit.
            height.RestrictDragTo(T::DragZ, WAx::Greater, L"0 mm", WAx::NoRelation, {},
                                  WAxTriadValueRestriction::Always);
            height.Disabled(true); // until it has a place
        }
    }

    std::unique_ptr<WAxUIPanel> CreateUIPanel() override { return std::make_unique<BlockTablePanel>(this); }

    void InputEventSink(WAxInput&, WAxEventArgs& args) override
    {
        // Events that do not come from a cell fail the cast. Those of the height column need no
        // reaction, as its text is read when a request is made.
        const auto* inCell = dynamic_cast<const WAxTableChildEventArgs*>(&args);
        if (!inCell || inCell->Cell().column != FaceColumn)
            return;
        // The table wraps the event of the input in the cell, so its kind has to be read from the
        // inner event. Before highlighting, an unsuitable face is rejected; after a change, the
        // triad is placed anew.
        WAxEventArgs& event = inCell->ChildEventArgs();
        if (auto* candidate = dynamic_cast<WAxSelectPickEventArgs*>(&event);
            candidate && event.Event() == WAxEventArgs::PreHighlight && !GetMiddle(candidate->Candidate()))
            candidate->Reject();
        else if (event.Event() == WAxEventArgs::Changed)
            PlaceHeight(inCell->Cell().row);
    }

    SmartPtr<ZOxChangeRequest> DoCreateRequest(PreviewType type) override
    {
        if (type == PrePreview)
            return MakeCounted<RollbackReq>(); // there is nothing to prepare
        // Preview and final request are built by the same code below, so the preview shows the
        // blocks that will be made. Other types get no request.
        if (type != Preview && type != Final)
            return nullptr;
        std::vector<Block> blocks;
        // Rows without a suitable face are left out. With two rows and one face, the request holds
        // one block; with no face, its list is empty.
        for (int row = 0; row < m_table->GetRowCount(); ++row)
            if (const std::optional<PkGePoint3d> middle = GetMiddleOfRow(row))
                blocks.push_back({*middle - PkGeVector3d(0.5, 0.5, 0), L"10 mm", GetHeight(row).GetDimensionText(0)});
        return MakeCounted<BlockRequest>(std::move(blocks));
    }

private:
    // The cast to a reference throws if the cell holds no triad, so HeightColumn must stay the
    // column that is defined with the triad type.
    WAxTriad& GetHeight(int row) const { return dynamic_cast<WAxTriad&>(*m_table->GetInput({row, HeightColumn})); }

    // Of a face that looks upwards.
    static std::optional<PkGePoint3d> GetMiddle(const SmartPtr<ZOxSelection>& selection)
    {
        // This one test serves the rejection of candidates, the placing of the triad and the
        // request, so a face that can be picked also yields a block.
        const auto picked = DynamicCast<QIxFaceSelectionBase>(selection);
        PkGePoint3d middle;
        const bool looksUp = picked && vyx::plane_normal(picked->Face()).isEqualTo(PkGeVector3d::kZAxis);
        return looksUp && vyx::planar_face_property(picked->Face(), middle) ? std::optional(middle) : std::nullopt;
    }

    std::optional<PkGePoint3d> GetMiddleOfRow(int row) const
    {
        const auto& face = dynamic_cast<const WAxSelect&>(*m_table->GetInput({row, FaceColumn}));
        return GetMiddle(face.GetSelectionSet()->GetFirst());
    }

    void PlaceHeight(int row)
    {
        WAxTriad& height = GetHeight(row);
        const std::optional<PkGePoint3d> middle = GetMiddleOfRow(row);
        if (middle) {
            // The text is read before Reset, which sets the triad up anew. Without this, a height
            // already entered would be lost when the user picks another face.
            const std::wstring text = height.Satisfied() ? height.GetDimensionText(0) : std::wstring();
            // The matrix only translates, so the Z axis of the triad stays that of the model,
            // which is also the normal of an accepted face.
            height.Reset(PkGeMatrix3d().setToTranslation(middle->asVector()), T::DragZ, 0, T::None);
            if (!text.empty())
                height.SetInitDimensionText(T::DragZ, text); // it comes back with the triad
        }
        // With a middle, the triad is switched off and on again; without one, the second call
        // leaves it off.
        height.Disabled(true);
        height.Disabled(!middle);
    }

    // This initialiser runs before the body of the constructor, which already adds rows. The
    // inputs are created per row, so each row has a face and a height of its own.
    WAxTable* m_table =
        new WAxTable(this, kTable,
                     {WAxTableColumnDef(L"Face", WAxColInputState::PerRow, WAxSelect::SelectTypeFactory()->Type(),
                                        WAxSelectFactories::c_strFacePlanar),
                      WAxTableColumnDef(L"Height", WAxColInputState::PerRow, WAxTriad::TriadTypeFactory()->Type(),
                                        WAxTriadFactories::c_strZAxisTranslate)});
};

class BlockTableCmd : public WAxCommand
{
public:
    explicit BlockTableCmd(ZOxSceneDoc* document) : WAxCommand(document, ID_BLOCK_TABLE) {}

    // The interactor holds the whole input, so a new one starts with empty rows.
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<BlockTableInteractor>(this); }
};
} // namespace

std::unique_ptr<WAxCommand> MakeBlockTableCmd(ZOxSceneDoc* document)
{
    return std::make_unique<BlockTableCmd>(document);
}
