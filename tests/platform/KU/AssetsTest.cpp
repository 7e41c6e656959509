// Assets of materials and appearances, alone, in styles and in libraries.
#include "KU/DocumentStyles.h"
#include "KU/MaterialStyle.h"
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "MvMaterialUI/MaterialUIManager.h"
#include "tqu/TxnMgr.h"

#include <filesystem>

#include <sys/wait.h>
#include <unistd.h>

namespace {
using testing::ElementsAre;
using Util = KUxTavrineUtil;
using Textures = KUxTavrineTextureUtil;
using morvanta::platform::assets::AssetData;
using morvanta::platform::assets::IAssetInstance;

// The quotes in the name, the umlaut in the file name and 1/3, which has no finite binary form,
// each give a conversion to text something to lose. Tests that need an appearance with a connected
// texture start from here.
KUxTavrineAssetPtr MakeOak()
{
    const KUxTavrineAssetPtr oak = Util::MakeAppearance(L"Oak \"dark\"", {50 / 255.0f, 1 / 3.0f, 0.1f});
    oak->SetConnected(L"generic_diffuse", Textures::MakeTexture(L"grün.png"));
    Textures::SetPropertyForAllTextures(oak, Textures::Rotation, 0.1);
    return oak;
}

// The asset has no property set on it, so whatever a test finds in it later was put there by the
// setter under test. The schema also serves as the name.
KUxTavrineAssetPtr MakeOfSchema(const wchar_t* schema)
{
    return MakeCounted<IAssetInstance>(AssetData{.schema = schema, .name = schema});
}

TEST(Assets, TextKeepsEveryBit)
{
    // The second argument comes back from GetDensity, the third becomes the connected appearance,
    // so the text has to carry three levels: material, appearance and texture.
    const KUxTavrineAssetPtr material = Util::MakeMaterial(L"Wood", 0.1, MakeOak());
    const std::wstring text = Util::ConvertAssetInstanceToString(material);
    const KUxTavrineAssetPtr read = Util::ConvertStringToAssetInstance(text);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->GetUIName(), L"Wood");
    EXPECT_TRUE(read->GetData().HasSameContents(material->GetData()));
    const KUxTavrineAssetPtr oak = Morvanta::MaterialUI::MaterialUIManager::ExtractAppearanceAsset(read);
    // The cast truncates, so a red that came back even slightly below 50/255 would give 49 here.
    EXPECT_EQ(int(Util::GetAppearanceColor(oak).red * 255), 50);
    double rotation = 0;
    EXPECT_TRUE(Textures::GetTextureProperty(oak, Textures::Rotation, rotation));
    // Compared without a tolerance on purpose of the round trip: 0.1 is inexact in binary, and the
    // text must hold enough digits to give back the very same double.
    EXPECT_EQ(rotation, 0.1);
    EXPECT_EQ(Textures::GetFile(Textures::GetTextures(oak).front()), L"grün.png");

    // Whatever is cut off or joined to it is none of an asset.
    for (size_t length = 0; length < text.size(); length += 7)
        EXPECT_FALSE(Util::ConvertStringToAssetInstance(text.substr(0, length))) << length;
    // A complete asset followed by more text is refused too, so the reader has to check that it
    // has reached the end and not stop at the first asset it can build.
    EXPECT_FALSE(Util::ConvertStringToAssetInstance(text + L" 1"));
}

TEST(Assets, TextThatNestsWithoutEndIsRefused)
{
    KUxTavrineAssetPtr asset = MakeOak();
    // Every pass hangs the chain so far where the new oak had its texture. After ten passes eleven
    // appearances are nested, with the texture of the first at the bottom, and no asset comes back
    // from the text.
    for (int i = 0; i < 10; ++i) {
        const KUxTavrineAssetPtr outer = MakeOak();
        outer->SetConnected(L"generic_diffuse", asset);
        asset = outer;
    }
    EXPECT_FALSE(Util::ConvertStringToAssetInstance(Util::ConvertAssetInstanceToString(asset)));
}

// A color is stored under a property name that depends on the schema, and some schemas need a
// second property set before that color counts. Each row names both, and the test reads them
// directly to see what SetAppearanceColor has written beside what GetAppearanceColor reports.
TEST(Assets, EachSchemaHasItsColorElsewhere)
{
    constexpr JOxColor kGreen{0, 1, 0}, kWhite{1, 1, 1};
    const struct
    {
        const wchar_t *schema, *color, *toggle;
        // This is a value and not just a truth: the water row expects 7 and the glass row 6, so
        // writing 1 for every schema would fail.
        int on;
    } cases[] = {
        {L"GenericSchema", L"generic_diffuse", L"", 0},
        {L"HardwoodSchema", L"hardwood_tint_color", L"hardwood_tint_enabled", 1},
        {L"WaterSchema", L"water_tint_color", L"water_tint_enable", 7},
        {L"SolidGlassSchema", L"solidglass_transmittance_custom_color", L"solidglass_transmittance", 6},
        {L"FacetraLayeredSchema", L"layered_bottom_f0", L"", 0},
    };
    for (const auto& each : cases) {
        const KUxTavrineAssetPtr asset = MakeOfSchema(each.schema);
        EXPECT_TRUE(Util::SetAppearanceColor(asset, kGreen));
        EXPECT_EQ(Util::GetAppearanceColor(asset), kGreen);
        JOxColor color;
        int32_t toggle = 0;
        EXPECT_TRUE(Util::GetPropertyValue(asset, each.color, color));
        EXPECT_EQ(color, kGreen);
        // The first character tells whether the row names a toggle. Without one the read must fail
        // and leave the 0 from above, which the next line compares with the row's value.
        EXPECT_EQ(Util::GetPropertyValue(asset, each.toggle, toggle), *each.toggle != 0);
        EXPECT_EQ(toggle, each.on);
    }

    // Metal has its tint only while that is switched on.
    const KUxTavrineAssetPtr metal = MakeOfSchema(L"MetalSchema");
    // Writing the property directly succeeds but leaves the switch alone, so the appearance still
    // reports white.
    EXPECT_TRUE(Util::SetPropertyValue(metal, L"common_Tint_color", kGreen));
    EXPECT_EQ(Util::GetAppearanceColor(metal), kWhite);
    // The property is green already. What this call adds is the switch, and with it the same green
    // becomes visible.
    EXPECT_TRUE(Util::SetAppearanceColor(metal, kGreen));
    EXPECT_EQ(Util::GetAppearanceColor(metal), kGreen);

    // For a schema that it doesn't know, the setter reports failure and the getter falls back to
    // white, so a caller has to look at the setter's result to notice.
    const KUxTavrineAssetPtr later = MakeOfSchema(L"SchemaOfTomorrow");
    EXPECT_FALSE(Util::SetAppearanceColor(later, kGreen));
    EXPECT_EQ(Util::GetAppearanceColor(later), kWhite);
    // A property keeps its type: text is refused where a color is held.
    EXPECT_FALSE(Util::SetPropertyValue(metal, L"common_Tint_color", std::wstring(L"green")));
}

// --- In styles -------------------------------------------------------------------------------------------------------

struct Document
{
    TQuDatabase database;

    TQuRef<ZOxStylesCollection> Materials()
    {
        return KUxStylesManager::Of(database).GetStylesCollection(KUxStylesManager::c_MaterialCollection);
    }
    TQuRef<ZOxStylesCollection> Appearances()
    {
        return KUxStylesManager::Of(database).GetStylesCollection(KUxStylesManager::c_RenderingCollection);
    }
    // The collection makes the style from the name alone, and the asset follows in a second step.
    // SetAsset also takes care of the connected appearance, which then has a style of its own
    // among Appearances().
    TQuRef<ZOxMaterialStyle> AddMaterial(const wchar_t* name, const KUxTavrineAssetPtr& asset)
    {
        const auto style = TQuRefCast<ZOxMaterialStyle>(Materials()->AddStyle(name));
        style->SetAsset(asset);
        return style;
    }
};

// The style owns the truth, and GetAsset hands out a view of it that can't be changed. To alter an
// asset, clone it, edit the clone and give that to SetAsset, as is done with the oak below.
TEST(AssetsOfStyles, ChangeOnlyWithTheStyle)
{
    Document document;
    const KUxTavrineAssetPtr given = Util::MakeMaterial(L"Wood", 0.7, MakeOak());
    const TQuRef<ZOxMaterialStyle> wood = document.AddMaterial(L"Wood", given);
    // Nothing here added this appearance. It came into the rendering collection with the
    // material's asset, under its own name, and the material's style refers to it.
    const auto oak = TQuRefCast<ZOxRenderingStyle>(document.Appearances()->GetStyleByName(L"Oak \"dark\""));
    ASSERT_TRUE(oak);
    EXPECT_EQ(wood->GetRenderingStyle(), oak);

    const KUxTavrineAssetPtr asset = wood->GetAsset();
    EXPECT_EQ(wood->GetAsset(), asset); // the same as long as nothing changes
    // The refusal reaches down to connected assets: the appearance inside the material can't be
    // changed either, as the next check shows.
    EXPECT_FALSE(asset->SetUIName(L"Other"));
    EXPECT_FALSE(Util::SetAppearanceColor(
        Util::GetConnectedAsset(asset, KUxTavrineDefs::s_appearance_aspects, KUxTavrineDefs::s_asset_type_appearance),
        {}));
    given->SetUIName(L"Other"); // nor does a later change of what it was made from
    EXPECT_EQ(wood->GetAsset(), asset);

    // The appearance that the document has is also that of the material.
    uint32_t change = 0;
    // The transaction puts the new color and the new name into one unit, which AbortTxns below
    // takes back together.
    ASSERT_TRUE(TQuTxnMgr::StartTxn(&document.database, L"Change", change).IsOk());
    // The asset of the style itself would refuse the new color, hence the clone.
    const KUxTavrineAssetPtr copy = oak->GetAsset()->DeepClone();
    Util::SetAppearanceColor(copy, {0, 0, 1});
    oak->SetAsset(copy);
    document.Materials()->RenameStyle(*wood, L"Timber");
    // Asks the style for its asset at each call. The pointer taken earlier would go on showing the
    // state before the change.
    const auto ColorOf = [](const TQuRef<ZOxMaterialStyle>& material) {
        return Util::GetAppearanceColor(
            Morvanta::MaterialUI::MaterialUIManager::ExtractAppearanceAsset(material->GetAsset()));
    };
    EXPECT_EQ(ColorOf(wood), (JOxColor{0, 0, 1}));
    // The asset takes its name from the style, so renaming the style is enough.
    EXPECT_EQ(wood->GetAsset()->GetUIName(), L"Timber");
    TQuTxnMgr::AbortTxns(change);
    // Aborting restores the stored data, and assets already built from the aborted state must not
    // be handed out any longer. Red is 50 again although blue was read just before.
    EXPECT_EQ(int(ColorOf(wood).red * 255), 50);
    EXPECT_EQ(wood->GetAsset()->GetUIName(), L"Wood");
}

// Values that can't be read are refused as a whole. The library and the asset's name, which were
// set by an earlier successful call, remain as they were.
TEST(AssetsOfStyles, StayWhenTheirPropertiesCantBeRead)
{
    Document document;
    const TQuRef<ZOxStyle> steel = document.Materials()->AddStyle(L"Steel");
    ASSERT_TRUE(steel->SetValues({{L"Asset", L"Steel"}, {L"LibraryId", L"Company"}}));
    const auto material = TQuRefCast<ZOxMaterialStyle>(steel);
    EXPECT_FALSE(steel->SetValues({{L"Properties", L"3 broken"}}));
    EXPECT_EQ(material->GetTavrineLibraryId(), L"Company");
    EXPECT_EQ(material->GetAsset()->GetUIName(), L"Steel");
}

// A comparison yields two sets, the old and the new values of what differs. Applying one of them
// to a third asset changes just those properties, so edits made elsewhere in the meantime survive.
TEST(Assets, DifferencesAreAppliedToWhatIsThere)
{
    const KUxTavrineAssetPtr original = Util::MakeMaterial(L"Wood", 0.7, MakeOak()), copy = original->DeepClone();
    KUxAssetPropDataSet oldSet, newSet;
    Util::GetAssetPropDataSet(original, copy, oldSet, newSet);
    EXPECT_TRUE(oldSet.IsEmpty() && newSet.IsEmpty());

    Util::SetPropertyValue(copy, KUxTavrineDefs::s_thumbnail, std::wstring(L"wood.png"));
    // The density belongs to the connected physical asset and not to the material, so the
    // comparison has to descend into connected assets and remember where it found the difference.
    Util::SetPropertyValue(copy->GetConnected(KUxTavrineDefs::s_physical_aspects), L"structural_density", 0.8);
    Util::GetAssetPropDataSet(original, copy, oldSet, newSet);

    // Somebody else has changed the appearance since.
    const KUxTavrineAssetPtr present = original->DeepClone();
    // Applying the new values must not bring the appearance back, since it is no part of the
    // difference. Storing the whole edited copy instead would do so.
    present->SetConnected(KUxTavrineDefs::s_appearance_aspects, nullptr);
    newSet.ApplyTo(*present);
    EXPECT_EQ(Util::GetDensity(present), 0.8);
    EXPECT_EQ(Util::GetAssetInstanceThumbnail(present), L"wood.png");
    EXPECT_FALSE(present->GetConnected(KUxTavrineDefs::s_appearance_aspects));
    // The old values work as an undo: density 0.8 returns to 0.7, and the copy equals the original
    // again.
    oldSet.ApplyTo(*copy);
    EXPECT_TRUE(copy->GetData().HasSameContents(original->GetData()));
}

TEST(Assets, NamesStayUnique)
{
    using Morvanta::MaterialUI::MaterialUIManager;
    EXPECT_EQ(MaterialUIManager::GetUniqueMaterialName(L"Red", {L"Blue"}), L"Red");
    // Case is ignored, so "red" blocks "Red". Then the lowest free number is taken: 1 is in use
    // and 2 is not, whatever comes after it.
    EXPECT_EQ(MaterialUIManager::GetUniqueMaterialName(L"Red", {L"red", L"Red(1)", L"Red(3)"}), L"Red(2)");
    // A number already at the end is replaced and not extended, which gives "Red(2)" instead of
    // "Red(1)(1)".
    EXPECT_EQ(MaterialUIManager::GetUniqueMaterialName(L"Red(1)", {L"Red", L"Red(1)"}), L"Red(2)");
}

// --- In libraries ----------------------------------------------------------------------------------------------------

class MaterialLibraries : public testing::Test
{
protected:
    MaterialLibraries() { std::filesystem::create_directory(folder); }
    ~MaterialLibraries() override
    {
        // The manager isn't owned by the fixture, so libraries that stayed loaded would still be
        // there for the next test, which uses the same path.
        manager.UnloadLibs();
        std::filesystem::remove_all(folder);
    }

    // Keeps the order of GetDefinitions, so comparing with ElementsAre also checks the order of
    // the entries.
    std::vector<std::wstring> NamesIn(KUxTavrineLib& library, const char* collection)
    {
        std::vector<std::wstring> names;
        for (const KUxTavrineDefinitionPtr& definition : library.GetDefinitions(collection))
            names.push_back(definition->GetUIName());
        return names;
    }

    // Has to stand before path, whose initializer uses it, as members are initialized in the order
    // of their declaration.
    const std::filesystem::path folder = "material-libraries";
    const std::wstring path = (folder / "Company.xml").wstring();
    KUxTavrineLibManager& manager = KUxTavrineLibManager::GetTavrineLibManager();
};

// AddAssetToLibrary merely collects, and CommitLibrary writes everything collected or nothing. The
// test goes through a commit that succeeds, one that can't write its file and one on a library
// opened read-only.
TEST_F(MaterialLibraries, TakeSeveralAssetsAtOnceOrNone)
{
    constexpr auto kMaterials = KUxStylesManager::c_MaterialCollection,
                   kAppearances = KUxStylesManager::c_RenderingCollection;
    KUxTavrineLib* library = manager.CreateTavrineLib(path, L"Company");
    ASSERT_TRUE(library);
    library->AddAssetToLibrary(Util::MakeMaterial(L"Wood", 0.7, MakeOak()));
    library->AddAssetToLibrary(Util::MakeAppearance(L"Red", {1, 0, 0}));
    EXPECT_THAT(NamesIn(*library, kAppearances), ElementsAre());
    ASSERT_TRUE(manager.CommitLibrary(*library).IsOk());
    // Two appearances from one material and one appearance: the oak connected to the wood got an
    // entry of its own.
    EXPECT_THAT(NamesIn(*library, kAppearances), ElementsAre(L"Oak \"dark\"", L"Red"));

    // The folder is gone: neither the file nor the library changes, and what couldn't be written is forgotten.
    std::filesystem::rename(folder, "elsewhere");
    library->AddAssetToLibrary(Util::MakeAppearance(L"Red", {0, 1, 0}));
    library->AddAssetToLibrary(Util::MakeAppearance(L"Green", {0, 1, 0}));
    EXPECT_TRUE(manager.CommitLibrary(*library).IsError());
    std::filesystem::rename("elsewhere", folder);
    // Succeeds because nothing is waiting any more. Had the failed additions been kept, this
    // commit would turn "Red" green and add "Green".
    EXPECT_TRUE(manager.CommitLibrary(*library).IsOk());
    // Looked up as "red" and found as "Red": names in a library are compared without regard to
    // case.
    EXPECT_EQ(Util::GetAppearanceColor(library->InstantiateAsset(kAppearances, L"red")), (JOxColor{1, 0, 0}));
    EXPECT_FALSE(library->InstantiateAsset(kAppearances, L"Green"));

    // After this the library has to come from the file, so the checks below see what was written
    // and not what was left in memory.
    manager.UnloadLibs();
    library = manager.LoadTavrineLibByPath(path, true);
    ASSERT_TRUE(library);
    const KUxTavrineAssetPtr wood = library->InstantiateAsset(kMaterials, L"Wood");
    ASSERT_TRUE(wood);
    EXPECT_EQ(wood->GetLibraryId(), L"Company");
    EXPECT_EQ(Util::GetDensity(wood), 0.7);
    EXPECT_TRUE(wood->GetDefinition()->IsSame(*library->GetDefinitions(kMaterials).front()));
    EXPECT_TRUE(Morvanta::MaterialUI::MaterialUIManager::ExtractAppearanceAsset(wood));
    // Unlike the asset of a style, an instance from a library can be changed. The entry it came
    // from keeps its name, as the last check shows.
    EXPECT_TRUE(wood->SetUIName(L"Mine"));

    library->AddAssetToLibrary(wood);
    EXPECT_TRUE(manager.CommitLibrary(*library).IsError()); // it is read-only
    EXPECT_THAT(NamesIn(*library, kMaterials), ElementsAre(L"Wood"));
}

// Plays two users with one file. Their version replaces the file while ours is still loaded, and
// our next commit has to add to theirs instead of overwriting it with what we remember.
TEST_F(MaterialLibraries, KeepWhatOthersHaveSavedMeanwhile)
{
    constexpr auto kAppearances = KUxStylesManager::c_RenderingCollection;
    KUxTavrineLib* ours = manager.CreateTavrineLib(path, L"Company");
    ASSERT_TRUE(ours && ours->CreateCategory(L"Old").IsOk());
    ours->AddAssetToLibrary(Util::MakeAppearance(L"Green", {0, 1, 0}));
    ASSERT_TRUE(manager.CommitLibrary(*ours).IsOk());
    ASSERT_TRUE(ours->PutInto(L"Old", kAppearances, L"Green").IsOk());
    const std::filesystem::path copy = folder / "Theirs.xml";
    std::filesystem::copy_file(path, copy);
    KUxTavrineLib* theirs = manager.LoadTavrineLibByPath(copy.wstring());
    ASSERT_TRUE(theirs);
    theirs->AddAssetToLibrary(Util::MakeAppearance(L"Blue", {0, 0, 1}));
    ASSERT_TRUE(manager.CommitLibrary(*theirs).IsOk());
    // Changes to categories need no commit: these three calls must already be in the file when it
    // is moved below.
    ASSERT_TRUE(theirs->PutInto(L"Old", kAppearances, L"Blue").IsOk());
    ASSERT_TRUE(theirs->PutInto({}, kAppearances, L"Green").IsOk());
    ASSERT_TRUE(theirs->RenameCategory(L"Old", L"Theirs").IsOk());
    // Replaces the file at path, while ours still holds the state from before.
    std::filesystem::rename(copy, path);

    ours->AddAssetToLibrary(Util::MakeAppearance(L"Red", {1, 0, 0}));
    ASSERT_TRUE(manager.CommitLibrary(*ours).IsOk());
    // Fails because the commit above has read their categories in, so the name is taken.
    EXPECT_TRUE(ours->CreateCategory(L"Theirs").IsError());
    ASSERT_TRUE(ours->CreateCategory(L"Ours").IsOk());
    manager.UnloadLibs();
    ours = manager.LoadTavrineLibByPath(path);
    ASSERT_TRUE(ours);
    // What was in the file comes first, Green and Blue, and our new Red goes to the end.
    EXPECT_THAT(NamesIn(*ours, kAppearances), ElementsAre(L"Green", L"Blue", L"Red"));
    EXPECT_THAT(ours->GetCategories(), ElementsAre(L"Theirs", L"Ours"));
    EXPECT_EQ(ours->GetCategoryOf(kAppearances, L"Blue"), L"Theirs");
    EXPECT_EQ(ours->GetCategoryOf(kAppearances, L"Green"), L"");
}

// Every material here brings an appearance called "Material", in different colors. Storing these
// by name alone would let the last one repaint the others.
TEST_F(MaterialLibraries, KeepTheLookOfEachMaterial)
{
    constexpr auto kMaterials = KUxStylesManager::c_MaterialCollection;
    constexpr JOxColor kBlue{0, 0, 1}, kYellow{1, 1, 0}, kRed{1, 0, 0};
    KUxTavrineLib* const ours = manager.CreateTavrineLib(path, L"Company");
    ASSERT_TRUE(ours);
    const auto add = [&](KUxTavrineLib& library, const wchar_t* name, const JOxColor& color) {
        library.AddAssetToLibrary(Util::MakeMaterial(name, 1, Util::MakeAppearance(L"Material", color)));
        EXPECT_TRUE(manager.CommitLibrary(library).IsOk());
    };
    const auto colorOf = [&](const wchar_t* name) {
        return Util::GetAppearanceColor(
            Morvanta::MaterialUI::MaterialUIManager::ExtractAppearanceAsset(ours->InstantiateAsset(kMaterials, name)));
    };
    add(*ours, L"Steel", kBlue);
    // Our own commit is no news. Synchronize returns true when a file was changed by somebody
    // else, as further down.
    EXPECT_FALSE(manager.Synchronize());

    const std::filesystem::path copy = folder / "Theirs.xml";
    std::filesystem::copy_file(path, copy);
    add(*manager.LoadTavrineLibByPath(copy.wstring()), L"Brass", kYellow);
    std::filesystem::rename(copy, path);
    // A lookup doesn't read the file again, so Brass is unknown until Synchronize has run.
    EXPECT_FALSE(ours->InstantiateAsset(kMaterials, L"Brass"));
    EXPECT_TRUE(manager.Synchronize());
    add(*ours, L"Copper", kRed);
    // Adding Steel again with the same look must not pile up appearances: four additions leave
    // three, one each for blue, yellow and red.
    add(*ours, L"Steel", kBlue);
    EXPECT_EQ(colorOf(L"Steel"), kBlue);
    EXPECT_EQ(colorOf(L"Brass"), kYellow);
    EXPECT_EQ(colorOf(L"Copper"), kRed);
    EXPECT_EQ(ours->GetDefinitions(KUxStylesManager::c_RenderingCollection).size(), 3);
}

// After the fork both processes hold the same library in memory and change one file. An update
// based on a stale copy would drop categories of the other side, so the final count must be 2 * 20
// = 40.
TEST_F(MaterialLibraries, LoseNothingWhenTwoChangeThemAtOnce)
{
    constexpr int kCategories = 20;
    KUxTavrineLib* const library = manager.CreateTavrineLib(path, L"Company");
    ASSERT_TRUE(library);
    const auto addCategories = [&](const std::wstring& name) {
        bool isDone = true;
        for (int i = 0; i < kCategories; ++i)
            isDone &= library->CreateCategory(name + std::to_wstring(i)).IsOk();
        return isDone;
    };
    const pid_t other = fork(); // another application
    // The child leaves through _exit, which runs no destructors. Otherwise its copy of the fixture
    // would delete the folder while the parent still works in it.
    if (other == 0)
        _exit(addCategories(L"Theirs ") ? 0 : 1);
    EXPECT_TRUE(addCategories(L"Ours "));
    // Starts as a failure: if fork or waitpid fails, nothing is written here and the check below
    // notices.
    int status = 1;
    waitpid(other, &status, 0);
    EXPECT_EQ(status, 0);
    ASSERT_TRUE(library->PutInto({}, KUxStylesManager::c_RenderingCollection, L"None").IsOk()); // which reads it again
    EXPECT_EQ(library->GetCategories().size(), 2u * kCategories);
    EXPECT_TRUE(library->PutInto(L"Gone", KUxStylesManager::c_RenderingCollection, L"Blue").IsError());
}
} // namespace
