// Opens documents, finds open ones by their files, and follows the references from one file to another.
#pragma once

#include "JAx/Result.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

class TQuTxn;
class ZOxSceneDoc;

class ZOxDocManager
{
public:
    ZOxSceneDoc* FindDocument(const std::wstring& path) const; // null when it isn't open
    ZOxSceneDoc* OpenDocument(const std::wstring& path) const; // in front; null when it can't be opened

    // Opens the file for one that refers to it: no view shows it. A file is open only once.
    JAxResult LoadDocument(const std::wstring& path, ZOxSceneDoc*& document) const;

    // As long as somebody holds the result, the document stays open.
    std::shared_ptr<const void> KeepOpen(const ZOxSceneDoc& document);
    bool IsKeptOpen(const ZOxSceneDoc& document) const;

    // What undo and redo in the document take back: the steps of all that it shows, the newest last.
    std::vector<const TQuTxn*> GetUndoSteps(const ZOxSceneDoc& document) const;
    std::vector<const TQuTxn*> GetRedoSteps(const ZOxSceneDoc& document) const;

    // --- References. They are relative to the file that holds them, as long as it has one.
    static std::wstring FollowReference(const std::wstring& fromFile, const std::wstring& reference);
    static std::wstring MakeReference(const std::wstring& fromFile, const std::wstring& toFile);

    // Loads what an assembly refers to. A component whose file is missing, or that would hold the assembly itself,
    // stays unresolved.
    void ResolveComponents(ZOxSceneDoc& document);
    void UpdateReferences(ZOxSceneDoc& document, const std::wstring& path) const; // as they are seen from that file
    void UpdateReferences(ZOxSceneDoc& document, const std::wstring& path, const std::wstring& before) const;

    // All that the document shows, directly or through others, each before those that show it.
    std::vector<ZOxSceneDoc*> GetComponents(const ZOxSceneDoc& document) const;
    // Open assemblies that show the document, in the same order.
    std::vector<ZOxSceneDoc*> GetAssemblies(const ZOxSceneDoc& document) const;
    // Makes them follow a change of the document. It belongs to the same transaction.
    JAxResult UpdateAssemblies(const ZOxSceneDoc& document) const;

private:
    std::map<uint64_t, std::weak_ptr<const void>> m_keepers; // by the serial numbers of the documents
};
