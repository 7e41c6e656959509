// Two dimensions of something that isn't there yet, for the view of PickBench: between the boxes, one above the other.
#pragma once

#include "Scene/Edit/DimData.h"
#include "Scene/Edit/FeatureDimController.h"
#include "ZOSrv/SceneDoc.h"

// Shows two linear dimensions that belong to no feature. The controller makes their data in SetUp,
// and BuildDimDisplayList turns the state of each into an item of the display list, so SetUp has
// to come first. The graphics manager says under which node they hang, the root of the document's
// scene, and whether they can be selected.
class PreviewGraphics : public QVxDimGraphicsManager
{
public:
    PreviewGraphics(ZOxSceneDoc* document, bool isSelectable)
        : QVxDimGraphicsManager(document), m_parent(document->GetSceneRoot()), m_isSelectable(isSelectable)
    {
    }

    TQuRef<VOxGroupNode> GetParentNode() const override { return m_parent; }

protected:
    bool IsDimensionSelectable() const override { return m_isSelectable; }

private:
    TQuRef<VOxGroupNode> m_parent;
    bool m_isSelectable;
};

// Opens some members of its base to tests, which can so ask for names, colours and states
// directly.
class PreviewDimensions : public QVxFeatureDimController
{
public:
    explicit PreviewDimensions(ZOxSceneDoc* document, bool isSelectable = true)
        : QVxFeatureDimController(document, std::make_unique<PreviewGraphics>(document, isSelectable))
    {
    }

    using QVxFeatureDimController::GetDimensionName;
    using QVxFeatureDimController::GetFragment;
    using QVxFeatureDimController::IterateOverDimensionItems;
    using QVxFeatureDimController::SetDLItemColor;
    using QVxFeatureDimController::ShowTextDimBoxState;

    // Items are counted in the order in which they were built: 0 is the dimension at y 0, and 1
    // that at y 15. The display list must have been built.
    TQuRef<QVxPlacementDimensionItem> GetItem(int index) const
    {
        return TQuRefCast<QVxPlacementDimensionItem>(GetNodeDisplayList()->GetItemAt(index));
    }

protected:
    void SetUp() override
    {
        const TQuRef<KYxFragment> model = GetFragment();
        // A fragment of its own in the transient segment, apart from the model's, but with the
        // same units.
        m_preview = TQuOwned(TQuNew<KYxFragment>(GetDocument()->GetTQuDb().TransientSegment(), TQuRef<TQuIDed>(),
                                                 model->GetUnitManager()));
        int number = 0;
        for (const double y : {0, 15}) {
            const std::wstring name = GetDimensionName(model, number);
            const KYxUnitContext units(model->GetUnitManager());
            m_data.push_back(std::make_unique<LinDimData>(name, units, m_preview, model, nullptr, 50));
            // Each is 5 units long, from -2.5 to 2.5, and fits between the boxes, which leave -5
            // to 5 free. The measured points lie 2 above y, at 2 and at 17.
            m_data.back()->GetDimState()->PlaceIn(PkGePlane({0, y, 0}, PkGeVector3d::kZAxis),
                                                  {{-2.5, y + 2, 0}, {2.5, y + 2, 0}}, {0, y, 0});
        }
    }
    bool BuildDimDisplayList() override
    {
        // The items use the states that m_data keeps. The list isn't emptied here, so what it
        // already holds stays in front of them.
        for (const auto& data : m_data) {
            const TQuRef<QVxPlacementDimensionItem> item(new QVxPlacementDimensionItem(data->GetDimState()));
            item->BuildDisplayList();
            GetNodeDisplayList()->Add(item);
        }
        return true;
    }

private:
    TQuOwned<KYxFragment> m_preview;
    std::vector<std::unique_ptr<DimData>> m_data;
};
