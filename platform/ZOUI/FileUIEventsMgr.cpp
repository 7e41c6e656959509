#include "ZOUI/FileUIEventsMgr.h"

#include "ZOUI/DocManagerUI.h"

#include <algorithm>

ZOxFileUIEventsHandler::ZOxFileUIEventsHandler()
{
    ZOxDocManagerUI::Get()->GetFileUIEventsMgr().m_handlers.push_back(this);
}

ZOxFileUIEventsHandler::~ZOxFileUIEventsHandler()
{
    std::erase(ZOxDocManagerUI::Get()->GetFileUIEventsMgr().m_handlers, this);
}

int ZOxFileUIEventsMgr::GetInsertFilename(const std::wstring& filter, const ZOxSceneDoc* document,
                                          std::wstring& fileName) const
{
    for (ZOxFileUIEventsHandler* handler : m_handlers) {
        std::wstring chosen = fileName;
        const int code = handler->GetInsertFilename(filter, document, chosen);
        if (code == ZOxFileUIEventsHandler::FileSupplied)
            fileName = chosen;
        if (code == ZOxFileUIEventsHandler::FileSupplied || code == ZOxFileUIEventsHandler::Stop)
            return code;
    }
    return ZOxFileUIEventsHandler::AskUser;
}
