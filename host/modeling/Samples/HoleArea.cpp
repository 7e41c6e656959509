// A command that shows where a hole would be, with its dimensions, as commands do that place something.
#include "JAxShared/TextCommand.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Edit/DimData.h"
#include "Scene/Edit/FeatureDimController.h"
#include "Scene/Edit/FeaturePlacementPreviewSelection.h"
#include "Scene/Selector/InertSelector.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"

namespace {
// Previews a hole on top of a block with a linear, a diameter and an angular dimension, and
// remembers which was clicked last. "Hole place" starts a command that owns the dimension
// controller while it runs. A click arrives as a framework event, goes from the command to the
// controller, recolours the dimensions and is stored as text in this variable. "Hole clicked"
// returns that text, even after the command has ended.
std::wstring s_clicked;

class HoleGraphics : public QVxDimGraphicsManager
{
public:
    explicit HoleGraphics(ZOxSceneDoc* document)
        : QVxDimGraphicsManager(document), m_component(KYxComponent::Of(document->GetTQuDb()))
    {
    }

    // Looks the node up at each call instead of keeping it, so the dimensions hang under whatever
    // node the map has for the component then.
    TQuRef<VOxGroupNode> GetParentNode() const override
    {
        return VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(m_component);
    }

protected:
    // The user is meant to click the dimensions, which OnDimensionPreviewSelected answers.
    bool IsDimensionSelectable() const override { return true; }

private:
    TQuRef<KYxComponent> m_component;
};

// On top of a block of 4 × 3 × 2.
class HoleDimensions : public QVxFeatureDimController
{
public:
    explicit HoleDimensions(ZOxSceneDoc* document)
        : QVxFeatureDimController(document, std::make_unique<HoleGraphics>(document))
    {
    }

    void OnDimensionPreviewSelected(ZOxSelection* selection) override
    {
        // A selection of another kind, or one whose display list is not a dimension, leaves the
        // last click as it was.
        const auto* picked = dynamic_cast<QVxFeaturePlacementPreviewSelection*>(selection);
        const auto dimension = picked ? TQuRefCast<QVxPlacementDimensionItem>(picked->GetDisplayList()) : nullptr;
        if (!dimension)
            return;
        // Keeps the state rather than the display item, as Colour finds the item again by
        // comparing states.
        m_active = dimension->GetDimState();
        s_clicked = m_active->GetParameter()->GetName() + L" = " + m_active->GetDimBoxState()->GetText();
        Colour();
        UpdateAllViews();
    }

protected:
    void SetUp() override
    {
        const TQuRef<KYxFragment> model = GetFragment();
        // The preview has its own fragment in the transient segment and takes only the unit
        // manager from the model, so that its dimensions are read in the same units.
        m_preview = TQuOwned(TQuNew<KYxFragment>(GetDocument()->GetTQuDb().TransientSegment(), TQuRef<TQuIDed>(),
                                                 model->GetUnitManager()));
        const KYxUnitContext units(model->GetUnitManager());
        const KYxUnitComplex centimetre(KYxUnitSimple(KYxUnitSimple::Metre, 0.01));
        int number = 0;
        const auto name = [&] { return GetDimensionName(model, number); };
        // On the top face, at z = 2. The anchors and texts below keep that height, and so lie in
        // the plane that PlaceIn gets.
        const PkGePoint3d middle{2, 1, 2};
        const auto add = [&](std::unique_ptr<DimData> data, std::vector<PkGePoint3d> anchors, const PkGePoint3d& text) {
            data->GetDimState()->PlaceIn(PkGePlane(middle, PkGeVector3d::kZAxis), std::move(anchors), text);
            m_data.push_back(std::move(data));
        };
        // From x = 0 to the middle at x = 2, which is the 2 cm given as the value. The values are
        // not measured, so anchors and value have to be changed together.
        add(std::make_unique<LinDimData>(name(), units, m_preview, model, &centimetre, 2), {{0, 1, 2}, middle},
            {1, 2.2, 2});
        // The second anchor is 0.5 from the middle, the radius for a diameter of 1.
        add(std::make_unique<DiamDimData>(name(), units, m_preview, model, &centimetre, 1), {middle, {2.5, 1, 2}},
            {3.4, 1.6, 2});
        // The vertex comes first. One leg goes along X and the other by (2, 2), which makes 45
        // degrees.
        add(std::make_unique<AngDimData>(name(), units, m_preview, model, 45), {middle, {4, 1, 2}, {4, 3, 2}},
            {3.2, 2.6, 2});
    }

    bool BuildDimDisplayList() override
    {
        for (const auto& data : m_data) {
            const TQuRef<QVxPlacementDimensionItem> item(new QVxPlacementDimensionItem(data->GetDimState()));
            item->BuildDisplayList();
            GetNodeDisplayList()->Add(item);
        }
        // Comes after the loop because it walks the node's display list, which has to hold the
        // items by then.
        Colour();
        return true;
    }

private:
    void Colour()
    {
        IterateOverDimensionItems(GetNodeDisplayList(), [this](const TQuRef<QVxPlacementDimensionItem>& item) {
            // Until the first click m_active is null, so no dimension gets the active colour.
            const bool isActive = item->GetDimState() == m_active;
            SetDLItemColor(item, isActive ? RecommendedActiveDimColor() : RecommendedInactiveDimColor(), 2);
        });
    }

    TQuOwned<KYxFragment> m_preview;
    // Declared after m_preview so that the dimensions are destroyed before the fragment they were
    // made with.
    std::vector<std::unique_ptr<DimData>> m_data;
    TQuRef<ZExDimState> m_active; // that was clicked last
};

class HoleCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit HoleCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true), m_resolver(&m_state) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    // Creates the controller anew at each activation. Initialize comes before Show, and clicks can
    // be passed on only from here until OnTerminate.
    void OnActivate() override
    {
        m_dimensions = std::make_unique<HoleDimensions>(GetDocument());
        m_dimensions->Initialize();
        m_dimensions->Show();
    }
    void OnTerminate(int64_t) override
    {
        // The nodes are taken out of the scene while the controller that knows them still exists.
        m_dimensions->RemoveGraphicsNodes();
        m_dimensions.reset();
    }

private:
    void OnDimensionClicked(ZOxSelection* selection) { m_dimensions->OnDimensionPreviewSelected(selection); }

    QVxInertTargetState m_state;
    ZOxTargetStateResolver m_resolver;
    std::unique_ptr<HoleDimensions> m_dimensions; // while the command runs
};

BEGIN_MESSAGE_MAP(HoleCmd, ZOxDocStateCmd)
ON_FRAMEWORK_EVENT(QVX_PREVIEW_DIMENSION_CLICKED, OnDimensionClicked)
END_MESSAGE_MAP()

class HoleTextCommand : public JAxTextCommand
{
public:
    HoleTextCommand()
        : JAxTextCommand(L"Hole", L"Shows where a hole would be, or tells which of its dimensions was clicked.\r\n"
                                  L"Usage: Hole place | clicked")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        // Answered before the document is looked up, so it works without one. The text is empty
        // until a hole has been placed for the first time.
        if (parameters.Parameter(0) == L"clicked")
            return s_clicked;
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document || !KYxComponent::Of(document->GetTQuDb()))
            return L"There is no part.";
        // Forgets the click of an earlier run, so that "clicked" tells "none" until a dimension is
        // picked.
        s_clicked = L"none";
        auto command = std::make_unique<HoleCmd>(document);
        // Taken before the pointer is moved into the document's UI. The command stays at its
        // address, so the reference still holds for Execute.
        HoleCmd& running = *command;
        document->UI()->AddCommand(std::move(command));
        running.Execute();
        return {};
    }
} s_holeTextCommand;
} // namespace
