/*
 * Shows items as pictures in the model, and moves, resizes, hides, orders and masks pictures that
 * are there. A new picture is made in the component of the database that holds the saved item, and
 * is tied to that item by its number. The other requests share the _Execute of QVxOleImageRequest,
 * which refuses an empty picture and leaves the rest to Change. As Change returns nothing, it
 * can't refuse a value: resizing checks its size in ValidateInputs instead. Overrides of
 * ExchangeArguments call the base first, since the picture itself is exchanged there.
 */
#include "QvSrv/Linked/OleImageRequests.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Linked/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

IMPLEMENT_CHANGE_REQUEST(QVxInsertOleImageRequest, ZOxChangeRequest, L"ShowPicture")
IMPLEMENT_CHANGE_REQUEST(QVxMoveOleImageRequest, ZOxChangeRequest, L"MovePicture")
IMPLEMENT_CHANGE_REQUEST(QVxResizeOleImageRequest, ZOxChangeRequest, L"ResizePicture")
IMPLEMENT_CHANGE_REQUEST(QVxChangeOleImageVisibilityRequest, ZOxChangeRequest, L"PictureVisibility")
IMPLEMENT_CHANGE_REQUEST(QVxChangeOleImagePriorityRequest, ZOxChangeRequest, L"PictureOrder")
IMPLEMENT_CHANGE_REQUEST(QVxChangeOleImageTransparencyRequest, ZOxChangeRequest, L"PictureTransparency")
IMPLEMENT_CHANGE_REQUEST(QVxChangeOleImageChromaKeyRequest, ZOxChangeRequest, L"PictureMaskColor")

namespace {
// Both sides must be greater than zero. A NaN fails the comparison too, and so does the 0 by 0 of
// a request made with default arguments.
JAxResult CheckPictureSize(double width, double height)
{
    return width > 0 && height > 0 ? JAxResult() : JAxResult(MSG_QV_FLAT_PICTURE);
}
} // namespace

// --- Showing ---------------------------------------------------------------------------------------------------------

QVxInsertOleImageRequest::QVxInsertOleImageRequest(const ZOxOleClientItem* item, const PkGePoint3d& corner,
                                                   double width, double height, uint32_t maskColor, int priority,
                                                   uint32_t transparency)
    : ZOxChangeRequest(MSG_QV_SHOW_PICTURE, TQU_CHANGES_MODEL), m_item(item ? item->GetSaved() : nullptr),
      m_corner(corner), m_width(width), m_height(height), m_maskColor(maskColor), m_priority(priority),
      m_transparency(transparency)
{
}

JAxResult QVxInsertOleImageRequest::_Execute(ZOxSceneDoc*)
{
    // The component comes from the item's own database, which is why the document passed in is not
    // used.
    const TQuRef<KYxComponent> component = m_item ? KYxComponent::Of(*TQu::DatabaseOf(m_item)) : nullptr;
    if (!component)
        return JAxResult(MSG_QV_OBJECT_GONE);
    if (JAxResult result = CheckPictureSize(m_width, m_height); result.IsError())
        return result;
    int priority = m_priority;
    // A negative priority asks for one above all pictures of the component. With priorities 0, 1
    // and 4 the new one gets 5, so gaps are not filled; without other pictures it gets 0. The
    // search runs before the new picture is made, which therefore doesn't count itself.
    if (priority < 0) {
        priority = 0;
        for (const TQuRef<KYxPlacedPicture>& other : component->GetFollowers<KYxPlacedPicture>())
            priority = std::max(priority, other->GetPriority() + 1);
    }
    const auto picture = component->NewFollower<KYxPlacedPicture>(L"Picture");
    // Deleting the item later finds its pictures by this number, so it must be that of the saved
    // item.
    picture->SetItemNumber(m_item->GetItemNumber());
    picture->Place(m_corner, m_width, m_height);
    picture->SetPriority(priority);
    picture->SetMaskColor(m_maskColor);
    picture->SetTransparency(KYxPlacedPicture::ETransparency(m_transparency));
    return {};
}

void QVxInsertOleImageRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Item", m_item);
    arguments(L"Corner", m_corner);
    arguments(L"Width", m_width);
    arguments(L"Height", m_height);
    // The defaults for the mask colour and the priority equal those of the constructor, so leaving
    // them out means the same in both ways of making the request. A missing priority is -1 and
    // starts the search in _Execute.
    arguments.Optional(L"MaskColor", m_maskColor, KYxPlacedPicture::kNoMaskColor);
    arguments.Optional(L"Priority", m_priority, -1);
    arguments.Optional(L"Transparency", m_transparency);
}

// --- Pictures that are there -----------------------------------------------------------------------------------------

QVxOleImageRequest::QVxOleImageRequest(uint32_t message, const TQuRef<QVxOleImageNode>& node)
    : ZOxChangeRequest(message, TQU_CHANGES_MODEL), m_picture(node ? node->GetPicture() : nullptr)
{
}

JAxResult QVxOleImageRequest::_Execute(ZOxSceneDoc*)
{
    if (!m_picture)
        return JAxResult(MSG_QV_OBJECT_GONE);
    Change(*m_picture);
    return {};
}

void QVxOleImageRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Picture", m_picture);
}

QVxMoveOleImageRequest::QVxMoveOleImageRequest(const TQuRef<QVxOleImageNode>& node, const PkGePoint3d& corner)
    : QVxOleImageRequest(MSG_QV_MOVE_PICTURE, node), m_corner(corner)
{
}

void QVxMoveOleImageRequest::Change(KYxPlacedPicture& picture)
{
    // The corner is an offset from the present upper left one: with that at (10, 20, 0), a corner
    // of (5, -3, 0) moves the picture to (15, 17, 0). The size is passed again unchanged because
    // Place takes both.
    picture.Place(picture.GetUpperLeft() + m_corner.asVector(), picture.GetWidth(), picture.GetHeight());
}

void QVxMoveOleImageRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxOleImageRequest::ExchangeArguments(arguments);
    arguments(L"Corner", m_corner);
}

QVxResizeOleImageRequest::QVxResizeOleImageRequest(const TQuRef<QVxOleImageNode>& node, const PkGePoint3d& corner,
                                                   double width, double height)
    : QVxOleImageRequest(MSG_QV_RESIZE_PICTURE, node), m_corner(corner), m_width(width), m_height(height)
{
}

// A flat size is refused with the same check and message as for a new picture.
JAxResult QVxResizeOleImageRequest::ValidateInputs(ZOxSceneDoc*)
{
    return CheckPictureSize(m_width, m_height);
}

void QVxResizeOleImageRequest::Change(KYxPlacedPicture& picture)
{
    // The offset allows any side to stay where it is. For a picture from x = 100 with width 50, a
    // corner of (10, 0, 0) and width 40 keep the right side at 150; a zero corner keeps the upper
    // left one.
    picture.Place(picture.GetUpperLeft() + m_corner.asVector(), m_width, m_height);
}

void QVxResizeOleImageRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxOleImageRequest::ExchangeArguments(arguments);
    arguments(L"Corner", m_corner);
    arguments(L"Width", m_width);
    arguments(L"Height", m_height);
}

QVxChangeOleImageVisibilityRequest::QVxChangeOleImageVisibilityRequest(const TQuRef<QVxOleImageNode>& node)
    : QVxOleImageRequest(MSG_QV_SHOW_PICTURE, node)
{
}

void QVxChangeOleImageVisibilityRequest::Change(KYxPlacedPicture& picture)
{
    // The new state depends on the one found at execution, so the request needs no argument of its
    // own, and running it twice restores the first state.
    picture.SetVisible(!picture.IsVisible());
}

QVxChangeOleImagePriorityRequest::QVxChangeOleImagePriorityRequest(const TQuRef<QVxOleImageNode>& node,
                                                                   const TQuRef<QVxOleImageNode>& partner, int priority,
                                                                   int partnersPriority)
    : QVxOleImageRequest(MSG_QV_PICTURE_ORDER, node), m_partner(partner ? partner->GetPicture() : nullptr),
      m_priority(priority), m_partnersPriority(partnersPriority)
{
}

void QVxChangeOleImagePriorityRequest::Change(KYxPlacedPicture& picture)
{
    // Without a partner m_priority is ignored and the other number serves as a flag: 0 puts the
    // picture behind the model, any other value in front.
    if (!m_partner)
        return picture.SetInFront(m_partnersPriority != 0);
    // Both numbers are final values, not steps. To swap pictures with priorities 2 and 5, the
    // caller passes 5 for the first and 2 for the partner.
    picture.SetPriority(m_priority);
    m_partner->SetPriority(m_partnersPriority);
}

void QVxChangeOleImagePriorityRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxOleImageRequest::ExchangeArguments(arguments);
    // The partner is optional because its absence selects the other meaning of the request.
    arguments.Optional(L"Partner", m_partner);
    arguments(L"Priority", m_priority);
    arguments(L"PartnersPriority", m_partnersPriority);
}

QVxChangeOleImageTransparencyRequest::QVxChangeOleImageTransparencyRequest(const TQuRef<QVxOleImageNode>& node,
                                                                           uint32_t mode)
    : QVxOleImageRequest(MSG_QV_PICTURE_TRANSPARENCY, node), m_mode(mode)
{
}

// Passes on the mode alone; a mask colour is set by QVxChangeOleImageChromaKeyRequest.
void QVxChangeOleImageTransparencyRequest::Change(KYxPlacedPicture& picture)
{
    picture.SetTransparency(KYxPlacedPicture::ETransparency(m_mode));
}

void QVxChangeOleImageTransparencyRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxOleImageRequest::ExchangeArguments(arguments);
    arguments(L"Mode", m_mode);
}

QVxChangeOleImageChromaKeyRequest::QVxChangeOleImageChromaKeyRequest(const TQuRef<QVxOleImageNode>& node,
                                                                     uint32_t color)
    : QVxOleImageRequest(MSG_QV_PICTURE_TRANSPARENCY, node), m_color(color)
{
}

void QVxChangeOleImageChromaKeyRequest::Change(KYxPlacedPicture& picture)
{
    // The colour and the mode are set together, so that choosing a colour takes effect even on a
    // picture that was in another mode.
    picture.SetMaskColor(m_color);
    picture.SetTransparency(KYxPlacedPicture::MaskColor);
}

void QVxChangeOleImageChromaKeyRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxOleImageRequest::ExchangeArguments(arguments);
    arguments(L"Color", m_color);
}
