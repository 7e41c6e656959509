// Properties of documents, the texts that show them, and what else is done with texts of a model.
#include "KU/Document.h"
#include "KU/MaterialStyle.h"
#include "KU/PropertyManager.h"
#include "KU/TavrineUtil.h"
#include "QOBSrv/Parser.h"
#include "QvSrv/Document/DTUtil.h"
#include "QvSrv/Document/PropertyReq.h"
#include "QvSrv/MassProperties/MassPropRequests.h"
#include "QvSrv/Text/TextProperties.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/StringUtil.h"
#include "Ze/StringUtil.h"
#include "ky/Part/SolidFeature.h"
#include "ky/Text/Notes.h"

namespace {

class DocumentProperties : public testing::Test
{
protected:
    // Goes through a request, so a change can be undone. Custom properties are the default; other
    // sets are named by their internal id.
    JAxResult Set(const KUxProperty& property, const std::wstring& set = KUxPropertyManager::kCustomSet)
    {
        return document->ProcessChangeRequest(*MakeCounted<QVxPropertyReq>(set, property));
    }

    ZOxApp app{L"Test"};
    ZOxSceneDoc* const document = app.NewDocument(QOxDocument::PartDocument);
    const TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
};

TEST_F(DocumentProperties, AreShownByTextsThatFollowThem)
{
    // The set has an internal id and a displayed name. The text below refers to it as Pipes, while
    // Set needs {5}.
    KUxPropertyManager::Of(document->GetTQuDb()).AddPropertySet(L"{5}", L"Pipes");
    const TQuRef<KYxString> note = KYxNotes::Need(*part, L"A");
    using Kind = QVxTextProperties::EKind;
    KYxFormattedText text;
    text.textParameters.resize(3);
    text.textParameters[0].kind = Kind::CustomModelProperty;
    text.textParameters[0].text = L"Project";
    text.textParameters[1].kind = Kind::ModelProperty;
    text.textParameters[1].index = 1;
    text.textParameters[1].text = L"Title";
    text.textParameters[2].kind = Kind::ExternalProperty;
    text.textParameters[2].name = L"Pipes";
    text.textParameters[2].text = L"Flow";
    // A token carries the position of its entry in textParameters, so the two must stay in step.
    for (int i = 0; i < 3; ++i)
        text.value += QOBxParser::BuildFieldParamToken(QOBxParser::TextParameterToken, i) + L" ";
    note->SetFormattedText(text);
    // A property without a value shows as its text in angle brackets.
    EXPECT_EQ(note->GetCurrentValue(), L"<Project> <Title> <Flow> ");

    ASSERT_TRUE(Set({.name = L"Project", .value = L"Bridge"}).IsOk());
    EXPECT_EQ(note->GetCurrentValue(), L"Bridge <Title> <Flow> ");
    Set({.name = L"Project", .value = L"Tower"});
    // A general property goes by its number, here the same 1 as the index in the text parameter.
    Set({.id = 1, .value = L"Plan"}, KUxPropertyManager::kGeneralSet);
    Set({.name = L"Flow", .value = L"3"}, L"{5}");
    EXPECT_EQ(note->GetCurrentValue(), L"Tower Plan 3 ");
    // Takes back Flow, Title and Tower in that order, and leaves the first value, Bridge.
    for (int i = 0; i < 3; ++i)
        document->Undo();
    EXPECT_EQ(note->GetCurrentValue(), L"Bridge <Title> <Flow> ");

    const TQuRef<KYxString> other = KYxNotes::Need(*part, L"B");
    other->SetFormattedText(text);
    // Fills in this one text from the properties as they stand, without a change to any of them.
    QVxTextProperties::Update(*other, document->GetTQuDb());
    EXPECT_EQ(other->GetCurrentValue(), L"Bridge <Title> <Flow> ");
}

TEST_F(DocumentProperties, OfTheMassFollowTheModel)
{
    const TQuRef<KYxString> note = KYxNotes::Need(*part, L"A");
    KYxFormattedText text;
    for (const int id : QVxDTUtil::GetMassPropIDs()) {
        QVxTextParameter& parameter = text.textParameters.emplace_back();
        parameter.kind = QVxTextParameter::PhysicalProperty;
        // Entries are appended in the order of the ids, and the token uses id - 1 as position.
        // That holds only while the ids run from 1 without gaps.
        parameter.index = id;
        text.value += QOBxParser::BuildFieldParamToken(QOBxParser::TextParameterToken, id - 1) + L"; ";
    }
    // Asks for no decimals: 4 × 3 × 2.0004 is 24.0048 cm^3, or 24004.8 mm^3, shown as 24005. The
    // others keep their usual precision.
    text.textParameters[1].text = L"Volume\\P0;";
    note->SetFormattedText(text);
    ASSERT_TRUE(KYxSolidFeature::Create(
                    part, {.shape = KYxSolidFeature::EShape::Box, .dimensions = {L"4 cm", L"3 cm", L"2.0004 cm"}})
                    .IsOk());
    // The area is 2 × (12 + 8.0016 + 6.0012) = 52.0056 cm^2. At 1 g/cm^3 the mass is 24.0048 g,
    // which is rounded to 0.024 kg.
    EXPECT_EQ(note->GetCurrentValue(), L"0.024 kg; 24005 mm^3; 5200.56 mm^2; 1 g/cm^3; ");
    // The mass is in grams and twice the computed one. As the volume is left unchanged, the
    // density shown must double to 2.
    ASSERT_TRUE(document
                    ->ProcessChangeRequest(*MakeCounted<QVxOverrideMassVolumeReq>(
                        document, YAZxPassiveOccPath(), 48.0096, QVxOverrideMassVolumeReq::kUnchanged, 0u))
                    .IsOk());
    EXPECT_EQ(note->GetCurrentValue(), L"0.048 kg; 24005 mm^3; 5200.56 mm^2; 2 g/cm^3; ");
    document->Undo();
    EXPECT_EQ(note->GetCurrentValue(), L"0.024 kg; 24005 mm^3; 5200.56 mm^2; 1 g/cm^3; ");

    // The styles editor knows nothing of masses.
    const auto make = [](double density) {
        return ZOxMaterialData{.asset = KUxTavrineUtil::MakeMaterial(L"Alloy", density)};
    };
    const auto alloy = MakeCounted<QVxNewStandardSubStyleRequest<ZOxMaterialStyle>>(L"Alloy", make(2));
    ASSERT_TRUE(document->ProcessChangeRequest(*alloy).IsOk());
    // The new style affects the part only once it is active. From then on an edit of the style
    // alone, as below, changes the mass: 24.0048 × 4 is about 96 g.
    document->ProcessChangeRequest(*MakeCounted<QVxActivateStyleRequest>(alloy->GetStyle()));
    EXPECT_EQ(note->GetCurrentValue(), L"0.048 kg; 24005 mm^3; 5200.56 mm^2; 2 g/cm^3; ");
    document->ProcessChangeRequest(*MakeCounted<QVxUpdateStandardSubStyleRequest<ZOxMaterialStyle>>(
        TQuRefCast<ZOxMaterialStyle>(alloy->GetStyle()), make(4)));
    EXPECT_EQ(note->GetCurrentValue(), L"0.096 kg; 24005 mm^3; 5200.56 mm^2; 4 g/cm^3; ");
}

TEST_F(DocumentProperties, AreListedForDialogs)
{
    const TQuDatabase& database = document->GetTQuDb();
    EXPECT_THAT(QVxDTUtil::GetCustPropIDs(database), testing::IsEmpty());
    // Names that differ in case are two properties, while the repeated Project sets the existing
    // one again and adds no entry.
    for (const wchar_t* name : {L"Project", L"project", L"Project"})
        Set({.name = name, .value = L"x"});
    KUxPropertyManager::Of(document->GetTQuDb()).AddPropertySet(L"{5}", L"Pipes");
    EXPECT_THAT(QVxDTUtil::GetCustPropIDs(database), testing::ElementsAre(L"Project", L"project"));
    EXPECT_THAT(QVxDTUtil::GetExternalPropIDs(database), testing::ElementsAre(std::pair(L"Pipes", L"{5}")));
    for (const int id : QVxDTUtil::GetGenPropIDs(QVxDTUtil::OfModels))
        EXPECT_NE(QVxDTUtil::GetResID(id), 0);
}

using ModelTexts = DocumentProperties;

TEST_F(ModelTexts, GetOtherFontsAllAtOnce)
{
    const TQuRef<KYxString> note = KYxNotes::Need(*part, L"A");
    note->SetDefaultFont(3);
    note->SetFormattedValue(L"a\\F4;b\\F3;c");
    // Font 3 is both the default and named in the text, but is listed once.
    EXPECT_THAT(ZExStringUtil::ExtractFonts(*note), testing::ElementsAre(3, 4));
    // A swap works only if both replacements are made in one pass. One after the other, 3 to 4 and
    // then 4 to 3 would leave font 3 everywhere. The default font is replaced too.
    ZExStringUtil::ReplaceFonts(*note, {{3, 4}, {4, 3}});
    EXPECT_EQ(note->GetOriginalValue(), L"a\\F3;b\\F4;c");
    EXPECT_EQ(note->GetDefaultFont(), 4);
}

TEST_F(ModelTexts, AreAsLargeAsTheirLines)
{
    const TQuRef<KYxString> note = KYxNotes::Need(*part, L"A");
    note->SetValue(L"wide");
    const PkGePoint3d one = QVxStringUtil::GetLocalBBox(*note).Max();
    note->SetValue(L"wide\nwide wide");
    const PkGePoint3d two = QVxStringUtil::GetLocalBBox(*note).Max();
    EXPECT_GT(one.x, 0);
    // The second line has the word twice and a space between, so it is more than double the width.
    // The widest line sets the width, and the number of lines the height.
    EXPECT_GT(two.x, 2 * one.x);
    EXPECT_DOUBLE_EQ(two.y, 2 * one.y);
}

} // namespace
