// The execution contexts of commands, of document commands and of those that run states.
#pragma once

#include "ZrkYU/ExecutionContext.h"

class ZOxCommand;
class ZOxDocCmd;
class ZOxDocStateCmd;
class ZOxSceneDoc;

// Holds the command as its base type; the derived contexts add narrower views of the same pointer
// instead of storing another.
class ZOxCmdExeCtx : public YUxExecutionContext
{
public:
    explicit ZOxCmdExeCtx(ZOxCommand* command) : m_command(command) {}

    virtual ZOxCommand* GetCommand() const { return m_command; }

private:
    // Not owned: the context doesn't delete it.
    ZOxCommand* m_command;
};

class ZOxDocCmdExeCtx : public ZOxCmdExeCtx
{
public:
    ZOxDocCmdExeCtx(ZOxCommand* command, ZOxSceneDoc* document) : ZOxCmdExeCtx(command), m_document(document) {}

    virtual ZOxSceneDoc* GetDocument() const { return m_document; }
    // A document command decides this itself, so the result can differ from GetDocument().
    virtual ZOxSceneDoc* GetActiveDocument() const;
    virtual ZOxDocCmd* GetDocCommand() const;

private:
    ZOxSceneDoc* m_document;
};

class ZOxStateCmdExeCtx : public ZOxDocCmdExeCtx
{
public:
    using ZOxDocCmdExeCtx::ZOxDocCmdExeCtx;

    // Null when the command doesn't run states.
    virtual ZOxDocStateCmd* GetDocStateCommand() const;
};
