/*
 * Handlers enter the manager's list on construction and leave it on destruction, and AskAll asks
 * them in that order until one answers FileSupplied or Stop.
 */
#include "ZOUI/FileUIEventsMgr.h"

#include "ZOUI/DocManagerUI.h"

ZOxFileUIEvents::ZOxFileUIEvents()
{
    ZOxDocManagerUI::Get()->GetFileUIEventsMgr()->m_handlers.push_back(this);
}

ZOxFileUIEvents::~ZOxFileUIEvents()
{
    std::erase(ZOxDocManagerUI::Get()->GetFileUIEventsMgr()->m_handlers, this);
}

template <class Ask> int ZOxFileUIEventsMgr::AskAll(const Ask& ask) const
{
    // The loop runs over a copy, because a handler that adds or removes handlers while it answers
    // would invalidate the iterators of m_handlers. Those in the copy must live until their turn
    // is over.
    for (ZOxFileUIEvents* handler : std::vector(m_handlers))
        if (const int answer = ask(*handler);
            answer == ZOxFileUIEvents::FileSupplied || answer == ZOxFileUIEvents::Stop)
            return answer;
    return ZOxFileUIEvents::AskUser;
}

int ZOxFileUIEventsMgr::GetInsertFilename(const std::wstring& filter, ZOxSceneDoc* document, std::wstring& file,
                                          ZOxFileUIEvents::NamedValues& values) const
{
    return AskAll([&](ZOxFileUIEvents& handler) { return handler.OnInsertFilename(filter, document, file, values); });
}

int ZOxFileUIEventsMgr::GetTemplateFilename(const std::wstring& folder, std::wstring& file) const
{
    return AskAll([&](ZOxFileUIEvents& handler) { return handler.OnTemplateFilename(folder, file); });
}
