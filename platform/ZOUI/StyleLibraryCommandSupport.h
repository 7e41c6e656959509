// Whether commands that work on the style library can be used, as the project and the application allow.
#pragma once

#include "JAx/FolderOptions.h"

// An application that only shows documents.
class ZOxQualifierIsZedadaroRO
{
public:
    static ZOxQualifierIsZedadaroRO& Instance()
    {
        static ZOxQualifierIsZedadaroRO qualifier;
        return qualifier;
    }

    bool IsTrue() const { return m_isTrue; }
    void Set(bool isTrue) { m_isTrue = isTrue; }

private:
    bool m_isTrue = false;
};

class ZOxStyleLibraryCommandSupport
{
public:
    ZOxStyleLibraryCommandSupport(unsigned commandId, bool changesLibrary)
        : m_commandId(commandId), m_changesLibrary(changesLibrary)
    {
    }

    bool CommandEnabled() const
    {
        const int mode = JAx::GetFolderOptions(JAx::StyleLibraryFolder) & JAx::StyleLibraryModeMask;
        return mode == JAx::ReadWriteStyleLibrary || (mode == JAx::ReadOnlyStyleLibrary && !m_changesLibrary);
    }

    // --- For other modules
    unsigned GetCommandId() const { return m_commandId; }

private:
    unsigned m_commandId;
    bool m_changesLibrary;
};
