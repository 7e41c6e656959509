// What requests do to named styles of a document and of the style library.
#include "KU/Document.h"
#include "KU/GlobalStylesManager.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "QvSrv/Style/LayerRequests.h"
#include "QvSrv/Style/ObjectDefaultsRequests.h"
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
    // Builds the starting point by direct calls, before recording begins. The transcript therefore
    // holds only what the tests request, and a drawing it is replayed into lacks these styles
    // unless the test adds them.
    NamedStyleRequest()
    {
        std::filesystem::create_directory(folder);
        // The library is one instance for the whole process, so it is pointed at a folder of this
        // test's own.
        library.SetFolder(folder.wstring());
        for (const wchar_t* name : {L"Note", L"Title"})
            Collection("TextStyles").AddStyle(name);
        const KUxStyleLink note{"TextStyles", L"Note"}, title{"TextStyles", L"Title"},
            defaults{"ObjectDefaults", L"Metric"};
        // This makes Note a style in use. Title is merely listed by the standard below, and
        // several tests rest on that difference.
        TQuRefCast<KUxObjectDefaultsStyle>(Collection("ObjectDefaults").AddStyle(L"Metric"))
            ->SetData({{{.name = L"Notes", .internalName = "Notes", .objectStyle = note}}});
        const auto metric = TQuRefCast<ZExStandardStyle>(Collection("Standards").AddStyle(L"Metric"));
        metric->SetData({.objectDefaults = defaults, .styles = {note, title}});
        Collection("Standards").SetDefaultStyle(metric);
        EXPECT_TRUE(KAxUtil::GetTranscriptMgr()->Record(folder / "transcript").IsOk());
    }
    ~NamedStyleRequest() override
    {
        // Recording has to end before the folder that holds the transcript is removed. The library
        // outlives the fixture, so it must let go of the folder too.
        KAxUtil::GetTranscriptMgr()->Stop();
        library.SetFolder({});
        std::filesystem::remove_all(folder);
    }

    // Dereferences what it finds, so the name has to be that of an existing collection.
    ZOxStylesCollection& Collection(const char* name) const
    {
        return *KUxStylesManager::Of(document->GetTQuDb()).GetStylesCollection(name);
    }
    // Looks in the document unless told otherwise; with StylesOfLibrary it finds the library's
    // copy of the same name. The result is null when there is none.
    TQuRef<ZOxStyle> Text(const wchar_t* name, int filter = StylesOfDocument) const
    {
        return Collection("TextStyles").GetStyleByName(name, filter);
    }
    // Runs a request that is given up right after the call. Tests that ask a request for its
    // results afterwards create and hold it themselves.
    template <class Request, class... Arguments> JAxResult Do(const Arguments&... arguments)
    {
        return document->ProcessChangeRequest(*MakeCounted<Request>(arguments...));
    }
    std::vector<std::wstring> Texts() const { return NamesOf(*document); }
    // Gives entries such as "Note 0.35", name and size, so that one comparison covers which styles
    // exist, their order and their values. Styles that only the library has are left out.
    static std::vector<std::wstring> NamesOf(ZOxSceneDoc& document)
    {
        std::vector<std::wstring> names;
        const auto texts = KUxStylesManager::Of(document.GetTQuDb()).GetStylesCollection("TextStyles");
        for (const TQuRef<ZOxStyle>& style : texts->GetAllStyles(StylesOfDocument))
            names.push_back(style->GetStyleName() + L" " + style->GetValues().at(L"Size"));
        return names;
    }
    // Lists what the current standard offers, which can differ from what the document contains.
    // The document must have a current standard.
    std::vector<std::wstring> Offered(const char* collection) const
    {
        std::vector<std::wstring> names;
        for (const TQuRef<ZOxStyle>& style :
             ZExStandardManager::GetCurrentStandardStyle(*document)->GetStyleList(collection))
            names.push_back(style->GetStyleName());
        return names;
    }
    // Plays the transcript into another drawing.
    ZOxSceneDoc* Replay()
    {
        // The transcript has to be closed before it is read, so requests made after a replay are
        // no longer recorded.
        KAxUtil::GetTranscriptMgr()->Stop();
        ZOxSceneDoc* const replayed = app.NewDocument(QOxDocument::DrawingDocument);
        const JAxResult result = KAxUtil::GetTranscriptMgr()->Replay(folder / "transcript", replayed);
        EXPECT_TRUE(result.IsOk()) << ToUtf8(result.GetString());
        return replayed;
    }
    // Counts the steps that can be undone. Undo lowers the number, and the direct calls of the
    // setup do not raise it.
    size_t Steps() const { return TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()).size(); }

    // The process id keeps test runs at the same time out of each other's folder.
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
    // The semicolon and the quotes in the face have to survive being written to the transcript and
    // read back, which the comparison of values after the replay checks.
    const auto request = MakeCounted<New>(L"Label", ZExTextStyleData{.face = L"Arial; \"Bold\"", .size = 0.5});
    ASSERT_TRUE(document->ProcessChangeRequest(*request).IsOk());
    EXPECT_EQ(request->GetStyle(), Text(L"Label"));
    ASSERT_TRUE(Do<Update>(TQuRefCast<ZExTextStyle>(Text(L"Note")), ZExTextStyleData{.size = 0.4}, L"Remark").IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Remark 0.4", L"Title 0.35", L"Label 0.5"));
    // The two users are the standard and the object defaults. Both referred to Note and must now
    // refer to Remark.
    EXPECT_THAT(Text(L"Remark")->GetUsers(), testing::SizeIs(2)) << "what used it has followed";
    EXPECT_EQ(Steps(), 2);

    KAxUtil::GetTranscriptMgr()->Stop();
    ZOxSceneDoc* const replayed = app.NewDocument(QOxDocument::DrawingDocument);
    const auto texts = KUxStylesManager::Of(replayed->GetTQuDb()).GetStylesCollection("TextStyles");
    // Replay() would not do here: the recorded update changes Note, so the new drawing needs that
    // style before the transcript is played.
    texts->AddStyle(L"Note");
    texts->AddStyle(L"Title");
    ASSERT_TRUE(KAxUtil::GetTranscriptMgr()->Replay(folder / "transcript", replayed).IsOk());
    EXPECT_EQ(NamesOf(*replayed), Texts());
    EXPECT_EQ(texts->GetStyleByName(L"Label")->GetValues(), Text(L"Label")->GetValues());

    document->Undo();
    document->Undo();
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35", L"Title 0.35"));
    // Names that differ only in case count as the same, so this one is taken and the document must
    // stay as it was.
    EXPECT_TRUE(Do<New>(L"note", ZExTextStyleData()).IsError());
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35", L"Title 0.35"));
}

TEST_F(NamedStyleRequest, DeletesWhatIsOnlyOffered)
{
    // Note is still used by the object defaults and stays, while Title is only offered and goes,
    // along with its place in the standard's list. The request succeeds although it leaves one of
    // its styles behind.
    ASSERT_TRUE(Do<QVxStyleDeleteReq>(ZOxStyles{Text(L"Note"), Text(L"Title")}).IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35"));
    const auto standard = ZExStandardManager::GetCurrentStandardStyle(*document);
    EXPECT_THAT(standard->GetStyleList("TextStyles"), ElementsAre(Text(L"Note")));

    // The flag extends the deletion to what the defaults use, which is Note. Note is no longer in
    // use then, but it was not named itself, so its place in the standard protects it.
    ASSERT_TRUE(Do<QVxStyleDeleteReq>(ZOxStyles{standard->ObjectDefaults()}, true).IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35")) << "the standard offers it, and nobody asked for it to go";
    document->Undo();
    document->Undo();
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35", L"Title 0.35"));
    EXPECT_THAT(standard->GetStyleList("TextStyles"), testing::SizeIs(2));
}

TEST_F(NamedStyleRequest, ReplacesAStyleWhereverItIsUsed)
{
    // Title takes over both of Note's places, in the standard and in the object defaults, and Note
    // is removed in the same step.
    ASSERT_TRUE(Do<QVxReplaceStyleRequest>(ZOxStyles{Text(L"Note")}, Text(L"Title"), true).IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Title 0.35"));
    const auto standard = ZExStandardManager::GetCurrentStandardStyle(*document);
    // The standard offered both styles before, so replacing one by the other must not list Title
    // twice.
    EXPECT_THAT(standard->GetStyleList("TextStyles"), ElementsAre(Text(L"Title")));
    EXPECT_EQ(standard->ObjectDefaults()->GetData().entries[0].objectStyle.name, L"Title");
    EXPECT_EQ(Steps(), 1);
}

TEST_F(NamedStyleRequest, ExchangesStylesWithTheLibrary)
{
    // Changes only the size of the document's Note. No new name is passed, so it keeps its own.
    const auto change = [&](const wchar_t* size) {
        return Do<QVxUpdateStandardSubStyleRequest<ZExTextStyle>>(TQuRefCast<ZExTextStyle>(Text(L"Note")),
                                                                  ZExTextStyleData{.size = std::stod(size)});
    };
    const ZOxStyles metric{ZExStandardManager::GetCurrentStandardStyle(*document)};
    const auto inLibrary = [&] { return Text(L"Note", StylesOfLibrary)->GetValues().at(L"Size"); };
    ASSERT_TRUE(Do<QVxSaveLibraryStyleRequest>(metric).IsOk());
    // Writing to the library does not change the document, so there is nothing to undo.
    EXPECT_EQ(Steps(), 0);
    EXPECT_EQ(inLibrary(), L"0.35") << "with all that the standard names";

    change(L"0.4");
    EXPECT_EQ(Text(L"Note")->GetUpdateStatus(), ZOxStyle::DocumentChanged);
    // The second list holds the styles that may be overwritten. It is empty here, so the request
    // succeeds and leaves the library's copy alone; without that list, as below, the copy is
    // overwritten.
    ASSERT_TRUE(Do<QVxSaveLibraryStyleRequest>(ZOxStyles{Text(L"Note")}, ZOxStyles()).IsOk());
    EXPECT_EQ(inLibrary(), L"0.35") << "not named among those to overwrite";
    ASSERT_TRUE(Do<QVxSaveLibraryStyleRequest>(ZOxStyles{Text(L"Note")}).IsOk());
    EXPECT_EQ(inLibrary(), L"0.4");
    // Takes the document back to 0.35 while the library keeps 0.4, so the two differ again, this
    // time because the library is ahead.
    document->Undo();
    EXPECT_EQ(inLibrary(), L"0.4");
    EXPECT_EQ(Text(L"Note")->GetUpdateStatus(), ZOxStyle::DocumentChanged);
    ASSERT_TRUE(Do<QVxUpdateStyleRequest>(ZOxStyles{Text(L"Note")}).IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.4", L"Title 0.35"));
    // One and not two, as the step of the change to 0.4 was undone before.
    EXPECT_EQ(Steps(), 1);

    ZOxSceneDoc* const other = app.NewDocument(QOxDocument::DrawingDocument);
    const KUxStyleLink link{"Standards", L"Metric"};
    // The new drawing has no Metric of its own, so the link leads to the library's. Activating it
    // copies it into the drawing and makes it current.
    ASSERT_TRUE(other
                    ->ProcessChangeRequest(
                        *MakeCounted<QVxActivateStyleRequest>(KUxStylesManager::FindStyle(other->GetTQuDb(), link)))
                    .IsOk());
    EXPECT_THAT(NamesOf(*other), ElementsAre(L"Note 0.4", L"Title 0.35")) << "the standard came with what it names";
    EXPECT_TRUE(ZExStandardManager::GetCurrentStandardStyle(*other));
    // A single undo must take back all that came with the standard, not just the standard.
    other->Undo();
    EXPECT_THAT(NamesOf(*other), IsEmpty());
}

TEST_F(NamedStyleRequest, OffersCachedStylesInTheSameStep)
{
    ASSERT_TRUE(Do<QVxSaveLibraryStyleRequest>(ZOxStyles{Text(L"Title")}).IsOk());
    // Removes Title from the document and from the standard's list; the library's copy saved above
    // is what remains to be cached.
    ASSERT_TRUE(Do<QVxStyleDeleteReq>(ZOxStyles{Text(L"Title")}).IsOk());
    const auto standard = ZExStandardManager::GetCurrentStandardStyle(*document);
    // The deletion has already made a step, so the count is compared with this one.
    const size_t before = Steps();
    ASSERT_TRUE(Do<QVxCacheStyleRequest>(ZOxStyles{Text(L"Title", StylesOfLibrary)}).IsOk());
    // The cache request alone also puts the style back into the standard's list.
    EXPECT_THAT(standard->GetStyleList("TextStyles"), ElementsAre(Text(L"Note"), Text(L"Title")));
    EXPECT_EQ(Steps(), before + 1);
    document->Undo();
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35"));
    EXPECT_THAT(standard->GetStyleList("TextStyles"), ElementsAre(Text(L"Note")));
}

TEST_F(NamedStyleRequest, ExportsAndImports)
{
    const std::wstring file = (folder / "exported.styxml").wstring();
    const TQuRef<ZOxStyle> defaults = ZExStandardManager::GetCurrentStandardStyle(*document)->ObjectDefaults();
    ASSERT_TRUE(KUxStylesManager::ExportStyle({defaults}, file).IsOk());
    // Makes the document differ from the file, so that the import shows whether it overwrites.
    // Only the defaults were exported by name, so Note must keep 0.9.
    Text(L"Note")->SetValues({{L"Size", L"0.9"}});
    ASSERT_TRUE(Do<QVxImportStyleRequest>(file).IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.9", L"Title 0.35")) << "the defaults only use it";

    // Now Note is exported by name as well, with 0.9, and the import must bring that value back
    // over 0.5.
    ASSERT_TRUE(KUxStylesManager::ExportStyle({defaults, Text(L"Note")}, file).IsOk());
    Text(L"Note")->SetValues({{L"Size", L"0.5"}});
    ASSERT_TRUE(Do<QVxImportStyleRequest>(file).IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.9", L"Title 0.35"));
    // Only the import was a request, so one undo returns to the 0.5 that was set directly.
    document->Undo();
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.5", L"Title 0.35"));
}

TEST_F(NamedStyleRequest, EditsLayersByNameInOneStep)
{
    // The add request below names the standard, and the drawing that Replay() creates does not
    // contain it. Saved in the library, it can be found from there.
    ASSERT_TRUE(
        Do<QVxSaveLibraryStyleRequest>(ZOxStyles{ZExStandardManager::GetCurrentStandardStyle(*document)}).IsOk());
    const JOxColor red{1, 0, 0, 1};
    const auto edit = QVxCompositeRequests::CreateEditLayersCompositeRequest();
    edit->AddRequest(MakeCounted<QVxAddLayerRequest>(L"Layer 1", true, JOxColor{0, 0, 0, 1}, 0.025, 28101u, 1.0, false,
                                                     true, false,
                                                     ZExStandardManager::GetCurrentStandardStyle(*document)));
    // The parts run in the order they were added: the layer has to exist before it is renamed, and
    // all later requests address it by its new name, in either case.
    edit->AddRequest(MakeCounted<QVxRenameLayerRequest>(L"Layer 1", L"Centre"));
    edit->AddRequest(MakeCounted<QVxLayerColorRequest>(L"centre", red));
    edit->AddRequest(MakeCounted<QVxLayerVisibilityRequest>(L"Centre", false));
    edit->AddRequest(MakeCounted<QVxLayerPrintableRequest>(L"Centre", false));
    edit->AddRequest(MakeCounted<QVxLayerLineStyleRequest>(L"Centre", 0.07, 28102u, 2.0, true));
    ASSERT_TRUE(document->ProcessChangeRequest(*edit).IsOk());
    EXPECT_EQ(Steps(), 1);
    // The later requests win over the values the layer was added with: 0.07 over 0.025, 28102 over
    // 28101 and 2 over 1.
    const KUxLayerData expected{red, 0.07, 28102, 2, true, false, false, false};
    const auto layerOf = [](ZOxSceneDoc& drawing) {
        return TQuRefCast<KUxLayerStyle>(KUxStylesManager::FindStyle(drawing.GetTQuDb(), {"Layers", L"Centre"}));
    };
    EXPECT_EQ(layerOf(*document)->GetData(), expected);
    EXPECT_THAT(Offered("Layers"), ElementsAre(L"Centre"));
    EXPECT_EQ(layerOf(*Replay())->GetData(), expected);
    document->Undo();
    // The layer was created within the composite, so undoing that step removes it altogether, and
    // the standard's offer with it.
    EXPECT_FALSE(layerOf(*document));
    EXPECT_THAT(Offered("Layers"), IsEmpty());
}

TEST_F(NamedStyleRequest, EditsObjectDefaultsThroughOneComposite)
{
    Collection("Layers").AddStyle(L"Hidden");
    // Sums up the first entry as "description|text style|layer", reading the style anew by name on
    // each call.
    const auto entryOf = [&](const wchar_t* name) {
        const auto style = TQuRefCast<KUxObjectDefaultsStyle>(Collection("ObjectDefaults").GetStyleByName(name));
        const KUxObjectDefaultsStyleEntry& entry = style->GetData().entries[0];
        return style->GetStyleDescription() + L"|" + entry.objectStyle.name + L"|" + entry.layer.name;
    };
    QVxObjectDefaultsRequest picks; // of the current standard, as nothing is named
    // Each part is given the composite's address, and its empty name stands for the defaults that
    // the composite as a whole edits.
    picks.AddRequest(MakeCounted<QVxDefaultStyleRequest>(&picks, L"", "Notes", "TextStyles", L"Title"));
    picks.AddRequest(MakeCounted<QVxDefaultLayerRequest>(&picks, L"", "Notes", L"Hidden"));
    picks.AddRequest(
        MakeCounted<QVxRenameObjectDefaultsRequest>(&picks, Collection("ObjectDefaults").GetAllStyles()[0], L"Plain"));
    picks.AddRequest(MakeCounted<QVxDefaultsDescriptionRequest>(&picks, L"", L"for notes"));
    picks.NameData(L"Plain");
    ASSERT_TRUE(document->ProcessChangeRequest(picks).IsOk());
    EXPECT_EQ(entryOf(L"Plain"), L"for notes|Title|Hidden");
    EXPECT_EQ(Steps(), 1);
    EXPECT_EQ(picks.StyleData(), ZExStandardManager::GetCurrentStandardStyle(*document)->ObjectDefaults());

    QVxObjectDefaultsRequest copy;
    // Starts the new defaults as a copy of Plain. Their name is set only after the parts were
    // added and still applies to them.
    copy.AddRequest(MakeCounted<QVxAddObjectDefaultsRequest>(&copy, L"", L"Plain"));
    copy.AddRequest(MakeCounted<QVxDefaultStyleRequest>(&copy, L"", "Notes", "TextStyles", L"Note"));
    copy.NameData(L"Fancy");
    ASSERT_TRUE(document->ProcessChangeRequest(copy).IsOk());
    EXPECT_EQ(entryOf(L"Fancy"), L"for notes|Note|Hidden");
    // Changing the copy must not reach back into the original.
    EXPECT_EQ(entryOf(L"Plain"), L"for notes|Title|Hidden");

    QVxObjectDefaultsRequest wrong;
    // The defaults have a single entry, Notes, so there is no Balloons to change and the request
    // has to fail.
    wrong.AddRequest(MakeCounted<QVxDefaultStyleRequest>(&wrong, L"Plain", "Balloons", "TextStyles", L"Note"));
    EXPECT_TRUE(document->ProcessChangeRequest(wrong).IsError());
}

TEST_F(NamedStyleRequest, PurgesWhatNothingUsesInTheGivenCollections)
{
    Collection("TextStyles").AddStyle(L"Spare");
    Collection("TextStyles").AddStyle(L"Kept");
    Collection("Layers").AddStyle(L"Spare");
    const auto other = TQuRefCast<KUxObjectDefaultsStyle>(Collection("ObjectDefaults").AddStyle(L"Old"));
    Collection("TextStyles").AddStyle(L"Inner");
    // Inner is used by Old alone, and nothing uses Old.
    other->SetData({{{.name = L"Notes", .internalName = "Notes", .objectStyle = {"TextStyles", L"Inner"}}}});

    // Kept is unused as well, but is passed as a style to spare.
    const auto purge = [&](bool withSubStyles) {
        return Do<QVxPurgeStyleRequest>(std::vector<std::string>{"TextStyles", "ObjectDefaults"},
                                        ZOxStyles{Text(L"Kept")}, withSubStyles);
    };
    ASSERT_TRUE(purge(false).IsOk());
    // Title stays because the standard offers it. Inner stays because, without sub-styles, the
    // purge leaves what was used only by something it purges.
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35", L"Title 0.35", L"Kept 0.35", L"Inner 0.35"));
    EXPECT_TRUE(Collection("Layers").GetStyleByName(L"Spare")) << "nobody asked for layers";
    // Brings back the starting point, so that the second purge differs only in the flag, which now
    // makes Inner go too.
    document->Undo();
    ASSERT_TRUE(purge(true).IsOk());
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35", L"Title 0.35", L"Kept 0.35"));
}

TEST_F(NamedStyleRequest, OffersACachedStyleInTheSameStep)
{
    const auto label = Collection("TextStyles").AddStyle(L"Label");
    ASSERT_TRUE(Do<QVxSaveLibraryStyleRequest>(ZOxStyles{label}).IsOk());
    // Leaves the library's copy as the only Label.
    Collection("TextStyles").RemoveStyle(label);
    const ZOxStyles inLibrary{Text(L"Label", StylesOfLibrary)}, title{Text(L"Title")};
    const auto standard = ZExStandardManager::GetCurrentStandardStyle(*document);

    ZOxCompositChangeRequest cache(TQU_CHANGES_MODEL);
    cache.AddRequest(MakeCounted<QVxCacheStyleRequest>(inLibrary));
    // Adds the first list to the standard's offer and takes the second out. It is handed the
    // library's style, so the caching before it has to come first for the document to have a Label
    // to offer.
    cache.AddRequest(MakeCounted<QVxStandardSubStyleReq>(standard, inLibrary, title));
    ASSERT_TRUE(document->ProcessChangeRequest(cache).IsOk());
    EXPECT_TRUE(Text(L"Label"));
    EXPECT_THAT(Offered("TextStyles"), ElementsAre(L"Note", L"Label"));
    document->Undo();
    EXPECT_FALSE(Text(L"Label"));
    EXPECT_THAT(Offered("TextStyles"), ElementsAre(L"Note", L"Title"));
}

TEST_F(NamedStyleRequest, CopiesStylesOfAnotherDocument)
{
    ZOxSceneDoc* const other = app.NewDocument(QOxDocument::DrawingDocument);
    const ZOxStyles styles{ZExStandardManager::GetCurrentStandardStyle(*document)->ObjectDefaults(), Text(L"Title")};
    const auto copy = MakeCounted<QVxStyleCopyReq>(styles);
    ASSERT_TRUE(other->ProcessChangeRequest(*copy).IsOk());
    // Title was named and Note came along because the defaults use it. Their order is left open.
    EXPECT_THAT(NamesOf(*other), testing::UnorderedElementsAre(L"Title 0.35", L"Note 0.35")) << "with what they use";
    EXPECT_EQ(copy->CopyOf(styles[1])->GetStyleName(), L"Title");

    const auto again = MakeCounted<QVxStyleCopyReq>(styles);
    ASSERT_TRUE(other->ProcessChangeRequest(*again).IsOk());
    // The names exist by now, so the second request succeeds without copying, and has no copy to
    // report.
    EXPECT_FALSE(again->CopyOf(styles[1]));
}

// An assembly's dialog changes the documents that it refers to as well.
TEST_F(NamedStyleRequest, ChangesSeveralDocumentsAndLeavesOutWhatFails)
{
    using New = QVxNewStandardSubStyleRequest<ZExTextStyle>;
    ZOxSceneDoc* const other = app.NewDocument(QOxDocument::DrawingDocument);
    const auto composite = QVxCompositeRequests::CreateUpdateCompositeRequest();
    composite->SetErrorHandlingBehavior(ZOxCompositChangeRequest::LeaveOut);
    composite->AddRequest(MakeCounted<New>(L"Note", ZExTextStyleData()));
    // The second argument sends this part to another document, where the name is still free.
    composite->AddRequest(MakeCounted<New>(L"Note", ZExTextStyleData()), other);
    composite->AddRequest(MakeCounted<New>(L"Label", ZExTextStyleData()));
    ASSERT_TRUE(document->ProcessChangeRequest(*composite).IsOk());
    EXPECT_TRUE(composite->GetFirstError().IsError()) << "that name is taken";
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35", L"Title 0.35", L"Label 0.35"));
    EXPECT_THAT(NamesOf(*other), ElementsAre(L"Note 0.35"));

    // The replayed drawing is empty, so a recorded request for Note would succeed there. That only
    // Label appears shows that neither the failed part nor the one for the other document is
    // played into it.
    EXPECT_THAT(NamesOf(*Replay()), ElementsAre(L"Label 0.35"));
    // One undo in this document takes back the change in the other one too.
    document->Undo();
    EXPECT_THAT(Texts(), ElementsAre(L"Note 0.35", L"Title 0.35"));
    EXPECT_THAT(NamesOf(*other), IsEmpty());
}
} // namespace
