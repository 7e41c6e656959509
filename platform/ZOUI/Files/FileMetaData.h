// Lets other programs, such as those that manage a company's files, name the files that commands are going to make.
#pragma once

#include "ZOUI/Files/FileUIEventsMgr.h"

#include <algorithm>

// Asked as long as it exists.
class ZOxFileMetaDataHandler
{
public:
    ZOxFileMetaDataHandler() { GetAll().push_back(this); }
    ZOxFileMetaDataHandler(const ZOxFileMetaDataHandler&) = delete;
    virtual ~ZOxFileMetaDataHandler() { std::erase(GetAll(), this); }

    // Without its folder. Answers a ZOxFileUIEventsHandler::EHandlingCode: the name is the handler's, the user's, or
    // there may be no such file.
    virtual int PopulateFileMetaData(const std::wstring& commandName, std::wstring& fileName) = 0;

    // What the first handler answers that names the file, or is against it.
    static int Ask(const std::wstring& commandName, std::wstring& fileName)
    {
        for (ZOxFileMetaDataHandler* handler : std::vector(GetAll())) {
            std::wstring chosen = fileName;
            const int code = handler->PopulateFileMetaData(commandName, chosen);
            if (code == ZOxFileUIEventsHandler::FileSupplied)
                fileName = chosen;
            if (code == ZOxFileUIEventsHandler::FileSupplied || code == ZOxFileUIEventsHandler::Stop)
                return code;
        }
        return ZOxFileUIEventsHandler::AskUser;
    }

private:
    static std::vector<ZOxFileMetaDataHandler*>& GetAll()
    {
        static std::vector<ZOxFileMetaDataHandler*> handlers;
        return handlers;
    }
};
