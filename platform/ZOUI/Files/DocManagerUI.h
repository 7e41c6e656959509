// Asks the user for files, to open them or to save a document.
#pragma once

#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/Files/FileUIEventsMgr.h"

#include <string>

class ZOxSceneDoc;

namespace KAxUtilTypes {
enum EFileDialogType
{
    SaveFile,
    OpenFile,
};
}

class ZOxDocManagerUI
{
public:
    static ZOxDocManagerUI* Get();

    ZOxFileUIEventsMgr& GetFileUIEventsMgr() { return m_fileEvents; }

    // True when the user chose a file. The name is where the prompt starts and what was chosen; without an extension it
    // gets the default one. The filter holds pairs of a text and a pattern, each followed by "|". A model state that
    // the user names behind the file, "frame.qmb<Short>", is in the application's file options then.
    bool DoPromptFileName(std::wstring& fileName, UINT titleId, DWORD flags, KAxUtilTypes::EFileDialogType type,
                          const std::wstring& filter, const std::wstring& defaultExtension,
                          ZOxFileDialog::Time* time = nullptr); // see GetTime there

    // As long as it exists, the user chooses a file that has nothing to do with the active document, for the command.
    class OpeningUnrelatedDocument
    {
    public:
        explicit OpeningUnrelatedDocument(const std::wstring& invokingCommand);
        OpeningUnrelatedDocument(const OpeningUnrelatedDocument&) = delete;
        OpeningUnrelatedDocument& operator=(const OpeningUnrelatedDocument&) = delete;
        ~OpeningUnrelatedDocument();
    };

    // Asks for a name when the document has none yet. False when it wasn't saved.
    bool SaveDocument(ZOxSceneDoc* document);
    bool SaveDocumentAs(ZOxSceneDoc* document); // asks in any case
    // Asks when the file, which had that time, was written since.
    bool SaveDocumentTo(ZOxSceneDoc& document, const std::wstring& path, ZOxFileDialog::Time time);
    bool SaveDocuments(const std::vector<ZOxSceneDoc*>& documents);

    // --- For other modules
    bool IsOpeningUnrelatedDocument() const { return m_isOpeningUnrelatedDocument; }
    const std::wstring& GetInvokingCommand() const { return m_invokingCommand; }

private:
    enum class EConsent
    {
        Given,
        Refused,
        SavedElsewhere, // the user has chosen another file
    };
    EConsent AskToReplace(ZOxSceneDoc& document);
    bool MayReplaceComponents(const ZOxSceneDoc& document);

    ZOxFileUIEventsMgr m_fileEvents;
    bool m_isOpeningUnrelatedDocument = false;
    std::wstring m_invokingCommand;
};
