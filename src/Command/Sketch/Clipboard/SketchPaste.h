// One paste of copied sketches or of what was in them: says whether it fits where the user is, and makes the request.
#pragma once

#include "Command/Sketch/Clipboard/SketchClipboard.h"
#include "MFC/Rect.h"
#include "QvSrv/Sketch/CloneRequests.h"
#include "QvSrv/Sketch/SketchGrid.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/PlanarSketch.h"

// What was pasted since the last copy.
struct SketchPastes
{
    uint32_t count = 0; // of sketch geometry
    CPoint mouse;       // where it was the last time, or when the copy was made
    PkGePoint2d place = CloneSketchRequest::kNoPlace;
    const KYxPlanarSketch* sketch = nullptr; // in which that place is
};

class SketchPaste
{
public:
    SketchPaste(ZOxSceneDoc& document, ZOxDataObject& data, SketchPastes& pastes);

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
    PkGeVector2d GetStep() const; // from copy to copy that nobody has placed
    PkGePoint2d ChoosePlace(const TQuRef<KYxPlanarSketch>& target, bool hasOriginalBeside);
    // Where the user draws on the grid a copy lies on it as its original does, whose middle is given.
    PkGePoint2d SnapToGrid(const PkGePoint2d& place, const PkGePoint2d& middle) const;
    bool Accept(); // whether the request is wanted too

    ZOxSceneDoc& m_document;
    ZOxDataObject& m_data;
    SketchPastes& m_pastes;
    CopiedNodes m_copied;
    TQuRef<KYxPart> m_part; // empty in documents that have none
    SmartPtr<ZOxChangeRequest> m_request;
    std::optional<QVxSketchGrid> m_grid; // on which the user draws; none when he doesn't
    double m_pixel = 0;                  // so long is one of the view
};
