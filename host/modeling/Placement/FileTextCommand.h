// A text command that starts a command of the document with a file, so that the user isn't asked for one.
#pragma once

#include "JAxShared/TextCommand.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

class FileTextCommand : public JAxTextCommand
{
public:
    // The command takes the file when it starts. The refusal tells that there is no such command, or no file.
    FileTextCommand(const wchar_t* name, const wchar_t* help, UINT command, std::wstring& file, const wchar_t* refusal)
        : JAxTextCommand(name, help), m_command(command), m_file(file), m_refusal(refusal)
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        ZOxCommand* command = document ? document->UI()->FindCommand(m_command) : nullptr;
        if (!command || parameters.Parameters() != 1)
            return m_refusal;
        m_file = parameters.Parameter(0);
        command->Execute();
        m_file.clear();
        return {};
    }

private:
    const UINT m_command;
    std::wstring& m_file;
    const wchar_t* const m_refusal;
};
