// A part with its scene, and a view into which picks are made, for tests of what is picked on parts.
#pragma once

#include "Jo/RecordingDrawTarget.h"
#include "KU/SelectionFilter.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VO/ScenePick.h"
#include "VOData/GraphicsContext.h"
#include "VOData/Selection.h"
#include "ky/Part/SolidFeature.h"
#include "tqu/Database.h"

#include <regex>

// Builds a part out of features, shows it to a camera and collects what a pick finds, either under
// one pixel or in a rectangle. Features go into the part, and its node below the root brings them
// into the scene, where the picks look for them. Tests add features first, then look along a
// direction, since the camera is fitted to what the scene holds at that moment, and pick last. The
// filter and the sorter are shared by all picks of a test, so what has been accepted once stays
// accepted.
class PartScene : public testing::Test
{
protected:
    using Shape = KYxSolidFeature::EShape;

    static constexpr int kWidth = 800, kHeight = 600;

    PartScene() { context.SetSize(kWidth, kHeight); }

    void Add(const KYxSolidFeature::Definition& definition)
    {
        // A failed assertion leaves only this method: the node isn't updated then, and the calling
        // test goes on.
        const JAxResult result = KYxSolidFeature::Create(part, definition);
        ASSERT_TRUE(result.IsOk());
        node->Update();
    }
    void AddBox(const PkGePoint3d& corner, double length, double width, double height)
    {
        // The dimensions are texts with a unit, as the definition wants them: 2.5 becomes
        // "2.500000 cm". What is smaller than six decimals is lost.
        Add({.shape = Shape::Box,
             .origin = corner,
             .dimensions = {std::to_wstring(length) + L" cm", std::to_wstring(width) + L" cm",
                            std::to_wstring(height) + L" cm"}});
    }

    // Shows the whole part.
    void LookAlong(const PkGeVector3d& direction, const PkGeVector3d& up = PkGeVector3d::kZAxis)
    {
        context.GetCamera()->LookAlong(direction, up);
        // The box is measured now, so features that are added later may lie outside the picture.
        context.GetCamera()->FrameExtent(root->BoundingBox(nullptr));
    }

    template <class Filter, class... Arguments> void Accept(const Arguments&... arguments)
    {
        filter.Add(MakeCounted<Filter>(arguments...));
    }

    // Everything under a pixel: that at which the model point is seen, or so many to the right of it and above.
    SmartPtr<ZOxSelectionSet> PickAt(const PkGePoint3d& point, double right = 0, double up = 0)
    {
        // The line starts at depth 0 and not at the point, so that things in front of the point
        // are found too. It ends at twice the camera's distance plus the diagonal of the scene:
        // with 10 and 4, at depth 24. Pixels count downwards, hence "up" is subtracted.
        const JOxDrawTarget& target = *context.GetDrawTarget();
        const PkGePoint3d pixel = target.WorldToDevice(point);
        const double end = 2 * context.GetCamera()->GetDistance() + root->BoundingBox(nullptr).Diagonal();
        VOxScenePick pick = NewPick();
        pick.volume.line =
            VOxPickLine(target.DeviceToWorld({pixel.x + right, pixel.y - up, 0}),
                        target.DeviceToWorld({pixel.x + right, pixel.y - up, end}), pick.volume.pixel, kTolerance);
        return Run(pick);
    }
    SmartPtr<ZOxSelectionSet> PickIn(const RECT& rectangle)
    {
        VOxScenePick pick = NewPick();
        pick.volume.frustum = VOxFrustumContext(rectangle, *context.GetDrawTarget());
        return Run(pick);
    }

    // Each selection with what it is called: face "F1.top". The features are counted from 1.
    std::vector<std::string> Describe(const SmartPtr<ZOxSelectionSet>& selections) const
    {
        std::vector<std::string> texts;
        for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections()) {
            const std::vector<std::wstring> name = selection->Dump_Name();
            const std::wstring text = name.at(0) + L" \"" + name.at(1) + L"\"";
            texts.emplace_back(text.begin(), text.end());
            const auto features = part->GetAllFeatures();
            // Node ids become positions in the part. The underscore keeps a number that has been
            // replaced from being taken for a later id: with the ids 12 and 1, "F12.top" becomes
            // "F_1.top", which the search for 1 passes over. Without it, the second round would
            // make "F2.top" of it.
            for (size_t i = 0; i < features.size(); ++i)
                texts.back() = std::regex_replace(
                    texts.back(), std::regex("\\b(\\w?)" + std::to_string(features[i]->GetNodeId()) + "\\."),
                    "$1_" + std::to_string(i + 1) + ".");
            // Takes out the marks, and with them any other underscore in the text.
            std::erase(texts.back(), '_');
        }
        return texts;
    }

    static constexpr double kTolerance = 4; // pixels

    // The order matters: the part and the root are made in the database, and the node needs both
    // of them.
    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
    TQuRef<VOxGroupNode> root = TQuNew<VOxGroupNode>(database.TransientSegment());
    TQuRef<QIxPartNode> node = QIxPartNode::Create(part, *root);
    VOxGraphicsContext context;
    ZOxSelectionFilter filter;
    ZOxSelectSorter* sorter = nullptr; // only chooses among equal candidates

private:
    // Leaves the volume open: the caller sets a line or a frustum before Run. The pick points to
    // members of the fixture and must not outlive it.
    VOxScenePick NewPick()
    {
        VOxScenePick pick;
        pick.volume.pixel = context.GetPixelLength();
        pick.filter = &filter;
        pick.graphics = &context;
        pick.sorter = sorter;
        return pick;
    }
    SmartPtr<ZOxSelectionSet> Run(const VOxScenePick& pick)
    {
        const auto candidates = MakeCounted<ZOxSelectionSet>();
        pick.Collect(*root, candidates);
        return candidates;
    }
};
