/*
 * Builds mini-toolbars out of named items and fills them from glyphs. Containers of glyphs are
 * kept in numbered slots: one is added first, and the index that this returns is then used to make
 * its items. Each item made from a glyph stores the glyph's address, by which FindGlyph gets from
 * an item in an event back to the glyph. The options and the value edit are made with the same
 * item calls, but have no glyph behind them.
 */
#include "Control/MiniToolbar/MiniToolbarBase.h"

#include "Control/MiniToolbar/Resources.h"
#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "Jo/DrawTarget.h"
#include "MFC/String.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

#include <algorithm>

namespace {

// Glyphs carry the number of an image, while items take the name of an icon. Several numbers may
// share a name, as 9700, 9694 and 9693 do. For a number that isn't listed, ShowGlyph sets no icon.
struct IconName
{
    uint32_t imageResourceId;
    const wchar_t* name;
};
constexpr IconName kIconNames[] = {
    {9760, L"COMMON_OK"},
    {9720, L"COMMON_CANCEL"},
    {9700, L"COMMON_APPLY"},
    {9694, L"COMMON_APPLY"},
    {9693, L"COMMON_APPLY"},
    {9697, L"COMMON_UNDO"},
    {9696, L"COMMON_UNDO"},
    {9695, L"ASSEMBLE_CONSTRAINT"},
    {9786, L"COMMON_UCS2UCS"},
    {9773, L"SOLUTION_MATE"},
    {9771, L"SOLUTION_FLUSH"},
    {9770, L"SOLUTION_DIRECTANGLE"},
    {9777, L"SOLUTION_UNDIRECTANGLE"},
    {9776, L"SOLUTION_REFERENCEVECTOR"},
    {9774, L"SOLUTION_OPPOSED"},
    {9769, L"SOLUTION_ALIGNED"},
    {9775, L"SOLUTION_OUTSIDE"},
    {9772, L"SOLUTION_INSIDE"},
    {9698, L"ERROR_GLYPH"},
    {9859, L"DIRECT_MOVE"},
    {9860, L"DIRECT_ROTATE"},
    {9861, L"DIRECT_SIZE"},
    {9866, L"DIRECT_DELETE"},
    {9869, L"DIRECT_MOVE_BODY"},
    {9871, L"DIRECT_ROTATE_BODY"},
    {9885, L"DIRECT_SCALE_BODY"},
    {9863, L"DIRECT_MOVE_SICK"},
    {9864, L"DIRECT_ROTATE_SICK"},
    {9865, L"DIRECT_SIZE_SICK"},
    {9867, L"DIRECT_DELETE_SICK"},
    {9870, L"DIRECT_MOVE_BODY_SICK"},
    {9872, L"DIRECT_ROTATE_BODY_SICK"},
    {9886, L"DIRECT_SCALE_BODY_SICK"},
};

} // namespace

void QVxMiniToolbarBase::BuildEmptyQtMiniToolbar(std::wstring_view layout)
{
    // A toolbar that already has this name goes first, so the new one starts without its items.
    RemoveMiniToolbar(layout);
    AddMiniToolbar(layout);
    ChangeMiniToolbar(layout, false);
    m_name = layout;
}

void QVxMiniToolbarBase::SetName(std::wstring_view layout)
{
    // Names that differ only in case count as the same: going from "Edit" to "EDIT" changes just
    // the stored name.
    if (CString(m_name).CompareNoCase(layout) != 0)
        ChangeMiniToolbar(layout, true);
    m_name = layout;
}

void QVxMiniToolbarBase::AddOptionsToQtMiniToolbar()
{
    constexpr wchar_t kOptions[] = L"MTB_Options";
    AddItem(kOptions, DropDown);
    SetItemInfo(kOptions, Icon, kOptions);
    // The switches are addressed by their own names alone, unlike the commands of a value edit,
    // which need the path through their item.
    const auto addSwitch = [&](const wchar_t* name, uint32_t message) {
        AddChildItem(kOptions, name);
        SetItemInfo(name, Text, JAxUtil::LoadJAxMessage(message));
        SetItemInfo(name, Checkable, true);
    };
    addSwitch(L"PinMiniToolbarPosition", MSG_MTB_PIN);
    addSwitch(L"AutoFade", MSG_MTB_FADE);
}

void QVxMiniToolbarBase::AddRVECToQtMiniToolbar(const std::wstring& item, bool canMeasure, bool canShowDimensions,
                                                bool canListParameters)
{
    constexpr uint64_t kWidth = 90;
    AddItem(item, ValueEdit);
    SetItemInfo(item, Width, kWidth);
    const auto addCommand = [&](bool isWanted, const wchar_t* command, uint32_t message) {
        if (!isWanted)
            return;
        AddChildItem(item, command);
        // The path keeps apart the commands of two value edits in one toolbar, which have the same
        // names.
        const std::wstring entry = item + L"::" + command;
        SetItemInfo(entry, Icon, command);
        SetItemInfo(entry, Text, JAxUtil::LoadJAxMessage(message));
    };
    addCommand(canMeasure, MeasureCmdId, MSG_MTB_MEASURE);
    addCommand(canShowDimensions, ShowDimensionsCmdId, MSG_VALUE_SHOW_DIMENSIONS);
    addCommand(canListParameters, ListParametersCmdId, MSG_VALUE_LIST_PARAMETERS);
}

// --- Glyphs --------------------------------------------------------------------------------------------------------

size_t QVxMiniToolbarBase::AddGlyphContainer(std::unique_ptr<QVxGlyphContainer> container)
{
    // The first empty slot is used again: with slots 0 and 2 taken, the new container gets 1. If
    // there is none, it is appended.
    auto slot = std::find(m_containers.begin(), m_containers.end(), nullptr);
    if (slot == m_containers.end())
        slot = m_containers.emplace(slot);
    *slot = std::move(container);
    const size_t index = size_t(slot - m_containers.begin());
    (*slot)->deleteByOwner = [this, index] { RemoveGlyphs(index); };
    return index;
}

QVxGlyphContainer* QVxMiniToolbarBase::GetGlyphs(size_t index) const
{
    return index < m_containers.size() ? m_containers[index].get() : nullptr;
}

std::unique_ptr<QVxGlyphContainer> QVxMiniToolbarBase::RemoveGlyphs(size_t index)
{
    if (!GetGlyphs(index))
        return nullptr;
    // The slot stays behind empty. Erasing it would shift the containers after it, whose
    // deleteByOwner has captured their index.
    std::unique_ptr<QVxGlyphContainer> removed = std::move(m_containers[index]);
    // The callback refers to this toolbar and to a slot that may soon hold another container, so
    // it mustn't go along. The caller now owns the glyphs, and dropping the result deletes them.
    removed->deleteByOwner = nullptr;
    return removed;
}

QVxGlyph* QVxMiniToolbarBase::FindGlyph(std::wstring_view item) const
{
    // Starts at 0, so an item for which nothing is filled in gives null.
    uintptr_t address = 0;
    GetItemInfo(item, ItemData, address);
    auto* glyph = reinterpret_cast<QVxGlyph*>(address);
    // An item may outlive its glyph. The address is handed out only if one of the containers still
    // has that glyph.
    const bool isThere = glyph && std::ranges::any_of(m_containers, [glyph](const auto& container) {
                             return container && container->Contains(glyph);
                         });
    return isThere ? glyph : nullptr;
}

void QVxMiniToolbarBase::AddContainerToQtMiniToolbarByIndex(size_t index)
{
    const QVxGlyphContainer* container = GetGlyphs(index);
    if (!container)
        return;
    for (const auto& glyph : container->glyphs) {
        const std::wstring& name = glyph->InternalName();
        const bool isChoice = glyph->GlyphType() == QVxGlyphTypes::Choice;
        if (!isChoice && glyph->GlyphType() != QVxGlyphTypes::Action &&
            glyph->GlyphType() != QVxGlyphTypes::HoverSelect)
            continue; // the others are shown only in the scene
        AddItem(name, isChoice ? DropDown : Button);
        ShowGlyph(name, *glyph);
        if (isChoice) {
            SetItemInfo(name, IsChoice, true);
            // A choice that isn't set shows its first entry.
            SetItemInfo(name, CurrentEntry, glyph->IsSet() ? glyph->Choice() : 0);
        }
        for (size_t i = 0; i < glyph->Children().size(); ++i) {
            const QVxGlyph& child = *glyph->Children()[i];
            // Children without a name are numbered from 0: the third one of "Mode" becomes
            // "Mode_CHILD_2".
            const std::wstring childName =
                child.InternalName().empty() ? name + L"_CHILD_" + std::to_wstring(i) : child.InternalName();
            AddChildItem(name, childName);
            const std::wstring entry = name + L"::" + childName; // other choices may have one of that name, too
            ShowGlyph(entry, child);
            // Has to follow ShowGlyph, which sets this from the child: entries of a list show
            // their text in any case.
            SetItemInfo(entry, ShowsText, true);
        }
    }
}

void QVxMiniToolbarBase::ShowGlyph(const std::wstring& item, const QVxGlyph& glyph)
{
    SetItemInfo(item, Text, glyph.Tooltip());
    SetItemInfo(item, Enabled, !glyph.Disabled());
    SetItemInfo(item, ShowsText, glyph.EnableText());
    // A bare address, which stays valid while the container is kept: the glyphs are held by
    // pointers, so they don't move when their list grows.
    SetItemInfo(item, ItemData, reinterpret_cast<uintptr_t>(&glyph));
    const auto icon = std::ranges::find(kIconNames, glyph.ImageResourceId(), &IconName::imageResourceId);
    if (icon != std::end(kIconNames))
        SetItemInfo(item, Icon, icon->name);
}

// Changes only the points stored in the containers. The items and the place of the toolbar itself
// stay as they are.
void QVxMiniToolbarBase::MoveGlyphs(const PkGePoint3d& point)
{
    for (const auto& container : m_containers)
        if (container)
            container->point = point;
}

CPoint QVxMiniToolbarBase::WorldToActiveViewDevice(const PkGePoint3d& point)
{
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const JOxDrawTarget* target = view ? view->GetGraphicsContext()->GetDrawTarget() : nullptr;
    // Without an active view or a target to draw on, the caller gets a default point and can't
    // tell it from a real one.
    if (!target)
        return {};
    const PkGePoint3d device = target->WorldToDevice(point);
    // Rounds to the nearest pixel, halves away from zero: 10.5 becomes 11, where a plain cast
    // would give 10.
    CPoint place(int(std::lround(device.x)), int(std::lround(device.y)));
    // Up to here the place counts from the corner of the view; the result is in screen
    // coordinates.
    view->ClientToScreen(&place);
    return place;
}
