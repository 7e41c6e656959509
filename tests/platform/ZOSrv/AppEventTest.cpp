// What the application tells of its documents.
#include "ZOSrv/AppEvent.h"
#include "KU/Document.h"
#include "ZOSrv/SceneDoc.h"

#include <filesystem>

TEST(AppEvents, TellWhenADocumentIsSavedAndBeforeItCloses)
{
    const std::filesystem::path file = std::filesystem::path(testing::TempDir()) / "events.qpk";
    ZOxApp app(L"Test");
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::PartDocument);
    std::string heard;
    TQuFunctionalObjectObserver observer([&](TQuEvent& event) {
        const auto& told = static_cast<const ZOxAppEvent&>(event);
        // The observer hears events of the whole application, so the others are left out. Only the
        // address is compared, which doesn't need a living document.
        if (told.GetDocument() == document)
            heard += (event.IsPre() ? "before " : "after ") + std::to_string(event.GetCode()) + " ";
        return false;
    });
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), observer, kBeforeChange | kAfterChange);

    EXPECT_TRUE(document->Save(L"/no/folder/events.qpk").IsError());
    // A failed save is announced but not followed by an "after". The exchange also empties the
    // string for the next step.
    EXPECT_EQ(std::exchange(heard, ""), "before 1542 ");
    EXPECT_TRUE(document->Save(file.wstring()).IsOk());
    EXPECT_EQ(std::exchange(heard, ""), "before 1542 after 1542 ");
    app.CloseDocument(document);
    // Unlike saving, closing has different codes before and after.
    EXPECT_EQ(heard, "before 1540 after 1541 ");
    std::filesystem::remove(file);
}
