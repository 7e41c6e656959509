/*
 * Turns a selection into a list of nodes with flags, writes the names of those nodes into a global
 * memory block under a format of this process, and resolves the names again when pasting.
 * CollectCopyNodes makes the list, WriteClipboardBlock stores it and ReadClipboardBlock undoes
 * that, while ReadClipboardFlags looks only at the header. Writer and reader must agree on the
 * layout: 18 bytes of header, the names with their zeros, 4 spare bytes.
 */
#include "Command/Sketch/Clipboard/SketchClipboard.h"

#include "Command/Sketch/Clipboard/ClipboardChangeObserver.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "QvSrv/Selection/Sketch/SketchRigidSetInstSelection.h"
#include "QvSrv/Selection/Sketch/SketchTextSelection.h"
#include "Scene/Sketch/ImageSelection.h"
#include "Scene/Sketch/RigidSetSelection.h"
#include "Scene/Sketch3D/ConstraintSelection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/IDedRef.h"
#include "ZOSrv/LegacyAddIns.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/Linked/SourceObject.h"
#include "ZOSrv/SceneDoc.h"

#include <cstring>
#include <random>

UINT GetCopiedNodesFormat()
{
    // The static keeps the number drawn on the first call. A new number for each call would
    // register another format, and the block could no longer be found.
    static const UINT format =
        RegisterClipboardFormat(L"NodeLocalData:" + std::to_wstring(static_cast<int32_t>(std::random_device()())));
    return format;
}

bool HasNoClient(const ZOxSceneDoc* document)
{
    // No document gives false, a document without a subtype gives true. With a subtype it depends
    // on whether add-ins are found for its class ID.
    const ZOxDocSubType* subType = document ? document->GetDocSubType() : nullptr;
    return document && (!subType || ZOxLegacyAddIns::Find(subType->GetCLSID()).empty());
}

// --- What a selection copies -----------------------------------------------------------------------------------------

namespace {
using Nodes = std::vector<TQuRef<KYxNode>>;

// Null both for a selection of another type and for one that is no longer in the model, so callers
// need only one test.
template <class Selection> SmartPtr<Selection> GetUsable(const SmartPtr<ZOxSelection>& selection)
{
    const auto found = DynamicCast<Selection>(selection);
    return found && found->IsInModel() ? found : nullptr;
}

// Empty unless all are blocks of one model.
Nodes CollectBlocks(const ZOxSelectionSet::List& selections)
{
    Nodes blocks;
    for (const SmartPtr<ZOxSelection>& each : selections) {
        const auto selection = GetUsable<QVxSketchRigidSetDefSelection>(each);
        const TQuRef<KYxNode> block = selection ? selection->GetSketchRigidSetDef() : nullptr;
        // A single selection that is no block, or whose fragment differs from that of the first,
        // discards the whole list. CollectCopyNodes then tries the selections as elements.
        if (!block || (!blocks.empty() && block->GetFragment() != blocks.front()->GetFragment()))
            return {};
        blocks.push_back(block);
    }
    return blocks;
}

// The first type that fits wins. Flags of 0 tell CollectCopyNodes that the selection is nothing
// whole.
CopiedNodes CollectWhole(const SmartPtr<ZOxSelection>& selection, const ZOxSceneDoc* document)
{
    if (const auto sketch = GetUsable<WUxSketchObjectSelection>(selection))
        return {{sketch->GetSketch()}, CopiedNodes::WholeSketches};
    if (const auto sketch = GetUsable<QVxAssemblyFeatureSketchSelection>(selection))
        return {{sketch->GetSketch()}, CopiedNodes::WholeSketches};
    if (const auto sketch = GetUsable<J4xSketch3dObjectSelection>(selection); sketch && HasNoClient(document))
        return {{sketch->GetSketch3d()}, CopiedNodes::WholeSketches | CopiedNodes::InSpace};
    if (const auto folder = DynamicCast<QVxSketchRigidSetDefsFolderSelection>(selection);
        folder && folder->GetFolder()) {
        const auto blocks = folder->GetFolder()->GetDefinitions(); // in the order of the browser
        // An empty folder still sets the flag: CollectCopyNodes then stops with no nodes, and
        // WriteClipboardBlock returns false for them.
        return {{blocks.begin(), blocks.end()}, CopiedNodes::WholeSketches};
    }
    return {};
}

// What of a sketch the selection stands for; nothing when it is of another kind.
struct Element
{
    TQuRef<KYxNode> sketch{}, node{};
    int flags = 0;
};

// Pairs the object with the sketch that holds it, since CollectCopyNodes needs both. If either is
// null, that ends the copy.
Element FindElement(const SmartPtr<ZOxSelection>& selection, const ZOxSceneDoc* document)
{
    if (const auto geometry = GetUsable<WUxSketchGeomSelection>(selection))
        return {geometry->GetSketch(), geometry->GetGeometry(), CopiedNodes::Elements};
    if (const auto instance = GetUsable<QVxSketchRigidSetInstSelection>(selection))
        return {instance->GetSketch(), instance->GetSketchRigidSetInst(), CopiedNodes::Elements};
    if (const auto image = GetUsable<WUxImageSelection>(selection))
        return {image->GetSketch(), image->GetPicture(), CopiedNodes::Elements | CopiedNodes::Images};
    if (const auto text = GetUsable<QVxSketchTextSelection>(selection))
        return {text->GetSketch(), text->GetNode(), CopiedNodes::Elements | CopiedNodes::Texts};
    if (const auto geometry = GetUsable<J4xSketch3dGeomSelection>(selection); geometry && HasNoClient(document))
        return {geometry->GetSketch3d(), geometry->GetGeometry(), CopiedNodes::Elements | CopiedNodes::InSpace};
    return {};
}
} // namespace

// Tries three readings in turn: several blocks, one whole thing, then single elements. The element
// loop runs only when the first two gave nothing.
CopiedNodes CollectCopyNodes(const ZOxSelectionSet::List& selections, const ZOxSceneDoc* document)
{
    if (selections.size() > 1)
        if (const Nodes blocks = CollectBlocks(selections); !blocks.empty())
            return {blocks, CopiedNodes::WholeSketches};
    if (selections.size() == 1)
        if (CopiedNodes whole = CollectWhole(selections.front(), document); whole.flags)
            return whole;

    CopiedNodes copied;
    for (const SmartPtr<ZOxSelection>& selection : selections) {
        // They come along with what they hold.
        if (DynamicCast<WUxConstraintSelection>(selection) || DynamicCast<J4xConstraintSelection>(selection))
            continue;
        const Element element = FindElement(selection, document);
        // One selection that is no element gives up everything collected so far, so a copy is
        // never partial.
        if (!element.sketch || !element.node)
            return {};
        // Only the sketch of the first element is stored, in front. Two lines of sketch S and an
        // image of sketch T give S, line, line, image; SketchPaste::FindGroups finds T again
        // through the image.
        if (copied.nodes.empty())
            copied.nodes.push_back(element.sketch);
        copied.nodes.push_back(element.node);
        // The kinds add up, whereas InSpace is taken afresh from each element. A line (0x02) and
        // then a text (0x0A) end at 0x0A.
        copied.flags = static_cast<uint8_t>((copied.flags & ~CopiedNodes::InSpace) | element.flags);
    }
    return copied;
}

// --- The block on the clipboard --------------------------------------------------------------------------------------

namespace {
// The number of characters of all names, the document, its representation, the flags and a zero; then the names, each
// with a final zero, and a spare number.
struct Header
{
    uint64_t characters = 0;
    uint32_t document = 0;
    uint32_t representation = 0;
    uint8_t flags = 0;
    uint8_t zero = 0;
};
// The fields take 8 + 4 + 4 + 1 + 1 = 18 bytes without gaps between them, but sizeof(Header) also
// counts the padding at the end. Copies to and from the block must therefore use kHeaderSize.
constexpr size_t kHeaderSize = 18, kSpareSize = 4; // in the block nothing is padded

// Owns the global memory for its lifetime: locked in the constructor, unlocked and freed in the
// destructor. It can't be copied, because a second owner would free the same handle again.
class LockedData
{
public:
    explicit LockedData(const ZOxDataObject& data)
        : m_memory(data.GetDataObject().GetGlobalData(GetCopiedNodesFormat())),
          m_bytes(static_cast<const std::byte*>(GlobalLock(m_memory)))
    {
        // The size can be larger than what was asked for, so the block is only tested for being
        // big enough. For an invalid handle it is 0, and the header stays zero.
        const size_t size = GlobalSize(m_memory);
        if (size < kHeaderSize + kSpareSize)
            return;
        std::memcpy(static_cast<void*>(&m_header), m_bytes, kHeaderSize);
        // Dividing the room avoids multiplying a count from the block, which could overflow. With
        // 40 bytes there is room for (40 - 18 - 4) / 2 = 9 characters; a larger count resets the
        // header, and GetKeys then returns nothing.
        if (m_header.characters > (size - kHeaderSize - kSpareSize) / sizeof(char16_t))
            m_header = {};
    }
    LockedData(const LockedData&) = delete;
    LockedData& operator=(const LockedData&) = delete;
    ~LockedData()
    {
        GlobalUnlock(m_memory);
        GlobalFree(m_memory);
    }

    const Header& GetHeader() const { return m_header; } // zero when the data isn't what it should be
    // Each zero ends a name, so the five characters a, 0, b, c, 0 give "a" and "bc". Characters
    // after the last zero are dropped.
    std::vector<std::wstring> GetKeys() const
    {
        std::vector<std::wstring> keys;
        std::wstring key;
        for (size_t i = 0; i < m_header.characters; ++i) {
            char16_t c = 0;
            std::memcpy(&c, m_bytes + kHeaderSize + i * sizeof c, sizeof c);
            if (c)
                key += static_cast<wchar_t>(c);
            else
                keys.push_back(std::exchange(key, {}));
        }
        return keys;
    }

private:
    // Must stay in front of m_bytes: members are initialised in the order of declaration, and the
    // lock needs the handle.
    HGLOBAL m_memory;
    const std::byte* m_bytes;
    Header m_header;
};
} // namespace

bool WriteClipboardBlock(ZOxSourceObject& source, const CopiedNodes& copied)
{
    // The document of the first node decides for the whole block, as the header has room for one
    // document only.
    const ZOxSceneDoc* document = copied.nodes.empty() ? nullptr : KAxDocUtil::DocumentOf(copied.nodes.front());
    if (!document)
        return false;
    std::u16string keys;
    for (const TQuRef<KYxNode>& node : copied.nodes) {
        const ZOxSceneDoc* its = KAxDocUtil::DocumentOf(node);
        // A node without a document fails the copy, but one of another document is merely left
        // out.
        if (!its)
            return false;
        if (its != document)
            continue;
        for (const wchar_t c : YAZxIDedRef::StaticPassiveKey(node))
            keys += static_cast<char16_t>(c);
        keys += u'\0';
    }
    const size_t keySize = keys.size() * sizeof(char16_t);
    // The clipboard needs movable memory, and zeroing fills the spare bytes. Names of 3 and 4
    // characters make 9 with their zeros, so the block asks for 18 + 18 + 4 = 40 bytes.
    const HGLOBAL memory = GlobalAlloc(GMEM_MOVEABLE | GMEM_ZEROINIT, kHeaderSize + keySize + kSpareSize);
    auto* bytes = static_cast<std::byte*>(GlobalLock(memory));
    // Also reached when the allocation failed, since locking a null handle gives null.
    if (!bytes)
        return false;
    const Header header{keys.size(), YAZxIDedRef::GetDocID(*document),
                        document->GetYAZxRep() ? document->GetYAZxRep()->RepID() : 0, copied.flags};
    std::memcpy(bytes, &header, kHeaderSize);
    std::memcpy(bytes + kHeaderSize, keys.data(), keySize);
    // Unlocked but not freed, because the handle goes on to the source object below.
    GlobalUnlock(memory);

    source.SetIsPopulated(true);
    source.SetHGlobal(memory);
    source.SetClipboardFormat(GetCopiedNodesFormat());
    source.SetDropEffect(ZOxSourceObject::DropCopy | ZOxSourceObject::DropMove);
    constexpr int kOwnChanges = 3; // the clipboard is emptied, then gets the block and the effect
    // Reached only once the block has been handed over; a copy that failed earlier leaves the
    // observer as it was.
    GetClipboardChangeObserver().BeginWatch(copied.nodes, kOwnChanges);
    return true;
}

CopiedNodes ReadClipboardBlock(const ZOxDataObject& data)
{
    if (!data.GetDataObject().IsDataAvailable(GetCopiedNodesFormat()))
        return {};
    const LockedData block(data);
    // The representations of a document share its objects.
    const ZOxSceneDoc* document = YAZxIDedRef::SearchDocument(block.GetHeader().document);
    if (!document)
        return {};
    CopiedNodes copied{{}, block.GetHeader().flags};
    // Resolved in the order of writing, which keeps the sketch of the first element in front,
    // where SketchPaste expects it.
    for (const std::wstring& key : block.GetKeys()) {
        TQuRefBase object;
        if (YAZxIDedRef::StaticResolveTarget(*document, key, object) != YAZxIDedRef::Found)
            return {};
        const auto node = TQuRefCast<KYxNode>(object);
        if (!node)
            return {};
        copied.nodes.push_back(node);
    }
    // A block without names loses its flags too, so callers never see flags without nodes.
    return copied.nodes.empty() ? CopiedNodes() : copied;
}

uint8_t ReadClipboardFlags(const ZOxDataObject& data)
{
    // The temporary frees its memory only after the flags are read. No name is resolved, so the
    // flags can be set even when ReadClipboardBlock would return nothing.
    return data.GetDataObject().IsDataAvailable(GetCopiedNodesFormat()) ? LockedData(data).GetHeader().flags : 0;
}
