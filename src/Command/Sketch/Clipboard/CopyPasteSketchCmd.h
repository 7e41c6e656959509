// Answers Copy and Paste for what sketches hold, and for whole sketches and blocks.
#pragma once

#include "Command/Sketch/Clipboard/SketchPaste.h"
#include "KU/SelectionSet.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ky/Sketch/SketchRigidSetDef.h"

// The command works when it is asked, and never runs.
class QIxCopyPasteSketchCmdState : public ZOxComplexState
{
public:
    ZOxState* OnNextState(ZOxState*) override { return nullptr; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
};

class QIxCopyPasteSketchCmd : public ZOxDocStateCmd
{
    DECLARE_DYNAMIC(QIxCopyPasteSketchCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QIxCopyPasteSketchCmd(ZOxSceneDoc* document);

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return {}; }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    int OnPopulateData(void* source); // ZOxSourceObject
    int OnAcceptData(void* data);     // ZOxDataObject, for these too
    int OnPreCommitData(void* data);  // puts the selection away that the paste would replace
    int OnPostCommitData(void* data); // and restores it

    // Where the cursor, or the pixel of the view, is in the sketch; CloneSketchRequest::kNoPlace when it is nowhere.
    static PkGePoint2d GetPlacedPoint(ZOxSceneDoc& document, const TQuRef<KYxPlanarSketch>& sketch, CPoint pixel);

    // Asks the user when the target has the same blocks with other content, which it keeps. False: nothing is pasted.
    static bool CheckExistingBlockDef(const KYxFragment& target,
                                      const std::vector<TQuRef<KYxSketchRigidSetDef>>& blocks);

private:
    QIxCopyPasteSketchCmdState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
    static SketchPastes s_pastes; // of all documents, as the clipboard: a part may be edited in its assembly
    SmartPtr<ZOxSelectionSet> m_savedSelection = MakeCounted<ZOxSelectionSet>();
};
