// Selections that stand for several annotations, or for what is only in the browser. No command of this application
// makes them yet.
#include "Scene/Annotation/3daCompositeSelection.h"

#include "Bench.h"
#include "Scene/Annotation/3daFilter.h"
#include "Scene/Annotation/3daRecordSelections.h"
#include "Scene/Task/TaskSelectFilter.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Interaction/Select.h"
#include "ky/Component/Component.h"

#include <gtest/gtest.h>

namespace {
// Gathers two datums of the part.
class AddCollector : public ZOxChangeRequest
{
public:
    AddCollector() : ZOxChangeRequest(0, TQU_CHANGES_MODEL) {}
    // Writes no line, so these requests leave nothing of their own in a transcript.
    JAxResult Script(ZOxSceneDoc*) override { return {}; }
    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
        const auto collector = component->NewFollower<ZEx3daDatumCollector>(L"Datums");
        // The followers are annotations of several kinds. With the fixture's part, A and B remain
        // after the text and the target are taken out.
        std::vector<TQuRef<ZEx3DAnnotation>> datums = component->GetFollowers<ZEx3DAnnotation>();
        std::erase_if(datums,
                      [](const auto& each) { return each->GetAnnotationType() != ZEx3daType::DatumIdentifier; });
        collector->SetDatums(datums);
        // The frame comes in the same request as the collector, so one undo takes both back. The
        // part adds a number to the names: the tests look for Datums1 and Frame1.
        component->NewFollower<ZEx3daDRF>(L"Frame");
        return component->Update();
    }
};

// Makes a tolerance feature for the annotations it was given. They are kept by reference until the
// request is carried out.
class AddToleranceFeature : public ZOxChangeRequest
{
public:
    explicit AddToleranceFeature(std::vector<TQuRef<ZEx3DAnnotation>> annotations)
        : ZOxChangeRequest(0, TQU_CHANGES_MODEL), m_annotations(std::move(annotations))
    {
    }
    JAxResult Script(ZOxSceneDoc*) override { return {}; }
    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
        component->NewFollower<ZEx3daToleranceFeature>(L"Tolerance")->SetAnnotations(m_annotations);
        return component->Update();
    }

private:
    std::vector<TQuRef<ZEx3DAnnotation>> m_annotations;
};

// The tests share a box with four annotations, three of which form the composite Pair while ALONE
// stays outside. Select makes a selection from a name and a type code, as a program would, and the
// tests hand such selections to filters, sets and requests. A selection refers to its object
// without keeping it in the model: after an undo it still exists but says that its object isn't
// there.
class CompositeSelection : public testing::Test
{
protected:
    CompositeSelection()
    {
        // The composite is made last, so the first undo takes it away and leaves its members.
        bench.Play({"part", "box 0 0 0  4 3 2", "annotate datum A 4 1 1 text 6 1 1",
                    "annotate datum B 0 1 1 text -2 1 1", "annotate text ALONE 2 1 2 text 2 4 2",
                    "annotate target T1 2 2 2 text 2 5 2", "compose Pair A B T1"});
        document = bench.GetApplication().GetActiveDocument();
    }

    // By its name, as a program names it.
    template <class Object> SmartPtr<ZOxSelection> Select(const std::wstring& name, KUx::ObjectTypeEnum code) const
    {
        // Looks among the component's followers of the given type, so the type must fit the name
        // as well. Null comes back when no follower has the name, or when no selection of this
        // application can be made with the code.
        const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
        for (const TQuRef<Object>& each : component->GetFollowers<Object>())
            if (each->GetName() == name) {
                VOxScenePath path;
                // The selection needs the path to the component beside the object itself. The path
                // is built from scene nodes and then turned into one that names things in the
                // database.
                path.Push(VOxDataUtil::GetSceneTagMap().GetScene<VOxSceneNode>(component));
                KUxPath named(&document->GetTQuDb());
                path.ConvertTo(named);
                return DynamicCast<ZOxSelection>(
                    JAxSelection::Generate({named, MakeCounted<KUxIDedObject>(each, code)}));
            }
        return nullptr;
    }

    Bench bench;
    // Belongs to the application in the bench and is valid as long as the document stays open.
    ZOxSceneDoc* document = nullptr;
};

// The code decides which kind of selection is made. It must fit the annotation: A with the code of
// a text gives null.
constexpr KUx::ObjectTypeEnum kDatum = 0x5023800, kDatumTarget = 0x502F200, kLeaderText = 0x5021F00,
                              kComposite = 0x5029000;
} // namespace

TEST_F(CompositeSelection, TakesThePlaceOfItsMembersAndBringsThemBack)
{
    const SmartPtr<ZOxSelection> a = Select<ZEx3DAnnotation>(L"A", kDatum), b = Select<ZEx3DAnnotation>(L"B", kDatum),
                                 alone = Select<ZEx3DAnnotation>(L"ALONE", kLeaderText);
    ASSERT_TRUE(a && b && alone);
    EXPECT_FALSE(Select<ZEx3DAnnotation>(L"A", kLeaderText)) << "it is of another kind";

    const auto set = MakeCounted<ZOxSelectionSet>();
    set->SetSelections({a, alone, b});
    // A and B are replaced by one composite, which stands at A's place, and ALONE stays: 3 - 2 + 1
    // = 2.
    QVx3daCompositeSelection::AdjustChildrenToComposite(set);
    ASSERT_EQ(set->GetCount(), 2u);
    const auto composite = DynamicCast<QVx3daCompositeSelection>(set->GetFirst());
    ASSERT_TRUE(composite);
    EXPECT_EQ(composite->GetMembers().size(), 2u) << "targets aren't selected with their composite";
    EXPECT_TRUE(composite->IsEqual(Select<ZEx3DCompositeAnnotation>(L"Pair", kComposite)));
    EXPECT_TRUE(QVx3daCompositeFilter().Qualify(SmartPtr<VOxSelection>(composite)));
    EXPECT_FALSE(QVx3daCompositeFilter().Qualify(DynamicCast<VOxSelection>(a)));

    // The way back starts from a single member: A is enough to bring B, which is put before it.
    // ALONE isn't a member and keeps its place.
    set->SetSelections({alone, a});
    QVx3daCompositeSelection::AdjustSelectionSet(set);
    ASSERT_EQ(set->GetCount(), 3u);
    EXPECT_EQ(set->GetSelections()[0], alone);
    EXPECT_TRUE(set->GetSelections()[1]->IsEqual(b)) << "the last member comes first";
    EXPECT_EQ(set->GetSelections()[2], a) << "the very selection that was there";

    bench.Play({"undo"}); // the composite
    EXPECT_FALSE(composite->IsThere());
    // With the composite gone there is nothing that A and B could be gathered into, so the three
    // selections remain.
    QVx3daCompositeSelection::AdjustChildrenToComposite(set);
    EXPECT_EQ(set->GetCount(), 3u);
}

TEST_F(CompositeSelection, ADatumCollectorStandsForItsEntry)
{
    ASSERT_TRUE(document->ProcessChangeRequest(*MakeCounted<AddCollector>()).IsOk());
    const auto collector = DynamicCast<QVx3daDatumCollectorSelection>(
        Select<ZEx3daDatumCollector>(L"Datums1", QVx3daDatumCollectorSelection::kObjectType));
    ASSERT_TRUE(collector);
    EXPECT_EQ(collector->GetChildSelections().size(), 2u);
    EXPECT_TRUE(collector->CanDelete());
    // The collector will do where a datum is asked for, but it isn't an annotation itself.
    EXPECT_TRUE(QVx3daDatumFilter().Qualify(SmartPtr<VOxSelection>(collector)));
    EXPECT_FALSE(QVx3daFilter().Qualify(SmartPtr<VOxSelection>(collector)));
    bench.Play({"browse Datums1"});
    // The entry clicked in the browser gives an equal selection, not the same object, hence the
    // comparison by IsEqual.
    EXPECT_TRUE(collector->IsEqual(document->GetPreSelectionSet()->GetFirst()));

    const SmartPtr<ZOxSelection> frame = Select<ZEx3daDRF>(L"Frame1", QVx3daDrfSelection::kObjectType);
    ASSERT_TRUE(frame);
    EXPECT_FALSE(frame->CanDelete()) << "only the module that makes frames can";
    EXPECT_FALSE(frame->IsEqual(collector));

    SmartPtr<ZOxChangeRequest> request;
    // Rename only prepares a request; the name changes when the document carries it out.
    ASSERT_TRUE(collector->Rename(L"Base", request).IsOk());
    ASSERT_TRUE(document->ProcessChangeRequest(*request).IsOk());
    EXPECT_EQ(collector->GetDatumCollector()->GetName(), L"Base");
    bench.Play({"key Delete"}); // it is still selected in the browser
    EXPECT_FALSE(collector->IsThere());
    bench.Play({"undo"});
    EXPECT_TRUE(collector->IsThere());
    // The first undo takes back the new name, the second the request that made the collector.
    bench.Play({"undo", "undo"});
    EXPECT_FALSE(collector->IsThere());
}

TEST_F(CompositeSelection, IsFoundAgainByWhatItNames)
{
    for (const SmartPtr<ZOxSelection>& each :
         {Select<ZEx3DAnnotation>(L"A", kDatum), Select<ZEx3DAnnotation>(L"T1", kDatumTarget),
          Select<ZEx3DAnnotation>(L"ALONE", kLeaderText), Select<ZEx3DCompositeAnnotation>(L"Pair", kComposite)}) {
        // The target of a selection must hold all that is needed to make an equal one, whatever
        // its kind.
        const auto again = DynamicCast<ZOxSelection>(JAxSelection::Generate(each->Target()));
        ASSERT_TRUE(again) << each->Dump_Name().at(0);
        EXPECT_TRUE(again->IsEqual(each)) << each->Dump_Name().at(0);
    }
}

TEST_F(CompositeSelection, IsDeletedWithItsMembers)
{
    const SmartPtr<ZOxSelection> composite = Select<ZEx3DCompositeAnnotation>(L"Pair", kComposite);
    SmartPtr<ZOxChangeRequest> request;
    // Delete leaves the model alone too and hands over a request. The order matters here, as the
    // request is looked at after Delete has filled it.
    ASSERT_TRUE(composite->CanDelete() && composite->Delete(request).IsOk() && request);
    ASSERT_TRUE(document->ProcessChangeRequest(*request).IsOk());
    // Of the four annotations, A, B and T1 go with the composite, and ALONE is left.
    EXPECT_EQ(KYxComponent::Of(document->GetTQuDb())->GetFollowers<ZEx3DAnnotation>().size(), 1u);
    bench.Play({"undo"});
    EXPECT_TRUE(Select<ZEx3DCompositeAnnotation>(L"Pair", kComposite));
}

TEST_F(CompositeSelection, TheBrowserHasTheToleranceFeatureOfSelectedAnnotations)
{
    // The cast isn't checked, so this may be given just selections of annotations.
    const auto annotationOf = [](const SmartPtr<ZOxSelection>& selection) {
        return DynamicCast<QVx3daSelection>(selection)->GetAnnotation();
    };
    const SmartPtr<ZOxSelection> a = Select<ZEx3DAnnotation>(L"A", kDatum), b = Select<ZEx3DAnnotation>(L"B", kDatum);
    const std::vector<TQuRef<ZEx3DAnnotation>> annotations{annotationOf(a), annotationOf(b)};
    ASSERT_TRUE(document->ProcessChangeRequest(*MakeCounted<AddToleranceFeature>(annotations)).IsOk());
    EXPECT_FALSE(a->CanDelete()) << "only the module that makes such features can";
    EXPECT_FALSE(Select<ZEx3DCompositeAnnotation>(L"Pair", kComposite)->CanDelete()) << "they would go with it";
    // The set is fetched once and read after each step: the browser changes the content of this
    // same set.
    const SmartPtr<ZOxSelectionSet> selected = document->GetPreSelectionSet();
    bench.Play({"browse A", "browse ctrl ALONE", "command ID_FIND_IN_BROWSER"});
    EXPECT_EQ(selected->GetCount(), 2u) << "they don't belong together";
    // A and B are just those for which the feature was made, so it takes the place of both. With
    // ALONE in place of B the selection stayed as it was.
    bench.Play({"browse A", "browse ctrl B", "command ID_FIND_IN_BROWSER"});
    ASSERT_EQ(selected->GetCount(), 1u);
    EXPECT_TRUE(DynamicCast<QVx3daToleranceFeatureSelection>(selected->GetFirst()));
}

TEST_F(CompositeSelection, CommandsCanAskForAnnotationsOrOnlyForDatums)
{
    ASSERT_TRUE(document->ProcessChangeRequest(*MakeCounted<AddCollector>()).IsOk());
    // Selected before the table is built, because its last row reads the selection at that moment.
    // A plane is neither an annotation nor a datum.
    bench.Play({"browse \"XY Plane\""});
    const std::unique_ptr<WAxSelect> datums(
        WAxSelect::MakeFromSelectFactory(WAxSelectFactories::c_strDatums, nullptr, L"datums"));
    // The target T1 counts as a datum for a command, though AddCollector leaves it out. The
    // collector is the opposite of ALONE: a datum but no annotation.
    const struct
    {
        SmartPtr<ZOxSelection> selection;
        bool isAnnotation, isDatum;
    } cases[] = {
        {Select<ZEx3DAnnotation>(L"A", kDatum), true, true},
        {Select<ZEx3DAnnotation>(L"T1", kDatumTarget), true, true},
        {Select<ZEx3DAnnotation>(L"ALONE", kLeaderText), true, false},
        {Select<ZEx3daDatumCollector>(L"Datums1", QVx3daDatumCollectorSelection::kObjectType), false, true},
        {document->GetPreSelectionSet()->GetFirst(), false, false},
    };
    for (const auto& [selection, isAnnotation, isDatum] : cases) {
        // Select gives null for a name it doesn't find, and the filters below should be asked
        // about real selections.
        ASSERT_TRUE(selection);
        EXPECT_EQ(QVxAnnotationTaskSelectFilter().Qualify(selection), isAnnotation) << selection->Dump_Name().at(0);
        EXPECT_EQ(datums->SelectionFilter()->Qualify(selection), isDatum) << selection->Dump_Name().at(0);
    }
}
