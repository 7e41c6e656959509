// What requests do to named styles of a document and of the style library.
#include "KU/Document.h"
#include "KU/GlobalStylesManager.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "Ze/StandardStyle.h"
#include "Ze/TextStyle.h"
#include "tqu/TxnMgr.h"

#include <filesystem>

namespace {
using testing::ElementsAre;
using testing::IsEmpty;

// A drawing whose standard offers the text styles "Note" and "Title"; the object defaults use the first one.
class NamedStyleRequest : public testing::Test
{
protected:
    NamedStyleRequest()
    {
        std::filesystem::create_directory(folder);
        library.SetFolder(folder.wstring());
        for (const wchar_t* name : {L"Note", L"Title"})
            Collection("TextStyles").AddStyle(name);
        const KUxStyleLink note{"TextStyles", L"Note"}, title{"TextStyles", L"Title"},
            defaults{"ObjectDefaults", L"Metric"};
        TQuRefCast<KUxObjectDefaultsStyle>(Collection("ObjectDefaults").AddStyle(L"Metric"))
            ->SetData({{{.name = L"Notes", .internalName = "Notes", .objectStyle = note}}});
        const auto metric = TQuRefCast<ZExStandardStyle>(Collection("Standards").AddStyle(L"Metric"));
        metric->SetData({.objectDefaults = defaults, .styles = {note, title}});
        Collection("Standards").SetDefaultStyle(metric);
        EXPECT_TRUE(KAxUtil::GetTranscriptMgr()->Record(folder / "transcript").IsOk());
    }
    ~NamedStyleRequest() override
    {
        KAxUtil::GetTranscriptMgr()->Stop();
        library.SetFolder({});
        std::filesystem::remove_all(folder);
    }

    ZOxStylesCollection& Collection(const char* name) const
    {
        return *KUxStylesManager::Of(document->GetTQuDb()).GetStylesCollection(name);
    }
    TQuRef<ZOxStyle> Text(const wchar_t* name, int filter = StylesOfDocument) const
    {
        return Collection("TextStyles").GetStyleByName(name, filter);
    }
    template <class Request, class... Arguments> JAxResult Do(const Arguments&... arguments)
    {
        return document->ProcessChangeRequest(*MakeCounted<Request>(arguments...));
    }
    std::vector<std::wstring> Texts() const { return NamesOf(*document); }
    static std::vector<std::wstring> NamesOf(ZOxSceneDoc& document)
    {
        std::vector<std::wstring> names;
        const auto texts = KUxStylesManager::Of(document.GetTQuDb()).GetStylesCollection("TextStyles");
        for (const TQuRef<ZOxStyle>& style : texts->GetAllStyles(StylesOfDocument))
            names.push_back(style->GetStyleName() + L" " + style->GetValues().at(L"Size"));
        return names;
    }
    size_t Steps() const { return TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size(); }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("named-styles" + std::to_string(getpid()));
    KUxGlobalStylesManager& library = KUxGlobalStylesManager::GetInstance();
    ZOxApp app{L"Test"};
    ZOxSceneDoc* const document = app.NewDocument(QOxDocument::DrawingDocument);
};

TEST_F(NamedStyleRequest, MakesChangesAndRenamesStylesInOneStepEach)
{
    using New = QVxNewStandardSubStyleRequest<ZExTextStyle>;
    using Update = QVxUpdateStandardSubStyleRequest<ZExTextStyle>;
    const auto request = MakeCounted<New>(L"Label", ZExTextStyleData{.face = L"Arial; \"Bold\"", .size = 0.5});
    ASSERT_TRUE(document->ProcessChangeRequest(*request).IsOk());
    EXPECT_EQ(request->GetStyle(), Text(L"Label"));
    ASSERT_TRUE(Do<Update>(TQuRefCast<ZExTextStyle>(Text(L"Note")), ZExTextStyleData{.size = 0.4}, L"Remark").IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Remark 0.4", L"Title 0.35", L"Label 0.5"));
    EXPECT_THAT(Text(L"Remark")->GetUsers(), testing::SizeIs(2)) << "what used it has followed";
    EXPECT_EQ(Steps(), 2);

    KAxUtil::GetTranscriptMgr()->Stop();
    ZOxSceneDoc* const replayed = app.NewDocument(QOxDocument::DrawingDocument);
    const auto texts = KUxStylesManager::Of(replayed->GetTQuDb()).GetStylesCollection("TextStyles");
    texts->AddStyle(L"Note");
    texts->AddStyle(L"Title");
    ASSERT_TRUE(KAxUtil::GetTranscriptMgr()->Replay(folder / "transcript", replayed).IsOk());
    EXPECT_EQ(NamesOf(*replayed), Texts());
    EXPECT_EQ(texts->GetStyleByName(L"Label")->GetValues(), Text(L"Label")->GetValues());

    document->Undo();
    document->Undo();
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35", L"Title 0.35"));
    EXPECT_TRUE(Do<New>(L"note", ZExTextStyleData()).IsError());
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35", L"Title 0.35"));
}

TEST_F(NamedStyleRequest, DeletesWhatIsOnlyOffered)
{
    ASSERT_TRUE(Do<QVxStyleDeleteReq>(ZOxStyles{Text(L"Note"), Text(L"Title")}).IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35"));
    const auto standard = ZExStandardManager::GetCurrentStandardStyle(*document);
    EXPECT_THAT(standard->GetStyleList("TextStyles"), ElementsAre(Text(L"Note")));

    ASSERT_TRUE(Do<QVxStyleDeleteReq>(ZOxStyles{standard->ObjectDefaults()}, true).IsOk());
    EXPECT_THAT(Texts(), IsEmpty()) << "nothing else used it";
    document->Undo();
    document->Undo();
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35", L"Title 0.35"));
    EXPECT_THAT(standard->GetStyleList("TextStyles"), testing::SizeIs(2));
}

TEST_F(NamedStyleRequest, ReplacesAStyleWhereverItIsUsed)
{
    ASSERT_TRUE(Do<QVxReplaceStyleRequest>(ZOxStyles{Text(L"Note")}, Text(L"Title"), true).IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Title 0.35"));
    const auto standard = ZExStandardManager::GetCurrentStandardStyle(*document);
    EXPECT_THAT(standard->GetStyleList("TextStyles"), ElementsAre(Text(L"Title")));
    EXPECT_EQ(standard->ObjectDefaults()->GetData().entries[0].objectStyle.name, L"Title");
    EXPECT_EQ(Steps(), 1);
}

TEST_F(NamedStyleRequest, ExchangesStylesWithTheLibrary)
{
    const auto change = [&](const wchar_t* size) {
        return Do<QVxUpdateStandardSubStyleRequest<ZExTextStyle>>(TQuRefCast<ZExTextStyle>(Text(L"Note")),
                                                                  ZExTextStyleData{.size = std::stod(size)});
    };
    const ZOxStyles metric{ZExStandardManager::GetCurrentStandardStyle(*document)};
    const auto inLibrary = [&] { return Text(L"Note", StylesOfLibrary)->GetValues().at(L"Size"); };
    ASSERT_TRUE(Do<QVxSaveLibraryStyleRequest>(metric).IsOk());
    EXPECT_EQ(Steps(), 0);
    EXPECT_EQ(inLibrary(), L"0.35") << "with all that the standard names";

    change(L"0.4");
    EXPECT_EQ(Text(L"Note")->GetUpdateStatus(), ZOxStyle::DocumentChanged);
    ASSERT_TRUE(Do<QVxSaveLibraryStyleRequest>(ZOxStyles{Text(L"Note")}, std::vector<std::wstring>()).IsOk());
    EXPECT_EQ(inLibrary(), L"0.35") << "not named among those to overwrite";
    ASSERT_TRUE(Do<QVxSaveLibraryStyleRequest>(ZOxStyles{Text(L"Note")}).IsOk());
    EXPECT_EQ(inLibrary(), L"0.4");
    document->Undo();
    EXPECT_EQ(inLibrary(), L"0.4");
    EXPECT_EQ(Text(L"Note")->GetUpdateStatus(), ZOxStyle::DocumentChanged);
    ASSERT_TRUE(Do<QVxUpdateStyleRequest>(ZOxStyles{Text(L"Note")}).IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.4", L"Title 0.35"));
    EXPECT_EQ(Steps(), 1);

    ZOxSceneDoc* const other = app.NewDocument(QOxDocument::DrawingDocument);
    const KUxStyleLink link{"Standards", L"Metric"};
    ASSERT_TRUE(other
                    ->ProcessChangeRequest(
                        *MakeCounted<QVxActivateStyleRequest>(KUxStylesManager::FindStyle(other->GetTQuDb(), link)))
                    .IsOk());
    EXPECT_THAT(NamesOf(*other), ElementsAre(L"Note 0.4", L"Title 0.35")) << "the standard came with what it names";
    EXPECT_TRUE(ZExStandardManager::GetCurrentStandardStyle(*other));
    other->Undo();
    EXPECT_THAT(NamesOf(*other), IsEmpty());
}

TEST_F(NamedStyleRequest, OffersCachedStylesInTheSameStep)
{
    ASSERT_TRUE(Do<QVxSaveLibraryStyleRequest>(ZOxStyles{Text(L"Title")}).IsOk());
    ASSERT_TRUE(Do<QVxStyleDeleteReq>(ZOxStyles{Text(L"Title")}).IsOk());
    const auto standard = ZExStandardManager::GetCurrentStandardStyle(*document);
    const size_t before = Steps();
    ASSERT_TRUE(Do<QVxCacheStyleRequest>(ZOxStyles{Text(L"Title", StylesOfLibrary)}).IsOk());
    EXPECT_THAT(standard->GetStyleList("TextStyles"), ElementsAre(Text(L"Note"), Text(L"Title")));
    EXPECT_EQ(Steps(), before + 1);
    document->Undo();
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35"));
    EXPECT_THAT(standard->GetStyleList("TextStyles"), ElementsAre(Text(L"Note")));
}

TEST_F(NamedStyleRequest, ExportsAndImports)
{
    const std::wstring file = (folder / "exported.styxml").wstring();
    ASSERT_TRUE(
        KUxStylesManager::ExportStyle({ZExStandardManager::GetCurrentStandardStyle(*document)->ObjectDefaults()}, file)
            .IsOk());
    Text(L"Note")->SetValues({{L"Size", L"0.9"}});
    ASSERT_TRUE(Do<QVxImportStyleRequest>(file).IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35", L"Title 0.35"));
    document->Undo();
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.9", L"Title 0.35"));
}
} // namespace
