/*
 * Keeps the list of existing handlers and asks them in the order in which they were created. A
 * handler enters the list in its constructor and leaves it in its destructor. The public methods
 * differ only in the handler method that they pass to AskHandlers, which decides whose answer
 * counts.
 */
#include "ZOUI/Files/FileUIEventsMgr.h"

#include "ZOUI/Files/DocManagerUI.h"

ZOxFileUIEventsHandler::ZOxFileUIEventsHandler()
{
    ZOxDocManagerUI::Get()->GetFileUIEventsMgr().m_handlers.push_back(this);
}

ZOxFileUIEventsHandler::~ZOxFileUIEventsHandler()
{
    std::erase(ZOxDocManagerUI::Get()->GetFileUIEventsMgr().m_handlers, this);
}

template <class File, class Ask> int ZOxFileUIEventsMgr::AskHandlers(File& file, const Ask& ask) const
{
    // Walks a copy, since a handler that is created or destroyed during a call changes m_handlers.
    for (ZOxFileUIEventsHandler* handler : std::vector(m_handlers)) {
        // Each handler works on its own copy. If the first changes the name but answers AskUser,
        // its change is dropped and the second starts from the caller's value. After Stop the
        // caller's file is unchanged too.
        File chosen = file;
        const int code = ask(*handler, chosen);
        if (code == ZOxFileUIEventsHandler::FileSupplied)
            file = chosen;
        if (code == ZOxFileUIEventsHandler::FileSupplied || code == ZOxFileUIEventsHandler::Stop)
            return code;
    }
    return ZOxFileUIEventsHandler::AskUser;
}

int ZOxFileUIEventsMgr::GetInsertFilename(const std::wstring& filter, const ZOxSceneDoc* document,
                                          std::wstring& fileName) const
{
    return AskHandlers(fileName, [&](ZOxFileUIEventsHandler& handler, std::wstring& chosen) {
        return handler.GetInsertFilename(filter, document, chosen);
    });
}

int ZOxFileUIEventsMgr::GetInsertFilename(const std::wstring& filter, const ZOxSceneDoc* document,
                                          ZOxParametersFile& file) const
{
    // A handler that only overrides the method for a plain name is reached as well, as the default
    // one for parameters passes it the path.
    return AskHandlers(file, [&](ZOxFileUIEventsHandler& handler, ZOxParametersFile& chosen) {
        return handler.GetInsertFilename(filter, document, chosen);
    });
}

int ZOxFileUIEventsMgr::GetTemplateFilename(const std::wstring& folder, std::wstring& fileName) const
{
    return AskHandlers(fileName, [&](ZOxFileUIEventsHandler& handler, std::wstring& chosen) {
        return handler.GetTemplateFilename(folder, chosen);
    });
}
