// One paste of copied sketches or of what was in them: says whether it fits where the user is, and makes the request.
#pragma once

#include "Command/Sketch/Clipboard/SketchClipboard.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/PlanarSketch.h"

class SketchPaste
{
public:
    // The counter grows with every paste of geometry.
    SketchPaste(ZOxSceneDoc& document, ZOxDataObject& data, uint32_t& pasteCount);

    bool Prepare(); // false: the data doesn't fit at all. Otherwise the data object knows whether it was accepted.
    const SmartPtr<ZOxChangeRequest>& GetRequest() const { return m_request; } // null: there is nothing to execute

private:
    struct Group // what comes from one sketch
    {
        TQuRef<KYxPlanarSketch> sketch;
        std::vector<TQuRef<KYxNode>> nodes;
    };

    bool PasteSketches();
    bool PasteSketch(const TQuRef<KYxPlanarSketch>& sketch);
    bool PasteElements();
    void PasteInSpace();
    std::vector<Group> FindGroups() const; // none when a text has lost its place
    TQuRef<KYxPlanarSketch> FindSelectedSketch(bool* isUsable = nullptr) const;
    TQuRef<KYxPlanarSketch> FindEditedSketch() const;
    bool Accept(); // whether the request is wanted too

    ZOxSceneDoc& m_document;
    ZOxDataObject& m_data;
    uint32_t& m_pasteCount;
    CopiedNodes m_copied;
    TQuRef<KYxPart> m_part; // empty in documents that have none
    SmartPtr<ZOxChangeRequest> m_request;
};
