// Where the text formatting dialog finds properties.
#include "Command/Text/PropertySources.h"

#include "Command/Text/TextFormater.h"
#include "JAx/String.h"
#include "KU/Document.h"
#include "KU/PropertyManager.h"
#include "LoadedLibrary.h"
#include "QvSrv/Document/DrawingInterfaces.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Part.h"

namespace {

using Options = QVxTextFormaterOptions;
using Formater = QVxTextFormater;

// A crane with an arm, which has a hand, which has a finger and a thumb.
class PropertySourcesTest : public testing::Test
{
protected:
    // One level of the crane: a new assembly document and the model in its database. The document
    // is declared before the model because the model's initializer already uses it.
    struct Assembly
    {
        explicit Assembly(ZOxApp& app) : document(app.NewDocument(QOxDocument::AssemblyDocument)) {}

        // Puts a component into this assembly under an instance name. The returned id is one step
        // of an occurrence path, so a path is built from the ids that the levels return, from the
        // top down.
        uint32_t Place(const wchar_t* name, const TQuRef<KYxComponent>& component)
        {
            const TQuRef<KYxComponentInstance> instance = model->NewInstance(name, {});
            instance->Resolve(component, nullptr);
            return instance->GetId();
        }

        ZOxSceneDoc* document;
        TQuRef<KYxAssembly> model = KYxAssembly::Create(document->GetTQuDb());
    };

    static void SetProperty(ZOxSceneDoc* document, const wchar_t* name,
                            const wchar_t* set = KUxPropertyManager::kCustomSet)
    {
        // The value is the same everywhere, since the tests look only at names and at where they
        // are found.
        KUxPropertyManager::Of(document->GetTQuDb()).SetProperty(set, {.name = name, .value = L"x"});
    }

    // The labels, each with the path that its entry has.
    std::vector<std::string> List(int category, uint32_t options, ZOxSceneDoc* document)
    {
        // The options are set anew for each list, while the occurrences given with
        // SetModelPropertySourceDoc stay. A test can therefore set them once and list several
        // categories.
        sources.Init(document, options);
        std::vector<std::string> list;
        for (const auto& [label, item] : sources.GetItems(category)) {
            // The brackets keep two cases apart: "[]" is an entry whose path is empty, as for the
            // top assembly, and no brackets mean an entry without a path.
            const std::wstring path = item.path ? L"[" + item.path->MakePassiveKey() + L"]" : L"";
            list.push_back(JAx::MakeNarrowString(std::to_wstring(item.kind) + L" " + label + path));
        }
        return list;
    }

    const LoadedLibrary library;
    ZOxApp app{L"Test"};
    ZOxSceneDoc* const part = app.NewDocument(QOxDocument::PartDocument);
    const TQuRef<KYxPart> finger = KYxPart::Create(part->GetTQuDb());
    // The order of the declarations counts. New documents are numbered, so the part is Document1,
    // the hand Document2, the arm Document3 and the crane Document4, and the expected labels rely
    // on it.
    Assembly hand{app}, arm{app}, crane{app};
    // Both instances show the same part, so finger and thumb differ only in the last id of their
    // paths.
    const uint32_t fingerId = hand.Place(L"Finger", finger), thumbId = hand.Place(L"Thumb", finger);
    const uint32_t handId = arm.Place(L"Hand", hand.model), armId = crane.Place(L"Arm", arm.model);
    QVxPropertySources sources;
};

} // namespace

TEST_F(PropertySourcesTest, AreTheLevelsFromTheTopDownToAnOccurrence)
{
    // Turns ids into the same narrow text that List puts between the brackets.
    const auto key = [](std::vector<uint32_t> ids) {
        return JAx::MakeNarrowString(YAZxPassiveOccPath(std::move(ids)).MakePassiveKey());
    };
    YAZxRep* const top = crane.document->GetYAZxRep();
    sources.SetModelPropertySourceDoc({top, YAZxPassiveOccPath({armId, handId, fingerId})});
    constexpr uint32_t kLevels = Options::OffersOccurrenceLevels | Options::OffersDrawing;
    // The path grows by one id per level: none for the crane, armId for Document3, armId and
    // handId for Document2. The component at its end is the source itself and has no path. The
    // drawing's kind is 0, that of the model's entries 1000.
    const std::vector<std::string> main = {
        "0 Drawing Document1", "1000 Top assembly Document4[]", "1000 Level 1 Document3[" + key({armId}) + "]",
        "1000 Level 2 Document2[" + key({armId, handId}) + "]", "1000 Component Document1"};
    EXPECT_EQ(List(Formater::GeneralProperties, kLevels, part), main);

    // Another occurrence adds only what leads to it alone, and one on the way nothing.
    sources.SetModelPropertySourceDoc({top, YAZxPassiveOccPath({armId, handId, thumbId})});
    // This path is already there as Level 1, so just one entry is expected to be added, the one
    // for the thumb.
    sources.SetModelPropertySourceDoc({top, YAZxPassiveOccPath({armId})});
    std::vector<std::string> both = main;
    both.push_back("1000 Component Document1[" + key({armId, handId, thumbId}) + "]");
    EXPECT_EQ(List(Formater::GeneralProperties, kLevels, part), both);
    EXPECT_EQ(List(Formater::CustomProperties, kLevels, part).back(),
              "1002 Component Thumb[" + key({armId, handId, thumbId}) + "]")
        << "by the name that it has there";

    // Another model state has other properties.
    hand.model->GetInstances().back()->SetModelState(L"Short");
    // The state was set at the thumb, the last instance placed in the hand. Its label gains the
    // state's name, while its path is the same as before.
    EXPECT_EQ(List(Formater::GeneralProperties, kLevels, part).back(),
              "1000 Component Document1 (Short)[" + key({armId, handId, thumbId}) + "]");
}

TEST_F(PropertySourcesTest, AreNamedAsTheOptionsSay)
{
    using Names = std::vector<std::string>;
    EXPECT_EQ(List(Formater::GeneralProperties, Options::NamesModel, part), Names{"1000 Model Document1"})
        << "without a model, the document's own";
    // With HidesNames only the model's entry is left here, although OffersDrawing is set. The
    // custom properties below list both.
    EXPECT_EQ(
        List(Formater::GeneralProperties, Options::NamesModel | Options::HidesNames | Options::OffersDrawing, part),
        Names{"1000 Model"});
    EXPECT_EQ(List(Formater::CustomProperties, Options::NamesModel | Options::OffersDrawing, part),
              (Names{"2 Drawing Document1", "1002 Model Document1"}));
    EXPECT_EQ(List(Formater::Sheet, Options::OffersDrawing, part), Names{"4 Drawing Document1"});
    EXPECT_EQ(List(Formater::Physical, Options::UsesOccurrencePath, part), Names{"10 Component"});
    EXPECT_EQ(List(Formater::PartsList, Options::OffersDrawing, part), Names{});
}

TEST_F(PropertySourcesTest, HaveTheCustomPropertiesOfTheChosenLevel)
{
    using Names = std::vector<std::wstring>;
    sources.SetModelPropertySourceDoc({crane.document->GetYAZxRep(), YAZxPassiveOccPath({armId})});
    sources.Init(part, Options::OffersOccurrenceLevels);
    // No document has a custom property yet. One in the top assembly is then enough, although the
    // chosen occurrence is the arm.
    EXPECT_FALSE(sources.AreCustomPropertiesAvailable(part));
    SetProperty(crane.document, L"Load");
    EXPECT_TRUE(sources.AreCustomPropertiesAvailable(part));
    SetProperty(arm.document, L"Reach");
    SetProperty(part, L"Project");
    // Without a path the entry means the chosen occurrence, here the arm. The empty path in the
    // next check means the top assembly.
    EXPECT_EQ(sources.GetCustomNames({.kind = Formater::CustomProperties}), Names{L"Reach"});
    EXPECT_EQ(sources.GetCustomNames({.kind = Formater::CustomProperties, .path = YAZxPassiveOccPath()}),
              Names{L"Load"});
    EXPECT_EQ(sources.GetCustomNames({.kind = 2}), Names{L"Project"}) << "those of the drawing";
}

TEST_F(PropertySourcesTest, HaveTheSetsOfOtherPrograms)
{
    KUxPropertyManager::Of(part->GetTQuDb()).AddPropertySet(L"{1}", L"Piping Style");
    for (const wchar_t* name : {L"_Internal", L"Flow", L"Wall"})
        SetProperty(part, name, L"{1}");
    for (const wchar_t* name : {L"Wall", L"Bend"})
        SetProperty(crane.document, name, L"{1}");
    sources.SetModelPropertySourceDoc({crane.document->GetYAZxRep(), {}});
    sources.Init(part, 0);
    EXPECT_EQ(sources.GetExternalSets(part).front().first, L"_Piping Style");
    using Properties = std::vector<QVxPropertySources::Property>;
    // The number is 2 for Wall, which both documents have, and 1 for a name in one of them. The
    // part's names come first, then what the crane adds. _Internal, with its leading underscore,
    // is left out.
    EXPECT_EQ(sources.GetExternalProperties(L"_Piping Style"), (Properties{{1, L"Flow"}, {2, L"Wall"}, {1, L"Bend"}}));
    EXPECT_EQ(sources.GetExternalProperties(L"Pipes"), Properties{});
}
