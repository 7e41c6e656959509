/*
 * Finds the entry of a message map that serves a command or window message, searching from an
 * object's own class towards its bases. OnCmdMsg runs the first match, or names it when `info` is
 * given; FindMessageEntry only looks an entry up. Both walk the same chain, so a derived class's
 * entry hides a base's for the same event.
 */
#include "MFC/CmdTarget.h"

#include "MFC/CmdUI.h"

const CRuntimeClass* CObject::GetThisClass()
{
    static const CRuntimeClass runtimeClass{"CObject", nullptr, nullptr};
    return &runtimeClass;
}

IMPLEMENT_DYNAMIC(CCmdTarget, CObject)

const AFX_MSGMAP* CCmdTarget::GetThisMessageMap()
{
    // The end of the chain: without a base function, both walks stop here.
    static const AFX_MSGMAP map{nullptr, nullptr, 0};
    return &map;
}

namespace {
bool Matches(const AFX_MSGMAP_ENTRY& entry, UINT id, int code)
{
    if (id < entry.id || id > entry.lastId)
        return false;
    if (code == CN_UPDATE_COMMAND_UI || entry.code == CN_UPDATE_COMMAND_UI)
        return entry.message == WM_COMMAND && code == entry.code;
    // Code 0x004E0005 asks for message 0x004E (WM_NOTIFY) with notification 5; plain 5 asks for
    // WM_COMMAND with notification 5.
    const UINT message = HIWORD(code) ? HIWORD(code) : UINT(WM_COMMAND);
    return entry.message == message && LOWORD(code) == entry.code;
}
} // namespace

BOOL CCmdTarget::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    for (const AFX_MSGMAP* map = GetMessageMap(); map; map = map->baseMap ? map->baseMap() : nullptr)
        for (size_t i = 0; i < map->count; ++i) {
            const AFX_MSGMAP_ENTRY& entry = map->entries[i];
            if (!Matches(entry, id, code))
                continue;
            if (info) {
                *info = {this, &entry};
                return TRUE;
            }
            AfxCall call{WM_COMMAND, code, id, 0, 0, extra, 0};
            // FALSE from the handler ends the search as well: entries further on aren't tried, and
            // the caller gets the FALSE.
            return entry.invoke(*this, call);
        }
    return FALSE;
}

const AFX_MSGMAP_ENTRY* CCmdTarget::FindMessageEntry(UINT message) const
{
    for (const AFX_MSGMAP* map = GetMessageMap(); map; map = map->baseMap ? map->baseMap() : nullptr)
        for (size_t i = 0; i < map->count; ++i)
            if (map->entries[i].message == message && map->entries[i].message != WM_COMMAND)
                return &map->entries[i];
    return nullptr;
}
