/*
 * Moves an interface in the order by drag and drop. When a drag starts, OnPopulateData writes the
 * node number of the one dragged interface and a mark of the document into a global memory block.
 * Over a target, OnAcceptData reads the block back, finds the node by its number and asks the
 * query whether the move is possible. Writer and reader share the layout of the block, so they
 * have to be changed together.
 */
#include "Command/CompInterface/Order/ReorderInterfaceCmd.h"

#include "Command/CompInterface/InterfaceSetState.h"
#include "QvSrv/Interface/InterfaceRequests.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "Windows/System/Clipboard.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/Linked/SourceObject.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Resources.h"
#include "ky/Component/Component.h"

#include <cstring>

// --- What is dragged -------------------------------------------------------------------------------------------------

namespace {
// Windows gives the same number to every program that registers this name, so a block in this
// format need not come from this document. ReadReorderBlock therefore checks the mark and the
// size.
UINT GetReorderFormat()
{
    static const UINT format = RegisterClipboardFormat(L"razaCF_Reorder");
    return format;
}

// The numbers of the interfaces follow, and four spare bytes.
struct ReorderHeader
{
    uint64_t document; // only compared
    uint32_t count;
};
// 8 bytes of mark and 4 of count. Where uint64_t is aligned to 8, sizeof would give 16, and the
// numbers would begin 4 bytes too late.
constexpr size_t kReorderHeaderSize = 12; // without the padding

// The address serves as a mark and is never turned back into a pointer.
uint64_t GetMark(const ZOxSceneDoc* document)
{
    return reinterpret_cast<uintptr_t>(document);
}

HGLOBAL WriteReorderBlock(const ZOxSceneDoc* document, uint32_t interface)
{
    // 12 + 2 * 4 = 20 bytes: the mark at 0, the count at 8, the number at 12, and from 16 on the
    // spare bytes, which GMEM_ZEROINIT leaves at zero.
    const HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE | GMEM_ZEROINIT, kReorderHeaderSize + 2 * sizeof interface);
    auto* bytes = static_cast<std::byte*>(GlobalLock(block));
    if (!bytes)
        return nullptr;
    const ReorderHeader header{GetMark(document), 1};
    std::memcpy(bytes, &header, kReorderHeaderSize);
    std::memcpy(bytes + kReorderHeaderSize, &interface, sizeof interface);
    GlobalUnlock(block);
    return block;
}

// False when the block isn't of the document, or says that it holds more than it does.
bool ReadReorderBlock(const COleDataObject& data, const ZOxSceneDoc* document, std::vector<uint32_t>& interfaces)
{
    const HGLOBAL block = data.GetGlobalData(GetReorderFormat());
    if (!block)
        return false;
    // The content is copied so that the block can be freed before anything is checked. GlobalSize
    // may be more than was asked for, so the size can't be expected to be exactly 20. If locking
    // fails, the empty copy fails the size test below.
    std::vector<std::byte> bytes(GlobalSize(block));
    if (const void* locked = GlobalLock(block)) {
        std::memcpy(bytes.data(), locked, bytes.size());
        GlobalUnlock(block);
    } else
        bytes.clear();
    // GetGlobalData leaves the handle to its caller, who has to free it.
    GlobalFree(block);

    ReorderHeader header{};
    // This has to come before the subtraction below, which is unsigned and would wrap round for a
    // shorter block.
    if (bytes.size() < kReorderHeaderSize)
        return false;
    std::memcpy(&header, bytes.data(), kReorderHeaderSize);
    // Dividing the space avoids a product that could overflow. With 20 bytes there is room for (20
    // - 12) / 4 = 2 numbers, so a count of 3 is refused.
    if (header.document != GetMark(document) || header.count > (bytes.size() - kReorderHeaderSize) / sizeof(uint32_t))
        return false;
    interfaces.resize(header.count);
    if (header.count > 0)
        std::memcpy(interfaces.data(), bytes.data() + kReorderHeaderSize, header.count * sizeof(uint32_t));
    return true;
}
} // namespace

// --- The command -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxReorderInterfaceCmd, ZOxDocCmd)
ON_FRAMEWORK_EVENT(ID_POPULATE_DATA, OnPopulateData)
ON_FRAMEWORK_EVENT(ID_ACCEPT_DATA, OnAcceptData)
END_MESSAGE_MAP()

int QVxReorderInterfaceCmd::OnPopulateData(ZOxSourceObject* source)
{
    using enum ZOxSceneDoc::ECommandContext;
    if (source->GetOperation() != ZOxSourceObject::Drag || GetDocument()->FindActiveContext(Sketch) ||
        GetDocument()->FindActiveContext(Sketch3d))
        return 0;
    KYxInterfaceIds dragged = QVxGetInterfaceIds(source->GetSelectionSet());
    // Interfaces of other documents are dropped first, and then exactly one must be left. Two of
    // this document can't be dragged together.
    std::erase_if(dragged,
                  [&](const KYxInterfaceId& each) { return KAxDocUtil::DocumentOf(each.owner) != GetDocument(); });
    if (dragged.size() != 1)
        return 0;
    const HGLOBAL block = WriteReorderBlock(GetDocument(), dragged.front().owner->GetNodeId());
    if (!block)
        return 0;
    source->SetIsPopulated(true);
    source->SetHGlobal(block);
    source->SetClipboardFormat(GetReorderFormat());
    source->SetDropEffect(ZOxSourceObject::DropMove);
    return 1;
}

int QVxReorderInterfaceCmd::OnAcceptData(ZOxDataObject* data)
{
    const auto selection = DynamicCast<QVxCompInterfaceSelection>(data->GetSelection());
    KYxInterfaceId target;
    QOxQueryCompInterface* query = nullptr;
    // When GetInterfaceId succeeds, target and query are filled; the code below uses both without
    // testing them again.
    if (data->GetOperation() != ZOxDataObject::Drop || !selection || !selection->GetHierPath(typeid(QExAbsPath)) ||
        !selection->GetInterfaceId(target, query, true) || !data->GetDataObject().IsDataAvailable(GetReorderFormat()))
        return 0;
    std::vector<uint32_t> numbers;
    const TQuRef<KYxComponent> component = KYxComponent::Of(GetDocument()->GetTQuDb());
    if (!component || !ReadReorderBlock(data->GetDataObject(), GetDocument(), numbers))
        return 0;
    KYxInterfaceIds dragged;
    for (const uint32_t each : numbers) {
        // A number that doesn't lead to an interface constraint gives an empty id, and the whole
        // drop is turned down.
        dragged.push_back({TQuRefCast<KYxCompInterfaceConstraint>(component->GetFragment()->GetNode(each))});
        if (dragged.back().IsEmpty())
            return 0;
    }

    if (dragged.size() == 1 && query->CanReorder(dragged.front(), target)) {
        uint32_t from = 0, to = 0;
        query->GetOwner(dragged.front(), &from);
        query->GetOwner(target, &to);
        // The interface takes the place of its target: dragged from 4 to 1 it goes above it, from
        // 1 to 4 below it.
        const bool isAbove = to < from;
        // The request is made just when GetAccept is set. Otherwise the answer consists of the
        // acceptance, the effect and the side on which the interface would land.
        if (data->GetAccept())
            data->SetChangeRequestInfo(
                {MakeCounted<QVxReorderInterfaceDefReq>(dragged.front(), target, isAbove), GetDocument()});
        data->SetAccepted(true);
        data->SetDropEffect(ZOxSourceObject::DropMove);
        data->SetDropType(isAbove ? ZOxDataObject::Above : ZOxDataObject::Below);
    }
    if (data->GetAccept())
        GetActiveDocument()->GetPreSelectionSet()->RemoveAll();
    return 1;
}
