// The change requests for the pictures of linked and embedded objects in the scene. Corners are upper left ones.
#pragma once

#include "QvVoObjects/OleImageNode.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/Linked/OleClientItem.h"

// Shows an item as a picture.
class QVxInsertOleImageRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxInsertOleImageRequest)

public:
    QVxInsertOleImageRequest() : QVxInsertOleImageRequest(nullptr, {}, 0, 0) {}
    // On the XY plane of the item's document. Priority -1: the next free one, from 0.
    QVxInsertOleImageRequest(const ZOxOleClientItem* item, const PkGePoint3d& corner, double width, double height,
                             uint32_t maskColor = KYxPlacedPicture::kNoMaskColor, int priority = -1,
                             uint32_t transparency = KYxPlacedPicture::Opaque);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZOxSavedClientItem> m_item;
    PkGePoint3d m_corner;
    double m_width, m_height;
    uint32_t m_maskColor;
    int32_t m_priority;
    uint32_t m_transparency;
};

// The base of those that change a picture which is there.
class QVxOleImageRequest : public ZOxChangeRequest
{
public:
    JAxResult _Execute(ZOxSceneDoc* document) final;

protected:
    QVxOleImageRequest(uint32_t message, const TQuRef<QVxOleImageNode>& node);

    virtual void Change(KYxPlacedPicture& picture) = 0;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxPlacedPicture> m_picture;
};

// The corner is given in the coordinates of the picture as it was before.
class QVxMoveOleImageRequest : public QVxOleImageRequest
{
    DECLARE_DYNCREATE(QVxMoveOleImageRequest)

public:
    explicit QVxMoveOleImageRequest(const TQuRef<QVxOleImageNode>& node = {}, const PkGePoint3d& corner = {});

protected:
    void Change(KYxPlacedPicture& picture) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    PkGePoint3d m_corner;
};

class QVxResizeOleImageRequest : public QVxOleImageRequest
{
    DECLARE_DYNCREATE(QVxResizeOleImageRequest)

public:
    explicit QVxResizeOleImageRequest(const TQuRef<QVxOleImageNode>& node = {}, const PkGePoint3d& corner = {},
                                      double width = 0, double height = 0);

    JAxResult ValidateInputs(ZOxSceneDoc* document) override;

protected:
    void Change(KYxPlacedPicture& picture) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    PkGePoint3d m_corner;
    double m_width, m_height;
};

// Hides a picture that is seen, and shows a hidden one.
class QVxChangeOleImageVisibilityRequest : public QVxOleImageRequest
{
    DECLARE_DYNCREATE(QVxChangeOleImageVisibilityRequest)

public:
    explicit QVxChangeOleImageVisibilityRequest(const TQuRef<QVxOleImageNode>& node = {});

protected:
    void Change(KYxPlacedPicture& picture) override;
};

// Gives the picture the first priority, and the partner the other. Without a partner the last number tells whether the
// picture lies in front of the model.
class QVxChangeOleImagePriorityRequest : public QVxOleImageRequest
{
    DECLARE_DYNCREATE(QVxChangeOleImagePriorityRequest)

public:
    QVxChangeOleImagePriorityRequest() : QVxChangeOleImagePriorityRequest({}, {}, 0, 0) {}
    QVxChangeOleImagePriorityRequest(const TQuRef<QVxOleImageNode>& node, const TQuRef<QVxOleImageNode>& partner,
                                     int priority, int partnersPriority);

protected:
    void Change(KYxPlacedPicture& picture) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxPlacedPicture> m_partner;
    int32_t m_priority, m_partnersPriority;
};

class QVxChangeOleImageTransparencyRequest : public QVxOleImageRequest
{
    DECLARE_DYNCREATE(QVxChangeOleImageTransparencyRequest)

public:
    explicit QVxChangeOleImageTransparencyRequest(const TQuRef<QVxOleImageNode>& node = {}, uint32_t mode = 0);

protected:
    void Change(KYxPlacedPicture& picture) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    uint32_t m_mode;
};

// Makes what has the colour transparent.
class QVxChangeOleImageChromaKeyRequest : public QVxOleImageRequest
{
    DECLARE_DYNCREATE(QVxChangeOleImageChromaKeyRequest)

public:
    explicit QVxChangeOleImageChromaKeyRequest(const TQuRef<QVxOleImageNode>& node = {}, uint32_t color = 0);

protected:
    void Change(KYxPlacedPicture& picture) override;
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    uint32_t m_color;
};
