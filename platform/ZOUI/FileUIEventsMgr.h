// Lets modules choose files in the user's place: a vault, a catalog. Who offers it exists as long as it is asked.
#pragma once

#include <map>
#include <string>
#include <vector>

class ZOxSceneDoc;

class ZOxFileUIEvents
{
public:
    enum EAnswer : int
    {
        FileSupplied = 513,
        AskUser = 514,
        Stop = 515, // the user has decided against a file
    };
    using NamedValues = std::map<std::wstring, std::wstring>;

    ZOxFileUIEvents();
    ZOxFileUIEvents(const ZOxFileUIEvents&) = delete;
    ZOxFileUIEvents& operator=(const ZOxFileUIEvents&) = delete;
    virtual ~ZOxFileUIEvents();

    // A file that goes into the document, or to which it refers.
    virtual int OnInsertFilename(const std::wstring& /*filter*/, ZOxSceneDoc* /*document*/, std::wstring& /*file*/,
                                 NamedValues& /*values*/)
    {
        return AskUser;
    }
    // The template of a new document.
    virtual int OnTemplateFilename(const std::wstring& /*folder*/, std::wstring& /*file*/) { return AskUser; }
};

class ZOxFileUIEventsMgr
{
public:
    // The first other answer than AskUser counts.
    int GetInsertFilename(const std::wstring& filter, ZOxSceneDoc* document, std::wstring& file,
                          ZOxFileUIEvents::NamedValues& values) const;
    int GetTemplateFilename(const std::wstring& folder, std::wstring& file) const;

private:
    friend class ZOxFileUIEvents;

    template <class Ask> int AskAll(const Ask& ask) const;

    std::vector<ZOxFileUIEvents*> m_handlers;
};
