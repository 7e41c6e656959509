// Undo and redo as requests, so that the transcript holds them and replay repeats them.
//
// One takes the newest step of all that its document shows, or of the document that it names: a replay doesn't know in
// which windows the steps were made.
#pragma once

#include "ZOSrv/ChangeRequest.h"

class ZOxStepRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNAMIC(ZOxStepRequest)

public:
    // What the user means who works in the document's window: the newest step that was made there or changed the
    // document. When a newer one from elsewhere has changed the same, that goes first.
    void Choose(ZOxSceneDoc* document);

    JAxResult Script(ZOxSceneDoc* document) override; // nothing when there was no step
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    ZOxStepRequest(JAxStringResource identity, uint32_t classification, bool isUndo)
        : ZOxNoTxnRequest(identity, classification), m_isUndo(isUndo)
    {
    }
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    const TQuTxn* FindStep(const ZOxSceneDoc& document) const; // null: there is none
    const TQuTxn* GetFirst(const TQuTxn& step) const;          // that has to go

    JAxResult Step(ZOxSceneDoc& document);

    bool m_isUndo;
    bool m_hasStepped = false;
    bool m_isNoneLeft = false;             // in the window
    ZOxSceneDoc* m_owner = nullptr;        // whose step it is; null: of all that the document shows
    int32_t m_earlier = 0;                 // the number of a step that was there before the recording began
    std::vector<ZOxSceneDoc*> m_changed{}; // by that one
};

class ZOxUndoRequest : public ZOxStepRequest
{
    DECLARE_DYNCREATE(ZOxUndoRequest)

public:
    explicit ZOxUndoRequest(uint32_t classification = TQU_CHANGES_NONE);
};

class ZOxRedoRequest : public ZOxStepRequest
{
    DECLARE_DYNCREATE(ZOxRedoRequest)

public:
    explicit ZOxRedoRequest(uint32_t classification = TQU_CHANGES_NONE);
};
