/*
 * Keeps the state of glyphs and turns clicks into calls of their notifiers. OnClick decides by
 * kind: actions and switches are told directly, while a choice opens a menu and passes through
 * Choose, which takes over the child's look before telling. Containers own their glyphs, and a
 * choice owns its children, which know their parent but have no container. A handler may delete
 * the glyph, so no member is touched once Tell has called it.
 */
#include "Control/MiniToolbar/Glyph.h"

#include "Control/MiniToolbar/GlyphAccessible.h"
#include "Control/MiniToolbar/GlyphImageCache.h"
#include "Control/MiniToolbar/UIaGlyphProvider.h"
#include "Jo/DrawTarget.h"
#include "MFC/Menu.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/SceneViewAccessible.h"
#include "ZOSrv/MVZInfo.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

#include <algorithm>

using Types = QVxGlyphTypes;

QVxGlyph::QVxGlyph(EGlyphType type, uint32_t imageResourceId, std::wstring tooltip, std::wstring internalName,
                   std::shared_ptr<QVxGlyphNotifier> notifier)
    : m_type(type), m_imageResourceId(imageResourceId), m_tooltip(std::move(tooltip)),
      m_internalName(std::move(internalName)), m_notifier(std::move(notifier))
{
}

QVxGlyph::QVxGlyph(EGlyphType type, std::wstring imageName, std::wstring tooltip, std::wstring internalName,
                   std::shared_ptr<QVxGlyphNotifier> notifier)
    : QVxGlyph(type, 0u, std::move(tooltip), std::move(internalName), std::move(notifier))
{
    // The name counts only while the resource id is 0, which the other constructor was given.
    m_imageName = std::move(imageName);
}

QVxGlyph::~QVxGlyph()
{
    // Told first, while the glyph is still whole.
    if (m_notifier)
        m_notifier->OnPreDelete(*this);
    // The provider isn't owned. Its serial number is checked before the pointer is followed, and
    // the last test leaves it alone if it meanwhile serves another glyph.
    if (!m_provider || !SerialNumber::IsAlive(m_providerSerial) || m_provider->GetGlyph() != this)
        return;
    if (m_type == Types::HoverSelect || m_isCloseButton)
        m_provider->GetParent()->RemoveChild(m_provider);
    else
        m_provider->SetGlyph(nullptr); // the next glyph of that name takes it over
}

// Runs from Add only, so the children of a choice get no elements. The serial number is kept for
// the destructor's test.
void QVxGlyph::MakeElements()
{
    if (UIaDM::UIaAccessible() && (m_provider = UIaGlyphProviderFactory(*this).CreateProvider()))
        m_providerSerial = m_provider->GetSerial();
    if (UiaAccessibleBase* view = VOxSceneViewAccessible::GetActiveSceneViewAccessible())
        m_accessible = QVxElementOfObject(new QVxGlyphAccessible(view, this));
}

HBITMAP QVxGlyph::MenuBitmap() const
{
    GlyphImageCache& images = GlyphImageCache::Get();
    if (m_imageResourceId)
        return images.GetMenuBitmap(m_imageResourceId);
    return m_imageName.empty() ? nullptr : images.GetMenuBitmapByName(m_imageName);
}

// Unlike the menu's bitmap, the marker also depends on whether the glyph is disabled.
uint32_t QVxGlyph::MarkerId() const
{
    GlyphImageCache& images = GlyphImageCache::Get();
    if (m_imageResourceId)
        return images.MarkerIdForResource(m_imageResourceId, m_isDisabled);
    return m_imageName.empty() ? 0 : images.MarkerIdForName(m_imageName, m_isDisabled);
}

// Only an action can be one, by its flag or by one of three pictures; a switch with picture 9700
// isn't.
bool QVxGlyph::IsCircleButton() const
{
    constexpr uint32_t kApply = 9700, kCancel = 9720, kOk = 9760;
    return m_type == Types::Action && (m_isCircleButton || m_imageResourceId == kApply ||
                                       m_imageResourceId == kCancel || m_imageResourceId == kOk);
}

uint32_t QVxGlyph::IndexIn(const std::vector<std::unique_ptr<QVxGlyph>>& glyphs) const
{
    const auto found = std::ranges::find(glyphs, this, &std::unique_ptr<QVxGlyph>::get);
    return found == glyphs.end() ? kUnset : uint32_t(found - glyphs.begin());
}

uint32_t QVxGlyph::IndexInContainer() const
{
    return m_container ? IndexIn(m_container->glyphs) : kUnset;
}

uint32_t QVxGlyph::IndexInParent() const
{
    return m_parent ? IndexIn(m_parent->m_children) : kUnset;
}

void QVxGlyph::Reinitialize(uint32_t imageResourceId, std::wstring tooltip, bool isDisabled, uint32_t state)
{
    m_imageResourceId = imageResourceId;
    // Otherwise an id of 0 would bring the former file's picture back.
    m_imageName.clear();
    m_tooltip = std::move(tooltip);
    m_isDisabled = isDisabled;
    m_state = state;
}

void QVxGlyph::Children(std::vector<std::unique_ptr<QVxGlyph>> children)
{
    // Destroys the former children. The state stays as it was, so the choice takes on a child's
    // look only with Choice.
    m_children = std::move(children);
    for (const auto& child : m_children)
        child->m_parent = this;
}

// Changes the look without telling the notifier; that is left to Choose. An index of kUnset is
// never below the number of children and so is ignored as well.
void QVxGlyph::Choice(uint32_t index)
{
    if (index >= m_children.size())
        return;
    m_state = index;
    m_tooltip = m_children[index]->m_tooltip;
    m_imageResourceId = m_children[index]->m_imageResourceId;
    m_imageName = m_children[index]->m_imageName;
}

// --- What the user does ----------------------------------------------------------------------------------------------

void QVxGlyph::ReportUsage() const
{
    if (m_usage)
        WAxMVZInfo::Set(m_usage);
}

bool QVxGlyph::Tell(Handler handler)
{
    const std::shared_ptr<QVxGlyphNotifier> notifier = m_notifier; // outlives the glyph
    return notifier && (notifier.get()->*handler)(*this);
}

bool QVxGlyph::OnClick()
{
    // A clicked child acts through its parent. Both kinds return before ReportUsage, because
    // Choose reports for the choice and the child itself.
    if (m_type == Types::ChoiceItem) {
        if (!m_parent || m_parent->m_type != Types::Choice)
            return false;
        return m_parent->Choose(IndexInParent(), *this);
    }
    if (m_type == Types::Choice)
        return OpenChoices();

    ReportUsage();
    // Comes before the kinds, so a close button of any kind closes. Closing may delete this glyph,
    // hence nothing but the return follows.
    if (m_isCloseButton) {
        if (m_container)
            m_container->CloseByUser();
        return true;
    }
    switch (m_type) {
    case Types::Action:
    case Types::HoverSelect:
        return Tell(&QVxGlyphNotifier::OnClick);
    case Types::Select:
    case Types::SelectTag:
        Tell(&QVxGlyphNotifier::OnStateClicked);
        return false;
    case Types::Switch:
        // 0 becomes 1, while 1 and kUnset become 0. The handler already sees the new state.
        m_state = m_state == 0; // one that wasn't set goes off
        return Tell(&QVxGlyphNotifier::OnSwitched);
    default:
        return false;
    }
}

bool QVxGlyph::Choose(uint32_t index, const QVxGlyph& child)
{
    ReportUsage();
    child.ReportUsage();
    // Compared before Choice overwrites m_state. With state 2, choosing 2 again is told only if
    // reselection is allowed.
    const bool isTold = index != m_state || m_allowsReselection;
    Choice(index);
    return isTold && Tell(&QVxGlyphNotifier::OnChoiceChanged);
}

// The menu of the other choices, where the glyph is seen.
bool QVxGlyph::OpenChoices()
{
    CMenu menu;
    menu.CreatePopupMenu();
    for (uint32_t i = 0; i < m_children.size(); ++i) {
        // Commands count from 1, because TrackPopupMenu returns 0 when the menu is closed without
        // a choice. The first child is command 1 and index 0 again below.
        menu.AppendMenu(MF_STRING | (i == m_state ? UINT(MF_CHECKED) : UINT(MF_UNCHECKED)), i + 1,
                        m_children[i]->m_tooltip);
        if (const HBITMAP picture = m_children[i]->MenuBitmap())
            SetMenuItemBitmaps(menu.m_hMenu, i + 1, MF_BYCOMMAND, picture, nullptr);
    }
    CPoint place;
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView(); view && m_container) {
        // The model point becomes a point of the view, the pixel offset is added there, and the
        // sum becomes a screen position, as TrackPopupMenu expects.
        const PkGePoint3d device = view->GetGraphicsContext()->GetDrawTarget()->WorldToDevice(m_container->point);
        place = {int(device.x + m_container->deviceOffset.x), int(device.y + m_container->deviceOffset.y)};
        view->ClientToScreen(&place);
    }
    // The menu runs a message loop in which the glyph can be deleted. Then m_life expires, so it
    // is asked before any member is read.
    const std::weak_ptr<void> life = m_life;
    if (m_container)
        m_container->activeGlyph = IndexInContainer();
    const int chosen =
        menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, place.x, place.y, ZOxUtil::GetMainFrameWindow());
    if (!life.expired() && m_container)
        m_container->activeGlyph = kUnset;
    // The number is checked against the children as they are now, since the list may have been
    // replaced while the menu was open.
    if (life.expired() || chosen <= 0 || size_t(chosen) > m_children.size())
        return false;
    const uint32_t index = uint32_t(chosen - 1);
    return (index != m_state || m_allowsReselection) && Choose(index, *m_children[index]);
}

// With a step named Faces, a tag reads "? Faces" until something is selected, then "Faces". The
// other kind reads "Faces (?)" and, with three selected, "Faces (3)".
std::wstring QVxGlyph::Text() const
{
    const std::wstring& step = m_selection.step;
    const uint32_t count = m_selection.selectedCount;
    if (m_type == Types::SelectTag)
        return count ? step : L"? " + step;
    if (m_type == Types::Select)
        return step + (count ? L" (" + std::to_wstring(count) + L")" : L" (?)");
    return {};
}

void QVxGlyph::ResetSelectionInfo(QVxGlyphSelectionInfo info)
{
    // Both are taken from the present info before it is overwritten.
    info.color = m_selection.color;
    info.hasUnderline = m_selection.hasUnderline;
    m_selection = std::move(info);
}

// --- Groups ----------------------------------------------------------------------------------------------------------

QVxGlyphContainer::~QVxGlyphContainer()
{
    if (notifier)
        notifier->OnPreDelete(*this);
    // Cleared by hand, since members are otherwise destroyed only after this body, which would be
    // after OnPostDelete.
    glyphs.clear();
    if (notifier)
        notifier->OnPostDelete(*this);
}

QVxGlyph& QVxGlyphContainer::Add(std::unique_ptr<QVxGlyph> glyph)
{
    // The container is set and the glyph listed before its elements are made, so that they can
    // find its container and index. The returned reference stays valid when the list grows, as the
    // glyph itself doesn't move.
    glyph->m_container = this;
    QVxGlyph& added = *glyphs.emplace_back(std::move(glyph));
    added.MakeElements();
    return added;
}

// Compares addresses without following the given pointer, so it may belong to a glyph that is
// gone. Children are searched one level deep.
bool QVxGlyphContainer::Contains(const QVxGlyph* glyph) const
{
    const auto isIn = [glyph](const std::vector<std::unique_ptr<QVxGlyph>>& list) {
        return std::ranges::find(list, glyph, &std::unique_ptr<QVxGlyph>::get) != list.end();
    };
    return isIn(glyphs) || std::ranges::any_of(glyphs, [&](const auto& each) { return isIn(each->Children()); });
}

void QVxGlyphContainer::CloseByUser()
{
    if (notifier)
        notifier->OnPreCloseByUser(*this);
    // The function is copied because the call may delete the container together with its member.
    // Without an owner's function only the notifier is told, and the container stays.
    if (const std::function<void()> close = deleteByOwner)
        close();
}
