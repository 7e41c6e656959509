// The transcript: a journal of the change requests that the user's work led to, and its replay.
//
// A request is one line of text. It writes itself with named, typed values and reads them back by name:
//     BeginDocRequest(line, document); PutDocRequestName(line, name); PutDouble(line, L"Offset", offset); ...
//     EndDocRequest(line); WriteLine(line);
// Objects are named by their ids and geometry by its stable ids, so that the same lines, replayed in another process,
// mean the same things.
#pragma once

#include "JAx/Result.h"
#include "Windows/SmartPtr.h"
#include "pkge232/Geometry3d.h"
#include "tqu/IDed.h"

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class VYxBODY;
class VYxENTITY;
class ZOxChangeRequest;
class ZOxSceneDoc;
struct CRuntimeClass;
struct _GeomId;

// Keeps a request's class known under its name. A static object of this type lasts as long as the code of the class.
class ZOxRequestRegistration
{
public:
    ZOxRequestRegistration(ZOxRequestRegistration&& other) noexcept : m_name(std::exchange(other.m_name, {})) {}
    ~ZOxRequestRegistration();

    // Throws a std::logic_error when another class has the name: its requests would never be recorded.
    static ZOxRequestRegistration Make(const CRuntimeClass* requestClass, std::wstring_view name);

    explicit operator bool() const { return !m_name.empty(); } // false: the name belongs to another class

private:
    friend class ZOxTranscriptMgr;
    explicit ZOxRequestRegistration(std::wstring_view name) : m_name(name) {}

    std::wstring m_name;
};

class ZOxTranscriptMgr
{
public:
    ZOxTranscriptMgr();
    ~ZOxTranscriptMgr();

    // --- Recording
    // Starts a new file in the folder; without a name it gets one from the time.
    JAxResult Init(const std::filesystem::path& folder, std::wstring_view name);
    JAxResult Record(const std::filesystem::path& file);
    void Stop();
    bool IsRecording() const { return m_isRecording; }
    const std::vector<std::wstring>& GetLines() const { return m_lines; }     // since the recording began
    void NoteTemplate(const ZOxSceneDoc& document, const std::wstring& file); // from which it was made
    void NoteSaving(ZOxSceneDoc& document, const std::wstring& path);         // from now on others find it there
    void NoteOpening(ZOxSceneDoc& document);    // the next lines may mean it, and not one before that had the file
    void NoteRenewal(const std::wstring& file); // the application makes it anew, see WasRenewed
    // The number of a step that could be taken back or brought back when the recording began. 0: it was made since.
    int FindEarlierStep(uint32_t transaction) const;

    // --- Writing a request
    JAxResult BeginDocRequest(std::wstring& line, ZOxSceneDoc* document);
    JAxResult PutDocRequestName(std::wstring& line, std::wstring_view name);
    JAxResult PutInt(std::wstring& line, std::wstring_view name, const int32_t& value);
    JAxResult PutUint32(std::wstring& line, std::wstring_view name, const uint32_t& value);
    JAxResult PutBool(std::wstring& line, std::wstring_view name, const bool& value);
    JAxResult PutFloat(std::wstring& line, std::wstring_view name, const float& value);
    JAxResult PutDouble(std::wstring& line, std::wstring_view name, const double& value);
    JAxResult PutPoint3(std::wstring& line, std::wstring_view name, const PkGePoint3d& value);
    JAxResult PutString(std::wstring& line, std::wstring_view name, const std::wstring& value);
    JAxResult PutTQuRef(std::wstring& line, std::wstring_view name, const TQuRefBase& value);
    template <class T>
    JAxResult PutTQuRefVect(std::wstring& line, std::wstring_view name, const std::vector<TQuRef<T>>& values)
    {
        return PutRefs(line, name, {values.begin(), values.end()});
    }
    JAxResult PutDocument(std::wstring& line, std::wstring_view name, ZOxSceneDoc* const& value);
    JAxResult PutENTITYVect(std::wstring& line, std::wstring_view name, const std::vector<_GeomId>& values);
    JAxResult EndDocRequest(std::wstring& line);
    JAxResult WriteLine(const std::wstring& line);

    // The lines that the function writes are one undo step of that name when they are replayed. After an error none of
    // them is written.
    JAxResult WriteGroup(ZOxSceneDoc* document, std::wstring_view name, const std::function<JAxResult()>& writeLines);

    // --- Reading it back: the value stays as it was when the result is an error
    bool ArgumentExists(std::wstring_view line, std::wstring_view name) const;
    JAxResult GetInt(std::wstring_view line, std::wstring_view name, int32_t& value) const;
    JAxResult GetUint32(std::wstring_view line, std::wstring_view name, uint32_t& value) const;
    JAxResult GetBool(std::wstring_view line, std::wstring_view name, bool& value) const;
    JAxResult GetFloat(std::wstring_view line, std::wstring_view name, float& value) const;
    JAxResult GetDouble(std::wstring_view line, std::wstring_view name, double& value) const;
    JAxResult GetPoint3(std::wstring_view line, std::wstring_view name, PkGePoint3d& value) const;
    JAxResult GetString(std::wstring_view line, std::wstring_view name, std::wstring& value) const;
    template <class T> JAxResult GetTQuRef(std::wstring_view line, std::wstring_view name, TQuRef<T>& value) const
    {
        std::vector<TQuRef<T>> values;
        const JAxResult result = GetTQuRefVect(line, name, values);
        if (result.IsOk())
            value = values.empty() ? TQuRef<T>() : values.front();
        return result;
    }
    template <class T>
    JAxResult GetTQuRefVect(std::wstring_view line, std::wstring_view name, std::vector<TQuRef<T>>& values) const
    {
        std::vector<TQuRefBase> refs;
        const JAxResult result = GetRefs(line, name, T::_GetMeta(), refs);
        if (result.IsError())
            return result;
        values.clear();
        for (const TQuRefBase& ref : refs)
            values.push_back(TQuRefCast<T>(ref));
        return result;
    }
    JAxResult GetDocument(std::wstring_view line, std::wstring_view name, ZOxSceneDoc*& value) const;
    JAxResult GetACISEntityIdVect(std::wstring_view line, std::wstring_view name, std::vector<_GeomId>& values) const;

    // --- Geometry and objects by name
    JAxResult StringFromRef(const TQuRefBase& ref, std::wstring& text);
    // Files are named as they are seen from the transcript, those of the style library as they are seen from there. One
    // that isn't there is looked for among the open documents.
    std::wstring StringFromFile(const std::wstring& path) const;
    std::wstring FindFile(const std::wstring& text) const;
    std::wstring FindSaved(const std::wstring& path) const; // where a replay has written the file instead

    // --- Replay
    // Requests are made from the name in their line, by the class that is registered under it. IMPLEMENT_CHANGE_REQUEST
    // does that.
    [[nodiscard]] ZOxRequestRegistration RegisterRequest(const CRuntimeClass* requestClass, std::wstring_view name);
    std::wstring GetRequestName(const CRuntimeClass* requestClass) const;  // empty when it isn't registered
    SmartPtr<ZOxChangeRequest> NewRequest(const std::wstring& name) const; // null when none has the name

    // Executes the lines of a file, those of its first document in the given one; other documents are created as they
    // were. Stops at the first error, which tells the line.
    JAxResult Replay(const std::filesystem::path& file, ZOxSceneDoc* document = nullptr);
    bool IsReplaying() const { return m_replay != nullptr; }
    // Instead of an undo or redo of a step that no replay has. It goes on with these documents once they are again as
    // the recording found them.
    void PassEarlierStep(int number, const std::vector<ZOxSceneDoc*>& changed);
    // For requests that write a report into the file that their line names. A replay asks before one is replaced that
    // it hasn't written itself: whoever wrote the lines may have meant another file, or harm.
    JAxResult AllowWriting(const std::wstring& file);
    bool WasRenewed(const std::wstring& file); // then too: the user has agreed, if he was asked
    // Before the application replaces the document's file: a replay leaves that of the user as it is, and goes on with
    // one of its own.
    JAxResult NeedOwnFile(ZOxSceneDoc& document);

private:
    friend class ZOxReplayedGroup;
    friend class ZOxRequestRegistration;

    struct Document
    {
        uint64_t serial;
        int number; // in the lines
        int type;
        std::wstring file;         // from which it came; empty for a new one
        std::wstring path;         // the one that it has now
        std::wstring fromTemplate; // of a new one; empty: it has nothing but what each has
        bool isSheetMetal;
        int original = 0; // of a component that is shown in another model state: the number of its own document
        std::wstring modelState{};
        bool isDeclared = false;
        bool isOpenedAgain = false;
    };
    struct Replaying;

    JAxResult PutRefs(std::wstring& line, std::wstring_view name, const std::vector<TQuRefBase>& refs);
    JAxResult GetRefs(std::wstring_view line, std::wstring_view name, const TQuMetaType* type,
                      std::vector<TQuRefBase>& refs) const;
    JAxResult GetList(std::wstring_view line, std::wstring_view name, std::vector<std::wstring>& values) const;
    int NumberOf(ZOxSceneDoc* document);
    JAxResult Declare(const Document& document);
    JAxResult Append(const std::wstring& line);
    void NoteFront();
    // Empty while the user is where he was, or where nothing was made of the sketch.
    std::wstring TellVisit(ZOxSceneDoc& document, int number);
    ZOxSceneDoc* FindDocument(int number) const;
    bool FindRef(const std::wstring& text, TQuRefBase& ref) const;

    std::filesystem::path GetPath(const std::wstring& text) const; // that the user has
    JAxResult ReplayDocument(int number, const std::wstring& line);
    JAxResult ReplaySaving(ZOxSceneDoc& document, const std::wstring& file);
    void KeepForReplay(int number, ZOxSceneDoc& document, const std::wstring& line);
    void BeginChanges(ZOxSceneDoc& document); // whose new objects get the ids by which the lines name them
    void UpdateReplayed();
    void EndReplay(std::unique_ptr<Replaying> outer);
    JAxResult ReplayLines(const std::vector<std::wstring>& lines);
    JAxResult ReplayLine(const std::vector<std::wstring>& lines, size_t& position);
    JAxResult MakeRequest(const std::vector<std::wstring>& lines, size_t& position, SmartPtr<ZOxChangeRequest>& request,
                          ZOxSceneDoc* document);

    bool m_isRecording = false;
    std::filesystem::path m_path;
    std::ofstream m_file;
    std::vector<std::wstring> m_lines;
    std::vector<std::wstring>* m_group = nullptr; // takes the lines until the group is complete
    std::map<uint64_t, std::wstring> m_templates; // from which documents were made, by their serial numbers
    std::vector<Document> m_documents;            // that lines refer to
    uint64_t m_front = 0;                         // the document that a replay of the lines has in front
    std::vector<uint32_t> m_earlierSteps;         // those from before the recording, by their numbers
    std::map<uint64_t, uint32_t> m_nextIds;       // of documents in which steps were undone then
    std::map<uint64_t, uint32_t> m_toldVisits;    // of sketches that the lines know, by their documents
    std::map<std::wstring, const CRuntimeClass*> m_requests;
    std::unique_ptr<Replaying> m_replay;
};
