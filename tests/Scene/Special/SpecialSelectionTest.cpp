/*
 * Checks selections that stand for browser entries, emblems and glyphs rather than for model
 * geometry, together with the filters and selectors that deal with them. The fixture sets up a
 * browser on the part's database, and tests hang entries under its root. A selection made from
 * such an entry goes to a target and back, and hands out change requests that take effect once the
 * part processes them. Modules are known only while an object of their class lives, so its scope
 * decides what a selection can ask. Other tests call filters and selectors directly with
 * selections made by hand.
 */
#include "JuSrv/3DPrintMgr.h"
#include "KU/SelectionFilter.h"
#include "QE/DocManager.h"
#include "QE/GlobalManager.h"
#include "QvSrv/Document/Resources.h"
#include "QvVoObjects/Assembly/ComponentInstanceNode.h"
#include "Scene/Special/BoundingVolumeFilter.h"
#include "Scene/Special/CompInterfaceFilter.h"
#include "Scene/Special/CustomSelection.h"
#include "Scene/Special/EmblemSelector.h"
#include "Scene/Special/EntrySelections.h"
#include "Scene/Special/InterfaceVisibilityCmd.h"
#include "VOData/SelectionContext.h"
#include "Workbench.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Assembly/Assembly.h"

namespace {

class SpecialSelection : public Workbench
{
protected:
    TQuSegment& Segment() { return part->GetTQuDb().TransientSegment(); }
    // Passes the arguments on to the constructor of the entry, hangs the entry under the root and
    // returns the path of both, which is what selections of entries are made from.
    template <class Entry, class... Arguments> QExAbsPath AddEntry(const Arguments&... arguments)
    {
        const TQuRef<QExEntry> entry = TQuNew<Entry>(Segment(), arguments...);
        browser.GetRoot()->AddChild(entry);
        return QExAbsPath({browser.GetRoot(), entry});
    }

    // Built on the database of the part that the base class provides, so the part has to exist
    // before this member is initialized.
    QExDocManager browser{part->GetTQuDb()};
};

// A module that has added entries to the browser.
class Module : public QOxXLayerUtil, public QOxXLayerUIUtil
{
public:
    bool IsDeletable(const TQuRef<QExExternalEntry>&, uint64_t) const override
    {
        // Counting the calls shows whether a selection asks again or keeps the first answer. The
        // method is const, hence the mutable counter.
        ++questions;
        return isDeletable;
    }
    JAxSelection* MakeSelection(const TQuRef<QExEntry>&, const QExContext& context) const override
    {
        return new RxCustomSelection(context.path);
    }

    bool isDeletable = true;
    mutable int questions = 0;
};
// Modules register under one identifier for their data and another for their user interface. Two
// classes let a test offer one side without the other: this one answers whether an entry may be
// deleted.
class ModuleData : public Module, public TQuStaticInterface
{
public:
    ModuleData() : TQuStaticInterface(JAxGuidForQOxXLayerUtil) {}
};
// Offers the user interface side, which makes the selection when one is generated from a target.
class ModuleUI : public Module, public TQuStaticInterface
{
public:
    ModuleUI() : TQuStaticInterface(JAxGuidForQOxXLayerUIUtil) {}
};

} // namespace

TEST_F(SpecialSelection, EntriesOfOtherModulesCanBeRenamedAndDeleted)
{
    const QExAbsPath path = AddEntry<QExExternalEntry>(std::wstring(L"Simulation"));
    const auto selection = RxCustomSelFactory::CreateCustomSelection(path);
    EXPECT_FALSE(selection->CanDelete()) << "nobody knows it yet";
    {
        // The inner block ends the module's registration together with its life.
        ModuleData module;
        EXPECT_TRUE(selection->CanDelete());
        module.isDeletable = false;
        // The module would now refuse, but the selection keeps the answer that it got first, as
        // the single question shows.
        EXPECT_TRUE(selection->CanDelete());
        EXPECT_EQ(module.questions, 1);
    }
    // Needed for the next line: without it nobody could make a selection of the right class from
    // the target.
    const ModuleUI module;
    const auto again = DynamicCast<ZOxSelection>(JAxSelection::Generate(selection->Target()));
    ASSERT_TRUE(again);
    EXPECT_TRUE(again->IsEqual(SmartPtr<ZOxSelection>(selection)));
    // A selection without a path is equal to none that has one.
    EXPECT_FALSE(RxCustomSelection(QExAbsPath()).IsEqual(again));

    SmartPtr<ZOxChangeRequest> request;
    // Renaming and deleting only fill in a request. The label and the tree change when the part
    // processes it.
    ASSERT_TRUE(selection->Rename(L"Stress", request).IsOk());
    ASSERT_TRUE(part->ProcessChangeRequest(*request).IsOk());
    EXPECT_EQ(path.Entry()->GetLabel(), L"Stress");
    ASSERT_TRUE(selection->Delete(request).IsOk());
    ASSERT_TRUE(part->ProcessChangeRequest(*request).IsOk());
    EXPECT_TRUE(browser.GetRoot()->GetChildren().empty());
    // The selection outlives its entry and reports that it is gone instead of making a request.
    EXPECT_EQ(selection->Delete(request), JAxResult(MSG_QV_NOT_THERE));
}

TEST_F(SpecialSelection, ACustomSelectionShowsItsMembers)
{
    const auto selection = RxCustomSelFactory::CreateCustomSelection(AddEntry<QExExternalEntry>());
    EXPECT_TRUE(selection->BoundingBox().IsEmpty());
    const auto glyph = TQuNew<QVxCompInterfaceNode>(Segment(), KYxInterfaceUtil::Mate);
    // The glyph needs something to show, as the box of the custom selection comes from its
    // members: the line alone gives 0, 0, 0 to 1, 2, 3.
    glyph->GetDisplayList()->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine({0, 0, 0}, {1, 2, 3})));
    const auto member = MakeCounted<QVxCompInterfaceSelection>(VOxScenePath(glyph), PkGePoint3d());
    EXPECT_TRUE(RxCustomSelFactory::SetSelections(selection, {member}));
    EXPECT_EQ(selection->BoundingBox(), BBox({0, 0, 0}, {1, 2, 3}));
    // Members can be given to a custom selection only. With the two swapped, the call refuses.
    EXPECT_FALSE(RxCustomSelFactory::SetSelections(member, {selection}));
}

TEST_F(SpecialSelection, ThePrintDocumentIsFoundInTheBrowser)
{
    const auto manager = TQuNew<JUx3DPrintMgr>(part->GetTQuDb().MainSegment());
    // Knows the manager but has an empty path, like a selection that was made somewhere other than
    // in the browser.
    const QVx3DPrinterDocSelection elsewhere(manager, {});
    EXPECT_FALSE(QVx3DPrinterDocSelection::GenerateFromTarget(elsewhere.Target())) << "it has no entry";
    // The entry refers to the same manager, and that is how the target leads to it.
    const QExAbsPath path = AddEntry<JUx3DPrinterDocEntry>(std::wstring(L"3D Print"), manager);
    const SmartPtr<ZOxSelection> found =
        static_cast<ZOxSelection*>(QVx3DPrinterDocSelection::GenerateFromTarget(elsewhere.Target()));
    ASSERT_TRUE(found);
    EXPECT_EQ(*static_cast<const QExAbsPath*>(found->GetHierPath(typeid(QExAbsPath))), path);
    // Equal although only one of them has a path, so it is the manager that counts.
    EXPECT_TRUE(elsewhere.IsEqual(found));
    EXPECT_FALSE(found->CanDelete());
    // The two paths differ in length but end in the same entry, which is enough here as well.
    EXPECT_TRUE(QIxDummyClientFeatureSelection(path).IsEqual(
        MakeCounted<QIxDummyClientFeatureSelection>(QExAbsPath({path.Entry()}))));
}

TEST_F(SpecialSelection, HitsOnEmblemsGoToWhatKnowsThem)
{
    // Stands in for a selector that knows its emblems: each hook notes that it was asked and
    // returns a selection, so a test sees which hook an item was led to.
    class Selector : public ZExEmblemSelector
    {
    public:
        using ZExEmblemSelector::ZExEmblemSelector;
        std::string asked;

    protected:
        Selection Found(const char* kind)
        {
            asked = kind;
            return MakeCounted<QVxBBoxPreviewSelection>(VOxScenePath(), PkGePoint3d());
        }
        Selection OnPointSelection(VOxDisplayListPoint&, VOxScenePath&, ZOxSelectionFilter*, PkGePoint3d&) override
        {
            return Found("point");
        }
        Selection OnLineSelection(VOxDisplayListLine&, VOxScenePath&, ZOxSelectionFilter*, PkGePoint3d&) override
        {
            return Found("line");
        }
        Selection OnCurveSelection(VOxDisplayListCircle&, VOxScenePath&, ZOxSelectionFilter*, PkGePoint3d&) override
        {
            return Found("circle");
        }
        Selection OnCurveSelection(VOxDisplayListArc&, VOxScenePath&, ZOxSelectionFilter*, PkGePoint3d&) override
        {
            return Found("arc");
        }
    };
    // Arc and circle items share this geometry, so what tells them apart is the class of the item
    // and not its shape.
    const PkGeCircArc3d arc({0, 0, 0}, PkGeVector3d::kZAxis, 1);
    const std::pair<std::shared_ptr<VOxDisplayListItem>, const char*> cases[] = {
        {std::make_shared<VOxDisplayListLine>(PkGePoint3d(), PkGePoint3d(1, 0, 0)), "line"},
        {std::make_shared<VOxDisplayListArc>(arc), "arc"},
        {std::make_shared<VOxDisplayListCircle>(arc), "circle"},
        {std::make_shared<VOxDisplayListPoint>(PkGePoint3d()), ""},
        {std::make_shared<VOxDisplayListText>(L"A", PkGePoint3d()), ""},
    };
    for (const auto& [item, kind] : cases) {
        // A new selector for each item, so that the note of an earlier one can't be taken for its
        // own.
        Selector selector(nullptr, {});
        VOxScenePath path;
        PkGePoint3d point;
        SmartPtr<VOxSelection> selection;
        // Whether a hit is expected follows from the first character of the kind: "line" starts
        // with a letter, so the call must return true.
        EXPECT_EQ(selector.OnSelection(&selection, item.get(), path, nullptr, point), *kind != 0) << kind;
        EXPECT_EQ(selector.asked, kind);
        EXPECT_FALSE(ZExEmblemSelector(nullptr, {}).OnSelection(&selection, item.get(), path, nullptr, point));
        // The same variable was passed to the selector above, so the base class must also leave it
        // null when it finds nothing.
        EXPECT_FALSE(selection);
    }
}

TEST_F(SpecialSelection, ComponentInterfacesAreAdmittedByTypeAndOwner)
{
    using Type = KYxInterfaceUtil;
    // The database that the node is made in decides which document the interface belongs to.
    const auto glyph = [&](ZOxSceneDoc* document, Type::EConstraintType type) {
        return TQuNew<QVxCompInterfaceNode>(document->GetTQuDb().TransientSegment(), type);
    };
    // With the flag set, the type has to be the wanted one, and Any stands for each of them: Mate
    // passes for Any, Angle fails for Mate. Without it the type has to differ: Angle passes for
    // Composite, Composite doesn't.
    const struct
    {
        Type::EConstraintType type, wanted;
        bool matches, isAdmitted;
    } cases[] = {
        {Type::Mate, Type::Any, true, true},         {Type::Any, Type::Any, false, false},
        {Type::Mate, Type::Any, false, true},        {Type::Mate, Type::Mate, true, true},
        {Type::Angle, Type::Mate, true, false},      {Type::Composite, Type::Composite, false, false},
        {Type::Angle, Type::Composite, false, true},
    };
    for (const auto& [type, wanted, matches, isAdmitted] : cases)
        EXPECT_EQ(QVxCompInterfaceFilter(true, wanted, matches)
                      .Qualify(SmartPtr<VOxSelection>(
                          MakeCounted<QVxCompInterfaceSelection>(VOxScenePath(glyph(part, type)), PkGePoint3d()))),
                  isAdmitted)
            << type << wanted << matches;

    // Of a component, seen in its assembly.
    ZOxSceneDoc* assembly = app.NewDocument(QOxDocument::AssemblyDocument);
    // The filter judges ownership as seen from the active document, so this switch is part of the
    // case.
    app.SetActiveDocument(assembly);
    const TQuRef<KYxAssembly> model = TQuRefCast<KYxAssembly>(KYxComponent::Of(assembly->GetTQuDb()));
    // A new document may already have its assembly. Only if it doesn't, one is created.
    const auto owner = model ? model : KYxAssembly::Create(assembly->GetTQuDb());
    const auto instance = owner->NewInstance(L"A", {});
    VOxScenePath path(TQuNew<WOxComponentInstanceNode>(assembly->GetTQuDb().TransientSegment(), instance));
    // The glyph is still the part's own, but the path reaches it through the instance, which makes
    // it an interface of a component.
    path.Push(glyph(part, Type::Mate));
    const SmartPtr<VOxSelection> ofComponent = MakeCounted<QVxCompInterfaceSelection>(path, PkGePoint3d());
    EXPECT_TRUE(QVxCompInterfaceFilter(false, Type::Composite, false).Qualify(ofComponent));
    // The first argument asks for interfaces of the active document itself, so one of a component
    // is turned down even though its type would do.
    EXPECT_FALSE(QVxCompInterfaceFilter(true, Type::Any, true).Qualify(ofComponent));
    app.SetActiveDocument(part);
    // The same selection as before: with the part active, it is no longer that of a component.
    EXPECT_FALSE(QVxCompInterfaceFilter(false, Type::Composite, false).Qualify(ofComponent));
}

TEST_F(SpecialSelection, GlyphsOfInterfacesArePickedWhileTheyAreShown)
{
    const auto glyph = TQuNew<QVxCompInterfaceNode>(Segment(), KYxInterfaceUtil::Mate);
    glyph->GetDisplayList()->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint({0, 0, 0})));
    ZOxSelectionFilter filter;
    filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(QVxCompInterfaceSelection), 0u, true));
    const auto pick = [&] {
        // A new set for each pick, so the count is that of this pick alone.
        const auto selections = MakeCounted<ZOxSelectionSet>();
        VOxPickVolume volume;
        // Has to be set before the line, which is made with it. The line runs along the z axis and
        // so through the glyph's point at the origin.
        volume.pixel = VOxPixelLength(0.01);
        volume.line = VOxPickLine({0, 0, 10}, {0, 0, -10}, volume.pixel, 4);
        VOxSelectionContextBase context(nullptr, volume, &filter, selections);
        context.SelectNode(*glyph, false);
        return selections->GetCount();
    };
    EXPECT_EQ(pick(), 0);
    QVxInterfaceVisibilityCmd::SetJoinpinVisibility(true);
    EXPECT_EQ(pick(), 1);
    const auto constraint = TQuNew<KYxAssyConstraint>(part->GetTQuDb().MainSegment());
    // Ties the glyph to a constraint, whose own visibility now counts as well as the general
    // switch.
    glyph->PushAttribute(MakeCounted<QVxInterfaceResultAttr>(constraint));
    filter.Clear();
    // No type of selection is named any more, so a missing hit can't be put down to a wrong type.
    filter.Add(MakeCounted<VOxTypeFilterItem>(0u, true));
    constraint->SetVisible(false);
    EXPECT_EQ(pick(), 0);
    // The switch is static and outlives the test. Others expect glyphs to be hidden at first, as
    // this one does.
    QVxInterfaceVisibilityCmd::SetJoinpinVisibility(false);
}

TEST(BoundingVolumeFilter, AdmitsPreviewsWhileItIsOn)
{
    QVxBoundingVolumeFilter filter;
    // Judges by the type alone, before there is a selection, while Qualify below gets the
    // selection itself.
    EXPECT_TRUE(filter.PreQualify(typeid(QVxBoundingCylinderPreviewSelection)));
    const SmartPtr<VOxSelection> box = MakeCounted<QVxBBoxPreviewSelection>(VOxScenePath(), PkGePoint3d());
    EXPECT_TRUE(filter.Qualify(box));
    // The filter is on from the start. Switched off, it refuses the very selection that it has
    // just admitted.
    filter.SetActive(false);
    EXPECT_FALSE(filter.Qualify(box));
}
