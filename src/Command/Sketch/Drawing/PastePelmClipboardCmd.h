// Pastes what was copied in the other program into the sketch that is edited. The user places it with a click; until
// then a rectangle shows how much room it takes.
#pragma once

#include "Command/Sketch/Drawing/PastePelmClipboardViewTarget.h"
#include "ZOUI/Command/CmdExeCtx.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Command/TargetStateResolver.h"

class ZOxDataObject;

// What the other program tells on the clipboard, and what the user makes of it.
struct QVxPastePelmClipboardData
{
    std::wstring temporaryFile; // the drawing that holds the copied objects
    std::wstring sourceDrawing; // from which they were copied
    PkGePoint3d basePoint;      // of the copy; like the extents in units of the drawing
    QOxKdrReader::Extents extents;
    PkGePoint3d pickedPoint; // where the base point comes to lie, in the sketch
};

class QVxPastePelmClipboardExeCtx : public ZOxStateCmdExeCtx
{
public:
    QVxPastePelmClipboardExeCtx(ZOxCommand* command, ZOxSceneDoc* document, QVxPastePelmClipboardData data)
        : ZOxStateCmdExeCtx(command, document), m_data(std::move(data))
    {
    }

    QVxPastePelmClipboardData& GetData() { return m_data; }

private:
    QVxPastePelmClipboardData m_data;
};

class QVxPastePelmViewState : public ZOxTargetState
{
    DECLARE_MESSAGE_MAP()

public:
    YUxEventTarget* OnActivate() override;
    void OnDone() override;
    void OnTerminate(int64_t reason) override;

private:
    void OnDoneCommand();

    std::unique_ptr<QVxPastePelmClipboardViewTarget> m_target;
    bool m_isDone = false;
};

class QVxPastePelmClipboardCmdState : public ZOxComplexState
{
public:
    ZOxState* OnNextState(ZOxState* finished) override { return finished ? nullptr : &m_placing; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
    void OnChildFinished(ZOxState* child, int64_t reason) override;

private:
    QVxPastePelmViewState m_placing;
};

class QVxPastePelmClipboardCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxPastePelmClipboardCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    YUxExecutionContext* GetExecutionContext() override;
    void OnTerminate(int64_t reason) override;

    QVxPastePelmClipboardData* GetPastePelmData(); // of this run

    // The framework asks whether the data can be pasted, or wants it to be.
    int OnAcceptData(void* data);
    bool GetPelmoraDataFromClipboard(const ZOxDataObject& data); // for the next run; false when there is nothing usable

private:
    QVxPastePelmClipboardData m_offered; // what was on the clipboard
    QVxPastePelmClipboardCmdState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
