/*
 * Exercises the object database: references and attributes through undo and redo, the text file it
 * saves and loads, the numbers of its objects, and the lookup of interfaces. Do groups changes so
 * that TQuTxnMgr can undo and redo them as one. File tests save a small model, often change the
 * text by hand, and load it into a fresh database, since Load refuses one that is in use. A failed
 * load has to leave that database empty, and a failed save the older file intact.
 */
#include "Model.h"

#include "JAx/PostedErrors.h"
#include "Windows/Message.h"
#include "tqu/Interface.h"
#include "tqu/Resources.h"

#include <cmath>
#include <filesystem>
#include <fstream>

#include <csignal>
#include <sys/resource.h>

namespace {

class File
{
public:
    // The process number keeps test runs at the same time apart. Within one test, files with the
    // same ending share a path, so a second one needs an ending of its own.
    explicit File(const std::string& ending = {})
        : path((std::filesystem::temp_directory_path() / ("tqu" + std::to_string(getpid()))).string() + ending)
    {
    }
    // Removes a symbolic link itself, not what it leads to, and accepts that nothing is there.
    ~File() { std::filesystem::remove(path); }

    std::string Read() const
    {
        std::ifstream file(path);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    // The temporary stream is closed at the end of the statement, so the text can be read at once.
    void Write(const std::string& text) const { std::ofstream(path) << text; }

    const std::string path;
};

} // namespace

TEST(Ref, IsEmptyWhileItsTargetIsGone)
{
    TQuDatabase database;
    const TQuRef<Plate> plate = TQuNew<Plate>(database.MainSegment());
    const TQuRef<TQuIDed> base = plate;
    EXPECT_EQ(TQuRefCast<Plate>(base), plate);
    EXPECT_FALSE(TQuRefCast<Hole>(base));
    EXPECT_EQ(TQu::DatabaseOf(plate), &database);

    Do(database, [&] { TQuRefDeleteTarget(plate); });
    EXPECT_TRUE(plate == nullptr);
    EXPECT_EQ(base, plate) << "it still names the same object";
    EXPECT_FALSE(database.MainSegment().Find(1));
    // Deleting what is already gone changes nothing, so the undo below still brings back the
    // plate.
    TQuRefDeleteTarget(plate);
    TQuTxnMgr::UndoTxn();
    EXPECT_EQ(plate->width, 1);
    EXPECT_EQ(database.MainSegment().Find(1), plate);

    // With the plate now deleted outside Do, a younger object must not revive the old reference,
    // even at the same address.
    TQuRefDeleteTarget(plate);
    EXPECT_TRUE(plate.IsGone());
    const TQuRef<Plate> younger = TQuNew<Plate>(database.MainSegment()); // perhaps at the same place in memory
    EXPECT_FALSE(plate);
    EXPECT_NE(plate, younger);
}

TEST(Attribute, GoesAndComesWithItsObject)
{
    TQuDatabase database;
    const TQuRef<Plate> plate = TQuNew<Plate>(database.MainSegment());
    TQuRef<Hole> attribute;
    Do(database, [&] {
        attribute = TQuNew<Hole>(database.MainSegment());
        TQu::AddAttribute(*plate, *attribute);
        // The preview is in the transient segment, yet it goes and comes with the plate like the
        // saved attribute, hence the count of 2 at the end.
        TQu::AddAttribute(*plate, *TQuNew<Preview>(database.TransientSegment()));
    });
    EXPECT_EQ(TQu::FindAttribute<Hole>(*plate), attribute);
    TQuTxnMgr::UndoTxn();
    EXPECT_TRUE(TQu::GetAttributes(*plate).empty());
    TQuTxnMgr::RedoTxn();
    EXPECT_EQ(TQu::FindAttribute<Hole>(*plate), attribute);
    Do(database, [&] { TQuRefDeleteTarget(plate); });
    EXPECT_FALSE(attribute);
    TQuTxnMgr::UndoTxn();
    EXPECT_EQ(TQu::GetAttributes(*plate).size(), 2u);
}

TEST(File, HoldsAllSavedMembers)
{
    const File file;
    {
        TQuDatabase database;
        const TQuRef<Plate> plate = TQuNew<Plate>(database.MainSegment());
        const TQuRef<Plate> gone = TQuNew<Plate>(database.MainSegment());
        const TQuRef<Plate> transient = TQuNew<Plate>(database.TransientSegment());
        plate->width = -7;
        plate->name = L"a \"b\" \\n\n ß 𝛼 ";
        // These get the numbers 3 and 4, after plate and gone; the attribute gets 5 and the last
        // plate 6. The diameters have to come back exactly, down to 1e-300.
        plate->holes = {TQuNew<Hole>(database.MainSegment(), 0.1), TQuNew<Hole>(database.MainSegment(), 1e-300)};
        plate->notes.Set(3, L"");
        plate->notes.Set(-1, L"x y");
        // Transient objects aren't saved, so this reference is empty after loading.
        plate->next = transient;
        plate->end = 2;
        // The file itself uses the word object, and a member of that name must not be mistaken for
        // it.
        plate->object = 3;
        TQu::AddAttribute(*plate, *TQuNew<Hole>(database.MainSegment(), 5));
        TQu::AddAttribute(*plate, *TQuNew<Preview>(database.TransientSegment()));
        TQuNew<Plate>(database.MainSegment())->next = plate;
        TQuRefDeleteTarget(gone);
        ASSERT_TRUE(database.Save(file.path).IsOk());
    }
    TQuDatabase database;
    Do(database, [&] { TQuNew<Plate>(database.MainSegment()); });
    // After the undo the database holds no objects, so Load accepts it. The second Load below is
    // refused, because by then there are some.
    TQuTxnMgr::UndoTxn(kLastDoneTxn, &database);
    ASSERT_TRUE(database.Load(file.path).IsOk());
    const TQuRef<Plate> plate = database.MainSegment().FindFirst<Plate>();
    EXPECT_EQ(plate->width, -7);
    EXPECT_EQ(plate->name, L"a \"b\" \\n\n ß 𝛼 ");
    ASSERT_EQ(plate->holes.size(), 2u);
    EXPECT_EQ(plate->holes[0]->diameter, 0.1);
    EXPECT_EQ(plate->holes[1]->diameter, 1e-300);
    EXPECT_EQ(plate->notes.Get(), (std::map<int, std::wstring>{{-1, L"x y"}, {3, L""}}));
    EXPECT_FALSE(plate->next);
    EXPECT_EQ(plate->end, 2);
    EXPECT_EQ(plate->object, 3);
    EXPECT_EQ(TQu::FindAttribute<Hole>(*plate)->diameter, 5);
    EXPECT_EQ(TQu::GetAttributes(*plate).size(), 1u);
    EXPECT_EQ(TQuRefCast<Plate>(database.MainSegment().Find(6))->next, plate);
    // Numbering goes on after 6; the 2 of the deleted plate isn't given out again.
    EXPECT_EQ(TQuNew<Plate>(database.MainSegment()).GetObjID(), 7u);
    EXPECT_EQ(database.Load(file.path).GetId(), MSG_TQU_DATABASE_IN_USE);
}

TEST(File, StaysReadableWhateverItsNumbersAre)
{
    const File file;
    TQuDatabase database;
    // Infinities and NaN have no ordinary decimal form, so the reader has to cope with whatever
    // the writer puts there.
    for (const double each : {HUGE_VAL, -HUGE_VAL, std::nan("")})
        TQuNew<Hole>(database.MainSegment(), each);
    ASSERT_TRUE(database.Save(file.path).IsOk());
    TQuDatabase read;
    EXPECT_TRUE(read.Load(file.path).IsOk());
}

TEST(File, BrokenOneLeavesTheDatabaseEmpty)
{
    const File file;
    {
        TQuDatabase database;
        const TQuRef<Plate> plate = TQuNew<Plate>(database.MainSegment());
        plate->name = L"name";
        plate->holes = {TQuNew<Hole>(database.MainSegment())};
        plate->notes.Set(3, L"note");
        ASSERT_TRUE(database.Save(file.path).IsOk());
    }
    const std::string text = file.Read();
    const auto load = [&](const std::string& broken) {
        file.Write(broken);
        TQuDatabase database;
        const JAxResult result = database.Load(file.path);
        // A load is complete or has no effect: the plate and its hole, or nothing.
        EXPECT_EQ(database.MainSegment().GetObjectCount(), result.IsOk() ? 2u : 0u);
        return result.GetId();
    };
    EXPECT_EQ(load(text), 0u);
    // Cuts the file off at each length. ASSERT stops at the first wrong answer instead of
    // reporting one for each byte.
    for (size_t length = 0; length < text.size(); ++length)
        ASSERT_EQ(load(text.substr(0, length)), length ? MSG_TQU_BROKEN_FILE : MSG_TQU_EMPTY_FILE) << length;

    // The first occurrence of from is replaced by to. A result of 0 means that the file still
    // loads: an unknown member is skipped, and a missing one keeps its default.
    const struct
    {
        const char* from;
        const char* to;
        uint32_t result;
    } cases[] = {
        {"tqu 1", "tqu 2", MSG_TQU_NEWER_FILE},
        {"tqu 1", "tqu 0", MSG_TQU_BROKEN_FILE},
        {"tqu 1", "tqu one", MSG_TQU_BROKEN_FILE},
        {"tqu 1", "tqu 10000000000", MSG_TQU_BROKEN_FILE},
        {"Hole", "Slot", MSG_TQU_UNKNOWN_TYPE},
        {"object 2", "object 1", MSG_TQU_BROKEN_FILE},
        {"object 2", "object 4000000000", MSG_TQU_BROKEN_FILE}, // no longer what the plate refers to
        {"tqu 1 3", "tqu 1 4026531839", MSG_TQU_BROKEN_FILE},   // which leaves none for new objects
        {"holes 1 2", "holes 1 1", MSG_TQU_BROKEN_FILE},        // a plate is no hole
        {"holes 1 2", "holes 999999999999 2", MSG_TQU_BROKEN_FILE},
        {"width 1", "width 3000000000", MSG_TQU_BROKEN_FILE},
        {"width 1", "width one", MSG_TQU_BROKEN_FILE},
        {"\"note\"", "\"note", MSG_TQU_BROKEN_FILE},
        {" width 1 \n", "", MSG_TQU_BROKEN_FILE}, // a line was lost
        {"width 1", "height 1", 0},               // what lacks a member has its default
        {"next 0", "last 0", 0},
    };
    for (const auto& [from, to, result] : cases) {
        std::string changed = text;
        ASSERT_NE(changed.find(from), std::string::npos) << from;
        EXPECT_EQ(load(changed.replace(changed.find(from), strlen(from), to)), result) << to;
    }
    std::string noise = text;
    // One byte at a time is changed and then restored, so errors don't add up. load still checks
    // that there are two objects or none.
    for (size_t i = 0; i < noise.size(); ++i) {
        noise[i] = static_cast<char>(noise[i] ^ 0x15);
        load(noise); // whatever it answers, nothing breaks
        noise[i] = text[i];
    }
    EXPECT_EQ(TQuDatabase().Load("/no/such/file").GetId(), MSG_TQU_CANNOT_READ_FILE);
    EXPECT_EQ(TQuDatabase().Save("/no/such/file").GetId(), MSG_TQU_CANNOT_WRITE_FILE);
}

TEST(File, TellsThatItWasChangedElsewhere)
{
    const File file;
    TQuDatabase database;
    TQuNew<Plate>(database.MainSegment())->name = L"name";
    ASSERT_TRUE(database.Save(file.path).IsOk());
    std::vector<std::wstring> told;
    // Messages arrive when PumpMessages runs, so this has to outlive the loads.
    const JAxPostedErrors errors([&](const std::wstring& text) {
        told.push_back(text);
        return true;
    });
    const auto load = [&](const std::string& text) {
        file.Write(text);
        TQuDatabase read;
        EXPECT_TRUE(read.Load(file.path).IsOk()) << "what can be read isn't withheld";
        PumpMessages();
        // Returns how many messages came and empties the list for the next load.
        return std::exchange(told, {}).size();
    };
    const std::string text = file.Read();
    std::string changed = text;
    changed.replace(changed.find("width 1"), 7, "width 7");
    EXPECT_EQ(load(text), 0u);
    EXPECT_EQ(load(changed), 1u);
    // Cutting at the last space removes the checksum, so the changed width is no longer noticed.
    EXPECT_EQ(load(changed.substr(0, changed.rfind(' ')) + '\n'), 0u) << "files that people edit have no checksum";
}

TEST(File, IsDamagedWhenAnObjectLacksWhatItNeeds)
{
    const File file;
    {
        TQuDatabase database;
        // The right side of an assignment is evaluated first, so the plate is number 1 and the
        // label refers to "plate 1".
        TQuNew<Label>(database.MainSegment())->plate = TQuNew<Plate>(database.MainSegment());
        ASSERT_TRUE(database.Save(file.path).IsOk());
    }
    const std::string text = file.Read();
    EXPECT_TRUE(TQuDatabase().Load(file.path).IsOk());
    // An empty reference and a missing one both count as damage here, because a label needs its
    // plate.
    for (const char* broken : {"plate 0", "blade 1"}) {
        std::string changed = text;
        file.Write(changed.replace(text.find("plate 1"), strlen(broken), broken));
        EXPECT_EQ(TQuDatabase().Load(file.path).GetId(), MSG_TQU_BROKEN_FILE) << broken;
    }
}

// Transcripts name objects by their numbers.
TEST(Numbers, StayTheSameWhateverHelpersThereAre)
{
    const File file;
    TQuDatabase database;
    TQuSegment& segment = database.MainSegment();
    TQuNew<Plate>(segment);
    uint32_t dropped = 0;
    // The helper is created and undone, but its number stays reserved.
    Do(database, [&] { dropped = TQuNew<Settings>(segment).GetObjID(); });
    TQuTxnMgr::UndoTxn(kLastDoneTxn, &database);
    EXPECT_FALSE(segment.FindHelper<Settings>());
    const TQuRef<Settings> settings = TQuNew<Settings>(segment);
    EXPECT_NE(settings.GetObjID(), dropped) << "redo can bring it back";
    EXPECT_EQ(segment.FindHelper<Settings>(), settings);
    // Helpers are numbered apart: the second plate gets 2 although two helpers were made before
    // it.
    EXPECT_EQ(TQuNew<Plate>(segment).GetObjID(), 2u);
    EXPECT_THROW(TQuNewFixed<Plate>(segment, 2), std::logic_error);
    EXPECT_EQ(segment.GetObjectCount(), 3u);

    ASSERT_TRUE(database.Save(file.path).IsOk());
    TQuDatabase read;
    ASSERT_TRUE(read.Load(file.path).IsOk());
    EXPECT_EQ(read.MainSegment().FindHelper<Settings>().GetObjID(), settings.GetObjID());
    // Both sequences go on after loading, each from its own last number.
    EXPECT_EQ(TQuNew<Settings>(read.MainSegment()).GetObjID(), settings.GetObjID() + 1);
    EXPECT_EQ(TQuNew<Plate>(read.MainSegment()).GetObjID(), 3u);
}

TEST(File, KeepsTheLinkThatLeadsToIt)
{
    const File file, link(".link"), inner(".inner");
    std::filesystem::create_symlink(inner.path, link.path);
    // A relative target is looked up from the directory of the link that holds it. So link leads
    // to inner by a full path, and inner to file by its name alone.
    std::filesystem::create_symlink(std::filesystem::path(file.path).filename(), inner.path); // beside the link
    TQuDatabase database;
    for (const char* content : {"", "older"}) { // into a file that isn't there yet, and over one
        if (*content)
            file.Write(content);
        ASSERT_TRUE(database.Save(link.path).IsOk());
        // Replacing the path given to Save would turn the link into an ordinary file; both links
        // have to stay, with the text in the file at their end.
        EXPECT_TRUE(std::filesystem::is_symlink(link.path));
        EXPECT_TRUE(std::filesystem::is_symlink(inner.path));
        EXPECT_TRUE(file.Read().starts_with("tqu")) << content;
    }
}

TEST(File, StaysWhenTheDiskIsFull)
{
    const File file;
    file.Write("older");
    TQuDatabase database;
    // Long enough to pass the limit of 4096 bytes set below.
    TQuNew<Plate>(database.MainSegment())->name = std::wstring(100'000, L'x');

    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    // Only the soft limit is lowered, because a process may raise it again up to the hard one.
    const rlimit full{4096, limit.rlim_max};
    // By default this signal ends the process; ignored, it lets the write fail with an error that
    // Save can report.
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &full);
    const JAxResult result = database.Save(file.path);
    // Limit and handler are restored before the first check, so that a failure can't leave them in
    // force for other tests.
    setrlimit(RLIMIT_FSIZE, &limit);
    std::signal(SIGXFSZ, handler);

    EXPECT_EQ(result.GetId(), MSG_TQU_CANNOT_WRITE_FILE);
    EXPECT_NE(result.GetString().find(L"too large"), std::wstring::npos) << "the user is told why";
    EXPECT_EQ(file.Read(), "older");
    // The unfinished text must not stay beside the old file.
    EXPECT_FALSE(std::filesystem::exists(file.path + ".new"));
}

namespace {

constexpr JAxGUID kGuid = JAxGUID::FromName("QOxCounter");

struct QOxCounter : QOxInterface
{
    virtual int Count() const = 0;
};

// The base class registers the object for the whole process under kGuid and takes it back when the
// object is destroyed.
struct StaticCounter : QOxCounter, TQuStaticInterface
{
    StaticCounter() : TQuStaticInterface(kGuid) {}
    int Count() const override { return 1; }
};

// Has the same GUID as StaticCounter but belongs to one database; the different counts tell which
// one was found.
struct DatabaseCounter : QOxCounter, TQuInterface
{
    explicit DatabaseCounter(TQuDatabase& database) : TQuInterface(database, kGuid) {}
    int Count() const override { return 2; }
};

} // namespace

TEST(Interface, IsFoundWhereItWasRegistered)
{
    TQuDatabase other;
    std::optional<DatabaseCounter> late;
    {
        const StaticCounter process;
        TQuDatabase database;
        const DatabaseCounter counter(database);
        const TQuRef<Plate> plate = TQuNew<Plate>(database.MainSegment());
        EXPECT_EQ(TQu::StaticInterfaceSet().Find<QOxCounter>(kGuid)->Count(), 1);
        EXPECT_EQ(TQu::InterfaceSet(database).Find<QOxCounter>(kGuid)->Count(), 2);
        // An object leads to the interfaces of its database, and an empty reference to none.
        EXPECT_EQ(TQu::InterfaceSet(plate).Find<QOxCounter>(kGuid)->Count(), 2);
        EXPECT_FALSE(TQu::InterfaceSet(other).Find(kGuid));
        EXPECT_FALSE(TQu::InterfaceSet(TQuRef<Plate>()).Find(kGuid));
        EXPECT_FALSE(database.Interfaces().Find(JAxGUID::FromName("QOxMissing")));
        // Declared outside the block, it is destroyed after its database and must not reach into
        // it then.
        late.emplace(database); // outlives its database
    }
    EXPECT_FALSE(TQu::StaticInterfaceSet().Find(kGuid));
}
