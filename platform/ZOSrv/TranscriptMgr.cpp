/*
 * Writes what happens to documents as lines of text, and carries such lines out again. While
 * recording, a request's line goes through WriteLine, which puts the declarations and the notes
 * about windows and sketches before it, and Append flushes it to the file. Replay reads a whole
 * file, and ReplayLine either calls the method for a note or makes a request and has the document
 * process it. Lines call documents by numbers, which lead to the serial numbers of open documents
 * through m_documents or, during a replay, through m_replay. Nested groups and replays swap
 * m_group or m_replay and put the outer one back.
 */
#include "ZOSrv/TranscriptMgr.h"

#include "JAx/Message.h"
#include "JAx/String.h"
#include "KU/Document.h"
#include "KU/GlobalStylesManager.h"
#include "Windows/System/Path.h"
#include "ZOSrv/App.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/ReplayedFiles.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptLine.h"
#include "ZOSrv/Util.h"
#include "ky/Component/Component.h"
#include "ky/Sketch/ProfileMemory.h"
#include "tqu/TxnMgr.h"

#include <algorithm>
#include <ctime>
#include <ranges>
#include <set>
#include <stdexcept>

using namespace transcript;

namespace {
namespace fs = std::filesystem;

// Words that stand where a request has its name.
constexpr std::wstring_view kDocument = L"#document"; // declares a document's number: its type and its file follow
constexpr std::wstring_view kSaving = L"#saved";      // into that file, by whose name others ask for the document
constexpr std::wstring_view kDropping = L"#dropped";  // it was closed, and what wasn't saved is gone
constexpr std::wstring_view kFront = L"#front";       // its window is in front from now on
constexpr std::wstring_view kSketch = L"#sketch";     // the user draws in that one, or in none any more
constexpr std::wstring_view kRenewal = L"#renewed"; // the user has let that file be made anew, though he had changed it
// What stands between these two becomes a single request when replayed. Groups may lie within
// groups, so MakeRequest counts levels to find the matching end.
constexpr std::wstring_view kBeginGroup = L"#begin";
constexpr std::wstring_view kEndGroup = L"#end";

// Folders that each user has somewhere else, by the names that stand for them.
std::vector<std::pair<std::wstring_view, std::wstring>> GetKnownFolders()
{
    // StringFromFile and GetPath both go through this list from the top, so the first folder that
    // fits is the one that counts in either direction.
    std::vector<std::pair<std::wstring_view, std::wstring>> folders = {
        {L"<Styles>/", KUxGlobalStylesManager::GetInstance().GetFolder()},
        {L"<Templates>/", KAxUtil::GetPreferences()->GetFilePreferences()->GetTemplateDir()},
    };
    // A folder that isn't set must not take part: GetPath would turn "<Templates>/a" into a bare
    // "a" instead of going on to the transcript's own folder.
    std::erase_if(folders, [](const auto& each) { return each.second.empty(); });
    return folders;
}

// Lines that only tell something to people. Replay passes over them.
bool IsRemark(std::wstring_view line)
{
    // WriteLine lets these through without an end mark.
    return line.starts_with(L"'--");
}
} // namespace

// Documents are remembered by serial number and looked up anew each time, so one that has been
// closed meanwhile gives null and not a dangling pointer.
static ZOxSceneDoc* FindBySerial(uint64_t serial) // null when it has closed
{
    const ZOxApp* app = ZOxApp::Get();
    return app ? app->FindDocument([&](const ZOxSceneDoc& document) { return document.GetSerial() == serial; })
               : nullptr;
}

// The state of one replay. A replay that starts within another gets its own, so numbers, kept
// documents and permissions of the two don't mix.
struct ZOxTranscriptMgr::Replaying
{
    explicit Replaying(std::filesystem::path beside) : folder(std::move(beside)), files(folder) {}

    // Filled by KeepForReplay. A number that is declared again leads to the new document from then
    // on.
    std::map<int, uint64_t> documents; // their serial numbers
    struct Shown
    {
        int original; // the number of its document
        std::wstring modelState;
    };
    std::map<int, Shown> shown; // components in other model states, which are looked up each time
    uint64_t first = 0;         // takes the lines of the first document, if it is of the same kind; 0: none does
    std::filesystem::path folder;
    // Need() gives the path to write for a recorded file, and Find() the path to read when later
    // lines name that file.
    ZOxReplayedFiles files; // that are saved on the way
    // Its documents stay open, though nobody may show them any more.
    std::map<uint64_t, std::shared_ptr<const void>> keepers;
    // Saving and dropping are refused for these, so the lines can't overwrite or discard what the
    // user had open.
    std::set<uint64_t> ofUser;            // that were open before
    std::map<uint64_t, uint32_t> nextIds; // of documents that it hasn't changed yet: what was the next one before
    // Files that AllowWriting has let through, so the question comes once for each path in a
    // replay.
    std::set<std::filesystem::path> written;
    // WasRenewed takes an entry out when it finds it, so each permission serves one renewal.
    std::set<std::filesystem::path> renewed;          // that the lines let be made anew next
    // PassEarlierStep adds an entry when such a step is undone or redone, and takes it out when
    // the same step is passed back.
    std::map<int, std::vector<uint64_t>> passedSteps; // by their numbers, with the documents that differ by them
    std::map<int, TQuRef<KYxPlanarSketch>> sketches;  // in which the lines draw, by their documents
    // The old sketch is released before the new one is marked. If both are the same, it ends up
    // marked, which the other order would undo.
    void Enter(int document, const TQuRef<KYxPlanarSketch>& sketch)
    {
        if (const TQuRef<KYxPlanarSketch> before = std::exchange(sketches[document], sketch))
            before->SetVisited(false);
        if (sketch)
            sketch->SetVisited(true);
    }
    // False while any passed step lists the document. The model then isn't the one the lines were
    // recorded on, so changes and saving are refused.
    bool IsAsRecorded(uint64_t document) const
    {
        return std::ranges::none_of(passedSteps,
                                    [&](const auto& step) { return std::ranges::count(step.second, document); });
    }

    // Lines that are no requests, by the words that stand where those have their names. The number is the document's.
    using Note = JAxResult (Replaying::*)(ZOxTranscriptMgr& transcript, int number, const std::wstring& line);
    // The methods found here are called through a member pointer on the current Replaying, with
    // the transcript passed along because the lookups of arguments and documents belong to it.
    static Note FindNote(std::wstring_view word); // null for a request
    JAxResult Declare(ZOxTranscriptMgr& transcript, int number, const std::wstring& line);
    JAxResult Renew(ZOxTranscriptMgr& transcript, int number, const std::wstring& line);
    JAxResult BringToFront(ZOxTranscriptMgr& transcript, int number, const std::wstring& line);
    JAxResult EnterSketch(ZOxTranscriptMgr& transcript, int number, const std::wstring& line);
    JAxResult Drop(ZOxTranscriptMgr& transcript, int number, const std::wstring& line);
    JAxResult Save(ZOxTranscriptMgr& transcript, int number, const std::wstring& line);
};

// The requests of a group, each made when its turn comes: it may refer to what those before it made.
class ZOxReplayedGroup : public ZOxCompositChangeRequest
{
public:
    // The lines are kept as text and not as requests, since an object that a later line names may
    // not exist until an earlier one has run.
    ZOxReplayedGroup(ZOxTranscriptMgr& transcript, std::wstring name, std::vector<std::wstring> lines)
        : ZOxCompositChangeRequest(TQU_CHANGES_MODEL), m_transcript(transcript), m_name(std::move(name)),
          m_lines(std::move(lines))
    {
    }

    std::wstring GetRequestIdentityString() const override { return m_name; }

    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        // The loop has no step of its own: ReplayLine and MakeRequest move i on, past one line or
        // past a whole inner group.
        for (size_t i = 0; i < m_lines.size();) {
            const std::optional<LineHead> head = ReadHead(m_lines[i]);
            if (head && head->name == kSketch) { // of a component, entered or left before
                if (JAxResult error = m_transcript.ReplayLine(m_lines, i); error.IsError())
                    return error;
                continue;
            }
            // A line whose head can't be read keeps the group's document, so that MakeRequest gets
            // to report it as incomplete. Otherwise each line has its own target, as a group may
            // touch several documents.
            ZOxSceneDoc* const target = head ? m_transcript.FindDocument(head->document) : document;
            if (!target)
                return JAxResult(MSG_ZO_TRANSCRIPT_NO_OBJECT, {std::to_wstring(head->document)});
            SmartPtr<ZOxChangeRequest> request;
            JAxResult result = m_transcript.MakeRequest(m_lines, i, request, target);
            if (result.IsOk())
                result = request->Execute(target);
            if (result.IsError())
                return result;
            // Added only once it has succeeded, together with the document it ran on. The first
            // failure ends the group and is returned.
            AddRequest(request, target);
        }
        return JAxResult::Ok();
    }

private:
    ZOxTranscriptMgr& m_transcript;
    std::wstring m_name;
    std::vector<std::wstring> m_lines;
};

ZOxTranscriptMgr::ZOxTranscriptMgr() = default;
ZOxTranscriptMgr::~ZOxTranscriptMgr() = default;

// What the outlines become that the user draws depends on when he leaves the sketch. Behind the end marker it is only
// computed while he is there.
std::wstring ZOxTranscriptMgr::TellVisit(ZOxSceneDoc& document, int number)
{
    const QVxCommandCtx* const context = document.FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch);
    const TQuRef<KYxPlanarSketch> sketch = context ? context->GetSketch() : nullptr;
    // Sketches that are neither truncated nor in need of the profile memory don't depend on
    // visits, so the transcript says nothing of them.
    const bool isNeeded = sketch && (sketch->IsTruncated() || KYxProfileMemory::IsNeededFor(*sketch));
    const uint32_t visit = isNeeded ? KYxProfileMemory::FindVisit(*sketch) : 0;
    std::wstring name, line;
    // The last visit told is kept for each document, with 0 for none, so only changes make a line.
    // For visits 0, 4, 4, 0 the first gives nothing, the second a line with the sketch, the third
    // nothing and the last a line without one. The new value is stored even if the sketch can't be
    // named.
    if (std::exchange(m_toldVisits[document.GetSerial()], visit) == visit ||
        (visit && StringFromRef(sketch, name).IsError()))
        return {};
    line = std::to_wstring(number);
    AppendWord(line, kSketch);
    // Without this argument EnterSketch takes the line to mean that the sketch was left.
    if (visit)
        AppendArgument(line, L"Sketch", name);
    Complete(line);
    return line;
}

// --- Recording -----------------------------------------------------------------------------------------------------

JAxResult ZOxTranscriptMgr::Init(const std::filesystem::path& folder, std::wstring_view name)
{
    std::wstring fileName(name);
    // A name made from local time has 8 + 1 + 6 digits and dash, and 4 characters for the
    // extension: 19 in all, so 32 leave room for the closing null.
    if (fileName.empty()) {
        wchar_t text[32];
        const std::time_t now = std::time(nullptr);
        std::wcsftime(text, std::size(text), L"%Y%m%d-%H%M%S.txt", std::localtime(&now));
        fileName = text;
    }
    return Record(folder / ToPath(fileName));
}

JAxResult ZOxTranscriptMgr::Record(const std::filesystem::path& file)
{
    // Ends an earlier recording first, so that numbers and lines of the old file don't get into
    // the new one. If the new file can't be opened, recording therefore stays off.
    Stop();
    m_file.open(file, std::ios::trunc);
    if (!m_file)
        return JAxResult(MSG_ZO_TRANSCRIPT_NOT_WRITTEN, {FromPath(file)});
    m_path = file;
    m_isRecording = true;
    // Lists the steps made before the recording, the done ones and then the undone ones, each
    // reversed. With done steps 5, 6, 7 and undone steps 9, 8 the list is 7, 6, 5, 8, 9. Lines can
    // then name a step by its place, which doesn't depend on its id in this session.
    for (const auto& steps : {TQuTxnMgr::GetDoneTxns(), TQuTxnMgr::GetUndoneTxns()}) // those that come next first
        std::ranges::transform(steps | std::views::reverse, std::back_inserter(m_earlierSteps), &TQuTxn::GetId);
    // Documents with undone steps get their next object id noted, which Declare writes as nextId.
    // BeginChanges uses it to bring the replayed document's ids into line, because later lines
    // name new objects by their ids.
    for (const TQuTxn* undone : TQuTxnMgr::GetUndoneTxns())
        for (const TQuDatabase* each : undone->GetTouched())
            if (const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(each))
                m_nextIds[document->GetSerial()] = each->MainSegment().GetNextId();
    return JAxResult::Ok();
}

void ZOxTranscriptMgr::Stop()
{
    // Must come first: it needs the open file and the list of documents, both of which go in the
    // next lines.
    NoteFront();
    m_file.close();
    // Closing a stream that has no open file sets its fail bit, and a failed write leaves one too.
    // Neither may stay for the next recording.
    m_file.clear();
    m_lines.clear();
    m_documents.clear();
    m_front = 0;
    m_earlierSteps.clear();
    m_nextIds.clear();
    m_toldVisits.clear();
    // The templates in m_templates stay, since they belong to documents that may be open still
    // when the next recording starts.
    m_isRecording = false;
}

// Counts from 1, so that 0 can mean a step made during the recording or an unknown one. In the
// list 7, 6, 5, 8, 9 step 7 gives 1 and step 8 gives 4.
int ZOxTranscriptMgr::FindEarlierStep(uint32_t transaction) const
{
    const auto found = std::ranges::find(m_earlierSteps, transaction);
    return found == m_earlierSteps.end() ? 0 : int(found - m_earlierSteps.begin()) + 1;
}

// The order of what it writes matters to a replay: first the declarations of new numbers, then the
// window in front, then the sketch that is being visited, and the line itself last.
JAxResult ZOxTranscriptMgr::WriteLine(const std::wstring& line)
{
    if (!IsComplete(line) && !IsRemark(line))
        return JAxResult(MSG_ZO_TRANSCRIPT_LINE_INCOMPLETE);
    // A group only collects here. Declarations and notes wait until WriteGroup sends the finished
    // lines through this method again.
    if (m_group) {
        m_group->push_back(line);
        return JAxResult::Ok();
    }
    // The flag is set before Declare runs, so a document is declared once even if more lines are
    // written on the way.
    for (Document& document : m_documents) // each before the first line that names it
        if (!std::exchange(document.isDeclared, true))
            if (JAxResult error = Declare(document); error.IsError())
                return error;
    NoteFront();
    const std::optional<LineHead> head = ReadHead(line);
    // A remark or a line without a document leads to number 0, which no entry has since numbers
    // start at 1, and so no sketch is told for it.
    const auto changed = std::ranges::find(m_documents, head ? head->document : 0, &Document::number);
    if (ZOxSceneDoc* const document = changed == m_documents.end() ? nullptr : FindBySerial(changed->serial))
        if (const std::wstring visit = TellVisit(*document, changed->number); !visit.empty())
            if (JAxResult error = Append(visit); error.IsError())
                return error;
    return Append(line);
}

// The kinds exclude one another and are tested in a fixed order: model state, file, template,
// sheet metal. ReplayDocument asks for them in that same order, so the two must be changed
// together.
JAxResult ZOxTranscriptMgr::Declare(const Document& document)
{
    std::wstring line = std::to_wstring(document.number);
    AppendWord(line, kDocument);
    AppendArgument(line, L"type", FormatNumber(document.type));
    // Only for documents marked as opened again: without a window here, the replay must load them
    // but not show them.
    if (const ZOxSceneDoc* open = document.isOpenedAgain ? FindBySerial(document.serial) : nullptr;
        open && !open->GetFirstViewPosition())
        AppendArgument(line, L"unseen", L"1");
    if (document.original) {
        AppendArgument(line, L"of", FormatNumber(document.original));
        AppendArgument(line, L"modelState", document.modelState);
    } else if (!document.file.empty())
        AppendArgument(line, L"file", document.file);
    else if (!document.fromTemplate.empty())
        AppendArgument(line, L"template", document.fromTemplate);
    else if (document.isSheetMetal)
        AppendArgument(line, L"sheetMetal", L"1");
    if (!document.original && document.file.empty()) // a replay makes it as the user has made it
        m_front = document.serial;
    if (const auto next = m_nextIds.find(document.serial); next != m_nextIds.end())
        AppendArgument(line, L"nextId", FormatNumber(next->second));
    Complete(line);
    return Append(line);
}

JAxResult ZOxTranscriptMgr::Append(const std::wstring& line)
{
    // The copy in memory lets NoteOpening find the last line of a document without reading the
    // file.
    m_lines.push_back(line);
    m_file << JAx::MakeNarrowString(line) << std::endl; // so that a crash loses nothing
    // Once recording has stopped, a bad stream is no longer an error, so a failure is reported
    // once and not with every line that follows.
    if (m_file || !m_isRecording)
        return {};
    m_isRecording = false; // no replay could go on behind a line that is missing
    return JAxResult(MSG_ZO_TRANSCRIPT_NOT_WRITTEN, {FromPath(m_path)});
}

// Which windows the user has opened, and in which he works, the lines tell only of documents that they name.
void ZOxTranscriptMgr::NoteFront()
{
    const ZOxSceneDoc* const front = KAxDocUtil::GetActiveDocument();
    // With no active document the search is for serial number 0. A document that no line has named
    // yet gets no note, and a front that was told already gets no second one.
    const auto known = std::ranges::find(m_documents, front ? front->GetSerial() : 0, &Document::serial);
    if (known == m_documents.end() || m_front == known->serial || !front->GetFirstViewPosition())
        return;
    // Set before the line is written: WriteLine calls this method again, and without the new value
    // the two would call each other without end.
    m_front = known->serial;
    std::wstring line = std::to_wstring(known->number);
    AppendWord(line, kFront);
    Complete(line);
    WriteLine(line).PostResult();
}

// It stands before the line that opens the document, since that gets the new file.
void ZOxTranscriptMgr::NoteRenewal(const std::wstring& file)
{
    if (!m_isRecording)
        return;
    std::wstring line = L"0"; // no document
    AppendWord(line, kRenewal);
    AppendArgument(line, L"file", StringFromFile(file));
    Complete(line);
    // Goes past WriteLine on purpose of order: it names no document, needs no declaration, and
    // isn't held back by a group that is being collected.
    Append(line).PostResult();
}

// Asking uses the permission up: the first call for a file gives true, the next one false until
// another line allows it. Renew stores the path through GetWholePath as well, so both spell it
// alike.
bool ZOxTranscriptMgr::WasRenewed(const std::wstring& file)
{
    return m_replay && m_replay->renewed.erase(ToPath(ZOxDocManager::GetWholePath(file))) > 0;
}

// Kept by serial number, even when nothing is being recorded. NumberOf uses it to say what a new
// document was made from, and ReplayDocument to see whether an open one fits.
void ZOxTranscriptMgr::NoteTemplate(const ZOxSceneDoc& document, const std::wstring& file)
{
    m_templates[document.GetSerial()] = file;
}

void ZOxTranscriptMgr::NoteSaving(ZOxSceneDoc& document, const std::wstring& path)
{
    const KAxApp* app = KAxApp::Get();
    if (!m_isRecording || (app && app->IsRequestActive())) // which saves again when it is replayed
        return;
    const bool isKnown = std::ranges::find(m_documents, document.GetSerial(), &Document::serial) != m_documents.end();
    if (!isKnown && !document.GetFirstViewPosition()) // the application's own, such as a member that is made anew
        return;
    // Gives the document its number while it still has its old path. The declaration then names
    // the file it came from, or none for a new document, and the new path stands only in the line
    // about saving.
    std::wstring line = std::to_wstring(NumberOf(&document));
    // The assemblies that are open now go with it to another file, so a replay opens them before.
    if (!document.GetPathName().empty() && document.GetPathName() != path)
        for (ZOxSceneDoc* each : KAxUtil::GetDocManager()->GetAssemblies(document))
            if (!each->GetPathName().empty())
                m_documents[size_t(NumberOf(each)) - 1].isOpenedAgain = true;
    AppendWord(line, kSaving);
    AppendArgument(line, L"file", StringFromFile(path));
    Complete(line);
    WriteLine(line).PostResult();
    // From now on NoteOpening recognizes the document by the new path. It is looked up again
    // because numbering the assemblies may have moved the entries.
    std::ranges::find(m_documents, document.GetSerial(), &Document::serial)->path = path;
}

// Finds earlier documents of the same file that are closed by now, and tells the replay to drop
// their unsaved changes before the file is opened again.
void ZOxTranscriptMgr::NoteOpening(ZOxSceneDoc& document)
{
    if (!m_isRecording)
        return;
    const std::wstring path = ZOxDocManager::GetWholePath(document.GetPathName());
    bool isOpenedAgain = false;
    for (const Document& before : m_documents) {
        // One that is still open hasn't been dropped, so it is passed over, as are those that
        // never had a file.
        if (before.path.empty() || ZOxDocManager::GetWholePath(before.path) != path || FindBySerial(before.serial))
            continue;
        isOpenedAgain = true;
        const auto isOfIt = [&](const std::wstring& line) {
            const std::optional<LineHead> head = ReadHead(line);
            return head && head->document == before.number;
        };
        // The last line of the closed document tells whether something may have been lost. After
        // "1 #saved" or its bare declaration nothing was, and no line is needed. After a request
        // it gets "1 #dropped".
        const auto last = std::find_if(m_lines.rbegin(), m_lines.rend(), isOfIt);
        const std::wstring name = last == m_lines.rend() ? std::wstring(kDocument) : ReadHead(*last)->name;
        if (name == kDocument || name == kSaving || name == kDropping)
            continue;
        std::wstring line = std::to_wstring(before.number);
        AppendWord(line, kDropping);
        Complete(line);
        WriteLine(line).PostResult();
    }
    // The next lines may change what an assembly shows. Others are named once a line needs them.
    if (isOpenedAgain && document.GetDocumentType() == QOxDocument::AssemblyDocument)
        m_documents[size_t(NumberOf(&document)) - 1].isOpenedAgain = true;
}

// Collects what writeLines writes and puts it between a begin and an end mark. As writeLines runs
// first, the documents it numbers are known before the begin mark goes out, so their declarations
// stand before the group and not within it.
JAxResult ZOxTranscriptMgr::WriteGroup(ZOxSceneDoc* document, std::wstring_view name,
                                       const std::function<JAxResult()>& writeLines)
{
    std::wstring begin = std::to_wstring(NumberOf(document)), end = begin;
    std::vector<std::wstring> lines;
    // The outer group is put back before the marks are written, so an inner group with its marks
    // lands in the outer one's list.
    std::vector<std::wstring>* const outer = std::exchange(m_group, &lines);
    JAxResult result = writeLines();
    m_group = outer;
    // A failed or empty group leaves no trace, not even its marks.
    if (result.IsError() || lines.empty())
        return result;

    AppendWord(begin, kBeginGroup);
    AppendArgument(begin, L"name", name);
    Complete(begin);
    AppendWord(end, kEndGroup);
    Complete(end);
    lines.insert(lines.begin(), begin);
    lines.push_back(end);
    for (size_t i = 0; i < lines.size() && result.IsOk(); ++i)
        result = WriteLine(lines[i]);
    return result;
}

// --- Geometry and objects by name ----------------------------------------------------------------------------------

int ZOxTranscriptMgr::NumberOf(ZOxSceneDoc* document)
{
    // A document keeps its number for the whole recording. A new one is only entered here, and its
    // declaration is written along with the next line.
    const auto found = std::ranges::find(m_documents, document->GetSerial(), &Document::serial);
    if (found != m_documents.end())
        return found->number;
    ZOxSceneDoc* const original = document->GetOriginal();
    // The original is numbered first, and only then is the size taken for the new number. If the
    // list is empty, the original gets 1 and this document 2; the other way round both would get
    // 1, and the declaration would refer to one that comes later.
    const int numberOfOriginal = original && original != document ? NumberOf(original) : 0;
    const int number = int(m_documents.size()) + 1;
    const auto madeFrom = m_templates.find(document->GetSerial());
    m_documents.push_back(
        {document->GetSerial(), number, document->GetDocumentType(),
         document->GetPathName().empty() ? L"" : StringFromFile(document->GetPathName()), document->GetPathName(),
         madeFrom == m_templates.end() ? L"" : StringFromFile(madeFrom->second), document->IsSheetMetal(),
         numberOfOriginal, numberOfOriginal ? document->GetShownState()->name : L""});
    return number;
}

std::wstring ZOxTranscriptMgr::StringFromFile(const std::wstring& path) const
{
    // A path counts as inside a folder if the way to it neither is empty nor starts with "..". For
    // a template folder T, the file T/b/c becomes "<Templates>/b/c", which leads to the right
    // place for a user whose folder is elsewhere.
    for (const auto& [name, folder] : GetKnownFolders())
        if (const fs::path inside = ToPath(path).lexically_relative(ToPath(folder));
            !inside.empty() && *inside.begin() != "..")
            return std::wstring(name) + FromPath(inside);
    return ZOxDocManager::MakeReference(FromPath(m_path), path);
}

// The way back from StringFromFile. Text that starts with no known folder is taken relative to the
// transcript, and an absolute path stays as it is when it is joined to the folder.
std::filesystem::path ZOxTranscriptMgr::GetPath(const std::wstring& text) const
{
    for (const auto& [name, folder] : GetKnownFolders())
        if (text.starts_with(name))
            return (ToPath(folder) / ToPath(text.substr(name.size()))).lexically_normal();
    // A replay goes by the place of the file that it reads, not by that of a recording that may
    // run at the same time.
    const fs::path folder = m_replay ? m_replay->folder : m_path.parent_path();
    return ToPath(ZOxDocManager::GetWholePath(FromPath(folder / ToPath(text))));
}

// Tries the path where the replay has saved the file, or else the recorded path. If nothing exists
// there, an open document with the same file name stands in, so a file that has moved can still be
// found. If there is none, the path comes back as it is and the caller finds out.
std::wstring ZOxTranscriptMgr::FindFile(const std::wstring& text) const
{
    const fs::path file = GetPath(text);
    const std::wstring saved = FindSaved(FromPath(file));
    std::error_code error;
    const ZOxApp* app = fs::exists(ToPath(saved), error) ? nullptr : ZOxApp::Get();
    // During a replay only documents that were open before count, so one that the replay opened
    // itself isn't taken for another file of the same name.
    const auto wasOpen = [&](uint64_t serial) {
        return !m_replay || m_replay->first == serial || m_replay->ofUser.contains(serial);
    };
    const ZOxSceneDoc* open = app ? app->FindDocument([&](const ZOxSceneDoc& document) {
        return wasOpen(document.GetSerial()) && ToPath(document.GetPathName()).filename() == file.filename();
    })
                                  : nullptr;
    return open ? open->GetPathName() : saved;
}

std::wstring ZOxTranscriptMgr::FindSaved(const std::wstring& path) const
{
    return m_replay ? m_replay->files.Find(path) : path;
}

// "1:23" is object 23 of document 1, "1t23" the same of its objects that are never saved, "-" no object.
JAxResult ZOxTranscriptMgr::StringFromRef(const TQuRefBase& ref, std::wstring& text)
{
    if (!ref.GetSerial()) {
        text = L"-";
        return JAxResult::Ok();
    }
    const TQuSegment* segment = ref.GetSegment();
    ZOxSceneDoc* document = segment ? KAxDocUtil::DocumentOf(segment->GetDatabase()) : nullptr;
    if (!document)
        return JAxResult(MSG_ZO_TRANSCRIPT_UNNAMED_OBJECT);
    // NumberOf may enter the document here. This is how an object in a document that no line has
    // named yet leads to a declaration before the line.
    text = std::to_wstring(NumberOf(document)) + (segment->IsSaved() ? L':' : L't') + std::to_wstring(ref.GetObjID());
    return JAxResult::Ok();
}

ZOxSceneDoc* ZOxTranscriptMgr::FindDocument(int number) const
{
    if (m_replay) {
        // Model states come first, as they are never in the map of documents. The original is
        // found by its own number, and then the document that shows the recorded state of it.
        if (const auto shown = m_replay->shown.find(number); shown != m_replay->shown.end()) {
            ZOxSceneDoc* const original = FindDocument(shown->second.original);
            ZOxSceneDoc* document = nullptr;
            if (!original ||
                KAxUtil::GetDocManager()->FindInModelState(*original, shown->second.modelState, document).IsError())
                return nullptr;
            return document;
        }
        const auto found = m_replay->documents.find(number);
        return found == m_replay->documents.end() ? nullptr : FindBySerial(found->second);
    }
    // Without a replay the numbers are those of the current recording.
    const auto known = std::ranges::find(m_documents, number, &Document::number);
    return known == m_documents.end() ? nullptr : FindBySerial(known->serial);
}

// Returns true for "-" and leaves the reference alone, so the caller should pass an empty one.
// "12t7" is split at the "t" into document 12 and object 7 of its transient segment. Bad numbers,
// closed documents and ids that lead to no object give false.
bool ZOxTranscriptMgr::FindRef(const std::wstring& text, TQuRefBase& ref) const
{
    if (text == L"-")
        return true;
    const size_t separator = text.find_first_of(L":t");
    int number = 0;
    uint32_t objectId = 0;
    if (separator == std::wstring::npos || !ParseNumber(text.substr(0, separator), number) ||
        !ParseNumber(text.substr(separator + 1), objectId))
        return false;
    ZOxSceneDoc* document = FindDocument(number);
    if (!document)
        return false;
    TQuDatabase& database = document->GetTQuDb();
    ref = (text[separator] == L':' ? database.MainSegment() : database.TransientSegment()).Find(objectId);
    return bool(ref);
}

// --- Replay --------------------------------------------------------------------------------------------------------

ZOxRequestRegistration::~ZOxRequestRegistration()
{
    // A registration that was refused has no name, so its end doesn't remove the class that holds
    // the name.
    if (!m_name.empty())
        KAxUtil::GetTranscriptMgr()->m_requests.erase(m_name);
}

// For names that have to be free: it throws where RegisterRequest only returns an empty
// registration.
ZOxRequestRegistration ZOxRequestRegistration::Make(const CRuntimeClass* requestClass, std::wstring_view name)
{
    ZOxRequestRegistration registration = KAxUtil::GetTranscriptMgr()->RegisterRequest(requestClass, name);
    if (!registration)
        throw std::logic_error("two change requests are called " + JAx::MakeNarrowString(std::wstring(name)));
    return registration;
}

// An entry that exists is never replaced: the first class keeps the name.
ZOxRequestRegistration ZOxTranscriptMgr::RegisterRequest(const CRuntimeClass* requestClass, std::wstring_view name)
{
    return ZOxRequestRegistration(m_requests.emplace(name, requestClass).second ? name : std::wstring_view());
}

// Searches by class through a map that is ordered for names, and gives an empty string for a class
// that isn't registered.
std::wstring ZOxTranscriptMgr::GetRequestName(const CRuntimeClass* requestClass) const
{
    const auto found =
        std::ranges::find_if(m_requests, [&](const auto& request) { return request.second == requestClass; });
    return found == m_requests.end() ? std::wstring() : found->first;
}

// Runs the lines of a file, with the given document, if any, in the place of the first one they
// make. The lines are read completely before the state is swapped, so a file that can't be read
// changes nothing.
JAxResult ZOxTranscriptMgr::Replay(const std::filesystem::path& file, ZOxSceneDoc* document)
{
    std::ifstream stream(file);
    if (!stream)
        return JAxResult(MSG_ZO_TRANSCRIPT_NOT_READ, {FromPath(file)});
    std::vector<std::wstring> lines;
    for (std::string line; std::getline(stream, line);)
        lines.push_back(JAx::MakeWideString(line));

    // A request may replay another transcript.
    std::unique_ptr<Replaying> outer = std::exchange(m_replay, std::make_unique<Replaying>(file.parent_path()));
    m_replay->first = document ? document->GetSerial() : 0;
    // Documents without a path aren't entered, and the given one is left out as well, since the
    // lines may save it.
    for (const ZOxSceneDoc* each : ZOxApp::Get()->GetAllDocuments())
        if (each != document && !each->GetPathName().empty())
            m_replay->ofUser.insert(each->GetSerial());
    try {
        const JAxResult result = ReplayLines(lines);
        EndReplay(std::move(outer));
        return result;
    } catch (...) { // a question that nobody answers
        // The outer replay has to come back on this way too, or its remaining lines would run with
        // the state of the inner one.
        EndReplay(std::move(outer));
        throw;
    }
}

JAxResult ZOxTranscriptMgr::ReplayLines(const std::vector<std::wstring>& lines)
{
    for (size_t i = 0; i < lines.size();) {
        // Taken before ReplayLine moves i, so the message names the line where a group begins and
        // not the one behind it. It counts from 1, as editors do.
        const size_t number = i + 1;
        if (const JAxResult error = ReplayLine(lines, i); error.IsError()) {
            UpdateReplayed();
            return JAxResult(MSG_ZO_TRANSCRIPT_STOPPED, {std::to_wstring(number), error.GetString()});
        }
    }
    // The lines may all have run and yet leave a document at an earlier step than in the
    // recording, or a later one. That is reported as an error too.
    const bool isAsRecorded = !ZOxApp::Get()->FindDocument(
        [&](const ZOxSceneDoc& each) { return !m_replay->IsAsRecorded(each.GetSerial()); });
    return isAsRecorded ? JAxResult() : JAxResult(MSG_ZO_TRANSCRIPT_EARLIER_STEP);
}

// Undoing step 2 enters it with the documents it changed, and redoing it takes it out again. In
// between, ReplayLine refuses changes to these documents and Save refuses to write them.
void ZOxTranscriptMgr::PassEarlierStep(int number, const std::vector<ZOxSceneDoc*>& changed)
{
    if (!m_replay || m_replay->passedSteps.erase(number)) // there and back
        return;
    for (const ZOxSceneDoc* each : changed)
        m_replay->passedSteps[number].push_back(each->GetSerial());
}

// The lines that are missing may be those that compute the model with its new values.
void ZOxTranscriptMgr::UpdateReplayed()
{
    for (const auto& [number, serial] : m_replay->documents) {
        ZOxSceneDoc* const document = FindBySerial(serial);
        const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
        // Only components that are out of date get the request. If no class is registered under
        // that name, nothing is done.
        const SmartPtr<ZOxChangeRequest> update =
            component && !component->IsUpToDate() ? NewRequest(L"PartialUpdate") : nullptr;
        if (update)
            document->ProcessChangeRequest(*update); // one that fails leaves the old model, as it does in a dialog
    }
}

// What only the replay has kept open is shown to the user, who may want to save it.
void ZOxTranscriptMgr::EndReplay(std::unique_ptr<Replaying> outer)
{
    // First of all, so that IsKeptOpen below speaks only of what others keep open, and documents
    // that nobody else needs may close.
    m_replay->keepers.clear();
    while (!m_replay->sketches.empty()) {
        // A copy, because erasing by a reference to the key would use an element that is just
        // going away.
        const int number = m_replay->sketches.begin()->first;
        m_replay->Enter(number, {});
        m_replay->sketches.erase(number);
    }
    // Shown are those without a window that have unsaved steps and that nothing else keeps open.
    for (const auto& [number, serial] : m_replay->documents)
        if (ZOxSceneDoc* const document = FindBySerial(serial); document && !document->GetFirstViewPosition() &&
                                                                document->HasUnsavedSteps() &&
                                                                !KAxUtil::GetDocManager()->IsKeptOpen(*document))
            ZOxApp::Get()->BringToUser(document);
    m_replay = std::move(outer);
}

void ZOxTranscriptMgr::KeepForReplay(int number, ZOxSceneDoc& document, const std::wstring& line)
{
    m_replay->documents[number] = document.GetSerial();
    m_replay->keepers[document.GetSerial()] = KAxUtil::GetDocManager()->KeepOpen(document);
    // The entry is made even if the line has no nextId: its being there tells BeginChanges that
    // the document hasn't been changed yet.
    uint32_t& next = m_replay->nextIds[document.GetSerial()];
    if (ArgumentExists(line, L"nextId"))
        GetUint32(line, L"nextId", next);
}

// Does its work once for a declared document, before the first change: extract takes the entry
// out, and later calls find none.
void ZOxTranscriptMgr::BeginChanges(ZOxSceneDoc& document)
{
    const auto next = m_replay->nextIds.extract(document.GetSerial());
    if (!next)
        return;
    // Steps that the user had undone go now, before the ids are skipped and the first change is
    // made.
    TQuTxnMgr::DropUndone(document.GetTQuDb());
    constexpr uint32_t kMostSkipped = 1000000; // a damaged line may name any number
    TQuSegment& objects = document.GetTQuDb().MainSegment();
    // With a next id of 500 here and 520 in the line, 520 is used. If the line says 4000000000,
    // the limit makes it 1000500.
    objects.SkipIds(std::min(next.mapped(), objects.GetNextId() + kMostSkipped));
}

// A request that writes a file asks here first. Outside a replay there is no question. A path that
// doesn't exist yet is entered without one, so that writing it a second time doesn't ask either.
JAxResult ZOxTranscriptMgr::AllowWriting(const std::wstring& file)
{
    const std::filesystem::path path = ToPath(file).lexically_normal();
    if (!m_replay || m_replay->written.contains(path))
        return {};
    std::error_code error;
    // The second button is the default, so pressing Enter keeps the file, and the replay stops
    // with an error.
    if (std::filesystem::exists(path, error) && JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_REPLACE_FILE, file), {},
                                                                    MB_YESNO | MB_ICONWARNING | MB_DEFBUTTON2) != IDYES)
        return JAxResult(MSG_ZO_TRANSCRIPT_FILE_KEPT, {FromPath(path.filename())});
    m_replay->written.insert(path);
    return {};
}

JAxResult ZOxTranscriptMgr::ReplayDocument(int number, const std::wstring& line)
{
    ZOxApp& app = *ZOxApp::Get();
    if (const std::optional<std::wstring> state = FindArgument(line, L"modelState")) {
        int original = 0;
        const JAxResult result = GetInt(line, L"of", original);
        // The original has to be declared already, which NumberOf sees to when it numbers the
        // original first.
        if (result.IsOk() && !m_replay->documents.contains(original))
            return JAxResult(MSG_ZO_TRANSCRIPT_NO_OBJECT, {std::to_wstring(original)});
        // Only remembered here. The document in that model state is looked up when a line asks for
        // the number.
        m_replay->shown[number] = {original, *state};
        return result;
    }
    if (const std::optional<std::wstring> file = FindArgument(line, L"file")) {
        ZOxDocManager& documents = *KAxUtil::GetDocManager();
        if (ZOxSceneDoc* const before = documents.FindDocument(FindFile(*file));
            before && m_replay->keepers.erase(before->GetSerial()))
            app.ReopenDocuments({before}); // the user has closed it since, and opens it again
        ZOxSceneDoc* document = nullptr;
        if (const JAxResult result = documents.LoadDocument(FindFile(*file), document); result.IsError())
            return result;
        document = app.OnOpened(document); // also one that an assembly shows: it may follow another file since
        // The replay's own hold has to go before IsKeptOpen is asked, or it would count as
        // somebody else's and the window wouldn't be shown. KeepForReplay takes a new one below.
        m_replay->keepers.erase(document->GetSerial());
        if (!ArgumentExists(line, L"unseen") && !documents.IsKeptOpen(*document) && !document->GetFirstViewPosition())
            app.BringToUser(document);
        KeepForReplay(number, *document, line);
        return JAxResult::Ok();
    }
    int type = 0;
    const JAxResult result = GetInt(line, L"type", type);
    if (result.IsOk()) {
        const std::optional<std::wstring> made = FindArgument(line, L"template");
        const std::wstring file = made ? FindFile(*made) : std::wstring();
        const bool isSheetMetal = ArgumentExists(line, L"sheetMetal");
        // Only the first document that the lines open or make can be the one handed to Replay.
        // Once the map has an entry, new ones are made.
        ZOxSceneDoc* document = m_replay->documents.empty() ? FindBySerial(m_replay->first) : nullptr;
        // The given document must be of the same type and from the same template, and sheet metal
        // if the line says so. Otherwise it is left alone and a new one is made.
        if (document && (document->GetDocumentType() != type || (isSheetMetal && !document->IsSheetMetal()) ||
                         (made && m_templates[document->GetSerial()] != file)))
            document = nullptr;
        if (!document && made)
            document = KAxUtil::GetDocManager()->OpenAsTemplate(file);
        else if (!document) {
            document = isSheetMetal ? app.ShowNewSheetMetalPart() : app.NewDocument(type);
        }
        if (!document)
            return JAxResult(MSG_ZO_FILE_NOT_FOUND, {file});
        KeepForReplay(number, *document, line);
    }
    return result;
}

// For work that needs the document's file to be the replay's own: if the replay hasn't written it
// yet, the document is saved now. Outside a replay there is nothing to do.
JAxResult ZOxTranscriptMgr::NeedOwnFile(ZOxSceneDoc& document)
{
    const std::wstring file = document.GetPathName();
    return !m_replay || m_replay->files.HasWritten(file) ? JAxResult() : ReplaySaving(document, file);
}

JAxResult ZOxTranscriptMgr::ReplaySaving(ZOxSceneDoc& document, const std::wstring& file)
{
    if (m_replay->ofUser.contains(document.GetSerial())) // and so do his windows
        return JAxResult(MSG_ZO_TRANSCRIPT_FILE_OPEN, {document.GetTitle()});
    const std::wstring path = m_replay->files.Need(FromPath(GetPath(file)));
    // Another document that holds the target path is closed before saving, but only if it was the
    // replay that kept it open.
    if (ZOxSceneDoc* const before = KAxUtil::GetDocManager()->FindDocument(path);
        before && before != &document && m_replay->keepers.erase(before->GetSerial()))
        ZOxApp::Get()->CloseDocument(before); // the user has closed it since
    return document.Save(path);
}

// --- Lines that are no requests ------------------------------------------------------------------------------------

ZOxTranscriptMgr::Replaying::Note ZOxTranscriptMgr::Replaying::FindNote(std::wstring_view word)
{
    // The begin mark is missing here because MakeRequest handles groups. A new kind of note needs
    // its word in this table, or its line is taken for a request.
    static constexpr std::pair<std::wstring_view, Note> kNotes[] = {
        {kDocument, &Replaying::Declare},   {kRenewal, &Replaying::Renew}, {kFront, &Replaying::BringToFront},
        {kSketch, &Replaying::EnterSketch}, {kDropping, &Replaying::Drop}, {kSaving, &Replaying::Save}};
    const auto found = std::ranges::find(kNotes, word, [](const auto& each) { return each.first; });
    return found == std::end(kNotes) ? nullptr : found->second;
}

JAxResult ZOxTranscriptMgr::Replaying::Declare(ZOxTranscriptMgr& transcript, int number, const std::wstring& line)
{
    return transcript.ReplayDocument(number, line);
}

JAxResult ZOxTranscriptMgr::Replaying::Renew(ZOxTranscriptMgr& transcript, int, const std::wstring& line)
{
    std::wstring file;
    if (const JAxResult result = transcript.GetString(line, L"file", file); result.IsError())
        return result;
    file = transcript.FindFile(file);
    // Entered before OnOpened is called below, so that the permission is there if that leads to
    // WasRenewed.
    renewed.insert(ToPath(ZOxDocManager::GetWholePath(file)));
    // One that isn't open follows its family when it is opened.
    if (ZOxSceneDoc* const open = KAxUtil::GetDocManager()->FindDocument(file))
        ZOxApp::Get()->OnOpened(open);
    return {};
}

JAxResult ZOxTranscriptMgr::Replaying::BringToFront(ZOxTranscriptMgr& transcript, int number, const std::wstring&)
{
    // A document that can't be found is no error, as only windows are concerned. One without a
    // window has to get one first.
    if (ZOxSceneDoc* const document = transcript.FindDocument(number))
        document->GetFirstViewPosition() ? ZOxApp::Get()->Show(document) : ZOxApp::Get()->BringToUser(document);
    return {};
}

JAxResult ZOxTranscriptMgr::Replaying::EnterSketch(ZOxTranscriptMgr& transcript, int number, const std::wstring& line)
{
    TQuRef<KYxPlanarSketch> sketch;
    const bool isLeft = !transcript.ArgumentExists(line, L"Sketch");
    const JAxResult result = isLeft ? JAxResult() : transcript.GetTQuRef(line, L"Sketch", sketch);
    // Called for a failed lookup too: the sketch is empty then, so the one before is released, and
    // the error is returned afterwards.
    Enter(number, sketch);
    return result;
}

JAxResult ZOxTranscriptMgr::Replaying::Drop(ZOxTranscriptMgr& transcript, int number, const std::wstring&)
{
    ZOxSceneDoc* const document = transcript.FindDocument(number);
    if (!document) // it may have gone with one that showed it
        return {};
    // Reopening would throw away the user's own unsaved changes, so the replay stops instead.
    if (ofUser.contains(document->GetSerial()))
        return JAxResult(MSG_ZO_TRANSCRIPT_FILE_OPEN, {document->GetTitle()});
    // The hold is released first, since the document is to be closed and read from its file again.
    keepers.erase(document->GetSerial());
    ZOxApp::Get()->ReopenDocuments({document});
    return {};
}

JAxResult ZOxTranscriptMgr::Replaying::Save(ZOxTranscriptMgr& transcript, int number, const std::wstring& line)
{
    ZOxSceneDoc* const document = transcript.FindDocument(number);
    if (!document)
        return JAxResult(MSG_ZO_TRANSCRIPT_NO_OBJECT, {std::to_wstring(number)});
    // Otherwise the file would get a state that the recording never saved.
    if (!IsAsRecorded(document->GetSerial()))
        return JAxResult(MSG_ZO_TRANSCRIPT_EARLIER_STEP);
    std::wstring file;
    const JAxResult result = transcript.GetString(line, L"file", file);
    return result.IsOk() ? transcript.ReplaySaving(*document, file) : result;
}

// --- Requests ------------------------------------------------------------------------------------------------------

JAxResult ZOxTranscriptMgr::ReplayLine(const std::vector<std::wstring>& lines, size_t& position)
{
    const std::wstring& line = lines[position];
    if (IsRemark(line)) {
        ++position;
        return {};
    }
    const std::optional<LineHead> head = ReadHead(line);
    if (!head || !IsComplete(line))
        return JAxResult(MSG_ZO_TRANSCRIPT_LINE_INCOMPLETE);
    if (const Replaying::Note note = Replaying::FindNote(head->name)) {
        // The position moves on before the note runs, whatever comes of it, while the line itself
        // is still held by reference.
        ++position;
        return ((*m_replay).*note)(*this, head->document, line);
    }

    ZOxSceneDoc* const document = FindDocument(head->document);
    if (!document)
        return JAxResult(MSG_ZO_TRANSCRIPT_NO_OBJECT, {std::to_wstring(head->document)});
    SmartPtr<ZOxChangeRequest> request;
    const JAxResult result = MakeRequest(lines, position, request, document);
    const bool isChange = !request || !request->IsKindOf(RUNTIME_CLASS(ZOxNoTxnRequest));
    // Asked before the error of MakeRequest is returned: if a step was passed, an object that
    // can't be found is probably a result of that, and this message names the cause. Requests
    // without a transaction go through, so the step can still be passed back.
    if (isChange && !m_replay->IsAsRecorded(document->GetSerial()))
        return JAxResult(MSG_ZO_TRANSCRIPT_EARLIER_STEP);
    if (result.IsError())
        return result;
    // As late as possible: BeginChanges drops the undone steps, which must not happen for a
    // request that couldn't be made or that changes nothing.
    if (isChange)
        BeginChanges(*document);
    return document->ProcessChangeRequest(*request);
}

// Null for an unknown name, and also for a class that isn't a change request.
SmartPtr<ZOxChangeRequest> ZOxTranscriptMgr::NewRequest(const std::wstring& name) const
{
    const auto found = m_requests.find(name);
    return found == m_requests.end() ? nullptr : dynamic_cast<ZOxChangeRequest*>(found->second->CreateObject());
}

// Makes the request of the line at the position, or that of the group that begins there, and goes on behind it.
JAxResult ZOxTranscriptMgr::MakeRequest(const std::vector<std::wstring>& lines, size_t& position,
                                        SmartPtr<ZOxChangeRequest>& request, ZOxSceneDoc* document)
{
    const std::wstring& line = lines[position++];
    const std::optional<LineHead> head = ReadHead(line);
    if (!head || !IsComplete(line))
        return JAxResult(MSG_ZO_TRANSCRIPT_LINE_INCOMPLETE);

    if (head->name == kBeginGroup) {
        constexpr int kMostLevels = 100;
        const size_t first = position;
        // Looks for the end mark that belongs to this begin mark. For the lines begin, a, begin,
        // b, end, end the depth goes 1, 2, 2, 1, 0 after the first, and the loop stops with the
        // position behind the sixth. Running out of lines or meeting one without a head means that
        // the group was cut off.
        for (int depth = 1; depth > 0; ++position) {
            const std::optional<LineHead> inner = position < lines.size() ? ReadHead(lines[position]) : std::nullopt;
            if (!inner)
                return JAxResult(MSG_ZO_TRANSCRIPT_LINE_INCOMPLETE);
            depth += (inner->name == kBeginGroup) - (inner->name == kEndGroup);
            if (depth > kMostLevels) // each copies what is in it
                return JAxResult(MSG_ZO_TRANSCRIPT_TOO_DEEP);
        }
        // Gets copies of the lines without its own two marks: in the example a, begin, b, end. An
        // inner group keeps its marks and is made by another call when its turn comes.
        request = MakeCounted<ZOxReplayedGroup>(
            *this, FindArgument(line, L"name").value_or(L""),
            std::vector(lines.begin() + std::ptrdiff_t(first), lines.begin() + std::ptrdiff_t(position) - 1));
        return JAxResult::Ok();
    }

    request = NewRequest(head->name);
    if (!request)
        return JAxResult(MSG_ZO_TRANSCRIPT_UNKNOWN_REQUEST, {head->name});
    // The request reads its own arguments from the line, and its error is returned as it is.
    return request->InitFromTranscript(document, line);
}
