// What the user has changed in the window of a running command, and not saved yet. Before his next step ends the
// command, he is asked about it.
#pragma once

class ZOxCommand;
class ZOxSceneDocUI;

class ZOxUnsavedWork
{
public:
    ZOxUnsavedWork(const ZOxUnsavedWork&) = delete;
    ZOxUnsavedWork& operator=(const ZOxUnsavedWork&) = delete;

    // False: the user goes on with what he has begun there, and the next step has to wait.
    static bool MayEnd(const ZOxCommand& command);
    static bool MayEndCommands(const ZOxSceneDocUI& ui); // all that run there

protected:
    explicit ZOxUnsavedWork(const ZOxCommand* command); // in which it is done
    ~ZOxUnsavedWork();

private:
    virtual bool MayEnd() = 0; // afterwards nothing is left to ask about

    const ZOxCommand* const m_command;
};
