/*
 * Gathers helpers for pictures, bills of materials, menu check marks, the exchange of component
 * names between windows, and parameters. For the exchange, XferComponentNames writes a memory
 * block of a fixed header and a list of names; DragQueryFileEx and the two tests of origin read
 * such a block back through LockedBlock, which checks its size and copies what it reads. Writer
 * and reader share the layout of the header, so a change must suit both. The check marks are
 * loaded at first use and kept; the other helpers hold no state.
 */
#include "Util/Util.h"

#include "JAx/Message.h"
#include "MFC/CmdUI.h"
#include "MFC/DC.h"
#include "MFC/Menu.h"
#include "Pravik/ComboBoxEx.h"
#include "QvVoObjects/Sketch/ConstraintProxy.h"
#include "Util/Resources.h"
#include "WJ/Util.h"
#include "Windows/System/Resource.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ky/Component/Component.h"
#include "ky/Parameters/ParamUtil.h"

#include <algorithm>
#include <cstring>

// --- Pictures --------------------------------------------------------------------------------------------------------

void QVxUtil::AddBitmapToImageList(CImageList& images, UINT bitmapId, COLORREF transparent, bool isShared)
{
    // Both may go at the end of the function, because the image list copies the pixels that it is
    // given.
    CBitmap bitmap, shared;
    if (!bitmap.LoadBitmap(bitmapId))
        return;
    if (isShared)
        GetSharedBitmap(bitmap, shared, nullptr, nullptr, false);
    images.Add(isShared ? &shared : &bitmap, transparent);
}

namespace {
// Draws into a bitmap, or out of it, as long as it lives.
class BitmapDC : public CDC
{
public:
    // Makes a memory context that fits the screen and keeps the bitmap selected. A bitmap can be
    // in one context at a time, so two of these mustn't hold the same one.
    explicit BitmapDC(const CBitmap& bitmap)
    {
        CreateCompatibleDC(nullptr);
        m_before = SelectObject(bitmap.m_hObject);
    }
    // Puts the earlier bitmap back before the base class deletes the context, which frees this one
    // for other uses.
    ~BitmapDC() override { SelectObject(m_before); }

private:
    HGDIOBJ m_before;
};
} // namespace

void QVxUtil::GetSharedBitmap(const CBitmap& source, CBitmap& result, const CBitmap* sourceMask, CBitmap* resultMask,
                              bool isLarge)
{
    CBitmap sign, signMask;
    BITMAP size;
    // The copies come first, so that the result is the plain picture if the shared sign can't be
    // loaded.
    result.Attach(CopyImage(source, 0, 0));
    if (sourceMask && resultMask)
        resultMask->Attach(CopyImage(*sourceMask, 0, 0));
    if (!sign.LoadBitmap(isLarge ? IDB_SHARED_LARGE : IDB_SHARED) || !signMask.LoadBitmap(IDB_SHARED_MASK) ||
        !signMask.GetBitmap(&size))
        return;

    constexpr DWORD kNoChange = 0x00AA0029;
    BitmapDC picture(result), from(sign);
    // Where the sign's mask is 1 the picture stays as it is; where it is 0 the sign is copied over
    // it. The mask's size sets the area for the large sign too.
    picture.MaskBlt(0, 0, size.bmWidth, size.bmHeight, &from, 0, 0, signMask, 0, 0, MAKEROP4(kNoChange, SRCCOPY));
    if (sourceMask && resultMask) {
        BitmapDC mask(*resultMask), fromMask(signMask);
        // The sign's pixels are 0 in its mask, and AND makes them 0 in the result's mask as well.
        // The sign thus shows even where the picture was transparent.
        mask.BitBlt(0, 0, size.bmWidth, size.bmHeight, &fromMask, 0, 0, SRCAND);
    }
}

// --- Bills of materials ----------------------------------------------------------------------------------------------

namespace {
struct BOMStructure
{
    UINT bitmap;
    uint32_t text;
};
// The index is the value of the structure, so the order of the rows mustn't change.
// InitBOMComboBox relies on it too: picture, text and item share one number.
constexpr BOMStructure kBOMStructures[] = {
    {IDB_BOM_NORMAL, MSG_BOM_NORMAL},           {IDB_BOM_PHANTOM, MSG_BOM_PHANTOM},
    {IDB_BOM_REFERENCE, MSG_BOM_REFERENCE},     {IDB_BOM_PURCHASED, MSG_BOM_PURCHASED},
    {IDB_BOM_INSEPARABLE, MSG_BOM_INSEPARABLE},
};
} // namespace

// A structure that the table doesn't know has the id 0.
int QVxUtil::GetBOMResourceID(uint32_t structure)
{
    return structure < std::size(kBOMStructures) ? int(kBOMStructures[structure].bitmap) : 0;
}

std::wstring QVxUtil::GetBOMString(uint32_t structure)
{
    return structure < std::size(kBOMStructures) ? JAxUtil::LoadJAxMessage(kBOMStructures[structure].text)
                                                 : std::wstring();
}

void QVxUtil::InitBOMComboBox(QojComboBoxEx* combo, uint32_t selected)
{
    if (!combo)
        return;
    std::vector<UINT> bitmaps;
    for (const BOMStructure& structure : kBOMStructures)
        bitmaps.push_back(structure.bitmap);
    combo->SetBitmaps(bitmaps, RGB(255, 0, 255));
    for (int i = 0; i < int(std::size(kBOMStructures)); ++i) {
        // A copy that can be written to, as the item takes a pointer to non-const text. It has to
        // live until InsertItem returns.
        std::wstring text = GetBOMString(i);
        COMBOBOXEXITEM item;
        item.mask = CBEIF_TEXT | CBEIF_IMAGE | CBEIF_SELECTEDIMAGE | CBEIF_OVERLAY;
        item.iItem = i;
        item.pszText = text.data();
        item.iImage = item.iSelectedImage = item.iOverlay = i;
        combo->InsertItem(&item);
    }
    // The items are in the table's order, so the structure's value is also the index to select.
    combo->SetCurSel(int(selected));
}

// --- Check marks -----------------------------------------------------------------------------------------------------

static CBitmap* LoadOnce(CBitmap& bitmap, UINT id)
{
    return bitmap.m_hObject || bitmap.LoadBitmap(id) ? &bitmap : nullptr;
}

CBitmap* QVxUtil::GetGrayMenuCheck()
{
    // Static because a menu doesn't copy the bitmaps it is given: they must outlive every menu
    // that shows them. Callers don't own the answer.
    static CBitmap bitmap;
    return LoadOnce(bitmap, IDB_GRAY_CHECK);
}

CBitmap* QVxUtil::GetGrayDisabledCheck()
{
    static CBitmap bitmap;
    return LoadOnce(bitmap, IDB_GRAY_DISABLED_CHECK);
}

CBitmap* QVxUtil::GetDisabledMenuCheck()
{
    static CBitmap bitmap;
    return LoadOnce(bitmap, IDB_DISABLED_CHECK);
}

void QVxUtil::UpdateCmdUIMenuIntermidiate(CCmdUI* ui)
{
    // There is no menu when the command's state is updated for something else, such as a toolbar
    // button. The gray mark is the picture for the checked state, so it shows only while the item
    // is checked.
    if (ui->m_pMenu)
        ui->m_pMenu->SetMenuItemBitmaps(ui->m_nID, MF_BYCOMMAND, nullptr, GetGrayMenuCheck());
}

// --- Names between windows -------------------------------------------------------------------------------------------

const wchar_t* const QVxUtil::s_strCompSelectClipFormat = L"razaCF_ComponentSelection";

namespace {
// What precedes the names. The first 20 bytes are those of dropped files, so that the block can travel as such.
struct TransferHeader
{
    // Tells readers of dropped files where the names begin: right behind the whole header, at byte
    // 40.
    uint32_t namesOffset = sizeof(TransferHeader);
    int32_t dropPoint[2] = {};
    uint32_t isNonClient = 1;
    uint32_t isWide = 1;
    // Fills bytes 20 to 23, so that the 64-bit values begin at a multiple of 8.
    uint32_t padding = 0;
    uint64_t mainWindow = 0; // these two only tell whether the names come from here
    uint64_t document = 0;
};
// 4 + 8 + 4 + 4 for the part of dropped files, 4 for the padding and 2 * 8 for the origin. Another
// size would move the names away from where other programs and older blocks have them.
static_assert(sizeof(TransferHeader) == 40);

// The window's handle as a number, or 0 without a main window.
uint64_t GetMainWindowId()
{
    const ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    return reinterpret_cast<uint64_t>(frame ? frame->m_hWnd : nullptr);
}

// The bytes of a block that may come from anywhere.
class LockedBlock
{
public:
    // If there is no block, or it can't be locked, the size is 0 and the readers below find
    // nothing. The size is set after the pointer because the members are declared in that order.
    explicit LockedBlock(HGLOBAL block)
        : m_block(block), m_data(block ? static_cast<const char*>(GlobalLock(block)) : nullptr),
          m_size(m_data ? GlobalSize(block) : 0)
    {
    }
    // A copy would unlock the block a second time.
    LockedBlock(const LockedBlock&) = delete;
    LockedBlock& operator=(const LockedBlock&) = delete;
    ~LockedBlock()
    {
        if (m_data)
            GlobalUnlock(m_block);
    }

    std::optional<TransferHeader> GetHeader() const
    {
        TransferHeader header;
        // A block shorter than 40 bytes can't hold the header, so it has no known origin.
        if (m_size < sizeof header)
            return std::nullopt;
        std::memcpy(&header, m_data, sizeof header);
        return header;
    }

    // Each name ends with a null character, and an empty name ends the list: A, 0, B, 0, 0 gives
    // the two names A and B. A last name that the block cuts off before its null is dropped.
    std::vector<std::wstring> GetNames() const
    {
        std::vector<std::wstring> names;
        std::u16string name;
        // Tests for two whole bytes before it reads, so an odd byte at the end is ignored.
        for (size_t at = sizeof(TransferHeader); at + sizeof(char16_t) <= m_size; at += sizeof(char16_t)) {
            char16_t character;
            std::memcpy(&character, m_data + at, sizeof character);
            if (character) {
                name += character;
                continue;
            }
            if (name.empty())
                break;
            names.push_back(FromUtf16(name));
            name.clear();
        }
        return names;
    }

private:
    HGLOBAL m_block;
    const char* m_data;
    size_t m_size;
};
} // namespace

// The names follow one another, divided by null characters, which is why their length is passed
// along. The block is left unlocked and goes to the caller, who must pass it on or free it. Null
// when there is no memory.
HGLOBAL QVxUtil::XferComponentNames(const wchar_t* names, size_t characters, const ZOxSceneDoc* document)
{
    // Without characters the pointer may be null, so it isn't touched. The block then has a header
    // and an empty list.
    const std::u16string text = characters ? ToUtf16({names, characters}) : std::u16string();
    // 40 bytes for the header and 8 spare ones. As the block starts out as zeros, four null
    // characters follow the text and end both the last name and the list, even if the caller's
    // text has no null at its end.
    const HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE | GMEM_ZEROINIT, text.size() * sizeof(char16_t) + 48);
    if (!block)
        return nullptr;
    TransferHeader header;
    header.mainWindow = GetMainWindowId();
    header.document = reinterpret_cast<uint64_t>(document);
    char* data = static_cast<char*>(GlobalLock(block));
    std::memcpy(data, &header, sizeof header);
    std::memcpy(data + sizeof header, text.data(), text.size() * sizeof(char16_t));
    GlobalUnlock(block);
    return block;
}

// Answers the number of names for kAllNames, otherwise the length of the name asked for. An index
// past the end leaves the name empty and gives 0.
UINT QVxUtil::DragQueryFileEx(HGLOBAL block, UINT index, std::wstring& name)
{
    name.clear();
    // The names are copies, and the block is unlocked again at the end of this statement.
    const std::vector<std::wstring> names = LockedBlock(block).GetNames();
    if (index == kAllNames)
        return UINT(names.size());
    if (index < names.size())
        name = names[index];
    return UINT(name.size());
}

bool QVxUtil::XferFromSameDocument(HGLOBAL block, const ZOxSceneDoc* document)
{
    const std::optional<TransferHeader> header = LockedBlock(block).GetHeader();
    // The address in the block is only compared as a number and never followed, since it may come
    // from another process.
    return header && header->document == reinterpret_cast<uint64_t>(document);
}

bool QVxUtil::XferFromSameProcess(HGLOBAL block)
{
    const std::optional<TransferHeader> header = LockedBlock(block).GetHeader();
    return header && header->mainWindow == GetMainWindowId();
}

// --- Views, tools and parameters -------------------------------------------------------------------------------------

ZOxBrowserView* QVxUtil::FindActiveBrowserView(const ZOxSceneDoc* document)
{
    ZOxView* active = ZOxUtil::GetActiveView();
    // An active browser is the answer whichever document it shows; the document matters only for
    // the search below.
    if (auto* browser = dynamic_cast<ZOxBrowserView*>(active))
        return browser;
    const CWnd* frame = active ? dynamic_cast<CFrameWnd*>(active->GetParent()) : nullptr;
    if (!frame || !document)
        return nullptr;
    for (POSITION position = document->GetFirstViewPosition(); position;) {
        ZOxView* view = document->GetNextView(position);
        const CWnd* parent = view->GetParentFrame();
        // Takes a browser in the same frame as the active view, or one in the main window.
        // Browsers of the document in its other frames are passed over.
        if (parent == frame || parent == ZOxUtil::GetMainFrameWindow())
            if (auto* browser = dynamic_cast<ZOxBrowserView*>(view))
                return browser;
    }
    return nullptr;
}

bool QVxUtil::AreAllConstraintBoxSelection(const std::vector<SmartPtr<ZOxSelection>>& selections)
{
    const auto isGlyph = [](const SmartPtr<ZOxSelection>& selection) {
        const auto* drawn = dynamic_cast<const VOxDLSelection*>(selection.get());
        const SmartPtr<VOxDLModelProxy> proxy = drawn ? drawn->GetModelProxy() : nullptr;
        return DynamicCast<QVxGeoConstraintModelProxy>(proxy) || DynamicCast<QVxGeoConstraint3ModelProxy>(proxy);
    };
    // For an empty list all_of would be true, so that case is ruled out first.
    return !selections.empty() && std::ranges::all_of(selections, isGlyph);
}

bool QVxUtil::HasCyclicDependency(const ZOxSceneDoc& holder, const ZOxSceneDoc& source)
{
    // The documents are swapped on purpose: if the source already needs the holder, a reference
    // from the holder to the source would close the circle.
    return KAxUtil::GetDocManager()->Needs(source, holder);
}

bool QVxUtil::AllowTestToolbar()
{
    return WJxUtil::AllowTestToolbar();
}

// Adds to the list without clearing it; a document without a component adds nothing. Parameters
// that aren't real numbers are skipped, and an empty filter lets every name pass.
void CollectParameters(ZOxSceneDoc* document, const ParameterNameFilter& filter, bool namedOnly,
                       std::vector<TQuRef<KYxReal>>& parameters)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    if (!component)
        return;
    const TQuRef<KYxFragment> fragment = component->GetFragment();
    for (const TQuRef<KYxScalar>& parameter :
         namedOnly ? KYxParamUtil::GetNamedParameters(fragment) : KYxParamUtil::GetAllParameters(fragment))
        if (const auto real = TQuRefCast<KYxReal>(parameter); real && (!filter || filter(real->GetName())))
            parameters.push_back(real);
}

// Goes through a list of its own and adds the names in the same order, behind those already there.
void CollectParameterNames(ZOxSceneDoc* document, const ParameterNameFilter& filter, bool namedOnly,
                           std::vector<std::wstring>& names)
{
    std::vector<TQuRef<KYxReal>> parameters;
    CollectParameters(document, filter, namedOnly, parameters);
    for (const TQuRef<KYxReal>& parameter : parameters)
        names.push_back(parameter->GetName());
}
