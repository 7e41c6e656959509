// Named styles, with a class of their own: sizes, each of which can refer to another one.
#include "KU/DocumentStyles.h"
#include "KU/GlobalStylesManager.h"
#include "KU/Resources.h"
#include "KU/StyleRecords.h"
#include "Ze/TextStyle.h"
#include "tqu/TxnMgr.h"
#include "tqu/ValueImpl.h"

#include <fstream>

namespace {
using testing::ElementsAre;

// The comparison is defaulted, so two sizes are equal only if width, steps and link all are.
struct SizeData
{
    double width = 1;
    std::vector<double> steps;
    KUxStyleLink text{KUxStylesManager::c_TextStyleCollection, {}};

    bool operator==(const SizeData&) const = default;
    // The one list of fields for whatever visitor comes as Fields. The names given here are the
    // keys that SetValues and GetValues use in the tests, so renaming one changes both.
    template <class Fields> friend void KUxStyleFields(Fields& fields, SizeData& data)
    {
        fields(L"Width", data.width);
        fields(L"Steps", data.steps);
        fields(L"Text", data.text);
    }
};

class SizeStyle : public KUxStyleOf<SizeData>
{
    TQU_META(SizeStyle)

public:
    // This is the name under which the fixture asks the styles manager for its collection of
    // sizes.
    static const char* GetInternalStylesCollectionNameStatic() { return "TestSizes"; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
};
} // namespace

TQU_META_IMPL(SizeStyle, ZOxStyle)

namespace {
// Constructed with the other globals, before any test runs.
const KUxStyleClassFor<SizeStyle> s_class(0);

std::vector<std::wstring> NamesOf(const ZOxStylesCollection& collection, int filter)
{
    std::vector<std::wstring> names;
    for (const TQuRef<ZOxStyle>& style : collection.GetAllStyles(filter))
        names.push_back(style->GetStyleName());
    return names;
}

// Gives each test a database of its own and a library folder of its own. The library itself is the
// one global instance, so the destructor has to detach it from the folder again, or the next user
// of the library would find it pointing at a deleted one.
class Styles : public testing::Test
{
protected:
    Styles()
    {
        std::filesystem::create_directory(folder);
        library.SetFolder(folder.wstring());
    }
    ~Styles() override
    {
        library.SetFolder({});
        std::filesystem::remove_all(folder);
    }

    // Runs a change as one transaction, so that a single UndoTxn takes all of it back. A failed
    // ASSERT in here returns from Do only; the calling test goes on, which is why callers check
    // what the change produced.
    template <class Change> void Do(const Change& change)
    {
        uint32_t id = 0;
        ASSERT_TRUE(TQuTxnMgr::StartTxn(&database, L"Change", id).IsOk());
        change();
        ASSERT_TRUE(TQuTxnMgr::CommitTxn(id).IsOk());
    }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("styles" + std::to_string(getpid()));
    KUxGlobalStylesManager& library = KUxGlobalStylesManager::GetInstance();
    // Has to stand before the two collections: their initializers use it, and it is destroyed
    // after them.
    TQuDatabase database;
    const TQuRef<ZOxStylesCollection> texts =
        KUxStylesManager::Of(database).GetStylesCollection(KUxStylesManager::c_TextStyleCollection);
    const TQuRef<ZOxStylesCollection> sizes = KUxStylesManager::Of(database).GetStylesCollection("TestSizes");
};

TEST_F(Styles, ComeAndGoWithoutShiftingTheNumbersOfOtherObjects)
{
    TQuRef<ZOxStyle> note, title;
    // Blanks around a name are dropped. Names that differ only in case count as the same, so NOTE
    // is refused below, as is a name of blanks alone.
    Do([&] { note = texts->AddStyle(L" Note "); });
    ASSERT_TRUE(note);
    EXPECT_EQ(note->GetStyleName(), L"Note");
    EXPECT_FALSE(texts->AddStyle(L"NOTE"));
    EXPECT_FALSE(texts->AddStyle(L"  "));
    ASSERT_TRUE(TQuTxnMgr::UndoTxn().IsOk());
    EXPECT_TRUE(NamesOf(*texts, StylesOfDocument).empty());

    Do([&] { title = texts->AddStyle(L"Title"); }); // while the other one could still come back
    EXPECT_THAT(NamesOf(*texts, StylesOfDocument), ElementsAre(L"Title"));
    // The number of the new style must lead to that style, not to another object.
    EXPECT_EQ(database.MainSegment().Find(title.GetObjID()), title);
    EXPECT_EQ(KUxDocumentStyles::Need(database).GetObjID(), 1u);
}

TEST_F(Styles, KnowWhatTheyUseAndWhatUsesThem)
{
    const TQuRef<ZOxStyle> note = texts->AddStyle(L"Note"), size = sizes->AddStyle(L"Large");
    // The first number of Steps is the count: "2 1 0.5" means two steps, 1 and 0.5. The link finds
    // the style Note although it is written in lower case.
    ASSERT_TRUE(size->SetValues({{L"Text", L"note"}, {L"Width", L"2.5"}, {L"Steps", L"2 1 0.5"}}));
    EXPECT_THAT(size->GetSubStyles(), ElementsAre(note));
    EXPECT_THAT(note->GetUsers(), ElementsAre(size));
    EXPECT_FALSE(note->IsDeleteable());
    EXPECT_THAT(TQuRefCast<SizeStyle>(size)->GetData().steps, ElementsAre(1, 0.5));

    // Values are taken all together or not at all: since "wide" is no number, the empty Text isn't
    // taken over either.
    EXPECT_FALSE(size->SetValues({{L"Text", L""}, {L"Width", L"wide"}}));
    EXPECT_EQ(size->GetValues().at(L"Text"), L"note");

    // Renaming a style also rewrites the links to it. Until then a link keeps the spelling it was
    // given, so undoing brings back "note" and not "Note".
    Do([&] { ASSERT_TRUE(texts->RenameStyle(*note, L"Remark")); });
    EXPECT_EQ(size->GetValues().at(L"Text"), L"Remark");
    ASSERT_TRUE(TQuTxnMgr::UndoTxn().IsOk());
    EXPECT_EQ(size->GetValues().at(L"Text"), L"note");
    texts->AddStyle(L"Title");
    // A style named Title exists, and case makes no difference here either.
    EXPECT_FALSE(texts->RenameStyle(*note, L"title"));
}

TEST_F(Styles, AreSavedWithTheDocument)
{
    const std::string file = (folder / "document").string();
    const TQuRef<ZOxStyle> note = texts->AddStyle(L"Note");
    // The quotes within the font name have to survive saving and loading.
    note->SetValues({{L"Size", L"0.7"}, {L"Font", L"Arial \"Narrow\""}, {L"Description", L"of rooms"}});
    texts->SetDefaultStyle(note);
    ASSERT_TRUE(database.Save(file).IsOk());

    TQuDatabase opened;
    ASSERT_TRUE(opened.Load(file).IsOk());
    const TQuRef<ZOxStylesCollection> collection = KUxStylesManager::Of(opened).GetStylesCollection("TextStyles");
    const TQuRef<ZOxStyle> read = collection->GetStyleByName(L"Note");
    ASSERT_TRUE(read);
    EXPECT_EQ(read->GetValues(), note->GetValues());
    EXPECT_EQ(collection->GetDefaultStyle(), read);
    EXPECT_TRUE(collection->AddStyle(L"Title")) << "with an id of its own";
    EXPECT_THAT(NamesOf(*collection, StylesOfDocument), ElementsAre(L"Note", L"Title"));
}

TEST_F(Styles, ThatAreMissingMakeTheDocumentDamaged)
{
    const std::string file = (folder / "document").string();
    // The piece of the saved text that refers to the style by its id; an id of 2 would give
    // "styles 1 2". It is replaced by a reference to object 0, which loading must refuse.
    const std::string link = "styles 1 " + std::to_string(texts->AddStyle(L"Note")->GetObjID());
    ASSERT_TRUE(database.Save(file).IsOk());
    std::ifstream saved(file, std::ios::binary);
    // The whole text is in memory before the same file is opened for writing, which empties it.
    std::string text(std::istreambuf_iterator<char>(saved), {});
    const size_t place = text.find(link);
    // Without this stop, replace would throw std::out_of_range for a place that wasn't found.
    ASSERT_NE(place, std::string::npos);
    std::ofstream(file, std::ios::binary) << text.replace(place, link.size(), "styles 1 0");
    EXPECT_TRUE(TQuDatabase().Load(file).IsError());
}

TEST_F(Styles, TellHowDocumentAndLibraryDiffer)
{
    const TQuRef<ZOxStyle> note = texts->AddStyle(L"Note");
    EXPECT_EQ(note->GetReferenceStatus(), ZOxStyle::OnlyInDocument);
    EXPECT_EQ(note->GetPurgeCheck(), ZOxStyle::LostWhenPurged);
    ASSERT_TRUE(library.SaveStyles({note}).IsOk());
    // Records the values on which document and library agree. The update status depends on which
    // side has moved away from them since.
    note->NoteInStep(note->GetValues());
    EXPECT_EQ(note->GetReferenceStatus(), ZOxStyle::InBoth);
    EXPECT_EQ(note->GetPurgeCheck(), ZOxStyle::SafeToPurge);

    // Sets the size on both sides and returns the resulting status. The results below fit 0.35 as
    // the agreed size: 0.4 against 0.35 is a change in the document, 0.35 against 0.5 one in the
    // library, and 0.4 against 0.5 one in both. With 0.5 on both sides there is nothing to update,
    // although both have moved.
    const auto change = [&](const wchar_t* own, const wchar_t* theirs) {
        note->SetValues({{L"Size", own}});
        library.GetStylesCollection("TextStyles")->GetStyleByName(L"Note")->SetValues({{L"Size", theirs}});
        return note->GetUpdateStatus();
    };
    EXPECT_EQ(change(L"0.35", L"0.35"), ZOxStyle::NoChanges);
    EXPECT_EQ(change(L"0.4", L"0.35"), ZOxStyle::DocumentChanged);
    EXPECT_EQ(change(L"0.35", L"0.5"), ZOxStyle::LibraryChanged);
    EXPECT_EQ(change(L"0.4", L"0.5"), ZOxStyle::BothChanged);
    EXPECT_EQ(change(L"0.5", L"0.5"), ZOxStyle::NoChanges);

    library.SaveStyles({texts->AddStyle(L"Title")});
    // Title is now in the library only. It can still be found by name and is listed for both
    // places, but it isn't cached in the document.
    texts->RemoveStyle(texts->GetStyleByName(L"Title"));
    EXPECT_THAT(NamesOf(*texts, StylesOfBoth), ElementsAre(L"Note", L"Title"));
    EXPECT_THAT(NamesOf(*texts, StylesOfDocument), ElementsAre(L"Note"));
    EXPECT_FALSE(texts->GetStyleByName(L"Title")->IsCached());
}

TEST_F(Styles, OfAFileThatCantBeReadChangeNothing)
{
    const std::filesystem::path file = folder / "TextStyles.xml";
    const TQuRef<ZOxStyle> note = texts->AddStyle(L"Note");
    // Each text with the message that saving over it must give. One bad style spoils the whole
    // file: in the second text A is readable, yet it isn't listed because the size of B is no
    // number. A version that is too high has a message of its own, unlike one that can't be read.
    const std::pair<const char*, uint32_t> cases[] = {
        {"", MSG_KU_BROKEN_STYLES},
        {"<Styles><TextStyles><Style Name='A'/><Style Name='B' Size='big'/></TextStyles></Styles>",
         MSG_KU_BROKEN_STYLES},
        {"<Styles><TextStyles><Style Name='A'/></TextStyles>", MSG_KU_BROKEN_STYLES},
        {"<Styles><TextStyles><Style/></TextStyles></Styles>", MSG_KU_BROKEN_STYLES},
        {"<Styles Version='one'><TextStyles><Style Name='A'/></TextStyles></Styles>", MSG_KU_BROKEN_STYLES},
        {"<Styles Version='2'><TextStyles><Style Name='A'/></TextStyles></Styles>", MSG_KU_NEWER_STYLES},
    };
    for (const auto& [text, told] : cases) {
        std::ofstream(file) << text;
        // Makes the library forget what it holds, so that it reads the text just written.
        library.Unload();
        EXPECT_THAT(NamesOf(*texts, StylesOfLibrary), ElementsAre()) << text;
        EXPECT_EQ(library.SaveStyles({note}).GetId(), told) << "it would lose what a person could still repair";
        // The refused save must have left the file exactly as it was.
        std::ifstream read(file);
        EXPECT_EQ(std::string(std::istreambuf_iterator<char>(read), {}), text);
    }

    // What another session saves in the meantime stays.
    std::ofstream(file) << "<Styles><TextStyles><Style Name='Theirs'/></TextStyles></Styles>";
    library.Unload();
    EXPECT_TRUE(library.SaveStyles({note}).IsOk());
    // Unloading once more makes the names come from the saved file and not from memory.
    library.Unload();
    EXPECT_THAT(NamesOf(*texts, StylesOfLibrary), ElementsAre(L"Theirs", L"Note"));
}
} // namespace
