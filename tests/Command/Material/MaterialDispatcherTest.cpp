// What becomes of the model when the user tries, assigns and edits materials and appearances.
#include "Command/Material/MaterialDispatcher.h"
#include "Bench.h"
#include "Command/Material/TavrineInteractor.h"
#include "KU/TavrineUtil.h"
#include "QvSrv/Appearance/TavrineUtil.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "QvVoObjects/Assembly/ComponentInstanceNode.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/PathUtil.h"
#include "VO/HighlightOption.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/Message.h"
#include "Windows/Question.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Appearances.h"
#include "ky/Part/Part.h"

#include <filesystem>

namespace {

using Info = Morvanta::MaterialUI::MaterialInfo;
using Kind = ZOxMaterialUIMgr::EAsset;
constexpr const char* kMaterials = KUxStylesManager::c_MaterialCollection;
constexpr const char* kAppearances = KUxStylesManager::c_RenderingCollection;

// Lets the dispatcher work without a dialog: the tests put their selection into picks and the
// style under edit into edited, and the dispatcher asks for both through these overrides.
class PaintInteractor : public WAxTavrineInteractor
{
public:
    using WAxTavrineInteractor::WAxTavrineInteractor;

    bool DialogEventSink(CWnd*, ZOxTavrineDialogEventPacket::EEvent, ZOxTavrineDialogEventPacket&) override
    {
        return true;
    }
    ZOxSelectionSet::List Selections() const override { return picks->GetSelections(); }
    SmartPtr<ZOxSelectionSet> SelectionSet() const override { return picks; }
    void ClearSelections() override { picks->RemoveAll(); }
    TQuRef<ZOxRenderingStyle> GetRenderStyleForEditPreview() const override { return edited; }

    const SmartPtr<ZOxSelectionSet> picks = MakeCounted<ZOxSelectionSet>();
    TQuRef<ZOxRenderingStyle> edited;
};

// Gives the interactor a command to belong to. It creates none itself, as Work makes the
// interactor.
class PaintCmd : public WAxCommand
{
public:
    explicit PaintCmd(ZOxSceneDoc* document) : WAxCommand(document, 40126) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return nullptr; }
};

// Tests call the dispatcher as the browsers and editors would, then compare the colours of the
// faces, the styles of the document and its steps of undo. The assets come from a small library
// that is written anew for each test.
class MaterialDispatcher : public testing::Test
{
protected:
    MaterialDispatcher()
    {
        // The folder has to exist before the library is written there.
        std::filesystem::create_directory(folder);
        bench.Play({"part", "box 0 0 0  4 3 2"});
        // Needs the part of the line above, as it takes the active document.
        Work();
        KUxTavrineLibManager& manager = KUxTavrineLibManager::GetTavrineLibManager();
        library = manager.CreateTavrineLib(FromPath(folder / "Colors.xml"), L"TestColors");
        using Util = KUxTavrineUtil;
        // Every asset has a pure colour that Colors can tell apart: Rose is red, Sky blue, Brass
        // green. Brass has density 8; Nothing has density 0, about which the user is asked.
        for (const auto& [name, color] : {std::pair(L"Rose", kRed), {L"Sky", kBlue}})
            library->AddAssetToLibrary(Util::MakeAppearance(name, color));
        library->AddAssetToLibrary(Util::MakeMaterial(L"Brass", 8, Util::MakeAppearance(L"Brass", kGreen)));
        library->AddAssetToLibrary(Util::MakeMaterial(L"Nothing", 0));
        EXPECT_TRUE(manager.CommitLibrary(*library).IsOk());
    }
    ~MaterialDispatcher() override
    {
        // Ends a preview that a failed test may have left, while document and command are still
        // there.
        interactor.reset();
        std::error_code error;
        // The form with an error code doesn't throw when a file can't be removed; an exception
        // from a destructor would end the program.
        std::filesystem::remove_all(folder, error);
    }

    // From now on in the document that the user edits.
    void Work()
    {
        // The interactor has a plain pointer to its command, so it goes before the command is
        // replaced.
        interactor.reset();
        document = KAxDocUtil::GetActiveServerDocument();
        command = std::make_unique<PaintCmd>(document);
        interactor = std::make_unique<PaintInteractor>(command.get());
        // Belongs to the interactor: after interactor.reset() this pointer must not be used until
        // Work has run again.
        dispatcher = interactor->GetDispatcher().get();
    }

    // Each call makes a new Info of the library's definition. The dispatcher fills in its instance
    // when the asset comes into the document, so a used Info is no longer the same as a new one.
    Info FromLibrary(Kind kind, const std::wstring& name) const
    {
        for (const KUxTavrineDefinitionPtr& each :
             library->GetDefinitions(kind == Kind::Appearance ? kAppearances : kMaterials))
            if (each->GetUIName() == name)
                return Info(each);
        ADD_FAILURE() << "no such asset";
        return {};
    }
    // Looks among the document's own styles only, not in libraries. The result is null if there is
    // none of that name, which tests use to see that a style is gone.
    TQuRef<ZOxTavrineStyleBase> Style(const char* collection, const wchar_t* name) const
    {
        return TQuRefCast<ZOxTavrineStyleBase>(
            KUxStylesManager::FindStyle(document->GetTQuDb(), {collection, name}, StylesOfDocument));
    }

    size_t CountAppearances() const
    {
        return KUxStylesManager::Of(document->GetTQuDb())
            .GetStylesCollection(kAppearances)
            ->GetStylesCount(StylesOfDocument);
    }

    // Null when the document is an assembly. Tests that turn to one therefore fetch the body
    // first.
    TQuRef<KYxPart> Part() const { return TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb())); }
    TQuRef<KYxBody> Body() const { return Part()->GetBodies().front(); }

    enum class What
    {
        Top,
        Body,
        Feature,
        Part
    };
    // In a part's own window the path begins at the root of the scene.
    void Pick(What what) { Pick(what, VOxScenePath(document->GetSceneRoot())); }
    // Replaces the selection. The path is taken by value because it is made longer here, first by
    // the part's node and then by the body's.
    void Pick(What what, VOxScenePath path) // to where the part stands
    {
        const auto partNode = QVxPathUtil::PushNodeOf<QIxPartNode>(Part(), path);
        // Has to be copied between the two pushes: features and parts are picked with the path
        // that ends at the part, faces and bodies with the one that goes on to the body.
        const VOxScenePath ofPart = path;
        const auto node = QVxPathUtil::PushNodeOf<QIxBodyNode>(Body(), path);
        // A failed assertion leaves only this function; the test itself runs on.
        ASSERT_TRUE(partNode && node);
        interactor->picks->RemoveAll();
        switch (what) {
        case What::Top:
            // The face is found by the end of its name, as the order of the faces tells nothing
            // about where they are.
            for (const VYxFACE& face : vyx::get_all_faces(Body()->GetGeometry()))
                if (face.GetId().text.ends_with("top"))
                    interactor->picks->Add(MakeCounted<QIxFaceSelection>(node, face, path, PkGePoint3d()));
            break;
        case What::Body:
            interactor->picks->Add(MakeCounted<QIxBodySelection>(node, path, PkGePoint3d()));
            break;
        case What::Feature:
            interactor->picks->Add(
                MakeCounted<QIxFeatureSelection>(Part()->GetAllFeatures().back(), ofPart, PkGePoint3d()));
            break;
        case What::Part:
            interactor->picks->Add(MakeCounted<QIxPartSelection>(ofPart, PkGePoint3d()));
            break;
        }
        ASSERT_FALSE(interactor->picks->IsEmpty());
    }

    // Of the faces in the order of their names, of which the last is the top: r, g, b, or - for another colour.
    static std::string Colors(const TQuRef<KYxBody>& body, const KYxOccurrencePath& place = {})
    {
        // The map sorts by name, so a place in the text means the same face in every call. With
        // red on the top alone the box gives "-----r".
        std::map<std::string, char> colors;
        for (const VYxFACE& face : vyx::get_all_faces(body->GetGeometry())) {
            // The colour as it is shown, with a preview and with what a component's place adds.
            // Without a place it is that of the body in its part.
            const JOxColor color = KYxShownAppearance::Of(*body, face, place).GetColor();
            colors[face.GetId().text] = color == kRed ? 'r' : color == kGreen ? 'g' : color == kBlue ? 'b' : '-';
        }
        std::string text;
        for (const auto& [name, color] : colors)
            text += color;
        return text;
    }
    std::string Colors() const { return Colors(Body()); }
    size_t Steps() const { return KAxUtil::GetDocManager()->GetUndoSteps(*document).size(); }

    static constexpr JOxColor kRed{1, 0, 0}, kGreen{0, 1, 0}, kBlue{0, 0, 1};

    // The number of the process keeps test programs that run at the same time out of each other's
    // folder.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("materials" + std::to_string(getpid()));
    // Must be declared behind the folder, with which it is initialised.
    Bench bench{folder};
    KUxTavrineLib* library = nullptr;
    ZOxSceneDoc* document = nullptr;
    std::unique_ptr<PaintCmd> command;
    std::unique_ptr<PaintInteractor> interactor;
    QVxMaterialDispatcher* dispatcher = nullptr;
};

// Goes through a whole preview for each kind of pick: begin, change, cancel, begin again, apply
// and undo. Only the applied one may leave a style and a step.
TEST_F(MaterialDispatcher, ShowsAnAppearanceOnWhatIsPickedBeforeItIsGiven)
{
    for (const auto& [what, shown] :
         {std::pair(What::Top, "-----r"), {What::Body, "rrrrrr"}, {What::Feature, "rrrrrr"}, {What::Part, "rrrrrr"}}) {
        SCOPED_TRACE(int(what));
        Pick(what);
        const size_t steps = Steps();
        const size_t styles = CountAppearances();
        ASSERT_TRUE(dispatcher->BeginAppearancePreview(FromLibrary(Kind::Appearance, L"Rose")).IsOk());
        EXPECT_EQ(Colors(), shown);
        // Highlighting would cover the colours on the picked faces, so it is without shading
        // during a preview.
        EXPECT_TRUE(QVxConfigureHighlightOption::IsNoShadedHighlighting());
        // Begin doesn't replace a preview that is running; only Next does.
        dispatcher->BeginAppearancePreview(FromLibrary(Kind::Appearance, L"Sky"));
        EXPECT_EQ(Colors(), shown) << "the first one stays";
        dispatcher->NextAppearancePreview(FromLibrary(Kind::Appearance, L"Sky"));
        // As many faces turn blue as were red before: one for the top, six for the others.
        EXPECT_EQ(std::ranges::count(Colors(), 'b'), std::ranges::count(std::string(shown), 'r'));
        EXPECT_EQ(CountAppearances(), styles) << "no list has the style of the preview";

        EXPECT_TRUE(dispatcher->CancelPreview());
        EXPECT_EQ(Colors(), "------");
        EXPECT_FALSE(QVxConfigureHighlightOption::IsNoShadedHighlighting());
        // The preview has a style under a name of its own, which must be gone after the cancel.
        EXPECT_FALSE(Style(kAppearances, QVxTavrineUtil::GetTempRenderingStyleNameForPreview().c_str()));
        EXPECT_EQ(Steps(), steps);

        // Apply turns the running preview into a real assignment and hands the document's instance
        // back in info.
        dispatcher->BeginAppearancePreview(FromLibrary(Kind::Appearance, L"Rose"));
        Info info = FromLibrary(Kind::Appearance, L"Rose");
        ASSERT_TRUE(dispatcher->ApplyAppearancePreview(info).IsOk());
        EXPECT_EQ(Colors(), shown);
        ASSERT_TRUE(info.instance);
        EXPECT_EQ(info.instance->GetUIName(), L"Rose");
        EXPECT_EQ(Steps(), steps + 1);
        // Assignment and style came in one step, so a single undo must remove both.
        bench.Play({"undo"});
        EXPECT_EQ(Colors(), "------");
        EXPECT_FALSE(Style(kAppearances, L"Rose")) << "it came with the step";
    }
    Info info = FromLibrary(Kind::Appearance, L"Rose");
    // The last pick is still there, but without a preview Apply has nothing to do. That is no
    // error.
    EXPECT_TRUE(dispatcher->ApplyAppearancePreview(info).IsOk());
    EXPECT_EQ(Colors(), "------") << "nothing was previewed";
}

// Saving, undo and edits must work on the model without the preview, which is shown again
// afterwards. The blue on the body is real and the red on the top is previewed, so "bbbbbr" shows
// both at once.
TEST_F(MaterialDispatcher, PreviewsStepAsideForEverythingElse)
{
    Pick(What::Body);
    Info sky = FromLibrary(Kind::Appearance, L"Sky");
    ASSERT_TRUE(dispatcher->ApplyAppearance(sky).IsOk());
    Pick(What::Top);
    dispatcher->BeginAppearancePreview(FromLibrary(Kind::Appearance, L"Rose"));
    EXPECT_EQ(Colors(), "bbbbbr");

    bench.Play({"save box.qpk"});
    // The preview comes back by way of the message loop, so messages have to run before the
    // colours are read.
    PumpMessages();
    EXPECT_EQ(Colors(), "bbbbbr") << "it is shown again";
    // Takes the blue from the body, which is the last real step; the preview was never in the
    // list.
    bench.Play({"undo"});
    PumpMessages();
    EXPECT_EQ(Colors(), "-----r");
    // The box is computed anew, and the preview has to find the top again on the changed body.
    bench.Play({"text QVxEditParameter d0 \"5 cm\""});
    PumpMessages();
    EXPECT_EQ(Colors(), "-----r");
    dispatcher->CancelPreview();
    EXPECT_EQ(Colors(), "------");
    // The steps made during the preview mustn't have recorded it, or it would return here without
    // being asked for.
    bench.Play({"undo", "redo"});
    EXPECT_EQ(Colors(), "------");

    dispatcher->BeginAppearancePreview(FromLibrary(Kind::Appearance, L"Rose"));
    // The preview isn't cancelled first: the end of the interactor alone has to clear it away.
    interactor.reset();
    PumpMessages();
    EXPECT_EQ(Colors(), "------") << "it goes with its command";
    EXPECT_FALSE(QVxConfigureHighlightOption::IsNoShadedHighlighting());

    bench.Play({"close", "open box.qpk"});
    // The old document was closed, so its pointer can't be used any more.
    document = KAxDocUtil::GetActiveDocument();
    // It was saved while the top looked red, yet all six faces are blue in the file.
    EXPECT_EQ(Colors(), "bbbbbb") << "the file has nothing of it";
}

// The mapping comes and goes with the colour: Cancel has to set back the type, which is 0 without
// a mapping.
TEST_F(MaterialDispatcher, MapsPicturesOnlyWhileItIsPreviewed)
{
    Pick(What::Part);
    VOxTextureTypePrimAttr::TextureParameters mapping;
    mapping.mapType = MeshTextureData::Box;
    dispatcher->BeginMappingPreview(FromLibrary(Kind::Appearance, L"Rose"), mapping);
    EXPECT_EQ(KYxAppearances::GetMapping(*Body()).type, uint32_t(MeshTextureData::Box));
    EXPECT_EQ(Colors(), "rrrrrr");
    dispatcher->CancelPreview();
    EXPECT_EQ(KYxAppearances::GetMapping(*Body()).type, 0u);
    EXPECT_EQ(Colors(), "------");
}

TEST_F(MaterialDispatcher, TurnsPicturesThatRunAlikeOnlyWhileItIsPreviewed)
{
    Pick(What::Top);
    // Kept for its node and path, which the selections of the other faces share.
    const SmartPtr<ZOxSelection> top = interactor->picks->GetFirst();
    // Counts the faces whose picture is turned against its usual direction.
    const auto countTurned = [&] {
        const std::vector<VYxFACE> faces = vyx::get_all_faces(Body()->GetGeometry());
        return std::ranges::count_if(
            faces, [&](const VYxFACE& face) { return KYxShownAppearance::Of(*Body(), face).isTurned; });
    };
    const auto picked = DynamicCast<QIxFaceSelection>(top);
    for (const VYxFACE& face : vyx::get_all_faces(Body()->GetGeometry()))
        interactor->picks->Add(
            MakeCounted<QIxFaceSelection>(picked->GetBodyNode(), face, picked->GetPath(), PkGePoint3d()));
    dispatcher->BeginAlignDirectionPreview(FromLibrary(Kind::Appearance, L"Rose"), true);
    EXPECT_EQ(Colors(), "rrrrrr");
    // How many are turned depends on the faces, so the test only asks for some.
    EXPECT_GT(countTurned(), 0);
    // Next previews without alignment, so the turning mustn't be carried over from the preview
    // before.
    dispatcher->NextAppearancePreview(FromLibrary(Kind::Appearance, L"Rose"));
    EXPECT_EQ(countTurned(), 0);
    dispatcher->CancelPreview();
    EXPECT_EQ(Colors(), "------");
}

TEST_F(MaterialDispatcher, GivesThePartAMaterial)
{
    Info brass = FromLibrary(Kind::Material, L"Brass");
    const size_t steps = Steps();
    // Without a selection the material is only added to the document. That is a step too, but the
    // part keeps its colours.
    ASSERT_TRUE(dispatcher->ApplyMaterial(brass).IsOk());
    EXPECT_EQ(Steps(), steps + 1) << "nothing is selected: it only comes into the document";
    EXPECT_EQ(Colors(), "------");

    Pick(What::Part);
    dispatcher->BeginAppearancePreview(brass);
    EXPECT_EQ(Colors(), "gggggg");
    // A material can be previewed by its appearance; applied, it also brings its density, which is
    // read from the active material below.
    ASSERT_TRUE(dispatcher->ApplyAppearancePreview(brass).IsOk());
    EXPECT_EQ(Colors(), "gggggg");
    EXPECT_EQ(ZOxMaterialStyle::GetActive(document->GetTQuDb())->GetDensity(), 8);
    EXPECT_EQ(Steps(), steps + 2);
    EXPECT_TRUE(TakeQuestions().empty());

    // A new Info from the library, since the old one already has the document's instance. The
    // document has a Brass by now, about which the user is told.
    brass = FromLibrary(Kind::Material, L"Brass");
    GiveAnswer(L"OK");
    ASSERT_TRUE(dispatcher->ApplyMaterial(brass).IsOk());
    EXPECT_EQ(TakeQuestions().size(), 1u) << "the document's own is used";
    // The Info points to the material that was there, not to a second copy.
    EXPECT_EQ(brass.instance, Style(kMaterials, L"Brass")->GetAsset());
    EXPECT_EQ(Steps(), steps + 2) << "it has it already";

    // The density of 0 makes the dispatcher ask first. With No the call fails and no style is
    // made, with Yes the material is added as it is.
    for (const wchar_t* answer : {L"No", L"Yes"}) {
        Info nothing = FromLibrary(Kind::Material, L"Nothing");
        GiveAnswer(answer);
        EXPECT_EQ(dispatcher->AddMaterial(nothing).IsOk(), answer == std::wstring(L"Yes"));
        EXPECT_EQ(bool(Style(kMaterials, L"Nothing")), answer == std::wstring(L"Yes"));
    }
}

TEST_F(MaterialDispatcher, CopiesHaveNamesAndPartsOfTheirOwn)
{
    Info info = FromLibrary(Kind::Material, L"Brass");
    ASSERT_TRUE(dispatcher->AddMaterial(info).IsOk());
    // Info stands for the copy afterwards, no longer for the original.
    ASSERT_TRUE(dispatcher->DuplicateMaterial(info).IsOk());
    EXPECT_EQ(info.instance->GetUIName(), L"Brass(1)");
    // A material has its physical values and its look in connected assets. Both must be copied and
    // renamed with it, or an edit of the copy would change the original.
    for (const wchar_t* part : {KUxTavrineDefs::s_physical_aspects, KUxTavrineDefs::s_appearance_aspects}) {
        const KUxTavrineAssetPtr own = info.instance->GetConnected(part);
        // Begins with 0, so that a property that can't be read fails the test instead of passing
        // by chance.
        int32_t isShared = 0;
        KUxTavrineUtil::GetPropertyValue(own, KUxTavrineDefs::s_shared_asset, isShared);
        EXPECT_EQ(own->GetUIName(), L"Brass(1)");
        EXPECT_EQ(isShared, 1);
    }
    // The wanted name is taken, and so is Brass(1), hence the next number.
    ASSERT_TRUE(dispatcher->CreateMaterial(info, L"Brass").IsOk());
    EXPECT_EQ(info.instance->GetUIName(), L"Brass(2)");
    EXPECT_EQ(info.instance->GetConnected(KUxTavrineDefs::s_appearance_aspects)->GetUIName(), L"Brass(2)")
        << "or its colour would be that of the others, too";

    // Whatever the schema, the copy can be edited like any other.
    const auto metal = MakeCounted<morvanta::platform::assets::IAssetInstance>(
        morvanta::platform::assets::AssetData{.schema = L"MetalSchema", .name = L"Steel"});
    KUxTavrineUtil::SetAppearanceColor(metal, kBlue);
    Info steel(metal);
    // The copy changes its schema to the generic one, while the blue has to be carried over.
    ASSERT_TRUE(dispatcher->DuplicateAsGeneric(steel).IsOk());
    EXPECT_EQ(steel.instance->GetSchemaName(), KUxTavrineDefs::s_generic_schema);
    EXPECT_EQ(KUxTavrineUtil::GetAppearanceColor(steel.instance), kBlue);
}

// Plays the editor's part: a deep clone is changed and shown on the model, while the style keeps
// its old values until the save.
TEST_F(MaterialDispatcher, EditsAreShownUntilTheyAreSaved)
{
    Pick(What::Body);
    Info info = FromLibrary(Kind::Appearance, L"Rose");
    ASSERT_TRUE(dispatcher->ApplyAppearance(info).IsOk());
    // With nothing picked, the colours below can come only from the style under edit.
    interactor->picks->RemoveAll();
    const TQuRef<ZOxTavrineStyleBase> style = Style(kAppearances, L"Rose");
    interactor->edited = TQuRefCast<ZOxRenderingStyle>(style);
    const KUxTavrineAssetPtr copy = info.instance->DeepClone();
    // Tells the dispatcher with what to compare; as long as clone and original are alike, nothing
    // is pending.
    dispatcher->SetOriginalAsset(info.instance);
    // Drops the test's own reference, so the original must be kept alive without it.
    info = {}; // the editor alone has it now
    EXPECT_FALSE(dispatcher->ChangesPending());

    KUxTavrineUtil::SetAppearanceColor(copy, kBlue);
    dispatcher->SetCurrentAsset(copy);
    EXPECT_EQ(Colors(), "bbbbbb");
    EXPECT_TRUE(dispatcher->ChangesPending());
    // Takes the blue off the model only; the clone remains blue and can still be saved.
    dispatcher->CancelPreview();
    EXPECT_EQ(Colors(), "rrrrrr");

    // Only the copy is called otherwise, and not as another one.
    Info edited(copy), sky = FromLibrary(Kind::Appearance, L"Sky");
    // Puts the name into the document, so that "sky" below is already taken: case doesn't count.
    dispatcher->AddAppearance(sky);
    bool isRenamed = true;
    GiveAnswer(L"OK");
    // The fourth argument says whether the document's style is renamed at once. With false only
    // the clone gets the name, and the style follows when it is saved.
    dispatcher->Rename(Kind::Appearance, edited, L"sky", false, isRenamed);
    EXPECT_EQ(copy->GetUIName(), L"Rose");
    dispatcher->Rename(Kind::Appearance, edited, L"Water", false, isRenamed);
    EXPECT_EQ(copy->GetUIName(), L"Water");
    EXPECT_EQ(style->GetStyleName(), L"Rose");

    const size_t steps = Steps();
    // Name and colour are stored together in one step.
    ASSERT_TRUE(dispatcher->SaveEditedAppearance(copy).IsOk());
    EXPECT_EQ(Steps(), steps + 1);
    EXPECT_EQ(style->GetStyleName(), L"Water");
    EXPECT_EQ(Colors(), "bbbbbb");
    EXPECT_FALSE(dispatcher->ChangesPending());

    bench.Play({"undo"});
    EXPECT_EQ(Colors(), "rrrrrr");
    // The clone still differs from the style after the undo, so it can be saved again without a
    // new edit.
    ASSERT_TRUE(dispatcher->SaveEditedAppearance(copy).IsOk()) << "as the editor shows it";
    EXPECT_EQ(style->GetStyleName(), L"Water");
    EXPECT_EQ(Colors(), "bbbbbb");

    // Undo takes away what is being edited.
    bench.Play({"undo", "undo", "undo"});
    // The three undos took back the save, the adding of Sky and the assignment of Rose, with which
    // the style came.
    EXPECT_FALSE(style);
    KUxTavrineUtil::SetAppearanceColor(copy, kGreen);
    dispatcher->SetCurrentAsset(copy);
    // There is no style left to save to, so the call must fail; the user's edits stay pending.
    EXPECT_TRUE(dispatcher->SaveEditedAppearance(copy).IsError());
    GiveAnswer(L"OK");
    // The message to the user comes with the message loop, not from the failed call, so the answer
    // can still be given after that.
    PumpMessages();
    EXPECT_TRUE(dispatcher->ChangesPending());
    EXPECT_EQ(Colors(), "------");
}

TEST_F(MaterialDispatcher, EditsOfAMaterialReachItsAppearance)
{
    Pick(What::Part);
    Info brass = FromLibrary(Kind::Material, L"Brass");
    ASSERT_TRUE(dispatcher->ApplyMaterial(brass).IsOk());
    const auto style = TQuRefCast<ZOxMaterialStyle>(Style(kMaterials, L"Brass"));
    // The preview works on appearances, so the material's rendering style is what counts as
    // edited.
    interactor->edited = style->GetRenderingStyle();
    dispatcher->SetOriginalAsset(brass.instance);
    const KUxTavrineAssetPtr copy = brass.instance->DeepClone();
    // Colour and density are in two connected assets of the clone, and both are to be saved.
    KUxTavrineUtil::SetAppearanceColor(copy->GetConnected(KUxTavrineDefs::s_appearance_aspects), kRed);
    copy->GetConnected(KUxTavrineDefs::s_physical_aspects)->SetProperty(L"structural_density", 9.0);
    dispatcher->SetCurrentAsset(copy);
    EXPECT_EQ(Colors(), "rrrrrr");
    EXPECT_EQ(style->GetDensity(), 8) << "only the appearance is shown";

    const size_t steps = Steps();
    // Stores both parts in one step, as the single undo at the end shows.
    ASSERT_TRUE(dispatcher->SaveEditedMaterial(copy).IsOk());
    EXPECT_EQ(Colors(), "rrrrrr");
    EXPECT_EQ(style->GetDensity(), 9);
    ASSERT_TRUE(dispatcher->SaveEditedMaterial(copy).IsOk());
    EXPECT_EQ(Steps(), steps + 1) << "the second time there is nothing to save";
    bench.Play({"undo"});
    EXPECT_EQ(Colors(), "gggggg");
    EXPECT_EQ(style->GetDensity(), 8);
}

// The document's appearance of that name was changed, and belongs to another material now.
TEST_F(MaterialDispatcher, LibrariesMaterialsKeepTheirLook)
{
    Pick(What::Part);
    // Two Infos of one library asset: the first is applied and edited, the second stays as the
    // library has it.
    Info alloy = FromLibrary(Kind::Material, L"Brass"), brass = alloy;
    ASSERT_TRUE(dispatcher->ApplyMaterial(alloy).IsOk());
    dispatcher->SetOriginalAsset(alloy.instance);
    const KUxTavrineAssetPtr copy = alloy.instance->DeepClone();
    KUxTavrineUtil::SetAppearanceColor(copy->GetConnected(KUxTavrineDefs::s_appearance_aspects), kRed);
    // Only the material gets a new name. Its appearance is still called Brass in the document, but
    // is red by now.
    copy->SetUIName(L"Alloy");
    ASSERT_TRUE(dispatcher->SaveEditedMaterial(copy).IsOk());
    EXPECT_EQ(Colors(), "rrrrrr");

    // Finding an appearance of that name isn't enough: Brass has to come with the green of the
    // library.
    ASSERT_TRUE(dispatcher->ApplyMaterial(brass).IsOk());
    EXPECT_EQ(Colors(), "gggggg");
    bench.Play({"undo", "undo", "save box.qpk", "assembly", "place box.qpk 0 0 0 A"});
    // Fetched while the part is active, since Body finds nothing once Work has turned to the
    // assembly.
    const TQuRef<KYxBody> body = Body();
    Work();
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb()));
    VOxScenePath path;
    ASSERT_TRUE(QVxPathUtil::PathToPath(KYxOccurrencePath({assembly->GetInstances().front()}), path, true));
    interactor->picks->Add(MakeCounted<WOxOccurrenceSelection>(path, PkGePoint3d()));
    // The undos have brought the red back before the part was saved, so the same is tried here
    // through a component.
    EXPECT_EQ(Colors(body), "rrrrrr");
    // A new Info is needed, as the old one has the instance from the part's document.
    brass = FromLibrary(Kind::Material, L"Brass");
    ASSERT_TRUE(dispatcher->ApplyMaterial(brass).IsOk());
    EXPECT_EQ(Colors(body), "gggggg");
}

TEST_F(MaterialDispatcher, RenamesFromTheBrowserAtOnce)
{
    Info info = FromLibrary(Kind::Material, L"Brass"), glass = FromLibrary(Kind::Material, L"Brass");
    dispatcher->AddMaterial(info);
    // Glass is made from Brass under another name, so that one name in the document is taken.
    dispatcher->CreateMaterial(glass, L"Glass");
    const size_t steps = Steps();
    struct Case
    {
        const wchar_t* name;
        bool isRenamed;
        size_t steps;
    };
    // The steps are counted from the start of the loop. A taken or blank name changes nothing; the
    // present name counts as renamed but makes no step; another case of it is a real change. Hence
    // 0, 0, 0, 1 and 2.
    for (const Case& each :
         {Case{L"Glass", false, 0}, {L" ", false, 0}, {L"Brass", true, 0}, {L"BRASS", true, 1}, {L"Alloy", true, 2}}) {
        SCOPED_TRACE(ToUtf8(each.name));
        const std::wstring before = info.instance->GetUIName();
        // Begins with the opposite of what is expected, so a call that doesn't set it is noticed.
        bool isRenamed = !each.isRenamed;
        // Only the taken name brings up a message; the blank one is refused in silence.
        if (each.name == std::wstring(L"Glass"))
            GiveAnswer(L"OK");
        // A refused name isn't an error of the call: it returns Ok and tells the outcome in
        // isRenamed.
        EXPECT_TRUE(dispatcher->Rename(Kind::Material, info, each.name, true, isRenamed).IsOk());
        EXPECT_EQ(isRenamed, each.isRenamed);
        EXPECT_EQ(info.instance->GetUIName(), isRenamed ? each.name : before);
        EXPECT_EQ(Steps(), steps + each.steps);
    }
    EXPECT_FALSE(Style(kMaterials, L"Brass"));
}

TEST_F(MaterialDispatcher, GivesComponentsAMaterialWhereverTheyStand)
{
    const TQuRef<KYxBody> body = Body();
    bench.Play({"save box.qpk", "assembly", "place box.qpk 0 0 0 A", "place box.qpk 10 0 0 B"});
    Work();
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb()));
    std::vector<KYxOccurrencePath> places;
    for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
        places.push_back(KYxOccurrencePath({instance}));
        VOxScenePath path;
        ASSERT_TRUE(QVxPathUtil::PathToPath(places.back(), path, true));
        // The path can end one node below the component's, and the selection is to mean the
        // component.
        if (!TQuRefCast<WOxComponentInstanceNode>(path.Top()))
            path.Pop();
        interactor->picks->Add(MakeCounted<WOxOccurrenceSelection>(path, PkGePoint3d()));
    }
    // Both components show the same body, so only the place can make a difference between the two
    // halves.
    const auto colors = [&] { return Colors(body, places[0]) + " " + Colors(body, places[1]); };
    Info brass = FromLibrary(Kind::Material, L"Brass");
    const size_t steps = Steps();

    // An appearance belongs to the place, a material to the part.
    const SmartPtr<ZOxSelection> second = interactor->picks->GetLast();
    interactor->picks->Remove(second);
    // With the second pick taken out, the appearance may be seen on the first component only.
    dispatcher->BeginAppearancePreview(FromLibrary(Kind::Appearance, L"Rose"));
    EXPECT_EQ(colors(), "rrrrrr ------");
    // The material goes to the part that both share, so the second turns green without being
    // picked.
    dispatcher->NextAppearancePreview(brass);
    EXPECT_EQ(colors(), "gggggg gggggg");
    dispatcher->CancelPreview();
    EXPECT_EQ(colors(), "------ ------");

    interactor->picks->Add(second);
    // Both picks lead to one part, which must get the material once: one step, and one undo for
    // both.
    ASSERT_TRUE(dispatcher->ApplyMaterial(brass).IsOk());
    EXPECT_EQ(colors(), "gggggg gggggg");
    EXPECT_EQ(Steps(), steps + 1);
    bench.Play({"undo"});
    EXPECT_EQ(colors(), "------ ------");

    // The part's file can't be written any more, so a change of the part could not be saved. The
    // dispatcher tells the user and leaves the material out, yet the call itself returns Ok.
    std::filesystem::permissions(folder / "box.qpk", std::filesystem::perms::owner_read);
    GiveAnswer(L"OK");
    ASSERT_TRUE(dispatcher->ApplyMaterial(brass).IsOk());
    EXPECT_EQ(colors(), "------ ------");
    EXPECT_EQ(Steps(), steps);
    EXPECT_FALSE(HasAnswers()) << "the user was told";
}

TEST_F(MaterialDispatcher, EditsWhatAComponentIsMadeOfInItsOwnFile)
{
    Pick(What::Part);
    Info brass = FromLibrary(Kind::Material, L"Brass"), ofAssembly = brass;
    ASSERT_TRUE(dispatcher->ApplyMaterial(brass).IsOk());
    // Body and document of the part are kept here, since Work turns everything else to the
    // assembly.
    const TQuRef<KYxBody> body = Body();
    const ZOxSceneDoc* const part = document;
    bench.Play({"save box.qpk", "assembly", "place box.qpk 0 0 0 A"});
    Work();
    // With a Brass in the assembly as well, an edit that went by name alone would reach the wrong
    // one.
    ASSERT_TRUE(dispatcher->AddMaterial(ofAssembly).IsOk()); // has the same name there
    // Read anew in every call, as the tests below rename and undo what it returns.
    const auto getOfPart = [&] { return ZOxMaterialStyle::GetActive(part->GetTQuDb())->GetAsset(); };
    // Does what the editor does on saving: names the original, changes a clone and hands that
    // over.
    const auto saveAs = [&](const JOxColor& color) {
        dispatcher->SetOriginalAsset(getOfPart());
        const KUxTavrineAssetPtr copy = getOfPart()->DeepClone();
        KUxTavrineUtil::SetAppearanceColor(copy->GetConnected(KUxTavrineDefs::s_appearance_aspects), color);
        return dispatcher->SaveEditedMaterial(copy);
    };
    const size_t steps = Steps();
    ASSERT_TRUE(saveAs(kRed).IsOk());
    EXPECT_EQ(Colors(body), "rrrrrr");
    EXPECT_EQ(Steps(), steps + 1) << "of the window in which he works";
    bool isRenamed = false;
    Info renamed(getOfPart());
    ASSERT_TRUE(dispatcher->Rename(Kind::Material, renamed, L"Alloy", true, isRenamed).IsOk());
    EXPECT_EQ(getOfPart()->GetUIName(), L"Alloy");
    // The part's material has its new name, while the assembly's own Brass is still the same
    // asset.
    EXPECT_EQ(Style(kMaterials, L"Brass")->GetAsset(), ofAssembly.instance);
    // The save and the renaming were a step each in the assembly, though the part was changed.
    bench.Play({"undo", "undo"});
    EXPECT_EQ(Colors(body), "gggggg");

    std::filesystem::permissions(folder / "box.qpk", std::filesystem::perms::owner_read);
    GiveAnswer(L"OK");
    // Unlike the assignment to a component, the save reports an error here, so that the editor can
    // stay open with its changes.
    EXPECT_TRUE(saveAs(kRed).IsError());
    EXPECT_FALSE(HasAnswers()) << "the user was told";
    EXPECT_EQ(Colors(body), "rrrrrr") << "the editor still shows his changes";
    // Only this gives the failed edit up, and the part shows the green that it still has.
    dispatcher->CancelPreview();
    EXPECT_EQ(Colors(body), "gggggg");
}

TEST_F(MaterialDispatcher, PaintsAPartInThePlaceWhereItIsEdited)
{
    bench.Play({"save box.qpk", "assembly", "place box.qpk 0 0 0 A", "place box.qpk 10 0 0 B"});
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(KAxDocUtil::GetActiveDocument()->GetTQuDb()));
    std::vector<VOxScenePath> places;
    for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
        VOxScenePath path;
        ASSERT_TRUE(QVxPathUtil::PathToPath(KYxOccurrencePath({instance}), path, true));
        // Pick pushes the part's node itself, so the path has to end before it.
        if (TQuRefCast<QIxPartNode>(path.Top()))
            path.Pop();
        places.push_back(path);
    }
    bench.Play({"edit in place B"});
    // Editing in place makes the part the active document, though the window still shows the
    // assembly.
    Work();
    ASSERT_TRUE(Part());
    // A is another place of the same part. Its faces are picked, but nothing there may be painted
    // while B is edited.
    Pick(What::Top, places[0]);
    dispatcher->BeginAppearancePreview(FromLibrary(Kind::Appearance, L"Rose"));
    EXPECT_EQ(Colors(), "------") << "another place of it is only seen";
    Pick(What::Top, places[1]);
    Info rose = FromLibrary(Kind::Appearance, L"Rose");
    // Next looks at the selection again. The preview that showed nothing at A therefore shows its
    // red now that the top is picked at B.
    dispatcher->NextAppearancePreview(rose);
    EXPECT_EQ(Colors(), "-----r");
    ASSERT_TRUE(dispatcher->ApplyAppearancePreview(rose).IsOk());
    EXPECT_EQ(Colors(), "-----r");
    // The undo is done from the assembly, and must take back what was given to the part while it
    // was edited there.
    bench.Play({"end edit", "undo"});
    EXPECT_EQ(Colors(), "------");
}

} // namespace
