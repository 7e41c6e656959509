// Opens documents, finds open ones by their files, and follows the references from one file to another. Its sources:
// DocManager (what is open, and who needs it), FileReferences, ResolvedReferences (finds what others refer to),
// FollowedDocuments (after each step), ModelStateCopies; DocumentLinks has what they share.
#pragma once

#include "JAx/Result.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class KYxComponentInstance;
class KYxSourceLink;
class TQuDatabase;
class TQuTxn;
class ZOxDocTemplate;
class ZOxSceneDoc;
struct JAxGUID;
struct YAZxReference;

class ZOxDocManager
{
public:
    static const ZOxDocTemplate* FindDocTemplate(const std::wstring& fileName); // null: another program opens the file
    static const ZOxDocTemplate* FindDocTemplate(const ZOxSceneDoc& document);  // null: it never gets a file

    ZOxSceneDoc* FindDocument(const std::wstring& path) const; // null when it isn't open
    ZOxSceneDoc* OpenDocument(const std::wstring& path) const; // in front; null when it can't be opened

    // A new document, in front, with what the file holds. Null when that can't be read, which the user has been told.
    ZOxSceneDoc* OpenAsTemplate(const std::wstring& path) const;

    // The file in the user's folder of templates from which documents of the kind begin, without its extension. Empty
    // when it isn't there.
    static std::wstring GetDefaultTemplateNameFromTemplateFile(const JAxGUID& subType);

    // Opens the file for one that refers to it: no view shows it. A file is open only once.
    JAxResult LoadDocument(const std::wstring& path, ZOxSceneDoc*& document) const;

    // The document itself where it is in that model state, otherwise a copy that is. Without a name it is shown as it
    // is. An error when there is no such state, or it can't be computed.
    JAxResult FindInModelState(ZOxSceneDoc& original, const std::wstring& state, ZOxSceneDoc*& shown) const;
    JAxResult ShowComponent(KYxComponentInstance& instance, ZOxSceneDoc& original); // in the state that it names

    // As long as somebody holds the result, the document stays open. A document that holds it says so, and why.
    enum EHold
    {
        ShowsIt, // an assembly
        TakesFromIt
    };
    std::shared_ptr<const void> KeepOpen(const ZOxSceneDoc& document, const ZOxSceneDoc* holder = nullptr,
                                         EHold hold = ShowsIt);
    bool IsKeptOpen(const ZOxSceneDoc& document) const;
    // Those without a window that only hold each other open, each behind those that show it.
    std::vector<ZOxSceneDoc*> GetForgotten() const;
    // All that the document shows, or can come to show again by undo and redo, directly or through others. Each before
    // those that show it.
    std::vector<ZOxSceneDoc*> GetKept(const ZOxSceneDoc& document) const;

    // It has a window, or an assembly with one keeps it, the closing ones aside.
    bool IsInUse(const ZOxSceneDoc& document, const std::vector<const ZOxSceneDoc*>& closing = {}) const;
    // An assembly has shown it, and no step brings it back any more. It stays open with its changes until the user has
    // been asked about them, which the next closing does.
    bool IsLeftOver(const ZOxSceneDoc& document) const;
    // Whose changes are lost when the document closes as the last of these. Each before those that show it.
    std::vector<ZOxSceneDoc*> GetLosses(ZOxSceneDoc& document, const std::vector<const ZOxSceneDoc*>& closing) const;

    // --- Steps
    // What the user can take back or bring back in the document's window: the steps that were made there or changed the
    // document. The next one is the last. What was taken back before a newer step of this window doesn't come back
    // there, whichever document that has changed.
    std::vector<const TQuTxn*> GetUndoSteps(const ZOxSceneDoc& document) const;
    std::vector<const TQuTxn*> GetRedoSteps(const ZOxSceneDoc& document) const;
    // In the document's window. The step is the first to go, see TQuTxnMgr::GetFirstToUndo.
    JAxResult UndoStep(const TQuTxn& step, const ZOxSceneDoc& document);
    JAxResult RedoStep(const TQuTxn& step);

    // What assemblies compute from their components, and documents from the parameters of others, is no part of the
    // step that they follow: when one can't follow, the user is told, and the step stands. For a step that was just
    // done, if the transaction was one.
    void FollowStep(uint32_t transaction);
    void TellLostAfterStep(const ZOxSceneDoc& document); // the step that is being made lacks what it took from others
    void PreviewInAssemblies(const ZOxSceneDoc& document) const; // a preview that is being made

    // --- References. In a file they are relative to that. An open document has the whole paths: undo may bring one
    // back after the document was saved elsewhere.
    static std::wstring GetWholePath(const std::wstring& path);
    static std::wstring MakeReference(const std::wstring& fromFile, const std::wstring& toFile);
    static JAxResult WriteFile(const ZOxSceneDoc& document, const std::wstring& path);
    static JAxResult ReadFile(ZOxSceneDoc& document, const std::wstring& path);

    // From now on the document, which has the link, follows the source.
    void FollowSource(KYxSourceLink& link, const ZOxSceneDoc& document, const ZOxSceneDoc& source);

    // The document has got another file than this one. Who shows it refers to the new one.
    void FollowFile(const ZOxSceneDoc& document, const std::wstring& before);
    // Whoever meant that document now means the one that was read from its file.
    void NoteReadAnew(uint64_t before, const std::wstring& path);
    static std::vector<std::wstring> GetFollowedFiles(const ZOxSceneDoc& document); // of what is shown, and of sources
    // What the document takes from others, beside components: other numbers whenever it is something else.
    static std::vector<uint64_t> GetTaken(const ZOxSceneDoc& document);
    static std::vector<ZOxSceneDoc*> GetSources(const ZOxSceneDoc& document); // from which, at any depth

    // In the order of the components, or of the features.
    std::vector<YAZxReference> GetReferences(const ZOxSceneDoc& document) const;
    // Whether the document is the other, or refers to it through any number of files, which are opened for that.
    bool Needs(const ZOxSceneDoc& document, const ZOxSceneDoc& other);

    // Components, sources, links and a family that aren't there. Pictures of appearances are found elsewhere.
    static std::vector<std::wstring> GetLostFiles(const ZOxSceneDoc& document);

    // Loads what an assembly refers to. A component whose file is missing, or that would hold the assembly itself,
    // stays unresolved.
    void ResolveComponents(ZOxSceneDoc& document);
    // Loads what a lightweight assembly has shown by pictures. An error leaves it as it was.
    JAxResult ResolveFully(ZOxSceneDoc& document);
    // What a part looks like now: as it is open, or as its file has it.
    void ShowInLightweightAssemblies(const std::wstring& file) const;
    void ResolveLostComponents(); // the same in all open assemblies, some of whose components were read anew

    // All that the document shows, directly or through others, each before those that show it.
    std::vector<ZOxSceneDoc*> GetComponents(const ZOxSceneDoc& document) const;
    // The same with those whose parameters it has, or one that it shows.
    std::vector<ZOxSceneDoc*> GetNeeded(const ZOxSceneDoc& document) const;
    // Open assemblies that show the document, in the same order.
    std::vector<ZOxSceneDoc*> GetAssemblies(const ZOxSceneDoc& document) const;

private:
    JAxResult Resolve(const ZOxSceneDoc& document, KYxComponentInstance& instance, ZOxSceneDoc& found);
    void ResolveShownFully(const ZOxSceneDoc& document); // a full assembly shows no lightweight one
    void Follow(const std::vector<const TQuDatabase*>& changed, bool haveStepsGone);
    void Follow(ZOxSceneDoc& document, bool haveStepsGone = false);
    void Resolve(const ZOxSceneDoc& document);
};
