// Parameters that a document takes from workbooks. Each workbook is an item of the document, linked or embedded, with a
// KYxExternalParamFolder.
#pragma once

#include "JAx/Result.h"
#include "ky/Parameters/ParameterFolders.h"

#include <string>

class ZOxSceneDoc;

class QVxLinkedParamUtil
{
public:
    static bool VerifyStartCell(const std::wstring& cell); // "B2"

    // What the user calls the folder: its file, for a link with the path.
    static std::wstring GetFolderFileName(const ZOxSceneDoc& document, uint32_t container, bool isFull);
    static bool IsDuplicateLinkFolder(const ZOxSceneDoc& document, const std::wstring& file); // it has one of the file

    // As one step of the user's.
    static JAxResult CreateFromFile(ZOxSceneDoc& document, bool isLink, const std::wstring& file,
                                    const std::wstring& startCell);

    // Makes and changes the parameters as the workbook says; the order of its rows means nothing. What it doesn't have
    // any more, or has no value there, is broken and keeps its value.
    enum EReading
    {
        FirstTime,  // all or nothing
        SameCells,  // the user is told what has gone from there
        OtherCells, // that he has chosen
    };
    static JAxResult ReadFolder(ZOxSceneDoc& document, KYxExternalParamFolder& folder, EReading reading);
    static void ReleaseFolder(const TQuRef<KYxExternalParamFolder>& folder); // its parameters are the user's own then
    static void ReadLinkedFolders(ZOxSceneDoc& document); // of a document that was opened, and brings it up to date
    // The user comes back from another program, and may have changed workbooks there. Each that open documents have is
    // a step of theirs.
    static void ReadChangedFolders();
};
