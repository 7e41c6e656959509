// Brings the selected picture in front of those that it overlaps, or behind them, one by one.
#pragma once

#include "Command/Document/Linked/OleItemCmd.h"

// Shares the search, the request and the menu entry between two commands that differ in direction,
// which IsForward supplies.
class QVxOleOrderCmd : public QVxOleItemCmd
{
    DECLARE_DYNAMIC(QVxOleOrderCmd)

public:
    using QVxOleItemCmd::QVxOleItemCmd;

protected:
    // Chooses the side on which Run looks for a neighbour, and the id and text of the menu entry.
    virtual bool IsForward() const = 0;

private:
    void Run(QVxOleLinkEmbedEntrySelection& selection) final;
    void ExtendMenu(QVxOleLinkEmbedEntrySelection& selection, ZOxMenuContext& menu) final;
};

class QVxOleBringForwardCmd : public QVxOleOrderCmd
{
    // A map of its own is needed because each direction answers to a different command id.
    DECLARE_DYNAMIC(QVxOleBringForwardCmd)
    DECLARE_MESSAGE_MAP()

public:
    using QVxOleOrderCmd::QVxOleOrderCmd;

private:
    bool IsForward() const override { return true; }
};

class QVxOleSendBackCmd : public QVxOleOrderCmd
{
    DECLARE_DYNAMIC(QVxOleSendBackCmd)
    DECLARE_MESSAGE_MAP()

public:
    using QVxOleOrderCmd::QVxOleOrderCmd;

private:
    bool IsForward() const override { return false; }
};
