// Puts a drawing of the other program under the model. The transcript holds what is drawn, since the file may be gone
// when it is replayed.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/KdrUnderlayGenerator.h"

class QVxUnderlayDrawingReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxUnderlayDrawingReq)

public:
    struct Definition
    {
        std::vector<KYxKdrEntity> entities{};
        bool isCropped = false; // to this rectangle
        PkGePoint3d cropMinimum{}, cropMaximum{};
    };

    QVxUnderlayDrawingReq() : QVxUnderlayDrawingReq(Definition()) {}
    explicit QVxUnderlayDrawingReq(Definition definition);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    Definition m_definition;
};
