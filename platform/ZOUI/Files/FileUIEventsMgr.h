// Lets other programs, such as those that manage a company's files, choose a file in the user's place.
#pragma once

#include <string>
#include <vector>

class ZOxSceneDoc;

// From which a document takes parameters. Only workbooks have the rest.
struct ZOxParametersFile
{
    std::wstring path{};
    std::wstring startCell{}; // empty: the first one
    bool isEmbedded = false;  // the document gets a copy
};

// Asked as long as it exists.
class ZOxFileUIEventsHandler
{
public:
    enum EHandlingCode
    {
        FileSupplied = 513,
        AskUser = 514,
        Stop = 515,
    };

    ZOxFileUIEventsHandler();
    ZOxFileUIEventsHandler(const ZOxFileUIEventsHandler&) = delete;
    virtual ~ZOxFileUIEventsHandler();

    // For something that the document will show or use. For the filter see ZOxFileDialog.
    virtual int GetInsertFilename(const std::wstring& filter, const ZOxSceneDoc* document, std::wstring& fileName)
    {
        return AskUser;
    }
    virtual int GetInsertFilename(const std::wstring& filter, const ZOxSceneDoc* document, ZOxParametersFile& file)
    {
        return GetInsertFilename(filter, document, file.path);
    }
    // The template of a new document.
    virtual int GetTemplateFilename(const std::wstring& folder, std::wstring& fileName) { return AskUser; }
};

class ZOxFileUIEventsMgr
{
public:
    // What the first handler answers that knows a file, or wants none; any other answer counts as AskUser.
    int GetInsertFilename(const std::wstring& filter, const ZOxSceneDoc* document, std::wstring& fileName) const;
    int GetInsertFilename(const std::wstring& filter, const ZOxSceneDoc* document, ZOxParametersFile& file) const;
    int GetTemplateFilename(const std::wstring& folder, std::wstring& fileName) const;

private:
    friend class ZOxFileUIEventsHandler;

    template <class File, class Ask> int AskHandlers(File& file, const Ask& ask) const;

    std::vector<ZOxFileUIEventsHandler*> m_handlers;
};
