// What is copied of sketches. The clipboard holds only the names of the objects: who pastes them finds them as they are
// then.
#pragma once

#include "KU/SelectionSet.h"
#include "Windows/Types.h"
#include "WyKernel/Node.h"

class ZOxDataObject;
class ZOxSceneDoc;
class ZOxSourceObject;

struct CopiedNodes
{
    enum EFlag : uint8_t // the clipboard holds the bits
    {
        WholeSketches = 0x01, // or blocks
        Elements = 0x02,      // after the sketch of the first
        Images = 0x04,
        Texts = 0x08,
        InSpace = 0x10,
    };

    std::vector<TQuRef<KYxNode>> nodes{};
    uint8_t flags = 0;

    // Sketches and blocks, or only what is in them.
    bool IsOnly(EFlag what) const { return (flags & (WholeSketches | Elements)) == what; }
};

// A format that no other process knows: the names mean nothing there.
UINT GetCopiedNodesFormat();

// Nothing when something is selected that can't be copied together with the rest.
CopiedNodes CollectCopyNodes(const ZOxSelectionSet::List& selections, const ZOxSceneDoc* document);

// False when there is nothing that could be named. From then on the clipboard is watched.
bool WriteClipboardBlock(ZOxSourceObject& source, const CopiedNodes& copied);
CopiedNodes ReadClipboardBlock(const ZOxDataObject& data); // all objects, or none when one of them is gone
uint8_t ReadClipboardFlags(const ZOxDataObject& data);     // 0 when nothing of sketches was copied

// Space sketches are copied only in documents that no add-in has made its own: there they may stand for something else.
bool HasNoClient(const ZOxSceneDoc* document);
