/*
 * Checks arrowheads, line types, display units and text styles against the program's resources,
 * the standard line type files and documents made for the test. The last two tests open documents
 * in a ZOxApp of their own and change units, standards or styles step by step, so each expectation
 * depends on the steps before it.
 */
#include "JAx/Message.h"
#include "JAx/String.h"
#include "JAx/Util.h"
#include "KU/Document.h"
#include "Windows/Drawing/Gdi.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/ArrowHeadUtil.h"
#include "Ze/LineTypeUtil.h"
#include "Ze/StandardStyle.h"
#include "Ze/TextStyleUtil.h"
#include "Ze/UnitUtil.h"
#include "ky/Part/Part.h"

#include <filesystem>
#include <fstream>
#include <set>

#include <fstream>

TEST(ArrowHeadUtil, EachArrowheadHasItsNameAndPicture)
{
    // Sets drop repeats, so two arrowheads that share a name or a picture would bring the sizes
    // below the number of types.
    std::set<std::wstring> names;
    std::set<std::vector<uint32_t>> pictures;
    for (uint32_t i = 0; i < ZExArrowHeadUtil::Count; ++i) {
        const auto type = ZExArrowHeadUtil::ArrowType(i);
        names.insert(ZExResourceUtil::LoadStringW(ZExArrowHeadUtil::GetArrowId(type)));
        const std::unique_ptr<BitmapHandle> picture(static_cast<BitmapHandle*>(
            LoadImageW(JAx::GetFacilityHInst(44), ZExArrowHeadUtil::GetBitmap(type), IMAGE_BITMAP, 32, 16)));
        // LoadImageW gives null for a picture it can't find, and the next line reads the pixels,
        // so the test has to stop here.
        ASSERT_TRUE(picture);
        pictures.insert(picture->image.pixels);
    }
    EXPECT_EQ(names.size(), 25);
    EXPECT_EQ(names.count(L""), 0);
    EXPECT_EQ(pictures.size(), 25);
}

TEST(LineTypeUtil, BothStandardFilesHaveTheSameLineTypesInTheirUnits)
{
    const std::wstring folder = JAxUtil::GetCompatibilitySupportPathName();
    std::vector<QOxPkIOxUtilities::LinetypeTableRecordInfo> inches, millimetres;
    ASSERT_TRUE(ZExLineTypeUtil::LoadLinetypesFromFile(JAx::MakeNarrowString(folder + L"pelm.lin"), inches));
    ASSERT_TRUE(ZExLineTypeUtil::LoadLinetypesFromFile(JAx::MakeNarrowString(folder + L"pelmiso.lin"), millimetres));
    // The loop below uses one index for both lists, so they must be equally long and in the same
    // order.
    ASSERT_EQ(inches.size(), millimetres.size());
    ASSERT_GE(inches.size(), 2);
    for (size_t i = 0; i < inches.size(); ++i) {
        EXPECT_EQ(inches[i].name, millimetres[i].name);
        EXPECT_NEAR(inches[i].dashes.back(), millimetres[i].dashes.back(), 0.02);
    }
    // A gap is written as a negative length.
    EXPECT_DOUBLE_EQ(millimetres[0].dashes[1], -0.1);

    EXPECT_FALSE(ZExLineTypeUtil::LoadLinetypesFromFile("/no/such/file.lin", inches));

    // What can be read of a file is offered.
    const auto file = std::filesystem::path(testing::TempDir()) / "endless.lin";
    // Line type B has an infinite length in one round. In the other, 1e308 metres overflow a
    // double once they are turned into a smaller unit. Reading fails at B: A, which came before
    // it, is kept, and C is not reached.
    for (const char* endless : {"8 inf 0 -2", "1e308 -2"}) { // metres
        // The unnamed stream is destroyed at the end of this statement, which writes and closes
        // the file before it is read below. Opening it again in the next round empties it first.
        std::ofstream(file) << "unit m\nlinetype A\ndashes 2 -1\nlinetype B\ndashes " << endless
                            << "\nlinetype C\ndashes 3 -1\n";
        std::vector<QOxPkIOxUtilities::LinetypeTableRecordInfo> whole;
        EXPECT_FALSE(ZExLineTypeUtil::LoadLinetypesFromFile(file, whole));
        ASSERT_EQ(whole.size(), 1u);
        EXPECT_EQ(whole[0].name, L"A");
    }
}

TEST(UIUnitUtil, FieldsShowLengthsInTheUnitOfTheActiveDocument)
{
    // This has to be asked before a document exists, as there are no display settings without an
    // active one.
    EXPECT_FALSE(ZExUIUnitUtil::GetUIDisplaySettings());
    ZOxApp app(L"Test");
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::PartDocument);
    KYxPart::Create(document->GetTQuDb());
    const TQuRef<KYxUnitManager> units = KYxUnitManager::Of(document->GetTQuDb());
    ASSERT_TRUE(units);
    EXPECT_EQ(ZExUIUnitUtil::GetUIDisplayUnits(), ZExUnitUtil::Millimeter);
    KYxUnitSystem system = units->System();
    system.SetLength(KYxUnitSimple::Inch);
    units->SetSystem(system);
    EXPECT_EQ(ZExUIUnitUtil::GetUIDisplayUnits(), ZExUnitUtil::Inch);
    // An inch counts 2.54 internal units, so lengths are kept in centimetres.
    EXPECT_DOUBLE_EQ(ZExUnitUtil::GetTransientDefaultLengthUnit(ZExUIUnitUtil::GetUIDisplayUnits())->InternalFactor(),
                     2.54);
    EXPECT_TRUE(ZExUIUnitUtil::GetUIDisplaySettings());

    // Gives a document a default standard that measures in metres and returns the unit then
    // displayed. A part goes on showing the inches of its own unit manager, while a drawing takes
    // the metres of its standard.
    const auto getUnitsUnder = [](const TQuRef<ZOxStylesCollection>& standards) {
        const TQuRef<ZOxStyle> standard = standards->AddStyle(L"Civil");
        TQuRefCast<ZExStandardStyle>(standard)->SetData({.lengthUnit = ZExUnitUtil::Meter});
        standards->SetDefaultStyle(standard);
        return ZExUIUnitUtil::GetUIDisplayUnits();
    };
    EXPECT_EQ(getUnitsUnder(KUxStylesManager::Of(document->GetTQuDb()).GetStylesCollection("Standards")),
              ZExUnitUtil::Inch)
        << "models have their own";
    // The new drawing becomes the active document, so the part has to be dealt with before this
    // line.
    ZOxSceneDoc* drawing = app.NewDocument(QOxDocument::DrawingDocument);
    EXPECT_EQ(getUnitsUnder(KUxStylesManager::Of(drawing->GetTQuDb()).GetStylesCollection("Standards")),
              ZExUnitUtil::Meter);
}

TEST(TextStyleUtil, DocumentsHaveADefaultStyleAndTheirOwn)
{
    ZOxApp app(L"Test");
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::PartDocument);
    // The document has no style called Default yet, so it gets the shared one. A missing style of
    // another name, such as Title, gives null instead of that fallback.
    const TQuRef<ZExTextStyle> standard = ZExTextStyleUtil::GetDefaultTextStyle(document);
    ASSERT_TRUE(standard);
    EXPECT_EQ(standard->GetStyleName(), L"Default");
    EXPECT_EQ(standard->GetData(), ZExTextStyleData());
    EXPECT_FALSE(ZExTextStyleUtil::GetTextStyle(L"Title", document));

    const TQuRef<ZOxStylesCollection> texts =
        KUxStylesManager::Of(document->GetTQuDb()).GetStylesCollection(KUxStylesManager::c_TextStyleCollection);
    const TQuRef<ZOxStyle> title = texts->AddStyle(L"Title"), larger = texts->AddStyle(L"Default");
    EXPECT_EQ(ZExTextStyleUtil::GetTextStyle(L"Title", document), title);
    // A style called Default in the document goes before the shared one, which the call without a
    // document still returns.
    EXPECT_EQ(ZExTextStyleUtil::GetDefaultTextStyle(document), larger);
    EXPECT_EQ(ZExTextStyleUtil::GetDefaultTextStyle(), standard);
}
